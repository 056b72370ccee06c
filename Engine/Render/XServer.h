#pragma once
#include <string>

namespace XServer {

// Sets the function to call when the X server is gone (the player has logged out, or the connection was cut), and when it refuses
// a request, for example because another program has destroyed the window. Xlib calls the function from within the call that
// failed. The function must end the program, and neither draw nor touch the window.
void SetLossHandler(void (*handler)());

std::string LastRefusal(); // why the X server has last refused a request; empty if it never has

}
