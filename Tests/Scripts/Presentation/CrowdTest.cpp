/*
 * Runs the real game frame by frame and checks the picture of a crowd against the fight behind it.
 * Enemies are placed relative to the fighter and held still, so what changes is how they are
 * drawn: the shift of the body's picture, its sorting order and its material. Positions and hit
 * boxes must not follow that shift, while effects such as coins and smoke must. Most tests start a
 * game, clear the street and then place their own actors, since others would disturb the picture.
 * Later tests cover health bars, passers-by and a button that covers the fighter.
 */
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Pets/PetInst_Base.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/GameParams.h"
#include "Game/Views/SpawnableRefs.h"
#include "Game/World/GameCamera.h"
#include "Presentation/Juice/BounceJuicePool.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Views/UIActionSlotRefs.h"
#include "Presentation/Views/UICmpBarRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Render/SpriteRenderer.h"
#include "Scripts/GameTest.h"
#include "Situation/Sparring.h"
#include "UI/Canvas.h"

// Tests what the player sees when many stand on one spot.
class CrowdTest : public GameTest {
protected:
    // Takes x as the distance from the fighter, on his own ground line. A higher order is drawn
    // further to the front.
    static Ref<EnemyInst> Place(float x, int order)
    {
        const Vec2 feet = Game().Player->Position() + Vec2{x, 0};
        return Game().Battle->SpawnEnemy(eEnemy::Zombie, 14, feet, {.SortOrder = order});
    }
    // Idles the fighter and the given enemies before each step, so that nobody walks or strikes,
    // and calls the check after it. Enemies left out of the list are free to act, which tests use
    // for those who must fall or fly.
    static void HoldCrowd(
        const List<Ref<EnemyInst>>& crowd, int frames, const std::function<void()>& check = [] {})
    {
        for (int frame = 0; frame < frames; ++frame) {
            Sparring::HoldFighter();
            for (const Ref<EnemyInst>& enemy : crowd)
                enemy->SetIdle(eAnimTag::Nothing, 1);
            Loop::Step();
            check();
        }
    }
    // A bar that has faded out is still a child of the parent, so the opacity decides and not the
    // number of children.
    static int BarsShown()
    {
        int shown = 0;
        for (Transform* child : UI().RootRefs->CmpParent->Children())
            shown += child->Owner().Find<CanvasGroup>()->Alpha > 0;
        return shown;
    }
    // Gives null as long as the fighter has no such child.
    static const SceneObject* Rim()
    {
        for (Transform* part : Game().Player->T().Children())
            if (part->Owner().Name == "Rim")
                return &part->Owner();
        return nullptr;
    }
};

TEST_F(CrowdTest, DepthIsOnlyInThePicture)
{
    Start();
    Sparring::ClearStreet();
    // The ends of the sort range serve as the furthest back and the furthest front.
    const Ref<EnemyInst> back = Place(60, GameParams::EnemySortRange.Value1),
                         front = Place(60, GameParams::EnemySortRange.Value2);
    // The name of the material stands for how brightly the body is lit.
    const auto lightOf = [](const Ref<EnemyInst>& enemy) { return enemy->RefsValue->BodyR->GetMaterial()->Name; };
    const std::string light = lightOf(front);
    EXPECT_EQ(lightOf(back), light);
    HoldCrowd({back, front}, 60);
    // Up to here both looked alike. After 60 frames the one behind is drawn higher and in another
    // light, yet the next lines demand the same position and hit box for both.
    EXPECT_GT(back->RefsValue->BodyR->Shift().y, front->RefsValue->BodyR->Shift().y + 5);
    EXPECT_EQ(lightOf(front), light);
    EXPECT_NE(lightOf(back), light);
    EXPECT_EQ(back->Position(), front->Position());
    EXPECT_EQ(back->RefsValue->HitBox->Update().Center, front->RefsValue->HitBox->Update().Center);
    Game().KillEnemy(front);
    // Leaves time for the dead enemy to disappear and for the other's picture to sink back.
    HoldCrowd({back}, 150);
    EXPECT_EQ(back->RefsValue->BodyR->Shift().y, 0) << "nobody stands before him any more";
    EXPECT_EQ(lightOf(back), light);
}

TEST_F(CrowdTest, NoHeadHidesAnotherAndAllStandStill)
{
    Start();
    Sparring::ClearStreet();
    const List<Ref<EnemyInst>> crowd{Place(40, -9), Place(40, -12), Place(41, -15)};
    const auto shifts = [&] {
        List<Vec2> all;
        for (const Ref<EnemyInst>& enemy : crowd)
            all.push_back(enemy->RefsValue->BodyR->Shift());
        return all;
    };
    List<Vec2> before = shifts();
    HoldCrowd(crowd, 60, [&] {
        for (size_t i = 0; i < crowd.size(); ++i) {
            // Compares with the frame before, not with the start: the pictures may travel far, but
            // by 1 at most per frame and axis.
            const Vec2 step = shifts()[i] - before[i];
            EXPECT_LE(std::max(std::abs(step.x), std::abs(step.y)), 1); // no enemy jumps
        }
        before = shifts();
    });
    List<float> seen;
    // Where an enemy is seen is his position plus the shift of his picture. The values are sorted
    // because it does not matter who moves to which side.
    for (const Ref<EnemyInst>& enemy : crowd)
        seen.push_back(enemy->Position().x + enemy->RefsValue->BodyR->Shift().x);
    std::ranges::sort(seen);
    constexpr float halfAHead = 9;
    EXPECT_GT(seen[1] - seen[0], halfAHead);
    EXPECT_GT(seen[2] - seen[1], halfAHead);
    EXPECT_EQ(crowd[0]->Position(), crowd[1]->Position());
    // The last frame above left its shifts in the list, and from then on they must not change at
    // all.
    HoldCrowd(crowd, 30, [&] { EXPECT_EQ(shifts(), before); });
}

TEST_F(CrowdTest, ThoseWhomOneBlowThrowsFlyApart)
{
    Start();
    Sparring::ClearStreet();
    const List<Ref<EnemyInst>> crowd{Place(60, -9), Place(60, -11), Place(61, -13), Place(62, -15)};
    const auto shiftOf = [](const Ref<EnemyInst>& enemy) { return enemy->RefsValue->BodyR->Shift(); };
    // All get the same push from almost the same spot, so only the shifts can keep their pictures
    // apart.
    for (const Ref<EnemyInst>& enemy : crowd)
        enemy->Knockdown({10, 300}, false, eBounceFlags::DeathOnKO);
    float nearest = INFINITY;
    for (int frame = 0; frame < 180; ++frame) {
        List<Vec2> before;
        for (const Ref<EnemyInst>& enemy : crowd)
            before.push_back(shiftOf(enemy));
        Sparring::HoldFighter();
        Loop::Step();
        for (size_t i = 0; i < crowd.size(); ++i) {
            const Vec2 step = shiftOf(crowd[i]) - before[i];
            EXPECT_LE(std::abs(step.x), 3) << "nobody jumps";
            // Measured once, at frame 40, and j < i takes each pair a single time. By then all
            // bodies have made this frame's step.
            for (size_t j = 0; frame == 40 && j < i; ++j) {
                const auto seen = [&](size_t who) { return crowd[who]->BodyBounds().Center.XY() + shiftOf(crowd[who]); };
                nearest = std::min(nearest, (seen(i) - seen(j)).Length());
            }
            // In the air the height is free, but a body that has landed must not seem to float.
            if (crowd[i]->IsKnocked() && !crowd[i]->IsAirborne())
                EXPECT_LE(std::abs(shiftOf(crowd[i]).y), 14) << "who lies is drawn on the street";
        }
    }
    constexpr float aHead = 18;
    EXPECT_GT(nearest, aHead);
}

TEST_F(CrowdTest, ABlowHasOneStarWhereTheFistMeetsThem)
{
    Start();
    Sparring::ClearStreet();
    // All three stand within the reach of one punch.
    for (const float x : {24, 30, 34})
        Place(x, -12);
    const auto stars = [] {
        return std::ranges::count_if(
            Game().SpawnList, [](const Ref<SpawnableInst>& item) { return item->Params.ClipName == "Blow"; });
    };
    PlayerInst& fighter = *Game().Player;
    fighter.Attack(eAttackType::MidPunchLeft, {.Direction = eDirection::RightMid, .Force = true});
    for (int frame = 0; stars() == 0; ++frame) {
        // Ends the test if the blow never lands, where the loop would otherwise run forever.
        ASSERT_LT(frame, 60);
        Loop::Step();
    }
    const SpawnableInst& star = **std::ranges::find_if(
        Game().SpawnList, [](const Ref<SpawnableInst>& item) { return item->Params.ClipName == "Blow"; });
    // The star is measured from the fighter's position and may be 12 away from the point where the
    // fist is expected.
    const Vec2 way = star.Refs->GetTransform().Position2() - fighter.Position();
    constexpr Vec2 fist{31, 26};
    EXPECT_LT((way - fist).Length(), 12) << way.x << " " << way.y;
    EXPECT_GT(star.Refs->R->SortingOrder(), GameParams::EnemySortRange.Value2) << "before them all";
    EXPECT_LT(star.Refs->R->SortingOrder(), fighter.BodySortOrder()) << "and behind his fist";
    Loop::Step();
    // A frame later there must still be one star, not one more for another enemy hit.
    EXPECT_EQ(stars(), 1);
    // Switching off the attack box stands for the end of the punch; the star has two steps to go.
    fighter.RefsValue->AttackBox->IsEnabled = false;
    Loop::Step();
    Loop::Step();
    EXPECT_EQ(stars(), 0) << "his fist is back";
}

TEST_F(CrowdTest, TheBeatenAreShadowsBehindThoseWhoLive)
{
    Start();
    Sparring::ClearStreet();
    // The one to be beaten starts at the very front, so ending up behind the other proves that his
    // order was changed.
    const Ref<EnemyInst> beaten = Place(60, GameParams::EnemySortRange.Value2), thrown = Place(80, -12);
    DamageParams last(1);
    last.Flags = eDamageFlags::OneHitKill;
    beaten->TakeDamage(last);
    thrown->Knockdown({10, 200}, false, eBounceFlags::None);
    const auto lookOf = [](const Ref<EnemyInst>& enemy) { return enemy->RefsValue->BodyR->GetMaterial()->Name; };
    // No enemy is held here, since forcing him to idle would break off the fall. The beaten one is
    // checked after 3 frames and again after 21, when he has reached the next, later look.
    HoldCrowd({}, 3);
    EXPECT_EQ(lookOf(beaten), "MatBeaten_0");
    HoldCrowd({}, 18);
    EXPECT_EQ(lookOf(beaten), "MatBeaten_1");
    EXPECT_LT(beaten->BodySortOrder(), thrown->BodySortOrder());
    // Being thrown is not being beaten: this one lives and keeps a look of the crowd.
    EXPECT_TRUE(lookOf(thrown).starts_with("MatCrowd_")) << lookOf(thrown);
}

TEST_F(CrowdTest, WhatABodyGivesOffComesFromWhereItIsDrawn)
{
    // Far enough that an effect placed at the true position, 30 off, would miss the tolerance of
    // 22 used below.
    constexpr Vec2 Aside{30, 12};
    Start();
    for (const bool isFrozen : {false, true}) {
        Sparring::ClearStreet();
        const Ref<EnemyInst> enemy = Place(60, -12);
        enemy->StatusFlags = isFrozen ? eStatusEffect::Freeze : eStatusEffect::None;
        // Called again before every step, so that the body has this shift when its effects appear.
        const auto draw = [&] { enemy->RefsValue->BodyR->SetShift(Aside); };
        draw();
        const Vec2 seen = enemy->BodyBounds().Center.XY() + Aside;
        const auto expectAtHim = [&](const Transform& place, const SpriteRenderer* picture, const std::string& name) {
            const float x = place.Position().x + (picture ? picture->Shift().x : 0);
            EXPECT_LT(std::abs(x - seen.x), 22) << name;
        };
        // A copy from before the blow, to tell new effects from what was already there.
        const auto before = Game().SpawnList;
        DamageParams last(1);
        last.Flags = eDamageFlags::OneHitKill;
        last.DamagePoint = enemy->BodyBounds().Center.XY();
        enemy->TakeDamage(last);
        for (const Ref<BounceJuice>& coin : Game().CoinBouncePool->ActiveList)
            expectAtHim(*coin->TargetT(), nullptr, "a coin");
        for (const Ref<BounceJuice>& chunk : Game().IceChunksPool->ActiveList)
            expectAtHim(*chunk->TargetT(), nullptr, "a chunk of ice");
        // Chunks of ice appear exactly when the enemy was frozen.
        EXPECT_EQ(Game().IceChunksPool->ActiveList.empty(), !isFrozen);
        // The enemy loses his refs when his body is removed, and the last effects may come as late
        // as that.
        while (enemy->RefsValue) {
            draw();
            Loop::Step();
        }
        int effects = 0;
        for (const Ref<SpawnableInst>& item : Game().SpawnList)
            if (!item->IsDestroyed() && std::ranges::find(before, item) == before.end()) {
                expectAtHim(item->Refs->GetTransform(), item->Refs->R.Get(), item->ToString());
                ++effects;
            }
        // Without this the loop above would also pass if nothing had appeared.
        EXPECT_GT(effects, 0) << "smoke or splinters";
        Play(3);
    }
}

TEST_F(CrowdTest, CoinsLieBehindAllWhoFight)
{
    Start();
    GameCode::JuiceCoinDrop(6, Game().Player->Position());
    int coins = 0;
    for (const Ref<BounceJuice>& coin : Game().CoinBouncePool->ActiveList) {
        EXPECT_LT(coin->TargetR()->SortingOrder(), GameParams::EnemySortRange.Value1);
        ++coins;
    }
    // Guards against an empty list, for which the loop would check nothing.
    EXPECT_EQ(coins, 6);
}

TEST_F(CrowdTest, ARimComesAndGoesSoftlyWithTheFightersEnemies)
{
    Start();
    Sparring::ClearStreet();
    const auto opacity = [] {
        // A rim that is missing or switched off counts as fully clear.
        return Rim() && Rim()->IsActiveInScene()
            ? Rim()->GetTransform().Children()[0]->Owner().Find<SpriteRenderer>()->GetColor().a
            : 0;
    };
    float before = opacity();
    const auto play = [&](const List<Ref<EnemyInst>>& crowd) {
        HoldCrowd(crowd, 60, [&] {
            // The value is carried over from one call to the next, so a jump when enemies appear
            // or vanish is caught too. With steps below 0.2, going from 0 to 1 takes at least six
            // frames.
            EXPECT_LT(std::abs(opacity() - before), 0.2f);
            before = opacity();
        });
        return before;
    };
    EXPECT_EQ(play({}), 0);
    EXPECT_EQ(play({Place(100, -16)}), 1);
    // The fighter now has an enemy close by as well, and the rim must not flash or grow weaker.
    EXPECT_EQ(play({Place(4, -16)}), 1);
    Sparring::ClearStreet();
    EXPECT_EQ(play({}), 0);
}

TEST_F(CrowdTest, APetIsSeenBeforeThoseWhoTouchIt)
{
    Start({.Pet = ePet::Pup});
    Sparring::ClearStreet();
    const ActorInst& pet = *Game().Pet;
    // Place() adds the fighter's position, so it is taken off here to put the enemy right on the
    // pet.
    const Ref<EnemyInst> front = Place(pet.Position().x - Game().Player->Position().x, GameParams::EnemySortRange.Value2);
    EXPECT_LT(pet.BodySortOrder(), front->BodySortOrder());
    HoldCrowd({front}, 2);
    // Two frames are enough to bring the pet before the enemy that touches it, but it must stay
    // behind the fighter.
    EXPECT_GT(pet.BodySortOrder(), front->BodySortOrder());
    EXPECT_LT(pet.BodySortOrder(), Game().Player->BodySortOrder());
}

TEST_F(CrowdTest, APetIsDrawnBesideTheFighterAndNeverBeforeHim)
{
    Start({.Pet = ePet::Pup});
    Sparring::ClearStreet();
    ActorInst& pet = *Game().Pet;
    const auto seenAt = [&](float x) { // x is the pet's distance from the fighter
        // The pet is put back after every step, or it would leave the distance under test.
        HoldCrowd({}, 60, [&] { pet.SetPosition(Game().Player->Position() + Vec2{x, 0}); });
        EXPECT_LT(pet.BodySortOrder(), Game().Player->BodySortOrder());
        return x + pet.RefsValue->BodyR->Shift().x;
    };
    // At a distance of 4 the picture is pushed out past 20, to the side where the pet stands. At
    // 60 it is far enough away and not moved.
    EXPECT_GT(seenAt(4), 20);
    EXPECT_LT(seenAt(-4), -20);
    EXPECT_EQ(seenAt(60), 60);
}

TEST_F(CrowdTest, ABossIsDrawnBesideTheFighterAndStaysWhereHeIs)
{
    Start();
    Sparring::ClearStreet();
    const Vec2 place = Game().Player->Position() + Vec2{10, 0};
    const Ref<EnemyInst> boss = Game().Battle->SpawnEnemy(eEnemy::UncleBarry, 14, place, {});
    const auto shift = [&] { return boss->RefsValue->BodyR->Shift().x; };
    HoldCrowd({boss}, 60);
    // The boss stands 10 from the fighter and is drawn more than 15 further off, while his
    // position stays the same.
    EXPECT_GT(shift(), 15);
    EXPECT_EQ(boss->Position(), place);
    // Once he stands clear of the fighter, his picture must return to him completely.
    boss->SetPosition(place + Vec2{100, 0});
    HoldCrowd({boss}, 60);
    EXPECT_EQ(shift(), 0);
}

TEST_F(CrowdTest, AFighterWhoBlinksIsNotLostInTheCrowd)
{
    Start();
    Sparring::ClearStreet();
    for (const int order : {-16, -12, -8})
        Place(0, order);
    Sparring::HoldFighter();
    // Lets the rim appear first, because the loop below uses it without asking whether it exists.
    Play(0.05f);
    PlayerInst& fighter = *Game().Player;
    fighter.SetFlicker(0.5f);
    int blinks = 0;
    while (fighter.IsFlickering()) {
        Sparring::HoldFighter();
        Loop::Step();
        blinks += !fighter.BodyIsVisible();
        // Holds in the frames where the body is hidden too, so the rim marks his place while he
        // blinks.
        EXPECT_TRUE(Rim()->IsActiveInScene());
    }
    // Makes sure that the body really was hidden at times, or the loop would prove nothing.
    EXPECT_GT(blinks, 5);
}

TEST_F(CrowdTest, OnlyTheThreeHitLastHaveABar)
{
    Start();
    List<Ref<EnemyInst>> crowd = Sparring::GatherCrowd();
    // They are hit in the order of the list, one per frame, so the last three are the ones hit
    // last.
    for (const Ref<EnemyInst>& enemy : crowd) {
        enemy->TakeDamage(DamageParams(1));
        Loop::Step();
    }
    // Gives the bars time to fade in and out before their opacity is read.
    Play(0.15f);
    EXPECT_EQ(BarsShown(), 3);
    EXPECT_GT(crowd.back()->HealthBarUI->BarGroup->Alpha, 0);
    EXPECT_EQ(crowd.front()->HealthBarUI->BarGroup->Alpha, 0);
}

TEST_F(CrowdTest, PassersByNeverHideABlow)
{
    for (int attempt = 0; attempt < 3; ++attempt) {
        Start();
        Sparring::ClearStreet();
        Game().SpawnCivilians({.CivCount = 8, .WithZombies = true, .MoveDelayMin = 0.1f, .MoveDelayMax = 0.2f});
        EXPECT_GT(Game().DummyActors.Count(), 8); // eight civilians, and the zombies that chase some of them
        for (const Ref<ActorRefs>& passer : Game().DummyActors) {
            // Even the enemy furthest back is drawn over a passer-by, who in turn is drawn over
            // his own shadow.
            EXPECT_LT(passer->BodyR->SortingOrder(), GameParams::EnemySortRange.Value1);
            EXPECT_LT(passer->ShadowR->SortingOrder(), passer->BodyR->SortingOrder());
            // The lower edge of the picture as drawn, with its shift included.
            const float feet = passer->BodyR->GetBounds().Min().y + passer->BodyR->Shift().y;
            EXPECT_GT(feet, Game().Player->Position().y); // or the buttons at the bottom would cover the passer-by
        }
    }
}

TEST_F(CrowdTest, PassersByDarkenWithTheStreet)
{
    constexpr Color dark{0.25f, 0, 1, 0.5f};
    Start();
    Sparring::ClearStreet();
    Game().SpawnCivilians({.CivCount = 2});
    Game().SetGlobalColor(dark);
    // Two pairs are needed: one is on the street when the colour changes, the other comes after
    // it.
    Game().SpawnCivilians({.CivCount = 2});
    EXPECT_EQ(Game().DummyActors.Count(), 4);
    for (const Ref<ActorRefs>& passer : Game().DummyActors)
        EXPECT_EQ(passer->BodyR->GetColor(), dark.WithAlpha(1));
}

TEST_F(CrowdTest, AButtonOverTheFighterTurnsClearAndStillTakesTaps)
{
    Start();
    Sparring::ClearStreet();
    const UIHudRefs& hud = *UI().Hud->Refs;
    const Ref<UIZintButton> button = hud.EventButton_2;
    button->Owner().SetActive(true);
    auto& rect = static_cast<RectTransform&>(button->GetTransform());
    rect.SetAnchoredPosition(rect.AnchoredPosition() - Vec2{0, 50}); // to the height of the fighter's head
    // The camera is kept from following, or the fighter would stay in the same part of the screen
    // wherever he is put.
    Game().Camera->SetFollow(0);
    int taps = 0;
    button->SetCallback([&] { ++taps; });
    const CanvasGroup& look = *button->Owner().Find<CanvasGroup>();
    // Takes a share of the screen's width, 0 at the left and 1 at the right, and keeps the fighter
    // there for 30 frames so that the button's opacity can settle.
    const auto standAt = [](float share) {
        const Vec2 place{Game().Camera->ViewportToWorldPoint({share, 0}).x, Game().Player->Position().y};
        for (int frame = 0; frame < 30; ++frame) {
            Sparring::HoldFighter();
            Game().Player->SetPosition(place);
            Loop::Step();
        }
    };
    standAt(0.5f);
    EXPECT_EQ(look.Alpha, 1);
    standAt(0.93f);
    // Near the right edge he is behind the button, which fades to a quarter but must still take
    // the tap that follows.
    EXPECT_EQ(look.Alpha, 0.25f);
    Tap(button);
    EXPECT_EQ(taps, 1);
}
