#pragma once
#include "Core/DateTime.h"

// Dates as the servers write them.
namespace ServerDate {

// Reads "2000/01/25 15:00:00" and whatever is usual in America: "1/25/2000 3:00:00 PM", "1/25/00", "Jan 25, 2000 3 PM",
// "Tuesday, January 25, 2000". Without a time, the day begins.
std::optional<DateTime> Read(std::string_view text);
std::string Write(DateTime time); // in the first of these formats

}
