// The bot in the street: how it fights, and which buttons of the HUD it presses.
#include "Bot.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameCamera.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UIActionSlotRefs.h"
#include "Presentation/Views/UIGameOverRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Render/Window.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIGameOver.h"
#include "UI/Run/UIHud.h"

using GameCode::Game, GameCode::UI;

constexpr double ReactionTime = 0.25;
constexpr Vec2 MeleePause{0.12f, 0.26f}; // seconds between two taps while an enemy is in sight
constexpr Vec2 WalkPause{0.3f, 0.8f};
constexpr float MissChance = 0.06f;
constexpr float HandTremor = 0.03f;   // in shares of the picture
constexpr double ErrandInterval = 40; // seconds between two visits of the same screen
constexpr double LookAroundAfter = 60;
constexpr double RespectForBoss = 90; // seconds after a defeat in which the bot earns gold before it calls the boss again
constexpr double StalledAfter = 360;  // seconds without a new wave

// What the bot sees

void Bot::Look()
{
    const Vec2 fighter = Game->Player->Position();
    Glimpse glimpse{.Second = now, .FighterX = Game->Camera->WorldToViewport(Vec3(fighter)).x};
    float nearest = std::numeric_limits<float>::infinity();
    for (const Ref<EnemyInst>& enemy : Game->Battle->Enemies) {
        if (!enemy || enemy->IsDead() || enemy->IsOffScreen())
            continue;
        const Vec3 body = enemy->BodyBounds().Center;
        const float distance = std::abs(body.x - fighter.x);
        if (distance >= nearest)
            continue;
        nearest = distance;
        glimpse.HasEnemy = true;
        glimpse.Place = Game->Camera->WorldToViewport(body).XY();
    }
    seen.push_back(glimpse);
    while (seen.size() > 1 && seen[1].Second <= now - ReactionTime)
        seen.pop_front();
}

void Bot::FollowProgress()
{
    const bool isNewRun = std::exchange(wasInEvent, Game->IsInsideEvent()) != Game->IsInsideEvent() || Game->IsSaveHeld;
    if (isNewRun)
        runBegan = now;
    if (isNewRun || Game->Battle->WavesCleared() > bestWave) {
        bestWave = Game->Battle->WavesCleared();
        lastAdvance = now;
    }
    if (Game->Player->IsDead())
        lastDefeat = now;
}

bool Bot::IsStalled() const
{
    return now - lastAdvance > StalledAfter;
}

// What the bot does

void Bot::PlayStreet()
{
    if (!UI->Hud->Refs || !Game->IsPlaying() || Game->Player->IsDead())
        return;
    const UIHudRefs& hud = *UI->Hud->Refs;
    const bool hasEnemy = seen.front().HasEnemy;
    hand.Rest(hasEnemy ? MeleePause : WalkPause);
    if (!RunErrand(hud) && !OpenChest() && !LookAround(hud) && !CallBoss(hud) && !(hasEnemy && UseAbility(hud)))
        Fight();
}

bool Bot::RunErrand(const UIHudRefs& hud)
{
    const auto go = [&](eUIElement screen, const Ref<Button>& button, auto wants) {
        return now - lastVisit[screen] > ErrandInterval && wants() && hand.Press(button);
    };
    return (WantsScrolls() && hand.Press(hud.PlayerBag2Button))
        || go(eUIElement::Shop, hud.ShopButton, [this] { return WantsShop(); })
        || go(eUIElement::PlayerBag1, hud.PlayerBag1Button, WantsGear)
        || go(eUIElement::PlayerMenu, hud.PlayerMenuButton, [this] { return WantsAbilities(); })
        || go(eUIElement::EventWindow, hud.EventButton_1, [this] { return WantsEventWindow(); });
}

bool Bot::OpenChest()
{
    const auto isChest
        = [](int item) { return item == int(eActionItem::ChestAdNormal) || item == int(eActionItem::ChestAdSuper); };
    for (const Ref<UIActionSlotRefs>& slot : UI->ActionSlots)
        if (!slot->Items.empty() && isChest(slot->Items.front()) && hand.Press(slot->Button))
            return true;
    return false;
}

// Presses each button of the HUD once after each start of the game.
bool Bot::LookAround(const UIHudRefs& hud)
{
    if (now < LookAroundAfter || Game->IsTutorial())
        return false;
    for (const Ref<UIZintButton>& button : {hud.ShopButton, hud.PlayerMenuButton, hud.PlayerBag2Button, hud.OptionsButton,
             hud.EventButton_1, hud.EventButton_2, UI->ActionSlots.front()->Button})
        if (hand.PressOnce(button))
            return true;
    return false;
}

bool Bot::CallBoss(const UIHudRefs& hud)
{
    return now - lastDefeat > RespectForBoss && !WantsMastery() && hand.Press(hud.BossButton);
}

// Taps where the nearest enemy was a moment ago, and now and then on the wrong side of the fighter.
bool Bot::Fight()
{
    const Glimpse& glimpse = seen.front();
    const Vec2 tremor{hand.Between({-HandTremor, HandTremor}), hand.Between({-HandTremor, HandTremor})};
    if (!glimpse.HasEnemy)
        return TapStreet(Vec2{0.85f, 0.4f} + tremor);
    const float side = glimpse.Place.x < glimpse.FighterX ? -1 : 1;
    const float reach = std::max(std::abs(glimpse.Place.x - glimpse.FighterX), 0.05f);
    return TapStreet(Vec2{glimpse.FighterX + reach * (hand.Happens(MissChance) ? -side : side), glimpse.Place.y} + tremor);
}

// Taps at that place or, if a screen would take the tap, at another height.
bool Bot::TapStreet(Vec2 place)
{
    const Vec2 size{float(Window::Width()), float(Window::Height())};
    for (const float height : {place.y, 0.45f, 0.6f})
        if (const Vec2 pixel{std::clamp(place.x, 0.02f, 0.98f) * size.x, height * size.y}; !UI->IsInputBlocked(pixel))
            return hand.Tap(pixel);
    return false;
}

// Revives the fighter for an ad or a scroll, but not for gems.
bool Bot::UseGameOver(const UIGameOver& screen)
{
    const Ref<SavedScroll> scroll = screen.Content()->PlayerReviveScroll;
    const bool paysWithScroll = screen.Content()->reviveType == ReviveType::ReviveScroll && scroll && scroll->Count > 0;
    return screen.HasClickedRevive || hand.Press(screen.Refs()->AdButton)
        || (paysWithScroll && hand.Press(screen.Refs()->ReviveButton));
}
