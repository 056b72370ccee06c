#pragma once
#include "Data/Enums.h"
#include "Data/eAbility.h"
#include "Hand.h"
#include "Presentation/Screens/eUIElement.h"

#include <deque>

class UIElement;
class UIEventWindow;
class UIGameOver;
class UIHudRefs;
class UIPlayerBag1;
class UIPlayerBag2;
class UIPlayerMenu;
class UIShop;
struct AbilityDef;

// Plays as a person would who never pays. It reads what the game shows, and changes nothing but through its hand.
// It follows no plan: each move is chosen anew from what is open, so it plays on from wherever it is put.
// Each theme has a source file of its own. A "Wants" takes it to a screen; a "Use" makes one move there, or is false when
// nothing is left to do.
class Bot {
public:
    void Tick(double second); // once a frame, before the game's own

    const std::map<std::string, int>& ScreensGivenUp() const { return givenUp; } // it could not get done there, so often

private:
    // ---- Screens (Bot.cpp)

    void Act();
    void Visit(UIElement& screen);
    bool UseScreen(UIElement& screen);
    bool GoOn(const UIElement& screen);
    bool Buy(const Ref<Button>& button);
    bool HasBoughtEnough() const; // for one visit, however rich it is

    Hand hand;
    double now = 0;
    Ref<UIElement> openScreen; // at the last look
    int movesOnScreen = 0;
    int purchases = 0;
    EnumArray<eUIElement, double> lastVisit;
    std::map<std::string, int> givenUp;

    // ---- The street (Bot.Street.cpp)

    // Where the nearest enemy stood, as a person keeps it in mind.
    struct Glimpse {
        double Second = 0;
        bool HasEnemy = false;
        Vec2 Place; // in shares of the picture
        float FighterX = 0;
    };

    void Look();
    void FollowProgress();
    bool IsStalled() const;
    void PlayStreet();
    bool RunErrand(const UIHudRefs& hud);
    bool OpenChest();
    bool LookAround(const UIHudRefs& hud);
    bool CallBoss(const UIHudRefs& hud);
    bool Fight();
    bool TapStreet(Vec2 place);
    bool UseGameOver(const UIGameOver& screen);

    std::deque<Glimpse> seen; // oldest first
    bool wasInEvent = false;
    double runBegan = 0; // with a mastery, or on the way into an event or out of it
    int bestWave = 0;    // of the run
    double lastAdvance = 0;
    double lastDefeat = -1e9;

    // ---- Gear and costumes (Bot.Gear.cpp)

    static bool WantsGear();
    bool UseGearBag(const UIPlayerBag1& bag);
    bool SortOutGear(const UIPlayerBag1& bag);
    bool UpgradeGear(const UIPlayerBag1& bag);
    bool DressUp(const UIPlayerBag1& bag);

    // ---- Abilities (Bot.Abilities.cpp)

    Ref<AbilityDef> ChooseAbility(eAbilityTier tier) const;
    bool WantsAbilities() const;
    bool UsePlayerMenu(const UIPlayerMenu& menu);
    bool UseAbility(const UIHudRefs& hud);

    EnumArray<eAbility, float> practice; // seconds of cooldown that each has had

    // ---- Scrolls and pickups (Bot.Scrolls.cpp)

    static bool WantsScrolls();
    bool UseScrollBag(const UIPlayerBag2& bag);

    // ---- The shop: free rewards, pets and mastery (Bot.Shop.cpp)

    bool WantsMastery() const;
    bool WantsShop() const;
    bool UseShop(const UIShop& shop);
    bool CollectRewards(const UIShop& shop);
    bool TendPets(const UIShop& shop);
    bool Master(const UIShop& shop);

    // ---- Events (Bot.Events.cpp)

    bool WantsToChangeSides() const;
    bool WantsEventWindow() const;
    bool UseEventWindow(const UIEventWindow& window);
};
