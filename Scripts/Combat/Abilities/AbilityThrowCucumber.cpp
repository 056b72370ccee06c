#include "Combat/Abilities/AbilityThrowCucumber.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Actors/HitBoxes.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Pets/PetInst_Real.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Colors.h"
#include "Data/CurvesAsset.h"
#include "Data/StoreEnums.h"
#include "Data/eCostume.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Game/Views/PickupRefs.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Juice/BezierJuice.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/ShakeJuice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Screens/UIElement.h"
#include "Presentation/Screens/eUIElement.h"
#include "Render/SpriteRenderer.h"
#include "Save/Records/SavedData.h"
#include "Util/ListPool.h"
#include "Util/ZintBoundsExtensions.h"
#include "Util/ZintGameObjectExtensions.h"
#include "Util/ZintMath.h"
#include "Util/ZintTransformExtensions.h"
#include "Util/ZintVectorExtensions.h"

using GameCode::ToOffsetX;
using GameCode::ToPosition;
using GameCode::Wait;
using GameCode::WaitReal;

enum { Aiming = 1, WindingUp, Swinging, Thrown };

constexpr float AimTime = 0.35f, WindUpTime = 0.125f, SwingTime = 0.08f;
constexpr Vec2 HandPlace{-12, 22}, Swing{10, 8};
constexpr float SpinSpeed = 6666.66f;
constexpr float AnyHeight = 666;
constexpr float FlightTime = 0.175f, BounceTime = 1;
constexpr Color Dark{0.2f, 0.2f, 0.2f, 1};
constexpr float LightTime = 0.5f;
constexpr Vec2 MouthPlace{12, 18}; // of the leaping pup
constexpr float FallTime = 0.15f;
constexpr float LandingRadius = 256;

// The throw

void AbilityThrowCucumber::Initialize(eAbility type)
{
    AbilityInst::Initialize(type);
    GameInst& game = *GameCode::Game;
    State = Aiming;
    StateTimer = AimTime;
    TurnToCrowd();
    GameCode::JuiceClearRecord(P->RefsValue->T);
    scene = game.RunCutscene(ThrowCucumberCR(), [self = Ref<AbilityThrowCucumber>(this)](bool) { self->CloseScene(); });
    MakePayloads();
    P->PlayAnimation(eAnimTag::Nothing, {.ResetPosition = true, .PositionMul = {Facing_f, 1}, .ClipName = "Throw"});
    P->BodyAnim.Pause();
    game.UI->CollapseElements();
    if (!Cucumber)
        return;
    GameCode::JuiceClearRecord(Cucumber->T);
    Cucumber->T->SetPosition(Vec3(Ahead(HandPlace)));
}

void AbilityThrowCucumber::TurnToCrowd()
{
    const auto count = [this](float side) {
        return GameCode::Game->Battle->GetEnemyCount(
            P->Position().x, eFacing(side), [](const EnemyInst& enemy) { return !enemy.IsOffScreen(); });
    };
    if (count(Facing_f) < count(-Facing_f))
        P->SetFacing(eFacing(Facing_f = -Facing_f));
}

void AbilityThrowCucumber::MakePayloads()
{
    CucumDamage = DamageParams(P->GetAbilityDamage(eAbility::Fireball) / 2);
    CucumDamage.DamageRate = 0.35f;
    CucumDamage.Flags = eDamageFlags::Forced | eDamageFlags::IgnoreHitStreak;
    CucumDamage.KOChance = 0.9f;
    CucumDamage.KOForce = {40 * Facing_f, 200};
    CucumDamage.KOVariance = {0.9f, 0.9f};

    PupDamage = DamageParams(P->GetAbilityDamage(eAbility::EarthShatter) * 2);
    PupDamage.Flags = CucumDamage.Flags | eDamageFlags::AlignKOForce | eDamageFlags::IgnoreDamageFlash;
    PupDamage.KOChance = 1;
    PupDamage.KOForce = {50, 500};
    PupDamage.KOVariance = {0.9f, 0.95f};
}

void AbilityThrowCucumber::Tick(float dt)
{
    if (State == Thrown || (StateTimer -= dt) > 0)
        return;
    if (++State == WindingUp) {
        StateTimer = WindUpTime;
        P->BodyAnim.Resume();
    } else if (State == Swinging) {
        StateTimer = SwingTime;
        if (Cucumber)
            IncLocalXY(Cucumber->T, Swing * Vec2{Facing_f, 1});
    }
}

void AbilityThrowCucumber::TickCucumberCollision() const
{
    if (!Cucumber->C->IsEnabled)
        return;
    const Bounds box = Cucumber->C->Update();
    GameCode::ForEnemiesIn(box, [&](const Ref<EnemyInst>& enemy, const Bounds& target) {
        if (!GameCode::CheckDirection(*P, *enemy, Facing_f))
            return;
        DamageParams dp = CucumDamage;
        dp.HitSFX = ZintRandom::CoinFlip() ? eAudio::PlayerPunch_3 : eAudio::BossPunch;
        dp.DamagePoint = ClampedPositionInBounds(box, target.Center.XY());
        enemy->TakeDamage(dp);
    });
}

// The scene. The pup moves in real time, so slow motion does not slow it.

Routine AbilityThrowCucumber::ThrowCucumberCR()
{
    while (State != Thrown)
        co_await NextFrame();
    P->SetRenderer(eActorRenderer::HealthBar, false, {.Fade = true});
    CallPup();
    if (!Cucumber || !Pup)
        co_return;
    const GameCamera& camera = *GameCode::Game->Camera;
    const Vec2 top = AddY(camera.Center, camera.Extents.y / 2);
    co_await FlyCR(top);
    if (!Pup->RefsValue)
        co_return;
    Show(Pup->RefsValue);
    pupScene = Pup->RunLocal(PupCR(top)); // also ends when the pup is destroyed
    co_await Ended(pupScene);
}

void AbilityThrowCucumber::CallPup()
{
    Pup = GameCode::Game->SpawnPet(ePet::Pup, P->Position(), P->BodySortOrder() + 10, eFacing(Facing_f));
    if (!Pup)
        return;
    Hide(Pup->RefsValue);
    GameCode::RunWhile(
        [pup = Pup] { return pup && pup->RefsValue; }, [pup = Pup] { pup->TickAnimations(GameCode::Game->FrameDtUnscaled); });
}

// The cucumber flies to the edge of the view, and from there up to the middle.
Routine AbilityThrowCucumber::FlyCR(Vec2 top)
{
    GameInst& game = *GameCode::Game;
    const Ref<Transform> place = Cucumber->T;
    Cucumber->ShineR->SetColor(Cucumber->ShineR->GetColor().WithAlpha(0.5f));
    Cucumber->C->Size.y = AnyHeight;
    GameCode::Run(GameCode::RotateItWhileActive(place, SpinSpeed));
    GameCode::RunWhile(
        [place] { return bool(place); }, [self = Ref<AbilityThrowCucumber>(this)] { self->TickCucumberCollision(); });
    const float edge = game.Camera->Center.x + game.Camera->Extents.x * Facing_f;
    const Ref<BaseJuice> flight = GameCode::JuiceMoveItWorld(place, GameCode::ToPositionX(edge), FlightTime);
    co_await Wait(flight, 0.15f);
    game.SmoothTintColor(Dark, 1.1f, eTime::Real);
    game.SetGlobalTimeScale(0.5f);
    co_await Wait(flight);

    game.SetGlobalTimeScale(0.3f);
    GameCode::JuiceByForce([] { return GameCode::Game->Camera->Shake(8, 0.35f, eTime::Real); });
    game.Audio->Play(eAudio::SidekickPupAttack_3);
    game.Audio->Play(eAudio::SpecialAttackStart);
    if (!Cucumber)
        co_return;
    Cucumber->C->IsEnabled = false;
    const Vec2 bend = MidPointRandOffset(place->LocalPosition2(), top, 0.666f, -90 * Facing_f);
    co_await Wait(GameCode::JuiceBezierIt(place, ToPosition(top), Vec3(bend), BounceTime), 0.1f);
}

static Routine OfferStarterBundleCR()
{
    SavedBundle& bundle = *GameCode::Game->SaveData->Bundle;
    if (!bundle.IsStarter() || bundle.IsActive())
        co_return;
    bundle.Activate(true);
    const Ref<UISpecialOfferContent> content = New<UISpecialOfferContent>();
    content->BundleType = eStoreItemSubtype(bundle.Id);
    co_await Wait(GameCode::UI->ShowElement(eUIElement::SpecialOffer, content));
}

static bool OwnsStarterBundle(const SavedData& data)
{
    return data.IsPetUnlocked(ePet::Pup) && data.PurchasedItems[size_t(eStoreItemSubtype::SpecialBundle_6)] > 0
        && data.HasCostume(eCostume::Fancy);
}

Routine AbilityThrowCucumber::PupCR(Vec2 top)
{
    GameInst& game = *GameCode::Game;
    co_await CatchCR(top);
    co_await DiveCR();
    game.SetGlobalTimeScale(1);
    GameCode::Run(SpawnHeartsCR(Pup, 3, 0.2f));
    co_await WaitReal(1.5f);
    Pup->ModXY(4, -4);
    Pup->PlayAnimation(eAnimTag::Idle);
    co_await WaitReal(0.25f);
    co_await OfferStarterBundleCR();
    if (!OwnsStarterBundle(*game.SaveData))
        co_await FarewellCR();
}

Routine AbilityThrowCucumber::CatchCR(Vec2 top)
{
    GameInst& game = *GameCode::Game;
    const Ref<Transform> place = Pup->RefsValue->T;
    Pup->SetPosition({game.Camera->Center.x - (game.Camera->Extents.x + 8) * Facing_f, game.Level->GroundY});
    Pup->PlayAnimation(eAnimTag::Walk);
    const Ref<BaseJuice> runUp = GameCode::JuiceMoveItLocal(place, ToOffsetX(100 * Facing_f), 1, eTime::Real);
    co_await Wait(runUp, 0.5f);
    P->PlayAnimation(eAnimTag::Idle);
    co_await Wait(runUp);

    Pup->DashFX(eDashType::Shuriken, 1);
    Pup->SetRenderer(eActorRenderer::Shadow, false);
    Pup->PlayClip("Secret_Jump");
    const Vec2 catchPoint = top - MouthPlace * Vec2{Facing_f, 1};
    co_await Wait(GameCode::JuiceBezierIt(
        place, ToPosition(catchPoint), Vec3(AddY(MidPoint(Pup->Position(), catchPoint), 24)), 1, Space::Self, eTime::Real));

    game.Audio->Play(eAudio::SidekickPupAttack_4);
    game.SetGlobalTimeScale(1);
    Pup->PlayClip("Secret_Catch");
    if (Cucumber)
        GameCode::DestroyIt(Cucumber->T);
    co_await WaitReal(0.5f);
}

Routine AbilityThrowCucumber::DiveCR()
{
    GameInst& game = *GameCode::Game;
    const Ref<Transform> place = Pup->RefsValue->T;
    P->PlayAnimation(eAnimTag::Nothing, {.ClipName = "Idle_MorvoPose"});
    game.SpawnItem(eSpawnable::HitSpark_7, P->BodyBounds().Center.XY(),
        {.IgnoreTS = true, .Color = Colors::Blue, .SortOrder = P->BodySortOrder() - 1});
    game.Audio->Play(eAudio::SidekickPupAttack_2);
    Pup->KillDash(); // or the new trail would be refused
    Pup->DashFX(eDashType::SpecialAttack, 0.4f);
    const Vec2 ground{game.Battle->GetAverageEnemiesPos(Pup->Position(), Facing_f, 48, 72).x, game.Level->GroundY};
    Pup->LookAt(ground.x);
    co_await Wait(
        GameCode::JuiceMoveItWorld(place, GameCode::ToPositionX(ground.x), 0.25f, eTime::Real, game.Curves->fastToSlow));

    Pup->PlayClip("Secret_Fall");
    GameCode::JuiceClearRecord(place, true);
    co_await Wait(GameCode::JuiceMoveItWorld(place, ToPosition(ground), FallTime, eTime::Real));
    Land(ground);
    co_await WaitReal(1.5f);
}

void AbilityThrowCucumber::Land(Vec2 place) const
{
    GameInst& game = *GameCode::Game;
    game.SmoothTintEnemies(Dark, 1, eTime::Real);
    game.Audio->Play(eAudio::SidekickPupAttack_5);
    game.Audio->Play(eAudio::EnemySlowmoDeath);
    game.ExplosiveDamageV2(place, LandingRadius, PupDamage);
    game.SetGlobalTimeScale(0.25f);
    Pup->SetRenderer(eActorRenderer::Shadow, true);
    const int order = Pup->BodySortOrder();
    game.SpawnItem(eSpawnable::TapRingWorld, AddY(BottomCenter(Pup->BodyBounds()).XY(), 4),
        {.Parent = game.Level->T, .SortOrder = order - 3});
    game.SpawnItem(eSpawnable::SenseiSmoke, place, {.Parent = game.Level->T, .SortOrder = order - 4});
    GameCode::JuiceByForce([] { return GameCode::Game->Camera->Shake(eCameraShake::SuperPowerful, eTime::Real); });
    Pup->PlayClip("Secret_Chew");
    game.Audio->Play(eAudio::PickupFood);
}

Routine AbilityThrowCucumber::FarewellCR()
{
    GameInst& game = *GameCode::Game;
    GameCode::Run(SpawnHeartsCR(Pup, 10, 0.1f));
    game.Audio->Play(eAudio::SidekickPupPant);
    P->PlayAnimation(eAnimTag::Nothing, {.ClipName = "Idle_Peace"});
    game.Audio->Play(eAudio::CollectPickup);
    game.SpawnItem(
        eSpawnable::TapRingWorld, P->BodyBounds().Center.XY(), {.Parent = game.Level->T, .SortOrder = P->BodySortOrder() - 4});
    Pup->SetFacing(eFacing(Facing_f));
    Pup->PlayAnimation(eAnimTag::Walk | eAnimTag::Variant_2);
    const Vec2 away{game.Camera->Center.x + (game.Camera->Extents.x + 32) * Facing_f, game.Level->GroundY};
    co_await Wait(GameCode::JuiceMoveItWorld(Pup->RefsValue->T, ToPosition(away), 1.5f, eTime::Real));
}

Routine AbilityThrowCucumber::SpawnHeartsCR(Ref<PetInst_Real> pup, int count, float delay)
{
    GameInst& game = *GameCode::Game;
    for (int i = 0; i < count && pup && pup->RefsValue; ++i) {
        const Vec2 beside = Vec2{8, 4} * (i % 2 ? 1.f : -1.f);
        game.SpawnItem(eSpawnable::Heart, TopCenter(pup->BodyBounds()).XY() + beside,
            {.Parent = game.Level->T,
                .IgnoreTS = true,
                .FadeOutDelay = 0.15f,
                .FadeOutDuration = 1,
                .SortOrder = pup->BodySortOrder() + 1});
        co_await WaitReal(delay);
    }
}

// The end

void AbilityThrowCucumber::CloseScene()
{
    GameInst& game = *GameCode::Game;
    if (!IsFinished())
        Finished();
    game.SetGlobalTimeScale(1);
    game.UI->ShowHud();
    game.RestoreTint(LightTime, eTime::Real);
    game.SmoothTintEnemies(Colors::White, LightTime, eTime::Real);
    P->SetRenderer(eActorRenderer::HealthBar, true, {.Fade = true});
    if (Cucumber)
        GameCode::DestroyIt(Cucumber->T);
    if (!Pup)
        return;
    Pup->DestroySelf();
    Objects::Retire(*Pup);
}

void AbilityThrowCucumber::Finished()
{
    AbilityInst::Finished();
    GameCode::Stop(pupScene);
    GameCode::Stop(scene);
    P->DoneAbility();
}
