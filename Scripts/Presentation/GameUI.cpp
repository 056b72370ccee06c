/*
 * Creates the HUD in Initialize and answers the other calls on the UI, its elements, the HUD and
 * the click shield with fixed results. Commands return without changing anything, queries give an
 * empty, false or zero value, and the body of each routine ends at once. Two icon lookups differ,
 * as they return DefaultIcon. Hud is the only state written here, so apart from Initialize no call
 * affects the result of a later one.
 */
#include "Presentation/GameUI.h"
#include "Presentation/RectInfo.h"
#include "Presentation/UIElement.h"
#include "Presentation/UIClickShield.h"
#include "Presentation/Views/UIActionSlotRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Presentation/UIShowRequest.h"
#include "Presentation/ZintAnimScript.h"
#include "Render/Texture.h"
#include "Online/GameMisc.h"
#include "UI/UIAdOffer.h"
#include "UI/UIDialog.h"
#include "UI/UIHud.h"
#include "UI/UIRewards.h"

// Must run before anything follows Hud. A second call would put a new UIHud in its place, and code
// that had kept the earlier reference would then hold a different object from the one in Hud. The
// camera is not used.
void GameUI::Initialize(Ref<Camera> mainCamera) { Hud = New<UIHud>(); }
void GameUI::Tick(float dtScaled, float dtUnscaled) { }
// The reference is empty for every element type, here and in ShowElement, so callers must test it
// before they use it.
Ref<UIElement> GameUI::LoadElement(eUIElement elementType) { return {}; }
Ref<UIElement> GameUI::ShowElement(eUIElement elementType, bool collapse, Ref<Object> content) { return {}; }
void GameUI::ShowOverlay(eUIElement elementType, Ref<Object> content) { }
void GameUI::CollapseElements() { }
void GameUI::CloseLastElement() { }
void GameUI::CloseActiveElement(eUIElement elementType) { }
// Both overloads say that no element is open, and IsLastElementActive and IsOverlayActive agree
// with them, since {} is an empty reference here and false for a bool. Change these four together,
// or callers will get answers that contradict each other.
Ref<UIElement> GameUI::GetActiveElement() const { return {}; }
Ref<UIElement> GameUI::GetActiveElement(eUIElement type) const { return {}; }
bool GameUI::IsLastElementActive(eUIElement element) const { return {}; }
bool GameUI::IsOverlayActive(eUIElement type) const { return {}; }
// False at any time, so code that polls this until a transition ends goes on at once.
bool GameUI::IsTransitionInProgress() const { return {}; }
void GameUI::ShowClickShield(int transformIndex) { }
void GameUI::RequestElement(eUIElement elementType, Ref<Object> content) { }
void GameUI::RemoveAllRequests(eUIElement elementType) { }
// The action okay is neither called nor kept, so what depends on it does not happen. The same
// holds for RequestConfirm, and for yes and no in ShowQuestion.
void GameUI::ShowConfirm(const std::string& title, const std::string& message, Action okay) { }
void GameUI::RequestConfirm(const std::string& title, const std::string& message, Action okay) { }
void GameUI::ShowQuestion(const std::string& title, const std::string& message, Action yes, Action no) { }
Ref<UIDialog> GameUI::ShowDialog(const List<std::string>& messages, float tapDelay, eCharacter guy) { return {}; }
// The chest is left as it is and the result is empty, even with showImmediate. ShowAdOffer does
// the same.
Ref<UIRewards> GameUI::ShowRewards(Ref<ChestInst> chest, std::optional<std::string> title, bool isMastery, bool showImmediate) { return {}; }
Ref<UIAdOffer> GameUI::ShowAdOffer(Ref<ChestInst> chest, eAdLocations sourceLocation, bool showImmediate) { return {}; }
// The co_return makes this body a coroutine; without it, control would run off the end of a
// function that has to return a Routine. The body does not look at the HUD, so code that resumes
// after this wait cannot take an active HUD for granted. The two waits below work alike.
Routine GameUI::WaitUntilHudIsActive() { co_return; }
Routine GameUI::WaitUntilElementIsActive(eUIElement element) { co_return; }
Routine GameUI::WaitUntilNoElementIsActive() { co_return; }
int GameUI::SortOrder() const { return {}; }
// Zero, so a size multiplied by this scale collapses to 0, and a positive size divided by it
// becomes infinite.
float GameUI::CanvasScale() const { return {}; }
RectInfo GameUI::GetRootRect() const { return {}; }
bool GameUI::Contains(const Ref<Component>& target) const { return {}; }
bool GameUI::Contains(const Ref<SceneObject>& target) const { return {}; }
// No point counts as blocked, which fits the empty hit that RaycastAtPoint returns for the same
// point.
bool GameUI::IsInputBlocked(Vec2 point) const { return {}; }
Ref<SceneObject> GameUI::RaycastAtPoint(Vec2 point) const { return {}; }
Ref<SceneObject> GameUI::RaycastAtPointer() const { return {}; }
// Although tapTimer is a reference, it is neither read nor advanced, and onFinished is not called.
// A loop must not rely on a true result from here to end.
bool GameUI::TickTapToContinue(float dt, float& tapTimer, const Ref<UIZintText>& timeLabel, const Action& onFinished) { return {}; }
void GameUI::ShowSpecialEvent(const std::string& text, bool globalScale, float duration) { }
void GameUI::CheckEventUI() { }
std::string GameUI::GetElementsLog() const { return {}; }
std::string GameUI::GetStatusLog() const { return {}; }
// The callback is not stored, so nothing can call it later, and WaitForPointer finishes without
// waiting for a tap.
void GameUI::SetPointer(std::optional<Vec2> position, Action callback, bool showHand) { }
Routine GameUI::WaitForPointer() { co_return; }
void GameUI::UpdatePointerShields() { }
// The condition is neither evaluated nor kept, so it has no hold on the HUD after this returns.
void GameUI::LockHud(Predicate lockCondition) { }
void GameUI::EnableHud(bool enable) { }
void GameUI::ShowHud() { }
void GameUI::ShowHud(eHudPortion ignorePortion) { }
void GameUI::CheckHudButtons() { }
void GameUI::SetSkip(Action callback) { }
bool GameUI::IsHudActive() const { return {}; }
// The name is ignored: a misspelt one gives the same DefaultIcon as a known one. The two
// GetSpriteOrDefault overloads do not come through here, and return an empty reference even if the
// caller passes a sprite to fall back on.
Ref<Sprite> GameUI::GetSprite(std::string_view spriteName) { return DefaultIcon; }
Ref<Sprite> GameUI::GetSpriteOrDefault(std::string_view spriteName, Ref<Sprite> other) { return {}; }
Ref<Sprite> GameUI::GetSpriteOrDefault(std::string_view spriteName, std::string_view otherName) { return {}; }
Ref<Sprite> GameUI::GetScrollIcon(int scrollId) { return {}; }
// The same picture for each attribute, so the icon alone cannot tell them apart.
Ref<Sprite> GameUI::GetAttribIcon(eAttrib attrib) { return DefaultIcon; }
Ref<Sprite> GameUI::GetBeltIcon(int beltLevel, bool large) { return {}; }
Ref<Sprite> GameUI::GetRewardIcon(eReward reward, bool large, int valueId) { return {}; }
std::string GameUI::GetRewardName(eReward reward, int valueId) { return {}; }
void GameUI::SetButtonType(const Ref<UIZintButton>& button, std::string_view colorType) { }
void GameUI::SetHighlight(const List<Ref<UIZintButton>>& buttons, int index) { }
void GameUI::SetHighlight(const Ref<UIZintButton>& button, bool value) { }
void GameUI::SetNotifIcon(const Ref<UIZintImage>& notif, bool value) { }
// Nothing is divided by maxValue, so a maximum of 0 needs no special case, and the bar keeps the
// fill it had.
void GameUI::SetHealthBar(const UICmpBarRefs& bar, float currentValue, float maxValue) { }
void GameUI::SetHealthBar(UIZintImage& barFill, float currentValue, float maxValue) { }
void GameUI::SetLevelBar(UIZintImage& barFill, UIZintText& barText, int level, int xp, const GameXPData& data, bool showProgress) { }
void GameUI::SetLevelBar(UIZintImage& barFill, UIZintText& barText, int level, int maxLevel) { }
void GameUI::SetXPBar(UIZintImage& barFill, UIZintText& barText, int level, int xp, const GameXPData& data) { }
void GameUI::SetLevelBarMaxed(UIZintImage& barFill, UIZintText& barText) { }
void GameUI::SetCurrencyOverlay(bool isAbove) { }
void GameUI::ClickedCurrencyButton() { }
void GameUI::PopulatePetInfo(const List<Ref<UIZintText>>& infoValues, const SavedPet& pet) { }
void GameUI::SetFontMaterial(const Ref<UIZintText>& label, const std::string& materialName) { }
void GameUI::UpdateFonts(Transform& node, eLanguage before, eLanguage now) { }
Ref<UIZintImage> GameUI::SpawnUIAnimation1(const Ref<UIZintImage>& atTarget, eAnimTag anim, Color tint, float scale, const std::string& animName) { return {}; }
Ref<UIZintImage> GameUI::SpawnUIAnimation2(const Ref<UIZintImage>& atTarget, eAnimTag anim, Color tint, float scale, const std::string& animName) { return {}; }
void GameUI::SpawnUIAnimation3(const Ref<UIZintImage>& target, std::optional<Vec2> position, eAnimTag anim, Color tint, eFinishedAction onFinished, float scale, float speed, const std::string& animName) { }
// Parameters are taken by value, here and in FlyToTargetCR, so that the coroutine frame owns its
// copies; a reference could dangle if the routine were resumed after its caller had returned.
// Neither routine calls onFinished.
Routine GameUI::PlayAnimationCR(Ref<UIZintImage> icon, Ref<ZintAnimClip> clip, float fps, Color tint, bool ignoreTimescale, bool useNativeSize, bool loop, Predicate breakCondition, Action onFinished) { co_return; }
Routine GameUI::FlyToTargetCR(Ref<UIZintImage> source, Ref<Sprite> icon, Vec3 endP, int count, float interval, float duration, float angleVariance, float scale, std::optional<Vec3> controlP, Action onFinished) { co_return; }
void GameUI::PopMaxGold() { }
void GameUI::SpawnText(const Ref<UIZintText>& label, const std::string& text, Vec3 worldP, std::optional<int> textSize, std::optional<Color> c1, std::optional<Color> c2, float textPop, float visibleDuration, bool doShake, bool changeColors, int poolId) { }
bool GameUI::RequestActionItem(eActionItem itemType, int count, bool ignoreSave) { return {}; }
void GameUI::ClickedActionSlot(int slotIndex) { }
void GameUI::TickActionSlots(float dt) { }
void GameUI::InitUIElementsData() { }
void GameUI::InitRoot() { }
void GameUI::InitActionSlots() { }
void GameUI::Open(UIElement& element, const Ref<Object>& content) { }
void GameUI::SetOverlayIndex() { }
void GameUI::TickElements(float dt) { }
void GameUI::TickRequests() { }
void GameUI::TickEscape() { }
void GameUI::TickOnlyHudActive(float dt) { }
void GameUI::ClickedGuidePointer(const Action& callback) { }
Routine GameUI::AnimatePointerCR() { co_return; }
// The text is a copy, unlike the const reference in ShowSpecialEvent, for the same reason: a
// routine can outlive the string of its caller.
Routine GameUI::ShowSpecialEventCR(std::string text, bool globalScale, float duration) { co_return; }
Routine GameUI::PopMaxGoldCR() { co_return; }
// The value is unsigned, so a caller that subtracts past zero passes a huge number and not a
// negative one.
void GameCode::SetCurrencyLabel(const Ref<UIZintText>& label, uint64_t value, eCurrency currency) { }
void GameCode::NotEnoughCurrency(eCurrency currency, const Ref<UIZintText>& label) { }
void GameCode::JuicePopNEC(const Ref<UIZintText>& label) { }
// Empty, and not the HUD that GameUI::Initialize creates.
Ref<UIHud> UIElement::Hud() const { return {}; }
bool UIElement::IsInteractable() const { return {}; }
void UIElement::SetInteractable(bool value) { }
Vec3 UIElement::LocalPosition() const { return {}; }
// This and the other setters down to SetAlpha keep nothing, so a value cannot be read back: after
// SetAlpha(1), Alpha still returns 0.
void UIElement::SetLocalPosition(Vec3 value) { }
Vec3 UIElement::Position() const { return {}; }
void UIElement::SetPosition(Vec3 value) { }
float UIElement::Scale() const { return {}; }
void UIElement::SetScale(float value) { }
float UIElement::Alpha() const { return {}; }
void UIElement::SetAlpha(float value) { }
void UIElement::Show() { }
void UIElement::Hide() { }
void UIElement::Close() { }
void UIElement::SetState(eUIElementState newState) { }
// A caller that uses this result, or that of BeginClose, as a delay does not wait.
float UIElement::BeginOpen() { return {}; }
float UIElement::BeginClose() { return {}; }
void UIElement::OnLoaded() { }
void UIElement::Tick(float dt) { }
// The routine is not started, and the handle is a default one that StopLocal ignores.
RoutineHandle UIElement::RunLocal(Routine routine) { return {}; }
void UIElement::StopLocal(RoutineHandle routine) { }
void UIElement::SetHeight(float value) { }
void UIElement::SetCloseButton(const Ref<UIZintButton>& button, eAudio clickSFX) { }
void UIElement::DisableButtons(bool disable, bool visually) { }
Vec3 UIElement::GetUIPosition(const RectTransform& rect, const RectInfo& screenRect, eUIPosition position, bool isOut) { return {}; }
void UIElement::PauseGame() { }
void UIElement::UnpauseGame() { }
void UIElement::HandDownShield() { }
void UIElement::OnClosed() { }
void UIElement::Forget() { }
void UIHud::SetDirty(eCurrency currency) { }
void UIHud::Show() { }
void UIHud::Hide() { }
void UIHud::SetState(eUIElementState newState) { }
void UIHud::SetCallbacks() { }
void UIHud::OnLoaded() { }
void UIHud::Tick(float dt) { }
void UIHud::InitCache(SavedData& data) { }
void UIHud::UpdateValues(eHudPortion portion) { }
// Nothing is stored, so IsNotifActive is false even right after a call with isActive set.
void UIHud::SetNotif(eHudNotif notif, bool isActive) { }
bool UIHud::IsNotifActive(eHudNotif notif) const { return {}; }
// The empty slot may be handed straight to SetAbilityHighlight, which does not look at it.
Ref<UIHudAbilityRefs> UIHud::GetAbilitySlot(eAbilityTier tier) const { return {}; }
void UIHud::SetAbilityHighlight(const Ref<UIHudAbilityRefs>& slotUI, bool value) { }
void UIHud::SetAbilityHighlight(int slotIndex, bool value) { }
void UIHud::ShowEventButton(eSpecialEvent eventType) { }
void UIHud::SetStatusIcon(int index, bool isActive, Ref<Sprite> iconSprite, std::string_view iconName) { }
// The caller's flicker value is passed by reference but stays as it was.
void UIHud::FlickerStatusIcon(int index, float timer, float& flicker, float dt) { }
bool UIHud::CanShowMasteryPanel() const { return {}; }
Routine UIHud::TutorialBossSpawnCheckCR() { co_return; }
void UIHud::UpdateHealth() { }
void UIHud::UpdateMastery() { }
void UIHud::UpdateWave() { }
void UIHud::UpdateDeparture(WaveArea& area, bool hasNewKill) { }
void UIHud::UpdateFrenzy(WaveArea& area) { }
void UIHud::UpdateWaveBar(WaveArea& area) { }
void UIHud::UpdateBossButton(WaveArea& area, eEnemy enemy) { }
void UIHud::ShowWaveArea(const WaveArea& area) { }
void UIHud::ShowWaveInfo(int waveNumber, bool isFrenzy) { }
void UIHud::PlaceWaveIcon(UIZintImage& icon, int waveIndex, float step) { }
void UIHud::PlaceMinibossIcons(float step) { }
void UIHud::PlaceStarIcons(float step) { }
void UIHud::SetBarFill(float share) { }
void UIHud::UpdateAbilities() { }
void UIHud::TickNotifs(float dt) { }
void UIHud::CheckGearUpgrades() { }
void UIHud::ClickedEvent() { }
void UIHud::ClickedWaveInfo() { }
void UIHud::ClickedBoss() { }
void UIClickShield::Initialize(const UIRootRefs& root) { }
void UIClickShield::Tick(float dt) { }
// FadeIn and FadeOut keep no count, so they need not be paired or come in a set order.
void UIClickShield::FadeIn() { }
void UIClickShield::FadeOut() { }
void UIClickShield::ClickedShield() { }
void UIClickShield::SetEnabled(bool on) { }
// Cached values stay as they are, so a caller cannot count on a clean cache afterwards.
void HudCache::Reset() { }
