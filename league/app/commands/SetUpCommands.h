#pragma once

namespace storage {
class TTeam;
}  // namespace storage

// The menus Rules, Lineups and A.I.M.: how the games are to be played.
namespace league {

struct TCommandContext;

void RulesOrganizationClick(TCommandContext& context);
void RulesLeagueClick(TCommandContext& context);
void RulesDivisionClick(TCommandContext& context);
void RulesGameClick(TCommandContext& context);
void RulesTeamHomeFieldClick(TCommandContext& context);
void RulesHomeFieldsAllTeamsClick(TCommandContext& context);

void HVScheduleLineups(TCommandContext& context, const storage::TTeam& team);  // its manager, rotation and lineups
void LineupsForTeamClick(TCommandContext& context);
void LineupsForGameClick(TCommandContext& context);
void LineupsManagerAllTeamsClick(TCommandContext& context);
void LineupsSetManagerModeClick(TCommandContext& context);

void AIMEditInitialPlayerStatusClick(TCommandContext& context);
void AIMEditCurrentPlayerStatusClick(TCommandContext& context);
void AIMEditTeamInitialPlayerStatusClick(TCommandContext& context);
void AIMEditTeamCurrentPlayerStatusClick(TCommandContext& context);

}  // namespace league
