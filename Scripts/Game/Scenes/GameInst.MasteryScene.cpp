#include "Game/GameInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Pets/PetInst_Base.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/CurvesAsset.h"
#include "Data/Defs/GameMasteryData.h"
#include "Data/GameData.h"
#include "Data/GameMisc.h"
#include "Data/GameParams.h"
#include "Data/Texts/Texts.h"
#include "Data/eRewardSource.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/Economy/ChestInst.h"
#include "Game/Economy/GameAch.h"
#include "Game/Economy/GameQuests.h"
#include "Game/Scenes/GameTips.h"
#include "Game/Views/ActorRefs.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Online/Server/GameSessionStats.h"
#include "Online/Services/GameAds.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Animation/ZintAnimScript.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/ShakeJuice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/eUIElement.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIMasteryScreen.h"
#include "Util/ZintMath.h"
#include "Util/ZintRandom.h"

using GameCode::Wait, GameCode::WaitReal;

constexpr Color DojoTint{0.4f, 0.4f, 0.4f, 1};
constexpr Color FightTint{0.5686275f, 0.59607846f, 0.7764706f, 1};
constexpr Color FightLight{0, 0.2509804f, 1, 1};
constexpr int FightLightmap = 14;
constexpr float FightTimeScale = 1.25f;
constexpr Vec2 FightKOForce{180, 210};
constexpr float SenseiDistance = 2.666f; // widths of the fighter
constexpr float AnswerDelay = 0.075f;    // from the sensei's blow to the fighter's
constexpr float CountEndsEarlier = 2.5f; // the count of waves ends this many seconds before the fight

namespace {

// The fighter spars with the sensei, races through the waves once more, is paid, and begins again further back.
class MasteryScene {
public:
    explicit MasteryScene(int wavesCleared)
        : wavesCleared(wavesCleared)
        , keptWaves(ZintMath::Round(ZintRandom::RandomValue(game.Datas->Mastery->WaveRespawnRange) * float(wavesCleared)))
    {
    }

    Routine PlayCR();
    void Close(); // also takes the steps that a broken scene has left undone

private:
    // The steps that change the player's progress. Each must be taken once, in this order, or the mastery is half done.
    enum class eStep { Count, MoveBack, Pay, BeginAgain, Done };
    void SettleUpTo(eStep last);
    void Count();
    void MoveBack();
    void Pay();
    void BeginAgain();

    void EnterDojo();
    Routine SparCR();
    Routine FightCR();
    void EndFight();
    Routine RevealCR();
    void RestoreRules();
    Routine ArriveCR();

    GameInst& game = *GameCode::Game;
    const int wavesCleared;
    const int keptWaves;
    eStep nextStep = eStep::Count;
    uint64_t points = 0;
    int chests = 0;
    int scrolls = 0;
    Ref<ChestInst> rewards = New<ChestInst>();
    Ref<UIMasteryScreen> screen;
    Ref<ActorRefs> sensei;
};

Routine MasteryScene::PlayCR()
{
    screen = Cast<UIMasteryScreen>(game.UI->ShowElement(eUIElement::MasteryScreen, true));
    SettleUpTo(eStep::Count);
    game.Audio->StopMusic();
    game.Audio->Play(eAudio::UIGong);
    co_await game.FlashWhiteCR();
    EnterDojo();
    co_await Wait(0.1f);
    co_await SparCR();
    co_await FightCR();
    EndFight();
    SettleUpTo(eStep::Pay);
    game.BeforeQuit = [this] { Close(); };
    co_await WaitReal(1.5f);
    co_await RevealCR();
    co_await game.FlashWhiteCR();
    SettleUpTo(eStep::BeginAgain);
    RestoreRules();
    game.UI->ShowHud();
    game.Ads->TickInterstitial(eInterstitial::AfterMastery);
    co_await GameCode::WaitForInterruptEnd();
    co_await ArriveCR();
}

void MasteryScene::Close()
{
    game.BeforeQuit = nullptr;
    game.IsSaveHeld = false;
    if (nextStep != eStep::Done) {
        game.IsMastery = false;
        game.Player->KillActiveAbility();
        game.SenseiPoofOut(sensei);
        RestoreRules();
        SettleUpTo(eStep::BeginAgain);
    }
    game.SaveGame(false);
}

// The player's progress

void MasteryScene::SettleUpTo(eStep last)
{
    constexpr std::array steps{&MasteryScene::Count, &MasteryScene::MoveBack, &MasteryScene::Pay, &MasteryScene::BeginAgain};
    while (nextStep <= last)
        (this->*steps[size_t(std::exchange(nextStep, eStep(int(nextStep) + 1)))])();
}

void MasteryScene::Count()
{
    ++game.SaveData->MasteryCount;
    ++game.SessionStats->MasteryTimes;
    game.GetMasteryRewards(wavesCleared, points, chests, scrolls);
    game.Metrics->Submit(eMetricType::MasteryInstance);
    game.Ach->Tick(eAchType::Master, 1);
    game.Quests->Tick(eQuest::Master, 1, {});
    game.SetCurrency(eCurrency::Gold, 0);
    game.SaveData->MasteryEpicGears = 0;
}

void MasteryScene::MoveBack()
{
    int waveIndex = 0;
    const eLevel destination = game.GetMasteryLevel(keptWaves, waveIndex);
    game.SetLevel(destination, eLevel::None, waveIndex);
    game.Battle->SetWavesCleared(keptWaves);
    List<Ref<SavedGear>>& gears = game.SaveData->GetGears();
    for (size_t inBag = size_t(eGearType::Count); inBag < gears.size(); ++inBag)
        gears[inBag]->Retire();
    gears.resize(size_t(eGearType::Count));
}

void MasteryScene::Pay()
{
    game.IncreaseCurrency(eCurrency::MP, points, eRewardSource::Mastery, {.UpdateUI = false});
    if (points > 0)
        rewards->Add(eReward::MP, points);
    for (int i = 0; i < scrolls; ++i) {
        const int scroll = ZintRandom::GetWeightedChoice(game.Datas->Mastery->ScrollRewardWeights);
        game.SaveData->AddScroll(eScroll(scroll), 1);
        rewards->Add(eReward::Scrolls, uint64_t(scroll));
    }
    for (int i = 0; i < chests; ++i) {
        ChestInst& chest = *game.GetPopulatedChest(eChestType::Mastery);
        game.AwardChest(chest, eRewardSource::MasteryChest);
        rewards->Add(eReward::Chests, 1);
        for (size_t entry = 0; entry < chest.RewardTypes.size(); ++entry)
            rewards->Add(chest.RewardTypes[entry], chest.RewardValues[entry]);
        Objects::Retire(chest);
    }
}

void MasteryScene::BeginAgain()
{
    constexpr std::array slots{eGearType::Head, eGearType::Shirt, eGearType::Pants};
    const List<int> bonusRarities{6, 1, 0};
    game.Battle->KillAllEnemies(false);
    game.EnterLevel(game.CurrentLevel());
    game.Pet->Poof(true);
    for (const eGearType slot : slots) {
        const Ref<SavedGear> gear = game.GetMasteryGear(wavesCleared, slot);
        gear->IsEquipped = true;
        std::exchange(game.SaveData->GetGears()[size_t(slot)], gear)->Retire();
    }
    game.Player->ApplyGearVisuals();
    game.Player->RebuildAttribsCache();
    game.Player->ResetHealth();
    for (const eGearType slot : slots)
        game.SaveData->AddGear(game.GetRewardedGear(bonusRarities, slot), eRewardSource::Mastery);
}

// What the player sees of the mastery

void MasteryScene::EnterDojo()
{
    game.KillActivePickupsAndAbs();
    game.Battle->ResetAbilityCooldowns(false);
    game.KillDummies();
    game.Battle->KillAllEnemies(false);
    game.Pet->Poof(false);
    game.EnterLevel(eLevel::Mastery);
    game.Player->SetFacing(eFacing::Right);
    game.Player->SetRenderer(eActorRenderer::HealthBar, false);
    game.SetGlobalColor(DojoTint);
}

void Answer(eAnimTag move, eAudio swing, eAudio voice)
{
    GameCode::RunDelayed(AnswerDelay, [=] {
        GameInst& game = *GameCode::Game;
        game.Audio->Play(swing);
        game.Audio->Play(voice);
        game.Player->PlayAnimation(move);
    });
}

Routine MasteryScene::SparCR()
{
    PlayerInst& player = *game.Player;
    const Vec2 place = player.Position() - Vec2{player.BodyBounds().Extents.x * 2 * SenseiDistance, 0};
    sensei = game.SpawnSensei(place, player.BodySortOrder(), player.Facing(), player.T().Owner().Layer, true);
    co_await Wait(0.15f);
    player.PlayAnimation(eAnimTag::Idle_3);
    game.Audio->Play(eAudio::Sensei_2);
    co_await Wait(0.75f);

    const auto strike = [this](eAudio cry) {
        sensei->BodyAnimScript->ClipTag = eAnimTag::Attack_2;
        sensei->BodyAnimScript->PlayClip();
        game.Audio->Play(cry);
    };
    for (int exchange = 0; exchange < 3; ++exchange) {
        strike(eAudio::Sensei_3);
        if (exchange == 0) {
            Answer(eAnimTag::LowSweep, eAudio::PlayerPunch_2, eAudio::PlayerVoiceYell);
        } else if (exchange == 1) {
            Answer(eAnimTag::BackKick, eAudio::PlayerSwingMiss, eAudio::PlayerVoiceAttack_1);
        } else {
            player.BodyAnim.ResetFlip();
            game.Audio->Play(eAudio::PlayerSwingMiss);
            game.Audio->Play(eAudio::PlayerVoiceYell, 1, 1.1f);
            player.PlayAnimation(eAnimTag::JumpKick, {.Speed = 1.25f});
        }
        co_await Wait(0.1f);
        game.Camera->Shake(eCameraShake::Standard);
        co_await Wait(exchange < 2 ? 0.4f : 0.45f);
    }
    strike(eAudio::Sensei_1);
    co_await Wait(0.1f);
    game.Camera->Shake(eCameraShake::Powerful);
    GameCode::RunDelayed(0.75f, [sensei = sensei] { GameCode::Game->SenseiPoofOut(sensei); });
    co_await Wait(0.1f);
}

Routine MasteryScene::FightCR()
{
    game.GameTimeScale = FightTimeScale;
    game.KOForceDefault = FightKOForce;
    game.Player->UseAbilityByType(eAbility::Mastery);
    game.IsMastery = true;
    game.SetLevel(eLevel::Mastery, game.CurrentLevel(), 0);
    game.SmoothSetColor(FightTint, 1);
    while (game.Player->IsDoingAbility())
        co_await NextFrame();
    game.Camera->BeginLightmap(FightLightmap, 0.825f, 0.25f, FightLight);
    if (screen && screen->IsLoaded())
        screen->BeginWaveCounting(GameParams::MasteryDuration - CountEndsEarlier, 0.1f, keptWaves + 1);
    game.PopCutscene();
    game.Audio->Play(eAudio::Music_5);
    while (game.Player->IsAbilityActive(eAbility::Mastery))
        co_await NextFrame();
}

void MasteryScene::EndFight()
{
    const Ref<GameCamera> camera = game.Camera;
    GameCode::JuiceByForce([camera] { return camera->Shake(Vec2{10, 10}, 0.2f, eTime::Real); });
    game.Battle->KillAllEnemies(true);
    game.IsMastery = false;
    game.PushCutscene();
    const auto setAlpha = [camera](float alpha) { camera->SetTransitionAlpha(alpha); };
    GameCode::Run(GameCode::LerpIt(setAlpha, camera->TransitionAlpha, 2, 0.25f, eTime::Game, game.Curves->transIn));
}

Routine MasteryScene::RevealCR()
{
    if (!rewards->RewardTypes.empty())
        co_await Wait(game.UI->ShowRewards(rewards, GameCode::TOKEN("mastery_rewards"), {.IsMastery = true}));
    game.OfferAd(eAdLocations::AfterMastery);
    co_await Wait(game.UI->GetActiveElement(eUIElement::AdOffer));
    co_await Wait(game.UI->GetActiveElement(eUIElement::Rewards)); // the reward for watching the advertisement
}

void MasteryScene::RestoreRules()
{
    game.SmoothSetColor(Color::White(), 0);
    game.GameTimeScale = 1;
    game.KOForceDefault = GameParams::KOForceInitial;
    game.Camera->EndTransition(0);
    game.Player->SetRenderer(eActorRenderer::HealthBar, true);
}

Routine MasteryScene::ArriveCR()
{
    game.Player->SetFacing(eFacing::Right);
    game.Player->PlayAnimation(eAnimTag::Idle_2, {.Speed = 1.85f});
    co_await WaitReal(0.6f);
    game.SpawnStageText(game.CurrentLevel());
    co_await WaitReal(0.6f);
    game.Player->PlayAnimation(eAnimTag::Idle_1);
    game.IsSaveHeld = false; // all rewards are paid: a player who quits during the lesson keeps them
    co_await game.Tips->CheckCR(eTip::Mastery_2);
}

}

// Does nothing while another mastery runs, or a scene, which needs its street and its HUD to the end.
void GameInst::DoMastery()
{
    if (!IsCutscene() && !IsSaveHeld)
        GameCode::Run(DoMasteryCR(GetMasteryWavesCleared()));
}

// A mastery that is saved half done would cost the player his run. So nothing is saved during one: a player who quits before he
// is paid finds the game as it was before.
Routine GameInst::DoMasteryCR(int wavesCleared)
{
    SaveGame(false);
    IsSaveHeld = true;
    const auto scene = std::make_shared<MasteryScene>(wavesCleared);
    co_await CutsceneCR(scene->PlayCR(), [scene](bool) { scene->Close(); });
}
