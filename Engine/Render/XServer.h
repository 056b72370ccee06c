#pragma once

struct SDL_Window;

// The X server may go while the game runs: the player logs out, or the connection is cut. Xlib would then end the program on the
// spot, and nothing would be saved.
namespace XServer {

void Watch(SDL_Window* window); // does nothing for a window of another system, such as Wayland
bool IsGone();

}
