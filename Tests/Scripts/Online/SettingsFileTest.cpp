#include "Data/GameData.h"
#include "Online/OnlineTest.h"
#include "Online/Settings/ServerDate.h"
#include "Online/Settings/SettingsCalendar.h"
#include "Util/ZintMiscExtensions.h"

#include <nlohmann/json.hpp>

struct SettingsFileTest : OnlineTest {
    SettingsFileTest()
    {
        GameCode::Datas = New<GameData>();
        GameCode::Datas->Initialize();
    }
    static Ref<ZintServerSettings> Read(std::string_view json) { return ZintServerSettings::Read(json); }
};

TEST_F(SettingsFileTest, WhatMayNotOrNeedNotBeSetKeepsItsDefault)
{
    const std::string defaults = ToJson(New<ZintServerSettings>());
    for (const char* json : {"{}", R"({"Unknown": [1], "misc": 3})", R"({"Misc": null, "Revive": {"normal": null}})",
             R"({"Misc": {"GameAds": {"EnabledLocations": []}}, "CurrentPlatformIndex": 7, "GamePromo": {"IsActive": true}})",
             R"({"Misc": {"Gameplay": {"MAGIC_1": 1e300}, "AdChestTimes_v2": [-1e300, 5]}})",
             R"({"Misc": {"AdChestTimes_v2": [1]}})",
             R"({"StoreBundles": {"BundleList": null}, "SpecialEvents": [null], "StoreSales": [null]})"})
        EXPECT_EQ(ToJson(Read(json)), defaults) << json;
}

TEST_F(SettingsFileTest, NoTextGivesAnObjectAnotherNumber)
{
    const Ref<ReviveConfig> revive = Read(R"({"Revive": {"id": 1, "type": 0}})")->Revive;
    EXPECT_EQ(revive->Id(), revive.Id());
}

TEST_F(SettingsFileTest, TextsOfAnotherShapeAreRefused)
{
    std::string huge = R"({"StoreSales": [{})";
    for (int i = 0; i < 30'000; ++i)
        huge += ",{}";
    const std::string deep = std::string(500'000, '[') + std::string(500'000, ']');
    for (const std::string& json : std::vector<std::string>{"", "[null,null]", "7", R"({"Misc": "x"})", R"({"Misc": [1]})",
             R"({"StoreItems": 3})", R"({"StoreItems": ["Nothing"]})", R"({"TimeStamp": 3})", huge + "]}",
             R"({"StoreItems": )" + deep + "}", R"({"TimeStamp": )" + deep + "}", R"({"StoreBundles": )" + deep + "}"})
        EXPECT_ANY_THROW(Read(json)) << json.substr(0, 40);
    EXPECT_THROW(Read(std::string(3 << 20, '[')), GameError) << "not even parsed";
    EXPECT_EQ(Read(R"({"StoreBundles": {"showDuration_min": -5}})")->StoreBundles->showDuration_min, 0);
    EXPECT_EQ(Read(R"({"Misc": {"PickupSpawnTimeRange": {"x": 1}}})")->Misc->PickupSpawnTimeRange, Vec2(1, 360));
}

TEST_F(SettingsFileTest, ThereIsAlwaysAPlatform)
{
    const std::pair<const char*, eZintPlatform> cases[] = {{"[]", eZintPlatform::Steam}, {"[null]", eZintPlatform::Steam},
        {"[{}]", eZintPlatform::Steam}, {R"([{"Platform": 3}, {"Platform": 4}])", eZintPlatform::IOS},
        {R"([null, {"Platform": 3}, {"Platform": 2}])", eZintPlatform::Google}};
    for (const auto& [list, expected] : cases) {
        const Ref<ZintServerSettings> settings = Read(fmt::format(R"({{"Platforms": {}}})", list));
        settings->PickPlatform(eZintPlatform::Google);
        EXPECT_EQ(settings->CurrentPlatform().Platform, expected) << list;
        EXPECT_TRUE(settings->Ads().GameOverAds);
    }
}

TEST_F(SettingsFileTest, UnknownValuesAreLeftOutWithALineEach)
{
    const Ref<ZintServerSettings> settings = Read(R"({
        "Revive": {"normal": {"firstRevive": 99, "secondRevive": 3}},
        "FeaturedPetSettings": {"PetRotation": [{"PetType": 99}, {"PetType": 4}, {"PetType": 0}]},
        "Platforms": [{"EnabledNotifs": [99, 3, -1]}],
        "StoreOverrides": [{"Type": 6, "UseRewardValue": true, "RewardValue": -5}, {"Type": 7, "Flag": 2}],
        "SpecialEvents": [{"Type": 99}, {"Type": 1, "Tokens": [21, 88], "BundleRows": [{"Item1": 500}, {}],
            "Rewards": [{"Type": 6, "Value": 77}, null, {"Type": 10, "Value": 2}, {"Type": 40}]}]})");
    EXPECT_EQ(settings->Revive->normal->firstRevive, ReviveType::AdWatch);
    EXPECT_EQ(settings->Revive->normal->secondRevive, ReviveType::Gems);
    EXPECT_EQ(settings->FeaturedPetSettings->GetFeaturedPet(0)->PetType, ePet::Dragon);
    EXPECT_EQ(settings->CurrentPlatform().EnabledNotifs, List<ePushNotif>{ePushNotif::WeMissYou});
    EXPECT_FALSE(settings->GetOverride(eStoreItemSubtype::GemBundle_5));
    EXPECT_EQ(settings->SpecialEvents[0]->Rewards[0]->Type, eReward::Costume);
    EXPECT_EQ(Errors.size(), 11u);
    TakeError("[Server] The settings hold an unknown value");
}

TEST_F(SettingsFileTest, TheEnemiesGrowthIsNeverDividedByZeroOrLess)
{
    const Ref<GameplaySettings> refused = Read(R"({"Misc": {"Gameplay": {"MAGIC_3": 0, "MAGIC_4": -20}}})")->Misc->Gameplay;
    EXPECT_EQ(refused->MAGIC_3, 5);
    EXPECT_EQ(refused->MAGIC_4, 20);
    EXPECT_EQ(Errors.size(), 2u);
    TakeError("[Server] The settings hold an unknown value");
    EXPECT_EQ(Read(R"({"Misc": {"Gameplay": {"MAGIC_3": 0.5}}})")->Misc->Gameplay->MAGIC_3, 0.5f);
}

TEST_F(SettingsFileTest, ASalesAmountIsAShare)
{
    const Ref<TimedSale> sale = Read(R"({"StoreSales": [{"Items": [{"Type": 6, "Amount": 3}, {"Type": 7, "Amount": -1},
        {"Type": 8, "Amount": 0.25}, {"Type": 8, "Amount": 0.5}]}]})")
                                    ->StoreSales[0];
    for (const auto& [item, amount] : {std::pair(6, 1.f), {7, 0.f}, {8, 0.25f}, {9, 0.f}})
        EXPECT_EQ(sale->GetSaleAmount(eStoreItemSubtype(item)), amount);
}

TEST(ServerDateTest, ReadsWhatIsUsualInAmericaAndNothingElse)
{
    const DateTime day = DateTime::From(2027, 12, 24), afternoon = DateTime::From(2027, 12, 24, 15);
    const struct {
        DateTime Date;
        std::vector<const char*> Texts;
    } cases[] = {
        {afternoon,
            {"2027/12/24 15:00:00", "12/24/2027 3:00:00 PM", " 2027-12-24T15:00:00.000Z\n", "12/24/2027 15:00", "12/24/27 3 pm",
                "Dec 24, 2027 3:00 PM", "Friday, December 24, 2027 3:00:00 PM"}},
        {day,
            {"2027/12/24", "12/24/2027", "12/24/27", "Dec 24, 2027", "december 24 2027", "24 Dec 2027", "24-Dec-27",
                "2027 Dec 24"}},
        {DateTime::From(2024, 2, 29, 0, 5), {"2/29/2024 12:05:00 am"}},
        {DateTime::From(2024, 5, 1, 12, 5), {"May 1, 2024 12:05:00 PM"}},
        {DateTime::From(2049, 1, 25), {"1/25/49"}},
        {DateTime::From(1950, 1, 25), {"1/25/50"}},
        {DateTime::From(1, 1, 1), {"0001/01/01"}},
    };
    for (const auto& [date, texts] : cases)
        for (const char* text : texts)
            EXPECT_EQ(ServerDate::Read(text), date) << text;
    for (const char* text : {"", "soon", "2023/02/29", "25/1/2000", "0000/01/01", "2000/01/25 24:00:00", "2000/01/25 15",
             "2000/01/25 1:00 x", "20000/01/25", "2000/257/01", "<html>", "Dec 24", "Dec 24, Dec", "Decem 24, 2027", "Dec 2027"})
        EXPECT_FALSE(ServerDate::Read(text)) << text;
}

TEST(PeriodTest, HoursLeft)
{
    using enum eTimeFlags;
    const struct {
        const char *Now, *Start, *End;
        eTimeFlags Flags;
        double Hours; // 0: not active
    } cases[] = {
        {"2027/01/20 10:00", "2027/01/20 10:00", "2027/01/20 12:00", None, 0},
        {"2027/01/20 11:00", "2027/01/20 10:00", "2027/01/20 12:00", None, 1},
        {"2027/01/20 12:00", "2027/01/20 10:00", "2027/01/20 12:00", None, 0},
        {"2027/01/20 11:00", "2027/01/20 10:00", "never", None, 0},
        // A weekly period from Friday to Sunday, on a Wednesday, a Friday and a Sunday. The next week begins on Sunday.
        {"2027/01/20 11:00", "2024/01/05 10:00", "2024/01/07 10:00", Weekly, 0},
        {"2027/01/22 11:00", "2024/01/05 10:00", "2024/01/07 10:00", Weekly, 47},
        {"2027/01/24 09:00", "2024/01/05 10:00", "2024/01/07 10:00", Weekly, 0},
        {"2024/01/31 09:00", "2024/01/30 10:00", "2024/02/02 10:00", Weekly, 0},
        // Despite its name, a monthly period comes once a year. It begins in the week of its date, on the same weekday, here a
        // Tuesday: in 2022 on the 20th, because the 24th is a Saturday.
        {"2024/12/24 01:00", "2019/12/24", "2019/12/26", Monthly, 47},
        {"2022/12/20 01:00", "2019/12/24", "2019/12/26", Monthly, 47},
        {"2022/12/24 01:00", "2019/12/24", "2019/12/26", Monthly, 0},
        {"2024/11/24 01:00", "2019/12/24", "2019/12/26", Monthly, 0},
        // Without a server time, the week would begin on a Sunday before the first date that exists.
        {"0001/01/01", "2024/01/07", "2024/01/12", Weekly, 0},
    };
    const Ref<GameServer> server = New<GameServer>();
    for (const auto& [now, start, end, flags, hours] : cases) {
        server->CurrentTimeUTC = *ServerDate::Read(now);
        const std::optional<TimeSpan> left = server->EvaluateIfPeriodIsActive(server->CurrentTimeUTC, start, end, flags);
        EXPECT_EQ(left.has_value(), hours > 0) << now;
        EXPECT_EQ(left.value_or(TimeSpan()).TotalHours(), hours) << now;
    }
}

TEST(PeriodTest, ARefusedItemStillLearnsItsTime)
{
    const Ref<TimedEvent> event = New<TimedEvent>();
    event->EndTime = "2000/01/26 15:00:00";
    const Ref<TimedEvent> found = New<GameServer>()->FindActiveItem(
        List<Ref<TimedEvent>>{nullptr, event}, DateTime::From(2000, 1, 26, 14), GameServer::IsPlayable);
    EXPECT_NE(found, event);
    EXPECT_FALSE(found->IsActive());
    EXPECT_EQ(event->RemainingTime.TotalHours(), 1);
}

TEST_F(OnlineTest, ForTenYearsAnEventIsNeverThreeWeeksAway)
{
    StartNewPlayer();
    nlohmann::json file = nlohmann::json::parse(StandInServer::OfThisGame().LiveSettings, nullptr, true, true);
    SettingsCalendar::WriteOut(file, DateTime::From(2026, 12, 1), 121);
    const Ref<ZintServerSettings> settings = ZintServerSettings::Read(file.dump());
    DateTime lastEnd = DateTime::From(2026, 12, 1);
    for (const Ref<TimedEvent>& event : settings->SpecialEvents) {
        const double gap = (*ServerDate::Read(event->StartTime) - lastEnd).TotalDays();
        EXPECT_TRUE(gap >= 2 && gap < 21) << event->ToString();
        EXPECT_TRUE(GameServer::IsPlayable(*event));
        lastEnd = *ServerDate::Read(event->EndTime);
    }
    EXPECT_EQ(lastEnd, DateTime::From(2037, 1, 1));
}
