/*
 * Registers samples of both bags, the player menu, the options and the language menu. The bags and
 * the player menu get their content through the save, which is filled before the screen opens; a
 * tab is then picked on the opened screen. Options and the language menu open as they are.
 */
#include "Data/ePickup.h"
#include "Frame/Globals.h"
#include "Gallery.h"
#include "Game/GameInst.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/eUIElement.h"
#include "Save/Records/SavedData.h"
#include "UI/Player/UIPlayerBag2.h"
#include "UI/Player/UIPlayerMenu.h"

static void ShowBag()
{
    SavedData& data = *GameCode::Game->SaveData;
    for (const int id : {1014, 1002, 1023, 1030}) {
        // The second argument follows from the id: 1014 % 50 = 14, 1002 gives 2, 1023 gives 23 and
        // 1030 gives 30.
        const Ref<SavedGear> shirt = GameCode::Game->GenerateGear(id, id % 50);
        // Only gear with more than one perk is expanded, so the bag can show both forms.
        shirt->IsExpanded = shirt->Perks.Count() > 1;
        data.GetGears().push_back(shirt);
    }
    GameCode::UI->ShowElement(eUIElement::PlayerBag1);
}

static void ShowSecondBag(UIPlayerBag2::eTab tab)
{
    SavedData& data = *GameCode::Game->SaveData;
    data.AddScroll(eScroll::Fury, 12);
    data.AddScroll(eScroll::AbCooldown, 1);
    data.GetPickup(ePickup::BaseballBat)->IsFound = data.GetPickup(ePickup::Pepper)->IsFound = true;
    // assign replaces the whole list with twenty uses of the same pickup.
    data.PickupUses.assign(20, ePickup::BaseballBat);
    Cast<UIPlayerBag2>(GameCode::UI->ShowElement(eUIElement::PlayerBag2))->SelectTab(tab, false);
}

static void ShowPickupInfos()
{
    // Every pickup is marked as found before the bag opens, as ShowSecondBag itself marks just
    // two.
    for (const Ref<SavedPickup>& pickup : GameCode::Game->SaveData->Pickups)
        pickup->IsFound = true;
    ShowSecondBag(UIPlayerBag2::eTab::Pickups);
    const Ref<UIPlayerBag2> bag = Cast<UIPlayerBag2>(GameCode::UI->GetActiveElement());
    // Goes through the bag's own list rather than the save's, since GetPickupUI is asked for the
    // bag's view of each pickup.
    for (const Ref<SavedPickup>& pickup : bag->Pickups)
        bag->ClickedPickupInfo(bag->GetPickupUI(pickup));
}

static void ShowPlayerMenu(UIPlayerMenu::eTab tab)
{
    SavedData& data = *GameCode::Game->SaveData;
    // Level, kills and play time are set before the menu is opened, so that it can read them then.
    data.GetProgressXP().PlayerLevel = 13;
    data.SetStat(eStat::EnemiesKilled, 12'345);
    data.PlayTime = 12'345;
    Cast<UIPlayerMenu>(GameCode::UI->ShowElement(eUIElement::PlayerMenu))->SelectTab(tab);
}

static const Gallery::Samples samples({
    {"PlayerBag1", ShowBag},
    {"PlayerBag2", [] { ShowSecondBag(UIPlayerBag2::eTab::Scrolls); }},
    {"PlayerBag2Pickups", [] { ShowSecondBag(UIPlayerBag2::eTab::Pickups); }},
    {"PlayerBag2PickupInfos", ShowPickupInfos},
    {"PlayerMenu", [] { ShowPlayerMenu(UIPlayerMenu::eTab::Abilities); }},
    {"PlayerMenuCombos", [] { ShowPlayerMenu(UIPlayerMenu::eTab::Combos); }},
    {"PlayerMenuStats", [] { ShowPlayerMenu(UIPlayerMenu::eTab::Stats); }},
    {"Options", [] { GameCode::UI->ShowElement(eUIElement::Options); }},
    {"LanguageMenu", [] { GameCode::UI->ShowElement(eUIElement::LanguageMenu); }},
});
