#pragma once
#include <filesystem>
#include <string_view>

namespace Help {

// The page of the game's own help that answers for a link to our site, which we don't have yet. Empty for all other links.
std::filesystem::path PageFor(std::string_view link);

}
