#include "Save/Records/SavedData.h"
#include "Core/Text.h"
#include "Data/Defs/AchDef.h"
#include "Data/Defs/CostumeDef.h"
#include "Data/Defs/GearDef.h"
#include "Data/Defs/PetDef.h"
#include "Data/Defs/PickupDef.h"
#include "Data/Defs/ScrollDef.h"
#include "Data/GameData.h"
#include "Data/GameMisc.h"
#include "Data/GameParams.h"
#include "Data/eRewardSource.h"
#include "Util/ZintListExtensions.h"
#include "Util/ZintUtils.h"

constexpr int ScrollCount = int(eScroll::Count);
constexpr int PickupCount = int(ePickup::Count);
constexpr int PetCount = int(ePet::Count);
constexpr int QuestCount = 3;
constexpr float StarterBundleShowTime = 259200;

template <class T> static void AddOnce(List<T>& list, T value)
{
    if (!list.Has(value))
        list.push_back(value);
}

SavedData::SavedData()
{
    Bundle->Id = SavedBundle::StarterId;
    Bundle->ShowTime = StarterBundleShowTime;
    AdChestTimerNormal->ChestType = eAdChest::Normal;
    AdChestTimerSuper->ChestType = eAdChest::Super;
    UpdateData();
    SetupLevel(*Level);
    SetupLevel(*SpecialEvent->Level);
}

void SavedData::UpdateData()
{
    Currencies.resize(size_t(eCurrency::Count));
    Stats.resize(size_t(eStat::Count));
    ZintUtils::UpdateList(Abilities, int(eAbilityTier::Count), true);
    if (SpecialEvent)
        ZintUtils::UpdateList(SpecialEvent->Abilities, int(eAbilityTier::Count), true);
    Tips.resize(size_t(eTip::Count));
    ZintUtils::UpdateList(Secrets, int(eSecret::Count), true);
    PurchasedItems.resize(size_t(eStoreItemSubtype::Count));
    ZintUtils::UpdateList(Scrolls, ScrollCount, true);
    for (int i = 0; i < ScrollCount; ++i)
        Scrolls[i]->Type = eScroll(i);
    ZintUtils::UpdateList(Pickups, PickupCount, true);
    for (int i = 0; i < PickupCount; ++i)
        Pickups[i]->Type = ePickup(i);
    ZintUtils::UpdateList(DailyRewards, GameParams::DRCount, true);
    Quests.resize(QuestCount); // empty ones are free slots
    ZintUtils::UpdateList(Pets, PetCount, true);
    for (int i = 0; i < PetCount; ++i)
        Pets[i]->Type = ePet(i);

    if (const int today = DateTime::Now().DayOfYear(); today != LastSavedDay) {
        LastSavedDay = today;
        ++DayAge;
    }
    ShopLastTab = eShopTab::Shop;
}

void SavedData::SetupLevel(SavedLevel& level)
{
    for (const eLevel open : {eLevel::Midtown, eLevel::Subway, eLevel::Mastery, eLevel::Tutorial})
        level.SetNodeState(open, eNodeState::Unlocked, false);
}

void SavedData::SetFlag(eSaveFlags flag, bool value)
{
    Flags = eSaveFlags(value ? int(Flags) | int(flag) : int(Flags) & ~int(flag));
}

void SavedData::SetPlayerName(std::string_view name)
{
    PlayerName = Text::Clean(name);
}

Ref<SavedGear> SavedData::GetGear(int id)
{
    return FindValue(GetGears(), [&](const Ref<SavedGear>& gear) { return gear->Id == id; });
}

int SavedData::GetGearCount(eGearType type)
{
    return int(std::ranges::count_if(GetGears(), [&](const Ref<SavedGear>& gear) { return gear->Data()->Type == type; }));
}

Ref<SavedGear> SavedData::GetGearWithPerk()
{
    return FindValue(GetGears(), [](const Ref<SavedGear>& gear) { return !gear->Perks.empty(); });
}

void SavedData::AddGear(const Ref<SavedGear>& gear, eRewardSource source)
{
    AddGear(gear, IsInsideEvent && source != eRewardSource::DailyReward ? SpecialEvent->Gears : Gears);
}

void SavedData::AddGear(const Ref<SavedGear>& gear, List<Ref<SavedGear>>& gears)
{
    if (!gear)
        return;
    gears.push_back(gear);
    const Ref<GearDef> data = gear->Data();
    if (data && data->Rarity == eRarity::Epic && !IsInsideEvent)
        ++MasteryEpicGears;
}

Ref<SavedAbilitySlot> SavedData::GetAbilityById(int abilityId)
{
    return FindValue(GetAbilities(), [&](const Ref<SavedAbilitySlot>& slot) { return slot->Id == abilityId; });
}

bool SavedData::HasEquippedAbility()
{
    return std::ranges::any_of(GetAbilities(), [](const Ref<SavedAbilitySlot>& slot) { return slot->IsEquipped(); });
}

bool SavedData::HasMoreFrenchyFries() const
{
    return GetLevel().FrenzyTries < GameParams::FrenzyTriesCount;
}

bool SavedData::SetStatIfHigher(eStat stat, float value)
{
    const bool isHigher = value > GetStat(stat);
    if (isHigher)
        SetStat(stat, value);
    return isHigher;
}

int SavedData::GetHighestWave() const
{
    return Truncate(GetStat(eStat::HighestWave));
}

Ref<SavedPet> SavedData::GetPet(ePet pet) const
{
    return GetValueOrDefaultAt(Pets, int(pet));
}

int SavedData::GetPetLevel(ePet type) const
{
    const Ref<SavedPet> pet = GetPet(type);
    return pet && pet->IsUnlocked() ? pet->Level : 0;
}

int SavedData::GetEquippedPetLevel() const
{
    const Ref<SavedPet> pet = GetPet(EquippedPet);
    return pet && EquippedPet != ePet::None ? pet->Level : 0;
}

bool SavedData::IsPetUnlocked(ePet type) const
{
    const Ref<SavedPet> pet = GetPet(type);
    return pet && pet->IsUnlocked();
}

void SavedData::UnlockPet(ePet type)
{
    if (const Ref<SavedPet> pet = GetPet(type))
        pet->LockState = ePetLock::Unlocked;
}

bool SavedData::UpgradePet(ePet type, int amount)
{
    const Ref<SavedPet> pet = GetPet(type);
    if (!pet || pet->IsMaxed())
        return false;
    pet->Level = std::min(pet->Level + std::min(amount, SavedPet::MaxLevel), SavedPet::MaxLevel);
    return true;
}

bool SavedData::IsPetMaxed(ePet type) const
{
    const Ref<SavedPet> pet = GetPet(type);
    return pet && pet->IsMaxed();
}

bool SavedData::IsPetCloseToMaxed(ePet type, int closeness) const
{
    const Ref<SavedPet> pet = GetPet(type);
    return pet && pet->Level + closeness >= SavedPet::MaxLevel;
}

int SavedData::GetPetPower() const
{
    int power = 0;
    for (const Ref<SavedPet>& pet : Pets)
        if (pet->IsUnlocked())
            power += pet->Level;
    return power;
}

bool SavedData::CanBuyPetCards() const
{
    return std::any_of(Pets.begin() + 1, Pets.end(), [](const Ref<SavedPet>& pet) {
        const Ref<PetDef> data = pet->Data();
        if (data->IsDisabled || (pet->IsUnlocked() && pet->IsMaxed()))
            return false;
        return data->UnlockMethod == ePetUnlock::InCardPack
            || (data->UnlockMethod == ePetUnlock::PromoExclusive && pet->IsUnlocked());
    });
}

void SavedData::SetDirtyPet(ePet pet)
{
    AddOnce(DirtyPets, pet);
}

void SavedData::SetAbilityDirty(eAbility ability)
{
    AddOnce(DirtyAbilities, ability);
}

Ref<SavedAch> SavedData::GetAch(int id) const
{
    return FindValue(AchList, [&](const Ref<SavedAch>& ach) { return ach->Id == id; });
}

const List<Ref<SavedAch>>& SavedData::GetAllAchOfType(eAchType type)
{
    std::optional<List<Ref<SavedAch>>>& found = At(AchLookup, size_t(type));
    if (found)
        return *found;
    found.emplace();
    std::ranges::copy_if(
        AchList, std::back_inserter(*found), [&](const Ref<SavedAch>& ach) { return ach->Data()->Type == type; });
    std::ranges::stable_sort(*found, {}, [](const Ref<SavedAch>& ach) { return ach->Data()->TargetValue; });
    return *found;
}

Ref<SavedAch> SavedData::GetCurrentAch(eAchType type)
{
    return FindValue(GetAllAchOfType(type), [](const Ref<SavedAch>& ach) { return ach->IsCurrent; });
}

bool SavedData::HasCompletedAch() const
{
    return std::ranges::any_of(AchList, [](const Ref<SavedAch>& ach) { return ach->IsComplete(); });
}

Ref<SavedWR> SavedData::GetWR(int id) const
{
    return FindValue(WaveRewards, [&](const Ref<SavedWR>& reward) { return reward->Id == id; });
}

eWRState SavedData::GetWRState(int id) const
{
    const Ref<SavedWR> reward = GetWR(id);
    return reward ? reward->State : eWRState::NotCollected;
}

bool SavedData::HasCompletedWR() const
{
    return std::ranges::any_of(WaveRewards, [](const Ref<SavedWR>& reward) { return reward->IsReadyToCollect(); });
}

bool SavedData::HasCollectedWR() const
{
    return std::ranges::any_of(WaveRewards, [](const Ref<SavedWR>& reward) { return reward->IsCollected(); });
}

Ref<SavedDR> SavedData::GetDRWithState(eDRState state) const
{
    return FindValue(DailyRewards, [&](const Ref<SavedDR>& reward) { return reward->State == state; });
}

void SavedData::AddScroll(eScroll type, int count)
{
    const Ref<SavedScroll> scroll = GetScroll(type);
    scroll->Count += count;
    scroll->CountIsNew = true;
}

Ref<SavedScroll> SavedData::GetActiveScroll(eScroll type) const
{
    const Ref<SavedScroll> scroll = GetScroll(type);
    return scroll->IsActive() ? scroll : nullptr;
}

int SavedData::GetActiveScrollCount() const
{
    return int(std::ranges::count_if(Scrolls, [](const Ref<SavedScroll>& scroll) { return scroll->IsActive(); }));
}

bool SavedData::HasScroll(std::optional<eScroll> type) const
{
    return std::ranges::any_of(
        Scrolls, [&](const Ref<SavedScroll>& scroll) { return scroll->Count > 0 && (!type || scroll->Type == *type); });
}

bool SavedData::HasNewScroll(std::span<const eScroll> excluded) const
{
    return std::ranges::any_of(Scrolls, [&](const Ref<SavedScroll>& scroll) {
        return scroll->CountIsNew && std::ranges::find(excluded, scroll->Data()->Type) == excluded.end();
    });
}

Ref<SavedPickup> SavedData::GetPickup(ePickup pickup) const
{
    return GetValueOrDefaultAt(Pickups, int(pickup));
}

int SavedData::GetPickupsFound_NonSpecial() const
{
    return int(std::ranges::count_if(
        Pickups, [](const Ref<SavedPickup>& pickup) { return pickup->IsFound && !pickup->Data()->IsSpecialItem(); }));
}

bool SavedData::HasNewPickup() const
{
    return std::ranges::any_of(
        Pickups, [](const Ref<SavedPickup>& pickup) { return pickup->IsNew && !pickup->Data()->IsSpecialItem(); });
}

void SavedData::ResetPickupTimer()
{
    const Vec2 range = GameCode::Datas->Misc->PickupSpawnTimeRange;
    PickupTimer = Random::Range(range.x, range.y);
}

int SavedData::FindCostumeGear(int id) const
{
    const auto found = std::ranges::find_if(Costumes, [&](const Ref<SavedGear>& gear) { return gear->Id == id; });
    return found == Costumes.end() ? GameCode::NOTFOUND : int(found - Costumes.begin());
}

Ref<SavedGear> SavedData::GetCostumeGear(int id) const
{
    return GetValueOrDefaultAt(Costumes, FindCostumeGear(id));
}

Ref<SavedGear> SavedData::GetCostumeGear(eGearType type) const
{
    return GetValueOrDefaultAt(Costumes, int(type));
}

bool SavedData::IsCostumeEquipped(int id) const
{
    return std::ranges::any_of(Costumes, [&](const Ref<SavedGear>& gear) { return gear->Id == id && gear->IsEquipped; });
}

bool SavedData::HasCostume(eCostume costume) const
{
    const Ref<CostumeDef> data = GameCode::Datas->GetCostumeData(costume);
    return data && HasCostumeGear(data->HeadId) && HasCostumeGear(data->ShirtId) && HasCostumeGear(data->FootId);
}

void SavedData::EquipCostume(eCostume costume)
{
    if (!HasCostume(costume))
        return;
    const Ref<CostumeDef> data = GameCode::Datas->GetCostumeData(costume);
    size_t place = 0; // the worn pieces stand first, in this order
    for (const int id : {data->HeadId, data->ShirtId, data->FootId}) {
        Ref<SavedGear>& worn = Costumes[place++];
        worn->IsEquipped = false;
        std::swap(worn, Costumes[size_t(FindCostumeGear(id))]);
        worn->IsEquipped = true;
    }
}

bool SavedData::HasCostumeEquipped(eGearType type) const
{
    const Ref<SavedGear> gear = GetCostumeGear(type);
    return gear && gear->IsEquipped;
}

bool SavedData::HasCostumeEquipped() const
{
    return std::ranges::any_of(Costumes, [](const Ref<SavedGear>& gear) { return gear->IsEquipped; });
}

Ref<SavedMasteryUpgrade> SavedData::GetMasteryUpgrade(eAttrib attrib) const
{
    return FindValue(MasteryUpgrades, [&](const Ref<SavedMasteryUpgrade>& upgrade) { return upgrade->Attrib == attrib; });
}

int SavedData::GetMasteryUpgradeCount(eAttrib attrib) const
{
    const Ref<SavedMasteryUpgrade> upgrade = GetMasteryUpgrade(attrib);
    return upgrade ? upgrade->Count : 0;
}

Ref<SavedChest> SavedData::GetChest(eChestType type) const
{
    return FindValue(Chests, [&](const Ref<SavedChest>& chest) { return chest->Type == type; });
}

void SavedData::AddChest(eChestType type, int count)
{
    Ref<SavedChest> chest = GetChest(type);
    if (!chest) {
        chest = New<SavedChest>();
        chest->Type = type;
        Chests.push_back(chest);
    }
    chest->Count += count;
}

void SavedData::SeenEnemy(eEnemy enemy)
{
    AddOnce(Beastiary, enemy);
}
