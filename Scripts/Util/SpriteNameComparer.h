#pragma once
#include "Core/Text.h"
#include "Render/Texture.h"

// Puts the frames of a sheet into the order of their names. Digits count one by one: 1, 10, 2.
struct SpriteNameComparer {
    static const SpriteNameComparer Instance;

    int Compare(const Ref<Sprite>& x, const Ref<Sprite>& y) const
    {
        const int order = Text::Lower(x->Name).compare(Text::Lower(y->Name));
        return order ? order : x->Name.compare(y->Name);
    }
    bool operator()(const Ref<Sprite>& x, const Ref<Sprite>& y) const { return Compare(x, y) < 0; } // for std::sort
};

inline const SpriteNameComparer SpriteNameComparer::Instance;
