#pragma once
#include "Core/Routine.h"
#include "Data/Enums.h"
#include "Presentation/Screens/UIElementDef.h"

class BaseRefs;
class Canvas;
class CanvasGroup;
class RayCaster;
class RectTransform;
class SceneObject;
class Transform;
class UIHud;
class UIZintButton;
struct RectInfo;

enum class eUIElementState : int { Closed, Opening, Opened, Closing };
enum class eEscapeMethod : int { Button, Shield }; // the back key, or a tap beside the screen

// One screen of the game. The registry makes it once; its objects are made from a template when it is first shown.
// Everything here runs on real time, so that screens move while they pause the game.
class UIElement : public ZintObject {
public:
    Ref<Transform> T; // nothing until it is loaded
    Ref<RectTransform> RT;
    Ref<Object> RawContent; // what the screen was last shown with; each screen knows the type of its content
    Ref<UIElementDef> Data;
    Ref<CanvasGroup> Group;
    Ref<::Canvas> Canvas;
    Ref<BaseRefs> RefsValue;
    Vec2 Size;
    Vec2 Extents;
    int RequestId = -1; // the request that opened it
    List<Ref<RayCaster>> RayCasters;
    eUIElementState State = eUIElementState::Closed;
    float StateTimer = 0;  // seconds left of opening or closing
    Vec3 OriginalLocalPos; // where the screen slides in from, and out to
    bool PausedGame = false;

    bool IsInTransition() const { return State == eUIElementState::Opening || State == eUIElementState::Closing; }
    bool IsClosed() const { return State == eUIElementState::Closed; }
    bool IsOpened() const { return State == eUIElementState::Opened; }
    bool IsLoaded() const { return bool(T); }
    eUIElement Type() const { return Data->Type; }
    Ref<UIHud> Hud() const;

    bool IsInteractable() const;
    void SetInteractable(bool value);
    Vec3 LocalPosition() const;
    void SetLocalPosition(Vec3 value);
    Vec3 Position() const;
    void SetPosition(Vec3 value);
    float Scale() const;
    void SetScale(float value);
    float Alpha() const;
    void SetAlpha(float value);

    virtual std::string ToString() { return Data->ToString(); }
    virtual const std::string& TemplateName() const { return Data->PrefabName; }
    virtual void Show();
    virtual void Hide();
    virtual void Close(); // does nothing unless the screen is fully open
    virtual void OnLOCChanged(eLanguage /*oldLang*/, eLanguage /*newLang*/) { }
    virtual void OnEscape(eEscapeMethod) { Close(); }
    virtual void SetState(eUIElementState newState);
    virtual float BeginOpen(); // returns the seconds that it takes
    virtual float BeginClose();
    virtual void SetCallbacks() { } // called each time the screen is shown
    virtual bool ShouldPauseGame() { return Data->HasFlag(eUIFlags::PauseGame); }
    virtual void SetContent(Ref<Object> rawContent) { RawContent = rawContent; }
    virtual void OnLoaded(); // called each time the screen's objects have been made
    virtual void Tick(float dt);

    RoutineHandle RunLocal(Routine routine); // the routine ends when the screen's objects are destroyed
    void StopLocal(RoutineHandle routine);
    void SetHeight(float value);
    void PlaceAgain(); // called when the window has changed its shape
    void SetCloseButton(const Ref<UIZintButton>& button, eAudio clickSFX);
    void DisableButtons(bool disable, bool visually);

    // Returns the world position of a screen that lies just outside of the given edge or corner, or just inside.
    static Vec3 GetUIPosition(const RectTransform& rect, const RectInfo& screenRect, eUIPosition position, bool isOut);

    void Load(const Ref<SceneObject>& object); // takes the screen's objects, which were just made from its template
    void Forget();                             // destroys the screen's objects
    const std::string& LoadedName() const { return loadedName; }

private:
    void HandDownShield() const;
    void PauseGame();
    void UnpauseGame();
    void OnClosed();

    std::string loadedName;
};
