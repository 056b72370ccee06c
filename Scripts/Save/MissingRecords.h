#pragma once

struct SavedData;

// A file can lack what the game takes for granted. Nested records that are not there come as a new player would have them, also
// in lists that are indexed by an enumeration; other lists lose their empty places. Free quest slots stay, and so do empty places
// of gear, which the repair fills.
void AddMissingRecords(SavedData& data);
