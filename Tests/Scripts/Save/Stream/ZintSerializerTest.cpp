#include "Save/Stream/ZintSerializer.h"
#include "Data/StoreReward.h"
#include "Data/ePet.h"
#include "Save/Records/SavedData.h"

namespace {

// The format of the saved game: every key with its type, in the order of the file. If a key changes, players lose progress.
constexpr std::pair<const char*, const char*> Format[] = {
    {"SavedData",
        "Version Int; Flags eSaveFlags; PlayerId Int; PlayerName String; AutoLogIn Bool; Secrets List SavedSecret; "
        "EquippedPet ePet; Pets List SavedPet; DirtyPets List ePet; Currencies List ULong; PurchasedItems List Int; "
        "RateUs eRateUsState; SpecialEvent SavedSpecialEvent; IsInsideEvent Bool; Options SavedOptions; DailyRewards List "
        "SavedDR; Beastiary List eEnemy; PlayerLevel Int; PlayerXP Int; PlayerXPNormalizedP Float; BeltLevel Int; BeltXP "
        "Int; BeltXPNormalizedP Float; PurchasedAbilities List eAbility; DirtyAbilities List eAbility; Level SavedLevel; "
        "Gears List SavedGear; ProgressXP SavedProgressXP; Stats List Float; Costumes List SavedGear; Abilities List "
        "SavedAbilitySlot; WaveRewards List SavedWR; MasteryCount Long; MasteryUpgrades List SavedMasteryUpgrade; "
        "MasteryEpicGears Int; Bundle SavedBundle; InternalAd SavedInternalAd; FeaturedSidekickInfo "
        "SavedFeaturedSidekick; Tips List eTipState; Language eLanguage; DebugToggles Int; SuspendTime DateTime; Scrolls "
        "List SavedScroll; Chests List SavedChest; AdChestTimerNormal SavedChestTimer; AdChestTimerSuper SavedChestTimer; "
        "SeenDevNotes List Int; ActionItems List eActionItem; AchList List SavedAch; PickupUses List ePickup; Pickups "
        "List SavedPickup; PickupTimer Float; WelcomeBackCount Int; dailyWelcomeBackAdsWatched Int; "
        "dailyWelcomeBackAdsTimer Float; DayAge Int; LastSavedDay Int; Quests List SavedQuest; QuestRefreshTimer Float; "
        "DisableAds Bool; ShopLastTab eShopTab; ChestsOpened Int; SeenStarterBundle Bool; IsTutorial Bool; PlayTime "
        "Float; First24HoursSpend Int; First3DaysSpend Int; First7DaysSpend Int; First14DaysSpend Int; SpendTotal Int; "
        "GemRevives Int; TotalGems ULong; GamePromoFollowedURLS List String; GamePromoNoThanksURLS List String; "
        "PendingGamePromoReward Int"},
    {"SavedSpecialEvent",
        "TimeLeft Double; Type eSpecialEvent; Gold ULong; FreeTokens Int; HasSeenWelcome Bool; WantWindowCheck Bool; "
        "Level SavedLevel; Gears List SavedGear; ProgressXP SavedProgressXP; Quests List SavedQuest; QuestIndex Int; "
        "QuestCount Int; QuestRefreshTimer Float; Rewards List StoreReward; WelcomeTokens Int; BundleTimer2 Float; "
        "BundleTimer1 Float; FlowState Int; BundleRow0 Int; BundleRow1 Int; BundleRow2 Int; PurchasedItem0 Int; "
        "PurchasedItem1 Int; PurchasedItem2 Int; LastPetLevel Int; LastPetGems Int; Playtime Float; EnterCount Int; "
        "Abilities List SavedAbilitySlot"},
    {"SavedOptions", "Flags eOptionFlags"},
    {"SavedLevel",
        "Current eLevel; Next eLevel; Nodes List SavedNode; ChunkPatternIndex Int; ChunkNextIndex Int; BOMBPallete Int; "
        "BOMBNameVariant Int; Waves List SavedWave; WaveIndex Int; WavesCleared Int; FrenzyTries Int; SpawnKills Int; "
        "SessionEnemyKills Int; SessionWaveKills Int; SessionGoldEarn ULong; SessionHitStreak Int"},
    {"SavedNode", "Level eLevel; State eNodeState; ThumbsUpFlag Bool; NewUnlockFlag Bool"},
    {"SavedWave", "Id Int; Index Int"},
    {"SavedProgressXP",
        "PlayerLevel Int; PlayerXP Int; PlayerXPNormalizedP Float; BeltLevel Int; BeltXP Int; BeltXPNormalizedP Float"},
    {"SavedBundle",
        "State eBundleState; Id Int; FirstPanelIndex Int; SecondPanelIndex Int; ThirdPanelIndex Int; "
        "BoughtFirstThisShowing Bool; BoughtSecondThisShowing Bool; BoughtThirdThisShowing Bool; Timer Float; WaitTime "
        "Float; ShowTime Float; Found_On_Session Int; Refresh_Unix Int; ShowTime_Unix Int; WaitTime_Unix Int; TrackList "
        "List BundleTracker; IsDirty Bool; IsPopped Bool"},
    {"BundleTracker",
        "Type eStoreItemSubtype; PurchaseCount Int; PurchaseCountMax Int; OneTimePurchases Int; OneTimePurchasesMax Int"},
    {"SavedInternalAd", "Type eInteralAdType; ShowCountLeft Int; ShowCountMax Int"},
    {"SavedFeaturedSidekick",
        "PetIndex Int; NewPetIndex Int; SkipFirstNewPet Bool; ShowingNewPet Bool; State eFeaturedSidekickState; "
        "HUDShowTime Float; HUDShowTimeReset Float; LastShownTime DateTime; NextRefreshTime DateTime; PullAttempts Int; "
        "PopCounter Int; ReadyToPop Bool"},
    {"SavedChestTimer", "ChestType eAdChest; Timer Float"},
    {"SavedSecret", "State eSecretState"},
    {"SavedPet", "LockState ePetLock; Level Int"},
    {"SavedDR", "RewardId Int; RewardValue Int; State eDRState; Timer Float; WaitTime Int"},
    {"SavedGear", "Id Int; Level Int; IsEquipped Bool; Perks List SavedPerk; Flags eGearFlags"},
    {"SavedPerk", "Id Int; Value Float"},
    {"SavedAbilitySlot", "Id Int; Timer SavedTimer"},
    {"SavedTimer", "State eTimerState; Value Float; Total Float"},
    {"SavedWR", "Id Int; CollectVersion Int; State eWRState"},
    {"SavedMasteryUpgrade", "Attrib eAttrib; Count Int"},
    {"SavedScroll", "Type eScroll; Timer SavedTimer; Count Int; CountIsNew Bool"},
    {"SavedChest", "Type eChestType; Count Int"},
    {"SavedAch", "Id Int; CurrentValue ULong; State eAchState"},
    {"SavedPickup", "IsFound Bool; Weight Int; IsNew Bool"},
    {"SavedQuest", "Id Int; CurrentValue Int; State eQuestState; RewardFinalValue Int; EventType eSpecialEvent"},
    {"StoreReward", "Type eReward; Value Int; SubValue Int"},
};

std::string Describe(const TypeDesc& type)
{
    if (&type == &TypeOf<DateTime>())
        return "DateTime";
    switch (type.Kind) {
    case TypeKind::Bool:
        return "Bool";
    case TypeKind::Integer:
        return type.Size == 4 ? "Int" : type.IsSigned ? "Long" : "ULong";
    case TypeKind::Float:
        return "Float";
    case TypeKind::Double:
        return "Double";
    case TypeKind::Text:
        return "String";
    case TypeKind::Ref:
        return std::string(type.Element->Name);
    case TypeKind::List:
        return "List " + Describe(*type.Element);
    default:
        return std::string(type.Name);
    }
}

std::string Hex(const auto& value)
{
    BinaryWriter writer;
    ZintSerializer::Serialize(writer, value);
    return fmt::format("{:02X}", fmt::join(writer.Take(), " "));
}

template <class T> T Reread(const T& value, T output = {})
{
    ZintSerializer::ConvertFromData(output, ZintSerializer::ConvertToData(value));
    return output;
}

}

TEST(ZintSerializerTest, RecordsHaveTheKeysOfTheFile)
{
    for (const auto& [name, keys] : Format) {
        const TypeDesc* type = Types::Find(name);
        ASSERT_TRUE(type) << name;
        std::vector<std::string> fields;
        for (const FieldDesc& field : type->Fields)
            if (ZintSerializer::IsSaved(field))
                fields.push_back(fmt::format("{} {}", field.Name, Describe(*field.Type)));
        EXPECT_EQ(fmt::format("{}", fmt::join(fields, "; ")), keys) << name;
    }
}

TEST(ZintSerializerTest, ARecordIsAnObjectWithItsFields)
{
    const Ref<SavedSecret> secret = New<SavedSecret>();
    secret->State = eSecretState::Seen;
    EXPECT_EQ(Hex(secret), "EE 01 00 00 00 05 53 74 61 74 65 11 01 00 00 00");
    EXPECT_EQ(Hex(Ref<SavedSecret>()), "EE FF FF FF FF");
    EXPECT_EQ(Hex(List<int>{3, 4}), "77 02 00 00 00 11 03 00 00 00 11 04 00 00 00");
}

TEST(ZintSerializerTest, APlayerComesBackAsSaved)
{
    const Ref<SavedData> data = New<SavedData>();
    data->PlayerName = "Zoë";
    data->SuspendTime = DateTime::From(2026, 12, 26);
    data->Currencies[1] = ~uint64_t(0);
    data->MasteryCount = -5;
    data->Pets[3]->Level = 42;
    data->EquippedPet = ePet(4711); // a pet of a later version of the game
    data->Quests[1] = New<SavedQuest>();
    data->Bundle = nullptr;
    data->Beastiary.SetAbsent();

    const Ref<SavedData> copy = Reread(data);
    EXPECT_EQ(Hex(copy), Hex(data));
    EXPECT_EQ(copy->PlayerName, "Zoë");
    EXPECT_EQ(copy->SuspendTime, data->SuspendTime);
    EXPECT_EQ(copy->Pets[3]->Level, 42);
    EXPECT_EQ(copy->Pets[3]->Type, ePet::None); // not in the file: SavedData::UpdateData() sets it
    EXPECT_EQ(copy->EquippedPet, ePet(4711));
    EXPECT_TRUE(!copy->Quests[0] && copy->Quests[1] && !copy->Quests[2]);
    EXPECT_FALSE(copy->Bundle);
    EXPECT_TRUE(copy->Beastiary.IsAbsent());
    EXPECT_FALSE(copy->Chests.IsAbsent());
}

TEST(ZintSerializerTest, ListsAreFilledAndNeverShortened)
{
    EXPECT_EQ(Reread<List<int>>({1, 2, 3}, {9, 9, 9, 8, 7}), (List<int>{1, 2, 3, 8, 7}));
    EXPECT_EQ(Reread<List<int>>({1, 2, 3}, {9}), (List<int>{1, 2, 3}));

    // A record in a list may be in use elsewhere, so reading makes new records.
    const Ref<SavedPet> old = New<SavedPet>(), stored = New<SavedPet>();
    stored->Level = 7;
    const List<Ref<SavedPet>> pets = Reread<List<Ref<SavedPet>>>({stored, nullptr}, {old, old, old});
    EXPECT_NE(pets[0], old);
    EXPECT_EQ(pets[0]->Level, 7);
    EXPECT_FALSE(pets[1]);
    EXPECT_EQ(pets[2], old);
    EXPECT_EQ(old->Level, 1);
}

TEST(ZintSerializerTest, ForeignEntriesNeverEndTheRead)
{
    const Ref<SavedQuest> quest = New<SavedQuest>();
    quest->CurrentValue = 5;
    Ref<SavedQuest> output = quest;
    ZintSerializer::ConvertFromData(output, ZS_SerializedObject{{"Id", "text"}, {"State", 1.5f}, {"Unknown", ZS_List{1}}});
    EXPECT_EQ(output, quest); // filled in place
    EXPECT_EQ(quest->Id, -99999);
    EXPECT_EQ(quest->State, eQuestState::Complete);
    EXPECT_EQ(quest->CurrentValue, 5);

    Ref<SavedData> data = New<SavedData>();
    const DateTime time = data->SuspendTime = DateTime::From(2000, 1, 1);
    ZintSerializer::ConvertFromData(data,
        ZS_SerializedObject{{"SuspendTime", int64_t(-1)}, {"Level", 3}, {"PlayerName", 3}, {"Gold", 3}, {"MasteryCount", 3},
            {"AutoLogIn", 1}, {"Pets", "x"}});
    EXPECT_EQ(data->SuspendTime, time);
    EXPECT_FALSE(data->Level);
    EXPECT_EQ(data->PlayerName, "");
    EXPECT_EQ(data->MasteryCount, 0);
    EXPECT_TRUE(data->AutoLogIn);
    EXPECT_TRUE(data->Pets.IsAbsent());

    ZintSerializer::ConvertFromData(data, 3);
    EXPECT_FALSE(data);
}

TEST(ZintSerializerTest, AFailedReadLeavesTheOutputAlone)
{
    const uint8_t bytes[] = {0xEE, 1, 0, 0, 0, 1, 'A', 9};
    BinaryReader reader(bytes);
    Ref<SavedData> data;
    EXPECT_EQ(ZintSerializer::Deserialize(reader, data).Message, "Unknown type code `9` at position `8`");
    EXPECT_FALSE(data);
}
