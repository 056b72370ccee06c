#include "Frame/RegisterTypes.h"
#include "Online/Server/GameServer.h"
#include "Phone/System.h"
#include "Scene/Loop.h"
#include "StartScene.h"
#include "Types/Register.h"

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

    Loop::Start({.Window = {.Title = "Velvet Quarter Rumble"}, .LoadStartScene = LoadStartScene});
    Loop::Run();
}
