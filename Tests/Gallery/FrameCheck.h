#pragma once
#include <string>
#include <vector>

// Returns a line for each fault of the top screen as it stands: labels that are cut, leave the picture, run into each other, show
// a token or a placeholder, lack a glyph, or are set in other letters than their copies beside them; buttons that lie outside of
// the picture or under something else.
std::vector<std::string> FindFrameFaults();
