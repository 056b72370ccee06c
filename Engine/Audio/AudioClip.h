#pragma once
#include "Audio/Audio.h"

#include <vorbis/vorbisfile.h>

#include <atomic>

// Reads an ogg/vorbis file bit by bit.
class VorbisStream {
public:
    explicit VorbisStream(SoundFile file);
    explicit VorbisStream(std::string_view bytes); // which stay where they are
    ~VorbisStream();
    VorbisStream(const VorbisStream&) = delete;

    explicit operator bool() const { return isOpen; }
    size_t Read(int16_t* samples, size_t count); // fewer at the end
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

// What the loading thread leaves for the others. Everything but State is written before State says that it is loaded.
struct AudioClip::Data {
    std::atomic<ClipState> State = ClipState::Loading;
    SoundFile File; // while it is streamed
    int Channels = 0;
    int Rate = 0;
    double Seconds = 0;
    bool IsStreamed = false;
    std::vector<int16_t> Samples;
    unsigned Buffer = 0; // of the device, made by the first voice
};
