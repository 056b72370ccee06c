#pragma once
#include "Core/Vec.h"

#include <string>

// The one pointer (mouse or first finger) and the keys of this frame.
namespace Input {

Vec2 PointerPosition(); // pixels from the bottom left
bool IsPointerDown();   // held
bool PointerPressed();  // went down in this frame
bool PointerReleased();
float Scroll();         // steps of the wheel
bool BackPressed();     // Escape went down in this frame

// For the window, and for whoever plays unseen. They count from the next frame on.
void MovePointer(Vec2 position);
void PressPointer(Vec2 position);
void ReleasePointer();
void AddScroll(float steps);
void PressBack();
void Type(std::string_view text); // into the field that is being written in
enum class EditKey { Backspace, Delete, Left, Right, Home, End, Enter };
void PressKey(EditKey key);
void NextFrame(); // by the loop

}
