#pragma once

struct SavedData;

// Adds the nested records that a saved game lacks, as a new player has them, also in lists that are indexed by an enumeration.
// Other lists lose their empty places, except for quests, where an empty place is a free slot, and for gear, where the repair
// fills it.
void AddMissingRecords(SavedData& data);
