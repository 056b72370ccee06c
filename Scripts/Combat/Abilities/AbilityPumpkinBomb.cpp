/*
 * Puts down a pumpkin at normal scale and gives it a red explosion that leaves a scorch.
 */
#include "Combat/Abilities/AbilityPumpkinBomb.h"
#include "Data/Colors.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"

void AbilityPumpkinBomb::PlantBomb()
{
    GameCode::Game->Audio->Play(eAudio::AbilityPumpkinBombVoice);
    const Ref<ProjectileInst> bomb = PutDown(eProjectile::PumpkinBomb, "PumpkinBomb", 1);
    if (!bomb)
        return;
    bomb->ExplodeTime = 0.75f;
    bomb->ExplodeColor = Colors::Red;
    bomb->ExplodeFX = eSpawnable::Explosion;
    bomb->ExplodeScorch = true;
    // Blast and laugh go into separate fields, so that the laugh belongs to the impact and doesn't
    // replace the blast.
    bomb->ExplodeSFX = eAudio::BattleExplosionFinal;
    bomb->ExplodeImpactSFX = eAudio::EvilLaugh_1;
    bomb->ExplodeRadius = BlowRadius;
}
