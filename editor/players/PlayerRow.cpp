#include "editor/players/PlayerRow.h"

#include <cmath>

#include "platform/Files.h"
#include "platform/NumberText.h"
#include "storage/files/Texts.h"
#include "storage/season/InjuryFile.h"
#include "storage/season/Schedule.h"

namespace editor {

using enum TField;

namespace {

namespace group = storage::group;
using storage::TCardSymbol;

constexpr int NoCatcher = 255, NoTeam = 9999, NoAPMValue = -1;
constexpr int HighestGrade = 30, OutsPerInning = 3, OutsPerGame = 27;
constexpr int BestAllowance = 10;  // the number of the steal allowance A; each further letter has one less
constexpr double Thousandths = 1000;
constexpr double NoInnings = 1000 * Thousandths;  // as a rate

std::string GetDecimals(double value, int decimals) {
  return storage::CollapseSpaces(platform::FloatToStrWidth(value, 1, decimals));
}

std::string GetRateText(double thousandths) {
  const double hundredths = std::round(thousandths / 10);  // 1.005 times 100 would be a little less than 100.5
  const std::string text = GetDecimals(hundredths / 100, 2);
  return text.starts_with('.') ? '0' + text : text;
}

char GetHandLetter(storage::THand hand) {
  return hand == storage::THand::Left ? 'L' : hand == storage::THand::Both ? 'B' : 'R';
}

// 0: he has none.
char GetHomeRunLetter(const storage::RPlayerRecord& card) {
  using enum TCardSymbol;
  return storage::GetCardLetters(card.GetCardSymbols(), {M, L, G, H}).c_str()[0];
}

// Z is better than no letter, and W worse; X and Y count within these three.
int RankCodeLetters(const storage::RPlayerRecord& card) {
  const int unit = card.Has(TCardSymbol::Z) ? 32 : card.Has(TCardSymbol::W) ? 1 : 4;
  return unit * (4 + 2 * card.Has(TCardSymbol::X) + card.Has(TCardSymbol::Y));
}

std::string GetPositionsText(const TPlayer& player) {
  constexpr const char* Names[] = {"", "P", "C", "1B", "2B", "3B", "SS", "OF", "P*", "DH"};
  const int position = player.GetPrimaryPosition();
  if (position >= std::ssize(Names)) return "?";
  const bool hasOthers = player.GetPositionMask() & ~(1u << position | 1u << group::ReliefPitcher);
  return std::string(Names[position]) + (hasOthers ? "+" : "");
}

std::string GetGradeText(const storage::RPlayerRecord& card) {
  const std::string starting = card.StartingGrade ? std::to_string(card.StartingGrade) : "";
  if (!card.ReliefGrade) return starting;
  return starting + (starting.empty() ? "" : "/") + std::to_string(card.ReliefGrade) + "*";
}

void AddCard(TPlayerRow& row) {
  const TPlayer& player = row.GetPlayer();
  const storage::RPlayerRecord& card = player.GetRecord();
  const int position = player.GetPrimaryPosition();
  const bool isPitcher = player.IsPitcher(), isCatcher = player.GetPositionMask() >> group::Catcher & 1;
  const bool isFielder = position >= 1 && position <= std::ssize(card.FieldingRatings);
  const int defense = isFielder ? player.GetFieldingRating(storage::TPosition(position)) : 0;
  const int grade = card.StartingGrade ? card.StartingGrade : card.ReliefGrade;

  row.Set(Players, 0);
  row.Set(Age, card.Age, card.Age != 0);
  row.Set(POS, !isPitcher ? position : card.StartingGrade ? StartersPlace : RelieversPlace);
  row.Set(YoltALLPOS, player.GetPositionMask());
  row.Set(BoP, card.StartingGrade ? 1 : card.ReliefGrade ? 2 : 0);
  row.Set(D, defense);
  row.Set(ZeroPitD, isPitcher ? 0 : defense);
  row.Set(DOrGrade, isPitcher ? grade : defense);
  row.Set(B, GetHandLetter(card.Bats));
  row.Set(T, GetHandLetter(card.Throws));
  row.Set(Sp, card.Speed);
  row.Set(STA, BestAllowance - card.StealAllowance);
  row.Set(STS, card.StealSuccess);
  row.Set(Th, isCatcher ? card.ThrowingRating : NoCatcher, isCatcher);
  row.Set(ARM, card.Arm);
  row.Set(Grade, grade, grade != 0);
  row.Set(YoltPGOnly, isPitcher ? grade & GradeBits : 0);
  row.Set(YoltRelGrade, card.ReliefGrade <= HighestGrade ? card.ReliefGrade : 0);
  row.Set(CTL, grade ? RankCodeLetters(card) : 0, grade != 0);
  const char homeRuns = grade ? GetHomeRunLetter(card) : '\0';
  row.Set(HRP, homeRuns, homeRuns != 0);
  row.Set(Rating, std::round(player.GetValue()));
}

void AddBatting(TPlayerRow& row, const storage::TSeasonStats& season) {
  const storage::RBattingRecord& batting = season.Batting;
  const auto setAverage = [&row](TField field, double value) { row.Set(field, std::round(value * Thousandths)); };
  row.Set(AB, batting.AtBats);
  row.Set(HR, batting.HomeRuns);
  row.Set(BB, batting.Walks);
  row.Set(SB, batting.StolenBases);
  row.Set(CS, batting.CaughtStealing);
  row.Set(TB, season.TotalBases());
  const double attempts = batting.StolenBases + batting.CaughtStealing;
  setAverage(SBP, attempts > 0 ? batting.StolenBases / attempts : -1);
  setAverage(TA, season.TotalAverage());
  setAverage(AVG, season.BattingAverage());
  setAverage(OBP, season.OnBasePercentage());
  setAverage(SLG, season.SluggingAverage());
  setAverage(OPS, season.OnBasePercentage() + season.SluggingAverage());
  setAverage(ISO, season.IsolatedPower());
  setAverage(SECA, season.SecondaryAverage());
  setAverage(RCpG, season.RunsCreatedPerGame());
  setAverage(RC, season.RunsCreated());
}

void AddPitchingRates(TPlayerRow& row, const storage::RPitchingRecord& pitching) {
  const bool hasGrade = !row.IsEmpty(Grade);
  const auto setRate = [&](TField field, int count) {
    row.Set(field, pitching.Outs ? std::floor(count * OutsPerGame * Thousandths / pitching.Outs) : NoInnings, hasGrade);
  };
  row.Set(GS, pitching.GamesStarted, hasGrade);
  row.Set(IP, pitching.Outs, hasGrade);
  setRate(ERA, pitching.EarnedRuns);
  setRate(BB9, pitching.Walks);
  setRate(SO9, pitching.Strikeouts);
}

}  // namespace

std::string_view GetTitle(TField field) {
  // clang-format off
  constexpr std::string_view Titles[FieldCount] = {
      "Rank", "Players", "Age", "POS", "D", "D/GR", "B", "Sp", "STA", "STS", "Th", "ARM", "T", "Grade", "CTL", "HRP",
      "AB", "HR", "BB", "SB", "CS", "SBP", "TB", "TA", "AVG", "OBP", "SLG", "OPS", "ISO", "SECA", "RC/G", "RC",
      "GS", "IP", "ERA", "BB/9", "SO/9", "PR", "SF", "MRR", "RF", "MBF", "Rating", "Team", "LG"};
  // clang-format on
  return Titles[static_cast<std::size_t>(field)];
}

bool IsRightAligned(TField field) {
  return field != Players && field != POS && field != TField::Team && field != LG;
}

void TPlayerRow::Set(TField field, double number, bool isShown) {
  FNumbers[Index(field)] = static_cast<float>(number);
  FIsShown[Index(field)] = isShown;
}

std::string TPlayerRow::GetText(TField field) const {
  if (IsEmpty(field)) return {};
  const double number = GetNumber(field);
  const auto whole = static_cast<long>(number);
  switch (field) {
    case Players: return FName;
    case POS: return GetPositionsText(*FPlayer);
    case DOrGrade: return GetText(FPlayer->IsPitcher() ? Grade : D);
    case B:
    case T:
    case HRP: return {static_cast<char>(whole)};
    case STA: return {whole >= 2 ? "ABCDEFGRN"[BestAllowance - whole] : '?'};
    case Grade: return GetGradeText(FPlayer->GetRecord());
    case CTL: return storage::CollapseSpaces(FPlayer->GetCodeLetters());
    case SBP: return number < 0 ? "---" : GetDecimals(number / Thousandths, 3);
    case TA:
    case AVG:
    case OBP:
    case SLG:
    case OPS:
    case ISO:
    case SECA: return GetDecimals(number / Thousandths, 3);
    case RCpG:
    case RC: return GetDecimals(number / Thousandths, 1);
    case IP: return std::to_string(whole / OutsPerInning) + "." + std::to_string(whole % OutsPerInning);
    case ERA:
    case BB9:
    case SO9:
      if (GetNumber(ERA) < NoInnings) return GetRateText(number);
      return field == ERA ? "-.--" : "---";
    case TField::Team: return FTeam;
    case LG: return FLeagues;
    default: return std::to_string(whole);
  }
}

int TPlayerRow::Compare(TField field, const TPlayerRow& other) const {
  if (field == Players) return storage::CompareNames(FName, other.FName);
  if (field == LG) return storage::CompareNames(FLeagues, other.FLeagues);
  const double own = GetNumber(field), others = other.GetNumber(field);
  return (own > others) - (own < others);
}

TPlayerRowMaker::TPlayerRowMaker(const TOrganization& organization, const TOrganization& season)
    : FOrganization(organization), FSeason(IsAIMActive(season) ? &season : nullptr), FTeams(organization) {}

TPlayerRow TPlayerRowMaker::MakeRow(const TPlayer& player) {
  static const storage::TSeasonStats NoSeason;
  const storage::TSeasonStats& season = player.GetSeasonStats() ? *player.GetSeasonStats() : NoSeason;
  TPlayerRow row(player);
  row.FName = player.GetName(storage::TNameFormat::LastFirst);
  AddCard(row);
  AddBatting(row, season);
  AddPitchingRates(row, season.Pitching);
  GetTeamTexts(row);
  for (const TField field : {PR, SF, MRR, RF, MBF}) row.Set(field, NoAPMValue, false);
  try {
    if (FSeason) AddAPMRatings(row);
  } catch (const platform::EFileError& error) {
    FSeason = nullptr;
    FOrganization.GetDataDisk().GetFailures().Keep(error);
  }
  return row;
}

// Further teams stand behind the first one's league: "HL  GUL  FARM".
void TPlayerRowMaker::GetTeamTexts(TPlayerRow& row) const {
  const std::vector<TTeam*>& teams = FTeams.GetTeams(row.GetPlayer());
  for (const TTeam* team : teams) {
    if (team != teams.front()) row.FLeagues += "  " + team->GetAbbreviation() + "  ";
    if (&team->GetOrganization() != &FOrganization) {
      row.FLeagues += FOrganization.IsFarm() ? "MAIN" : "FARM";
    } else if (const TBBComponent* league = team->GetConference()) {
      row.FLeagues += league->GetAbbreviation();
    }
  }
  if (!teams.empty()) row.FTeam = teams.front()->GetAbbreviation();
  row.Set(TField::Team, teams.empty() ? NoTeam : ToInt(teams.front()->GetId()), !teams.empty());
  row.Set(LG, 0, !row.FLeagues.empty());
}

void TPlayerRowMaker::AddAPMRatings(TPlayerRow& row) const {
  const storage::TSchedule& schedule = FSeason->GetSchedule();
  if (!schedule.GetAPMManager()) return;
  const TPlayer& player = row.GetPlayer();
  const auto status = schedule.GetAPMManager()->GetPlayerStatus(player, storage::TAimRecordKind::Current);
  if (!player.IsPitcher()) {
    row.Set(PR, status.ExpectedUsage);
    row.Set(SF, status.PlayingTime);
    return;
  }
  const auto era = schedule.GetSeasonSettings().PitcherDurability;
  const bool isStarter = player.GetSeasonPositionGroup() == group::StartingPitcher;
  const auto role = isStarter ? storage::TPitchingGrades::Starting : storage::TPitchingGrades::Relief;
  const int recovery = storage::APMRecoveryTableValue(era, role, player.GetRecord().InjuryRating);
  row.Set(MRR, era == storage::TPitcherDurability::Century19 ? recovery : status.BattersLimit);
  row.Set(RF, recovery);
  row.Set(MBF, status.Allowance, status.Allowance != storage::TPlayerAPMStatus().Allowance);
}

}  // namespace editor
