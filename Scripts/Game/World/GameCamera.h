#pragma once
#include "Assets/Curve.h"
#include "Core/Color.h"
#include "Core/Vec.h"
#include "Frame/ZintObject.h"
#include "Frame/eTime.h"
#include "Presentation/eFadeState.h"

class CameraRefs;
class RenderTexture;
class ShakeJuice;
enum class eCameraShake : int;
struct LevelSpawnInfo;

// The one camera of the session. Follows the fighter, and never scrolls back past a point that moves forward with it. A fight
// that needs room behind him sets that point back (GameInst::ResetClampPoint).
class GameCamera : public ZintObject {
public:
    static constexpr float OriginalFollowPercent = 0.0666f;

    void Initialize(Ref<CameraRefs> refs);
    void Reset(const LevelSpawnInfo& info); // after a level was spawned, a game over, a teleport

    // Once per frame, after the world has moved.
    void FollowTarget(Vec2 target);
    void SetFollow(float value) { FollowPercent = value; }
    void ResetFollow() { FollowPercent = OriginalFollowPercent; }
    void SetFocus(std::optional<Vec2> value) { FocusPoint = value; }
    void UpdateBounds(); // at the start of every frame, and after every move
    void OnGizmos();

    Vec2 Position() const;
    void SetPosition(Vec2 value);
    void ModPosition(Vec2 offset) { SetPosition(Position() + offset); }
    void Clamp(Vec2 targetMin);

    // Returns null, and does nothing, while another shake runs.
    Ref<ShakeJuice> Shake(eCameraShake type, eTime time = eTime::Game);
    Ref<ShakeJuice> Shake(float amount, float duration, eTime time) { return Shake(Vec2{amount, amount}, duration, time); }
    Ref<ShakeJuice> Shake(Vec2 amount, float duration, eTime time);

    // Covers the street through the shape Transition_ID, until EndTransition is called.
    // A target of 0 leaves the cutoff or the alpha alone.
    void BeginTransition(int transitionId, float targetCutoff, float targetAlpha, float duration, Color targetColor,
        AnimationCurve curve = {}, std::function<void()> onFinished = {});
    void BeginLightmap(int transitionId, float targetAlpha, float duration, Color targetColor, AnimationCurve curve = {},
        std::function<void()> onFinished = {});
    void EndTransition(float duration, AnimationCurve curve = {}, std::function<void()> onFinished = {});
    void TickTransition(float dt);
    void EnableTransition(bool isEnabled);
    void SetTransitionTexture(int transitionId);
    void SetTransitionAlpha(float value);
    void SetTransitionCutoff(float value);
    void SetTransitionColor(Color value);
    void SetTransitionFloat(int propId, float propValue);

    // Viewport points go from 0 to 1, from the bottom left. Screen points are in pixels.
    Vec3 ViewportToWorldPoint(Vec2 p) const;
    Vec3 ViewportToScreenPoint(Vec2 p) const;
    Vec3 WorldToScreenPoint(Vec3 p) const;
    Vec3 WorldToViewport(Vec3 p) const;
    Vec3 ScreenToWorldPoint(Vec2 p) const;
    Vec3 ScreenToViewportPoint(Vec2 p) const;

    bool IsOverlapping(const Bounds& b) const; // touching edges count
    bool IsOverlapping(Vec2 p) const;

    Ref<CameraRefs> Refs;
    Vec2 Size;    // of the view, in world units
    Vec2 Extents; // half of it
    Vec2 Min;
    Vec2 Max;
    Vec2 Center;
    Bounds WorldBounds;
    Vec2 Delta; // how far the camera moved between the last two calls of FollowTarget
    Vec2 PreviousPos;
    float FollowPercent = OriginalFollowPercent; // share of the way to the target, per frame
    std::optional<Vec2> FocusPoint;              // set: the camera looks here, not at the fighter
    Vec2 ClampPoint; // the view's bottom left corner stays right of and above this point; (0, 0) is no limit

    eFadeState TransitionState = eFadeState::Invisible;
    float TransitionTimer = 0;
    float TransitionDuration = 0;
    float TransitionAlpha = 0;
    float TransitionCutoff = 0;
    AnimationCurve TransitionCurve;
    std::function<void()> TransitionCallback;
    Ref<RenderTexture> TempRT; // what the main camera sees during a transition

private:
    void MeasureView();
    void Begin(const char* material, int transitionId, float duration, Color color, AnimationCurve curve,
        std::function<void()> onFinished);
    void OnTransitionVisible();
    void OnTransitionHidden();
    void SetRenderTexture();
    void ClearRenderTexture();
    void CallBack();
};
