/*
 * Collects pointer, wheel and key events as they come and hands them out frame by frame. The
 * reporting calls only fill the waiting values. NextFrame moves these into the present state that
 * the getters read, so answers stay the same between two calls of it. Pointer steps may be spread
 * over several frames, but strokes, scroll and back go over at once.
 */
#include "UI/Input.h"
#include "Core/Text.h"

enum class PointerAction { Move, Press, Release };
struct PointerStep {
    PointerAction Action;
    Vec2 Position;
};

// Input that has come since the frame began. The next frame gets it.
static List<PointerStep> waitingSteps;
static List<Input::Stroke> waitingStrokes;
static float waitingScroll = 0;
static bool isBackWaiting = false;

// The input of the present frame.
static Vec2 position;
static bool isDown = false;
static bool wasPressed = false;
static bool wasReleased = false;
static List<Input::Stroke> strokes;
static float scroll = 0;
static bool wasBackPressed = false;

Vec2 Input::PointerPosition()
{
    return position;
}
bool Input::IsPointerDown()
{
    return isDown;
}
bool Input::PointerPressed()
{
    return wasPressed;
}
bool Input::PointerReleased()
{
    return wasReleased;
}
float Input::Scroll()
{
    return scroll;
}
bool Input::BackPressed()
{
    return wasBackPressed;
}
const List<Input::Stroke>& Input::Strokes()
{
    return strokes;
}

void Input::MovePointer(Vec2 to)
{
    // Moves in a row become one step. A press at the end of the list is left alone, or the move
    // would shift the place where it happened.
    if (!waitingSteps.empty() && waitingSteps.back().Action == PointerAction::Move)
        waitingSteps.back().Position = to;
    else
        waitingSteps.push_back({PointerAction::Move, to});
}

void Input::PressPointer(Vec2 at)
{
    waitingSteps.push_back({PointerAction::Press, at});
}

void Input::ReleasePointer()
{
    // The position is a filler that NextFrame skips for releases.
    waitingSteps.push_back({PointerAction::Release, {}});
}

void Input::AddScroll(float steps)
{
    waitingScroll += steps;
}

void Input::PressBack()
{
    isBackWaiting = true;
}

void Input::Type(std::string_view text)
{
    for (size_t at = 0; at < text.size();)
        waitingStrokes.push_back({Text::Next(text, at)});
}

void Input::PressKey(EditKey key)
{
    waitingStrokes.push_back({0, key});
}

void Input::NextFrame()
{
    // A frame takes one press or release. What comes after it waits, so that the position is still the one where it happened.
    wasPressed = wasReleased = false;
    size_t taken = 0;
    while (taken < waitingSteps.size() && !wasPressed && !wasReleased) {
        const PointerStep step = waitingSteps[taken++];
        if (step.Action != PointerAction::Release)
            position = step.Position;
        // A press while the pointer is already down is used up without a flag, and the loop goes
        // on. Press, release, press in one go take three frames.
        wasPressed = step.Action == PointerAction::Press && !isDown;
        wasReleased = step.Action == PointerAction::Release && isDown;
        isDown = (isDown || wasPressed) && !wasReleased;
    }
    waitingSteps.erase(waitingSteps.begin(), waitingSteps.begin() + taken);

    // Emptied before the swap, or the last frame's strokes would wait again.
    strokes.clear();
    std::swap(strokes, waitingStrokes);
    scroll = std::exchange(waitingScroll, 0.f);
    wasBackPressed = std::exchange(isBackWaiting, false);
}
