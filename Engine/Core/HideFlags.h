#pragma once

// What tools are to leave alone of an object. The game itself makes no difference.
enum class HideFlags : int {
    None = 0,
    HideInHierarchy = 1,
    HideInInspector = 2,
    NotEditable = 8,
    DontSave = 52,
    HideAndDontSave = 61
};
