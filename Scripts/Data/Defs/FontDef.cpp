/*
 * Loads each font of a script on first use and keeps it in the def.
 */
#include "Data/Defs/FontDef.h"

#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "UI/Label.h"

namespace {

Ref<Font> LoadIfGone(Ref<Font>& font, const std::string& name)
{
    // Until the game has its resources, nothing is stored, so a later call tries again.
    if (!font && GameCode::Game && GameCode::Game->Resources)
        font = GameCode::Game->Resources->GetAsset<Font>(AB::fonts, name, ".asset");
    return font;
}

}

Ref<Font> FontDef::GetNormalAsset()
{
    return LoadIfGone(NormalAsset, FilenameNormal);
}

Ref<Font> FontDef::GetStylizedAsset()
{
    return LoadIfGone(StylizedAsset, FilenameStylized);
}
