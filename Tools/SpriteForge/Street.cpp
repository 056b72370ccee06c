#include "Forge.h"

#include <stdexcept>

void ForgeStreet(const std::filesystem::path& source, const std::filesystem::path& folder)
{
    throw std::runtime_error("not drawn yet");
}
