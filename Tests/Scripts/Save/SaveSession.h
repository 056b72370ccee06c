/*
 * Builds what a test of the saved game needs: a platform that writes to a temporary folder, and a
 * game whose parts are wired to each other and to the GameCode globals. The content is loaded once
 * for the suite, while the platform, game, UI, player and record are made anew for each test.
 * Errors logged in between gather in a list that the test can read. At the end the log handler
 * goes first, then the platform, which takes its folder with it.
 */
#pragma once
#include "Combat/Player/PlayerInst.h"
#include "Data/GameData.h"
#include "Frame/Globals.h"
#include "Frame/IPlatform.h"
#include "Game/Economy/GameQuests.h"
#include "Game/GameInst.h"
#include "Phone/System.h"
#include "Presentation/Screens/GameUI.h"
#include "Save/Records/SavedData.h"

#include <unistd.h>

// A platform with a folder of its own, a cloud that keeps one copy, and a clock that stands still.
class SavePlatform : public IPlatform {
public:
    SavePlatform()
    {
        // An earlier process with the same id may have left files here, which would look like
        // saves of this run.
        std::filesystem::remove_all(Folder);
        std::filesystem::create_directories(Folder);
    }
    ~SavePlatform()
    {
        // Waits first, so that no pending write meets a folder that is being removed.
        System::WaitForWrites();
        std::filesystem::remove_all(Folder);
    }

    // The process id keeps parallel test processes apart. Within one process the path is the same
    // for every instance, so two must not live at once: the end of one would delete the files of
    // the other.
    const std::filesystem::path Folder = std::filesystem::temp_directory_path() / fmt::format("save-test-{}", getpid());
    DateTime Time = DateTime::From(2026, 12, 26, 12);
    std::optional<Bytes> CloudCopy;
    std::function<void()> CloudAnswer; // answers Cloud_Load; the test calls it

    void Init() override { }
    eZintPlatform Type() const override { return eZintPlatform::Google; }
    std::string GetSaveFolder() override { return Folder; }
    std::string Cloud_GetFileName() override { return "VQR_SaveData"; }
    bool Cloud_IsSupported() override { return true; }
    void Cloud_Save(Bytes data) override { CloudCopy = std::move(data); }
    void Cloud_Load(std::function<void(std::optional<Bytes>)> callback) override
    {
        // CloudCopy is read when the answer is given, not when it is asked for, so a copy saved in
        // between is delivered. Without a copy the callback gets an empty optional. A second load
        // replaces an answer that was not yet called.
        CloudAnswer = [this, callback] { callback(CloudCopy); };
    }
    bool Notif_IsSupported() override { return false; }
    void Notif_Clear() override { }
    void Notif_Cancel(int) override { }
    void Notif_Schedule(int, float, const std::string&, const std::string&) override { }
    void Notif_ClearReceived() override { }
    void Notif_CancelAll() override { }
    DateTime GetTimeNoCheat() override { return Time; }
    DateTime GetTimeNoCheatUTC() override { return Time; }
    void OnPauseChanged(bool) override { }
    void OnQuit() override { }
    void OnResumeSuccess() override { }
};

// A session with a new player's record and the content of the game. Collects the errors of the log.
class SaveSession : public testing::Test {
protected:
    static void SetUpTestSuite()
    {
        GameCode::Datas = New<GameData>();
        GameCode::Datas->Initialize();
    }
    SaveSession()
    {
        // Members are built before this body runs, so both objects exist here, but GameInst was
        // constructed before the global pointed to this platform.
        GameCode::Platform = Platform;
        GameCode::Game = Game;
        GameCode::UI = New<GameUI>();
        Game->Player = New<PlayerInst>();
        for (List<Ref<Sprite>>& frames : Game->Player->GearSprites)
            frames.resize(1); // or the repair would replace all gear, as it has no pictures here
        Game->Datas = GameCode::Datas;
        Game->Quests = New<GameQuests>();
        Game->SaveData = New<SavedData>();
        std::ranges::fill(Game->PlayerAttribMuls, 1.f);
    }
    ~SaveSession()
    {
        Log::RemoveHandler(logHandler);
        delete Platform.Get();
    }

    std::string File(int version) { return GameInst::GetSavePath(version); }

    const Ref<SavePlatform> Platform = New<SavePlatform>();
    const Ref<GameInst> Game = New<GameInst>();
    std::vector<std::string> Errors;

private:
    // Declared after Errors, so the list exists before the first line can arrive. The handler
    // holds this, which is why the destructor must remove it.
    const int logHandler = Log::AddHandler([this](const LogLine& line) {
        if (line.Kind == LogKind::Error)
            Errors.emplace_back(line.Message);
    });
};
