#include "UI/Offers/UICardRewards.h"
#include "Data/CurvesAsset.h"
#include "Data/Defs/PetDef.h"
#include "Data/Defs/RarityDef.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Presentation/Animation/ZintAnimScript.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Displacement.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/MoveJuice.h"
#include "Presentation/Juice/ScaleJuice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UICardRefs.h"
#include "Presentation/Views/UICardRewardRefs.h"
#include "Presentation/Views/UIRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/Shown.h"
#include "UI/Shop/UIShop.h"

using GameCode::Game, GameCode::TOKEN, GameCode::UI, GameCode::Wait, GameCode::WaitReal;

constexpr float Patience = 1; // seconds to wait for the player's tap
constexpr float PackDrop = 128;
constexpr float DealTime = 0.35f;
constexpr float FlipInterval = 1.25f;
constexpr float RefundAfter = 1.5f;
constexpr Color RareShine{119 / 255.f, 26 / 255.f, 1, 1}, EpicShine{1, 164 / 255.f, 0, 1};

int UICardRewards::CardCount() const
{
    return Content() ? Content()->Cards.Count() : 0;
}

void UICardRewards::SetCallbacks()
{
    Refs()->ContinueButton->SetCallback([this] { ClickedContinue(); });
    Refs()->CardSplashButton->SetCallback([this] { ClickedSplash(); });
}

static void TurnFaceDown(UICardRefs& view)
{
    GameCode::JuiceClearRecord(view.T);
    view.T->SetLocalScale({1, 1, 1});
    SetShown(view.CardBack, true);
    SetShown(view.CardFlash, false);
    SetShown(view.CardShine, false);
    SetShown(view.CardIcon, false); // it may be wider than the card
    for (const Ref<UIZintText>& label : {view.CardName, view.CardType, view.CardContext})
        label->SetText("");
    const bool isMeasured = !view.ArrowLocations.empty();
    for (const Ref<UIZintImage>& arrow : view.CardArrows) {
        if (!isMeasured)
            view.ArrowLocations.push_back({arrow->GetRect().AnchoredPosition(), 0});
        SetShown(arrow, false);
    }
    view.CardBG->TakesPointer = true;
    view.CardButton->Interactable = false;
}

void UICardRewards::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    UICardRewardRefs& views = *Refs();
    HasTappedSplash = Content() && Content()->HasTappedSplash;
    IsDone = CanTapFlip = false;
    SetShown(views.TapText, false);
    views.TapText->SetText(TOKEN("rewards_tap_to_continue"));
    views.TitleText->SetText(TOKEN(HasTappedSplash ? "featured_sidekick_title" : "cardscreen_title"));
    views.CardSplash->SetLocalPosition({});
    SetShown(views.CardSplash, !HasTappedSplash);

    GameCode::AllocateUIRefs(views.CardList, views.CardRefs, CardCount());
    GameCode::ShowUIRefs(views.CardList, CardCount());
    for (int i = 0; i < views.CardList.Count(); ++i) {
        TurnFaceDown(*views.CardList[i]);
        views.CardList[i]->CardButton->SetCallback([this, i] { ClickedCard(i); });
    }
    views.CardLayout->PerformLayout();
    SetShown(views.CardLayout, HasTappedSplash);
}

void UICardRewards::SetState(eUIElementState newState)
{
    UIElement::SetState(newState);
    if (newState == eUIElementState::Opened)
        routines.push_back(RunLocal(EnterCR()));
    if (newState != eUIElementState::Closed)
        return;
    for (const RoutineHandle routine : std::exchange(routines, {}))
        StopLocal(routine);
    if (const Ref<UIShop> shop = UIShop::IfOpen())
        shop->UpdatePets();
}

void UICardRewards::Tick(float dt)
{
    UIElement::Tick(dt);
    IsDone |= AreAllFlipped();
}

bool UICardRewards::AreAllFlipped() const
{
    return !Content() || std::ranges::all_of(Content()->Cards, [](const Ref<UICardReward>& card) { return card->IsFlipped; });
}

void UICardRewards::ClickedContinue()
{
    if (!IsOpened() || !IsDone)
        return;
    Close();
    Game->Audio->Play(eAudio::UICollect2);
}

// Dealing

static Routine WaitAWhileCR(std::function<bool()> isOver)
{
    for (float left = Patience; left > 0 && !isOver(); left -= Game->FrameDtUnscaled)
        co_await NextFrame();
}

Routine UICardRewards::EnterCR()
{
    co_await DealCR();
    CanTapFlip = true;
    for (const Ref<UICardRefs>& view : Refs()->CardList)
        view->CardButton->Interactable = true;
    co_await WaitAWhileCR([this] { return AreAllFlipped(); });
    for (int i = 0; i < CardCount(); ++i)
        if (Flip(i))
            co_await WaitReal(FlipInterval);
    const Ref<UIZintText> hint = Refs()->TapText;
    Game->Audio->Play(eAudio::UIRewardAppear);
    SetShown(hint, true);
    hint->SetAlpha(0.5f);
    GameCode::JuiceFadeItRetro(hint, 0.5f, 1, 0.5f, eTime::Real);
}

// Deals the cards out of the pack, where they lie on top of each other.
Routine UICardRewards::DealCR()
{
    const Ref<UICardRewardRefs> views = Refs();
    List<Vec2> places;
    for (const Ref<UICardRefs>& view : views->CardList) {
        places.push_back(view->T->LocalPosition2());
        view->T->SetLocalPosition(Vec2{});
    }
    SetShown(views->CardLayout, true);
    views->CardSplashAnim->PlayClip();
    co_await WaitAWhileCR([this] { return HasTappedSplash; });

    Game->Audio->Play(eAudio::UICardReveal);
    const Ref<BaseJuice> drop = GameCode::JuiceMoveItLocal(&views->CardSplash->GetTransform(), GameCode::ToOffsetY(-PackDrop),
        0.3f, eTime::Real, Game->Curves->transOut, eCallback::HideTarget);
    co_await Wait(drop, 0.75f);
    for (int i = 0; i < CardCount(); ++i)
        GameCode::JuiceMoveItLocal(
            views->CardList[i]->T, GameCode::ToPosition(places[i]), DealTime, eTime::Real, Game->Curves->fastToSlow);
    co_await WaitReal(DealTime);
}

// Turning a card over

void UICardRewards::ClickedCard(int index)
{
    if (CanTapFlip)
        Flip(index);
}

bool UICardRewards::Flip(int index)
{
    const Ref<UICardRefs> view = Refs()->CardList[index];
    if (!std::exchange(view->CardButton->Interactable, false))
        return false;
    routines.push_back(RunLocal(FlipCardCR(view, Content()->Cards[index])));
    return true;
}

static void ShowPicture(const UICardRefs& view, Ref<Sprite> picture, const std::string& name, std::string_view typeToken)
{
    SetShown(view.CardIcon, true);
    view.CardIcon->SetSprite(picture);
    view.CardIcon->SetNativeSize();
    view.CardName->SetText(name);
    view.CardType->Show(TOKEN(typeToken));
}

static void TurnFaceUp(const UICardRefs& view, PetDef& pet)
{
    const RarityDef& rarity = *RarityDef::Get(pet.Rarity);
    const bool shines = pet.Rarity != eRarity::Common;
    GameCode::JuiceClearRecord(view.T);
    view.T->SetLocalScale({1, 1, 1});
    GameCode::JuicePopIt(view.T, 0.2f, 0.15f, eTime::Real);
    SetShown(view.CardBack, false);
    ShowPicture(view, UI->GetSprite(fmt::format("Card_Pet_{}", int(pet.Type))), pet.GetAliasName(), "cardscreen_petcard");

    view.CardAnim->SetEnabled(shines);
    if (shines) {
        view.CardAnim->ClipName = pet.Rarity == eRarity::Rare ? "CardShine_2" : "CardShine_3";
        view.CardAnim->PlayClip();
    } else {
        view.CardBG->SetSprite(UI->GetSprite(rarity.CardIcon));
    }
    using enum eLanguage;
    if (!List<eLanguage>{Russian, Chinese, Korean, Japanese}.Has(Game->SaveData->Language))
        UI->SetFontMaterial(view.CardContext, rarity.MaterialName);
    SetShown(view.CardShine, shines);
    view.CardShine->SetColor(pet.Rarity == eRarity::Rare ? RareShine : EpicShine);
    GameCode::JuiceFadeItRetro(view.CardShine, 0.5f, 1, 0.5f, eTime::Real);
}

static Routine RefundCR(Ref<UICardRefs> view, int gems)
{
    view->CardContext->SetText(TOKEN("g_maxed"));
    co_await WaitReal(RefundAfter);
    GameCode::JuiceFlashIt(view->CardFlash, 0.05f, 0.1f);
    co_await WaitReal(0.05f);
    ShowPicture(*view, UI->GetSprite("GemBundle_Icon_1"), TOKEN("currency_2"), "cardscreen_refund");
    view->CardIcon->GetRect().SetSize(view->CardIcon->GetRect().Size() * 2);
    view->CardContext->SetText("+" + GameCode::TEXT_K(gems));
    Game->Audio->Play(eAudio::UIGemCollect);
}

static Routine LevelUpCR(Ref<UICardRefs> view)
{
    view->CardContext->SetText(TOKEN("level_x", " +1"));
    co_await WaitReal(0.25f);
    for (int i = 0; i < view->CardArrows.Count(); ++i) {
        SetShown(view->CardArrows[i], true);
        GameCode::JuiceSpawnUp(view->CardArrows[i], view->ArrowLocations[i].XY());
    }
}

Routine UICardRewards::FlipCardCR(Ref<UICardRefs> view, Ref<UICardReward> card)
{
    const Ref<PetDef> pet = PetDef::Get(card->Pet);
    const Ref<BaseJuice> squeeze
        = GameCode::JuiceScaleIt(view->T, {1, 1, 1}, {0.1f, 1, 1}, 0.25f, eTime::Real, Game->Curves->bulgeIn);
    Game->Audio->Play(RarityDef::Get(pet->Rarity)->CardFlipSound);
    co_await Wait(squeeze, 0.7f);
    co_await GameCode::JuiceFlashItCR(view->CardFlash, 0.05f, 0.1f);
    TurnFaceUp(*view, *pet);
    if (card->IsNew)
        view->CardContext->SetText(TOKEN("g_new") + "!");
    else if (card->Gems > 0)
        co_await RefundCR(view, card->Gems);
    else
        co_await LevelUpCR(view);
    card->IsFlipped = true;
    view->CardBG->TakesPointer = false;
}
