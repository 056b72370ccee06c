/*
 * Builds projectiles from effect prefabs and controls their body clip and dash trail. Launch
 * spawns the view, has TakeParts link its transform, body and box to the projectile, starts the
 * clip, sets sorting and flip, and appends the result to the game's list last. PlayClip and DashFX
 * can also be called later, and do nothing if the parts they need are absent.
 */
#include "Combat/Projectiles/ProjectileInst.h"
#include "Combat/Actors/CollisionBox.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Game/Views/ActorRefs.h"
#include "Game/Views/CandyCaneRefs.h"
#include "Game/Views/ShurikenRefs.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Animation/PalleteRenderer.h"
#include "Presentation/Animation/ZintAnimScript.h"
#include "Presentation/Juice/DashJuice.h"
#include "Presentation/Juice/Juice.h"
#include "Render/SpriteRenderer.h"

static bool TakeParts(ProjectileInst& proj, const SceneObject& view)
{
    const auto take = [&](const Ref<SpriteRenderer>& body, const Ref<CollisionBox>& box) {
        proj.T = &view.GetTransform();
        proj.R = {body};
        proj.C = box;
    };
    // The first kind of view that is found wins. Only an actor view supplies a palette renderer;
    // for the other two, PR stays empty.
    if (const ActorRefs* actor = view.Find<ActorRefs>()) {
        take(actor->BodyR, actor->HitBox);
        proj.PR = actor->BodyPR;
    } else if (const ShurikenRefs* star = view.Find<ShurikenRefs>())
        take(star->BodyR, star->C);
    else if (const CandyCaneRefs* cane = view.Find<CandyCaneRefs>())
        take(cane->BodyR, cane->C);
    // T is set only inside take, so it tells whether one of the three kinds matched.
    return bool(proj.T);
}

Ref<ProjectileInst> ProjectileInst::Launch(
    eProjectile type, std::string_view prefabName, Vec2 place, int sortOrder, bool isFlipped)
{
    GameInst& game = *GameCode::Game;
    const Ref<SceneObject> view = GameCode::SpawnPrefab(AB::effects, prefabName, Vec3(place), game.Level->T);
    const Ref<ProjectileInst> proj = New<ProjectileInst>(type);
    // Fails for a missing prefab as well as for a view of an unknown kind. The projectile is not
    // in the list yet, so retiring it here leaves no half-built entry behind.
    if (!view || !TakeParts(*proj, *view)) {
        GameCode::fatal(fmt::format("There is no template for the projectile {}", prefabName));
        GameCode::DestroyIt(view);
        Objects::Retire(*proj);
        return nullptr;
    }
    proj->PlayClip();
    // TakeParts has put exactly one renderer into R, so index 0 exists.
    SpriteRenderer& body = *proj->R[0];
    body.SetSorting(body.SortingLayer(), sortOrder);
    body.SetFlip(isFlipped, false);
    game.Projectiles.push_back(proj);
    return proj;
}

void ProjectileInst::PlayClip(std::string_view clipName)
{
    // Only views with ActorRefs have a script to play, so for a shuriken or a candy cane this
    // method returns without effect.
    const ActorRefs* refs = T ? T->Owner().Find<ActorRefs>() : nullptr;
    ZintAnimScript* script = refs ? refs->BodyAnimScript.Get() : nullptr;
    if (!script)
        return;
    if (!clipName.empty()) {
        // Callers may thus ask for the same clip repeatedly without starting it over. An empty
        // name skips this test and always plays.
        if (script->ClipName == clipName)
            return; // the clip is playing already
        script->ClipName = clipName;
    }
    script->PlayClip();
    script->GetAnimator().OnFinished = {};
}

void ProjectileInst::DashFX(eDashType dashType, float duration)
{
    // Both an empty R and a call that yields no trail end here quietly.
    if (const Ref<DashJuice> trail = R.empty() ? nullptr : GameCode::JuiceDashIt(R[0], dashType, duration, InstanceId()))
        trail->UseRibbon();
}
