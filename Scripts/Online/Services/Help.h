#pragma once
#include <filesystem>
#include <string>
#include <string_view>

namespace Help {

// Returns the page of the game's own help that replaces a link to our site, which we don't have yet; nothing for other links.
std::filesystem::path PageFor(std::string_view link);

}

namespace GameCode {

// Opens the link with the system's own program. With `interrupt`, the pause that follows does not count as leaving the game.
void OpenLink(const std::string& link, bool interrupt = false);

}
