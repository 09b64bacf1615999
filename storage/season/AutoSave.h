#pragma once

namespace storage {

class TOrganization;

// Copies the files of a season while it is played, so that the user can recover it by hand: SCHEDULE.ORG to
// SCHEDULE.OR_, and so on.
void AutoSaveSchedule(const TOrganization& organization);
void DeleteAutoSaveFiles(const TOrganization& organization);

}  // namespace storage
