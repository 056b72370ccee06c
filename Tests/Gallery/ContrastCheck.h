#pragma once
#include <string>
#include <vector>

// Returns a sentence for each label of the top screen whose letters stand out from their surroundings by less than 4.5 to 1.
// Draws two pictures for that, so the window must have been opened with a picture.
std::vector<std::string> FindFaintLabels();
