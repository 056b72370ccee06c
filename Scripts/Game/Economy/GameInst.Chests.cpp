#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/ChestDef.h"
#include "Data/Colors.h"
#include "Data/Defs/CostumeDef.h"
#include "Data/GameData.h"
#include "Data/Defs/GameGearData.h"
#include "Data/GameParams.h"
#include "Data/Defs/PerkDef.h"
#include "Data/Defs/RarityDef.h"
#include "Data/Defs/SlotItemDef.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Game/Economy/ChestInst.h"
#include "Game/World/GameAudio.h"
#include "Game/GameInst.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Controls/UIZintImage.h"
#include "Presentation/Views/UIActionSlotRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintListExtensions.h"
#include "Util/ZintRandom.h"
#include "Util/ZintVectorExtensions.h"

constexpr int ChestsWithoutScrolls = 4; // for beginners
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
    reward->Timer -= dt;
    if (reward->Timer >= 0)
        return;
    reward->Timer = 0;
    reward->State = eDRState::Pending;
    reward->IsDirty = true;
}

// From whoever dropped it, in a high arc to its slot on the screen.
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
        GameCode::UI->RequestActionItem(chestAction, 1, false);
        GameCode::Game->Audio->Play(eAudio::UICollect);
    };
    GameCode::Run(UI->FlyToTargetCR(image, UI->GetSprite(iconName), end, 1, 0, 1, 2, 0.6f, control, land));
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

Ref<ChestInst> GameInst::GetPopulatedChest(eChestType chestType)
{
    const ChestDef& recipe = *Datas->Chests->Get(chestType);
    const Ref<ChestInst> chest = New<ChestInst>();
    chest->Type = chestType;
    if (recipe.UpfrontGold > 0)
        chest->UpfrontGold = GetAverageGearCost(1) * uint64_t(recipe.UpfrontGold);
    if (IsTutorial() && chestType == eChestType::Boss) { // the first one is always the same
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
    return chest;
}

void GameInst::FillChest(ChestInst& chest, eReward type, float value, const ChestDef& recipe)
{
    const int count = Truncate(value);
    switch (type) {
    case eReward::Gems:
    case eReward::Tokens:
        chest.Add(type, uint64_t(count));
        break;
    case eReward::Gold:
        chest.Add(type, uint64_t(value * float(GetAverageGearCost(1))));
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
            List<int> odds;
            Datas->Gears->GetRarityOddsNumbers(Battle->WavesCleared(), recipe.GearRarityWeights, odds);
            List<Ref<GearDef>>& gears = Datas->Gears->GetAllOfRarity(eRarity(ZintRandom::GetWeightedChoice(odds)));
            if (!gears.empty())
                chest.Add(type, uint64_t(GetShuffledEnabledGear(gears)->Id));
        }
        break;
    default:
        break;
    }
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
    return GenerateGear(data->Id, SaveData->GetGears()[size_t(data->Type)]->Level);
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
