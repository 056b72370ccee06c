#include "Presentation/Screens/GameUI.h"
#include "Dev/UIDebug.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "UI/Dialogs/UIConfirm.h"
#include "UI/Dialogs/UIDialog.h"
#include "UI/Dialogs/UIQuestion.h"
#include "UI/Dialogs/UIRateUs.h"
#include "UI/Events/UIEventBundle.h"
#include "UI/Events/UIEventSummary.h"
#include "UI/Events/UIEventWelcome.h"
#include "UI/Events/UIEventWindow.h"
#include "UI/Offers/UIAdOffer.h"
#include "UI/Offers/UIBundle.h"
#include "UI/Offers/UICardRewards.h"
#include "UI/Offers/UIFakeAd.h"
#include "UI/Offers/UIFeaturedSidekick.h"
#include "UI/Offers/UIGamePromo.h"
#include "UI/Offers/UIGemOffer.h"
#include "UI/Offers/UIRewards.h"
#include "UI/Offers/UISidekickPromo.h"
#include "UI/Offers/UISpecialOffer.h"
#include "UI/Offers/UIZintAd.h"
#include "UI/Player/UILanguageMenu.h"
#include "UI/Player/UIOptions.h"
#include "UI/Player/UIPlayerBag1.h"
#include "UI/Player/UIPlayerBag2.h"
#include "UI/Player/UIPlayerMenu.h"
#include "UI/Run/UIAbilityUnlock.h"
#include "UI/Run/UIGameOver.h"
#include "UI/Run/UIHud.h"
#include "UI/Run/UIIntro.h"
#include "UI/Run/UILevelComplete.h"
#include "UI/Run/UILoading.h"
#include "UI/Run/UIMap.h"
#include "UI/Run/UIMasteryScreen.h"
#include "UI/Run/UISpecialUnlock.h"
#include "UI/Run/UIWelcomeBack.h"
#include "UI/Shop/UIMasteryPopup.h"
#include "UI/Shop/UIShop.h"

namespace {

// Seconds that a screen's effects take: x to open, y to close.
struct Transition {
    Vec2 Slide;
    Vec2 Fade;
    Vec2 Scale;
};

constexpr Transition Page{{}, {0.2f, 0.2f}, {}};
constexpr Transition Popup{{}, {0.1f, 0}, {0.05f, 0.15f}};
constexpr Transition Panel{{0.25f, 0.25f}, {}, {}};
constexpr Transition Speech{{0.1875f, 0.25f}, {0.125f, 0}, {0, 0.15f}};
constexpr Transition OnlyFadesOut{{}, {0, 0.2f}, {}};
constexpr Transition AtOnce{};

enum class Sounds { None, Menu, OnlyOpen };

struct Row {
    eUIElement Type;
    Ref<UIElement> (*Make)();
    const char* Prefab;
    eUIFlags Flags;
    const Transition& Moves;
    Sounds Sound = Sounds::None;
    eUIPosition Out = eUIPosition::MidCenter;
    eUIPosition In = eUIPosition::MidCenter;
};

template <class Screen> Ref<UIElement> A()
{
    return New<Screen>();
}

using enum eUIFlags;
using eUIPosition::BottomCenter, eUIPosition::MidLeft, eUIPosition::MidRight, eUIPosition::TopCenter;

constexpr eUIFlags Modal = ClickShield | PauseGame;
constexpr eUIFlags Box = Modal | IgnoreEscapeShield | MustBeSeen; // a tap beside it does nothing
constexpr eUIFlags Menu = Modal | Preload | SaveOnExit;
constexpr eUIFlags Offer = Modal | SaveOnExit;

const Row Rows[] = {
    {eUIElement::Hud, A<UIHud>, "ScreenHud", IgnoreEscapeButton | Preload | Balances, Page},
    {eUIElement::GameOver, A<UIGameOver>, "ScreenGameOver", DestroyOnClose | MustBeSeen, Page},
    {eUIElement::Options, A<UIOptions>, "PopupOptions", Menu, Panel, Sounds::Menu, MidRight},
    {eUIElement::Confirm, A<UIConfirm>, "PopupConfirm", Box | Preload, Popup},
    {eUIElement::Question, A<UIQuestion>, "PopupQuestion", Box | Preload, Popup},
    {eUIElement::Loading, A<UILoading>, "ScreenLoading", IgnoreEscapeButton | DestroyOnClose, Page},
    {eUIElement::LevelComplete, A<UILevelComplete>, "ScreenLevelComplete", DestroyOnClose, Page},
    {eUIElement::PlayerMenu, A<UIPlayerMenu>, "PopupPlayerMenu", Menu | Balances | Costly, Panel, Sounds::Menu, MidLeft, MidLeft},
    {eUIElement::DebugMenu, A<UIDebug>, "PopupDebug", SaveOnExit | PauseGame, Panel, Sounds::None, MidRight, MidRight},
    {eUIElement::PlayerBag1, A<UIPlayerBag1>, "PopupPlayerBag1", Menu | Balances | Costly, Panel, Sounds::Menu, MidLeft, MidLeft},
    {eUIElement::PlayerBag2, A<UIPlayerBag2>, "PopupPlayerBag2", Menu | Balances | Costly, Panel, Sounds::Menu, MidLeft, MidLeft},
    {eUIElement::WelcomeBack, A<UIWelcomeBack>, "PopupWelcomeBack", Modal | DestroyOnClose | MustBeSeen, Page},
    {eUIElement::MasteryScreen, A<UIMasteryScreen>, "ScreenMastery", DestroyOnClose, Page},
    {eUIElement::MasteryPopup, A<UIMasteryPopup>, "PopupMastery", Modal | MustBeSeen | Costly, Popup, Sounds::Menu},
    {eUIElement::Rewards, A<UIRewards>, "ScreenRewards", Menu, Page},
    {eUIElement::Shop, A<UIShop>, "PopupShop", Menu | Balances | Costly, Panel, Sounds::Menu, MidRight},
    {eUIElement::Dialog, A<UIDialog>, "PopupDialog", Modal | Preload, Speech, Sounds::None, BottomCenter, BottomCenter},
    {eUIElement::IntroScreen, A<UIIntro>, "ScreenIntro", IgnoreEscapeButton, OnlyFadesOut},
    {eUIElement::AdOffer, A<UIAdOffer>, "PopupAdOffer", Box | Preload | SaveOnExit, Popup, Sounds::Menu},
    {eUIElement::GemOffer, A<UIGemOffer>, "PopupGemOffer", Box, Popup, Sounds::OnlyOpen},
    {eUIElement::SpecialOffer, A<UISpecialOffer>, "PopupSpecialOffer", Offer | MustBeSeen, Popup, Sounds::Menu},
    {eUIElement::AbilityUnlock, A<UIAbilityUnlock>, "ScreenAbilityUnlock", Modal, Page},
    {eUIElement::LanguageMenu, A<UILanguageMenu>, "PopupLanguageMenu", Offer | DestroyOnClose | MustBeSeen, Popup},
    {eUIElement::RateUs, A<UIRateUs>, "PopupRateUs", Box | DestroyOnClose | SaveOnExit, Popup},
    {eUIElement::Map, A<UIMap>, "ScreenMap", eUIFlags::None, Popup},
    {eUIElement::SpecialUnlock, A<UISpecialUnlock>, "ScreenSpecialUnlock", Modal, Page},
    {eUIElement::FakeAd, A<UIFakeAd>, "ScreenFakeAd", Modal, AtOnce},
    {eUIElement::CardRewards, A<UICardRewards>, "ScreenCardRewards", Offer, Page},
    {eUIElement::SidekickPromo, A<UISidekickPromo>, "PopupSidekickPromo", Box | IgnoreEscapeButton | DestroyOnClose, Popup},
    {eUIElement::EventWindow, A<UIEventWindow>, "PopupEventWindow", Offer | Balances | Costly, Panel, Sounds::Menu, TopCenter},
    {eUIElement::EventWelcome, A<UIEventWelcome>, "PopupEventWelcome", Box | DestroyOnClose, Popup},
    {eUIElement::EventSummary, A<UIEventSummary>, "PopupEventSummary", Box | DestroyOnClose, Popup},
    {eUIElement::EventBundle, A<UIEventBundle>, "PopupEventBundle", Offer | MustBeSeen, Panel, Sounds::Menu, BottomCenter,
        BottomCenter},
    {eUIElement::Bundle, A<UIBundle>, "PopupBundle", Offer | Balances | MustBeSeen | Costly, Panel, Sounds::Menu, BottomCenter,
        BottomCenter},
    {eUIElement::ZintAd, A<UIZintAd>, "PopupZintAd", Modal | DestroyOnClose | MustBeSeen, Popup, Sounds::Menu},
    {eUIElement::FeaturedSidekick, A<UIFeaturedSidekick>, "PopupFeaturedSidekick",
        Offer | IgnoreEscapeShield | Balances | MustBeSeen | Costly, Panel, Sounds::Menu, BottomCenter},
    {eUIElement::GamePromo, A<UIGamePromo>, "PopupGamePromo", Modal | DestroyOnClose | MustBeSeen, Page},
};

Ref<UIElement> MakeElement(const Row& row)
{
    const Ref<UIElementDef> def = New<UIElementDef>();
    def->Type = row.Type;
    def->Flags = row.Flags;
    def->PrefabName = row.Prefab;
    def->OpenSFX = row.Sound == Sounds::None ? eAudio::None : eAudio::UIMenuOpen;
    def->CloseSFX = row.Sound == Sounds::Menu ? eAudio::UIMenuClose : eAudio::None;
    def->TPosOut = row.Out;
    def->TPosIn = row.In;
    def->TSlideDuration = row.Moves.Slide;
    def->TFadeDuration = row.Moves.Fade;
    def->TScaleDuration = row.Moves.Scale;
    const Ref<UIElement> element = row.Make();
    element->Data = def;
    return element;
}

}

void GameUI::InitUIElementsData()
{
    AllElements.assign(size_t(eUIElement::Count), nullptr);
    for (const Row& row : Rows)
        AllElements[size_t(row.Type)] = MakeElement(row);
    for (int i = 0; i < AllElements.Count(); ++i)
        if (!AllElements[size_t(i)])
            GameCode::fatal("UIElement not set: " + std::string(EnumName(eUIElement(i))));
}

Ref<UIElement> GameUI::LoadElement(eUIElement elementType)
{
    const Ref<UIElement> element = AllElements[size_t(elementType)];
    if (!element->IsClosed())
        return element;
    element->RequestId = -1;
    const std::string& prefab = element->TemplateName();
    if (element->IsLoaded() && element->LoadedName() != prefab)
        element->Forget(); // the template has changed: each event has a window of its own
    if (element->IsLoaded())
        return element;
    if (const Ref<SceneObject> object = GameCode::SpawnPrefab(AB::ui, prefab, {}, RootT))
        element->Load(object);
    else
        GameCode::fatal("There is no template for the screen: " + prefab);
    return element;
}
