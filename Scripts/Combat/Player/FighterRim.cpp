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

constexpr std::array Sides{Vec2{-1, 0}, Vec2{1, 0}, Vec2{0, -1}, Vec2{0, 1}};
constexpr std::array GlowSides{
    Vec2{-2, 0}, Vec2{2, 0}, Vec2{0, -2}, Vec2{0, 2}, Vec2{-1, -1}, Vec2{1, -1}, Vec2{-1, 1}, Vec2{1, 1}};
constexpr Color RimColor{1, 0.95f, 0.8f, 1}, GlowColor{0.76f, 0.36f, 0.2f, 1};
constexpr int RimOrder = -3;                          // behind all that he is made of, and before every enemy
constexpr float ComingTime = 0.15f, GoingTime = 0.6f; // it outlasts the moment between two who touch him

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
        for (const Vec2 side : GlowSides)
            addCopy("RimGlow", side, GlowColor.WithAlpha(0))->SetMaterial(GameCode::Game->GetMaterial("MatFlat"));
        for (const Vec2 side : Sides)
            addCopy("RimSide", side, RimColor.WithAlpha(0))->SetMaterial(GameCode::Game->GetMaterial("MatFlat"));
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

// It follows each new pose at once, but fades only once a frame.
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
    isShown = !player.IsDead() && (player.IsFlickering() || IsAmongOthers(player));
    if (!place) {
        if (!isShown)
            return;
        copies.clear();
        Make(fighter);
    }
    const float dt = FadeStep(), before = copies[0]->GetColor().a;
    const float opacity = std::clamp(before + (isShown ? dt / ComingTime : -dt / GoingTime), 0.f, 1.f);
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
        for (size_t side = 0; side < GlowSides.size(); ++side) {
            copies[next]->SetColor(GlowColor.WithAlpha(opacity));
            CopyLook(*part, *copies[next++], fighter.BodyR->SortingOrder() + RimOrder - 1);
        }
        for (size_t side = 0; side < Sides.size(); ++side) {
            copies[next]->SetColor(RimColor.WithAlpha(opacity));
            CopyLook(*part, *copies[next++], fighter.BodyR->SortingOrder() + RimOrder);
        }
        SpriteRenderer& lit = *copies[next++];
        lit.SetEnabled(isBlinking);
        CopyLook(*part, lit, part->SortingOrder());
    }
}
