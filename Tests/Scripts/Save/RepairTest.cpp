/*
 * Puts wrong or outdated values into a saved record and checks what Game->PostProcessSaveData
 * makes of them. A test fills Data, calls Repair and reads the same record again, often for
 * several cases in a row, so the repair also has to cope with a record that it has already
 * repaired. What it reports is collected in the session's Errors, where ErrorCount looks for a
 * part of the text. The tests cover both the values that must be put right and the neighbouring
 * ones that must be left as they are.
 */
#include "Data/Defs/AchDef.h"
#include "Data/Defs/GameGearData.h"
#include "Data/Defs/GameXPData.h"
#include "Data/Defs/QuestDef.h"
#include "Data/Defs/WaveRewardDef.h"
#include "Data/GameParams.h"
#include "Data/ePet.h"
#include "Data/ePickup.h"
#include "Scripts/Save/SaveSession.h"

namespace {

struct RepairTest : SaveSession {
    SavedData& Data = *Game->SaveData;

    void Repair() { Game->PostProcessSaveData(Data); }
    List<int> GearIds()
    {
        List<int> ids;
        for (const Ref<SavedGear>& gear : Data.Gears)
            ids.push_back(gear->Id);
        return ids;
    }
    int ErrorCount(std::string_view text) // returns how many errors contain the text
    {
        return int(std::ranges::count_if(Errors, [&](const std::string& line) { return line.find(text) != line.npos; }));
    }

    // Returns a piece that is not the starting one.
    int OtherGear(eGearType type)
    {
        for (const Ref<GearDef>& gear : GameCode::Datas->Gears->GetAllOfType(type))
            if (gear->Id != GameParams::StartingGears[size_t(type)])
                return gear->Id;
        return 0;
    }
    // They are chosen when the fixture is built and differ from the starting pieces 1, 1001 and
    // 2001. That lets a test tell a piece that was kept from one that was replaced.
    const int Hat = OtherGear(eGearType::Head), Shirt = OtherGear(eGearType::Shirt), Pants = OtherGear(eGearType::Pants);
    static constexpr int Unknown = 987654;
};

}

TEST_F(RepairTest, ANewPlayerIsComplete)
{
    Repair();
    EXPECT_EQ(Data.Version, SavedData::CURRENT_VERSION);
    // The first three places of Gears are the worn ones, in the order head, shirt, pants. Pieces
    // behind them are only owned.
    EXPECT_EQ(GearIds(), (List<int>{1, 1001, 2001}));
    EXPECT_TRUE(Data.PantsGear()->IsEquipped);
    EXPECT_EQ(Data.DailyRewards[0]->State, eDRState::Pending);
    EXPECT_EQ(Data.AchList.size(), GameCode::Datas->Ach->Items.size());
    for (int type = 0; type < int(eAchType::Count); ++type)
        EXPECT_TRUE(Data.GetCurrentAch(eAchType(type))->IsTicking());
    EXPECT_TRUE(Errors.empty());
}

TEST_F(RepairTest, WornGearIsHeadShirtAndPants)
{
    struct Case {
        const char* Name;
        List<int> Before, After;
    };
    // A 0 stands for an empty entry. With fewer than three entries the whole starting set is
    // given. Otherwise each worn place is judged alone: an empty, unknown or misplaced piece is
    // replaced by the starting one of that place, so {Shirt, Shirt, Pants} becomes {1, Shirt,
    // Pants}. Behind the third place, empty and unknown entries are removed.
    const Case cases[] = {
        {"all is well", {Hat, Shirt, Pants, Hat}, {Hat, Shirt, Pants, Hat}},
        {"too few", {Hat, Shirt}, {1, 1001, 2001}},
        {"an unknown hat costs nothing else", {Unknown, Shirt, Pants, Unknown, Hat}, {1, Shirt, Pants, Hat}},
        {"a shirt for a hat", {Shirt, Shirt, Pants}, {1, Shirt, Pants}},
        {"nothing worn", {0, 0, 0, 0, Hat}, {1, 1001, 2001, Hat}},
    };
    for (const Case& c : cases) {
        Data.Gears.clear();
        for (const int id : c.Before)
            Data.Gears.push_back(id ? New<SavedGear>(id) : nullptr);
        Repair();
        EXPECT_EQ(GearIds(), c.After) << c.Name;
        EXPECT_TRUE(Data.HeadGear()->IsEquipped) << c.Name;
    }

    Data.Gears[0]->Level = 0;
    // A perk that no table knows is removed, while the shirt that carried it stays.
    Data.Gears[1]->Perks = {New<SavedPerk>(Unknown, 0.1f)};
    Repair();
    EXPECT_EQ(Data.HeadGear()->Level, 1);
    EXPECT_TRUE(Data.ShirtGear()->Perks.empty());
}

TEST_F(RepairTest, OldVersionsAreMigrated)
{
    const List<eLevel>& levels = GameCode::Datas->GetLevelList(eSpecialEvent::None);
    for (const int version : {1, 2, SavedData::CURRENT_VERSION, SavedData::CURRENT_VERSION + 1}) {
        SavedData& data = *New<SavedData>();
        data.Version = version;
        data.Level->Nodes.clear();
        data.Level->Current = levels[2];
        // Level 1 is left out and level 3 lies behind the current level 2. So levels 0, 1 and 3
        // cover the three cases for the thumbs-up: passed, locked, and not yet reached.
        for (const int open : {0, 2, 3})
            data.Level->GetNode(levels[open]).State = eNodeState::Unlocked;
        data.PlayerLevel = 7;
        data.BeltXP = 3;
        // The record under repair has to be the one of the session. The fixture's Data still names
        // the first record, so this test reads only data.
        Game->SaveData = &data;
        Game->PostProcessSaveData(data);
        EXPECT_EQ(data.Version, SavedData::CURRENT_VERSION);
        // Only records below version 3 are migrated: their level 7 and belt experience 3 move into
        // ProgressXP. The others keep the 1 and 0 of a new record, even though the old fields are
        // filled. A version above the current one is set back to it.
        const bool isOld = version < 3;
        EXPECT_EQ(data.ProgressXP->PlayerLevel, isOld ? 7 : 1);
        EXPECT_EQ(data.ProgressXP->BeltXP, isOld ? 3 : 0);
        // The nodes have to be counted first, because GetNode below adds a node that is missing.
        EXPECT_EQ(data.Level->Nodes.Count(), isOld ? levels.Count() : 3);
        EXPECT_EQ(data.Level->GetNode(levels[0]).ThumbsUpFlag, isOld);
        EXPECT_FALSE(data.Level->GetNode(levels[1]).ThumbsUpFlag); // locked
        EXPECT_FALSE(data.Level->GetNode(levels[3]).ThumbsUpFlag); // after the current level
    }
}

TEST_F(RepairTest, OneDailyRewardRunsOrWaits)
{
    using enum eDRState;
    struct Case {
        std::array<eDRState, 3> Before, After;
        int Errors;
    };
    // Of two running rewards the first goes on and the later one becomes idle. Of two pending ones
    // the last stays and the earlier one counts as collected. If none runs or waits, the first
    // becomes pending, and that is no error.
    for (const Case& c :
        {Case{{Idle, Ticking, Ticking}, {Idle, Ticking, Idle}, 1}, Case{{Pending, Pending, Idle}, {Collected, Pending, Idle}, 1},
            Case{{Collected, Idle, Idle}, {Pending, Idle, Idle}, 0},
            Case{{Collected, Ticking, Idle}, {Collected, Ticking, Idle}, 0}}) {
        // The session is the same for all cases, so the message of one case would be counted again
        // in the next.
        Errors.clear();
        for (int i = 0; i < 3; ++i)
            Data.DailyRewards[i]->State = c.Before[i];
        Repair();
        for (int i = 0; i < 3; ++i)
            EXPECT_EQ(Data.DailyRewards[i]->State, c.After[i]);
        EXPECT_EQ(ErrorCount("More than one DR"), c.Errors);
    }
}

TEST_F(RepairTest, LevelsAndExperienceFitTheTables)
{
    const GameXPData& levels = *GameCode::Datas->PlayerLevels;
    SavedProgressXP& progress = *Data.ProgressXP;
    // A player level that is too high is cut to the highest one, and the experience to the total
    // which that level requires. A belt level outside its table goes back to 1 instead of to the
    // top.
    progress.PlayerLevel = levels.GetMaxLevel() + 5;
    progress.PlayerXP = std::numeric_limits<int>::max();
    progress.BeltLevel = 1000;
    Repair();
    EXPECT_EQ(progress.PlayerLevel, levels.GetMaxLevel());
    EXPECT_EQ(progress.PlayerXP, levels.GetDef(progress.PlayerLevel)->ReqXPTotal);
    EXPECT_EQ(progress.BeltLevel, 1);
    EXPECT_EQ(ErrorCount("Should never happen"), 4);

    progress.PlayerLevel = 3;
    // The experience left by the first repair belongs to the highest level and does not fit level
    // 3. It is worked out anew from the stored share: 0.5 lies midway between the totals of levels
    // 3 and 4.
    progress.PlayerXPNormalizedP = 0.5f;
    Repair();
    EXPECT_EQ(progress.PlayerXP, Round((levels.GetDef(3)->ReqXPTotal + levels.GetDef(4)->ReqXPTotal) / 2.f));
}

TEST_F(RepairTest, PetsStayWithinTheirLevelsAndTheEquippedOneIsOwned)
{
    Data.Pets[3]->Level = 150;
    // 100 is still allowed, so only the pet with 150 is reported.
    Data.Pets[4]->Level = 100;
    // Robot was not unlocked before. The repair lets the player keep it equipped and unlocks it.
    Data.EquippedPet = ePet::Robot;
    Repair();
    EXPECT_EQ(Data.Pets[3]->Level, 100);
    EXPECT_EQ(ErrorCount("Pet level"), 1);
    EXPECT_TRUE(Data.IsPetUnlocked(ePet::Robot));
}

TEST_F(RepairTest, AChangedWaveRewardCanBeCollectedAgain)
{
    // The wave is high enough for the reward of this row, so once its state is reset it becomes
    // ready at once.
    Data.SetStat(eStat::HighestWave, 50);
    const Ref<WaveRewardDef> row = GameCode::Datas->WRData->Items[1];
    for (const int id : {row->Id, Unknown}) {
        Data.WaveRewards.push_back(New<SavedWR>());
        Data.WaveRewards.back()->Id = id;
        Data.WaveRewards.back()->State = eWRState::Collected;
        // A version that differs from that of the row means that the reward has changed since it
        // was collected.
        Data.WaveRewards.back()->CollectVersion = row->GetVersion() + 1;
    }
    Repair();
    EXPECT_EQ(Data.GetWR(row->Id)->State, eWRState::ReadyToCollect);
    EXPECT_EQ(Data.GetWR(row->Id)->CollectVersion, row->GetVersion());
    // The unknown reward is gone and those that were missing have been added, one for each row,
    // sorted by the waves they require.
    EXPECT_EQ(Data.WaveRewards.size(), GameCode::Datas->WRData->Items.size());
    int last = 0;
    for (const Ref<SavedWR>& reward : Data.WaveRewards)
        EXPECT_GE(reward->Data()->ReqWavesCleared, std::exchange(last, reward->Data()->ReqWavesCleared));
}

TEST_F(RepairTest, AchievementsFollowOneAnother)
{
    const auto add = [&](int row, eAchState state, uint64_t value) {
        const Ref<AchDef> data = GameCode::Datas->Ach->Items[row];
        Data.AchList.push_back(New<SavedAch>());
        Data.AchList.back()->Id = data->Id;
        Data.AchList.back()->State = state;
        Data.AchList.back()->CurrentValue = value;
    };
    // All achievements of KillBoss are collected already. Those of ReachWave are inactive but hold
    // a value above all their targets, and too large for 32 bits.
    for (int row = 0; row < GameCode::Datas->Ach->Items.Count(); ++row)
        if (GameCode::Datas->Ach->Items[row]->Type == eAchType::KillBoss)
            add(row, eAchState::Collected, 0);
        else if (GameCode::Datas->Ach->Items[row]->Type == eAchType::ReachWave)
            add(row, eAchState::Inactive, 1'000'000'000'000);
    Repair();
    const List<Ref<SavedAch>>& bosses = Data.GetAllAchOfType(eAchType::KillBoss);
    // No achievement follows the last one, so it stays the current one although it is collected.
    EXPECT_EQ(Data.GetCurrentAch(eAchType::KillBoss), bosses.back());
    EXPECT_TRUE(bosses.back()->IsCollected());
    // One repair has to complete the whole chain, not only its first achievement.
    for (const Ref<SavedAch>& ach : Data.GetAllAchOfType(eAchType::ReachWave))
        EXPECT_TRUE(ach->IsComplete());
}

TEST_F(RepairTest, InsideNoEventThePlayerLeavesItWithItsGold)
{
    Data.IsInsideEvent = true;
    // The gold of the event is not lost: 30 is added to the 5 of the main progress, which gives
    // 35. The 70 tokens have no use outside and are cleared.
    Data.SpecialEvent->Gold = 30;
    Data.Currencies = {5, 0, 0, 70};
    Repair();
    EXPECT_FALSE(Data.IsInsideEvent);
    EXPECT_EQ(Data.Gold(), 35u);
    EXPECT_EQ(Data.Tokens(), 0u);
    EXPECT_EQ(Data.SpecialEvent->Gold, 0u);
    EXPECT_EQ(Game->EventTeleportFlag, eEventTeleport::TeleportOut);
}

TEST_F(RepairTest, UnknownQuestsGoAndFreeSlotsStay)
{
    const auto quest = [](int id, int reward = 0) {
        const Ref<SavedQuest> quest = New<SavedQuest>();
        quest->Id = id;
        quest->RewardFinalValue = reward;
        return quest;
    };
    const Ref<SavedQuest> known = quest(GameCode::Datas->Quests->Items[0]->Id);
    // An empty entry is a free slot and keeps its place before the known quest. The unknown quest
    // is taken out of the list, which becomes shorter by one.
    Data.Quests = {quest(Unknown), nullptr, known};
    Repair();
    EXPECT_EQ(Data.Quests, (List<Ref<SavedQuest>>{nullptr, known}));
    EXPECT_EQ(ErrorCount("EVENT QUEST DOESNT EXIST. SHOULD NOT DELETE DEFS. ID: 987654"), 1);
}

// The game uses these numbers as indexes of tables. They may come from a damaged file, or from another version of the game.
TEST_F(RepairTest, NumbersFromTheFileFitTheTables)
{
    // One number is far below the tables and one far above. The third round takes the way of an
    // old version, where the wrong level only reaches ProgressXP through the migration, so the
    // check has to come after it.
    for (const auto& [wrong, version] :
        {std::pair(-99999, SavedData::CURRENT_VERSION), {4711, SavedData::CURRENT_VERSION}, {-99999, 2}}) {
        for (const Ref<SavedLevel>& level : {Data.Level, Data.SpecialEvent->Level}) {
            // GetNode adds a node for a level that does not exist, so the list of nodes holds a
            // wrong entry too and not only Current and Next.
            level->Current = level->Next = level->GetNode(eLevel(wrong)).Level;
            level->WaveIndex = wrong;
        }
        Data.SpecialEvent->Type = eSpecialEvent(wrong);
        Data.EquippedPet = ePet(wrong);
        Data.DirtyPets = {ePet::Pup, ePet(wrong)};
        // Being a value of the enum is not enough here: BoomBox is removed together with the wrong
        // number, and only Pizza stays.
        Data.PickupUses = {ePickup(wrong), ePickup::BoomBox, ePickup::Pizza};
        Data.Beastiary = {eEnemy(wrong)};
        Data.ActionItems = {eActionItem(wrong), eActionItem::ChestAdNormal};
        Data.Abilities[0]->Id = wrong;
        Data.Scrolls[0]->Count = -3;
        Data.ProgressXP->PlayerLevel = wrong;
        Data.ProgressXP->PlayerXP = wrong;
        Data.Version = version;
        Data.PlayerLevel = wrong; // where older versions kept it
        Repair();
        EXPECT_EQ(Data.Level->Current, eLevel::None);
        EXPECT_EQ(Data.Level->FindNode(eLevel(wrong)), -1);
        EXPECT_EQ(Data.SpecialEvent->Level->WaveIndex, 0);
        EXPECT_EQ(Data.SpecialEvent->Type, eSpecialEvent::None);
        EXPECT_EQ(Data.EquippedPet, ePet::None);
        EXPECT_EQ(Data.DirtyPets, (List<ePet>{ePet::Pup}));
        EXPECT_EQ(Data.PickupUses, (List<ePickup>{ePickup::Pizza}));
        EXPECT_TRUE(Data.Beastiary.empty());
        EXPECT_EQ(Data.ActionItems, (List<eActionItem>{eActionItem::ChestAdNormal}));
        EXPECT_FALSE(Data.HasEquippedAbility());
        EXPECT_EQ(Data.Scrolls[0]->Count, 0);
        // The exact level depends on the round, because a number that is too high is not treated
        // like one that is too low. Only the lower bound is common to all of them.
        EXPECT_GE(Data.ProgressXP->PlayerLevel, 1);
    }
}

TEST_F(RepairTest, CountsStayWithinWhatCanBeHad)
{
    constexpr int Most = std::numeric_limits<int>::max();
    const auto buy = [&](eAttrib attrib, int count) {
        Data.MasteryUpgrades.push_back(New<SavedMasteryUpgrade>());
        Data.MasteryUpgrades.back()->Attrib = attrib;
        Data.MasteryUpgrades.back()->Count = count;
    };
    // MPRate has a small limit of its own, 5. ATK is only held below two million, and 700 is an
    // ordinary count that must not be touched.
    buy(eAttrib::MPRate, Most);
    buy(eAttrib::ATK, Most);
    buy(eAttrib::INT, 700);
    Data.Gears = {New<SavedGear>(Hat), New<SavedGear>(Shirt), New<SavedGear>(Pants)};
    Data.Gears[0]->Level = Most;
    Data.MasteryEpicGears = Most;
    Repair();
    EXPECT_EQ(Data.GetMasteryUpgradeCount(eAttrib::MPRate), 5);
    EXPECT_LT(Data.GetMasteryUpgradeCount(eAttrib::ATK), 2'000'000) << "each of them is added up whenever the fighter changes";
    EXPECT_EQ(Data.GetMasteryUpgradeCount(eAttrib::INT), 700);
    EXPECT_LT(Data.HeadGear()->Level, Most) << "one more would make it negative";
    EXPECT_LT(Data.MasteryEpicGears, Most);
}

TEST_F(RepairTest, WithoutStatisticsTheOpenStreetsTellTheBestWave)
{
    Data.Version = SavedData::CURRENT_VERSION;
    for (const eLevel street : {eLevel::Mall, eLevel::Park, eLevel::Hospital})
        Data.Level->SetNodeState(street, eNodeState::Unlocked, false);
    Data.Level->SetNodeState(eLevel::Arcade, eNodeState::Locked, false);
    Data.Level->WavesCleared = 40;
    // This stands for a record that holds no statistics at all, so the best wave has to be derived
    // from the map.
    Data.Stats.SetAbsent();
    Data.UpdateData();
    Repair();
    // The expected wave is the one that Hospital requires. Arcade is locked and must neither count
    // nor be opened, and the separate count of 40 cleared waves stays.
    EXPECT_EQ(Data.GetHighestWaveCleared(), Game->GetRequiredWave(eLevel::Hospital));
    EXPECT_EQ(Data.Level->WavesCleared, 40);
    EXPECT_FALSE(Data.Level->IsLocked(eLevel::Hospital));
    EXPECT_TRUE(Data.Level->IsLocked(eLevel::Arcade));
}
