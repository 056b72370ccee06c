#pragma once
#include "Frame/GameEngine.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Online/Server/StandInServer.h"
#include "Phone/RewardedAds.h"
#include "Phone/Store.h"
#include "Phone/System.h"
#include "Phone/TrustedClock.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIElement.h"
#include "Save/Records/SavedData.h"
#include "Scene/Loop.h"
#include "Scene/RectTransform.h"
#include "Scene/Scene.h"
#include "Situation/Situation.h"
#include "StartScene.h"
#include "UI/Input.h"
#include "UI/Run/UIHud.h"

#include <unistd.h>

// Runs the real game on its real bundles, without a visible window, as fast as the machine can:
//
//   TEST_F(GameTest, APupBites)
//   {
//       Start({.Level = eLevel::Park, .Wave = 3, .Pet = ePet::Pup});
//       EXPECT_TRUE(PlayUntil([] { return ...; }));
//   }
//
// A test fails if Errors still holds a line at its end. A test that expects errors must check and clear them.
class GameTest : public testing::Test {
protected:
    ~GameTest()
    {
        EXPECT_EQ(Errors, std::vector<std::string>());
        Log::RemoveHandler(logHandler);
        Quit();
        Store::AnswerWith({});
        RewardedAds::AnswerWith(RewardedAds::Outcome::Runs);
        StandInServer::SettingsPatch.clear();
        std::filesystem::remove_all(folder);
    }

    // Each start begins without a save, so one test can go through a table of cases.
    void Start(const Situation& situation = {})
    {
        StandInServer::SettingsPatch = situation.Settings;
        StartNewPlayer(situation.Date);
        situation.Arrange();
    }
    void StartNewPlayer(DateTime date = Situation::QuietDay())
    {
        Quit();
        std::filesystem::remove_all(folder);
        Random::Shared().Seed(1);
        StartAgain(date);
    }
    // Quits, if the game runs, and starts it from what it has saved, as a new process would.
    void StartAgain(DateTime date)
    {
        Quit();
        std::filesystem::create_directories(DataFolder());
        System::SetFolders(DataFolder(), BUNDLES);
        TrustedClock::Simulate(date.UnixSeconds());
        GameEngine::ResetartCount = 0;
        GameCode::SkippedTutorial = false;
        Loop::Start({.Window = {.IsOffscreen = true, .HasPicture = HasPicture},
            .IsSimulated = true,
            .IsSilent = true,
            .LoadStartScene = LoadStartScene});
        Input::MovePointer({}); // the last test's place may be that of a button
        isRunning = true;
    }
    void Quit()
    {
        if (!std::exchange(isRunning, false))
            return;
        Loop::Quit();
        Scene::Clear();
    }

    static void Play(float seconds)
    {
        for (int frame = 0; frame < Round(seconds * 60); ++frame)
            Loop::Step();
    }
    [[nodiscard]] static bool PlayUntil(const std::function<bool()>& isThere, float mostSeconds = 30)
    {
        for (int frame = 0; frame < Round(mostSeconds * 60); ++frame) {
            if (isThere())
                return true;
            Loop::Step();
        }
        return isThere();
    }
    static void PressBack()
    {
        Input::PressBack();
        Play(0.05f);
    }
    // Taps the part as a player would: if something lies over it, that gets the tap.
    static void Tap(const Ref<Component>& part, Vec2 fromCenter = {})
    {
        const RectTransform& rect = *Cast<RectTransform>(Ref<Transform>(&part->GetTransform()));
        Input::PressPointer(rect.TransformPoint(rect.LocalRect().Center() + fromCenter).XY());
        Play(0.05f);
        Input::ReleasePointer();
        Loop::Step();
    }
    static void DoubleTap(const Ref<Component>& part, Vec2 fromCenter = {})
    {
        Tap(part, fromCenter);
        Tap(part, fromCenter);
    }

    static GameInst& Game() { return *GameCode::Game; }
    static SavedData& Save() { return *Game().SaveData; }
    static GameUI& UI() { return *GameCode::UI; }
    template <class T = UIElement> static T& Screen(eUIElement type) { return *Cast<T>(UI().AllElements[size_t(type)]); }
    std::filesystem::path DataFolder() const { return folder / "data"; }

    std::vector<std::string> Errors; // the warnings, errors and fatal lines of the log
    bool HasPicture = false;         // set it before the start

private:
    bool isRunning = false;
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / fmt::format("game-test-{}", getpid());
    const int logHandler = Log::AddHandler([this](const LogLine& line) {
        if (line.Kind != LogKind::Log || line.Message.starts_with("[Fatal]") || line.Message.starts_with("[Assert]"))
            Errors.emplace_back(line.Message);
    });
};
