#include "Combat/Enemies/CrowdFan.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Enemies/EnemyInst.h"
#include "Combat/Enemies/ThrownBodies.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/GameParams.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Animation/PalleteRenderer.h"
#include "Render/SpriteRenderer.h"
#include "Util/ListPool.h"

#include <span>

constexpr float FaceRoom = 19; // between two enemies, if the front one would hide the other's face
constexpr float HairRoom = 16; // the same, if he would hide only the back of the other's head
constexpr float RoomBesideFighter = 30;
// On the fighter's left side, each row further back gets this much more room: the heart of his health bar would hide the heads.
constexpr float RoomUnderHeart = 4;
constexpr float FarthestAside = 34;
constexpr float LeastShare = 0.5f;   // enemies who crowd around the fighter keep at least this share of their room
constexpr float NearestFighter = 25; // no enemy is drawn nearer to the fighter than this
constexpr float OutwardBias = 1.5f;  // pixels to the outside for each step of the sorting order
constexpr float AsideTime = 0.02f, BackTime = 0.04f; // seconds for a pixel, so that nobody jumps
constexpr float ForwardTime = 0.12f;                 // longer, so that an enemy who is pushed about does not hop between two rows
constexpr float FighterWeight = 100;                 // an enemy's weight is 1, so enemies make room for the fighter

constexpr int OrderStep = 1000; // factor for sorting orders: the place in the list decides between equal ones
constexpr float RowStep = 8;    // each row is drawn this much higher than the one in front of it
constexpr int LastRow = 2;
// Subtracted from an enemy's depth, or faces would be too dark: next to the fighter, even the nearest enemy is in the second row.
constexpr float Twilight = 0.25f;
constexpr float FighterShade = 0.5f, ShadeWidth = 34; // enemies near the fighter are darker, so that he is seen first
constexpr float AttackLight = 1;                      // an enemy who attacks is lighter again
// An enemy this near to another stands a row behind him; the fighter needs more room, for his fists.
constexpr float BeginsBehind = 20, FighterWidth = 8;
// An enemy in the back row goes this much farther before he comes forward, or he would waver between two rows.
constexpr float StaysBehind = 16;
constexpr std::array Tones{"MatCrowd_0", "MatCrowd_1", "MatCrowd_2", "MatCrowd_3"}; // from the front to the back
constexpr std::array Shadows{"MatBeaten_0", "MatBeaten_1"};                         // of dead enemies
constexpr float ThinsAfter = 0.15f; // seconds after death until the second of Shadows is used

namespace {

struct Place {
    const EnemyInst* Enemy; // null: this is the fighter, who stays where he is
    float X;
    int Order;       // sorting order: the higher, the nearer to the front
    int Row = 0;     // 0 is the front row
    float Room = 0;  // least distance from the first place to this one
    float Aside = 0; // how far this enemy moves aside for the fighter

    float Weight() const { return Enemy ? 1 : FighterWeight; }
    Vec2 Shift() const { return Enemy ? Enemy->Shift() : Vec2{}; }
    float Seen() const { return X + Shift().x; }
};

// Neighbours who stand as close as allowed. They move together.
struct Cluster {
    float Start, Weight;
    size_t Count;
};

}

bool IsOfCrowd(const EnemyInst& enemy)
{
    const int order = enemy.BodySortOrder();
    return enemy.IsNormal() && order >= GameParams::EnemySortRange.Value1 && order <= GameParams::EnemySortRange.Value2;
}

static bool TakesPart(const EnemyInst& enemy)
{
    return IsOfCrowd(enemy) && !enemy.IsDead() && !enemy.IsKnocked();
}

static bool Hides(const Place& nearer, const Place& place)
{
    const bool isBehind = place.Shift().y > nearer.Shift().y;
    const float reach = BeginsBehind + (nearer.Enemy ? 0 : FighterWidth) + (isBehind ? StaysBehind : 0);
    return nearer.Order > place.Order && std::abs(place.Seen() - nearer.Seen()) < reach;
}

// Puts an enemy whom a neighbour would hide into the row behind that neighbour.
static void FindRows(List<Place>& places)
{
    const auto stepBehind = [](Place& place, const Place& neighbour) {
        if (Hides(neighbour, place))
            place.Row = std::clamp(neighbour.Row + 1, place.Row, LastRow);
    };
    for (int row = 0; row < LastRow; ++row)
        for (size_t i = 1; i < places.size(); ++i) {
            stepBehind(places[i], places[i - 1]);
            stepBehind(places[i - 1], places[i]);
        }
}

// Sorts the places from left to right. If enemies stand together, the front one goes to the side away from the fighter: all of
// them look at the fighter, so he hides no face there. The drawn position counts, too, or enemies who pass each other would hop.
static void SortByPlace(List<Place>& places, float fighterX)
{
    std::ranges::sort(places, {}, [fighterX](const Place& place) {
        const float middle = (place.X + place.Seen()) / 2;
        const float nearness = float(place.Order) / OrderStep - float(GameParams::EnemySortRange.Value1);
        return place.Enemy ? middle + std::copysign(nearness * OutwardBias, middle - fighterX) : fighterX;
    });
}

static void FindPlaces(List<Place>& places)
{
    const GameInst& game = *GameCode::Game;
    const auto add = [&](const EnemyInst* enemy, const ActorInst& actor) {
        // If two enemies have the same sorting order, the first in the list stands behind.
        const int order = actor.BodySortOrder() * OrderStep + places.Count();
        places.push_back({enemy, actor.Position().x, order});
    };
    add(nullptr, *game.Player);
    for (const Ref<EnemyInst>& enemy : game.Battle->Enemies)
        if (TakesPart(*enemy))
            add(enemy.Get(), *enemy);
    SortByPlace(places, game.Player->Position().x);
    FindRows(places);
    bool isRightOfFighter = false;
    for (size_t i = 1; i < places.size(); ++i) {
        const Place &left = places[i - 1], &right = places[i];
        isRightOfFighter |= !left.Enemy;
        const bool hidesFace = isRightOfFighter == (left.Order > right.Order);
        places[i].Room = left.Room
            + (!right.Enemy       ? RoomBesideFighter + RoomUnderHeart * float(left.Row)
                    : !left.Enemy ? RoomBesideFighter
                    : hidesFace   ? FaceRoom
                                  : HairRoom);
    }
}

// Joins neighbours who lack room into clusters. All get their room, and move as little as possible.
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

static bool HasPassed(float interval)
{
    const GameInst& game = *GameCode::Game;
    return std::floor(game.FrameTime / interval) != std::floor((game.FrameTime - game.FrameDt) / interval);
}

static float DepthAt(const EnemyInst& enemy, Vec2 shift)
{
    const Ref<PlayerInst>& fighter = GameCode::Game->Player;
    const float row = std::max(shift.y / (RowStep * LastRow) - Twilight, 0.f);
    const bool isByFighter = fighter && std::abs(enemy.Position().x + shift.x - fighter->Position().x) < ShadeWidth;
    return row + (isByFighter ? FighterShade : 0) - (enemy.IsAttacking() ? AttackLight : 0);
}

void ShowInCrowd(const EnemyInst& enemy, Vec2 shift)
{
    ShowInCrowd(enemy, shift, DepthAt(enemy, shift));
}

// Returns the tone for this depth, but at most one step away from the shown tone.
static std::string_view ToneTowards(std::string_view shown, float depth)
{
    const auto tone = std::lround(std::clamp(depth, 0.f, 1.f) * float(Tones.size() - 1));
    const auto before = std::ranges::find(Tones, shown) - Tones.begin();
    return Tones[size_t(before == std::ssize(Tones) ? tone : std::clamp(tone, before - 1, before + 1))];
}

// Draws a dead enemy behind all living ones.
static void LayBehind(const ActorRefs& refs)
{
    refs.BodyR->SetSorting(refs.BodyR->SortingLayer(), GameParams::EnemySortRange.Value1);
    if (refs.ShadowR)
        refs.ShadowR->SetSorting(refs.ShadowR->SortingLayer(), GameParams::EnemySortRange.Value1 - 1);
}

void ShowInCrowd(const EnemyInst& enemy, Vec2 shift, float depth)
{
    const ActorRefs& refs = *enemy.RefsValue;
    refs.BodyR->SetShift(shift);
    if (refs.ShadowR)
        refs.ShadowR->SetShift(shift);
    if (!refs.BodyPR)
        return;
    const std::string_view shown = refs.BodyPR->PalleteMat ? std::string_view(refs.BodyPR->PalleteMat->Name) : "";
    const bool isBeaten = IsOfCrowd(enemy) && enemy.IsDead();
    const std::string_view next = !IsOfCrowd(enemy) ? "MatStruck"
        : isBeaten                                  ? Shadows[enemy.DeadFor < ThinsAfter ? 0 : 1]
                                                    : ToneTowards(shown, depth);
    if (next == shown)
        return;
    if (isBeaten)
        LayBehind(refs);
    refs.BodyPR->PalleteMat = GameCode::Game->GetMaterial(std::string(next));
    refs.BodyPR->ApplyProps();
}

static void StepTowards(const EnemyInst& enemy, Vec2 place)
{
    const Vec2 shift = enemy.Shift();
    const auto step = [](float way) {
        constexpr float Reluctance = 0.75f; // pixels; the picture ignores shorter ways, or it would tremble
        return std::abs(way) < Reluctance ? 0.f : way > 0 ? 1.f : -1.f;
    };
    const float back = step(place.y - shift.y);
    const Vec2 way{step(place.x - shift.x), HasPassed(back > 0 ? BackTime : ForwardTime) ? back : 0};
    ShowInCrowd(enemy, shift + way);
}

// Draws the enemies of a cluster apart. If there are too many for all to have their room, each gets less.
static void Spread(std::span<const Place> cluster, float start)
{
    const auto asideOf = [start](const Place& place) { return start + place.Room - place.X; };
    float farthest = FarthestAside;
    for (const Place& place : cluster)
        if (place.Enemy)
            farthest = std::max(farthest, std::abs(asideOf(place)));
    for (const Place& place : cluster)
        if (place.Enemy)
            StepTowards(*place.Enemy, {asideOf(place) * FarthestAside / farthest, float(place.Row) * RowStep});
}

// Lines up the enemies on one side of the fighter, from him outwards. Returns how far aside the farthest of them is moved.
static float LineUp(std::span<Place> cluster, size_t fighter, int side, float share)
{
    float x = cluster[fighter].X, farthest = 0;
    // Going left, i wraps around after 0, which ends the loop, too.
    for (size_t i = fighter + size_t(side); i < cluster.size(); i += size_t(side)) {
        Place& place = cluster[i];
        const float room = std::abs(place.Room - cluster[i - size_t(side)].Room) * share;
        const float way = float(side) * (i == fighter + size_t(side) ? std::max(room, NearestFighter) : room);
        x = side > 0 ? std::max(x + way, place.X) : std::min(x + way, place.X);
        place.Aside = x - place.X;
        farthest = std::max(farthest, std::abs(place.Aside));
    }
    return farthest;
}

// Draws the enemies around the fighter apart. On each side, all heads keep the same distance, as large as possible.
static void SpreadAroundFighter(std::span<Place> cluster)
{
    const auto fighter = size_t(std::ranges::find(cluster, nullptr, &Place::Enemy) - cluster.begin());
    for (const int side : {-1, 1}) {
        float share = 1;
        while (LineUp(cluster, fighter, side, share) > FarthestAside && share > LeastShare)
            share -= 0.05f;
    }
    for (const Place& place : cluster)
        if (place.Enemy)
            StepTowards(*place.Enemy, {std::clamp(place.Aside, -FarthestAside, FarthestAside), float(place.Row) * RowStep});
}

void FanOutCrowd()
{
    if (!HasPassed(AsideTime))
        return;
    auto places = ListPool::Get<Place>();
    auto clusters = ListPool::Get<Cluster>();
    FindPlaces(places);
    FindClusters(places, clusters);
    size_t next = 0;
    for (const Cluster& cluster : clusters) {
        const std::span<Place> members = std::span<Place>(places).subspan(next, cluster.Count);
        if (cluster.Weight >= FighterWeight)
            SpreadAroundFighter(members);
        else
            Spread(members, cluster.Start);
        next += cluster.Count;
    }
    PartThrownBodies();
}
