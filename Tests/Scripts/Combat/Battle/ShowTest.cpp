/*
 * Checks what a fight looks and sounds like in a started scene: a test calls Start, sets the
 * stage, causes one event and then plays on until a condition holds or a limit is reached. Results
 * are read from the game's own state, such as sprites, colours, active pools, the flash overlay
 * and the list of requested sounds, so nobody has to watch or listen. Several tests first clear
 * the street with Sparring, so that other enemies do not disturb what they measure. Where
 * something brief is checked, the order of the steps matters: it is read before the next Play or
 * after a stated time.
 */
#include "Audio/AudioClip.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Defs/GearDef.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/WaveDef.h"
#include "Data/GameData.h"
#include "Data/eCostume.h"
#include "Frame/ZintResources.h"
#include "Game/Scenes/SceneTest.h"
#include "Game/Views/GrenadeRefs.h"
#include "Game/Views/SpawnableRefs.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameLevel.h"
#include "Game/World/TimeParams.h"
#include "Presentation/Controls/UIZintImage.h"
#include "Presentation/Juice/BounceJuicePool.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Render/SpriteRenderer.h"
#include "Situation/Sparring.h"

namespace {

using ShowTest = SceneTest;

TEST_F(ShowTest, BossesAndMinibossesComeOnceWhenTheyAreCalledByEveryEntrance)
{
    // Two types and two entrances make four rounds, and each begins with a Start of its own.
    for (const eWaveType type : {eWaveType::Miniboss, eWaveType::Boss})
        for (const eBossEntrance entrance : {eBossEntrance::Container, eBossEntrance::JumpDown}) {
            Start({.GearLevel = 40});
            GameBattle& battle = *Game().Battle;
            // Both entrances are set, so the round tests the same one whichever type of wave it is
            // about.
            battle.BossEntrance = battle.MinibossEntrance = entrance;
            battle.SetWave(battle.GetWaveIndex(0, [=](const WaveDef& wave) { return wave.Type == type; }));
            battle.TriggerBOMB();
            // The second call is deliberate: the count of exactly 1 below shows that it brings
            // nobody else.
            battle.TriggerBOMB();
            ASSERT_TRUE(TapOnUntil([&] { return battle.IsFightingBOMB() && Game().IsPlaying(); }, 30));
            ExpectPlaying();
            EXPECT_EQ(std::ranges::count_if(battle.Enemies, [](const Ref<EnemyInst>& enemy) { return enemy->IsBOMB(); }), 1);
        }
}

// Returns the seconds from a sound's start to the last moment that is at least half as loud as its loudest.
double SecondsUntilItFades(eAudio sound)
{
    VorbisStream stream(GameCode::Game->Resources->GetAsset<AudioClip>(AB::audio, EnumName(sound))->OpenFile());
    // The length is a fraction of a second times the rate, so one more sample per channel makes up
    // for rounding down. The buffer is then cut to what was really read, which keeps unread zeros
    // out of the search.
    std::vector<int16_t> samples(size_t(stream.Seconds * stream.Rate + 1) * size_t(stream.Channels));
    samples.resize(stream.Read(samples.data(), samples.size()));
    // Widened to int because -32768 has no positive counterpart in 16 bits.
    const auto loudness = [](int16_t sample) { return std::abs(int(sample)); };
    const int loudest = loudness(*std::ranges::max_element(samples, {}, loudness));
    // Searching from the back finds the last loud sample without looking at the quiet tail twice.
    const auto last
        = std::find_if(samples.rbegin(), samples.rend(), [&](int16_t sample) { return loudness(sample) >= loudest / 2; });
    // The distance from rend is the sample's index plus one. In stereo at 44100, a last loud
    // sample at index 88199 gives 88200 / 2 / 44100 = 1 second.
    return double(samples.rend() - last) / stream.Channels / stream.Rate;
}

TEST_F(ShowTest, ACrateWhistlesUntilItLands)
{
    // Looks at the requests and not at the sound output, so the test does not depend on anything
    // being audible.
    const auto isAskedFor
        = [](eAudio sound) { return std::ranges::count(Game().Audio->Requests, sound, &AudioPlayRequest::AudioType) > 0; };
    for (const eWaveType type : {eWaveType::Miniboss, eWaveType::Boss}) {
        Start({.GearLevel = 40});
        GameBattle& battle = *Game().Battle;
        battle.BossEntrance = eBossEntrance::Container;
        battle.SetWave(battle.GetWaveIndex(0, [=](const WaveDef& wave) { return wave.Type == type; }));
        battle.TriggerBOMB();
        ASSERT_TRUE(TapOnUntil([&] { return isAskedFor(eAudio::BossDropWhistle); }, 30));
        // Unscaled time is compared with the clip's own length, so a slowed game does not distort
        // the measurement.
        const float start = Game().FrameTimeUnscaled;
        ASSERT_TRUE(PlayUntil([&] { return isAskedFor(eAudio::BossCrateLand); }, 10));
        // The whistle has to fade as the crate lands; a new clip or a new fall time must keep the
        // two within 0.06 seconds.
        EXPECT_NEAR(Game().FrameTimeUnscaled - start, SecondsUntilItFades(eAudio::BossDropWhistle), 0.06);
    }
}

TEST_F(ShowTest, EachBossIsSeenInHisCageInEachOfHisLooks)
{
    Start();
    for (const Ref<LevelDef>& level : GameCode::Datas->Levels->Items) {
        // The TANK comes without a cage.
        if (!level->HasBoss() || level->Type == eLevel::Tutorial || level->BossType == eEnemy::TANK)
            continue;
        // The sprite's name is built from the boss's number in eEnemy and the look: number 7 with
        // look 18 would be BossContainer_7_18. Renumbering the enum therefore means renaming the
        // pictures. EXPECT lets one run list all that are missing.
        for (const int look : {18, 19, 20})
            EXPECT_TRUE(Game().Resources->GetSprite(AB::shared, fmt::format("BossContainer_{}_{}", int(level->BossType), look)))
                << level->ToString() << " " << look;
    }
}

TEST_F(ShowTest, AMinibossWhoseBodyIsGoneStillLeavesHisChest)
{
    Start({.GearLevel = 40});
    Sparring::ClearStreet();
    const Ref<EnemyInst> miniboss = Game().Battle->SpawnMiniboss();
    // The miniboss is killed and 0.1 seconds pass before the cutscene starts, so it is handed an
    // enemy whose death is already behind him and must still get as far as the rewards.
    Game().KillEnemy(miniboss);
    Play(0.1f);
    Game().RunCutscene(Game().Battle->OnMinibossDeathCR(miniboss));
    EXPECT_TRUE(PlayUntil([] { return UI().IsLastElementActive(eUIElement::Rewards); }, 10));
    EXPECT_TRUE(TapOnUntil([] { return Game().IsPlaying(); }));
}

TEST_F(ShowTest, AWeakFlashLiesOverTheScreenAsAFullOneDoes)
{
    Start();
    const Ref<UIZintImage> overlay = UI().RootRefs->FlashOverlay;
    Play(0.6f); // the start may have had a flash of its own
    for (const float alpha : {0.55f, 1.f}) {
        // The callback writes to this local, so the Play below must let it run before the round
        // ends. A hidden overlay gives 0 whatever its alpha is, so just a visible one can match.
        float seen = 0;
        Game().ScreenFlash(
            Color::White(), {0.1f, 0.1f, 0.1f}, alpha, [&] { seen = overlay->Owner().IsActive() * overlay->alpha(); });
        Play(0.6f);
        EXPECT_FLOAT_EQ(seen, alpha);
        EXPECT_FALSE(overlay->Owner().IsActive());
    }
}

TEST_F(ShowTest, ARowOfBoltsLightsUpTheScreenNoMoreThanThreeTimesASecond)
{
    Start();
    const Ref<UIZintImage> overlay = UI().RootRefs->FlashOverlay;
    int flashes = 0, told = 0;
    bool wasBright = false;
    for (int frame = 0; frame < 60; ++frame) {
        // Frames 0, 9, 18, 27, 36, 45 and 54 ask for a flash, 7 in all. At most 3 may be seen,
        // while at least 6 callbacks must have run; the last may still be due when the loop ends.
        if (frame % 9 == 0)
            Game().ScreenFlash(Color::White(), {0.02f, 0.02f, 0.02f}, 0.55f, [&] { ++told; });
        Loop::Step();
        const bool isBright = overlay->Owner().IsActive() && overlay->alpha() > 0.1f;
        // Counts changes from dark to bright, so a flash that lasts several frames counts once.
        flashes += isBright && !wasBright;
        wasBright = isBright;
    }
    EXPECT_GE(flashes, 1);
    EXPECT_LE(flashes, 3);
    EXPECT_GE(told, 6); // a flash that is not shown still runs its callback
}

TEST_F(ShowTest, ABoltLeavesTheWhiteOutOverWhatChangesBehindIt)
{
    Start();
    const Ref<UIZintImage> overlay = UI().RootRefs->FlashOverlay;
    Game().ScreenFlash(Color::White(), {0.05f, 0.05f, 0.3f}, 1);
    Play(0.1f);
    // The weaker flash comes while the full one is still up and must not replace it: the overlay
    // stays at 1 and does not drop to 0.55.
    Game().ScreenFlash(Color::White(), {0.02f, 0.02f, 0.02f}, 0.55f);
    Play(0.1f);
    EXPECT_EQ(float(overlay->Owner().IsActive()) * overlay->alpha(), 1);
}

TEST_F(ShowTest, TheGrenadeThatIsLeftBehindClearsTheStreet)
{
    Start();
    Sparring::GatherCrowd();
    // With a cutscene pushed before the throw, the grenade has to go off and kill while one is
    // running.
    Game().PushCutscene();
    Game().ThrowTrainBomb();
    EXPECT_TRUE(PlayUntil([] { return !Game().Battle->HasLiveEnemies(); }, 5));
}

TEST_F(ShowTest, TheExplosionsOfAGrenadeScatterInSlowMotionToo)
{
    Start();
    Sparring::ClearStreet();
    const Vec2 place = Game().Player->Position();
    const Ref<SceneObject> grenade = GameCode::SpawnPrefab(AB::effects, "Grenade", Vec3(place));
    // Slowed before the blast, so the scatter has to work at a twentieth of the usual speed.
    Game().SetGlobalTimeScale(0.05f);
    Game().BlowGrenade(grenade->Find<GrenadeRefs>(), 1, DamageParams(1), 8);
    Play(1);
    // Stays 0 if no explosion appears, which fails the lower bound. The bounds ask for a spread of
    // more than 16 but no more than 32 from the grenade.
    float furthest = 0;
    for (const Ref<SpawnableInst>& effect : Game().SpawnList)
        if (effect->Type == eSpawnable::Explosion)
            furthest = std::max(furthest, Distance(effect->Refs->T->Position2(), place));
    EXPECT_GT(furthest, 16);
    EXPECT_LE(furthest, 32);
}

TEST_F(ShowTest, IceFliesToTheSideOnWhichItBreaksOff)
{
    Start();
    Sparring::ClearStreet();
    for (const eEnemy type : {eEnemy::Zombie, eEnemy::Rat, eEnemy::DemonEye, eEnemy::Abobo}) {
        const Ref<EnemyInst> enemy = Game().Battle->SpawnEnemy(type, 1, Game().Player->Position() + Vec2{80, 0});
        enemy->SetIdle();
        // One blow both freezes and kills, so the ice breaks within TakeDamage and the chunks can
        // be checked before they have moved.
        DamageParams blow(1e9f);
        blow.SetStatusEffect(eStatusEffect::Freeze, 0, 5, 0, 0, eDamageFlags::None, 0);
        blow.Flags = eDamageFlags::IgnoreGoldDrop | eDamageFlags::IgnoreXP;
        enemy->TakeDamage(blow);
        const float middle = enemy->BodyBounds().Center.x; // of the enemy, in the pose in which it froze
        ASSERT_FALSE(Game().IceChunksPool->ActiveList.empty()) << EnumName(type);
        // A chunk to the right of the middle must fly right, one to the left must not. One exactly
        // at the middle counts as right.
        for (const Ref<BounceJuice>& chunk : Game().IceChunksPool->ActiveList)
            EXPECT_EQ(chunk->Flight.Velocity.x > 0, chunk->TargetT()->Position().x >= middle) << EnumName(type);
        // Chunks left over from this enemy would be measured against the next one's middle, so the
        // pool has to empty first.
        ASSERT_TRUE(PlayUntil([] { return Game().IceChunksPool->ActiveList.empty(); }, 15));
    }
}

TEST_F(ShowTest, IceAndGibsAreSweptUp)
{
    Start();
    Sparring::ClearStreet();
    const auto spawn = [] { return Game().Battle->SpawnEnemy(eEnemy::Zombie, 1, Game().Player->Position() + Vec2{80, 0}); };
    const Ref<EnemyInst> frozen = spawn(), torn = spawn();
    // Kept apart from the enemies because these references turn empty when the views are
    // destroyed, which is what the wait below looks for.
    const Ref<ActorRefs> frozenView = frozen->RefsValue, tornView = torn->RefsValue;
    Game().AddStatusEffect(frozen, eStatusEffect::Freeze, 0, 5, 0, 0, eDamageFlags::None, 0);
    DamageParams blow(1e9f);
    blow.Flags = eDamageFlags::IgnoreGoldDrop;
    frozen->TakeDamage(blow);
    // Set after the frozen one was hit, so the same blow shatters the first zombie and tears up
    // the second.
    blow.GibsChance = 1;
    torn->TakeDamage(blow);
    Play(0.1f);
    EXPECT_FALSE(Game().IceChunksPool->ActiveList.empty());
    EXPECT_TRUE(PlayUntil([&] { return !frozenView && !tornView && Game().IceChunksPool->ActiveList.empty(); }, 15));
    // Whatever slowing of time the two deaths brought must be over by now.
    EXPECT_EQ(Game().GetGlobalTimeScale(), 1);
}

TEST_F(ShowTest, TheClothesFlashWithTheBodyAndKeepAColourOfTheirOwnOtherwise)
{
    Start();
    Sparring::ClearStreet();
    PlayerInst& fighter = *Game().Player;
    // A chance below 0 keeps the blow from being dodged, and without a hit there is no flash.
    fighter.SetAttribValue(eAttrib::DodgeChance, -1);
    fighter.TakeDamage(DamageParams(1));
    ASSERT_TRUE(PlayUntil([&] { return fighter.BodyColor() != Color::White(); }, 0.5f));
    EXPECT_EQ(fighter.Refs()->MidR->GetColor(), fighter.BodyColor());
    Play(1.5f);
    EXPECT_EQ(fighter.Refs()->MidR->GetColor(), Color::White());
    // Green stands for a colour that the clothes were given. Outside a flash, the following frames
    // must leave it alone.
    fighter.Refs()->MidR->SetColor({0, 1, 0, 1});
    fighter.Refs()->TopR->SetColor({0, 1, 0, 1});
    Play(0.1f);
    EXPECT_EQ(fighter.Refs()->MidR->GetColor(), (Color{0, 1, 0, 1}));
}

TEST_F(ShowTest, TheOutlineGrowsToAllSides)
{
    Start();
    PlayerInst& player = *Game().Player;
    player.SetOutline(true);
    const PlayerOutline& outline = player.Outlines[1];
    ASSERT_TRUE(PlayUntil([&] { return outline.T->LocalScale().x > 1.2f; }, 1));
    // Scaling about the feet would raise the top and leave the bottom in place, so both ends are
    // checked against the body.
    const Bounds body = player.BodyBounds(), copy = outline.R->GetBounds();
    EXPECT_GT(copy.Max().y, body.Max().y + 3);
    EXPECT_LT(copy.Min().y, body.Min().y - 3);
}

TEST_F(ShowTest, GearWithAFrameTooFewIsReportedAndNotDrawn)
{
    Start();
    const eGearSubtype shirt = Save().GetGears()[size_t(eGearType::Shirt)]->Data()->Subtype;
    // Makes the shirt's sheet one frame shorter than the body's. The scene's own fighter was set
    // up before this, so a new one is initialized below to meet the short sheet.
    Game().Resources->GetAsset(AB::player, EnumName(shirt) + "_Sheet_Lookup")->SubAssets->pop_back();

    const Ref<PlayerInst> fighter = New<PlayerInst>();
    fighter->Initialize();
    ASSERT_EQ(Errors.size(), 1u);
    EXPECT_NE(Errors[0].find("the same number of frames as the base/naked one: " + EnumName(shirt)), std::string::npos);
    Errors.clear();
    EXPECT_FALSE(fighter->HasSheetForGear(shirt));

    fighter->PlayAnimation(eAnimTag::Walk);
    // The shirt alone is left out; the trousers are still drawn.
    EXPECT_FALSE(fighter->Refs()->MidR->GetSprite());
    EXPECT_TRUE(fighter->Refs()->LowR->GetSprite());
}

TEST_F(ShowTest, ACostumeHidesTheGear)
{
    Start();
    // The comma runs the update first and then returns the sprite, so each call sees the clothes
    // worn at that moment.
    const auto shirt = [] { return Game().Player->UpdateGearSprites(), Game().Player->Refs()->MidR->GetSprite(); };
    const Ref<Sprite> gear = shirt();
    // The costume is given before it is put on.
    Game().GiveCostume(eCostume::Fancy);
    Save().EquipCostume(eCostume::Fancy);
    EXPECT_TRUE(Game().Player->GearSprites[eGearSubtype::FancyTop].Has(shirt()));
    EXPECT_NE(shirt(), gear);
}

}
