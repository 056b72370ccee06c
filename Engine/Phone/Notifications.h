#pragma once
#include <string>

// Messages of the desktop that come at their time, also when the game is closed.
namespace Notifications {

void Schedule(int id, double delaySeconds, const std::string& title, const std::string& text); // replaces one of the same id
void Cancel(int id);                                                                           // an unknown one is no error
void CancelAll();
void ClearShown();
bool IsSupported();

}
