#include "Combat/Player/PlayerInst.h"
#include "Data/GameData.h"
#include "Frame/GamePlatform_Google.h"
#include "Frame/RegisterTypes.h"
#include "Fuzz.h"
#include "Game/Economy/GameQuests.h"
#include "Game/GameInst.h"
#include "Types/Register.h"

#include <cstdio>
#include <cstdlib>

void Require(bool condition, const char* what)
{
    if (condition)
        return;
    std::fprintf(stderr, "Does not hold: %s\n", what);
    std::abort();
}

void MakeBareSession()
{
    GameCode::Datas = New<GameData>();
    GameCode::Datas->Initialize();
    GameCode::Platform = New<GamePlatform_Google>(); // tells the time
    GameCode::Game = New<GameInst>();
    GameCode::Game->Player = New<PlayerInst>();
    for (List<Ref<Sprite>>& frames : GameCode::Game->Player->GearSprites)
        frames.resize(1); // or the repair would replace all gear, as it has no pictures here
    GameCode::Game->Datas = GameCode::Datas;
    GameCode::Game->Quests = New<GameQuests>();
}

extern "C" int LLVMFuzzerInitialize(int*, char***)
{
    RegisterEngineTypes();
    RegisterGameTypes();
    Log::SetQuiet(true);
    Start();
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const int before = Objects::LastId();
    Run({data, size});
    for (int id = before + 1; id <= Objects::LastId(); ++id)
        delete Objects::Find(id);
    return 0;
}
