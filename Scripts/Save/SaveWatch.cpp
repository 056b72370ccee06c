#include "Save/SaveWatch.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Phone/System.h"
#include "Presentation/Screens/GameUI.h"

#include <atomic>

using GameCode::TOKEN;

namespace SaveWatch {

static std::atomic<bool> isBroken = false;
static bool isToldBroken = false;

std::string FindLocked(const std::string& folder)
{
    for (const char* name : {CurrentName, LegacyName})
        if (System::IsLocked(folder + name))
            return folder + name;
    return {};
}

void Note(bool isWritten)
{
    isBroken = !isWritten;
}

bool IsBroken()
{
    return isBroken;
}

void Tick()
{
    if (isToldBroken == isBroken)
        return;
    isToldBroken = !isToldBroken;
    if (isToldBroken)
        GameCode::UI->RequestConfirm(TOKEN("save_failed_title"), TOKEN("save_failed_message"));
    else
        GameCode::UI->RequestConfirm(TOKEN("save_works_title"), TOKEN("save_works_message"));
}

}
