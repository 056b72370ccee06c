#include "Data/Colors.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Presentation/Juice/ColorJuice.h"
#include "Presentation/FloatingTexts/DamageText.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Controls/UIZintImage.h"
#include "Presentation/Controls/UIZintText.h"
#include "Presentation/Views/UICurrencyRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Presentation/Animation/ZintAnimScript.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintRandom.h"
#include "Util/ZintTransformExtensions.h"
#include "Util/ZintVectorExtensions.h"

using GameCode::Game;

constexpr float ClipRate = 20;              // pictures a second
constexpr Vec2 FlightBend{-0.666f, 0.666f}; // shares of the way
constexpr Vec2 FlightTurn{10.666f, 66.6f};  // degrees
constexpr float MaxGoldTime = 2;

// Short animations

static Ref<ZintAnimClip> GetEffectClip(eAnimTag anim, const std::string& animName)
{
    const Ref<ZintAnimStorage> storage = Game->EffectStorage;
    if (!storage)
        return nullptr;
    return int(anim) > 0 ? storage->GetClipByTag(anim) : storage->GetClipByName(animName);
}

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
    ZintAnimScript& script = *image.Owner().FindOrAdd<ZintAnimScript>();
    script.OnFinished = onFinished;
    script.IgnoreTS = true; // many screens pause the game
    script.ClipTag = anim;
    script.Storage = Game->EffectStorage;
    script.ClipName = animName;
    script.SetEnabled(true); // the image may have a player of its own that is switched off
    script.PlayClip();
    return script;
}

Ref<UIZintImage> GameUI::SpawnUIAnimation1(
    const Ref<UIZintImage>& atTarget, eAnimTag anim, Color tint, float scale, const std::string& animName)
{
    const Ref<UIZintImage> copy = CopyForEffect(atTarget, scale);
    const auto destroy = [object = Ref<SceneObject>(&copy->Owner())] { GameCode::DestroyIt(object); };
    GameCode::Run(PlayAnimationCR(copy, GetEffectClip(anim, animName), ClipRate, tint, true, true, false, {}, destroy));
    return copy;
}

Ref<UIZintImage> GameUI::SpawnUIAnimation2(
    const Ref<UIZintImage>& atTarget, eAnimTag anim, Color tint, float scale, const std::string& animName)
{
    const Ref<UIZintImage> copy = CopyForEffect(atTarget, scale);
    copy->GetTransform().SetSiblingIndex(atTarget->GetTransform().SiblingIndex());
    PlayEffect(*copy, anim, animName, eFinishedAction::DestroySelf);
    return copy;
}

void GameUI::SpawnUIAnimation3(const Ref<UIZintImage>& target, std::optional<Vec2> position, eAnimTag anim, Color tint,
    eFinishedAction onFinished, float scale, float speed, const std::string& animName)
{
    SetScale(target, scale);
    ResetRotation(target);
    if (position)
        target->GetRect().SetAnchoredPosition(*position);
    Show(target);
    ZintAnimScript& script = PlayEffect(*target, anim, animName, onFinished);
    script.SetSpeed(speed);
    script.SetEnabled(true);
}

Routine GameUI::PlayAnimationCR(Ref<UIZintImage> icon, Ref<ZintAnimClip> clip, float fps, Color tint, bool ignoreTimescale,
    bool useNativeSize, bool loop, Predicate breakCondition, Action onFinished)
{
    const float frameTime = 1 / fps;
    const int count = clip ? clip->FrameCount() : 0;
    for (int i = 0; i < count; i = loop ? (i + 1) % count : i + 1) {
        icon->SetSprite(clip->Frames[size_t(i)].Texture);
        icon->SetColor(tint);
        if (useNativeSize)
            icon->SetNativeSize();
        if (ignoreTimescale)
            co_await GameCode::WaitReal(frameTime);
        else
            co_await GameCode::Wait(frameTime);
        if (!IsActiveInHierarchy(icon) || (breakCondition && breakCondition())) {
            if (icon)
                icon->SetSprite(clip->Frames[0].Texture);
            break;
        }
    }
    if (onFinished)
        onFinished();
}

// Icons that fly to where they are counted

static void Land(const Ref<UIZintImage>& icon, const GameUI::Action& onFinished)
{
    if (icon) {
        GameUI& ui = *GameCode::UI;
        if (!ui.LastSpark)
            ui.LastSpark = ui.SpawnUIAnimation1(icon, eAnimTag::HitSpark_1, Colors::White, 1.5f);
        GameCode::DestroyIt(&icon->Owner());
    }
    if (onFinished)
        onFinished();
}

static Ref<UIZintImage> Launch(const Ref<UIZintImage>& source, const Ref<Sprite>& sprite, Vec3 start, float scale)
{
    const Ref<UIZintImage> icon = GameCode::Instantiate(source, source->GetTransform().Parent());
    RectTransform& rect = icon->GetRect();
    rect.SetPivot({0.5f, 0.5f});
    rect.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    Show(icon);
    icon->SetEnabled(true);
    icon->SetSprite(sprite);
    icon->SetNativeSize();
    rect.SetPosition(start);
    rect.SetParent(GameCode::UI->RootT.Get());
    SetScale(icon, scale);
    return icon;
}

// When the source goes, the copies that have not left yet count as landed.
Routine GameUI::FlyToTargetCR(Ref<UIZintImage> source, Ref<Sprite> icon, Vec3 endP, int count, float interval, float duration,
    float angleVariance, float scale, std::optional<Vec3> controlP, Action onFinished)
{
    const Vec3 start = source ? source->position() : endP;
    for (int i = 0; i < count; ++i) {
        if (!source) {
            Land(nullptr, onFinished);
            continue;
        }
        const Ref<UIZintImage> copy = Launch(source, icon, start, scale);
        const float bend = ZintRandom::RandomValue(FlightBend), turn = ZintRandom::RandomValue(FlightTurn) * angleVariance;
        const Vec3 control = controlP.value_or(MidPointRandOffset(start.XY(), endP.XY(), bend, turn));
        const auto land = [copy, onFinished] { Land(copy, onFinished); };
        GameCode::Run(GameCode::MoveItWorldBezier(
            &copy->GetTransform(), start, [endP] { return endP; }, control, duration, true, land));
        co_await GameCode::WaitReal(interval);
    }
}

void GameUI::PopMaxGold()
{
    if (!IsPoppingGold)
        Hud->RunLocal(PopMaxGoldCR());
}

// Up while the notice stands in for the balance.
class MaxGoldMark {
public:
    explicit MaxGoldMark(Ref<GameUI> ui)
        : ui(ui)
    {
        ui->IsPoppingGold = true;
    }
    MaxGoldMark(const MaxGoldMark&) = delete;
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
    GameCode::JuiceColorIt(balance, {}, Colors::Yellow, 0.1f, true);
    balance->SetText(GameCode::TEXT_K(Game->GetCurrency(eCurrency::Gold)));
}

// Texts over the fight

void GameUI::SpawnText(const Ref<UIZintText>& label, const std::string& text, Vec3 worldP, std::optional<int> textSize,
    std::optional<Color> c1, std::optional<Color> c2, float textPop, float visibleDuration, bool doShake, bool changeColors,
    int poolId)
{
    if (!RootRefs)
        return;
    const Ref<DamageText> shown = New<DamageText>();
    shown->Begin(label, text, worldP, textSize, c1.value_or(Colors::White), c2.value_or(Colors::White), textPop, visibleDuration,
        doShake, changeColors, poolId);
    Game->JuiceList.push_back(shown);
}
