// The main window's menus and keys.

#include <algorithm>

#include <QApplication>
#include <QContextMenuEvent>
#include <QMenuBar>

#include "desktop/HelpWindow.h"
#include "desktop/Text.h"
#include "dialogs/DlgAbout.h"
#include "game/Modules.h"
#include "game/OptionCommands.h"
#include "game/TavroForm.h"
#include "game/dialogs/DlgColorsField.h"
#include "game/dialogs/DlgColorsLineups.h"
#include "game/dialogs/DlgColorsScores.h"
#include "game/dialogs/DlgColorsViewer.h"
#include "game/dialogs/DlgCredits.h"

namespace game {

using engine::TCommand;
using engine::TGameState;
using storage::RDisplayOptions;
using storage::TFieldFont;
using storage::TFieldPalette;
using storage::tFOFieldPosition;
using storage::TSide;

constexpr char Product[] = "Yolt Stavenhold";  // its full name
constexpr int BaseballTopic = 49109, WhatsNewTopic = 49136;

// A command's item and key; its button has the same command. Keys work with hidden menus, too. Where two commands share
// one, they are never possible at the same time.
struct TTavroForm::RMenuItem {
  const char* Menu;
  const char* Caption;  // null: a line between the items
  const char* Key = "";
  TCommand Command = TCommand::None;                          // decides whether the item can be chosen; none: always
  void (*Act)(TTavroForm& window) = nullptr;                  // null: the command itself is run
  QString (*GetCaption)(const TTavroForm& window) = nullptr;  // what it is called just now; empty: as before
  bool NeedsTeams = false;
};

namespace {

QString GetLineupCaption(const engine::TBaseballEngine& game, TSide side) {
  const storage::TTeam* team = game.GetLineupCard(side).GetTeam();
  const QString whose = team ? desktop::ToQString(team->GetCity()) : side == TSide::Visitors ? "Visiting" : "Home";
  return whose + " Lineup\\Manager";
}

QString GetSubstituteCaption(const engine::RCommandAnswer& answer, const char* usual) {
  if (!answer) return {};
  if (answer.Meaning == engine::TMeaning::Usual) return usual;
  return answer.Meaning == engine::TMeaning::DisplayOnly ? "Display" : "Change Manager";
}

}  // namespace

QString TTavroForm::GetResumeCaption() const {
  if (!IsWaitingToResume() && QueryCommand(TCommand::Resume)) return tr("&Pause");
  return tr(FProgram.Engine.IsSeries() ? "&Resume Series" : "&Resume Game");
}

QString TTavroForm::GetCancelCaption() const {
  const engine::TBaseballEngine& game = FProgram.Engine;
  if (FLeague.GetLeagueMode() != TLeagueMode::None) return tr("&Cancel League Game");
  if (game.GetCommandState(TCommand::CancelGame).Meaning == engine::TMeaning::ResetsGame) return tr("&Reset Game");
  return tr(game.IsSeries() ? "&Cancel Series" : "&Cancel Game");
}

template <TBenchReport Kind>
void TTavroForm::ShowBench(TTavroForm& window) {
  window.FReports.ShowBenchAndBullpen(Kind);
}

template <tFOFieldPosition Label>
void TTavroForm::ShowPlayer(TTavroForm& window) {
  const auto [side, player] = window.GetPlayerAt(Label);
  window.FReports.ShowPlayerReport(side, player);
}

void TTavroForm::ShowDesignatedHitter(TTavroForm& window) {
  const engine::TBaseballEngine& game = window.FProgram.Engine;
  const TSide side = game.GetFieldingSide();
  window.FReports.ShowPlayerReport(side, game.GetFielder(side, storage::TPosition::DesignatedHitter));
}

void TTavroForm::ShowOnDeckBatter(TTavroForm& window) {
  const engine::TBaseballEngine& game = window.FProgram.Engine;
  const TSide side = game.GetBattingSide();
  window.FReports.ShowPlayerReport(side, game.GetUpcomingBatter(side, 1));
}

const TTavroForm::RMenuItem TTavroForm::MenuItems[] = {
    {"&Play Ball", "&Game", "", TCommand::PlayGame, [](TTavroForm& w) { w.FSetUp.PlayGame(); }},
    {"&Play Ball", "&Series", "", TCommand::PlaySeries, [](TTavroForm& w) { w.FSetUp.PlaySeries(); }},
    {"&Play Ball", "&League", "", TCommand::PlayLeague, [](TTavroForm& w) { w.FLeague.PlayOn(); },
     [](const TTavroForm& w) {
       return tr(w.FLeague.GetLeagueMode() == TLeagueMode::Automatic ? "Resume &League Games" : "&League");
     }},
    {"&Play Ball", nullptr},
    {"&Play Ball", "&Resume Game", "Space", TCommand::Resume, [](TTavroForm& w) { w.ResumeOrPause(); },
     [](const TTavroForm& w) { return w.GetResumeCaption(); }},
    {"&Play Ball", "Q&uorant", "", TCommand::StatisticsProgram,
     [](TTavroForm& w) { StartModule(w.FProgram.Profile, platform::TProgram::Statistics); }},
    {"&Play Ball", nullptr},
    {"&Play Ball", "&Cancel Game", "", TCommand::CancelGame, [](TTavroForm& w) { w.CancelGame(); },
     [](const TTavroForm& w) { return w.GetCancelCaption(); }},
    {"&Play Ball", "E&xit", "Alt+F4", TCommand::Exit, [](TTavroForm& w) { w.close(); }},

    {"Pre-/Post &Game", "Set &Rules", "", TCommand::Rules, [](TTavroForm& w) { w.FSetUp.EditGameRules(); },
     [](const TTavroForm& w) {
       const engine::TMeaning meaning = w.FProgram.Engine.GetCommandState(TCommand::Rules).Meaning;
       return tr(meaning == engine::TMeaning::DisplayOnly ? "Display &Rules" : "Set &Rules");
     }},
    {"Pre-/Post &Game", "Select &Teams", "", TCommand::SelectTeams, [](TTavroForm& w) { w.FSetUp.SelectGameTeams(); }},
    {"Pre-/Post &Game", "&Visiting Lineup/Manager", "F5", TCommand::VisitingLineup,
     [](TTavroForm& w) { w.FSetUp.EditLineup(TSide::Visitors); },
     [](const TTavroForm& w) { return GetLineupCaption(w.FProgram.Engine, TSide::Visitors); }},
    {"Pre-/Post &Game", "&Home Lineup/Manager", "F6", TCommand::HomeLineup,
     [](TTavroForm& w) { w.FSetUp.EditLineup(TSide::Home); },
     [](const TTavroForm& w) { return GetLineupCaption(w.FProgram.Engine, TSide::Home); }},
    {"Pre-/Post &Game", nullptr},
    {"Pre-/Post &Game", "&End of Game Options", "", TCommand::EndOfGameOptions,
     [](TTavroForm& w) { w.FEndOfGame.ShowOptions(); }},
    {"Pre-/Post &Game", "S&ave Statistics", "", TCommand::SaveStatistics, [](TTavroForm& w) { w.FStatistics.Save(); }},
    {"Pre-/Post &Game", "Print &Boxscore", "", TCommand::PrintBoxscore,
     [](TTavroForm& w) { w.FReports.OutputBoxscore(TOutput::Printer); }},
    {"Pre-/Post &Game", "Print To File Boxscore", "", TCommand::BoxscoreToFile,
     [](TTavroForm& w) { w.FReports.OutputBoxscore(TOutput::File); }},
    {"Pre-/Post &Game", "Print &Script", "", TCommand::PrintScript,
     [](TTavroForm& w) { w.FReports.OutputGameScript(TOutput::Printer); }},
    {"Pre-/Post &Game", "Print To File Script", "", TCommand::ScriptToFile,
     [](TTavroForm& w) { w.FReports.OutputGameScript(TOutput::File); }},

    {"&Defense", "&Pitch", "P", TCommand::Pitch, [](TTavroForm& w) { w.Pitch(); }},
    {"&Defense", "Walk", "W", TCommand::IntentionalWalk},
    {"&Defense", "Hold", "H", TCommand::HoldRunner, nullptr,
     [](const TTavroForm& w) { return tr(w.FProgram.Engine.IsHoldingRunner() ? "No Hold" : "Hold"); }},
    {"&Defense", "Stretch", "S", TCommand::Stretch, nullptr,
     [](const TTavroForm& w) { return tr(w.FProgram.Engine.IsPitchingFromStretch() ? "Windup" : "Stretch"); }},
    {"&Defense", "In", "I", TCommand::InfieldIn, nullptr,
     [](const TTavroForm& w) { return tr(w.FProgram.Engine.IsInfieldBack() ? "In" : "Deep"); }},
    {"&Defense", nullptr},
    {"&Defense", "Substitute/Manager", "F7", TCommand::DefenseSubstitute,
     [](TTavroForm& w) { w.FSetUp.ChangeDefense(); },
     [](const TTavroForm& w) {
       return GetSubstituteCaption(w.FProgram.Engine.GetCommandState(TCommand::DefenseSubstitute),
                                   "Substitute\\Manager");
     }},
    {"&Defense", "&1 Bullpen", "", TCommand::DefenseBullpen, ShowBench<TBenchReport::DefensiveBullpen>},
    {"&Defense", "&2 Bench", "", TCommand::DefenseBench, ShowBench<TBenchReport::DefensiveBench>},

    {"O&ffense", "Hit Away", "Return; Enter", TCommand::HitAway, [](TTavroForm& w) { w.HitAway(); }},
    {"O&ffense", "Hit and Run", "R", TCommand::HitAndRun},
    {"O&ffense", "Lay it down", "L", TCommand::Bunt},
    {"O&ffense", "Steal", "S", TCommand::Steal},
    {"O&ffense", "Time out", "T", TCommand::TimeOut},
    {"O&ffense", nullptr},
    {"O&ffense", "Pinch/Manager", "F8", TCommand::OffenseSubstitute, [](TTavroForm& w) { w.FSetUp.ChangeOffense(); },
     [](const TTavroForm& w) {
       return GetSubstituteCaption(w.FProgram.Engine.GetCommandState(TCommand::OffenseSubstitute), "Pinch\\Manager");
     }},
    {"O&ffense", "&3 Bullpen", "", TCommand::OffenseBullpen, ShowBench<TBenchReport::OffensiveBullpen>},
    {"O&ffense", "&4 Bench Batters", "", TCommand::BenchBatters, ShowBench<TBenchReport::OffensiveBatters>},
    {"O&ffense", "&5 Bench Runners", "", TCommand::BenchRunners, ShowBench<TBenchReport::OffensiveRunners>},

    {"&Reports", "&Instant Replay", "F9", TCommand::InstantReplay,
     [](TTavroForm& w) { w.FReports.ShowInstantReplay(); }},
    {"&Reports", "Bo&xscore", "", TCommand::Boxscore, [](TTavroForm& w) { w.FReports.ShowBoxscore(); }},
    {"&Reports", "S&cript", "", TCommand::Script, [](TTavroForm& w) { w.FReports.ShowGameScript(); }},
    {"&Reports", "Fu&ll Script", "", TCommand::None, [](TTavroForm& w) { w.FReports.ShowGameScript(true); }},
    {"&Reports", "Ball&park", "", TCommand::None, [](TTavroForm& w) { w.FReports.ShowBallpark(); }, nullptr, true},
    {"&Reports", nullptr},
    {"&Reports", "&1 Pitcher", "Ctrl+1", TCommand::PitcherReport, ShowPlayer<tFOFieldPosition::foPitcher>},
    {"&Reports", "&2 Catcher", "Ctrl+2", TCommand::PitcherReport + 1, ShowPlayer<tFOFieldPosition::foCatcher>},
    {"&Reports", "&3 First Baseman", "Ctrl+3", TCommand::PitcherReport + 2,
     ShowPlayer<tFOFieldPosition::foFirstBaseman>},
    {"&Reports", "&4 Second Baseman", "Ctrl+4", TCommand::PitcherReport + 3,
     ShowPlayer<tFOFieldPosition::foSecondBaseman>},
    {"&Reports", "&5 Third Baseman", "Ctrl+5", TCommand::PitcherReport + 4,
     ShowPlayer<tFOFieldPosition::foThirdBaseman>},
    {"&Reports", "&6 Shortstop", "Ctrl+6", TCommand::PitcherReport + 5, ShowPlayer<tFOFieldPosition::foShortStop>},
    {"&Reports", "&7 Left Fielder", "Ctrl+7", TCommand::PitcherReport + 6, ShowPlayer<tFOFieldPosition::foLeftFielder>},
    {"&Reports", "&8 Center Fielder", "Ctrl+8", TCommand::PitcherReport + 7,
     ShowPlayer<tFOFieldPosition::foCenterFielder>},
    {"&Reports", "&9 Right Fielder", "Ctrl+9", TCommand::PitcherReport + 8,
     ShowPlayer<tFOFieldPosition::foRightFielder>},
    {"&Reports", "&0 Designated Hitter", "Ctrl+0", TCommand::DesignatedHitterReport, ShowDesignatedHitter},
    {"&Reports", nullptr},
    {"&Reports", "&Batter", "Shift+B", TCommand::BatterReport, ShowPlayer<tFOFieldPosition::foBatter>},
    {"&Reports", "&Ondeck Batter", "Shift+O", TCommand::OnDeckReport, ShowOnDeckBatter},
    {"&Reports", "&First Base Runner", "Shift+1", TCommand::FirstRunnerReport,
     ShowPlayer<tFOFieldPosition::foFirstBaseRunner>},
    {"&Reports", "&Second Base Runner", "Shift+2", TCommand::FirstRunnerReport + 1,
     ShowPlayer<tFOFieldPosition::foSecondBaseRunner>},
    {"&Reports", "&Third Base Runner", "Shift+3", TCommand::FirstRunnerReport + 2,
     ShowPlayer<tFOFieldPosition::foThirdBaseRunner>},
    {"&Reports", nullptr},
    {"&Reports", "St&andings", "", TCommand::Standings, [](TTavroForm& w) { w.FReports.ShowStandings(); }},
    {"&Reports", "&Visiting Team AIM Status", "", TCommand::VisitorsInjuryReport,
     [](TTavroForm& w) { w.FReports.ShowTeamAIMStatus(TSide::Visitors); }},
    {"&Reports", "&Home Team AIM Status", "", TCommand::HomeInjuryReport,
     [](TTavroForm& w) { w.FReports.ShowTeamAIMStatus(TSide::Home); }},

    {"&Options", "&Announcer and Sounds...", "F3", TCommand::SoundOptions,
     [](TTavroForm& w) { EditSoundOptions(w.FProgram, w); }},
    {"&Options", "&Display...", "", TCommand::DisplayOptions, [](TTavroForm& w) { EditDisplayOptions(w.FProgram, w); }},
    {"&Options", "&Game Rules...", "", TCommand::DefaultRules, [](TTavroForm& w) { w.EditDefaultGameRules(); }},
    {"&Options", "&Personal Information...", "", TCommand::PersonalOptions,
     [](TTavroForm& w) { EditPersonalInformation(w.FProgram, w); }},
    {"&Options", "Printer &Font...", "", TCommand::PrinterFont, [](TTavroForm& w) { EditPrinterFont(w.FProgram, w); }},
    {"&Options", "Series and &End Of Game...", "", TCommand::SeriesOptions,
     [](TTavroForm& w) { EditSeriesOptions(w.FProgram, w); }},
    {"&Options", "&Speed and Confirmations...", "F2", TCommand::SpeedOptions,
     [](TTavroForm& w) { EditSpeedOptions(w.FProgram, w); }},
    {"&Options", nullptr},
    {"&Options", "Select &Ballpark...", "F4", TCommand::SelectBallpark, [](TTavroForm& w) { w.SelectBallpark(); }},
    {"&Options", "Save Ballpark &Layout", "", TCommand::SaveBallpark, [](TTavroForm& w) { w.FField.SaveBallpark(); }},

    {"&Help", "&Index", "Shift+F1", TCommand::HelpIndex, [](TTavroForm&) { desktop::ShowHelpIndex(); }},
    {"&Help", "&Baseball", "F1", TCommand::None, [](TTavroForm&) { desktop::ShowHelpTopic(BaseballTopic); }},
    {"&Help", "Common &Questions", "", TCommand::None,
     [](TTavroForm&) { desktop::ShowHelpTopic(desktop::QuestionsTopic); }},
    {"&Help", "&How Do I...", "", TCommand::None, [](TTavroForm&) { desktop::ShowHelpTopic(desktop::HowDoITopic); }},
    {"&Help", "&Glossary", "", TCommand::None, [](TTavroForm&) { desktop::ShowHelpTopic(desktop::GlossaryTopic); }},
    {"&Help", "&Using Help", "", TCommand::None, [](TTavroForm&) { desktop::ShowHelpTopic(desktop::UsingHelpTopic); }},
    {"&Help", "&What's New", "", TCommand::None, [](TTavroForm&) { desktop::ShowHelpTopic(WhatsNewTopic); }},
    {"&Help", nullptr},
    {"&Help", "&Credits...", "", TCommand::Credits,
     [](TTavroForm& w) { TDlgCreditsForm(w.FProgram.Profile, Product, &w).exec(); }},
    {"&Help", "&About", "", TCommand::About, [](TTavroForm& w) { dialogs::TAboutBox(Product, &w).exec(); }},
};

void TTavroForm::BuildMenus() {
  desktop::SetHelpTopic(*this, BaseballTopic);
  for (const RMenuItem& item : MenuItems) {
    QAction* action =
        FMenus.Add({.Menu = item.Menu,
                    .Caption = item.Caption,
                    .Key = item.Key,
                    .Act =
                        [this, &item] {
                          setFocus();  // otherwise the menu bar would take the game's keys for its own
                          Act(item);
                        },
                    .IsPossible = [this, &item] { return IsPossible(item); },
                    .GetCaption = [this, &item] { return item.GetCaption ? item.GetCaption(*this) : QString(); }});
    if (item.Command != TCommand::StatisticsProgram) continue;
    action->setToolTip(tr("Open Quorant"));
    FMenus.GetMenu(item.Menu).setToolTipsVisible(true);
  }
}

// The labels are numbered: the fielders by position, then the batter and the runners by base.
std::pair<TSide, storage::TRosterIndex> TTavroForm::GetPlayerAt(tFOFieldPosition label) const {
  const engine::TBaseballEngine& game = FProgram.Engine;
  if (label >= tFOFieldPosition::foBatter) {
    const int base = static_cast<int>(label) - static_cast<int>(tFOFieldPosition::foBatter);
    return {game.GetBattingSide(), game.GetBase(base).Runner};
  }
  const auto position = static_cast<storage::TPosition>(static_cast<int>(label) + 1);
  return {game.GetFieldingSide(), game.GetFielder(game.GetFieldingSide(), position)};
}

bool TTavroForm::IsPossible(const RMenuItem& item) const {
  const engine::TBaseballEngine& game = FProgram.Engine;
  if (item.NeedsTeams && !(game.HasTeam(TSide::Visitors) && game.HasTeam(TSide::Home))) return false;
  return item.Command == TCommand::None || QueryCommand(item.Command);
}

void TTavroForm::Act(const RMenuItem& item) {
  item.Act ? item.Act(*this) : FRunner.RunCommand(item.Command);
}

void TTavroForm::Choose(TCommand command) {
  desktop::TDlgBBCommonForm::RunAfterAnswers(*this, [this, command] { ChooseNow(command); });
}

void TTavroForm::ChooseNow(TCommand command) {
  const auto item = std::ranges::find(MenuItems, command, &RMenuItem::Command);
  if (item != std::end(MenuItems)) {
    if (!QApplication::activeModalWidget() && IsPossible(*item)) Act(*item);
  } else if (QueryCommand(command)) {  // an answer to a play; hiding the bar stops its clock
    FField.SetDecisionPanelMode(TDecisionPanel::None);
    FRunner.RunCommand(command);
  }
}

// The keys that have no menu item.
void TTavroForm::BuildKeys() {
  for (int button = 1; button <= 4; ++button) AddKey(Qt::Key_0 + button, [this, button] { AnswerPlay(button); });
  AddKey(QKeySequence("Ctrl+C"), [this] { FField.GetViewer().StopMusic(); });
  AddKey(QKeySequence("Ctrl+Alt+M"), [this] { ShowOrHideSoundProgram(); });
  AddKey(Qt::Key_M, [this] {  // pitches or swings, whichever is next
    const bool isDefense = FProgram.Engine.GetState() == TGameState::DefenseDecides;
    Choose(isDefense ? TCommand::Pitch : TCommand::HitAway);
  });
}

void TTavroForm::AddKey(const QKeySequence& key, const std::function<void()>& act) {
  auto* action = new QAction(this);
  action->setShortcut(key);
  action->setAutoRepeat(false);
  connect(action, &QAction::triggered, this, act);
  addAction(action);
}

// An item of the pop-up menu of a part of the window. It has either Act, or Parts, or Command.
struct TTavroForm::RPopupItem {
  TFieldPart Part;
  const char* Caption;
  void (*Act)(TTavroForm& window) = nullptr;
  std::vector<bool storage::RDisplayOptions::*> Parts = {};  // the options that it switches, unsaved
  TCommand Command = TCommand::None;                         // of the main menu; offered while it is possible
};

const TTavroForm::RPopupItem TTavroForm::PopupItems[] = {
    {.Part = TFieldPart::Field,
     .Caption = "Show Scoreboard Outcome Text and Animations",
     .Parts = {&RDisplayOptions::Animation, &RDisplayOptions::OutcomeText}},
    {.Part = TFieldPart::Field, .Caption = "Show Scoreboard Lineups", .Parts = {&RDisplayOptions::ShowSBLineups}},
    {.Part = TFieldPart::Field,
     .Caption = "Show Pitcher and Batter Game Statistics",
     .Parts = {&RDisplayOptions::ShowStats}},
    {.Part = TFieldPart::Field, .Caption = "Show Decision Panel", .Parts = {&RDisplayOptions::ShowButtons}},
    {TFieldPart::Field, "Size Window To Field", [](TTavroForm& w) { w.SizeWindowToField(); }},
    {.Part = TFieldPart::Field, .Caption = "Script", .Command = TCommand::Script},
    {TFieldPart::Field, "Full Script", [](TTavroForm& w) { w.FReports.ShowGameScript(true); }},
    {.Part = TFieldPart::Field, .Caption = "Instant Replay", .Command = TCommand::InstantReplay},
    {.Part = TFieldPart::Scores, .Caption = "Boxscore", .Command = TCommand::Boxscore},
    {TFieldPart::Scores, "Font", [](TTavroForm& w) { w.ChooseFont(TFieldFont::Scores); }},
    {TFieldPart::Scores, "Colors",
     [](TTavroForm& w) { w.EditColors<TDlgColorsScoresForm>(TFieldFont::Scores, TFieldPalette::Scores); }},
    {.Part = TFieldPart::Viewer, .Caption = "Instant Replay", .Command = TCommand::InstantReplay},
    {.Part = TFieldPart::Viewer, .Caption = "Script", .Command = TCommand::Script},
    {TFieldPart::Viewer, "Font", [](TTavroForm& w) { w.ChooseFont(TFieldFont::Viewer); }},
    {TFieldPart::Viewer, "Colors",
     [](TTavroForm& w) { w.EditColors<TDlgColorsViewerForm>(TFieldFont::Viewer, TFieldPalette::Viewer); }},
    {.Part = TFieldPart::Viewer,
     .Caption = "Hide",
     .Parts = {&RDisplayOptions::Animation, &RDisplayOptions::OutcomeText}},
    {TFieldPart::Lineups, "Font", [](TTavroForm& w) { w.ChooseFont(TFieldFont::Lineups); }},
    {TFieldPart::Lineups, "Colors",
     [](TTavroForm& w) { w.EditColors<TDlgColorsLineupsForm>(TFieldFont::Lineups, TFieldPalette::Lineups); }},
    {.Part = TFieldPart::Lineups, .Caption = "Hide", .Parts = {&RDisplayOptions::ShowSBLineups}},
    {TFieldPart::Fielder, "Font", [](TTavroForm& w) { w.ChooseFont(TFieldFont::Field); }},
    {TFieldPart::Fielder, "Colors",
     [](TTavroForm& w) { w.EditColors<TDlgColorsFieldForm>(TFieldFont::Field, TFieldPalette::Field); }},
    {TFieldPart::Statistics, "Font", [](TTavroForm& w) { w.ChooseFont(TFieldFont::FieldStats); }},
    {.Part = TFieldPart::Statistics, .Caption = "Hide", .Parts = {&RDisplayOptions::ShowStats}},
    {.Part = TFieldPart::DecisionPanel, .Caption = "Hide", .Parts = {&RDisplayOptions::ShowButtons}},
};

void TTavroForm::contextMenuEvent(QContextMenuEvent* event) {
  QMenu menu;
  const TFieldPart part = FField.GetPartAt(event->globalPos());
  if (part == TFieldPart::Field) {
    playbyplay::TScoreboardViewer& viewer = FField.GetViewer();
    if (viewer.IsMusicPlaying()) menu.addAction(tr("Stop Music"), &viewer, &playbyplay::TScoreboardViewer::StopMusic);
    if (QueryCommand(TCommand::Resume)) menu.addAction(GetResumeCaption(), this, &TTavroForm::ResumeOrPause);
    if (!menu.isEmpty()) menu.addSeparator();
  }
  if (const auto label = FField.GetLabelAt(event->globalPos());
      label && *label <= tFOFieldPosition::foThirdBaseRunner) {
    const auto [side, player] = GetPlayerAt(*label);
    menu.addAction(tr("Display Player"), this, [=, this] { FReports.ShowPlayerReport(side, player); });
    menu.addAction(tr("View Card"), this, [=, this] { FReports.ShowCard(side, player); });
  }
  for (const RPopupItem& item : PopupItems) {
    if (item.Part != part) continue;
    if (item.Act) {
      menu.addAction(tr(item.Caption), this, [this, &item] { item.Act(*this); });
    } else if (item.Command != TCommand::None) {
      if (QueryCommand(item.Command)) menu.addAction(tr(item.Caption), this, [this, &item] { Choose(item.Command); });
    } else if (CanSwitch(item)) {
      menu.addAction(tr(item.Caption), this, [this, &item] { Switch(item); });
    }
  }
  if (!menu.isEmpty()) menu.exec(event->globalPos());
}

// Hidden parts are shown again from the menu of the field.
bool TTavroForm::CanSwitch(const RPopupItem& item) const {
  const RDisplayOptions& options = FProgram.Engine.GetLocalOptions();
  const bool isShown = std::ranges::any_of(item.Parts, [&](auto part) { return options.*part; });
  return QueryCommand(TCommand::DisplayOptions) && isShown == (item.Part != TFieldPart::Field);
}

void TTavroForm::Switch(const RPopupItem& item) {
  storage::RLocalOptions options = FProgram.Engine.GetLocalOptions();
  for (const auto part : item.Parts) options.*part = item.Part == TFieldPart::Field;
  FProgram.Engine.SetLocalOptions(options);
}

}  // namespace game
