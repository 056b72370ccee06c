// A settings file may come from a later version of the game, or from anybody. This checks what the game uses as indexes and
// amounts.
#include "Online/Settings/ZintServerSettings.h"
#include "Core/Text.h"
#include "Data/Defs/GameGearData.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/GameData.h"
#include "Types/Json.h"

namespace {

constexpr int MostEventQuests = 100;  // open at once
constexpr size_t LongestOffer = 1000; // characters

template <class E> bool IsKnown(E value)
{
    const std::string_view name = TypeOf<E>().NameOf(int64_t(value));
    return !name.empty() && name != "Count";
}

template <class E> bool IsSome(int value) // known, and not None
{
    return value > 0 && IsKnown(E(value));
}

bool IsSold(eStoreItemSubtype item)
{
    return bool(GameCode::Datas->GetStoreItem(item));
}

bool CanBeGiven(eReward type, int value)
{
    if (type == eReward::Pet)
        return IsSome<ePet>(value);
    if (type == eReward::Costume)
        return IsSome<eCostume>(value);
    if (type == eReward::Ability)
        return IsSome<eAbility>(value);
    if (type == eReward::Gears)
        return GameCode::Datas->Gears->IsValid(value);
    return IsKnown(type) && value >= 0;
}

void Complain(std::string_view key)
{
    Log::Warning(fmt::format("[Server] The settings hold an unknown value in {}: it is left out", key));
}

template <class T, class F> void Keep(List<T>& list, std::string_view key, F isSound)
{
    std::erase_if(list, [&](const T& entry) {
        const bool isDropped = !isSound(entry);
        if (isDropped)
            Complain(key);
        return isDropped;
    });
}

template <class T, class F> void KeepRecords(List<Ref<T>>& list, std::string_view key, F isSound)
{
    std::erase(list, nullptr);
    Keep(list, key, [&](const Ref<T>& entry) { return isSound(*entry); });
}

template <class E> void KnownOr(E& value, std::string_view key, E usual)
{
    if (IsKnown(value))
        return;
    Complain(key);
    value = usual;
}

void NotNegative(int& amount)
{
    amount = std::max(amount, 0);
}

void CheckDivisor(float& divisor, std::string_view key, float usual)
{
    if (divisor > 0)
        return;
    Complain(key);
    divisor = usual;
}

void CheckRevives(ReviveTypeOrder& order)
{
    for (ReviveType* type : {&order.firstRevive, &order.secondRevive, &order.thirdRevivePlus})
        KnownOr(*type, "Revive", ReviveType::AdWatch);
}

void CheckStore(ZintServerSettings& settings)
{
    std::erase(settings.StoreSales, nullptr);
    for (const Ref<TimedSale>& sale : settings.StoreSales)
        KeepRecords(sale->Items, "StoreSales", [](const SaleItem& item) { return IsKnown(item.Type); });
    KeepRecords(settings.StoreOverrides, "StoreOverrides", [](const StoreItemOverride& change) {
        const Ref<StoreItemDef> item = GameCode::Datas->GetStoreItem(change.Type);
        const bool setsReward = change.UseRewardValue && item && !item->Rewards.empty();
        return IsKnown(change.Flag) && (!setsReward || CanBeGiven(item->Rewards.front()->Type, change.RewardValue));
    });
    KeepRecords(settings.StoreBundles->BundleList, "BundleList", [](BundleDefGroup& group) {
        for (Ref<BundleDef>* bundle : {&group.Item1, &group.Item2, &group.Item3})
            if (!*bundle)
                *bundle = New<BundleDef>(); // a missing bundle counts as sold out
        return std::ranges::all_of(group.Items(), [](const Ref<BundleDef>& bundle) { return IsSold(bundle->Type); });
    });
}

void CheckEvent(TimedEvent& event)
{
    Keep(event.Tokens, "Tokens", IsSold);
    KeepRecords(event.Rewards, "Rewards",
        [](const StoreReward& reward) { return CanBeGiven(reward.Type, reward.Value) && reward.SubValue >= 0; });
    KeepRecords(
        event.BundleRows, "BundleRows", [](const EventBundleRow& row) { return std::ranges::all_of(row.Items(), IsSold); });
    event.QuestCount = std::clamp(event.QuestCount, 0, MostEventQuests);
    for (int* tokens : {&event.WelcomeTokens, &event.NormalAdTokenReward, &event.SuperAdTokenReward})
        NotNegative(*tokens);
}

void CheckOffers(ZintServerSettings& settings)
{
    FeaturedSidekickSettings& featured = *settings.FeaturedPetSettings;
    KeepRecords(
        featured.PetRotation, "PetRotation", [](const FeaturedSidekickItem& item) { return IsSome<ePet>(int(item.PetType)); });
    std::erase(featured.FeaturedSales, nullptr);
    KnownOr(settings.InternalAdsSettings->Type, "InternalAdsSettings", eInteralAdType::None);
    NotNegative(settings.InternalAdsSettings->RewardAmount);
    KnownOr(settings.GamePromo->PopupImage, "GamePromo", ePromoImage::Promo_Horizontal1);
    NotNegative(settings.GamePromo->GemReward);
    for (std::string* text : {&settings.GamePromo->Title, &settings.GamePromo->Desc, &settings.GamePromo->Confirm})
        *text = Text::Printable(*text, LongestOffer); // an unknown token is shown as it is
    NotNegative(settings.StoreBundles->starterDuration_min);
    NotNegative(settings.StoreBundles->showDuration_min);
}

void CheckPlatforms(List<Ref<PlatformSettingsDef>>& platforms)
{
    platforms.resize(std::max<size_t>(platforms.size(), 1));
    for (Ref<PlatformSettingsDef>& platform : platforms) {
        if (!platform)
            platform = New<PlatformSettingsDef>();
        Keep(platform->EnabledNotifs, "EnabledNotifs", IsKnown<ePushNotif>);
        std::erase(platform->DevNotes, nullptr);
    }
}

}

Ref<ZintServerSettings> ZintServerSettings::Read(std::string_view json)
{
    const Ref<ZintServerSettings> settings = New<ZintServerSettings>();
    const List<float> usualChestTimes = settings->Misc->AdChestTimes_v2;
    GameplaySettings& growth = *settings->Misc->Gameplay; // ReadText fills this object
    const float usualMagic3 = growth.MAGIC_3, usualMagic4 = growth.MAGIC_4;
    Json::ReadText(json, *settings);

    if (settings->Misc->AdChestTimes_v2.size() < usualChestTimes.size())
        settings->Misc->AdChestTimes_v2 = usualChestTimes;
    CheckDivisor(growth.MAGIC_3, "MAGIC_3", usualMagic3);
    CheckDivisor(growth.MAGIC_4, "MAGIC_4", usualMagic4);
    CheckRevives(*settings->Revive->normal);
    CheckRevives(*settings->Revive->bossMiniBossFrenzy);
    CheckStore(*settings);
    CheckOffers(*settings);
    CheckPlatforms(settings->Platforms);
    KeepRecords(settings->SpecialEvents, "SpecialEvents", [](const TimedEvent& event) { return IsKnown(event.Type); });
    for (const Ref<TimedEvent>& event : settings->SpecialEvents)
        CheckEvent(*event);
    return settings;
}
