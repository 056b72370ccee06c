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
#include "UI/StampedLetters.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintTransformExtensions.h"

// How a kind of text finds its place.
struct FightLayout::Manner {
    float Lift = 0;                // from its position to where it would like to be
    float Lowest = 0, Highest = 1; // shares of the field's height: it would like to begin between them
    bool KeepsRight = false;
    Vec2 Cost;       // of a step aside, and of one up or down
    float Reach = 0; // as it comes
    float Nudge = 0; // once it stands. Where that is not enough it goes, and does not leap about.
};

const FightLayout::Manner FightLayout::Title{.Lowest = 0.66f, .Cost = {3, 1}, .Reach = 200, .Nudge = 200};

constexpr float MostRise = 10; // a text stays near the blow that it tells of
constexpr float BarReach = 8, BossBarReach = 120;
constexpr float FighterHead = 20; // below his bar: it is kept free, too
constexpr Vec2 BossHead{30, 30};
constexpr Vec2 BarMargin{0.5f, 0.5f};
constexpr float Ajar = 0.15f;     // a bar is drawn whole from here on: half clear, it would take on the colours behind it
constexpr float LastChunk = 0.5f; // an emptied bar goes when so little is left of what the last blow took
constexpr float EmblemWidth = 26;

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

static FightLayout* OfHud()
{
    const Ref<UIHud>& hud = GameCode::UI->Hud;
    return hud && hud->Refs ? hud->Refs->Owner().Find<FightLayout>() : nullptr;
}

void FightLayout::Dress(const Ref<UIZintText>& text, std::string_view look)
{
    if (const FightLayout* layout = OfHud())
        for (const Ref<Material>& material : layout->Looks)
            if (material->Name == look)
                text->GetLabel().SetMaterial(material);
}

void FightLayout::DressTitle(std::string_view look, Ref<Sprite> emblem)
{
    if (const FightLayout* layout = OfHud()) {
        Dress(GameCode::UI->Hud->Refs->TextLevel, look);
        layout->Emblem->SetSprite(emblem);
    }
}

void FightLayout::LateTick()
{
    static constexpr Manner Counter{
        .Lift = -4, .KeepsRight = true, .Cost = {1, 3}, .Reach = 160, .Nudge = 160};
    if (!GameCode::Game || !GameCode::UI || !GameCode::UI->HitText)
        return;
    const GameUI& ui = *GameCode::UI;
    unit = ui.CanvasScale();
    room.Clear(AreaOf(*Field, Field->LocalRect()));
    TakeFixtures();
    PlaceBars(true);
    Emblem->SetEnabled(false);
    if (DamageText* call = DamageText::Running(GameCode::Game->FightJuice))
        PlaceText(call->Text, Title);
    if (FadingText& counter = ui.HitText->Text; counter.TextLabel == ui.Hud->Refs->TextHits) // else a screen has borrowed it
        PlaceText(counter, Counter);
    PlaceTexts(false);
    TakeFighterBar();
    PlaceBars(false);
    TakeBossHeads();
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

// The position of a boss's bar is the top of his head.
void FightLayout::TakeBossHeads()
{
    for (Transform* child : GameCode::UI->RootRefs->CmpParent->Children())
        if (const Ref<UICmpBarRefs> bar = child->Owner().Find<UICmpBarRefs>(); bar && bar->Openness > 0 && bar->IsOfBoss)
            room.Take(Around(child->Position().XY() / unit - Vec2{0, BossHead.y / 2}, BossHead));
}

// Texts

// Those that stand keep their places against those that come. Among them the newest go first: they have not begun to rise.
void FightLayout::PlaceTexts(bool numbers)
{
    static constexpr Manner Number{.Lift = 6, .Lowest = 0.47f, .Highest = 0.62f, .Cost = {1, 1.2f}, .Reach = 60, .Nudge = 9};
    const List<Ref<BaseJuice>>& juices = GameCode::Game->JuiceList;
    for (const bool standing : {true, false})
        for (auto juice = juices.rbegin(); juice != juices.rend(); ++juice) {
            DamageText* text = DamageText::Running(*juice);
            if (text && text != GameCode::Game->FightJuice.Get() && text->IsFromPool == numbers && text->Text.Berth.IsFound == standing)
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

    const auto* look = dynamic_cast<const StampedLetters*>(label.GetMaterial().Get());
    const float emblem = text.TextLabel == GameCode::UI->Hud->Refs->TextLevel && Emblem->GetSprite() ? EmblemWidth : 0;
    const Vec2 size = letters.Size() + (look ? look->Margin() * 2 : Vec2{}) + Vec2{emblem, 0};
    const Rect own
        = Around(rect.Parent()->TransformPoint(text.HitOriginalPos).XY() / unit, {std::min(size.x, field.w - 1), size.y});

    const float height = own.Center().y;
    if (berth.IsFound)
        berth.Shift.y = std::min(berth.Shift.y, berth.Ceiling - height);
    else
        berth.Shift.y
            = std::clamp(height + manner.Lift, field.y + field.h * manner.Lowest, field.y + field.h * manner.Highest) - height;
    if (manner.KeepsRight)
        berth.Shift.x = field.Max().x - own.Max().x;
    const bool isSettled = berth.IsFound && text.HitState != eFadeState::FadingIn;
    const std::optional<Vec2> way = room.WayOut(Moved(own, berth.Shift), manner.Cost, isSettled ? manner.Nudge : manner.Reach);
    berth.HasLeft = berth.IsFound && !way;
    label.SetEnabled(way.has_value());
    if (!way)
        return;
    berth.Shift += *way;
    berth.Ceiling = isSettled ? std::max(berth.Ceiling, height + berth.Shift.y) : height + berth.Shift.y + MostRise;
    berth.IsFound = true;
    const Rect taken = Moved(own, berth.Shift);
    room.Take(taken);
    DrawAt(rect, letters.Center() - rect.LocalRect().Min(), berth.Shift + Vec2{emblem / 2, 0});
    if (emblem > 0 && look && !look->MomentOf(label.GetColor(), 1).Tones.empty())
        PlaceEmblem({taken.x + emblem / 2 + 5, taken.Center().y});
}

void FightLayout::PlaceEmblem(Vec2 middle)
{
    Emblem->SetEnabled(true);
    Emblem->SetNativeSize();
    Emblem->SetPosition(Vec3(Vec2{std::round(middle.x), std::round(middle.y)} * unit));
}

// Bars

void FightLayout::PlaceBars(bool ofBosses)
{
    for (Transform* child : GameCode::UI->RootRefs->CmpParent->Children())
        if (const Ref<UICmpBarRefs> bar = child->Owner().Find<UICmpBarRefs>(); bar && bar->IsOfBoss == ofBosses)
            PlaceBar(*bar);
}

// A boss's bar hangs in the middle of the top row, under his name. It ends with him.
void FightLayout::PlaceBar(UICmpBarRefs& bar)
{
    bar.BarGroup->Alpha = 0;
    if (bar.Openness < Ajar || (bar.BarFill->FillAmount <= 0 && (bar.IsOfBoss || bar.BarBG->FillAmount < LastChunk)))
        return;
    auto& rect = static_cast<RectTransform&>(*bar.T);
    const Rect field = room.Field(), own = Around(rect.Position().XY() / unit, rect.Size() + BarMargin * 2);
    const Vec2 lift = bar.IsOfBoss ? Vec2{field.Center().x - own.Center().x, field.Max().y - own.Max().y} : Vec2{};
    const std::optional<Vec2> way = room.WayOut(Moved(own, lift), {1, 1}, bar.IsOfBoss ? BossBarReach : BarReach);
    if (!way)
        return;
    const Rect taken = Moved(own, lift + *way);
    room.Take(taken);
    bar.BarGroup->Alpha = 1;
    const Vec2 corner = taken.Min() + BarMargin, onGrid{std::floor(corner.x + 0.6f), std::floor(corner.y + 0.6f)};
    DrawAt(rect, rect.Size() / 2, lift + *way + onGrid - corner);
}
