#include "Presentation/Screens/GameUI.h"
#include "Data/Defs/CostumeDef.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/ScrollDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"

// All sprites of the ui bundle serve as one atlas.
Ref<Sprite> GameUI::GetSpriteOrDefault(std::string_view spriteName, Ref<Sprite> other)
{
    if (spriteName.empty())
        return nullptr;
    if (const auto known = AtlasLookup.find(spriteName); known != AtlasLookup.end())
        return known->second;
    const std::string name(spriteName);
    if (const Ref<Sprite> sprite = GameCode::Game->Resources->GetSprite(AB::ui, name))
        return AtlasLookup[name] = sprite;
    Log::Error("[UI] Sprite: \"" + name + "\" was not found by atlas lookup. Using default icon. FIX ME");
    return other;
}

Ref<Sprite> GameUI::GetSpriteOrDefault(std::string_view spriteName, std::string_view otherName)
{
    const Ref<Sprite> sprite = GetSpriteOrDefault(spriteName, Ref<Sprite>());
    return sprite ? sprite : GetSpriteOrDefault(otherName, DefaultIcon);
}

Ref<Sprite> GameUI::GetSprite(std::string_view spriteName)
{
    return GetSpriteOrDefault(spriteName, DefaultIcon);
}

Ref<Sprite> GameUI::GetScrollIcon(int scrollId)
{
    const Ref<ScrollDef> scroll = GameCode::Datas->Scrolls->GetById(scrollId);
    return scroll ? scroll->GetIcon() : GetSprite("Icon_Scroll_Base");
}

Ref<Sprite> GameUI::GetAttribIcon(eAttrib attrib)
{
    switch (attrib) {
    case eAttrib::GoldRateOnline:
    case eAttrib::GoldRateOffline:
        return GameCode::GetCurrencyIcon(eCurrency::Gold);
    case eAttrib::MPRate:
        return GameCode::GetCurrencyIcon(eCurrency::MP);
    default:
        break;
    }
    Ref<Sprite>& icon = AttribIcons[attrib];
    if (!icon)
        icon = GetSpriteOrDefault(fmt::format("Attrib_{}", int(attrib)), "Attrib_0");
    return icon;
}

Ref<Sprite> GameUI::GetBeltIcon(int beltLevel, bool large)
{
    return GetSprite((large ? "Icon_Belt_" : "Icon_Belt_Small_") + std::to_string(beltLevel));
}

Ref<Sprite> GameUI::GetRewardIcon(eReward reward, bool large, int valueId)
{
    switch (reward) {
    case eReward::Gems:
        return large ? GetSprite("GemBundle_Icon_3") : GameCode::GetCurrencyIcon(eCurrency::Gems);
    case eReward::Gold:
        return large ? GetSprite("CashBundle_Icon_3") : GameCode::GetCurrencyIcon(eCurrency::Gold);
    case eReward::Scrolls:
        return GetSprite("Icon_Scroll_Base");
    case eReward::MP:
        return large ? GetSprite("Icon_Mastery_Medal") : GameCode::GetCurrencyIcon(eCurrency::MP);
    case eReward::Gears:
        return valueId <= 0 ? GetSprite("Icon_Gear_Pickup") : GetSprite(fmt::format("Gear_{}", valueId));
    case eReward::Chests:
        return GetSprite("Mastery_Chest_Idle_0");
    case eReward::Pet:
        return GetSprite(fmt::format("Sidekick_Icon_{}", valueId));
    case eReward::Level:
        return LevelDef::Get(eLevel(valueId))->GetIcon();
    case eReward::Tokens:
        return large ? GetSprite("TokenBundle_Icon_2") : GameCode::GetCurrencyIcon(eCurrency::Tokens);
    case eReward::Costume: {
        const Ref<CostumeDef> costume = CostumeDef::Get(eCostume(valueId));
        return costume ? costume->GetIcon() : DefaultIcon;
    }
    default:
        return DefaultIcon;
    }
}

std::string GameUI::GetRewardName(eReward reward, int valueId)
{
    const auto nameOf = [&](const char* prefix, int number) { return GameCode::TOKEN(prefix + std::to_string(number)); };
    switch (reward) {
    case eReward::Gems:
        return GameCode::TOKEN("currency_2");
    case eReward::Gold:
        return GameCode::TOKEN("currency_1");
    case eReward::Scrolls:
        return valueId < 0 ? GameCode::TOKEN("g_scrolls") : nameOf("scroll_name_", valueId + 1);
    case eReward::MP:
        return GameCode::TOKEN("currency_3");
    case eReward::Gears:
        return valueId < 0 ? GameCode::TOKEN("g_gears") : nameOf("gear_name_", valueId);
    case eReward::Pet:
        return nameOf("pet_name_", valueId);
    case eReward::Tokens:
        return GameCode::TOKEN("currency_4");
    case eReward::Costume:
        return nameOf("costume_name_", valueId);
    default:
        return {};
    }
}
