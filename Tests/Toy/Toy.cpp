/*
 * Fills one component with shared, nested, cached and private values, and turns them into a single
 * line of text that can be compared before and after a reload. BUILD selects the fields and the
 * code, so the text also tells which build is running. The table at the end lets a host drive it.
 */
#include "Toy.h"
#include "Dev/Reload/GamePatcher.h"
#include "GameLibrary.h"
#include "Scene/SceneObject.h"

void RegisterGameTypes();

void Toy::Fill()
{
    // First is now reached by four ways: Second, its friend's friend, byName and itself. ToString
    // compares these references, so a reload that copied the object for one of them would show.
    Second = First;
    First->Friend = New<Pal>();
    First->Friend->Friend = First;
    First->Age = 30;
    Inside.Age = 3;
    Kept = {First->Friend};
    byName["first"] = First;
    Feels = Mood::Angry;
    Steps = {{.Name = "left"}, {.Name = "right"}};
    Cache = "cached";
    Callback = [] {};
#if BUILD == 1
    OldName = Retyped = 5;
#endif
}

void Toy::Tick()
{
    // The amounts tell the builds apart: two ticks in build 1 and one in build 2 make 102.
    score += BUILD == 1 ? 1 : 100;
    ++Calls;
}

std::string Toy::ToString() const
{
    const bool isShared
        = First == Second && First->Friend->Friend == First && Kept[0] == First->Friend && byName.at("first") == First;
    std::string text = fmt::format("score {} calls {} shared {} ages {} {} {} steps {} {} cache '{}' callback {}", score, Calls,
        isShared, First->Age, Inside.Age, EnumName(Feels), Steps[0].Name, Steps[1].Name, Cache, bool(Callback));
#if BUILD > 1
    text += fmt::format(" new {} {} {} '{}'", NewName, Retyped, Steps[0].Added, First->Added);
#endif
    return text;
}

extern "C" {

void RegisterLibraryTypes()
{
    RegisterGameTypes();
}

// The comma in PatchObjects hands the statics over first, and returns the count of PatchAll.
extern const GameLibrary TheGameLibrary{
    .LoadStartScene = [](const DevOptions&) { (Toy::Instance = SceneObject::Create("Toy")->Add<Toy>())->Fill(); },
    .FindObstacle = GamePatcher::FindObstacle,
    .LayoutsDiffer = GamePatcher::LayoutsDiffer,
    .WaitsFor = []() -> std::string_view { return Clock::TimeScale() == 1 ? "" : "time to run"; },
    .BeginReload = [](bool layoutsDiffer) { layoutsDiffer ? GamePatcher::DropCallbacks() : void(); },
    .PatchObjects = [](const Types::Tables& earlier) { return GamePatcher::HandOverStatics(earlier), GamePatcher::PatchAll(); },
    .EndReload = [](bool) { GamePatcher::DropCaches(); },
};
}
