#pragma once
#include <string>

// Messages of the desktop that come at their time, also when the game is closed.
namespace Notifications {

// What a desktop can make of a phone's settings: it has no light and does not vibrate, and what is urgent there stays until it is
// clicked away.
struct Style {
    std::string Icon; // by the name that the desktop knows it by
    bool HasSound = false;
    std::string CallbackData; // travels with the message
};

// Replaces one of the same id.
void Schedule(int id, double delaySeconds, const std::string& title, const std::string& text, const Style& style = {});
void Cancel(int id); // an unknown one is no error
void CancelAll();
void ClearShown(); // those that the player has not closed himself
bool IsSupported();

}
