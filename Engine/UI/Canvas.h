#pragma once
#include "Scene/RectTransform.h"

// A part of the user interface that is drawn together. One unit of its world is one screen pixel, with the origin at the bottom
// left, so that screen points can be written into positions as they are. While a canvas is switched off, nothing below it is
// drawn or hit by the pointer. Its objects stay active: components tick, routines run.
class Canvas : public Component {
public:
    int SortingOrder = 0; // among canvases; a nested canvas has an order of its own only if it overrides the sorting
    bool OverridesSorting = false;

    float ScaleFactor() const; // screen pixels to a layout unit; the outermost canvas's
    bool IsOutermost() const;

    static const std::vector<Canvas*>& Live(); // in the order in which they became live

protected:
    void OnEnable() override;
    void OnDisable() override;
};

// Lays the outermost canvas over the whole screen. The layout is as high as ReferenceHeight, and as wide as the screen allows.
class CanvasScaler : public Component {
public:
    float ReferenceHeight = 180;

protected:
    void Tick() override;
    void OnEnable() override;
};

// Settings for everything below its object.
class CanvasGroup : public Component {
public:
    float Alpha = 1;
    bool Interactable = true;  // off: controls show their disabled look and take no taps
    bool BlocksPointer = true; // off: the pointer reaches what lies behind
    bool KeepsLook = false;    // on: controls that take no taps look as usual, because it is only for a moment
    float Glance = 0;          // seconds: when it has just come up, it takes taps only after such a pause (PointerEvents::Awaken)
    float GlanceThere = 0;     // the same for taps at the place of the last one
    double AwokenAt = -1;      // real time: since then its controls take taps
};
