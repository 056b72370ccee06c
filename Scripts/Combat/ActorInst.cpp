#include "Combat/ActorInst.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Render/SpriteRenderer.h"

Bounds ActorInst::BodyBounds() const
{
    return RefsValue->BodyR->GetBounds();
}

int ActorInst::BodySortOrder() const
{
    return RefsValue->BodyR->SortingOrder();
}

void ActorInst::SetShadowColor()
{
    RefsValue->ShadowR->SetColor(GameCode::Game->GlobalTint * GameCode::Game->GlobalShadowColor);
}

static void SetLayerBelow(Transform& transform, int layer)
{
    transform.Owner().Layer = layer;
    for (Transform* child : transform.Children())
        SetLayerBelow(*child, layer);
}

void ActorInst::SetLayer(int layer)
{
    SetLayerBelow(*RefsValue->T, layer);
}

bool ActorInst::IsFlipped() const
{
    return RefsValue->BodyR->FlipX();
}

void ActorInst::SetFlipped(bool value)
{
    RefsValue->BodyR->SetFlip(value, false);
}

Color ActorInst::BodyColor() const
{
    return RefsValue->BodyR->GetColor();
}

void ActorInst::SetBodyColor(Color value)
{
    RefsValue->BodyR->SetColor(value);
}

float ActorInst::PlayAnimation(eAnimTag tag, const AnimPlay& play)
{
    BodyAnim.Speed = play.Speed;
    return BodyAnim.PlayByTag(tag) ? BodyAnim.GetClipLength() : 0;
}

void ActorInst::SetRenderer(eActorRenderer rendererType, bool value, bool fade) { }
void ActorInst::DestroySelf() { }

bool ActorInst::BodyIsVisible() const
{
    return RefsValue->BodyR->IsEnabled();
}

void ActorInst::SetBodyIsVisible(bool value)
{
    RefsValue->BodyR->SetEnabled(value);
}
