/*
 * Supplies a perk's icon from the UI, or none without one.
 */
#include "Data/Defs/PerkDef.h"

#include "Frame/Globals.h"
#include "Presentation/Screens/GameUI.h"
#include "Render/Texture.h"

Ref<Sprite> PerkDef::GetUncachedIcon()
{
    // The icon belongs to the attribute, so perks with the same Attrib share it. Without a UI the
    // result is null.
    return GameCode::UI ? GameCode::UI->GetAttribIcon(Attrib) : nullptr;
}
