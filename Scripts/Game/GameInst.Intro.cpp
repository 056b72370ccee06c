/*
 * Sets up the tutorial level, and lets the sensei appear and vanish in smoke. IntroCR places the
 * camera and the player, waits a frame, then shows the HUD and saves. SpawnSensei returns the refs
 * that SenseiPoofOut later takes to remove him.
 */
#include "Combat/GameBattle.h"
#include "Combat/PlayerInst.h"
#include "Combat/SpawnableInst.h"
#include "Data/CurvesAsset.h"
#include "Data/LevelDef.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameCamera.h"
#include "Game/GameInst.h"
#include "Game/GameLevel.h"
#include "Presentation/GameUI.h"
#include "Presentation/Juice.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintGameObjectExtensions.h"

Routine GameInst::IntroCR()
{
    // The level has to be spawned first, because the camera and the player are both reset from the
    // info it returns.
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

Routine GameInst::LevelTransitionCR(
    eLevel spawnLevel, eLevel mapLevelCurrent, eLevel mapLevelNext, int totalWaves, int totalKills, uint64_t totalGold, int highestStreak)
{
    PopCutscene();
    co_return;
}

void GameInst::SpawnCivilians(int civCount, bool withZombies, float moveSpeed, float spawnOffset, float moveDelayMin, float moveDelayMax) { }
void GameInst::SpawnCoinDropperAndBum(float moveSpeed, float spawnOffset, float moveDelay) { }

// The sensei

constexpr float PoofTime = 0.1f;

static void SpawnSenseiSmoke(Vec2 position)
{
    GameInst& game = *GameCode::Game;
    // The smoke takes the player's layer, not the one that is passed to SpawnSensei.
    game.SpawnItem(eSpawnable::SenseiSmoke, position, {.Layer = game.Player->T().Owner().Layer});
}

Ref<ActorRefs> GameInst::SpawnSensei(Vec2 position, int sortOrder, eFacing facing, int layer, bool poof)
{
    const Ref<SceneObject> view = GameCode::SpawnPrefab(AB::shared, "Sensei", position);
    // The result is null if the prefab gives no object or has no ActorRefs. SenseiPoofOut accepts
    // that null.
    const Ref<ActorRefs> sensei = view ? view->Find<ActorRefs>() : nullptr;
    if (!sensei)
        return nullptr;
    sensei->BodyR->SetFlip(facing == eFacing::Left, false);
    sensei->BodyR->SetSorting(sensei->BodyR->SortingLayer(), sortOrder);
    // A layer of 0 keeps the layers of the prefab.
    if (layer != 0)
        SetLayerRecursive(view, layer);
    if (poof) {
        SpawnSenseiSmoke(position);
        GameCode::JuiceScaleIt(sensei->T, 0.25f, 1, PoofTime, false, Curves->bulgeIn);
    }
    return sensei;
}

void GameInst::SenseiPoofOut(const Ref<ActorRefs>& sensei)
{
    if (!sensei)
        return;
    SpawnSenseiSmoke(sensei->T->Position2());
    // The callback destroys the sensei once the scaling ends, so the caller must not use the refs
    // after that.
    GameCode::JuiceScaleIt(sensei->T, 1, 0.15f, PoofTime, false, Curves->bulgeIn, eCallback::DestroyTarget);
}
