#pragma once
#include "Core/List.h"
#include "Core/Vec.h"

#include <string_view>

// The one pointer (mouse or first finger) and the keys of this frame.
namespace Input {

Vec2 PointerPosition(); // pixels of the picture, from its bottom left
bool IsPointerDown();   // held
bool PointerPressed();  // went down in this frame
bool PointerReleased();
float Scroll();     // steps of the wheel
bool BackPressed(); // Escape went down in this frame

// What was written in this frame, for the field that is open: characters and editing keys in their order.
enum class EditKey { None, Backspace, Delete, Left, Right, Home, End, Enter };
struct Stroke {
    char32_t Character = 0; // 0: an editing key
    EditKey Key = EditKey::None;
};
const List<Stroke>& Strokes();

// Called by the window, and by programs that play the game. Input counts from the next frame on, and none is lost: a tap that is
// shorter than a frame goes down in one frame and up in the next.
void MovePointer(Vec2 position);
void PressPointer(Vec2 position);
void ReleasePointer();
void AddScroll(float steps);
void PressBack();
void Type(std::string_view text);
void PressKey(EditKey key);
void NextFrame(); // called by the loop

}
