/*
 * Writes the sound that the audio device renders into a 16-bit stereo WAV file. The header goes
 * out first with a length of 0 to hold its place, and the destructor writes it over once the
 * length is known.
 */
#include "Recording.h"
#include "Audio/Audio.h"

#include <cmath>

constexpr int BytesPerFrame = 4; // two for the left side, two for the right

Recording::Recording(const std::filesystem::path& path)
    : file(path, std::ios::binary)
{
    WriteHeader();
    AudioDevice::OpenForRecording();
}

Recording::~Recording()
{
    WriteHeader(); // again, now that the length is known
    AudioDevice::Close();
}

void Recording::Add(double seconds)
{
    // Two samples, left and right, for each point in time; zeroed before the device gets them.
    samples.assign(size_t(std::lround(seconds * AudioDevice::RecordingRate)) * 2, 0);
    AudioDevice::Record(samples);
    file.write(reinterpret_cast<const char*>(samples.data()), std::streamsize(samples.size() * sizeof(int16_t)));
    bytes += uint32_t(samples.size() * sizeof(int16_t));
}

void Recording::WriteHeader()
{
    const auto text = [this](const char* name) { file.write(name, 4); };
    const auto number = [this](uint32_t value, int size) { file.write(reinterpret_cast<const char*>(&value), size); };
    file.seekp(0);
    // The first size leaves out its own eight bytes of the 44-byte header, hence 36.
    text("RIFF"), number(36 + bytes, 4), text("WAVE");
    text("fmt "), number(16, 4), number(1, 2), number(2, 2), number(AudioDevice::RecordingRate, 4);
    number(AudioDevice::RecordingRate * BytesPerFrame, 4), number(BytesPerFrame, 2), number(16, 2);
    text("data"), number(bytes, 4);
}
