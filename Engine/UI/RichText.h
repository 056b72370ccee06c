#pragma once
#include "Core/Color.h"
#include "Core/Recycling.h"

// How a part of a text looks, as far as its tags say so.
struct TextFormat {
    bool IsBold = false;
    bool IsStruck = false;
    std::optional<Color> Fill;        // nothing: the label's
    std::optional<Color> StrikeColor; // the colour that was valid at the tag
    float Size = 0;                   // 0: the label's
};

// A text without its tags. Knows <b>, <br>, <color=name or #rrggbb>, <s>, <size=n> and their ends; whatever else stands between
// angle brackets is text.
struct RichText {
    struct Part {
        size_t Start; // in Plain
        TextFormat Format;
    };

    std::string Plain;
    RecycledVector<Part> Parts; // the first starts at 0

    static RichText Parse(std::string_view text);
    static RichText Unmarked(std::string text);

    // For names and messages of other people: returns a text that labels show letter for letter, cleaned by Text::Printable.
    static std::string Verbatim(std::string_view text, size_t mostCharacters);
};
