#pragma once
#include "UI/Graphic.h"

// All that live canvases show, from back to front. It is used to draw the picture, and to find what lies under a point.
class CanvasWalk {
public:
    struct Item {
        const Graphic* What;
        float Alpha;       // of the groups above
        int Clip;          // in Clips; -1: none
        bool TakesPointer; // the graphic itself, its groups and its canvas all allow it
    };

    // Walks over all canvases anew. On the way, each control takes the look of its state. Valid until the next call.
    static const CanvasWalk& Now();

    std::vector<Item> Items;
    std::vector<Rect> Clips; // in pixels

private:
    // What groups and canvases further up have decided.
    struct State {
        float Alpha = 1;
        bool IsInteractable = true;
        bool BlocksPointer = true;
        bool HasCaster = false;
        int Clip = -1;
        bool IsTop = true;                   // the object is the top of a part
        const Transform* Viewport = nullptr; // of the scroll view around: it cuts off what lies outside
    };

    // A canvas that has its own place in the order of canvases.
    struct Part {
        const Transform* Top;
        State Above;
        int Order;
        size_t First = 0, End = 0; // in Items
    };

    void Start();
    void Visit(const Transform& transform, State state);
    int ClipTo(const RectTransform& area, int outer);

    std::vector<Part> parts;
};
