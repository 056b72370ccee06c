#include "Combat/Player/PlayerInst.h"
#include "Combat/Abilities/AbilitySuper.h"
#include "Combat/Abilities/AbilityThrowContext.h"
#include "Combat/Enemies/EnemyInst.h"
#include "Combat/Player/PlayerAutoInst.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/PetDef.h"
#include "Data/GameData.h"
#include "Data/GameParams.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/Views/PickupRefs.h"
#include "Save/Records/SavedData.h"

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

// Running abilities

Ref<AbilityInst> PlayerInst::GetActiveAbility(std::optional<eAbility> type) const
{
    for (const Ref<AbilityInst>& ability : ActiveAbilities)
        if (!ability->IsFinished() && (!type || ability->Type == *type))
            return ability;
    return nullptr;
}

void PlayerInst::KillActiveAbility(std::optional<eAbility> type)
{
    if (!GetActiveAbility(type))
        return;
    while (const Ref<AbilityInst> ability = GetActiveAbility(type))
        ability->Finished();
    if (!GetActiveAbility()) // otherwise another ability still needs the fighter
        DoneAbility();
}

// Ends the abilities that would go on moving and turning the fighter when a scene or another street takes over.
void PlayerInst::EndMoves()
{
    for (int i = 0; i < ActiveAbilities.Count(); ++i)
        if (const Ref<AbilityInst> ability = ActiveAbilities[size_t(i)]; !ability->IsFinished() && !ability->OutlivesMove()) {
            ability->Finished();
            DoneAbility();
        }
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

// Abilities that the game starts by itself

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
