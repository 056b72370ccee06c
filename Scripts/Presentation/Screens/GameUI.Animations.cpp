/*
 * Plays picture animations on UI images, sends icons flying to a counter, and shows short notices
 * and texts over the fight. Effects run either as a coroutine that changes the sprite itself,
 * PlayAnimationCR, or through a ZintAnimScript on the image. Flying icons are copies of a source
 * image; each ends in Land, which may leave a spark and reports the arrival. The sparks share
 * LastSpark, and IsPoppingGold tells that a notice covers the gold balance.
 */
#include "Presentation/Screens/GameUI.h"
#include "Data/Colors.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Presentation/Animation/ZintAnimScript.h"
#include "Presentation/Controls/UIZintImage.h"
#include "Presentation/Controls/UIZintText.h"
#include "Presentation/FloatingTexts/DamageText.h"
#include "Presentation/Juice/ColorJuice.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Views/UICurrencyRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintRandom.h"
#include "Util/ZintTransformExtensions.h"
#include "Util/ZintVectorExtensions.h"

using GameCode::Game;

// Each picture stays for 1 / 20 = 0.05 seconds, so ten of them take about half a second.
constexpr float ClipRate = 20;              // pictures a second
constexpr Vec2 FlightBend{-0.666f, 0.666f}; // share of the flight's length
constexpr Vec2 FlightTurn{10.666f, 66.6f};  // degrees
constexpr float MaxGoldTime = 2;

// Short animations

static Ref<ZintAnimClip> GetEffectClip(eAnimTag anim, const std::string& animName)
{
    const Ref<ZintAnimStorage> storage = Game->EffectStorage;
    if (!storage)
        return nullptr;
    // A tag above zero wins; the name counts only without one.
    return int(anim) > 0 ? storage->GetClipByTag(anim) : storage->GetClipByName(animName);
}

// Makes a sibling of the target at the same spot, so the target itself stays as it is. Scale,
// rotation, alpha, material and visibility are reset, because the target may be hidden, faded or
// turned at that moment.
static Ref<UIZintImage> CopyForEffect(const Ref<UIZintImage>& target, float scale)
{
    const Ref<UIZintImage> copy = GameCode::Instantiate(target, target->GetTransform().Parent());
    SetScale(copy, scale);
    ResetRotation(copy);
    copy->SetAlpha(1);
    copy->SetMaterial(nullptr);
    copy->GetRect().SetAnchoredPosition(target->GetRect().AnchoredPosition());
    copy->SetEnabled(true);
    Show(copy);
    return copy;
}

static ZintAnimScript& PlayEffect(UIZintImage& image, eAnimTag anim, const std::string& animName, eFinishedAction onFinished)
{
    // An image that is used again keeps its one script, and the settings below replace those of
    // the last run. They are all set before PlayClip starts.
    ZintAnimScript& script = *image.Owner().FindOrAdd<ZintAnimScript>();
    script.OnFinished = onFinished;
    script.IgnoreTS = true; // the animation plays on while a screen pauses the game
    script.ClipTag = anim;
    script.Storage = Game->EffectStorage;
    script.ClipName = animName;
    script.SetEnabled(true); // the image may already have a ZintAnimScript that is switched off
    script.PlayClip();
    return script;
}

// Animates a copy by coroutine and destroys it at the end. If no clip is found, the coroutine
// finishes at once and the copy is destroyed right away, so callers shouldn't count on the
// returned image staying.
Ref<UIZintImage> GameUI::SpawnUIAnimation1(
    const Ref<UIZintImage>& atTarget, eAnimTag anim, Color tint, float scale, const std::string& animName)
{
    const Ref<UIZintImage> copy = CopyForEffect(atTarget, scale);
    const auto destroy = [object = Ref<SceneObject>(&copy->Owner())] { GameCode::DestroyIt(object); };
    GameCode::Run(PlayAnimationCR(copy, GetEffectClip(anim, animName), {.Fps = ClipRate, .Tint = tint, .OnFinished = destroy}));
    return copy;
}

Ref<UIZintImage> GameUI::SpawnUIAnimation2(
    const Ref<UIZintImage>& atTarget, eAnimTag anim, Color, float scale, const std::string& animName)
{
    const Ref<UIZintImage> copy = CopyForEffect(atTarget, scale);
    // The copy takes the target's place in the drawing order, which moves the target one up, so
    // the effect plays right behind it.
    copy->GetTransform().SetSiblingIndex(atTarget->GetTransform().SiblingIndex());
    PlayEffect(*copy, anim, animName, eFinishedAction::DestroySelf);
    return copy;
}

// Plays on the target itself instead of a copy, so onFinished decides what becomes of the target.
// Without a position it stays where it is.
void GameUI::SpawnUIAnimation3(const Ref<UIZintImage>& target, std::optional<Vec2> position, eAnimTag anim, Color,
    eFinishedAction onFinished, float scale, float speed, const std::string& animName)
{
    SetScale(target, scale);
    ResetRotation(target);
    if (position)
        target->GetRect().SetAnchoredPosition(*position);
    Show(target);
    PlayEffect(*target, anim, animName, onFinished).SetSpeed(speed);
}

// Shows the frames one after another and calls OnFinished in the end, also when there is no clip
// or the run is broken off. Callers can therefore do their cleaning up there. Fps must be above
// zero.
Routine GameUI::PlayAnimationCR(Ref<UIZintImage> icon, Ref<ZintAnimClip> clip, ClipRun run)
{
    const float frameTime = 1 / run.Fps;
    const int count = clip ? clip->FrameCount() : 0;
    // With four frames a loop runs 0, 1, 2, 3, 0 and so on, while a single run ends when i reaches
    // 4.
    for (int i = 0; i < count; i = run.Loop ? (i + 1) % count : i + 1) {
        icon->SetSprite(clip->Frames[size_t(i)].Texture);
        icon->SetColor(run.Tint);
        if (run.UseNativeSize)
            icon->SetNativeSize();
        if (run.Time == eTime::Real)
            co_await GameCode::WaitReal(frameTime);
        else
            co_await GameCode::Wait(frameTime);
        // Checked after the wait, during which the icon may have been hidden or destroyed. A run
        // that is broken off goes back to the first picture, whereas a completed one keeps the
        // last.
        if (!IsActiveInHierarchy(icon) || (run.BreakCondition && run.BreakCondition())) {
            if (icon)
                icon->SetSprite(clip->Frames[0].Texture);
            break;
        }
    }
    if (run.OnFinished)
        run.OnFinished();
}

// Icons that fly to where they are counted

static void Land(const Ref<UIZintImage>& icon, const GameUI::Action& onFinished)
{
    if (icon) {
        GameUI& ui = *GameCode::UI;
        // Coins that land shortly after one another share one spark: a new one is made only when
        // the last is gone. It is copied from the icon, so this comes before the icon is
        // destroyed.
        if (!ui.LastSpark)
            ui.LastSpark = ui.SpawnUIAnimation1(icon, eAnimTag::HitSpark_1, Colors::White, 1.5f);
        GameCode::DestroyIt(&icon->Owner());
    }
    // Also called without an icon, so the number of calls matches the Count of the flight.
    if (onFinished)
        onFinished();
}

static Ref<UIZintImage> Launch(const Ref<UIZintImage>& source, const Ref<Sprite>& sprite, Vec3 start, float scale)
{
    const Ref<UIZintImage> icon = GameCode::Instantiate(source, source->GetTransform().Parent());
    RectTransform& rect = icon->GetRect();
    // With pivot and anchors in the middle, the position set below is the middle of the icon,
    // however the source is anchored.
    rect.SetPivot({0.5f, 0.5f});
    rect.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    Show(icon);
    icon->SetEnabled(true);
    icon->SetSprite(sprite);
    icon->SetNativeSize();
    rect.SetPosition(start);
    rect.SetParent(GameCode::UI->RootT.Get());
    // Set after the change of parent, so that the scale counts relative to the root.
    SetScale(icon, scale);
    return icon;
}

// If the source is destroyed, the copies that have not started yet count as landed.
Routine GameUI::FlyToTargetCR(Ref<UIZintImage> source, Ref<Sprite> icon, Vec3 endP, IconFlight flight)
{
    // Read once, so all copies start from the same spot even if the source moves.
    const Vec3 start = source ? source->position() : endP;
    for (int i = 0; i < flight.Count; ++i) {
        if (!source) {
            Land(nullptr, flight.OnFinished);
            // Skips the wait as well: if the source vanishes after 5 of 16 copies, the other 11
            // calls come at once.
            continue;
        }
        const Ref<UIZintImage> copy = Launch(source, icon, start, flight.Scale);
        // An AngleVariance of 0.5 halves the turn to between about 5.3 and 33.3 degrees, so the
        // copies spread out instead of flying in one line.
        const float bend = ZintRandom::RandomValue(FlightBend), turn = ZintRandom::RandomValue(FlightTurn) * flight.AngleVariance;
        const Vec3 control = flight.ControlP.value_or(MidPointRandOffset(start.XY(), endP.XY(), bend, turn));
        // Holds its own copies of the icon and the callback, since the flight outlasts this step
        // of the loop.
        const auto land = [copy, onFinished = flight.OnFinished] { Land(copy, onFinished); };
        GameCode::Run(GameCode::MoveItWorldBezier(
            &copy->GetTransform(), start, [endP] { return endP; }, control, flight.Duration, eTime::Real, land));
        // Waits between starts, not for landings. When this coroutine ends, the last copies may
        // still be in the air, so a caller that needs the arrival uses OnFinished.
        co_await GameCode::WaitReal(flight.Interval);
    }
}

void GameUI::PopMaxGold()
{
    // A second notice while one is standing would run over the first and end its mark too early.
    if (!IsPoppingGold)
        Hud->RunLocal(PopMaxGoldCR());
}

// Sets IsPoppingGold for as long as this exists: a notice then stands in place of the balance.
class MaxGoldMark {
public:
    explicit MaxGoldMark(Ref<GameUI> ui)
        : ui(ui)
    {
        ui->IsPoppingGold = true;
    }
    // A copy would clear the flag when destroyed, while the first mark still stands.
    MaxGoldMark(const MaxGoldMark&) = delete;
    // Also runs when the coroutine is destroyed halfway, so a stopped notice can't leave the flag
    // set.
    ~MaxGoldMark()
    {
        if (ui)
            ui->IsPoppingGold = false;
    }

private:
    Ref<GameUI> ui;
};

Routine GameUI::PopMaxGoldCR()
{
    const MaxGoldMark mark(this);
    const Ref<UIZintText> balance = RootRefs->Currency->GoldValue;
    balance->SetText(GameCode::TOKEN("g_full"));
    co_await GameCode::WaitReal(MaxGoldTime);
    GameCode::JuiceColorIt(balance, {}, Colors::Yellow, 0.1f, {.PingPong = true, .Time = eTime::Real});
    // Read after the wait, so changes made while the notice stood are included.
    balance->SetText(GameCode::TEXT_K(Game->GetCurrency(eCurrency::Gold)));
}

// Texts over the fight

void GameUI::SpawnText(const Ref<UIZintText>& label, const std::string& text, Vec3 worldP, const TextLook& look)
{
    if (!RootRefs)
        return;
    const Ref<DamageText> shown = New<DamageText>();
    shown->Begin(label, text, worldP, look);
    Game->JuiceList.push_back(shown);
}
