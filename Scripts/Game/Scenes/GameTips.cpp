#include "Game/Scenes/GameTips.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/World/GameCamera.h"
#include "Game/GameInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/UIElement.h"
#include "Save/Records/SavedData.h"

constexpr float PanFollow = 0.1f;
constexpr float PanDistance = 4;

void GameTips::Check(eTip tipType, bool force, Ref<Object> context)
{
    GameCode::Run(CheckCR(tipType, force, context));
}

bool GameTips::IsSeen(eTip tip) const
{
    const List<eTipState>& tips = GameCode::Game->SaveData->Tips;
    return size_t(tip) < tips.size() && tips[size_t(tip)] == eTipState::Seen;
}

void GameTips::SetSeen(eTip tip)
{
    List<eTipState>& tips = GameCode::Game->SaveData->Tips;
    if (size_t(tip) < tips.size())
        tips[size_t(tip)] = eTipState::Seen;
}

// The others teach screens that are still to come. They stay unseen until then.
bool GameTips::HasScript(eTip tip)
{
    switch (tip) {
    case eTip::GearUpgrades:
    case eTip::GearUpgradesReminder:
    case eTip::GearPerks:
    case eTip::Abilities:
    case eTip::SpecialAttacks:
    case eTip::BossBegin:
    case eTip::DrZIntro:
    case eTip::DrZBigBoss:
    case eTip::DrZFrenzy:
        return true;
    default:
        return false;
    }
}

Routine GameTips::CheckCR(eTip tipType, bool force, Ref<Object> context)
{
    GameInst& game = *GameCode::Game;
    if (!HasScript(tipType) || IsActive() || (!force && (game.IsInsideEvent() || IsSeen(tipType))))
        co_return;
    ActiveTipType = tipType;
    co_await game.CutsceneCR(PlayCR(tipType, context), [this, tipType](bool) {
        ActiveTipType.reset();
        GameCode::UI->SetPointer({});
        if (const Ref<UIElement> top = GameCode::UI->GetActiveElement(); top && top->IsOpened())
            top->SetInteractable(true);
        SetSeen(tipType);
        GameCode::Game->SaveGame(false);
    });
}

Routine GameTips::PlayCR(eTip tip, Ref<Object> context)
{
    switch (tip) {
    case eTip::GearUpgrades:
        co_await GearUpgradesCR();
        break;
    case eTip::GearUpgradesReminder:
        co_await GearUpgradesReminderCR();
        break;
    case eTip::GearPerks:
        co_await GearPerksCR(Cast<SavedGear>(context));
        break;
    case eTip::Abilities:
        co_await AbilitiesCR(Cast<AbilityDef>(context));
        break;
    case eTip::SpecialAttacks:
        co_await SayCR({"tut_specialatk_1", "tut_specialatk_2"});
        break;
    case eTip::BossBegin:
        co_await SayCR({"tut_bossbegin_1"});
        break;
    case eTip::DrZIntro:
        co_await MeetVillainCR();
        break;
    case eTip::DrZBigBoss:
        co_await VisitBeforeBossCR();
        break;
    case eTip::DrZFrenzy:
        co_await SayCR(
            {"dialog_drz_frenzy_1", "dialog_drz_frenzy_2", "dialog_drz_frenzy_3", "dialog_drz_frenzy_4"}, eCharacter::DrZ, 1);
        break;
    default:
        break;
    }
}

Routine GameTips::SayCR(List<std::string> tokens, eCharacter speaker, float tapDelay)
{
    co_await GameCode::Wait(GameCode::UI->ShowDialog(GameCode::TOKENS(tokens), tapDelay, speaker));
}

void GameTips::LockHudWhileActive()
{
    GameCode::UI->LockHud([self = Ref<GameTips>(this)] { return self->IsActive(); });
}

// Back to the fighter, whom it may have left behind.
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
