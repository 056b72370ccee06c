/*
 * An image that effects can also handle as an IZintGraphic, so they read and set its colour
 * without knowing the concrete class. Nothing is stored here: colour and alpha are parts of the
 * one colour in Image, and size and position are read from and written to the rect transform.
 */
#pragma once
#include "Presentation/Controls/IZintGraphic.h"
#include "UI/Graphic.h"

class UIZintImage : public Image, public IZintGraphic {
public:
    Color color() const override { return GetColor(); }
    void SetColor(Color value) override { Image::SetColor(value); }
    float alpha() const override { return color().a; }
    // Writes the whole colour back with a new alpha, so red, green and blue stay as they are.
    void SetAlpha(float value) override { SetColor(color().WithAlpha(value)); }
    RectTransform& transform() const override { return GetRect(); }

    float Width() const { return transform().SizeDelta().x; }
    float Height() const { return transform().SizeDelta().y; }
    void SetWidth(float value) { transform().SetSizeDelta({value, Height()}); }
    void SetHeight(float value) { transform().SetSizeDelta({Width(), value}); }
    Vec3 position() const { return transform().Position(); }
    void SetPosition(Vec3 value) { transform().SetPosition(value); }
    Vec3 localPosition() const { return transform().LocalPosition(); }
    void SetLocalPosition(Vec3 value) { transform().SetLocalPosition(value); }
    Vec3 GetWorldCenter() const;

    void SetPivot(); // takes the size and pivot of the sprite
};
