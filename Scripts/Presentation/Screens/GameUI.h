#pragma once
#include "Core/Color.h"
#include "Core/Routine.h"
#include "Core/Vec.h"
#include "Data/Enums.h"
#include "Frame/ZintObject.h"
#include "Frame/eTime.h"
#include "Presentation/FloatingTexts/TextLook.h"

class Camera;
class Component;
class HitStreakText;
class RectTransform;
class SceneObject;
class Sprite;
class SpriteRenderer;
class Transform;
class UIActionSlotRefs;
class UIClickShield;
class UICmpBarRefs;
class UIElement;
class UIHud;
class UIRootRefs;
class UIZintButton;
class UIZintImage;
class UIZintText;
class ZintAnimClip;
enum class eAdLocations : int;
enum class eAnimTag : int;
enum class eFinishedAction : int;
enum class eHudPortion : int;
enum class eUIElement : int;
struct ChestInst;
struct GameXPData;
struct RectInfo;
struct SavedPet;
struct UIShowRequest;

// How an offer or a chest is put into the HUD's slots.
struct ActionItemRequest {
    int Count = 1;
    bool IgnoreSave = false; // the item is not written to the saved game (it must not be there, or is there already)
};

// How a clip runs in a picture of a screen.
struct ClipRun {
    float Fps = 12;
    Color Tint = Color::White();
    eTime Time = eTime::Real;
    bool UseNativeSize = true; // of each frame
    bool Loop = false;
    std::function<bool()> BreakCondition;
    std::function<void()> OnFinished;
};

// How copies of an icon fly to where they are counted.
struct IconFlight {
    int Count = 1;
    float Interval = 0; // seconds between two copies
    float Duration = 0.25f;
    float AngleVariance = 1;
    float Scale = 1;
    std::optional<Vec3> ControlP; // control point of the curved flight; if empty, a random one
    std::function<void()> OnFinished;
};

// How a chest's rewards are revealed.
struct RewardsShow {
    bool IsMastery = false;
    bool ShowImmediate = true; // opens over the other screens, and does not wait until they are closed
};

// All screens of the game: which are open and in what order, and what they share.
// Screens stand in a stack over the HUD. One more may lie over all of them, the overlay.
class GameUI : public ZintObject {
public:
    using Action = std::function<void()>;
    using Predicate = std::function<bool()>;

    void Initialize(Ref<Camera> mainCamera);
    void Tick(float dtScaled, float dtUnscaled);

    Ref<UIRootRefs> RootRefs;
    Ref<Transform> RootT; // every screen hangs below it
    Ref<RectTransform> RootRT;
    Ref<Camera> RenderCamera;
    Ref<UIHud> Hud;
    Ref<UIClickShield> ClickShield;
    int PauseCounter = 0; // open screens that pause the game

    // ---- The registry: one screen of each kind

    List<Ref<UIElement>> AllElements;                   // by eUIElement
    Ref<UIElement> LoadElement(eUIElement elementType); // also makes the screen's objects if it has a template

    // ---- The stack and the overlay

    List<Ref<UIElement>> ActiveElements; // from the bottom up; includes screens that are closing
    Ref<UIElement> Overlay;

    // Opens a screen over the others; with `collapse` it closes the others first. A screen that is open already stays as it is.
    // Returns nothing if the screen cannot be opened.
    Ref<UIElement> ShowElement(eUIElement elementType, bool collapse = false, Ref<Object> content = nullptr);
    Ref<UIElement> ShowElement(eUIElement elementType, Ref<Object> content) { return ShowElement(elementType, false, content); }
    void ShowOverlay(eUIElement elementType, Ref<Object> content = nullptr);
    void CollapseElements();
    void CloseLastElement();
    void CloseActiveElement(eUIElement elementType); // if the screen is not open, removes its requests
    Ref<UIElement> GetActiveElement() const;         // the top one
    Ref<UIElement> GetActiveElement(eUIElement type) const;
    bool IsLastElementActive(eUIElement element) const;
    bool IsOverlayActive(eUIElement type) const;
    bool IsTransitionInProgress() const;
    void ShowClickShield(int transformIndex);
    bool RemoveElement(UIElement& element); // called for a screen that has closed; returns false if it was an overlay

    // ---- Requests: screens that open one after another, when only the HUD is open and no cutscene runs

    List<Ref<UIShowRequest>> ShowRequests;
    void RequestElement(eUIElement elementType, Ref<Object> content = nullptr);
    void RemoveAllRequests(eUIElement elementType);

    // ---- Screens with their content. A message waits if its box is already open.

    void ShowConfirm(const std::string& title, const std::string& message, Action okay = {});
    void RequestConfirm(const std::string& title, const std::string& message, Action okay = {});
    void ShowQuestion(const std::string& title, const std::string& message, Action yes, Action no = {});
    Ref<UIElement> ShowDialog(const List<std::string>& messages, float tapDelay, eCharacter guy);
    // Without a title, the chest's name is used. Returns nothing if the rewards have to wait.
    Ref<UIElement> ShowRewards(Ref<ChestInst> chest, std::optional<std::string> title = {}, const RewardsShow& show = {});
    void RequestRewards(Ref<ChestInst> chest, std::optional<std::string> title = {})
    {
        ShowRewards(chest, std::move(title), {.ShowImmediate = false});
    }
    Ref<UIElement> ShowAdOffer(Ref<ChestInst> chest, eAdLocations sourceLocation, bool showImmediate);

    // ---- For routines. Each ends at once if its condition already holds.

    Routine WaitUntilHudIsActive();
    Routine WaitUntilElementIsActive(eUIElement element);
    Routine WaitUntilNoElementIsActive();

    // ---- The screen's space: one unit of a screen's world is a pixel of the window

    int SortOrder() const;
    float CanvasScale() const; // pixels per layout unit
    RectInfo GetRootRect() const;
    float ScaleWorld(float value) const { return value / CanvasScale(); } // converts pixels to layout units
    float ScaleUI(float value) const { return value * CanvasScale(); }    // converts layout units to pixels
    bool Contains(const Ref<Component>& target) const;
    bool Contains(const Ref<SceneObject>& target) const;
    bool IsInputBlocked(Vec2 point) const;             // returns whether a part of the screens would take the tap
    Ref<SceneObject> RaycastAtPoint(Vec2 point) const; // the front-most
    Ref<SceneObject> RaycastAtPointer() const;

    // ---- What several screens do

    // Counts down, writes the whole seconds left into the label, and calls onFinished at the end. Returns true if the number
    // changed.
    bool TickTapToContinue(float dt, float& tapTimer, const Ref<UIZintText>& timeLabel, const Action& onFinished);
    void ShowSpecialEvent(const std::string& text, bool globalScale, float duration); // a banner that runs over the screen
    void CheckEventUI();
    std::string GetElementsLog() const;
    std::string GetStatusLog() const;
    void OnGizmos();

    // ---- The guide's pointer, and what may be used of the HUD

    bool IsPointerActive = false;
    bool IsPointerAnimating = false;
    bool SkipIsVisible = false;
    // While the pointer shows, nothing else can be tapped on the top screen, and the back key does not close it.
    void SetPointer(std::optional<Vec2> position, Action callback = {}, bool showHand = true);
    // The pointer follows the target when the window changes its shape.
    void PointAt(const Ref<Component>& target, Action callback);
    Routine WaitForPointer();
    void UpdatePointerShields();
    void LockHud(Predicate lockCondition); // locks the HUD while the condition returns true
    void EnableHud(bool enable);
    void ShowHud(); // closes all other screens
    void ShowHud(eHudPortion ignorePortion);
    void CheckHudButtons(); // in the tutorial they come one by one
    void SetSkip(Action callback);
    bool IsHudActive() const; // returns whether the HUD is the top screen
    // Returns whether only the HUD has been open for two seconds, with no request waiting.
    static bool OnlyHudActive() { return onlyHudIsActive; }

    // ---- Pictures by name. The default icon stands in for those that are missing.

    Ref<Sprite> DefaultIcon;
    Ref<Sprite> GetSprite(std::string_view spriteName);
    Ref<Sprite> GetSpriteOrDefault(std::string_view spriteName, Ref<Sprite> other); // returns nothing for an empty name
    Ref<Sprite> GetSpriteOrDefault(std::string_view spriteName, std::string_view otherName);
    Ref<Sprite> GetScrollIcon(int scrollId);
    Ref<Sprite> GetAttribIcon(eAttrib attrib);
    Ref<Sprite> GetBeltIcon(int beltLevel, bool large = false);
    Ref<Sprite> GetRewardIcon(eReward reward, bool large = false, int valueId = 0);
    std::string GetRewardName(eReward reward, int valueId);

    // ---- Buttons, bars, prices

    void SetButtonType(const Ref<UIZintButton>& button, std::string_view colorType); // Red, Green, Blue, Yellow
    void SetHighlight(const List<Ref<UIZintButton>>& buttons, int index); // highlights only the button at the index, as for tabs
    void SetHighlight(const Ref<UIZintButton>& button, bool value);
    void SetNotifIcon(const Ref<UIZintImage>& notif, bool value);
    void SetHealthBar(const UICmpBarRefs& bar, float currentValue, float maxValue);
    void SetHealthBar(UIZintImage& barFill, float currentValue, float maxValue);
    // For bars in the street.
    static void SetHealthBar(float widthMul, SpriteRenderer& barFill, SpriteRenderer* barBG, float currentValue, float maxValue);
    void SetLevelBar(UIZintImage& barFill, UIZintText& barText, int level, int xp, const GameXPData& data, bool showProgress);
    void SetLevelBar(UIZintImage& barFill, UIZintText& barText, int level, int maxLevel);
    void SetXPBar(UIZintImage& barFill, UIZintText& barText, int level, int xp, const GameXPData& data);
    void SetLevelBarMaxed(UIZintImage& barFill, UIZintText& barText);
    void SetCurrencyOverlay(bool isAbove); // isAbove only tells whether the balances can be tapped
    void ClickedCurrencyButton();
    void PopulatePetInfo(const List<Ref<UIZintText>>& infoValues, const SavedPet& pet);

    // Healthy, middle, low.
    static constexpr std::array<Color, 3> HealthBarColors{
        {{111 / 255.f, 214 / 255.f, 0, 1}, {248 / 255.f, 200 / 255.f, 0, 1}, {230 / 255.f, 7 / 255.f, 0, 1}}};
    static constexpr std::array<Color, 3> HealthTextColors{
        {{6 / 255.f, 81 / 255.f, 8 / 255.f, 1}, {135 / 255.f, 109 / 255.f, 3 / 255.f, 1}, {150 / 255.f, 5 / 255.f, 0, 1}}};
    Color Banner_SaleColor{1, 0, 0, 1};
    Color Banner_BestValueColor{1, 0, 0, 1};
    Color Banner_MostPopularColor{1, 128 / 255.f, 0, 1};
    Color LockedColor{0.2f, 0.2f, 0.2f, 1};
    Color32 CommonDescColor{39, 174, 255, 255};
    Color OriginalMPColor; // of the mastery points in the template

    // ---- Fonts

    void SetFontMaterial(const Ref<UIZintText>& label, const std::string& materialName);
    void UpdateFonts(Transform& node, eLanguage before, eLanguage now); // of all labels below it

    // ---- Short animations on screens, and icons that fly to where they are counted

    Ref<UIZintImage> LastSpark;
    bool IsPoppingGold = false;
    // These play a clip, chosen by its tag or, without a tag, by its name. SpawnUIAnimation1 plays it on a copy above all
    // siblings of the target, SpawnUIAnimation2 on a copy right behind the target, SpawnUIAnimation3 on the target itself. Only
    // the first uses the tint.
    Ref<UIZintImage> SpawnUIAnimation1(
        const Ref<UIZintImage>& atTarget, eAnimTag anim, Color tint, float scale, const std::string& animName = {});
    Ref<UIZintImage> SpawnUIAnimation2(
        const Ref<UIZintImage>& atTarget, eAnimTag anim, Color tint, float scale, const std::string& animName = {});
    void SpawnUIAnimation3(const Ref<UIZintImage>& target, std::optional<Vec2> position, eAnimTag anim, Color tint,
        eFinishedAction onFinished, float scale, float speed, const std::string& animName = {});
    Routine PlayAnimationCR(Ref<UIZintImage> icon, Ref<ZintAnimClip> clip, ClipRun run);
    Routine FlyToTargetCR(Ref<UIZintImage> source, Ref<Sprite> icon, Vec3 endP, IconFlight flight);
    void PopMaxGold();

    // ---- Texts over the fight

    Ref<HitStreakText> HitText;
    void SpawnText(const Ref<UIZintText>& label, const std::string& text, Vec3 worldP, const TextLook& look);

    // ---- The HUD's slots for offers and chests

    List<eActionItem> PendingActionItems;
    List<Ref<UIActionSlotRefs>> ActionSlots;
    bool RequestActionItem(eActionItem itemType, const ActionItemRequest& request = {});
    void RemoveActionItem(eActionItem itemType);                         // shown or waiting
    void RemoveActionItem(UIActionSlotRefs& slot, eActionItem itemType); // removes one copy of the item
    bool PeekActionItem(eActionItem itemType, int slotIndex) const;      // returns whether the slot shows this item
    bool IsPendingAction(eActionItem itemType) const { return PendingActionItems.Has(itemType); }
    void RefreshActionSlot(eActionItem slotType); // called when the item's icon has changed
    void ClickedActionSlot(int slotIndex);
    void TickActionSlots();
    bool CanProcessActionSlots() const;
    void PushSlotItem(eActionItem itemType);
    Ref<UIActionSlotRefs> GetSlotUI(int index) const; // nothing outside of the list

private:
    void InitRoot();
    void InitUIElementsData();
    void InitActionSlots();
    void ShowElementInternal(UIElement& element, const Ref<Object>& content);
    void ShowMessage(eUIElement boxType, const Ref<Object>& content);
    void SetOverlayIndex();
    void TickShape();
    void TickElements(float dt);
    void TickRequests();
    void TickEscape();
    void TickOnlyHudActive(float dt);
    void ClickedGuidePointer(const Action& callback);
    void PlacePointer();
    void PlaceHand();
    bool IsHeldByLesson(const Ref<UIElement>& screen) const;
    Routine AnimatePointerCR();
    Routine ShowSpecialEventCR(std::string text, bool globalScale, float duration);
    Routine PopMaxGoldCR();

    std::map<std::string, Ref<Sprite>, std::less<>> AtlasLookup;
    EnumArray<eAttrib, Ref<Sprite>> AttribIcons;
    int LastAutoTapIntger = -1;           // the whole second written last, by any countdown
    List<Ref<UIElement>> leavingOverlays; // replaced, but still closing
    List<Ref<UIElement>> tickedElements;  // a copy of the list, because screens open and close while they are ticked
    Ref<UIElement> pointerScreen;         // the screen that the pointer belongs to
    Ref<RectTransform> pointerTarget;     // what the pointer points at, if it is an object
    Vec2 rootSize;                        // size of the root when the screens were last placed

    inline static float onlyHudActiveTimer = 0;
    inline static bool onlyHudIsActive = false;
};

namespace GameCode {

// Shows a price; it is red if the player has too little, but never for gems.
void SetCurrencyLabel(const Ref<UIZintText>& label, uint64_t value, eCurrency currency);
void NotEnoughCurrency(eCurrency currency, const Ref<UIZintText>& label);
void JuicePopNEC(const Ref<UIZintText>& label); // not enough currency

}
