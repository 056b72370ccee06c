/*
 * Defines the game's fixed colours and maps eColor values to them through a table. Channels run
 * from 0 to 1, so values counted in 255ths are divided in place.
 */
#pragma once
#include "Core/Color.h"
#include "Data/Enums.h"

namespace Colors {

inline constexpr Color White{1, 1, 1, 1};
inline constexpr Color Black{0, 0, 0, 1};
inline constexpr Color Red{1, 0, 0, 1};
inline constexpr Color Green{0, 1, 0, 1};
inline constexpr Color Blue{0, 0, 1, 1};
inline constexpr Color Yellow{1, 1, 0, 1};
inline constexpr Color Orange{1, 0.5f, 0, 1};
inline constexpr Color Cyan{0, 1, 1, 1};
inline constexpr Color Purple{0.5f, 0, 1, 1};
inline constexpr Color Pink{255 / 255.f, 192 / 255.f, 203 / 255.f, 1};
inline constexpr Color Magenta{1, 0, 1, 1};
inline constexpr Color BoxBlueDark{0, 28 / 255.f, 61 / 255.f, 1};
inline constexpr Color BoxBlueLight{17 / 255.f, 57 / 255.f, 103 / 255.f, 1};
/* The same as Black, so entries 0 and 5 of the table give equal colours. */
inline constexpr Color Rarity_Common = Black;
inline constexpr Color Rarity_Rare{254 / 255.f, 150 / 255.f, 31 / 255.f, 1};
inline constexpr Color Rarity_Epic{107 / 255.f, 60 / 255.f, 255 / 255.f, 1};

/* The order must follow eColor, whose number is the index: 0 gives Black, 8 gives BoxBlueDark. Too
   many entries fail to compile, but too few do not. Pink has no entry and can be used only by
   name. */
inline constexpr std::array<Color, size_t(eColor::Count)> Array{Black, White, Red, Green, Blue, Rarity_Common, Rarity_Rare,
    Rarity_Epic, BoxBlueDark, BoxBlueLight, Yellow, Orange, Cyan, Purple, Magenta};

inline Color Get(eColor color)
{
    return At(Array, size_t(color));
}

}
