#include "Render/XServer.h"

#include "Render/Graphics.h"

#include <X11/Xlib.h>

#include <array>

static void (*lossHandler)() = nullptr;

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
        Log::Error(std::string("The X server refuses a request: ") + reason.data());
        if (Graphics::IsReady()) // otherwise the window cannot be opened, and SDL tells why
            lossHandler();
        return 0;
    });
}
