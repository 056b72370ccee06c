/*
 * Declares the object through which the game reaches its screens. It holds the HUD and the root of
 * the screens, and its methods show, request, look up and collapse UIElement screens chosen by an
 * eUIElement value. The juice code goes through the global UI and RootRefs to find the gold icon
 * that coins fly to and the label that pops when they arrive.
 */
#pragma once
#include "Core/Color.h"
#include "Core/Routine.h"
#include "Core/Vec.h"
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

// A file that reaches into one of these types has to include its header, as Juice.cpp does for
// UIRootRefs.
class Camera;
class Component;
class GameObjectPool;
class Image;
class RectTransform;
class Sprite;
class Transform;
class UIActionSlotRefs;
class UICmpBarRefs;
class UIElement;
class UIHud;
class UIRootRefs;
class UIZintText;
// The fixed underlying type makes the enum complete, so it can be passed by value without its list
// of values.
enum class eAdLocations : int;
enum class eUIElement : int;
struct ChestInst;

// All screens of the game.
class GameUI : public ZintObject {
public:
    Ref<UIHud> Hud;
    Ref<Sprite> DefaultIcon;
    Ref<RectTransform> RootT;
    // May be null: the coin effects test it, and its Currency, before they use them.
    Ref<UIRootRefs> RootRefs;
    List<eActionItem> PendingActionItems; // wait for a slot of the HUD
    List<Ref<UIActionSlotRefs>> ActionSlots;

    float CanvasScale() const; // screen pixels to a unit of the screens

    void Initialize(Ref<Camera> mainCamera);
    void Tick(float dtScaled, float dtUnscaled);
    void ShowHud();
    void CheckHudButtons();
    void CheckEventUI();
    void UpdateFonts(Transform& node, eLanguage before, eLanguage now);
    bool RequestActionItem(eActionItem itemType, int count, bool ignoreSave);
    Ref<UIElement> ShowElement(eUIElement elementType, bool collapse = false, Ref<Object> content = nullptr);
    void RequestElement(eUIElement elementType, Ref<Object> content = nullptr);
    Ref<UIElement> GetActiveElement(eUIElement type) const;
    Ref<UIElement> GetActiveElement() const;
    void CollapseElements();
    void ShowSpecialEvent(const std::string& text, bool globalScale, float duration);
    Ref<UIElement> ShowRewards(const ChestInst& chest, const std::string& title, bool isMastery, bool showImmediate);
    Ref<UIElement> ShowAdOffer(const ChestInst& chest, eAdLocations sourceLocation, bool showImmediate);
    void SetCurrencyOverlay(bool isAbove); // above or below the top screen
    void SetHealthBar(UICmpBarRefs& bar, float currentValue, float maxValue);
    void SpawnText(const Ref<UIZintText>& label, const std::string& text, Vec3 worldP, std::optional<int> textSize, std::optional<Color> c1,
        std::optional<Color> c2, float textPop, float visibleDuration, bool doShake, bool changeColors, int poolId);
    bool IsHudActive() const; // no other screen lies above it
    Routine WaitUntilHudIsActive();

    Ref<Sprite> GetSprite(std::string_view spriteName); // the default icon for an unknown name
    Ref<Sprite> GetAttribIcon(eAttrib attrib);

    // If no is left out, it is an empty std::function, which throws when called, so it has to be
    // tested first.
    void ShowQuestion(const std::string& title, const std::string& message, std::function<void()> yes, std::function<void()> no = {});
};
