#include "Forge.h"

void ForgeMusic(const std::filesystem::path& source, Kit& kit, const std::filesystem::path& folder)
{
}
