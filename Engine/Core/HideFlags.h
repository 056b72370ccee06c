#pragma once

// Tells tools whether to hide an object, and whether to save it. The game itself ignores these flags.
enum class HideFlags : int {
    None = 0,
    HideInHierarchy = 1,
    HideInInspector = 2,
    NotEditable = 8,
    DontSave = 52,
    HideAndDontSave = 61
};
