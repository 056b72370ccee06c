/*
 * Plays one game through many processes that are quit or killed, and has a ledger compare what
 * each start finds. Trial plans a life, forks, and plays it in the child, where Life steers the
 * frames and ends the process as planned. The two sides talk through a TrialRecord in shared
 * memory: the plan goes down before the fork, and clock, counts and ledger come back even from a
 * killed child. A plain run with abuse uses Life as well, with a record of its own.
 */
#include "Trial.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Ledger.h"
#include "Phone/System.h"
#include "Phone/TrustedClock.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIElement.h"
#include "Presentation/Screens/eUIElement.h"
#include "Render/Graphics.h"
#include "Save/Records/SavedData.h"
#include "Scene/Loop.h"

#include <bitset>
#include <csignal>
#include <sys/mman.h>
#include <sys/wait.h>
#include <thread>

namespace fs = std::filesystem;

constexpr float QuitChance = 0.15f;
constexpr float KillWhileSavingChance = 0.3f;
constexpr int FramesToPicture = 7; // only each seventh frame is drawn, because drawing takes half of the time
constexpr double LongestWaitForSave = 60;
constexpr int LongestKillDelay = 600; // microseconds: about what it takes to write the file

// PlayOn, the default, lets the life finish in order; the others cut it short.
enum class Ending { PlayOn, Quit, Kill, KillWhileSaving };

// Lies in memory that all processes of a trial share.
struct TrialRecord {
    // Ending and KillDelay are set by the parent before each fork. Whatever is added must lie
    // inside the record itself: memory that a child allocates elsewhere is gone with it.
    Ending Ending = Ending::PlayOn;
    int KillDelay = 0;
    // Set just before the kill, so that the parent can tell it from a crash.
    bool IsKillMeant = false;
    Ledger Ledger;
    int64_t Clock = 0;
    int64_t Frames = 0;
    int64_t FramesInEvent = 0;
    std::bitset<size_t(eUIElement::Count)> Screens;
    int HighestWave = 0;
    int64_t Masteries = 0;
};

// Mapped by the parent and inherited through fork; null when there is no trial.
static TrialRecord* sharedRecord = nullptr;

// One process

Life::Life(const StageOptions& options)
    : abuse(options.Seed.value_or(0))
    , seconds(options.Seconds)
{
    static TrialRecord own;
    record = sharedRecord ? sharedRecord : &own;
    record->Ledger.Compare();
}

bool Life::BeginFrame(double now)
{
    if (now + 1 >= seconds) // the process may be killed soon, and a simulated second is too short for the disk
        System::WaitForWrites();
    record->Ledger.Settle();
    Graphics::IsSkipped = ++frames % FramesToPicture != 0;
    const bool isBotsTurn = abuse.Tick(now);
    record->Ledger.Note(); // the abuse may have paused the game, which saves it and may bring gold
    // Taken before the frame, so that GoesOn can tell whether a save has been made during it.
    lastSave = GameCode::Game->SaveData->SuspendTime.Ticks;
    return isBotsTurn;
}

bool Life::GoesOn(double now)
{
    record->Ledger.Note();
    NoteSights();
    if (abuse.IsFinished())
        return false;
    // Past its time the life still goes on while the abuse is in doubt, whatever ending is
    // planned.
    if (now < seconds || abuse.IsInDoubt(now))
        return true;
    // Waits for the next save, which changes the time, to strike while it is being written. If
    // none comes, a life of 10 seconds stops waiting at 70.
    if (record->Ending == Ending::KillWhileSaving)
        return GameCode::Game->SaveData->SuspendTime.Ticks == lastSave && now < seconds + LongestWaitForSave;
    if (record->Ending != Ending::PlayOn)
        return false;
    // Only a life that plays on gets here: the abuse is told to finish, and later calls return
    // true until it has.
    abuse.Finish(now);
    return true;
}

void Life::NoteSights()
{
    const SavedData& data = *GameCode::Game->SaveData;
    ++record->Frames;
    record->FramesInEvent += data.IsInsideEvent;
    record->HighestWave = data.GetHighestWave();
    record->Masteries = data.MasteryCount;
    for (const Ref<UIElement>& screen : GameCode::UI->ActiveElements)
        record->Screens.set(size_t(screen->Type()));
}

void Life::End(bool hasFaults)
{
    // The next life starts its clock from this, so it must be stored before the kill.
    record->Clock = TrustedClock::UnixSeconds();
    record->Ledger.Note(); // the game may have ended by itself
    // A process with faults is not killed, because its exit code and its messages would be lost.
    if (!hasFaults && (record->Ending == Ending::Kill || record->Ending == Ending::KillWhileSaving)) {
        record->IsKillMeant = true;
        // The random delay spreads the kills over the different moments of a write.
        std::this_thread::sleep_for(std::chrono::microseconds(record->KillDelay));
        raise(SIGKILL);
    }
    Loop::Quit();
    record->Ledger.NoteQuit();
}

// The whole trial

namespace {

class Trial {
public:
    Trial(const StageOptions& options, const std::function<int(StageOptions)>& play)
        : options(options)
        , play(play)
        , dice(options.Seed.value_or(0))
    {
        // Shared and anonymous, so parent and children see the same bytes. It has to exist before
        // the first fork.
        void* memory = mmap(nullptr, sizeof(TrialRecord), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
        sharedRecord = record = new (memory) TrialRecord;
        std::string pattern = (fs::temp_directory_path() / "vqr-trial-XXXXXX").string();
        folder = mkdtemp(pattern.data());
    }

    int Run()
    {
        bool isSound = true;
        // Plan sets isOver once enough kills are done, and that last life is still played. The
        // start situation holds for the first life; the later ones go on from the save.
        for (StageOptions life = options; isSound && !isOver; life.Start.reset()) {
            Plan(life);
            KeepFiles();
            isSound = Live(life);
            if (!isSound)
                TellHowToRepeat(life);
        }
        Report();
        // After a failure the folder stays, since the printed command needs the copy in it.
        if (isSound)
            fs::remove_all(folder);
        return isSound ? 0 : 1;
    }

private:
    void Plan(StageOptions& life)
    {
        const int killsLeft = options.Kills - kills;
        const double secondsLeft = std::max(options.Seconds - double(record->Frames) / 60, 0.0);
        isOver = killsLeft == 0;
        // The second throw happens only if the first did not choose to quit. With even throws that
        // makes 15 percent quits, 25.5 percent kills while saving and 59.5 percent plain kills.
        record->Ending = isOver                    ? Ending::PlayOn
            : dice.Value() < QuitChance            ? Ending::Quit
            : dice.Value() < KillWhileSavingChance ? Ending::KillWhileSaving
                                                   : Ending::Kill;
        record->KillDelay = dice.Range(0, LongestKillDelay);
        record->IsKillMeant = false;

        // Chooses the length of this process as if all kills were spread by chance over the time that is left: many are short, a
        // few long.
        const double share = isOver ? 1 : 1 - std::pow(dice.Value(), 1.0 / killsLeft);
        // Quarters of a second are whole frames, 15 each.
        life.Seconds = std::ceil(secondsLeft * share * 4) / 4;
        life.Seed = dice.Bits() % 1'000'000'000;
        life.SaveFolder = folder / "game" / "save";
        if (record->Clock) {
            // Half of the lives follow at once; the others start from 2 hours earlier, as if the
            // clock had been put back, to 12 later.
            const double hoursAway = dice.Value() < 0.5f ? 0 : dice.Range(-2.f, 12.f);
            const double hoursPlayed = double(record->Clock - Situation::QuietDay().UnixSeconds()) / 3600;
            // Rounded up, so that without hours away the clock does not fall behind the last life;
            // it gains less than 4 seconds.
            life.HoursLater = std::ceil((hoursPlayed + hoursAway) * 1024) / 1024;
        }
    }

    void KeepFiles() const
    {
        fs::create_directories(folder / "game");
        // The old copy goes first, or files that have since vanished from the game's folder would
        // remain in it.
        fs::remove_all(folder / "before");
        fs::copy(folder / "game", folder / "before", fs::copy_options::recursive);
    }

    bool Live(const StageOptions& life)
    {
        const pid_t process = fork();
        // The child must not return into the trial's loop, so it exits with the result of its
        // play.
        if (process == 0)
            std::exit(play(life));
        int status = 0;
        if (process < 0 || waitpid(process, &status, 0) < 0)
            return false;
        kills += record->IsKillMeant;
        quits += record->Ending == Ending::Quit;
        // The name holds the number of the child's process. If the file is still there, the kill
        // came before the write was done.
        killsInWrite += record->IsKillMeant && fs::exists(life.SaveFolder / fmt::format("vqr_v2.dat.{}.new", process));
        if (WIFSIGNALED(status) && !record->IsKillMeant)
            fmt::print(stderr, "fault: {}\n", strsignal(WTERMSIG(status)));
        // A meant kill is a success; any other end needs the exit code 0.
        return record->IsKillMeant || status == 0;
    }

    void TellHowToRepeat(const StageOptions& life) const
    {
        fmt::print(stderr,
            "Once more, on a copy of {}:\n  stage --abuse --save-dir COPY/save --seed {} --seconds {} --later {}{}\n",
            (folder / "before").string(), *life.Seed, life.Seconds, life.HoursLater, life.Start ? " --start ..." : "");
    }

    void Report() const
    {
        std::string screens;
        for (size_t i = 0; i < record->Screens.size(); ++i)
            if (record->Screens[i])
                screens += " " + EnumName(eUIElement(i));
        // 216000 frames are an hour: 60 * 60 * 60.
        fmt::print("{:.2f} hours, {:.2f} in events, {} kills, {} inside a write, {} quits, {} starts compared, wave {}, {} "
                   "masteries, screens:{}\n",
            double(record->Frames) / 216000, double(record->FramesInEvent) / 216000, kills, killsInWrite, quits,
            record->Ledger.Comparisons, record->HighestWave, record->Masteries, screens);
    }

    // Both are references, so what they refer to must outlive the trial; RunTrial uses it up
    // within one statement.
    const StageOptions& options;
    const std::function<int(StageOptions)>& play;
    RandomSource dice;
    TrialRecord* record = nullptr;
    fs::path folder;
    bool isOver = false;
    int kills = 0;
    int killsInWrite = 0;
    int quits = 0;
};

}

int RunTrial(const StageOptions& options, const std::function<int(StageOptions)>& play)
{
    return Trial(options, play).Run();
}
