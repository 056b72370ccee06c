#include "Combat/Actors/StandAside.h"
#include "Combat/Player/PlayerInst.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/Views/ActorRefs.h"
#include "Render/SpriteRenderer.h"

void StandAside(const ActorInst& actor, float side, float room, float step)
{
    const ActorRefs& refs = *actor.RefsValue;
    const float way = actor.Position().x - GameCode::Game->Player->Position().x;
    const float aside = side * std::round(std::max(0.f, room - side * way));
    const float shift = refs.BodyR->Shift().x;
    const Vec2 next{shift + std::clamp(aside - shift, -step, step), 0};
    refs.BodyR->SetShift(next);
    if (refs.ShadowR)
        refs.ShadowR->SetShift(next);
}
