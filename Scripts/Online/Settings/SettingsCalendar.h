#pragma once
#include "Core/DateTime.h"

#include <nlohmann/json_fwd.hpp>

// The authored settings tell their events and sales by a rule that never runs out. An entry of SpecialEvents or StoreSales with
//
//   "Calendar": [{"Months": [1, 7], "FirstDay": 3, "Days": 12}]
//
// comes in these months of every year, from midnight UTC. The game knows nothing of that: it gets dated entries.
namespace SettingsCalendar {

// Puts dated ones in the place of such entries, the earliest first: what is not over yet, for that many months from this one on.
void WriteOut(nlohmann::json& settings, DateTime today, int months);

}
