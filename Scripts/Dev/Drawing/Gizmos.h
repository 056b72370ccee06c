#pragma once
#include "Render/DebugDraw.h"
#include "Util/ZintUtils.Scene.h"

// Draws debug shapes, each in the given colour; DebugDraw::CurrentColor stays as it was. DebugDraw.h says where they are seen.
namespace ZintUtils::Gizmos {

// Sets DebugDraw::CurrentColor while it exists. Blocks may be nested.
class [[nodiscard]] GizmoColorBlock {
public:
    explicit GizmoColorBlock(Color color)
        : Original(std::exchange(DebugDraw::CurrentColor, color))
    {
    }
    GizmoColorBlock(const GizmoColorBlock&) = delete;
    ~GizmoColorBlock() { DebugDraw::CurrentColor = Original; }

    const Color Original;
};
using HandleColorBlock = GizmoColorBlock; // the engine has one colour for gizmos and handles

inline GizmoColorBlock Begin(Color color)
{
    return GizmoColorBlock(color);
}

struct Ray {
    Vec3 Origin;
    Vec3 Direction;
};

// The edges of a picture that are not stretched, in pixels.
struct Borders {
    int Left = 0, Right = 0, Top = 0, Bottom = 0;
};

void DrawSolidSphere(Vec3 position, float radius, Color color);
void DrawWireSphere(Vec3 position, float radius, Color color);
void DrawSolidCube(Vec3 position, Vec3 size, Color color);
void DrawWireCube(Vec3 position, Vec3 size, Color color);
void DrawSolidBounds(const Bounds& bounds, Color color);
void DrawWireBounds(const Bounds& bounds, Color color);
void DrawLine(Vec3 from, Vec3 to, Color color);
void DrawRay(Vec3 from, Vec3 direction, Color color);
void DrawRay(const Ray& ray, Color color);
void DrawFrustum(Vec3 center, float fov, float maxRange, float minRange, float aspect, Color color); // center is the tip
void DrawLabel(Vec3 topLeft, std::string_view text, const DebugTextStyle& style);

// Draws a dot with the name beside it. With allowScaling, the name grows with the game's picture.
void DrawIcon(Vec3 center, std::string_view name, bool allowScaling, Color color);
void DrawIcon(Vec3 center, std::string_view name, Color color);

// The rectangle is in pixels of the screen.
void DrawGUITexture(Rect screen, Ref<Texture> texture, Borders borders, Ref<Material> material, Color color);
void DrawGUITexture(Rect screen, Ref<Texture> texture, Borders borders, Color color);
void DrawGUITexture(Rect screen, Ref<Texture> texture, Ref<Material> material, Color color);
void DrawGUITexture(Rect screen, Ref<Texture> texture, Color color);

// Only an editor could draw these. In the game they do nothing.
inline void DrawPolygon(const List<Vec2>&, Color) { }
inline void DrawPolygon(const List<Vec3>&, Color) { }
inline void DrawHandleBezier(Vec3, Vec3, Vec3, Vec3, Color) { }
inline void DrawHandleLine(Vec3, Vec3, Color) { }
inline bool DrawHandleButton(Vec3, float, Color)
{
    return false;
}

}

// Lines and quads, point by point.
namespace ZintUtils {

void GLVertex(Vec3 vertex);
void GLTexCoord(float u, float v);
void GLLine(Vec3 from, Vec3 to, Ref<Material> material); // drawn in the current colour; the material is ignored
void GLLine(Vec3 from, Vec3 to, float thickness, Ref<Material> material);
void GLQuadFilled(Ref<Material> material, Vec3 topLeft, Vec3 bottomLeft, Vec3 bottomRight, Vec3 topRight);
void GLQuadFilled(Vec3 center, float size, Ref<Material> material);
void GLQuadFilled(Vec3 center, float width, float height, Ref<Material> material);
void GLQuadEmpty(Ref<Material> material, Vec3 topLeft, Vec3 bottomLeft, Vec3 bottomRight, Vec3 topRight);

}
