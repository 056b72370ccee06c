// The bot equips each of its abilities in turn.
#include "Bot.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/GameData.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Views/UIAbilityRowRefs.h"
#include "Presentation/Views/UIAbilitySlotRefs.h"
#include "Presentation/Views/UIHudAbilityRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIPlayerMenuRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Player/UIPlayerMenu.h"

using GameCode::Datas, GameCode::Game;

constexpr eAbilityTier Tiers[] = {eAbilityTier::Fist, eAbilityTier::Feet, eAbilityTier::Mind, eAbilityTier::Super};
constexpr float AbilityChance = 0.3f; // that a tap on the street uses a ready ability instead
// An ability with a cooldown of 30 seconds gives way to an unpractised one after eleven uses: ten
// give 300, which is not yet more than Turn. Without this lead the bot would swap after nearly
// every use.
constexpr float Turn = 300;           // seconds of practice by which the equipped ability must be ahead to be replaced

// Returns nothing if the equipped ability is to stay.
Ref<AbilityDef> Bot::ChooseAbility(eAbilityTier tier) const
{
    const Ref<AbilityDef> equipped = Datas->Abilities->GetById(Game->SaveData->GetAbilityByTier(tier)->Id);
    // Takes the first match in list order, not the least practised ability. With nothing equipped,
    // the first unlocked one will do.
    for (const Ref<AbilityDef>& ability : Datas->Abilities->GetAllOfTier(tier))
        if (!Game->IsAbilityLocked(ability, *Game->SaveData)
            && (!equipped || practice[ability->Type] + Turn < practice[equipped->Type]))
            return ability;
    return nullptr;
}

bool Bot::WantsAbilities() const
{
    return !Game->IsTutorial() && std::ranges::any_of(Tiers, [this](eAbilityTier tier) { return bool(ChooseAbility(tier)); });
}

// Each call makes one step and relies on being called again: open the tab, turn the row, press the
// slot. ChooseAbility() is asked afresh each time, so no plan is kept between calls.
bool Bot::UsePlayerMenu(const UIPlayerMenu& menu)
{
    const UIPlayerMenuRefs& views = *menu.Refs();
    for (const eAbilityTier tier : Tiers) {
        const Ref<AbilityDef> wanted = ChooseAbility(tier);
        if (!wanted)
            continue;
        if (menu.CurrentTab != UIPlayerMenu::eTab::Abilities)
            return hand.Press(views.TabButtons[size_t(UIPlayerMenu::eTab::Abilities)]);
        const UIAbilityRowRefs& row = *menu.GetAbilitiesRow(tier);
        // A negative index means that the row doesn't show the ability at present, so the row is
        // turned until a later call finds it.
        const int slot = row.AbilityIds.IndexOf(wanted->Id);
        return hand.Press(slot < 0 ? row.ArrowRightButton : row.AbilitySlots[size_t(slot)]->Button);
    }
    if (views.LBInputField->IsSelected() && views.LBInputField->Text().empty())
        return hand.Type("Bot");
    return hand.PressOnce(views.LBSubmitButton)
        || std::ranges::any_of(views.TabButtons, [this](const Ref<Button>& tab) { return hand.PressOnce(tab); });
}

bool Bot::UseAbility(const UIHudRefs& hud)
{
    if (!hand.Happens(AbilityChance))
        return false;
    for (const Ref<UIHudAbilityRefs>& slot : hud.Abilities) {
        const Ref<AbilityDef> ability = Datas->Abilities->GetById(slot->AbilityId);
        if (!ability || !hand.Press(slot->UseButton))
            continue;
        // Counts seconds of cooldown instead of uses, so one use of an ability with 60 seconds
        // weighs as much as ten uses of one with 6.
        practice[ability->Type] += ability->Cooldown();
        return true;
    }
    return false;
}
