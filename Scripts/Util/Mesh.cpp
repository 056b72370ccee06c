/*
 * Builds simple shapes from triangles, works out their normals and measures them in the world.
 * CreatePrimitive makes the object first, then hangs a renderer with a shape and a matching
 * collider on it. Vertices stay in the object's own space until GetBounds transforms them.
 */
#include "Util/Mesh.h"
#include "Util/ZintNumberExtensions.h"
#include "Util/ZintUtils.Scene.h"

constexpr int DiscCorners = 24;

void Mesh::RecalculateNormals()
{
    Normals.assign(Vertices.size(), {});
    // Adding 2 instead of subtracting it from the size avoids an unsigned wrap for an empty list,
    // and skips an incomplete last triangle.
    for (size_t first = 0; first + 2 < Triangles.size(); first += 3) {
        const Vec3 a = Vertices[Triangles[first + 1]] - Vertices[Triangles[first]];
        const Vec3 b = Vertices[Triangles[first + 2]] - Vertices[Triangles[first]];
        // The cross product is longer for larger triangles, so they weigh more at shared corners.
        // The corners (0,0), (0,1), (1,0) give a normal along -z.
        const Vec3 normal{a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
        for (size_t corner = first; corner < first + 3; ++corner)
            Normals[Triangles[corner]] = Normals[Triangles[corner]] + normal;
    }
    // Corners without a triangle of any area keep a zero normal instead of dividing by zero.
    for (Vec3& normal : Normals)
        if (normal.SqrLength() > 0)
            normal = normal * (1 / std::sqrt(normal.SqrLength()));
}

Bounds MeshRenderer::GetBounds() const
{
    const Transform& place = GetTransform();
    if (!Shape || Shape->Vertices.empty())
        return {place.Position(), {}};
    // Starts at a real vertex; an empty box at the origin would wrongly include the origin.
    Bounds box{place.TransformPoint(Shape->Vertices[0]), {}};
    for (const Vec3& vertex : Shape->Vertices)
        box.Encapsulate(Bounds{place.TransformPoint(vertex), {}});
    return box;
}

static Ref<Mesh> CreateDisc()
{
    const Ref<Mesh> disc = New<Mesh>();
    disc->Name = "Disc";
    for (int i = 0; i < DiscCorners; ++i) {
        const Vec2 point = AngleToDirection(-360.f * float(i) / DiscCorners) * 0.5f;
        disc->Vertices.push_back(point);
        disc->UV.push_back(point + Vec2{0.5f, 0.5f});
        // A fan around corner 0 needs no centre vertex: 24 corners make 22 triangles.
        if (i >= 2)
            disc->Triangles.insert(disc->Triangles.end(), {0, i - 1, i});
    }
    disc->RecalculateNormals();
    return disc;
}

Ref<SceneObject> CreatePrimitive(PrimitiveType type, const std::string& name, const Ref<Transform>& parent)
{
    const Ref<SceneObject> object = SceneObject::Create(name, parent.Get());
    const Ref<MeshRenderer> renderer = object->Add<MeshRenderer>();
    switch (type) {
    case PrimitiveType::Quad:
        renderer->Shape = ZintUtils::CreateQuad(0.5f, 0.5f);
        object->Add<BoxCollider>();
        break;
    case PrimitiveType::Disc:
        renderer->Shape = CreateDisc();
        object->Add<CircleCollider>();
        break;
    }
    return object;
}
