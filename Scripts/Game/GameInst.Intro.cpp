#include "Combat/GameBattle.h"
#include "Combat/PlayerInst.h"
#include "Data/LevelDef.h"
#include "Game/GameCamera.h"
#include "Game/GameInst.h"
#include "Game/GameLevel.h"
#include "Presentation/GameUI.h"

Routine GameInst::IntroCR()
{
    const LevelSpawnInfo info = Level->Spawn(eLevel::Tutorial, true);
    SetLevel(eLevel::Tutorial, eLevel::Midtown, 0);
    Camera->Reset(info);
    Player->Reset(info);
    Player->SetIdle(eAnimTag::Idle_1, -1);
    co_await NextFrame();
    UI->ShowHud();
    PopCutscene();
    SaveGame(false);
}
