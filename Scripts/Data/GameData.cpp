/*
 * Runs the table builders in one fixed order, completes and checks what they made, and then
 * answers lookups on the result. PostProcess numbers the levels, reports bad level entries and
 * sorts the gears into lookups, one of which GetCostumeType reads. Most getters find a row by its
 * enum value, while store items are searched one by one and costume pieces go through a map. They
 * need Initialize to have run.
 */
#include "Data/GameData.h"

#include "Data/Defs/CharacterDef.h"
#include "Data/Defs/FontDef.h"
#include "Data/Defs/GameGearData.h"
#include "Data/Defs/LanguageDef.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/RarityDef.h"
#include "Data/Defs/SpecialEventDef.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/Tables/RowOf.h"

void GameData::Initialize()
{
    InitPlayerData();
    InitEnemyData();
    InitAttackData();
    InitLevelsData();
    InitBattleData();
    InitDashParams();
    InitBeltLevelsData();
    InitPlayerLevelsData();
    InitAbilititesData();
    InitGearsData();
    InitPerksData();
    InitRarityData();
    InitScrollsData();
    InitMasteryData();
    InitActionSlots();
    InitChestsData();
    InitMiscData();
    InitAchData();
    InitLanguageData();
    InitFontsData();
    InitSecretsData();
    InitCharactersData();
    InitPickupsData();
    InitDRData();
    InitQuestsData();
    InitPetsData();
    InitStoreItemData();
    InitStatsData();
    InitWRData();
    InitSpecialEventData();
    InitStreakData();
    // Comes last, because it reads the finished Levels and Gears.
    PostProcess();
}

void GameData::PostProcess()
{
    // A row's position is its identity: the level at index 3 gets eLevel(3) and Id 3, so the rows
    // must stand in enum order. CheckLevels uses Type in its messages and therefore runs after
    // this loop.
    for (int i = 0; i < Levels->Items.Count(); ++i) {
        if (const Ref<LevelDef> level = Levels->Items[i]) {
            level->Type = eLevel(i);
            level->Id = i;
        }
    }
    CheckLevels();
    FillGearLookups();
}

void GameData::CheckLevels()
{
    for (int i = 1; i < Levels->Items.Count(); ++i) {
        if (!Levels->Items[i])
            continue;
        LevelDef& level = *Levels->Items[i];
        const std::string name = EnumName(level.Type);
        if (level.FrenzyChance > 0 && level.FrenzyWaveId <= 0)
            GameCode::fatal("Frenzy chance is positive but no Frenzy wave id is set. Level: " + name);
        if (level.ProgressData.empty()) {
            GameCode::fatal("Progress data not set for level: " + name);
            continue;
        }
        // Fixed waves need a single ProgressData entry with one id for each wave: WaveCount 30
        // with one list of 30 ids passes, while two lists of 15 are reported.
        const bool isOneList = level.ProgressData.size() == 1 && level.WaveCount == level.ProgressData[0].WaveIds.Count();
        if (!level.RandomWaves && !isOneList)
            GameCode::fatal("Invalid data entry. Level " + name + " is using non-random waves but WaveCount != WaveIds.Length");
        // Caps the count at the types listed, so 5 with 3 types becomes 3. With an empty list it
        // stays as it is.
        if (!level.EnemyTypes.empty())
            level.EnemyTypeCount = std::min(level.EnemyTypeCount, level.EnemyTypes.Count());
    }
}

void GameData::FillGearLookups()
{
    GameGearData& gears = *Gears;
    // Emptied first, so that a second run does not list the same gear twice.
    gears.TypeLookup = {};
    gears.CostumeTypeLookup = {};
    gears.CostumeGears.clear();
    gears.CostumeIdLookup.clear();
    gears.RarityLookup = {};

    // If two costumes share a piece, the later one in the list wins.
    for (const Ref<CostumeDef>& costume : gears.Costumes)
        for (const int gearId : {costume->HeadId, costume->ShirtId, costume->FootId})
            gears.CostumeIdLookup[gearId] = costume->Type;
    for (const Ref<GearDef>& gear : gears.Items) {
        // Costume gears also go into the type and rarity lookups below, and so count in the rarity
        // check.
        if (gear->IsCostume) {
            gears.CostumeGears.push_back(gear);
            gears.CostumeTypeLookup[gear->Type].push_back(gear);
        }
        gears.TypeLookup[gear->Type].push_back(gear);
        gears.RarityLookup[gear->Rarity].push_back(gear);
    }
    for (const eRarity rarity : {eRarity::Common, eRarity::Rare, eRarity::Epic})
        if (gears.RarityLookup[rarity].empty())
            GameCode::fatal("No Gears of rarity: " + EnumName(rarity));
}

const List<eLevel>& GameData::GetLevelList(eSpecialEvent event) const
{
    return RowOf(SpecialEvents, event)->Levels;
}

Ref<FontDef> GameData::GetFont(eFontType font) const
{
    return RowOf(Fonts, font);
}

Ref<CharacterDef> GameData::GetCharacter(eCharacter character) const
{
    return RowOf(Characters, character);
}

Ref<LanguageDef> GameData::GetLanguage(eLanguage language) const
{
    return RowOf(Languages, language);
}

Ref<RarityDef> GameData::GetRarityDef(eRarity rarity) const
{
    return RowOf(Rarities, rarity);
}

Ref<SpecialEventDef> GameData::GetEventDef(eSpecialEvent event) const
{
    // A negative value becomes a huge size_t, so the one comparison rejects both ends.
    const size_t index = size_t(event);
    return index < SpecialEvents.size() ? SpecialEvents[index] : nullptr;
}

Ref<CostumeDef> GameData::GetCostumeData(eCostume costume) const
{
    const size_t index = size_t(costume);
    return index < Gears->Costumes.size() ? Gears->Costumes[index] : nullptr;
}

eCostume GameData::GetCostumeType(int gearId) const
{
    const auto found = Gears->CostumeIdLookup.find(gearId);
    return found == Gears->CostumeIdLookup.end() ? eCostume::None : found->second;
}

Ref<StoreItemDef> GameData::GetStoreItem(eStoreItemSubtype subtype) const
{
    for (const Ref<StoreItemDef>& item : StoreItems)
        if (item->Subtype == subtype)
            return item;
    return nullptr;
}

eStoreItemType GameData::GetStoreItemType(eStoreItemSubtype subtype) const
{
    const Ref<StoreItemDef> item = GetStoreItem(subtype);
    // A subtype that is not sold counts as GemBundle; use GetStoreItem to tell the two apart.
    return item ? item->Type : eStoreItemType::GemBundle;
}

// Returns the condition unchanged, so the caller can branch on it. A failure also adds its own
// line to Errors.
bool GameData::CheckIt(bool it, std::string_view message)
{
    if (!it)
        Errors += fmt::format(" -{}\n", message);
    return it;
}
