#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/GearDef.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/World/GameAudio.h"
#include "Game/GameInst.h"
#include "Game/Scenes/GameTips.h"
#include "Game/Economy/eRewardSource.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Views/UIGearRefs.h"
#include "Presentation/Views/UIHudAbilityRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIPlayerBagRefs.h"
#include "Presentation/Screens/eUIElement.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"
#include "UI/Player/UIPlayerBag1.h"

// Lessons that the player does once by himself: a hand points, and nothing else can be tapped.

Ref<UIPlayerBag1> GameTips::Bag()
{
    return Cast<UIPlayerBag1>(GameCode::UI->AllElements[size_t(eUIElement::PlayerBag1)]);
}

Routine GameTips::PointAtCR(Ref<UIZintButton> button, std::function<void()> action)
{
    const auto& rect = static_cast<const RectTransform&>(button->GetTransform());
    GameCode::UI->SetPointer(RectInfo(rect).MidCenter, action);
    co_await GameCode::UI->WaitForPointer();
}

Routine GameTips::OpenBagCR()
{
    const Ref<UIZintButton> button = GameCode::UI->Hud->Refs->PlayerBag1Button;
    button->Owner().SetActive(true);
    button->Interactable = true;
    co_await NextFrame(); // until it has its place
    co_await PointAtCR(button, [] { GameCode::UI->ShowElement(eUIElement::PlayerBag1); });
    GameCode::Game->Audio->Play(eAudio::UIPositive);
    while (!Bag()->IsOpened())
        co_await NextFrame();
}

// The worn piece stands first in its tab. Whoever lacks the gold gets it.
Routine GameTips::UpgradeCR(eGearType type)
{
    GameInst& game = *GameCode::Game;
    const Ref<UIPlayerBag1> bag = Bag();
    bag->SelectTab(type);
    const uint64_t price = game.SaveData->GetGears()[size_t(type)]->GetUpgradePrice();
    if (!game.HasCurrency(eCurrency::Gold, price))
        game.IncreaseCurrency(eCurrency::Gold, price, eRewardSource::None, true, false);
    const Ref<UIZintScrollviewPooled> list = Cast<UIPlayerBagRefs>(bag->RefsValue)->Scrollview;
    list->ResetPosition();
    bag->RefreshGearPrices();
    bag->SetInteractable(true);
    co_await NextFrame();
    const Ref<UIGearRefs> worn = Cast<UIGearRefs>(list->Items.front());
    co_await PointAtCR(worn->UpgradeButton, [bag, worn] { bag->ClickedGearUpgrade(worn); });
    bag->SetInteractable(false);
}

Routine GameTips::GearUpgradesCR()
{
    const Ref<GameInst> game = GameCode::Game;
    co_await GameCode::UI->WaitUntilHudIsActive();
    game->Player->SetIdle(eAnimTag::Idle_1, -1);
    co_await SayCR({"tut_playerbag_0", "tut_playerbag_1"}, eCharacter::Sensei, 1);
    co_await OpenBagCR();
    co_await UpgradeCR(eGearType::Pants);
    co_await SayCR({"tut_playerbag_2", "tut_playerbag_3"});
    Bag()->Close();
    while (!Bag()->IsClosed())
        co_await NextFrame();
    game->Metrics->SubmitFtue(eMetricFtueStep::P1_Upgrade);
}

Routine GameTips::GearUpgradesReminderCR()
{
    const Ref<GameInst> game = GameCode::Game;
    co_await GameCode::UI->WaitUntilHudIsActive();
    game->Player->SetIdle(eAnimTag::Idle_1, -1);
    co_await SayCR({"tut_upgrade_0"});
    co_await OpenBagCR();
    co_await UpgradeCR(eGearType::Shirt);
    co_await SayCR({"tut_upgrade_1", "tut_upgrade_2"});
    co_await GameCode::WaitReal(1.666f);
    Bag()->SetInteractable(true);
    while (!Bag()->IsClosed()) // the player may shop on
        co_await NextFrame();
    game->Player->SetIdle(eAnimTag::Idle_1, -1);
}

// It has gone into its slot by itself; what is left is to try it.
Routine GameTips::AbilitiesCR(Ref<AbilityDef> ability)
{
    if (!ability)
        co_return;
    GameUI& ui = *GameCode::UI;
    co_await ui.WaitUntilHudIsActive();
    co_await SayCR({"tut_ability_1", "tut_ability_3"}, eCharacter::Sensei, 1);
    co_await ui.WaitUntilHudIsActive();
    const Ref<UIHudAbilityRefs> slot = ui.Hud->GetAbilitySlot(ability->Tier);
    slot->Owner().SetActive(true);
    ui.Hud->SetAbilityHighlight(slot.Get(), true);
    co_await PointAtCR(slot->UseButton, [slot] { GameCode::Game->UseAbilitySlot(*slot, false); });
    GameCode::Game->Metrics->SubmitFtue(eMetricFtueStep::P1_Ability);
}

Routine GameTips::GearPerksCR(Ref<SavedGear> gear)
{
    if (!gear)
        co_return;
    const Ref<UIPlayerBag1> bag = Bag();
    co_await GameCode::UI->WaitUntilHudIsActive();
    co_await SayCR({"tut_gearperk_1"}, eCharacter::Sensei, 1);
    co_await OpenBagCR();
    bag->SelectTab(gear->Data()->Type);
    co_await NextFrame();
    const Ref<UIGearRefs> view = bag->GetGearUI(gear->InstanceId());
    if (!view)
        co_return;
    co_await PointAtCR(view->PerkInfoButton, [bag, view] { bag->ClickedGearInfo(view); });
    bag->SetInteractable(false);
    co_await GameCode::WaitReal(1);
    bag->SetGearExpand(view, false);
    co_await SayCR({"tut_gearperk_2"});
    bag->SetInteractable(true);
    if (!gear->IsEquipped)
        co_await PointAtCR(view->EquipButton, [bag, view] { bag->ClickedGearEquip(view); });
    bag->SetInteractable(false);
    co_await GameCode::WaitReal(1);
    co_await SayCR({"tut_gearperk_3"});
    bag->Close();
    while (!bag->IsClosed())
        co_await NextFrame();
    GameCode::Game->Metrics->SubmitFtue(eMetricFtueStep::P1_GearPerk);
}
