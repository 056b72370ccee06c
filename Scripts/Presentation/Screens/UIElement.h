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
    Ref<Object> RawContent; // what it was last shown with; each screen knows the type of its own
    Ref<UIElementDef> Data;
    Ref<CanvasGroup> Group;
    Ref<::Canvas> Canvas;
    Ref<BaseRefs> RefsValue;
    Vec2 Size;
    Vec2 Extents;
    int RequestId = -1; // the request that opened it
    List<Ref<RayCaster>> RayCasters;
    eUIElementState State = eUIElementState::Closed;
    float StateTimer = 0;  // left of opening or closing
    Vec3 OriginalLocalPos; // where it came from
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
    virtual void Close(); // only what is fully open closes
    virtual void OnLOCChanged(eLanguage /*oldLang*/, eLanguage /*newLang*/) { }
    virtual void OnEscape(eEscapeMethod) { Close(); }
    virtual void SetState(eUIElementState newState);
    virtual float BeginOpen(); // the seconds that it takes
    virtual float BeginClose();
    virtual void SetCallbacks() { } // at every showing
    virtual bool ShouldPauseGame() { return Data->HasFlag(eUIFlags::PauseGame); }
    virtual void SetContent(Ref<Object> rawContent) { RawContent = rawContent; }
    virtual void OnLoaded(); // each time its objects are new
    virtual void Tick(float dt);

    RoutineHandle RunLocal(Routine routine); // ends with the screen's objects
    void StopLocal(RoutineHandle routine);
    void SetHeight(float value);
    void PlaceAgain(); // the window has another shape
    void SetCloseButton(const Ref<UIZintButton>& button, eAudio clickSFX);
    void DisableButtons(bool disable, bool visually);

    // The point in the world for a screen that lies just outside of that edge or corner, or just inside.
    static Vec3 GetUIPosition(const RectTransform& rect, const RectInfo& screenRect, eUIPosition position, bool isOut);

    void Load(const Ref<SceneObject>& object); // its objects, fresh from the template of that name
    void Forget();                             // and their end
    const std::string& LoadedName() const { return loadedName; }

private:
    void HandDownShield() const;
    void PauseGame();
    void UnpauseGame();
    void OnClosed();

    std::string loadedName;
};
