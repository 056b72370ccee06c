#include "Presentation/FloatingTexts/FightLayout.h"
#include "Combat/Player/PlayerInst.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/Views/PlayerRefs.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/FloatingTexts/DamageText.h"
#include "Presentation/FloatingTexts/HitStreakText.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIActionSlotRefs.h"
#include "Presentation/Views/UICmpBarRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Render/SpriteRenderer.h"
#include "UI/Canvas.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintTransformExtensions.h"

// How a kind of text finds its place.
struct FightLayout::Manner {
    Vec2 Margin;      // round its letters: their outline, their band, and air
    Vec2 Lift;        // from its position to where it would like to be
    float Lowest = 0; // share of the field's height: it would not like to begin below
    bool KeepsRight = false;
    Vec2 Cost;       // of a step aside, and of one up or down
    float Reach = 0; // as it comes
    float Nudge = 0; // once it stands. Where that is not enough it goes, and does not leap about.
};

constexpr float MostHeldBack = 40; // a text that rises waits under what is above it; so far behind its position, it has left
constexpr float BarReach = 8, BossBarReach = 120;
constexpr float FighterHead = 20; // below his bar: it is kept free, too
constexpr Vec2 BarMargin{0.5f, 0.5f};
constexpr float Ajar = 0.6f; // share of a bar's height as it begins to open

static Rect Moved(Rect area, Vec2 by)
{
    return {area.x + by.x, area.y + by.y, area.w, area.h};
}

static Rect Around(Vec2 middle, Vec2 size)
{
    return {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
}

// Draws that point of the rectangle, counted from its corner, so far from its position, at any scale.
static void DrawAt(RectTransform& rect, Vec2 point, Vec2 shift)
{
    const Vec2 size = rect.Size(), scale = rect.LocalScale().XY();
    rect.SetPivot({(point.x - shift.x / scale.x) / size.x, (point.y - shift.y / scale.y) / size.y});
}

Rect FightLayout::AreaOf(const RectTransform& rect, Rect local) const
{
    const Vec2 min = rect.TransformPoint(local.Min()).XY() / unit, max = rect.TransformPoint(local.Max()).XY() / unit;
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

void FightLayout::LateTick()
{
    static constexpr Manner Counter{
        .Margin = {13, 5}, .Lift = {0, -4}, .KeepsRight = true, .Cost = {1, 3}, .Reach = 160, .Nudge = 160};
    if (!GameCode::Game || !GameCode::UI || !GameCode::UI->HitText)
        return;
    const GameUI& ui = *GameCode::UI;
    unit = ui.CanvasScale();
    room.Clear(AreaOf(*Field, Field->LocalRect()));
    TakeFixtures();
    PlaceBars(true);
    if (FadingText& counter = ui.HitText->Text; counter.TextLabel == ui.Hud->Refs->TextHits) // else a screen has borrowed it
        PlaceText(counter, Counter);
    PlaceTexts(false);
    TakeFighterBar();
    PlaceBars(false);
    PlaceTexts(true);
}

void FightLayout::TakeFixtures()
{
    const auto take = [this](const RectTransform& part) {
        if (part.Owner().IsActiveInScene())
            room.Take(AreaOf(part, part.LocalRect()));
    };
    for (const Ref<RectTransform>& part : Fixtures)
        take(*part);
    take(GameCode::UI->RootRefs->SpecialEventBG->GetRect());
    for (const Ref<UIActionSlotRefs>& slot : GameCode::UI->ActionSlots)
        take(static_cast<const RectTransform&>(slot->GetTransform()));
}

void FightLayout::TakeFighterBar()
{
    const Ref<PlayerInst>& player = GameCode::Game->Player;
    if (!player || !player->RefsValue || !player->IsHealthBarVisible())
        return;
    const Bounds bar = player->Refs()->HealthBarBG->GetBounds();
    const Vec2 min = GameCode::GetUIPoint(bar.Min()).XY() / unit, max = GameCode::GetUIPoint(bar.Max()).XY() / unit;
    room.Take({min.x, min.y - FighterHead, max.x - min.x, max.y - min.y + FighterHead});
}

// Texts

// Those that stand keep their places against those that come. Among them the newest go first: they have not begun to rise.
void FightLayout::PlaceTexts(bool numbers)
{
    static constexpr Manner Title{.Margin = {10, 5}, .Lowest = 0.64f, .Cost = {3, 1}, .Reach = 200, .Nudge = 200};
    static constexpr Manner Number{.Margin = {3.5f, 2}, .Lift = {0, 6}, .Cost = {1.3f, 1}, .Reach = 60, .Nudge = 9};
    const List<Ref<BaseJuice>>& juices = GameCode::Game->JuiceList;
    for (const bool standing : {true, false})
        for (auto juice = juices.rbegin(); juice != juices.rend(); ++juice) {
            DamageText* text = DamageText::Running(*juice);
            if (text && text->IsFromPool == numbers && text->Text.Berth.IsFound == standing)
                PlaceText(text->Text, numbers ? Number : Title);
        }
}

void FightLayout::PlaceText(FadingText& text, const Manner& manner)
{
    TextBerth& berth = text.Berth;
    if (text.HitState == eFadeState::Invisible || berth.HasLeft || !text.TextLabel)
        return;
    Label& label = text.TextLabel->GetLabel();
    RectTransform& rect = label.GetRect();
    const Rect field = room.Field(), letters = label.TextArea();

    // It needs the room of its pop from the first, and pops no wider than the field.
    const bool isComing = text.HitState == eFadeState::FadingIn;
    const Vec2 size = letters.Size() + manner.Margin * 2;
    const float widest = (field.w - 1) / size.x;
    if (rect.LocalScale().x > widest)
        SetScale(text.TextLabel, widest);
    const float scale = isComing ? std::min(text.PopInScale, widest) : rect.LocalScale().x;
    const Rect own = Around(rect.Parent()->TransformPoint(text.HitOriginalPos).XY() / unit, size * scale);

    if (!berth.IsFound) {
        berth.Shift = manner.Lift;
        berth.Shift.y = std::max(berth.Shift.y, field.y + field.h * manner.Lowest - own.Center().y);
    }
    if (manner.KeepsRight)
        berth.Shift.x = field.Max().x - own.Max().x;
    const float reach = berth.IsFound && !isComing ? manner.Nudge : manner.Reach;
    const std::optional<Vec2> way = room.WayOut(Moved(own, berth.Shift), manner.Cost, reach);
    if (way) {
        berth.Shift += *way;
        if (!std::exchange(berth.IsFound, true) || isComing)
            berth.FirstLift = berth.Shift.y;
    }
    berth.HasLeft = berth.IsFound && (!way || berth.Shift.y < berth.FirstLift - MostHeldBack);
    label.SetEnabled(way && !berth.HasLeft);
    if (!label.IsEnabled())
        return;
    room.Take(Moved(own, berth.Shift));
    DrawAt(rect, letters.Center() - rect.LocalRect().Min(), berth.Shift);
}

// Bars

void FightLayout::PlaceBars(bool ofBosses)
{
    for (Transform* child : GameCode::UI->RootRefs->CmpParent->Children())
        if (const Ref<UICmpBarRefs> bar = child->Owner().Find<UICmpBarRefs>(); bar && bar->IsOfBoss == ofBosses)
            PlaceBar(*bar);
}

// A boss's bar stands over him in the top row, the one height that is above every boss whatever he does. It ends with him.
void FightLayout::PlaceBar(UICmpBarRefs& bar)
{
    bar.BarGroup->Alpha = 0;
    if (bar.Openness <= 0 || (bar.IsOfBoss && bar.BarFill->FillAmount <= 0))
        return;
    auto& rect = static_cast<RectTransform&>(*bar.T);
    const Rect own = Around(rect.Position().XY() / unit, rect.Size() + BarMargin * 2);
    const Vec2 lift{0, bar.IsOfBoss ? room.Field().Max().y - own.Max().y : 0};
    const std::optional<Vec2> way = room.WayOut(Moved(own, lift), {1, 1}, bar.IsOfBoss ? BossBarReach : BarReach);
    if (!way)
        return;
    room.Take(Moved(own, lift + *way));
    // It opens like a shutter: half clear, it would take on the colours of the signs behind it.
    bar.BarGroup->Alpha = 1;
    SetScaleY(bar.T, std::min(Ajar + bar.Openness, 1.f));
    DrawAt(rect, rect.Size() / 2, lift + *way);
}
