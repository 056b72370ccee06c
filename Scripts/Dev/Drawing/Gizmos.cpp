/*
 * Draws debug shapes, labels and textures at once, through DebugDraw. The simple shapes in Gizmos
 * open a block with their color and make one DebugDraw call, and rays, bounds, frustums and icons
 * are built from them. The functions in ZintUtils work a level lower, with lines and quads made of
 * single vertices. There each DebugDraw::Begin needs its End, and a texture coordinate is given
 * before the vertex it belongs to.
 */
#include "Dev/Drawing/Gizmos.h"
#include "Data/ShaderProps.h"
#include "Render/Window.h"

#include <numbers>

namespace ZintUtils::Gizmos {

constexpr int IconTextSize = 12;

void DrawSolidSphere(Vec3 position, float radius, Color color)
{
    // Kept under a name so that it lives until the function returns. An unnamed result would be
    // gone before the shape is drawn.
    const auto block = Begin(color);
    DebugDraw::Circle(position, radius, true);
}

void DrawWireSphere(Vec3 position, float radius, Color color)
{
    const auto block = Begin(color);
    DebugDraw::Circle(position, radius, false);
}

void DrawSolidCube(Vec3 position, Vec3 size, Color color)
{
    const auto block = Begin(color);
    DebugDraw::Box(position, size, true);
}

void DrawWireCube(Vec3 position, Vec3 size, Color color)
{
    const auto block = Begin(color);
    DebugDraw::Box(position, size, false);
}

void DrawSolidBounds(const Bounds& bounds, Color color)
{
    DrawSolidCube(bounds.Center, bounds.Size(), color);
}

void DrawWireBounds(const Bounds& bounds, Color color)
{
    DrawWireCube(bounds.Center, bounds.Size(), color);
}

void DrawLine(Vec3 from, Vec3 to, Color color)
{
    const auto block = Begin(color);
    DebugDraw::Line(from, to);
}

void DrawRay(Vec3 from, Vec3 direction, Color color)
{
    DrawLine(from, from + direction, color);
}

void DrawRay(const Ray& ray, Color color)
{
    DrawRay(ray.Origin, ray.Direction, color);
}

// Draws the frustum flat, as two rectangles around the same center with their corners joined. fov
// is the full vertical angle in degrees, and dividing by 360 both halves it and turns it into
// radians. With fov 90 and aspect 2 the spread is {2, 1}, so a minRange of 1 gives a rectangle of
// 4 by 2.
void DrawFrustum(Vec3 center, float fov, float maxRange, float minRange, float aspect, Color color)
{
    // Half the size at a distance of one unit.
    const Vec2 spread = Vec2{aspect, 1} * std::tan(fov * std::numbers::pi_v<float> / 360);
    DrawWireCube(center, spread * (2 * minRange), color);
    DrawWireCube(center, spread * (2 * maxRange), color);
    for (const Vec2 corner : {Vec2{-1, -1}, Vec2{-1, 1}, Vec2{1, 1}, Vec2{1, -1}})
        DrawLine(center + spread * corner * minRange, center + spread * corner * maxRange, color);
}

void DrawLabel(Vec3 topLeft, std::string_view text, const DebugTextStyle& style)
{
    const auto block = Begin(style.TextColor);
    DebugDraw::Text(topLeft, text, style.Size, style.IsBold);
}

void DrawIcon(Vec3 center, std::string_view name, bool allowScaling, Color color)
{
    DrawSolidSphere(center, 1, color);
    // With allowScaling the text size is 6 times the pixel scale, which at a scale of 2 equals the
    // fixed size of 12.
    DrawLabel(center + Vec3(2, 2), name, {allowScaling ? IconTextSize / 2 * Window::PixelScale() : IconTextSize, color});
}

void DrawIcon(Vec3 center, std::string_view name, Color color)
{
    DrawIcon(center, name, true, color);
}

// Cuts the texture into nine cells, so that the corners keep their size while the edges and the
// middle stretch. The borders count pixels of the texture and the same number of units on the
// screen. The texture must not be null, as its size is read first.
void DrawGUITexture(Rect screen, Ref<Texture> texture, Borders borders, Ref<Material> material, Color color)
{
    const auto block = Begin(color);
    const DebugDraw::OnScreen space;
    const float width = float(texture->Width()), height = float(texture->Height());
    // The four edges of the three columns; the arrays below hold those of the rows and the
    // matching places in the texture. With a texture 32 wide, a left border of 8 puts the second
    // edge at screen.x + 8 and at 0.25 in the texture.
    const float x[] = {screen.x, screen.x + borders.Left, screen.Max().x - borders.Right, screen.Max().x};
    const float y[] = {screen.y, screen.y + borders.Bottom, screen.Max().y - borders.Top, screen.Max().y};
    const float u[] = {0, borders.Left / width, 1 - borders.Right / width, 1};
    const float v[] = {0, borders.Bottom / height, 1 - borders.Top / height, 1};
    DebugDraw::Begin(DebugDraw::Primitive::Quads, texture, material);
    for (int cell = 0; cell < 9; ++cell) {
        const int column = cell % 3, row = cell / 3;
        // A border of 0 leaves cells without an area. With no borders at all only the middle cell
        // remains, which then covers the whole rectangle.
        if (x[column] == x[column + 1] || y[row] == y[row + 1])
            continue;
        // Goes round the cell: bottom left, top left, top right, bottom right. Any order that
        // jumps across would twist the quad.
        for (const auto& [right, up] : {std::pair(0, 0), {0, 1}, {1, 1}, {1, 0}}) {
            GLTexCoord(u[column + right], v[row + up]);
            GLVertex({x[column + right], y[row + up]});
        }
    }
    DebugDraw::End();
}

void DrawGUITexture(Rect screen, Ref<Texture> texture, Borders borders, Color color)
{
    DrawGUITexture(screen, texture, borders, nullptr, color);
}

void DrawGUITexture(Rect screen, Ref<Texture> texture, Ref<Material> material, Color color)
{
    DrawGUITexture(screen, texture, {}, material, color);
}

void DrawGUITexture(Rect screen, Ref<Texture> texture, Color color)
{
    DrawGUITexture(screen, texture, {}, nullptr, color);
}

}

namespace ZintUtils {

template <class T> static T ValueOf(const Ref<Material>& material, PropertyId property, T otherwise)
{
    // get_if returns null for a null pointer as well as for another type, so a missing material, a
    // missing property and a value of the wrong type all lead to the fallback.
    const T* value = std::get_if<T>(material ? material->Properties.Find(property) : nullptr);
    return value ? *value : otherwise;
}

static Vec3 Cross(Vec3 a, Vec3 b)
{
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

void GLVertex(Vec3 vertex)
{
    DebugDraw::Vertex(vertex);
}

void GLTexCoord(float u, float v)
{
    DebugDraw::TexCoord({u, v});
}

void GLLine(Vec3 from, Vec3 to, Ref<Material>)
{
    DebugDraw::Begin(DebugDraw::Primitive::Lines);
    GLVertex(from);
    GLVertex(to);
    DebugDraw::End();
}

void GLLine(Vec3 from, Vec3 to, float thickness, Ref<Material> material)
{
    constexpr float Shortest = 0.00001f;
    // Unless both ends have the same x, the line now runs from left to right, and the quad comes
    // out the same whichever end was given first.
    if (to.x < from.x)
        std::swap(from, to);
    // The double cross product gives a vector at right angles to the line, in the plane of the
    // line and the y axis. For a line of (10, 0, 0) the inner one is (0, 0, 10) and the outer one
    // (0, 100, 0), so a thickness of 4 makes half equal to (0, 2, 0).
    const Vec3 side = Cross(Cross(to - from, {0, 1, 0}), to - from);
    // A line of no length has no side, and dividing by its length would give NaN.
    const Vec3 half = side.Length() > Shortest ? side / side.Length() * (thickness / 2) : Vec3();
    GLQuadFilled(material, from - half, from + half, to + half, to - half);
}

void GLQuadFilled(Ref<Material> material, Vec3 topLeft, Vec3 bottomLeft, Vec3 bottomRight, Vec3 topRight)
{
    // White leaves the texture untinted. GLQuadEmpty, in contrast, takes its color from the
    // material.
    const auto block = Gizmos::Begin(Color::White());
    DebugDraw::Begin(DebugDraw::Primitive::Quads, ValueOf<Ref<Texture>>(material, ShaderProps::MainTex, nullptr), material);
    for (const auto& [corner, point] :
        {std::pair(topLeft, Vec2{0, 1}), {bottomLeft, {0, 0}}, {bottomRight, {1, 0}}, {topRight, {1, 1}}}) {
        GLTexCoord(point.x, point.y);
        GLVertex(corner);
    }
    DebugDraw::End();
}

void GLQuadFilled(Vec3 center, float size, Ref<Material> material)
{
    GLQuadFilled(center, size, size, material);
}

void GLQuadFilled(Vec3 center, float width, float height, Ref<Material> material)
{
    const float left = center.x - width / 2, right = center.x + width / 2;
    const float bottom = center.y - height / 2, top = center.y + height / 2;
    GLQuadFilled(material, {left, top}, {left, bottom}, {right, bottom}, {right, top});
}

void GLQuadEmpty(Ref<Material> material, Vec3 topLeft, Vec3 bottomLeft, Vec3 bottomRight, Vec3 topRight)
{
    // GLLine sets no color of its own, so this block has to last over all four edges.
    const auto block = Gizmos::Begin(ValueOf(material, ShaderProps::Color, Color::White()));
    GLLine(topLeft, bottomLeft, material);
    GLLine(bottomLeft, bottomRight, material);
    GLLine(bottomRight, topRight, material);
    GLLine(topRight, topLeft, material);
}

}
