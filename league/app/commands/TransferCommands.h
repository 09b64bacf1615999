#pragma once

// Backups, and the files that commissioner and owners of a league send each other.
namespace league {

struct TCommandContext;

void SelectBackupOrgClick(TCommandContext& context);
void SelectRestoreOrgClick(TCommandContext& context);

void LeaguePlayCreateOrgDiskClick(TCommandContext& context);
void LeaguePlayCommishFileOptionsClick(TCommandContext& context);
void LeaguePlayCreateCommishFileClick(TCommandContext& context);
void LeaguePlayLoadCommishFileClick(TCommandContext& context);

void LeaguePlayFranchiseOptionsClick(TCommandContext& context);
void LeaguePlayCreateFranchiseFileClick(TCommandContext& context);
void LeaguePlayLoadFranchiseFileClick(TCommandContext& context);

void LeaguePlayCommishBoxClick(TCommandContext& context);
void LeaguePlayDeleteBoxscoreClick(TCommandContext& context);

}  // namespace league
