// Reads any text as a gift from the server. Whatever it grants, it must take nothing from the player, and the saved game must
// stay sound.
#include "Data/Defs/GameGearData.h"
#include "Data/Defs/GameXPData.h"
#include "Data/GameData.h"
#include "Fuzz.h"
#include "Game/GameInst.h"
#include "Online/Server/GameServer.h"
#include "Online/Server/GameSessionStats.h"
#include "Save/Records/SavedData.h"
#include "Save/RepairSteps.h"

using GameCode::Datas;
using GameCode::Game;

void Start()
{
    MakeBareSession();
}

void Run(std::span<const uint8_t> bytes)
{
    Game->SaveData = New<SavedData>();
    Game->SessionStats = New<GameSessionStats>();
    SavedData& data = *Game->SaveData;
    data.UpdateData();
    for (const RepairStep step : RepairSteps())
        step(data, *Game);
    data.Currencies.assign(data.Currencies.size(), 100);
    try {
        GameServer::TakeGifts(AsText(bytes));
    } catch (const GameError&) { // raised by the first reward that needs a screen, or by the popup at the end
    }

    Require(std::ranges::min(data.Currencies) >= 100, "no balance shrinks");
    Require(data.Gems() < 1ull << 40, "no amount wraps around");
    Require(data.ProgressXP->PlayerLevel == Datas->PlayerLevels->GetDef(data.ProgressXP->PlayerLevel)->Level, "the level exists");
    Require(data.ProgressXP->BeltLevel == Datas->BeltLevels->GetDef(data.ProgressXP->BeltLevel)->Level, "the belt exists");
    for (const Ref<SavedGear>& gear : data.Gears)
        Require(Datas->Gears->IsValid(gear->Id) && gear->Level >= 1, "all gear exists");
    for (const Ref<SavedScroll>& scroll : data.Scrolls)
        Require(scroll->Count >= 0, "no count wraps around");
    for (const Ref<SavedPet>& pet : data.Pets)
        Require(pet->Level >= 1 && pet->Level <= SavedPet::MaxLevel, "pets stay within their levels");
}
