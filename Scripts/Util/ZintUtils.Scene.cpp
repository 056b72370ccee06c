#include "Util/ZintUtils.Scene.h"
#include "Core/Clock.h"
#include "Data/ShaderProps.h"
#include "Phone/System.h"
#include "Render/Camera.h"
#include "Render/Renderer.h"
#include "Scene/Collider.h"
#include "Scene/RectTransform.h"
#include "UI/Font.h"
#include "Util/ZintAnimatorExtensions.h"
#include "Util/ZintStringExtensions.h"
#include "Util/ZintTransformExtensions.h"
#include "Util/ZintVectorExtensions.h"

#include <fstream>

namespace ZintUtils {

void SetSortLayerIDs(const List<Ref<SpriteRenderer>>& renderers, int layerId)
{
    for (const Ref<SpriteRenderer>& renderer : renderers)
        renderer->SetSorting(layerId, renderer->SortingOrder());
}

void ModOrder(const List<Ref<SpriteRenderer>>& renderers, int increment, std::optional<int> set)
{
    for (const Ref<SpriteRenderer>& renderer : renderers)
        renderer->SetSorting(renderer->SortingLayer(), increment + set.value_or(renderer->SortingOrder()));
}

void ModOrderRecursive(ObjectArg target, int increment, std::optional<int> set)
{
    List<Ref<SpriteRenderer>> renderers;
    target->FindAllBelow(renderers, true);
    ModOrder(renderers, increment, set);
}

void ModOrderNonRecursive(ObjectArg target, int increment, std::optional<int> set)
{
    List<Ref<SpriteRenderer>> renderers;
    for (Transform* child : target.T().Children())
        if (SpriteRenderer* renderer = child->Owner().Find<SpriteRenderer>())
            renderers.push_back(renderer);
    ModOrder(renderers, increment, set);
}

void SetAnimatorSpeedRecursive(ObjectArg target, float value)
{
    List<Ref<AnimatorComponent>> animators;
    target->FindAllBelow(animators, true);
    for (const Ref<AnimatorComponent>& animator : animators)
        animator->Machine.Speed = value;
}

bool IsWithinRadiusXY(Vec3 source, Vec3 target, float radius)
{
    return std::abs(target.x - source.x) < radius && std::abs(target.y - source.y) < radius;
}

// All colliders are in one plane, so the camera's point on it is where a ray would meet them.
Vec3 ConvertMouseTouchToWorld(Vec3 screen)
{
    const Camera* camera = Camera::Main();
    if (!camera)
        return {};
    const Vec3 point = camera->ScreenToWorld(screen.XY());
    List<Ref<Collider>> colliders;
    for (Transform* root : Scene::Roots())
        root->Owner().FindAllBelow(colliders);
    for (const Ref<Collider>& collider : colliders)
        if (const Transform& place = collider->GetTransform();
            collider->IsLive() && collider->Holds(place.InverseTransformPoint(point).XY()))
            return {point.x, point.y, place.Position().z};
    return {};
}

void Snap(ObjectArg it)
{
    it.T().SetLocalPosition(Round(it.T().LocalPosition()));
    if (auto* rect = dynamic_cast<RectTransform*>(&it.T()))
        rect->SetAnchoredPosition(Round(Vec3(rect->AnchoredPosition())).XY());
    for (Transform* child : it.T().Children())
        Snap(*child);
}

Bounds Snap(const Bounds& box)
{
    return {Round(box.Center), Round(box.Extents)};
}

void AdjustColliderToSprite(ObjectArg target)
{
    BoxCollider* box = target->Find<BoxCollider>();
    const SpriteRenderer* renderer = target->Find<SpriteRenderer>();
    if (!box || !renderer)
        return;
    const Bounds bounds = renderer->GetBounds();
    box->Offset = target.T().InverseTransformPoint(bounds.Center).XY();
    box->Size = bounds.Size().XY();
}

void GetWorldMinMax(ObjectArg target, float width, float height, Vec2 pivotOffset, Vec3& min, Vec3& max)
{
    const Vec3 corner(-pivotOffset.x * width, -pivotOffset.y * height);
    min = target.T().TransformPoint(corner);
    max = target.T().TransformPoint(corner + Vec3(width, height));
}

void GetMinMax_XY(const List<Vec3>& points, Vec3& min, Vec3& max)
{
    constexpr float largest = std::numeric_limits<float>::max();
    min = {largest, largest};
    max = {-largest, -largest};
    for (const Vec3& point : points) {
        min = {std::min(min.x, point.x), std::min(min.y, point.y)};
        max = {std::max(max.x, point.x), std::max(max.y, point.y)};
    }
}

Ref<Mesh> CreateQuad(float width, float height)
{
    const Ref<Mesh> quad = New<Mesh>();
    quad->Name = "Quad";
    quad->Vertices = {Vec3(-width, -height), Vec3(width, height), Vec3(width, -height), Vec3(-width, height)};
    quad->UV = {Vec2{0, 0}, Vec2{1, 1}, Vec2{1, 0}, Vec2{0, 1}};
    quad->Triangles = {0, 1, 2, 1, 0, 3};
    quad->RecalculateNormals();
    return quad;
}

void MakeFontCrispy(const Ref<Font>& it)
{
    const PropertyValue* value = it && it->DefaultMaterial ? it->DefaultMaterial->Properties.Find(ShaderProps::MainTex) : nullptr;
    if (const Ref<Texture>* texture = std::get_if<Ref<Texture>>(value); texture && *texture)
        (*texture)->Filter = TextureFilter::Point;
}

Ref<Texture> GetTexture(Color32 color, HideFlags flags)
{
    const Ref<Texture> texture = New<Texture>(1, 1);
    texture->Hiding = flags;
    texture->SetPixel(0, 0, color);
    texture->Apply();
    return texture;
}

Ref<Texture> ReadScreenPixels()
{
    return Renderer::CaptureScreen();
}

Vec3 BezierQuadratic(Vec3 start, Vec3 end, Vec3 control1, float t)
{
    t = std::clamp(t, 0.f, 1.f);
    return Lerp(Lerp(start, control1, t), Lerp(control1, end, t), t);
}

Vec3 BezierCubic(Vec3 start, Vec3 end, Vec3 control1, Vec3 control2, float t)
{
    return BezierSample(start, end, {control1, control2}, t);
}

Vec3 BezierSample(Vec3 start, Vec3 end, const List<Vec3>& controls, float t)
{
    t = std::clamp(t, 0.f, 1.f);
    List<Vec3> points{start};
    points.insert(points.end(), controls.begin(), controls.end());
    points.push_back(end);
    for (size_t count = points.size() - 1; count > 0; --count)
        for (size_t i = 0; i < count; ++i)
            points[i] = Lerp(points[i], points[i + 1], t);
    return points[0];
}

List<Vec3> BezierPoints(Vec3 start, Vec3 end, const List<Vec3>& controls, int samples)
{
    if (controls.empty())
        return {start, end};
    List<Vec3> points;
    const float step = 1 / float(samples - 1);
    float t = 0;
    for (int i = 0; i < samples; ++i, t += step)
        points.push_back(BezierSample(start, end, controls, t));
    return points;
}

Ref<Transform> NewTransform(const std::string& name, const Ref<Transform>& parent)
{
    return &SceneObject::Create(name, parent.Get())->GetTransform();
}

Ref<Transform> NewTransform(const std::string& name, PrimitiveType primitive, const Ref<Transform>& parent)
{
    return &CreatePrimitive(primitive, name, parent)->GetTransform();
}

List<Ref<Transform>> GetRootTransforms(std::string_view scene)
{
    if (scene != GetCurrentSceneName())
        return {};
    return {Scene::Roots().begin(), Scene::Roots().end()};
}

List<Ref<Transform>> GetRootTransforms()
{
    List<Ref<Transform>> roots;
    for (Transform* root : Scene::Roots())
        if (root->Owner().IsActive())
            roots.push_back(root);
    return roots;
}

std::string GetCurrentSceneName()
{
    return "Main"; // there is only one scene
}

Routine IncrementNumber(float start, float end, std::function<void(float)> setValue, float time, AnimationCurve curve)
{
    for (float elapsed = 0; elapsed < time;) {
        elapsed += Clock::UnscaledDt();
        setValue(start + (end - start) * curve.Evaluate(elapsed / time));
        co_await NextFrame();
    }
    setValue(end);
}

std::string AbsoluteToAssetPath(std::string_view absolutePath)
{
    const size_t start = absolutePath.find("Assets", 1);
    return start == absolutePath.npos ? std::string(absolutePath) : NormalizePath(absolutePath.substr(start));
}

std::string GetProjectPath()
{
    return System::DataFolder().parent_path().string();
}

std::string GetCombinedManifestContent(const std::string& match)
{
    std::string content;
    std::error_code failure;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(System::DataFolder(), failure)) {
        if (!entry.path().filename().string().ends_with("AndroidManifest.xml"))
            continue;
        content += "\n<<<" + entry.path().string() + ">>>\n";
        std::ifstream file(entry.path());
        for (std::string line; std::getline(file, line);)
            if (ContainsCI(line, match))
                content += line + "\n";
        content += "\n";
    }
    return content;
}

}
