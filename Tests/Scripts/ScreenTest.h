#pragma once
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Phone/System.h"
#include "Phone/TrustedClock.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIClickShield.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/UIElement.h"
#include "Save/Records/SavedData.h"
#include "Scene/Loop.h"
#include "Scene/Scene.h"
#include "StartScene.h"
#include "UI/Input.h"
#include "UI/Run/UIHud.h"

#include <unistd.h>

// The game itself with its real templates, unseen, on a clock that runs as fast as the machine can. A new player stands in the
// street, and nobody disturbs him.
class ScreenTest : public testing::Test {
protected:
    ScreenTest()
    {
        std::filesystem::create_directories(folder);
        System::SetFolders(folder, BUNDLES);
        TrustedClock::Simulate(1798272000);
        Loop::Start({.Window = {.IsOffscreen = true, .HasPicture = false},
            .IsSimulated = true,
            .IsSilent = true,
            .LoadStartScene = LoadStartScene});
        SkipFirstScene();
        GameCode::Game->HoldBattle();
        Play(0.5f);
        Errors.clear();
    }
    ~ScreenTest()
    {
        Log::RemoveHandler(logHandler);
        Loop::Quit();
        Scene::Clear();
        std::filesystem::remove_all(folder);
    }

    static void Play(float seconds)
    {
        for (int frame = 0; frame < Round(seconds * 60); ++frame)
            Loop::Step();
    }
    // The story and the sensei wait for somebody who reads on.
    static void SkipFirstScene()
    {
        constexpr int longest = 120 * 60, pause = 30;
        for (int frame = 0; frame < longest && !GameCode::UI->IsHudActive(); ++frame) {
            if (frame % pause == 0)
                Input::PressBack();
            Loop::Step();
        }
        ASSERT_TRUE(GameCode::UI->IsHudActive());
    }

    static void PressBack()
    {
        Input::PressBack();
        Play(0.05f);
    }
    static GameUI& UI() { return *GameCode::UI; }
    static UIElement& Screen(eUIElement type) { return *UI().AllElements[size_t(type)]; }
    static int PlaceOf(const Ref<Transform>& part) { return part->SiblingIndex(); }

    std::vector<std::string> Errors; // and fatal lines

private:
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / fmt::format("screen-test-{}", getpid());
    const int logHandler = Log::AddHandler([this](const LogLine& line) {
        if (line.Kind != LogKind::Log || line.Message.starts_with("[Fatal]"))
            Errors.emplace_back(line.Message);
    });
};
