/*
 * Has espeak-ng speak into a temporary wave file and turns that into samples for the mix. Say runs
 * the program, ReadWave decodes its file, WithoutSilence trims the ends, and Resampled brings the
 * voice to SampleRate. Results stay in memory, so the same speech is made once per run of the
 * tool.
 */
#include "Speech.h"
#include "Signal.h"

#include <fmt/format.h>

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstring>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <stdexcept>

extern char** environ;

namespace {

// Runs a program without a shell, so that no word can be taken for a command.
void Run(const std::vector<std::string>& words)
{
    // These pointers lead into `words`, which has to outlive the call. The null pointer marks the
    // end of the list.
    std::vector<char*> arguments;
    for (const std::string& word : words)
        arguments.push_back(const_cast<char*>(word.c_str()));
    arguments.push_back(nullptr);
    pid_t child = 0;
    int status = 0;
    // The status is 0 only if the program ended by itself with exit code 0.
    if (posix_spawnp(&child, arguments[0], nullptr, nullptr, arguments.data(), environ) != 0
        || waitpid(child, &status, 0) != child || status != 0)
        throw std::runtime_error(fmt::format("{} failed; is it installed?", words[0]));
}

struct Recording {
    int Rate = 0;
    std::vector<float> Samples;
};

Recording ReadWave(const std::filesystem::path& path)
{
    std::ifstream file(path, std::ios::binary);
    const std::string bytes{std::istreambuf_iterator<char>(file), {}};
    const size_t data = bytes.find("data");
    if (bytes.size() < 44 || data == bytes.npos || data + 8 > bytes.size())
        throw std::runtime_error("the speaker said nothing");
    Recording recording;
    // The sample rate stands at byte 24 of a plain wave header.
    std::memcpy(&recording.Rate, bytes.data() + 24, 4);
    // The samples begin after the chunk's name and size, 4 bytes each. They are read as 16-bit
    // values of one channel up to the end of the file, and an odd last byte is dropped.
    for (size_t i = data + 8; i + 1 < bytes.size(); i += 2) {
        int16_t sample;
        std::memcpy(&sample, bytes.data() + i, 2);
        recording.Samples.push_back(sample / 32768.f);
    }
    return recording;
}

std::vector<float> WithoutSilence(const std::vector<float>& samples)
{
    constexpr float Audible = 0.01f;
    const auto loud = [](float sample) { return std::abs(sample) > Audible; };
    const auto first = std::find_if(samples.begin(), samples.end(), loud);
    // base() points behind the last loud sample, so the range includes it. If none is loud,
    // `first` is the end and `last` the beginning, and the result is empty.
    const auto last = std::find_if(samples.rbegin(), samples.rend(), loud).base();
    return first < last ? std::vector<float>(first, last) : std::vector<float>();
}

// Windowed-sinc interpolation: it keeps the voice clear, and adds no higher frequencies.
std::vector<float> Resampled(const std::vector<float>& source, double step)
{
    constexpr int Reach = 12;
    // `step` is the distance in the source between two results: from 22050 to 44100 it is 0.5, and
    // 1000 samples become 2000.
    std::vector<float> result(static_cast<size_t>(static_cast<double>(source.size()) / step));
    for (size_t i = 0; i < result.size(); i++) {
        const double position = static_cast<double>(i) * step;
        const ptrdiff_t middle = static_cast<ptrdiff_t>(position);
        double sum = 0;
        // Takes 12 samples on either side: for position 100.5, those from 89 to 112.
        for (ptrdiff_t k = middle - Reach + 1; k <= middle + Reach; k++) {
            if (k < 0 || k >= static_cast<ptrdiff_t>(source.size()))
                continue;
            const double x = std::numbers::pi * (position - static_cast<double>(k));
            const double sinc = std::abs(x) < 1e-9 ? 1 : std::sin(x) / x;
            // The cosine window fades to 0 at a distance of 12 samples, so the sum has no hard
            // edge.
            sum += source[k] * sinc * (0.5 + 0.5 * std::cos(x / Reach));
        }
        result[i] = static_cast<float>(sum);
    }
    return result;
}

}

const std::vector<float>& Speech::Say() const
{
    // A map doesn't move its entries, so references returned earlier stay valid when more are
    // added.
    static std::map<Speech, std::vector<float>> said;
    if (const auto found = said.find(*this); found != said.end())
        return found->second;

    std::string folder = (std::filesystem::temp_directory_path() / "speech-XXXXXX").string();
    // mkdtemp creates the folder and replaces the X's in this very string.
    if (!mkdtemp(folder.data()))
        throw std::runtime_error("no room for a temporary file");
    const std::string path = folder + "/said.wav";
    Recording recording;
    try {
        // After "--", words that begin with a hyphen are still text and not options.
        Run({"espeak-ng", "-v", Speaker, "-s", std::to_string(Speed), "-p", std::to_string(Height), "-w", path, "--", Words});
        recording = ReadWave(path);
    } catch (...) {
        std::filesystem::remove_all(folder);
        throw;
    }
    std::filesystem::remove_all(folder);
    return said[*this] = Resampled(WithoutSilence(recording.Samples), static_cast<double>(recording.Rate) / SampleRate);
}
