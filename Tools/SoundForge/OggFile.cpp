/*
 * Writes a signal as an Ogg Vorbis file. WriteOgg feeds the Encoder portions of samples, and goes
 * on past the end of the signal until the encoder has put out a packet that reaches the full
 * length. Headers come first, then Room and Encode in turn, and Written at the end tells whether
 * the file took it all.
 */
#include "OggFile.h"

#include <fmt/format.h>
#include <vorbis/vorbisenc.h>

#include <fstream>
#include <stdexcept>

namespace {

constexpr float Quality = 0.6f; // 0 to 1

class Encoder {
public:
    Encoder(int channels, size_t length, const std::filesystem::path& path)
        : file(path, std::ios::binary)
        , length(static_cast<ogg_int64_t>(length))
    {
        vorbis_info_init(&info);
        if (vorbis_encode_init_vbr(&info, channels, SampleRate, Quality) != 0)
            throw std::runtime_error("the vorbis encoder refuses the format");
        vorbis_comment_init(&comment);
        vorbis_analysis_init(&state, &info);
        vorbis_block_init(&state, &block);
        ogg_stream_init(&stream, 1);
    }
    ~Encoder()
    {
        // In the reverse order of the setup: the block refers to the state, and the state to the
        // info.
        ogg_stream_clear(&stream);
        vorbis_block_clear(&block);
        vorbis_dsp_clear(&state);
        vorbis_comment_clear(&comment);
        vorbis_info_clear(&info);
    }
    // The vorbis structures point to each other and own memory, so a copy would free it twice.
    Encoder(const Encoder&) = delete;
    Encoder& operator=(const Encoder&) = delete;

    void WriteHeaders()
    {
        ogg_packet headers[3];
        vorbis_analysis_headerout(&state, &comment, &headers[0], &headers[1], &headers[2]);
        for (ogg_packet& header : headers)
            ogg_stream_packetin(&stream, &header);
        ogg_page page;
        // Flushing puts out even a page that isn't full, so that the sound starts on a page of its
        // own, as the format demands.
        while (ogg_stream_flush(&stream, &page))
            Write(page);
    }

    // One buffer for each channel. Fill it before calling Encode with no more samples than were
    // asked for here.
    float** Room(size_t samples) { return vorbis_analysis_buffer(&state, static_cast<int>(samples)); }

    // Returns false once the whole file has been written.
    bool Encode(size_t samples)
    {
        vorbis_analysis_wrote(&state, static_cast<int>(samples));
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            ogg_packet packet;
            while (vorbis_bitrate_flushpacket(&state, &packet)) {
                packet.e_o_s = packet.granulepos >= length;
                // The position of the last packet tells a player where to stop. If the signal has
                // 100000 samples and the packet reaches 100500, it is marked 100000 and the
                // surplus isn't played.
                packet.granulepos = std::min(packet.granulepos, length);
                ogg_stream_packetin(&stream, &packet);
                ogg_page page;
                // Pages normally go out once they are full; the last one has to be forced out.
                while (packet.e_o_s ? ogg_stream_flush(&stream, &page) : ogg_stream_pageout(&stream, &page))
                    Write(page);
                if (packet.e_o_s)
                    return false;
            }
        }
        return true;
    }

    bool Written()
    {
        // Errors stay set in the stream, so this one check also covers a file that couldn't be
        // opened and all earlier writes.
        file.flush();
        return file.good();
    }

private:
    void Write(const ogg_page& page)
    {
        file.write(reinterpret_cast<const char*>(page.header), page.header_len);
        file.write(reinterpret_cast<const char*>(page.body), page.body_len);
    }

    std::ofstream file;
    ogg_int64_t length;
    vorbis_info info{};
    vorbis_comment comment{};
    vorbis_dsp_state state{};
    vorbis_block block{};
    ogg_stream_state stream{};
};

}

void WriteOgg(const Signal& signal, After after, const std::filesystem::path& path)
{
    // Two equal channels are stored as one.
    const bool wide = signal.Left != signal.Right;
    Encoder encoder(wide ? 2 : 1, signal.Length(), path);
    encoder.WriteHeaders();
    constexpr size_t Portion = 4096;
    size_t at = 0;
    do {
        float** room = encoder.Room(Portion);
        for (size_t i = 0; i < Portion; i++, at++) {
            // The last block overlaps with what follows the end. In a loop that is its own start,
            // which keeps the seam smooth; otherwise it is silence.
            const bool sounds = at < signal.Length() || after == After::TheStart;
            room[0][i] = sounds ? signal.Left[at % signal.Length()] : 0;
            if (wide)
                room[1][i] = sounds ? signal.Right[at % signal.Length()] : 0;
        }
    } while (encoder.Encode(Portion));
    if (!encoder.Written())
        throw std::runtime_error(fmt::format("{} can't be written", path.string()));
}
