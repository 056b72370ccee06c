#include "Combat/Player/PlayerInst.h"
#include "Data/Colors.h"
#include "Presentation/Animation/ZintAnimScript.h"
#include "Presentation/FloatingTexts/HitStreakText.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIQuestionRefs.h"
#include "Scripts/GameTest.h"
#include "Util/ZintGameObjectExtensions.h"

using PresentationTest = GameTest;

TEST_F(PresentationTest, AScriptCarriesOutItsEndActionAndPlaysAgainAfterItsPause)
{
    Start();
    const Ref<ZintAnimStorage> storage = New<ZintAnimStorage>();
    storage->AddClip(New<ZintAnimClip>());
    storage->Clips[0]->AddFrame({.HoldTime = 0.2f});
    const auto stateOf = [](const Ref<SceneObject>& object) {
        return !object ? "gone" : object->IsActive() ? "shown" : "hidden";
    };
    const std::tuple<eFinishedAction, float, std::string> cases[] = {
        {eFinishedAction::None, 0, "shown shown still"},
        {eFinishedAction::None, 0.1f, "shown shown playing"},
        {eFinishedAction::DestroySelf, 0, "shown gone still"},
        {eFinishedAction::DestroyParent, 0, "gone gone still"},
        {eFinishedAction::HideSelf, 0, "shown hidden still"},
        {eFinishedAction::HideParent, 0, "hidden shown still"},
    };
    for (const auto& [action, pause, expected] : cases) {
        const Ref<SceneObject> parent = CreateGo("Parent"), self = AddChild(parent, "Self");
        const Ref<ZintAnimScript> script = self->Add<ZintAnimScript>();
        script->Storage = storage;
        script->OnFinished = action;
        script->HoldTime = {pause, pause};
        script->PlayClip();
        Play(0.4f);
        EXPECT_EQ(fmt::format("{} {} {}", stateOf(parent), stateOf(self), script && script->IsPlaying() ? "playing" : "still"),
            expected);
    }
}

TEST_F(PresentationTest, AnOverlayThatIsReplacedWhileItOpensStillCloses)
{
    Start();
    UI().ShowOverlay(eUIElement::Confirm);
    UI().ShowOverlay(eUIElement::Question);
    Play(1);
    EXPECT_TRUE(Screen(eUIElement::Confirm).IsClosed());
    EXPECT_EQ(UI().PauseCounter, 1);
}

TEST_F(PresentationTest, ButtonsKeepTheirLookEachTimeTheyAreDisabledUnseen)
{
    Start();
    UIElement& box = *UI().LoadElement(eUIElement::Question);
    UIZintButton& button = *Cast<UIQuestionRefs>(box.RefsValue)->YesButton;
    button.DisabledLook = UI().DefaultIcon;
    for (int round = 0; round < 2; ++round) {
        box.DisableButtons(true, false);
        box.DisableButtons(true, false);
        EXPECT_FALSE(button.DisabledLook);
        box.DisableButtons(false, false);
        EXPECT_EQ(button.DisabledLook, UI().DefaultIcon);
    }
}

TEST_F(PresentationTest, WhatIsNotThereIsNoError)
{
    Start();
    EXPECT_EQ(UI().GetRewardIcon(eReward::Costume, false, 999), UI().DefaultIcon);
    const Ref<UIZintText> line = UI().Hud->Refs->StreakText;
    line->SetText("old");
    UI().PopulatePetInfo({line, line, line}, *Save().Pets[size_t(ePet::None)]);
    EXPECT_EQ(line->GetLabel().Text(), "");

    const Ref<SceneObject> parent = SceneObject::CreateRect("Parent", UI().RootT.Get());
    const Ref<UIZintImage> image = SceneObject::CreateRect("Image", &parent->GetTransform())->Add<UIZintImage>();
    UI().SpawnUIAnimation1(image, eAnimTag::HitSpark_1, Colors::White, 1);
    Scene::Destroy(parent.Get());
    Play(0.5f);
}

TEST_F(PresentationTest, TheHudIsLockedForAsLongAsTheConditionHolds)
{
    Start();
    bool isLocked = true;
    UI().LockHud([&] { return isLocked; });
    UI().Hud->SetInteractable(true);
    Play(0.1f);
    EXPECT_FALSE(UI().Hud->IsInteractable());
    isLocked = false;
    Play(0.1f);
    EXPECT_TRUE(UI().Hud->IsInteractable());
}

TEST_F(PresentationTest, TheHudCountsAsAloneAfterTwoSeconds)
{
    Start();
    UI().ShowConfirm("A", "a");
    Play(0.5f);
    EXPECT_FALSE(GameUI::OnlyHudActive());
    UI().CloseLastElement();
    ASSERT_TRUE(PlayUntil([] { return UI().IsHudActive(); }));
    Play(1.9f);
    EXPECT_FALSE(GameUI::OnlyHudActive());
    Play(0.3f);
    EXPECT_TRUE(GameUI::OnlyHudActive());
}

TEST_F(PresentationTest, AStreakThatEndsIsCalledOutAndRemembered)
{
    Start();
    for (const auto& [streak, isCalledOut] : {std::pair(2, false), {60, true}}) {
        Game().Player->HitStreak = streak;
        UI().HitText->Begin("hits", {}, true, Colors::White, Colors::White);
        for (int frame = 0; frame < 100; ++frame)
            UI().HitText->Tick(1 / 60.f);
        EXPECT_EQ(IsActive(UI().Hud->Refs->StreakText), isCalledOut);
        EXPECT_EQ(Save().GetLevel().SessionHitStreak, streak);
        EXPECT_EQ(Game().Player->HitStreak, 0);
    }
}
