/*
 * Plays the opening and the closing of a frenzy as coroutines. BeginFrenzyCR waits for the HUD,
 * brings in the overlay by a drone flight or a short fade, then shows the sign, starts the music
 * and hides the sign again. EndFrenzyCR fades the overlay, restores the level's music and, after a
 * success, gives the reward before it offers an ad. Awaited steps follow one another, while
 * animations started without co_await run beside them, so their durations have to fit together.
 * Without HUD refs the overlay and the sign are skipped, but the sounds, the music and the reward
 * still come.
 */
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/CurvesAsset.h"
#include "Data/GameMisc.h"
#include "Data/Texts/Texts.h"
#include "Data/eRewardSource.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintResources.h"
#include "Game/Economy/ChestInst.h"
#include "Game/Economy/GameAch.h"
#include "Game/GameInst.h"
#include "Game/Scenes/GameTips.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/FloatingTexts/DamageText.h"
#include "Presentation/FloatingTexts/FightLayout.h"
#include "Presentation/Juice/BezierJuice.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/PopJuice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Render/SpriteRenderer.h"
#include "UI/Canvas.h"
#include "UI/Offers/UIRewards.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintBoundsExtensions.h"
#include "Util/ZintTransformExtensions.h"

constexpr int ClearTextSize = 22;
constexpr float FlightTime = 3.5f; // seconds, as all times here
constexpr int GasClouds = 12;
// 3.5 / 12 is about 0.29, which spreads the clouds over one flight of the drone.
constexpr float GasInterval = FlightTime / GasClouds;
// Serves both as the length of the sign's shaking and as the wait before it leaves, so the two end
// at about the same time.
constexpr float SignStay = 1.666f;

void GameBattle::SetFrenzyOverlay(bool enable, float duration)
{
    const Ref<UIHudRefs> hud = GetHudRefs();
    if (!hud)
        return;
    if (enable) {
        // The canvas goes on before the fade, since nothing drawn on a disabled canvas would be
        // seen.
        hud->FrenzyCanvas->SetEnabled(true);
        if (duration > 0)
            GameCode::JuiceFadeItIn(hud->FrenzyCG, duration);
        else
            hud->FrenzyCG->Alpha = 1;
        return;
    }
    if (duration <= 0) {
        hud->FrenzyCanvas->SetEnabled(false);
        return;
    }
    GameCode::JuiceFadeItOut(hud->FrenzyCG, duration);
    // Switches the canvas off half a second after the fade, for example at 2.5 for a duration of
    // 2. The canvas may be gone by then, hence the test inside.
    GameCode::RunDelayed(duration + 0.5f, [canvas = hud->FrenzyCanvas] {
        if (canvas)
            canvas->SetEnabled(false);
    });
}

// The beginning of a frenzy

static Routine SprayGasCR(Ref<Transform> drone)
{
    for (int i = 0; i < GasClouds; ++i) {
        // Waiting comes first, so the first cloud appears at about 0.29 and the last near the end
        // of the flight. The drone can be destroyed during any of these waits and is tested after
        // each.
        co_await GameCode::Wait(GasInterval);
        if (!drone)
            co_return;
        GameCode::Game->SpawnItem(eSpawnable::FrenzyGas, drone->Position2() - Vec2{0, 42});
        GameCode::Game->Audio->Play(eAudio::SenseiAppear, 0.65f);
    }
}

// Lets the title of the wave fade early: the drone comes down behind it, and the villain's talk would hold it there.
static void FadeWaveTitle()
{
    for (const Ref<BaseJuice>& juice : GameCode::Game->JuiceList)
        if (DamageText* text = DamageText::Running(juice); text && text->HitText() == GameCode::UI->Hud->Refs->TextWave)
            text->Text.VisibleDuration = 0;
}

Routine GameBattle::BeginFrenzyCR(bool fullSequence)
{
    GameInst& game = *GameCode::Game;
    co_await GameCode::UI->WaitUntilHudIsActive();
    // Both branches turn the overlay on; FlyDroneCR does it itself, late in its flight.
    if (fullSequence)
        co_await FlyDroneCR();
    else
        SetFrenzyOverlay(true, 0.25f);

    game.Audio->Play(eAudio::CalloutFrenzy, 1.55f);
    game.Audio->Play(eAudio::NegativeScreenFlash, 0.35f);
    const Ref<UIHudRefs> hud = GetHudRefs();
    const Ref<RectTransform> sign = hud ? Ref<RectTransform>(&hud->FrenzySign->GetRect()) : nullptr;
    if (sign)
        co_await FrenzyLogoInCR(sign, SignStay);
    game.Audio->PlayFrenzyMusic();
    co_await GameCode::Wait(SignStay);
    if (sign)
        co_await FrenzyLogoOutCR(sign);
    co_await game.Tips->CheckCR(eTip::Scrolls);
}

// Lowers the drone into view, lets it hover while the tip is shown, flies it right while it sprays
// gas, then sends it out on the left. It returns before that last flight has to be over, so the
// sign can follow at once.
Routine GameBattle::FlyDroneCR()
{
    GameInst& game = *GameCode::Game;
    const GameCamera& camera = *game.Camera;
    const Ref<SceneObject> view
        = GameCode::SpawnPrefab(AB::shared, "FrenzyDrone", {camera.Center.x, camera.Max.y + 64, 0}, game.Level->T);
    // The overlay has to come even without a drone, because BeginFrenzyCR doesn't turn it on after
    // this call.
    if (!view) {
        SetFrenzyOverlay(true, 2.8f);
        co_return;
    }
    const Ref<Transform> drone = &view->GetTransform();
    // Adding the same 10 to each sprite lifts the drone as a whole and keeps the order of its
    // parts.
    for (Component* component : view->Components())
        if (SpriteRenderer* renderer = Cast<SpriteRenderer>(component))
            renderer->SetSorting(renderer->SortingLayer(), renderer->SortingOrder() + 10);
    const auto descent = GameCode::JuiceMoveItLocal(drone, GameCode::ToOffsetY(-150), 2.4f);
    game.Audio->Play(eAudio::DrZCopter);
    // The wait on the descent is split in two so that the wave's title can start to fade in
    // between.
    co_await GameCode::Wait(descent, 0.4f);
    FadeWaveTitle();
    co_await GameCode::Wait(descent, 0.8f);

    // The handle is kept because the hovering must stop before the flights: both move the same
    // transform.
    const RoutineHandle hovering = GameCode::Run(GameCode::HoverItWhileActive(drone, -2, 2, 2));
    co_await GameCode::Wait(0.75f);
    co_await game.Tips->CheckCR(eTip::DrZFrenzy);
    // No music plays from here until BeginFrenzyCR starts the frenzy's own.
    game.Audio->StopMusic();
    GameCode::Stop(hovering);

    Bounds seen = camera.WorldBounds;
    const Vec3 right = CenterRight(seen) - Vec3(64, 0);
    // Not awaited, so the gas is sprayed during the flight below, which lasts the same FlightTime.
    GameCode::Run(SprayGasCR(drone));
    co_await GameCode::Wait(
        GameCode::JuiceBezierIt(drone, GameCode::ToPosition(right.XY()), TopRight(seen), FlightTime, Space::World));

    // The bounds are read again, as the camera may have moved during the first flight. Subtracting
    // 64 put the right goal inside the view, but puts the left one outside: with edges at -200 and
    // 200 the goals are 136 and -264.
    seen = camera.WorldBounds;
    const Vec3 left = CenterLeft(seen) - Vec3(64, 0);
    // The drone is destroyed when this flight ends, so nothing after it may use the drone.
    const Ref<BaseJuice> leaving = GameCode::JuiceBezierIt(drone, GameCode::ToPosition(left.XY()), BottomCenter(seen), FlightTime,
        Space::World, eTime::Game, {}, eCallback::DestroyTarget);
    game.Audio->Play(eAudio::DrZCopter, 0.75f);
    game.Audio->Play(eAudio::DrZVoice_3);
    SetFrenzyOverlay(true, 2.8f);
    co_await GameCode::Wait(leaving, 0.7f);
    game.Audio->Play(eAudio::EnemyBrains, 0.65f);
    co_await GameCode::Wait(1.5f);
}

// Returns once the sign has popped in. The two shakes go on for stayDuration, which the caller has
// to wait out. Needs the HUD refs to exist.
Routine GameBattle::FrenzyLogoInCR(Ref<RectTransform> frenzyRT, float stayDuration)
{
    Show(frenzyRT);
    GetHudRefs()->FrenzyText->SetText(GameCode::TOKEN("g_frenzy"));
    // Position and scale are reset because FrenzyLogoOutCR moves and scales this same rect.
    frenzyRT->SetLocalPosition(GameCode::UI->Hud->FrenzyOriginalLocal);
    frenzyRT->SetLocalScale({1, 1, 1});
    GameCode::Game->Camera->Shake(Vec2{4, 1}, 0.25f, eTime::Game);
    co_await GameCode::Wait(GameCode::JuicePopIt(frenzyRT));
    GameCode::JuiceShakeIt(frenzyRT, {1, 1}, stayDuration, eTime::Game);
    GameCode::JuiceShakeIt(&GetHudRefs()->FrenzyText->transform(), {2, 2}, stayDuration, eTime::Game);
}

Routine GameBattle::FrenzyLogoOutCR(Ref<RectTransform> frenzyRT)
{
    const CurvesAsset& curves = *GameCode::Game->Curves;
    // Runs beside the move, and only the move is awaited; its callback hides the sign at the end.
    GameCode::JuiceScaleIt(frenzyRT, 1, 0.2f, 0.25f, eTime::Game, curves.bulgeIn);
    co_await GameCode::Wait(GameCode::JuiceMoveItLocal(
        frenzyRT, GameCode::ToOffsetY(64), 0.15f, eTime::Game, curves.transOut, eCallback::HideTarget));
}

// The end of a frenzy

Routine GameBattle::EndFrenzyCR(bool successful)
{
    GameInst& game = *GameCode::Game;
    SetFrenzyOverlay(false, 2);
    game.Audio->PlayLevelMusic(eLevel::None);
    // Only a success gives a reward, and the ad and the bundle popup then come after the wait on
    // its screen. A failure goes straight on to them.
    if (successful)
        co_await GameCode::Wait(GiveFrenzyReward());
    game.OfferAd(eAdLocations::AfterFrenzy);
    game.CheckPickupTip();
    REFRESH_AND_SHOW_BUNDLE_POPUP = true;
}

Ref<UIElement> GameBattle::GiveFrenzyReward()
{
    GameInst& game = *GameCode::Game;
    game.Audio->PlayAtMostEvery(1, eAudio::CalloutFrenzyClear);
    const Ref<UIHudRefs> hud = GetHudRefs();
    FightLayout::DressTitle("TitleFrenzy");
    GameCode::UI->SpawnText(hud ? hud->TextLevel : nullptr, GameCode::TOKEN("frenzy_clear"),
        game.Camera->ViewportToWorldPoint({0.5f, 0.57f}), {.Size = ClearTextSize, .Duration = 1.75f, .ChangeColors = false});

    // The gold is capped at what the player can hold. The chest and the achievement below use this
    // same capped amount.
    const uint64_t gold = std::min(game.GetAverageGearCost(6.25f), game.GetCurrencyMax(eCurrency::Gold));
    const Ref<ChestInst> chest = New<ChestInst>();
    chest->Add(eReward::Gold, gold);
    chest->Add(eReward::MP, game.GetAverageMasteryCost(0.75f));
    game.AwardChest(*chest, eRewardSource::FrenzyReward);
    // The screen shows the chest that has just been awarded and is returned so that EndFrenzyCR
    // can wait on it.
    const Ref<UIElement> screen = GameCode::UI->ShowRewards(chest, GameCode::TOKEN("frenzy_reward_title"));
    game.Audio->PlayAtMostEvery(0.01f, eAudio::UISpendGold_1);
    game.Ach->Tick(eAchType::CollectGold, gold);
    return screen;
}
