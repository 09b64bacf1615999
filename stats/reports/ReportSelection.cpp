#include "stats/reports/ReportSelection.h"

namespace stats {

std::vector<RSelectionBox> GetSelectionBoxes(bool teamMode) {
  using enum TReportKind;
  using TGroup = TSelectionGroup;
  std::vector<RSelectionBox> boxes = {{TGroup::Summary, "Standings", Standings},
                                      {TGroup::Summary, "Team vs Team", TeamVsTeam},
                                      {TGroup::Summary, "Summary", Summary},
                                      {TGroup::Summary, "Game Summaries", GameSummaries},
                                      {TGroup::Club, "Scoring", ClubScoring},
                                      {TGroup::Club, "Batting", ClubBatting},
                                      {TGroup::Club, "Pitching", ClubPitching},
                                      {TGroup::Club, "Fielding", ClubFielding},
                                      {TGroup::Leaders, "Batting", BattingLeaders},
                                      {TGroup::Leaders, "Pitching", PitchingLeaders},
                                      {TGroup::Leaders, "Relief Pitching", ReliefLeaders},
                                      {TGroup::Leaders, "Fielding", FieldingLeaders}};
  boxes.push_back({TGroup::Player, teamMode ? "Batting" : "Batting, Part 1", PlayerBatting});
  if (!teamMode) boxes.push_back({TGroup::Player, "Batting, Part 2", PlayerBatting, 2});
  boxes.push_back({TGroup::Player, "Pitching", PlayerPitching});
  boxes.push_back({TGroup::Player, "Relief Pitching", ReliefPitching});
  if (teamMode) boxes.push_back({TGroup::Player, "Fielding", PlayerFielding});
  int position = 0;
  for (const char* caption : {"Pitcher", "Catcher", "First Base", "Second Base", "Third Base", "Shortstop",
                              "Left Field", "Center Field", "Right Field"}) {
    boxes.push_back({TGroup::FieldingAt, caption, PlayerFielding, ++position, !teamMode});
  }
  boxes.push_back({TGroup::Leaders, "Streaks", StreakLeaders});
  return boxes;
}

}  // namespace stats
