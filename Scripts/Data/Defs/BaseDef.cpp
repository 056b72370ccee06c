/*
 * Caches a record's name, description and icon: each getter calls its GetUncached override on
 * first use and keeps the result.
 */
#include "Data/Defs/BaseDef.h"

#include "Frame/Globals.h"
#include "Presentation/Screens/GameUI.h"
#include "Render/Texture.h"

const std::string& BaseDef::GetName()
{
    // Empty means not cached yet, so a record without a name asks GetUncachedName on every call.
    if (CachedName.empty())
        CachedName = GetUncachedName();
    return CachedName;
}

const std::string& BaseDef::GetDesc()
{
    if (CachedDesc.empty())
        CachedDesc = GetUncachedDesc();
    return CachedDesc;
}

Ref<Sprite> BaseDef::GetIcon()
{
    if (!CachedIcon)
        CachedIcon = GetUncachedIcon();
    // The default icon is not stored in CachedIcon, so the next call looks again.
    if (!CachedIcon && GameCode::UI)
        return GameCode::UI->DefaultIcon;
    return CachedIcon;
}

Ref<Sprite> BaseDef::GetUncachedIcon()
{
    return nullptr;
}

std::string BaseDef::GetUncachedDesc()
{
    return {};
}

std::string BaseDef::GetUncachedName()
{
    return {};
}

void BaseDef::OnLOCChanged()
{
    // References handed out earlier by GetDesc and GetName now show empty strings.
    CachedDesc.clear();
    CachedName.clear();
}

std::string BaseDef::ToString() const
{
    return std::string(RuntimeTypeName());
}

Ref<Sprite> BaseDef::FindIcon(std::string_view name)
{
    return GameCode::UI ? GameCode::UI->GetSprite(name) : nullptr;
}
