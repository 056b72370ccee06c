#include "Presentation/GameUI.h"
#include "Presentation/Views/UICmpBarRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Presentation/UIZintImage.h"
#include "UI/Canvas.h"
#include "UI/UIHud.h"
#include "Render/Texture.h"

Ref<Sprite> GameUI::GetSprite(std::string_view spriteName) { return DefaultIcon; }
Ref<Sprite> GameUI::GetAttribIcon(eAttrib attrib) { return DefaultIcon; }
void GameUI::ShowQuestion(const std::string& title, const std::string& message, std::function<void()> yes, std::function<void()> no) { }
void GameUI::Initialize(Ref<Camera> mainCamera) { Hud = New<UIHud>(); }
void GameUI::Tick(float dtScaled, float dtUnscaled) { }
void GameUI::ShowHud() { }
void GameUI::CheckHudButtons() { }
void GameUI::CheckEventUI() { }
void GameUI::UpdateFonts(Transform& node, eLanguage before, eLanguage now) { }
bool GameUI::RequestActionItem(eActionItem itemType, int count, bool ignoreSave) { return false; }
Ref<UIElement> GameUI::ShowElement(eUIElement elementType, bool collapse, Ref<Object> content) { return nullptr; }
void GameUI::RequestElement(eUIElement elementType, Ref<Object> content) { }
Ref<UIElement> GameUI::GetActiveElement(eUIElement type) const { return nullptr; }
Ref<UIElement> GameUI::GetActiveElement() const { return nullptr; }
void GameUI::CollapseElements() { }
void GameUI::ShowSpecialEvent(const std::string& text, bool globalScale, float duration) { }
Ref<UIElement> GameUI::ShowRewards(const ChestInst& chest, const std::string& title, bool isMastery, bool showImmediate) { return nullptr; }
Ref<UIElement> GameUI::ShowAdOffer(const ChestInst& chest, eAdLocations sourceLocation, bool showImmediate) { return nullptr; }
void GameUI::SetCurrencyOverlay(bool isAbove) { }
float GameUI::CanvasScale() const { return RootRefs && RootRefs->MainCanvas ? RootRefs->MainCanvas->ScaleFactor() : 1; }
void GameUI::SetHealthBar(UICmpBarRefs& bar, float currentValue, float maxValue) { bar.BarFill->FillAmount = maxValue > 0 ? currentValue / maxValue : 0; }
bool GameUI::IsHudActive() const { return true; }
void GameUI::SpawnText(const Ref<UIZintText>& label, const std::string& text, Vec3 worldP, std::optional<int> textSize, std::optional<Color> c1,
    std::optional<Color> c2, float textPop, float visibleDuration, bool doShake, bool changeColors, int poolId)
{
}
Routine GameUI::WaitUntilHudIsActive() { co_return; }
void UIHud::SetNotif(eHudNotif notif, bool isActive) { }
void UIHud::SetDirty(eCurrency currency) { }
void UIHud::InitCache(SavedData& data) { }
