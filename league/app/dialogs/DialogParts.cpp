#include "league/app/dialogs/DialogParts.h"

#include <QGroupBox>
#include <QMessageBox>

#include "desktop/MessageBoxes.h"
#include "desktop/Text.h"
#include "league/season/schedules/ScheduleLimits.h"
#include "storage/teams/Organization.h"

namespace league {

QString GetDayText(const storage::TSchedule& schedule, int day) {
  return desktop::ToQString(DateText(schedule.GetDate(day)));
}

QString GetTeamText(const storage::TSchedule& schedule, storage::TComponentId team) {
  const storage::TTeam* found = schedule.GetOrganization().FindTeam(team);
  return found ? desktop::ToQString(found->GetFullName()) : "????????";
}

QWidget* MakeGroup(const QString& title, std::initializer_list<QWidget*> parts) {
  auto* group = new QGroupBox(title);
  auto* layout = new QVBoxLayout(group);
  for (QWidget* part : parts) layout->addWidget(part);
  return group;
}

QWidget* MakeButtonRow(std::initializer_list<QPushButton*> buttons) {
  auto* row = new QWidget;
  auto* layout = new QHBoxLayout(row);
  layout->setContentsMargins(0, 0, 0, 0);
  layout->setSpacing(8);
  for (QPushButton* button : buttons) layout->addWidget(button);
  layout->addStretch();
  return row;
}

QPushButton* MakeButton(const QString& caption, const std::function<void()>& act) {
  auto* button = new QPushButton(caption);
  button->setAutoDefault(false);
  QObject::connect(button, &QPushButton::clicked, button, act);
  return button;
}

bool TryOrTell(QWidget& parent, const QString& caption, const std::function<void()>& act) {
  try {
    act();
    return true;
  } catch (const season::EScheduleError& refusal) {
    QMessageBox(QMessageBox::Critical, caption, desktop::ToQString(refusal.what()), QMessageBox::Ok, &parent).exec();
  } catch (const std::exception& error) {
    desktop::ShowError(caption, error);
  }
  return false;
}

}  // namespace league
