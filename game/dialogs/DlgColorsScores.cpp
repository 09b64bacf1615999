#include "game/dialogs/DlgColorsScores.h"

#include "playbyplay/ui/PaletteEntries.h"

namespace game {

namespace {

void DrawScoresSample(dialogs::TSamplePainter& sample) {
  using namespace playbyplay::ScoresColor;
  using namespace playbyplay::PanelColor;

  constexpr double Innings = 10, Totals = 33;  // columns
  sample.DrawFrame(Border, Background);
  sample.DrawText(0, 0, "Game 1", GameNumber);
  sample.DrawText(0, 1, "VISITOR", Visitors);
  sample.DrawText(0, 2, "HOME", Home);
  for (int inning = 1; inning <= 10; ++inning) {
    sample.DrawText(Innings + 2 * inning, 0, QString::number(inning), FixedText);
  }
  const struct {
    const char *Caption, *Visitors, *Home;
  } totals[] = {{"R", "1", "3"}, {"H", "4", "7"}, {"E", "0", "1"}};
  double column = Totals;
  for (const auto& total : totals) {
    sample.DrawText(column, 0, total.Caption, FixedText);
    sample.DrawText(column, 1, total.Visitors, VariableText);
    sample.DrawText(column, 2, total.Home, VariableText);
    column += 3;
  }
  for (const auto& [inning, runs] : {std::pair(1, "0"), std::pair(2, "1")}) {
    sample.DrawText(Innings + 2 * inning, 1, runs, VariableText);
  }
  sample.DrawText(Innings + 2, 2, "3", VariableText);

  const struct {
    double Column;
    const char* Caption;
    double CountColumn;
    const char* Count;
  } counts[] = {{0, "INN", 5, "2"}, {9, "BALL", 15, "3"}, {19, "STRIKE", 27.5, "2"}, {32, "OUT", 37, "1"}};
  for (const auto& count : counts) {
    sample.DrawText(count.Column, 3.5, count.Caption, FixedText);
    sample.DrawText(count.CountColumn, 3.5, count.Count, VariableText);
  }
  sample.DrawText(0, 4.5, "FC", ScoreKeeper);
  sample.DrawText(Totals - 2, 4.5, " 12:00am ", ClockText, ClockBackground);
}

}  // namespace

TDlgColorsScoresForm::TDlgColorsScoresForm(storage::TGenericProfile& settings, const storage::TPalette& colors,
                                           const QFont& font, QWidget* parent)
    : dialogs::TDlgColorsCommonForm(settings, tr("Select Scoreboard Colors"), storage::TFieldPalette::Scores, colors,
                                    parent) {
  SetSample(font, {42, 6}, DrawScoresSample);
}

}  // namespace game
