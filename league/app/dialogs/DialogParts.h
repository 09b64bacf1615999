#pragma once

#include <functional>

#include <QBoxLayout>
#include <QPushButton>

#include "storage/season/Schedule.h"

// What the league program's dialogs have in common.
namespace league {

QString GetDayText(const storage::TSchedule& schedule, int day);                      // 4/5/1998
QString GetTeamText(const storage::TSchedule& schedule, storage::TComponentId team);  // also of one that is gone

// A group with these things in it, one below the other. Lists take the room that is left.
QWidget* MakeGroup(const QString& title, std::initializer_list<QWidget*> parts);
QWidget* MakeButtonRow(std::initializer_list<QPushButton*> buttons);
QPushButton* MakeButton(const QString& caption, const std::function<void()>& act);  // Enter never presses it

// Exceptions are shown in a box with that caption. False: it has thrown.
bool TryOrTell(QWidget& parent, const QString& caption, const std::function<void()>& act);

}  // namespace league
