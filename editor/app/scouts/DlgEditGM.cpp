#include "editor/app/scouts/DlgEditGM.h"

#include <QVBoxLayout>

namespace editor {

TEditGMDlg::TEditGMDlg(TProfiles& profiles, TProfileUse use, int current, QWidget* parent)
    : TDlgProfilesForm(profiles, profiles.GetGMProfiles(),
                       {.Kind = tr("GM"),
                        .Caption = tr("Edit General Managers"),
                        .Purpose = tr("A GM follows his strategies in the first rounds. Then he fills the positions "
                                      "that are furthest below the amounts on the right."),
                        .SaveAsCaption = "SaveNewGM",
                        .SaveAsObject = "Saved GM",
                        .ExportCaption = tr("File Name for Saved GM"),
                        .ImportCaption = tr("Select a Saved GM"),
                        .ExportPattern = "^G-.",
                        .Loss = tr("Teams that have him: %1. Without him, a person picks for them."),
                        .HelpTopic = 49352,
                        .SaveAsHelpTopic = 49353},
                       use, parent) {
  auto* columns = new QHBoxLayout;
  auto *left = new QVBoxLayout, *right = new QVBoxLayout;
  GetBody()->addLayout(columns);
  columns->addLayout(left, 1);
  columns->addLayout(right);
  AddTypes(*left);
  AddStrategies(*left);
  AddNeeds(*AddGroup(tr("&Plate Appearances/G"), *right), {{TNeed::Catcher, tr("Catcher")},
                                                           {TNeed::FirstBase, tr("First Base")},
                                                           {TNeed::Infielders, tr("Infielders")},
                                                           {TNeed::Outfielders, tr("Outfielders")},
                                                           {TNeed::DesignatedHitter, tr("DH")}});
  AddNeeds(*AddGroup(tr("Innings Pitched/&G"), *right),
           {{TNeed::Starters, tr("Starters")}, {TNeed::Relievers, tr("Relievers")}});
  Finish(current);
}

// Hidden fields keep their room, so that nothing moves under the mouse.
TEditGMDlg::RChoice TEditGMDlg::AddChoice(QFormLayout& group, QAbstractButton* button, const QString& label,
                                          QLineEdit* field) {
  const RChoice choice{button, field ? new QLabel(label) : nullptr, field};
  auto* row = new QHBoxLayout;
  group.addRow(row);
  row->addWidget(button, 1);
  button->setMinimumHeight(QLineEdit(this).sizeHint().height());
  if (!field) return choice;
  choice.Label->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
  choice.Label->setMinimumWidth(fontMetrics().horizontalAdvance(tr("Within X Points") + "  "));
  field->setFixedWidth(fontMetrics().horizontalAdvance("000000"));
  for (QWidget* part : std::initializer_list<QWidget*>{choice.Label, field}) {
    QSizePolicy policy = part->sizePolicy();
    policy.setRetainSizeWhenHidden(true);
    part->setSizePolicy(policy);
    row->addWidget(part);
  }
  setTabOrder(button, field);
  return choice;
}

void TEditGMDlg::AddTypes(QBoxLayout& place) {
  QFormLayout& group = *AddGroup(tr("GM &Type"), place);
  const auto add = [&](TGMType type, const QString& caption, const QString& label = {}, QLineEdit* field = nullptr) {
    auto* button = new QRadioButton(caption);
    FTypes[static_cast<std::size_t>(type)] = AddChoice(group, button, label, field);
    connect(button, &QRadioButton::clicked, this, [this, type] {
      FSettings.Type = type;
      Follow();
    });
  };
  add(TGMType::Professional, tr("(P) Professional (Best Player/Team Needs)"));
  add(TGMType::AAA, tr("(A) AAA (Random Player) "), tr("Within X Points"),
      MakeRangeField(FSettings.WithinPoints, 0, RGMPolicy::MostWithinPoints));
  add(TGMType::AA, tr("(B) AA (Random Player)"), tr("Top X Players"),
      MakeRangeField(FSettings.TopPlayers, 1, RGMPolicy::MostTopPlayers));
  add(TGMType::Manual, tr("(M) Manual (Recommend Pick)"));
}

void TEditGMDlg::AddStrategies(QBoxLayout& place) {
  QFormLayout& group = *AddGroup(tr("GM St&rategy"), place);
  const auto add = [&](const QString& caption, bool& isOn, std::int16_t& lastRound, int most) {
    const RChoice choice = AddChoice(group, new QCheckBox(caption), {}, MakeRangeField(lastRound, 1, most));
    connect(choice.Button, &QCheckBox::clicked, this, [this, &isOn](bool isChecked) {
      isOn = isChecked;
      SeparateRounds(&isOn == &FSettings.TakesBestStarter);
    });
    connect(choice.Field, &QLineEdit::editingFinished, this, [this, field = choice.Field, &lastRound] {
      if (isVisible() && field->text().toInt() == lastRound) SeparateRounds(false);
    });
    return choice;
  };
  FStarter = add(tr("Best Starting Pitcher"), FSettings.TakesBestStarter, FSettings.LastStarterRound,
                 RGMPolicy::MostStarterRounds);
  FBestPlayer = add(tr("Overall Best Player"), FSettings.TakesBestPlayer, FSettings.LastBestPlayerRound,
                    RGMPolicy::MostBestPlayerRounds);
}

void TEditGMDlg::AddNeeds(QFormLayout& group, const std::vector<std::pair<TNeed, QString>>& needs) {
  for (const auto& [need, caption] : needs) {
    const auto index = static_cast<std::size_t>(need);
    const RNeedScale scale = GetNeedScale(need);
    QComboBox* list = FNeeds[index] = new QComboBox;
    for (int place = 0; place < scale.Count; ++place) {
      list->addItem(scale.GetAmount(place) > 0 ? QString::number(scale.GetAmount(place), 'f', 2) : "0");
    }
    list->setFixedWidth(fontMetrics().horizontalAdvance("0000000000"));
    list->setAccessibleName(caption);
    auto* row = new QHBoxLayout;
    row->addWidget(new QLabel(caption), 1);
    row->addWidget(list);
    group.addRow(row);
    connect(list, &QComboBox::currentIndexChanged, this,
            [this, index](int place) { FSettings.Needs[index] = static_cast<std::int16_t>(place); });
  }
}

// A strategy that ended in the same round as the other would never apply.
void TEditGMDlg::SeparateRounds(bool starterGivesWay) {
  if (FSettings.TakesBestStarter && FSettings.TakesBestPlayer &&
      FSettings.LastStarterRound == FSettings.LastBestPlayerRound) {
    const bool raisesStarter = starterGivesWay && FSettings.LastStarterRound < RGMPolicy::MostStarterRounds;
    ++(raisesStarter ? FSettings.LastStarterRound : FSettings.LastBestPlayerRound);
    ShowNumber(raisesStarter ? *FStarter.Field : *FBestPlayer.Field);
  }
  Follow();
}

bool TEditGMDlg::CheckAll() {
  SeparateRounds(false);
  return true;
}

void TEditGMDlg::ShowSettings() {
  FTypes[static_cast<std::size_t>(FSettings.Type)].Button->setChecked(true);
  FStarter.Button->setChecked(FSettings.TakesBestStarter);
  FBestPlayer.Button->setChecked(FSettings.TakesBestPlayer);
  for (std::size_t need = 0; need < FNeeds.size(); ++need) FNeeds[need]->setCurrentIndex(FSettings.Needs[need]);
  ShowNumbers();
}

void TEditGMDlg::Follow() {
  const auto getType = [this](TGMType type) { return FTypes[static_cast<std::size_t>(type)]; };
  for (const RChoice& choice : {getType(TGMType::AAA), getType(TGMType::AA), FStarter, FBestPlayer}) {
    choice.Label->setVisible(choice.Button->isChecked());
    choice.Field->setVisible(choice.Button->isChecked());
  }
  const int starter = FSettings.TakesBestStarter ? FSettings.LastStarterRound : 0;
  const int best = FSettings.TakesBestPlayer ? FSettings.LastBestPlayerRound : 0;
  FStarter.Label->setText(tr("Rounds %1 to").arg(best < starter ? best + 1 : 1));
  FBestPlayer.Label->setText(tr("Rounds %1 to").arg(starter < best ? starter + 1 : 1));
}

}  // namespace editor
