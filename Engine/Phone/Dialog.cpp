/*
 * Shows SDL message boxes, but only when a video driver with a real screen is running, so that a
 * run without one never blocks on a question.
 */
#include "Phone/Dialog.h"

#include <SDL.h>
#include <string_view>

namespace Dialog {

// Returns whether the game is on a screen. Otherwise nobody could answer.
static bool IsSeen()
{
    const char* driver = SDL_WasInit(SDL_INIT_VIDEO) ? SDL_GetCurrentVideoDriver() : nullptr;
    return driver && std::string_view(driver) != "dummy" && std::string_view(driver) != "offscreen";
}

void Show(const std::string& title, const std::string& text)
{
    if (IsSeen())
        SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), text.c_str(), nullptr);
}

bool Ask(const std::string& title, const std::string& text, const std::string& yes, const std::string& no)
{
    if (!IsSeen())
        return false;
    // Escape picks the button with number 0 and Return the one with number 1.
    const SDL_MessageBoxButtonData buttons[] = {
        {SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT, 0, no.c_str()},
        {SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT, 1, yes.c_str()},
    };
    const SDL_MessageBoxData box{SDL_MESSAGEBOX_INFORMATION, nullptr, title.c_str(), text.c_str(), 2, buttons, nullptr};
    int answer = 0;
    // Only a box that was shown and answered with 1 means yes; a failure counts as no.
    return SDL_ShowMessageBox(&box, &answer) == 0 && answer == 1;
}

}
