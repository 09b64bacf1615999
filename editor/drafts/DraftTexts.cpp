#include "editor/drafts/DraftTexts.h"

#include <iterator>

namespace editor {

std::string DescribePick(const TOrganization& organization, const tDraftChoice& pick) {
  // By position group.
  constexpr const char* PositionWords[] = {"???",           "pitcher",        "catcher",
                                           "first baseman", "second baseman", "third baseman",
                                           "shortstop",     "outfielder",     "reliever"};
  const std::string team = GetFullName(*organization.FindTeam(pick.Team));
  const TPlayer* player = organization.GetDataDisk().GetPlayerById(pick.Player);
  if (!player) return team + " has passed on drafting a player.";
  const int group = player->GetPositionGroup();
  return team + " has drafted " + PositionWords[group < std::ssize(PositionWords) ? group : 0] + ' ' +
         GetFullName(*player) + '.';
}

std::string DescribeEnd(const TDraft& draft) {
  if (draft.GetKind() == TDraftKind::Waiver) {
    const std::string reason = draft.GetEnd() == TDraftEnd::Cancelled ? "The current Waiver Draft has been cancelled."
                                                                      : "The Waiver Draft has completed";
    return reason + "\r Save the Results?";
  }
  constexpr const char* Reasons[] = {
      // by TDraftEnd
      "The Player Draft has ended, all rounds completed", "The Player Draft is ended, all teams are at Max Roster Size",
      "The Player Draft is ended, all available players are drafted.", "The current Player Draft has been Cancelled."};
  return std::string(Reasons[static_cast<int>(draft.GetEnd().value())]) + "\r Save the results?";
}

std::string DescribeTimeLeft(int seconds) {
  const int minutes = seconds / 60, rest = seconds % 60;
  return " Time Left = " + std::to_string(minutes) + (rest < 10 ? ":0" : ":") + std::to_string(rest) +
         (minutes == 0 ? " sec" : "");
}

}  // namespace editor
