#pragma once
#include <filesystem>
#include <string_view>

namespace Help {

// Returns the page of the game's own help that replaces a link to our site, which we don't have yet; nothing for other links.
std::filesystem::path PageFor(std::string_view link);

}
