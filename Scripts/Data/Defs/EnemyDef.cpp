/*
 * Looks up enemies by type and builds their names and icons, partly through the cached getters of
 * BaseDef.
 */
#include "Data/Defs/EnemyDef.h"

#include "Data/GameData.h"
#include "Data/Tables/RowOf.h"
#include "Data/Texts/Texts.h"

Ref<EnemyDef> EnemyDef::Get(eEnemy enemy)
{
    return RowOf(GameCode::Datas->Enemies->Items, enemy);
}

std::string EnemyDef::GetName(eEnemy enemy, int variant)
{
    const Ref<EnemyDef> def = Get(enemy);
    std::string name;
    // Variant 2 of Id 7 tries enemy_name_2_7. If there is no such text, the cached name is used,
    // which comes from enemy_name_1_7.
    if (variant > 1 && GameCode::TryGetTokenValue(fmt::format("enemy_name_{}_{}", variant, def->Id), name))
        return name;
    return def->GetName();
}

Ref<Sprite> EnemyDef::GetIcon(eEnemy enemy)
{
    return Get(enemy)->GetIcon();
}

Ref<Sprite> EnemyDef::GetUncachedIcon()
{
    return FindIcon(fmt::format("Enemy_{}", Id));
}

std::string EnemyDef::GetUncachedName()
{
    return GameCode::TOKEN(fmt::format("enemy_name_1_{}", Id));
}

std::string EnemyDef::ToString() const
{
    return EnumName(Type);
}
