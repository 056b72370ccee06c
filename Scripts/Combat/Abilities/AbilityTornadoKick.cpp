#include "Combat/Abilities/AbilityTornadoKick.h"
#include "Combat/Abilities/AbilitySuper.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/Ornaments.h"
#include "Combat/Projectiles/ProjectileInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Colors.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Game/Views/SpawnableRefs.h"
#include "Game/World/GameAudio.h"
#include "Presentation/Animation/PalleteRenderer.h"
#include "Presentation/Juice/Juice.h"
#include "Render/SpriteRenderer.h"
#include "Scene/Scene.h"
#include "Util/ZintRandom.h"
#include "Util/ZintUtils.Scene.h"

constexpr float SpinSpeed = 1.5f, CloneSpinSpeed = 2.7666f;
constexpr float HopShare = 0.1f; // share of the clip's own lift
constexpr Vec2 CloneVelocity{126.66f, 2}, CloneAcceleration{1.75f, 8};
constexpr float CloneLifetime = 4;
constexpr float CloneGrowTime = 0.5f;
constexpr float WindDelay = 0.5f; // seconds, in which a double gets clear of the fighter
constexpr float AnyHeight = 666;
constexpr int FlatRow = 1; // the palette row that is all white
constexpr int CloneOrder = -4;

AbilityTornadoKick::AbilityTornadoKick(const DamageParams& damage)
    : dp(damage)
{
    dp.KOChance = 0;
    dp.Shake = eCameraShake::Standard;
    dp.Version = -1;
    dp.DamageRate = 0.35f;
    dp.HitSFX = eAudio::BattleHit_1;
    dp.HitFX = eSpawnable::HitSpark_2;
    dp.PushBackAmount = 10;
}

void AbilityTornadoKick::Initialize(eAbility type)
{
    AbilityInst::Initialize(type);
    GameAudio& audio = *GameCode::Game->Audio;
    audio.PlayAtMostEvery(1, eAudio::AbilityTornadoKick);
    audio.Play(eAudio::AbilityTornadoKickVoice, 1.5f);
    StateTimer = P->PlayAnimation(
        eAnimTag::HurricaneKick_Normal, {.Speed = SpinSpeed, .ResetPosition = true, .PositionMul = {Facing_f, HopShare}});
    CurrentDirection = Facing_f;
    const Ref<AbilitySuper> super = P->GetActiveSuper();
    CloneColor = super ? super->GetRandomOutlineColor() : ZintRandom::CoinFlip() ? Colors::Orange : Colors::Red;
}

void AbilityTornadoKick::Tick(float dt)
{
    if (CountDown(dt))
        return;
    const ZintAnimator& body = P->BodyAnim;
    if (std::exchange(LastFrame, body.FrameIndex) != body.FrameIndex && body.IsOnFrame(eFrameFlags::HitFrame))
        SpawnClone(dp, std::exchange(CurrentDirection, -CurrentDirection), CloneColor);
}

// Copies the fighter's body and clothes, without the effects attached to them.
static Ref<SceneObject> CopyBody(const PlayerInst& player, Transform& parent)
{
    const Transform& body = *player.RefsValue->BodyT;
    const Ref<SceneObject> copy = Scene::Copy(body.Owner(), &parent);
    copy->SetActive(true); // the fighter may be flickering, and hidden just now
    copy->GetTransform().SetPosition(body.Position());
    List<Ref<SpawnableRefs>> effects;
    copy->FindAllBelow(effects, true);
    for (const Ref<SpawnableRefs>& effect : effects)
        Scene::DestroyNow(&effect->Owner());
    return copy;
}

static void OnCloneFrame(ProjectileInst& clone, const ZintAnimFrame& frame)
{
    GameInst& game = *GameCode::Game;
    const SpriteRenderer& body = *clone.R[0];
    game.Player->UpdateGearSprites(body, *clone.R[1], *clone.R[2], *clone.R[3], frame.Texture);
    clone.C->Size.y = AnyHeight;
    if (frame.IsHitFrame())
        game.SpawnItem(eSpawnable::Smoke_1, body.GetTransform().Position2() + Vec2{0, body.GetBounds().Extents.y},
            {.ScaleTo = 0.25f,
                .ScaleDuration = 0.4f,
                .FadeOutDuration = 0.9f,
                .Color = Color{0, 0, 0, 0.25f},
                .SortOrder = body.SortingOrder() - 1});
}

// Shows a whirlwind around a double: one half behind him, one half in front.
static void RaiseWind(const Ref<Transform>& clone, int order)
{
    if (!clone)
        return;
    GameCode::Game->SpawnItem(
        eSpawnable::Electrix, clone->Position2(), {.Lifetime = -1, .ClipName = "Whirlwind", .Parent = clone, .SortOrder = order});
    Ornaments::Show("Whirlwind_Near", clone->Position2(), false, clone, Ornaments::UntilTakenAway);
}

void AbilityTornadoKick::SpawnClone(const DamageParams& damage, float direction, Color color) const
{
    const Ref<ProjectileInst> clone = New<ProjectileInst>(eProjectile::Tornado);
    clone->T = ZintUtils::NewTransform("Temp");
    clone->T->SetPosition(P->T().Position());
    const Ref<SceneObject> copy = CopyBody(*P, *clone->T);
    List<Ref<PalleteRenderer>> palettes;
    copy->FindAllBelow(palettes);
    for (const Ref<PalleteRenderer>& palette : palettes)
        palette->SetRow(FlatRow);
    copy->FindAllBelow(clone->R);
    for (const Ref<SpriteRenderer>& layer : clone->R)
        layer->SetColor(color);
    ZintUtils::ModOrder(clone->R, CloneOrder);
    clone->PR = copy->FindBelow<PalleteRenderer>();
    clone->C = copy->FindBelow<CollisionBox>();
    clone->Velocity = CloneVelocity * Vec2{direction, 1};
    clone->Acceleration = CloneAcceleration;
    clone->FancyAccelMul = 1;
    clone->Lifetime = CloneLifetime;
    clone->Damage = damage;

    const ZintAnimator& body = P->BodyAnim;
    clone->A = std::make_shared<ZintAnimator>(body.Storage, &copy->GetTransform(), clone->R[0], clone->C, body.StartLocalPos);
    clone->A->Speed = CloneSpinSpeed;
    clone->A->PositionOffsetMul = body.PositionOffsetMul;
    clone->A->OnFrameEnter = [clone](ZintAnimClip&, const ZintAnimFrame& frame, int) { OnCloneFrame(*clone, frame); };
    clone->A->PlayByTag(eAnimTag::HurricaneKick_Looped, body.FrameIndex);
    GameCode::RunDelayed(WindDelay, [view = clone->T, order = clone->R[0]->SortingOrder() - 1] { RaiseWind(view, order); });
    GameCode::JuiceScaleIt(clone->T, 0.5f, 1, CloneGrowTime);
    GameCode::Game->Projectiles.push_back(clone);
}
