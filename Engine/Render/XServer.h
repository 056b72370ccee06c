#pragma once

namespace XServer {

// Sets the function to call when the X server is gone: the player has logged out, or the connection was cut. Xlib calls it from
// within the call that failed, and ends the program when it returns. It must neither draw nor touch the window.
void SetLossHandler(void (*handler)());

}
