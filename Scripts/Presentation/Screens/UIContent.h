#pragma once
#include "Frame/ZintObject.h"

// The data for one showing of a screen. The screen keeps it until it is shown the next time.
struct UIContent : ZintObject {
    // Retires the content and all that it owns. An object that is no UIContent has another owner, and is left alone.
    static void Discard(const Ref<Object>& content);

protected:
    virtual void RetireParts() { }
};
