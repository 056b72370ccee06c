#include "Game/GameInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/AchDef.h"
#include "Data/Defs/GameMasteryData.h"
#include "Data/Defs/GameXPData.h"
#include "Data/Defs/GearDef.h"
#include "Data/Defs/QuestDef.h"
#include "Data/Defs/SlotItemDef.h"
#include "Data/Defs/SpecialEventDef.h"
#include "Data/Defs/WaveRewardDef.h"
#include "Data/GameData.h"
#include "Data/GameParams.h"
#include "Data/eEnemy.h"
#include "Data/ePet.h"
#include "Data/ePickup.h"
#include "Data/eRewardSource.h"
#include "Frame/Diagnostics.h"
#include "Game/Economy/GameQuests.h"
#include "Save/Records/SavedData.h"
#include "Save/RepairSteps.h"
#include "Util/ZintMath.h"

constexpr int WornGears = int(eGearType::Count);
constexpr int LargestCount = 1'000'000'000; // higher than any player gets, and low enough that adding to it cannot overflow
constexpr int FarthestDate = 31;            // in days; the game itself never stores a date further ahead

// In versions 1 and 2, the map did not store which streets the player had completed.
static void GiveThumbsUp(SavedLevel& map)
{
    const List<eLevel>& levels = GameCode::Datas->GetLevelList(eSpecialEvent::None);
    const int current = levels.IndexOf(map.Current);
    for (int i = 0; i < levels.Count(); ++i) {
        SavedNode& node = map.GetNode(levels[i]);
        if (!node.IsLocked() && i < current)
            node.ThumbsUpFlag = true;
    }
}

// In versions 1 and 2, the player's experience stood in SavedData itself.
static void MoveExperience(SavedData& data)
{
    SavedProgressXP& progress = *data.ProgressXP;
    progress.PlayerLevel = std::max(data.PlayerLevel, 1);
    progress.PlayerXP = data.PlayerXP;
    progress.PlayerXPNormalizedP = data.PlayerXPNormalizedP;
    progress.BeltLevel = data.BeltLevel;
    progress.BeltXP = data.BeltXP;
    progress.BeltXPNormalizedP = data.BeltXPNormalizedP;
}

// Derives what an older saved game lacks. A new version adds a step at the end: an old game then passes through all of them.
// Numbers, pets and the gear in use have been repaired before.
static void MigrateOldVersions(SavedData& data, GameInst&)
{
    const int version = std::exchange(data.Version, SavedData::CURRENT_VERSION);
    if (version <= 0) // a new player
        return;
    if (version < 3) {
        GiveThumbsUp(*data.Level);
        MoveExperience(data);
    }
}

// Checks for counts, and for numbers that tables are indexed with

template <class E> static bool IsKnown(E value)
{
    return int(value) >= 0 && value < E::Count;
}

template <class E> static void KeepKnown(E& value)
{
    if (!IsKnown(value))
        value = E{};
}

template <class E> static void KeepKnown(List<E>& values)
{
    std::erase_if(values, [](E value) { return !IsKnown(value) || value == E::None; });
}

static void KeepCountable(int& count)
{
    count = std::clamp(count, 0, LargestCount);
}

// Returns how many of the purchases are allowed, and could be paid for with the largest balance that can be stored.
static int CountPayable(const MasteryUpgradeDef& upgrade, int purchases)
{
    constexpr auto MostPoints = double(std::numeric_limits<uint64_t>::max());
    double spent = 0;
    for (int bought = 0; bought < purchases; ++bought) {
        spent += double(upgrade.GetCost(bought));
        if (!upgrade.CanUpgrade(bought) || spent > MostPoints)
            return bought;
    }
    return purchases;
}

// Takes the player out of an event that he never entered. Runs first: later steps repair the progress that is in use, the event's
// or the main one.
static void LeaveUnenteredEvent(SavedData& data, GameInst&)
{
    const SavedSpecialEvent& event = *data.SpecialEvent;
    if (event.Type != eSpecialEvent::None && event.EnterCount <= 0)
        data.IsInsideEvent = false;
}

// If the statistics are lost, only the open streets still tell the player's best wave. Runs before the steps that lock all
// streets beyond that wave.
static void RestoreBestWave(SavedData& data, GameInst& game)
{
    if (data.GetHighestWave() > 0)
        return;
    int cleared = 0;
    for (const eLevel street : GameCode::Datas->GetLevelList(eSpecialEvent::None))
        if (const int node = data.Level->FindNode(street); node >= 0 && !data.Level->Nodes[node]->IsLocked())
            cleared = std::max(cleared, game.GetRequiredWave(street));
    if (cleared > 0)
        data.SetStat(eStat::HighestWave, float(cleared + 1));
}

static void RepairLevel(SavedLevel& level)
{
    KeepKnown(level.Current);
    KeepKnown(level.Next);
    std::erase_if(level.Nodes, [](const Ref<SavedNode>& node) { return !IsKnown(node->Level); });
    if (level.WaveIndex < 0 || level.WaveIndex >= level.Waves.Count())
        level.WaveIndex = 0;
    for (int* count : {&level.WavesCleared, &level.FrenzyTries, &level.SpawnKills, &level.SessionEnemyKills,
             &level.SessionWaveKills, &level.SessionHitStreak})
        KeepCountable(*count);
}

static void RepairNumbers(SavedData& data, GameInst&)
{
    RepairLevel(*data.Level);
    RepairLevel(*data.SpecialEvent->Level);
    if (!data.IsTutorial) // the tutorial's waves don't count
        data.Level->WavesCleared = std::min(data.Level->WavesCleared, data.GetHighestWaveCleared());
    KeepKnown(data.SpecialEvent->Type);
    KeepKnown(data.EquippedPet);
    KeepKnown(data.DirtyPets);
    KeepKnown(data.PickupUses);
    std::erase(data.PickupUses, ePickup::BoomBox); // the fighter's dance is not continued after a start
    KeepKnown(data.Beastiary);
    data.AdChestTimerNormal->ChestType = eAdChest::Normal;
    data.AdChestTimerSuper->ChestType = eAdChest::Super;
    std::erase_if(data.MasteryUpgrades, [](const Ref<SavedMasteryUpgrade>& upgrade) { return !IsKnown(upgrade->Attrib); });
    std::erase_if(data.Chests, [](const Ref<SavedChest>& chest) { return !IsKnown(chest->Type); });

    std::ranges::for_each(data.PurchasedItems, KeepCountable);
    for (const Ref<SavedMasteryUpgrade>& upgrade : data.MasteryUpgrades) {
        KeepCountable(upgrade->Count);
        if (const MasteryUpgradeDef* upgradeData = GameCode::Datas->Mastery->GetMasteryUpgrade(upgrade->Attrib))
            upgrade->Count = CountPayable(*upgradeData, upgrade->Count);
    }
    for (const Ref<SavedChest>& chest : data.Chests)
        KeepCountable(chest->Count);
    for (const Ref<SavedScroll>& scroll : data.Scrolls)
        KeepCountable(scroll->Count);
    for (const Ref<SavedPickup>& pickup : data.Pickups)
        KeepCountable(pickup->Weight);
    for (const Ref<BundleTracker>& bundle : data.Bundle->TrackList)
        KeepCountable(bundle->PurchaseCount);
    for (const List<Ref<SavedGear>>* gears : {&data.Gears, &data.SpecialEvent->Gears})
        for (const Ref<SavedGear>& gear : *gears)
            if (gear)
                KeepCountable(gear->Level);
    for (int* count : {&data.MasteryEpicGears, &data.dailyWelcomeBackAdsWatched, &data.WelcomeBackCount, &data.GemRevives,
             &data.SpecialEvent->QuestIndex, &data.SpecialEvent->FreeTokens})
        KeepCountable(*count);
    for (const Ref<SavedPet>& pet : data.Pets)
        pet->Level = std::max(pet->Level, 1);
    for (SavedProgressXP* progress : {data.ProgressXP.Get(), data.SpecialEvent->ProgressXP.Get()})
        progress->PlayerLevel = std::max(progress->PlayerLevel, 1);
}

// Clears dates that were stored while the machine's clock was far ahead. They would hold up offers until then.
static void ForgetFarDates(SavedData& data, GameInst& game)
{
    const DateTime farthest = game.GetTimeNoCheatUTC().AddDays(FarthestDate);
    SavedFeaturedSidekick& pet = *data.FeaturedSidekickInfo;
    if (pet.NextRefreshTime > farthest)
        pet.EndTurn();
    SavedBundle& bundle = *data.Bundle;
    for (int* seconds : {&bundle.Refresh_Unix, &bundle.ShowTime_Unix, &bundle.WaitTime_Unix})
        if (*seconds > farthest.UnixSeconds())
            *seconds = 0;
}

// Gear

static Ref<SavedGear> NewStartingGear(int type)
{
    const Ref<SavedGear> gear = New<SavedGear>(GameParams::StartingGears[type]);
    gear->IsEquipped = true;
    return gear;
}

// Removes pieces of gear that the game doesn't know. A worn one leaves its place empty, so that the pieces behind it keep theirs.
static void DropUnknownGears(List<Ref<SavedGear>>& gears)
{
    for (int i = gears.Count() - 1; i >= 0; --i) {
        const Ref<SavedGear> gear = gears[i];
        if (gear && gear->Level >= 1 && gear->Data())
            continue;
        if (i < WornGears)
            gears[i] = nullptr;
        else
            gears.RemoveAt(i);
    }
}

static void ReplaceGearsWithoutSheet(const List<Ref<SavedGear>>& gears, const PlayerInst& player)
{
    for (const Ref<SavedGear>& gear : gears) {
        const Ref<GearDef> data = gear ? gear->Data() : nullptr;
        if (!data || player.HasSheetForGear(data->Subtype))
            continue;
        GameCode::fatal(
            "Got no sprite sheet for gear subtype in data. Falling back to starting gear. Suspect: " + EnumName(data->Subtype));
        gear->SetId(GameParams::StartingGears[size_t(data->Type)]);
    }
}

static void RepairGears(SavedData& data, GameInst& game)
{
    List<Ref<SavedGear>>& gears = data.GetGears();
    if (gears.Count() < WornGears) {
        gears.clear();
        for (int type = 0; type < WornGears; ++type)
            data.AddGear(NewStartingGear(type), gears);
        for (const Ref<SavedGear>& gear : gears)
            game.GenerateGearPerks(*gear);
    }
    for (int type = 0; type < WornGears; ++type)
        if (gears[type])
            gears[type]->IsEquipped = true;

    DropUnknownGears(gears);
    ReplaceGearsWithoutSheet(gears, *game.Player);
    for (int type = 0; type < WornGears; ++type)
        if (!gears[type] || gears[type]->Data()->Type != eGearType(type))
            gears[type] = NewStartingGear(type);
    for (const Ref<SavedGear>& gear : gears)
        std::erase_if(gear->Perks, [](const Ref<SavedPerk>& perk) { return !perk->Data(); });
}

// At most one daily reward counts down, and at most one waits to be collected. There is always at least one of the two.
static void RepairDailyRewards(SavedData& data, GameInst&)
{
    const List<Ref<SavedDR>>& rewards = data.DailyRewards;
    bool isTicking = false, isPending = false;
    for (const Ref<SavedDR>& reward : rewards) {
        if (reward->State != eDRState::Ticking)
            continue;
        if (std::exchange(isTicking, true)) {
            reward->State = eDRState::Idle;
            GameCode::fatal("More than one DR is ticking. Disabling");
        }
    }
    for (int i = rewards.Count() - 1; i >= 0; --i) {
        if (rewards[i]->State != eDRState::Pending)
            continue;
        if (std::exchange(isPending, true)) {
            rewards[i]->State = eDRState::Collected;
            GameCode::fatal("More than one DR is pending. Disabling");
        }
    }
    if (!isTicking && !isPending)
        rewards[0]->State = eDRState::Pending;
}

bool GameInst::IsInvalidSavedActionSlot(eActionItem item)
{
    if (!IsKnown(item))
        return true;
    const Ref<SlotItemDef> data = SlotItemDef::Get(item);
    return !data || !data->IsSaved();
}

static void RepairActionItems(SavedData& data, GameInst&)
{
    std::erase_if(data.ActionItems, GameInst::IsInvalidSavedActionSlot);
}

static void RepairProgress(SavedData& data, GameInst&)
{
    SavedProgressXP& progress = data.GetProgressXP();
    const GameXPData& belts = *GameCode::Datas->BeltLevels;
    if (progress.BeltLevel > belts.GetMaxLevel())
        GameCode::fatal("Belt level is above max. Should never happen");
    progress.BeltLevel = belts.GetLevelFromXP(progress.BeltXP);

    const GameXPData& levels = *GameCode::Datas->PlayerLevels;
    if (progress.PlayerLevel > levels.GetMaxLevel()) {
        progress.PlayerLevel = levels.GetMaxLevel();
        GameCode::fatal("Player level is above max. Should never happen");
    }
    if (const Ref<XPDef> next = levels.GetDef(progress.PlayerLevel + 1); next && progress.PlayerXP > next->ReqXPTotal) {
        GameCode::fatal("Player had more xp than their next level. Should never happen");
        progress.PlayerXP = next->ReqXPTotal - 1;
    }
    if (const Ref<XPDef> current = levels.GetDef(progress.PlayerLevel); current && progress.PlayerXP < current->ReqXPTotal) {
        GameCode::fatal("Player had less xp than their current level. Should never happen");
        progress.PlayerXP = current->ReqXPTotal;
    }
}

static void RepairPets(SavedData& data, GameInst&)
{
    if (data.EquippedPet != ePet::None && !data.IsPetUnlocked(data.EquippedPet))
        data.UnlockPet(data.EquippedPet);
    for (const Ref<SavedPet>& pet : data.Pets) {
        if (pet->Level <= SavedPet::MaxLevel)
            continue;
        pet->Level = SavedPet::MaxLevel;
        GameCode::fatal("Pet level is above max. Should never happen");
    }
}

static void RepairAbilities(SavedData& data, GameInst& game)
{
    std::erase_if(data.DirtyAbilities, [&](eAbility ability) { return game.IsAbilityLocked(ability); });
    for (const Ref<SavedAbilitySlot>& slot : data.GetAbilities()) {
        if (!slot->IsEquipped())
            continue;
        slot->Data = GameCode::Datas->Abilities->GetById(slot->Id);
        if (!game.IsAbilityLocked(slot->Data, data))
            continue;
        slot->Id = 0;
        slot->Data = nullptr;
        slot->Timer->Stop();
    }
}

static void RepairWaveRewards(SavedData& data, GameInst& game)
{
    GameWRData& table = *GameCode::Datas->WRData;
    std::erase_if(data.WaveRewards, [&](const Ref<SavedWR>& reward) { return !table.IsValidReward(reward->Id); });

    const int highestWave = data.GetHighestWaveCleared();
    if (highestWave >= 1) {
        for (const Ref<WaveRewardDef>& row : table.Items) {
            Ref<SavedWR> reward = data.GetWR(row->Id);
            if (reward && reward->IsCollected() && reward->CollectVersion != row->GetVersion()) {
                // The reward has changed since the player collected it: he can collect the new one, too.
                reward->CollectVersion = row->GetVersion();
                reward->State = eWRState::ReadyToCollect;
                continue;
            }
            if (!reward) {
                reward = New<SavedWR>();
                reward->Id = row->Id;
                data.WaveRewards.push_back(reward);
            }
            game.CheckWR(*reward, highestWave);
        }
    }
    std::ranges::stable_sort(data.WaveRewards, WaveRewardComparer::Instance);
}

static void RepairState(SavedAch& ach)
{
    const uint64_t target = ach.Data()->TargetValue;
    const bool isBegun = ach.IsTicking() || (ach.State == eAchState::Inactive && ach.CurrentValue != 0);
    if (isBegun)
        ach.State = ach.CurrentValue >= target ? eAchState::Complete : eAchState::Ticking;
}

// The achievements of one type follow each other: only one of them is current.
static void ChooseCurrent(const List<Ref<SavedAch>>& chain)
{
    if (chain.empty())
        return;
    if (chain[0]->State == eAchState::Inactive)
        chain[0]->State = eAchState::Ticking;

    auto current = std::ranges::find_if(chain, [](const Ref<SavedAch>& ach) { return ach->IsComplete() || ach->IsTicking(); });
    if (current == chain.end()) {
        const auto collected
            = std::find_if(chain.rbegin(), chain.rend(), [](const Ref<SavedAch>& ach) { return ach->IsCollected(); });
        if (collected == chain.rend())
            return;
        current = std::prev(collected.base());
    }
    (*current)->IsCurrent = true;
    if (const auto next = std::next(current); (*current)->IsCollected() && next != chain.end())
        (*next)->State = eAchState::Ticking;
}

static void RepairAchievements(SavedData& data, GameInst&)
{
    GameAchData& table = *GameCode::Datas->Ach;
    std::erase_if(data.AchList, [&](const Ref<SavedAch>& ach) { return !table.IsValid(ach->Id); });
    for (const Ref<AchDef>& row : table.Items) {
        if (data.GetAch(row->Id))
            continue;
        data.AchList.push_back(New<SavedAch>());
        data.AchList.back()->Id = row->Id;
    }
    for (const Ref<SavedAch>& ach : data.AchList)
        RepairState(*ach);
    for (int type = 0; type < int(eAchType::Count); ++type)
        ChooseCurrent(data.GetAllAchOfType(eAchType(type)));
}

static void RepairMap(SavedData& data, GameInst& game)
{
    game.CheckLevelUnlock(data);
}

// Computes the total experience from the share of the level, because that share is what the player has seen.
static void SetXPFromShare(SavedData& data, GameInst&)
{
    SavedProgressXP& progress = data.GetProgressXP();
    const GameXPData& levels = *GameCode::Datas->PlayerLevels;
    if (levels.IsMaxLevel(progress.PlayerLevel))
        return;
    const auto current = float(levels.GetDef(progress.PlayerLevel)->ReqXPTotal);
    const auto next = float(levels.GetDef(progress.PlayerLevel + 1)->ReqXPTotal);
    const float share = std::clamp(progress.PlayerXPNormalizedP, 0.f, 1.f);
    progress.PlayerXP = ZintMath::Round((next - current) * share + current);
}

void GameInst::CloseBrokenEvent(SavedData& data)
{
    const auto add = [&](eCurrency currency, uint64_t amount) {
        uint64_t& balance = data.Currencies[size_t(currency)];
        balance += std::min(amount, std::numeric_limits<uint64_t>::max() - balance);
    };
    add(eCurrency::Gold, data.SpecialEvent->Gold);
    add(eCurrency::MP, TokenToJadePointsConversion(std::exchange(data.Currencies[size_t(eCurrency::Tokens)], 0)));
    data.SpecialEvent->Reset();
    data.IsInsideEvent = false;
    EventTeleportFlag = eEventTeleport::TeleportOut;
}

static void RepairEvent(SavedData& data, GameInst& game)
{
    SavedSpecialEvent& event = *data.SpecialEvent;
    if (event.Type == eSpecialEvent::None) {
        if (data.IsInsideEvent)
            game.CloseBrokenEvent(data);
        return;
    }
    if (event.FlowState <= 0)
        event.FlowState = data.IsInsideEvent ? SavedSpecialEvent::BeforeBundle : SavedSpecialEvent::BeforeWelcome;
    if (SpecialEventDef::Get(event.Type))
        game.ValidateQuestList(event.Quests);
}

static void RepairQuests(SavedData& data, GameInst& game)
{
    game.ValidateQuestList(data.Quests);
}

std::span<const RepairStep> RepairSteps()
{
    static constexpr RepairStep Steps[] = {
        LeaveUnenteredEvent,
        RestoreBestWave,
        RepairNumbers,
        ForgetFarDates,
        RepairGears,
        RepairDailyRewards,
        RepairActionItems,
        RepairPets,
        MigrateOldVersions,
        RepairProgress,
        RepairAbilities,
        RepairWaveRewards,
        RepairAchievements,
        RepairMap,
        SetXPFromShare,
        RepairEvent,
        RepairQuests,
    };
    return Steps;
}

void GameInst::PostProcessSaveData(SavedData& data)
{
    const bool wasInsideEvent = data.IsInsideEvent;
    // An error in one step must not keep the player out of the game, now and at every later start.
    for (const RepairStep step : RepairSteps())
        Guarded([&] { step(data, *this); });
    if (wasInsideEvent && !data.IsInsideEvent)
        PostProcessSaveData(data); // again: the main game's gear, abilities and experience are in use now
}

// Returns whether the quest's reward is a piece of gear that can still be given. The piece was drawn together with the quest.
static bool HasDrawnGear(const SavedQuest& quest, const QuestDef& data)
{
    const Ref<GearDef> gear = data.RewardType == eReward::Gears ? GearDef::Get(quest.RewardFinalValue) : nullptr;
    return gear && !gear->IsDisabed && gear->Rarity == eRarity(data.RewardValue);
}

void GameInst::ValidateQuestList(List<Ref<SavedQuest>>& quests)
{
    std::erase_if(quests, [&](const Ref<SavedQuest>& quest) {
        if (!quest)
            return false; // a free slot
        if (const Ref<QuestDef> data = quest->Data()) {
            if (!HasDrawnGear(*quest, *data))
                Quests->AssignRewardValue(*quest, data);
            return false;
        }
        GameCode::fatal(fmt::format("EVENT QUEST DOESNT EXIST. SHOULD NOT DELETE DEFS. ID: {}", quest->Id));
        return true;
    });
}
