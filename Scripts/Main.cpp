#include "Frame/RegisterTypes.h"
#include "Online/Server/GameServer.h"
#include "Phone/Process.h"
#include "Phone/System.h"
#include "Scene/Loop.h"
#include "StartScene.h"
#include "Types/Register.h"

constexpr const char* Title = "Velvet Quarter Rumble";
constexpr const char* AlreadyRunning = "The game is already running.";
constexpr const char* Usage = R"(vqr [--server URL]
  --server URL   take settings, gifts and the leaderboard from this server: https, or http on this machine
)";

int main(int count, char** arguments)
{
    if (count == 3 && std::string_view(arguments[1]) == "--server") {
        GameServer::AddressOverride = arguments[2];
    } else if (count > 1) {
        std::fputs(Usage, stderr);
        return 2;
    }
    RegisterEngineTypes();
    RegisterGameTypes();
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    System::SetFolders({}, program.parent_path() / "bundles"); // progress goes to the user's own folder
    if (!System::LockDataFolder()) {
        fmt::print(stderr, "{}: {} ({})\n", Title, AlreadyRunning, System::DataFolder().string());
        Process::Start({"notify-send", Title, AlreadyRunning}); // for whoever has no terminal to read it in
        return 1;
    }

    Loop::Start({.Window = {.Title = Title}, .LoadStartScene = LoadStartScene});
    Loop::Run();
}
