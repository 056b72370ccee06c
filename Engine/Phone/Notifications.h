#pragma once
#include <string>

// Messages of the desktop that are shown at a set time, also when the game is closed.
namespace Notifications {

// Unlike on a phone, a message has no light and no vibration. None is urgent: the desktop would show it until it is clicked away.
struct Style {
    std::string Icon; // its name on the desktop
    bool HasSound = false;
    std::string CallbackData; // travels with the message
};

// Replaces an earlier message with the same id.
void Schedule(int id, double delaySeconds, const std::string& title, const std::string& text, const Style& style = {});
void Cancel(int id); // an unknown id does nothing
void CancelAll();
void ClearShown(); // closes the messages that are still on the desktop
bool IsSupported();

}
