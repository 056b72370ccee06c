#pragma once
#include "Core/DateTime.h"

#include <nlohmann/json_fwd.hpp>

// In the authored settings, events and sales follow a rule that never runs out. An entry of SpecialEvents or StoreSales with
//
//   "Calendar": [{"Months": [1, 7], "FirstDay": 3, "Days": 12}]
//
// comes in these months of every year, from midnight UTC. The game knows nothing of that: it gets dated entries.
namespace SettingsCalendar {

// Replaces such entries by dated ones, the earliest first, for the given number of months: the current one and those that follow.
// Leaves out what is over.
void WriteOut(nlohmann::json& settings, DateTime today, int months);

}
