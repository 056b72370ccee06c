#include "Options.h"
#include "Gallery/Gallery.h"
#include "Situation/Sparring.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <sstream>

constexpr const char* Usage = R"(stage: plays the real game unseen, on a clock that runs as fast as the machine can.

  --seconds N            simulated seconds to play (60)
  --save-dir DIR         where progress is kept; otherwise a new player each time
  --later HOURS          the clock starts later than in other runs, as if the player had been away
  --start KEY=VALUE,...  past the tutorial, with any of: level=Park wave=3 cleared=40 player=12 gear=50 gold=0 gems=0 mp=0 pet=Pup
                         tips=unseen date=2027-10-25
  --seed N               the same game again
  --taps FILE            presses, a line each: SECOND X Y, with X and Y from 0 to 1, counted from the bottom left
  --bot                  plays by itself, as a player would
  --diary                prints what happens, a line each
  --pause SECOND:HOURS   the window is minimised at that time, and comes back hours later; as often as wanted
  --shot SECOND:FILE.png a picture at that time; as often as wanted
  --screen NAME          this screen with sample content, at the start; a wrong name lists them all
  --language NAME        for that screen: English, French, Italian, German, Spanish, Russian, Chinese, Korean, Portuguese or Japanese
  --move NAME[:left]     this ability, or this pet's, in a crowd after one second; a wrong name lists them all
  --size WxH             of the window (1280x720)
  --report FILE.json     what happened, and what it cost

Ends with an error when a fatal or assert line was logged.
)";

[[noreturn]] static void Refuse(const std::string& why)
{
    fmt::print(stderr, "{}\n\n{}", why, Usage);
    std::exit(2);
}

static std::vector<Tap> ReadTaps(const std::string& file)
{
    std::ifstream in(file);
    if (!in)
        Refuse("cannot read " + file);
    std::vector<Tap> taps;
    for (std::string line; std::getline(in, line);) {
        std::istringstream words(line);
        Tap tap;
        if (line.empty() || line[0] == '#')
            continue;
        if (!(words >> tap.Second >> tap.Place.x >> tap.Place.y))
            Refuse(fmt::format("{}: \"{}\" is not SECOND X Y", file, line));
        taps.push_back(tap);
    }
    return taps;
}

static Pause ReadPause(const std::string& text)
{
    const size_t colon = text.find(':');
    if (colon == text.npos)
        Refuse("--pause wants SECOND:HOURS");
    return {std::stod(text.substr(0, colon)), std::stod(text.substr(colon + 1))};
}

static Shot ReadShot(const std::string& text)
{
    const size_t colon = text.find(':');
    if (colon == text.npos)
        Refuse("--shot wants SECOND:FILE.png");
    return {std::stod(text.substr(0, colon)), text.substr(colon + 1)};
}

StageOptions ReadOptions(int count, char** arguments)
{
    StageOptions options;
    for (int i = 1; i < count; ++i) {
        const std::string name = arguments[i];
        if (name == "--bot") {
            options.HasBot = true;
            continue;
        }
        if (name == "--diary") {
            options.HasDiary = true;
            continue;
        }
        if (i + 1 >= count)
            Refuse(fmt::format("{} is unknown, or lacks its value", name));
        const std::string value = arguments[++i];
        try {
            if (name == "--seconds")
                options.Seconds = std::stod(value);
            else if (name == "--pause")
                options.Pauses.push_back(ReadPause(value));
            else if (name == "--later")
                options.HoursLater = std::stod(value);
            else if (name == "--save-dir")
                options.SaveFolder = value;
            else if (name == "--seed")
                options.Seed = std::stoull(value);
            else if (name == "--start")
                options.Start = Situation::Parse(value);
            else if (name == "--taps")
                options.Taps = ReadTaps(value);
            else if (name == "--shot")
                options.Shots.push_back(ReadShot(value));
            else if (name == "--size" && std::sscanf(value.c_str(), "%dx%d", &options.Width, &options.Height) == 2)
                continue;
            else if (name == "--screen")
                options.Screen = value;
            else if (name == "--move") {
                options.Move = value.substr(0, value.find(':'));
                options.MovesLeft = value.ends_with(":left");
            } else if (name == "--language")
                options.Language = value;
            else if (name == "--report")
                options.Report = value;
            else
                Refuse(fmt::format("{} {} is unknown", name, value));
        } catch (const std::logic_error&) {
            Refuse(fmt::format("{}: {} does not fit", name, value));
        }
    }
    if (!options.Screen.empty() && std::ranges::count(Gallery::Names(), options.Screen) == 0)
        Refuse(fmt::format("there is no screen {}, only {}", options.Screen, fmt::join(Gallery::Names(), " ")));
    if (!options.Move.empty() && !Sparring::Moves().Has(options.Move))
        Refuse(fmt::format("there is no move {}, only {}", options.Move, fmt::join(Sparring::Moves(), " ")));
    if (!options.Move.empty() && !options.Start)
        options.Start = Situation{.GearLevel = 20}; // or the crowd fells him with one blow
    if (!options.Screen.empty() && !options.Start)
        options.Start.emplace();
    std::ranges::sort(options.Pauses, {}, &Pause::Second);
    std::sort(options.Shots.begin(), options.Shots.end(), [](const Shot& a, const Shot& b) { return a.Second < b.Second; });
    return options;
}
