#include "Presentation/FloatingTexts/FightLayout.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Pets/PetInst_Base.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Colors.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/Views/PlayerRefs.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/FloatingTexts/DamageText.h"
#include "Presentation/FloatingTexts/HitStreakText.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIActionSlotRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Render/SpriteRenderer.h"
#include "UI/Font.h"
#include "UI/Run/UIHud.h"
#include "UI/StampedLetters.h"
#include "Util/ZintBoundsExtensions.h"
#include "Util/ZintTransformExtensions.h"

// How a kind of text finds its place.
struct FightLayout::Manner {
    float Lift = 0;                // from the text's position to the height that it wants
    float Lowest = 0, Highest = 1; // limits of the wanted height, as shares of the field's height
    float Floor = 0.34f;           // lowest height, as such a share: below it the text would hide the fighting bodies
    bool IsCentred = false;
    bool SparesHeads = false;    // avoids heads when it appears, and later if a small move is enough
    bool LeavesForHeads = false; // disappears when a small move is not enough to avoid a head
    Vec2 Cost;                   // of a step sideways, and of one up or down
    float Reach = 0;             // how far it may be moved when it appears
    float Nudge = 0;  // how far it may be moved later, in a frame; if that is not enough it disappears, and does not leap about
    float Air = 0;    // kept free at its left and right
    float Homing = 0; // units a frame by which it glides back to its wanted place when there is room again
};

const FightLayout::Manner FightLayout::Title{
    .Lowest = 0.76f, .Highest = 0.76f, .IsCentred = true, .Cost = {0.5f, 1}, .Reach = 200, .Nudge = 40, .Homing = 2};

constexpr float MostRise = 6;              // a text stays near the blow that it tells of
constexpr float FighterHead = 34;          // height below the fighter's bar that is kept free for his head
constexpr Rect BossHead{-32, -24, 64, 46}; // relative to the top of the boss's hit box; large, because he leans and rears
constexpr Rect BossBody{-32, -80, 64, 102};
constexpr float EmblemWidth = 24;

constexpr int QuietSize = 6, LightSize = 7, HeavySize = 9, GreatSize = 13; // font sizes of numbers
constexpr float HeavyBlow = 2;   // a blow is heavy if it does at least this many times the fighter's usual damage
constexpr int LongWordSize = 17; // font size of a word that is too wide for the road
constexpr float NumberAir = 4;   // free space beside a number, or two side by side would be read as one
constexpr float TwinsWithin = 90;
constexpr float OverHead = 5;
constexpr float FreshFrom = 0.5f; // a number is fresh while at least this share of its visible time is left

void FightLayout::DrawAt(RectTransform& rect, Vec2 point, Vec2 shift)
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
    static constexpr Manner Call{
        .Lowest = 0.9f, .Highest = 0.9f, .IsCentred = true, .Cost = {0.5f, 1}, .Reach = 200, .Nudge = 40};
    if (!GameCode::Game || !GameCode::UI || !GameCode::UI->HitText)
        return;
    const GameUI& ui = *GameCode::UI;
    unit = ui.CanvasScale();
    room.Clear(AreaOf(*Field, Field->LocalRect()));
    TakeFixtures();
    PlaceBars(true);
    EmblemPlate->Owner().SetActive(false);
    if (DamageText* call = DamageText::Running(GameCode::Game->FightJuice))
        PlaceText(call->Text, Call);
    // A screen can use the hit counter for a label of its own, which stays where it is.
    if (FadingText& counter = ui.HitText->Text; counter.TextLabel == ui.Hud->Refs->TextHits)
        PlaceBelow(counter);
    TakeBosses(BossHead);
    PlaceTitles();
    TakeFighterBar();
    PlaceBars(false);
    PlaceNumbers();
}

void FightLayout::TakeFixtures()
{
    const auto take = [this](const RectTransform& part) {
        if (part.Owner().IsActiveInScene())
            room.Take(AreaOf(part, part.LocalRect()));
    };
    for (const Ref<RectTransform>& part : Fixtures)
        take(*part);
    for (const Ref<UIZintImage>& seal : GameCode::UI->Hud->Refs->StatusIcons)
        take(seal->GetRect());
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

void FightLayout::TakeHeads()
{
    constexpr Vec2 Face{18, 18};
    constexpr float Hair = 3;
    if (!GameCode::Game->Battle)
        return;
    for (const Ref<EnemyInst>& enemy : GameCode::Game->Battle->Enemies)
        if (enemy->IsNormal() && !enemy->IsDead()) {
            const Vec2 shift = enemy->Shift();
            const Vec3 body = TopCenter(enemy->BodyBounds()); // the arms move the middle of the bounds away from the head
            const Vec3 top{(enemy->Position().x + body.x) / 2 + shift.x, body.y + shift.y};
            room.Take(Around(GameCode::GetUIPoint(top).XY() / unit - Vec2{0, Hair + Face.y / 2}, Face));
        }
}

void FightLayout::TakePet()
{
    constexpr float Trunk = 0.8f; // share of the pet's picture that its body fills
    const Ref<PetInst_Base>& pet = GameCode::Game->Pet;
    if (pet && pet->RefsValue && pet->RefsValue->Owner().IsActive())
        room.Take(Around(PlaceOf(*pet), pet->BodyBounds().Extents.XY() * 2 * Trunk));
}

void FightLayout::TakeBosses(Rect part)
{
    const Ref<GameBattle>& battle = GameCode::Game->Battle;
    if (!battle)
        return;
    for (const Ref<EnemyInst>& boss : {battle->ActiveBoss, battle->ActiveMiniboss})
        if (boss && boss->RefsValue) {
            // Not the picture's bounds, because they include the boss's weapon.
            const CollisionBox& body = *boss->RefsValue->HitBox;
            const Vec3 top = body.GetTransform().Position() + Vec3(boss->Shift()) + Vec3(0, body.Offset.y + body.Size.y / 2);
            room.Take(Moved(part, GameCode::GetUIPoint(top).XY() / unit));
        }
}

// Texts

// Places a text on the road, where nobody stands: the hit counter, or the praise that replaces it at the end of a streak.
void FightLayout::PlaceBelow(FadingText& text)
{
    if (text.HitState == eFadeState::Invisible)
        return;
    Label& label = text.TextLabel->GetLabel();
    label.SetEnabled(true);
    if (text.TextLabel->size() > LongWordSize && label.TextArea().w > CounterHome->LocalRect().w)
        text.TextLabel->SetSize(LongWordSize);
    RectTransform& rect = label.GetRect();
    const Vec2 way = AreaOf(*CounterHome, CounterHome->LocalRect()).Center() - rect.Position().XY() / unit;
    DrawAt(rect, label.TextArea().Center() - rect.LocalRect().Min(), way);
}

// Visits first the texts that already have a place, so that they keep it, then the new ones. In both groups the newest text comes
// first, because it has not begun to rise.
template <class Visit> static void ForTexts(bool numbers, Visit visit)
{
    const List<Ref<BaseJuice>>& juices = GameCode::Game->JuiceList;
    for (const bool standing : {true, false})
        for (auto juice = juices.rbegin(); juice != juices.rend(); ++juice) {
            DamageText* text = DamageText::Running(*juice);
            if (text && text != GameCode::Game->FightJuice.Get() && text->IsFromPool == numbers
                && text->Text.Berth.IsFound == standing && !text->Text.Berth.HasLeft)
                visit(*text);
        }
}

void FightLayout::PlaceTitles()
{
    // The other titles wait while the call to fight shows.
    const bool callsToFight = DamageText::Running(GameCode::Game->FightJuice);
    const UIHudRefs& hud = *GameCode::UI->Hud->Refs;
    ForTexts(false, [&](DamageText& title) {
        if (title.HitText() == hud.StreakText) {
            PlaceBelow(title.Text);
            hud.TextHits->GetLabel().SetEnabled(false);
        } else if (callsToFight)
            title.HitText()->GetLabel().SetEnabled(false);
        else
            PlaceText(title.Text, Title);
    });
}

static void Dismiss(DamageText& number)
{
    number.Text.Berth.HasLeft = true;
    number.HitText()->GetLabel().SetEnabled(false);
}

// Returns whether a quiet number must go: each victim has at most one, and none beside a number of the fighter's own blows.
bool FightLayout::IsDrownedOut(const DamageText& number) const
{
    return number.IsQuiet && number.Victim && std::ranges::any_of(numbers, [&](const DamageText* other) {
        return other && other != &number && other->Victim == number.Victim && !other->Text.Berth.HasLeft
            && (!other->IsQuiet || (other->Text.Berth.IsFound && !number.Text.Berth.IsFound));
    });
}

// Returns whether a quiet number is far from its victim: a small number that hangs alone looks like a sign of the street.
bool FightLayout::IsLeftBehind(const DamageText& number) const
{
    constexpr float Farthest = 24; // greatest distance of a number above the victim's head
    if (!number.IsQuiet || number.Weight <= 0)
        return false;
    if (!number.Victim || !number.Victim->RefsValue)
        return true;
    const Vec2 victim = PlaceOf(*number.Victim);
    const TextBerth& berth = number.Text.Berth;
    const RectTransform& rect = number.HitText()->GetLabel().GetRect();
    const float height = rect.Parent()->TransformPoint(number.Text.HitOriginalPos).y / unit + berth.Shift.y;
    const Rect field = room.Field();
    return victim.x < field.x || victim.x > field.Max().x
        || (berth.IsFound && height > victim.y + number.Victim->BodyBounds().Extents.y + Farthest);
}

// Sets the size of a number's letters. A heavy blow is never quiet, and only the heaviest one may have the largest letters.
static void SizeLetters(DamageText& number, float heaviest)
{
    if (number.Weight <= 0)
        return;
    UIZintText& label = *number.HitText();
    if (!number.Text.Berth.IsFound) {
        const bool isHeavy = number.Weight >= GameCode::Game->Player->GetDamage() * HeavyBlow;
        number.IsQuiet &= !isHeavy;
        label.SetSize(number.IsQuiet ? QuietSize : label.size() >= GreatSize ? GreatSize : isHeavy ? HeavySize : LightSize);
    }
    if (number.Weight < heaviest)
        label.SetSize(std::min(label.size(), HeavySize));
}

// Shows a few numbers, each only once, and the heaviest blow in the largest letters.
void FightLayout::PlaceNumbers()
{
    static constexpr Manner Number{.Lift = 2,
        .Lowest = 0.36f,
        .Highest = 0.54f,
        .SparesHeads = true,
        .Cost = {1.2f, 1},
        .Reach = 60,
        .Nudge = 9,
        .Air = NumberAir};
    static constexpr Manner OverVictim{.SparesHeads = true, .Cost = {1, 1}, .Reach = 28, .Nudge = 9, .Air = NumberAir};
    static constexpr Manner Quiet{
        .SparesHeads = true, .LeavesForHeads = true, .Cost = {1, 1}, .Reach = 20, .Nudge = 4, .Air = NumberAir};
    static constexpr Manner AtBoss{// over the boss's head or beside him, because his face may be as large as he is
        .Lowest = 0.6f,
        .Highest = 0.75f,
        .Cost = {1, 0.8f},
        .Reach = 140,
        .Nudge = 9,
        .Air = NumberAir};
    const Ref<GameBattle>& battle = GameCode::Game->Battle;
    const bool facesBoss = battle && (battle->ActiveBoss || battle->ActiveMiniboss);
    if (facesBoss)
        TakeBosses(BossBody);
    numbers = {};
    ForTexts(true, [this](DamageText& number) { Admit(number); });
    const auto weightOf = [](const DamageText* it) { return it ? it->Weight : 0; };
    std::ranges::sort(numbers, std::greater(), weightOf);
    for (DamageText* number : numbers) {
        if (!number)
            continue;
        SizeLetters(*number, weightOf(numbers[0]));
        if (!number->Text.Berth.IsFound)
            Launch(*number);
        FollowVictim(*number);
        if (IsDrownedOut(*number) || IsLeftBehind(*number)) {
            Dismiss(*number);
            continue;
        }
        const bool bursts
            = number->HitText()->size() >= GreatSize && number->Text.HitColor2 == Colors::Magenta; // a critical blow
        Dress(number->HitText(), bursts ? "TextCritical" : number->IsQuiet ? "TextQuiet" : "TextStamped");
        PlaceText(number->Text,
            facesBoss && number->Weight > 0 ? AtBoss
                : number->IsQuiet           ? Quiet
                : number->Victim            ? OverVictim
                                            : Number);
        if (!number->Text.Berth.IsFound)
            Dismiss(*number);
    }
}

void FightLayout::Launch(DamageText& number) const
{
    Label& label = number.HitText()->GetLabel();
    const bool isNumber = label.Text().find_first_not_of("0123456789.+KMBT") == std::string::npos;
    label.SetFont(isNumber && !number.IsQuiet ? DigitFont : WordFont);
    const Ref<PlayerInst>& player = GameCode::Game->Player;
    const Ref<EnemyInst>& victim = number.Victim;
    if (!victim || !victim->RefsValue || !player || !player->RefsValue)
        return;
    number.VictimPlace = PlaceOf(*victim);
    const bool isLeftOfFighter = number.VictimPlace.x * unit < GameCode::GetUIPoint(player->T().Position()).x;
    number.Throw = number.IsQuiet ? 0 : isLeftOfFighter ? -1 : 1;
    TextBerth& berth = number.Text.Berth;
    berth.Aside = number.VictimPlace.x - label.GetRect().Position().x / unit;
    if (victim->IsNormal())
        berth.Height = number.VictimPlace.y + victim->BodyBounds().Extents.y + OverHead;
}

Vec2 FightLayout::PlaceOf(const ActorInst& actor) const
{
    const SpriteRenderer& body = *actor.RefsValue->BodyR;
    return GameCode::GetUIPoint(body.GetBounds().Center + Vec3(body.Shift())).XY() / unit;
}

void FightLayout::FollowVictim(DamageText& number) const
{
    if (!number.Victim || !number.Victim->RefsValue)
        return;
    Vec2 place = PlaceOf(*number.Victim);
    place.y = std::max(place.y, number.VictimPlace.y); // the number does not fall with the victim
    const Vec2 way = place - std::exchange(number.VictimPlace, place);
    number.Text.Berth.Shift += way;
    number.Text.Berth.Ceiling += way.y;
}

// Gives the number one of the few slots. A number with the same text nearby is replaced if it has been read, and otherwise stays
// in place of the new one. When all slots are taken, the lightest number goes.
void FightLayout::Admit(DamageText& number)
{
    const auto isTwin = [&](const DamageText* other) {
        return other && other->HitText()->text() == number.HitText()->text()
            && std::abs(other->Text.HitOriginalPos.x - number.Text.HitOriginalPos.x) < TwinsWithin;
    };
    const auto rankOf = [](const DamageText* it) {
        return !it ? -1 : it->Text.HitState == eFadeState::FadingOut ? 0 : it->Weight > 0 ? it->Weight : INFINITY;
    };
    auto place = std::ranges::find_if(numbers, isTwin);
    bool wins = false;
    if (place != numbers.end()) {
        const FadingText& twin = (*place)->Text;
        wins = twin.HitState == eFadeState::FadingOut || (twin.HitState == eFadeState::Visible && twin.HitTicker < FreshFrom);
    } else {
        place = std::ranges::min_element(numbers, {}, rankOf);
        wins = rankOf(&number) > rankOf(*place);
    }
    if (DamageText* loser = wins ? std::exchange(*place, &number) : &number)
        Dismiss(*loser);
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
    const Vec2 size = letters.Size() + (look ? look->Margin() * 2 : Vec2{}) + Vec2{emblem + 2 * manner.Air, 0};
    const Rect own
        = Around(rect.Parent()->TransformPoint(text.HitOriginalPos).XY() / unit, {std::min(size.x, field.w - 1), size.y});

    const float height = own.Center().y;
    const float usual = std::clamp(height + manner.Lift, field.y + field.h * manner.Lowest, field.y + field.h * manner.Highest);
    const Vec2 home{manner.IsCentred ? field.Center().x - own.Center().x : berth.Aside, berth.Height.value_or(usual) - height};
    const auto glide = [&](float from, float to) { return std::clamp(to, from - manner.Homing, from + manner.Homing); };
    berth.Shift = berth.IsFound
        ? Vec2{glide(berth.Shift.x, home.x), std::min(glide(berth.Shift.y, home.y), berth.Ceiling - height)}
        : home;
    const bool isSettled = berth.IsFound && text.HitState != eFadeState::FadingIn;
    room.SetField({field.x, field.y + field.h * manner.Floor, field.w, field.h * (1 - manner.Floor)});
    const size_t before = room.Count();
    if (manner.SparesHeads) {
        TakeHeads();
        TakePet();
    }
    const auto wayOut
        = [&] { return room.WayOut(Moved(own, berth.Shift), manner.Cost, isSettled ? manner.Nudge : manner.Reach); };
    std::optional<Vec2> way = wayOut();
    room.Release(before, room.Count());
    if (!way && berth.IsFound && manner.SparesHeads && !manner.LeavesForHeads)
        way = wayOut();
    room.SetField(field);
    berth.HasLeft = berth.IsFound && !way;
    label.SetEnabled(way.has_value());
    if (!way)
        return;
    berth.Shift += *way;
    berth.Ceiling = std::max(berth.Ceiling,
        height + (isSettled ? berth.Shift.y : std::max(berth.Shift.y, home.y) + (manner.IsCentred ? 0 : MostRise)));
    berth.IsFound = true;
    const Rect taken = Moved(own, berth.Shift);
    room.Take(taken);
    DrawAt(rect, letters.Center() - rect.LocalRect().Min(), berth.Shift + Vec2{emblem / 2, 0});
    if (emblem > 0 && look && !look->MomentOf(label.GetColor(), 1).Tones.empty())
        PlaceEmblem({taken.x + emblem / 2 + 2, taken.Center().y});
}

void FightLayout::PlaceEmblem(Vec2 middle)
{
    EmblemPlate->Owner().SetActive(true);
    Emblem->SetNativeSize();
    EmblemPlate->SetPosition(Vec3(Vec2{std::round(middle.x), std::round(middle.y)} * unit));
}
