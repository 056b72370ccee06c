#include "Combat/Player/FighterRim.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Enemies/EnemyInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Colors.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/Views/PlayerRefs.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintMath.h"

struct Side {
    Vec2 Way;
    Color Tone;
    int Order; // relative to the body's sorting order: behind all parts of the fighter, in front of every enemy
};

constexpr Color Pale{1, 0.95f, 0.8f, 1}, Warm{0.76f, 0.36f, 0.2f, 1};
constexpr std::array Sides{Side{{-1, 0}, Pale, -3}, Side{{1, 0}, Pale, -3}, Side{{0, -1}, Pale, -3}, Side{{0, 1}, Pale, -3},
    Side{{-2, 0}, Warm, -4}, Side{{2, 0}, Warm, -4}, Side{{0, -2}, Warm, -4}, Side{{0, 2}, Warm, -4}, Side{{-1, -1}, Warm, -4},
    Side{{1, -1}, Warm, -4}, Side{{-1, 1}, Warm, -4}, Side{{1, 1}, Warm, -4}};
constexpr size_t FirstWarm = 4;                       // index in Sides
constexpr float ComingTime = 0.15f, GoingTime = 0.6f; // slow, so that the line stays between the touches of two enemies

static bool IsAmongOthers(const PlayerInst& fighter)
{
    const Bounds own = fighter.BodyBounds();
    return std::ranges::any_of(GameCode::Game->Battle->Enemies,
        [&](const Ref<EnemyInst>& enemy) { return !enemy->IsDead() && ZintMath::IsOverlappingAABB(enemy->BodyBounds(), own); });
}

static std::array<Ref<SpriteRenderer>, 4> PartsOf(const PlayerRefs& fighter)
{
    return {fighter.BodyR, fighter.LowR, fighter.MidR, fighter.TopR};
}

void FighterRim::Make(const PlayerRefs& fighter)
{
    place = &SceneObject::Create("Rim", fighter.T.Get())->GetTransform();
    const auto addCopy = [&](const char* name, Vec2 side, Color color) {
        const Ref<SpriteRenderer> copy = SceneObject::Create(name, place.Get())->Add<SpriteRenderer>();
        copy->GetTransform().SetLocalPosition(side);
        copy->SetColor(color);
        copies.push_back(copy);
        return copy;
    };
    for (size_t part = 0; part < PartsOf(fighter).size(); ++part) {
        for (const Side& side : Sides)
            addCopy("RimSide", side.Way, side.Tone.WithAlpha(0))->SetMaterial(GameCode::Game->GetMaterial("MatFlat"));
        addCopy("Lit", {}, Colors::White)->SetMaterial(GameCode::Game->GetMaterial("MatLit"));
    }
}

static void CopyLook(const SpriteRenderer& part, SpriteRenderer& copy, int order)
{
    copy.SetSprite(part.IsEnabled() ? part.GetSprite() : nullptr);
    copy.SetFlip(part.FlipX(), part.FlipY());
    copy.SetSorting(part.SortingLayer(), order);
    copy.SetProperties(part.Properties());
    copy.Owner().Layer = part.Owner().Layer;
}

// Returns the frame's seconds at the first call in a frame, then 0: the lines follow each new pose, but fade only once a frame.
static float FadeStep()
{
    static float lastTime = -1;
    const GameInst& game = *GameCode::Game;
    return std::exchange(lastTime, game.FrameTimeUnscaled) == game.FrameTimeUnscaled ? 0 : game.FrameDt;
}

void FighterRim::Tick(const PlayerRefs& fighter)
{
    if (!GameCode::Game->Player || !GameCode::Game->Battle)
        return;
    const PlayerInst& player = *GameCode::Game->Player;
    const bool isPressed = !player.IsDead() && (player.IsFlickering() || IsAmongOthers(player));
    const bool isShown = isPressed || (!player.IsDead() && !GameCode::Game->Battle->Enemies.empty());
    if (!place) {
        if (!isShown)
            return;
        copies.clear();
        Make(fighter);
    }
    const float dt = FadeStep();
    const auto faded = [&](size_t side, bool shows) {
        return std::clamp(copies[side]->GetColor().a + (shows ? dt / ComingTime : -dt / GoingTime), 0.f, 1.f);
    };
    const float opacity = faded(0, isShown), pressed = faded(FirstWarm, isPressed);
    const Transform& body = *fighter.BodyT;
    const bool isBlinking = !body.Owner().IsActive() && player.IsFlickering();
    place->Owner().SetActive(opacity > 0 && (body.Owner().IsActive() || isBlinking));
    if (!place->Owner().IsActive())
        return;
    place->SetLocalPosition(body.LocalPosition2());
    place->SetLocalEulerZ(body.LocalEulerZ());
    place->SetLocalScale(body.LocalScale());
    size_t next = 0;
    for (const Ref<SpriteRenderer>& part : PartsOf(fighter)) {
        for (size_t side = 0; side < Sides.size(); ++side) {
            const float shown = side < FirstWarm ? opacity : pressed;
            copies[next]->SetEnabled(shown > 0);
            copies[next]->SetColor(Sides[side].Tone.WithAlpha(shown));
            CopyLook(*part, *copies[next++], fighter.BodyR->SortingOrder() + Sides[side].Order);
        }
        SpriteRenderer& lit = *copies[next++];
        lit.SetEnabled(isBlinking);
        CopyLook(*part, lit, part->SortingOrder());
    }
}
