// The main window's menus and keys.

#include <QContextMenuEvent>
#include <QMenuBar>

#include "desktop/HelpWindow.h"
#include "desktop/Text.h"
#include "game/OptionCommands.h"
#include "game/TavroForm.h"

namespace game {

using engine::TCommand;
using engine::TGameState;
using storage::RDisplayOptions;
using storage::TFieldFont;
using storage::TSide;

// A command's item and key; its button has the same command. Keys work with hidden menus, too. Where two commands share
// one, they are never possible at the same time.
struct TTavroForm::RMenuItem {
  const char* Menu;
  const char* Caption;  // unless the game has another one; null: a line between the items
  const char* Key = "";
  TCommand Command = TCommand::None;          // decides whether the item can be chosen; none: always
  void (*Act)(TTavroForm& window) = nullptr;  // null: the command itself is run
};

const TTavroForm::RMenuItem TTavroForm::MenuItems[] = {
    {"&Play Ball", "&Game", "", TCommand::PlayGame, [](TTavroForm& w) { w.FSetUp.PlayGame(); }},
    {"&Play Ball", "&Series", "", TCommand::PlaySeries, [](TTavroForm& w) { w.FSetUp.PlaySeries(); }},
    {"&Play Ball", "&League", "", TCommand::PlayLeague},
    {"&Play Ball", nullptr},
    {"&Play Ball", "&Resume Game", "Space", TCommand::Resume, [](TTavroForm& w) { w.ResumeOrPause(); }},
    {"&Play Ball", "&Cancel Game", "", TCommand::CancelGame},
    {"&Play Ball", nullptr},
    {"&Play Ball", "E&xit", "Alt+F4", TCommand::Exit, [](TTavroForm& w) { w.close(); }},

    {"Pre-/Post &Game", "Set &Rules", "", TCommand::Rules, [](TTavroForm& w) { w.FSetUp.EditGameRules(); }},
    {"Pre-/Post &Game", "Select &Teams", "", TCommand::SelectTeams, [](TTavroForm& w) { w.FSetUp.SelectGameTeams(); }},
    {"Pre-/Post &Game", "&Visiting Lineup/Manager", "F5", TCommand::VisitingLineup,
     [](TTavroForm& w) { w.FSetUp.EditLineup(TSide::Visitors); }},
    {"Pre-/Post &Game", "&Home Lineup/Manager", "F6", TCommand::HomeLineup,
     [](TTavroForm& w) { w.FSetUp.EditLineup(TSide::Home); }},
    {"Pre-/Post &Game", nullptr},
    {"Pre-/Post &Game", "S&ave Statistics", "", TCommand::SaveStatistics},

    {"&Defense", "&Pitch", "P", TCommand::Pitch, [](TTavroForm& w) { w.Pitch(); }},
    {"&Defense", "Walk", "W", TCommand::IntentionalWalk},
    {"&Defense", "Hold", "H", TCommand::HoldRunner},
    {"&Defense", "Stretch", "S", TCommand::Stretch},
    {"&Defense", "In", "I", TCommand::InfieldIn},
    {"&Defense", nullptr},
    {"&Defense", "Substitute/Manager", "F7", TCommand::DefenseSubstitute,
     [](TTavroForm& w) { w.FSetUp.ChangeDefense(); }},

    {"O&ffense", "Hit Away", "Return; Enter", TCommand::HitAway, [](TTavroForm& w) { w.HitAway(); }},
    {"O&ffense", "Hit and Run", "R", TCommand::HitAndRun},
    {"O&ffense", "Lay it down", "L", TCommand::Bunt},
    {"O&ffense", "Steal", "S", TCommand::Steal},
    {"O&ffense", "Time out", "T", TCommand::TimeOut},
    {"O&ffense", nullptr},
    {"O&ffense", "Pinch/Manager", "F8", TCommand::OffenseSubstitute, [](TTavroForm& w) { w.FSetUp.ChangeOffense(); }},

    {"&Options", "&Announcer and Sounds...", "F3", TCommand::SoundOptions,
     [](TTavroForm& w) { EditSoundOptions(w.FProgram, w); }},
    {"&Options", "&Display...", "", TCommand::DisplayOptions, [](TTavroForm& w) { EditDisplayOptions(w.FProgram, w); }},
    {"&Options", "&Game Rules...", "", TCommand::DefaultRules, [](TTavroForm& w) { w.EditRulesForAllGames(); }},
    {"&Options", "&Personal Information...", "", TCommand::PersonalOptions,
     [](TTavroForm& w) { EditPersonalInformation(w.FProgram, w); }},
    {"&Options", "Printer &Font...", "", TCommand::PrinterFont, [](TTavroForm& w) { EditPrinterFont(w.FProgram, w); }},
    {"&Options", "&Speed and Confirmations...", "F2", TCommand::SpeedOptions,
     [](TTavroForm& w) { EditSpeedOptions(w.FProgram, w); }},
    {"&Options", nullptr},
    {"&Options", "Save Ballpark &Layout", "", TCommand::SaveBallpark, [](TTavroForm& w) { w.FField.SaveBallpark(); }},

    {"&Help", "&Index", "Shift+F1", TCommand::HelpIndex, [](TTavroForm&) { desktop::ShowHelpIndex(); }},
    {"&Help", "&Baseball", "F1", TCommand::None, [](TTavroForm&) { desktop::ShowHelpTopic(49109); }},
    {"&Help", "Common &Questions", "", TCommand::None, [](TTavroForm&) { desktop::ShowHelpTopic(49129); }},
    {"&Help", "&How Do I...", "", TCommand::None, [](TTavroForm&) { desktop::ShowHelpTopic(49127); }},
    {"&Help", "&Glossary", "", TCommand::None, [](TTavroForm&) { desktop::ShowHelpTopic(49128); }},
    {"&Help", "&What's New", "", TCommand::None, [](TTavroForm&) { desktop::ShowHelpTopic(49136); }},
};

void TTavroForm::BuildMenus() {
  std::map<std::string_view, QMenu*> menus;
  for (const RMenuItem& item : MenuItems) {
    QMenu*& menu = menus[item.Menu];
    if (!menu) {
      menu = menuBar()->addMenu(tr(item.Menu));
      connect(menu, &QMenu::aboutToShow, this, &TTavroForm::RefreshCommands);
    }
    if (!item.Caption) {
      menu->addSeparator();
      continue;
    }
    QAction* action = menu->addAction(tr(item.Caption));
    action->setShortcuts(QKeySequence::listFromString(item.Key));
    action->setAutoRepeat(false);
    addAction(action);
    connect(action, &QAction::triggered, this, [this, &item] {
      if (item.Command != TCommand::None && !QueryCommand(item.Command)) return;  // the game has moved on
      item.Act ? item.Act(*this) : FRunner.RunCommand(item.Command);
    });
    if (item.Command != TCommand::None) FActions[item.Command] = action;
  }
}

// Those without an item.
void TTavroForm::BuildKeys() {
  for (int button = 1; button <= 4; ++button) AddKey(Qt::Key_0 + button, [this, button] { AnswerPlay(button); });
  AddKey(Qt::Key_M, [this] {  // goes on, whoever is asked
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

// An item of the menu that belongs to a part of the window. Some show and hide parts, for this evening only.
struct TTavroForm::RPopupItem {
  TFieldPart Part;
  const char* Caption;
  void (*Act)(TTavroForm& window) = nullptr;
  std::vector<bool storage::RDisplayOptions::*> Parts = {};
};

const TTavroForm::RPopupItem TTavroForm::PopupItems[] = {
    {TFieldPart::Field,
     "Show Scoreboard Outcome Text and Animations",
     nullptr,
     {&RDisplayOptions::Animation, &RDisplayOptions::OutcomeText}},
    {TFieldPart::Field, "Show Scoreboard Lineups", nullptr, {&RDisplayOptions::ShowSBLineups}},
    {TFieldPart::Field, "Show Pitcher and Batter Game Statistics", nullptr, {&RDisplayOptions::ShowStats}},
    {TFieldPart::Field, "Show Decision Panel", nullptr, {&RDisplayOptions::ShowButtons}},
    {TFieldPart::Field, "Size Window To Field", [](TTavroForm& w) { w.FillScreen(); }},
    {TFieldPart::Scores, "Font", [](TTavroForm& w) { w.ChooseFont(TFieldFont::Scores); }},
    {TFieldPart::Viewer, "Font", [](TTavroForm& w) { w.ChooseFont(TFieldFont::Viewer); }},
    {TFieldPart::Viewer, "Hide", nullptr, {&RDisplayOptions::Animation, &RDisplayOptions::OutcomeText}},
    {TFieldPart::Lineups, "Font", [](TTavroForm& w) { w.ChooseFont(TFieldFont::Lineups); }},
    {TFieldPart::Lineups, "Hide", nullptr, {&RDisplayOptions::ShowSBLineups}},
    {TFieldPart::Fielder, "Font", [](TTavroForm& w) { w.ChooseFont(TFieldFont::Field); }},
    {TFieldPart::Statistics, "Font", [](TTavroForm& w) { w.ChooseFont(TFieldFont::FieldStats); }},
    {TFieldPart::Statistics, "Hide", nullptr, {&RDisplayOptions::ShowStats}},
    {TFieldPart::DecisionPanel, "Hide", nullptr, {&RDisplayOptions::ShowButtons}},
};

void TTavroForm::contextMenuEvent(QContextMenuEvent* event) {
  QMenu menu;
  const TFieldPart part = FField.GetPartAt(event->globalPos());
  const engine::RCommandState pause = QueryCommand(TCommand::Resume);
  if (part == TFieldPart::Field && pause) {
    menu.addAction(desktop::ToQString(pause.Caption), this, &TTavroForm::ResumeOrPause);
    menu.addSeparator();
  }
  for (const RPopupItem& item : PopupItems) {
    if (item.Part != part) continue;
    if (item.Act) {
      menu.addAction(tr(item.Caption), this, [this, &item] { item.Act(*this); });
    } else if (CanSwitch(item)) {
      menu.addAction(tr(item.Caption), this, [this, &item] { Switch(item); });
    }
  }
  if (!menu.isEmpty()) menu.exec(event->globalPos());
}

// What is hidden is shown again from the menu of the field.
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
