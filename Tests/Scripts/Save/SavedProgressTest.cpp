/*
 * Plays through starts, quits and restarts of the game to check what becomes of a player's
 * progress. The cases are a save file that is gone while the cloud has a copy, a folder that
 * cannot be written, records with damaged values, and a message that swaps gear. Each test drives
 * the game through the GameTest helpers, then looks at the loaded record, the open dialogs and the
 * logged errors. Errors that a test expects are taken out of the list by the test itself.
 */
#include "Data/Defs/GearDef.h"
#include "Data/Texts/Texts.h"
#include "Presentation/Screens/UIContents.h"
#include "Save/SaveWatch.h"
#include "Scripts/GameTest.h"
#include "UI/Dialogs/UIQuestion.h"
#include "UI/Run/UIIntro.h"

namespace {

struct SavedProgressTest : GameTest {
    // Starts the game for a player whose progress is only in the cloud.
    void LoseTheFile()
    {
        // The 2500 gems mark this progress: a later record that has them can only have come from
        // the cloud's copy.
        Start({.Gems = 2500});
        Quit();
        // Removed after Quit, so that the game that is ending does not write the file again.
        std::filesystem::remove(GameInst::GetSavePath(2));
        StartAgain(Situation::QuietDay());
    }
    static bool IsAsked()
    {
        // False means that the question did not open within the limit, so a negative answer costs
        // the full wait.
        return PlayUntil([] { return Screen(eUIElement::Question).IsOpened(); }, 2);
    }
    // Casts and dereferences without a check, so let IsAsked confirm the dialog first.
    static UIQuestionContent& Question() { return *Cast<UIQuestionContent>(Screen(eUIElement::Question).RawContent); }
};

}

TEST_F(SavedProgressTest, TheCloudQuestionComesAgainUntilItIsAnswered)
{
    LoseTheFile();
    StartAgain(Situation::QuietDay()); // before the cloud has answered
    ASSERT_TRUE(IsAsked());
    // Neither callback was called, so the question is still open and has to return after this
    // start.
    StartAgain(Situation::QuietDay());
    ASSERT_TRUE(IsAsked());

    Game().SkipTutorial(); // playing on must not lose the copy either
    // Skipping the tutorial restarts the engine. The wait makes sure that the id below goes into
    // the new game's record, not into the one that is being left.
    ASSERT_TRUE(PlayUntil([] { return GameEngine::ResetartCount == 1; }));
    // The id marks the local save. Finding 5 after the next start proves that the file was loaded
    // although the cloud question is still pending.
    Save().PlayerId = 5;
    Game().SaveGame(true);
    StartAgain(Situation::QuietDay());
    EXPECT_EQ(Save().PlayerId, 5);
    EXPECT_FALSE(Game().IsTutorial());
    ASSERT_TRUE(IsAsked());

    // Yes replaces the local progress with the cloud's, so the gems are 2500 again, and the
    // question is settled.
    Question().YesCallback();
    Play(0.1f);
    EXPECT_EQ(Save().Currencies[size_t(eCurrency::Gems)], 2500u);
    EXPECT_FALSE(IsAsked());
}

TEST_F(SavedProgressTest, ACopyThatCannotBeWrittenLeavesThePlayerInHisGame)
{
    LoseTheFile();
    ASSERT_TRUE(IsAsked());
    // Moving the folder away makes writes fail but keeps its contents, so that they can be put
    // back untouched.
    const std::filesystem::path away = DataFolder().string() + "-away";
    std::filesystem::rename(DataFolder(), away);
    Question().YesCallback();
    Play(0.5f);
    std::filesystem::rename(away, DataFolder());
    // A failed write must not restart the game: the player keeps the running one, is told in a
    // dialog, and one error is logged.
    EXPECT_EQ(GameEngine::ResetartCount, 0);
    EXPECT_EQ(
        Cast<UIConfirmContent>(Screen(eUIElement::Confirm).RawContent)->Message, GameCode::TOKEN("options_cloud_failed_message"));
    // The exchange counts the errors and empties the list in one step, so this expected one does
    // not remain for later checks.
    EXPECT_EQ(std::exchange(Errors, {}).size(), 1u);

    StartAgain(Situation::QuietDay()); // the copy is still there to be taken
    ASSERT_TRUE(IsAsked());
    Question().YesCallback();
    Play(0.1f);
    EXPECT_EQ(Save().Gems(), 2500u);
}

TEST_F(SavedProgressTest, NoIsAnAnswer)
{
    LoseTheFile();
    ASSERT_TRUE(IsAsked());
    // The refusal has to outlast the restart, so it cannot live in the dialog alone.
    Question().NoCallback();
    StartAgain(Situation::QuietDay());
    EXPECT_FALSE(IsAsked());
}

TEST_F(SavedProgressTest, TheStoryWaitsForTheAnswer)
{
    LoseTheFile();
    ASSERT_TRUE(IsAsked());
    // After 20 with the question open the story is still at index 1 or below, yet once the
    // question is closed it reaches 5 within 10. So it is the question that holds it back, not a
    // lack of time.
    Play(20);
    UIIntro& story = Screen<UIIntro>(eUIElement::IntroScreen);
    EXPECT_TRUE(story.IsOpened());
    EXPECT_LE(story.IntroIndex, 1);
    UI().CloseActiveElement(eUIElement::Question);
    EXPECT_TRUE(PlayUntil([&] { return story.IntroIndex == 5; }, 10));
}

TEST_F(SavedProgressTest, ThePlayerIsToldWhenSavingFailsAndWhenItWorksAgain)
{
    Start();
    // The write runs in the background, so its outcome is known only after the wait. The short
    // play then gives the game time to show a message.
    const auto save = [] {
        Game().SaveGame(false);
        System::WaitForWrites();
        Play(0.5f);
    };
    // Looks at the top dialog before closing it, and presses back whatever it found, so that the
    // next check starts from a clear screen. No dialog on top gives a null content and thus false.
    const auto isTold = [](const std::string& message) {
        const Ref<UIConfirmContent> content = UI().IsLastElementActive(eUIElement::Confirm)
            ? Cast<UIConfirmContent>(Screen(eUIElement::Confirm).RawContent)
            : nullptr;
        PressBack();
        Play(0.5f);
        return content && content->Message == message;
    };
    const std::filesystem::path away = DataFolder().string() + "-away";
    save();
    EXPECT_TRUE(UI().IsHudActive());
    std::filesystem::rename(DataFolder(), away);
    save();
    const std::string forbidden = GameCode::TOKEN("save_forbidden_message", DataFolder().string());
    EXPECT_TRUE(isTold(forbidden));
    // The loss can be asked for after the dialog is closed, and it is an empty text once a save
    // has worked again.
    EXPECT_EQ(SaveWatch::DescribeLoss(), forbidden);
    save();
    EXPECT_TRUE(UI().IsHudActive()) << "once is enough";
    std::filesystem::rename(away, DataFolder());
    save();
    EXPECT_TRUE(isTold(GameCode::TOKEN("save_works_message")));
    EXPECT_EQ(SaveWatch::DescribeLoss(), "");
    // Drops only the lines that the failed writes leave; any other error stays in the list.
    std::erase_if(Errors, [](const std::string& line) { return line.starts_with("[Fatal] Error saving data: Could not write"); });
}

TEST_F(SavedProgressTest, DamageDoesNotSurviveAStart)
{
    // Each case damages a loaded record and names the check that the repaired one must pass. The
    // lambdas capture nothing, as they are held as plain function pointers, so they can reach only
    // the record and the globals. Setting bit 20 of the waves adds 1048576 to a count without that
    // bit, far below the limit of an int, so this case needs a comparison with the player's other
    // values and not just a range check.
    const struct {
        const char* Name;
        void (*Damage)(SavedData&);
        bool (*IsSound)(SavedData&);
    } cases[] = {
        {"the event's slots", [](SavedData& data) { data.SpecialEvent->Abilities.SetAbsent(); },
            [](SavedData& data) { return data.SpecialEvent->Abilities.Count() == 4; }},
        {"a stat that is no number", [](SavedData& data) { data.Stats[size_t(eStat::HighestWave)] = NAN; },
            [](SavedData& data) { return std::isfinite(data.Stats[size_t(eStat::HighestWave)]); }},
        {"the kind of a chest timer", [](SavedData& data) { data.AdChestTimerSuper->ChestType = eAdChest(-99999); },
            [](SavedData& data) { return data.AdChestTimerSuper->ChestType == eAdChest::Super; }},
        {"a count that cannot grow", [](SavedData& data) { data.Level->WavesCleared = std::numeric_limits<int>::max(); },
            [](SavedData& data) { return data.Level->WavesCleared < std::numeric_limits<int>::max(); }},
        {"more waves than he ever won", [](SavedData& data) { data.Level->WavesCleared |= 1 << 20; },
            [](SavedData& data) { return data.Level->WavesCleared == 0; }},
        {"an event that he never entered",
            [](SavedData& data) { data.IsInsideEvent = true, data.SpecialEvent->Type = eSpecialEvent::Halloween; },
            [](SavedData& data) { return !data.IsInsideEvent && GameCode::Game->EventTeleportFlag == eEventTeleport::None; }},
        {"offers from a year that is to come",
            [](SavedData& data) {
                // As Unix time, 2'000'000'000 lies in May 2033, so both offers would keep the
                // player waiting for years.
                data.FeaturedSidekickInfo->NextRefreshTime = DateTime::From(2035, 1, 1),
                data.Bundle->WaitTime_Unix = 2'000'000'000;
            },
            [](SavedData& data) {
                return data.FeaturedSidekickInfo->GetSecondsLeftTillNext() < 0 && data.Bundle->WaitSecondsLeft() == 0;
            }},
        {"the level of an old version", [](SavedData& data) { data.Version = 2, data.PlayerLevel = 0; },
            [](SavedData& data) { return data.ProgressXP->PlayerLevel == 1; }},
        {"gear behind an event that is none", [](SavedData& data) { data.IsInsideEvent = true, data.Gears[1] = nullptr; },
            [](SavedData& data) { return !data.IsInsideEvent && data.Gears[1]; }},
    };
    for (const auto& [name, damage, isSound] : cases) {
        // A new game for each case, so that one damage cannot hide or cause another.
        Start();
        Quit();
        // The damage is written to disk after the game has quit, so the next start meets it on the
        // same path as a damaged file.
        const Ref<SavedData> data = Game().LoadDataFromDisk();
        damage(*data);
        Game().SaveGame(data, false);
        StartAgain(Situation::QuietDay());
        EXPECT_TRUE(isSound(Save())) << name;
    }
}

TEST_F(SavedProgressTest, AMessageReplacesAWornPiece)
{
    Start();
    const Ref<GearDef> shirt = Save().Gears[1]->Data();
    const Ref<SavedGear> hat = Save().Gears[0];
    // The message counts slots from 1 and the record from 0: IntValue1 = 2 changes Gears[1]. Level
    // 1000 shows that the shirt is a new piece, although its subtype is the same.
    EXPECT_TRUE(GameEngine::SendGameMessage({.Type = eGameMessage::SetGear, .IntValue1 = 2, .IntValue3 = int(shirt->Subtype)}));
    EXPECT_EQ(Save().Gears[1]->Level, 1000);
    EXPECT_EQ(Save().Gears[1]->Data()->Subtype, shirt->Subtype);

    // Slot 1 is the hat's, and no hat has the shirt's subtype. The message still returns true, but
    // the old hat stays on and the log tells why.
    EXPECT_TRUE(GameEngine::SendGameMessage({.Type = eGameMessage::SetGear, .IntValue1 = 1, .IntValue3 = int(shirt->Subtype)}));
    EXPECT_EQ(Save().Gears[0], hat);
    EXPECT_EQ(std::exchange(Errors, {}), std::vector{"[Fatal] Couldn't find any gear of subtype: " + EnumName(shirt->Subtype)});
}
