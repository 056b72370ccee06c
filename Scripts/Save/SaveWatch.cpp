#include "Save/SaveWatch.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Frame/IPlatform.h"
#include "Phone/System.h"

#include <atomic>

using GameCode::TOKEN;

namespace SaveWatch {

constexpr const char* PreferencesName = "/preferences.json"; // holds the achievements

static std::atomic<bool> isBroken = false;
static bool isToldBroken = false;

std::string FindLocked(const std::string& folder)
{
    for (const char* name : {CurrentName, LegacyName, PreferencesName})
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

static std::string Complaint(const std::string& ifDiskIsFull)
{
    const std::string folder = GameCode::Platform->GetSaveFolder();
    return System::MayWriteTo(folder) ? ifDiskIsFull : TOKEN("save_forbidden_message", folder);
}

std::string DescribeLoss()
{
    return isBroken ? Complaint(TOKEN("save_lost_message")) : "";
}

std::optional<Notice> TakeNotice()
{
    if (isToldBroken == isBroken)
        return {};
    isToldBroken = !isToldBroken;
    return isToldBroken ? Notice{TOKEN("save_failed_title"), Complaint(TOKEN("save_failed_message"))}
                        : Notice{TOKEN("save_works_title"), TOKEN("save_works_message")};
}

}
