#pragma once
#include "Core/Color.h"
#include "Core/Routine.h"
#include "Core/Vec.h"
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

class Camera;
class Component;
class GameObjectPool;
class Image;
class RectTransform;
class Sprite;
class Transform;
class UIElement;
class UIHud;
class UIRootRefs;
class UIZintText;
enum class eUIElement : int;
struct ChestInst;

// All screens of the game.
class GameUI : public ZintObject {
public:
    Ref<UIHud> Hud;
    Ref<Sprite> DefaultIcon;
    Ref<RectTransform> RootT;
    Ref<UIRootRefs> RootRefs;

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
    void ShowRewards(const ChestInst& chest, const std::string& title, bool isMastery, bool showImmediate);
    void SpawnText(const Ref<UIZintText>& label, const std::string& text, Vec3 worldP, std::optional<int> textSize, std::optional<Color> c1,
        std::optional<Color> c2, float textPop, float visibleDuration, bool doShake, bool changeColors, int poolId);
    Routine WaitUntilHudIsActive();

    Ref<Sprite> GetSprite(std::string_view spriteName); // the default icon for an unknown name
    Ref<Sprite> GetAttribIcon(eAttrib attrib);

    void ShowQuestion(const std::string& title, const std::string& message, std::function<void()> yes, std::function<void()> no = {});
};
