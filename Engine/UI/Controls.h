#pragma once
#include "UI/Label.h"

// Calls its listeners in the order in which they were added. They may change the list, and destroy things, while it fires.
template <class... Values> class UIEvent {
public:
    using Listener = std::function<void(Values...)>;

    void Add(Listener listener) { listeners.push_back(std::move(listener)); }
    void Clear() { listeners.clear(); }
    void Fire(Values... values) const
    {
        const auto current = listeners;
        for (const Listener& listener : current)
            Guarded([&] { listener(values...); });
    }

private:
    RecycledVector<Listener> listeners;
};

// A control, which reacts to the pointer and has a look for each state.
class Selectable : public Component {
public:
    bool Interactable = true;
    Ref<Graphic> Target;         // shows the state; nothing: the picture on the control's own object
    Ref<Sprite> HighlightedLook; // an empty slot keeps the normal look
    Ref<Sprite> PressedLook;
    Ref<Sprite> SelectedLook;
    Ref<Sprite> DisabledLook;
    bool HasTransition = true;
    bool IsHarmless = false; // a player may also press it without having looked

    bool IsInteractable() const; // live, and switched off neither by itself nor by a group above
    Graphic* GetTarget() const;

protected:
    friend class CanvasWalk;
    friend class PointerEvents;

    void ShowState(bool groupsAllow); // called for each picture
    virtual bool IsSelected() const { return false; }
    virtual bool TakesDrags() const { return false; } // if not, a scroll view around the control may take them

    virtual void OnPress(Vec2) { }
    virtual void OnDrag(Vec2) { }
    virtual void OnRelease(Vec2, bool) { }

    NOT_COPIED bool isPressed = false;
    NOT_COPIED bool isHovered = false;
};

class Button : public Selectable {
public:
    NOT_COPIED UIEvent<> OnClick; // on release over the same button

protected:
    void OnRelease(Vec2 screen, bool isOver) override;
};

class Toggle : public Selectable {
public:
    bool IsOn() const { return isOn; }
    void SetOn(bool on); // tells the listeners only when it changes
    Ref<Graphic> Check;
    NOT_COPIED UIEvent<bool> OnChange;

protected:
    void OnRelease(Vec2 screen, bool isOver) override;

private:
    bool isOn = false;
};

// A value between two ends, dragged along a bar.
class Slider : public Selectable {
public:
    float Min = 0;
    float Max = 1;
    float Value() const { return value; }
    void SetValue(float value);
    Ref<RectTransform> Handle;
    Ref<RectTransform> FillArea;
    NOT_COPIED UIEvent<float> OnChange;

protected:
    void OnEnable() override;
    bool TakesDrags() const override { return true; }
    void OnPress(Vec2 screen) override;
    void OnDrag(Vec2 screen) override;

private:
    void ShowValue();

    float value = 0;
};

// Shows the position of a scroll view, and moves it. The handle moves along the bar's longer side.
class ScrollBar : public Selectable {
public:
    float Value = 0; // 0..1, from the left or from the bottom
    float Size = 1;  // share of the content that is seen
    Ref<RectTransform> Handle;

protected:
    friend class ScrollView;
    void LateTick() override;
    bool TakesDrags() const override { return true; }
    void OnPress(Vec2 screen) override;
    void OnDrag(Vec2 screen) override;

private:
    NOT_COPIED float grip = 0; // where the handle is held, from its middle
};

// A window onto content that is larger than itself, moved by dragging and by the wheel. Never past the ends.
class ScrollView : public Component {
public:
    Ref<RectTransform> Content;
    Ref<RectTransform> Viewport; // cuts off what lies outside; nothing: the own rectangle
    Ref<ScrollBar> Bar;
    bool IsHorizontal = false;
    bool IsVertical = true;
    float Deceleration = 0.135f;       // share of the speed left after a second
    NOT_COPIED Vec2 Velocity;          // layout units a second
    NOT_COPIED UIEvent<Vec2> OnScroll; // in each frame in which the position has changed, for whatever reason

    // 0..1 for each axis, vertical counted from the bottom. Content that fits is always at its start: left and top.
    Vec2 Position() const;
    void SetPosition(Vec2 position); // also stops its movement

protected:
    friend class PointerEvents;
    void LateTick() override;

private:
    const RectTransform& View() const;
    Rect ContentArea() const; // in the space of the view
    Vec2 Hidden() const;      // by how much the content is larger than the view
    void MoveBy(Vec2 offset); // never past the ends
    void BeginDrag(Vec2 screen);
    void Drag(Vec2 screen);
    void EndDrag() { isDragged = false; }
    void Wheel(float steps);

    NOT_COPIED Vec2 lastPosition{-1, -1};
    NOT_COPIED Vec2 lastHidden;
    NOT_COPIED Vec2 lastCorner; // of the content
    NOT_COPIED Vec2 dragPoint;
    NOT_COPIED Vec2 wheelRest; // how far the wheel has yet to move the content
    NOT_COPIED bool isDragged = false;
};

// One line of text that the player writes.
class InputField : public Selectable {
public:
    const std::string& Text() const { return text; }
    void SetText(std::string value); // without calling Validate
    Ref<Label> TextLabel;
    Ref<Graphic> Placeholder; // shows while there is no text
    int Limit = 0;            // characters; 0: none
    // Returns the character that is written instead; 0 refuses it.
    NOT_COPIED std::function<char32_t(const std::string& text, int index, char32_t character)> Validate;
    NOT_COPIED UIEvent<const std::string&> OnChange;
    NOT_COPIED UIEvent<> OnEnter; // the Enter key, which also closes the field
    void Select();                // opens it for writing
    bool IsSelected() const override;

protected:
    friend class PointerEvents;
    void OnRelease(Vec2 screen, bool isOver) override;
    void OnDisable() override;
    void Tick() override;

private:
    static void CloseAll();
    void Insert(char32_t character);
    void Erase(size_t from, size_t to);
    void Show();
    void ShowCaret();

    std::string text;
    NOT_COPIED size_t caret = 0; // what the player writes goes in front of this byte
    NOT_COPIED float blink = 0;
    NOT_COPIED Ref<Image> caretImage;
};
