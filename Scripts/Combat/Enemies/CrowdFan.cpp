#include "Combat/Enemies/CrowdFan.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Enemies/EnemyInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/GameParams.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Render/SpriteRenderer.h"
#include "Util/ListPool.h"

#include <span>

constexpr float HeadRoom = 11, RoomBetweenTwo = 17; // to a neighbour; where one looks out between two who stand before him
constexpr float FarthestAside = 20;
constexpr float PixelTime = 0.04f; // nobody jumps, whoever comes and goes
constexpr float FighterWeight = 100;

namespace {

struct Place {
    const EnemyInst* Enemy; // none: the fighter, who stays where he is
    float X;
    int Order;
    float Room = 0; // from the first place to this one, at least

    float Weight() const { return Enemy ? 1 : FighterWeight; }
    float Seen() const { return Enemy ? X + Enemy->RefsValue->BodyR->Shift().x : X; }
};

// Neighbours who stand as close as they may. They move together.
struct Cluster {
    float Start, Weight;
    size_t Count;
};

}

static bool TakesPart(const EnemyInst& enemy)
{
    const int order = enemy.BodySortOrder();
    return enemy.IsNormal() && !enemy.IsDead() && !enemy.IsKnocked() && order >= GameParams::EnemySortRange.Value1
        && order <= GameParams::EnemySortRange.Value2;
}

static void FindPlaces(List<Place>& places)
{
    const GameInst& game = *GameCode::Game;
    places.push_back({nullptr, game.Player->Position().x, game.Player->BodySortOrder()});
    for (const Ref<EnemyInst>& enemy : game.Battle->Enemies)
        if (TakesPart(*enemy))
            places.push_back({enemy.Get(), enemy->Position().x, enemy->BodySortOrder()});
    std::ranges::sort(places, {}, &Place::Seen); // as they are seen, or two who pass each other would hop

    const auto isBetweenTwo = [&](size_t i) {
        return i > 0 && i + 1 < places.size() && places[i].Order < std::min(places[i - 1].Order, places[i + 1].Order);
    };
    for (size_t i = 1; i < places.size(); ++i)
        places[i].Room = places[i - 1].Room + (isBetweenTwo(i) || isBetweenTwo(i - 1) ? RoomBetweenTwo : HeadRoom);
}

// All get their room, with the least moves in all.
static void FindClusters(const List<Place>& places, List<Cluster>& clusters)
{
    for (const Place& place : places) {
        Cluster last{place.X - place.Room, place.Weight(), 1};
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
    const float way = aside - body.Shift().x;
    if (std::abs(way) < Reluctance)
        return;
    const Vec2 shift = body.Shift() + Vec2{way > 0 ? 1.f : -1.f, 0};
    body.SetShift(shift);
    if (enemy.RefsValue->ShadowR)
        enemy.RefsValue->ShadowR->SetShift(shift);
}

// Where there are too many for all to have their room, they share what there is.
static void Spread(std::span<const Place> cluster, float start)
{
    const auto asideOf = [start](const Place& place) { return start + place.Room - place.X; };
    float farthest = FarthestAside;
    for (const Place& place : cluster)
        if (place.Enemy)
            farthest = std::max(farthest, std::abs(asideOf(place)));
    for (const Place& place : cluster)
        if (place.Enemy)
            StepTowards(*place.Enemy, asideOf(place) * FarthestAside / farthest);
}

void FanOutCrowd()
{
    const GameInst& game = *GameCode::Game;
    if (std::floor(game.FrameTime / PixelTime) == std::floor((game.FrameTime - game.FrameDt) / PixelTime))
        return;
    auto places = ListPool::Get<Place>();
    auto clusters = ListPool::Get<Cluster>();
    FindPlaces(places);
    FindClusters(places, clusters);
    size_t next = 0;
    for (const Cluster& cluster : clusters) {
        Spread(std::span<const Place>(places).subspan(next, cluster.Count), cluster.Start);
        next += cluster.Count;
    }
}
