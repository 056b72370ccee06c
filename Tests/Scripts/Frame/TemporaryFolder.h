#pragma once
#include "Phone/System.h"

#include <filesystem>

// While this exists, the game writes all its files into a temporary folder, which is deleted at the end.
class TemporaryFolder {
public:
    TemporaryFolder()
    {
        std::string pattern = (std::filesystem::temp_directory_path() / "game-test-XXXXXX").string();
        path = mkdtemp(pattern.data());
        System::SetFolders(path / "data", path / "bundles");
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    ~TemporaryFolder()
    {
        System::WaitForWrites();
        std::filesystem::remove_all(path);
    }

    const std::filesystem::path& Path() const { return path; }

private:
    std::filesystem::path path;
};
