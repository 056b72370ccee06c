#include "Combat/Actors/HitBoxes.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Battle/GameBattle.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Util/ZintMath.h"

namespace GameCode {

float GetClosestDistanceX(const ActorInst& a, const ActorInst& b)
{
    const Bounds boxA = a.RefsValue->HitBox->Update();
    const Bounds boxB = b.RefsValue->HitBox->Update();
    const float gap = std::abs(boxA.Center.x - boxB.Center.x) - boxA.Extents.x - boxB.Extents.x;
    return std::max(gap, 0.f);
}

bool IsWithinRangeX(Arg<const ActorInst> a, Arg<const ActorInst> b, float radius)
{
    return a && b && radius >= GetClosestDistanceX(*a, *b);
}

bool IsWithinRangeX(Arg<const ActorInst> a, float pointX, float radius)
{
    return a && std::abs(a->Position().x - pointX) <= radius;
}

bool CheckDirection(const ActorInst& a, const ActorInst& b, float direction)
{
    return (b.Position().x >= a.Position().x ? 1.f : -1.f) == direction;
}

bool HasCollidedInDirection(const ActorInst& a)
{
    bool hasCollided = false;
    ForEnemiesIn(a.RefsValue->HitBox->Update(),
        [&](const Ref<EnemyInst>& enemy, const Bounds&) { hasCollided |= CheckDirection(a, *enemy, float(a.Facing())); });
    return hasCollided;
}

void CallForEnemiesIn(const Bounds& box, const std::function<void(const Ref<EnemyInst>&, const Bounds&)>& action)
{
    const List<Ref<EnemyInst>>& enemies = Game->Battle->Enemies;
    for (int i = 0; i < enemies.Count(); ++i) {
        const Ref<EnemyInst> enemy = enemies[size_t(i)];
        if (enemy->IsDead())
            continue;
        if (const Bounds target = enemy->RefsValue->HitBox->Update(); ZintMath::IsOverlappingAABB(target, box))
            action(enemy, target);
    }
}

}
