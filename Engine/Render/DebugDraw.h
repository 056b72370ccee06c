#pragma once
#include "Render/Material.h"

// Lines, quads and words for developers, drawn over the finished picture, for one frame. While IsOn, components draw theirs in
// OnDrawGizmos.
namespace DebugDraw {

inline bool IsOn = false;
inline Color CurrentColor = Color::White();

// Points are places in the world, as the main camera sees it. While an object of this class exists, they are pixels of the
// screen.
class OnScreen {
public:
    OnScreen();
    ~OnScreen();

private:
    bool wasOnScreen;
};

void Line(Vec3 from, Vec3 to);
void Box(Vec3 center, Vec3 size, bool isSolid);
void Circle(Vec3 center, float radius, bool isSolid);
void Text(Vec3 topLeft, std::string_view text, int size, bool isBold = false); // capitals only; a line is about size pixels high
bool Button(Rect screen, std::string_view text);                               // true in the frame in which it is pressed

// Point by point: two make a line, four a quad.
enum class Primitive { Lines, Quads };
void Begin(Primitive primitive, Ref<Texture> picture = nullptr, Ref<Material> material = nullptr);
void TexCoord(Vec2 point); // of the vertices that follow
void Vertex(Vec3 position);
void End();

struct Shape {
    Primitive Kind = Primitive::Lines;
    Vec2 Corners[4]; // a line has the first two
    Vec2 Points[4];  // of the picture
    Color Tint;
    bool IsOnScreen = false;
    Ref<Texture> Picture;
    Ref<Material> Look;
};
const std::vector<Shape>& Shapes(); // for the next picture
void Paint();                       // called by the renderer

}
