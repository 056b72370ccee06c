#include "Data/Texts/GameLOC.h"
#include "Data/Texts/Texts.h"
#include "Frame/Diagnostics.h"
#include "Frame/RegisterTypes.h"
#include "Online/Server/GameServer.h"
#include "Phone/Process.h"
#include "Phone/System.h"
#include "Save/SaveWatch.h"
#include "Scene/Loop.h"
#include "StartScene.h"
#include "Types/Register.h"

constexpr const char* Title = "Velvet Quarter Rumble";
// Heap memory that the game needs for its first picture without a graphics card, most of it for textures.
constexpr size_t BytesOfFirstPicture = 112 << 20;
constexpr const char* Usage = R"(vqr [OPTION]...
  --server URL   take settings, gifts and the leaderboard from this server: https, or http on this machine
  --verbose      print the whole log, not only errors
  --version      print the version
  --help         print this
)";

// Returns the exit code if the options leave nothing else to do.
static std::optional<int> ReadOptions(int count, char** arguments)
{
    Log::SetQuiet(true, GameCode::EchoPrefix);
    for (int i = 1; i < count; ++i) {
        const std::string_view option = arguments[i];
        if (option == "--server" && i + 1 < count) {
            GameServer::AddressOverride = arguments[++i];
        } else if (option == "--verbose") {
            Log::SetQuiet(false);
        } else if (option == "--version") {
            fmt::print("{} {}\n", Title, GAME_VERSION);
            return 0;
        } else if (option == "--help") {
            fmt::print("{}", Usage);
            return 0;
        } else {
            fmt::print(stderr, "{} is unknown, or lacks its value\n\n{}", option, Usage);
            return 2;
        }
    }
    return {};
}

// Also shows a notification, for a player who has no terminal to read the message in.
static void Tell(const std::string& message)
{
    // fmt::print would raise an error if the terminal has been closed.
    std::fputs(fmt::format("{}: {}\n", Title, message).c_str(), stderr);
    Process::Start({"notify-send", "--", Title, message});
}

// Returns why the game cannot begin, in the system's language; empty if it can.
static std::string FindHindrance()
{
    const bool isFree = System::LockDataFolder();
    const std::string locked = SaveWatch::FindLocked(System::DataFolder());
    if (isFree && locked.empty())
        return {};
    New<GameLOC>()->Initialize(GameCode::GetSystemLanguage());
    return isFree ? GameCode::TOKEN("start_save_locked", locked) : GameCode::TOKEN("start_already_running");
}

int main(int count, char** arguments)
{
    if (const std::optional<int> code = ReadOptions(count, arguments))
        return *code;
    RegisterEngineTypes();
    RegisterGameTypes();
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    System::SetFolders({}, program.parent_path() / "bundles"); // progress goes to the user's own folder
    if (const std::string hindrance = FindHindrance(); !hindrance.empty()) {
        Tell(hindrance);
        return 1;
    }

    try {
        Loop::Start(
            {.Window = {.Title = Title}, .BytesOfFirstPicture = BytesOfFirstPicture, .LoadStartScene = LoadStartSceneAndWarmUp});
    } catch (const GameError& error) { // there is no picture to show the error in, and no texts have been loaded yet
        New<GameLOC>()->Initialize(GameCode::GetSystemLanguage());
        Tell(GameCode::TOKEN("start_no_picture", error.what()));
        return 1;
    }
    Loop::Run();
    if (const std::string loss = SaveWatch::DescribeLoss(); !loss.empty())
        Tell(loss);
    // The game also quits if a save file cannot be opened at a restart.
    if (const std::string locked = SaveWatch::FindLocked(System::DataFolder()); !locked.empty())
        Tell(GameCode::TOKEN("start_save_locked", locked));
}
