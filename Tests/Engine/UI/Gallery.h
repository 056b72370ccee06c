#pragma once
#include "UI/Controls.h"
#include "UI/Pointer.h"

// A canvas over the whole screen with a few plain pictures, for tests of controls.
struct Gallery {
    explicit Gallery(bool hasPicture = false);
    ~Gallery();

    // A rectangle by its lower left corner and its size, in layout units.
    Ref<SceneObject> Place(std::string name, Rect area, Transform* parent = nullptr);
    template <class C> Ref<C> Add(std::string name, Rect area, Transform* parent = nullptr)
    {
        return Place(std::move(name), area, parent)->Add<C>();
    }
    Ref<Image> AddImage(Rect area, Ref<Sprite> sprite, Transform* parent = nullptr);
    Ref<Label> AddLabel(Rect area, std::string text, float size, Ref<Font> font = nullptr, Transform* parent = nullptr);
    Ref<Button> AddButton(Rect area, std::string text, Transform* parent = nullptr);

    Ref<Sprite> Frame(Color32 edge, Color32 inside, bool isSunk = false); // 12 x 12, with a border of 4

    void Tap(Vec2 place); // at a place in layout units; the pointer is down for one frame
    void Frames(int count = 1);
    void Save(const std::string& name) const; // writes a picture of the screen if TEST_PICTURES names a folder

    Transform* Root;
    Ref<Font> Body;
    Ref<Font> Title;
};
