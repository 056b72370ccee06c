#include "Game/GameInst.h"
#include "Combat/Abilities/AbilityBoomBox.h"
#include "Combat/Abilities/AbilitySuper.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/AttackDef.h"
#include "Data/GameData.h"
#include "Frame/Globals.h"
#include "Game/World/GameAudio.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Screens/eUIElement.h"
#include "Presentation/Views/UIHudAbilityRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Save/Records/SavedData.h"
#include "Scene/RectTransform.h"
#include "UI/Run/UIHud.h"

constexpr int BeamOrder = -2; // behind the fighter

// Slots

bool GameInst::TickAbilitySlots(float dt)
{
    bool hasTicked = false;
    for (const Ref<SavedAbilitySlot>& slot : SaveData->GetAbilities()) {
        if (!slot->IsEquipped() || !slot->Timer->IsTicking())
            continue;
        hasTicked = true;
        slot->Timer->Value -= dt;
        if (slot->Timer->Value <= 0)
            slot->KillCooldown();
    }
    return hasTicked;
}

void GameInst::UseAbilitySlot(int slotIndex, bool ignoreCooldown)
{
    UseAbilitySlot(*UI->Hud->Refs->Abilities[size_t(slotIndex)], ignoreCooldown);
}

void GameInst::UseAbilitySlot(UIHudAbilityRefs& slotUI, bool ignoreCooldown)
{
    if (Player->IsDoingAbility())
        return;
    // The fighter can use another ability during the boom box or a super, but during no other.
    const Ref<AbilityInst> running = Player->GetActiveAbility();
    if (running && !Cast<AbilityBoomBox>(running) && !Cast<AbilitySuper>(running))
        return;
    const Ref<SavedAbilitySlot> slot = SaveData->GetAbilityById(slotUI.AbilityId);
    if (!slot || (slot->Timer->IsTicking() && !ignoreCooldown) || !Player->UseAbilityById(slot->Id))
        return;
    Audio->Play(eAudio::UIAbilityClick);
    const Ref<AbilityDef> data = Datas->Abilities->GetById(slot->Id);
    slot->Timer->Start(ignoreCooldown ? 0 : Player->GetAttribValue(eAttrib::AbilityCooldownMul) * data->Cooldown());
    UI->Hud->SetAbilityHighlight(&slotUI, false);
    SpawnTapRing(slotUI.T->Position(), UI->RootT, 1);
}

void GameInst::SpawnTapRing(Vec3 position, const Ref<Transform>& parent, float scale)
{
    SpawnItem(eSpawnable::TapRingUI, position.XY(), {.Parent = parent, .IgnoreTS = true, .ScaleTo = scale});
}

bool GameInst::EquipAbility(eAbility ability)
{
    return EquipAbility(Datas->Abilities->GetByType(ability));
}

bool GameInst::EquipAbility(const Ref<AbilityDef>& ability)
{
    const Ref<SavedAbilitySlot> slot = ability ? SaveData->GetAbilityByTier(ability->Tier) : nullptr;
    if (!slot || slot->Id == ability->Id)
        return false;
    slot->Equip(ability);
    return true;
}

// Locks

bool GameInst::IsAbilityLocked(eAbility ability)
{
    return IsAbilityLocked(Datas->Abilities->GetByType(ability), *SaveData);
}

bool GameInst::IsAbilityLocked(const Ref<AbilityDef>& ability, SavedData& data)
{
    if (!ability)
        return true;
    if (data.IsInsideEvent && ability->UnlockAtEventWave > 0)
        return data.SpecialEvent->Level->WavesCleared < ability->UnlockAtEventWave;
    const SavedProgressXP& progress = SaveData->GetProgressXP();
    switch (ability->UnlockMethod) {
    case eAbilityUnlock::AtPlayerLevel:
        return progress.PlayerLevel < ability->UnlockValue;
    case eAbilityUnlock::AtBeltLevel:
        return progress.BeltLevel < ability->UnlockValue;
    case eAbilityUnlock::Purchased:
        return !data.PurchasedAbilities.Has(ability->Type);
    case eAbilityUnlock::NeverUnlock:
        break;
    }
    return true;
}

// Equips the new ability if its slot is empty, and shows it to the player.
void GameInst::OnAbilityUnlocked(const Ref<AbilityDef>& ability)
{
    const Ref<UIAbilityUnlockContent> content = New<UIAbilityUnlockContent>();
    content->AbilityData = ability;
    const Ref<SavedAbilitySlot> slot = SaveData->GetAbilityByTier(ability->Tier);
    if (slot && !slot->IsEquipped() && EquipAbility(ability))
        content->AbilitySlotUI = UI->Hud->GetAbilitySlot(ability->Tier);
    UI->RequestElement(eUIElement::AbilityUnlock, content);
    SaveData->SetAbilityDirty(ability->Type);
    Metrics->SubmitAbilityUnlock(ability->Tier, ability->Type);
}

void GameInst::OnSpecialUnlocked(const Ref<AttackDef>& attack)
{
    const Ref<UISpecialUnlockContent> content = New<UISpecialUnlockContent>();
    content->SpecialAttackData = attack;
    UI->RequestElement(eUIElement::SpecialUnlock, content);
}

// What the supers have in common

void GameInst::SuperEndBlow(float damage, float radius, const std::string& beamAnim)
{
    ExplosiveDamageV1(Player->Position(), damage, radius, eDamageFlags::None);
    SuperSpawnBeam(beamAnim);
    Audio->Play(eAudio::AbilitySuperEnd, 1.5f);
}

void GameInst::SuperSpawnBeam(const std::string& clipName)
{
    SpawnItem(
        eSpawnable::SuperBeam, Player->Position(), {.ClipName = clipName, .SortOrder = Player->BodySortOrder() + BeamOrder});
}
