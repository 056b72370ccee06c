/*
 * Plays the game offscreen on simulated time and turns what happened into an exit code and a
 * report. main reads the options and either plays one Stage here or hands a play function to the
 * trial, which calls it in a new process for each life. A Stage prepares folders, log and clock,
 * starts the game, then repeats one cycle: feed input for this moment, step the loop once, note
 * what the frame showed and cost. Faults gather in one list from the log, the pictures and the
 * expectations, and a single entry makes the run fail.
 */
#include "Bot.h"
#include "Combat/Battle/GameBattle.h"
#include "Data/Enums.h"
#include "Frame/Diagnostics.h"
#include "Frame/GameEngine.h"
#include "Frame/Globals.h"
#include "Frame/RegisterTypes.h"
#include "Gallery/Gallery.h"
#include "Game/GameInst.h"
#include "Online/Server/StandInServer.h"
#include "Options.h"
#include "Phone/System.h"
#include "Phone/TrustedClock.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIElement.h"
#include "Recording.h"
#include "Render/Graphics.h"
#include "Render/Renderer.h"
#include "Save/Records/SavedData.h"
#include "Scene/Loop.h"
#include "Scene/Scene.h"
#include "Situation/Allocations.h"
#include "Situation/Sparring.h"
#include "StartScene.h"
#include "Trial.h"
#include "Types/Register.h"
#include "UI/Input.h"
#include "Witness.h"

#include <nlohmann/json.hpp>

#include <fstream>
#include <numeric>

namespace fs = std::filesystem;

constexpr float SlowFrame = 4; // milliseconds
// At 60 frames a second a press is let go at the fifth frame after it, since 0.08 * 60 is 4.8.
constexpr double TapSeconds = 0.08;
// Sizes the reserve of the work list in BeginMeasuring; it does not end a run that takes longer.
constexpr double LongestOvertime = 3600; // seconds; after the abuse the bot plays on until it has shown that it can
constexpr int Parts = 10;                // into which the report divides the run

namespace {

// Good for one run: Play uses up the options and the counters. The recording, if there is one, is
// finished by its destructor, after Play has returned.
class Stage {
public:
    explicit Stage(StageOptions options)
        : options(std::move(options))
    {
    }

    // Returns the exit code of the process: 0 without faults, otherwise 1. With a life that is
    // meant to be killed it does not return at all.
    int Play()
    {
        Prepare();
        Graphics::IsWatched = false;
        Arrange();
        BeginMeasuring();
        if (options.HasAbuse)
            life.emplace(options);
        // The time comes from the frame count instead of being summed up, so rounding errors do
        // not pile up: after 90 frames it is 1.5.
        for (double now = 0; GoesOn(now); now = frames / 60.0) {
            LetPlay(now);
            if (!RunFrame(now))
                break;
            Note(now);
        }
        // A planned kill happens in here, so no report follows it. With faults the life is not
        // killed, and they get reported below.
        if (life)
            life->End(!faults.empty());
        // Read before the report is built, whose own strings and copies would count otherwise.
        memoryAtEnd = System::Memory().Resident;
        CheckExpected();
        WriteReport(GetProgress());
        Loop::Quit();
        RemoveFreshFolder();
        return faults.empty() ? 0 : 1;
    }

private:
    void Prepare()
    {
        Log::SetQuiet(true, GameCode::EchoPrefix);
        // A fault is only collected, and the run goes on; the exit code tells of it at the end.
        Log::AddHandler([this](const LogLine& line) {
            const bool isFault
                = line.Message.starts_with("[Fatal]") || line.Message.starts_with("[Assert]") || line.Kind == LogKind::Exception;
            if (isFault)
                faults.push_back(std::string(line.Message));
        });
        if (options.Seed)
            Random::Shared().Seed(*options.Seed);
        // mkdtemp replaces the six X in place, so the pattern has to be a string of our own that
        // may be written to.
        if (options.SaveFolder.empty()) {
            std::string pattern = (fs::temp_directory_path() / "vqr-stage-XXXXXX").string();
            options.SaveFolder = mkdtemp(pattern.data());
            isFreshFolder = true;
        }
        // The bundles lie next to the folder of the program: for /x/bin/stage they are in
        // /x/bundles. The path comes from the running process, so the current folder does not
        // matter.
        const fs::path program = fs::read_symlink("/proc/self/exe").parent_path();
        System::SetFolders(fs::absolute(options.SaveFolder), program.parent_path() / "bundles");
        // Has to follow SetFolders, which names the folder to lock. The exit code 2 is that of
        // wrong arguments, too, and differs from the 1 of a run with faults.
        if (!System::LockDataFolder()) {
            fmt::print(stderr, "Another game is running in {}\n", options.SaveFolder.string());
            std::exit(2);
        }
        if (!options.Sound.empty())
            recording.emplace(options.Sound);
        StandInServer::SettingsPatch = options.Settings;
        // The clock is set before the game starts, so that its first look at the time already
        // finds the simulated one. With 1.5 hours later it starts 5400 seconds after FirstSecond.
        TrustedClock::Simulate(FirstSecond() + int64_t(options.HoursLater * 3600));
        StartGame();
    }

    // Called at the start and again after each pause in which the game was closed. A new process
    // would begin with fresh statics; here the process stays the same, so they are reset by hand.
    void StartGame()
    {
        GameEngine::ResetartCount = 0;
        GameCode::SkippedTutorial = false;
        Loop::Start({
            .Window = {.Title = "Stage",
                .Width = options.Width,
                .Height = options.Height,
                .IsOffscreen = true,
                .HasPicture = HasPicture()},
            .IsSimulated = true,
            .IsTimed = !options.Report.empty() && options.Shots.empty(),
            .IsSilent = true,
            .LoadStartScene = LoadStartSceneAndWarmUp,
        });
    }

    // A report needs pictures, too: it counts the time that loading them into the graphics library takes, even if no frame is
    // drawn.
    bool HasPicture() const { return !options.Shots.empty() || (!options.Report.empty() && !options.HasAbuse); }

    // Without a start situation the clock counts from the quiet day. Trial::Plan works out its
    // hours from the same day, so both must change together.
    int64_t FirstSecond() const { return (options.Start ? options.Start->Date : Situation::QuietDay()).UnixSeconds(); }

    // Needs the started game. The situation comes first, so that the screen is opened on top of
    // the arranged progress and in the chosen language.
    void Arrange()
    {
        if (options.Start)
            options.Start->Arrange();
        if (!options.Language.empty())
            Gallery::SetLanguage(options.Language);
        if (!options.Screen.empty())
            Gallery::Open(options.Screen);
    }

    // Cuts off a broken frame: 0.25 seconds are 15 frames, 0.26 are 15 as well.
    int PlannedFrames() const { return int(options.Seconds * 60); }

    void BeginMeasuring()
    {
        // Reserving gives room for the overtime without a later move of the list: 60 seconds make
        // (60 + 3600) * 60 = 219600 entries. Only the planned 3600 are written to, and clear keeps
        // the capacity.
        work.reserve(size_t((options.Seconds + LongestOvertime) * 60));
        work.assign(size_t(PlannedFrames()), 0); // takes the memory now, so that it isn't counted as the game's
        work.clear();
        memoryAtStart = System::Memory().Resident;
    }

    // With abuse the life decides, and may go on past the planned seconds; otherwise the planned
    // frames are the limit.
    bool GoesOn(double now) { return life ? life->GoesOn(now) : frames < PlannedFrames(); }

    void LetPlay(double now)
    {
        // All input is given before the frame is stepped, so that this frame can react to it. With
        // abuse the life says whether it is the bot's turn, and HasBot has no say.
        Spar(now);
        PressAndRelease(now);
        LeaveAndReturn(now);
        if (life ? life->BeginFrame(now) : options.HasBot)
            bot.Tick(now);
    }

    // Returns false once the game has ended.
    bool RunFrame(double now)
    {
        // Decided before the step, because the frame has to be drawn for TakeShots to capture it
        // afterwards. Both use the same time and the same next shot, so they agree.
        Graphics::IsWatched = nextShot < options.Shots.size() && now >= options.Shots[nextShot].Second;
        // The counter is compared before and after the step, so that only what the step itself
        // allocates is held against the frame.
        const size_t allocations = CountAllocations();
        if (!Loop::Step())
            return false;
        CountFightFrame(CountAllocations() != allocations);
        if (++frames == 1 && HasPicture()) // the first frame loads the graphics library, whose memory isn't the game's
            memoryAtStart = System::Memory().Resident;
        return true;
    }

    // Notes what the frame has shown and cost.
    void Note(double now)
    {
        // One frame's worth of sound for each frame played keeps the recording as long as the
        // simulated time.
        if (recording)
            recording->Add(1.0 / 60);
        witness.Look();
        // Leaves out the first frame, which may take longer, and those of which a picture is taken: the software renderer's work
        // would count.
        if (!Loop::WasFirstFrame() && !Graphics::IsWatched)
            work.push_back(float(Loop::WorkSeconds() * 1000));
        if (options.HasDiary)
            WriteDiary(now);
        TakeShots(now);
        // The base for GrownObjects. A run of less than 3600 frames never gets here, and its
        // report names no grown types.
        if (frames == 60 * 60)
            objectsAfterMinute = CountObjects();
        // For 60 seconds a part is 3600 / 10 = 360 frames. A run of fewer than ten frames would
        // give 0, so each frame is a part then. Overtime adds further parts.
        if (frames % std::max(PlannedFrames() / Parts, 1) == 0)
            EndPart();
    }

    // Runs after the game has quit, and spares a folder that was named in the options.
    void RemoveFreshFolder() const
    {
        if (!isFreshFolder)
            return;
        fs::remove_all(options.SaveFolder);
        // A sibling whose name begins with that of the save folder, not a folder inside it.
        // Nothing happens if it does not exist.
        fs::remove_all(options.SaveFolder.string() + "-saved-games");
    }

    void Spar(double now)
    {
        if (options.Move.empty())
            return;
        // The fighter is held in each frame, but the move begins once, in the first frame at or
        // after one second. Before that the exchange is not reached, so hasMoved stays false.
        Sparring::HoldFighter();
        if (now >= 1 && !std::exchange(hasMoved, true))
            Sparring::Begin(options.Move, options.MovesLeft ? eFacing::Left : eFacing::Right);
    }

    // There is one pointer, so a tap that falls due while another is held waits for its release.
    // With taps at 1.00 and 1.02, the first is let go at frame 65, and the second is pressed in
    // that same frame.
    void PressAndRelease(double now)
    {
        if (isPressed && now >= releaseAt) {
            Input::ReleasePointer();
            isPressed = false;
        }
        if (nextTap >= options.Taps.size() || isPressed || now < options.Taps[nextTap].Second)
            return;
        const Vec2 place = options.Taps[nextTap++].Place;
        // Turns shares into pixels: 0.5 and 0.25 in a window of 1280x720 become 640 and 180.
        Input::PressPointer({place.x * float(Window::Width()), place.y * float(Window::Height())});
        isPressed = true;
        releaseAt = now + TapSeconds;
    }

    // The window is minimised or closed, and comes back hours later.
    void LeaveAndReturn(double now)
    {
        // Takes at most one pause in a frame; a second one that is due follows in the next.
        if (nextPause >= options.Pauses.size() || now < options.Pauses[nextPause].Second)
            return;
        const Pause& pause = options.Pauses[nextPause++];
        // The clock is moved between leaving and coming back, so that the game finds the hours
        // gone when it returns.
        if (pause.IsClosed) {
            Loop::Quit();
            Scene::Clear();
            GameEngine::RetireSession(); // a player's process would end here
        } else
            Loop::SetPaused(true);
        // Simulate is given the whole time anew, so the hours of earlier pauses must be added up.
        // Starting 2 hours later and leaving for 5 at second 30, it is 7 * 3600 + 30 = 25230
        // seconds after FirstSecond.
        hoursAway += pause.Hours;
        TrustedClock::Simulate(FirstSecond() + int64_t((options.HoursLater + hoursAway) * 3600 + now));
        pause.IsClosed ? StartGame() : Loop::SetPaused(false);
    }

    // Adds to the faults, so it has to come before the report and the exit code.
    void CheckExpected()
    {
        if (options.Expected.empty())
            return;
        std::ranges::copy(witness.Check(options.Expected), std::back_inserter(faults));
        for (const auto& [screen, times] : bot.ScreensGivenUp())
            faults.push_back(fmt::format("the bot could not get done on {}, {} times", screen, times));
    }

    void TakeShots(double now)
    {
        // Several shots may be due at once and then show the same frame. One that fails counts as
        // a fault and is not tried again.
        for (; nextShot < options.Shots.size() && now >= options.Shots[nextShot].Second; ++nextShot) {
            const Ref<Texture> picture = Renderer::CaptureScreen();
            if (!picture) {
                faults.push_back("no picture could be taken");
                continue;
            }
            std::ofstream(options.Shots[nextShot].File, std::ios::binary) << picture->ToPng();
            delete picture.Get();
        }
    }

    // A fight frame has a live enemy, no cutscene, and the Hud as the topmost element. Frames with
    // another screen open would blur the count of those that allocate.
    void CountFightFrame(bool hasAllocated)
    {
        const Ref<GameInst> game = GameCode::Game;
        if (!game || !game->UI || game->IsCutscene() || !game->Battle->HasLiveEnemies())
            return;
        if (const Ref<UIElement> top = game->UI->GetActiveElement(); top && top->Type() == eUIElement::Hud) {
            ++fightFrames;
            fightFramesAllocating += hasAllocated;
        }
    }

    // Takes a copy, because nth_element reorders the list while EndPart relies on the order of the
    // original. Of 200 frames, a share of 0.5 gives index 100; a share of 1 would give 200 and is
    // held at 199, the slowest.
    static double WorkAt(std::vector<float> work, double share)
    {
        if (work.empty())
            return 0;
        const size_t index = std::min(size_t(share * double(work.size())), work.size() - 1);
        std::nth_element(work.begin(), work.begin() + ptrdiff_t(index), work.end());
        return work[index];
    }

    // Shows whether the game gets heavier while it is played.
    void EndPart()
    {
        // Counts in entries of work, not in frames, as some frames are left out of it. A part
        // without entries reports 0 milliseconds.
        const std::vector<float> latest(work.begin() + ptrdiff_t(partStart), work.end());
        partStart = work.size();
        course.push_back({
            {"cpu_ms_median", WorkAt(latest, 0.5)},
            {"cpu_ms_p99", WorkAt(latest, 0.99)},
            {"memory_mb", double(System::Memory().Resident) / (1 << 20)},
            {"heap_mb", double(System::Memory().Allocated) / (1 << 20)},
            {"objects", Objects::LivingCount()},
        });
    }

    static std::map<std::string, int> CountObjects()
    {
        std::map<std::string, int> counts;
        Objects::ForEach([&](const Object& object) { ++counts[std::string(object.Type().Name)]; });
        return counts;
    }

    // Returns the types that have more objects than after the first minute, and how many more. Most templates are read in that
    // minute.
    std::map<std::string, int> GrownObjects() const
    {
        // A type with 5 objects then and 8 now gives 3; one that had none then and has 4 now gives
        // 4. Types that have shrunk or stayed equal are not listed.
        std::map<std::string, int> grown;
        if (!objectsAfterMinute.empty())
            for (const auto& [type, count] : CountObjects())
                if (const auto before = objectsAfterMinute.find(type);
                    before == objectsAfterMinute.end() || before->second < count)
                    grown[type] = count - (before == objectsAfterMinute.end() ? 0 : before->second);
        return grown;
    }

    // Prints a line whenever something has changed that a player would mention.
    void WriteDiary(double now)
    {
        const Ref<SavedData> data = GameCode::Game ? GameCode::Game->SaveData : nullptr;
        if (!data || !GameCode::UI)
            return;
        const Ref<UIElement> screen = GameCode::UI->GetActiveElement();
        std::string gears;
        for (int i = 0; i < std::min(data->GetGears().Count(), 3); ++i)
            gears += fmt::format(" {}", data->GetGears()[size_t(i)]->Level);
        const std::string line = fmt::format("{} wave {} of {}, {} cleared, {} deaths, level {}, gear{}, {}",
            EnumName(GameCode::Game->CurrentLevel()), data->GetLevel().WaveIndex + 1, data->GetLevel().Waves.Count(),
            data->GetLevel().WavesCleared, data->GetStat(eStat::TotalDeaths), data->GetProgressXP().PlayerLevel, gears,
            screen ? screen->ToString() : "no screen");
        // Gold is printed but not compared; it changes so often that nearly each frame could print
        // a line.
        if (std::exchange(lastLine, line) != line)
            fmt::print("{:7.2f}  {}, {} gold\n", now, line, GameCode::Game->GetCurrency(eCurrency::Gold));
    }

    static nlohmann::ordered_json GetProgress()
    {
        const Ref<SavedData> data = GameCode::Game ? GameCode::Game->SaveData : nullptr;
        if (!data)
            return {};
        return {
            {"level", EnumName(GameCode::Game->CurrentLevel())},
            {"waves_cleared", data->GetStat(eStat::WavesCleared)},
            {"kills", data->GetStat(eStat::EnemiesKilled)},
            {"deaths", data->GetStat(eStat::TotalDeaths)},
            {"player_level", data->GetProgressXP().PlayerLevel},
        };
    }

    // Writes the file only if one was asked for, but prints the faults in any case.
    void WriteReport(const nlohmann::ordered_json& progress)
    {
        nlohmann::ordered_json report = {
            {"fatal", faults},
            {"frames", frames},
            {"cpu_ms_mean", work.empty() ? 0 : std::accumulate(work.begin(), work.end(), 0.0) / double(work.size())},
            {"cpu_ms_median", WorkAt(work, 0.5)},
            {"cpu_ms_p99", WorkAt(work, 0.99)},
            {"cpu_ms_max", WorkAt(work, 1)},
            {"frames_over_4ms", std::ranges::count_if(work, [](float time) { return time > SlowFrame; })},
            {"fight_frames", fightFrames},
            {"fight_frames_allocating", fightFramesAllocating},
            {"memory_mb_start", double(memoryAtStart) / (1 << 20)},
            {"memory_mb_end", double(memoryAtEnd) / (1 << 20)},
            {"objects", Objects::LivingCount()},
            {"objects_grown", GrownObjects()},
            {"course", course},
        };
        report.update(progress);
        witness.Report(report);
        report["screens_given_up"] = bot.ScreensGivenUp();
        if (!options.Report.empty())
            std::ofstream(options.Report) << report.dump(2) << '\n';
        for (const std::string& fault : faults)
            fmt::print(stderr, "fault: {}\n", fault);
    }

    // A copy of its own, since Prepare fills in the fresh save folder.
    StageOptions options;
    Bot bot;
    Witness witness;
    std::optional<Life> life; // only with abuse
    std::optional<Recording> recording;
    bool isFreshFolder = false;
    bool hasMoved = false;
    std::vector<std::string> faults;
    int frames = 0;
    int fightFrames = 0; // with an enemy, and without a scene or a screen
    int fightFramesAllocating = 0;
    std::vector<float> work; // milliseconds of each frame that was not drawn
    // Index in work of the first entry that no part has covered yet.
    size_t partStart = 0;
    nlohmann::ordered_json course = nlohmann::ordered_json::array(); // an entry for each tenth of the run
    std::map<std::string, int> objectsAfterMinute;                   // by type
    size_t memoryAtStart = 0;
    size_t memoryAtEnd = 0;
    std::string lastLine; // of the diary
    size_t nextTap = 0;
    size_t nextShot = 0;
    size_t nextPause = 0;
    double hoursAway = 0;
    bool isPressed = false;
    // In simulated seconds; it means something only while isPressed is set.
    double releaseAt = 0;
};

}

int main(int count, char** arguments)
{
    RegisterEngineTypes();
    RegisterGameTypes();
    const StageOptions options = ReadOptions(count, arguments);
    // Takes the options by value, so that each life of a trial can fill in its own without
    // touching the others.
    const auto play = [](StageOptions life) { return Stage(std::move(life)).Play(); };
    return options.Kills > 0 ? RunTrial(options, play) : play(options);
}
