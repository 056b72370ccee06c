#include "Render/XServer.h"

#include <SDL.h>
#include <SDL_syswm.h> // with Xlib

static void (*lossHandler)() = nullptr;

void XServer::SetLossHandler(void (*handler)())
{
    lossHandler = handler;
    XSetIOErrorHandler([](Display*) {
        lossHandler();
        return 0;
    });
}

void XServer::Check(SDL_Window* window)
{
    SDL_SysWMinfo system;
    SDL_VERSION(&system.version);
    if (SDL_GetWindowWMInfo(window, &system) && system.subsystem == SDL_SYSWM_X11)
        XPending(system.info.x11.display);
}
