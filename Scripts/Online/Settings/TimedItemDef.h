#pragma once
#include "Core/DateTime.h"
#include "Data/StoreEnums.h"
#include "Data/StoreReward.h"

enum class eTimeFlags : int { None, Weekly, Monthly }; // how a period repeats. Monthly comes back once a year
enum class eVersionCompare : int { GreaterOrEqual, EqualTo, LessThan };

// Something that the settings switch on between two times.
struct TimedItemDef : ZintObject {
    std::string StartTime = "2000/01/25 15:00:00";
    std::string EndTime = "2000/01/25 15:00:00";
    eTimeFlags Recurrence = eTimeFlags::None;
    NOT_FROM_FILE TimeSpan RemainingTime; // the time that was left when the item was found active

    double RealTicks() const; // seconds left now
    bool IsActive() const { return RealTicks() > 0; }
    virtual std::string ToString() const;
};

// A message of the studio to the players of some versions. Its texts are shown as they stand.
struct TimedDevNote : TimedItemDef {
    std::string Version = "1.0.0";
    eVersionCompare Compare = eVersionCompare::GreaterOrEqual;
    int Id = 0;
    std::string MinVersion = "1.0.0";
    std::string Title = "<type title>";
    MARKED(DisplayAttribute{.DisplayFlags = eDisplay::MultiLine}) std::string Message = "<type message>";

    int GetId() const; // the saved game keeps the ids of the notes that the player has seen
    std::string ToString() const override;
};

// The three panels of an event's offer.
struct EventBundleRow : ZintObject {
    eStoreItemSubtype Item1{};
    eStoreItemSubtype Item2{};
    eStoreItemSubtype Item3{};

    std::array<eStoreItemSubtype, 3> Items() const { return {Item1, Item2, Item3}; }
};

struct TimedEvent : TimedItemDef {
    eSpecialEvent Type = eSpecialEvent::None;
    int QuestCount = 0;
    int WelcomeTokens = 0;
    List<eStoreItemSubtype> Tokens{
        eStoreItemSubtype::TokenBundle_5, eStoreItemSubtype::TokenBundle_10, eStoreItemSubtype::TokenBundle_20};
    List<Ref<StoreReward>> Rewards;
    List<Ref<EventBundleRow>> BundleRows; // an event without rows never becomes active
    float BundleDuration_s = 86400;
    float BundleCooldown_s = 28800;
    float BundlePopRate_s = 43200;
    float BundleWelcomePop_s = 43200;
    int NormalAdTokenReward = 75;
    int SuperAdTokenReward = 75;

    std::string ToString() const override;
};

struct SaleItem : ZintObject {
    eStoreItemSubtype Type{};
    float Amount = 0; // a share

    std::string ToString() const { return fmt::format("{} ({}%)", EnumName(Type), Amount * 100); }
};

struct TimedSale : TimedItemDef {
    List<Ref<SaleItem>> Items;
    NOT_FROM_FILE bool IsNew = false; // the player has not looked at the sale yet

    float GetSaleAmount(eStoreItemSubtype itemType) const; // 0 to 1
};
