/*
 * Finds a secret's row by enum; GameCode::Datas must exist first.
 */
#include "Data/SecretDef.h"

#include "Data/GameData.h"
#include "Data/RowOf.h"

Ref<SecretDef> SecretDef::Get(eSecret secretType)
{
    return RowOf(GameCode::Datas->Secrets, secretType);
}
