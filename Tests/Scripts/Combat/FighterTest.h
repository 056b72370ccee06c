#pragma once
#include "Combat/Pets/PetInst_Fake.h"
#include "Combat/Player/GameInput.h"
#include "Combat/Player/PlayerAutoInst.h"
#include "Data/CurvesAsset.h"
#include "Data/Defs/AttackDef.h"
#include "Data/GameParams.h"
#include "Data/eEnemy.h"
#include "FightTest.h"
#include "Presentation/Animation/PalleteRenderer.h"
#include "Presentation/Juice/Juice.h"

// A fighter with all his moves, at x = 0. Each of his clips has four frames of a tenth of a second. The second frame hits enemies
// up to 30 units away; from the last one on, the next attack can begin.
struct FighterTest : FightTest {
    static constexpr float FrameTime = 0.1f;

    FighterTest()
    {
        CompleteView(*Fighter().Refs());
        Fighter().Auto = New<PlayerAutoInst>();
        Fighter().Auto->SetIdle(1000); // the autopilot sleeps, unless a test wakes it
        Game().Pet = New<PetInst_Fake>();
        Game().Input = New<GameInput>();
        Game().Audio->DataAsset = New<AudioDataAsset>();
        Game().Curves = New<CurvesAsset>();
        Game().Curves->dashPunchCurve.Keys = {{0, 0, 0, 2.5f}, {0.4f, 1, 2.5f, 0}, {1, 1, 0, 0}};
        Fighter().BodyAnim = ZintAnimator(
            MakeClips(), Fighter().RefsValue->BodyT, Fighter().RefsValue->BodyR, Fighter().RefsValue->AttackBox, {});
        Fighter().OnReload();
        Fighter().SetAttribValue(eAttrib::MaxHP, 100);
        Fighter().SetAttribValue(eAttrib::ATK, 10);
        Fighter().SetAttribValue(eAttrib::MoveSpeed, 60);
        Fighter().SetAttribValue(eAttrib::AbilityCooldownMul, 1);
        Fighter().Health = 100;
        Fighter().SetIdle(eAnimTag::Idle_1, -1, true);
        Game().Camera->UpdateBounds();
    }

    // Does what the session does with the fighter in each frame. The enemies stand still.
    void Play(float seconds)
    {
        for (float passed = 0; passed < seconds - Clock::FrameSeconds / 2; passed += Clock::FrameSeconds) {
            Step();
            GameCode::JuiceTick(Clock::FrameSeconds, Clock::FrameSeconds);
            Game().Input->Tick(Clock::FrameSeconds);
            Fighter().TickMain(Clock::FrameSeconds);
        }
    }
    // Spawns an enemy with this distance between its hit box and the fighter's.
    Ref<EnemyInst> SpawnAtGap(float gap, float health = 1000) { return Spawn(eEnemy::Zombie, gap + 20, health); }

    static PlayerInst& Fighter() { return *Game().Player; }
    static GameInput& Taps() { return *Game().Input; }

private:
    static void CompleteView(PlayerRefs& refs)
    {
        Transform& root = *refs.T;
        const auto layer = [&root](const char* name) -> Ref<SpriteRenderer> {
            return SceneObject::Create(name, &root)->Add<SpriteRenderer>();
        };
        refs.EffectR = layer("Effect");
        refs.EffectT = &refs.EffectR->Owner().GetTransform();
        refs.HealthBarT = &SceneObject::Create("HealthBar", &root)->GetTransform();
        refs.HealthBarBG = layer("HealthBarBG");
        refs.HealthBarFill = layer("HealthBarFill");
        refs.PickupBarFill = layer("PickupBarFill");
        refs.PickupBarFillT = &refs.PickupBarFill->Owner().GetTransform();
        refs.TopR = layer("Top");
        refs.MidR = layer("Mid");
        refs.LowR = layer("Low");
        refs.AlertR = layer("Alert");
        refs.AlertT = &refs.AlertR->Owner().GetTransform();
        refs.ShadowR = layer("Shadow");
        refs.ShadowT = &refs.ShadowR->Owner().GetTransform();
        // The fighter's clips move the body, so it must not be the root itself.
        refs.BodyR = layer("Body");
        refs.BodyT = &refs.BodyR->Owner().GetTransform();
        refs.AttackBox = refs.BodyT->Owner().Add<CollisionBox>();
        refs.AttackBox->T = refs.BodyT;
        refs.AttackBox->IsEnabled = false;
    }

    static Ref<ZintAnimStorage> MakeClips()
    {
        const Ref<ZintAnimStorage> storage = New<ZintAnimStorage>();
        const auto add = [&](eAnimTag tag, bool strikes) {
            const Ref<ZintAnimClip> clip = New<ZintAnimClip>();
            clip->Tag = tag;
            for (int i = 0; i < 4; ++i) {
                ZintAnimFrame frame{.StartTime = float(i) * FrameTime, .HoldTime = FrameTime};
                if (strikes && i == 1) {
                    frame.Props = eFrameProps::Collision;
                    frame.Flags = eFrameFlags::HitFrame;
                    frame.Collision = {20, 20, 40, 40, 1};
                } else if (strikes && i == 3)
                    frame.Flags = eFrameFlags::SwitchFrame;
                clip->Frames.push_back(frame);
            }
            storage->AddClip(clip);
        };
        for (const eAnimTag tag : {eAnimTag::Idle_1, eAnimTag::Idle_2, eAnimTag::Idle_3, eAnimTag::Run, eAnimTag::Walk,
                 eAnimTag::Slide, eAnimTag::Hit_1, eAnimTag::Hit_2, eAnimTag::Death_1, eAnimTag::Death_2, eAnimTag::SuperAbility})
            add(tag, false);
        for (const Ref<AttackDef>& attack : GameCode::Datas->Attacks->Items)
            add(attack->AttackAnim, true);
        return storage;
    }
};
