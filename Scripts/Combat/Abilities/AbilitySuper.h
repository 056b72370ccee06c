#pragma once
#include "Combat/Abilities/AbilityInst.h"
#include "Data/DamageParams.h"
#include "Data/eAbility.h"

class SpriteRenderer;
class StatusEffectInst;

// How one of the styles looks and sounds, and what its blows leave behind.
struct SuperStyle {
    eAbility Type = eAbility::None;
    Color OutlineColorA;
    Color OutlineColorB;
    Color NegativeColor;
    Color LevelTint; // all zero: none
    eSpawnable HitFX = eSpawnable::None;
    eAudio ActivateSFX = eAudio::None;
    eAudio VoiceSFX = eAudio::None;
    eAudio SuperHitSFX = eAudio::AbilitySuperAttack;
    int SuperRequiredHitPlayCount = 0; // plain hit sounds between two of SuperHitSFX
    eStatusEffect SEType = eStatusEffect::None;
    float SEDuration = 0;
    float SETickRate = 0;
    const char* BeamAnim_1 = ""; // the beam's clip at the start
    const char* BeamAnim_2 = ""; // the beam's clip at the end
    float AbilityDuration = 20;  // seconds
    bool IgnoreFlash = false;
};

// A super ability: the fight freezes, a beam comes down, and for a while the fighter hits harder and faster.
class AbilitySuper : public AbilityInst {
public:
    static Ref<AbilitySuper> Make(eAbility type, float damage); // Returns nothing for other abilities.

    void Initialize(eAbility type) override;
    void Finished() override;
    void Tick(float dt) override;
    void OnEnemyHit(const Ref<EnemyInst>& enemy) override;
    bool OutlivesMove() const override { return true; }
    Color GetRandomOutlineColor() const;

    SuperStyle Style;
    Ref<StatusEffectInst> AbilityEffect; // its timer ends the super
    Ref<StatusEffectInst> StrengthEffect;
    float Damage = 0;
    eStatusEffect SEType = eStatusEffect::None; // status effect of the fighter's hits
    float SEDamage = 0;
    float SEDuration = 0;
    float SETickRate = 0;
    int SuperHitCount = 0;

private:
    void ShowStatusIcon(bool isShown);
    void Flash();
    void Burst();
    void EndEntrance();
    void EndBlow();
    void SpawnSuperHit(Vec2 spawnPos, int sortOrder, bool flip, Vec2 travel, float travelDuration, float fadeDelay);

    Ref<SpriteRenderer> spirit; // the last spirit that was shown
    bool isEntering = false;    // the super is starting: the battle is held, and the fighter is black
    bool showsHealthBar = false;
    float iconFlicker = 0;
};
