/*
 * Throws std::runtime_error on each call and writes nothing to the folder.
 */
#include "Forge.h"

#include <stdexcept>

void ForgeFigure(const std::filesystem::path& source, const std::filesystem::path& folder)
{
    throw std::runtime_error("not drawn yet");
}
