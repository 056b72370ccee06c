#include "Game/GameInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Colors.h"
#include "Data/Defs/ChestDef.h"
#include "Data/Defs/CostumeDef.h"
#include "Data/Defs/DailyRewardDef.h"
#include "Data/Defs/GameGearData.h"
#include "Data/Defs/PerkDef.h"
#include "Data/Defs/RarityDef.h"
#include "Data/Defs/SlotItemDef.h"
#include "Data/GameData.h"
#include "Data/GameMisc.h"
#include "Data/GameParams.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Game/Economy/ChestInst.h"
#include "Game/World/GameAudio.h"
#include "Online/Server/GameServer.h"
#include "Online/Services/AdManager.h"
#include "Online/Settings/TimedItemDef.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Controls/UIZintImage.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIActionSlotRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintListExtensions.h"
#include "Util/ZintMath.h"
#include "Util/ZintRandom.h"
#include "Util/ZintVectorExtensions.h"

constexpr int ChestsWithoutScrolls = 4; // a beginner's first chests have none
constexpr int BeginnersLevel = 10;
constexpr int ChestArc = 100; // layout units above the street

void GameInst::TickChests(float dt)
{
    SaveData->AdChestTimerNormal->Tick(dt);
    SaveData->AdChestTimerSuper->Tick(dt);
}

void GameInst::TickDR(float dt)
{
    const Ref<SavedDR> reward = SaveData->GetActiveDR();
    if (!reward)
        return;
    reward->CountDown(dt);
    if (reward->Timer >= 0)
        return;
    reward->Timer = 0;
    reward->State = eDRState::Pending;
    reward->IsDirty = true;
}

// Draws a type first, among those in the table, and then a reward of that type.
static Ref<DailyRewardDef> DrawDailyReward(const GameDRData& table)
{
    List<int> weights = table.RewardTypeWeights;
    for (size_t type = 0; type < weights.size(); ++type)
        if (std::ranges::none_of(table.Items, [&](const Ref<DailyRewardDef>& item) { return item->Type == eReward(type); }))
            weights[type] = 0;
    const eReward type = eReward(ZintRandom::GetWeightedChoice(weights));
    List<Ref<DailyRewardDef>> items = table.Items;
    std::erase_if(items, [&](const Ref<DailyRewardDef>& item) { return item->Type != type; });
    return items.empty() ? ZintRandom::RandomValue(table.Items) : items[size_t(ZintRandom::GetWeightedChoice(items))];
}

void GameInst::CheckDailyRewardIds()
{
    for (const Ref<SavedDR>& reward : SaveData->DailyRewards) {
        if (reward->RewardId > 0 && reward->Data())
            continue;
        const DailyRewardDef& drawn = *DrawDailyReward(*Datas->DR);
        reward->SetId(drawn.Id);
        reward->RewardValue = drawn.Type == eReward::Gears ? GetGearIdRewardOfRarity(eRarity(drawn.Value)) : drawn.Value;
    }
}

// The chest flies from where it was dropped, in a high arc, to its slot on the screen.
void GameInst::SpawnChest(Vec2 worldPoint, eActionItem chestAction, const std::string& iconName)
{
    const Ref<UIActionSlotRefs> slot = GetValueOrDefaultAt(UI->ActionSlots, SlotItemDef::Get(chestAction)->SlotIndex);
    if (!slot)
        return;
    const Vec3 start = GameCode::GetUIPoint(worldPoint), end = slot->GetTransform().Position();
    const float height = UI->ScaleUI(ChestArc + float(ZintRandom::Inclusive(0, ChestArc / 4)));
    const Vec3 control{(start.x + end.x) / 2, start.y + height, (start.z + end.z) / 2};
    const Ref<UIZintImage> image = UI->Hud->Refs->GenericFly;
    image->SetPosition(start);
    Audio->Play(eAudio::CrateAppear, 1.5f);
    UI->SpawnUIAnimation1(image, eAnimTag::HitSpark_3, Colors::White, 1);
    const auto land = [chestAction] {
        GameCode::UI->RequestActionItem(chestAction, {.IgnoreSave = true});
        GameCode::Game->Audio->Play(eAudio::UICollect);
    };
    SaveData->ActionItems.push_back(chestAction); // the chest is the player's from now on, even if he quits while it flies
    GameCode::Run(UI->FlyToTargetCR(image, UI->GetSprite(iconName), end,
        {.Duration = 1, .AngleVariance = 2, .Scale = 0.6f, .ControlP = control, .OnFinished = land}));
}

// Filling a chest by its recipe

static int GetRowWeight(const ChestDef& recipe, size_t row)
{
    const GameInst& game = *GameCode::Game;
    const SavedData& save = *game.SaveData;
    const eReward type = recipe.RewardTypes[row];
    const bool isBeginner = save.ChestsOpened <= ChestsWithoutScrolls && save.GetProgressXP().PlayerLevel < BeginnersLevel;
    const bool isExcluded = (type == eReward::MP && game.IsInsideEvent()) || (type == eReward::Tokens && !game.IsInsideEvent())
        || (type == eReward::Scrolls && isBeginner);
    return isExcluded ? 0 : recipe.RewardWeights[row];
}

// The more tokens the player has got from the event's bosses today, the fewer the next one leaves.
static void ScaleBossTokens(ChestInst& chest, int wonToday)
{
    const int entry = chest.FindReward(eReward::Tokens);
    if (entry < 0 || (chest.Type != eChestType::Miniboss && chest.Type != eChestType::Boss))
        return;
    const float share = wonToday < 400 ? 1 : wonToday < 550 ? 0.75f : wonToday < 650 ? 0.5f : wonToday < 700 ? 0.25f : 0.1f;
    uint64_t& tokens = chest.RewardValues[size_t(entry)];
    tokens = uint64_t(ZintMath::RoundToNearest(share * float(tokens), 5));
}

static int GetChestTokens(eChestType type, int byRecipe)
{
    const GameServer& server = *GameCode::Server;
    if (!GameCode::Game->IsInsideEvent() || !server.IsConnected)
        return byRecipe;
    if (type == eChestType::AdSuper)
        return server.CurrentEvent->SuperAdTokenReward;
    return type == eChestType::AdNormal ? server.CurrentEvent->NormalAdTokenReward : byRecipe;
}

static eRarity RollRarity(const List<int>& weights)
{
    List<int> odds;
    GameCode::Datas->Gears->GetRarityOddsNumbers(GameCode::Game->Battle->WavesCleared(), weights, odds);
    return eRarity(ZintRandom::GetWeightedChoice(odds));
}

Ref<ChestInst> GameInst::GetPopulatedChest(eChestType chestType)
{
    const ChestDef& recipe = *Datas->Chests->Get(chestType);
    const Ref<ChestInst> chest = New<ChestInst>();
    chest->Type = chestType;
    if (recipe.UpfrontGold > 0)
        chest->UpfrontGold = GetAverageGearCost(1) * uint64_t(recipe.UpfrontGold);
    if (IsTutorial() && chestType == eChestType::Boss) { // the first boss's chest is always the same
        chest->Add(eReward::Gears, GameParams::TutorialBossGearId);
        chest->PerkOverrideId = GameParams::TutorialBossGearPerkId;
        return chest;
    }
    List<int> weights;
    for (size_t row = 0; row < recipe.RewardTypes.size(); ++row)
        weights.push_back(GetRowWeight(recipe, row));
    const int draws = weights.empty() ? 0 : IsInsideEvent() ? recipe.RewardCount_Event : recipe.RewardCount_Normal;
    for (int i = 0; i < draws; ++i) {
        const size_t row = size_t(ZintRandom::GetWeightedChoice(weights));
        weights[row] = 0;
        FillChest(*chest, recipe.RewardTypes[row], recipe.RewardValues[row], recipe);
    }
    if (IsInsideEvent())
        ScaleBossTokens(*chest, SaveData->SpecialEvent->FreeTokens);
    return chest;
}

Ref<ChestInst> GameInst::GetPopulatedChest(const List<eReward>& types, const List<uint64_t>& values)
{
    const Ref<ChestInst> chest = New<ChestInst>();
    for (size_t i = 0; i < values.size(); ++i) {
        const eReward type = types[i];
        const bool isUnknownGear = type == eReward::Gears && !GearDef::Get(Truncate(double(values[i])));
        if (GetIsCurrencyReward(type))
            chest->Add(type, GetCurrencyAmount(type, double(values[i])));
        else if (type != eReward::Level && type != eReward::Ability && !isUnknownGear)
            chest->Add(type, type == eReward::Chests ? 1 : values[i]);
    }
    return chest;
}

Ref<ChestInst> GameInst::GetPopulatedChestRaw(eReward type, uint64_t value)
{
    return GetPopulatedChestRaw(List<eReward>{type}, List<uint64_t>{value});
}

Ref<ChestInst> GameInst::GetPopulatedChestRaw(const List<eReward>& types, const List<uint64_t>& values)
{
    const Ref<ChestInst> chest = New<ChestInst>();
    chest->RewardTypes = types;
    chest->RewardValues = values;
    return chest;
}

void GameInst::FillChest(ChestInst& chest, eReward type, float value, const ChestDef& recipe)
{
    const int count = Truncate(value);
    switch (type) {
    case eReward::Gems:
        chest.Add(type, uint64_t(count));
        break;
    case eReward::Tokens:
        chest.Add(type, Truncate<uint64_t>(GetChestTokens(chest.Type, count)));
        break;
    case eReward::Gold:
        chest.Add(type, Truncate<uint64_t>(value * float(GetAverageGearCost(1))));
        break;
    case eReward::MP:
        chest.Add(type, GetAverageMasteryCost(value));
        break;
    case eReward::Scrolls:
        for (int i = 0; i < count; ++i)
            chest.Add(type, uint64_t(ZintRandom::GetWeightedChoice(recipe.ScrollWeights)));
        break;
    case eReward::Gears:
        for (int i = 0; i < count; ++i) {
            List<Ref<GearDef>>& gears = Datas->Gears->GetAllOfRarity(RollRarity(recipe.GearRarityWeights));
            if (!gears.empty())
                chest.Add(type, uint64_t(GetShuffledEnabledGear(gears)->Id));
        }
        break;
    case eReward::Chests: // no recipe holds these
    case eReward::Pet:
    case eReward::Level:
    case eReward::Ability:
    case eReward::Costume:
    case eReward::Count:
        break;
    }
}

void GameInst::OfferAd(eAdLocations location)
{
    if (IsInsideEvent() && SaveData->SpecialEvent->TimeLeft <= 0)
        return; // the event has ended: the chest's tokens would come after the exchange of tokens
    const bool isEnabled = Server->Settings && Server->Settings->Misc->GameAds->EnabledLocations.Has(location);
    if (isEnabled && AdManager::Instance->IsRewardedVideoAdAvailable())
        UI->ShowAdOffer(GetPopulatedChest(eChestType::AdSuper), location, true);
}

// Gear

Ref<GearDef> GameInst::GetShuffledEnabledGear(List<Ref<GearDef>>& gears) const
{
    Shuffle(gears);
    const auto found = std::ranges::find_if(gears, [&](const Ref<GearDef>& gear) {
        const bool isStarting = std::ranges::find(GameParams::StartingGears, gear->Id) != GameParams::StartingGears.end();
        return !gear->IsDisabed && !gear->IsCostume && !isStarting && Player->HasSheetForGear(gear->Subtype);
    });
    return found != gears.end() ? *found : ZintRandom::RandomValue(gears);
}

Ref<SavedGear> GameInst::GetRewardedGear(int gearId)
{
    Ref<GearDef> data = GearDef::Get(gearId);
    if (!data) {
        GameCode::fatal("Couldn't give out gear reward id: " + std::to_string(gearId));
        data = GearDef::Get(GameParams::StartingGears[0]);
    }
    return GetRewardedGear(data);
}

Ref<SavedGear> GameInst::GetRewardedGear(const Ref<GearDef>& gearData)
{
    return gearData ? GenerateGear(gearData->Id, SaveData->GetGears()[size_t(gearData->Type)]->Level) : nullptr;
}

Ref<SavedGear> GameInst::GetRewardedGear(const List<int>& rarityWeights, std::optional<eGearType> tryGearType)
{
    const eRarity rarity = RollRarity(rarityWeights);
    List<Ref<GearDef>> gears = Datas->Gears->GetAllOfRarity(rarity);
    if (gears.empty()) {
        GameCode::fatal(fmt::format("No gears of rarity: {}", EnumName(rarity)));
        return nullptr;
    }
    const auto isOfOtherType = [&](const Ref<GearDef>& gear) { return gear->Type != tryGearType; };
    if (!std::ranges::all_of(gears, isOfOtherType))
        std::erase_if(gears, isOfOtherType);
    return GetRewardedGear(GetShuffledEnabledGear(gears));
}

int GameInst::GetGearIdRewardOfRarity(eRarity rarity) const
{
    return GetShuffledEnabledGear(Datas->Gears->GetAllOfRarity(rarity))->Id;
}

Ref<SavedGear> GameInst::GenerateGear(int gearId, int level)
{
    const Ref<SavedGear> gear = New<SavedGear>(gearId);
    gear->Level = std::max(level, 1);
    gear->Flags = eGearFlags::IsNew;
    GenerateGearPerks(*gear);
    return gear;
}

static void AddPerk(SavedGear& gear, int perkId)
{
    if (const Ref<PerkDef> perk = GameCode::Datas->Perks->GetById(perkId))
        gear.Perks.push_back(New<SavedPerk>(perkId, Random2(perk->ValueRange)));
}

void GameInst::GenerateGearPerks(SavedGear& gear)
{
    const Ref<GearDef> data = gear.Data();
    if (!data)
        return;
    int count = std::min(data->PossiblePerks.Count(), data->RarityData()->MaxPerkCount);
    if (count > 0 && ZintRandom::CoinFlip() && data->Rarity == eRarity::Common)
        --count;
    const List<int> perks = GetShuffledCopy(data->PossiblePerks);
    for (int i = 0; i < count; ++i)
        AddPerk(gear, perks[size_t(i)]);
}

void GameInst::ForceGearPerk(SavedGear& gear, int perkId)
{
    if (!Datas->Perks->GetById(perkId))
        return;
    gear.Perks.clear();
    AddPerk(gear, perkId);
}

void GameInst::GiveCostume(eCostume costume)
{
    const Ref<CostumeDef> data = CostumeDef::Get(costume);
    if (!data)
        return;
    for (const int id : {data->HeadId, data->ShirtId, data->FootId})
        if (id > 0 && !SaveData->HasCostumeGear(id))
            SaveData->Costumes.push_back(GenerateGear(id, 1));
}
