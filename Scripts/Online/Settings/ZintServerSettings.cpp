#include "Online/Settings/ZintServerSettings.h"
#include "Util/ZintUtils.Text.h"

ZintServerSettings::ZintServerSettings()
{
    SetDefaultStoreItems();
    for (const eZintPlatform platform : {eZintPlatform::Google, eZintPlatform::IOS}) {
        Platforms.push_back(New<PlatformSettingsDef>());
        Platforms.back()->Platform = platform;
    }
}

void ZintServerSettings::PickPlatform(eZintPlatform platform)
{
    const auto found
        = std::ranges::find_if(Platforms, [&](const Ref<PlatformSettingsDef>& entry) { return entry->Platform == platform; });
    CurrentPlatformIndex = found == Platforms.end() ? 0 : int(found - Platforms.begin());
}

Ref<StoreItemOverride> ZintServerSettings::GetOverride(eStoreItemSubtype itemType) const
{
    for (const Ref<StoreItemOverride>& change : StoreOverrides)
        if (change && change->Type == itemType)
            return change;
    return nullptr;
}

void ZintServerSettings::SetDefaultStoreItems()
{
    using enum eStoreItemSubtype;
    StoreItems = {GemBundle_5, GemBundle_10, GemBundle_20, GemBundle_35, GemBundle_50, GemBundle_100, GoldConvert_1,
        GoldConvert_2, GoldConvert_3, MasteryConvert_1, MasteryConvert_2, MasteryConvert_3};
}

double ZintAdSettings::RealTicks() const
{
    return ZintUtils::GetRealtimeTicks(RemainingTime);
}

Ref<BundleDef> ServerBundleSettings::GetBundle(eStoreItemSubtype type) const
{
    for (const Ref<BundleDefGroup>& group : BundleList)
        if (group)
            for (const Ref<BundleDef>& bundle : group->Items())
                if (bundle && bundle->Type == type)
                    return bundle;
    return nullptr;
}
