/*
 * Checks the effects shown over the interface: icons that fly to a target, clips played on a
 * picture, and texts that rise and fade. The fixture builds a small interface by hand and puts it
 * into GameCode::UI, where it stays until the destructor clears it. Flights and clips are started
 * through GameCode::Run, while texts take their labels from a pool. Play moves them all on: it
 * steps the frame first, because the juice is ticked with the times of that frame.
 */
#include "Data/CurvesAsset.h"
#include "Data/GameData.h"
#include "Presentation/Animation/ZintAnimClip.h"
#include "Presentation/Controls/UIZintImage.h"
#include "Presentation/Controls/UIZintText.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Render/Window.h"
#include "Save/Records/SavedData.h"
#include "Scripts/Frame/TestSession.h"
#include "Scripts/Game/World/TestCamera.h"
#include "Util/GameObjectPool.h"

namespace {

struct ScreenEffectsTest : TestSession {
    ScreenEffectsTest()
    {
        if (!Window::IsOpen())
            Window::Open({.IsOffscreen = true, .HasPicture = false}); // cameras need the window's size
        GameInst& game = *GameCode::Game;
        game.Curves = New<CurvesAsset>();
        game.EffectStorage = New<ZintAnimStorage>();
        game.SaveData = New<SavedData>();
        game.Camera = MakeCamera();
        GameCode::UI = UI;
        UI->RootRefs = SceneObject::CreateRect("Root")->Add<UIRootRefs>();
        UI->RootT = &UI->RootRefs->GetTransform();
        Icon->GetTransform().SetParent(UI->RootT.Get());
    }
    ~ScreenEffectsTest() { GameCode::UI = nullptr; }

    static Ref<ZintAnimClip> MakeClip(int frames)
    {
        const Ref<ZintAnimClip> clip = New<ZintAnimClip>();
        for (int i = 0; i < frames; ++i) {
            const Ref<Sprite> sprite = New<Sprite>();
            sprite->Area = {0, 0, 8, 8};
            clip->Frames.push_back({.Texture = sprite});
        }
        return clip;
    }
    void Play(float seconds)
    {
        for (float passed = 0; passed < seconds; passed += Clock::FrameSeconds) {
            Step();
            GameCode::JuiceTick(GameCode::Game->FrameDt, GameCode::Game->FrameDtUnscaled);
        }
    }

    const Ref<GameUI> UI = New<GameUI>();
    const Ref<UIZintImage> Icon = SceneObject::CreateRect("Icon")->Add<UIZintImage>();
};

}

TEST_F(ScreenEffectsTest, EachCopyLandsAndOneSparkServesThemAll)
{
    // Made 60 frames long, so that the spark is still showing when the children are counted.
    const Ref<ZintAnimClip> spark = MakeClip(60);
    spark->Tag = eAnimTag::HitSpark_1;
    GameCode::Game->EffectStorage->AddClip(spark);
    const int before = UI->RootT->ChildCount();
    int landed = 0;
    GameCode::Run(UI->FlyToTargetCR(Icon, nullptr, {90, 40}, {.Count = 3, .OnFinished = [&] { ++landed; }}));
    Play(0.1f);
    EXPECT_EQ(UI->RootT->ChildCount(), before + 3);
    EXPECT_EQ(landed, 0);
    Play(0.3f);
    EXPECT_EQ(landed, 3);
    // The three copies are gone and one spark is left. A spark for each landing would make it
    // before + 3.
    EXPECT_EQ(UI->RootT->ChildCount(), before + 1);
    EXPECT_TRUE(UI->LastSpark);
}

TEST_F(ScreenEffectsTest, CopiesWhoseSourceIsGoneCountAsLanded)
{
    int landed = 0;
    GameCode::Run(UI->FlyToTargetCR(
        Icon, nullptr, {90, 40}, {.Count = 5, .Interval = 0.1f, .Duration = 0.05f, .OnFinished = [&] { ++landed; }}));
    // The last of five copies would start after 0.4 seconds and land at 0.45. All five are
    // reported within 0.3, so those not yet sent are counted without waiting for their turn, and a
    // caller who counts landings is not left waiting.
    Scene::DestroyNow(&Icon->Owner());
    Play(0.3f);
    EXPECT_EQ(landed, 5);
}

TEST_F(ScreenEffectsTest, AClipOnAPictureEndsAfterItsLastFrameOrWhenItIsBroken)
{
    const Ref<ZintAnimClip> clip = MakeClip(3);
    std::string ends;
    GameCode::Run(UI->PlayAnimationCR(Icon, clip, {.Fps = 10, .OnFinished = [&] { ends += "a"; }}));
    // At 10 frames a second, each of the three pictures stays for 0.1 seconds. After 0.15 the
    // second is showing, after 0.25 still the last, and after 0.35 the clip is over.
    Play(0.15f);
    EXPECT_EQ(Icon->GetSprite(), clip->Frames[1].Texture);
    Play(0.1f);
    EXPECT_EQ(ends, "");
    Play(0.1f);
    EXPECT_EQ(ends, "a");

    bool isBroken = false;
    GameCode::Run(UI->PlayAnimationCR(
        Icon, clip, {.Fps = 10, .Loop = true, .BreakCondition = [&] { return isBroken; }, .OnFinished = [&] { ends += "b"; }}));
    // Two rounds take 0.6 seconds, so 0.75 is 0.15 into the third, where the second picture is
    // showing.
    Play(0.75f);
    EXPECT_EQ(ends, "a");
    EXPECT_EQ(Icon->GetSprite(), clip->Frames[1].Texture) << "it began again";
    isBroken = true;
    Play(0.1f);
    EXPECT_EQ(ends, "ab");
    // Played on, the clip would show its third picture by now. Breaking it calls OnFinished as
    // well and leaves the first picture.
    EXPECT_EQ(Icon->GetSprite(), clip->Frames[0].Texture);
}

TEST_F(ScreenEffectsTest, ATextRisesFadesAndGivesItsLabelBack)
{
    const Ref<GameObjectPool> pool = GameCode::Game->DamageTextPool_1 = New<GameObjectPool>();
    GameCode::Datas = New<GameData>();
    GameCode::Datas->Initialize();
    pool->Prefab = SceneObject::CreateRect("Text", UI->RootT.Get());
    pool->Prefab->Add<Label>();
    pool->Prefab->Add<UIZintText>();
    pool->Parent = UI->RootT;
    const auto say = [&](const char* text) { UI->SpawnText(nullptr, text, {}, {.Pop = 0.5f, .Duration = 1}); };
    say("12");
    say("13");
    ASSERT_EQ(pool->ActiveList.Count(), 2);
    const Ref<UIZintText> label = pool->ActiveList[0]->Find<UIZintText>();
    EXPECT_EQ(label->text(), "12");
    Play(0.5f);
    const float rest = label->localPosition().y;
    // The text moves by the scaled time, so these 0.5 seconds neither lift it nor count towards
    // its end.
    Clock::SetTimeScale(0);
    Play(0.5f);
    EXPECT_EQ(label->localPosition().y, rest);
    Clock::SetTimeScale(1);
    // One second has now counted: the text has risen but has not begun to fade. With a pop of 0.5
    // and a duration of 1 it ends at 1.5.
    Play(0.5f);
    EXPECT_GT(label->localPosition().y, rest + 10);
    EXPECT_EQ(label->alpha(), 1);
    Play(0.5f);
    EXPECT_EQ(pool->ActiveList.Count(), 0);
    // Both labels are switched off and kept for the next texts, not destroyed.
    EXPECT_EQ(pool->FreeList.Count(), 2);
    EXPECT_FALSE(label->Owner().IsActive());
}
