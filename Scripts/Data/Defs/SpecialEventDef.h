#pragma once
#include "Data/Defs/BaseDef.h"
#include "Data/Enums.h"

struct QuestDef;

// A season with a street, a progress and a currency of its own. The first row is the ordinary street.
struct SpecialEventDef : BaseDef {
    static constexpr float XPGainMul = 2;

    eSpecialEvent Type = eSpecialEvent::None;
    List<eLevel> Levels;        // in the order in which the player visits them
    List<Ref<QuestDef>> Quests; // handed out in this order
    std::string HudEventIcon;
    std::string HudBundleIcon;
    std::string EventPopupWelcomeName;
    std::string EventPopupName;
    std::string EventPopupSummaryName;
    std::string EventPopupBundleName;
    List<int> StartingGear;

    static Ref<SpecialEventDef> Get(eSpecialEvent eventType); // nothing outside the table
    static bool IsValid(eSpecialEvent eventType) { return bool(Get(eventType)); }
    static std::string GetName(eSpecialEvent eventType);
    using BaseDef::GetName;

    Ref<QuestDef> GetQuestById(int id) const;

    std::string GetUncachedDesc() override;
    std::string GetUncachedName() override;
};
