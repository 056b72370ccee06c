#pragma once
#include "Frame/ZintObject.h"

// What a screen is shown with, made for that one showing. The screen keeps it until it is shown with the next one.
struct UIContent : ZintObject {
    // Retires it with all that it owns. Anything that is no UIContent belongs to somebody else, and stays.
    static void Discard(const Ref<Object>& content);

protected:
    virtual void RetireParts() { }
};
