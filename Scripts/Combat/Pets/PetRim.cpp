#include "Combat/Pets/PetRim.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/Views/ActorRefs.h"
#include "Render/SpriteRenderer.h"

constexpr std::array Sides{Vec2{-1, 0}, Vec2{1, 0}, Vec2{0, -1}, Vec2{0, 1}};
constexpr Color RimColor{0.24f, 0.58f, 0.6f, 1}; // dimmer than the fighter's
constexpr float ComingTime = 0.05f, GoingTime = 0.3f;

void PetRim::Make(const ActorRefs& pet)
{
    place = &SceneObject::Create("Rim", pet.T.Get())->GetTransform();
    for (size_t side = 0; side < Sides.size(); ++side) {
        sides[side] = SceneObject::Create("RimSide", place.Get())->Add<SpriteRenderer>();
        sides[side]->GetTransform().SetLocalPosition(Sides[side]);
        sides[side]->SetMaterial(GameCode::Game->GetMaterial("MatFlat"));
    }
}

void PetRim::Tick(const ActorRefs& pet, bool isStriking, float dt)
{
    opacity = std::clamp(opacity + (isStriking ? dt / ComingTime : -dt / GoingTime), 0.f, 1.f);
    if (!place) {
        if (!isStriking)
            return;
        Make(pet);
    }
    const Transform& body = *pet.BodyT;
    place->Owner().SetActive(opacity > 0 && body.Owner().IsActive());
    if (!place->Owner().IsActive())
        return;
    place->SetLocalPosition(body.LocalPosition2());
    place->SetLocalEulerZ(body.LocalEulerZ());
    place->SetLocalScale(body.LocalScale());
    const SpriteRenderer& look = *pet.BodyR;
    for (const Ref<SpriteRenderer>& copy : sides) {
        copy->SetSprite(look.IsEnabled() ? look.GetSprite() : nullptr);
        copy->SetFlip(look.FlipX(), look.FlipY());
        copy->SetShift(look.Shift());
        copy->SetSorting(look.SortingLayer(), look.SortingOrder() - 1);
        copy->SetProperties(look.Properties());
        copy->SetColor(RimColor.WithAlpha(opacity));
        copy->Owner().Layer = look.Owner().Layer;
    }
}
