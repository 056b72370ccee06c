#pragma once
#include "Presentation/Animation/eAnimTag.h"

// What goes along with a change of state of the fighter or an enemy. Each state says what its values mean.
struct StateContext {
    bool Force = false; // also where the state would be refused
    float Value1 = 0;
    float Value2 = 0;
    float Value3 = 0;

    StateContext SetForce(bool value) { return Force = value, *this; }
    StateContext SetValue1(float value) { return Value1 = value, *this; }
    StateContext SetValue2(float value) { return Value2 = value, *this; }
    StateContext SetValue3(float value) { return Value3 = value, *this; }
};
