#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "storage/files/Ids.h"

namespace storage {
class TSchedule;
}  // namespace storage

namespace league {

// How the day's games stand: of a doubleheader the first that isn't over, or the second.
enum class TCellTone { NoGame, Home, Away, Waiting, InProgress, Postponed, Final };

struct RScoreBox {
  std::string Visitors, Home;  // empty for the second game of a day
  int VisitorsRuns = 0, HomeRuns = 0;
  std::string Status;  // "F(11)", or the inning that is being played
  storage::TSide Batting = storage::TSide::None;
  storage::TSide Winner = storage::TSide::None;
};

// What the calendar says of one team's day.
struct RCalendarCell {
  TCellTone Tone = TCellTone::NoGame;
  std::string Text;  // "at PKY (N)"

  // Only in the detail view.
  std::string Label;                  // the game's number with its flags: "54(b,Hb,s)"
  std::vector<std::string> Starters;  // a line for each game
  std::vector<RScoreBox> Scores;
};

struct RCellOptions {
  bool DetailView = false;
  std::uint32_t MarkedHighlights = ~0u;  // bit n stands for highlight 201 + n
  std::function<bool(const std::string& file)> HasFile;
};

RCalendarCell MakeCalendarCell(const storage::TSchedule& schedule, storage::TComponentId team, int day,
                               const RCellOptions& options);

}  // namespace league
