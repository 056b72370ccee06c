#include "Game/GameInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Pets/PetInst_Base.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Colors.h"
#include "Data/CurvesAsset.h"
#include "Data/Defs/LevelDef.h"
#include "Data/GameParams.h"
#include "Data/LayerIDs.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintResources.h"
#include "Game/Views/TrainRefs.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/MoveJuice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Render/SpriteRenderer.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintGameObjectExtensions.h"
#include "Util/ZintRandom.h"
#include "Util/ZintUtils.Scene.h"

constexpr float TrainSpeed = 768; // units a second
constexpr float DropChance = 0.25f;
constexpr float DoorTime = GameParams::TrainDoorOpenDuration;
constexpr float LeaveTime = 2;
constexpr float DoorSill = 4;
constexpr int DoorOrder = 10; // in front of the cars
constexpr int SecondsThatBeep = 9;
constexpr int WipeShut = 9;
constexpr int WipeOpen = 15;

void GameInst::TickSubway(float dt)
{
    if (Level->HasReachedExit() && !std::exchange(Level->ExitFlag, true))
        Level->OnReachedExit();
    TrainZipTimer -= dt;
    if (TrainZipTimer >= 0 || IsTrainZippingBy || IsDeparting())
        return;
    TrainZipTimer = float(ZintRandom::Inclusive(5, 10));
    TrainZipBy(Level->ExitFlag && ZintRandom::RollChance(DropChance));
}

// Trains

// Returns the street's rails. Trains take their sorting order, so that each part of the street is drawn either in front of them
// or behind.
static Ref<SpriteRenderer> Rails()
{
    const Ref<TriggerRefs> trigger = GameCode::Game->Level->GetTrigger(eTriggerType::TrainSpawn);
    return trigger ? trigger->Owner().Find<SpriteRenderer>() : nullptr;
}

static void SortTrain(const TrainRefs& train, int doorOrder)
{
    const Ref<SpriteRenderer> rails = Rails();
    const int layer = rails->SortingLayer(), order = rails->SortingOrder();
    for (const Ref<SpriteRenderer>& car : train.CarsR)
        car->SetSorting(layer, order);
    for (const Ref<SpriteRenderer>& door : train.DoorsR)
        door->SetSorting(layer, order + doorOrder);
}

static float WidthOf(const Ref<SpriteRenderer>& renderer)
{
    return renderer->GetBounds().Size().x;
}

Ref<TrainRefs> GameInst::SpawnTrain(float x)
{
    const Ref<SpriteRenderer> rails = Rails();
    const Ref<SceneObject> view
        = rails ? GameCode::SpawnPrefab(AB::shared, "Train", {x, rails->GetTransform().Position().y}, Level->T) : nullptr;
    const Ref<TrainRefs> train = view ? view->Find<TrainRefs>() : nullptr;
    if (train)
        SortTrain(*train, DoorOrder);
    return train;
}

static Ref<MoveJuice> MoveTrain(const Ref<TrainRefs>& train, float x, float duration, const AnimationCurve& curve, bool isGone)
{
    return GameCode::JuiceMoveItWorld(
        train->T, GameCode::ToPositionX(x), duration, eTime::Game, curve, isGone ? eCallback::DestroyTarget : eCallback::None);
}

// Doors come in pairs: the left one of each slides left.
static Ref<MoveJuice> MoveDoors(const TrainRefs& train, bool isOpening, int count)
{
    const float width = WidthOf(train.DoorsR.front());
    Ref<MoveJuice> last;
    for (int i = 0; i < std::min(count, train.DoorsT.Count()); ++i) {
        const float side = (i % 2 == 0) == isOpening ? -1 : 1;
        last = GameCode::JuiceMoveItLocal(train.DoorsT[size_t(i)], GameCode::ToOffsetX(side * width), DoorTime, eTime::Game,
            GameCode::Game->Curves->fastToSlow);
    }
    GameCode::Game->Audio->Play(eAudio::SubwayDoorOpenClose);
    return last;
}

static Ref<MoveJuice> LeaveStation(const Ref<TrainRefs>& train)
{
    GameInst& game = *GameCode::Game;
    game.Audio->Play(eAudio::SubwayStart);
    const float away = game.Camera->Max.x + WidthOf(train->CarsR.front()) * float(train->CarsR.Count());
    return MoveTrain(train, away, LeaveTime, game.Curves->trainLeave, true);
}

static float StopPlace(const TrainRefs& train)
{
    const GameLevel& level = *GameCode::Game->Level;
    return level.ExitPoint.value_or(GameCode::Game->Camera->Center).x + WidthOf(train.CarsR.front()) / 2;
}

static Vec2 DoorStep(const Ref<SpriteRenderer>& door)
{
    const Bounds bounds = door->GetBounds();
    return {bounds.Max().x, bounds.Min().y};
}

void GameInst::RemoveTrains()
{
    GameCode::Stop(passingScene);
    GameCode::Stop(departureScene);
    for (const Ref<TrainRefs>& train : {passingTrain, departingTrain})
        if (train)
            GameCode::DestroyIt(train->T);
    passingTrain = departingTrain = nullptr;
}

// A train passes by

void GameInst::TrainZipBy(bool dropEnemies)
{
    IsTrainZippingBy = true;
    passingScene = RunScene(TrainZipByCR(dropEnemies), [this](bool isWhole) {
        IsTrainZippingBy = false;
        if (!isWhole && passingTrain)
            GameCode::DestroyIt(passingTrain->T);
    });
}

Routine GameInst::TrainZipByCR(bool dropEnemies)
{
    constexpr float ahead = 128;
    const Ref<TrainRefs> train = passingTrain = SpawnTrain(Camera->Min.x - ahead);
    if (!train)
        co_return;
    if (dropEnemies) {
        co_await StopAndDropCR(train);
    } else {
        Audio->Play(eAudio::SubwayZoomBy);
        const float away = Camera->Max.x + WidthOf(train->CarsR.front()) * float(train->CarsR.Count() + 1);
        const float duration = (away - train->T->Position().x) / TrainSpeed;
        const Ref<MoveJuice> pass = MoveTrain(train, away, duration, {}, true);
        Camera->Shake({2, 2}, duration, eTime::Game);
        co_await GameCode::Wait(pass);
    }
}

Routine GameInst::StopAndDropCR(Ref<TrainRefs> train)
{
    Audio->Play(eAudio::SubwayStop);
    const float stop = StopPlace(*train);
    co_await GameCode::Wait(
        MoveTrain(train, stop, std::abs(stop - train->T->Position().x) / TrainSpeed, Curves->fastToSlow, false));
    co_await GameCode::Wait(0.25f);
    if (!train)
        co_return;

    const Ref<SpriteRenderer> rails = Rails();
    const std::array steps{DoorStep(train->DoorsR[0]), DoorStep(train->DoorsR[2])};
    List<Ref<EnemyInst>> passengers;
    for (int i = 0, count = ZintRandom::Inclusive(4, 8); i < count; ++i) {
        const float offset = float(ZintRandom::Sign()) * (6 + ZintRandom::PlusMinus(4));
        const Ref<EnemyInst> enemy = Battle->SpawnWaveEnemy(steps[size_t(i % 2)] + Vec2{offset, -2}, eEnemyFlags::None);
        if (!enemy)
            continue;
        enemy->SetSortOrder(rails->SortingOrder() + 2);
        enemy->SetSortLayerID(rails->SortingLayer());
        GameCode::Run(EnemyDepartCR(enemy));
        passengers.push_back(enemy);
    }
    co_await GameCode::Wait(MoveDoors(*train, true, train->DoorsT.Count()));
    for (const Ref<EnemyInst>& enemy : passengers)
        if (enemy && enemy->RefsValue)
            enemy->SetSortLayerID(SortLayerIDs::Default);
    co_await GameCode::Wait(0.5f);
    if (!train)
        co_return;
    co_await GameCode::Wait(MoveDoors(*train, false, train->DoorsT.Count()));
    co_await GameCode::Wait(0.5f);
    if (!train)
        co_return;
    SortTrain(*train, 1);
    co_await GameCode::Wait(LeaveStation(train));
}

Routine GameInst::EnemyDepartCR(Ref<EnemyInst> enemy)
{
    constexpr float speed = 32, waits = 32;
    enemy->LookAt(Player->Position().x);
    enemy->IsInvincible = true;
    enemy->SetIdle(eAnimTag::Idle, waits);
    co_await GameCode::WaitReal(0.5f);
    if (!enemy || !enemy->RefsValue)
        co_return;
    enemy->PlayAnimation(eAnimTag::Walk);
    const float way = std::abs(enemy->Position().y - Level->GroundY);
    co_await GameCode::Wait(GameCode::JuiceMoveItWorld(enemy->RefsValue->T, GameCode::ToPositionY(Level->GroundY), way / speed));
    if (!enemy || !enemy->RefsValue)
        co_return;
    enemy->SetState(eEnemyState::Idle);
    enemy->SetSortLayerID(SortLayerIDs::Default);
    enemy->IsInvincible = false;
}

// Leaving by train

void GameInst::DepartCountdown()
{
    DepartTimer = GameParams::TrainDepartTime;
    DepartState = eDepartState::BeganTick;
    UI->Hud->UpdateValues(eHudPortion::Wave);
    DepartState = eDepartState::Ticking;
}

void GameInst::TickDepart(float dt)
{
    DepartUpdateTimer -= dt;
    if (DepartUpdateTimer > 0)
        return;
    DepartUpdateTimer = 1;
    --DepartTimer;
    if (DepartTimer % 60 <= SecondsThatBeep)
        Audio->Play(eAudio::SubwayCountdown);
    if (DepartTimer == 0)
        TrainDepart();
    UIHud::SetDirty(eHudPortion::Wave);
}

void GameInst::TrainDepart()
{
    if (!IsSubway || DepartState == eDepartState::Leaving)
        return;
    DepartState = eDepartState::Leaving;
    UIHud::SetDirty(eHudPortion::Wave);
    departureScene = RunScene(TrainDepartCR(), [this](bool isWhole) {
        if (!isWhole)
            SendTrainOffEmpty();
    });
}

// The fight goes on until the train's doors open.
Routine GameInst::TrainDepartCR()
{
    while (IsTrainZippingBy)
        co_await NextFrame();
    const int kills = Battle->SpawnKills();
    const Ref<TrainRefs> train = departingTrain = SpawnTrain(Camera->Min.x);
    Audio->Play(eAudio::SubwayStop);
    co_await GameCode::Wait(MoveTrain(train, StopPlace(*train), 1, Curves->fastToSlow, false));
    co_await GameCode::Wait(0.25f);
    const Vec2 door = DoorStep(train->DoorsR[0]) + Vec2{0, DoorSill};
    co_await GameCode::Wait(MoveDoors(*train, true, 2), 0.25f);
    if (Player->IsDead())
        SendTrainOffEmpty();
    else
        RunCutscene(RideToNextLevelCR(train, door, kills), [this](bool isWhole) { ArriveByTrain(isWhole); });
}

// The train leaves without the fighter, who has to reach the exit anew.
void GameInst::SendTrainOffEmpty()
{
    if (IsSubway) {
        DepartState = eDepartState::Seeking;
        Level->ExitFlag = false;
    }
    if (departingTrain) {
        GameCode::JuiceClearRecord(departingTrain->T);
        LeaveStation(departingTrain);
    }
}

static void SetDoorLayer(const TrainRefs& train, int layer)
{
    for (const Ref<SpriteRenderer>& door : train.DoorsR)
        door->SetSorting(layer, door->SortingOrder());
}

Routine GameInst::BoardTrainCR(Ref<TrainRefs> train, Vec2 door)
{
    constexpr float speed = 75;
    Audio->Play(eAudio::SubwayDing);
    Player->SetRenderer(eActorRenderer::HealthBar, false, {.Fade = true});
    Player->KillActiveAbility();
    if (!Battle->Enemies.empty())
        ThrowTrainBomb();
    Pet->Poof(false);
    Player->PlayAnimation(eAnimTag::Run);
    Player->LookAt(door.x);
    const float way = Distance(Player->Position(), door);
    GameCode::JuiceClearRecord(Player->RefsValue->T); // a dash that has just ended would not let him run
    co_await GameCode::Wait(GameCode::JuiceMoveItWorld(Player->RefsValue->T, GameCode::ToPosition(door), way / speed));
    ZintUtils::SetSortLayerIDs(Player->Refs()->Renderers, SortLayerIDs::Midground);
    Player->SetSortOrder(Rails()->SortingOrder() + DoorOrder + 1);
    Player->PlayAnimation(eAnimTag::Idle_2, {.Speed = 1.15f});
    co_await GameCode::Wait(0.45f);

    SetDoorLayer(*train, Player->RefsValue->BodyR->SortingLayer());
    Player->SetSortOrder(Rails()->SortingOrder() - DoorOrder - 1);
    co_await GameCode::Wait(MoveDoors(*train, false, 2), 0.5f);
    co_await GameCode::Wait(0.5f);
    HideIfShown(Player->RefsValue);
    SetDoorLayer(*train, Rails()->SortingLayer());
    co_await GameCode::Wait(LeaveStation(train), 0.4f);
}

Routine GameInst::RideToNextLevelCR(Ref<TrainRefs> train, Vec2 door, int kills)
{
    co_await BoardTrainCR(train, door);
    GameCode::JuiceFadeItOut(UI->Hud->Refs->DepartKO, 0.1f, eTime::Game, {}, eCallback::HideTarget);
    if (kills > 0) {
        UI->ShowSpecialEvent(GameCode::TOKEN("subway_fight_end", "#FFFF00FF", "#FFFFFFFF", kills), false, 0.21f);
        co_await GameCode::WaitReal(1);
    }
    UI->CollapseElements();
    Camera->BeginTransition(WipeShut, 1, 0, 0.75f, Colors::Black, Curves->trainLeave);
    co_await GameCode::Wait(0.75f);
    co_await NextFrame(); // a slit is still open in the last frame of the wipe

    Battle->KillAllEnemies(false);
    const eLevel next = SaveData->GetLevel().Next;
    SetLevel(next, eLevel::None, 0);
    SaveGame(false);
    const LevelSpawnInfo info = Level->Spawn(next, false);
    Player->Reset(info);
    Camera->Reset(info);
    co_await GameCode::Wait(0.5f);

    Audio->PlayLevelMusic(next);
    Player->SetX(Camera->Min.x - Player->BodyBounds().Extents.x * 2);
    Player->SetFacing(eFacing::Right);
    ShowIfHidden(Player->RefsValue);
    Camera->SetTransitionTexture(WipeOpen);
    Camera->EndTransition(0.8f);
    co_await GameCode::Wait(0.15f);
    GameCode::RunDelayed(0.5f, [] { GameCode::UI->ShowHud(); });
    co_await PlayerIntroSlideCR();
    SpawnStageText(next);
    Player->SetIdle(eAnimTag::Idle_2, 1.75f);
    Player->SetRenderer(eActorRenderer::Shadow | eActorRenderer::HealthBar, true, {.Fade = true});
    co_await GameCode::Wait(0.65f);
    SpawnWaveText(Battle->WavesCleared() + 1);
    Pet->Poof(true);
    Player->SetIdle(eAnimTag::Idle_1, -1);
}

// A ride that was cut short ends in the next district, too.
void GameInst::ArriveByTrain(bool isWhole)
{
    if (!isWhole) {
        Battle->KillAllEnemies(false);
        if (CurrentLevel() == eLevel::Subway)
            SetLevel(SaveData->GetLevel().Next, eLevel::None, 0);
        EnterLevel(CurrentLevel());
    }
    Metrics->SubmitLevel(CurrentLevel());
}
