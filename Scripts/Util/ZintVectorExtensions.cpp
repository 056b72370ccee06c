#include "Util/ZintVectorExtensions.h"
#include "Render/Camera.h"
#include "Scene/Transform.h"
#include "Util/ZintNumberExtensions.h"
#include "Util/ZintRandom.h"

constexpr float Degrees = 57.29578f;

Vec2 Rotate(Vec2 v, float degrees)
{
    const Vec2 direction = AngleToDirection(degrees);
    return {v.x * direction.x - v.y * direction.y, v.x * direction.y + v.y * direction.x};
}

Vec2 RotatePointAroundPivot(Vec2 point, Vec2 pivot, float degrees)
{
    return pivot + Rotate(point - pivot, degrees);
}

float DirectionToAngle(Vec2 v)
{
    return WrapAngle(std::atan2(v.y, v.x) * Degrees);
}

float DegreesToVec3(Vec3 start, Vec3 end)
{
    return std::atan2(end.y - start.y, end.x - start.x) * Degrees;
}

bool IsInFieldOfViewVec2(Vec2 start, Vec2 end, Vec2 lookDirection, float fieldOfView)
{
    const Vec2 way = end - start;
    const float lengths = std::sqrt(way.SqrLength() * lookDirection.SqrLength());
    const float angle = lengths < 1e-15f ? 0 : std::acos(std::clamp(Dot(way, lookDirection) / lengths, -1.f, 1.f)) * Degrees;
    return angle < fieldOfView / 2;
}

bool IsInFieldOfViewVec3(Vec3 start, Vec3 end, Vec2 lookDirection, float fieldOfView)
{
    return IsInFieldOfViewVec2(start.XY(), end.XY(), lookDirection, fieldOfView);
}

Vec2 MidPointRandOffset(Vec2 a, Vec2 b, float offset, float rotation)
{
    const Vec2 way = b - a;
    return MidPoint(a, b) + Rotate(way.Normalized(), rotation) * (way.Length() * offset);
}

Vec2 RandomFlipX(Vec2 v)
{
    return ZintRandom::CoinFlip() ? FlipX(v) : v;
}

Vec2 RandomFlipY(Vec2 v)
{
    return ZintRandom::CoinFlip() ? FlipY(v) : v;
}

Vec2 RandomFlipXY(Vec2 v)
{
    return RandomFlipY(RandomFlipX(v));
}

float Random2(Vec2 ends)
{
    return Random::Range(ends.x, ends.y);
}

Vec2 Randomize(Vec2 v)
{
    return RandomizeY(RandomizeX(v));
}

Vec2 RandomizeX(Vec2 v)
{
    return {ZintRandom::PlusMinus(v.x), v.y};
}

Vec2 RandomizeY(Vec2 v)
{
    return {v.x, ZintRandom::PlusMinus(v.y)};
}

Vec2 RandomXOffset(Vec2 v, float offset)
{
    return {v.x + ZintRandom::PlusMinus(offset), v.y};
}

Vec2 RandomYOffset(Vec2 v, float offset)
{
    return {v.x, v.y + ZintRandom::PlusMinus(offset)};
}

Vec2 RandomXYOffset(Vec2 v, float x, float y)
{
    return RandomYOffset(RandomXOffset(v, x), y);
}

Vec3 RandomXYOffset(Vec3 v, float x, float y)
{
    return {RandomXYOffset(v.XY(), x, y), v.z};
}

Vec3 RandX(Vec3 v, float minX, float maxX)
{
    return {Random::Range(v.x - minX, v.x + maxX), v.y, v.z};
}

Vec3 RandY(Vec3 v, float minY, float maxY)
{
    return {v.x, Random::Range(v.y - minY, v.y + maxY), v.z};
}

Vec2 Clamp(Vec2 v, Vec2 min, Vec2 max)
{
    return {std::fmin(std::fmax(v.x, min.x), max.x), std::fmin(std::fmax(v.y, min.y), max.y)};
}

Vec3 Round(Vec3 v)
{
    return {std::nearbyint(v.x), std::nearbyint(v.y), std::nearbyint(v.z)};
}

bool ApproxEqual(Vec3 a, Vec3 b, float angleError)
{
    const float lengthA = a.Length(), lengthB = b.Length();
    const float tolerance = std::max(1e-6f * std::max(lengthA, lengthB), 8 * std::numeric_limits<float>::denorm_min());
    if (!(std::abs(lengthB - lengthA) < tolerance))
        return false;
    const auto normalized = [](Vec3 v, float length) { return length > 1e-5f ? v / length : Vec3(); };
    const Vec3 u = normalized(a, lengthA), v = normalized(b, lengthB);
    return u.x * v.x + u.y * v.y + u.z * v.z >= std::cos(angleError / Degrees);
}

Vec3 WorldToCamWorld(const Camera& from, const Camera& to, Vec3 position)
{
    const float distance = position.z - from.GetTransform().Position().z;
    return {to.ViewToWorld(from.WorldToView(position)).XY(), to.GetTransform().Position().z + distance};
}
