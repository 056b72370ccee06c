#include "Game/GameInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Pets/PetInst_Base.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Colors.h"
#include "Data/Defs/GearDef.h"
#include "Data/Defs/LevelDef.h"
#include "Data/GameData.h"
#include "Data/GameMisc.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/Scenes/Crowd.h"
#include "Game/Scenes/GameTips.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Controls/UIZintButton.h"
#include "Presentation/Controls/UIZintText.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/MoveJuice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Screens/eUIElement.h"
#include "Presentation/Views/UILevelCompleteRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"
#include "UI/Run/UILevelComplete.h"
#include "Util/ZintGameObjectExtensions.h"
#include "Util/ZintRandom.h"

constexpr eActorRenderer ShadowAndBar = eActorRenderer::Shadow | eActorRenderer::HealthBar;

using CheerCombo = std::array<eAnimTag, 3>;
constexpr std::array<CheerCombo, 2> CheerCombos{{
    {eAnimTag::LowSweep, eAnimTag::JumpKick, eAnimTag::Uppercut_2},
    {eAnimTag::LowKick_2, eAnimTag::BackKick, eAnimTag::JumpKick},
}};
constexpr std::array CheerShakes{1.f, 3.f, 2.f};
constexpr std::array CheerStats{eStat::EnemiesKilled, eStat::GoldEarned, eStat::HighestStreak};

// The fighter runs in from the left and slides to his place.
Routine GameInst::PlayerIntroSlideCR()
{
    constexpr float way = 0.666f, slowFollow = 0.015f;
    Camera->SetFollow(0);
    Player->SetMove();
    co_await GameCode::Wait(way);
    Player->PerformDash(0, 0, 0, way);
    while (Player->IsDoingAbility())
        co_await NextFrame();
    Camera->SetFollow(slowFollow);
}

Routine GameInst::PlayFootStepsCR(int count)
{
    constexpr float step = 0.195f;
    for (int i = 0; i < count / 2; ++i) {
        Audio->Play(eAudio::PlayerRunningFootsteps1);
        co_await GameCode::WaitReal(step);
        Audio->Play(eAudio::PlayerRunningFootsteps2);
        co_await GameCode::WaitReal(step);
    }
}

// From one district to the next

Routine GameInst::LevelTransitionCR(eLevel spawnLevel, eLevel mapLevelCurrent, eLevel mapLevelNext, int totalWaves,
    int totalKills, uint64_t totalGold, int highestStreak)
{
    co_await CelebrateCR(totalWaves, totalKills, totalGold, highestStreak);

    const LevelSpawnInfo info = Level->Spawn(spawnLevel, false);
    Player->Reset(info);
    Camera->Reset(info);
    UIHud::SetDirty();
    Cleanup();
    Battle->ResetAbilityCooldowns(false);
    HideIfShown(Player->RefsValue);
    Audio->PlayLevelMusic(spawnLevel);
    if (mapLevelNext > eLevel::None) {
        const Ref<UIMapContent> map = New<UIMapContent>();
        map->CurrentLevel = mapLevelCurrent;
        map->NextLevel = mapLevelNext;
        co_await GameCode::Wait(UI->ShowElement(eUIElement::Map, map));
    }
    co_await HandleInterruptCR();
    co_await EnterStageCR(spawnLevel);
    co_await CheckStageTipsCR();
    co_await GameCode::Wait(1);
}

// The fighter cheers, and runs off when the player wants to go on.
Routine GameInst::CelebrateCR(int totalWaves, int totalKills, uint64_t totalGold, int highestStreak)
{
    Audio->StopMusic();
    Audio->Play(eAudio::Music_StageComplete, 0.5f);
    Audio->Play(eAudio::UIStageClear, 1.2f);
    UI->CollapseElements();
    Player->SetRenderer(ShadowAndBar, false, {.Fade = true});
    Player->PlayAnimation(eAnimTag::Idle_2, {.Speed = 2});
    const Ref<UILevelComplete> screen = Cast<UILevelComplete>(UI->ShowElement(eUIElement::LevelComplete, true));
    GatherCrowd(*this);
    const RoutineHandle cheer = GameCode::Run(CheerCR(screen, totalWaves, totalKills, totalGold, highestStreak));
    if (!screen)
        co_await Ended(cheer);
    while (screen && !screen->IsClosed() && !screen->HasClickedNextStage)
        co_await NextFrame();
    GameCode::Stop(cheer);
    Pet->Poof(false);

    Camera->SetFollow(0);
    Player->PlayAnimation(eAnimTag::Run, {.Speed = 1.5f});
    const float away = Camera->Max.x + Player->BodyBounds().Extents.x * 2;
    const Ref<MoveJuice> run = GameCode::JuiceMoveItWorld(Player->RefsValue->T, GameCode::ToPositionX(away), 1);
    const RoutineHandle steps = GameCode::Run(PlayFootStepsCR(6));
    co_await GameCode::Wait(run, 0.5f);
    if (screen)
        screen->Close();
    co_await GameCode::Wait(run);
    co_await Ended(steps);
}

Routine GameInst::EnterStageCR(eLevel level)
{
    UI->CheckHudButtons();
    Player->SetX(Camera->Min.x - Player->BodyBounds().Extents.x * 2);
    ShowIfHidden(Player->RefsValue);
    SmoothSetColor(Colors::White, 0.5f);
    UI->ShowHud();
    co_await PlayerIntroSlideCR();
    SpawnStageText(level);
    Player->SetIdle(eAnimTag::Idle_2, 1.75f);
    Player->SetRenderer(ShadowAndBar, true, {.Fade = true});
    Pet->Poof(true);
}

Routine GameInst::CheckStageTipsCR()
{
    if (Tips->IsSeen(eTip::GearPerks)) {
        CheckPickupTip();
        co_return;
    }
    const Ref<SavedGear> gear = SaveData->GetGearWithPerk();
    if (gear && SaveData->GetGearCount(gear->Data()->Type) <= 2)
        co_await Tips->CheckCR(eTip::GearPerks, false, gear);
}

// Shows one screen at most, and none to beginners.
Routine GameInst::HandleInterruptCR()
{
    if (SaveData->GetStat(eStat::BossesKilled) < 2)
        co_return;
    SavedBundle& bundle = *SaveData->Bundle;
    if (bundle.IsActive() && !bundle.IsPopped && TryIncrementingBundlesIfDeadOrMaxed(false)) { // it still has a pet to offer
        const Ref<UIElement> offer = UI->ShowElement(eUIElement::Bundle);
        bundle.IsPopped = bool(offer);
        co_await GameCode::Wait(offer);
    } else if (IsPromoActive()) {
        co_await GameCode::Wait(UI->ShowElement(eUIElement::ZintAd));
        co_await GameCode::Wait(UI->GetActiveElement(eUIElement::Rewards));
    } else if (SaveData->RateUs == eRateUsState::NotShown && SaveData->WelcomeBackCount >= Datas->Misc->RateUsWelcomeBack) {
        co_await GameCode::Wait(UI->ShowElement(eUIElement::RateUs));
    }
}

// The cheer: each of three strikes reveals a number of the run

static void RevealStat(const Ref<UILevelComplete>& screen, size_t strike, const std::string& value)
{
    GameInst& game = *GameCode::Game;
    game.Camera->Shake(CheerShakes[strike], 0.2f, eTime::Game);
    if (!screen)
        return;
    const Ref<UIZintText>& name = screen->Refs->StatNames[strike];
    screen->Refs->StatValues[strike]->SetText(value);
    Show(screen->Refs->StatValues[strike]);
    name->SetText(GameCode::GetStatName(CheerStats[strike]) + ":");
    Show(name);
    GameCode::JuicePopIt(name, 0.25f, 0.1f);
    GameCode::JuiceShakeIt(screen->T, {CheerShakes[strike], CheerShakes[strike]}, 0.2f, eTime::Real);
    game.Audio->Play(eAudio::Shoop_1);
}

Routine GameInst::CheerCR(Ref<UILevelComplete> screen, int totalWaves, int totalKills, uint64_t totalGold, int highestStreak)
{
    const std::array values{GameCode::TEXT_K(totalKills), GameCode::TEXT_K(totalGold), GameCode::TEXT(highestStreak)};
    if (screen) {
        HideIfShown(screen->Refs->NextStageButton);
        screen->Refs->StageCompleteText->SetText(GameCode::TOKEN("g_stage_complete"));
        Show(screen->Refs->StageCompleteText);
        GameCode::JuiceFadeItIn(screen->Refs->StageCompleteText);
    }
    co_await GameCode::Wait(0.25f);
    const CheerCombo combo = ZintRandom::RandomValue(CheerCombos);
    for (size_t strike = 0; strike < combo.size(); ++strike) {
        const auto reveal = [screen, strike, value = values[strike]](ZintAnimClip&, const ZintAnimFrame& frame, int) {
            if (frame.IsHitFrame())
                RevealStat(screen, strike, value);
        };
        co_await GameCode::Wait(Player->PlayAnimation(combo[strike], {.Speed = 1.65f, .OnFrameEnter = reveal}));
    }
    Player->PlayAnimation(eAnimTag::Idle);
    co_await GameCode::Wait(0.25f);
    Player->PlayVPose(-1);
    Audio->Play(eAudio::UIRewardAppear);
    SpawnItem(eSpawnable::HitSpark_7, Player->BodyBounds().Center.XY(),
        {.Color = Colors::Blue, .SortOrder = Player->BodySortOrder() - 1});
    co_await GameCode::Wait(1);
    Player->PlayAnimation(eAnimTag::Idle);
    if (!screen)
        co_return;
    Show(screen->Refs->NextStageButton);
    screen->Refs->ContinueText->SetText(GameCode::TOKEN("gameover_tap_continue", 11));
    Show(screen->Refs->ContinueText);
    GameCode::JuiceFadeItRetro(screen->Refs->ContinueText, 0.5f, 1, 0.5f);
}
