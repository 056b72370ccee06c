/*
 * Creates the enemies of a battle and answers questions about those in Enemies: how many there
 * are, which is closest or furthest on one side, and which stand within a radius. SpawnEnemy fills
 * the list. A dead enemy may still be in it, so the searches test IsDead() for themselves. Tests
 * of side go by the body's x, tests of radius by Position(). Methods with an outList append to it
 * and leave clearing to the caller. The average position and the area damage are built on these
 * searches, with a list from the pool.
 */
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/EnemyDef.h"
#include "Data/GameParams.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Save/Records/SavedData.h"
#include "Util/ListPool.h"
#include "Util/ZintBoundsExtensions.h"

constexpr int FewEnemies = 4;

Ref<EnemyInst> GameBattle::SpawnEnemy(eEnemy enemyType, int enemyLevel, Vec2 position, const EnemySpawn& spawn)
{
    GameInst& game = *GameCode::Game;
    const Ref<SceneObject> view = GameCode::SpawnPrefab(AB::enemies, fmt::format("Enemy_{}", int(enemyType)), Vec3(position));
    const Ref<EnemyRefs> refs = view ? Ref<EnemyRefs>(view->Find<EnemyRefs>()) : nullptr;
    // A prefab that didn't spawn and a view without EnemyRefs both end here. The result is then
    // null, so callers must be ready for it.
    if (!refs) {
        GameCode::fatal(fmt::format("There is no template for the enemy {}", EnumName(enemyType)));
        return nullptr;
    }
    const Ref<EnemyInst> enemy = New<EnemyInst>();
    // A given sort order is used as it is, even 0. Only a missing one is replaced by a random
    // value.
    enemy->Initialize(refs, EnemyDef::Get(enemyType), enemyLevel, position, spawn.Flags,
        spawn.SortOrder ? *spawn.SortOrder : ZintRandom::RandomValue(GameParams::EnemySortRange), spawn.PalleteRow);
    if (spawn.Facing)
        enemy->SetFacing(*spawn.Facing);
    if (spawn.State)
        enemy->SetState(*spawn.State);
    if (spawn.Layer != 0)
        enemy->SetLayer(spawn.Layer);
    // An enemy kept out of the list is invisible to the counts and searches here and isn't
    // recorded as seen; the caller has it only through the returned reference.
    if (spawn.AddToList) {
        Enemies.push_back(enemy);
        game.SaveData->SeenEnemy(enemyType);
    }
    return enemy;
}

// Positions of enemies. The fighter aims at an enemy's body, which may stand beside the position of its view.

static float BodyX(const EnemyInst& enemy)
{
    return enemy.RefsValue->BodyT->Position().x;
}

// Both comparisons are strict, so an x equal to relativeToX is on neither side.
static bool IsOnSide(float x, eFacing dir, float relativeToX)
{
    return dir == eFacing::Right ? x > relativeToX : x < relativeToX;
}

// None gives the size of the whole list, the dead included; a real type counts only its living
// enemies.
int GameBattle::GetLiveEnemyCount(eEnemy type) const
{
    if (type == eEnemy::None)
        return Enemies.Count();
    return int(std::count_if(
        Enemies.begin(), Enemies.end(), [type](const Ref<EnemyInst>& enemy) { return !enemy->IsDead() && enemy->Type == type; }));
}

int GameBattle::GetEnemyCount(float relativeToX, std::optional<eFacing> dir, const EnemyMatch& match) const
{
    return GetEnemyCountInRange(relativeToX, std::numeric_limits<float>::infinity(), dir, match);
}

// The range and the match apply only when a direction is given. The range is inclusive: facing
// right from 100 with a range of 50, a body at 150 counts, but one at 151 or at exactly 100
// doesn't.
int GameBattle::GetEnemyCountInRange(
    float testingPositionX, float range, std::optional<eFacing> dir, const EnemyMatch& match) const
{
    if (!dir)
        return Enemies.Count();
    int count = 0;
    for (const Ref<EnemyInst>& enemy : Enemies) {
        if (enemy->IsDead() || (match && !match(*enemy)))
            continue;
        const float x = BodyX(*enemy);
        count += IsOnSide(x, *dir, testingPositionX) && std::abs(x - testingPositionX) <= range;
    }
    return count;
}

Ref<EnemyInst> GameBattle::GetClosestEnemyInDirection(eFacing dir, float relativeToX) const
{
    Ref<EnemyInst> closest;
    float closestDistance = std::numeric_limits<float>::infinity();
    for (const Ref<EnemyInst>& enemy : Enemies) {
        if (enemy->IsDead())
            continue;
        const float x = BodyX(*enemy);
        // The strict comparison keeps the earlier enemy of the list when two are equally far. With
        // nobody on that side the result stays null.
        if (const float distance = std::abs(x - relativeToX); IsOnSide(x, dir, relativeToX) && distance < closestDistance) {
            closest = enemy;
            closestDistance = distance;
        }
    }
    return closest;
}

Ref<EnemyInst> GameBattle::GetFurthestEnemyOnScreenInDirection(eFacing dir, float relativeToX) const
{
    Ref<EnemyInst> furthest;
    float furthestDistance = 0;
    for (const Ref<EnemyInst>& enemy : Enemies) {
        if (enemy->IsDead())
            continue;
        const float x = BodyX(*enemy);
        const float distance = std::abs(x - relativeToX);
        // The screen is asked last, so only an enemy that would beat the current furthest is
        // tested for it.
        if (IsOnSide(x, dir, relativeToX) && distance > furthestDistance && !enemy->IsOffScreen()) {
            furthest = enemy;
            furthestDistance = distance;
        }
    }
    return furthest;
}

void GameBattle::GetEnemiesInDirection(eFacing dir, List<Ref<EnemyInst>>& outList, const EnemyMatch& match) const
{
    const float playerX = GameCode::Game->Player->Position().x;
    for (const Ref<EnemyInst>& enemy : Enemies)
        if (!enemy->IsDead() && IsOnSide(BodyX(*enemy), dir, playerX) && (!match || match(*enemy)))
            outList.push_back(enemy);
}

void GameBattle::GetEnemiesInRadius(Vec2 point, float radius, List<Ref<EnemyInst>>& outList) const
{
    for (const Ref<EnemyInst>& enemy : Enemies)
        if (!enemy->IsDead() && Distance(enemy->Position(), point) < radius)
            outList.push_back(enemy);
}

// Compares x alone, so height doesn't matter. The size is taken first because outList may already
// hold entries, which must not count as found.
bool GameBattle::TryGetEnemiesWithinRadius(List<Ref<EnemyInst>>& outList, float positionX, float radius) const
{
    const size_t before = outList.size();
    for (const Ref<EnemyInst>& enemy : Enemies)
        if (!enemy->IsDead() && std::abs(enemy->Position().x - positionX) < radius)
            outList.push_back(enemy);
    return outList.size() > before;
}

Vec2 GameBattle::GetAverageEnemiesPos(Vec2 startP, float facing, float minRadius, float maxRadius) const
{
    auto enemies = ListPool::Get<Ref<EnemyInst>>(FewEnemies);
    GetEnemiesInDirection(facing < 0 ? eFacing::Left : eFacing::Right, enemies);
    if (enemies.empty())
        return {startP.x + facing * maxRadius * ZintRandom::Inclusive(0.85f, 0.95f), startP.y};
    float sum = 0;
    for (const Ref<EnemyInst>& enemy : enemies)
        sum += enemy->Position().x;
    const float offset = sum / float(enemies.Count()) - startP.x;
    const float distance = std::max(std::min(std::abs(offset), maxRadius), minRadius);
    // The side comes from the offset and not from facing: enemies are gathered relative to the
    // player, so their mean may lie on the other side of startP.
    return {startP.x + (offset >= 0 ? distance : -distance), startP.y};
}

void GameBattle::DamageEnemiesInRadius(Vec2 point, float radius, DamageParams dp)
{
    // The targets are gathered before any is hurt, so the loop doesn't depend on what TakeDamage
    // does to Enemies.
    auto enemies = ListPool::Get<Ref<EnemyInst>>(FewEnemies);
    GetEnemiesInRadius(point, radius, enemies);
    for (const Ref<EnemyInst>& enemy : enemies) {
        // dp is this method's own copy; its point is set anew for each target, and the damage text
        // reads the same dp after the hit.
        dp.DamagePoint = enemy->Position();
        if (enemy->TakeDamage(dp) && !dp.HasFlag(eDamageFlags::IgnoreDamageText))
            GameCode::Game->ShowDamageText(Ref<ActorInst>(), dp, TopCenter(enemy->BodyBounds()).XY(), enemy);
    }
}
