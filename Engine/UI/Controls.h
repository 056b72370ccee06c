#pragma once
#include "UI/Graphic.h"

// Listeners in the order in which they were added. They may add, remove and destroy while it fires.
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
    std::vector<Listener> listeners;
};

// What reacts to the pointer: it has a look for each state.
class Selectable : public Component {
public:
    bool Interactable = true;
    Ref<Graphic> Target; // shows the state
    Ref<Sprite> HighlightedSprite; // an empty slot keeps the normal look
    Ref<Sprite> PressedSprite;
    Ref<Sprite> SelectedSprite;
    Ref<Sprite> DisabledSprite;
    bool HasTransition = true;

    bool IsInteractable() const; // with all groups above

protected:
    friend class PointerEvents;

    void Tick() override; // keeps the look up to date
    virtual void OnPress(Vec2 screen) { }
    virtual void OnDrag(Vec2 screen) { }
    virtual void OnRelease(Vec2 screen, bool isOver) { }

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
    void OnPress(Vec2 screen) override;
    void OnDrag(Vec2 screen) override;

private:
    float value = 0;
};

class ScrollBar : public Selectable {
public:
    float Value = 0; // 0..1
    float Size = 1;  // share of the content that is seen
    Ref<RectTransform> Handle;
};

// A window onto content that is larger than itself, moved by dragging and by the wheel. Never past the ends.
class ScrollView : public Component {
public:
    Ref<RectTransform> Content;
    Ref<RectTransform> Viewport; // cuts off what lies outside; nothing: the own rectangle
    Ref<ScrollBar> Bar;
    bool IsHorizontal = false;
    bool IsVertical = true;
    float Deceleration = 0.135f; // share of the speed left after a second
    NOT_COPIED Vec2 Velocity;    // layout units a second
    NOT_COPIED UIEvent<Vec2> OnScroll; // whenever the position changed, however

    // 0..1 for each axis, vertical counted from the bottom. Content that fits reads as the start.
    Vec2 Position() const;
    void SetPosition(Vec2 position);

protected:
    friend class PointerEvents;
    void Tick() override;
    void LateTick() override;

private:
    NOT_COPIED Vec2 lastPosition;
    NOT_COPIED bool isDragged = false;
};

// One line of text that the player writes.
class InputField : public Selectable {
public:
    const std::string& Text() const { return text; }
    void SetText(std::string value); // not asked character by character
    Ref<Component> TextLabel; // a Label
    Ref<Component> Placeholder;
    int Limit = 0; // characters; 0: none
    // What to take instead of the character; 0 refuses it.
    NOT_COPIED std::function<char32_t(const std::string& text, int index, char32_t character)> Validate;
    NOT_COPIED UIEvent<const std::string&> OnChange;
    void Select(); // opens it for writing
    bool IsSelected() const;

protected:
    void OnRelease(Vec2 screen, bool isOver) override;
    void Tick() override;

private:
    std::string text;
    NOT_COPIED int caret = 0;
};
