#include "Frame/IPlatform.h"
#include "Frame/Globals.h"

namespace GameCode {

bool Platform_IsGoogle()
{
    return Platform->Type() == eZintPlatform::Google;
}

bool Platform_IsIOS()
{
    return Platform->Type() == eZintPlatform::IOS;
}

bool Platform_IsMobile()
{
    return Platform_IsMobile(Platform->Type());
}

bool Platform_IsMobile(eZintPlatform type)
{
    return type == eZintPlatform::Google || type == eZintPlatform::IOS || type == eZintPlatform::Xiaomi;
}

}
