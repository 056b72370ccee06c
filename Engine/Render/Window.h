#pragma once
#include "Core/Vec.h"

#include <string>

struct WindowSettings {
    std::string Title;
    int Width = 1280;
    int Height = 720;
    bool IsOffscreen = false; // draws as always, and shows nothing
    bool HasPicture = true;   // false: nothing is drawn at all
};

// The game's window. The picture of 320 x 180 units fills it at the largest whole multiple that fits, or at any in small windows,
// where much would be left; wider ones show more street, up to 21:9, and what is left stays dark.
namespace Window {

void Open(const WindowSettings& settings); // raises an error that says what is missing for a picture
void Close();
bool IsOpen();
void PollEvents();                 // input, resizing, hiding and showing, closing
void WaitForEvents(float seconds); // at the most that long; they are polled afterwards
void Present();
void Resize(int width, int height); // in pixels of the whole window

bool IsHidden();  // or minimised
bool IsClosing(); // the player closed it

int Width(); // of the picture as it is drawn, in pixels
int Height();
int PixelScale(); // of them to a unit
int UnitsWide();
inline constexpr int UnitsHigh = 180;

}
