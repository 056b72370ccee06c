#pragma once
#include "Combat/Player/PlayerInst.h"
#include "Game/Scenes/GameTips.h"
#include "Game/World/GameCamera.h"
#include "Presentation/Screens/eUIElement.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Scripts/GameTest.h"

// For tests that play through cutscenes.
struct SceneTest : GameTest {
    // Each ad logs lines that count as errors, but are none.
    void TearDown() override
    {
        std::erase_if(Errors, [](const std::string& line) { return line.starts_with("[Echo]"); });
    }

    // Plays like a player who wants to get on: taps where the hand points, and taps each dialog, reveal and ad offer away.
    // Returns whether isThere() has come true in time.
    [[nodiscard]] static bool TapOnUntil(const std::function<bool()>& isThere, float mostSeconds = 60)
    {
        constexpr int framesBetweenTaps = 20;
        for (int frame = 1; frame < Round(mostSeconds * 60) && !isThere(); ++frame) {
            Loop::Step();
            if (frame % framesBetweenTaps == 0 && !isThere())
                TapOn();
        }
        return isThere();
    }
    static void TapOn()
    {
        const Ref<UIElement> top = UI().GetActiveElement();
        if (UI().IsPointerActive)
            Tap(UI().RootRefs->PointerButton);
        else if (top && top->IsOpened() && top->Type() == eUIElement::Dialog)
            Tap(top->T);
        else if (top && top->IsOpened() && (top->Type() == eUIElement::Rewards || top->Type() == eUIElement::AdOffer))
            PressBack();
    }

    static void Kill(ActorInst& actor)
    {
        DamageParams blow(1e30f);
        blow.Flags = eDamageFlags::Forced;
        actor.TakeDamage(blow);
    }

    // Expects that the player can play again, and that the scene has left nothing paused, hidden or blocked.
    static void ExpectPlaying()
    {
        const auto isPlaying = [] {
            return Game().IsPlaying() && UI().IsHudActive() && UI().Hud->IsInteractable() && Game().GetGlobalTimeScale() == 1
                && Game().Camera->TransitionState == eFadeState::Invisible;
        };
        EXPECT_TRUE(PlayUntil(isPlaying, 5)) << UI().GetElementsLog();
        EXPECT_EQ(Game().BattleTimeScale, 1);
        EXPECT_FALSE(UI().IsPointerActive);
        EXPECT_FALSE(Game().Tips->IsActive());
        EXPECT_FALSE(Game().Player->IsDead());
        EXPECT_TRUE(Game().Player->RefsValue->Owner().IsActive());
    }
};
