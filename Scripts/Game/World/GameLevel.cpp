/*
 * Builds a street out of template pieces and keeps it covering the view while the camera moves.
 * Spawn clears the old street, picks a template and lays the first pieces; after that Tick shifts
 * the layers and adds or removes pieces at their ends. SpawnChunk takes a piece from ChunkPool and
 * enters it both in its layer and in the common Chunks list, and DespawnChunk undoes both.
 * Initialize must run before the first Spawn, because Layers and ChunkPool come from it, and Tick
 * does nothing until Spawn has set ActiveLayersCount.
 */
#include "Game/World/GameLevel.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/PickupDef.h"
#include "Data/GameParams.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Game/Views/PickupRefs.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/LevelChunkPool.h"
#include "Game/World/ZintLevelActor.h"
#include "Presentation/Screens/GameUI.h"
#include "Render/SpriteRenderer.h"
#include "Save/Records/SavedData.h"
#include "Util/ZintGameObjectExtensions.h"

constexpr float ParalaxShare = 0.15f;
constexpr float ExitRange = 16;
constexpr int HoopChunk = 2;
constexpr int HoopBallOrder = 10; // in front of the fighter
constexpr float ExitBannerTime = 0.31f;

std::string LevelLayerInst::ToString() const
{
    return T ? fmt::format("Layer={} ({})", Index, T->Name()) : "Null";
}

void GameLevel::Initialize()
{
    ChunkPool = New<LevelChunkPool>();
    const Ref<LevelRefs> container = GameCode::SpawnPrefab(AB::levels, "Level_0", {})->Find<LevelRefs>();
    T = container->T;
    T->SetLocalPosition(Vec3{});
    for (const Ref<LevelLayerRefs>& node : container->Layers) {
        const Ref<LevelLayerInst> layer = New<LevelLayerInst>();
        // Index is the layer's place in Layers. GetLayerSource uses the same number on the
        // template, so both lists must keep the same order.
        layer->Index = Layers.Count();
        layer->T = node->T;
        layer->T->SetLocalPosition(Vec3{});
        Layers.push_back(layer);
    }
}

// Building a street

LevelSpawnInfo GameLevel::Spawn(eLevel levelType, bool playMusic)
{
    // Despawn goes first because it clears by the old ActiveLayersCount, which is replaced below.
    Despawn();
    Data = LevelDef::Get(levelType);
    Source = LoadLevelPrefab(Data->PrefabName);
    // Layers without a counterpart on the other side stay unused: with 6 layers in the template
    // and 5 here, the count is 5.
    ActiveLayersCount = std::min(Source->Layers.Count(), Layers.Count());
    for (const Ref<LevelLayerInst>& layer : Layers)
        SetActiveIfNot(layer->T, layer->Index < ActiveLayersCount);
    if (HasFlag(Data->Flags, eLevelFlags::SpawnInOrder))
        SpawnInOrder();
    else
        SpawnFirstChunks();
    ResetChunkDepths();

    const LevelSpawnInfo info = GetSpawnInfo();
    GroundY = info.EntryPoint.y;
    ExitPoint = info.ExitPoint;
    ExitFlag = false;
    if (playMusic)
        GameCode::Game->Audio->PlayLevelMusic(levelType);
    OnLevelSpawned(levelType);
    return info;
}

Ref<LevelRefs> GameLevel::LoadLevelPrefab(const std::string& prefabName)
{
    ZintResources& resources = *GameCode::Game->Resources;
    Ref<SceneObject> prefab = resources.GetPrefab(AB::levels, prefabName);
    if (!prefab)
        prefab = resources.GetPrefab(AB::levels, BACKUP_LEVEL_PREFAB);
    return prefab->Find<LevelRefs>();
}

static Vec2 BottomRight(const LevelChunkRefs& chunk)
{
    const Bounds bounds = chunk.GetWorldBounds();
    return {bounds.Max().x, bounds.Min().y};
}

void GameLevel::SpawnInOrder()
{
    for (int i = 0; i < ActiveLayersCount; ++i) {
        LevelLayerInst& layer = *Layers[size_t(i)];
        // The first piece keeps the place it has in the template. Each later one starts at the
        // bottom right corner of the piece before it, which SpawnChunk has just appended to the
        // layer.
        for (const Ref<LevelChunkRefs>& chunk : GetLayerSource(layer)->Chunks)
            SpawnChunk(
                layer, layer.Chunks.empty() ? chunk->GetWorldMin() : BottomRight(*layer.Chunks.back()), eFacing::Right, chunk);
    }
}

// Fills every layer as far as the camera will see from the entrance.
void GameLevel::SpawnFirstChunks()
{
    // Each layer gets its first piece before any filling starts: GetSpawnInfo looks for the
    // entrance among the floor's live pieces, and FillRight can only continue a layer that already
    // has one.
    for (int i = 0; i < ActiveLayersCount; ++i) {
        LevelLayerInst& layer = *Layers[size_t(i)];
        const List<Ref<LevelChunkRefs>>& source = GetLayerSource(layer)->Chunks;
        if (!source.empty())
            SpawnChunk(layer, source.front()->GetWorldMin(), eFacing::Right, source.front());
    }
    const LevelSpawnInfo info = GetSpawnInfo();
    const GameCamera& camera = *GameCode::Game->Camera;
    const float right = std::max(info.EntryPoint.x + camera.Extents.x, info.CameraMinPoint.x + camera.Size.x);
    for (int i = 0; i < ActiveLayersCount; ++i)
        FillRight(*Layers[size_t(i)], right);
}

// Appends until the right edge lies beyond maxX. With an edge at 300, maxX 500 and pieces 100 wide
// it adds three, since an edge at exactly 500 does not stop it yet. SPAWN_LOOP_MAX bounds this
// search; a given specificCount ignores both maxX and that bound. An empty layer stays empty, as
// there is no corner to continue from.
void GameLevel::FillRight(LevelLayerInst& layer, float maxX, int specificCount)
{
    const bool isCounted = specificCount >= 0;
    for (int i = 0; i < (isCounted ? specificCount : SPAWN_LOOP_MAX) && !layer.Chunks.empty(); ++i) {
        const Vec2 corner = BottomRight(*layer.Chunks.back());
        if (!isCounted && corner.x > maxX)
            break;
        SpawnChunk(layer, corner, eFacing::Right);
    }
    if (layer.IsFloorLayer())
        ResetChunkDepths();
}

// The mirror of FillRight: with a left edge at 0, minX -250 and pieces 100 wide, the edge moves to
// -100, -200 and -300, then the loop ends.
void GameLevel::FillLeft(LevelLayerInst& layer, float minX)
{
    for (int i = 0; i < SPAWN_LOOP_MAX && !layer.Chunks.empty() && GetLayerMin(layer).x >= minX; ++i)
        SpawnChunk(layer, GetLayerMin(layer), eFacing::Left);
    if (layer.IsFloorLayer())
        ResetChunkDepths();
}

void GameLevel::OnLevelSpawned(eLevel levelType)
{
    GameInst& game = *GameCode::Game;
    // Both are cleared for every level first, so that a street entered after the subway does not
    // keep the subway's state.
    game.IsSubway = false;
    game.DepartState = eDepartState::None;
    if (levelType == eLevel::Tutorial) {
        game.SetTutorial(true);
    } else {
        if (game.IsTutorial()) {
            game.SetTutorial(false);
            game.OnTutorialFinished();
        }
        if (levelType == eLevel::Subway) {
            game.DepartState = eDepartState::Seeking;
            game.IsSubway = true;
            game.Battle->SetSpawnKills(0);
        }
    }
    game.Player->NoticedFirstEnemy = false;
    game.Battle->DoneCivilianSpawn = false;
}

void GameLevel::Despawn()
{
    GameCode::Game->RemoveTrains();
    for (int i = 0; i < ActiveLayersCount; ++i) {
        LevelLayerInst& layer = *Layers[size_t(i)];
        HideIfShown(layer.T);
        for (Transform* child : layer.T->Children())
            GameCode::DestroyIt(Ref<Object>(child));
        layer.Chunks.clear();
        layer.T->SetLocalPosition(Vec3{}); // the layer may have drifted far in hours of walking
    }
    // The pool is emptied along with the lists: its free pieces were created under the layers
    // whose children were destroyed above, and must not be handed out again.
    Chunks.clear();
    ChunkPool->Clear();
    ActiveLayersCount = 0;
    Source = nullptr;
    GameCode::Game->Resources->UnloadUnused();
}

// Pieces of street

Ref<LevelChunkRefs> GameLevel::GetChunkInstance(LevelLayerInst& layer, const Ref<LevelChunkRefs>& chunkData)
{
    // The pool's methods take no arguments, so the template and the parent must be set here before
    // each GetItem.
    ChunkPool->ChunkWanted = chunkData;
    ChunkPool->ChunkParent = layer.T;
    return ChunkPool->GetItem();
}

// Puts a piece at one end of a layer. For eFacing::Right its bottom left corner lands on
// spawnPoint, for eFacing::Left its bottom right one. Without chunkData the next piece is chosen
// here, which can move the saved pattern on, whichever end it is for.
Ref<LevelChunkRefs> GameLevel::SpawnChunk(
    LevelLayerInst& layer, Vec2 spawnPoint, eFacing direction, Ref<LevelChunkRefs> chunkData)
{
    const Ref<LevelChunkRefs> chunk = GetChunkInstance(layer, chunkData ? chunkData : GetNextChunkData(layer));
    // A reused piece may still carry the tint of an earlier time, so the current one is set on
    // each spawn.
    TintChunk(*chunk, GameCode::Game->GlobalTint);
    OnChunkSpawned(layer, *chunk);
    LevelLayerRefs::AlignChunkToPivot(*chunk, spawnPoint, {-float(direction), -1});
    for (const Ref<ZintLevelActor>& actor : chunk->Actors)
        if (actor)
            actor->Initialize();
    const bool isLast = direction == eFacing::Right;
    // Inserting at the matching end keeps layer.Chunks sorted from left to right, which front()
    // and back() rely on elsewhere. The common Chunks list mixes the layers and has no such order
    // between them.
    layer.Chunks.insert(isLast ? layer.Chunks.end() : layer.Chunks.begin(), chunk);
    Chunks.insert(isLast ? Chunks.end() : Chunks.begin(), chunk);
    return chunk;
}

// The piece is taken by value, so the reference stays valid while its entries are erased from both
// lists.
void GameLevel::DespawnChunk(LevelLayerInst& layer, Ref<LevelChunkRefs> chunk)
{
    std::erase(layer.Chunks, chunk);
    std::erase(Chunks, chunk);
    // Takes back the depth added by ResetChunkDepths and zeroes the record, so that a reused piece
    // starts from its template's sorting orders.
    chunk->ModDepth(-std::exchange(chunk->DepthOffset, 0));
    ChunkPool->RestoreItem(chunk);
    for (const Ref<ZintLevelActor>& actor : chunk->Actors)
        if (actor)
            actor->Shutdown();
}

// Only the layer with index 1 follows the saved pattern. The others, and that one when no pattern
// is valid, get a random piece.
Ref<LevelChunkRefs> GameLevel::GetNextChunkData(LevelLayerInst& layer)
{
    const LevelLayerRefs& source = *GetLayerSource(layer);
    Ref<LevelChunkRefs> chunk;
    if (layer.IsDocrationLayer())
        chunk = GetPatternChunk(source);
    return chunk ? chunk : ZintRandom::RandomValue(source.Chunks);
}

// The place in the pattern is saved: the street goes on where it was left.
Ref<LevelChunkRefs> GameLevel::GetPatternChunk(const LevelLayerRefs& source)
{
    SavedLevel& saved = GameCode::Game->SaveData->GetLevel();
    if (saved.ChunkPatternIndex < 0 || saved.ChunkPatternIndex >= Data->ChunkPatterns.Count())
        return nullptr;
    const List<int>& indices = Data->ChunkPatterns[size_t(saved.ChunkPatternIndex)].ChunkIndices;
    // A saved place outside the pattern starts over at its first piece.
    if (saved.ChunkNextIndex < 0 || saved.ChunkNextIndex >= indices.Count())
        saved.ChunkNextIndex = 0;
    const int index = indices[size_t(saved.ChunkNextIndex)];
    // The saved place moves on before the piece is returned. In a pattern of three, taking the
    // piece at 2 makes the counter 3, so it returns to 0 and another pattern is chosen for the
    // next call.
    if (++saved.ChunkNextIndex >= indices.Count()) {
        saved.ChunkNextIndex = 0;
        saved.ChunkPatternIndex = GetNextPatternIndex();
    }
    if (index >= 0 && index < source.Chunks.Count())
        return source.Chunks[size_t(index)];
    GameCode::fatal(fmt::format("Chunk index out of range. Level: {} Index: {}", EnumName(Data->Type), index));
    return nullptr;
}

// Weights are kept for each level type while this object lives. If weights are 3, 0, 1 and the
// first pattern is chosen, they become 0, 1, 2.
int GameLevel::GetNextPatternIndex()
{
    List<int>& weights = PatternWeights[Data->Type];
    weights.resize(Data->ChunkPatterns.size());
    const int chosen = ZintRandom::GetWeightedChoice(weights);
    for (int i = 0; i < weights.Count(); ++i)
        weights[size_t(i)] = i == chosen ? 0 : weights[size_t(i)] + 1;
    return chosen;
}

void GameLevel::OnChunkSpawned(LevelLayerInst& layer, LevelChunkRefs& chunk)
{
    // Only this piece of Midtown's second layer has a hoop to throw at.
    const bool isHoop = Data->Type == eLevel::Midtown && layer.IsDocrationLayer() && chunk.Index == HoopChunk;
    if (isHoop && ZintRandom::RollChance(GameParams::BasketBallSpawnChance))
        SpawnHoopBall(chunk);
}

// Puts a ball on the ground, for the fighter to throw into the hoop.
void GameLevel::SpawnHoopBall(LevelChunkRefs& chunk)
{
    // Both marks must be on the same piece: the ball lies at one and flies to the other. If either
    // is absent, the piece simply has no ball.
    const Ref<TriggerRefs> place = GetTrigger(chunk, eTriggerType::BasketBall),
                           target = GetTrigger(chunk, eTriggerType::BallTarget);
    if (!place || !target)
        return;
    GameInst& game = *GameCode::Game;
    const Ref<SceneObject> object = GameCode::SpawnPrefab(AB::shared, "Pickup_Generic", place->T->Position(), chunk.T);
    const Ref<PickupRefs> ball = object ? object->Find<PickupRefs>() : nullptr;
    if (!ball)
        return;
    ball->Initialize(int(ePickup::BasketBall), PickupDef::Get(ePickup::BasketBall)->GetIcon(), false);
    HideIfShown(ball->ShineT);
    ball->BodyR->SetSorting(ball->BodyR->SortingLayer(), game.Player->BodySortOrder() + HoopBallOrder);
    ball->ThrowTarget = target->T;
    game.ActivePickups.push_back(ball);
}

// Each piece of the floor is drawn behind its left neighbour. Counting starts at the first live piece, so that the sorting orders
// stay small. A street with eLevelFlags::SpawnInOrder keeps its template's orders, in which a train passes between its parts.
void GameLevel::ResetChunkDepths()
{
    // With a step of 128 the pieces get depths 0, -128, -256. ModDepth receives only the
    // difference from the stored DepthOffset: when the first piece leaves, the second goes from
    // -128 to 0 and is changed by 128. Calling this again without a change in the list therefore
    // alters nothing.
    const int step = HasFlag(Data->Flags, eLevelFlags::SpawnInOrder) ? 0 : CHUNK_OFFSET;
    int depth = 0;
    for (const Ref<LevelChunkRefs>& chunk : GetFloorLayer()->Chunks) {
        chunk->ModDepth(depth - std::exchange(chunk->DepthOffset, depth));
        depth -= step;
    }
}

void GameLevel::TintChunk(LevelChunkRefs& chunk, Color color)
{
    for (const Ref<SpriteRenderer>& renderer : chunk.Renderers)
        if (renderer)
            renderer->SetColor(color);
}

// The frame

void GameLevel::Tick(float dt)
{
    for (int i = 0; i < ActiveLayersCount; ++i)
        if (!Layers[size_t(i)]->Chunks.empty())
            TickLayer(*Layers[size_t(i)], dt);
}

void GameLevel::TickLayer(LevelLayerInst& layer, float dt)
{
    if (!HasFlag(Data->Flags, eLevelFlags::IgnoreParalax)) {
        // A camera step of 4 gives 0.6, and one of 10 would give 1.5 but is held at 1. The result
        // is then scaled by the layer's speed and dt.
        const float moved = std::min(GameCode::Game->Camera->Delta.x * ParalaxShare, 1.f);
        const float speed = GetParalaxSpeed(eParalaxLayer(layer.Index));
        if (moved != 0 && speed != 0)
            layer.T->SetLocalPosition(layer.T->LocalPosition2() + Vec2{moved * speed * dt, 0});
    }
    for (const Ref<LevelChunkRefs>& chunk : layer.Chunks)
        for (const Ref<ZintLevelActor>& actor : chunk->Actors)
            if (actor)
                actor->Tick(dt);
    // This stops adding as well as removing pieces, while the actors above still tick.
    if (ShouldNotDespawn())
        return;
    // The right end goes first. A lone piece far enough behind to be removed has also been passed
    // by the view's right edge, so it gets a successor before StreamLeft takes it away.
    StreamRight(layer);
    StreamLeft(layer);
}

// The next piece comes when the view has passed three quarters of the last one.
void GameLevel::StreamRight(LevelLayerInst& layer)
{
    const LevelChunkRefs& last = *layer.Chunks.back();
    const Bounds bounds = last.GetWorldBounds();
    // For a piece from 100 to 200 the centre is 150 and the half width 50, so the limit is 175. At
    // most one piece is added per layer and frame.
    if (!(GameCode::Game->Camera->Max.x > bounds.Center.x + bounds.Extents.x / 2))
        return;
    SpawnChunk(layer, BottomRight(last), eFacing::Right);
    if (layer.IsFloorLayer())
        ResetChunkDepths();
}

void GameLevel::StreamLeft(LevelLayerInst& layer)
{
    // After a piece was added at the left there is nothing to remove in this frame.
    if (CoverLeftEdge(layer))
        return;
    const Ref<LevelChunkRefs> first = layer.Chunks.front();
    const Bounds bounds = first->GetWorldBounds();
    // A piece from 100 to 200 goes once the view's left edge passes 225, a quarter of its width
    // beyond its end. This margin keeps small camera moves from removing and adding pieces in
    // turn.
    if (!(GameCode::Game->Camera->Min.x > bounds.Center.x + bounds.Extents.x * 1.5f))
        return;
    DespawnChunk(layer, first);
    if (layer.IsFloorLayer())
        ResetChunkDepths();
}

bool GameLevel::CoverLeftEdge(LevelLayerInst& layer)
{
    // The layer must not be empty, which both callers check: GetLayerMin would give zero, and a
    // piece could be laid there.
    const Vec2 corner = GetLayerMin(layer);
    if (!(corner.x > GameCode::Game->Camera->Min.x))
        return false;
    SpawnChunk(layer, corner, eFacing::Left);
    if (layer.IsFloorLayer())
        ResetChunkDepths();
    return true;
}

void GameLevel::CoverLeftEdge()
{
    for (int i = 0; i < ActiveLayersCount; ++i)
        if (!Layers[size_t(i)]->Chunks.empty() && !ShouldNotDespawn())
            CoverLeftEdge(*Layers[size_t(i)]);
}

bool GameLevel::ShouldNotDespawn() const
{
    return Data->Type == eLevel::Subway;
}

float GameLevel::GetParalaxSpeed(eParalaxLayer paralax)
{
    return At(GameParams::ParalaxSpeeds, size_t(paralax));
}

// Marked places

LevelSpawnInfo GameLevel::GetSpawnInfo(LevelLayerInst& layer)
{
    LevelSpawnInfo info;
    info.CameraMinPoint = GetLayerMin(layer);
    bool hasEntry = false;
    for (const Ref<LevelChunkRefs>& chunk : layer.Chunks)
        for (const Ref<TriggerRefs>& trigger : chunk->Triggers) {
            if (!trigger)
                continue;
            // The first entrance found wins; exchange runs only for entrance marks and blocks
            // later ones.
            if (trigger->Type == eTriggerType::PlayerEntrance && !std::exchange(hasEntry, true))
                info.EntryPoint = trigger->T->Position2();
            if (trigger->Type != eTriggerType::PlayerExit)
                continue;
            if (info.ExitPoint)
                GameCode::fatal(fmt::format("Multiple exit points in level: {}", EnumName(Data->Type)));
            info.ExitPoint = trigger->T->Position2();
        }
    if (!hasEntry) // the entrance may be gone after a long walk: any place on the ground is better than one far away
        info.EntryPoint = {info.CameraMinPoint.x, GroundY};
    return info;
}

Vec2 GameLevel::GetLayerMin(const LevelLayerInst& layer) const
{
    return layer.Chunks.empty() ? Vec2{} : layer.Chunks.front()->GetWorldMin();
}

Ref<TriggerRefs> GameLevel::GetTrigger(eTriggerType type) const
{
    // The order is that of the common list, so with several marks of one type the result need not
    // be the leftmost.
    for (const Ref<LevelChunkRefs>& chunk : Chunks)
        if (const Ref<TriggerRefs> trigger = GetTrigger(*chunk, type))
            return trigger;
    return nullptr;
}

Ref<TriggerRefs> GameLevel::GetTrigger(const LevelChunkRefs& chunk, eTriggerType type)
{
    for (const Ref<TriggerRefs>& trigger : chunk.Triggers)
        if (trigger && trigger->Type == type)
            return trigger;
    return nullptr;
}

Ref<LevelChunkRefs> GameLevel::GetChunkWithTrigger(const LevelLayerRefs& layer, eTriggerType type)
{
    for (const Ref<LevelChunkRefs>& chunk : layer.Chunks)
        if (GetTrigger(*chunk, type))
            return chunk;
    return nullptr;
}

bool GameLevel::HasReachedExit() const
{
    // Only the horizontal distance counts. With the exit at 1000, a fighter at 985 has reached it
    // and one at 984 has not. Levels without an exit mark give false.
    return ExitPoint && std::abs(ExitPoint->x - GameCode::Game->Player->Position().x) < ExitRange;
}

void GameLevel::OnReachedExit()
{
    GameInst& game = *GameCode::Game;
    game.Player->ShowAlert();
    game.DepartCountdown();
    game.UI->ShowSpecialEvent(GameCode::TOKEN("subway_fight_begin"), true, ExitBannerTime);
    game.Camera->FocusPoint = ExitPoint;
}
