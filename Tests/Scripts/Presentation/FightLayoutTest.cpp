/*
 * Checks where the texts and bars that float over a fight end up on the screen. One plain test
 * covers the search for free room; the tests of the fixture call Start() first, set up enemies,
 * blows or titles, let frames pass and then measure the picture. WhatFloats turns what is shown
 * into named rectangles in canvas units, and FirstFault and Shows judge that list. Texts are found
 * again by their exact wording, so a text that is looked up needs a wording of its own. Limits are
 * written in layout units and meet the measured values through CanvasScale.
 */
#include "Presentation/FloatingTexts/FightLayout.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Enemies/EnemyInst.h"
#include "Combat/Pets/PetInst_Base.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Colors.h"
#include "Data/Texts/GameLOC.h"
#include "Data/Texts/Texts.h"
#include "Gallery/Gallery.h"
#include "Game/Views/PlayerRefs.h"
#include "Game/World/GameCamera.h"
#include "Presentation/FloatingTexts/DamageText.h"
#include "Presentation/FloatingTexts/HitStreakText.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Views/UICmpBarRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Render/SpriteRenderer.h"
#include "Scripts/GameTest.h"
#include "Situation/Sparring.h"
#include "UI/Canvas.h"
#include "UI/StampedLetters.h"
#include "Util/GameObjectPool.h"
#include "Util/ZintBoundsExtensions.h"

// WayOut gives the shift that takes an area into the field and off the taken areas, with each axis
// weighted by its cost, or nothing if no such shift lies within reach.
TEST(FreeRoom, TheWayOutIsTheCheapestMove)
{
    FreeRoom room;
    room.Clear({0, 0, 100, 50});
    // The two taken areas touch at y 30 and together close x 40 to 60 from y 20 up to the field's
    // end at 50. An area in there can leave to either side or downwards, but not over the top.
    room.Take({40, 20, 20, 10});
    room.Take({40, 30, 20, 20});
    // For the area at 42, 24 the way left ends at x 30 and is 12 long, the way right ends at x 60
    // and is 18 long, and the way down ends at y 10 and is 14 long. With equal costs 12 wins; with
    // x at double cost it counts as 24, so 14 wins. The area at 95, 45 stands out by 5 on both
    // axes, as 95 + 10 = 105 and 45 + 10 = 55.
    const std::tuple<Rect, Vec2, float, std::optional<Vec2>> cases[] = {
        {{10, 10, 10, 10}, {1, 1}, 1, Vec2{0, 0}}, {{30, 20, 10, 10}, {1, 1}, 1, Vec2{0, 0}}, // edge to edge
        {{95, 45, 10, 10}, {1, 1}, 20, Vec2{-5, -5}},                                         // into the field
        {{42, 24, 10, 10}, {1, 1}, 20, Vec2{-12, 0}},                                         // the area above is taken, too
        {{42, 24, 10, 10}, {2, 1}, 20, Vec2{0, -14}},                                         // moving aside costs more
        {{42, 24, 10, 10}, {1, 1}, 10, std::nullopt},                                         // too far
        {{0, 0, 101, 10}, {1, 1}, 1000, std::nullopt},                                        // too wide
    };
    for (const auto& [area, cost, reach, expected] : cases)
        EXPECT_EQ(room.WayOut(area, cost, reach), expected) << area.x << " " << area.y;
}

// The helpers are static and read the running game, so a test calls them after Start(). In their
// rectangles y grows upwards, and Max() is the upper right corner.
class FightLayoutTest : public GameTest {
protected:
    using Drawn = std::vector<std::pair<std::string, Rect>>;

    // Transforms two opposite corners and takes their difference as the size, so the scales of the
    // parents are included. This holds for rectangles that are not rotated.
    static Rect OnScreen(const RectTransform& rect, Rect local)
    {
        const Vec2 min = rect.TransformPoint(local.Min()).XY(), size = rect.TransformPoint(local.Max()).XY() - min;
        return {min.x, min.y, size.x, size.y};
    }

    // Returns all floating texts and bars with the areas that they really take in the picture.
    static Drawn WhatFloats()
    {
        Drawn all;
        const auto add = [&](const Ref<UIZintText>& text) {
            const Label& label = text->GetLabel();
            const Vec2 size = label.TextArea().Size() * UI().CanvasScale(); // the label's own scale does not change these letters
            // Only the centre of the transformed area is used. Its size would contain the label's
            // own scale, so the real size is laid around that centre instead.
            const Vec2 corner = OnScreen(label.GetRect(), label.TextArea()).Center() - size / 2;
            // The labels of the HUD are in the list whether they show something or not, so a text
            // counts only while its object is active and its label is enabled.
            if (text->Owner().IsActiveInScene() && label.IsEnabled())
                all.emplace_back(label.Text(), Rect{corner.x, corner.y, size.x, size.y});
        };
        const UIHudRefs& hud = *UI().Hud->Refs;
        for (const Ref<UIZintText>& text : {hud.TextWave, hud.TextLevel, hud.TextFight, hud.TextHits, hud.StreakText})
            add(text);
        for (const Ref<SceneObject>& number : Game().DamageTextPool_1->ActiveList)
            add(number->Find<UIZintText>());
        // The cast is unchecked and the group is used at once, so whatever hangs below CmpParent
        // must have a RectTransform and a CanvasGroup. A bar with alpha 0 is left out, as it takes
        // no room in the picture.
        for (Transform* child : UI().RootRefs->CmpParent->Children())
            if (const auto& bar = static_cast<RectTransform&>(*child); child->Owner().Find<CanvasGroup>()->Alpha > 0)
                all.emplace_back("bar", OnScreen(bar, bar.LocalRect()));
        return all;
    }

    // Returns a sentence on the first text or bar that is cut off or overlaps another, or an empty
    // string if there is none. Being cut off is looked for first.
    static std::string FirstFault()
    {
        Drawn all = WhatFloats();
        const Rect screen = OnScreen(*UI().RootRT, UI().RootRT->LocalRect());
        // Both corners must lie on the screen, and the upper one must do so even when raised by 16
        // layout units. The uppermost strip of the screen therefore has to stay free.
        for (const auto& [name, area] : all)
            if (!screen.Contains(area.Min()) || !screen.Contains(area.Max() + Vec2{0, 16 * UI().CanvasScale()}))
                return name + " is cut off";
        const RectTransform& track = *UI().Hud->Refs->WaveBar;
        // The track joins the list only after the check against the screen's edges, so it counts
        // as an obstacle but is not itself asked to keep the 16 units.
        all.emplace_back("the track", OnScreen(track, track.LocalRect()));
        // Entries are told apart by address, because several bars share one name and may even
        // share one area. The comparisons are strict, so areas that only touch are no fault.
        for (const auto& [name, a] : all)
            for (const auto& [otherName, b] : all)
                if (&a != &b && a.x < b.Max().x && b.x < a.Max().x && a.y < b.Max().y && b.y < a.Max().y)
                    return name + " lies on " + otherName;
        return "";
    }

    static bool Shows(const std::string& name)
    {
        return std::ranges::any_of(WhatFloats(), [&](const auto& it) { return it.first == name; });
    }
    // Takes parts of the view: 0, 0 is one corner, 1, 1 the opposite one, and 0.5, 0.5 the middle.
    static Vec3 At(float x, float y) { return Game().Camera->ViewportToWorldPoint({x, y}); }
    // With a null label the text is a number from the pool, where WhatFloats finds it. The default
    // of 0.25 seconds is longer than the 0.15 that tests play before they look.
    static void Say(const Ref<UIZintText>& label, const std::string& text, Vec3 place, int size, float duration = 0.25f)
    {
        UI().SpawnText(label, text, place, {.Size = size, .Duration = duration, .DoShake = false});
    }
};

// Puts the fighter on both limits of the camera and turns him both ways at each, because his
// picture and his bar may reach out differently to the left and to the right.
TEST_F(FightLayoutTest, TheFighterIsSeenWholeAtTheEdgesOfTheView)
{
    Start();
    Sparring::ClearStreet();
    const GameCamera& camera = *Game().Camera;
    const PlayerRefs& views = *Game().Player->Refs();
    for (const float edge : {camera.Min.x, camera.Max.x})
        for (const eFacing facing : {eFacing::Left, eFacing::Right}) {
            Sparring::HoldFighter();
            Game().Player->SetFacing(facing);
            Game().Player->SetX(edge);
            Loop::Step();
            for (const Ref<SpriteRenderer>& part : {views.BodyR, views.HealthBarBG}) {
                EXPECT_GE(part->GetBounds().Min().x, camera.Min.x) << part->Owner().Name;
                EXPECT_LE(part->GetBounds().Max().x, camera.Max.x) << part->Owner().Name;
            }
        }
}

// Starts texts of several kinds at different intervals, so that they meet in ever new
// combinations, and looks for a fault after each single frame. A collision that lasts for one
// frame is caught, too.
TEST_F(FightLayoutTest, NothingCollidesOrIsCutOffWhenAllComesAtOnce)
{
    Start();
    const UIHudRefs& hud = *UI().Hud->Refs;
    // All four bars are sent to the same point near the right edge, so they can only be free of
    // each other if the layout moves them apart.
    for (const char* kind : {"BossBar", "Bar", "Bar", "Bar"}) {
        const Ref<UICmpBarRefs> bar = Game().SpawnCmp<UICmpBarRefs>(kind, GameCode::GetUIPoint(At(0.9f, 0.7f)));
        bar->Openness = 1;
    }
    for (int frame = 0; frame < 900; ++frame) {
        // The place wanders with the frame: x runs from 0 to 1 and y from 0.3 to 0.9. Frame 8
        // gives 8 / 10 = 0.8 and (3 + 1) / 10 = 0.4. As 4, 7 and 11 share no factor, all 77 places
        // have had their turn after 308 frames, those on the very edges included.
        if (frame % 4 == 0)
            Say(nullptr, "12.3K", At(float(frame % 11) / 10, float(3 + frame % 7) / 10), 13);
        if (frame % 200 == 0)
            Game().SpawnWaveText(6);
        if (frame % 90 == 10)
            Say(hud.TextLevel, "A name that is very long", At(0.5f, 0.6f), 14, 2);
        if (frame % 110 == 20)
            Game().SpawnFightText();
        // For the first 30 of every 130 frames the counter is begun anew in each frame, as in a
        // quick series of hits. In frame 0 it starts together with a number and the wave text.
        if (frame % 130 < 30) {
            Game().Player->HitStreak = 60;
            UI().HitText->Begin("60 hits", GameCode::GetUIPoint(At(0.74f, 0.78f)), true, Colors::White, Colors::White);
        }
        Loop::Step();
        // Stops at the first bad frame, whose number tells which of the texts above had just
        // begun.
        ASSERT_EQ(FirstFault(), "") << "in frame " << frame;
    }
}

TEST_F(FightLayoutTest, APraiseTakesTheCountersPlaceAndFitsThereInAnyLanguage)
{
    Start();
    const UIHudRefs& hud = *UI().Hud->Refs;
    // The praise is measured against the rectangle of CounterHome, not against the counter itself,
    // which is hidden while the praise is up.
    const RectTransform& home = *hud.Owner().Find<FightLayout>()->CounterHome;
    const Rect place = OnScreen(home, home.LocalRect());
    // One short praise and one of twelve Cyrillic letters and signs, which needs far more width at
    // the same size of 22.
    for (const char* praise : {"Ace!", "Демонически!"}) {
        Game().Player->HitStreak = 3;
        UI().HitText->Begin("3 hits", {}, true, Colors::White, Colors::White);
        Say(hud.StreakText, praise, At(0.5f, 0.566f), 22);
        // After 0.15 seconds the praise, which lasts 0.25, is still up. The 0.6 seconds played
        // further down bring the sum to 0.75, when the counter must be back.
        Play(0.15f);
        EXPECT_FALSE(hud.TextHits->GetLabel().IsEnabled());
        const Drawn all = WhatFloats();
        const auto shown = std::ranges::find(all, praise, &Drawn::value_type::first);
        ASSERT_NE(shown, all.end()) << praise;
        EXPECT_GE(shown->second.x, place.x) << praise;
        EXPECT_LE(shown->second.Max().x, place.Max().x) << praise;
        Play(0.6f);
        EXPECT_TRUE(hud.TextHits->GetLabel().IsEnabled());
    }
}

TEST_F(FightLayoutTest, ABarHangsByItsOwnersHeadOrNotAtAll)
{
    Start();
    const List<Ref<EnemyInst>> crowd = Sparring::GatherCrowd();
    // The enemies stand only 3 units apart, so their bars compete for nearly the same place and
    // some have to give way.
    for (size_t i = 0; i < crowd.size(); ++i)
        crowd[i]->SetPosition(Game().Player->Position() + Vec2{20 + 3 * float(i), 0});
    int shown = 0;
    float farthest = 0;
    for (int frame = 0; frame < 150; ++frame) {
        Sparring::HoldFighter();
        // A weak blow every 15 frames keeps giving the bars a reason to show, ten times in the 150
        // frames.
        if (frame % 15 == 0)
            for (const Ref<EnemyInst>& enemy : crowd)
                enemy->TakeDamage(DamageParams(1));
        Loop::Step();
        for (const Ref<EnemyInst>& enemy : crowd) {
            const UICmpBarRefs& bar = *enemy->HealthBarUI;
            if (bar.BarGroup->Alpha == 0)
                continue;
            const auto& rect = static_cast<const RectTransform&>(*bar.T);
            // The body's picture may be drawn beside its logical place, so its shift is added to
            // the top of the bounds. The bar has to follow the head that is seen.
            const Vec3 head = TopCenter(enemy->BodyBounds()) + Vec3(enemy->RefsValue->BodyR->Shift());
            const Vec2 way = OnScreen(rect, rect.LocalRect()).Center() - GameCode::GetUIPoint(head).XY();
            farthest = std::max(farthest, way.Length() / UI().CanvasScale());
            ++shown;
        }
    }
    // Without this the limit on the distance would also hold if no bar ever showed. More than 150
    // sightings in 150 frames mean more than one bar per frame on average.
    EXPECT_GT(shown, 150);
    EXPECT_LT(farthest, 13.5f); // in layout units; the bar may also move a little to fit the pixel grid
}

TEST_F(FightLayoutTest, ABossesBarStaysFromBlowToBlowAndLeavesWithTheFight)
{
    Start();
    Sparring::ClearStreet();
    // The boss and both states of the battle are set by hand, so the fight is on at once, without
    // what would lead up to it.
    GameBattle& battle = *Game().Battle;
    const Ref<EnemyInst> boss = battle.ActiveBoss
        = battle.SpawnEnemy(eEnemy::UncleBarry, 40, Game().Player->Position() + Vec2{80, 0}, {});
    battle.State = eBattleState::BossFight;
    battle.SubState = eBattleSubstate::Fighting;
    const UICmpBarRefs& bar = *boss->HealthBarUI;
    // Passes frames with both sides kept from acting, and runs the check after each. A dead boss
    // is no longer set to idle, as that would overwrite his dying.
    const auto fight = [&](
                           int frames, const std::function<void()>& check = [] {}) {
        for (int frame = 0; frame < frames; ++frame) {
            Sparring::HoldFighter();
            if (!boss->IsDead())
                boss->SetIdle(eAnimTag::Nothing, 1);
            Loop::Step();
            check();
        }
    };
    const auto strike = [&] { boss->TakeDamage(DamageParams(1)); };
    // The blows come 60 frames apart. The first 10 frames after each are left for the bar to open;
    // in the other 50 the product of both alphas must be exactly 1, so a dip of either the whole
    // bar or its trough is noticed.
    for (int blow = 0; blow < 5; ++blow) {
        strike();
        fight(10);
        fight(50, [&] { EXPECT_EQ(bar.BarGroup->Alpha * bar.Trough->Alpha, 1) << "it blinks"; });
    }
    // With the 60 frames after the last blow this makes 120 without a hit. The trough is gone by
    // then, while the group that holds it remains.
    fight(60);
    EXPECT_EQ(bar.BarGroup->Alpha, 1) << "his face stays";
    EXPECT_EQ(bar.Trough->Alpha, 0);

    strike();
    fight(10);
    // The scene begins 10 frames after a blow, when the bar is open, so the bar has to be hidden
    // by the scene and not by mere lack of blows. The pop below brings it back without a new blow.
    Game().PushCutscene();
    fight(45);
    EXPECT_EQ(bar.BarGroup->Alpha, 0) << "a scene is no fight";
    Game().PopCutscene();
    fight(30);
    EXPECT_EQ(bar.BarGroup->Alpha, 1);
    boss->SetHealth(0);
    // A single frame is enough: the bar of a dead boss goes at once and does not fade.
    fight(1);
    EXPECT_EQ(bar.BarGroup->Alpha, 0) << "he is dead";
}

TEST_F(FightLayoutTest, ANumberOfADenseCrowdHangsOverItsVictim)
{
    Start();
    const List<Ref<EnemyInst>> crowd = Sparring::GatherCrowd();
    // The enemies stand 9 units apart.
    for (size_t i = 0; i < crowd.size(); ++i)
        crowd[i]->SetPosition(Game().Player->Position() + Vec2{40 + 9 * float(i), 0});
    // Fighter and enemies are held anew before each frame, so that nobody walks away from the
    // place where the number is expected.
    const auto wait = [&](int frames) {
        for (int frame = 0; frame < frames; ++frame) {
            Sparring::HoldFighter();
            for (const Ref<EnemyInst>& enemy : crowd)
                enemy->SetIdle(eAnimTag::Nothing, 1);
            Loop::Step();
        }
    };
    wait(60);
    for (size_t i = 0; i < crowd.size(); ++i) {
        // Each victim gets an amount of its own, 180, 181 and so on, so the search by text cannot
        // find the number of a neighbour.
        const std::string text = std::to_string(180 + i);
        Game().ShowDamageText(crowd[i], DamageParams(180 + float(i)));
        wait(1);
        const Drawn all = WhatFloats();
        const auto number = std::ranges::find(all, text, &Drawn::value_type::first);
        ASSERT_NE(number, all.end()) << text;
        // Measures to the middle of the body as it is drawn, shift included, and only sideways.
        // How high the number hangs is left to the layout.
        const float seen = GameCode::GetUIPoint(crowd[i]->BodyBounds().Center + Vec3(crowd[i]->Shift())).x;
        EXPECT_LT(std::abs(number->second.Center().x - seen) / UI().CanvasScale(), 9) << text;
        wait(60);
    }
}

TEST_F(FightLayoutTest, ThoseThatWantOnePlaceAreAllShown)
{
    Start();
    Game().SpawnWaveText(6);
    Say(UI().Hud->Refs->StreakText, "Ace!", At(0.5f, 0.566f), 12);
    // Five numbers are sent to one and the same point, with the praise close above it. Being shown
    // is checked for each text, as a layout without overlaps could also be had by dropping some.
    for (const char* number : {"1", "2", "3", "4", "5"})
        Say(nullptr, number, At(0.5f, 0.5f), 9);
    Play(0.15f);
    for (const std::string& text : {UI().Hud->Refs->TextWave->text(), {"Ace!"}, {"1"}, {"2"}, {"3"}, {"4"}, {"5"}})
        EXPECT_TRUE(Shows(text)) << text;
    EXPECT_EQ(FirstFault(), "");
}

// Ten blows fall, but only five numbers may show: 900, 70, 60, 50 and 40. The three blows of 70
// share one number; if each took a place of its own, 50 and 40 would be pushed out.
TEST_F(FightLayoutTest, OfACrowdsNumbersTheHeaviestShowOnceEach)
{
    Start();
    int place = 0;
    for (const float blow : {40.f, 900.f, 10.f, 70.f, 70.f, 70.f, 20.f, 60.f, 50.f, 30.f})
        DamageText::SpawnBlow(blow, At(0.2f + 0.06f * float(place++), 0.5f), {.Size = 13, .Pop = 0.2f});
    Play(0.1f);
    std::map<std::string, float> heights;
    // emplace reports false for a name that is already in the map, which exposes a number shown
    // twice. The cast is needed because isdigit accepts no negative values, which bytes of
    // non-English letters can be.
    for (const auto& [name, area] : WhatFloats())
        if (std::isdigit(uint8_t(name[0])))
            EXPECT_TRUE(heights.emplace(name, area.h).second) << name << " shows twice";
    EXPECT_EQ(heights.size(), 5u);
    // All blows ask for size 13, so a difference in height comes from the weight of the blow
    // alone.
    for (const char* lighter : {"70", "60", "50", "40"})
        EXPECT_LT(heights.at(lighter), heights.at("900")) << lighter;
}

TEST_F(FightLayoutTest, ANumberStandsOverWhomItTellsOfAndHidesNoFace)
{
    Start();
    const List<Ref<EnemyInst>> crowd = Sparring::GatherCrowd();
    const Ref<EnemyInst>& owner = crowd[0];
    Game().ShowDamageText(owner, DamageParams(187));
    Play(0.05f);
    const Drawn all = WhatFloats();
    const auto number = std::ranges::find(all, "187", &Drawn::value_type::first);
    ASSERT_NE(number, all.end());
    const auto onScreen = [](Vec3 place) { return GameCode::GetUIPoint(place).XY(); };
    const Rect area = number->second;
    EXPECT_LT(std::abs(area.Center().x - onScreen(owner->Position()).x), 20 * UI().CanvasScale());
    // A face is taken as one point, 10 units below the top of the body. The number must spare the
    // faces of the whole crowd, not only that of its owner.
    for (const Ref<EnemyInst>& enemy : crowd) {
        const Bounds body = enemy->BodyBounds();
        const Vec2 face = onScreen({enemy->Position().x, body.Max().y - 10});
        EXPECT_FALSE(area.Contains(face));
    }
}

TEST_F(FightLayoutTest, NoNumberLiesOnThePetWhereverThatIsDrawn)
{
    Start({.Pet = ePet::Samurai});
    Sparring::ClearStreet();
    PetInst_Base& pet = *Game().Pet;
    for (int frame = 0; frame < 60; ++frame) {
        Sparring::HoldFighter();
        pet.SetPosition(Game().Player->Position() + Vec2{4, 52}); // the pet leaps as high as the numbers are
        Loop::Step();
    }
    const Bounds body = pet.BodyBounds();
    // The pet is taken where it is drawn, shift included. Only its trunk counts, half of Extents
    // to each side of the middle, so a number may still touch its outer parts.
    const Vec2 middle = body.Center.XY() + pet.RefsValue->BodyR->Shift(), trunk = body.Extents.XY() / 2;
    // The number is sent right into the middle of the pet, so it passes only if the layout moves
    // it away.
    Say(nullptr, "+7", middle, 9);
    Loop::Step();
    const Drawn all = WhatFloats();
    const auto number = std::ranges::find(all, "+7", &Drawn::value_type::first);
    ASSERT_NE(number, all.end());
    const Vec2 min = GameCode::GetUIPoint(middle - trunk).XY(), max = GameCode::GetUIPoint(middle + trunk).XY();
    const Rect& area = number->second;
    // Two rectangles are apart if one ends before the other begins on at least one axis; touching
    // is allowed.
    EXPECT_TRUE(area.Max().x <= min.x || area.x >= max.x || area.Max().y <= min.y || area.y >= max.y);
}

TEST_F(FightLayoutTest, ANumberFliesWithWhomItTellsOf)
{
    Start();
    Sparring::ClearStreet();
    const Vec2 feet = Game().Player->Position() + Vec2{40, 0};
    const Ref<EnemyInst> enemy = Game().Battle->SpawnEnemy(eEnemy::Zombie, 14, feet, {});
    Game().ShowDamageText(enemy, DamageParams(187));
    for (int frame = 0; frame < 15; ++frame) {
        Sparring::HoldFighter();
        // The enemy moves 4 units a frame and is 56 units away in the last one, so a number that
        // stayed where it began would be left behind.
        enemy->SetX(feet.x + 4 * float(frame));
        Loop::Step();
    }
    const Drawn all = WhatFloats();
    const auto number = std::ranges::find(all, "187", &Drawn::value_type::first);
    ASSERT_NE(number, all.end());
    EXPECT_NEAR(number->second.Center().x, GameCode::GetUIPoint(enemy->Position()).x, 20 * UI().CanvasScale());
}

TEST_F(FightLayoutTest, OverOneVictimAnOwnBlowSilencesWhatHelpersDo)
{
    Start();
    Sparring::ClearStreet();
    const Ref<EnemyInst> enemy = Game().Battle->SpawnEnemy(eEnemy::Zombie, 14, Game().Player->Position() + Vec2{40, 0}, {});
    // Lands a hit, passes four frames and joins the numbers then shown, each followed by a space.
    // The three calls below build on each other, as the earlier numbers are still up: 52 neither
    // joins nor replaces 51, while the fighter's own 187 removes it.
    const auto shownAfter = [&](auto hit) {
        hit();
        for (int frame = 0; frame < 4; ++frame) {
            Sparring::HoldFighter();
            Loop::Step();
        }
        std::string shown;
        for (const auto& [name, area] : WhatFloats())
            if (std::isdigit(uint8_t(name[0])))
                shown += name + " ";
        return shown;
    };
    const auto helpers
        = [&](float amount) { DamageText::SpawnQuietly(amount, TopCenter(enemy->BodyBounds()), {.Size = 9}, enemy); };
    EXPECT_EQ(shownAfter([&] { helpers(51); }), "51 ");
    EXPECT_EQ(shownAfter([&] { helpers(52); }), "51 ");
    EXPECT_EQ(shownAfter([&] { Game().ShowDamageText(enemy, DamageParams(187)); }), "187 ");
}

TEST_F(FightLayoutTest, TheCounterStaysBelowTheFeetWhereverItIsSent)
{
    Start();
    const Label& label = UI().Hud->Refs->TextHits->GetLabel();
    for (const int streak : {3, 30, 300}) {
        Game().Player->HitStreak = streak;
        // The wished heights are 3 / 400, 30 / 400 and 300 / 400 of the view, from the bottom edge
        // to far above the feet, and the text grows by a digit each time.
        const Vec3 place = GameCode::GetUIPoint(At(0.7f, float(streak) / 400));
        UI().HitText->Begin(GameCode::TOKEN("x_hits", streak), place, true, Colors::White, Colors::White);
        Play(0.3f);
        EXPECT_LT(OnScreen(label.GetRect(), label.TextArea()).Max().y, GameCode::GetUIPoint(Game().Player->T().Position()).y);
    }
}

TEST_F(FightLayoutTest, ATitleOutlastsTheOneWhoseLabelItTook)
{
    Start();
    Say(UI().Hud->Refs->TextLevel, "first", At(0.5f, 0.6f), 14, 0.25f);
    // The first title would end at 0.25 seconds, just 0.05 after the second took over its label.
    // That end must not hide the second, which is looked for 0.8 seconds into its 2.
    Play(0.2f);
    Say(UI().Hud->Refs->TextLevel, "second", At(0.5f, 0.6f), 14, 2);
    Play(0.8f);
    EXPECT_TRUE(Shows("second"));
}

TEST_F(FightLayoutTest, EveryTitleFitsTheRailOnOneLineInEveryLanguage)
{
    Start();
    const UIHudRefs& hud = *UI().Hud->Refs;
    bool hasPixelFace = true;
    // Puts the text into the real label and measures the result. It reads hasPixelFace by
    // reference, so the loop over the languages has to set that before it calls.
    const auto expectFit = [&](const Ref<UIZintText>& title, const std::string& text) {
        constexpr float TallestLine = 9, SmallestSigns = 5; // of the rail's 13 rows, some are for outlines and accents
        title->SetText(text);
        const Label& label = title->GetLabel();
        EXPECT_TRUE(label.IsInPixels() || !hasPixelFace) << text;
        EXPECT_FALSE(label.IsCut() || label.LacksGlyph()) << text;
        EXPECT_LE(label.TextArea().w, label.GetRect().Size().x + 0.01f) << text;
        EXPECT_LE(label.TextArea().h, TallestLine) << text;
        EXPECT_GE(label.TextArea().h, SmallestSigns - 0.01f) << text;
    };
    // The tokens come from the English table, but TOKEN looks each up in the language that is set,
    // so SetLanguage has to come first.
    const auto forTexts = [](const std::string& prefix, auto visit) {
        for (const auto& [token, english] : GameLOC::LoadLanguage("English"))
            if (token.starts_with(prefix))
                visit(GameCode::TOKEN(token));
    };
    for (const std::string language :
        {"English", "German", "French", "Italian", "Spanish", "Portuguese", "Russian", "Chinese", "Japanese", "Korean"}) {
        Gallery::SetLanguage(language);
        hasPixelFace = language != "Chinese" && language != "Japanese" && language != "Korean";
        if (hasPixelFace) {
            expectFit(hud.PlayerLevelValue, GameCode::TOKEN("level_x", 30));
            expectFit(hud.PlayerLevelMaxText, GameCode::TOKEN("g_maxed"));
        }
        forTexts("wave_spawn_", [&](const std::string& it) { expectFit(hud.BossButtonText, it); });
        expectFit(hud.WaveNumberValue, GameCode::TOKEN("wave_x", 888));
        expectFit(hud.WaveNumberValue, GameCode::TOKEN("g_frenzy"));
        // Names are tried inside the phrase that surrounds them, because the whole line has to fit
        // and not just the name.
        forTexts("level_name_", [&](const std::string& it) { expectFit(hud.DepartDest, GameCode::TOKEN("depart_dest", it)); });
        forTexts("enemy_name_", [&](const std::string& it) { expectFit(hud.BossText, GameCode::TOKEN("defeat_x", it)); });
        forTexts("difficulty_", [&](const std::string& it) { expectFit(hud.BossText, GameCode::TOKEN("wave_judged", 888, it)); });
    }
}

TEST_F(FightLayoutTest, TheFightersBarHasAnotherFrameWhileHeIsNearDeath)
{
    Start();
    PlayerInst& player = *Game().Player;
    // The limit lies between 0.2 and 0.3 of full health. The last entry goes back up, so the
    // change is tested in both directions, and no frame passes between: SetHealth itself must
    // change the picture.
    for (const auto& [share, frame] : {std::pair{0.3f, "LifeFrame"}, {0.2f, "LifeFrame_Low"}, {1.f, "LifeFrame"}}) {
        player.SetHealth(player.GetMaxHealth() * share);
        EXPECT_EQ(player.Refs()->HealthBarBG->GetSprite()->Name, frame);
    }
}

TEST_F(FightLayoutTest, ANumberKeepsToItsInkAndIsNeverHalfClear)
{
    Start();
    const auto& look = dynamic_cast<const StampedLetters&>(*Game().GetMaterial("TextStamped"));
    // Takes the last tone of a moment. There must be one, so this must not be asked of a number
    // that has vanished.
    const auto foot = [&](Color color, float scale) { return look.MomentOf(color, scale).Tones.back(); };
    // A mix that is nine tenths magenta gives exactly the tone of magenta, so in-between colours
    // do not appear.
    EXPECT_EQ(foot(Lerp(Colors::Yellow, Colors::Magenta, 0.9f), 1), foot(Colors::Magenta, 1));
    EXPECT_NE(foot(Colors::Yellow, 1), foot(Colors::Magenta, 1));
    EXPECT_EQ(look.MomentOf(Colors::Yellow.WithAlpha(0.3f), 1.2f).Tones.size(), 1u); // a number that flashes has one colour
    // Below full scale, a fading number stays opaque and gets darker: at alpha 0.3 its last tone
    // has alpha 1 but less green. At 0.1 it has no tones left and is gone.
    const Color going = foot(Colors::Yellow.WithAlpha(0.3f), 0.8f);
    EXPECT_EQ(going.a, 1);
    EXPECT_LT(going.g, foot(Colors::Yellow, 1).g);
    EXPECT_TRUE(look.MomentOf(Colors::Yellow.WithAlpha(0.1f), 0.8f).Tones.empty());
}
