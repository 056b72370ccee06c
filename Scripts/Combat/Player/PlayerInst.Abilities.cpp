#include "Combat/Abilities/AbilityDashForward.h"
#include "Combat/Abilities/AbilityFireball.h"
#include "Combat/Abilities/AbilityShuriken.h"
#include "Combat/Abilities/AbilitySuper.h"
#include "Combat/Abilities/AbilityThrowBall.h"
#include "Combat/Abilities/AbilityThrowContext.h"
#include "Combat/Enemies/EnemyInst.h"
#include "Combat/Player/PlayerAutoInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/GameData.h"
#include "Data/GameParams.h"
#include "Data/Defs/PetDef.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/Views/PickupRefs.h"
#include "Save/Records/SavedData.h"
#include "Util/ZintRandom.h"

// Life of an ability

bool PlayerInst::UseAbility_Internal(const AbilityContext& context)
{
    if (IsAbilityActive(context.Type))
        return false;
    const Ref<AbilityInst> ability = MakeAbility(context);
    if (!ability)
        return false;
    BeginAbility(context.Type, ability);
    return true;
}

// What it does to whom it hits.
static DamageParams GetPayload(eAbility type, float damage, float facing)
{
    const auto draw = [](int from, int to) { return float(ZintRandom::Inclusive(from, to)); };
    DamageParams dp(damage);
    switch (type) {
    case eAbility::Fireball:
        dp.KOChance = 1;
        dp.KOForce.x = facing * draw(135, 165);
        dp.KOForce.y = draw(140, 180);
        dp.SetStatusEffect(eStatusEffect::Burn, damage * 0.15f, 4, 0.75f, 0, eDamageFlags::None, 0);
        break;
    case eAbility::Iceball:
        dp.SetStatusEffect(eStatusEffect::Freeze, 0, 4.666f, 0, 0, eDamageFlags::None, 0);
        break;
    case eAbility::Spiderball:
        dp.KOChance = 1;
        dp.KOForce.x = -facing * draw(40, 80);
        dp.KOForce.y = draw(300, 600);
        dp.Bounce = eBounceFlags::BounceY | eBounceFlags::DeathOnKO;
        dp.HitSFX = eAudio::AbilitySpiderBallImpact;
        dp.SetStatusEffect(eStatusEffect::SpiderBite, damage * 0.05f, 32, 1, 0, eDamageFlags::None, 0);
        break;
    case eAbility::Shurikens:
        dp.Version = -1;
        dp.Flags = eDamageFlags::IgnoreKO | eDamageFlags::AlignKOForce;
        dp.DamageRate = 0.4f;
        dp.PushBackAmount = 10;
        dp.Shake = eCameraShake::Slight;
        break;
    default:
        break;
    }
    return dp;
}

Ref<AbilityInst> PlayerInst::MakeAbility(const AbilityContext& context) const
{
    const float damage = GetAbilityDamage(context.Type);
    const DamageParams payload = GetPayload(context.Type, damage, float(Facing()));
    switch (context.Type) {
    case eAbility::DashForward:
        return New<AbilityDashForward>(FindInstance<EnemyInst>(context.TargetId), context.Direction, dashTime);
    case eAbility::Fireball:
        return New<AbilityFireball>(eProjectile::Fireball, payload);
    case eAbility::Iceball:
        return New<AbilityFireball>(eProjectile::Iceball, payload);
    case eAbility::Spiderball:
        return New<AbilityFireball>(eProjectile::Spiderball, payload);
    case eAbility::Shurikens:
        return New<AbilityShuriken>(payload);
    case eAbility::ThrowBall: {
        const Ref<AbilityThrowContext> thrown = FindInstance<AbilityThrowContext>(context.TargetId);
        return thrown ? New<AbilityThrowBall>(thrown->Pickup, thrown->Target) : nullptr;
    }
    default:
        return AbilitySuper::Make(context.Type, damage);
    }
}

void PlayerInst::BeginAbility(eAbility type, const Ref<AbilityInst>& ability)
{
    ActiveAbilities.push_back(ability);
    ability->Initialize(type);
}

void PlayerInst::TickAbilityInstances(float dt)
{
    for (int i = ActiveAbilities.Count() - 1; i >= 0; --i) {
        const Ref<AbilityInst> ability = ActiveAbilities[size_t(i)];
        if (!ability->IsFinished()) {
            ability->Tick(dt);
            continue;
        }
        ActiveAbilities.RemoveAt(size_t(i));
        Objects::Retire(*ability);
    }
}

void PlayerInst::OnEnemyHit(const Ref<EnemyInst>& enemy)
{
    for (int i = 0; i < ActiveAbilities.Count(); ++i)
        ActiveAbilities[size_t(i)]->OnEnemyHit(enemy);
}

void PlayerInst::DoneAbility()
{
    if (!IsDoingAbility())
        return;
    SetIdle();
    Auto->SetIdle(GameParams::AutoIdleTime);
}

// Which are running

Ref<AbilityInst> PlayerInst::GetActiveAbility(std::optional<eAbility> type) const
{
    for (const Ref<AbilityInst>& ability : ActiveAbilities)
        if (!ability->IsFinished() && (!type || ability->Type == *type))
            return ability;
    return nullptr;
}

void PlayerInst::KillActiveAbility(std::optional<eAbility> type)
{
    if (const Ref<AbilityInst> ability = GetActiveAbility(type))
        ability->Finished();
}

Ref<AbilitySuper> PlayerInst::GetActiveSuper() const
{
    for (const Ref<AbilityInst>& ability : ActiveAbilities)
        if (!ability->IsFinished())
            if (const Ref<AbilitySuper> super = Cast<AbilitySuper>(ability))
                return super;
    return nullptr;
}

float PlayerInst::GetAbilityDamage(eAbility type) const
{
    const Ref<AbilityDef> data = GameCode::Datas->Abilities->GetByType(type);
    if (!data)
        return 0;
    const float damage = data->ValueBase + GetAttribValue(eAttrib::INT) * data->ValueMul;
    const SavedData& save = *GameCode::Game->SaveData;
    const Ref<SavedPet> pet = save.EquippedPet != ePet::None ? save.GetPet(save.EquippedPet) : nullptr;
    const bool isPetsOwn = pet && pet->Data() && pet->Data()->AbilityBonus == type;
    return isPetsOwn ? damage * (1 + pet->GetAbilityBonusValue()) : damage;
}

// Those that the game starts by itself

void PlayerInst::PerformDash(int moveDir, int enemyId, float facingDir, float time)
{
    if (moveDir != 0)
        SetFacing(eFacing(moveDir));
    dashTime = time;
    UseAbilityByType(eAbility::DashForward, enemyId, (facingDir != 0 ? facingDir : 1) * float(Facing()));
}

void PlayerInst::ThrowBall(const Ref<PickupRefs>& ball)
{
    if (!ball || !ball->ThrowTarget)
        return;
    const Ref<AbilityThrowContext> context = New<AbilityThrowContext>();
    context->Pickup = ball;
    context->Target = ball->ThrowTarget;
    UseAbilityByType(eAbility::ThrowBall, context->InstanceId());
    Objects::Retire(*context);
}

void PlayerInst::ThrowCucumber(const Ref<PickupRefs>& cucumber)
{
    if (!cucumber)
        return;
    const Ref<AbilityThrowContext> context = New<AbilityThrowContext>();
    context->Pickup = cucumber;
    UseAbilityByType(eAbility::ThrowCucumber, context->InstanceId());
    Objects::Retire(*context);
}
