#pragma once
#include <array>
#include <cstdint>

// Values that a console knows, and that the engine has no use for.

struct Vector4 {
    float x = 0, y = 0, z = 0, w = 0;
};

struct Quaternion {
    float x = 0, y = 0, z = 0, w = 0;
};

struct Matrix4x4 {
    std::array<Vector4, 4> Rows{};
};

struct IntPtr {
    int64_t Value = 0;
};

struct UIntPtr {
    uint64_t Value = 0;
};
