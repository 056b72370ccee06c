#pragma once
#include "Frame/ZintScript.h"
#include "Presentation/Controls/IZintGraphic.h"
#include "UI/Label.h"

using eFontStyle = TextStyle;

// Which of the two fonts of the player's language a label shows.
enum class eFontStyleMode : int { None, Normal, Stylized };

// Drives the label on its own object.
class UIZintText : public ZintScript, public IZintGraphic {
public:
    Ref<Label> LabelText; // if empty, the label on the same object is used
    eFontStyleMode FontType = eFontStyleMode::None;

    Color color() const override { return GetLabel().GetColor(); }
    void SetColor(Color value) override { GetLabel().SetColor(value); }
    float alpha() const override { return color().a; }
    void SetAlpha(float value) override { SetColor(color().WithAlpha(value)); }
    RectTransform& transform() const override { return static_cast<RectTransform&>(GetTransform()); }
    Vec3 position() const { return transform().Position(); }
    void SetPosition(Vec3 value) { transform().SetPosition(value); }
    Vec3 localPosition() const { return transform().LocalPosition(); }
    void SetLocalPosition(Vec3 value) { transform().SetLocalPosition(value); }

    const std::string& text() const { return GetLabel().Text(); }
    void SetText(std::string_view value) { GetLabel().SetText(value); }
    int size() const { return Truncate(GetLabel().FontSize()); }
    void SetSize(int value) { GetLabel().SetFontSize(float(value)); }
    Ref<Font> font() const { return GetLabel().GetFont(); }
    void SetFont(Ref<Object> value) { GetLabel().SetFont(Cast<Font>(value)); } // an object that is no font counts as none
    eFontStyle style() const { return eFontStyle(GetLabel().Style()); }
    void SetStyle(eFontStyle value) { GetLabel().SetStyle(int(value)); }
    void SetStyle(eFontStyle flag, bool value);

    bool enabled() const { return IsEnabled(); }
    void SetEnabled(bool value);       // this and the label
    void Show(std::string_view value); // also shows the object if it was hidden

    Label& GetLabel() const;
};
