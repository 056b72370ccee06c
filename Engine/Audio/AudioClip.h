#pragma once
#include "Audio/Audio.h"

#include <vorbis/vorbisfile.h>

#include <atomic>

// Reads and decodes an ogg/vorbis file piece by piece.
class VorbisStream {
public:
    explicit VorbisStream(SoundFile file);
    explicit VorbisStream(std::string_view bytes); // the bytes must outlive the stream
    ~VorbisStream();
    VorbisStream(const VorbisStream&) = delete;

    explicit operator bool() const { return isOpen; }
    size_t Read(int16_t* samples, size_t count); // returns how many it has read: fewer at the end
    void Rewind();

    int Channels = 0;
    int Rate = 0;
    double Seconds = 0;

    SoundFile File;
    size_t Position = 0;

private:
    OggVorbis_File vorbis{};
    bool isOpen = false;
};

// The loaded sound, which one thread makes and the others read. Everything but State is written before State says that the clip
// is loaded.
struct AudioClip::Data {
    std::atomic<ClipState> State = ClipState::Loading;
    SoundFile File; // only if IsStreamed
    int Channels = 0;
    int Rate = 0;
    double Seconds = 0;
    bool IsStreamed = false;
    std::vector<int16_t> Samples;
    unsigned Buffer = 0; // of the device, made by the first voice
};
