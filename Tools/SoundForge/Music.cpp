#include "Forge.h"

void ForgeMusic(const YAML::Node& source, Kit& kit, const std::filesystem::path& folder)
{
}
