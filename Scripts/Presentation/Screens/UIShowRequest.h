#pragma once
#include "Frame/ZintObject.h"
#include "Presentation/Screens/eUIElement.h"

enum class eUIRequestState : int { Pending, Processing, Processed };

// A screen that waits for its turn.
struct UIShowRequest : ZintObject {
    eUIElement ElementType = eUIElement::Hud;
    eUIRequestState State = eUIRequestState::Pending;
    Ref<Object> Content;
    std::function<bool()> IsOutdated; // if it returns true while the request waits, the request is dropped

    bool IsPending() const { return State == eUIRequestState::Pending; }
    bool IsProcessing() const { return State == eUIRequestState::Processing; }
    bool IsProcessed() const { return State == eUIRequestState::Processed; }
    std::string ToString() const { return std::string(EnumName(ElementType)); }
};
