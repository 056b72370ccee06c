// Reads any bytes as a saved game, and repairs it as the game does. An error here would come back at every start of the game.
#include "Frame/Globals.h"
#include "Fuzz.h"
#include "Game/GameInst.h"
#include "Save/MissingRecords.h"
#include "Save/Records/SavedData.h"
#include "Save/RepairSteps.h"
#include "Save/Stream/ZintSerializer.h"

void Start()
{
    MakeBareSession();
}

static std::vector<uint8_t> Write(const Ref<SavedData>& data)
{
    BinaryWriter writer;
    ZintSerializer::Serialize(writer, data);
    return writer.Take();
}

static void Repair(const Ref<SavedData>& data)
{
    AddMissingRecords(*data);
    data->UpdateData();
    GameCode::Game->SaveData = data;
    for (const RepairStep step : RepairSteps())
        step(*data, *GameCode::Game);
}

// Reads a file as GameInst does, but logs nothing.
static Ref<SavedData> Read(GameInst::Bytes file)
{
    const int version = GameInst::GetBufferVersion(file);
    GameInst::BufferCook(file, version);
    BinaryReader reader(file);
    Ref<SavedData> data;
    try {
        GameInst::EatHeader(reader, version);
        ZintSerializer::Deserialize(reader, data);
    } catch (const GameError&) {
    }
    return data;
}

void Run(std::span<const uint8_t> bytes)
{
    const Ref<SavedData> data = Read({bytes.begin(), bytes.end()});
    if (!data)
        return;
    Repair(data);
    data->CanBuyPetCards();
    data->GetHighestWaveCleared();
    data->GetEquippedPetLevel();

    // The first load may add entries that the lists of a new record have. From the second load on, nothing may change.
    const Ref<SavedData> loaded = Read(Write(data));
    Require(bool(loaded), "a repaired record can be read");
    const GameInst::Bytes saved = Write(loaded);
    Require(Write(Read(saved)) == saved, "and from then on it stays as it is");
}
