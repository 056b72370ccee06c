/*
 * Draws one row of ability slots for each tier and lets the player equip from it. A row is a
 * window onto the tier's ability list: DataIndexOffset holds where it starts, the arrows shift it,
 * and UpdateAbilities redraws it and notes in AbilityIds what each slot shows. A click reads that
 * id back, so the ids must match the last drawing. OnAbilitiesLoaded has to run first, since it
 * sizes AbilityIds.
 */
#include "UI/Player/UIPlayerMenu.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIAbilityRowRefs.h"
#include "Presentation/Views/UIAbilitySlotRefs.h"
#include "Presentation/Views/UIPlayerMenuRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/ArrowStrip.h"
#include "UI/Parts/Shown.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintTransformExtensions.h"

// One name per tier, in the order of eAbilityTier. A missing entry would be a null pointer, not a
// compile error.
constexpr std::array<const char*, size_t(eAbilityTier::Count)> TierColors{"Blue", "Green", "Yellow", "Red"};

static const List<Ref<AbilityDef>>& AbilitiesOf(eAbilityTier tier)
{
    return GameCode::Datas->Abilities->GetAllOfTier(tier);
}

// The saved entry is used without a null check, so each tier needs one. The ability found by its
// id may be null, which UpdateAbilities allows for.
static Ref<AbilityDef> EquippedOf(eAbilityTier tier)
{
    return GameCode::Datas->Abilities->GetById(GameCode::Game->SaveData->GetAbilityByTier(tier)->Id);
}

static bool IsLocked(const Ref<AbilityDef>& ability)
{
    return GameCode::Game->IsAbilityLocked(ability, *GameCode::Game->SaveData);
}

// The rows: one for each tier

void UIPlayerMenu::OnAbilitiesLoaded()
{
    DataIndexOffset = {};
    for (size_t tier = 0; tier < TierColors.size(); ++tier) {
        UIAbilityRowRefs& row = *GetAbilitiesRow(eAbilityTier(tier));
        row.AbilityIds.assign(row.AbilitySlots.size(), 0);
        // Kept from the untouched layout, because SetRowOpen moves the slots and needs this height
        // to bring them back.
        row.RowLocalY = row.AbilitySlots[0]->T->LocalPosition().y;
        for (const Ref<UIAbilitySlotRefs>& slot : row.AbilitySlots)
            SetAbilitySlotColor(*slot, eAbilityTier(tier));
    }
}

void UIPlayerMenu::SetAbilitySlotColor(const UIAbilitySlotRefs& slot, eAbilityTier tier)
{
    GameCode::UI->SetButtonType(slot.Button, TierColors.at(size_t(tier)));
    slot.Button->SetDisabledIcon(GameCode::UI->GetSprite("Slot_Locked"));
}

void UIPlayerMenu::SetAbilityCallbacks()
{
    for (int tier = 0; tier < int(eAbilityTier::Count); ++tier) {
        const Ref<UIAbilityRowRefs> row = GetAbilitiesRow(eAbilityTier(tier));
        row->ArrowLeftButton->SetCallback([this, tier] { ClickedLeftArrow(tier); }).SetClickSFX(eAudio::UIClick_3);
        row->ArrowRightButton->SetCallback([this, tier] { ClickedRightArrow(tier); }).SetClickSFX(eAudio::UIClick_3);
        // Slots are bound by position, not by ability, so the callbacks stay right when the row
        // moves.
        for (int slot = 0; slot < row->SlotCount(); ++slot)
            row->AbilitySlots[size_t(slot)]
                ->Button->SetCallback([this, row, slot] { ClickedAbilitySlot(row, slot); })
                .SetClickSFX(eAudio::UIEquipAbility);
    }
}

Ref<UIAbilityRowRefs> UIPlayerMenu::GetAbilitiesRow(eAbilityTier tier) const
{
    return Refs()->AbilityList[size_t(tier)];
}

// The strip refers to the stored offset, so moving even a temporary strip changes DataIndexOffset.
ArrowStrip UIPlayerMenu::GetStrip(eAbilityTier tier)
{
    return {DataIndexOffset.at(size_t(tier)), GetAbilitiesRow(tier)->SlotCount(), AbilitiesOf(tier).Count()};
}

void UIPlayerMenu::BringEquippedIntoSight()
{
    for (int i = 0; i < int(eAbilityTier::Count); ++i) {
        const ArrowStrip strip = GetStrip(eAbilityTier(i));
        // Puts the equipped ability in the last slot: with 4 slots and index 5 the offset becomes
        // 2, and items 2 to 5 show. A smaller index, or -1 for none, leaves the offset alone.
        // Nothing is redrawn here.
        if (const int index = AbilitiesOf(eAbilityTier(i)).IndexOf(EquippedOf(eAbilityTier(i))); index >= strip.SlotCount)
            strip.Offset = index - strip.SlotCount + 1;
    }
}

void UIPlayerMenu::MoveRow(eAbilityTier tier, int steps)
{
    GetStrip(tier).Move(steps);
    UpdateAbilities(tier);
}

// What a row shows

// Returns when the ability unlocks. Returns an empty text if the slot shows the required belt instead.
static std::string GetLockText(const AbilityDef& ability)
{
    // The event wave goes before the unlock method, so inside an event it replaces a level or
    // purchase condition.
    if (GameCode::Game->IsInsideEvent() && ability.UnlockAtEventWave > 0)
        return GameCode::TOKEN("wave_x", ability.UnlockAtEventWave);
    if (ability.UnlockMethod == eAbilityUnlock::Purchased)
        return GameCode::TOKEN("g_event");
    return ability.UnlockMethod == eAbilityUnlock::AtPlayerLevel ? GameCode::TOKEN("level_x", ability.UnlockValue) : "";
}

// A slot is open, locked or empty, and a null ability hides icon, lock, level and belt alike. A
// locked one shows either a text or, if GetLockText gives none, the belt.
static void SetSlot(const UIAbilitySlotRefs& slot, const Ref<AbilityDef>& ability)
{
    const bool isOpen = ability && !IsLocked(ability), isLocked = ability && !isOpen;
    const std::string lockText = isLocked ? GetLockText(*ability) : "";
    const bool needsBelt = isLocked && lockText.empty();
    slot.Button->Interactable = isOpen;
    SetShown(slot.Icon, isOpen);
    SetShown(slot.Lock, isLocked);
    SetShown(slot.Level, !lockText.empty());
    SetShown(slot.Belt, needsBelt);
    slot.Level->SetText(lockText);
    if (needsBelt)
        slot.Belt->SetSprite(GameCode::UI->GetBeltIcon(ability->UnlockValue));
    if (!isOpen)
        return;
    slot.Icon->SetSprite(ability->GetIcon());
    slot.Icon->SetNativeSize();
}

void UIPlayerMenu::PopulateAbilityInfo(const UIAbilityRowRefs& row, const Ref<AbilityDef>& ability)
{
    row.AbilityName->SetEnabled(bool(ability));
    row.AbilityDesc->SetEnabled(bool(ability));
    if (!ability)
        return;
    row.AbilityName->SetText(ability->GetName());
    row.AbilityDesc->SetText(ability->GetDesc());
    row.AbilityDesc->SetColor(Color::From(GameCode::UI->CommonDescColor));
}

void UIPlayerMenu::SetHighlightedSlot(const UIAbilityRowRefs& row, int slot)
{
    for (int i = 0; i < row.SlotCount(); ++i)
        GameCode::UI->SetHighlight(row.AbilitySlots[size_t(i)]->Button, i == slot);
}

// In a closed row the slots and arrows sit at y 0, in an open one at the height saved on loading.
static void SetRowOpen(const UIAbilityRowRefs& row, bool isOpen)
{
    row.AbilityBG->SetSprite(GameCode::UI->GetSprite(isOpen ? "Backing_Entry2" : "Button_Blue_Disabled"));
    const float y = isOpen ? row.RowLocalY : 0;
    for (const Ref<UIAbilitySlotRefs>& slot : row.AbilitySlots)
        SetLocalY(slot, y);
    SetLocalY(row.ArrowLeftButton, y);
    SetLocalY(row.ArrowRightButton, y);
}

void UIPlayerMenu::UpdateAbilities()
{
    for (int tier = 0; tier < int(eAbilityTier::Count); ++tier)
        UpdateAbilities(eAbilityTier(tier));
}

void UIPlayerMenu::UpdateAbilities(eAbilityTier tier)
{
    UIAbilityRowRefs& row = *GetAbilitiesRow(tier);
    const List<Ref<AbilityDef>>& abilities = AbilitiesOf(tier);
    const Ref<AbilityDef> equipped = EquippedOf(tier);
    const ArrowStrip strip = GetStrip(tier);
    strip.Move(0); // brings the offset back into the list
    for (int i = 0; i < row.SlotCount(); ++i) {
        // A negative item means that the list ends before this slot: 3 abilities in 4 slots leave
        // the last one empty, with id 0.
        const Ref<AbilityDef> ability = strip.ItemAt(i) >= 0 ? abilities[size_t(strip.ItemAt(i))] : nullptr;
        row.AbilityIds[size_t(i)] = ability ? ability->Id : 0;
        SetSlot(*row.AbilitySlots[size_t(i)], ability);
    }
    // A row opens as soon as one of its abilities is unlocked. For an empty tier all_of gives
    // true, so the row stays closed.
    SetRowOpen(row, !std::ranges::all_of(abilities, IsLocked));
    PopulateAbilityInfo(row, equipped);
    // If the equipped ability is scrolled out of sight, IndexOf gives -1 and no slot is
    // highlighted.
    SetHighlightedSlot(row, equipped ? row.AbilityIds.IndexOf(equipped->Id) : -1);
    // Cleared before the arrow check, which would otherwise still count the equipped ability as
    // new.
    if (equipped)
        GameCode::Game->SaveData->ClearAbilityDirty(equipped->Type);
    CheckAbilityArrowNotif(tier);
}

void UIPlayerMenu::CheckAbilityArrowNotif(eAbilityTier tier)
{
    const auto isNew
        = [tier](int item) { return GameCode::Game->SaveData->DirtyAbilities.Has(AbilitiesOf(tier)[size_t(item)]->Type); };
    SetShown(GetAbilitiesRow(tier)->ArrowRightNotif, GetStrip(tier).HasOutOfSight(isNew));
}

// Choosing

void UIPlayerMenu::ClickedAbilitySlot(const Ref<UIAbilityRowRefs>& row, int slot)
{
    GameInst& game = *GameCode::Game;
    const Ref<AbilityDef> ability = game.Datas->Abilities->GetById(row->AbilityIds[size_t(slot)]);
    // If EquipAbility refuses, the row keeps its old highlight and text.
    if (!GameCode::SanityNull(ability, "The slot shows no ability") || !game.EquipAbility(ability))
        return;
    game.SaveData->ClearAbilityDirty(ability->Type);
    CheckAbilityArrowNotif(ability->Tier);
    PopulateAbilityInfo(*row, ability);
    SetHighlightedSlot(*row, slot);
    game.Metrics->SubmitAbilityEquip(ability->Tier, ability->Type);
    UIHud::SetDirty(eHudPortion::Abilities);
}
