#include "Render/XServer.h"

#include "Render/Graphics.h"

#include <X11/Xlib.h>

#include <array>

static void (*lossHandler)() = nullptr;
static std::string lastRefusal;

void XServer::SetLossHandler(void (*handler)())
{
    lossHandler = handler;
    XSetIOErrorHandler([](Display*) {
        lossHandler();
        return 0;
    });
    XSetErrorHandler([](Display* display, XErrorEvent* error) {
        std::array<char, 100> reason{};
        XGetErrorText(display, error->error_code, reason.data(), reason.size());
        lastRefusal = reason.data();
        Log::Error("The X server refuses a request: " + lastRefusal);
        if (Graphics::IsReady()) // otherwise the window is just being opened, and whoever opens it reports the failure
            lossHandler();
        return 0;
    });
}

std::string XServer::LastRefusal()
{
    return lastRefusal;
}
