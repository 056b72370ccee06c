#include "Combat/Enemies/ThrownBodies.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Enemies/CrowdFan.h"
#include "Combat/Enemies/EnemyInst.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Render/SpriteRenderer.h"
#include "Util/ListPool.h"

constexpr Vec2 Room{34, 27};     // between the middles of two bodies
constexpr float Yielding = 0.3f; // share of the missing room that each body moves in a step
constexpr float Homing = 0.7f;   // pixels that a body moves back to its own place in each step
constexpr float LongestStep = 3; // so that no body jumps
constexpr float FarthestAside = 30;
constexpr float StreetDepth = 10;       // bodies on the street are drawn up to this much higher
constexpr Vec2 HeightShare{0.4f, 0.7f}; // bodies in the air are drawn lower or higher by up to this share of their height
constexpr float SkyLine = 52;           // below the view's top: no body is lifted into the HUD
constexpr int OrderStep = 1000;         // factor for sorting orders: the place in the list decides between equal ones
constexpr float Depth = 0.5f; // how dark knocked-out enemies are drawn; standing ones are lighter, since they are the danger

namespace {

struct Body {
    const EnemyInst* Enemy;
    Vec2 Middle, Shift;
    Vec2 Push;
    int Order;

    Vec2 Seen() const { return Middle + Shift; }
};

}

static void FindBodies(List<Body>& bodies)
{
    for (const Ref<EnemyInst>& enemy : GameCode::Game->Battle->Enemies)
        if (IsOfCrowd(*enemy) && (enemy->IsKnocked() || enemy->IsDead()))
            bodies.push_back({enemy.Get(), enemy->BodyBounds().Center.XY(), enemy->Shift(), {},
                enemy->BodySortOrder() * OrderStep + bodies.Count()});
}

static void PushApart(Body& a, Body& b)
{
    Vec2 way = b.Seen() - a.Seen();
    if (std::abs(way.x) < 1 && std::abs(way.y) < 1)
        way = {1, 1}; // on the very same spot
    const float nearness = std::hypot(way.x / Room.x, way.y / Room.y);
    if (nearness >= 1)
        return;
    const Vec2 push = way * ((1 / nearness - 1) * Yielding);
    a.Push -= push;
    b.Push += push;
}

static float Steps(float push)
{
    return std::round(std::clamp(push, -LongestStep, LongestStep));
}

static Vec2 Placed(const Body& body)
{
    const GameInst& game = *GameCode::Game;
    const auto homing = [](float shift) { return std::clamp(-shift, -Homing, Homing); };
    const Vec2 shift = body.Shift + Vec2{Steps(body.Push.x + homing(body.Shift.x)), Steps(body.Push.y + homing(body.Shift.y))};
    const float height = std::max(body.Enemy->Position().y - game.Level->GroundY, 0.f);
    const float highest
        = std::min(StreetDepth + height * HeightShare.y, std::max(game.Camera->Max.y - SkyLine - body.Middle.y, 0.f));
    return {
        std::clamp(shift.x, -FarthestAside, FarthestAside), std::round(std::clamp(shift.y, -height * HeightShare.x, highest))};
}

void PartThrownBodies()
{
    auto bodies = ListPool::Get<Body>();
    FindBodies(bodies);
    std::ranges::sort(bodies, std::greater(), &Body::Order);
    for (size_t i = 0; i < bodies.size(); ++i)
        for (size_t j = i + 1; j < bodies.size(); ++j)
            PushApart(bodies[i], bodies[j]);
    for (const Body& body : bodies)
        ShowInCrowd(*body.Enemy, Placed(body), Depth);
}
