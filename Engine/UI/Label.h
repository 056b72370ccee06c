#pragma once
#include "UI/Graphic.h"

// A typeface with those that stand in for its missing characters.
class Font : public Asset {
public:
    Font();
    ~Font() override;

    struct Face;
    std::unique_ptr<Face> Faces;
    Ref<Material> DefaultMaterial;
};

enum class TextStyle : int {
    Normal = 0, Bold = 1, Italic = 2, Underline = 4, LowerCase = 8, UpperCase = 16, SmallCaps = 32, Strikethrough = 64,
    Superscript = 128, Subscript = 256, Highlight = 512
};

enum class TextAlign { Left, Center, Right };
enum class TextAnchor { Top, Middle, Bottom };

// Rich text, drawn at the full resolution of the screen. Knows <b>, <br>, <color=name or #rrggbb>, </color>, <s>, and <size=n>;
// unknown or half-typed tags show as text.
class Label : public Graphic {
public:
    const std::string& Text() const { return text; }
    void SetText(std::string value);
    Ref<Font> GetFont() const { return font; }
    void SetFont(Ref<Font> value);
    float FontSize() const { return fontSize; } // in layout units
    void SetFontSize(float value);
    int Style() const { return style; } // TextStyle bits
    void SetStyle(int value);

    TextAlign Align = TextAlign::Center;
    TextAnchor Anchor = TextAnchor::Middle;
    bool Wraps = true;
    bool Shrinks = true; // until it fits its rectangle, down to MinSize
    float MinSize = 5;
    float LineSpacing = 1;

    Vec2 TextSize() const; // of the laid out text, in layout units

private:
    friend class CanvasRenderer;
    struct Layout;

    std::string text;
    Ref<Font> font;
    float fontSize = 8;
    int style = 0;
    NOT_COPIED mutable std::shared_ptr<Layout> layout; // shaped text, kept until something changes
};
