#include "league/app/players/DlgEditPlayerAPM.h"

#include <QMessageBox>

#include "desktop/Text.h"
#include "league/app/players/PlayerStatusTexts.h"

namespace league {

namespace {

using storage::TPitchingGrades;
using storage::TRestriction;
using storage::TUsageRole;

constexpr int StarterMinimum = 31, RelieverMinimum = 10, LastReadinessMinimum = -20;

bool IsStarterRole(TUsageRole role) {
  return role == TUsageRole::Ace || role == TUsageRole::Starter;
}

// As if he had only that one of his grades.
int GetGradeMaximum(const storage::TPlayer& pitcher, bool asStarter, storage::TPitcherDurability durability) {
  storage::RPlayerRecord card = pitcher.GetRecord();
  (asStarter ? card.ReliefGrade : card.StartingGrade) = 0;
  const int limit = APMBattersFacedLimit(storage::TPlayer(pitcher.GetId(), card), durability);
  return limit == storage::TPlayerAPMStatus::NoBattersLimit ? RelieverMinimum : limit;
}

}  // namespace

RRange GetReadinessRange(const tPlyrListElement& pitcher, TUsageRole role, storage::TPitcherDurability durability) {
  constexpr int HighestOfReliever = 18;
  const TPitchingGrades grades = pitcher.Player->GetPitchingRole();
  bool asStarter = IsStarterRole(role);
  int minimum = asStarter ? StarterMinimum : RelieverMinimum;
  if (role == pitcher.Status.UsageRole) {
    const bool hasBoth = grades == TPitchingGrades::Both;
    asStarter = hasBoth ? pitcher.Status.BattersLimit > HighestOfReliever : grades == TPitchingGrades::Starting;
    if (!asStarter) minimum = RelieverMinimum;
  }
  return {minimum, GetGradeMaximum(*pitcher.Player, asStarter, durability)};
}

TEditPlayerAPMDialog::TEditPlayerAPMDialog(const tPlyrListElement& player, const storage::RSeasonSettings& settings,
                                           QWidget* parent)
    : TDlgBBCommonForm(parent), FPlayer(player), FRole(new QComboBox), FRestriction(new QComboBox) {
  setWindowTitle(tr("Edit %1 Player Status").arg(IsInitial() ? tr("Initial") : tr("CURRENT")));
  SetHead(desktop::ToQString(player.Player->GetName(storage::TNameFormat::LastFirst)),
          {IsInitial() ? tr("As he begins the season") : tr("As he is now")});
  SetHelpTopic(49200);
  AddRole();
  AddRatings(settings);
  AddRestriction();
  AddOKAndCancel();
  FRole->setFocus();
}

void TEditPlayerAPMDialog::AddRole() {
  for (const TUsageRole role : UsageRoles) {
    if (IsPositionPlayer(role) == FPlayer.IsPitcher()) continue;
    FRole->addItem(GetRoleName(role), static_cast<int>(role));
  }
  FRole->setCurrentIndex(std::max(0, FRole->findData(static_cast<int>(FPlayer.Status.UsageRole))));
  AddGroup(tr("&Role"))->addRow(FRole);
}

TRangeField* TEditPlayerAPMDialog::AddRating(const QString& name, int value, RRange range, int maxLength) {
  if (!FRatings) FRatings = AddGroup(tr("&A.I.M. Ratings"));
  auto* field = new TRangeField(name, value, range, maxLength);
  FRatings->addRow(name, field);
  return field;
}

void TEditPlayerAPMDialog::AddRatings(const storage::RSeasonSettings& settings) {
  const storage::TPlayerAPMStatus& status = FPlayer.Status;
  if (!FPlayer.IsPitcher()) {
    FPlayRating = AddRating(tr("Play Rating"), status.ExpectedUsage, {1, 1000}, 4);
    FSeasonFactor = AddRating(tr("Season Factor"), status.PlayingTime, {1, 100}, 3);
    return;
  }
  if (HasReadiness(settings)) {
    const auto getRange = [this, era = settings.PitcherDurability] {
      return GetReadinessRange(FPlayer, GetRole(), era);
    };
    FMaxReadiness = AddRating(tr("Max. Readiness Rating"), status.BattersLimit, getRange(), 4);
    FMaxReadiness->setEnabled(!IsInitial());  // there it follows from his card
    if (!IsInitial()) {
      FLastReadiness =
          AddRating(tr("Last Readiness Rating"), status.Readiness, {LastReadinessMinimum, getRange().Maximum}, 3);
      connect(FRole, &QComboBox::currentIndexChanged, this, [this, getRange] {
        FMaxReadiness->SetRange(getRange());
        FLastReadiness->SetRange({LastReadinessMinimum, getRange().Maximum});
      });
    }
  }
  if (HasBattersFaced(settings)) FBattersFaced = AddRating(tr("Max. Batters Faced"), status.Allowance, {0, 30000}, 4);
}

void TEditPlayerAPMDialog::AddRestriction() {
  const auto add = [this](const QString& name, TRestriction value) {
    FRestriction->addItem(name, static_cast<int>(value));
  };
  add(tr("Available"), TRestriction::None);
  add(tr("Injured"), TRestriction::Injured);
  if (IsDisabledList(FPlayer.Status.Restriction)) {
    for (const RDisabledList& list : DisabledLists) add(tr("%1-day Disabled List").arg(list.Days), list.Restriction);
  }
  FFirstRestriction = std::max(0, FRestriction->findData(static_cast<int>(FPlayer.Status.Restriction)));
  FRestriction->setCurrentIndex(FFirstRestriction);

  FDays = new TRangeField(tr("Days Remaining"), std::max(1, FPlayer.GetDaysLeft()), {1, 999}, 3);
  FDays->LeaveFreelyFor(FRestriction);
  QFormLayout* group = AddGroup(tr("&Status"));
  group->addRow(FRestriction);
  group->addRow(tr("&Days Remaining"), FDays);
  const auto showDays = [this, group] {
    for (QWidget* part : {group->labelForField(FDays), static_cast<QWidget*>(FDays)}) {
      part->setEnabled(GetRestriction() != TRestriction::None);
    }
  };
  showDays();
  connect(FRestriction, &QComboBox::currentIndexChanged, this, showDays);
  if (!IsDisabledList(FPlayer.Status.Restriction) || IsInitial()) return;
  connect(FRestriction, &QComboBox::currentIndexChanged, this, [this] {  // off the list, his injury alone counts
    const bool isOffTheList = GetRestriction() == TRestriction::Injured;
    const int days = isOffTheList ? FPlayer.InjuryEnd - FPlayer.When.Day : FPlayer.GetDaysLeft();
    FDays->setText(QString::number(std::max(1, days)));
  });
}

TUsageRole TEditPlayerAPMDialog::GetRole() const {
  return static_cast<TUsageRole>(FRole->currentData().toInt());
}

TRestriction TEditPlayerAPMDialog::GetRestriction() const {
  return static_cast<TRestriction>(FRestriction->currentData().toInt());
}

bool TEditPlayerAPMDialog::IsRestrictionTouched() const {
  return FRestriction->currentIndex() != FFirstRestriction || FDays->GetValue() != std::max(1, FPlayer.GetDaysLeft());
}

bool TEditPlayerAPMDialog::CheckRole() {
  const storage::RPlayerRecord& card = FPlayer.Player->GetRecord();
  const bool starts = IsStarterRole(GetRole());
  if (!FPlayer.IsPitcher() || (starts ? card.StartingGrade : card.ReliefGrade) > 0) return true;
  QMessageBox::information(
      this, tr("Error"),
      starts ? tr("Pitcher cannot be assigned a starter role unless he has a starting pitching grade.")
             : tr("Pitcher cannot be assigned a reliever role unless he has a relief pitching grade."));
  return false;
}

void TEditPlayerAPMDialog::accept() {
  if (!CheckRole()) return;
  for (TRangeField* field : {FMaxReadiness, FLastReadiness, FBattersFaced, FPlayRating, FSeasonFactor}) {
    if (field && !field->Check()) return;
  }
  if (FLastReadiness && FMaxReadiness->GetValue() < FLastReadiness->GetValue()) {
    QMessageBox::warning(
        this, tr("ERROR!"),
        tr("The \"Last Readiness Rating\" must be less than or equal to the \"Max. Readiness rating\"."));
    return FLastReadiness->setFocus();
  }
  if (FDays->Check()) QDialog::accept();
}

storage::TPlayerAPMStatus TEditPlayerAPMDialog::GetStatus() const {
  storage::TPlayerAPMStatus status = FPlayer.Status;
  const auto take = []<class TNumber>(const TRangeField* field, TNumber& value) {
    if (field) value = static_cast<TNumber>(field->GetValue());
  };
  status.UsageRole = GetRole();
  take(FMaxReadiness, status.BattersLimit);
  take(IsInitial() ? FMaxReadiness : FLastReadiness, status.Readiness);
  take(FBattersFaced, status.Allowance);
  take(FPlayRating, status.ExpectedUsage);
  take(FSeasonFactor, status.PlayingTime);
  if (!IsRestrictionTouched()) return status;

  status.Restriction = GetRestriction();
  const bool isOut = status.Restriction != TRestriction::None;
  const int days = isOut ? FDays->GetValue() : 0;
  status.RestrictionLength = static_cast<std::int16_t>(days);
  status.RestrictionEnd = static_cast<std::int16_t>(isOut ? FPlayer.GetFirstCountedDay(status.Restriction) + days : -1);
  return status;
}

}  // namespace league
