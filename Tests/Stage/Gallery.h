#pragma once
#include <set>
#include <string>

// Screens with sample content, for a look at them. Also parts of the fight's screen that are hard to reach: Hud, HudBoss,
// HudFrenzy, HudTrain. Raises an error that lists all names when there is none of that name.
namespace Gallery {

std::set<std::string> Names(); // of all screens, and of further states of some
void SetLanguage(const std::string& name);
void Open(const std::string& screen);

}
