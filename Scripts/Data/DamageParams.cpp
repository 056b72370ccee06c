/*
 * Fills in the status effect of a hit, and works out its visual effect and its attacker's position
 * on request.
 */
#include "Data/DamageParams.h"
#include "Combat/Actors/ActorInst.h"
#include "Util/ZintRandom.h"

void DamageParams::SetStatusEffect(
    eStatusEffect type, float damage, float duration, float tickRate, float pushBack, eDamageFlags flags, int sourceId)
{
    // Every status field is overwritten, so nothing of an earlier effect remains.
    SEType = type;
    SEDamage = damage;
    SEDuration = duration;
    SETickRate = tickRate;
    SEPushBack = pushBack;
    SEFlags = flags;
    SESourceId = sourceId;
}

eSpawnable DamageParams::GetHitFX() const
{
    // With HitFX 5 and an end of 8, one of 5, 6, 7 and 8 is drawn. Each call draws again, so keep
    // the result if it is needed twice.
    return int(HitFXEndRange) > 0 ? eSpawnable(ZintRandom::Inclusive(int(HitFX), int(HitFXEndRange))) : HitFX;
}

Vec2 DamageParams::GetAttackerPosition() const
{
    // The hit stores only an id, so the attacker is looked up at each call. One without a view
    // counts as gone.
    const Ref<ActorInst> attacker = AttackerId > 0 ? ZintObject::FindInstance<ActorInst>(AttackerId) : nullptr;
    return attacker && attacker->RefsValue ? attacker->Position() : Vec2{};
}
