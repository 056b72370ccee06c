#pragma once
#include "Core/Routine.h"
#include "Data/DamageParams.h"
#include "Data/Enums.h"
#include "Frame/ZintObject.h"
#include "Game/Views/ActorRefs.h"
#include "Game/eFacing.h"
#include "Presentation/Animation/ZintAnimator.h"

class ColorJuice;
class NumericModifierJuice;
class StatusEffectInst;

enum class eActorRenderer : int { None = 0, Body = 1, Shadow = 2, HealthBar = 4 };
FLAG_SET(eActorRenderer)

// How a clip is played: PlayAnimation(eAnimTag::Death, {.Speed = 2, .Reverse = true}).
struct AnimPlay {
    float Speed = 1;
    bool Reverse = false;
    bool ResetPosition = false;
    Vec2 PositionMul{1, 1}; // factor for the body's offsets in the clip's frames
    Vec2 ColliderMul{1, 1}; // factor for the attack boxes in the clip's frames
    std::string ClipName;   // used if the tag is Nothing
    ZintAnimator::FrameEnterCallback OnFrameEnter;
};

// How a part of an actor is shown or hidden: SetRenderer(eActorRenderer::Shadow, false, {.Fade = true}).
struct RendererFade {
    bool Fade = false;     // false: shown or hidden at once
    float FadeInValue = 1; // alpha at the end of the fade
};

// The player's fighter, an enemy or a pet. Its view (RefsValue) stands in the scene, and may be destroyed before the actor.
class ActorInst : public ZintObject {
public:
    EnumArray<eAttrib, float> AttribValues;
    Ref<ActorRefs> RefsValue;
    int Flags = 0; // an enemy's eEnemyFlags
    float Health = 0;
    Ref<ColorJuice> DamageJuice;              // flashes at each hit
    Ref<NumericModifierJuice> HealthBarJuice; // shows the health bar for a while
    ZintAnimator BodyAnim;
    ZintAnimator::FrameEnterCallback GeneralFrameCallback; // of the running clip; the actor's own frame handler calls it first

    // The actor's position, relative to its parent: the scene or the level
    Transform& T() const { return *RefsValue->T; }
    Vec2 Position() const { return T().LocalPosition2(); }
    void SetPosition(Vec2 value) { T().SetLocalPosition(Vec3(value)); }
    void ModX(float x) { ModXY(x, 0); }
    void ModXY(float x, float y) { T().SetLocalPosition(T().LocalPosition() + Vec3(x, y)); }
    void ModXSetY(float x, float y) { SetPosition({Position().x + x, y}); }
    void SetX(float value) { T().SetLocalPosition({value, Position().y, T().LocalPosition().z}); }
    void SetY(float value) { T().SetLocalPosition({Position().x, value, T().LocalPosition().z}); }
    Bounds BodyBounds() const;
    Vec2 Shift() const;       // Returns how far from its position the actor is drawn; its effects are drawn there, too.
    bool IsOffScreen() const; // Returns true also if the actor has no view.

    eFacing Facing() const { return IsFlipped() ? eFacing::Left : eFacing::Right; }
    void SetFacing(eFacing value) { SetFlipped(value == eFacing::Left); }
    void LookAt(float targetX) { SetFlipped(targetX < Position().x); }

    float GetAttribValue(eAttrib attrib) const { return AttribValues[attrib]; }
    void SetAttribValue(eAttrib attrib, float value) { AttribValues[attrib] = value; }
    void SetAttribValue(eAttrib attrib, eAttrib other) { AttribValues[attrib] = AttribValues[other]; }
    float GetHealthPercent() const; // 0..1
    float GetMaxHealth() const { return AttribValues[eAttrib::MaxHP]; }
    float GetDamage() const { return AttribValues[eAttrib::ATK]; }
    void ModHealth(float value) { SetHealth(Health + value); }

    bool IsAnimating() const { return BodyAnim.IsPlaying; }
    void SetShadowColor(); // tints the shadow with the street's light
    void SetRenderer(const Ref<SpriteRenderer>& renderer, bool value, const RendererFade& how = {});
    void SetLayer(int layerId);
    void ResetLayer();
    void DashFX(eDashType dashType, float duration); // afterimages
    void KillDash();
    RoutineHandle RunLocal(Routine routine); // The routine ends when the actor's view is destroyed.
    void StopLocal(RoutineHandle handle);
    bool HasFlag(int flag) const { return (Flags & flag) == flag; }
    void SetFlag(int flag, bool value) { Flags = value ? Flags | flag : Flags & ~flag; }

    virtual float GetDefence() { return AttribValues[eAttrib::DEF]; }
    virtual int BodySortOrder() const;
    virtual void OnReload() { }
    virtual void SetHealth(float value) { Health = value; }
    virtual void SetRenderer(eActorRenderer rendererType, bool value, const RendererFade& how = {});
    virtual bool BodyIsVisible() const;
    virtual void SetBodyIsVisible(bool value);
    virtual Color BodyColor() const;
    virtual void SetBodyColor(Color value);
    virtual bool IsFlipped() const;
    virtual void SetFlipped(bool value);
    virtual void OnStatusEffectAdded(const Ref<StatusEffectInst>&) { RebuildAttribsCache(); }
    virtual void OnStatusEffectRemoved(const Ref<StatusEffectInst>&) { RebuildAttribsCache(); }
    virtual float PlayAnimation(eAnimTag tag, const AnimPlay& play = {}); // Returns the clip's length in seconds.
    virtual void SetSortOrder(int) { }
    virtual void DestroySelf();
    virtual bool CanTakeDamage(const DamageParams&) { return true; }
    virtual bool TakeDamage(DamageParams) { return true; } // Returns false if the actor refuses the damage.
    virtual void RebuildAttribsCache() { }
    virtual float ModAttribValue(eAttrib attrib, float value) { return AttribValues[attrib] += value; }
    virtual void OnGizmos() { }
};

namespace GameCode {
inline Vec2 GetMidPoint(const ActorInst& a, const ActorInst& b)
{
    return (a.Position() + b.Position()) / 2;
}
}
