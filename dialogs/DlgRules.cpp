#include "dialogs/DlgRules.h"

#include <stdexcept>

#include <QGroupBox>

#include "desktop/Text.h"

namespace dialogs {

using storage::TInjuryRules;
using storage::TRules;

namespace {

constexpr std::uint16_t Amateur = 20000, SemiPro = 15000, Professional = 10000;

std::uint16_t GetNearestSkillLevel(int milliseconds) {
  if (milliseconds <= Professional) return Professional;
  return milliseconds > SemiPro ? Amateur : SemiPro;
}

QString GetSegmentText(storage::TSeasonSegment segment) {
  constexpr const char* Names[] = {"Regular Season", "Preseason", "Quarter Finals", "Semi-Finals", "Finals"};
  const auto number = static_cast<std::size_t>(segment);
  return number < std::size(Names) ? Names[number] : "";
}

QString GetInjuryRulesText(const TRules& rules) {
  constexpr const char* Names[] = {"", "AIM Fatigue Only", "AIM Game Injuries", "AIM All Injuries"};
  const auto level = static_cast<std::size_t>(rules.InjuryRules);
  if (level >= std::size(Names)) throw std::out_of_range("Invalid CASE case. " + std::to_string(level));
  if (rules.InjuryRules == TInjuryRules::None) return "";
  return QString("%1 for %2 Game Schedule").arg(Names[level]).arg(rules.GamesPerTeam);
}

QString Join(QStringList parts) {
  parts.removeAll("");
  return parts.join(QString::fromUtf8("  ·  "));
}

}  // namespace

TDlgRulesForm::TDlgRulesForm(const TRules& rules, const ROptions& options, QWidget* parent)
    : TDlgBBCommonForm(parent), FRules(rules) {
  SetHelpTopic(49009);
  const QString word = options.TitleWord.isEmpty() ? "" : options.TitleWord + ' ';
  setWindowTitle((options.DisplayOnly ? tr("Display %1Rules") : tr("Set %1Rules")).arg(word));
  SetHead(tr("Organization Rules"), GetHeadLines());

  FRules.SkillLevel = GetNearestSkillLevel(rules.SkillLevel);
  AddGroup(tr("Skill Level"));
  AddRadioButtons<std::uint16_t>({{tr("Amateur - 20 sec."), Amateur},
                                  {tr("Semi-Pro - 15 sec."), SemiPro},
                                  {tr("Professional - 10 Sec."), Professional}},
                                 FRules.SkillLevel);
  AddGroup(tr("Game Rules"));
  AddCheckBox(tr("Designated Hitter"), FRules.DesignatedHitter);
  AddCheckBox(tr("IW With Bases Full"), FRules.WalkWithBasesFull);
  AddCheckBox(tr("Sacrifice with 2 Outs"), FRules.SacrificeWithTwoOuts);
  AddCheckBox(tr("Allow Bunt for Hit"), FRules.BuntForHit);
  AddCheckBox(tr("Allow Infield IN with 3rd Base Empty"), FRules.InfieldInWithThirdEmpty);
  AddCheckBox(tr("Exiting During Game"), FRules.ExitDuringGame);
  AddCheckBox(tr("Enable Ballpark Effects"), FRules.BallparkEffects);

  if (options.DisplayOnly) {
    // Nothing can be changed, but everything can be read.
    QPalette readable = palette();
    for (const auto role : {QPalette::WindowText, QPalette::Text}) {
      readable.setColor(QPalette::Disabled, role, readable.color(QPalette::Active, role));
    }
    for (QGroupBox* group : findChildren<QGroupBox*>()) {
      group->setEnabled(false);
      for (QWidget* field : group->findChildren<QWidget*>()) field->setPalette(readable);
    }
  } else {
    if (options.ShowDrop) connect(AddButton(tr("&Drop")), &QPushButton::clicked, this, [this] { done(Drop); });
    AddResetButton();
  }
  AddDefaultButton(options.OKMeansSave && !options.DisplayOnly ? tr("&Save") : tr("&OK"));
  AddCancelButton();
}

// What the rules are for, then the season they are played in.
QStringList TDlgRulesForm::GetHeadLines() const {
  QStringList lines = {Join({desktop::ToQString(FRules.Name), desktop::ToQString(FRules.SecondText),
                             desktop::ToQString(FRules.ThirdText)}),
                       Join({GetSegmentText(FRules.SeasonSegment), GetInjuryRulesText(FRules)})};
  lines.removeAll("");
  return lines;
}

}  // namespace dialogs
