/*
 * Fills the scroll rows of the bag, sells scrolls for gems and lets the player read them. The rows
 * are pooled and matched to saved scrolls by instance id, and the Use buttons are polled each tick
 * because they follow running timers. Reading takes effect at once, while a coroutine plays the
 * animation on its own and a counter tells whether a scroll is still opening.
 */
#include "UI/Player/UIPlayerBag2.h"
#include "Data/Colors.h"
#include "Data/CurvesAsset.h"
#include "Data/DamageParams.h"
#include "Data/Defs/ScrollDef.h"
#include "Data/GameParams.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Game/Scenes/GameTips.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Animation/ZintAnimClip.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Controls/UIZintScrollviewPooled.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIPlayerBag2Refs.h"
#include "Presentation/Views/UIScrollRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/ListRow.h"
#include "UI/Parts/PriceButton.h"
#include "UI/Parts/Shown.h"
#include "Util/ZintTransformExtensions.h"

constexpr float SpendVolume = 1.5f;
constexpr float RolledHeight = 8;
// Together the paper is on screen for 0.25 + 0.45 + 0.1 = 0.8 seconds of real time.
constexpr float UnrollTime = 0.25f, ReadingTime = 0.45f, RollUpTime = 0.1f;
constexpr float ReadingScale = 2;
constexpr float SmokeFps = 18;

void UIPlayerBag2::ListScrolls()
{
    const GameInst& game = *GameCode::Game;
    Scrolls = game.SaveData->Scrolls;
    // While the tip is active, TUT_SCROLL moves to the top and the rest keep the save's order.
    // SortOrder counts only without the tip.
    if (game.Tips->IsActive(eTip::Scrolls))
        std::ranges::stable_partition(
            Scrolls, [](const Ref<SavedScroll>& scroll) { return scroll->Type == GameParams::TUT_SCROLL; });
    else
        std::ranges::stable_sort(Scrolls, {}, [](const Ref<SavedScroll>& scroll) { return scroll->Data()->SortOrder; });
}

void UIPlayerBag2::ShowScrolls()
{
    const UIPlayerBag2Refs& views = *Refs();
    if (!views.ScrollsSV->IsInitialized())
        views.ScrollsSV->Initialize(views.ScrollsLayout, views.ScrollRefs, 1);
    views.ScrollsSV->Set(Scrolls.Count(),
        [this](ISVItem& view, int index) { SetScrollUI(&dynamic_cast<UIScrollRefs&>(view), Scrolls[size_t(index)]); });
    views.ScrollsSV->PopulateItems();
}

Ref<UIScrollRefs> UIPlayerBag2::GetScrollUI(const Ref<SavedScroll>& scroll) const
{
    return Refs()->ScrollsSV->GetItem<UIScrollRefs>(scroll->InstanceId());
}

void UIPlayerBag2::ResetScrollsSV()
{
    Refs()->ScrollsSV->ResetPosition();
}

// A row

static PriceButton PriceOf(const UIScrollRefs& view, const SavedScroll& scroll)
{
    return {view.BuyPrice, eCurrency::Gems, uint64_t(scroll.Data()->BuyPrice)};
}

static void SetUseButton(const UIScrollRefs& view, const Ref<SavedScroll>& scroll)
{
    const bool isUsable = GameCode::Game->CanUseScroll(scroll);
    view.UseButton->Interactable = isUsable;
    view.UseText->SetColor(isUsable ? Colors::White : Colors::Black);
    // A running timer shows its progress. Without one the fill is all or nothing: 0 for a usable
    // scroll, and a full 1 for one that can't be used.
    view.UseFill->FillAmount = scroll->Timer->IsTicking() ? scroll->Timer->ProgressFill() : isUsable ? 0.f : 1.f;
}

static void SetScrollButtons(const UIScrollRefs& view, const Ref<SavedScroll>& scroll)
{
    view.ScrollCount->SetText("x" + GameCode::TEXT(scroll->Count));
    SetUseButton(view, scroll);
    PriceOf(view, *scroll).Show();
}

void UIPlayerBag2::SetScrollUI(const Ref<UIScrollRefs>& view, const Ref<SavedScroll>& scroll)
{
    ScrollDef& data = *scroll->Data();
    view->DataInstanceId = scroll->InstanceId();
    view->ScrollName->SetText(data.GetName());
    view->ScrollDesc->SetText(data.GetDesc());
    view->ScrollIcon->SetSprite(data.GetIcon());
    ListRow::SetLook(view->ScrollBG, eRowLook::Plain);
    view->UseText->SetText(GameCode::TOKEN("g_use"));
    view->UseButton->SetCallback([this, view] { ClickedScrollUse(view); });
    view->BuyButton->SetCallback([this, view] { ClickedScrollBuy(view); });
    SetScrollButtons(*view, scroll);
    // Clicks only hide this badge. CountIsNew itself stays set until SetState sees the bag
    // closing.
    SetShown(view->ScrollNotif_EX, scroll->CountIsNew);
}

void UIPlayerBag2::UpdateScrollPrices()
{
    for (const Ref<SavedScroll>& scroll : Scrolls)
        if (const Ref<UIScrollRefs> view = GetScrollUI(scroll))
            PriceOf(*view, *scroll).Show();
}

// Touches only the Use button of rows in sight, since count and price are redrawn where they
// change.
void UIPlayerBag2::TickScrolls()
{
    for (const Ref<SavedScroll>& scroll : Scrolls)
        if (const Ref<UIScrollRefs> view = GetScrollUI(scroll))
            SetUseButton(*view, scroll);
}

// Buying and reading

void UIPlayerBag2::ClickedScrollBuy(const Ref<UIScrollRefs>& view)
{
    const Ref<SavedScroll> scroll = FindInstance<SavedScroll>(view->DataInstanceId);
    // PayOrOffer stands last so that a missing scroll is never charged. If it fails, the count
    // below stays as it was.
    if (!scroll || !PriceOf(*view, *scroll).PayOrOffer([this] { UpdateScrollPrices(); }))
        return;
    ++scroll->Count;
    SetShown(view->ScrollNotif_EX, false);
    SetScrollButtons(*view, scroll);
    GameCode::Game->Metrics->SubmitScrollPurchase(scroll->Type);
    GameCode::Game->Audio->Play(eAudio::UiGemSpend, SpendVolume);
}

void UIPlayerBag2::ClickedScrollUse(const Ref<UIScrollRefs>& view)
{
    const Ref<SavedScroll> scroll = FindInstance<SavedScroll>(view->DataInstanceId);
    if (!scroll || !GameCode::Game->CanUseScroll(scroll))
        return;
    // The coroutine raises openingScrolls and this callback lowers it, whatever flag it gets. It
    // is a count and not a bool, since a second scroll can be opened while the first still
    // unrolls.
    GameCode::Game->RunScene(ScrollOpenCR(view, scroll), [this](bool) { --openingScrolls; });
    GameCode::Game->UseScroll(scroll);
    SetShown(view->ScrollNotif_EX, false);
    GameCode::JuicePopIt(view->ScrollCount, 0.1f, 0.1f, eTime::Real);
    // Must follow UseScroll, to show the count and timer it leaves behind.
    SetScrollButtons(*view, scroll);
}

// Hangs the copy on the UI root and not on the row, so that it outlives the row's reuse and the
// closing of the bag. The native size is set before Height() is read: an icon 40 high gets an
// offset of 30. The scale comes afterwards and doesn't enter that offset.
static Ref<UIZintImage> CopyToMiddle(const UIZintImage& icon, float scale)
{
    const Ref<UIZintImage> copy = Scene::Copy(icon, GameCode::UI->RootT.Get());
    RectTransform& rect = copy->transform();
    rect.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    copy->SetNativeSize();
    rect.SetAnchoredPosition({0, 0.75f * copy->Height()});
    SetScale(rect, scale);
    return copy;
}

// The scroll unrolls in the middle of the screen, over a puff of smoke in its colour. This goes on if the bag is closed
// meanwhile.
Routine UIPlayerBag2::ScrollOpenCR(Ref<UIScrollRefs> view, Ref<SavedScroll> scroll)
{
    // The row and the scroll are passed by value, so the coroutine keeps its own references across
    // the waits.
    GameInst& game = *GameCode::Game;
    ++openingScrolls;
    game.Audio->Play(eAudio::UIScrollActivate);
    const Ref<UIZintImage> smoke = CopyToMiddle(*view->ScrollIcon, 2);
    // Started without co_await, so the smoke plays beside the paper and destroys its own copy when
    // it ends.
    GameCode::Run(game.UI->PlayAnimationCR(smoke, game.EffectStorage->GetClipByTag(eAnimTag::Smoke_1),
        {.Fps = SmokeFps, .Tint = scroll->Data()->OpenFXColor, .OnFinished = [smoke] { GameCode::DestroyIt(&smoke->Owner()); }}));
    game.Camera->Shake(eCameraShake::Standard, eTime::Real);

    const Ref<UIZintImage> paper = CopyToMiddle(*view->ScrollIcon, ReadingScale);
    // Taken before the first unroll step changes it, as both lerps need the full height.
    const float height = paper->Height();
    const auto unroll = [paper](float value) { paper->SetHeight(value); };
    paper->Mode = ImageMode::Sliced;
    GameCode::JuicePopIt(paper, 0.1f, 0.1f, eTime::Real);
    co_await GameCode::LerpIt(unroll, RolledHeight, height, UnrollTime, eTime::Real, game.Curves->dashPunchCurve);
    co_await GameCode::WaitReal(ReadingTime);
    game.UI->SpawnUIAnimation1(paper, eAnimTag::HitSpark_1, Colors::White, 1);
    co_await GameCode::LerpIt(unroll, height, 0, RollUpTime, eTime::Real);
    GameCode::DestroyIt(&paper->Owner());
}
