#include "Game/GameInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Pets/PetInst_Base.h"
#include "Data/Colors.h"
#include "Data/CurvesAsset.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/PickupDef.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Game/World/TimeParams.h"
#include "Presentation/Controls/UIZintImage.h"
#include "Presentation/Controls/UIZintText.h"
#include "Presentation/FloatingTexts/DamageText.h"
#include "Presentation/FloatingTexts/FightLayout.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintGameObjectExtensions.h"
#include "Util/ZintTransformExtensions.h"

static const TimeParams WhiteFlash{0.0666f, 0.1f, 0.1f};
constexpr float SameColor = 9.99999944e-11f;
constexpr float CalloutInterval = 1; // seconds: one announcement at a time
constexpr float AfterglowStrength = 0.25f;
constexpr int BigText = 22;
constexpr int SmallText = 14;

static float Share(float value)
{
    return std::clamp(value, 0.f, 1.f);
}

// Flashes

// Only the newest flash uses the overlay. An older one that still runs is not seen any more, but calls back at its times.
static int newestFlash = 0;

static Ref<UIZintImage> FlashOverlay()
{
    const UIRootRefs* root = GameCode::UI->RootRefs.Get();
    return root ? root->FlashOverlay : nullptr;
}

static void SetOverlayAlpha(int flash, float alpha)
{
    const Ref<UIZintImage> overlay = FlashOverlay();
    if (flash != newestFlash || !overlay)
        return;
    SetActiveIfNot(overlay, alpha > 0);
    overlay->SetAlpha(alpha);
}

// More than three flashes a second can harm the player. So not every weak flash lights up the screen. A full flash always does,
// since something changes behind it.
static bool MayDazzle(float alpha)
{
    constexpr float FlashesApart = 0.5f;
    static float lastTime = -FlashesApart;
    const float now = GameCode::Game->FrameTimeUnscaled;
    if (alpha < 1 && now >= lastTime && now - lastTime < FlashesApart)
        return false;
    lastTime = now;
    return true;
}

// Calls both functions even if there is nothing to show the flash on: the caller waits for them.
static Routine ScreenFlashCR(
    Color toColor, TimeParams tp, float alpha, std::function<void()> onFlashed, std::function<void()> onFinished)
{
    if (tp.TDelay > 0)
        co_await GameCode::WaitReal(tp.TDelay);
    const bool isSeen = MayDazzle(alpha);
    const int flash = isSeen ? ++newestFlash : -1; // -1: this flash is not shown, and only keeps the time
    const auto setAlpha = [flash](float value) { SetOverlayAlpha(flash, value); };
    if (const Ref<UIZintImage> overlay = FlashOverlay(); overlay && isSeen) {
        overlay->transform().SetSiblingIndex(std::numeric_limits<int>::max());
        overlay->SetColor(toColor.WithAlpha(0));
        overlay->SetSprite(
            alpha < 1 ? GameCode::UI->GetSprite("Sheet_Lightning") : nullptr); // this picture lights the sky more than the fight
    }
    co_await GameCode::LerpIt(setAlpha, 0, alpha, tp.TIn, eTime::Real);
    if (onFlashed)
        onFlashed();
    if (tp.THold > 0)
        co_await GameCode::WaitReal(tp.THold);
    else
        co_await NextFrame();
    co_await GameCode::LerpIt(setAlpha, alpha, 0, tp.TOut, eTime::Real);
    if (onFinished)
        onFinished();
}

void GameInst::ScreenFlash(
    Color toColor, TimeParams tp, float alpha, std::function<void()> onFlashed, std::function<void()> onFinished)
{
    GameCode::Run(ScreenFlashCR(toColor, tp, alpha, std::move(onFlashed), std::move(onFinished)));
}

void GameInst::ScreenFlashWhite(std::function<void()> onFlashed, std::function<void()> onFinished)
{
    ScreenFlash(Colors::White, WhiteFlash, 1, std::move(onFlashed), std::move(onFinished));
}

Routine GameInst::FlashWhiteCR()
{
    const auto hasFlashed = std::make_shared<bool>(false);
    ScreenFlashWhite([hasFlashed] { *hasFlashed = true; });
    while (!*hasFlashed)
        co_await NextFrame();
}

// The light of the street

bool GameInst::IsTinted() const
{
    const Color off = GlobalTint - Color::White();
    return !(off.r * off.r + off.g * off.g + off.b * off.b + off.a * off.a < SameColor);
}

// A strength below 1 leaves the street most of its own colours.
static void ShowTint(GameInst& game, Color tint, float strength = 1)
{
    game.GlobalTint = tint;
    const Color shown = Lerp(Color::White(), tint, strength);
    for (const Ref<LevelChunkRefs>& chunk : game.Level->Chunks)
        game.Level->TintChunk(*chunk, shown);
    game.TintPassersBy(shown);
    game.Pet->OnLevelTinted(tint);
}

void GameInst::SetGlobalColor(Color tint)
{
    ShowTint(*this, RestingTint = tint);
}

// Marks that a routine changes the street's colour: the next such routine waits for its end. The destructor removes the mark,
// also when the routine is stopped.
class TintMark {
public:
    TintMark() { isTaken = true; }
    TintMark(const TintMark&) = delete;
    ~TintMark() { isTaken = false; }

    static inline bool isTaken = false;
};

// Each step covers a share of the remaining way, not of the whole way.
static Routine TintStreetCR(std::function<Color()> getTarget, float duration, eTime time, float strength = 1)
{
    while (TintMark::isTaken)
        co_await NextFrame();
    const TintMark mark;
    const Color target = getTarget();
    for (float t = 0; t < 1;) {
        GameInst& game = *GameCode::Game;
        t = duration > 0 ? t + game.GetDt(time) / duration : 1;
        const float share = Share(game.Curves->transOut.Evaluate(t));
        ShowTint(game, duration > 0 ? Lerp(game.GlobalTint, target, share) : target, strength);
        co_await NextFrame();
    }
}

void GameInst::SmoothSetColor(Color value, float duration)
{
    RestingTint = value;
    GameCode::Stop(smoothingColorCR);
    smoothingColorCR = GameCode::Run(TintStreetCR([value] { return value; }, duration, eTime::Game));
}

void GameInst::SmoothTintColor(Color mul, float duration, eTime time)
{
    const auto getTarget = [mul] {
        const Color tint = GameCode::Game->GlobalTint * mul;
        return Color{Share(tint.r), Share(tint.g), Share(tint.b), Share(tint.a)};
    };
    GameCode::Run(TintStreetCR(getTarget, duration, time));
}

void GameInst::RestoreTint(float duration, eTime time)
{
    GameCode::Run(TintStreetCR([] { return GameCode::Game->RestingTint; }, duration, time));
}

void GameInst::Afterglow(Color color, float duration)
{
    if (IsTinted() || RestingTint != Color::White())
        return;
    ShowTint(*this, color, AfterglowStrength);
    GameCode::Stop(smoothingColorCR);
    smoothingColorCR = GameCode::Run(TintStreetCR([] { return Color::White(); }, duration, eTime::Game, AfterglowStrength));
}

static Routine SmoothTintEnemiesCR(Color mul, float duration, eTime time)
{
    for (float t = 0; t < 1;) {
        GameInst& game = *GameCode::Game;
        t = duration > 0 ? t + game.GetDt(time) / duration : 1;
        const Color color = Lerp(Color::White(), mul, Share(game.Curves->transOut.Evaluate(t)));
        for (const Ref<EnemyInst>& enemy : game.Battle->Enemies)
            if (enemy->RefsValue)
                enemy->SetBodyColor(color);
        co_await NextFrame();
    }
}

void GameInst::SmoothTintEnemies(Color mul, float duration, eTime time)
{
    GameCode::Stop(tintingEnemiesCR);
    tintingEnemiesCR = GameCode::Run(SmoothTintEnemiesCR(mul, duration, time));
}

// Time stands still

constexpr float NegativeEndTime = 0.01f;

static Routine NegativeFXCR(float holdDuration, int id, Color c, std::function<void()> onFinished)
{
    const Ref<GameInst> game = GameCode::Game;
    game->Camera->BeginTransition(id, 1, 2, 0, c);
    game->SetGlobalTimeScale(0);
    co_await GameCode::WaitReal(holdDuration);
    game->SetGlobalTimeScale(1);
    game->Camera->EndTransition(NegativeEndTime);
    co_await GameCode::WaitReal(NegativeEndTime);
    if (onFinished)
        onFinished();
}

void GameInst::NegativeFX(float holdDuration, int id, Color c, std::function<void()> onFinished)
{
    GameCode::Run(NegativeFXCR(holdDuration, id, c, std::move(onFinished)));
}

// Texts over the street

// Returns a member of the HUD's view, or null while there is no HUD: a scene then goes on without its title.
template <class T> static Ref<T> OfHud(Ref<T> UIHudRefs::*part)
{
    const UIHudRefs* refs = GameCode::UI->Hud ? GameCode::UI->Hud->Refs.Get() : nullptr;
    return refs ? refs->*part : nullptr;
}

static void SpawnBigText(Ref<UIZintText> UIHudRefs::*part, const std::string& text, Vec3 point, int size, float duration)
{
    if (const Ref<UIZintText> label = OfHud(part))
        GameCode::UI->SpawnText(label, text, point, {.Size = size, .Duration = duration, .ChangeColors = false});
}

void GameInst::SpawnStageText(eLevel level)
{
    Audio->Play(LevelDef::Get(level)->Callout);
    FightLayout::DressTitle("TitleStage");
    SpawnBigText(&UIHudRefs::TextLevel, LevelDef::GetName(level), Camera->ViewportToWorldPoint({0.5f, 0.6f}), BigText, 2);
}

void GameInst::SpawnWaveText(int currentWave)
{
    const std::string text = fmt::format("{} {}", GameCode::TOKEN("g_wave"), currentWave);
    SpawnBigText(&UIHudRefs::TextWave, text, Camera->ViewportToWorldPoint({0.5f, 0.47f}), BigText, 3.6f);
}

void GameInst::SpawnLevelUpText(float x)
{
    Audio->PlayAtMostEvery(CalloutInterval, eAudio::PlayerLevelUp);
    const Vec3 point{x, Camera->ViewportToWorldPoint({0.5f, 0.45f}).y};
    FightLayout::DressTitle("TitleLevelUp");
    SpawnBigText(&UIHudRefs::TextLevel, GameCode::TOKEN("level_up"), point, BigText, 1.25f);
}

// Announces a pickup; after "Fight!", if both come at the same moment.
static void CallPickup(eAudio callout)
{
    const GameInst& game = *GameCode::Game;
    const auto fight = game.Audio->SuccessfulRequestTimes.find(eAudio::UIFight);
    const bool isFree = fight == game.Audio->SuccessfulRequestTimes.end();
    const float wait = isFree ? 0 : fight->second + CalloutInterval - game.FrameTimeUnscaled;
    const auto call = [callout] { GameCode::Game->Audio->PlayAtMostEvery(CalloutInterval, callout); };
    wait > 0 ? GameCode::RunDelayed(wait, call) : call();
}

void GameInst::SpawnPickupText(ePickup pickup)
{
    const Ref<PickupDef> data = PickupDef::Get(pickup);
    CallPickup(data->Callout);
    FightLayout::DressTitle("TitlePickup", data->GetIcon());
    SpawnBigText(&UIHudRefs::TextLevel, data->GetName(), Camera->ViewportToWorldPoint({0.5f, 0.7f}), SmallText, 2);
}

void GameInst::SpawnFightText()
{
    Audio->PlayAtMostEvery(CalloutInterval, eAudio::UIFight);
    const Ref<UIZintText> label = OfHud(&UIHudRefs::TextFight);
    if (!label)
        return;
    if (!FightJuice) {
        FightJuice = New<DamageText>();
        FightJuice->IsKept = true;
    }
    const Vec3 point = Camera->ViewportToWorldPoint({0.5f, 0.6f});
    FightJuice->Begin(label, GameCode::TOKEN("resume_fight"), point, {.Pop = 0.2f, .Duration = 0.4f});
    if (!GameCode::JuiceExists(FightJuice))
        JuiceList.push_back(FightJuice);
}

// The arrow

static Routine SpawnArrowCR(Ref<UIZintImage> arrow, float home)
{
    constexpr float away = 10, way = 0.3f, fade = 0.2f, shrink = 0.4f;
    const auto setAlpha = [arrow](float value) { arrow->SetAlpha(value); };
    const auto setX = [arrow](float value) { SetLocalX(arrow, value); };
    const auto leave = [arrow](float scale) { SetScale(arrow, scale); };

    ShowIfHidden(arrow);
    SetScale(arrow, 1);
    setX(home);
    GameCode::Run(GameCode::LerpIt(setAlpha, 0, 1, fade, eTime::Game, GameCode::Game->Curves->transIn));
    for (int bounce = 0; bounce < 3; ++bounce) {
        co_await GameCode::LerpIt(setX, home, away, way);
        co_await GameCode::LerpIt(setX, away, home, way);
    }
    GameCode::Run(GameCode::LerpIt(setAlpha, 1, 0, fade));
    co_await GameCode::LerpIt(leave, 1, 0.25f, shrink);
    HideIfShown(arrow);
}

void GameInst::SpawnArrow()
{
    const Ref<UIZintImage> arrow = OfHud(&UIHudRefs::ArrowIcon);
    if (!arrow)
        return;
    if (!arrowHome)
        arrowHome = arrow->transform().LocalPosition().x;
    GameCode::Stop(arrowCR); // an arrow that is shown already starts again
    arrowCR = GameCode::Run(SpawnArrowCR(arrow, *arrowHome));
}
