#include "Render/Window.h"
#include "Render/Graphics.h"
#include "Render/XServer.h"
#include "UI/Input.h"

#include <SDL.h>

static constexpr int FewestUnitsWide = 320;
static constexpr int MostUnitsWide = 420; // 21:9
static constexpr float MostDark = 0.2f;   // the share of the window's width or height that a whole multiple may leave dark
static constexpr float SmallestScale = 0.1f;

static SDL_Window* window = nullptr;
static SDL_GLContext context = nullptr;
static bool isOffscreen = false;
static bool isHidden = false;
static bool isClosing = false;
static int windowHeight = 0; // in pixels
static int scale = 1;
static int unitsWide = FewestUnitsWide;
static Graphics::Area place; // of the picture in the window

// Returns how many pixels a unit takes in a window of that many pixels. In a small window, a whole number could leave half of the
// window dark: there it is a fraction.
static float ShownScale(int width, int height)
{
    const float largest = std::max(SmallestScale, std::min(float(width) / FewestUnitsWide, float(height) / Window::UnitsHigh));
    const bool isWhole = std::floor(largest) >= largest * (1 - MostDark);
    return isWhole ? std::floor(largest) : largest;
}

// Fits the picture into a window of that many pixels. If a unit takes a fraction of pixels, the picture is drawn at the next
// larger multiple, and shown a little smaller.
static void Fit(int width, int height)
{
    windowHeight = height;
    const float shown = ShownScale(width, height);
    scale = int(std::ceil(shown));
    // An even number of units: the middle of the view then lies between two pixels on every screen.
    unitsWide = std::clamp(int(float(width) / shown), FewestUnitsWide, MostUnitsWide) & ~1;
    place.Width = Round(float(unitsWide) * shown);
    place.Height = Round(Window::UnitsHigh * shown);
    place.X = (width - place.Width) / 2;
    place.Y = (height - place.Height) / 2;
    if (Graphics::IsReady())
        Graphics::SetScreen(
            place, place.Width >= width && place.Height >= height, Window::Width(), Window::Height(), isOffscreen);
}

// SDL gives no reason if the X server has refused a request.
[[noreturn]] static void RaiseReason()
{
    const std::string reason = SDL_GetError();
    throw GameError(reason.empty() ? XServer::LastRefusal() : reason);
}

// Raises an error that says what is missing.
static void OpenContext(const WindowSettings& settings)
{
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"); // the loop has its own
    if (settings.IsOffscreen)
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    // SDL's video and the library stay loaded until the program ends: opening the next window is then much faster.
    if (!SDL_WasInit(SDL_INIT_VIDEO) && (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0 || SDL_GL_LoadLibrary(nullptr) != 0))
        RaiseReason();
    // Without a display SDL would draw where nobody sees it.
    const bool isUnseen = std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen";
    if (isUnseen && !settings.IsOffscreen && !SDL_GetHint(SDL_HINT_VIDEODRIVER))
        throw GameError("no display");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 0);

    // Offscreen, the picture is drawn into a texture. There is a window only because the context needs one.
    const int width = settings.IsOffscreen ? 16 : settings.Width, height = settings.IsOffscreen ? 16 : settings.Height;
    window = SDL_CreateWindow(settings.Title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
        SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window)
        RaiseReason();
    context = SDL_GL_CreateContext(window);
    if (!context)
        RaiseReason();
    Graphics::Start();
}

static void TakeSizeOfWindow()
{
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    Fit(width, height);
}

// Returns what the window's frame and the desktop's panels leave to the window.
static std::optional<SDL_Rect> RoomOnDesktop()
{
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &room) != 0)
        return {};
    int top = 0, left = 0, bottom = 0, right = 0;
    SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
    return SDL_Rect{room.x + left, room.y + top, room.w - left - right, room.h - top - bottom};
}

// Makes the window smaller if there is less room for it. Some desktops do so by themselves.
static void FitToDesktop()
{
    SDL_PumpEvents(); // they tell how wide the frame is
    const std::optional<SDL_Rect> room = RoomOnDesktop();
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    if (!room || (width <= room->w && height <= room->h))
        return;
    const float shown = ShownScale(std::min(width, room->w), std::min(height, room->h));
    width = Round(FewestUnitsWide * shown);
    height = Round(Window::UnitsHigh * shown);
    SDL_SetWindowSize(window, width, height);
    SDL_SetWindowPosition(window, room->x + (room->w - width) / 2, room->y + (room->h - height) / 2);
}

void Window::Open(const WindowSettings& settings)
{
    Close();
    isOffscreen = settings.IsOffscreen;
    isHidden = isClosing = false;
    Fit(settings.Width, settings.Height);
    if (!settings.HasPicture)
        return;
    try {
        OpenContext(settings);
    } catch (...) {
        Close();
        throw;
    }
    if (isOffscreen) {
        Fit(settings.Width, settings.Height);
        return;
    }
    FitToDesktop();
    // This also sends the size again. One as large as the screen would make some desktops switch to full screen.
    SDL_SetWindowMinimumSize(window, FewestUnitsWide, UnitsHigh);
    SDL_GL_SetSwapInterval(1);
    TakeSizeOfWindow();
}

void Window::Close()
{
    Graphics::Stop();
    if (context)
        SDL_GL_DeleteContext(std::exchange(context, nullptr));
    if (window)
        SDL_DestroyWindow(std::exchange(window, nullptr));
}

bool Window::IsOpen()
{
    return window;
}

void Window::Resize(int width, int height)
{
    if (!window || isOffscreen)
        Fit(width, height);
    else
        SDL_SetWindowSize(window, width, height);
}

// Converts the window's own points, which count from the top left, to pixels of the picture.
static Vec2 ToPicture(int x, int y)
{
    int points = 0;
    SDL_GetWindowSize(window, nullptr, &points);
    const float density = points ? float(windowHeight) / points : 1;
    const Vec2 inWindow{(x + 0.5f) * density - place.X, windowHeight - (y + 0.5f) * density - place.Y};
    return inWindow * (float(Window::Height()) / place.Height);
}

// SDL forgets that the window is maximised when it is minimised and comes back.
static bool IsMaximized()
{
    if (SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED)
        return true;
    const std::optional<SDL_Rect> room = RoomOnDesktop();
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    return room && width >= room->w && height >= room->h;
}

// Enters or leaves full screen, and maximises a window again that was maximised before: SDL does not.
static void SwitchFullScreen()
{
    static bool wasMaximized = false;
    if (SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN_DESKTOP) {
        SDL_SetWindowFullscreen(window, 0);
        if (wasMaximized)
            SDL_MaximizeWindow(window);
    } else {
        wasMaximized = IsMaximized();
        SDL_SetWindowFullscreen(window, SDL_WINDOW_FULLSCREEN_DESKTOP);
    }
}

static void TakeKey(const SDL_Keysym& key, bool isRepeated)
{
    static constexpr std::pair<SDL_Keycode, Input::EditKey> editKeys[]
        = {{SDLK_BACKSPACE, Input::EditKey::Backspace}, {SDLK_DELETE, Input::EditKey::Delete}, {SDLK_LEFT, Input::EditKey::Left},
            {SDLK_RIGHT, Input::EditKey::Right}, {SDLK_HOME, Input::EditKey::Home}, {SDLK_END, Input::EditKey::End},
            {SDLK_RETURN, Input::EditKey::Enter}, {SDLK_KP_ENTER, Input::EditKey::Enter}};

    const bool isFullScreenKey = key.sym == SDLK_F11 || (key.sym == SDLK_RETURN && (key.mod & KMOD_ALT));
    if (isFullScreenKey) {
        if (!isRepeated)
            SwitchFullScreen();
        return;
    }
    if ((key.sym == SDLK_ESCAPE || key.sym == SDLK_AC_BACK) && !isRepeated)
        Input::PressBack();
    for (const auto& [code, editKey] : editKeys)
        if (key.sym == code)
            Input::PressKey(editKey);
}

static void Take(const SDL_Event& event)
{
    switch (event.type) {
    case SDL_QUIT:
        isClosing = true;
        break;
    case SDL_WINDOWEVENT:
        isHidden = SDL_GetWindowFlags(window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED);
        if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
            TakeSizeOfWindow();
        break;
    case SDL_MOUSEMOTION:
        Input::MovePointer(ToPicture(event.motion.x, event.motion.y));
        break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (event.button.button != SDL_BUTTON_LEFT)
            break;
        // While the button is held, the pointer is followed beyond the window's edge.
        SDL_CaptureMouse(event.type == SDL_MOUSEBUTTONDOWN ? SDL_TRUE : SDL_FALSE);
        Input::MovePointer(ToPicture(event.button.x, event.button.y));
        if (event.type == SDL_MOUSEBUTTONDOWN)
            Input::PressPointer(ToPicture(event.button.x, event.button.y));
        else
            Input::ReleasePointer();
        break;
    case SDL_MOUSEWHEEL:
        Input::AddScroll(event.wheel.preciseY);
        break;
    case SDL_TEXTINPUT:
        Input::Type(event.text.text);
        break;
    case SDL_KEYDOWN:
        TakeKey(event.key.keysym, event.key.repeat);
        break;
    }
}

void Window::PollEvents()
{
    SDL_Event event;
    while (window && SDL_PollEvent(&event))
        Take(event);
}

void Window::WaitForEvents(float seconds)
{
    const int milliseconds = Round(seconds * 1000);
    if (window && !isOffscreen)
        SDL_WaitEventTimeout(nullptr, milliseconds);
    else
        SDL_Delay(milliseconds);
}

void Window::Present()
{
    if (!window || isOffscreen)
        return;
    Graphics::ShowScreen();
    SDL_GL_SwapWindow(window);
}

bool Window::IsHidden()
{
    return isHidden;
}

bool Window::IsClosing()
{
    return isClosing;
}

int Window::Width()
{
    return unitsWide * scale;
}

int Window::Height()
{
    return UnitsHigh * scale;
}

int Window::PixelScale()
{
    return scale;
}

int Window::UnitsWide()
{
    return unitsWide;
}
