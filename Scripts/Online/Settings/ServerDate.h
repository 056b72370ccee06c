#pragma once
#include "Core/DateTime.h"

// Dates as the servers write them.
namespace ServerDate {

// "2000/01/25 15:00:00" or "1/25/2000 3:00:00 PM"; also with hyphens, without seconds, or without a time.
std::optional<DateTime> Read(std::string_view text);
std::string Write(DateTime time); // in the first of these formats

}
