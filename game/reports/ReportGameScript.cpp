#include "game/reports/ReportGameScript.h"

#include <algorithm>
#include <span>

#include "game/reports/SituationText.h"
#include "platform/NumberText.h"
#include "reports/statistics/entities/ReportEntityStatsPlayer.h"
#include "storage/teams/Organization.h"

namespace game {

using playbyplay::TPlayLine;
using reports::TColor;
using storage::TSide;
using TKind = TPlayLine::TKind;
using TMode = TReportGameScript::TMode;

namespace {

std::string GetTeamName(const engine::TLineupCard& card) {
  if (!card.GetTeam()) return "";
  const std::string name = card.GetTeam()->GetName();
  return name.empty() ? card.GetTeam()->GetCity() : name;
}

std::string GetPlayerName(const engine::TLineupCard& card, storage::TPlayerId id) {
  const storage::TPlayer* player = card.GetPlayer(card.FindPlayer(id));
  return player ? statistics::GetInitialLast(*player) : "??";
}

std::string MakeTitle(const engine::TBaseballEngine& game, TMode mode) {
  const auto* visitors = game.GetLineupCard(TSide::Visitors).GetTeam();
  const auto* home = game.GetLineupCard(TSide::Home).GetTeam();
  if (!visitors || !home) return "Script";
  return mode == TMode::Script ? visitors->GetCity() + " at " + home->GetCity() + " - Play By Play" : "Instant Replay";
}

TColor GetColor(TSide side) {
  switch (side) {
    case TSide::Visitors: return reports::Sky;
    case TSide::Home: return reports::Coral;
    default: return reports::Sage;
  }
}

// Sentences on their way into lines: they are joined as long as there is room.
class TParagraph {
public:
  explicit TParagraph(reports::TReportShell& report) : FReport(report) {}

  void AddLine(std::string text, TColor color) {
    FReport.Add(reports::TTitleLine{.Cell = {.Text = std::move(text), .TextColor = color}});
  }

  void AddHeading(std::string text) {
    FReport.Add(reports::TTitleLine{.Cell = {.Text = std::move(text), .IsBold = true, .TextColor = reports::Chalk}});
  }

  // Ends the line that was begun.
  void Flush() {
    if (!FText.empty()) AddLine(std::move(FText), FColor);
    FText.clear();
  }
  void Drop() { FText.clear(); }
  void AddGap() {
    if (!FReport.GetLines().empty()) FReport.AddGap();
  }

  void Begin(const std::string& text, TColor color) {
    Flush();
    FText = text;
    FColor = color;
  }
  void Continue(const std::string& text, TColor color) {
    constexpr std::size_t mostLetters = 100;
    constexpr std::string_view indent = "   ";
    if (text.empty()) return;
    const std::string_view link = FText.ends_with("...") ? " " : " ... ";
    if (!FText.empty() && color == FColor && FText.size() + link.size() + text.size() <= mostLetters) {
      FText.append(link).append(text);
    } else {
      Begin(std::string(indent) + text, color);
    }
  }

private:
  reports::TReportShell& FReport;
  std::string FText;
  TColor FColor = TColor::None;
};

class TScriptBuilder {
public:
  TScriptBuilder(reports::TReportShell& report, const engine::TBaseballEngine& game)
      : FVisitors(game.GetLineupCard(TSide::Visitors)), FHome(game.GetLineupCard(TSide::Home)), FText(report) {}

  void AddScript(std::span<const TPlayLine> lines) {
    FScore = GetScore(lines.front());
    for (const TPlayLine& line : lines) {
      switch (line.Kind) {
        case TKind::Play: AddPlay(line); break;
        case TKind::Final:
          FText.Drop();
          FText.AddGap();
          FText.AddHeading((line.Text.ends_with("CANCELLED") ? "CANCELLED : " : "FINAL SCORE : ") + GetScore(line));
          break;
        default: AddTalk(line);
      }
      FLastKind = line.Kind;
    }
    FText.Flush();
  }

  void AddReplay(std::span<const TPlayLine> lines) {
    for (const TPlayLine& line : lines) {
      if (line.Kind != TKind::Play) continue;
      if (&line == &lines.front()) FText.AddLine(GetSituation(line), reports::Amber);
      FText.AddLine(line.Text, GetColor(line.Side));
    }
  }

private:
  void AddTalk(const TPlayLine& line) {
    const TColor color = line.Kind == TKind::Substitution ? GetColor(line.Side) : reports::Silver;
    if (line.HasSnapshot || line.Kind != FLastKind) {
      FText.Flush();
      FText.AddGap();
      if (line.HasSnapshot) AddHalfInning(line);
      FText.Begin(line.Text, color);
    } else {
      FText.Continue(line.Text, color);
    }
    if (line.HasScore) FText.Flush();
  }

  void AddPlay(const TPlayLine& line) {
    const std::string situation = line.HasSnapshot ? GetSituation(line) : FSituation;
    if (situation != FSituation) {
      FText.Flush();
      FText.AddGap();
      AddHalfInning(line);
      FText.AddLine(situation, reports::Amber);
      FSituation = situation;
      FText.Begin(line.Text, GetColor(line.Side));
    } else {
      FText.Continue(line.Text, GetColor(line.Side));
    }
    if (!line.HasScore) return;
    FText.Flush();
    const std::string score = GetScore(line);
    if (score != FScore) FText.AddLine("   " + score, reports::Amber);
    FScore = score;
  }

  // Its heading, before its first line.
  void AddHalfInning(const TPlayLine& line) {
    if (line.BattingSide == FHalf) return;
    FHalf = line.BattingSide;
    FText.AddHeading((FHalf == TSide::Visitors ? "* TOP OF THE " : "* BOTTOM OF THE ") +
                     platform::GetOrdinal(line.Inning) + ",  " + GetScore(line));
    FText.AddGap();
  }

  std::string GetScore(const TPlayLine& line) const {
    return GetTeamName(FVisitors) + "  " + std::to_string(line.VisitorsRuns) + ", " + GetTeamName(FHome) + "  " +
           std::to_string(line.HomeRuns);
  }

  // "* J. Smith facing A. Brown, T 1st, No Outs, Bases Empty, Tied 0-0"
  std::string GetSituation(const TPlayLine& line) const {
    const bool isTop = line.BattingSide == TSide::Visitors;
    const int runs = isTop ? line.VisitorsRuns : line.HomeRuns, others = isTop ? line.HomeRuns : line.VisitorsRuns;
    std::string text = "* " + GetPlayerName(isTop ? FVisitors : FHome, line.Batter) + " facing " +
                       GetPlayerName(isTop ? FHome : FVisitors, line.Pitcher) + (isTop ? ", T " : ", B ") +
                       platform::GetOrdinal(line.Inning);
    text += ", " + GetOutsText(line.Outs) + ", " + GetBasesText(line.BaseSituation);
    text += runs > others ? ", Ahead " : runs < others ? ", Behind " : ", Tied ";
    return text + std::to_string(runs) + "-" + std::to_string(others);
  }

  const engine::TLineupCard &FVisitors, &FHome;
  TParagraph FText;
  TKind FLastKind = TKind::Ordinary;
  TSide FHalf = TSide::None;       // whose heading was shown last
  std::string FSituation, FScore;  // that were shown last
};

// From the top of that inning, or the whole game.
std::span<const TPlayLine> FindInning(std::span<const TPlayLine> lines, int inning) {
  const auto first = std::ranges::find_if(lines, [&](const TPlayLine& line) {
    return line.HasSnapshot && line.BattingSide == TSide::Visitors && line.Inning == inning;
  });
  return inning > 1 && first != lines.end() ? std::span(first, lines.end()) : lines;
}

// From the first pitch to the last batter.
std::span<const TPlayLine> FindLastBatter(std::span<const TPlayLine> lines) {
  std::size_t first = 0;
  const TPlayLine* later = nullptr;
  for (std::size_t i = lines.size(); i-- > 0;) {
    const TPlayLine& line = lines[i];
    if (line.Kind != TKind::Play || !line.HasSnapshot) continue;
    if (later && (line.Batter != later->Batter || line.BattingSide != later->BattingSide)) break;
    first = i;
    later = &line;
  }
  return lines.subspan(first);
}

}  // namespace

TReportGameScript::TReportGameScript(const engine::TBaseballEngine& game, const std::vector<TPlayLine>& lines,
                                     TMode mode, int firstInning)
    : TReportShell(MakeTitle(game, mode), {.X = 15, .Y = 15}) {
  SetBackgroundColor(reports::Board);
  const bool isScript = mode == TMode::Script;
  TScriptBuilder builder(*this, game);
  if (lines.empty()) {
    Add(reports::TTitleLine{.Cell = {.Text = std::string("Game has not begun. No ") +
                                             (isScript ? "Play by Play" : "Instant Replay") + " available.",
                                     .TextColor = reports::Chalk}});
  } else if (isScript) {
    builder.AddScript(FindInning(lines, firstInning));
  } else {
    builder.AddReplay(FindLastBatter(lines));
    if (GetLines().empty()) Add(reports::MakeLine("There has been no play yet.", reports::Chalk));
  }
}

}  // namespace game
