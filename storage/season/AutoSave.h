#pragma once

namespace storage {

class TOrganization;

// While a season is played, copies of its files lie beside them, from which the user can recover it by hand:
// SCHEDULE.OR_ for SCHEDULE.ORG, and so on.
void AutoSaveSchedule(const TOrganization& organization);
void DeleteAutoSaveFiles(const TOrganization& organization);

}  // namespace storage
