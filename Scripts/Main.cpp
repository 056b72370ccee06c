#include "Frame/RegisterTypes.h"
#include "Phone/System.h"
#include "Scene/Loop.h"
#include "StartScene.h"
#include "Types/Register.h"

int main()
{
    RegisterEngineTypes();
    RegisterGameTypes();
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    System::SetFolders({}, program.parent_path() / "bundles"); // progress goes to the user's own folder

    Loop::Start({.Window = {.Title = "Velvet Quarter Rumble"}, .LoadStartScene = LoadStartScene});
    Loop::Run();
}
