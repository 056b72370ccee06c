/*
 * Finds a secret's row in the shared game data.
 */
#include "Data/Defs/SecretDef.h"

#include "Data/GameData.h"
#include "Data/Tables/RowOf.h"

Ref<SecretDef> SecretDef::Get(eSecret secretType)
{
    return RowOf(GameCode::Datas->Secrets, secretType);
}
