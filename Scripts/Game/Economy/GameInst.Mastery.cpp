#include "Game/GameInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/GameMasteryData.h"
#include "Data/Defs/LevelDef.h"
#include "Data/GameData.h"
#include "Data/GameParams.h"
#include "Frame/Diagnostics.h"
#include "Game/Scenes/GameTips.h"
#include "Save/Records/SavedData.h"
#include "Util/ZintMath.h"
#include "Util/ZintRandom.h"

constexpr int MasteryExtraWaves = 8; // this many waves after the first milestone, a mastery is offered even without its lesson
constexpr float UnitsPerEpicGear = 0.05f; // in units of mastery points
constexpr uint64_t PointsForAnyEpicGear = 500;
constexpr float GearLevelsPerWave = 1.865f; // for each cleared wave, at most so many levels of worn gear count for the next run
constexpr float GearLevelsKept = 0.7f;
constexpr float GearLevelsLostByChance = 0.05f;

// When a mastery is offered

int GameInst::GetFirstMilestoneWaves() const
{
    return Datas->Mastery->Milestones.front().ReqWavesCleared;
}

bool GameInst::NeverMasteredBefore() const
{
    return SaveData->MasteryCount <= 0;
}

// A player whom a boss defeats may get the lesson before the first milestone. He can then do his first mastery at once.
bool GameInst::CanMaster() const
{
    const bool isTaught = NeverMasteredBefore() && Tips->IsSeen(eTip::Mastery_1);
    return CurrentLevel() != eLevel::Subway && !Player->IsDead() && !Battle->IsFightingBOMB()
        && (isTaught || Battle->WavesCleared() >= GetFirstMilestoneWaves());
}

bool GameInst::CanShowMasteryTab() const
{
    return !IsInsideEvent() && (Tips->IsActive(eTip::Mastery_1) || Tips->IsSeen(eTip::Mastery_1));
}

bool GameInst::IsMasteryOffered() const
{
    if (Tips->IsActive(eTip::Mastery_1))
        return true;
    return CanMaster()
        && (Tips->IsSeen(eTip::Mastery_1) || Battle->WavesCleared() >= GetFirstMilestoneWaves() + MasteryExtraWaves);
}

int GameInst::GetMasteryUpCount() const
{
    const auto canBuy = [&](const MasteryUpgradeDef& upgrade) {
        const int count = SaveData->GetMasteryUpgradeCount(upgrade.Attrib);
        return upgrade.CanUpgrade(count) && HasCurrency(eCurrency::MP, upgrade.GetCost(count));
    };
    return int(std::ranges::count_if(Datas->Mastery->Upgrades, canBuy));
}

// What a mastery pays

int GameInst::GetMasteryWavesCleared() const
{
    return std::max(Battle->WavesCleared(), GetFirstMilestoneWaves());
}

void GameInst::GetMasteryMilestones(int wavesCleared, List<MilestoneDef>& milestones) const
{
    std::copy_n(Datas->Mastery->Milestones.begin(), GetMasteryMilestoneIndex(wavesCleared) + 1, std::back_inserter(milestones));
}

int GameInst::GetMasteryMilestoneIndex(int wavesCleared) const
{
    const List<MilestoneDef>& all = Datas->Mastery->Milestones;
    return int(std::ranges::upper_bound(all, wavesCleared, {}, &MilestoneDef::ReqWavesCleared) - all.begin()) - 1;
}

float GameInst::GetMasteryMilestoneMul(int wavesCleared) const
{
    const int index = GetMasteryMilestoneIndex(wavesCleared);
    return index < 0 ? 0 : Datas->Mastery->Milestones[size_t(index)].MasteryPointMul;
}

uint64_t GameInst::GetMasteryBasePoints(int wavesCleared) const
{
    const float waves = float(wavesCleared), growth = Datas->Mastery->PointsRewardGrowth;
    return Round<uint64_t>((growth + waves / 5 * growth) * waves + float(Datas->Mastery->PointsRewardBase));
}

uint64_t GameInst::GetMasteryGearPoints()
{
    const int count = SaveData->MasteryEpicGears;
    return count <= 0 ? 0 : uint64_t(count) * GetAverageMasteryCost(UnitsPerEpicGear) + PointsForAnyEpicGear;
}

float GameInst::GetMasteryBonusPercent() const
{
    return std::max(Player->GetAttribValue(eAttrib::MPRate) - 1, 0.f);
}

uint64_t GameInst::GetMasteryPointsReward(int wavesCleared)
{
    const uint64_t base = GetMasteryBasePoints(wavesCleared);
    const uint64_t bonus = Round<uint64_t>(GetMasteryBonusPercent() * float(base));
    return Round<uint64_t>(GetMasteryMilestoneMul(wavesCleared) * float(base + GetMasteryGearPoints() + bonus));
}

void GameInst::GetMasteryRewards(int wavesCleared, uint64_t& masteryPoints, int& totalChests, int& totalScrolls)
{
    masteryPoints = GetMasteryPointsReward(wavesCleared);
    List<MilestoneDef> reached;
    GetMasteryMilestones(wavesCleared, reached);
    for (const MilestoneDef& milestone : reached)
        ++(milestone.Reward == eMasteryReward::Chest ? totalChests : totalScrolls);
}

// How the next run begins

Ref<SavedGear> GameInst::GetMasteryGear(int wavesCleared, eGearType gearType)
{
    const int most = ZintMath::Ceil(float(wavesCleared) * GearLevelsPerWave + 1.5f);
    const float counted = float(std::min(most, SaveData->GetGears()[size_t(gearType)]->Level));
    const int level = ZintMath::Round(counted * GearLevelsKept - ZintRandom::Inclusive(0.f, counted * GearLevelsLostByChance));
    const Ref<SavedGear> gear = GenerateGear(GameParams::StartingGears[size_t(gearType)], level);
    gear->ClearNew();
    return gear;
}

eLevel GameInst::GetMasteryLevel(int inWaveCount, int& outWaveIndex) const
{
    const List<eLevel>& levels = Datas->GetLevelList(eSpecialEvent::None);
    List<eLevel> open = levels;
    std::erase_if(open, [&](eLevel level) { return SaveData->Level->IsLocked(level); });
    if (open.empty()) {
        outWaveIndex = 0;
        return levels.empty() ? eLevel::Midtown : levels.front();
    }
    for (size_t i = 0;; i = (i + 1) % open.size()) {
        const int waves = LevelDef::Get(open[i])->WaveCount;
        if (waves <= 0) {
            GameCode::fatal(fmt::format("Level data should have positive waves: {}", EnumName(open[i])));
            return levels.front();
        }
        if (inWaveCount < waves) {
            outWaveIndex = inWaveCount;
            return open[i];
        }
        inWaveCount -= waves;
    }
}
