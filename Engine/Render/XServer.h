#pragma once

namespace XServer {

// The X server may go while the game runs: the player logs out, or the connection is cut. Xlib reports that from within the call
// that failed, and ends the program when the handler returns. Until then nothing may be drawn, and the window not be touched.
void SetLossHandler(void (*handler)());

}
