/*
 * Decodes ogg/vorbis sounds and loads clips in the background. VorbisStream lets the vorbisfile
 * library read through ReadBytes, Seek and Tell, which work on its File and Position, so the bytes
 * can come from memory or from a bundle. LoadData sets up an empty Data at once and leaves the
 * rest to the worker thread of AudioDevice. Short sounds are decoded whole there, while longer
 * ones keep their open file for the voices.
 */
#include "Audio/AudioClip.h"
#include "Audio/AudioDevice.h"

// Sounds up to this length are kept decoded; longer ones would fill the memory.
constexpr double LongestDecoded = 12;

static size_t ReadBytes(void* to, size_t size, size_t count, void* from)
{
    auto& stream = *static_cast<VorbisStream*>(from);
    // Seek keeps Position within the file, so the subtraction does not wrap. An empty SoundFile
    // has size 0, and its missing Read function is then not called.
    const size_t wanted = std::min(size * count, stream.File.Size - stream.Position);
    if (wanted == 0)
        return 0;
    const size_t bytes = stream.File.Read(stream.Position, {static_cast<char*>(to), wanted});
    stream.Position += bytes;
    return bytes / size;
}

static int Seek(void* in, ogg_int64_t offset, int whence)
{
    auto& stream = *static_cast<VorbisStream*>(in);
    const ogg_int64_t start = whence == SEEK_SET ? 0
        : whence == SEEK_CUR                     ? ogg_int64_t(stream.Position)
                                                 : ogg_int64_t(stream.File.Size);
    if (start + offset < 0 || start + offset > ogg_int64_t(stream.File.Size))
        return -1;
    stream.Position = size_t(start + offset);
    return 0;
}

static long Tell(void* in)
{
    return long(static_cast<VorbisStream*>(in)->Position);
}

VorbisStream::VorbisStream(std::string_view bytes)
    : VorbisStream(
        SoundFile{bytes.size(), [bytes](size_t from, std::span<char> to) { return bytes.copy(to.data(), to.size(), from); }})
{
}

VorbisStream::VorbisStream(SoundFile file)
    : File(std::move(file))
{
    // The library keeps the address of this stream, which must therefore stay in place. Without a
    // closing function, it leaves File alone.
    const ov_callbacks callbacks{ReadBytes, Seek, nullptr, Tell};
    isOpen = ov_open_callbacks(this, &vorbis, nullptr, 0, callbacks) == 0;
    if (!isOpen)
        return;
    const vorbis_info* info = ov_info(&vorbis, -1);
    Channels = info->channels;
    Rate = int(info->rate);
    Seconds = ov_time_total(&vorbis, -1);
    isOpen = Channels == 1 || Channels == 2;
}

VorbisStream::~VorbisStream()
{
    // Asks for the data source and not for isOpen: a file with more than two channels is refused,
    // but the library has opened it and must free its memory.
    if (vorbis.datasource)
        ov_clear(&vorbis);
}

size_t VorbisStream::Read(int16_t* samples, size_t count)
{
    size_t done = 0;
    while (done < count) {
        int part = 0;
        // One call gives no more than a small piece, hence the loop. The numbers ask for
        // little-endian, 2 bytes a sample, signed. Samples of both channels count singly.
        const long bytes = ov_read(&vorbis, reinterpret_cast<char*>(samples + done), int((count - done) * 2), 0, 2, 1, &part);
        if (bytes <= 0)
            break;
        done += size_t(bytes) / 2;
    }
    return done;
}

void VorbisStream::Rewind()
{
    ov_pcm_seek(&vorbis, 0);
}

AudioClip::AudioClip() = default;

AudioClip::~AudioClip()
{
    if (Sound)
        AudioDevice::Forget(*Sound);
}

ClipState AudioClip::State() const
{
    return Sound ? Sound->State.load() : ClipState::Unloaded;
}

float AudioClip::Length() const
{
    return State() == ClipState::Loaded ? float(Sound->Seconds) : 0;
}

void AudioClip::UnloadData()
{
    if (State() != ClipState::Loaded)
        return;
    // Data does not free its device buffer by itself, so this comes before the reference is
    // dropped.
    AudioDevice::Forget(*Sound);
    Sound = nullptr;
}

bool AudioClip::IsSounding() const
{
    return Sound.use_count() > 1; // each voice that plays the clip refers to it, too
}

// Reads the whole file once. The system then has it in memory, and the game's thread does not wait for the disk.
static void ReadThrough(const SoundFile& file)
{
    std::array<char, 1 << 15> piece;
    for (size_t from = 0; from < file.Size; from += piece.size())
        file.Read(from, piece);
}

void AudioClip::LoadData()
{
    if (Sound)
        return;
    Sound = std::make_shared<Data>();
    // The work shares Data and copies OpenFile, so the clip may be destroyed meanwhile. Whether a
    // device is open is asked here, on the calling thread; without one, a short clip gets its
    // length but no samples.
    AudioDevice::RunInBackground([sound = Sound, open = OpenFile, isHeard = AudioDevice::IsOpen()] {
        VorbisStream stream(open ? open() : SoundFile());
        if (!stream) {
            sound->State = ClipState::Failed;
            return;
        }
        sound->Channels = stream.Channels;
        sound->Rate = stream.Rate;
        sound->Seconds = stream.Seconds;
        sound->IsStreamed = stream.Seconds > LongestDecoded;
        if (sound->IsStreamed) {
            sound->File = stream.File;
            ReadThrough(sound->File);
        } else if (isHeard) {
            // One frame more than computed makes up for rounding down: half a second of stereo at
            // 44100 gives (22050 + 1) * 2 = 44102 places. The next line cuts them to what was
            // decoded.
            sound->Samples.resize(size_t(stream.Seconds * stream.Rate + 1) * size_t(stream.Channels));
            sound->Samples.resize(stream.Read(sound->Samples.data(), sound->Samples.size()));
        }
        sound->State = ClipState::Loaded;
    });
}
