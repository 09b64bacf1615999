#include "reports/statistics/ReportEntityStatistical.h"

#include <cmath>
#include <stdexcept>

#include "reports/statistics/Formula.h"
#include "reports/statistics/PositionText.h"

namespace statistics {

using enum TStatId;

namespace {

constexpr auto AnySign = TFormula::TSign::Any;

// The chances of pitchers, catchers and first basemen say nothing of their range.
bool IsBeyondFirstBase(int position) {
  return position > ToInt(storage::TPosition::FirstBase);
}

// The rest of the catalogue belongs to standings, single games and the league's streaks.
bool IsForPlayersAndTeams(TStatId id) {
  constexpr struct {
    TStatId First, Last;
  } ranges[] = {
      {aidbG, aidbMHG},
      {aidbAVG, colHomeRunsPerAppearance},
      {aidruSB, aidruCS},
      {aidruASB, aidruSBP},
      {aidfOP, aidfIP},
      {aidfG, aidfDER},
      {aidpW, aidpCGP},
      {aidpSHOGP, aidpIRSP},
      {aidpSOPP, aidpSOPP},
      {aidspW, aidspPCT},
      {aidrpW, aidrpPCT},
      {aidtsrG, aidtsrRunsRequiredPerWin},
      {aidaStartGrade, aidaVerbalSpeedSort},
      {colBattingOrder, colPitchingDecisions},
      {colRole, colUseToDate},
      {colTeamLeagueInitials, colTeamLeagueInitials},
      {colTeamInitials, colCurrentTeam},
      {colSource, colAge},
      {aidIdentity, aidIdentity},
  };
  for (const auto& range : ranges) {
    if (id >= range.First && id <= range.Last) return true;
  }
  return false;
}

}  // namespace

RNumber TReportEntityStatistical::GetNumber(const TStatDef& def) const {
  if (def.Id <= aidruSBP) return GetBattingNumber(def);
  if (def.Id <= aidfDER) return GetFieldingNumber(def);
  if (def.Id <= aidrpPCT) return GetPitchingNumber(def);
  if (def.Id <= aidtsrRunsRequiredPerWin) return GetTeamNumber(def);
  if (def.Id == colNumber) return Whole(static_cast<int>(FOptions.Reference));
  return GetCount(def);
}

RDataValue TReportEntityStatistical::GetValue(const TStatDef& def) const {
  switch (def.Id) {
    case colBlank: return RDataValue("", TValueStatus::None);
    case aidpWiLo:
    case aidspWiLo:
    case aidrpWiLo: return GetWonLost(def);
    default: return GetNumber(def);
  }
}

RDataValue TReportEntityStatistical::GetWonLost(const TStatDef& def) const {
  const int family = GetPitchingFamily(def.Id);
  const auto count = [&](TStatId id) {
    return GetNumber({def.Source, static_cast<TStatId>(ToInt(id) + family), def.Param});
  };
  const RNumber wins = count(aidpW), losses = count(aidpL);
  if (!wins.HasValue() || !losses.HasValue()) return {};
  return DataValueSetDashedPair(static_cast<int>(wins.Value), static_cast<int>(losses.Value));
}

RNumber TReportEntityStatistical::GetCount(const TStatDef& def) const {
  if (IsForPlayersAndTeams(def.Id)) throw std::logic_error("Call in undefined statistical value.");
  return Whole(0, TValueStatus::NotAvailable);
}

RNumber TReportEntityStatistical::GetBattingNumber(const TStatDef& def) const {
  TFormula sum(*this, def), rate(*this, AskForSums(def));
  switch (def.Id) {
    case aidbB1: return sum.DataValueSetCheckedInteger(sum[aidbH] - sum[aidbB2] - sum[aidbB3] - sum[aidbHR]);
    case aidbPA:
      return sum.DataValueSetCheckedInteger(sum[aidbAB] + sum[aidbBB] + sum[aidbHBP] + sum[aidbSH] + sum[aidbSF]);
    case aidbTB: return sum.DataValueSetCheckedInteger(sum[aidbH] + sum[aidbB2] + 2 * sum[aidbB3] + 3 * sum[aidbHR]);
    case aidbEB: return sum.DataValueSetCheckedInteger(sum[aidbB2] + sum[aidbB3] + sum[aidbHR]);
    case aidbOM:
      return sum.DataValueSetCheckedInteger(sum[aidbAB] - sum[aidbH] + sum[aidbSH] + sum[aidbSF] + sum[aidruCS] +
                                            sum[aidbGIDP]);
    case aidruASB: return sum.DataValueSetCheckedInteger(sum[aidruSB] + sum[aidruCS]);

    case aidbAVG: return rate.DataValueSetCheckedRatio(3, rate[aidbH], rate[aidbAB]);
    case aidbOBP:
      return rate.DataValueSetCheckedRatio(3, rate[aidbH] + rate[aidbBB] + rate[aidbHBP],
                                           rate[aidbAB] + rate[aidbBB] + rate[aidbHBP] + rate[aidbSF]);
    case aidbSLG: return rate.DataValueSetCheckedRatio(3, rate[aidbTB], rate[aidbAB]);
    case aidbSECA:
      return rate.DataValueSetCheckedRatio(3, rate[aidbTB] - rate[aidbH] + rate[aidbBB] + rate[aidruSB] - rate[aidruCS],
                                           rate[aidbAB]);
    case aidbISO: return rate.DataValueSetCheckedReal(3, rate[aidbSLG] - rate[aidbAVG]);
    case aidbPRO: return rate.DataValueSetCheckedReal(3, rate[aidbOBP] + rate[aidbSLG]);
    case aidbTA:
      return rate.DataValueSetCheckedRatio(3, rate[aidbTB] + rate[aidbBB] + rate[aidbHBP] + rate[aidruSB],
                                           rate[aidbAB] - rate[aidbH] + rate[aidruCS] + rate[aidbGIDP], AnySign);
    case aidbRCs:
      return rate.DataValueSetCheckedRatio(
          1, (rate[aidbH] + rate[aidbBB] - rate[aidruCS]) * (rate[aidbTB] + 0.55 * rate[aidruSB]),
          rate[aidbAB] + rate[aidbBB], AnySign);
    case aidbRCt: {
      const double onBase = rate[aidbH] + rate[aidbBB] + rate[aidbHBP] - rate[aidruCS] - rate[aidbGIDP];
      const double advances = rate[aidbTB] + 0.26 * (rate[aidbBB] - rate[aidbIBB] + rate[aidbHBP]) +
                              0.52 * (rate[aidbSH] + rate[aidbSF] + rate[aidruSB]);
      return rate.DataValueSetCheckedRatio(1, onBase * advances, rate[aidbPA], AnySign);
    }
    case aidbRCpG: return rate.DataValueSetCheckedRatio(1, rate[aidbRCt] * OutsPerGame, rate[aidbOM], AnySign);
    case aidbRCON:
      return rate.DataValueSetCheckedReal(1,
                                          0.46 * (rate[aidbH] - rate[aidbB2] - rate[aidbB3] - rate[aidbHR]) +
                                              0.8 * rate[aidbB2] + 1.02 * rate[aidbB3] + 1.4 * rate[aidbHR] +
                                              0.33 * (rate[aidbBB] + rate[aidbHBP]) + 0.3 * rate[aidruSB] -
                                              0.6 * rate[aidruCS] - 0.25 * (rate[aidbAB] - rate[aidbH]),
                                          AnySign);
    case aidbRpG: return rate.DataValueSetCheckedRatio(1, rate[aidbR], rate[aidbG]);
    case aidbPwSp:
      return rate.DataValueSetCheckedRatio(1, 2 * rate[aidbHR] * rate[aidruSB], rate[aidbHR] + rate[aidruSB]);
    case aidbOpG: return Real(1, OutsPerGame);
    case aidbSOPA: return rate.DataValueSetCheckedRatio(3, rate[aidbSO], rate[aidbPA]);
    case aidbPAHR: return rate.DataValueSetCheckedRatio(1, rate[aidbPA], rate[aidbHR]);
    case colHomeRunsPerAppearance: return rate.DataValueSetCheckedRatio(4, rate[aidbHR], rate[aidbPA]);
    case aidbPABB: return rate.DataValueSetCheckedRatio(1, rate[aidbPA], rate[aidbBB]);
    case aidbPASO: return rate.DataValueSetCheckedRatio(1, rate[aidbPA], rate[aidbSO]);
    case aidbBunt: {
      const double appearances = rate[aidbPA];
      const bool bunts = appearances != 0 && rate[aidbSH] / appearances >= 0.01;
      const double inclination = appearances == 0 ? 0.75 : bunts ? 0 : 0.15;
      return rate.DataValueSetCheckedReal(3, rate[aidbAVG] + rate[aidbSLG] + 3 * rate[aidbSOPA] + inclination);
    }
    case aidruSBP: return rate.DataValueSetCheckedRatio(1, 100 * rate[aidruSB], rate[aidruASB]);
    default: return GetCount(def);
  }
}

RNumber TReportEntityStatistical::GetFieldingNumber(const TStatDef& def) const {
  TFormula sum(*this, def), rate(*this, AskForSums(def));
  switch (def.Id) {
    case aidfSC: return sum.DataValueSetCheckedInteger(sum[aidfPO] + sum[aidfA]);
    case aidfTC: return sum.DataValueSetCheckedInteger(sum[aidfPO] + sum[aidfA] + sum[aidfE]);
    case aidfIP: return sum.DataValueSetCheckedReal(1, GetInnings(static_cast<int>(std::lround(sum[aidfOP]))));

    case aidfFLD: return rate.DataValueSetCheckedRatio(3, rate[aidfSC], rate[aidfTC]);
    case aidfTCG: return rate.DataValueSetCheckedRatio(2, rate[aidfTC], rate[aidfG]);
    case aidfTC9: return rate.DataValueSetCheckedRatio(2, OutsPerGame * rate[aidfTC], rate[aidfOP]);
    case aidfSCG: return GetChancesPerGame(def);
    case aidfRNG: return GetRange(def);
    case aidfOSBP: return rate.DataValueSetCheckedRatio(1, 100 * rate[aidfOSB], rate[aidfOSB] + rate[aidfOCS]);
    case aidfOSBA: return rate.DataValueSetCheckedRatio(3, OutsPerGame * rate[aidfOSB], rate[aidfOP]);
    case aidfDER: {
      // Two estimates of the balls in play that the fielders turned into outs, and their mean.
      const double outs =
          rate[aidfPO] - rate[aidpSO] - rate[aidfOCS] - rate[aidtsrOFAssists] - rate[aidtsrDP] - 2 * rate[aidtsrTP];
      const double batters =
          rate[aidpBF] - rate[aidpBB] - rate[aidpHB] - rate[aidpH] - rate[aidpSO] - 0.71 * rate[aidfE];
      const double plays = (outs + batters) / 2;
      return rate.DataValueSetCheckedRatio(3, plays, rate[aidpH] + plays - rate[aidpHR] + 0.71 * rate[aidfE]);
    }
    default: return GetCount(def);
  }
}

// The figure is partial when the row sums all of a player's positions.
RNumber TReportEntityStatistical::GetChancesPerGame(const TStatDef& def) const {
  if (!IsInLineup(FOptions.Position) || !IsBeyondFirstBase(FOptions.Position)) return Real(2, 0, TValueStatus::None);
  TFormula rate(*this, AskForSums(def));
  RNumber chances = rate.DataValueSetCheckedRatio(2, rate[aidfSC], rate[aidfG]);
  if (FOptions.OwnRatingsOnly) chances.Status = TValueStatus::Partial;
  return chances;
}

// Per nine innings in the league's season. A card's season has no outs played, so there it is per game.
RNumber TReportEntityStatistical::GetRange(const TStatDef& def) const {
  TFormula rate(*this, AskForSums(def));
  const bool isFielder = IsFieldPosition(FOptions.Position) && IsBeyondFirstBase(FOptions.Position);
  RNumber range = Real(2, 0, TValueStatus::None);
  switch (def.Source) {
    case TStatSource::sdsGM: return rate.DataValueSetCheckedRatio(2, rate[aidfSC], rate[aidfG]);
    case TStatSource::sdsDD:
      if (!isFielder && !FOptions.OwnRatingsOnly) return range;
      range = rate.DataValueSetCheckedRatio(2, rate[aidfSC], rate[aidfG]);
      break;
    case TStatSource::sdsQD:
      if (!isFielder && FOptions.Position != 0) return range;
      range = rate.DataValueSetCheckedRatio(2, OutsPerGame * rate[aidfSC], rate[aidfOP]);
      break;
    default: return range;
  }
  if (FOptions.OwnRatingsOnly) range.Status = TValueStatus::Partial;
  return range;
}

RNumber TReportEntityStatistical::GetPitchingNumber(const TStatDef& def) const {
  const int family = GetPitchingFamily(def.Id);
  TFormula sum(*this, def, family), rate(*this, AskForSums(def), family);
  switch (static_cast<TStatId>(ToInt(def.Id) - family)) {
    case aidpB1: return sum.DataValueSetCheckedInteger(sum[aidpH] - sum[aidpB2] - sum[aidpB3] - sum[aidpHR]);
    case aidpBR: return sum.DataValueSetCheckedInteger(sum[aidpH] + sum[aidpBB] - sum[aidpIBB] + sum[aidpHB]);
    case aidpDEC: return sum.DataValueSetCheckedInteger(sum[aidpW] + sum[aidpL]);
    case aidpUER: return sum.DataValueSetCheckedInteger(sum[aidpR] - sum[aidpER]);
    case aidpRPT:
      return sum.DataValueSetCheckedInteger(3 * sum[aidpS] + 2 * sum[aidrpW] - 2 * sum[aidrpL] - 2 * sum[aidpBS],
                                            AnySign);
    case aidpRWS: return sum.DataValueSetCheckedInteger(sum[aidrpW] + sum[aidpS]);
    case aidpIP: return sum.DataValueSetCheckedReal(1, GetInnings(static_cast<int>(std::lround(sum[aidpOP]))));

    case aidpDECP: return rate.DataValueSetCheckedRatio(1, 100 * rate[aidpDEC], rate[aidpG]);
    case aidpPCT: return rate.DataValueSetCheckedRatio(3, rate[aidpW], rate[aidpDEC]);
    case aidpERP: return rate.DataValueSetCheckedRatio(1, 100 * rate[aidpER], rate[aidpR]);
    case aidpUERP: return rate.DataValueSetCheckedRatio(1, 100 * rate[aidpUER], rate[aidpR]);
    case aidpBF9: return rate.DataValueSetCheckedRatio(1, OutsPerGame * rate[aidpBF], rate[aidpOP]);
    case aidpBR9: return rate.DataValueSetCheckedRatio(1, OutsPerGame * rate[aidpBR], rate[aidpOP]);
    case aidpER9: return rate.DataValueSetCheckedRatio(2, OutsPerGame * rate[aidpER], rate[aidpOP]);
    case aidpR9: return rate.DataValueSetCheckedRatio(2, OutsPerGame * rate[aidpR], rate[aidpOP]);
    case aidpHR9: return rate.DataValueSetCheckedRatio(2, OutsPerGame * rate[aidpHR], rate[aidpOP]);
    case aidpH9: return rate.DataValueSetCheckedRatio(1, OutsPerGame * rate[aidpH], rate[aidpOP]);
    case aidpSO9: return rate.DataValueSetCheckedRatio(1, OutsPerGame * rate[aidpSO], rate[aidpOP]);
    case aidpBB9: return rate.DataValueSetCheckedRatio(1, OutsPerGame * rate[aidpBB], rate[aidpOP]);
    case aidpSOBB: return rate.DataValueSetCheckedRatio(1, rate[aidpSO], rate[aidpBB]);
    case aidpOBA:
      return rate.DataValueSetCheckedRatio(3, rate[aidpH],
                                           rate[aidpBF] - rate[aidpBB] - rate[aidpHB] - rate[aidpSH] - rate[aidpSF]);
    case aidpERPT:
      if (FOptions.Reference == NoReference) return Real(1, 0, TValueStatus::Partial);
      return rate.DataValueSetCheckedRatio(1, (FOptions.Reference - rate[aidpER9]) * rate[aidpOP], OutsPerGame,
                                           AnySign);
    case aidpCGP: return rate.DataValueSetCheckedRatio(1, 100 * rate[aidpCG], rate[aidspG]);
    case aidpSHOGP: return rate.DataValueSetCheckedRatio(1, 100 * rate[aidpSHOG], rate[aidspG]);
    case aidpSUP9: return rate.DataValueSetCheckedRatio(1, OutsPerGame * rate[aidpSUP], rate[aidpOP]);
    case aidpGFP: return rate.DataValueSetCheckedRatio(1, 100 * rate[aidpGF], rate[aidrpG]);
    case aidpIRSP: return rate.DataValueSetCheckedRatio(1, 100 * rate[aidpIRS], rate[aidpIR]);
    case aidpSOPP: return rate.DataValueSetCheckedRatio(1, 100 * rate[aidpS], rate[aidpSOP]);
    default: return GetCount(def);
  }
}

RNumber TReportEntityStatistical::GetTeamNumber(const TStatDef& def) const {
  TFormula rate(*this, AskForSums(def));
  switch (def.Id) {
    case aidtsrOSBA: return rate.DataValueSetCheckedRatio(3, OutsPerGame * rate[aidfOSB], rate[aidpOP]);
    case aidtsrLOBpG: return rate.DataValueSetCheckedRatio(1, rate[aidtsrLOBTotal], rate[aidtsrG]);
    case aidtsrRunsRequiredPerWin: {
      const RNumber runsPerInningOfBoth = rate.DataValueSetCheckedRatio(2, 6 * rate[aidpR], rate[aidpOP]);
      return Real(2, 10 * std::sqrt(runsPerInningOfBoth.Value), runsPerInningOfBoth.Status);
    }
    default: return GetCount(def);
  }
}

}  // namespace statistics
