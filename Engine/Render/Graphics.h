#pragma once
#include "Core/Color.h"
#include "Core/Vec.h"

#include <string>

class RenderTexture;

// The open graphics context and where drawing goes. For the files of this folder.
namespace Graphics {

// Whole numbers of pixels, from the bottom left.
struct Area {
    int X = 0, Y = 0, Width = 0, Height = 0;
    bool operator==(const Area&) const = default;
};

void Start(); // with a context that is current; raises an error when it cannot do what the game needs
void Stop();

// Counts the contexts. What was made in an earlier one is gone. 0: there is none, and nothing can be drawn.
inline int presentGeneration = 0;
inline int Generation()
{
    return presentGeneration;
}
inline bool IsReady()
{
    return Generation() != 0;
}

// False when nobody will look at the coming frames: their quads are collected, but not drawn.
inline bool IsWatched = true;
inline bool IsSkipped = false; // if they are not watched, their quads are not even collected
inline bool IsDrawing()
{
    return IsReady() && IsWatched;
}

// Sets the picture's place in the window, and its size. If the sizes differ, or without a window, it is drawn into a texture.
void SetScreen(Area place, bool fillsWindow, int width, int height, bool isOffscreen);
void ShowScreen(); // copies that texture to its place in the window

// Sets where everything is drawn from now on, and into which part of that (0..1). nullptr: the screen.
void SetTarget(RenderTexture* target, Rect part = {0, 0, 1, 1});
Area Target();           // in pixels of its framebuffer
void Clear(Color color); // the whole target

// Enlarges the picture to the whole screen, and darkens the window around it. The screen is the target afterwards.
void EnlargeToScreen(RenderTexture& picture);

void ReadPixels(Area area, void* rgba); // of the target

unsigned MakeProgram(const std::string& vertex, const std::string& fragment); // 0 and an error line when it doesn't compile
void ReportErrors(); // one line for the first error of the graphics library, and none afterwards

}
