/*
 * Plays the planting clip and lets the derived class choose the bomb: its PlantBomb calls PutDown
 * for the common part, and then sets the explosion.
 */
#include "Combat/Abilities/AbilityPlantedBomb.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/CurvesAsset.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Juice/Juice.h"

constexpr Vec2 BombPlace{26, 0};
constexpr float PlantTime = 0.25f;
constexpr float FirstScale = 0.25f, GrowTime = 0.125f;

void AbilityPlantedBomb::Initialize(eAbility type)
{
    AbilityInst::Initialize(type);
    State = 1;
    StateTimer = PlantTime;
    P->PlayAnimation(eAnimTag::Nothing, {.ResetPosition = true, .ClipName = "PlantBomb"});
    // State, timer and clip are set by now, so a bomb that fails to launch doesn't keep the
    // ability from running its time.
    PlantBomb();
}

Ref<ProjectileInst> AbilityPlantedBomb::PutDown(eProjectile type, std::string_view prefabName, float scale) const
{
    const Ref<ProjectileInst> bomb
        = ProjectileInst::Launch(type, prefabName, Ahead(BombPlace), P->BodySortOrder() + 4, P->IsFlipped());
    if (!bomb)
        return nullptr;
    bomb->Lifetime = BombLifetime;
    bomb->Damage = Damage;
    bomb->ExplodeOnImpact = true;
    // The bomb swells from a quarter of its size to the scale asked for, in an eighth of a second.
    GameCode::JuiceScaleIt(bomb->T, FirstScale, scale, GrowTime, eTime::Game, GameCode::Game->Curves->bulgeIn);
    return bomb;
}
