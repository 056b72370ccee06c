#pragma once
#include <string>

// Small windows of the desktop in front of the game, which waits meanwhile.
namespace Dialog {

void Show(const std::string& title, const std::string& text);
// Returns whether the player chose yes. Without a screen, nobody is asked, and it returns false.
bool Ask(const std::string& title, const std::string& text, const std::string& yes, const std::string& no);

}
