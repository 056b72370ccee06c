#include "Render/XServer.h"

#include <X11/Xlib.h>

static void (*lossHandler)() = nullptr;

void XServer::SetLossHandler(void (*handler)())
{
    lossHandler = handler;
    XSetIOErrorHandler([](Display*) {
        lossHandler();
        return 0;
    });
}
