#include "Presentation/FloatingTexts/DamageText.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Controls/UIZintText.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Save/Records/SavedData.h"
#include "Util/GameObjectPool.h"
#include "Util/ZintRandom.h"
#include "Util/ZintTransformExtensions.h"

constexpr float RisesFrom = 0.5f;  // share of its time that is left
constexpr float RiseGrowth = 8;    // units a frame, each second
constexpr float ColorSpeed = 0.1f; // the last colour at half of its time
constexpr Vec2 NumberGap{3, 2};
constexpr int NumbersHeeded = 10; // the newest
constexpr float AboveSpark = 6;
constexpr float BossBarFrom = 40; // the width of no common bar
constexpr float CounterFrom = 80; // from the middle: no step to the right, or they rise behind the hit counter
constexpr float SkullWidth = 9;   // beside a boss's bar

// Where the letters may stand, in their own widths and heights from there; the best first.
constexpr Vec2 Stands[] = {{0, 0}, {0, 1}, {0, 2}, {-1, 0.3f}, {1, 0.3f}, {-1, 1.3f}, {1, 1.3f}, {-1, 2.3f}, {1, 2.3f}, {0, 3}};

static Vec2 MiddleOf(const RectTransform& label)
{
    return label.LocalPosition2() + label.LocalRect().Min() + label.Size() / 2;
}

static float CoverOfBossBars(Vec2 middle, Vec2 room)
{
    const auto& bars = GameCode::UI->RootRefs->CmpParent;
    if (!bars)
        return 0;
    float sum = 0;
    for (const Transform* child : bars->Children()) {
        const auto* bar = child->IsRect() ? static_cast<const RectTransform*>(child) : nullptr;
        if (!bar || bar->Size().x < BossBarFrom || !bar->Owner().IsActive())
            continue;
        const Vec2 apart = MiddleOf(*bar) - middle;
        const Vec2 reach = (room + bar->Size()) / 2 + Vec2{SkullWidth, 0};
        sum += std::max(reach.x - std::abs(apart.x), 0.f) * std::max(reach.y - std::abs(apart.y), 0.f);
    }
    return sum;
}

// Moves the letters off the label's pivot, to where they cover the least of the numbers that came before, and of a boss's bar.
// Numbers of one row need the width that they have as they pop, or they read as one.
static void StandClear(RectTransform& label, Vec2 room, float popScale)
{
    const auto offsetOf = [=](Vec2 stand) { return Vec2{stand.x * room.x, stand.y * room.y + AboveSpark}; };
    const RecycledVector<Transform*>& labels = label.Parent()->Children();
    const auto covered = [&](Vec2 stand) {
        float sum = 0;
        for (const Transform* other : std::span(labels).last(std::min<size_t>(labels.size(), NumbersHeeded + 1)))
            if (other != &label && other->IsRect() && other->Owner().IsActive()) {
                const Vec2 apart = MiddleOf(static_cast<const RectTransform&>(*other)) - label.LocalPosition2() - offsetOf(stand);
                sum += std::max(room.x * popScale - std::abs(apart.x), 0.f) * std::max(room.y - std::abs(apart.y), 0.f);
            }
        sum += CoverOfBossBars(label.LocalPosition2() + offsetOf(stand), room);
        const float right = label.LocalPosition2().x + offsetOf(stand).x + room.x / 2;
        return sum + std::max(right - CounterFrom, 0.f) * room.y * (stand.x > 0 ? 2 : 0);
    };
    const Vec2 offset = offsetOf(std::ranges::min(Stands, {}, covered));
    label.SetPivot({0.5f - offset.x / label.Size().x, 0.5f - offset.y / label.Size().y});
}

void DamageText::Begin(const Ref<UIZintText>& label, const std::string& text, Vec3 worldP, std::optional<int> fontSize, Color c1,
    Color c2, float textPop, float visibleDuration, bool doShake, bool changeColors, int poolId)
{
    BaseJuice::Begin();
    Speed = RiseGrowth;
    Acceleration = 0;
    ReturnLabel();
    Text.TextLabel = label ? label : TakeLabel();
    Target = Text.TextLabel;

    UIZintText& shown = *Text.TextLabel;
    shown.transform().SetSiblingIndex(std::numeric_limits<int>::max());
    SetScale(1);
    shown.SetAlpha(1);
    shown.Show(text);
    if (fontSize)
        shown.SetSize(*fontSize);
    const Vec3 place = GameCode::GetUIPoint(worldP + Vec3(0, float(ZintRandom::Inclusive(6, 14))));
    shown.SetPosition(place);
    if (IsFromPool && shown.transform().Parent()) {
        StandClear(shown.transform(), shown.GetLabel().TextSize() + NumberGap, 1 + textPop);
        shown.SetPosition(place);
    }

    Text.HitColor1 = c1;
    Text.HitColor2 = c2;
    Text.ChangeColors = changeColors;
    Text.ColorSpeed = ColorSpeed;
    Text.DoShake = doShake;
    Text.PopInScale = 1 + textPop;
    Text.VisibleDuration = visibleDuration;
    Text.Begin();
}

void DamageText::Tick(float dt)
{
    if (Text.HitState == eFadeState::Visible || Text.HitState == eFadeState::FadingOut)
        Acceleration += Speed * dt;
    if (Text.HitState == eFadeState::FadingOut || (Text.HitState == eFadeState::Visible && Text.HitTicker <= RisesFrom))
        Text.HitOriginalPos.y += GameCode::Game->GetGlobalTimeScale() * Acceleration;
    Text.Tick(dt);
    if (Text.HitState == eFadeState::Invisible)
        Finished();
}

void DamageText::Finished()
{
    BaseJuice::Finished();
    Text.Hide();
    ReturnLabel();
}

// Labels of the pool that are new still have the letters of their template.
Ref<UIZintText> DamageText::TakeLabel()
{
    const Ref<SceneObject> item = GameCode::Game->DamageTextPool_1->GetItem();
    IsFromPool = true;
    GameCode::UI->UpdateFonts(item->GetTransform(), eLanguage::English, GameCode::Game->SaveData->Language);
    return item->Find<UIZintText>();
}

void DamageText::ReturnLabel()
{
    if (IsFromPool && Text.TextLabel)
        GameCode::Game->DamageTextPool_1->RestoreItem(&Text.TextLabel->Owner());
    IsFromPool = false;
}
