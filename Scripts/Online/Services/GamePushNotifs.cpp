#include "Online/Services/GamePushNotifs.h"
#include "Frame/Globals.h"
#include "Frame/IPlatform.h"

void GamePushNotifs::Init()
{
    ClearAll();
    GameCode::Platform->Notif_ClearReceived();
    GameCode::Platform->Notif_CancelAll();
}

void GamePushNotifs::ClearAll()
{
    for (int id = 0; id < int(ePushNotif::Count); ++id)
        GameCode::Platform->Notif_Cancel(id);
    GameCode::Platform->Notif_Clear();
}

// Only those that the downloaded settings name for this platform: none without them.
void GamePushNotifs::ScheduleAll()
{
    if (GameCode::Platform->Notif_IsSupported())
        ClearAll();
}
