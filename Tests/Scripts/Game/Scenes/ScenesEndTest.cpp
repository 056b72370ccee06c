#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/WaveDef.h"
#include "Frame/Scheduling.h"
#include "Game/Scenes/GameTips.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Views/UIHudAbilityRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIShopRefs.h"
#include "Scripts/Game/Scenes/SceneTest.h"
#include "UI/Run/UIHud.h"
#include "UI/Shop/UIMasteryPopup.h"
#include "UI/Shop/UIShop.h"

struct ScenesEndTest : SceneTest {
    // Takes a part of the session away, or gives it back.
    using Theft = std::function<void(bool isTaken)>;
    template <class T> static Theft Take(Ref<T> GameInst::*part)
    {
        return [part, loot = Ref<T>()](bool isTaken) mutable {
            if (isTaken != bool(loot))
                std::swap(loot, Game().*part);
        };
    }

    // Routines run in the order in which they were started. So the part is missing for all routines that start after this one,
    // until one of them has failed.
    static Routine ThiefCR(const bool* isArmed, const Theft* theft)
    {
        for (;;) {
            co_await NextFrame();
            (*theft)(*isArmed);
            co_await EndOfFrame();
            (*theft)(false);
        }
    }

    void Break(const std::function<void()>& begin, const Theft& theft, const std::function<bool()>& isThere)
    {
        bool isArmed = false;
        const RoutineHandle thief = GameCode::Run(ThiefCR(&isArmed, &theft));
        const int handler = Log::AddHandler([&](const LogLine& line) {
            if (line.Kind != LogKind::Log)
                theft(isArmed = false);
        });
        begin();
        EXPECT_TRUE(TapOnUntil([&] { return Game().IsCutscene() && (!isThere || isThere()); }));
        isArmed = true;
        EXPECT_TRUE(TapOnUntil([&] { return !Errors.empty() || Game().IsPlaying(); }));
        EXPECT_EQ(Errors.size(), 1u);
        Errors.clear();
        Log::RemoveHandler(handler);
        GameCode::Stop(thief);
    }

    static void GoTo(eWaveType type)
    {
        Game().Battle->SetWave(Game().Battle->GetWaveIndex(0, [=](const WaveDef& wave) { return wave.Type == type; }));
    }
    static void Summon(eWaveType type)
    {
        GoTo(type);
        Game().Battle->TriggerBOMB();
    }
    static void Defeat(eWaveType type)
    {
        Summon(type);
        EXPECT_TRUE(PlayUntil([] { return Game().IsPlaying(); }));
        Kill(type == eWaveType::Boss ? *Game().Battle->ActiveBoss : *Game().Battle->ActiveMiniboss);
    }
};

TEST_F(ScenesEndTest, AnErrorInAnySceneLeavesTheGamePlaying)
{
    struct Case {
        const char* Name;
        std::function<void()> Begin;
        Theft Part = Take(&GameInst::Audio);
        std::function<bool()> IsThere; // from this moment on the part is missing, and its next use is an error
        eLevel Start = eLevel::Midtown;
        eLevel End = Start;
    };
    const auto shows = [](eUIElement screen) { return [=] { return UI().IsLastElementActive(screen); }; };
    const auto isCovered = [] { return Game().Camera->TransitionState == eFadeState::Visible; };
    const auto isKicking = [] { return Game().Player->BodyAnim.IsPlayingTag(eAnimTag::BackKick); };
    const auto die = [] { Kill(*Game().Player); };
    const auto ride = [] { Game().TrainDepart(); };
    const Case cases[] = {
        {"intro", [] { UI().CollapseElements(), Game().PlayIntro(); }, Take(&GameInst::Audio), {}, eLevel::Midtown,
            eLevel::Tutorial},
        {"game over", die, Take(&GameInst::Ads), shows(eUIElement::GameOver)},
        {"boss comes", [] { Summon(eWaveType::Boss); }},
        {"miniboss comes", [] { Summon(eWaveType::Miniboss); }},
        {"miniboss chest", [] { Defeat(eWaveType::Miniboss); }, Take(&GameInst::Audio), isKicking},
        {"boss chest", [] { Defeat(eWaveType::Boss); }, Take(&GameInst::Audio), shows(eUIElement::AdOffer), eLevel::Midtown,
            eLevel::Subway},
        {"stage change", [] { Defeat(eWaveType::Boss); }, Take(&GameInst::UI), shows(eUIElement::LevelComplete), eLevel::Midtown,
            eLevel::Subway},
        {"mastery", [] { Game().DoMastery(); }, Take(&GameInst::Audio),
            [] { return Game().Level->Data->Type == eLevel::Mastery; }},
        {"frenzy", [] { GoTo(eWaveType::Frenzy); }},
        {"boarding", ride, Take(&GameInst::Audio), {}, eLevel::Subway, eLevel::Park},
        {"ride", ride, Take(&GameInst::Audio), isCovered, eLevel::Subway, eLevel::Park},
        {"tip", [] { Game().Tips->Check(eTip::GearUpgrades, true); }, Take(&GameInst::Audio),
            [] { return UI().IsPointerActive; }},
        {"teleport", [] { Game().UseTeleportScroll(false); }},
        {"cucumber", [] { Game().SpawnPickup(ePickup::Cucumber, Vec3(Game().Player->Position(), 0)); }, Take(&GameInst::Audio),
            [] { return Game().GetGlobalTimeScale() < 1; }},
        {"weapon", [] { Game().SpawnPickup(ePickup::BaseballBat, Vec3(Game().Player->Position(), 0)); }, Take(&GameInst::UI)},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.Name);
        Start({.Level = each.Start, .GearLevel = 40});
        Save().GetLevel().Next = eLevel::Park;
        Play(1);
        Break(each.Begin, each.Part, each.IsThere);
        ExpectPlaying();
        EXPECT_EQ(Game().Level->Data->Type, each.End);
    }
}

static Routine EndlessCR(bool isWaitBroken)
{
    GameCode::Game->SetGlobalTimeScale(0);
    GameCode::UI->CollapseElements();
    co_await Until([=] { return isWaitBroken && Ref<GameInst>()->IsMastery; });
}

TEST_F(ScenesEndTest, ClosingStepsRunOnceWhenASceneIsCalledOffOrItsWaitFails)
{
    Start();
    for (const bool isWaitBroken : {false, true}) {
        Play(1);
        std::vector<bool> closings;
        const RoutineHandle scene
            = Game().RunCutscene(EndlessCR(isWaitBroken), [&](bool isWhole) { closings.push_back(isWhole); });
        Play(0.1f);
        GameCode::Stop(scene);
        ExpectPlaying();
        EXPECT_EQ(closings, std::vector{false});
        EXPECT_EQ(std::exchange(Errors, {}).size(), size_t(isWaitBroken));
    }
}

TEST_F(ScenesEndTest, AMasteryBeginsWhenItIsAskedForOrNotAtAll)
{
    Start({.WavesCleared = 60, .GearLevel = 200});
    const auto canAsk = [] {
        Tap(UI().Hud->Refs->ShopButton);
        Play(1);
        UIShop& shop = Screen<UIShop>(eUIElement::Shop);
        Tap(shop.Refs()->ShopTabButtons[size_t(eShopTab::Mastery)]);
        Play(0.1f);
        const bool isAlive = shop.Refs()->MasteryButton->Interactable;
        EXPECT_EQ(shop.Refs()->MasteryGlow_Button->Owner().IsActive(), isAlive);
        shop.ClickedMastery();
        Play(1);
        return isAlive;
    };
    UIMasteryPopup& question = Screen<UIMasteryPopup>(eUIElement::MasteryPopup);
    Defeat(eWaveType::Miniboss);
    ASSERT_TRUE(PlayUntil([] { return Game().IsCutscene(); }));
    EXPECT_FALSE(canAsk());
    question.ClickedMastery();
    Play(1);
    EXPECT_TRUE(question.IsClosed());
    PressBack();
    ASSERT_TRUE(TapOnUntil([] { return Game().IsPlaying(); }, 120));
    Play(2); // an offer follows
    ASSERT_TRUE(TapOnUntil([] { return UI().GetActiveElement() == UI().Hud; }));
    ExpectPlaying();
    Play(1);
    EXPECT_EQ(Save().MasteryCount, 0);

    EXPECT_TRUE(canAsk());
    question.ClickedMastery();
    EXPECT_EQ(Save().MasteryCount, 1);
}

TEST_F(ScenesEndTest, NoAbilityIsWastedInsideAScene)
{
    Start({.GearLevel = 200});
    Defeat(eWaveType::Miniboss);
    ASSERT_TRUE(PlayUntil([] { return Game().IsCutscene(); }));
    const Ref<UIZintButton> button = UI().Hud->GetAbilitySlot(eAbilityTier::Fist)->UseButton;
    Play(0.1f);
    EXPECT_FALSE(button->Interactable);
    ASSERT_TRUE(TapOnUntil([] { return Game().IsPlaying(); }));
    Play(0.1f);
    EXPECT_TRUE(button->Interactable);
}
