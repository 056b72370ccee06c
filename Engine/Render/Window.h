#pragma once
#include "Core/Vec.h"

#include <string>

struct WindowSettings {
    std::string Title;
    int Width = 1280; // smaller if the desktop has less room
    int Height = 720;
    bool IsOffscreen = false; // draws as always, but shows no window
    bool HasPicture = true;   // false: nothing is drawn at all
};

// The game's window. The picture of 320 x 180 units is enlarged to the largest whole multiple that fits. In small windows, where
// much would stay dark, it may have any size. Wider windows show more of the world, up to 21:9. The rest of the window stays
// dark.
namespace Window {

void Open(const WindowSettings& settings); // raises an error that says what is missing for a picture
void Close();
bool IsOpen();
void PollEvents();                 // input, resizing, hiding and showing, closing
void WaitForEvents(float seconds); // at most that long; PollEvents then takes them
void Present();
void Resize(int width, int height); // in pixels of the whole window

bool IsHidden();  // or minimised
bool IsClosing(); // the player closed it

int Width(); // of the picture as it is drawn, in pixels
int Height();
int PixelScale(); // pixels to a unit
int UnitsWide();
inline constexpr int UnitsHigh = 180;

}
