#include "Game/Scenes/GameTips.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/GameMasteryData.h"
#include "Data/Defs/GearDef.h"
#include "Data/Defs/ScrollDef.h"
#include "Data/GameData.h"
#include "Data/GameParams.h"
#include "Data/Texts/Texts.h"
#include "Data/eRewardSource.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/eUIElement.h"
#include "Presentation/Views/UIAbilityRowRefs.h"
#include "Presentation/Views/UIAbilitySlotRefs.h"
#include "Presentation/Views/UIGearRefs.h"
#include "Presentation/Views/UIHudAbilityRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIMasteryPurchaseRefs.h"
#include "Presentation/Views/UIPlayerBagRefs.h"
#include "Presentation/Views/UIScrollRefs.h"
#include "Presentation/Views/UIShopRefs.h"
#include "Presentation/Views/UIWRItemRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/Shown.h"
#include "UI/Player/UIPlayerBag1.h"
#include "UI/Player/UIPlayerBag2.h"
#include "UI/Player/UIPlayerMenu.h"
#include "UI/Run/UIHud.h"
#include "UI/Shop/UIShop.h"

// Lessons in which the player does something once himself: a hand points at a button, and nothing else can be tapped.

template <class T> static Ref<T> ScreenOf(eUIElement type)
{
    return Cast<T>(GameCode::UI->AllElements[size_t(type)]);
}

static Routine PointAtCR(Ref<Component> target, std::function<void()> action)
{
    GameCode::UI->PointAt(target, action);
    co_await GameCode::UI->WaitForPointer();
}

// Makes the player open a screen by its button on the HUD, which he may not have had yet. Afterwards the screen is still opening,
// or closed if it cannot be opened.
static Routine LeadToCR(Ref<UIZintButton> UIHudRefs::*which, eUIElement screen)
{
    const Ref<UIZintButton> button = (*GameCode::UI->Hud->Refs).*which;
    SetShown(button, true);
    button->Interactable = true;
    do
        co_await NextFrame(); // until the button has its place
    while (GameCode::UI->Hud->IsInTransition());
    co_await PointAtCR(button, [screen] { GameCode::UI->ShowElement(screen); });
}

static Routine UntilAtRestCR(Ref<UIElement> screen)
{
    while (screen->IsInTransition())
        co_await NextFrame();
}

static Routine UntilClosedCR(Ref<UIElement> screen)
{
    while (!screen->IsClosed())
        co_await NextFrame();
}

static Routine CloseCR(Ref<UIElement> screen)
{
    screen->Close();
    co_await UntilClosedCR(screen);
}

// Adds the whole price if the player cannot pay it. Returns whether it did.
static bool TopUp(eCurrency currency, uint64_t price)
{
    GameInst& game = *GameCode::Game;
    if (game.HasCurrency(currency, price))
        return false;
    game.IncreaseCurrency(currency, price, eRewardSource::None);
    return true;
}

// Gear

// Returns the row of the gear that the fighter wears, with an upgrade that the player can pay. Returns null if the bag is not
// open.
static Ref<UIGearRefs> PrepareUpgrade(UIPlayerBag1& bag, eGearType type)
{
    if (!bag.IsOpened())
        return nullptr;
    const Ref<SavedGear> worn = GameCode::Game->SaveData->GetGears()[size_t(type)];
    TopUp(eCurrency::Gold, worn->GetUpgradePrice());
    bag.SelectTab(type);
    bag.Refs()->Scrollview->ResetPosition();
    bag.RefreshGearPrices();
    bag.SetInteractable(true);
    return bag.GetGearUI(worn->InstanceId());
}

// The lesson counts as seen from here on. It may have paid for the upgrade, and must not pay again if the player quits now.
static Routine UpgradeOnceCR(Ref<UIPlayerBag1> bag, Ref<UIGearRefs> view, eTip lesson)
{
    co_await PointAtCR(view->UpgradeButton, [=] {
        bag->ClickedGearUpgrade(view);
        GameCode::Game->Tips->SetSeen(lesson);
    });
}

static Routine OpenBagCR(eGearType tab)
{
    const Ref<UIPlayerBag1> bag = ScreenOf<UIPlayerBag1>(eUIElement::PlayerBag1);
    co_await LeadToCR(&UIHudRefs::PlayerBag1Button, eUIElement::PlayerBag1);
    if (bag->IsClosed())
        co_return;
    GameCode::Game->Audio->Play(eAudio::UIPositive);
    bag->SelectTab(tab);
    co_await UntilAtRestCR(bag);
}

Routine GameTips::GearUpgradesCR()
{
    const Ref<GameInst> game = GameCode::Game;
    const Ref<UIPlayerBag1> bag = ScreenOf<UIPlayerBag1>(eUIElement::PlayerBag1);
    co_await GameCode::UI->WaitUntilHudIsActive();
    game->Player->SetIdle(eAnimTag::Idle_1, -1);
    co_await SayCR({"tut_playerbag_0", "tut_playerbag_1"}, eCharacter::Sensei, 1);
    co_await OpenBagCR(eGearType::Pants);
    const Ref<UIGearRefs> view = PrepareUpgrade(*bag, eGearType::Pants);
    if (!view)
        co_return;
    co_await UpgradeOnceCR(bag, view, eTip::GearUpgrades);
    bag->SetInteractable(false);
    co_await SayCR({"tut_playerbag_2", "tut_playerbag_3"});
    co_await CloseCR(bag);
    game->Metrics->SubmitFtue(eMetricFtueStep::P1_Upgrade);
}

Routine GameTips::GearUpgradesReminderCR()
{
    const Ref<GameInst> game = GameCode::Game;
    const Ref<UIPlayerBag1> bag = ScreenOf<UIPlayerBag1>(eUIElement::PlayerBag1);
    co_await GameCode::UI->WaitUntilHudIsActive();
    game->Player->SetIdle(eAnimTag::Idle_1, -1);
    co_await SayCR({"tut_upgrade_0"});
    co_await OpenBagCR(eGearType::Shirt);
    const Ref<UIGearRefs> view = PrepareUpgrade(*bag, eGearType::Shirt);
    if (!view)
        co_return;
    co_await UpgradeOnceCR(bag, view, eTip::GearUpgradesReminder);
    bag->SetInteractable(false);
    co_await SayCR({"tut_upgrade_1", "tut_upgrade_2"});
    co_await GameCode::WaitReal(1.666f);
    bag->SetInteractable(true); // the player may go on buying
    co_await UntilClosedCR(bag);
    game->Player->SetIdle(eAnimTag::Idle_1, -1);
}

Routine GameTips::GearPerksCR(Ref<SavedGear> gear)
{
    if (!gear || gear->Perks.empty())
        co_return;
    const Ref<UIPlayerBag1> bag = ScreenOf<UIPlayerBag1>(eUIElement::PlayerBag1);
    co_await GameCode::UI->WaitUntilHudIsActive();
    co_await SayCR({"tut_gearperk_1"}, eCharacter::Sensei, 1);
    co_await OpenBagCR(gear->Data()->Type);
    const Ref<UIGearRefs> view = bag->IsOpened() ? bag->GetGearUI(gear->InstanceId()) : nullptr;
    if (!view)
        co_return;
    co_await PointAtCR(view->PerkInfoButton, [bag, view] { bag->ClickedGearInfo(view); });
    bag->SetInteractable(false);
    co_await GameCode::WaitReal(1);
    bag->SetGearExpand(view, false);
    // The dialog covers the description, and so repeats it.
    const std::string words = GameCode::TOKEN("tut_gearperk_2", gear->Perks.front()->GetDesc());
    co_await GameCode::Wait(GameCode::UI->ShowDialog({words}, 0, eCharacter::Sensei));
    bag->SetInteractable(true);
    if (!gear->IsEquipped)
        co_await PointAtCR(view->EquipButton, [bag, view] { bag->ClickedGearEquip(view); });
    bag->SetInteractable(false);
    co_await GameCode::WaitReal(1);
    co_await SayCR({"tut_gearperk_3"});
    co_await CloseCR(bag);
    GameCode::Game->Metrics->SubmitFtue(eMetricFtueStep::P1_GearPerk);
}

// The player's menu

Routine GameTips::AbilitiesCR(Ref<AbilityDef> ability)
{
    if (!ability)
        co_return;
    GameUI& ui = *GameCode::UI;
    const Ref<UIPlayerMenu> menu = ScreenOf<UIPlayerMenu>(eUIElement::PlayerMenu);
    co_await ui.WaitUntilHudIsActive();
    co_await SayCR({"tut_ability_1", "tut_ability_2"}, eCharacter::Sensei, 1);
    co_await LeadToCR(&UIHudRefs::PlayerMenuButton, eUIElement::PlayerMenu);
    if (menu->IsClosed())
        co_return;
    menu->SelectTab(UIPlayerMenu::eTab::Abilities);
    GameCode::Game->Audio->Play(eAudio::UIClick_2);
    co_await UntilAtRestCR(menu);
    const Ref<UIAbilityRowRefs> row = menu->GetAbilitiesRow(ability->Tier);
    if (!row || row->AbilitySlots.empty())
        co_return;
    co_await PointAtCR(row->AbilitySlots.front(), [menu, row] { menu->ClickedAbilitySlot(row, 0); });
    co_await SayCR({"tut_ability_3"});
    co_await CloseCR(menu);

    const Ref<UIHudAbilityRefs> slot = ui.Hud->GetAbilitySlot(ability->Tier);
    SetShown(slot, true);
    ui.Hud->SetAbilityHighlight(slot, true);
    slot->UseButton->Interactable = true;
    co_await PointAtCR(slot->UseButton, [slot] { GameCode::Game->UseAbilitySlot(*slot, false); });
    GameCode::Game->Metrics->SubmitFtue(eMetricFtueStep::P1_Ability);
}

// The second bag

// The gems are a present. A player who quit before the end has had them: now he only gets the price if he cannot pay it, and
// nothing if he has bought the scroll.
Routine GameTips::ScrollsCR(bool isAgain)
{
    GameInst& game = *GameCode::Game;
    const Ref<UIPlayerBag2> bag = ScreenOf<UIPlayerBag2>(eUIElement::PlayerBag2);
    co_await game.UI->WaitUntilHudIsActive();
    co_await SayCR({"tut_scrolls_1", "tut_scrolls_2"}, eCharacter::Sensei, 1);
    const uint64_t price = uint64_t(game.Datas->Scrolls->GetByType(GameParams::TUT_SCROLL)->BuyPrice);
    const Ref<SavedScroll> scroll = game.SaveData->GetScroll(GameParams::TUT_SCROLL);
    const bool hasBought = isAgain && scroll && scroll->Count > 0;
    if (!isAgain)
        game.IncreaseCurrency(eCurrency::Gems, 2 * price, eRewardSource::Tips);
    else if (!hasBought)
        TopUp(eCurrency::Gems, price);
    co_await LeadToCR(&UIHudRefs::PlayerBag2Button, eUIElement::PlayerBag2);
    if (bag->IsClosed())
        co_return;
    bag->SelectTab(UIPlayerBag2::eTab::Scrolls, true);
    game.Audio->Play(eAudio::UIPositive);
    co_await UntilAtRestCR(bag);
    bag->SetInteractable(false);
    co_await SayCR({"tut_scrolls_3"});

    bag->SetInteractable(true);
    bag->ResetScrollsSV();
    const Ref<UIScrollRefs> view = scroll ? bag->GetScrollUI(scroll) : nullptr;
    if (!view)
        co_return;
    if (!hasBought) {
        co_await PointAtCR(view->BuyButton, [bag, view] { bag->ClickedScrollBuy(view); });
        game.Audio->Play(eAudio::UiGemSpend);
    }
    co_await PointAtCR(view->UseButton, [bag, view] { bag->ClickedScrollUse(view); });
    game.Audio->Play(eAudio::UIPositive);
    co_await CloseCR(bag);
}

Routine GameTips::PickupsCR()
{
    GameInst& game = *GameCode::Game;
    const Ref<UIPlayerBag2> bag = ScreenOf<UIPlayerBag2>(eUIElement::PlayerBag2);
    co_await game.UI->WaitUntilHudIsActive();
    game.Player->SetIdle(eAnimTag::Idle_1, -1);
    co_await GameCode::WaitReal(0.75f);
    co_await SayCR({"tut_pickups_0", "tut_pickups_1", "tut_pickups_2", "tut_pickups_3"}, eCharacter::Sensei, 1);
    co_await LeadToCR(&UIHudRefs::PlayerBag2Button, eUIElement::PlayerBag2);
    if (bag->IsClosed())
        co_return;
    bag->SelectTab(UIPlayerBag2::eTab::Pickups, false);
    game.Audio->Play(eAudio::UIPositive);
    co_await UntilClosedCR(bag); // when the player has seen enough
    co_await SayCR({"tut_pickups_4"});
}

// The shop

static Routine OpenShopCR(eShopTab tab)
{
    co_await LeadToCR(&UIHudRefs::ShopButton, eUIElement::Shop);
    if (const Ref<UIShop> shop = ScreenOf<UIShop>(eUIElement::Shop); !shop->IsClosed())
        shop->SelectTab(tab, true);
}

Routine GameTips::FirstMasteryCR(Ref<TipText> firstWords)
{
    const Ref<UIShop> shop = ScreenOf<UIShop>(eUIElement::Shop);
    const std::string token = firstWords && !firstWords->Token.empty() ? firstWords->Token : "tut_mastery_1_a";
    co_await GameCode::UI->WaitUntilHudIsActive(); // after a knock-out the HUD is still on its way
    co_await SayCR({token}, eCharacter::Sensei, 1);
    co_await OpenShopCR(eShopTab::Mastery);
    if (shop->IsClosed())
        co_return;
    shop->Refs()->MasterySV->ResetPosition();
    co_await UntilAtRestCR(shop);
    shop->SetInteractable(false);
    co_await SayCR({"tut_mastery_2", "tut_mastery_2_kept"});
}

Routine GameTips::MasteryUpgradeCR(bool isAgain)
{
    const Ref<UIShop> shop = ScreenOf<UIShop>(eUIElement::Shop);
    co_await SayCR({"tut_mastery_3"}, eCharacter::Sensei, 1);
    co_await OpenShopCR(eShopTab::Mastery);
    if (shop->IsClosed())
        co_return;
    shop->Refs()->MasterySV->SetPosition1D(0.5f);
    co_await UntilAtRestCR(shop);
    shop->Refs()->MasterySV->SetPosition1D(0.75f);
    const MasteryUpgradeDef* upgrade = GameCode::Datas->Mastery->GetMasteryUpgrade(eAttrib::ATK);
    const Ref<UIMasteryPurchaseRefs> row = shop->GetMasteryUpgradeUI(eAttrib::ATK);
    if (!upgrade || !row)
        co_return;
    const int bought = GameCode::Game->SaveData->GetMasteryUpgradeCount(eAttrib::ATK);
    if (!isAgain || bought == 0) { // otherwise the player quit after buying, and only hears the rest
        if (TopUp(eCurrency::MP, upgrade->GetCost(bought)))
            shop->UpdateMasteryPurchasePrices();
        co_await PointAtCR(row->BuyButton, [shop, row] { shop->ClickedBuyMasteryUpgrade(row, eAttrib::ATK); });
    }
    co_await SayCR({"tut_mastery_4", "tut_mastery_5", "tut_mastery_6", "tut_mastery_7"});
    shop->Close();
}

Routine GameTips::WaveRewardsCR()
{
    const Ref<UIShop> shop = ScreenOf<UIShop>(eUIElement::Shop);
    co_await GameCode::UI->WaitUntilHudIsActive();
    GameCode::Game->Player->SetIdle(eAnimTag::Idle_1, -1);
    co_await SayCR({"tut_wavereward_0"}, eCharacter::Sensei, 1);
    co_await OpenShopCR(eShopTab::WaveRewards);
    if (shop->IsClosed() || shop->Refs()->WRList.empty())
        co_return;
    shop->Refs()->WRScrollview->ResetPosition();       // the first reward is the one to take
    if (!GameCode::Game->SaveData->HasCollectedWR()) { // otherwise the player quit after that, and only hears the rest
        co_await SayCR({"tut_wavereward_1"});
        shop->SetInteractable(true);
        co_await PointAtCR(shop->Refs()->WRList.front()->CollectButton, [shop] { shop->ClickedWRCollect(0); });
        shop->SetInteractable(false);
        co_await GameCode::WaitReal(1);
    }
    co_await SayCR({"tut_wavereward_2", "tut_wavereward_3", "tut_wavereward_4"});
}
