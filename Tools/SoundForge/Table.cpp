#include "Forge.h"

void ForgeTable(const YAML::Node& source, Kit& kit, const std::filesystem::path& folder)
{
}
