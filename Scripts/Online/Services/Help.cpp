#include "Online/Services/Help.h"
#include "Data/GameParams.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Phone/System.h"
#include "Save/Records/SavedData.h"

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
