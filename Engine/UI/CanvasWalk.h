#pragma once
#include "UI/Graphic.h"

// What all live canvases show, from back to front: for the picture, and for whoever looks what lies under a point.
class CanvasWalk {
public:
    struct Item {
        const Graphic* What;
        float Alpha;       // of the groups above
        int Clip;          // in Clips; -1: none
        bool TakesPointer; // with groups and canvas
    };

    // Walks anew. Controls take over whether their groups let them act. Valid until the next call.
    static const CanvasWalk& Now();

    std::vector<Item> Items;
    std::vector<Rect> Clips; // in pixels

private:
    // What groups and canvases on the way down have decided.
    struct State {
        float Alpha = 1;
        bool IsInteractable = true;
        bool BlocksPointer = true;
        bool HasCaster = false;
        int Clip = -1;
        bool IsTop = true;                   // of a part
        const Transform* Viewport = nullptr; // of the scroll view around: from there on, things are cut off
    };

    // A canvas that takes its place among the others on its own.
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
