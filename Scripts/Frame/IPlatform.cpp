#include "Frame/IPlatform.h"
#include "Frame/GameEngine.h"
#include "Frame/Globals.h"
#include "Online/Services/AdManager.h"
#include "Online/Services/ZintSOCIAL.h"
#include "Phone/TrustedClock.h"

// Between a restart and the new start there is no GameEngine.
static void IsWatchingAd(bool isWatching)
{
    if (GameEngine::Instance)
        GameEngine::Instance->SetInterruptedByExternalApp(isWatching);
}

void IPlatform::StartServices(const std::function<void()>& clockHasStarted)
{
    Log::Info("************ENTERED THE FUNCTION***************");
    TrustedClock::Start();
    clockHasStarted();
    Log::Info("************TIME INIT***************");
    ZintSOCIAL::Initialize();
    Log::Info("************ZintSOCIAL INIT***************");
    AdManager::Instance->Initialize(IsWatchingAd);
    Log::Info("************ZintADS INIT***************");
}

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
