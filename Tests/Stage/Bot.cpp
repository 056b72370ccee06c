#include "Bot.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/GearDef.h"
#include "Frame/Globals.h"
#include "Game/World/GameCamera.h"
#include "Game/GameInst.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/UIElement.h"
#include "Presentation/Views/UIGearRefs.h"
#include "Presentation/Views/UIHudAbilityRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIPlayerBagRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Presentation/Screens/eUIElement.h"
#include "Render/Window.h"
#include "Save/Records/SavedData.h"
#include "UI/Controls.h"
#include "UI/Input.h"
#include "UI/Run/UIHud.h"
#include "UI/Player/UIPlayerBag1.h"
#include "UI/Pointer.h"

constexpr double ReactionTime = 0.25;
constexpr float PressTime = 0.07f;
constexpr Vec2 MeleePause{0.12f, 0.26f}; // between two taps while somebody is near
constexpr Vec2 WalkPause{0.5f, 1.6f};
constexpr Vec2 ReadingTime{0.5f, 1.4f}; // on a screen
constexpr float MissChance = 0.06f;
constexpr float AbilityChance = 0.05f;
constexpr float HandTremor = 0.03f; // in shares of the picture
constexpr int UpgradesAfterDefeat = 4;
constexpr int PatienceWithScreens = 3; // taps at the likeliest button, before it tries others

// A hand of its own, so that a run's chances stay those of the game.
static RandomSource& Hand()
{
    static RandomSource source{7};
    return source;
}

static float Between(Vec2 ends)
{
    return Hand().Range(ends.x, ends.y);
}

void Bot::Tick(double now)
{
    if (isPressed && now >= releaseAt) {
        Input::ReleasePointer();
        isPressed = false;
    }
    if (!GameCode::Game || !GameCode::UI || !GameCode::Game->Battle)
        return;
    Look(now);
    if (isPressed || now < nextTap)
        return;
    releaseAt = now + PressTime;
    Act(now);
}

void Bot::Look(double now)
{
    const GameInst& game = *GameCode::Game;
    const PlayerInst& player = *game.Player;
    Glimpse glimpse{.Second = now, .FighterX = game.Camera->WorldToViewport(Vec3(player.Position())).x};
    float nearest = std::numeric_limits<float>::infinity();
    for (const Ref<EnemyInst>& enemy : game.Battle->Enemies) {
        if (!enemy || enemy->IsDead() || enemy->IsOffScreen())
            continue;
        const Vec3 body = enemy->BodyBounds().Center;
        const float distance = std::abs(body.x - player.Position().x);
        if (distance >= nearest)
            continue;
        nearest = distance;
        glimpse.HasEnemy = true;
        glimpse.Place = game.Camera->WorldToViewport(body).XY();
    }
    seen.push_back(glimpse);
    while (seen.size() > 1 && seen[1].Second <= now - ReactionTime)
        seen.pop_front();
}

void Bot::Act(double now)
{
    const GameUI& ui = *GameCode::UI;
    if (ui.IsPointerActive && ui.RootRefs) { // the tutorial points at something
        UseScreen(*ui.RootRefs->PointerParent);
        nextTap = now + Between(ReadingTime);
        return;
    }
    Ref<UIElement> screen = ui.Overlay;
    if (!screen || screen->IsClosed())
        screen = ui.GetActiveElement();
    if (screen && screen->IsLoaded() && screen->Type() != eUIElement::Hud) {
        if (std::exchange(screenId, screen->InstanceId()) == screen->InstanceId()) {
            ++triesOnScreen;
            UseScreen(*screen->T);
        } else
            triesOnScreen = 0; // reads first
        nextTap = now + Between(ReadingTime);
        return;
    }
    screenId = 0;
    if (GameCode::Game->IsPlaying() && !GameCode::Game->Player->IsDead() && !UseHud())
        Fight();
    nextTap = now + Between(seen.front().HasEnemy ? MeleePause : WalkPause);
}

static std::optional<Vec2> FindFreeSpot(const Button& button)
{
    const auto* rect = Cast<RectTransform>(&button.Owner().GetTransform());
    if (!rect)
        return {};
    Vec3 corners[4];
    rect->WorldCorners(corners);
    const Vec2 middle = (corners[0].XY() + corners[2].XY()) / 2;
    List<Ref<SceneObject>> hits;
    PointerEvents::RayCast(middle, hits);
    if (hits.empty() || !hits.front()->GetTransform().IsBelow(*rect))
        return {};
    return middle;
}

// Whoever has lost to him comes back stronger.
bool Bot::DaresBoss()
{
    const SavedData& data = *GameCode::Game->SaveData;
    const int upgrades = Truncate(data.GetStat(eStat::TotalUpgrades));
    if (std::exchange(deathsSeen, Truncate(data.GetStat(eStat::TotalDeaths))) < Truncate(data.GetStat(eStat::TotalDeaths)))
        upgradesWanted = upgrades + UpgradesAfterDefeat;
    return upgrades >= upgradesWanted;
}

// The boss is called as soon as his button is there; abilities are used now and then, and only on somebody.
bool Bot::UseHud()
{
    const Ref<UIHudRefs> hud = GameCode::UI->Hud ? GameCode::UI->Hud->Refs : nullptr;
    if (!hud)
        return false;
    List<Ref<Button>> wanted;
    if (DaresBoss())
        wanted.push_back(hud->BossButton);
    const bool hasNews = hud->PlayerBag1Notif_Arrow->Owner().IsActive() || hud->PlayerBag1Notif_EX->Owner().IsActive();
    if (hasNews && (!seen.front().HasEnemy || Hand().Value() < AbilityChance))
        wanted.push_back(hud->PlayerBag1Button);
    if (seen.front().HasEnemy && Hand().Value() < AbilityChance)
        for (const Ref<UIHudAbilityRefs>& slot : hud->Abilities)
            if (slot->AbilityId > 0 && !slot->CooldownFill->Owner().IsActive())
                wanted.push_back(slot->UseButton);
    for (const Ref<Button>& button : wanted) {
        const std::optional<Vec2> spot
            = button && button->IsLive() && button->IsInteractable() ? FindFreeSpot(*button) : std::nullopt;
        if (!spot)
            continue;
        Press(*spot);
        return true;
    }
    return false;
}

void Bot::Fight()
{
    const Glimpse& glimpse = seen.front();
    const Vec2 tremor{Between({-HandTremor, HandTremor}), Between({-HandTremor, HandTremor})};
    if (!glimpse.HasEnemy) {
        TapStreet(Vec2{0.85f, 0.4f} + tremor);
        return;
    }
    const float side = glimpse.Place.x < glimpse.FighterX ? -1 : 1;
    const bool isMissed = Hand().Value() < MissChance;
    const float reach = std::max(std::abs(glimpse.Place.x - glimpse.FighterX), 0.05f);
    TapStreet(Vec2{glimpse.FighterX + reach * (isMissed ? -side : side), glimpse.Place.y} + tremor);
}

// At that place or, where the screens would take the tap, a bit nearer to the middle.
void Bot::TapStreet(Vec2 place)
{
    const Vec2 size{float(Window::Width()), float(Window::Height())};
    for (const float height : {place.y, 0.45f, 0.6f}) {
        const Vec2 pixel{std::clamp(place.x, 0.02f, 0.98f) * size.x, height * size.y};
        if (GameCode::UI->IsInputBlocked(pixel))
            continue;
        Press(pixel);
        return;
    }
}

void Bot::UseScreen(const Transform& screen)
{
    const Ref<Button> button = ChooseButton(screen);
    Press(button ? *FindFreeSpot(*button) : Vec2{float(Window::Width()) / 2, float(Window::Height()) / 2});
}

// What is rarer than the piece that is worn, or as rare with more perks. The worn piece stands first.
static Ref<Button> ChooseBetterPiece(const UIPlayerBagRefs& views)
{
    Ref<SavedGear> worn;
    for (const Ref<ISVItem>& row : views.Scrollview->Items) {
        const Ref<UIGearRefs> view = Cast<UIGearRefs>(row);
        const Ref<SavedGear> gear
            = view && view->Owner().IsActive() ? ZintObject::FindInstance<SavedGear>(view->DataInstanceId) : nullptr;
        if (!gear)
            continue;
        if (!worn)
            worn = gear;
        else if (std::pair(gear->Data()->Rarity, gear->Perks.size()) > std::pair(worn->Data()->Rarity, worn->Perks.size()))
            return view->EquipButton;
    }
    return nullptr;
}

// New things first, then whatever an arrow says the gold is enough for: the tab, and the button in it.
static Ref<Button> ChooseInBag(const UIPlayerBag1& bag)
{
    const UIPlayerBagRefs& views = *Cast<UIPlayerBagRefs>(bag.RefsValue);
    if (const Ref<Button> equip = ChooseBetterPiece(views))
        return equip;
    for (size_t tab = 0; tab < size_t(eBagTab::Costumes); ++tab)
        if (views.TabNotifs_EX[tab]->Owner().IsActive())
            return views.TabButtons[tab];
    for (size_t tab = 0; tab < size_t(eBagTab::Costumes); ++tab) {
        if (!views.TabNotifs_UP[tab]->Owner().IsActive())
            continue;
        if (bag.CurrentTab != eBagTab(tab))
            return views.TabButtons[tab];
        return views.GearRefs.front()->UpgradeButton;
    }
    return views.CloseButton;
}

Ref<Button> Bot::ChooseButton(const Transform& screen)
{
    if (const Ref<UIPlayerBag1> bag = Cast<UIPlayerBag1>(GameCode::UI->GetActiveElement()); bag && bag->T.Get() == &screen)
        if (const Ref<Button> button = ChooseInBag(*bag); FindFreeSpot(*button))
            return button;
    List<Ref<Button>> buttons;
    screen.Owner().FindAllBelow(buttons);
    std::erase_if(buttons, [](const Ref<Button>& button) { return !button->IsInteractable() || !FindFreeSpot(*button); });
    if (buttons.empty())
        return nullptr;
    if (triesOnScreen <= PatienceWithScreens)
        for (const char* name : {"Pointer", "PlayAgain", "Collect", "Continue", "Okay", "Next", "Skip", "Close", "No", "Body"})
            for (const Ref<Button>& button : buttons)
                if (button->Owner().Name.find(name) != std::string::npos)
                    return button;
    return buttons[size_t(Hand().Range(0, buttons.Count()))];
}

void Bot::Press(Vec2 pixel)
{
    Input::PressPointer(pixel);
    isPressed = true;
}
