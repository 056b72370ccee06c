#pragma once
#include <string>

// Screens with sample content, for a look at them. Also parts of the fight's screen that are hard to reach: Hud, HudBoss,
// HudFrenzy, HudTrain. Raises an error that lists all names when there is none of that name.
namespace Gallery {

void SetLanguage(const std::string& name);
void Open(const std::string& screen);

}
