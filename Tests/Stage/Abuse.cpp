/*
 * Alternates random mistreatment of the game with turns in which a bot must prove that the game
 * can still be played. Tick() checks the proof first, then may change turns, and then makes at
 * most one deed; its result tells the caller whether the bot may act. A bot's turn ends only when
 * its time is up and no proof is open; a changed count or a fatal line closes the proof. Finish()
 * starts one last such turn, after which no abuse begins. The deeds draw from one seeded
 * generator, so an added or moved draw changes what follows.
 */
#include "Abuse.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Enums.h"
#include "Data/Texts/Texts.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Phone/Store.h"
#include "Phone/TrustedClock.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Screens/eUIElement.h"
#include "Save/Records/SavedData.h"
#include "Scene/Loop.h"
#include "Scene/RectTransform.h"
#include "Scene/Scene.h"
#include "UI/Controls.h"
#include "UI/Input.h"
#include "UI/Player/UILanguageMenu.h"
#include "UI/Pointer.h"
#include "UI/Run/UIHud.h"

constexpr Vec2 AbuseSeconds{10, 120};
constexpr Vec2 BotSeconds{10, 180};
constexpr Vec2 Pace{0.7f, 30};
constexpr float OpenTillChance = 0.25f;    // how often a turn may buy gems; with more of them the bot would never leave the shop
constexpr float DisturbancesOfBot = 0.01f; // per second
constexpr Vec2 JumpSeconds{1, 6 * 3600};
constexpr Vec2 FarJumpSeconds{6 * 3600, 40 * 86400};
constexpr float FarJumpChance = 0.02f; // such a jump can end an event
constexpr double SecondsUntilDoubt = 45;
constexpr double SecondsForKill = 300;
constexpr double SecondsForWave = 900;

Abuse::Abuse(uint64_t seed)
    : dice(~seed)
{
    // Half of the runs begin with abuse in the first tick, because 0 has passed already and no
    // proof is open. In the others the bot plays first, with nothing to prove.
    turnEnds = Chance(0.5f) ? 0 : Spread(BotSeconds);
}

float Abuse::Spread(Vec2 ends)
{
    // Interpolates on a logarithmic scale, so both ends must be above zero. For BotSeconds, a draw
    // of 0.5 gives 10 * 18^0.5, about 42 seconds, where an even spread would give 95.
    return ends.x * std::pow(ends.y / ends.x, dice.Value());
}

// Taking turns

// Makes "Yes" harmless in the question whether to quit: the stage alone decides when the game ends.
static void DisarmQuit()
{
    const Ref<UIElement> box = GameCode::UI->GetActiveElement(eUIElement::Question);
    const Ref<UIQuestionContent> question = box ? Cast<UIQuestionContent>(box->RawContent) : nullptr;
    if (question && question->Message == GameCode::TOKEN("exit_message"))
        question->YesCallback = nullptr;
}

bool Abuse::Tick(double now)
{
    CheckProof(now);
    if (now >= turnEnds && !proof && !isFinishing)
        isBotsTurn ? BeginAbuse(now) : BeginBot(now);

    DisarmQuit();
    // Dividing by 60 turns a rate per second into a chance per tick, which holds at 60 ticks a
    // second: a pace of 30 gives 0.5. When this draw fails, the rarer disturbance below still gets
    // its chance, even in a turn of abuse.
    if (!isBotsTurn && Chance(pace / 60))
        Chance(0.1f) ? Disturb() : UseHand();
    else if (!isFinishing && Chance(DisturbancesOfBot / 60))
        Disturb();
    return isBotsTurn;
}

void Abuse::BeginAbuse(double now)
{
    isBotsTurn = false;
    turnEnds = now + Spread(AbuseSeconds);
    pace = Spread(Pace);
    Store::AnswerWith(Chance(OpenTillChance) ? std::nullopt : std::optional(false));
    Input::ReleasePointer();
}

void Abuse::BeginBot(double now)
{
    isBotsTurn = true;
    turnEnds = now + Spread(BotSeconds);
    // The count stays empty until the street is free, and Tick() starts no abuse while the proof
    // is open, even past turnEnds.
    proof = Proof{now};
    Input::ReleasePointer();
}

void Abuse::Finish(double now)
{
    // Only the first call starts a turn; otherwise repeated calls would renew the proof, and it
    // could never run out of time. After a fatal line the flag is set already, so no new proof is
    // opened.
    if (!std::exchange(isFinishing, true))
        BeginBot(now);
}

bool Abuse::IsInDoubt(double now) const
{
    return proof && now - proof->Since > SecondsUntilDoubt;
}

static bool IsStreetFree(const GameInst& game)
{
    const GameUI& ui = *game.UI;
    const Vec2 middle{float(Window::Width()) / 2, float(Window::Height()) / 2};
    return game.IsPlaying() && game.GetGlobalTimeScale() == 1 && game.GameTimeScale == 1 && game.BattleTimeScale == 1
        && !game.Player->IsDead() && ui.IsHudActive() && ui.Hud->IsInteractable() && !ui.IsPointerActive
        && !ui.IsInputBlocked(middle);
}

static std::string Describe(const GameInst& game)
{
    std::string screens;
    for (const Ref<UIElement>& screen : game.UI->ActiveElements)
        screens += fmt::format(" {}{}", EnumName(screen->Type()), screen->IsInteractable() ? "" : " (deaf)");
    return fmt::format("{} wave {}, {} cutscenes, time scales {} {} {}, pointer {}, screens{}", EnumName(game.CurrentLevel()),
        game.SaveData->GetLevel().WaveIndex + 1, game.CutscenePushCount, game.GetGlobalTimeScale(), game.GameTimeScale,
        game.BattleTimeScale, game.UI->IsPointerActive, screens);
}

// The fight can go on behind an open screen. So kills and deaths count only after a moment without any screen or scene.
void Abuse::CheckProof(double now)
{
    if (!proof)
        return;
    const GameInst& game = *GameCode::Game;
    const SavedData& data = *game.SaveData;
    const float count = data.GetStat(eStat::TotalDeaths)
        + (isFinishing ? data.GetStat(eStat::WavesCleared) : data.GetStat(eStat::EnemiesKilled));
    // Compares the purse of the last check with the present one, item by item: 500 gold falling to
    // 450 restarts the clock even if the gems rose meanwhile. The purse starts at zero, so the
    // very first check can't count as spending.
    if (const std::array own{game.GetCurrency(eCurrency::Gold), data.Gems(), data.MP(), data.Tokens()};
        !std::ranges::equal(std::exchange(purse, own), own, std::less_equal()))
        proof->Since = now; // the bot is still spending, which takes time if the abuse has made the player rich
    if (!proof->Count && IsStreetFree(game))
        proof->Count = count;
    if (proof->Count && count != *proof->Count) {
        proof.reset();
    } else if (now - proof->Since > (isFinishing ? SecondsForWave : SecondsForKill)) {
        GameCode::fatal(fmt::format("The bot cannot play on since second {:.1f}: {}", proof->Since, Describe(game)));
        isFinishing = true;
        proof.reset();
    }
}

// The hand

void Abuse::UseHand()
{
    const float deed = dice.Value();
    if (deed < 0.6f)
        TapButton();
    else if (deed < 0.88f)
        Tap(Anywhere());
    else if (deed < 0.96f)
        Drag();
    else
        Type();
}

Vec2 Abuse::Anywhere()
{
    return {dice.Value() * float(Window::Width()), dice.Value() * float(Window::Height())};
}

static Vec2 MiddleOf(const Selectable& control)
{
    const auto& rect = static_cast<const RectTransform&>(control.GetTransform());
    return rect.TransformPoint(rect.LocalRect().Center()).XY();
}

static bool IsInReach(const Selectable& control)
{
    List<Ref<SceneObject>> hits;
    PointerEvents::RayCast(MiddleOf(control), hits);
    // The ray may hit a part of the control, such as its label, so a hit within its subtree counts
    // as reaching it.
    return !hits.empty() && hits.front()->GetTransform().IsBelow(control.GetTransform());
}

// Taps a random control, mostly one that nothing covers.
void Abuse::TapButton()
{
    constexpr int Tries = 12;
    List<Ref<Selectable>> controls;
    for (Transform* root : Scene::Roots())
        root->Owner().FindAllBelow(controls);
    std::erase_if(controls, [](const Ref<Selectable>& control) { return !control->IsLive(); });
    for (int tries = 1; !controls.empty(); ++tries) {
        const Selectable& control = *controls[size_t(dice.Range(0, controls.Count()))];
        // The twelfth draw is tapped even if it is covered, which also bounds the loop. Draws can
        // repeat, and without live controls nothing is tapped.
        if (tries == Tries || IsInReach(control))
            return Tap(MiddleOf(control));
    }
}

void Abuse::Tap(Vec2 pixel)
{
    do {
        Input::PressPointer(pixel);
        Input::ReleasePointer();
    } while (Chance(0.3f));
}

void Abuse::Drag()
{
    Input::MovePointer(Anywhere());
    if (Chance(0.5f))
        return Input::AddScroll(dice.Range(-10.f, 10.f));
    Input::PressPointer(Anywhere()); // the pointer stays down until the next tap ends
    Input::MovePointer(Anywhere());
}

void Abuse::Type()
{
    // Among these are markup with format placeholders, characters of two to four bytes, bytes that
    // are not valid UTF-8, and a text of 40 digits.
    constexpr std::array Texts{"Kim", " ", "<b>{0}%s\\", "Жé名🥊", "\xff\xc3", "0123456789012345678901234567890123456789"};
    Input::Type(Texts[size_t(dice.Range(0, int(Texts.size())))]);
    Input::PressKey(Input::EditKey(dice.Range(1, int(Input::EditKey::Enter) + 1)));
}

// The back key, pauses, the clock and the language

void Abuse::Disturb()
{
    const float deed = dice.Value();
    if (deed < 0.6f) {
        Input::PressBack();
    } else if (deed < 0.85f) {
        Loop::SetPaused(true);
        // Here one jump in four goes back, because both this draw and the one in MoveClock() must
        // allow it; the direct call below gives one in two.
        if (Chance(0.5f))
            MoveClock(Chance(0.5f));
        Loop::SetPaused(false);
    } else if (deed < 0.95f) {
        MoveClock(true);
    } else {
        Guarded([&] { UILanguageMenu::SwitchTo(eLanguage(dice.Range(0, int(eLanguage::Count)))); });
    }
}

void Abuse::MoveClock(bool mayGoBack)
{
    const auto seconds = int64_t(Spread(Chance(FarJumpChance) ? FarJumpSeconds : JumpSeconds));
    TrustedClock::Simulate(TrustedClock::UnixSeconds() + (mayGoBack && Chance(0.5f) ? -seconds : seconds));
}
