#include "Save/Stream/ZintSerializer.h"
#include "Scripts/GameTest.h"

#include <sys/resource.h>
#include <sys/wait.h>

// Damages each field of a late save in turn. The game must start from it, play a minute, and be sound at the next start.
// Too long for every run: SHARE=0/4 game_tests --gtest_also_run_disabled_tests --gtest_filter='*DamagedSave*' does a quarter.
// ONLY=Level.Waves tests only fields whose path contains that. AT_ONCE=10 is a quick search: it damages ten fields in each save.
// INSIDE=1 takes a save from inside an event.
namespace {

struct Damage {
    std::string Path;
    std::function<void(ZS_SerializedValue)> Set;
    ZS_SerializedValue Value;
};

ZS_List WrongValues(const ZS_SerializedValue& value)
{
    switch (value.Type) {
    case ZS_SerializedType::Int:
        return {"text", std::numeric_limits<int>::max()};
    case ZS_SerializedType::Float:
    case ZS_SerializedType::Double:
        return {"text", 3e38f, float(NAN)};
    case ZS_SerializedType::Long:
    case ZS_SerializedType::DateTime:
        return {int64_t(-1), int64_t(3) << 60, int64_t(1)};
    case ZS_SerializedType::ULong:
        return {std::numeric_limits<uint64_t>::max()};
    case ZS_SerializedType::Bool:
        return {!value.AsBool()};
    default:
        return {7}; // a value of the wrong type, which the game treats as absent
    }
}

// Collects the damages of a value and of all values in it. Takes only one element of each list.
void Collect(const std::string& path, const ZS_SerializedValue& value, const std::function<void(ZS_SerializedValue)>& set,
    std::vector<Damage>& damages)
{
    if (set)
        for (const ZS_SerializedValue& wrong : WrongValues(value))
            damages.push_back({path, set, wrong});
    if (ZS_SerializedObject* object = value.AsObject()) {
        for (const auto& entry : *object)
            Collect(
                path + "." + entry.Key, entry.Value, [object, key = entry.Key](auto wrong) { object->Set(key, wrong); }, damages);
    } else if (ZS_List* list = value.AsList(); list && !list->empty()) {
        const size_t index = list->size() > 1;
        Collect(
            fmt::format("{}[{}]", path, index), (*list)[index], [=](auto wrong) { (*list)[index] = wrong; }, damages);
    }
}

std::string Setting(const char* name, const char* otherwise)
{
    return std::getenv(name) ? std::getenv(name) : otherwise;
}

struct DamagedSave : GameTest {
    const bool IsInside = Setting("INSIDE", "0") == "1";
    const DateTime Date = IsInside ? Situation::HalloweenDay() : Situation::QuietDay();

    // Plays until isThere() is true, and presses the back key to close any screen. Returns whether isThere() is true.
    static bool PlayOn(const std::function<bool()>& isThere, float mostSeconds)
    {
        for (float passed = 0; passed < mostSeconds && !PlayUntil(isThere, 1); ++passed)
            if (!UI().IsHudActive())
                Input::PressBack();
        return isThere();
    }

    ZS_SerializedValue LateSave()
    {
        Start({.Level = eLevel::Park,
            .Wave = 2,
            .WavesCleared = 60,
            .PlayerLevel = 25,
            .GearLevel = 600,
            .Gold = 50000,
            .Gems = 300,
            .MP = 40,
            .Pet = ePet::Pup,
            .Date = Date});
        EXPECT_TRUE(PlayOn([&] { return Game().IsInsideEvent() == IsInside; }, 60));
        PlayOn([] { return false; }, 60);
        Save().AddChest(eChestType(1), 2);
        Save().MasteryUpgrades.push_back(New<SavedMasteryUpgrade>());
        Save().DirtyPets.push_back(ePet::Pup);
        Save().Scrolls[1]->Count = 2;
        Save().Abilities[1]->Id = 3;
        Save().AdChestTimerNormal->Timer = Save().AdChestTimerSuper->Timer = Save().PickupTimer = 5;
        Quit();
        Errors.clear(); // the repair has reported that the player lacked the experience of his level
        return ZintSerializer::ConvertToData(Game().LoadDataFromDisk());
    }

    // Starts the game from this record, and plays. Returns what went wrong.
    std::string Try(const ZS_SerializedValue& record)
    {
        constexpr size_t MostRepairLines = 3;
        BinaryWriter writer;
        ZintSerializer::SerializeData(writer, record);
        const std::vector<uint8_t> bytes = writer.Take();
        System::WriteWhole(GameInst::GetSavePath(2), std::string(bytes.begin(), bytes.end()));

        StartAgain(Date);
        const auto kills = [] { return Save().GetLevel().SessionEnemyKills; };
        const int killsBefore = kills();
        std::string faults = PlayOn([&] { return kills() != killsBefore; }, 60)
            ? ""
            : fmt::format(" no kill in {}, wave {}, under {};", EnumName(Save().GetLevel().Current), Save().GetLevel().WaveIndex,
                UI().GetActiveElement() ? UI().GetActiveElement()->ToString() : "no screen");
        PlayOn([] { return false; }, std::stof(Setting("SECONDS_PLAYED", "60")));
        Quit();
        if (Errors.size() > MostRepairLines
            || std::ranges::any_of(Errors, [](auto& line) { return !line.starts_with("[Fatal]"); }))
            faults += fmt::format(" {} errors: {};", Errors.size(), Errors.back());
        Errors.clear();
        StartAgain(Date);
        Play(2);
        Quit();
        return Errors.empty() ? faults : faults + " again: " + Errors[0];
    }
};

}

TEST_F(DamagedSave, DISABLED_EveryFieldInTurn)
{
    constexpr rlimit MostSeconds{30, 30};
    size_t share = 0, shares = 1;
    std::sscanf(Setting("SHARE", "0/1").c_str(), "%zu/%zu", &share, &shares);
    const ZS_SerializedValue record = LateSave();
    Log::SetQuiet(true);
    std::vector<Damage> damages;
    Collect("", record, {}, damages);
    std::erase_if(damages, [](const Damage& damage) { return damage.Path.find(Setting("ONLY", "")) == std::string::npos; });

    const size_t atOnce = std::stoul(Setting("AT_ONCE", "1")), saves = (damages.size() + atOnce - 1) / atOnce;
    for (size_t save = share; save < saves; save += shares) {
        std::vector<Damage> chosen; // inner fields first
        std::string name = fmt::format("{}/{}", save, saves);
        for (size_t i = save; i < damages.size(); i += saves) {
            chosen.insert(chosen.begin(), damages[i]);
            name += fmt::format(" {}={}", damages[i].Path, damages[i].Value.ToString());
        }
        std::fflush(stdout);
        const pid_t trial = fork(); // a crash or a hang ends only this process
        if (trial == 0) {
            setrlimit(RLIMIT_CPU, &MostSeconds);
            std::filesystem::remove_all(DataFolder().string() + "-saved-games"); // the cloud copy of the last trial
            for (const Damage& damage : chosen)
                damage.Set(damage.Value);
            const std::string faults = Try(record);
            fmt::print("{}:{}\n", name, faults.empty() ? " sound" : faults);
            std::fflush(stdout);
            _exit(!faults.empty());
        }
        int status = 0;
        waitpid(trial, &status, 0);
        EXPECT_EQ(status, 0) << name;
    }
}
