#include "Online/Services/Help.h"
#include "Data/GameParams.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Online/Server/ForeignTexts.h"
#include "Phone/System.h"
#include "Presentation/Screens/GameUI.h"
#include "Save/Records/SavedData.h"

using GameCode::TOKEN;

constexpr float LongestOpening = 60; // seconds. A program that runs for longer is the browser itself: the page is open

constexpr std::string_view Sections[] = {"follow", "rate", "support", "privacy", "terms"};

std::filesystem::path Help::PageFor(std::string_view link)
{
    if (!link.starts_with(GameParams::WebSite))
        return {};
    link.remove_prefix(std::string_view(GameParams::WebSite).size());
    const auto section = std::ranges::find(Sections, link);
    const std::string_view name = section == std::end(Sections) ? Sections[0] : *section;
    return System::BundleFolder() / "help" / EnumName(GameCode::Game->SaveData->Language) / fmt::format("{}.html", name);
}

// Returns what the player can copy. The address of a mail stands between "mailto:" and the text of the mail.
static std::string AddressIn(const std::string& link)
{
    constexpr std::string_view mail = "mailto:";
    return link.starts_with(mail) ? link.substr(mail.size(), link.find('?') - mail.size()) : link;
}

// Opens the link. If the system cannot (there may be no browser), the player is told the address. That may take seconds, and an
// impatient player clicks again: only his last click is answered.
static Routine OpenLinkCR(std::string link)
{
    static int lastOpening = 0;
    const int opening = ++lastOpening;
    const std::filesystem::path page = Help::PageFor(link);
    std::future<int> exitCode = page.empty() ? System::OpenLink(link) : System::OpenPage(page);
    const float start = GameCode::Game->FrameTimeUnscaled;
    while (exitCode.wait_for(std::chrono::seconds(0)) != std::future_status::ready) {
        if (opening != lastOpening || GameCode::Game->FrameTimeUnscaled - start > LongestOpening)
            co_return;
        co_await NextFrame();
    }
    const std::string address = page.empty() ? AddressIn(link) : page.string();
    if (exitCode.get() != 0)
        GameCode::UI->ShowConfirm(TOKEN("g_error"), ForeignTexts::Message(TOKEN("outside_app_failed", address)));
}

void GameCode::OpenLink(const std::string& link, bool interrupt)
{
    const auto open = [link] { Run(OpenLinkCR(link)); };
    if (interrupt)
        RunInterrupt(open);
    else
        open();
}
