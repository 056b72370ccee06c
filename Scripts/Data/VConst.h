/*
 * Shared constants for common directions, zero and one vectors and the identity rotation, inline
 * so that each exists once in the program.
 */
#pragma once
#include "Core/Vec.h"

namespace VConst {

inline constexpr Vec3 V3Zero{0, 0, 0};
inline constexpr Vec3 V3One{1, 1, 1};
inline constexpr Vec3 V3Right{1, 0, 0};
inline constexpr Vec3 V3Up{0, 1, 0};
inline constexpr Vec3 V3Forward{0, 0, 1};
inline constexpr Vec2 V2Zero{0, 0};
inline constexpr Vec2 V2One{1, 1};
inline constexpr Vec2 V2Right{1, 0};
inline constexpr Vec2 V2Up{0, 1};
// The real part comes last.
inline constexpr std::array<float, 4> QIdentity{0, 0, 0, 1}; // no rotation, as a quaternion

}
