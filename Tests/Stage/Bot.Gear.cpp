// The bot wears the best piece of each type, sells the others, and spends all its gold on what it wears.
#include "Bot.h"
#include "Data/Defs/GearDef.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Views/UICostumeRowRefs.h"
#include "Presentation/Views/UICostumeSlotRefs.h"
#include "Presentation/Views/UIGearRefs.h"
#include "Presentation/Views/UIPlayerBagRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/Shown.h"
#include "UI/Player/UIPlayerBag1.h"

using GameCode::Game;

constexpr eGearType GearTypes[] = {eGearType::Shirt, eGearType::Pants, eGearType::Head};
constexpr float WorthOfAPerk = 0.05f;
constexpr double EvenPrices = 1.1; // a piece is upgraded until its next upgrade costs this many times the cheapest one

static SavedGear& Worn(eGearType type)
{
    return *Game->SaveData->GetGears()[size_t(type)];
}

static float Worth(const SavedGear& gear)
{
    return gear.GetValue() * (1 + WorthOfAPerk * float(gear.Perks.size()));
}

static bool HasSpare(eGearType type)
{
    return Game->SaveData->GetGearCount(type) > 1;
}

static eGearType CheapestToUpgrade()
{
    return std::ranges::min(GearTypes, {}, [](eGearType type) { return Worn(type).GetUpgradePrice(); });
}

static bool HasNewCostume()
{
    return std::ranges::any_of(Game->SaveData->Costumes, [](const Ref<SavedGear>& piece) { return piece->IsNew(); });
}

static Ref<Button> TabOf(const UIPlayerBag1& bag, eGearType type)
{
    return bag.Refs()->TabButtons[size_t(UIPlayerBag1::GearToTab(type))];
}

bool Bot::WantsGear()
{
    return std::ranges::any_of(GearTypes, HasSpare) || Game->CanAffordUpgrade(CheapestToUpgrade()) || HasNewCostume();
}

bool Bot::UseGearBag(const UIPlayerBag1& bag)
{
    return SortOutGear(bag) || UpgradeGear(bag) || DressUp(bag);
}

// Wears or sells the second piece of a type; the worn piece is the first. The next piece then moves up to second place.
bool Bot::SortOutGear(const UIPlayerBag1& bag)
{
    const auto type = std::ranges::find_if(GearTypes, [&](eGearType each) { return bag.GearsOfType[each].size() > 1; });
    if (type == std::end(GearTypes))
        return false;
    if (bag.CurrentTab != UIPlayerBag1::GearToTab(*type))
        return hand.Press(TabOf(bag, *type));
    const Ref<SavedGear> spare = bag.GearsOfType[*type][1];
    const Ref<UIGearRefs> row = bag.GetGearUI(spare->InstanceId());
    if (!row)
        return false;
    if (spare->IsExpanded) // the popup with its perks covers the buttons
        return hand.Press(row->PerkPopupButton);
    if (Worth(*spare) > Worth(Worn(*type)))
        return hand.Press(row->NoButton) || hand.Press(row->EquipButton);
    return hand.Press(row->YesButton) || hand.Press(row->SellButton);
}

bool Bot::UpgradeGear(const UIPlayerBag1& bag)
{
    const eGearType cheapest = CheapestToUpgrade();
    if (!Game->CanAffordUpgrade(cheapest) || HasBoughtEnough())
        return false;
    const eGearType shown = UIPlayerBag1::TabToGear(*bag.CurrentTab);
    if (!UIPlayerBag1::IsGearTab(*bag.CurrentTab) || !Game->CanAffordUpgrade(shown)
        || double(Worn(shown).GetUpgradePrice()) > EvenPrices * double(Worn(cheapest).GetUpgradePrice()))
        return hand.Press(TabOf(bag, cheapest));
    const Ref<UIGearRefs> row = bag.GetGearUI(Worn(shown).InstanceId());
    if (row && Worn(shown).IsExpanded)
        return hand.Press(row->PerkPopupButton);
    return row && Buy(row->UpgradeButton);
}

// A new costume is put on at once.
bool Bot::DressUp(const UIPlayerBag1& bag)
{
    if (bag.CurrentTab != eBagTab::Costumes)
        return HasNewCostume() && hand.Press(bag.Refs()->TabButtons[size_t(eBagTab::Costumes)]);
    for (const Ref<UICostumeRowRefs>& row : bag.Refs()->CostumeRowList) {
        for (const Ref<UICostumeSlotRefs>& slot : row->Slots)
            if (IsShown(slot->Notif))
                return hand.Press(slot->Button);
        if (IsShown(row->ArrowRightNotif))
            return hand.Press(row->ArrowRightButton);
        if (!Game->SaveData->IsCostumeEquipped(UIPlayerBag1::GetSelectedCostumeId(*row)) && hand.Press(row->EquipButton))
            return true;
    }
    return false;
}
