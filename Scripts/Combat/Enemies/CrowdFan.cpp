#include "Combat/Enemies/CrowdFan.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Enemies/EnemyInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/GameParams.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Render/SpriteRenderer.h"
#include "Util/ListPool.h"

constexpr float HeadRoom = 13, FarthestAside = 16;
constexpr float PixelTime = 0.04f; // nobody jumps, whoever comes and goes
constexpr float FighterWeight = 100;

namespace {

struct Place {
    const EnemyInst* Enemy; // none: the fighter, who stays where he is
    float X, Weight;
    float Seen() const { return Enemy ? X + Enemy->RefsValue->BodyR->Shift().x : X; }
};

// Neighbours who stand as close as they may. They move together.
struct Cluster {
    float Start, Weight;
    int Count;
};

}

static bool TakesPart(const EnemyInst& enemy)
{
    const int order = enemy.BodySortOrder();
    return enemy.IsNormal() && !enemy.IsDead() && !enemy.IsKnocked() && order >= GameParams::EnemySortRange.Value1
        && order <= GameParams::EnemySortRange.Value2;
}

static void FindPlacesFromLeft(List<Place>& places)
{
    const GameInst& game = *GameCode::Game;
    places.push_back({nullptr, game.Player->Position().x, FighterWeight});
    for (const Ref<EnemyInst>& enemy : game.Battle->Enemies)
        if (TakesPart(*enemy))
            places.push_back({enemy.Get(), enemy->Position().x, 1});
    std::ranges::sort(places, {}, &Place::Seen); // as they are seen, or two who pass each other would hop
}

// With the least moves in all, neighbours get room for a head each.
static void GiveRoom(const List<Place>& places, List<Cluster>& clusters)
{
    for (int i = 0; i < places.Count(); ++i) {
        Cluster last{places[size_t(i)].X - float(i) * HeadRoom, places[size_t(i)].Weight, 1};
        for (; !clusters.empty() && clusters.back().Start > last.Start; clusters.pop_back()) {
            const Cluster& left = clusters.back();
            const float weight = left.Weight + last.Weight;
            last = {(left.Start * left.Weight + last.Start * last.Weight) / weight, weight, left.Count + last.Count};
        }
        clusters.push_back(last);
    }
}

static void StepTowards(const EnemyInst& enemy, float aside)
{
    constexpr float Reluctance = 0.75f; // or it would tremble between two pixels
    SpriteRenderer& body = *enemy.RefsValue->BodyR;
    const float way = std::clamp(aside, -FarthestAside, FarthestAside) - body.Shift().x;
    if (std::abs(way) < Reluctance)
        return;
    const Vec2 shift = body.Shift() + Vec2{way > 0 ? 1.f : -1.f, 0};
    body.SetShift(shift);
    if (enemy.RefsValue->ShadowR)
        enemy.RefsValue->ShadowR->SetShift(shift);
}

void FanOutCrowd()
{
    const GameInst& game = *GameCode::Game;
    if (std::floor(game.FrameTime / PixelTime) == std::floor((game.FrameTime - game.FrameDt) / PixelTime))
        return;
    auto places = ListPool::Get<Place>();
    auto clusters = ListPool::Get<Cluster>();
    FindPlacesFromLeft(places);
    GiveRoom(places, clusters);
    int next = 0;
    for (const Cluster& cluster : clusters)
        for (const int end = next + cluster.Count; next < end; ++next)
            if (const Place& place = places[size_t(next)]; place.Enemy)
                StepTowards(*place.Enemy, cluster.Start + float(next) * HeadRoom - place.X);
}
