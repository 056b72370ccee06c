/*
 * Turns the type and value of a reward into what a screen can draw: texts, picture, rarity and
 * ownership. Pets, costumes and abilities are looked up as definitions and pass through one
 * helper, while other types take their name and icon from the GameUI. A store reward is reduced to
 * the same type and value first, with extra care for scrolls.
 */
#include "UI/Parts/RewardLook.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/CostumeDef.h"
#include "Data/Defs/GearDef.h"
#include "Data/Defs/PetDef.h"
#include "Data/Defs/ScrollDef.h"
#include "Data/GameData.h"
#include "Data/StoreReward.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Screens/GameUI.h"
#include "Save/Records/SavedData.h"

static RewardLook LookOf(BaseDef& thing, std::optional<eRarity> rarity, bool isOwned)
{
    return {thing.GetName(), thing.GetDesc(), thing.GetIcon(), rarity, isOwned};
}

static std::optional<eRarity> RarityOfGear(int id)
{
    const Ref<GearDef> gear = GearDef::Get(id);
    return gear ? std::optional(gear->Rarity) : std::nullopt;
}

RewardLook RewardLook::Of(eReward type, int value)
{
    GameInst& game = *GameCode::Game;
    GameUI& ui = *GameCode::UI;
    const RewardLook unknown{.Icon = ui.DefaultIcon};
    if (type == eReward::Pet) {
        // The range is checked before the cast: 0, negative values and ePet::Count itself are no
        // pets and end as the unknown look.
        const Ref<PetDef> pet = value > 0 && value < int(ePet::Count) ? PetDef::Get(ePet(value)) : nullptr;
        return pet ? LookOf(*pet, pet->Rarity, game.SaveData->IsPetUnlocked(pet->Type)) : unknown;
    }
    if (type == eReward::Costume) {
        const Ref<CostumeDef> costume = CostumeDef::Get(eCostume(value));
        // A costume takes the rarity of the gear that its HeadId names. If there is no such gear,
        // the costume is still shown, but without a rarity.
        return costume ? LookOf(*costume, RarityOfGear(costume->HeadId), game.SaveData->HasCostume(costume->Type)) : unknown;
    }
    if (type == eReward::Ability) {
        const Ref<AbilityDef> ability = game.Datas->Abilities->GetByType(eAbility(value));
        return ability ? LookOf(*ability, {}, !game.IsAbilityLocked(ability->Type)) : unknown;
    }
    return {.Name = ui.GetRewardName(type, value),
        .Icon = ui.GetRewardIcon(type, true, value),
        .Rarity = type == eReward::Gears ? RarityOfGear(value) : std::nullopt};
}

RewardLook RewardLook::Of(const Ref<StoreReward>& reward)
{
    if (!reward)
        return {.Icon = GameCode::UI->DefaultIcon};
    if (reward->Type != eReward::Scrolls)
        return Of(reward->Type, int(reward->Value));
    // Scrolls keep their kind in SubValue, so that is passed on here instead of Value. The name
    // stays the one found for the SubValue, even for -1; just the icon is replaced below.
    RewardLook look = Of(eReward::Scrolls, reward->SubValue);
    // -1 means all kinds: one icon stands for them.
    const eScroll kind = reward->SubValue < 0 ? eScroll::SpeedUp : eScroll(reward->SubValue);
    // Without a definition the icon that Of has found stays.
    if (const Ref<ScrollDef> scroll = GameCode::Datas->Scrolls->GetByType(kind))
        look.Icon = scroll->GetIcon();
    return look;
}
