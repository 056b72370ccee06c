#include "UI/Run/UIWelcomeBack.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/GameMisc.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/Economy/ChestInst.h"
#include "Game/Economy/OfflineSimResult.h"
#include "Game/GameInst.h"
#include "Online/Server/GameServer.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/eUIElement.h"
#include "Presentation/Views/UIWelcomeBackRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"

constexpr int TapsToSecret = 8;

void UIWelcomeBack::ShowRow(size_t row, bool isShown, const std::string& text)
{
    Refs()->StatIcons[row]->Owner().SetActive(isShown);
    if (isShown)
        Refs()->StatLabels[row]->SetText(text);
}

void UIWelcomeBack::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    const UIWelcomeBackRefs& views = *Refs();
    if (const Ref<OfflineSimResult> result = Content()) {
        views.WindowTitle->SetText(GameCode::TOKEN("wb_title"));
        std::string gold;
        if (result->GoldEarned > 0)
            gold = GameCode::TOKEN("wb_stat_1", GameCode::TEXT_K(result->GoldEarned));
        if (result->IsGoldMaxed)
            gold = gold.empty() ? GameCode::TOKEN("wb_purse_full") : gold + " (" + GameCode::TOKEN("g_full") + ")";
        ShowRow(0, !gold.empty(), gold);
        ShowRow(1, result->KillCount > 0, GameCode::TOKEN("wb_stat_2", GameCode::TEXT_K(result->KillCount)));
        ShowRow(2, result->WaveAdvance > 0, GameCode::TOKEN("wb_stat_3", result->WaveAdvance));
        views.Layout->PerformLayout();
    }
    views.WatchAdButton->Owner().SetActive(false);
    views.WatchAdText->Owner().SetActive(false);
    views.OkayText->SetText(GameCode::TOKEN("g_okay"));
    views.SecretIcon->Owner().SetActive(true);
    views.SecretIcon->SetAlpha(0);
    SecretCounter = 0;
}

void UIWelcomeBack::SetCallbacks()
{
    const UIWelcomeBackRefs& views = *Refs();
    views.OkayButton->SetCallback([this] { Close(); });
    views.CloseButton->SetCallback([this] { Close(); });
    views.SecretButton->SetCallback([this] { ClickedSecret(); });
}

// Keeps the fighter unhurt behind this screen.
void UIWelcomeBack::Tick(float dt)
{
    UIElement::Tick(dt);
    if (State == eUIElementState::Opening || IsOpened())
        GameCode::Game->Player->InvincibleTimer = 1;
}

void UIWelcomeBack::SetState(eUIElementState newState)
{
    UIElement::SetState(newState);
    if (newState == eUIElementState::Closed)
        GameCode::Game->Player->InvincibleTimer = 0;
}

// Returns whether no scene runs, and no screen lies over the HUD, unless it is closing.
static bool IsStreetFree()
{
    const Ref<UIElement> top = GameCode::UI->GetActiveElement();
    return !GameCode::Game->IsCutscene() && top && (top == GameCode::UI->Hud || top->State == eUIElementState::Closing);
}

// Pays the gold at once. Shows it, and then may offer an ad, as soon as no scene and no other screen is in the way.
void UIWelcomeBack::Close()
{
    if (!IsOpened())
        return;
    UIElement::Close();
    const Ref<OfflineSimResult> result = Content();
    if (!result || result->GoldEarned == 0)
        return GameCode::RunWhen(IsStreetFree, OfferAd);
    GameCode::Game->PayOfflineGold(); // unless a save has done it already
    GameCode::RunWhen(IsStreetFree, [gold = result->GoldEarned] {
        const Ref<ChestInst> chest = New<ChestInst>();
        chest->Add(eReward::Gold, gold);
        GameCode::UI->ShowRewards(chest, GameCode::TOKEN("wb_title"));
        GameCode::RunWhen(IsStreetFree, OfferAd);
    });
}

void UIWelcomeBack::OfferAd()
{
    const Ref<GameServer> server = GameCode::Server;
    const int limit = server && server->Settings ? server->Settings->InternalAdsSettings->welcomeBackAdsLimit : 0;
    if (GameCode::Game->SaveData->dailyWelcomeBackAdsWatched < limit)
        GameCode::Game->OfferAd(eAdLocations::AfterWelcomeBack);
}

void UIWelcomeBack::ClickedSecret()
{
    if (SecretCounter >= TapsToSecret) { // the player gives up the gold for this secret
        if (const Ref<OfflineSimResult> result = Content())
            result->IsGoldPaid = true;
        UIElement::Close();
        return;
    }
    if (++SecretCounter < TapsToSecret)
        return;
    GameCode::JuiceFadeItIn(Refs()->SecretIcon, 0.1f, eTime::Real);
    GameCode::JuicePopIt(Refs()->SecretIcon, 0.1f, 0.1f, eTime::Real);
}
