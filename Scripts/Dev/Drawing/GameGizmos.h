#pragma once
#include "Core/Color.h"
#include "Core/List.h"
#include "Core/Vec.h"

struct GizmoLine {
    Vec3 PointA;
    Vec3 PointB;
    ::Color Color;
};

struct GizmoCube {
    Vec3 Center;
    Vec3 Size;
    ::Color Color;
};

struct GizmoSphere {
    Vec3 Center;
    float Radius = 0;
    ::Color Color;
};

// Debug shapes that stay until they are cleared, for example a trail, or the places where hits have landed.
namespace GameGizmos {

inline List<GizmoLine> Lines;
inline List<GizmoCube> WireRects;
inline List<GizmoCube> SolidRects;
inline List<GizmoSphere> WireSpheres;
inline List<GizmoSphere> SolidSpheres;

void Line(Vec3 a, Vec3 b, Color color);
void WireRect1(Vec3 center, Vec3 size, Color color);
void WireRect2(Vec3 min, Vec3 max, Color color);
void SolidRect1(Vec3 center, Vec3 size, Color color);
void SolidRect2(Vec3 min, Vec3 max, Color color);
void WireSphere(Vec3 center, float radius, Color color);
void SolidSphere(Vec3 center, float radius, Color color);
inline void WireBounds(const Bounds&, Color) { } // bounds are not kept; ZintUtils::Gizmos can draw them
inline void SolidBounds(const Bounds&, Color) { }

void Draw();
void Clear();

}
