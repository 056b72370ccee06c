#pragma once
#include "UI/Font.h"
#include "UI/Graphic.h"

enum class TextStyle : int {
    Normal = 0,
    Bold = 1,
    Italic = 2,
    Underline = 4,
    LowerCase = 8,
    UpperCase = 16,
    SmallCaps = 32,
    Strikethrough = 64,
    Superscript = 128,
    Subscript = 256,
    Highlight = 512
};

enum class TextAlign { Left, Center, Right };
enum class TextAnchor { Top, Middle, Bottom };

// Rich text, drawn at the full resolution of the screen or in a pixel face. Knows <b>, <br>, <color=name or #rrggbb>, </color>,
// <s>, and <size=n>; unknown or half-typed tags show as text. A TextMaterial gives it outline and shadow.
class Label : public Graphic {
public:
    Label();

    const std::string& Text() const { return text; }
    void SetText(std::string_view value);
    Ref<Font> GetFont() const { return font; }
    void SetFont(Ref<Font> value) { font = value; }
    float FontSize() const { return fontSize; } // in layout units
    void SetFontSize(float value) { fontSize = value; }
    int Style() const { return style; } // TextStyle bits
    void SetStyle(int value) { style = value; }

    TextAlign Align = TextAlign::Center;
    TextAnchor Anchor = TextAnchor::Middle;
    bool Wraps = true;
    bool Shrinks = true; // until the text fits the rectangle, down to MinSize; a text that is still too long ends in dots
    float MinSize = 5;
    float LineSpacing = 1;
    bool HasTags = true; // off: every character shows as it stands

    // Upper limits for the letters, so that labels side by side can have the same size.
    int LargestCut = INT_MAX;                              // of the font's pixel face
    float LargestSize = std::numeric_limits<float>::max(); // of smooth letters

    Vec2 TextSize() const;           // of the laid out text, in layout units
    bool IsCut() const;              // some of the text does not show
    Rect TextArea() const;           // where the text stands in the label's own space
    bool LacksGlyph() const;         // one of the characters is in none of the font's faces
    bool IsInPixels() const;         // the text is set in the font's pixel face
    int LetterCut() const;           // which of that face's cuts; -1: the letters are smooth
    float LetterSize() const;        // the font size after shrinking
    float CaretX(size_t byte) const; // where that character of a one-line text begins, from the left of the rectangle

protected:
    void Paint(Painter& painter) const override;

private:
    struct Layout;
    const Layout* UpToDate() const; // nullptr without a font
    const TextMaterial& Look() const;
    void PaintPixels(Painter& painter) const;

    std::string text;
    Ref<Font> font;
    float fontSize = 8;
    int style = 0;
    NOT_COPIED mutable std::shared_ptr<Layout> layout; // shaped text, kept until something changes
};
