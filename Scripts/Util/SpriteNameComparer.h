#pragma once
#include "Core/Text.h"
#include "Render/Texture.h"

// Sorts the frames of a sheet by name. Numbers are compared digit by digit: 1, 10, 2.
struct SpriteNameComparer {
    static const SpriteNameComparer Instance;

    int Compare(const Ref<Sprite>& x, const Ref<Sprite>& y) const
    {
        const std::string &a = x->Name, &b = y->Name;
        // The names of frames begin alike, so only the rest is converted to small letters.
        size_t same = size_t(std::ranges::mismatch(a, b).in1 - a.begin());
        while (same > 0 && (a[same - 1] & 0x80)) // not in the middle of a character
            --same;
        const int order = Text::Lower(std::string_view(a).substr(same)).compare(Text::Lower(std::string_view(b).substr(same)));
        return order ? order : a.compare(b);
    }
    bool operator()(const Ref<Sprite>& x, const Ref<Sprite>& y) const { return Compare(x, y) < 0; } // for std::sort
};

inline const SpriteNameComparer SpriteNameComparer::Instance;
