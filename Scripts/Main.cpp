#include "Frame/Diagnostics.h"
#include "Frame/RegisterTypes.h"
#include "Online/Server/GameServer.h"
#include "Phone/Process.h"
#include "Phone/System.h"
#include "Scene/Loop.h"
#include "StartScene.h"
#include "Types/Register.h"

constexpr const char* Title = "Velvet Quarter Rumble";
constexpr const char* AlreadyRunning = "The game is already running.";
constexpr size_t BytesOfFirstPicture = 112 << 20; // without a graphics card: mostly the pages of pictures
constexpr const char* Usage = R"(vqr [OPTION]...
  --server URL   take settings, gifts and the leaderboard from this server: https, or http on this machine
  --verbose      print the whole log, not only errors
  --version      print the version
  --help         print this
)";

// The exit code, when the options are all there is to do.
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

int main(int count, char** arguments)
{
    if (const std::optional<int> code = ReadOptions(count, arguments))
        return *code;
    RegisterEngineTypes();
    RegisterGameTypes();
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    System::SetFolders({}, program.parent_path() / "bundles"); // progress goes to the user's own folder
    if (!System::LockDataFolder()) {
        fmt::print(stderr, "{}: {} ({})\n", Title, AlreadyRunning, System::DataFolder().string());
        Process::Start({"notify-send", Title, AlreadyRunning}); // for whoever has no terminal to read it in
        return 1;
    }

    Loop::Start(
        {.Window = {.Title = Title}, .BytesOfFirstPicture = BytesOfFirstPicture, .LoadStartScene = LoadStartSceneAndWarmUp});
    Loop::Run();
}
