#pragma once
#include "Core/Clock.h"
#include "Frame/GameEngine.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Scene/Scene.h"

// A session without the game's start: routines run, time passes in steps of a sixtieth of a second, and nothing else happens.
class TestHost : public GameEngine {
protected:
    void OnEnable() override
    {
        Instance = this;
        Game = GameCode::Game = New<GameInst>();
        Game->Resources = New<ZintResources>();
    }
    void Tick() override { }
    void OnPause(bool) override { }
    void OnQuit() override { }
};

struct TestSession : testing::Test {
    TestSession()
    {
        Clock::Simulate();
        Clock::SetTimeScale(1);
        SceneObject::Create("Host")->Add<TestHost>();
        Step();
    }
    ~TestSession()
    {
        Scene::Clear();
        Clock::SetTimeScale(1);
    }

    void Step(float seconds = Clock::FrameSeconds)
    {
        Clock::Advance(seconds);
        GameInst& game = *GameCode::Game;
        game.FrameTime = float(Clock::Time());
        game.FrameTimeUnscaled = float(Clock::UnscaledTime());
        game.FrameDt = Clock::Dt();
        game.FrameDtUnscaled = Clock::UnscaledDt();
        Scene::Tick();
        Routines::Resume();
        Scene::EndFrame();
    }
    void Pass(float seconds)
    {
        for (float passed = 0; passed < seconds - Clock::FrameSeconds / 2; passed += Clock::FrameSeconds)
            Step();
    }
};
