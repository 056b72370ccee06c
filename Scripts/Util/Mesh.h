#pragma once
#include "Assets/Asset.h"
#include "Core/Vec.h"
#include "Scene/Component.h"

// Shapes made of triangles, as plain data. The game only draws sprites; this is for tools that use such shapes.
class Mesh : public Asset {
public:
    List<Vec3> Vertices;
    List<Vec2> UV;
    List<int> Triangles; // three vertices each, clockwise from the front
    List<Vec3> Normals;

    void RecalculateNormals();
};

class MeshRenderer : public Component {
public:
    Ref<Mesh> Shape;

    Bounds GetBounds() const; // in the world
};

enum class PrimitiveType : int { Quad, Disc };

// Creates an object with that shape, one unit across, and a collider that fits it.
Ref<SceneObject> CreatePrimitive(PrimitiveType type, const std::string& name, const Ref<Transform>& parent = nullptr);
