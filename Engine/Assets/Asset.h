#pragma once
#include "Core/Ref.h"
#include "Types/TypeDesc.h"

// Something that artists, composers or writers made, loaded from a bundle by its name. It may be destroyed with its bundle;
// references to it are then empty.
class Asset : public Object {
public:
    std::string Name;
};

// A whole file as one text, in UTF-8.
class TextAsset : public Asset {
public:
    std::string Text;
};
