// Tests the content as a whole: each number that names a record must find it.
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/AchDef.h"
#include "Data/Defs/AttackDef.h"
#include "Data/Defs/ChestDef.h"
#include "Data/Defs/DailyRewardDef.h"
#include "Data/Defs/DashDef.h"
#include "Data/Defs/EnemyDef.h"
#include "Data/Defs/GameGearData.h"
#include "Data/Defs/GameMasteryData.h"
#include "Data/Defs/GameXPData.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/PerkDef.h"
#include "Data/Defs/PetDef.h"
#include "Data/Defs/PickupDef.h"
#include "Data/Defs/QuestDef.h"
#include "Data/Defs/RarityDef.h"
#include "Data/Defs/ScrollDef.h"
#include "Data/Defs/SecretDef.h"
#include "Data/Defs/SlotItemDef.h"
#include "Data/Defs/SpecialEventDef.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/Defs/WaveDef.h"
#include "Data/Defs/WaveRewardDef.h"
#include "Data/GameData.h"
#include "Data/GameParams.h"
#include "Data/StoreReward.h"

namespace {

// Builds all tables once, with a log handler in place for just that time, and lets the tests share
// the result through GameCode::Datas. The last test builds them a second time in the same
// GameData, so records held from before that are no longer those in the tables.
class ContentTest : public testing::Test {
protected:
    static void SetUpTestSuite()
    {
        // The list is static and would keep its content when the suite is run again in the same
        // process.
        lines.clear();
        // The message is copied into a string, so the list does not depend on how long the log
        // keeps its line.
        const int handler = Log::AddHandler([](const LogLine& line) { lines.push_back(std::string(line.Message)); });
        GameCode::Datas = New<GameData>();
        GameCode::Datas->Initialize();
        // Once the handler is gone, lines logged by the tests themselves cannot be mistaken for
        // complaints of the build.
        Log::RemoveHandler(handler);
    }
    static GameData& Data() { return *GameCode::Datas; }

    // Keeps the order of the table, so comparing two results compares the order of the records as
    // well.
    template <class T> static List<int> Ids(const List<Ref<T>>& records)
    {
        List<int> ids;
        for (const Ref<T>& record : records)
            ids.push_back(record->Id);
        return ids;
    }
    // Checks that a table can be indexed by its enum: as many rows as E has values, and row i with
    // the Id i. E does not appear in the arguments, so the caller has to name it.
    template <class E, class T> static void ExpectOneForEach(const List<Ref<T>>& records)
    {
        // On a wrong size this leaves the helper but not the test that called it, so the other
        // tables are still checked.
        ASSERT_EQ(records.size(), size_t(E::Count));
        for (int i = 0; i < records.Count(); ++i)
            EXPECT_EQ(records[i]->Id, i) << records[i]->RuntimeTypeName();
    }
    // Both ends are included. Newer records may follow.
    template <class T> static void ExpectIds(const List<Ref<T>>& records, int first, int last)
    {
        const List<int> ids = Ids(records);
        for (int id = first; id <= last; ++id)
            EXPECT_TRUE(ids.Has(id)) << records[0]->RuntimeTypeName() << " " << id;
    }

    inline static std::vector<std::string> lines; // what the log said while the tables were built
};

TEST_F(ContentTest, BuildsWithoutComplaint)
{
    // Comparing with an empty list, rather than asking whether it is empty, makes a failure print
    // the messages.
    EXPECT_EQ(lines, std::vector<std::string>());
}

TEST_F(ContentTest, WhatSavedGamesNameByNumberExists)
{
    ExpectOneForEach<eAttackType>(Data().Attacks->Items);
    ExpectOneForEach<eLevel>(Data().Levels->Items);
    ExpectOneForEach<eAbility>(Data().Abilities->Items);
    ExpectOneForEach<eCostume>(Data().Gears->Costumes);
    ExpectOneForEach<ePickup>(Data().Pickups->Items);
    ExpectOneForEach<ePet>(Data().Pets->Items);
    ExpectOneForEach<eSpecialEvent>(Data().SpecialEvents);
    ExpectOneForEach<eEnemy>(Data().Enemies->Items);
    // The thousands of a gear's id stand for its type, so the ids come in three runs with gaps
    // between them: after 56 the next one asked for is 1001.
    ExpectIds(Data().Gears->Items, 1, 56);
    ExpectIds(Data().Gears->Items, 1001, 1049);
    ExpectIds(Data().Gears->Items, 2001, 2041);
    ExpectIds(Data().Quests->Items, 1, 79);
    // Each event numbers its quests from 1 again, so such an id means something only together with
    // its event.
    ExpectIds(Data().SpecialEvents[1]->Quests, 1, 90);
    ExpectIds(Data().SpecialEvents[2]->Quests, 1, 99);
    // The checks above compare Id with the position in the table. This one makes sure that Type
    // leads to the same record.
    for (const eAbility ability : {eAbility::None, eAbility::Lightning, eAbility::ThrowCucumber})
        EXPECT_EQ(Data().Abilities->GetByType(ability)->Type, ability);
}

TEST_F(ContentTest, EveryLevelsWavesAndEnemiesExist)
{
    for (const Ref<LevelDef>& level : Data().Levels->Items) {
        for (const ProgressDef& band : level->ProgressData) {
            // A band without waves would leave nothing to pick from for that part of the level.
            EXPECT_FALSE(band.WaveIds.empty()) << level->ToString();
            for (const int wave : band.WaveIds)
                EXPECT_TRUE(Data().Battle->WaveExists(wave)) << level->ToString() << " " << wave;
            // These are positions in the level's own EnemyTypes, not numbers of enemies: an index
            // of 3 needs at least four entries there.
            for (const int enemy : band.EnemyIndices)
                EXPECT_LT(enemy, level->EnemyTypes.Count()) << level->ToString();
        }
        // Here Value is the enemy's number. An entry with the weight 0 would have no share in a
        // weighted choice, so each must be above it.
        for (const WeightedValue& enemy : level->EnemyTypes) {
            EXPECT_FALSE(EnemyDef::Get(eEnemy(enemy.Value))->IsBOMB()) << level->ToString();
            EXPECT_GT(enemy.Weight, 0);
        }
        // The tutorial is left out, so its boss need not be marked as one in the table of enemies.
        if (level->HasBoss() && level->Type != eLevel::Tutorial)
            EXPECT_TRUE(EnemyDef::Get(level->BossType)->IsBoss()) << level->ToString();
        if (level->HasMiniboss())
            EXPECT_TRUE(EnemyDef::Get(level->MinibossType)->IsMiniboss()) << level->ToString();
        // The wave's id is looked up only where a frenzy can happen, so a level without one need
        // not name a wave.
        if (level->FrenzyChance > 0)
            EXPECT_TRUE(Data().Battle->GetWaveById(level->FrenzyWaveId)->IsFrenzyWave());
    }
}

// A level's bands have no gaps: each wave of a visit belongs to one.
TEST_F(ContentTest, EveryWaveOfAVisitHasItsBand)
{
    for (const Ref<LevelDef>& level : Data().Levels->Items) {
        for (int wave = 0; wave < level->WaveCount; ++wave) {
            // Progress starts at 0 and stays below 1: in a level of ten waves the last is at 0.9.
            // RangeMin belongs to a band and RangeMax does not, so a wave right on a border falls
            // in the later band.
            const float progress = float(wave) / float(level->WaveCount);
            const ProgressDef& band = level->GetProgress(wave);
            EXPECT_TRUE(band.RangeMin <= progress && progress < band.RangeMax) << level->ToString() << " " << wave;
        }
    }
    const Ref<LevelDef> midtown = LevelDef::Get(eLevel::Midtown);
    // The addresses are compared, so GetProgress has to return the row itself and not a copy.
    // Waves 6 and 7 lie on the two sides of the first border.
    EXPECT_EQ(&midtown->GetProgress(6), &midtown->ProgressData[0]);
    EXPECT_EQ(&midtown->GetProgress(7), &midtown->ProgressData[1]);
    EXPECT_EQ(&midtown->GetProgress(13), &midtown->ProgressData[2]);
    EXPECT_EQ(&midtown->GetProgress(15), &midtown->ProgressData[0]); // past the end
}

TEST_F(ContentTest, GearFindsItsPerksItsCostumeAndItsPlace)
{
    GameGearData& gears = *Data().Gears;
    // Holds the rarity of the first ordinary piece met for each subtype.
    std::map<eGearSubtype, eRarity> rarityOfLook;
    for (const Ref<GearDef>& gear : gears.Items) {
        // emplace leaves an entry that is already there, so each piece is compared with the first
        // of its subtype. All ordinary pieces of one look must share one rarity, while costumes
        // may differ.
        if (!gear->IsCostume)
            EXPECT_EQ(rarityOfLook.emplace(gear->Subtype, gear->Rarity).first->second, gear->Rarity) << gear->ToString();
        for (const int perk : gear->PossiblePerks)
            EXPECT_TRUE(Data().Perks->IsValid(perk)) << gear->ToString();
        // Whole division drops the rest: 1049 gives type 1 and 35 gives type 0.
        EXPECT_EQ(gear->Id / 1000, int(gear->Type)) << gear->ToString();
        // The way back from a piece to its costume must work too, for costume pieces only. An
        // ordinary piece such as 1 gives None.
        if (gear->IsCostume)
            EXPECT_NE(Data().GetCostumeType(gear->Id), eCostume::None) << gear->ToString();
    }
    EXPECT_EQ(gears.CostumeGears.size(), 3 * (gears.Costumes.size() - 1)) << "a head, a shirt and pants for each but None";
    for (const Ref<CostumeDef>& costume : gears.Costumes) {
        if (costume->Type == eCostume::None)
            continue;
        EXPECT_EQ(GearDef::Get(costume->HeadId)->Type, eGearType::Head);
        EXPECT_EQ(GearDef::Get(costume->ShirtId)->Type, eGearType::Shirt);
        EXPECT_EQ(GearDef::Get(costume->FootId)->Type, eGearType::Pants);
    }
    // Two rows share the number 35. Players own the ordinary piece, not the costume.
    EXPECT_EQ(GearDef::Get(35)->ToString(), "Epic Head Gear (Id=35)");
    EXPECT_FALSE(GearDef::Get(35)->IsCostume);
    // An id that no row has gives null and not some default piece.
    EXPECT_FALSE(GearDef::Get(999));
    EXPECT_EQ(Data().GetCostumeType(1), eCostume::None);
}

TEST_F(ContentTest, StartingThingsExist)
{
    // The position in the list is the type of the gear, so the entries may not change places. The
    // starting gear of the events follows the same rule.
    for (size_t slot = 0; slot < 3; ++slot)
        EXPECT_EQ(int(GearDef::Get(GameParams::StartingGears[slot])->Type), int(slot));
    for (const int quest : GameParams::StartingQuests)
        EXPECT_FALSE(Data().Quests->GetById(quest)->IsDisabled);
    EXPECT_TRUE(GearDef::Get(GameParams::TutorialBossGearId)->PossiblePerks.size() > 0);
    EXPECT_TRUE(Data().Perks->IsValid(GameParams::TutorialBossGearPerkId));
    for (const Ref<SpecialEventDef>& event : Data().SpecialEvents) {
        for (int slot = 0; slot < event->StartingGear.Count(); ++slot)
            EXPECT_EQ(int(GearDef::Get(event->StartingGear[slot])->Type), slot);
        // Event and level name each other, and both sides must agree.
        for (const eLevel level : event->Levels)
            EXPECT_EQ(LevelDef::Get(level)->EventType, event->Type);
    }
}

TEST_F(ContentTest, AttacksAreComplete)
{
    const GameAttackData& attacks = *Data().Attacks;
    // This compares the order as well, so the special attacks have to stay sorted as they are
    // here.
    EXPECT_EQ(Ids(attacks.SpecialAttacks), List<int>({8, 9, 10, 12, 13, 14, 15}));
    EXPECT_EQ(attacks.NormalAttacks.size(), 15u);
    for (const Ref<AttackDef>& attack : attacks.Items) {
        // These two hold for the row None too, because it is skipped only after them.
        EXPECT_GT(attack->dp.KOForce.SqrLength(), 0) << attack->ToString();
        EXPECT_NE(attack->dp.Bounce, eBounceFlags::None) << attack->ToString();
        if (attack->Type == eAttackType::None)
            continue;
        EXPECT_NE(attack->AttackAnim, eAnimTag::Nothing) << attack->ToString();
        // Comparing the two answers checks both directions: FireBreath must have a negative
        // version, and no other attack may have one.
        EXPECT_EQ(attack->dp.Version < 0, attack->Type == eAttackType::FireBreath) << attack->ToString();
    }
    EXPECT_EQ(attacks.GetAtPlayerLevel(24)->Type, eAttackType::Headbutt);
    EXPECT_FALSE(attacks.GetAtPlayerLevel(8));
    EXPECT_EQ(int(AttackDef::Get(eAttackType::ElectrixKick_2)->EffectAnim), 1073774752);
}

TEST_F(ContentTest, PetsAttacksFindTheirSounds)
{
    // A disabled pet may be unfinished, without sounds, a price or the attribute INT.
    for (const Ref<PetDef>& pet : Data().Pets->Items) {
        if (pet->IsDisabled)
            continue;
        // The sound is found by the attack's variant. A variant without one, such as 9 for
        // Vincent, gives None and no error.
        for (const PetAttackInfo& attack : pet->AttackInfos)
            EXPECT_NE(pet->GetAttackSound(attack.Variant), eAudio::None) << pet->ToString();
        EXPECT_GT(pet->UnlockGemPrice, 0) << pet->ToString();
        EXPECT_TRUE(pet->GetAttrib(eAttrib::INT)) << pet->ToString();
    }
    EXPECT_EQ(PetDef::Get(ePet::Vincent)->GetAttackSound(2), eAudio::SideKickTurtleSaiAttack);
    EXPECT_EQ(PetDef::Get(ePet::Vincent)->GetAttackSound(9), eAudio::None);
    EXPECT_EQ(PetDef::Get(ePet::Elf)->GetAttackSoundPause(eAudio::SidekickElfBlizzardBallVoice), 15);
    EXPECT_EQ(PetDef::Get(ePet::Elf)->GetAttackSoundPause(eAudio::PlayerJump), 3);
}

TEST_F(ContentTest, ShopSellsWhatExists)
{
    // Going through the names of the enum finds a subtype that was added without an item. The test
    // is turned around: an item must be missing exactly when the name starts with
    // TierBundle_BestBuds.
    for (const auto& [name, subtype] : TypeOf<eStoreItemSubtype>().Values)
        if (name != "None" && name != "Count")
            EXPECT_EQ(!Data().GetStoreItem(eStoreItemSubtype(subtype)), name.starts_with("TierBundle_BestBuds")) << name;
    std::set<int> sold;
    for (const Ref<StoreItemDef>& item : Data().StoreItems) {
        // insert reports false for a subtype already in the set, so two items cannot sell under
        // the same one.
        EXPECT_TRUE(sold.insert(int(item->Subtype)).second) << item->ToString();
        // Both directions count: an item sold for money needs a product id, and any other item
        // must have none.
        EXPECT_EQ(item->IsSoldForMoney(), !item->ProductId.empty()) << item->ToString();
        // What Value means depends on Type: the number of a pet for one reward, that of a costume
        // for another.
        for (const Ref<StoreReward>& reward : item->Rewards) {
            if (reward->Type == eReward::Pet)
                EXPECT_FALSE(PetDef::Get(ePet(reward->Value))->IsDisabled) << item->ToString();
            if (reward->Type == eReward::Costume)
                EXPECT_TRUE(Data().GetCostumeData(eCostume(reward->Value))) << item->ToString();
        }
    }
    EXPECT_FALSE(Data().GetStoreItem(eStoreItemSubtype::None));
    EXPECT_EQ(Data().GetStoreItem(eStoreItemSubtype::GemBundle_5)->ToString(), "GemBundle_5 ($4.99)");
    EXPECT_EQ(Data().GetStoreItem(eStoreItemSubtype::CostumePurchase_Fancy)->GetPriceString(), "800");

    // A bundle's rewards can be taken one after the other.
    const Ref<StoreItemDef> bundle = Data().GetStoreItem(eStoreItemSubtype::HalloweenBundle_20);
    const List<eReward> types{eReward::Pet, eReward::Costume};
    // The second argument lists what has been taken already. Without it the pet comes first, after
    // the pet the costume, and when both are taken the result is null.
    const Ref<StoreReward> pet = bundle->GetReward(types);
    EXPECT_EQ(pet->Value, int(ePet::Skeleton));
    const Ref<StoreReward> costume = bundle->GetReward(types, {pet});
    EXPECT_EQ(costume->Value, int(eCostume::Vampire));
    EXPECT_FALSE(bundle->GetReward(types, {pet, costume}));
}

TEST_F(ContentTest, SidelistsOfChestsHaveOneLength)
{
    // The lists are read side by side: entry i of the types, the values and the weights describes
    // one reward, so a missing entry would shift all that follow.
    for (const Ref<ChestDef>& chest : Data().Chests->Items) {
        EXPECT_EQ(chest->RewardTypes.size(), chest->RewardValues.size());
        EXPECT_EQ(chest->RewardTypes.size(), chest->RewardWeights.size());
        // An event's chest may not promise more rewards than it has entries to draw from.
        EXPECT_LE(chest->RewardCount_Event, chest->RewardTypes.Count());
        // The weights need one entry for each eScroll value, but only where the chest can hold
        // scrolls. The same goes for gears and their rarities.
        if (chest->RewardTypes.Has(eReward::Scrolls))
            EXPECT_EQ(chest->ScrollWeights.Count(), int(eScroll::Count));
        if (chest->RewardTypes.Has(eReward::Gears))
            EXPECT_EQ(chest->GearRarityWeights.Count(), int(eRarity::Count));
    }
}

TEST_F(ContentTest, ValuesFromOutsideFindTheFirstRow)
{
    // Enemies and levels answer a value outside their enum with the row None, so the result can be
    // used at once. Costumes, events and abilities answer with null, which callers must test for.
    EXPECT_EQ(EnemyDef::Get(eEnemy(-1))->Type, eEnemy::None);
    EXPECT_EQ(LevelDef::Get(eLevel(1 << 30))->Type, eLevel::None);
    EXPECT_FALSE(CostumeDef::Get(eCostume::Count));
    EXPECT_FALSE(SpecialEventDef::Get(eSpecialEvent(-1)));
    EXPECT_FALSE(Data().Abilities->GetByType(eAbility::Count));
    // The table does have a row 0, and GetByType finds it for None, but GetById treats 0 as no
    // ability.
    EXPECT_FALSE(Data().Abilities->GetById(0));
}

// Saved records and actors keep references to rows, while a reload of the code builds all tables again.
TEST_F(ContentTest, BuildsAgainBesideTheOldRecords)
{
    const Ref<EnemyDef> before = EnemyDef::Get(eEnemy::Rat);
    // The list is copied, so it still holds the old quests once the table has been filled anew.
    const List<Ref<QuestDef>> quests = Data().Quests->Items;
    Data().Initialize();
    EXPECT_TRUE(before);
    // The row must be a new object, not the old one changed in place, while the old one stays
    // alive for those who hold it.
    EXPECT_NE(before, EnemyDef::Get(eEnemy::Rat));
    // The ids must come out the same and in the same order, since a save names a quest by its
    // number.
    EXPECT_EQ(Ids(quests), Ids(Data().Quests->Items));
}

}
