/*
 * Finds attacks by type or by unlock level, compares them with the player's level, and builds
 * their texts from Id. The attacks share one icon.
 */
#include "Data/Defs/AttackDef.h"

#include "Data/GameData.h"
#include "Data/Tables/RowOf.h"
#include "Data/Texts/Texts.h"
#include "Game/GameInst.h"
#include "Save/Records/SavedData.h"

Ref<AttackDef> AttackDef::Get(eAttackType attack)
{
    return RowOf(GameCode::Datas->Attacks->Items, attack);
}

bool AttackDef::IsLocked() const
{
    // Reaching the required level is enough: level 5 against a requirement of 5 is unlocked.
    return GameCode::Game->SaveData->GetProgressXP().PlayerLevel < ReqPlayerLevel;
}

Ref<Sprite> AttackDef::GetUncachedIcon()
{
    return FindIcon("Special_Attack");
}

std::string AttackDef::GetUncachedDesc()
{
    return GameCode::TOKEN(fmt::format("attack_desc_{}", Id));
}

std::string AttackDef::GetUncachedName()
{
    return GameCode::TOKEN(fmt::format("attack_name_{}", Id));
}

std::string AttackDef::ToString() const
{
    return EnumName(Type);
}

Ref<AttackDef> GameAttackData::GetAtPlayerLevel(int playerLevel) const
{
    // Tests for equality, so a level that unlocks nothing new gives nullptr.
    for (const Ref<AttackDef>& attack : Items)
        if (attack->ReqPlayerLevel == playerLevel)
            return attack;
    return nullptr;
}
