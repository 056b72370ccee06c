#include "Combat/Battle/GameBattle.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/ScrollDef.h"
#include "Data/Defs/WaveDef.h"
#include "Data/Texts/Texts.h"
#include "Game/Views/ActorRefs.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameLevel.h"
#include "Online/Server/GameServer.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Animation/ZintAnimScript.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UIGameOverRefs.h"
#include "Render/SpriteRenderer.h"
#include "Scripts/Game/Scenes/SceneTest.h"
#include "UI/Parts/Shown.h"
#include "UI/Run/UIGameOver.h"

#include <thread>

struct GameOverTest : SceneTest {
    static UIGameOver& Choice() { return Screen<UIGameOver>(eUIElement::GameOver); }
    static void Die()
    {
        ASSERT_TRUE(TapOnUntil([] { return Game().IsPlaying() && UI().IsHudActive(); }));
        const auto isDead = [] { // he may still be getting up, and take no harm
            Game().Player->InvincibleTimer = 0;
            Kill(*Game().Player);
            return Game().Player->IsDead();
        };
        ASSERT_TRUE(PlayUntil(isDead, 5));
        ASSERT_TRUE(PlayUntil([] { return Choice().IsOpened() && IsShown(Choice().Refs()->CloseButton); }));
        Play(0.5f); // from now on, the screen accepts taps
    }
    static void GiveUp()
    {
        Tap(Choice().Refs()->TapText);
        EXPECT_TRUE(Choice().HasClickedPlayAgain);
        ASSERT_TRUE(TapOnUntil([] { return Choice().IsClosed(); }, 5));
    }
};

TEST_F(GameOverTest, RevivesFollowTheirOrderAndFallBackFromAdToScrollToGems)
{
    Start({.Wave = 2, .Gems = 1000, .Edit = [](SavedData& save) { save.AddScroll(eScroll::Revive, 1); }});
    ASSERT_TRUE(PlayUntil([] { return Game().Server->IsConnected; }));
    ReviveTypeOrder& order = *Game().Server->Settings->Revive->normal;
    EXPECT_NE(order.secondRevive, ReviveType::AdWatch) << "as the game comes, its scrolls are of use";
    order.secondRevive = ReviveType::Gems;
    order.thirdRevivePlus = ReviveType::AdWatch;
    GameInst::reviveInfo = {};
    RewardedAds::AnswerWith(RewardedAds::Outcome::Watched);
    for (const ReviveType offer : {ReviveType::AdWatch, ReviveType::ReviveScroll, ReviveType::Gems}) {
        if (offer == ReviveType::Gems)
            RewardedAds::AnswerWith(RewardedAds::Outcome::FailsToLoad);
        Die();
        ASSERT_EQ(Choice().Content()->reviveType, offer);
        const uint64_t gems = Game().GetCurrency(eCurrency::Gems),
                       price = uint64_t(Choice().Content()->ReviveScrollData->BuyPrice);
        Tap(offer == ReviveType::AdWatch ? Choice().Refs()->AdButton : Choice().Refs()->ReviveButton);
        EXPECT_EQ(gems - Game().GetCurrency(eCurrency::Gems), offer == ReviveType::Gems ? price : 0);
        EXPECT_FALSE(IsShown(Choice().Refs()->SkipButton)) << "it stayed while he got up";
        ASSERT_TRUE(PlayUntil([] { return Game().IsPlaying(); }));
        ExpectPlaying();
        EXPECT_EQ(Save().GetLevel().WaveIndex, 2);
    }
    Die();
    GiveUp();
    ExpectPlaying();
    EXPECT_EQ(Save().GetLevel().WaveIndex, 0);
}

TEST_F(GameOverTest, WhoFightsOnStillHasTheChoice)
{
    Start({.Wave = 2, .Gems = 1000});
    Kill(*Game().Player);
    ASSERT_TRUE(PlayUntil([] { return Choice().IsOpened(); }));
    for (int taps = 0; !Choice().Refs()->SkipButton->Interactable; ++taps) {
        ASSERT_LT(taps, 10);
        Tap(Choice().Refs()->TapText); // meant for the fight
        Play(0.4f);
    }
    for (const float pause : {0.f, 0.8f, 0.8f}) {
        Play(pause);
        Tap(Choice().Refs()->TapText);
        EXPECT_FALSE(Choice().HasClickedPlayAgain);
    }
    Play(1);
    GiveUp();
}

TEST_F(GameOverTest, WhoHasJustClosedAWindowAboveStillHasTheChoice)
{
    Start({.Wave = 2, .Gems = 1000});
    Die();
    Play(3);
    UI().ShowConfirm("", "");
    Play(1);
    PressBack(); // as after buying gems for the revive
    ASSERT_TRUE(PlayUntil([] { return UI().GetActiveElement() == &Choice(); }, 2));
    Play(1.2f);
    Tap(Choice().Refs()->TapText);
    EXPECT_FALSE(Choice().HasClickedPlayAgain);
    Play(2);
    Tap(Choice().Refs()->TapText);
    EXPECT_TRUE(Choice().HasClickedPlayAgain);
}

TEST_F(GameOverTest, TheButtonSaysWhetherTheFighterFallsBack)
{
    for (const auto& [wave, fallsBack] : {std::pair{0, false}, {2, true}, {14, false}}) {
        SCOPED_TRACE(wave);
        Start({.Wave = wave});
        Game().Battle->TriggerBOMB();
        Die();
        const Ref<UIGameOverRefs> views = Choice().Refs();
        EXPECT_EQ(views->SkipText->text(), GameCode::TOKEN(fallsBack ? "gameover_fall_back" : "g_skip"));
        EXPECT_TRUE(views->TapText->text().starts_with(fallsBack ? "Tap to fall back" : "Tap to go on"));
        Tap(views->SkipButton);
        EXPECT_FALSE(IsShown(views->TapText)) << "he has chosen";
        ASSERT_TRUE(TapOnUntil([] { return Choice().IsClosed(); }, 5));
        EXPECT_EQ(Save().GetLevel().WaveIndex, fallsBack ? 0 : wave);
    }
}

TEST_F(GameOverTest, NoReviveIsOfferedInAStreetThatThePlayerIsLeaving)
{
    Start();
    Kill(*Game().Player);
    // An event can end at the moment in which the fighter dies. Its summary then sends the player home.
    Game().EventTeleportFlag = eEventTeleport::TeleportOut;
    EXPECT_FALSE(PlayUntil([] { return !Choice().IsClosed(); }, 5));
    ExpectPlaying();
    EXPECT_EQ(Game().EventTeleportFlag, eEventTeleport::None);
}

TEST_F(GameOverTest, TheFourthFailureOfAFrenzySendsThePlayerBack)
{
    Start();
    Game().SetLevel(eLevel::Midtown, eLevel::Park, 7, 7);
    const auto hears = [](eAudio music) {
        return PlayUntil([&] {
            std::this_thread::sleep_for(std::chrono::milliseconds(Game().Audio->IsLoading(music) ? 10 : 0));
            return Game().Audio->Music.Clip && Game().Audio->Music.Clip->Name == EnumName(music);
        });
    };
    Game().Audio->PlayFrenzyMusic();
    ASSERT_TRUE(hears(eAudio::Music_7));
    for (int failure = 1; failure <= 4; ++failure) {
        Die();
        GiveUp();
        EXPECT_EQ(Save().GetLevel().WaveIndex, failure < 4 ? 7 : 5) << failure;
    }
    EXPECT_TRUE(hears(LevelDef::Get(eLevel::Midtown)->Music));
    ExpectPlaying();
}

TEST_F(GameOverTest, ABlowThatLandsAfterTheBossHasFallenLeavesTheFighterStanding)
{
    Start({.Wave = 14});
    Game().Battle->TriggerBOMB();
    ASSERT_TRUE(PlayUntil([] { return Game().IsPlaying(); }));
    Kill(*Game().Battle->ActiveBoss);
    ASSERT_TRUE(PlayUntil([] { return Game().IsCutscene(); }, 1));
    Game().Player->InvincibleTimer = 0;
    EXPECT_TRUE(Game().Player->TakeDamage(DamageParams(1e9f)));
    EXPECT_FALSE(Game().Player->IsDead());
    EXPECT_TRUE(TapOnUntil([] { return UI().IsLastElementActive(eUIElement::LevelComplete); }));
}

TEST_F(GameOverTest, AReviveBlastsThoseWhoStandNearButNotInABossFight)
{
    for (const bool isBoss : {false, true}) {
        Start({.Wave = isBoss ? 14 : 2, .Gems = 1000});
        Game().Battle->TriggerBOMB();
        Die();
        Choice().ClickedRevive();
        ASSERT_TRUE(PlayUntil([] { return Game().Player->BodyAnim.IsPlayingTag(eAnimTag::JumpKick); }));
        const auto standAt = [](float x) {
            return Game().Battle->SpawnEnemy(eEnemy::Zombie, 500, Game().Player->Position() + Vec2{x, 0}, {});
        };
        const Ref<EnemyInst> near = standAt(20), far = standAt(120);
        ASSERT_TRUE(PlayUntil([] { return Game().IsPlaying(); }));
        EXPECT_EQ(near->IsDead(), !isBoss);
        EXPECT_FALSE(far->IsDead());
    }
}

TEST_F(GameOverTest, TheSenseiHoldsHisStrikeThenPlaysItAndLeaves)
{
    Start({.Wave = 2, .Gems = 1000});
    Die();
    Choice().ClickedRevive();
    Ref<ActorRefs> sensei;
    const auto hasCome = [&] {
        for (Transform* root : Scene::Roots())
            if (root->Name().starts_with("Sensei") && root->Owner().Find<ActorRefs>())
                sensei = root->Owner().Find<ActorRefs>();
        return bool(sensei);
    };
    ASSERT_TRUE(PlayUntil(hasCome, 1));
    Play(0.05f);
    const Ref<Sprite> held = sensei->BodyR->GetSprite();
    Play(0.2f);
    EXPECT_EQ(sensei->BodyR->GetSprite(), held);
    Play(0.4f);
    EXPECT_TRUE(sensei->BodyAnimScript->Animator->IsPlayingTag(eAnimTag::Attack_1));
    EXPECT_NE(sensei->BodyR->GetSprite(), held);
    EXPECT_TRUE(PlayUntil([&] { return !sensei; }, 2));
}

TEST_F(GameOverTest, WhoIsInTheAirAsTheFighterFallsLandsBehindTheCurtain)
{
    Start({.Wave = 2, .Gems = 1000});
    const Ref<EnemyInst> enemy = Game().Battle->SpawnEnemy(eEnemy::Zombie, 60, Game().Player->Position() + Vec2{40, 0});
    enemy->Knockdown({20, 250}, false, eBounceFlags::None);
    Play(0.2f);
    const Ref<Sprite> pose = enemy->RefsValue->BodyR->GetSprite();
    Kill(*Game().Player);
    Play(0.5f);
    EXPECT_TRUE(enemy->IsKnocked());
    EXPECT_EQ(enemy->RefsValue->BodyR->GetSprite(), pose);

    ASSERT_TRUE(PlayUntil([] { return Choice().IsOpened(); }));
    Choice().ClickedRevive();
    ASSERT_TRUE(PlayUntil([] { return Game().Camera->TransitionState == eFadeState::FadingOut; }));
    EXPECT_FALSE(enemy->IsKnocked());
    EXPECT_EQ(enemy->Position().y, Game().Level->GroundY);
}
