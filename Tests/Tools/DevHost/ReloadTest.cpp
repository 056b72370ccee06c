#include "Assets/Bundle.h"
#include "Core/DateTime.h"
#include "Phone/System.h"
#include "Phone/TrustedClock.h"
#include "Reloader.h"
#include "Scene/Loop.h"
#include "Scene/Scene.h"
#include "UI/Input.h"
#include "XFileWatcher.h"

#include <fstream>
#include <unistd.h>

// Like vqr-dev, this program contains no code of the game: it reads the game's objects through the type tables.
class ReloadTest : public testing::Test {
protected:
    ~ReloadTest()
    {
        Loop::Quit();
        Scene::Clear();
        Routines::DestroyAll();
        for (int id = firstId; id <= Objects::LastId(); ++id)
            Bundle::Unload(FindObject<Bundle>(id), true);
        for (int id = firstId; id <= Objects::LastId(); ++id) // the next test's builds don't know the types of these objects
            if (Object* object = Objects::Find(id); object && object->Type().Module == CodeLibrary::Module)
                object->Retype(TypeOf<Object>());
        Types::Take(CodeLibrary::Module);
        Log::RemoveHandler(logHandler);
        EXPECT_EQ(Errors, std::vector<std::string>());
        std::filesystem::remove_all(Folder);
    }

    static std::filesystem::path Library(const std::string& name) { return BUILD_FOLDER "/reload/lib" + name + ".so"; }

    void Start(const std::string& name)
    {
        Log::SetQuiet(true);
        std::filesystem::create_directories(Folder / "data");
        System::SetFolders(Folder / "data", BUILD_FOLDER "/bundles"); // the online copy will lie beside the data
        TrustedClock::Simulate(DateTime::From(2027, 1, 20, 12).UnixSeconds());
        Random::Shared().Seed(1);
        Host.emplace(Library(name));
        Loop::Start({.Window = {.IsOffscreen = true, .HasPicture = false},
            .IsSimulated = true,
            .IsSilent = true,
            .LoadStartScene = [this] { Host->Game().LoadStartScene({}); }});
    }
    void Play(int frames)
    {
        for (int frame = 0; frame < frames; ++frame) {
            Host->Tick();
            Loop::Step();
        }
    }

    static Object& Static(std::string_view owner, std::string_view name)
    {
        const auto isIt = [&](const StaticDesc& variable) { return variable.Owner == owner && variable.Field.Name == name; };
        return **static_cast<Ref<Object>*>(std::ranges::find_if(Types::Statics(), isIt)->Address);
    }
    template <class T> static T& Field(Object& object, std::string_view name)
    {
        return *static_cast<T*>(object.Type().FindField(name)->In(object.Type().FromObject(&object)));
    }
    static Object& Toy() { return Static("Toy", "Instance"); }
    static std::string ToyText() { return Toy().Type().Text(&Toy()); }

    std::optional<Reloader> Host;
    std::vector<std::string> Errors;
    const std::filesystem::path Folder = std::filesystem::temp_directory_path() / fmt::format("reload-test-{}", getpid());

private:
    const int firstId = Objects::LastId() + 1;
    const int logHandler = Log::AddHandler([this](const LogLine& line) {
        if (line.Kind != LogKind::Log || line.Message.starts_with("[Fatal]"))
            Errors.emplace_back(line.Message);
    });
};

TEST_F(ReloadTest, ChangedLayoutsKeepTheirValuesByName)
{
    Start("toy1");
    Play(3);
    const Object* place = &Toy();
    const int id = Toy().Id();
    const size_t living = Objects::LivingCount();

    Clock::SetTimeScale(0.5f);
    Play(1);
    ASSERT_TRUE(Host->Offer(Library("toy2")));
    Play(1);
    EXPECT_TRUE(Host->IsWaiting());
    EXPECT_EQ(ToyText(), "score 5 calls 5 shared true ages 30 3 Angry steps left right cache 'cached' callback true");

    Clock::SetTimeScale(1);
    Play(2);
    EXPECT_EQ(ToyText(), "score 205 calls 7 shared true ages 30 3 Angry steps left right cache '' callback false new 0 0 0 ''");
    EXPECT_TRUE(&Toy() == place && Toy().Id() == id && &Toy().Type() == Types::Find("Toy"));
    EXPECT_EQ(Objects::LivingCount(), living);
}

TEST_F(ReloadTest, WithTheSameLayoutsOldObjectsRunTheNewBuild)
{
    Start("toy1");
    for (int build = 0; build < 3; ++build) { // after each reload, the old object must use the new build's counter
        Play(2);
        ASSERT_TRUE(Host->Offer(Library("toy1")));
    }
    Play(1);
    EXPECT_EQ(ToyText(), "score 7 calls 7 shared true ages 30 3 Angry steps left right cache '' callback true");
}

TEST_F(ReloadTest, ABuildThatCannotBeTakenIsRefusedAndTheGamePlaysOn)
{
    Start("toy1");
    std::ofstream(Folder / "half.so") << "not a library";
    EXPECT_FALSE(Host->Offer(Library("toy3")));
    EXPECT_FALSE(Host->Offer(Library("game")));
    EXPECT_FALSE(Host->Offer(Folder / "half.so"));
    EXPECT_FALSE(Host->Offer(Folder / "missing.so"));
    ASSERT_EQ(Errors.size(), 4u);
    EXPECT_TRUE(Errors[0].starts_with("[Reload] Refused: Toy has outgrown its place")) << Errors[0];
    EXPECT_TRUE(Errors[1].starts_with("[Reload] Refused: there is no Toy any more")) << Errors[1];
    Errors.clear();
    Play(2);
    EXPECT_EQ(ToyText(), "score 2 calls 2 shared true ages 30 3 Angry steps left right cache 'cached' callback true");
}

TEST_F(ReloadTest, TheFirstStartHasTheTestSettings)
{
    Start("game");
    Play(120);
    EXPECT_TRUE(Field<bool>(*Field<Ref<Object>>(Static("GameCode", "Datas"), "Misc"), "CanDownloadData"));
}

TEST_F(ReloadTest, TheIntroRunsOnThroughThreeReloads)
{
    Start("game");
    Play(120);
    Object& game = Static("GameCode", "Game");
    const int routines = Routines::Count();
    for (int reload = 1; reload <= 3; ++reload) {
        ASSERT_TRUE(Host->Offer(Library("game")));
        Host->Tick();
        EXPECT_EQ(Field<int>(game, "ReloadCount"), reload);
    }
    EXPECT_EQ(&Static("GameCode", "Game"), &game);
    EXPECT_EQ(&game.Type(), Types::Find("GameInst"));
    EXPECT_EQ(Routines::Count(), routines);
    Play(1200);
    EXPECT_TRUE(std::filesystem::exists(Folder / "data/PatcherLog.txt"));
}

// As if a developer had changed every header of the game at once.
TEST_F(ReloadTest, TheFightGoesOnWhenItsObjectsAreBuiltAnew)
{
    Start("game");
    Play(10);
    Object& game = Static("GameCode", "Game");
    Field<bool>(game, "IsCloudCheckOpen") = false;
    std::ranges::find(game.Type().Functions, "SkipTutorial", &FunctionDesc::Name)->Call(&game, nullptr, nullptr);
    Play(300);
    EXPECT_EQ(Host->Game().WaitsFor(), "all screens to close"); // the test settings show a note
    Input::PressBack();
    Play(300);
    const auto kills
        = [] { return Field<int>(*Field<Ref<Object>>(Static("GameCode", "Game"), "SessionStats"), "EnemiesKilled"); };
    const auto fighterX = [] {
        Object& view = *Field<Ref<Object>>(*Field<Ref<Object>>(Static("GameCode", "Game"), "Player"), "RefsValue");
        return Cast<Component>(&view)->GetTransform().Position().x;
    };

    for (const TypeDesc* type : Types::All())
        if (type->Module == CodeLibrary::Module && (type->MakeAt || type->Kind != TypeKind::Object))
            ++const_cast<TypeDesc*>(type)->Layout;
    ASSERT_TRUE(Host->Offer(Library("game"))) << Errors.back();
    for (int frame = 0; frame < 3600 && !Host->Game().WaitsFor().empty(); ++frame)
        Loop::Step();
    const int killsBefore = kills();
    const float x = fighterX();
    Host->Tick();
    ASSERT_EQ(Field<int>(Static("GameCode", "Game"), "ReloadCount"), 1);
    EXPECT_EQ(kills(), killsBefore);
    EXPECT_EQ(fighterX(), x);
    Play(1200);
    EXPECT_GT(kills(), killsBefore);
}

TEST_F(ReloadTest, TheWatcherTellsOfFilesThatFit)
{
    std::filesystem::create_directories(Folder / "below");
    std::string told;
    const auto tell = [&](std::string what) {
        return [&told, what](const std::filesystem::path& file) { told += what + file.filename().string(); };
    };
    XFileWatcher watcher(Folder, "*.so", true, {tell(" changed "), tell(" new "), tell(" gone "), tell(" moved ")});
    std::ofstream(Folder / "below/a.so") << 1;
    std::ofstream(Folder / "other.txt") << 1;
    std::filesystem::rename(Folder / "below/a.so", Folder / "b.so");
    std::filesystem::remove(Folder / "b.so");
    watcher.Poll();
    EXPECT_EQ(told, " new a.so changed a.so moved b.so gone b.so");
}
