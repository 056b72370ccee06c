#include "Save/Records/SavedGear.h"
#include "Data/Defs/GameGearData.h"
#include "Data/Defs/GearDef.h"
#include "Data/GameData.h"
#include "Game/GameInst.h"
#include "Util/GameMath.h"

constexpr int EventPriceBase = 120;
constexpr int EventPriceGrowth = 20;
constexpr int LevelsPerSurcharge = 5;
constexpr int Surcharge = 1000;

void SavedGear::SetId(int id)
{
    Id = id;
    CachedGearData = nullptr;
}

bool SavedGear::HasPerk(int perkId) const
{
    return std::ranges::any_of(Perks, [&](const Ref<SavedPerk>& perk) { return perk->Id == perkId; });
}

float SavedGear::GetValue() const
{
    const Ref<GearDef> data = Data();
    if (!data)
        return 0;
    float base, growth;
    data->TypeData()->GetValue(data->Rarity, base, growth);
    return GameCode::GetLogScaledValue(base, growth, std::max(Level, 1), GameCode::Game->PlayerAttribMuls[data->Attrib()]);
}

uint64_t SavedGear::GetUpgradePrice() const
{
    const int level = std::max(Level, 1);
    if (GameCode::Game->IsInsideEvent())
        return uint64_t(EventPriceBase + EventPriceGrowth * int64_t(level - 1));
    const Ref<GearDef> data = Data();
    if (!data)
        return 0;
    float base, growth;
    data->TypeData()->GetCost(data->Rarity, base, growth);
    const auto surcharges = float(level / LevelsPerSurcharge);
    return Round<uint64_t>(base + (growth + growth * surcharges) * float(level - 1) + surcharges * Surcharge);
}

Ref<GearDef> SavedGear::Data() const
{
    if (!CachedGearData)
        CachedGearData = GameCode::Datas->Gears->GetById(Id);
    return CachedGearData;
}

std::string SavedGear::ToString() const
{
    return Data() ? Data()->ToString() : fmt::format("<invalid id ({})>", Id);
}

void SavedGear::Retire()
{
    for (const Ref<SavedPerk>& perk : Perks)
        if (perk)
            Objects::Retire(*perk);
    Objects::Retire(*this);
}
