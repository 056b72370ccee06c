#pragma once
#include <string>
#include <utility>
#include <vector>

// Counts what players do. Nothing leaves this machine: events go to a file that developers can read.
namespace Analytics {

enum class Result { Ok, TooManyItems, SizeLimitReached, InvalidData, NotInitialized, UnsupportedPlatform };

Result Send(const std::string& event, const std::vector<std::pair<std::string, std::string>>& values = {});

}
