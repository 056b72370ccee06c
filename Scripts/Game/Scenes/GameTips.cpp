#include "Game/Scenes/GameTips.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/TipDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Screens/UIElement.h"
#include "Presentation/Screens/UIShowRequest.h"
#include "Presentation/Screens/eUIElement.h"
#include "Save/Records/SavedData.h"
#include "Util/ZintRandom.h"

constexpr float PanFollow = 0.1f;
constexpr float PanDistance = 4;

void GameTips::Initialize()
{
    for (int i = 0; i < int(eTip::Count); ++i) {
        DataList.push_back(New<TipDef>());
        DataList.back()->Type = eTip(i);
    }
}

Ref<TipDef> GameTips::GetDef(eTip tip) const
{
    return size_t(tip) < DataList.size() ? DataList[size_t(tip)] : nullptr;
}

void GameTips::Check(eTip tipType, bool force, Ref<Object> context)
{
    GameCode::Run(CheckCR(tipType, force, context));
}

bool GameTips::IsSeen(eTip tip) const
{
    const List<eTipState>& tips = GameCode::Game->SaveData->Tips;
    return size_t(tip) < tips.size() && tips[size_t(tip)] == eTipState::Seen;
}

static void SetState(eTip tip, eTipState state)
{
    List<eTipState>& tips = GameCode::Game->SaveData->Tips;
    if (size_t(tip) < tips.size())
        tips[size_t(tip)] = state;
}

void GameTips::SetSeen(eTip tip)
{
    SetState(tip, eTipState::Seen);
}

void GameTips::SetNotSeen(eTip tip)
{
    SetState(tip, eTipState::NotSeen);
}

// Lessons that were left half-way

// Returns the first ability that the fighter got with a level: the lesson is about that one.
static Ref<AbilityDef> GetFirstAbility()
{
    const GameInst& game = *GameCode::Game;
    for (int level = 2; level <= game.SaveData->GetProgressXP().PlayerLevel; ++level)
        if (const Ref<AbilityDef> ability = game.Datas->Abilities->GetAtPlayerLevel(level))
            return ability;
    return nullptr;
}

static Ref<Object> FindContext(eTip tip)
{
    return tip == eTip::Abilities ? Ref<Object>(GetFirstAbility())
        : tip == eTip::GearPerks  ? Ref<Object>(GameCode::Game->SaveData->GetGearWithPerk())
                                  : nullptr;
}

// Returns whether MakeUp must start the lesson. During the tutorial, that is any lesson whose moment has come. Later, it is a
// lesson that was begun and does not come back with a scene.
bool GameTips::IsOwed(eTip tip) const
{
    const GameInst& game = *GameCode::Game;
    if (IsSeen(tip))
        return false;
    if (game.IsTutorial()) {
        const int cleared = game.Battle->WavesCleared();
        return (tip == eTip::GearUpgrades && cleared >= GearLessonWaves) || (tip == eTip::BossBegin && cleared >= BossLessonWaves)
            || (tip == eTip::Abilities && GetFirstAbility());
    }
    if (tip == eTip::Mastery_2 && game.SaveData->MasteryCount > 0)
        return true; // the player quit at the rewards of his first mastery, before this lesson
    constexpr std::array withTheirScene{eTip::DrZBigBoss, eTip::DrZFrenzy, eTip::Scrolls, eTip::Costumes};
    return game.SaveData->Tips[size_t(tip)] == eTipState::Begun && std::ranges::find(withTheirScene, tip) == withTheirScene.end();
}

void GameTips::MakeUp()
{
    GameCode::Run(MakeUpCR());
}

static Routine UntilScreensRestCR()
{
    while (GameCode::UI->IsTransitionInProgress())
        co_await NextFrame();
}

// Starts one lesson, whose end calls MakeUp for the next. Offers and the like wait for the lesson, but the ability that it is
// about is shown first.
Routine GameTips::MakeUpCR()
{
    GameInst& game = *GameCode::Game;
    const GameUI& ui = *game.UI;
    const auto isForAbility = [](const Ref<UIShowRequest>& request) { return request->ElementType == eUIElement::AbilityUnlock; };
    while (game.IsCutscene() || !ui.IsHudActive() || std::ranges::any_of(ui.ShowRequests, isForAbility))
        co_await NextFrame();
    int tip = 0;
    while (tip < int(eTip::Count) && !IsOwed(eTip(tip)))
        ++tip;
    if (tip == int(eTip::Count) || game.IsInsideEvent())
        co_return;
    const auto begin = [this, tip = eTip(tip)](bool) { Check(tip, false, FindContext(tip)); };
    game.RunCutscene(UntilScreensRestCR(), begin); // the cutscene keeps other screens away until the lesson begins
}

void GameTips::Clear()
{
    std::ranges::fill(GameCode::Game->SaveData->Tips, eTipState::NotSeen);
    GameCode::Game->SaveGame(false);
}

Routine GameTips::CheckCR(eTip tipType, bool force, Ref<Object> context)
{
    GameInst& game = *GameCode::Game;
    const Ref<TipDef> tip = GetDef(tipType);
    if (!tip || IsActive() || (game.IsInsideEvent() && !force))
        co_return;
    const bool wasNotSeen = !IsSeen(tipType);
    if (!wasNotSeen && !force && tip->Flags != eTipFlags::Repeatable)
        co_return;
    ActiveTipType = tipType;
    const bool isAgain = game.SaveData->Tips[size_t(tipType)] == eTipState::Begun;
    if (wasNotSeen) {
        game.Metrics->SubmitTipEvent(tipType, true);
        SetState(tipType, eTipState::Begun);
        game.SaveGame(false); // a player who quits during the lesson gets it again
    }
    co_await game.CutsceneCR(PlayCR(tipType, context, isAgain), [=, this](bool) { End(tipType, wasNotSeen); });
}

// The lesson may have stopped anywhere. If it leaves a screen open, the player can use that screen.
void GameTips::End(eTip tip, bool wasNotSeen)
{
    GameInst& game = *GameCode::Game;
    ActiveTipType.reset();
    game.UI->SetPointer({});
    if (const Ref<UIElement> top = game.UI->GetActiveElement(); top && top->IsOpened())
        top->SetInteractable(true);
    SetSeen(tip);
    game.SaveGame(false);
    if (wasNotSeen)
        game.Metrics->SubmitTipEvent(tip, false);
    MakeUp();
}

static Routine NothingCR()
{
    co_return;
}

Routine GameTips::PlayCR(eTip tip, Ref<Object> context, bool isAgain)
{
    switch (tip) {
    case eTip::GearUpgrades:
        return GearUpgradesCR();
    case eTip::GearUpgradesReminder:
        return GearUpgradesReminderCR();
    case eTip::GearPerks:
        return GearPerksCR(Cast<SavedGear>(context));
    case eTip::Abilities:
        return AbilitiesCR(Cast<AbilityDef>(context));
    case eTip::Scrolls:
        return ScrollsCR(isAgain);
    case eTip::Pickups:
        return PickupsCR();
    case eTip::SpecialAttacks:
        return SayCR({"tut_specialatk_1", "tut_specialatk_2"});
    case eTip::BossBegin:
        return SayCR({"tut_bossbegin_1"});
    case eTip::DrZIntro:
        return MeetVillainCR();
    case eTip::DrZBigBoss:
        return VisitBeforeBossCR();
    case eTip::DrZFrenzy:
        return SayCR(
            {"dialog_drz_frenzy_1", "dialog_drz_frenzy_2", "dialog_drz_frenzy_3", "dialog_drz_frenzy_4"}, eCharacter::DrZ, 1);
    case eTip::Costumes:
        return SayCR({"tut_costume_1", "tut_costume_2"});
    case eTip::Mastery_1:
        return FirstMasteryCR(Cast<TipText>(context));
    case eTip::Mastery_2:
        return MasteryUpgradeCR(isAgain);
    case eTip::WaveRewards:
        return WaveRewardsCR();
    case eTip::SidekickPromo: // has no lesson, and is only marked as seen
    case eTip::Count:
        break;
    }
    return NothingCR();
}

Routine GameTips::SayCR(List<std::string> tokens, eCharacter speaker, float tapDelay)
{
    co_await GameCode::Wait(GameCode::UI->ShowDialog(GameCode::TOKENS(tokens), tapDelay, speaker));
}

void GameTips::LockHudWhileActive()
{
    GameCode::UI->LockHud([self = Ref<GameTips>(this)] { return self->IsActive(); });
}

// Moves the camera back to the fighter, whom it may have left behind.
Routine GameTips::PanCameraToPlayerCR()
{
    GameInst& game = *GameCode::Game;
    const float follow = game.Camera->FollowPercent;
    game.ResetClampPoint();
    game.Camera->SetFollow(PanFollow);
    while (std::abs(game.Camera->Position().x - game.Player->Position().x) > PanDistance)
        co_await NextFrame();
    game.Camera->SetFollow(follow);
}

static UIAction Blow(eAnimTag move, eCameraShake shake, eAudio voice, eAudio praise)
{
    return [=] {
        GameInst& game = *GameCode::Game;
        game.Player->PlayAnimation(move, {.ResetPosition = true});
        game.Camera->Shake(shake);
        game.Audio->Play(voice);
        game.Audio->Play(praise);
    };
}

Routine GameTips::ComboTutCR()
{
    const auto kick = [](eAudio voice) {
        const eAnimTag move = ZintRandom::RollChance(0.5f) ? eAnimTag::LowKick_1 : eAnimTag::LowKick_2;
        return Blow(move, eCameraShake::Slight, voice, eAudio::UIPositive);
    };
    const Ref<UIIntroContent> content = New<UIIntroContent>();
    content->Mode = eUIIntroMode::TapRegions;
    content->WantedTapRegions = {2, 2, 1};
    content->TapMetActions = {kick(eAudio::PlayerVoiceAttack_3), kick(eAudio::PlayerVoiceAttack_2),
        Blow(eAnimTag::Uppercut_2, eCameraShake::Powerful, eAudio::PlayerVoiceAttack_1, eAudio::UICollect2)};
    co_await GameCode::Wait(GameCode::UI->ShowElement(eUIElement::IntroScreen, content));
    co_await GameCode::WaitReal(0.3f);
    GameCode::Game->Player->PlayAnimation(eAnimTag::Idle_1);
}
