/*
 * Keeps debug shapes in shared lists and draws them on request. The shape functions only append,
 * and Draw doesn't empty the lists, so each shape comes back with every Draw, and the lists keep
 * growing, until Clear is called.
 */
#include "Dev/Drawing/GameGizmos.h"
#include "Dev/Drawing/Gizmos.h"

namespace GameGizmos {

void Line(Vec3 a, Vec3 b, Color color)
{
    Lines.push_back({a, b, color});
}

void WireRect1(Vec3 center, Vec3 size, Color color)
{
    WireRects.push_back({center, size, color});
}

void WireRect2(Vec3 min, Vec3 max, Color color)
{
    // The corners (0, 0, 0) and (4, 2, 0) give the center (2, 1, 0) and the size (4, 2, 0).
    // Swapped corners would give a negative size.
    WireRect1((min + max) / 2, max - min, color);
}

void SolidRect1(Vec3 center, Vec3 size, Color color)
{
    SolidRects.push_back({center, size, color});
}

void SolidRect2(Vec3 min, Vec3 max, Color color)
{
    SolidRect1((min + max) / 2, max - min, color);
}

void WireSphere(Vec3 center, float radius, Color color)
{
    WireSpheres.push_back({center, radius, color});
}

void SolidSphere(Vec3 center, float radius, Color color)
{
    SolidSpheres.push_back({center, radius, color});
}

void Draw()
{
    using namespace ZintUtils::Gizmos;
    // Goes list by list, so the shapes are drawn by kind and not in the order in which they were
    // added.
    for (const GizmoCube& cube : WireRects)
        DrawWireCube(cube.Center, cube.Size, cube.Color);
    for (const GizmoCube& cube : SolidRects)
        DrawSolidCube(cube.Center, cube.Size, cube.Color);
    for (const GizmoSphere& sphere : WireSpheres)
        DrawWireSphere(sphere.Center, sphere.Radius, sphere.Color);
    for (const GizmoSphere& sphere : SolidSpheres)
        DrawSolidSphere(sphere.Center, sphere.Radius, sphere.Color);
    for (const GizmoLine& line : Lines)
        DrawLine(line.PointA, line.PointB, line.Color);
}

void Clear()
{
    Lines.clear();
    WireRects.clear();
    SolidRects.clear();
    WireSpheres.clear();
    SolidSpheres.clear();
}

}
