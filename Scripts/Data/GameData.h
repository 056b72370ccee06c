#pragma once
#include "Data/Enums.h"
#include "Data/StoreEnums.h"
#include "Frame/Globals.h"
#include "Frame/ZintObject.h"

struct CharacterDef;
struct CostumeDef;
struct DashDef;
struct FontDef;
struct GameAbilityData;
struct GameAchData;
struct GameAttackData;
struct GameBattleData;
struct GameChestData;
struct GameDRData;
struct GameEnemyData;
struct GameGearData;
struct GameLevelData;
struct GameMasteryData;
struct GameMisc;
struct GamePerkData;
struct GamePetData;
struct GamePickupData;
struct GameQuestData;
struct GameScrollData;
struct GameStatData;
struct GameWRData;
struct GameXPData;
struct LanguageDef;
struct PlayerDef;
struct RarityDef;
struct SecretDef;
struct SlotItemDef;
struct SpecialEventDef;
struct StoreItemDef;
struct StreakLabel;

// All content of the game, built once at the start. Reach it as GameCode::Datas.
class GameData : public ZintObject {
public:
    Ref<GameEnemyData> Enemies;
    Ref<PlayerDef> Player;
    Ref<GameAttackData> Attacks;
    Ref<GameLevelData> Levels;
    List<Ref<DashDef>> Dashes; // by eDashType
    Ref<GameBattleData> Battle;
    Ref<GameAbilityData> Abilities;
    Ref<GameGearData> Gears;
    Ref<GamePerkData> Perks;
    List<Ref<RarityDef>> Rarities; // by eRarity
    Ref<GameScrollData> Scrolls;
    Ref<GameChestData> Chests;
    Ref<GameMasteryData> Mastery;
    List<Ref<SlotItemDef>> SlotItems; // by eActionItem
    Ref<GameMisc> Misc;               // defaults until the downloaded settings replace it
    Ref<GameAchData> Ach;
    List<Ref<StreakLabel>> Streaks;     // sorted by Value; built again for each language
    List<Ref<LanguageDef>> Languages;   // by eLanguage
    List<Ref<FontDef>> Fonts;           // by eFontType
    List<Ref<SecretDef>> Secrets;       // by eSecret
    List<Ref<CharacterDef>> Characters; // by eCharacter
    Ref<GamePickupData> Pickups;
    Ref<GameDRData> DR;
    Ref<GameQuestData> Quests;
    Ref<GamePetData> Pets;
    List<Ref<StoreItemDef>> StoreItems;
    Ref<GameStatData> Stats;
    Ref<GameWRData> WRData;
    List<Ref<SpecialEventDef>> SpecialEvents; // by eSpecialEvent
    Ref<GameXPData> BeltLevels;
    Ref<GameXPData> PlayerLevels;
    std::string Errors; // what CheckIt found

    // Builds every table. A second call replaces them all; records that other objects still hold stay as they are.
    void Initialize();

    const List<eLevel>& GetLevelList(eSpecialEvent event) const;
    Ref<FontDef> GetFont(eFontType font) const;
    Ref<CharacterDef> GetCharacter(eCharacter character) const;
    Ref<LanguageDef> GetLanguage(eLanguage language) const;
    Ref<RarityDef> GetRarityDef(eRarity rarity) const;
    Ref<SpecialEventDef> GetEventDef(eSpecialEvent event) const;     // nothing outside the table
    Ref<CostumeDef> GetCostumeData(eCostume costume) const;          // nothing outside the table
    eCostume GetCostumeType(int gearId) const;                       // the costume that the piece belongs to
    Ref<StoreItemDef> GetStoreItem(eStoreItemSubtype subtype) const; // nothing when it is not sold
    eStoreItemType GetStoreItemType(eStoreItemSubtype subtype) const;

    bool CheckIt(bool it, std::string_view message);

    // Builds the streak labels. They are texts: call this when the texts have been loaded, and after each change of language.
    void InitStreakData();

private:
    void InitPlayerData();
    void InitEnemyData();
    void InitAttackData();
    void InitLevelsData();
    void InitNormalLevels();
    void InitHalloweenLevels();
    void InitChristmasLevels();
    void InitBattleData();
    void InitDashParams();
    void InitBeltLevelsData();
    void InitPlayerLevelsData();
    void InitAbilititesData();
    void InitGearsData();
    void InitCostumesData();
    void InitPerksData();
    void InitRarityData();
    void InitScrollsData();
    void InitMasteryData();
    void InitActionSlots();
    void InitChestsData();
    void InitMiscData();
    void InitAchData();
    void InitLanguageData();
    void InitFontsData();
    void InitSecretsData();
    void InitCharactersData();
    void InitPickupsData();
    void InitDRData();
    void InitQuestsData();
    void InitPetsData();
    void InitStoreItemData();
    void CheckStoreItems();
    void InitStatsData();
    void InitWRData();
    void InitSpecialEventData();

    void PostProcess();
    void CheckLevels();
    void FillGearLookups();
};
