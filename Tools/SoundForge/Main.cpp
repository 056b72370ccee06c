#include "Forge.h"

#include <fmt/format.h>
#include <malloc.h>

#include <fstream>

namespace {

// For the build: the stamp says when the source was last forged, the file beside it what was read for it.
void WriteStamp(const std::filesystem::path& stamp, const Kit& kit)
{
    std::ofstream(stamp) << "";
    std::ofstream uses(stamp.string() + ".d");
    uses << stamp.string() << ":";
    for (const std::filesystem::path& file : kit.FilesRead())
        uses << " " << file.string();
    uses << "\n";
}

}

// SoundForge SOURCE FOLDER [STAMP]: makes what the source describes; the ending of its name tells its kind.
// With "-" for the folder nothing is written; of a piece of music it then tells how loud each part is in the mix.
int main(int count, char** arguments)
{
    if (count != 3 && count != 4) {
        fmt::print(stderr, "usage: SoundForge SOURCE FOLDER [STAMP]\n");
        return 2;
    }
    // Whole pieces of music come and go as buffers; memory that went back to the system each time would cost half the run.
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
        if (count == 4)
            WriteStamp(arguments[3], kit);
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}: {}\n", path.string(), error.what());
        return 1;
    }
    return 0;
}
