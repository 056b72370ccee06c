#include "Game/GameInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Enemies/EnemyInst.h"
#include "Combat/Pets/PetInst_Base.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/GameParams.h"
#include "Data/LayerIDs.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintResources.h"
#include "Game/Scenes/Crowd.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Animation/PalleteRenderer.h"
#include "Presentation/Animation/ZintAnimScript.h"
#include "Presentation/Juice/BounceJuicePool.h"
#include "Presentation/Juice/Juice.h"
#include "Render/Material.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintRandom.h"

// The lanes in which civilians run. Civilians must not hide a blow or a button, nor be taken for opponents: so all lanes lie
// behind the fight, each a little further up the pavement than the one before, short of a platform's edge, and no civilian is
// brighter than the street.
struct Lane {
    float Offset; // from the fighter's ground
    int Order;    // sorting order, relative to the fighter's
    float Shift;  // the picture is drawn this much higher
};
constexpr int FirstLane = GameParams::EnemySortRange.Value1 - 4;
constexpr std::array Lanes{
    Lane{-12, FirstLane, 18}, Lane{-28, FirstLane - 2, 35}, Lane{-44, FirstLane - 4, 52}, Lane{-66, FirstLane - 6, 75}};

static const std::string LookOfPassersBy = "MatPalletePassing";

static void ShowInLane(const ActorRefs& actor, const Lane& lane)
{
    for (const Ref<SpriteRenderer>& part : {actor.BodyR, actor.ShadowR})
        part->SetShift({0, lane.Shift});
    if (const Ref<PalleteRenderer>& pallete = actor.BodyPR) {
        pallete->PalleteMat = GameCode::Game->GetMaterial(LookOfPassersBy);
        pallete->ApplyProps();
        actor.BodyR->SetColor(GameCode::Game->GlobalTint.WithAlpha(1));
    }
}

void GameInst::TintPassersBy(Color tint)
{
    const Ref<Material> look = GetMaterial(LookOfPassersBy);
    for (const Ref<ActorRefs>& actor : DummyActors)
        if (actor && actor->BodyPR && actor->BodyPR->PalleteMat == look)
            actor->BodyR->SetColor(tint.WithAlpha(1));
}

Ref<ActorRefs> GameInst::SpawnCivilian(int id, int palleteRow, Vec2 position, int sortOrder, eFacing facing)
{
    const Ref<SceneObject> view = GameCode::SpawnPrefab(AB::shared, fmt::format("Civilian_{}", id), position, Level->T);
    const Ref<ActorRefs> civilian = view ? view->Find<ActorRefs>() : nullptr;
    if (!civilian)
        return nullptr;
    const int layer = civilian->BodyR->SortingLayer();
    civilian->BodyR->SetFlip(facing == eFacing::Left, false);
    civilian->BodyR->SetSorting(layer, sortOrder);
    civilian->ShadowR->SetSorting(layer, sortOrder - 1);
    civilian->ShadowR->SetColor(GlobalShadowColor);
    if (civilian->BodyPR)
        civilian->BodyPR->SetRow(palleteRow);
    DummyActors.push_back(civilian);
    return civilian;
}

static void PlayClip(const Ref<ActorRefs>& civilian, eAnimTag tag)
{
    civilian->BodyAnimScript->ClipTag = tag;
    civilian->BodyAnimScript->PlayClip();
}

static float BeyondLeftEdge(const Ref<ActorRefs>& actor)
{
    return GameCode::Game->Camera->Min.x - actor->BodyR->GetBounds().Size().x * 2;
}

// Without a goal the actor runs beyond the left edge that the view has after the delay.
static void WalkOff(const Ref<ActorRefs>& actor, std::optional<float> goal, float delay, float duration)
{
    GameCode::RunDelayed(delay, [=] {
        if (actor)
            GameCode::JuiceMoveItWorld(actor->T, GameCode::ToPositionX(goal.value_or(BeyondLeftEdge(actor))), duration,
                eTime::Game, {}, eCallback::DestroyTarget);
    });
}

void GameInst::WalkCivilian(const Ref<ActorRefs>& civilian, int slot, float delay, float duration)
{
    PlayClip(civilian, eAnimTag::Run);
    const Lane& lane = Lanes[size_t(slot)];
    const int order = Player->BodySortOrder() + lane.Order;
    civilian->BodyR->SetSorting(civilian->BodyR->SortingLayer(), order);
    civilian->ShadowR->SetSorting(civilian->ShadowR->SortingLayer(), order - 1);
    civilian->T->SetLocalPosition(civilian->T->LocalPosition2() + Vec2{0, lane.Offset});
    ShowInLane(*civilian, lane);
    WalkOff(civilian, BeyondLeftEdge(civilian), delay, duration);
}

// Makes an enemy run after a civilian. It belongs to no wave, so nothing else would animate it.
void GameInst::ChaseCivilian(const Ref<ActorRefs>& civilian, eEnemy type, float delay, float duration)
{
    const Ref<EnemyInst> enemy = Battle->SpawnEnemy(type, 1, civilian->T->Position2(),
        {.Facing = eFacing::Left, .SortOrder = civilian->BodyR->SortingOrder(), .AddToList = false});
    if (!enemy)
        return;
    const Ref<ActorRefs> view = enemy->RefsValue;
    DummyActors.push_back(view);
    const auto lane = std::ranges::find(Lanes, view->BodyR->SortingOrder() - Player->BodySortOrder(), &Lane::Order);
    if (lane != Lanes.end())
        ShowInLane(*view, *lane);
    enemy->PlayAnimation(eAnimTag::Walk);
    GameCode::RunDelayed(
        delay * ZintRandom::Inclusive(0.5f, 1.25f), [] { GameCode::Game->Audio->Play(eAudio::EnemyZombieIdle); });
    WalkOff(view, {}, delay * 1.25f, duration * 1.25f);
    GameCode::RunWhile([view] { return bool(view); }, [enemy] { enemy->BodyAnim.Tick(GameCode::Game->FrameDt); });
}

void GameInst::SpawnCivilians(const CivilianCrowd& crowd)
{
    Audio->Play(eAudio::IntroSounds);
    const Vec2 start{Camera->Max.x + crowd.SpawnOffset, Player->Position().y};
    eEnemy chaser = eEnemy::Zombie;
    int slot = 0;
    for (int i = 0; i < crowd.CivCount; ++i) {
        const Ref<ActorRefs> civilian = SpawnCivilian(1 + i % 2, ZintRandom::Inclusive(1, 2), start, 0, eFacing::Left);
        if (!civilian)
            return;
        const float duration = ZintRandom::Inclusive(3.5f / crowd.MoveSpeed, 9 / crowd.MoveSpeed);
        const float delay = float(i) * crowd.MoveDelayMin + ZintRandom::Inclusive(crowd.MoveDelayMin, crowd.MoveDelayMax);
        WalkCivilian(civilian, slot, delay, duration);
        if (i / 2 % 2) // each figure has two looks, so that neighbours are not alike
            PlayClip(civilian, eAnimTag::Run | eAnimTag::Variant_2);
        if (crowd.WithZombies && slot > 1) {
            ChaseCivilian(civilian, chaser, delay, duration);
            chaser = chaser == eEnemy::Zombie ? eEnemy::Rat : eEnemy::Zombie;
        }
        slot = slot == 3 ? 1 : slot + 1;
    }
}

void GameInst::SpawnCoinDropperAndBum(float moveSpeed, float spawnOffset, float moveDelay)
{
    constexpr int lane = 1, row = 3;
    Audio->Play(eAudio::IntroSounds);
    const Vec2 start{Camera->Max.x + spawnOffset, Player->Position().y};
    for (int i = 0; i < 2; ++i) {
        const Ref<ActorRefs> civilian = SpawnCivilian(2 - i, row, start, 0, eFacing::Left);
        if (!civilian)
            return;
        if (i == 0)
            GameCode::Run(CoinDropperCR(civilian));
        WalkCivilian(civilian, lane, float(i) * moveDelay, 6.66f / moveSpeed);
    }
}

Routine GameInst::CoinDropperCR(Ref<ActorRefs> civilian)
{
    while (civilian && civilian->Owner().IsActiveInScene()) {
        const Vec2 center = civilian->BodyR->GetBounds().Center.XY() + civilian->BodyR->Shift();
        const Ref<BounceJuice> coin = CoinBouncePool->GetItem();
        const Ref<Transform> place = coin->TargetT();
        place->SetParent(Level->T.Get());
        place->SetLocalScale({1, 1, 1});
        place->SetLocalPosition(center);
        if (SpriteRenderer* picture = coin->TargetR())
            picture->SetSorting(picture->SortingLayer(), -ZintRandom::Inclusive(-8, 8));
        const float side = civilian->BodyR->FlipX() ? 1 : -1;
        coin->Flight = {.GroundY = center.y - 16 + float(ZintRandom::Inclusive(-2, 2)),
            .EnergyLoss = 0.6f,
            .Velocity = {side * float(ZintRandom::Inclusive(10, 30)), float(ZintRandom::Inclusive(180, 225))}};
        coin->OnFinished = eCallback::PoolBounce;
        GameCode::JuiceAddAndBegin(coin);
        co_await GameCode::Wait(ZintRandom::Inclusive(0.25f, 0.5f));
    }
}

// The end of a street

static void DimStreet(GameInst& game)
{
    constexpr Color halfLight{0.5f, 0.5f, 0.6f, 1};
    constexpr int firstFarLayer = 4; // towers and sky have no lamps
    for (const Ref<LevelLayerInst>& layer : game.Level->Layers)
        for (const Ref<LevelChunkRefs>& chunk : layer->Chunks)
            for (const Ref<SpriteRenderer>& part : chunk->Renderers)
                if (part && layer->Index < firstFarLayer)
                    part->SetMaterial(game.GetMaterial("MatLamplit"));
    game.SmoothSetColor(halfLight, 0.5f);
}

// The pet sits in front of the crowd, where no text of the screen hides it.
static void BringPet(GameInst& game, Vec2 place, float arrival)
{
    PetInst_Base& pet = *game.Pet;
    pet.Poof(true);
    if (!pet.RefsValue)
        return;
    pet.LookAt(place.x);
    pet.PlayAnimation(eAnimTag::Walk);
    GameCode::JuiceMoveItWorld(pet.RefsValue->T, GameCode::ToPosition(place), arrival);
    GameCode::RunDelayed(arrival, [] {
        PetInst_Base& arrived = *GameCode::Game->Pet;
        if (arrived.RefsValue && arrived.IsActive) {
            arrived.SetFacing(eFacing::Right);
            arrived.PlayIdle();
        }
    });
}

void GatherCrowd(GameInst& game)
{
    struct Neighbour {
        int Id;
        int Row;
        eAnimTag Cheer;
        Vec2 Place; // from the fighter
    };
    constexpr std::array neighbours{
        Neighbour{2, 1, eAnimTag::Idle_3, {-83, 4}},
        Neighbour{1, 0, eAnimTag::Idle_2, {-62, 8}},
        Neighbour{1, 1, eAnimTag::Idle_3, {-42, 5}},
        Neighbour{2, 0, eAnimTag::Idle_2, {-23, 8}},
        Neighbour{1, 2, eAnimTag::Idle_2, {21, 8}},
        Neighbour{2, 2, eAnimTag::Idle_3, {40, 5}},
        Neighbour{2, 3, eAnimTag::Idle_2, {60, 8}},
        Neighbour{1, 3, eAnimTag::Idle_3, {81, 4}},
    };
    constexpr Color inHisShade{0.78f, 0.78f, 0.86f, 1};
    constexpr float arrival = 0.6f;
    const Vec2 middle = game.Player->Position();
    DimStreet(game);
    BringPet(game, middle + Vec2{-30, 0}, arrival);
    for (const Neighbour& each : neighbours) {
        const Vec2 place = middle + each.Place;
        const bool isLeft = each.Place.x < 0;
        const Vec2 start{isLeft ? game.Camera->Min.x - 20 : game.Camera->Max.x + 20, place.y};
        const Ref<ActorRefs> civilian = game.SpawnCivilian(
            each.Id, each.Row, start, GameParams::EnemySortRange.Value1 - 4, isLeft ? eFacing::Right : eFacing::Left);
        if (!civilian)
            continue;
        civilian->BodyR->SetColor(inHisShade);
        PlayClip(civilian, eAnimTag::Run);
        GameCode::JuiceMoveItWorld(civilian->T, GameCode::ToPosition(place), arrival);
        GameCode::RunDelayed(arrival, [civilian, cheer = each.Cheer] {
            if (civilian)
                PlayClip(civilian, cheer);
        });
    }

    if (!game.Level->Data->HasBoss())
        return;
    const std::string picture = fmt::format("Trophy_{}", int(game.Level->Data->BossType));
    const Ref<SceneObject> view = GameCode::SpawnPrefab(AB::shared, "Trophy", middle + Vec2{54, -8}, game.Level->T);
    const Ref<ActorRefs> trophy = view ? view->Find<ActorRefs>() : nullptr;
    if (!trophy)
        return;
    const int layer = trophy->BodyR->SortingLayer();
    trophy->BodyR->SetSprite(game.Resources->GetSprite(AB::shared, picture));
    trophy->BodyR->SetSorting(layer, game.Player->BodySortOrder() + 2);
    trophy->BodyR->SetColor(inHisShade);
    trophy->ShadowR->SetSorting(layer, game.Player->BodySortOrder() + 1);
    trophy->ShadowR->SetColor(game.GlobalShadowColor);
    game.DummyActors.push_back(trophy);
}
