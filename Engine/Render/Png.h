#pragma once
#include "Render/Texture.h"

namespace Png {

// The picture without its alpha, packed as tightly as can be; then with fewer and fewer colours until the file is small enough.
// What is still too large with eight colours comes back as it is then.
std::string Squeeze(const Texture& picture, size_t mostBytes);

}
