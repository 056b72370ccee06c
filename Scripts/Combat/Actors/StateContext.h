#pragma once
#include "Data/eAnimTag.h"

// Options for a change of state of the fighter or an enemy. What the values mean depends on the state.
struct StateContext {
    bool Force = false; // enter the state even where it would be refused
    float Value1 = 0;
    float Value2 = 0;
    float Value3 = 0;

    StateContext SetForce(bool value) { return Force = value, *this; }
    StateContext SetValue1(float value) { return Value1 = value, *this; }
    StateContext SetValue2(float value) { return Value2 = value, *this; }
    StateContext SetValue3(float value) { return Value3 = value, *this; }
};
