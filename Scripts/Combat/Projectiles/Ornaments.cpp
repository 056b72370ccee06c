/*
 * Puts effects that are only for show into the street: clips before or behind the crowd, clips
 * that stick to an actor, and pools of light on the ground. The functions that show something fill
 * in a SpawnParams and hand it to Spawn, so they differ chiefly in parent, lifetime and sorting
 * order. SpareFighter instead takes an effect that exists already and starts a coroutine that
 * re-sorts it. The game, its player and its level are used without a check, so they must exist
 * before a call.
 */
#include "Combat/Projectiles/Ornaments.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/GameParams.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Game/Views/SpawnableRefs.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Animation/ZintAnimScript.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintMath.h"

constexpr eSpawnable Plain = eSpawnable::HitSpark_1; // any template would do that plays the given clip
constexpr int LightOrder = -100;                     // in front of the street, behind all actors

static Ref<SpawnableInst> Spawn(std::optional<Vec2> place, SpawnParams params)
{
    const Ref<SpawnableInst> item = GameCode::Game->SpawnItem(Plain, place, std::move(params));
    // The spawn can yield nothing, so callers have to check the result too.
    if (item)
        item->Refs->A->Animator->OnFinished = {};
    return item;
}

static Routine SpareFighterCR(Ref<SpriteRenderer> picture, int ownOrder)
{
    // Ends by itself once the picture reference is empty. The fighter is looked up anew on each
    // pass, not held across frames.
    for (; picture; co_await NextFrame()) {
        const PlayerInst& player = *GameCode::Game->Player;
        const bool isInIt = ZintMath::IsOverlappingAABB(picture->GetBounds(), player.BodyBounds());
        // With a body order of 50 and an ownOrder of 200, the picture gets 49 during the overlap
        // and 200 again after it. ownOrder has to come from outside, as the picture's present
        // order may be the lowered one.
        picture->SetSorting(picture->SortingLayer(), isInIt ? player.BodySortOrder() - 1 : ownOrder);
    }
}

namespace Ornaments {

Ref<Transform> Show(const char* clip, Vec2 place, bool isFlipped, const Ref<Transform>& carrier, float lifetime)
{
    GameInst& game = *GameCode::Game;
    const Ref<SpawnableInst> item = Spawn(place,
        {.Lifetime = lifetime,
            .ClipName = clip,
            .Parent = carrier ? carrier : game.Level->T,
            .SortOrder = game.Player->BodySortOrder() - 1,
            .IsFlipped = isFlipped});
    return item ? &item->Refs->GetTransform() : nullptr;
}

void ShowBehind(const char* clip, Vec2 place, bool isFlipped)
{
    GameInst& game = *GameCode::Game;
    // With a body order of 100 and a Value1 of -20, say, the clip gets 78. The order is worked out
    // once, at the spawn.
    Spawn(place,
        {.Lifetime = OneRound,
            .ClipName = clip,
            .Parent = game.Level->T,
            .SortOrder = game.Player->BodySortOrder() + GameParams::EnemySortRange.Value1 - 2,
            .IsFlipped = isFlipped});
}

void SpareFighter(const Ref<SpawnableInst>& effect)
{
    if (effect)
        GameCode::Run(SpareFighterCR(effect->Refs->R, effect->Refs->R->SortingOrder()));
}

void ShowOn(const ActorInst& actor, const char* clip, int steps, float speed)
{
    // No place is given, since GetPosition supplies it. The lambda holds the view and not the
    // actor reference, which need not outlive this call. Even ids are flipped and odd ones not,
    // which varies the picture without a random number.
    Spawn({},
        {.ClipName = clip,
            .AnimSpeed = speed,
            .Parent = actor.RefsValue->T,
            .SortOrder = actor.BodySortOrder() + steps,
            .IsFlipped = actor.InstanceId() % 2 == 0,
            .GetPosition = [view = actor.RefsValue] { return view->BodyR->GetBounds().Center.XY() + view->BodyR->Shift(); }});
}

bool IsShownNear(const char* clip, float x, float reach)
{
    return std::ranges::any_of(GameCode::Game->SpawnList, [&](const Ref<SpawnableInst>& item) {
        // IsDestroyed must come before the use of Refs, because it is true just when Refs is
        // empty. The distance has to be less than reach: at exactly 32, the default reach finds
        // nothing.
        return item->Params.ClipName == clip && !item->IsDestroyed()
            && std::abs(item->Refs->GetTransform().Position().x - x) < reach;
    });
}

void LightStreet(float x, const char* light, float size, float seconds)
{
    GameInst& game = *GameCode::Game;
    // The delay is in seconds, the duration a share of the lifetime. For 4 seconds, the light
    // stays full for 2, then fades over 0.5 * 4 = 2, and so is gone just as its life ends.
    Spawn(Vec2{x, game.Level->GroundY},
        {.Lifetime = seconds,
            .ClipName = light,
            .Parent = game.Level->T,
            .ScaleTo = size,
            .FadeOutDelay = seconds / 2,
            .FadeOutDuration = 0.5f,
            .SortOrder = LightOrder});
}

void CarryLight(const Ref<Transform>& carrier, const char* light)
{
    GameInst& game = *GameCode::Game;
    // Only x comes from the carrier, which must not be null; y is the ground, so the light starts
    // on the pavement even under a carrier in the air.
    Spawn(Vec2{carrier->Position().x, game.Level->GroundY},
        {.Lifetime = UntilTakenAway, .ClipName = light, .Parent = carrier, .SortOrder = LightOrder});
}

}
