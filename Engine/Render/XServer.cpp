#include "Render/XServer.h"

#include <SDL.h>
#include <SDL_syswm.h> // with Xlib, which takes common words such as Window

static bool isGone = false;

void XServer::Watch(SDL_Window* window)
{
    SDL_SysWMinfo system;
    SDL_VERSION(&system.version);
    if (!SDL_GetWindowWMInfo(window, &system) || system.subsystem != SDL_SYSWM_X11)
        return;
    // Xlib calls both, one after the other, and by default each of them ends the program.
    XSetIOErrorHandler([](Display*) {
        isGone = true;
        return 0;
    });
    XSetIOErrorExitHandler(
        system.info.x11.display, [](Display*, void*) {}, nullptr);
}

bool XServer::IsGone()
{
    return isGone;
}
