/*
 * Spins the fighter on his head for as long as the pickup lasts. The low sweep leads into the
 * spin; a cutscene or another ability interrupts either, and the first Tick that is free again
 * takes the fighter back and goes straight to the spin. StandOnHead and StandUpright are a pair,
 * the second undoing what the first did to the body and the attack box. Move adds to Velocity, and
 * Spin turns it into movement and wears it down.
 */
#include "Combat/Abilities/AbilityBoomBox.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Enemies/EnemyInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/PickupDef.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Render/SpriteRenderer.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintMath.h"
#include "Util/ZintRandom.h"
#include "Util/ZintTransformExtensions.h"

enum { Sweeping = 1, Spinning, Interrupted };

constexpr float SweepSpeed = 2;
constexpr float Reach = 2.666f; // factor for the width of the kick's attack box
constexpr float HeadSink = 6;
// Speeds of the clip: RestingSpin while the fighter spins in place; full velocity adds FullSpin.
constexpr float RestingSpin = 1.5f, FullSpin = 6;

void AbilityBoomBox::Initialize(eAbility type)
{
    AbilityInst::Initialize(type);
    State = Sweeping;
    StateTimer = PickupDef::Get(ePickup::BoomBox)->Duration;
    damage = P->DamageContext;
    P->PlayAnimation(eAnimTag::LowSweep, {.Speed = SweepSpeed, .ResetPosition = true, .PositionMul = {Facing_f, 1}});
    OriginalLocal = P->RefsValue->BodyT->LocalPosition();
}

void AbilityBoomBox::Tick(float dt)
{
    GameInst& game = *GameCode::Game;
    const bool isReleased = !P->IsDoingAbility(); // another ability has ended, and freed the fighter
    // The exchange gives back the old state, so a long cutscene stands him upright just once. An
    // interrupted sweep has nothing to undo.
    if ((game.IsCutscene() || isReleased) && std::exchange(State, Interrupted) == Spinning)
        StandUpright();
    if (game.IsCutscene())
        return;
    if (State == Interrupted) {
        P->ResumeAbility();
        P->DamageContext = damage;
    }
    if (State == Interrupted || (State == Sweeping && !P->IsAnimating()))
        return StandOnHead();
    if (State != Spinning)
        return;
    Spin(P->GetModifiedSpeed(dt));
    // Counts plain dt, not the modified one, and only while he spins: the sweep and cutscenes use
    // up none of the duration.
    if ((StateTimer -= dt) <= 0 || !game.SaveData->IsPickupActive_SLOW(ePickup::BoomBox))
        Finished();
}

void AbilityBoomBox::StandOnHead()
{
    State = Spinning;
    const ActorRefs& refs = *P->RefsValue;
    refs.BodyR->SetFlip(refs.BodyR->FlipX(), true);
    P->BodyAnim.OverrideIgnorePosition = true;
    P->PlayAnimation(eAnimTag::HurricaneKick_Looped, {.ResetPosition = true, .ColliderMul = {Reach, 1}});
    refs.AttackBox->Scale.y = -1;
    // Adds to the current height, so StandUpright must restore OriginalLocal before this runs
    // again. A body 70 high rises by 64.
    IncLocalY(refs.BodyT, P->BodyBounds().Size().y - HeadSink);
    UIHud::SetDirty();
}

void AbilityBoomBox::StandUpright()
{
    const ActorRefs& refs = *P->RefsValue;
    P->BodyAnim.OverrideIgnorePosition = false;
    refs.AttackBox->Scale.y = 1;
    refs.BodyR->SetFlip(refs.BodyR->FlipX(), false);
    refs.BodyT->SetLocalPosition(OriginalLocal);
    P->UpdateGearSprites();
}

void AbilityBoomBox::Spin(float dt)
{
    P->ModX(Velocity * dt);
    // Stops at 0 instead of turning round. From 500, friction of 128 needs about 3.9 seconds.
    Velocity = std::copysign(std::max(std::abs(Velocity) - FRICTION * dt, 0.f), Velocity);
    // At a velocity of 250 the clip gains 3, which makes 4.5 if nothing modifies the resting 1.5.
    P->BodyAnim.Speed = ZintMath::Remap(std::abs(Velocity), 0, MAX_VELOCITY, 0, FullSpin) + P->GetModifiedSpeed(RestingSpin);
}

void AbilityBoomBox::Move(float direction)
{
    Velocity = ZintMath::ClampAbs(Velocity + direction * VELOCITY_INCREASE, MAX_VELOCITY);
}

// Sets the force for the next knock-out: the farther away this enemy is, the farther the next one flies.
void AbilityBoomBox::OnEnemyHit(const Ref<EnemyInst>& enemy)
{
    P->DamageContext.KOForce = {enemy->Position().x - P->Position().x, float(ZintRandom::Inclusive(300, 800))};
}

void AbilityBoomBox::Finished()
{
    AbilityInst::Finished();
    StandUpright();
    std::erase(GameCode::Game->SaveData->PickupUses, ePickup::BoomBox);
    P->SetPickupBar();
    P->DoneAbility();
}
