#include "Frame/RegisterTypes.h"
#include "Options.h"
#include "Phone/System.h"
#include "Phone/TrustedClock.h"
#include "Render/Renderer.h"
#include "Scene/Loop.h"
#include "StartScene.h"
#include "Types/Register.h"
#include "UI/Input.h"

#include <nlohmann/json.hpp>

#include <fstream>

namespace fs = std::filesystem;

constexpr int64_t FirstDay = 1798272000; // 2026-12-26, noon: each run starts on the same day
constexpr double TapSeconds = 0.08;

namespace {

class Stage {
public:
    explicit Stage(StageOptions options)
        : options(std::move(options))
    {
    }

    int Play()
    {
        Prepare();
        memoryAtStart = System::Memory().Resident;
        for (int frame = 0; frame < int(options.Seconds * 60); ++frame) {
            PressAndRelease(frame / 60.0);
            Renderer::IsWatched = nextShot < options.Shots.size() && frame / 60.0 >= options.Shots[nextShot].Second;
            if (!Loop::Step())
                break;
            work.push_back(Loop::WorkSeconds() * 1000);
            TakeShots(frame / 60.0);
        }
        memoryAtEnd = System::Memory().Resident;
        WriteReport();
        Loop::Quit();
        if (isFreshFolder)
            fs::remove_all(options.SaveFolder);
        return faults.empty() ? 0 : 1;
    }

private:
    void Prepare()
    {
        Log::SetQuiet(true);
        Log::AddHandler([this](const LogLine& line) {
            const bool isFault = line.Message.starts_with("[Fatal]") || line.Message.starts_with("[Assert]") || line.Kind == LogKind::Exception;
            if (isFault)
                faults.push_back(std::string(line.Message));
        });
        if (options.Seed)
            Random::Shared().Seed(*options.Seed);
        if (options.SaveFolder.empty()) {
            std::string pattern = (fs::temp_directory_path() / "vqr-stage-XXXXXX").string();
            options.SaveFolder = mkdtemp(pattern.data());
            isFreshFolder = true;
        }
        const fs::path program = fs::read_symlink("/proc/self/exe").parent_path();
        System::SetFolders(fs::absolute(options.SaveFolder), program.parent_path() / "bundles");
        TrustedClock::Simulate(FirstDay);
        Loop::Start({
            .Window = {.Title = "Stage", .Width = options.Width, .Height = options.Height, .IsOffscreen = true, .HasPicture = !options.Shots.empty()},
            .IsSimulated = true,
            .IsSilent = true,
            .LoadStartScene = LoadStartScene,
        });
    }

    void PressAndRelease(double now)
    {
        if (isPressed && now >= releaseAt) {
            Input::ReleasePointer();
            isPressed = false;
        }
        if (nextTap >= options.Taps.size() || isPressed || now < options.Taps[nextTap].Second)
            return;
        const Vec2 place = options.Taps[nextTap++].Place;
        Input::PressPointer({place.x * float(Window::Width()), place.y * float(Window::Height())});
        isPressed = true;
        releaseAt = now + TapSeconds;
    }

    void TakeShots(double now)
    {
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

    double WorkAt(double share)
    {
        if (work.empty())
            return 0;
        const size_t index = std::min(size_t(share * double(work.size())), work.size() - 1);
        std::nth_element(work.begin(), work.begin() + ptrdiff_t(index), work.end());
        return work[index];
    }

    void WriteReport()
    {
        const double median = WorkAt(0.5);
        const nlohmann::ordered_json report = {
            {"fatal", faults},
            {"frames", work.size()},
            {"cpu_ms_median", median},
            {"cpu_ms_p99", WorkAt(0.99)},
            {"cpu_ms_max", WorkAt(1)},
            {"memory_mb_start", double(memoryAtStart) / (1 << 20)},
            {"memory_mb_end", double(memoryAtEnd) / (1 << 20)},
            {"objects", Objects::LivingCount()},
        };
        if (!options.Report.empty())
            std::ofstream(options.Report) << report.dump(2) << '\n';
        for (const std::string& fault : faults)
            fmt::print(stderr, "fault: {}\n", fault);
    }

    StageOptions options;
    bool isFreshFolder = false;
    std::vector<std::string> faults;
    std::vector<double> work; // milliseconds of each frame
    size_t memoryAtStart = 0;
    size_t memoryAtEnd = 0;
    size_t nextTap = 0;
    size_t nextShot = 0;
    bool isPressed = false;
    double releaseAt = 0;
};

}

int main(int count, char** arguments)
{
    RegisterEngineTypes();
    RegisterGameTypes();
    return Stage(ReadOptions(count, arguments)).Play();
}
