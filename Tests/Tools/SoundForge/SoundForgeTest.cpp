/*
 * Runs the sound forge as a separate program on small YAML sources, and checks what it writes by
 * decoding the audio and measuring it. Each test gets a temporary folder of its own, which holds
 * the sources, the kit, the results and the captured error text. A test first writes its files,
 * then calls Forge, and only then listens to the result or reads the errors, since both come from
 * the latest run. The last test forges the game's real table instead, and compares the names in it
 * with those of the enum.
 */
#include "Audio/AudioClip.h"

#include <filesystem>
#include <fstream>
#include <regex>

namespace {

std::string ReadFile(const std::filesystem::path& path)
{
    std::ifstream file(path, std::ios::binary);
    // The stream iterators copy each byte as it is. A file that cannot be opened gives an empty
    // string rather than an error, so callers must check what they find in it.
    return {std::istreambuf_iterator<char>(file), {}};
}

// Forges a source as the build does, and reads the sounds as the game does.
class SoundForge : public testing::Test {
protected:
    SoundForge()
    {
        std::string name = (std::filesystem::temp_directory_path() / "forge-XXXXXX").string();
        // mkdtemp overwrites the six X in place, so it needs the string's own writable buffer.
        folder = mkdtemp(name.data());
        // The folder must exist before the first Write into it, because ofstream creates files but
        // no folders.
        std::filesystem::create_directory(folder / "kit");
        Write("kit/mix.yaml",
            "music: {loudness: -20, ceiling: -2}\nloud: {loudness: -5, ceiling: -2}\nsoft: {loudness: -20, ceiling: -2}\n");
    }
    ~SoundForge() override { std::filesystem::remove_all(folder); }

    void Write(const std::string& name, const std::string& text) { std::ofstream(folder / name) << text; }

    bool Forge(const std::filesystem::path& source)
    {
        // The shell empties the errors file at each run, so it tells of the latest call only. Any
        // exit status other than 0 counts as a failure.
        return std::system((std::string(SOUND_FORGE) + " " + source.string() + " " + folder.string() + " 2>"
                   + (folder / "errors").string())
                               .c_str())
            == 0;
    }

    // Returns the samples of the left or only channel.
    std::vector<float> Listen(const std::string& name)
    {
        const std::string file = ReadFile(folder / (name + ".ogg"));
        VorbisStream stream(file);
        EXPECT_TRUE(bool(stream)) << name;
        // The conversion to size_t cuts off fractions, so one more sample per channel makes room
        // for a last one that rounding would lose: 4 s at 44100 Hz give 176401 places. The next
        // line shrinks the list to what was really read.
        std::vector<int16_t> samples(size_t(stream.Seconds * stream.Rate + 1) * size_t(stream.Channels));
        samples.resize(stream.Read(samples.data(), samples.size()));
        std::vector<float> left;
        // The channels alternate, so a step of the channel count stays on the first one. The
        // division maps -32768 to -1 and 32767 to just below 1.
        for (size_t i = 0; i < samples.size(); i += size_t(stream.Channels))
            left.push_back(float(samples[i]) / 32768);
        return left;
    }

    static float Peak(std::span<const float> samples)
    {
        float peak = 0;
        for (const float sample : samples)
            peak = std::max(peak, std::abs(sample));
        return peak;
    }

    std::filesystem::path folder;
};

}

TEST_F(SoundForge, ALoopHasNoSeam)
{
    // The only note goes on after the end of the piece. The rest of it and its echo must be heard at the start.
    Write("Loop.music.yaml", R"(
tempo: 120
parts:
  pad: {play: keys/pad, fx: [room: {decay: 1, mix: 0.5}]}
chords: {all: Am}
patterns:
  pad: {late: "........ A3-------"}
song:
  - {bars: 2, chords: all, pad: late}
)");
    Write("kit/keys.yaml", "pad: {wave: sine, attack: 0.2, sustain: 1, release: 1}\n");
    ASSERT_TRUE(Forge(folder / "Loop.music.yaml")) << ReadFile(folder / "errors");
    const std::vector<float> loop = Listen("Loop");
    // Two bars of four beats last 8 * 0.5 s = 4 s at tempo 120. A file that also held the fading
    // note would be longer.
    ASSERT_EQ(loop.size(), 4u * 44100);

    // Played in a loop, the last sample comes right before the first, so these two must be
    // neighbours on the wave. The limit of 0.05 leaves some room above a thirtieth, which is about
    // 0.033. The first 2000 samples are 45 ms, in which the carried-over sound must already reach
    // half of the highest peak.
    const std::span<const float> all(loop);
    EXPECT_GT(Peak(all.first(2000)), 0.5f * Peak(all));
    // A wave of 220 Hz moves by a thirtieth of its height from one sample to the next.
    EXPECT_LT(std::abs(loop.front() - loop.back()), 0.05f * Peak(all));
}

TEST_F(SoundForge, SectionsStopAndChangeKeyAndASecondVoiceKeepsToTheChord)
{
    // Both parts play one instrument whose layers inherit a field.
    Write("Form.music.yaml", R"(
tempo: 120
parts:
  lead: {play: keys/plain}
  third: {play: keys/plain, under: yes}
chords: {all: F}
patterns:
  lead: &lead {long: A4---------------}
  third: *lead
song:
  - {bars: 1, chords: all, lead: long, stop: 2}
  - {bars: 1, chords: all, lead: long, key: 2}
  - {bars: 1, chords: all, third: long, key: 2}
)");
    // A vibrato of depth 0 keeps the pitch steady, so that the waves can be counted.
    Write("kit/keys.yaml", "plain: {layers: [{wave: sine}], sustain: 1, vibrato: {depth: 0}}\n");
    ASSERT_TRUE(Forge(folder / "Form.music.yaml")) << ReadFile(folder / "errors");
    const std::vector<float> piece = Listen("Form");
    // A bar lasts 2 s here, so the sections begin at 0, 2 and 4 s. The half second must lie inside
    // one section, and inside the piece.
    const auto halfSecond = [&](float from) { return std::span(piece).subspan(size_t(from * 44100), 22050); };
    const auto hertz = [&](float from) {
        const auto samples = halfSecond(from);
        int crossings = 0;
        for (size_t i = 1; i < samples.size(); i++)
            crossings += (samples[i - 1] < 0) != (samples[i] < 0);
        // A wave crosses zero twice in each cycle, so the crossings in half a second equal its
        // frequency: 440 Hz makes 220 cycles and 440 crossings.
        return crossings;
    };
    EXPECT_NEAR(hertz(0.2f), 440, 3);
    // The first section stops after 2 beats, which is at 1 s, so 1.2 to 1.7 s must be silent. Key
    // 2 then raises A by two semitones to B, 440 * 2^(2/12) = 494 Hz, and F major to G major. The
    // second voice takes the chord's next note below that B, which is G.
    EXPECT_LT(Peak(halfSecond(1.2f)), 0.01f * Peak(piece));
    EXPECT_NEAR(hertz(2.5f), 494, 3); // B
    EXPECT_NEAR(hertz(4.5f), 392, 3); // G
}

TEST_F(SoundForge, SoundsStartAtOnceAndNeverClip)
{
    Write("Hits.sounds.yaml", R"(
category: loud
sounds:
  Late: {wave: white, at: 0.5, decay: 0.3, fx: [drive: 30]}
  Deep: {wave: sine, pitch: 200 > 40 in 0.1, decay: 0.5, gain: 40}
)");
    ASSERT_TRUE(Forge(folder / "Hits.sounds.yaml")) << ReadFile(folder / "errors");
    for (const char* name : {"Late", "Deep"}) {
        const std::vector<float> sound = Listen(name);
        EXPECT_LT(Peak(sound), 1.f) << name;
        // 132 samples at 44100 Hz are 3 ms. Late has its layer at 0.5, so it passes only if the
        // silence before it is cut off.
        EXPECT_GT(Peak(std::span(sound).first(132)), 0.1f) << name << " is not heard within 3 ms";
        EXPECT_LT(Peak(std::span(sound).last(10)), 0.01f) << name << " ends with a click";
    }
}

TEST_F(SoundForge, SlipsOfThePenAreTold)
{
    // Each source is paired with a part of the message that it must cause. The loop puts the
    // category in front, so that the slip is the only thing wrong.
    const std::map<std::string, std::string> sources{
        {"sounds: {A: {wave: sine, decya: 1}}", "nothing here is called 'decya'"},
        {"sounds: {A: {wave: sine, pitch: 200 > 100}}", "write 'VALUE > VALUE in SECONDS'"},
        {"sounds: {A: {use: hits/none}}", "hits"},
    };
    for (const auto& [source, message] : sources) {
        Write("Slip.sounds.yaml", "category: soft\n" + source);
        EXPECT_FALSE(Forge(folder / "Slip.sounds.yaml")) << source;
        EXPECT_NE(ReadFile(folder / "errors").find(message), std::string::npos) << ReadFile(folder / "errors");
    }
    // A4--- is a note and three dashes, so 4 steps, while the second bar has 16. The message
    // counts bars from 1.
    Write("Slip.music.yaml", "parts: {}\nchords: {a: Am}\npatterns: {lead: {tune: A4--- | A4---------------}}\nsong: []\n");
    EXPECT_FALSE(Forge(folder / "Slip.music.yaml"));
    EXPECT_NE(ReadFile(folder / "errors").find("lead tune: bar 1 has 4 steps"), std::string::npos) << ReadFile(folder / "errors");
}

// A sound that the game knows but that has no recipe would stay silent, without an error.
TEST_F(SoundForge, EverySoundOfTheGameIsMade)
{
    const std::filesystem::path root = SOURCE_ROOT;
    ASSERT_TRUE(Forge(root / "Assets/audio/AudioData.table.yaml")) << ReadFile(folder / "errors");
    // Collects what the first group of the pattern matches. The set drops duplicates and keeps the
    // names sorted, which set_difference needs below.
    const auto names = [](const std::string& text, const char* pattern) {
        const std::regex expression(pattern);
        std::set<std::string> found;
        for (std::sregex_iterator i(text.begin(), text.end(), expression), end; i != end; ++i)
            found.insert((*i)[1]);
        return found;
    };
    std::set<std::string> known = names(ReadFile(root / "Scripts/Data/eAudio.h"), R"((\w+) = \d+)");
    known.erase("None");
    // An unreadable file or a new way of writing the enum would leave few names or none, and the
    // comparison would then prove little.
    ASSERT_GT(known.size(), 200u);
    // The line break and the two spaces restrict the match to entries at that depth. The pattern
    // itself contains )" and therefore needs the delimiter re.
    const std::set<std::string> made = names(ReadFile(folder / "AudioData.data.json"), R"re(\n  \{"Type": "(\w+)")re");
    std::vector<std::string> missing, unknown;
    std::ranges::set_difference(known, made, std::back_inserter(missing));
    std::ranges::set_difference(made, known, std::back_inserter(unknown));
    EXPECT_TRUE(missing.empty()) << testing::PrintToString(missing);
    EXPECT_TRUE(unknown.empty()) << testing::PrintToString(unknown);

    // The closing quote must follow the word, so this finds only entries whose flags are a single
    // word.
    const std::set<std::string> groups = names(ReadFile(folder / "AudioData.data.json"), R"re("Flags": "(\w+)")re");
    for (const char* group : {"Punch", "SonicHit", "BattleHit", "PlayerHurt"})
        EXPECT_TRUE(groups.contains(group)) << "nothing can be drawn from " << group;
}
