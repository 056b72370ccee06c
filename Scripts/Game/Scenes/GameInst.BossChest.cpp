#include "Game/GameInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Colors.h"
#include "Data/Defs/AttackDef.h"
#include "Data/GameMisc.h"
#include "Data/GameParams.h"
#include "Data/eRewardSource.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintResources.h"
#include "Game/Economy/ChestInst.h"
#include "Game/Views/BossChestRefs.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Animation/ZintAnimScript.h"
#include "Presentation/Juice/Displacement.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/MoveJuice.h"
#include "Presentation/Juice/ShakeJuice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIElement.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintGameObjectExtensions.h"
#include "Util/ZintRandom.h"

constexpr Vec2 ChestPlace{38, -8}; // from the fighter

// Shows a part of the chest and plays its clip. Returns the clip's length in seconds.
static float PlayPart(const Ref<ZintAnimScript>& part, const std::string& clip)
{
    Show(part->Owner());
    part->ClipName = clip; // GetAnimator() puts the animator back on this clip
    part->PlayClip();
    part->SetEnabled(true);
    return part->GetAnimator().GetClipLength();
}

static Routine WaitForBlowCR()
{
    const Ref<PlayerInst> player = GameCode::Game->Player;
    while (player->BodyAnim.IsPlaying && !player->BodyAnim.IsOnFrame(eFrameFlags::HitFrame))
        co_await NextFrame();
    if (!player->BodyAnim.IsOnFrame(eFrameFlags::HitFrame))
        GameCode::log("A blow at the boss's chest has ended without a hit frame");
}

static void Strike(eAttackType attack)
{
    GameCode::Game->Player->PlayAnimation(AttackDef::Get(attack)->AttackAnim);
}

// A boss leaves a chest on a parachute. The fighter opens it with three blows.
Routine GameInst::BossChestSequenceCR()
{
    const Ref<ChestInst> rewards = GetPopulatedChest(eChestType::Boss);
    AwardChest(*rewards, eRewardSource::BossChest);
    Metrics->SubmitBossReward(int(rewards->GetRewardValue(eReward::Gears)));
    Player->SetFacing(eFacing::Right);
    Player->RequestIdle();
    Player->SetRenderer(eActorRenderer::HealthBar, false, {.Fade = true});
    while (!Player->IsIdle())
        co_await NextFrame();
    UI->CollapseElements();
    Cleanup();
    KillActivePickups();

    const Ref<SceneObject> view = GameCode::SpawnPrefab(AB::shared, "BossChest", {}, Level->T);
    const Ref<BossChestRefs> chest = view ? view->Find<BossChestRefs>() : nullptr;
    const Vec2 place = Player->Position() + ChestPlace;
    if (chest) {
        co_await LandChestCR(chest, place);
        co_await StrikeChestCR(chest, place);
    }
    co_await RevealChestCR(chest, rewards);
    if (chest)
        co_await KickChestAwayCR(chest);
    Player->PlayAnimation(eAnimTag::Idle_1);
    GameCode::DestroyIt(view);
}

Routine GameInst::LandChestCR(Ref<BossChestRefs> chest, Vec2 place)
{
    for (const Ref<ZintAnimScript>& part : {chest->BeamA, chest->PulseA, chest->SparksA})
        Hide(part->Owner());
    chest->T->SetPosition({place.x, Camera->Max.y, 0});
    PlayPart(chest->BodyA, "Fall");
    Audio->Play(eAudio::BossCrateParachute);
    SmoothSetColor(Colors::Black, 4);
    const int order = chest->BodyR->SortingOrder();
    chest->BodyR->SetSorting(chest->BodyR->SortingLayer(), GameParams::EnemySortRange.Value1 - 2); // behind the dying boss
    co_await GameCode::Wait(GameCode::JuiceMoveItWorld(chest->T, GameCode::ToPosition(place), 1));
    chest->BodyR->SetSorting(chest->BodyR->SortingLayer(), order);

    Camera->Shake(eCameraShake::Standard);
    Audio->Play(eAudio::BattleHit_2);
    SpawnItem(eSpawnable::HitSpark_3, place + Vec2{0, 16},
        {.ScaleTo = 2, .ScaleDuration = 0.1f, .SortOrder = chest->BodyR->SortingOrder() - 2});
    co_await GameCode::Wait(PlayPart(chest->BodyA, "Land"));
    PlayPart(chest->BodyA, "Idle");
    co_await GameCode::Wait(0.5f);
}

Routine GameInst::StrikeChestCR(Ref<BossChestRefs> chest, Vec2 place)
{
    struct Blow {
        eAttackType Attack;
        eAudio Hit;
        eAudio Voice;
        eSpawnable Spark;
    };
    constexpr std::array blows{
        Blow{eAttackType::MidPunchLeft, eAudio::PlayerPunch_1, eAudio::PlayerVoiceAttack_1, eSpawnable::HitSpark_2},
        Blow{eAttackType::MidPunchRight, eAudio::PlayerPunch_4, eAudio::PlayerVoiceAttack_4, eSpawnable::HitSpark_4}};
    // The first blow is heard when it lands, the second when it sets out.
    for (size_t i = 0; i < blows.size(); ++i) {
        Strike(blows[i].Attack);
        if (i == 0)
            co_await WaitForBlowCR();
        Audio->Play(blows[i].Hit);
        Audio->Play(blows[i].Voice);
        if (i > 0)
            co_await WaitForBlowCR();
        Camera->Shake(eCameraShake::Standard);
        PlayPart(chest->PulseA, "Pulse");
        PlayPart(chest->BodyA, "Shake");
        SpawnItem(blows[i].Spark, place + Vec2{-16, 32}, {.SortOrder = chest->BodyR->SortingOrder() + 1});
        co_await GameCode::Wait(0.1f);
    }
    Strike(eAttackType::Uppercut_2);
    Audio->Play(eAudio::PlayerPunch_2);
    Audio->Play(eAudio::PlayerVoiceYell);
    co_await WaitForBlowCR();
    Camera->Shake(eCameraShake::SuperPowerful);
    co_await GameCode::Wait(0.1f);
}

Routine GameInst::RevealChestCR(Ref<BossChestRefs> chest, Ref<ChestInst> rewards)
{
    co_await FlashWhiteCR();
    Player->PlayAnimation(eAnimTag::Idle_1);
    if (chest) {
        Hide(chest->PulseA->Owner());
        PlayPart(chest->BeamA, "Beam");
        PlayPart(chest->SparksA, "Sparks");
        PlayPart(chest->BodyA, "Glow");
        Audio->Play(eAudio::BossCratePillar);
    }
    co_await GameCode::Wait(0.75f);
    GameBattle::REFRESH_AND_SHOW_BUNDLE_POPUP = true;
    co_await GameCode::Wait(UI->ShowRewards(rewards));
    if (!IsTutorial()) {
        OfferAd(eAdLocations::AfterBossChest);
        co_await GameCode::Wait(UI->GetActiveElement(eUIElement::AdOffer));
    }
    co_await GameCode::Wait(0.2f);
}

Routine GameInst::KickChestAwayCR(Ref<BossChestRefs> chest)
{
    Strike(eAttackType::HighKickJump);
    Audio->Play(eAudio::PlayerVoiceAttack_1);
    co_await WaitForBlowCR();
    Audio->Play(eAudio::PlayerKick_2);
    Audio->Play(eAudio::PlayerCriticalHit);
    Camera->Shake(eCameraShake::SuperPowerful);
    co_await BossChestKickCR(chest);
}

// The chest flies out of the view, spinning.
Routine GameInst::BossChestKickCR(Ref<BossChestRefs> chest)
{
    constexpr float distance = 150;
    constexpr float spin = -300; // degrees per second
    Hide(chest->BeamA->Owner());
    Hide(chest->SparksA->Owner());
    const RoutineHandle spinning = GameCode::Run(GameCode::RotateItWhileActive(chest->Center, spin));
    const Vec3 start = chest->T->Position(), end = start + Vec3{distance, 0, 0};
    const Vec3 control{start.x + distance / 2, start.y + 100 + ZintRandom::Inclusive(0.f, 66.6f), 0};
    co_await GameCode::MoveItWorldBezier(
        chest->T, start, [end] { return end; }, control, 0.5f);
    GameCode::Stop(spinning);
}

Routine GameInst::PlayAndHideCR(Ref<ZintAnimScript> anim, std::string clipName)
{
    co_await GameCode::Wait(PlayPart(anim, clipName));
    if (anim)
        Hide(anim);
}
