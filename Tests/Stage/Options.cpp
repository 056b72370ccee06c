/*
 * Turns the command line into StageOptions, or prints why it cannot and ends the program.
 * ReadOptions goes through the arguments once, trying each as a switch and then as a name with a
 * value. Checks and additions that depend on several options follow after the loop, so the order
 * of the arguments does not matter to them. The small readers either return a good value, call
 * Refuse, or let the exceptions of the number conversions rise to ReadOptions.
 */
#include "Options.h"
#include "Gallery/Gallery.h"
#include "Phone/System.h"
#include "Situation/Sparring.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <sstream>

// Shown by --help and after each refusal. An option that is added to TakeSwitch or TakeValue needs
// its line here, as nothing derives the text from them.
constexpr const char* Usage = R"(stage: plays the real game unseen, on a clock that runs as fast as the machine can.

  --seconds N            simulated seconds to play (60)
  --save-dir DIR         where progress is kept; otherwise a new player each time
  --later HOURS          the clock starts later than in other runs, as if the player had been away
  --start KEY=VALUE,...  past the tutorial, with any of: level=Park wave=3 cleared=40 player=12 gear=50 gold=0 gems=0 mp=0 pet=Pup
                         costume=Santa scrolls=1 tips=unseen date=2027-10-25 (wave=0 is a street's first)
  --seed N               the same game again
  --taps FILE            presses, a line each: SECOND X Y, with X and Y from 0 to 1, counted from the bottom left
  --bot                  plays by itself, as a player would
  --abuse                random taps, keys, pauses, jumps of the clock and languages, in turns with the bot, which must play on
  --kills N              the same, and the process is killed so often on the way: nothing may be lost but the wave in progress
  --diary                prints what happens, a line each
  --pause SECOND:HOURS   the window is minimised at that time, and comes back hours later; as often as wanted
  --sittings SECONDS:HOURS  the player leaves for hours each time he has played so long: by turns he quits, and minimises
  --shot SECOND:FILE.png a picture at that time; as often as wanted
  --sound FILE.wav       what a player would hear
  --screen NAME          this screen with sample content, at the start; a wrong name lists them all
  --language NAME        English, French, Italian, German, Spanish, Russian, Chinese, Korean, Portuguese or Japanese
  --move NAME[:left]     this ability, or this pet's, in a crowd after one second; a wrong name lists them all
  --size WxH             of the window (1280x720)
  --settings FILE.json   laid over the game's settings, as if a server had sent them
  --expect NAME,...      an error unless these were seen (Shop, Mall), or all of a kind (screens, levels, bosses, events, subsystems),
                         nobody had to wait for a minute, the bot got done on every screen, and nothing was bought
  --report FILE.json     what happened, and what it cost

Ends with an error when a fatal or assert line was logged.
)";

// Does not return, so callers need no path for the failed case after it.
[[noreturn]] static void Refuse(const std::string& why)
{
    fmt::print(stderr, "{}\n\n{}", why, Usage);
    std::exit(2);
}

// Empty lines and those that begin with # are skipped, and anything after the third number is
// ignored. The taps keep the order of the file, which must be that of their time: the stage waits
// for one before it looks at the next.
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

// Also reads --sittings, where the first number is a length of play: 90:5 gives 90 seconds and 5
// hours. IsClosed stays false, so a --pause only minimises the window.
static Pause ReadPause(const std::string& text)
{
    const size_t colon = text.find(':');
    if (colon == text.npos)
        Refuse(text + " is not SECOND:HOURS");
    return {std::stod(text.substr(0, colon)), std::stod(text.substr(colon + 1))};
}

// Nothing is trimmed: a space after a comma becomes part of the name, and two commas in a row give
// an empty one.
static List<std::string> ReadNames(const std::string& text)
{
    List<std::string> names;
    std::istringstream items(text);
    for (std::string name; std::getline(items, name, ',');)
        names.push_back(name);
    return names;
}

static std::string ReadSettings(const std::string& file)
{
    std::string text;
    if (!System::ReadWhole(file, text))
        Refuse("cannot read " + file);
    return text;
}

// Splits at the first colon, so the file name may hold more of them: 2.5:a:b.png is a picture
// a:b.png at 2.5 seconds.
static Shot ReadShot(const std::string& text)
{
    const size_t colon = text.find(':');
    if (colon == text.npos)
        Refuse("--shot wants SECOND:FILE.png");
    return {std::stod(text.substr(0, colon)), text.substr(colon + 1)};
}

static void ReadSize(StageOptions& options, const std::string& text)
{
    if (std::sscanf(text.c_str(), "%dx%d", &options.Width, &options.Height) != 2)
        Refuse(text + " is not WxH");
}

// Without a colon find returns npos, and substr then takes the whole text. Any ending other than
// :left faces right.
static void ReadMove(StageOptions& options, const std::string& text)
{
    options.Move = text.substr(0, text.find(':'));
    options.MovesLeft = text.ends_with(":left");
}

// Takes an option that has no value. Returns whether it is one.
static bool TakeSwitch(StageOptions& options, const std::string& name)
{
    // The assignment yields true, which is the answer that the name was a switch.
    if (name == "--bot")
        return options.HasBot = true;
    if (name == "--abuse")
        return options.HasAbuse = true;
    if (name == "--diary")
        return options.HasDiary = true;
    return false;
}

// The number conversions throw when no number is there or it is too big; ReadOptions turns that
// into a refusal. --kills sets HasAbuse by itself: 3 turns it on, and 0 turns it off even after
// --abuse. --pause and --shot add to their lists, while for the others the last value counts.
static void TakeValue(StageOptions& options, const std::string& name, const std::string& value)
{
    if (name == "--seconds")
        options.Seconds = std::stod(value);
    else if (name == "--pause")
        options.Pauses.push_back(ReadPause(value));
    else if (name == "--sittings")
        options.Sitting = ReadPause(value);
    else if (name == "--kills")
        options.HasAbuse = (options.Kills = std::stoi(value)) > 0;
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
    else if (name == "--sound")
        options.Sound = value;
    else if (name == "--size")
        ReadSize(options, value);
    else if (name == "--screen")
        options.Screen = value;
    else if (name == "--move")
        ReadMove(options, value);
    else if (name == "--language")
        options.Language = value;
    else if (name == "--settings")
        options.Settings = ReadSettings(value);
    else if (name == "--expect")
        options.Expected = ReadNames(value);
    else if (name == "--report")
        options.Report = value;
    else
        Refuse(fmt::format("{} {} is unknown", name, value));
}

// Checked before the game starts, so that a typing error costs no run and the answer can list the
// right names.
static void RefuseWrongNames(const StageOptions& options)
{
    if (!options.Screen.empty() && std::ranges::count(Gallery::Names(), options.Screen) == 0)
        Refuse(fmt::format("there is no screen {}, only {}", options.Screen, fmt::join(Gallery::Names(), " ")));
    if (!options.Move.empty() && !Sparring::Moves().Has(options.Move))
        Refuse(fmt::format("there is no move {}, only {}", options.Move, fmt::join(Sparring::Moves(), " ")));
}

// A screen and a move are shown past the tutorial.
static void ChooseStart(StageOptions& options)
{
    // A start given by the user wins, even with a move or a screen.
    if (options.Start)
        return;
    if (!options.Move.empty())
        options.Start = Situation{.GearLevel = 20}; // otherwise the crowd kills the fighter with one blow
    else if (!options.Screen.empty())
        options.Start.emplace();
}

// Adds the pauses between the sittings, and sorts all by their time.
static void PlanPauses(StageOptions& options)
{
    // Odd sittings end with quitting, even ones with minimising. With 20 seconds of play in a run
    // of 60 there are pauses at 20 (closed) and 40 (minimised); 60 is no longer before the end. A
    // length of 0 means no sittings, and without its check the loop would not end.
    const auto [length, hours, _] = options.Sitting;
    for (int count = 1; length > 0 && count * length < options.Seconds; ++count)
        options.Pauses.push_back({count * length, hours, count % 2 == 1});
    // The stage goes through the list with one index, so a pause out of order would hold up the
    // earlier ones behind it.
    std::ranges::sort(options.Pauses, {}, &Pause::Second);
}

StageOptions ReadOptions(int count, char** arguments)
{
    StageOptions options;
    for (int i = 1; i < count; ++i) {
        const std::string name = arguments[i];
        if (name == "--help") {
            fmt::print("{}", Usage);
            std::exit(0);
        }
        if (TakeSwitch(options, name))
            continue;
        // A name that is no switch needs a value. An unknown name at the very end is caught here,
        // too, one further ahead by TakeValue.
        if (i + 1 >= count)
            Refuse(fmt::format("{} is unknown, or lacks its value", name));
        const std::string value = arguments[++i];
        // stod, stoi and stoull throw invalid_argument or out_of_range, and both are logic errors.
        try {
            TakeValue(options, name, value);
        } catch (const std::logic_error&) {
            Refuse(fmt::format("{}: {} does not fit", name, value));
        }
    }
    // PlanPauses needs the final Seconds, and ChooseStart the final Move and Screen, so they wait
    // until all arguments are read.
    RefuseWrongNames(options);
    ChooseStart(options);
    PlanPauses(options);
    std::ranges::sort(options.Shots, {}, &Shot::Second);
    return options;
}
