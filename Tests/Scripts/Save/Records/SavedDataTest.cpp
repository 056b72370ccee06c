/*
 * Checks the rules of the saved player record while it is in memory; no test here calls save or
 * load. A test takes the record of the running session through Data, changes fields directly,
 * calls one or more methods and reads the result back. The steps of a test share that one record,
 * so their order matters: a later expectation often rests on what an earlier step left behind.
 * Definitions come from the tables in GameCode::Datas, and tests that depend on the hour set
 * Platform->Time themselves.
 */
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/AchDef.h"
#include "Data/Defs/GameGearData.h"
#include "Data/StoreEnums.h"
#include "Data/StoreReward.h"
#include "Data/ePet.h"
#include "Data/eRewardSource.h"
#include "Scripts/Save/SaveSession.h"

namespace {

struct SavedDataTest : SaveSession {
    // The reference is bound once, after the base class has set up the session. It goes on naming
    // this record even if Game->SaveData is pointed to another one.
    SavedData& Data = *Game->SaveData;

    Ref<SavedGear> AddGear(int id, int level = 1)
    {
        const Ref<SavedGear> gear = New<SavedGear>(id);
        gear->Level = level;
        Data.AddGear(gear, eRewardSource::None);
        return gear;
    }
    // Returns 0 if the table has no gear of this rarity.
    int FirstGear(eRarity rarity)
    {
        for (const Ref<GearDef>& gear : GameCode::Datas->Gears->Items)
            if (gear->Rarity == rarity)
                return gear->Id;
        return 0;
    }
};

}

TEST_F(SavedDataTest, ANewPlayer)
{
    EXPECT_EQ(Data.DayAge, 1);
    EXPECT_EQ(Data.LastSavedDay, DateTime::Now().DayOfYear());
    EXPECT_TRUE(Data.HasFlag(eSaveFlags::IsNew));
    EXPECT_TRUE(Data.Bundle->IsStarter());
    EXPECT_EQ(Data.PurchasedItems.Count(), 90);
    EXPECT_EQ(Data.AdChestTimerSuper->ChestType, eAdChest::Super);
    // The main map and the map of the event must start with the same open levels, in this order.
    for (const Ref<SavedLevel>& level : {Data.Level, Data.SpecialEvent->Level}) {
        List<eLevel> open;
        for (const Ref<SavedNode>& node : level->Nodes)
            if (!node->IsLocked())
                open.push_back(node->Level);
        EXPECT_EQ(open, (List<eLevel>{eLevel::Midtown, eLevel::Subway, eLevel::Mastery, eLevel::Tutorial}));
    }
}

TEST_F(SavedDataTest, UpdateDataRestoresLengthsAndKeepsContents)
{
    // The lists are wrong in both directions: Stats and Pets are too long, and Currencies has two
    // entries instead of four. UpdateData must cut the surplus and fill the gap with zeros without
    // moving what is there, so {7, 8} becomes {7, 8, 0, 0}.
    Data.Stats.resize(size_t(eStat::Count) + 6, 5);
    Data.Currencies = {7, 8};
    Data.Pets.resize(size_t(ePet::Count) + 1);
    // The index is the number of the pet: entry 2 is read back below as ePet::Robot.
    Data.Pets[2]->Level = 50;
    Data.ShopLastTab = eShopTab::Pets;
    Data.UpdateData();
    EXPECT_EQ(Data.Stats.Count(), int(eStat::Count));
    EXPECT_EQ(Data.Currencies, (List<uint64_t>{7, 8, 0, 0}));
    EXPECT_EQ(Data.Pets.Count(), int(ePet::Count));
    EXPECT_EQ(Data.GetPet(ePet::Robot)->Level, 50);
    EXPECT_EQ(Data.DayAge, 1);
    EXPECT_EQ(Data.ShopLastTab, eShopTab::Shop);
}

TEST_F(SavedDataTest, InsideTheEventItsOwnProgressIsInUse)
{
    const int epic = FirstGear(eRarity::Epic);
    const Ref<SavedGear> main = AddGear(epic);
    EXPECT_EQ(Data.MasteryEpicGears, 1);

    // This flag alone decides which gear list and which level the methods work on. The same epic
    // piece added now goes to the event and does not raise MasteryEpicGears.
    Data.IsInsideEvent = true;
    const Ref<SavedGear> inEvent = AddGear(epic);
    EXPECT_EQ(Data.HeadGear(), inEvent);
    EXPECT_EQ(&Data.GetLevel(), Data.SpecialEvent->Level.Get());
    // A daily reward belongs to the main progress even if it is taken inside the event. It is
    // found in the main list after leaving, but it does not count as an epic gear for mastery
    // either.
    const Ref<SavedGear> daily = New<SavedGear>(epic);
    Data.AddGear(daily, eRewardSource::DailyReward);
    EXPECT_EQ(Data.MasteryEpicGears, 1);

    Data.IsInsideEvent = false;
    EXPECT_EQ(Data.Gears, (List<Ref<SavedGear>>{main, daily}));
}

TEST_F(SavedDataTest, PetsGrowToTheHighestLevel)
{
    Data.GetPet(ePet::Pup)->Level = 98;
    EXPECT_EQ(Data.GetPetLevel(ePet::Pup), 0); // locked
    Data.UnlockPet(ePet::Pup);
    // 98 + 7 would pass the highest level, so the pet stops at 100. The second call has nothing
    // left to raise and returns false.
    EXPECT_TRUE(Data.UpgradePet(ePet::Pup, 7));
    EXPECT_FALSE(Data.UpgradePet(ePet::Pup, 7));
    EXPECT_EQ(Data.GetPetPower(), 100);

    // A stored number may name a pet that this game does not have.
    for (const ePet unknown : {ePet(-1), ePet::Count}) {
        // The two values lie just outside the list, one before the first index and one behind the
        // last, so the methods have to check the range before they index.
        Data.EquippedPet = unknown;
        Data.UnlockPet(unknown);
        EXPECT_FALSE(Data.IsPetUnlocked(unknown) || Data.IsPetMaxed(unknown) || Data.UpgradePet(unknown, 1));
        EXPECT_EQ(Data.GetEquippedPetLevel(), 0);
    }

    EXPECT_TRUE(Data.CanBuyPetCards());
    for (const Ref<SavedPet>& pet : Data.Pets) {
        pet->LockState = ePetLock::Unlocked;
        pet->Level = 100;
    }
    EXPECT_FALSE(Data.CanBuyPetCards());
}

TEST_F(SavedDataTest, AchievementsOfATypeRiseWithTheirTargets)
{
    for (const Ref<AchDef>& row : GameCode::Datas->Ach->Items) {
        // Inserting at the front reverses the order of the table, so the rising targets below
        // cannot simply come from the order of insertion.
        Data.AchList.insert(Data.AchList.begin(), New<SavedAch>());
        Data.AchList[0]->Id = row->Id;
    }
    uint64_t last = 0;
    const List<Ref<SavedAch>>& all = Data.GetAllAchOfType(eAchType::CollectGold);
    EXPECT_GT(all.Count(), 1);
    // The exchange stores this target in last and returns the one before it, so neighbours are
    // compared. The first is compared with 0.
    for (const Ref<SavedAch>& ach : all)
        EXPECT_GE(ach->Data()->TargetValue, std::exchange(last, ach->Data()->TargetValue));
    // The list of a type is kept after the first request. Clearing AchList does not empty it, and
    // the next call returns the same list.
    Data.AchList.clear();
    EXPECT_EQ(&Data.GetAllAchOfType(eAchType::CollectGold), &all);
    EXPECT_FALSE(all.empty());
}

TEST_F(SavedDataTest, PlayTimeGrowsByFramesHoweverLongItIs)
{
    // 200 hours are 720000 seconds. A 32-bit float has steps of 1/16 there, and 1/60 is less than
    // half a step, so adding single frames to such a float would change nothing. The 3600 frames
    // must add up to 60 seconds.
    Data.PlayTime = 200 * 3600;
    for (int frame = 0; frame < 60 * 60; ++frame)
        Data.AddPlayTime(1 / 60.f);
    EXPECT_NEAR(Data.PlayTime, 200 * 3600 + 60, 0.1);
}

TEST_F(SavedDataTest, GearPricesFollowTheirLevels)
{
    const Ref<SavedGear> gear = AddGear(1);
    float base, growth;
    gear->Data()->TypeData()->GetCost(gear->Data()->Rarity, base, growth);
    const auto price = [&](int level) {
        gear->Level = level;
        return gear->GetUpgradePrice();
    };
    // The growth is multiplied by the level minus 1, so level 4 costs three growths more than the
    // base. At level 5 the growth counts twice and 1000 is added. Levels below 1 cost as much as
    // level 1.
    EXPECT_EQ(price(1), Round<uint64_t>(base));
    EXPECT_EQ(price(4), Round<uint64_t>(base + growth * 3));
    EXPECT_EQ(price(5), Round<uint64_t>(base + 2 * growth * 4 + 1000));
    EXPECT_EQ(price(-3), price(1));
    // Inside the event the price does not follow the table. The gear is still at level 3 when it
    // is sold, for half of 160.
    Data.IsInsideEvent = true;
    EXPECT_EQ(price(3), 160u);
    EXPECT_EQ(gear->GetSellPrice(), 80u);
    Data.IsInsideEvent = false;

    gear->Level = 0;
    EXPECT_TRUE(std::isfinite(gear->GetValue()));
    gear->SetId(123456);
    EXPECT_EQ(gear->GetUpgradePrice(), 0u);
    EXPECT_EQ(gear->GetValue(), 0);
}

TEST_F(SavedDataTest, TimersKeepTheShareThatIsLeft)
{
    const Ref<SavedTimer> timer = New<SavedTimer>();
    timer->Start(10);
    // 4 of 10 is a share of 0.4, and 0.4 of the new total 5 is 2.
    timer->Value = 4;
    timer->SetTotal(5);
    EXPECT_EQ(timer->Value, 2);
    timer->Stop();
    EXPECT_EQ(timer->Total, 5);

    // A timer that was started with 0 ends at the next tick, even if its total changes.
    timer->Start(0);
    // With a total of 0 the share cannot be found by division. The timer counts as finished:
    // nothing left to fill, and a progress of 1.
    EXPECT_EQ(timer->ProgressFill(), 0);
    EXPECT_EQ(timer->ProgressNormalized(), 1);
    timer->SetTotal(5);
    EXPECT_EQ(timer->Value, 0);
}

TEST_F(SavedDataTest, AnAbilityKeepsItsCooldownWhileItIsPutAway)
{
    const Ref<SavedAbilitySlot> slot = New<SavedAbilitySlot>();
    const Ref<AbilityDef> ability = GameCode::Datas->Abilities->GetById(1);
    slot->Equip(ability);
    EXPECT_TRUE(slot->Timer->IsStopped());
    slot->Timer->Start(10);
    slot->Unequip();
    EXPECT_TRUE(slot->Timer->IsPaused() && !slot->IsEquipped());
    slot->Equip(ability);
    EXPECT_TRUE(slot->Timer->IsTicking());
    // Without a running cooldown there is nothing to pause, so putting the ability away now leaves
    // the timer stopped.
    slot->KillCooldown();
    slot->Unequip();
    EXPECT_TRUE(slot->Timer->IsStopped() && slot->SpawnReadyFX);
}

TEST_F(SavedDataTest, TheBundleIsRefreshedAtFourInTheMorning)
{
    // Each pair holds the current time and the expected refresh. Exactly 04:00 still gives the
    // same moment, and one second later gives the next day, even across the year. In 2040 the
    // seconds no longer fit an int, so the stamp stays at the largest one.
    const std::pair<DateTime, DateTime> cases[] = {
        {DateTime::From(2026, 1, 1, 3, 59, 59), DateTime::From(2026, 1, 1, 4)},
        {DateTime::From(2026, 1, 1, 4), DateTime::From(2026, 1, 1, 4)},
        {DateTime::From(2026, 12, 31, 4, 0, 1), DateTime::From(2027, 1, 1, 4)},
        {DateTime::From(2040, 1, 1), DateTime::FromUnixSeconds(std::numeric_limits<int>::max())},
    };
    for (const auto& [now, refresh] : cases) {
        Platform->Time = now;
        Data.Bundle->SetRefreshStamp();
        EXPECT_EQ(DateTime::FromUnixSeconds(Data.Bundle->Refresh_Unix).Text(), refresh.Text());
    }

    Platform->Time = DateTime::From(2026, 1, 1);
    Data.Bundle->Activate(true);
    EXPECT_EQ(Data.Bundle->ShowSecondsLeft(), 60 * 60);
    EXPECT_EQ(Data.Bundle->WaitSecondsLeft(), 4 * 3600);
    Platform->Time = DateTime::From(2026, 1, 2);
    EXPECT_EQ(Data.Bundle->ShowSecondsLeft() + Data.Bundle->WaitSecondsLeft() + Data.Bundle->RefreshSecondsLeft(), 0);
}

TEST_F(SavedDataTest, BundlesSellOut)
{
    SavedBundle& bundle = *Data.Bundle;
    // Buys three times and writes an x for each purchase after which the bundle is sold out. With
    // a maximum of 3 only the third one does that; with 0 or -1 the first one does.
    const auto purchases = [&](eStoreItemSubtype type, int most) {
        bundle.GetTracker(type).PurchaseCountMax = most;
        std::string soldOut;
        for (int i = 0; i < 3; ++i)
            soldOut += bundle.IncPurchaseCount(type) ? 'x' : '-';
        return soldOut;
    };
    EXPECT_EQ(purchases(eStoreItemSubtype::GemBundle_5, 3), "--x");
    EXPECT_EQ(purchases(eStoreItemSubtype::GemBundle_10, 0), "xxx");
    EXPECT_EQ(purchases(eStoreItemSubtype::GemBundle_20, -1), "xxx");
    EXPECT_EQ(bundle.TrackList.Count(), 3);
    EXPECT_TRUE(bundle.TrackList[1]->IsDead());
    EXPECT_FALSE(bundle.TrackList[2]->IsDead());
}

TEST_F(SavedDataTest, AnEventStartsAnewWithItsShop)
{
    SavedSpecialEvent& event = *Data.SpecialEvent;
    // The item costs 100 tokens. Going from 90 to 100 makes it newly affordable, while going from
    // 100 to 120 does not, because it could be bought before.
    const Ref<StoreReward> reward = New<StoreReward>(eReward::Gems, 1, 100);
    event.Rewards = {reward};
    EXPECT_FALSE(event.CheckCanNewlyAffordItem(100, 120, eCurrency::Tokens));
    EXPECT_FALSE(event.CheckCanNewlyAffordItem(90, 100, eCurrency::Gold));
    EXPECT_FALSE(event.WantWindowCheck);
    EXPECT_TRUE(event.CheckCanNewlyAffordItem(90, 100, eCurrency::Tokens));
    EXPECT_TRUE(event.WantWindowCheck);

    event.FlowState = SavedSpecialEvent::BundleLive;
    event.Gold = 7;
    event.BundleTimeCache = 9;
    event.Abilities[0]->Id = 5;
    // Reset clears the progress but keeps the shop's Rewards and BundleTimeCache. The ability
    // slots remain four in number and become empty.
    event.Reset();
    EXPECT_EQ(event.Rewards, (List<Ref<StoreReward>>{reward}));
    EXPECT_EQ(event.FlowState, SavedSpecialEvent::BeforeWelcome);
    EXPECT_EQ(event.Gold, 0u);
    EXPECT_EQ(event.BundleTimeCache, 9);
    EXPECT_TRUE(event.Level->Nodes.empty());
    EXPECT_EQ(event.Abilities.Count(), 4);
    EXPECT_FALSE(event.Abilities[0]->IsEquipped());
}

TEST_F(SavedDataTest, MapNodesAreMadeWhenAskedFor)
{
    SavedLevel& level = *New<SavedLevel>();
    EXPECT_EQ(level.FindNode(eLevel::Mall), -1);
    // FindNode only searches, but IsLocked adds the missing node, which is why the next search
    // finds it at index 0.
    EXPECT_TRUE(level.IsLocked(eLevel::Mall));
    EXPECT_EQ(level.FindNode(eLevel::Mall), 0);
    level.SetNodeState(eLevel::Mall, eNodeState::Unlocked, true);
    level.SetNodeState(eLevel::Park, eNodeState::Unlocked, false);
    // Park is already unlocked, so asking for the flag now has no effect. The flag is raised only
    // when the state really changes.
    level.SetNodeState(eLevel::Park, eNodeState::Unlocked, true);
    EXPECT_TRUE(level.GetNode(eLevel::Mall).NewUnlockFlag);
    EXPECT_FALSE(level.GetNode(eLevel::Park).NewUnlockFlag);

    level.Waves = {New<SavedWave>(), New<SavedWave>()}; // waves that are not chosen yet
    level.WaveIndex = 2;
    EXPECT_EQ(level.GetMinibossKills(), 0);
    level.Waves[0]->Id = 1001;
    EXPECT_EQ(level.GetMinibossKills(), 1);
}
