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

// Plays as a person would who never pays. The bot reads the state of the game, but acts on it only through its hand. It follows
// no plan: each move is chosen anew from what is open, so the bot can take over at any point. Each theme has a source file of its
// own. A function "Wants..." tells whether to open a screen. A function "Use..." makes one move there, or returns false when
// nothing is left to do.
class Bot {
public:
    void Tick(double second); // call it before each frame

    // The screens on which the bot gave up, and how often.
    const std::map<std::string, int>& ScreensGivenUp() const { return givenUp; }

private:
    // ---- Screens (Bot.cpp)

    void Act();
    void Visit(UIElement& screen);
    bool UseScreen(UIElement& screen);
    bool GoOn(const UIElement& screen);
    bool Buy(const Ref<Button>& button);
    bool HasBoughtEnough() const; // limits the purchases of one visit

    Hand hand;
    double now = 0;
    Ref<UIElement> openScreen; // at the last move
    int movesOnScreen = 0;
    int purchases = 0;
    EnumArray<eUIElement, double> lastVisit;
    std::map<std::string, int> givenUp;

    // ---- The street (Bot.Street.cpp)

    // Where the nearest enemy stood at one moment. The bot reacts to it a little later, as a person would.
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
    double runBegan = 0; // at the last mastery, or the last change between home and an event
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

    EnumArray<eAbility, float> practice; // the cooldowns of all uses of an ability, in seconds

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
