#pragma once
#include "Render/Texture.h"

namespace Png {

// Returns the picture as a file, without its alpha, packed as tightly as possible. If that is too large, it gets fewer and fewer
// colours, down to eight. A file that is still too large then is returned all the same.
std::string Squeeze(const Texture& picture, size_t mostBytes);

}
