/*
 * Puts down a present at 1.25 times the normal scale and gives it a cyan explosion with its own
 * picture, sound and radius.
 */
#include "Combat/Abilities/AbilityPresentBomb.h"
#include "Data/Colors.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"

void AbilityPresentBomb::PlantBomb()
{
    GameCode::Game->Audio->Play(eAudio::AbilityPresentBombVoice, 3);
    const Ref<ProjectileInst> bomb = PutDown(eProjectile::PresentBomb, "PresentBomb", 1.25f);
    // The voice has played by now, even if no bomb could be launched.
    if (!bomb)
        return;
    bomb->ExplodeTime = 0.5f;
    bomb->ExplodeColor = Colors::Cyan;
    bomb->ExplodeFX = eSpawnable::PresentExplosion;
    bomb->ExplodeImpactSFX = eAudio::PresentBombExplosion;
    bomb->ExplodeRadius = BlowRadius;
}
