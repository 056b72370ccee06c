/*
 * Looks up levels, finds the part of a visit that a wave belongs to, and builds names from Type
 * and icons from IconName.
 */
#include "Data/Defs/LevelDef.h"

#include "Data/GameData.h"
#include "Data/Tables/RowOf.h"
#include "Data/Texts/Texts.h"

std::string ChunkPatternDef::ToString() const
{
    return fmt::format("Chunks ({})", ChunkIndices.empty() ? "null/empty" : fmt::format("{}", fmt::join(ChunkIndices, ", ")));
}

Ref<LevelDef> LevelDef::Get(eLevel type)
{
    return RowOf(GameCode::Datas->Levels->Items, type);
}

const std::string& LevelDef::GetName(eLevel level)
{
    return Get(level)->GetName();
}

const ProgressDef& LevelDef::GetProgress(int waveIndex) const
{
    // Static, because the method returns a reference that must outlive the call.
    static const ProgressDef whole{0, 1, {}, {}};

    // Wave 5 of 10 gives 0.5, which a band from 0 to 0.5 leaves to the one that starts at 0.5.
    const float progress = float(waveIndex) / float(WaveCount);
    for (const ProgressDef& band : ProgressData)
        if (band.RangeMin <= progress && progress < band.RangeMax)
            return band;
    GameCode::fatal("Couldn't find progress for percent: " + GameCode::PlainText(progress));
    // If the call above returns, the caller still gets a valid reference, even without bands.
    return ProgressData.empty() ? whole : ProgressData[0];
}

Ref<Sprite> LevelDef::GetUncachedIcon()
{
    // On nullptr, GetIcon falls back on the default icon.
    return IconName.empty() ? nullptr : FindIcon(IconName);
}

std::string LevelDef::GetUncachedName()
{
    return GameCode::TOKEN(fmt::format("level_name_{}", int(Type)));
}

std::string LevelDef::ToString() const
{
    return EnumName(Type);
}

Ref<LevelDef> GameLevelData::GetPickupLevel(ePickup pickup) const
{
    // Asking for ePickup::None finds the first level without a pickup.
    for (const Ref<LevelDef>& level : Items)
        if (level->PickupFound == pickup)
            return level;
    return nullptr;
}
