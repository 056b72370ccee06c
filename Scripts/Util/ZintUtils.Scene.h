#pragma once
#include "Assets/Curve.h"
#include "Core/Color.h"
#include "Render/SpriteRenderer.h"
#include "UI/Label.h"
#include "Util/Mesh.h"
#include "Util/ZintGameObjectExtensions.h"

namespace ZintUtils {

// Drawing order. Each renderer's order becomes the given one plus the increment; without a given one, its own plus the increment.
void SetSortLayerIDs(const List<Ref<SpriteRenderer>>& renderers, int layerId);
void ModOrder(const List<Ref<SpriteRenderer>>& renderers, int increment, std::optional<int> set = {});
inline void ModSortOrders(const List<Ref<SpriteRenderer>>& renderers, int modValue, std::optional<int> setValue = {})
{
    ModOrder(renderers, modValue, setValue);
}
void ModOrderRecursive(ObjectArg target, int increment, std::optional<int> set = {});    // also of all objects below
void ModOrderNonRecursive(ObjectArg target, int increment, std::optional<int> set = {}); // only of the direct children
void SetAnimatorSpeedRecursive(ObjectArg target, float value); // of animators with states, not of ZintAnimator

// Places
bool IsWithinRadiusXY(Vec3 source, Vec3 target, float radius); // in truth a square, without its edges
Vec3 ConvertMouseTouchToWorld(Vec3 screen);                    // the origin where there is no collider
void Snap(ObjectArg it);                                       // moves the object and all below it to whole units
Bounds Snap(const Bounds& box);
void AdjustColliderToSprite(ObjectArg target);
void GetWorldMinMax(ObjectArg target, float width, float height, Vec2 pivotOffset, Vec3& min, Vec3& max);
void GetMinMax_XY(const List<Vec3>& points, Vec3& min, Vec3& max);

// Pictures
Ref<Mesh> CreateQuad(float width, float height); // width and height are half sizes
void MakeFontCrispy(const Ref<Font>& it);
Ref<Texture> GetTexture(Color32 color, HideFlags flags = HideFlags::None); // a single pixel
inline Ref<Texture> GetTexture(uint8_t r, uint8_t g, uint8_t b, uint8_t a, HideFlags flags = HideFlags::None)
{
    return GetTexture(Color32{r, g, b, a}, flags);
}
Ref<Texture> ReadScreenPixels(); // reads the finished frame: see EndOfFrame

// Points of a curve from start to end, bent towards the controls. t is clamped to 0..1.
Vec3 BezierQuadratic(Vec3 start, Vec3 end, Vec3 control1, float t);
Vec3 BezierCubic(Vec3 start, Vec3 end, Vec3 control1, Vec3 control2, float t);
Vec3 BezierSample(Vec3 start, Vec3 end, const List<Vec3>& controls, float t);
List<Vec3> BezierPoints(Vec3 start, Vec3 end, const List<Vec3>& controls, int samples); // without controls, only the two ends

// Scene
Ref<Transform> NewTransform(const std::string& name, const Ref<Transform>& parent = nullptr);
Ref<Transform> NewTransform(const std::string& name, PrimitiveType primitive, const Ref<Transform>& parent);
List<Ref<Transform>> GetRootTransforms();                       // only active ones
List<Ref<Transform>> GetRootTransforms(std::string_view scene); // inactive ones, too; empty for a scene that is not loaded
std::string GetCurrentSceneName();

// Counts a shown number up or down in unscaled time. The caller must start the routine.
Routine IncrementNumber(float start, float end, std::function<void(float)> setValue, float time, AnimationCurve curve = {});

// The text style of debug drawing.
struct DebugTextStyle {
    int Size = 0;
    Color TextColor = Color::White();
    bool IsBold = false;
};
inline DebugTextStyle GetTextStyle(int size, Color color, bool bold)
{
    return {size, color, bold};
}

// Paths of the authoring tools
std::string AbsoluteToAssetPath(std::string_view absolutePath);
std::string GetProjectPath();
std::string GetCombinedManifestContent(const std::string& match); // the lines that contain the text, in any letter case

}
