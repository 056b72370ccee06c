/*
 * Follows a save all the way from the record to the file and the cloud copy, and back again at the
 * next start. Start plays that next start within the same process, and QuestionAbout catches what
 * the player would be asked about a copy from the cloud. File(1) is the old plain format and
 * File(2) the scrambled one with a header. A write may still be under way when SaveGame returns,
 * so tests that look at the folder themselves call System::WaitForWrites first. The central rule
 * is that neither a failure nor a damaged file may cost the player the last good save.
 */
#include "Core/Base64.h"
#include "Data/Texts/GameLOC.h"
#include "Phone/System.h"
#include "Presentation/Screens/UIContents.h"
#include "Save/SaveWatch.h"
#include "Save/Stream/ZintSerializer.h"
#include "Scene/Loop.h"
#include "Scripts/Save/SaveSession.h"

#include <csignal>
#include <sys/resource.h>
#include <sys/wait.h>

namespace {

using Bytes = GameInst::Bytes;

struct SaveFileTest : SaveSession {
    static Bytes Read(const std::string& path)
    {
        std::string bytes;
        EXPECT_TRUE(System::ReadWhole(path, bytes)) << path;
        return {bytes.begin(), bytes.end()};
    }
    static void Write(const std::string& path, const Bytes& bytes)
    {
        EXPECT_TRUE(System::WriteWhole(path, {reinterpret_cast<const char*>(bytes.data()), bytes.size()}));
    }
    static Bytes Plain(const Ref<SavedData>& data) // returns the record as the old file format stores it
    {
        BinaryWriter writer;
        ZintSerializer::Serialize(writer, data);
        return writer.Take();
    }

    // Does what the next start of the game does, up to the removal of old files.
    Ref<SavedData> Start()
    {
        // The order matters: the old file may only be removed after loading has shown whether the
        // new one can be read.
        Game->SaveData = Game->LoadDataFromDisk();
        Game->SaveData->UpdateData();
        Game->CleanupLegacySaves();
        return Game->SaveData;
    }
    // Returns the question that the player is asked about a copy from the cloud, or nothing if the copy is refused. The question
    // itself cannot be shown, because the test has no screens.
    Ref<UIQuestionContent> QuestionAbout(const std::optional<Bytes>& copy)
    {
        // Ids grow with each new object. A question with a higher id than this was made by the
        // call below, and an older one that still exists is not mistaken for it.
        const int before = Objects::LastId();
        Guarded([&] { Game->LoadDataFromCloud(copy); });
        List<Ref<UIQuestionContent>> questions;
        ZintObject::FindInstancesOfType(questions);
        return !questions.empty() && questions.back().Id() > before ? questions.back() : nullptr;
    }
    std::vector<std::string> Files()
    {
        std::vector<std::string> names;
        System::WaitForWrites();
        for (const auto& file : std::filesystem::directory_iterator(Platform->Folder))
            names.push_back(file.path().filename());
        // The directory is listed in no particular order, so the names are sorted before they are
        // compared.
        std::ranges::sort(names);
        return names;
    }
};

}

TEST_F(SaveFileTest, TheFileIsAScrambledHeaderAndTheRecord)
{
    Game->SaveData->PlayerId = 77;
    Game->SaveGame(true);
    EXPECT_EQ(Game->SaveData->SuspendTime, Platform->Time);

    Bytes file = Read(File(2));
    // SaveGame(true) gives the cloud the same bytes as the file, header and scrambling included.
    EXPECT_EQ(Platform->CloudCopy, file);
    EXPECT_EQ(file[0] ^ '_', file[15] ^ 'e'); // byte 15 is the "e" of "Version", and has the same key as byte 0
    EXPECT_EQ(GameInst::GetBufferVersion(file), 2);

    // Cooking the bytes a second time restores them, so the same call serves both directions. Once
    // the header is removed, the rest is exactly the record in the old format.
    GameInst::BufferCook(file, 2);
    EXPECT_EQ(std::string(file.begin(), file.begin() + 8), "_vqrv2h_");
    GameInst::EatHeader(file, 2);
    EXPECT_EQ(file, Plain(Game->SaveData));
    EXPECT_EQ(GameInst::LoadSaveDataFromDiskAsString(), Base64::Encode(file));

    EXPECT_EQ(Start()->PlayerId, 77);
    EXPECT_TRUE(Errors.empty());
}

TEST_F(SaveFileTest, VersionsAreToldApartByTheHeader)
{
    Bytes header{'_', 'v', 'q', 'r', 'v', '2', 'h', '_'};
    EXPECT_EQ(GameInst::GetBufferVersion(header), 1); // not scrambled
    GameInst::BufferCook(header, 2);
    EXPECT_EQ(GameInst::GetBufferVersion(header), 1); // nothing follows the header
    // Version 2 is recognised only if the header is scrambled and at least one byte follows it.
    // Everything else counts as version 1, even an empty buffer.
    header.push_back(0);
    EXPECT_EQ(GameInst::GetBufferVersion(header), 2);
    EXPECT_EQ(GameInst::GetBufferVersion({}), 1);
    EXPECT_EQ(GameInst::GetSavePath(0), GameInst::GetSavePath(3));
}

TEST_F(SaveFileTest, TheOldFileGoesOnceTheNewOneHasBeenRead)
{
    Game->SaveData->PlayerId = 1;
    Write(File(1), Plain(Game->SaveData));
    EXPECT_EQ(Start()->PlayerId, 1);
    Game->SaveData->PlayerId = 2;
    // This writes the new file but leaves the old one alone. The old one is removed by the next
    // Start, after the new file has been read.
    Game->SaveGame(false);
    EXPECT_EQ(Files(), (std::vector<std::string>{"vqr.dat", "vqr_v2.dat"}));
    EXPECT_EQ(Start()->PlayerId, 2);
    EXPECT_EQ(Files(), (std::vector<std::string>{"vqr_v2.dat"}));
}

TEST_F(SaveFileTest, NothingUnreadableIsLost)
{
    Game->SaveGame(false);
    const Bytes file = Read(File(2));
    const Bytes halves[] = {{file.begin(), file.begin() + ptrdiff_t(file.size() / 2)}, {1, 2, 3}, Bytes(2000, 0xFF)};
    for (const Bytes& broken : halves) {
        // In each round Start moves the broken file aside and begins with a new player, whose save
        // then takes the usual name again. The number behind the name keeps the next broken file
        // from replacing an earlier one.
        Write(File(2), broken);
        EXPECT_TRUE(Start()->HasFlag(eSaveFlags::IsNew));
        Game->SaveGame(false);
    }
    EXPECT_EQ(Files(),
        (std::vector<std::string>{"vqr_v2.dat", "vqr_v2.dat.unreadable", "vqr_v2.dat.unreadable2", "vqr_v2.dat.unreadable3"}));
    EXPECT_EQ(Read(File(2) + ".unreadable"), halves[0]);
    EXPECT_EQ(Read(File(2) + ".unreadable3"), halves[2]);

    // Now the old file is the only one that can be read.
    Game->SaveData->PlayerId = 5;
    Write(File(1), Plain(Game->SaveData));
    Write(File(2), halves[0]);
    EXPECT_EQ(Start()->PlayerId, 5);
    // The old file was the source of this start, so it must not be removed as a leftover.
    EXPECT_TRUE(std::filesystem::exists(File(1)));
}

TEST_F(SaveFileTest, AFileThatIsFarTooLargeIsSetAsideUnread)
{
    // These are 3 GiB, which is also more than a signed 32-bit size can hold.
    constexpr uintmax_t Size = 3ull << 30;
    Game->SaveGame(false);
    // Without this wait the write that is still under way could replace the file after it has been
    // resized.
    System::WaitForWrites();
    std::filesystem::resize_file(File(2), Size); // takes no room on the disk
    EXPECT_EQ(SaveWatch::FindLocked(Platform->Folder), "");
    const size_t before = System::Memory().Resident;
    EXPECT_TRUE(Start()->HasFlag(eSaveFlags::IsNew));
    // The limit is 100 MiB above the memory in use before. Reading the file into memory would take
    // thirty times as much.
    EXPECT_LT(System::Memory().Resident, before + (100 << 20));
    EXPECT_EQ(std::filesystem::file_size(File(2) + ".unreadable"), Size);
}

TEST_F(SaveFileTest, WithoutAFileThePlayerIsNew)
{
    EXPECT_TRUE(Start()->HasFlag(eSaveFlags::IsNew));
    EXPECT_EQ(GameInst::LoadSaveDataFromDiskAsString(), "");
    // An empty file is treated like a missing one: the player is new and no error is reported.
    Write(File(2), {});
    EXPECT_TRUE(Start()->HasFlag(eSaveFlags::IsNew));
    EXPECT_TRUE(Errors.empty());
}

TEST_F(SaveFileTest, AFullDiskLeavesTheLastSave)
{
    Game->SaveData->PlayerId = 1;
    Game->SaveGame(false);
    System::WaitForWrites();
    rlimit limit;
    getrlimit(RLIMIT_FSIZE, &limit);
    // Files may now grow to 1000 bytes, which is too little for the record. The hard limit stays
    // as it was, because otherwise the old limit could not be set again below.
    const rlimit full{1000, limit.rlim_max};
    // By default this signal ends the process when a file reaches the limit. If it is ignored, the
    // write fails with an error that the game can handle.
    signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &full);
    Game->SaveData->PlayerId = 2;
    Game->SaveGame(false);
    System::WaitForWrites();
    setrlimit(RLIMIT_FSIZE, &limit);
    // The error of the write waits in the log and only reaches Errors with this call.
    Log::DeliverWaiting();
    EXPECT_TRUE(SaveWatch::IsBroken());

    EXPECT_EQ(Errors, (std::vector<std::string>{"[Fatal] Error saving data: Could not write " + File(2)}));
    EXPECT_EQ(Start()->PlayerId, 1);
    // The failed attempt must not leave a partly written file behind either.
    EXPECT_EQ(Files(), (std::vector<std::string>{"vqr_v2.dat"}));
    // One save that succeeds is enough to end the broken state.
    Game->SaveGame(false);
    System::WaitForWrites();
    EXPECT_FALSE(SaveWatch::IsBroken());
}

// A file that cannot be opened may still be whole: it may belong to another user, or the disk may have an error.
TEST_F(SaveFileTest, WhatCannotBeOpenedIsLeftAloneAndEndsTheGame)
{
    Game->SaveGame(false);
    const Bytes file = Read(File(2));
    // A locked file is neither set aside nor written over: its name stays and the session holds
    // back its saves. The exchange resets that flag, so the second use has to see it raised again.
    const auto expectRefusal = [&] {
        EXPECT_EQ(SaveWatch::FindLocked(Platform->Folder), File(2));
        Start();
        EXPECT_TRUE(std::exchange(Game->IsSaveHeld, false));
        EXPECT_EQ(Files(), (std::vector<std::string>{"vqr_v2.dat"}));
    };
    const uid_t user = geteuid(), nobody = 65534;
    std::filesystem::permissions(File(2), {});
    // For any other user this call changes nothing, since removing the permissions is enough.
    EXPECT_EQ(seteuid(user == 0 ? nobody : user), 0); // root could read it all the same
    expectRefusal();
    // The user has to be restored first, because only the owner or root may change the permissions
    // of the file.
    EXPECT_EQ(seteuid(user), 0);
    std::filesystem::permissions(File(2), std::filesystem::perms::owner_all);
    EXPECT_EQ(Read(File(2)), file);
    EXPECT_EQ(SaveWatch::FindLocked(Platform->Folder), "");

    std::filesystem::remove(File(2));
    std::filesystem::create_symlink("/proc/self/mem", File(2)); // this file can be opened, but not read at its start
    expectRefusal();
}

// Another process saves again and again, and is killed at some moment. The last save that it has finished must be there.
TEST_F(SaveFileTest, KilledAtAnyMomentTheLastFinishedSaveIsThere)
{
    const char* rounds = std::getenv("KILL_ROUNDS");
    for (int round = 0; round < (rounds ? std::atoi(rounds) : 20); ++round) {
        // The saver reports the PlayerId of a save through this pipe, but only after the write is
        // complete.
        int finished[2];
        ASSERT_EQ(pipe(finished), 0);
        const pid_t saver = fork();
        if (saver == 0) {
            for (;; ++Game->SaveData->PlayerId) {
                Game->SaveGame(false);
                System::WaitForWrites();
                if (write(finished[1], &Game->SaveData->PlayerId, sizeof(int)) < 0)
                    _exit(1);
            }
        }
        // The parent has to close its own writing end. Otherwise the loop that empties the pipe
        // would wait for ever after the saver is dead, because a pipe only ends when no writer is
        // left.
        close(finished[1]);
        int last = 0;
        // This waits for the first finished save, so there is something to find however early the
        // kill comes.
        ASSERT_EQ(read(finished[0], &last, sizeof last), ssize_t(sizeof last));
        usleep(useconds_t(Random::Range(0, 3000)));
        kill(saver, SIGKILL);
        waitpid(saver, nullptr, 0);
        // The saver may have reported more saves before it died. After the loop, last holds the
        // newest of them.
        while (read(finished[0], &last, sizeof last) > 0) { }
        close(finished[0]);

        const int loaded = Start()->PlayerId;
        // The kill can fall between the finished write and its report. If 7 was reported and 8 was
        // already on the disk, loading 8 is right too.
        ASSERT_TRUE(loaded == last || loaded == last + 1) << loaded << " after " << last;
    }
    EXPECT_TRUE(Errors.empty());
}

TEST_F(SaveFileTest, ACopyFromElsewhereMustHoldWhatTheQuestionShows)
{
    // The change is made after the version is set, so a case can also spoil the version. A copy
    // with version 0 is refused.
    const auto isTaken = [&](auto&& change) {
        const Ref<SavedData> copy = New<SavedData>();
        copy->Version = 3;
        change(*copy);
        return bool(QuestionAbout(Plain(copy)));
    };
    EXPECT_TRUE(isTaken([](SavedData&) {}));
    // The event may be missing, but the level, the currencies and the experience may not, because
    // the question quotes them.
    EXPECT_TRUE(isTaken([](SavedData& copy) { copy.SpecialEvent = nullptr; }));
    EXPECT_FALSE(isTaken([](SavedData& copy) { copy.Version = 0; }));
    EXPECT_FALSE(isTaken([](SavedData& copy) { copy.Level = nullptr; }));
    EXPECT_FALSE(isTaken([](SavedData& copy) { copy.Currencies.SetAbsent(); }));
    EXPECT_FALSE(isTaken([](SavedData& copy) { copy.ProgressXP = nullptr; }));
    EXPECT_TRUE(Errors.empty());

    // No copy and an empty copy are refused without a message. The single error below comes from
    // the bytes that cannot be deserialized.
    EXPECT_FALSE(Game->LoadDataFromCloud(std::nullopt));
    EXPECT_FALSE(Game->LoadDataFromCloud(Bytes{}));
    EXPECT_FALSE(Game->LoadDataFromCloud(Bytes{0xEE, 1, 0, 0, 0, 1, 'A', 9}));
    EXPECT_EQ(Errors, (std::vector<std::string>{"[Fatal] [Game] ==> LoadDataFromBytes == FAILED DESERIALIZATION Of BYTES"}));
    EXPECT_FALSE(Game->LoadDataFromCloud(Bytes{0xEE, 1}));
}

TEST_F(SaveFileTest, ACopyTakesTheProgressOnlyWhenThePlayerSaysYes)
{
    GameLOC::Current = New<GameLOC>();
    GameLOC::Current->PrimaryLanguage = GameLOC::ParseTable("options_cloud_found_message;Level {0}, wave {1}, {2} gold");
    Game->SaveData->PlayerId = 1;
    Game->SaveGame(true);
    const Ref<SavedData> copy = New<SavedData>();
    copy->Version = 3;
    copy->PlayerId = 2;
    copy->SuspendTime = DateTime::From(2020, 1, 1);
    copy->ProgressXP->PlayerLevel = 17;
    copy->Level->WavesCleared = 41;
    copy->Currencies[0] = 5600;
    copy->Language = eLanguage::Korean;
    copy->IsInsideEvent = true; // the player has just begun the event, whose values the question must not show
    copy->SpecialEvent->Gold = 3;

    const Ref<UIQuestionContent> question = QuestionAbout(Plain(copy));
    // The wave is the one being played, so 41 cleared waves are shown as 42. The gold is the 5600
    // of the main progress and not the 3 of the event.
    EXPECT_EQ(question->Message, "Level 17, wave 42, 5.6K gold");
    GameLOC::Current = nullptr;
    // Asking alone changes nothing on the disk.
    EXPECT_EQ(Game->LoadDataFromDisk()->PlayerId, 1);

    question->YesCallback();
    const Ref<SavedData> taken = Game->LoadDataFromDisk();
    EXPECT_EQ(taken->PlayerId, 2);
    // The time is that of the copy and not the present one, although the copy has just been
    // written to the disk.
    EXPECT_EQ(taken->SuspendTime, copy->SuspendTime);
    EXPECT_EQ(taken->Language, eLanguage::English); // the player keeps the language of this game
    // The cloud still has what the first save sent, because taking a copy does not send it back.
    EXPECT_NE(Platform->CloudCopy, Read(File(2)));

    EXPECT_TRUE(Loop::IsRestarting());
    Loop::Start(
        {.Window = {.IsOffscreen = true, .HasPicture = false}, .IsSimulated = true, .IsSilent = true, .LoadStartScene = [] {}});
    Loop::Step(); // carries out the restart, so that the next test can save
}

TEST_F(SaveFileTest, AnAnswerOfTheCloudIsForTheSessionThatAsked)
{
    Platform->CloudCopy = Bytes{0xEE, 1};
    Game->PerformCloudCheck();
    // The answer arrives while another session is the current one, so it must be ignored, and the
    // broken copy causes no error.
    GameCode::Game = New<GameInst>();
    Platform->CloudAnswer();
    EXPECT_TRUE(Errors.empty());
    GameCode::Game = Game;
    // With the session that asked in place again, the same answer is used. The error about the
    // broken copy proves it.
    Platform->CloudAnswer();
    EXPECT_EQ(Errors.size(), 1u);
}

// A record that a file lacks is added as a new player has it.
TEST_F(SaveFileTest, MissingRecordsAreAdded)
{
    SavedData& data = *Game->SaveData;
    data.Options = nullptr;
    data.Bundle = nullptr;
    data.SpecialEvent->Level = nullptr;
    data.Scrolls[2]->Timer = nullptr;
    // An empty pet is filled in at its place, so the pet after it keeps its index and its level 9.
    data.Pets[4] = nullptr;
    data.Pets[5]->Level = 9;
    data.Level->Nodes[1] = nullptr;
    data.PickupTimer = NAN;
    data.Language = eLanguage(99);
    data.Level->Waves.SetAbsent();
    // Empty chests and map nodes are dropped instead, which is why one chest and three nodes are
    // left.
    data.Chests = {nullptr, New<SavedChest>()};
    // The place in this list says where a piece is worn, so the gap has to stay. Moving the shirt
    // up would make it the head gear.
    data.Gears = {nullptr, New<SavedGear>(1001)};
    Game->SaveGame(false);

    // Only the loading itself has run here, without UpdateData, so it alone must have filled the
    // gaps.
    const SavedData& loaded = *Game->LoadDataFromDisk();
    EXPECT_TRUE(loaded.Options && loaded.SpecialEvent->Level && loaded.Scrolls[2]->Timer && loaded.Pets[4]);
    EXPECT_TRUE(loaded.Bundle->IsStarter());
    EXPECT_EQ(loaded.Pets[5]->Level, 9);
    EXPECT_EQ(loaded.Level->Nodes.Count(), 3);
    EXPECT_EQ(loaded.Chests.Count(), 1);
    EXPECT_EQ(loaded.Quests.Count(), 3);
    EXPECT_EQ(loaded.PickupTimer, 0);
    EXPECT_EQ(loaded.Language, eLanguage::English);
    EXPECT_TRUE(!loaded.Gears[0] && loaded.Gears[1]);
}
