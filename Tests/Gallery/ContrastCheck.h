#pragma once
#include <string>
#include <vector>

// The labels of the top screen whose letters stand out from what lies around them by less than 4.5 to 1, as they are drawn at
// this moment. Takes two pictures, so the window must have one.
std::vector<std::string> FindFaintLabels();
