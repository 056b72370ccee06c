#include "Data/Defs/AchDef.h"
#include "Data/Defs/GameGearData.h"
#include "Data/Defs/WaveRewardDef.h"
#include "Data/GameData.h"
#include "Data/eEnemy.h"
#include "Data/ePickup.h"
#include "Game/GameInst.h"
#include "Save/Records/SavedData.h"
#include "Save/Stream/ZintSerializer.h"

#include <benchmark/benchmark.h>

namespace {

// After years of play: a full bag, all costumes, every reward and achievement, bundles, an event.
Ref<SavedData> LateGame()
{
    if (!GameCode::Datas) {
        GameCode::Datas = New<GameData>();
        GameCode::Datas->Initialize();
    }
    const Ref<SavedData> data = New<SavedData>();
    data->PlayerName = "Somebody who plays a lot";
    const auto gear = [](int id) {
        const Ref<SavedGear> piece = New<SavedGear>(id);
        piece->Perks = {New<SavedPerk>(1, 0.05f), New<SavedPerk>(2, 0.125f), New<SavedPerk>(3, 0.5f)};
        return piece;
    };
    for (int i = 0; i < 2; ++i)
        for (const Ref<GearDef>& piece : GameCode::Datas->Gears->Items) {
            data->Gears.push_back(gear(piece->Id));
            if (piece->IsCostume)
                data->Costumes.push_back(gear(piece->Id));
        }
    for (int i = 0; i < 12; ++i)
        data->SpecialEvent->Gears.push_back(gear(1));
    for (const Ref<AchDef>& row : GameCode::Datas->Ach->Items) {
        data->AchList.push_back(New<SavedAch>());
        data->AchList.back()->Id = row->Id;
    }
    for (const Ref<WaveRewardDef>& row : GameCode::Datas->WRData->Items) {
        data->WaveRewards.push_back(New<SavedWR>());
        data->WaveRewards.back()->Id = row->Id;
    }
    for (int i = 0; i < int(eLevel::Count); ++i)
        data->Level->GetNode(eLevel(i));
    for (int i = 0; i < 20; ++i)
        data->Level->Waves.push_back(New<SavedWave>());
    for (int i = 0; i < 60; ++i)
        data->Bundle->GetTracker(eStoreItemSubtype(i));
    for (int i = 1; i < int(eEnemy::Count); ++i)
        data->SeenEnemy(eEnemy(i));
    data->PickupUses.resize(1500, ePickup::Pizza);
    return data;
}

GameInst::Bytes File(const Ref<SavedData>& data)
{
    BinaryWriter writer;
    GameInst::WriteHeader(writer, 2);
    ZintSerializer::Serialize(writer, data);
    GameInst::Bytes file = writer.Take();
    GameInst::BufferCook(file, 2);
    return file;
}

// Allocates and frees a large block, as the running game has often done. From then on, the heap keeps the memory that a save
// frees.
void WarmHeap()
{
    std::vector<char> block(16 << 20);
    benchmark::DoNotOptimize(block.data());
}

void WriteLateGame(benchmark::State& state)
{
    WarmHeap();
    const Ref<SavedData> data = LateGame();
    size_t size = 0;
    for (auto _ : state)
        size = File(data).size();
    state.counters["bytes"] = double(size);
}
BENCHMARK(WriteLateGame)->Unit(benchmark::kMicrosecond);

void ReadLateGame(benchmark::State& state)
{
    WarmHeap();
    const GameInst::Bytes file = File(LateGame());
    for (auto _ : state) {
        const int before = Objects::LastId();
        GameInst::Bytes bytes = file;
        benchmark::DoNotOptimize(GameInst::LoadDataFromBytes(bytes));
        state.PauseTiming();
        for (int id = before + 1; id <= Objects::LastId(); ++id)
            delete Objects::Find(id);
        state.ResumeTiming();
    }
}
BENCHMARK(ReadLateGame)->Unit(benchmark::kMicrosecond);

}
