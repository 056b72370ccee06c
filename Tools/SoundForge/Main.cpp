#include "Forge.h"

#include <fmt/format.h>
#include <malloc.h>

// SoundForge SOURCE FOLDER: makes what the source describes; the ending of its name tells its kind.
// For a piece of music the folder can be "-": this writes nothing, and prints how loud each part is in the mix.
int main(int count, char** arguments)
{
    if (count != 3) {
        fmt::print(stderr, "usage: SoundForge SOURCE FOLDER\n");
        return 2;
    }
    // Buffers hold whole pieces of music. Giving their memory back to the system each time would take half of the run time.
    mallopt(M_MMAP_THRESHOLD, 1 << 30);
    mallopt(M_TRIM_THRESHOLD, 1 << 30);

    const std::filesystem::path path = arguments[1];
    const std::filesystem::path folder = arguments[2];
    const std::string name = path.filename().string();
    try {
        Kit kit(path);
        if (folder != "-")
            create_directories(folder);
        if (name.ends_with(".sounds.yaml"))
            ForgeSounds(path, kit, folder);
        else if (name.ends_with(".music.yaml"))
            ForgeMusic(path, kit, folder);
        else if (name.ends_with(".table.yaml"))
            ForgeTable(path, kit, folder);
        else if (path.parent_path().filename() != "kit")
            throw std::runtime_error("unknown kind of source");
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}: {}\n", path.string(), error.what());
        return 1;
    }
    return 0;
}
