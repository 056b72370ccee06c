#include "Combat/Actors/CollisionBox.h"
#include "Combat/Pets/PetInst_Base.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/ActorDef.h"
#include "Data/Defs/PetDef.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/Defs/StreakLabel.h"
#include "Data/GameData.h"
#include "Data/GameMisc.h"
#include "Data/StoreReward.h"
#include "Data/Texts/GameLOC.h"
#include "Dev/Drawing/FastFinder.h"
#include "Dev/Drawing/GameGizmos.h"
#include "Dev/Drawing/Gizmos.h"
#include "Dev/GameDebug.h"
#include "Dev/InspectClass.h"
#include "Dev/Reflection/Attributes.h"
#include "Dev/UIDebug.h"
#include "Dev/ZintDLLTools.h"
#include "Frame/EntryPoints.h"
#include "GameTest.h"
#include "Online/Server/GameServer.h"
#include "Presentation/Views/UIDebugRefs.h"
#include "Scene/Collider.h"

#include <fstream>

using DebugDraw::Shapes;

class DevToolsTest : public GameTest {
protected:
    DevToolsTest() { DebugDraw::IsOn = true; }
    ~DevToolsTest()
    {
        DebugDraw::IsOn = false;
        DebugDraw::Paint();
    }
};

TEST_F(DevToolsTest, ShapesHaveTheirPlaceAndLeaveTheColourAlone)
{
    constexpr Color red{1, 0, 0, 1};
    ZintUtils::Gizmos::DrawSolidBounds({{1, 2}, {3, 4}}, red);
    EXPECT_TRUE(Shapes().back().Corners[0] == (Vec2{-2, -2}) && Shapes().back().Corners[2] == (Vec2{4, 6})
        && Shapes().back().Tint == red);
    EXPECT_THROW(ZintUtils::Gizmos::DrawGUITexture({}, nullptr, red), GameError);
    EXPECT_EQ(DebugDraw::CurrentColor, Color::White());

    ZintUtils::GLLine({10, 0}, {0, 0}, 2, nullptr);
    EXPECT_TRUE(Shapes().back().Corners[0] == (Vec2{0, -1}) && Shapes().back().Corners[2] == (Vec2{10, 1}));
    ZintUtils::GLLine({5, 0}, {5, 9}, 2, nullptr);
    EXPECT_EQ(Shapes().back().Corners[0], Shapes().back().Corners[1]);

    GameGizmos::Line({}, {1, 1}, red);
    GameGizmos::WireRect2({}, {2, 4}, Color::Black());
    EXPECT_TRUE(GameGizmos::WireRects[0].Center == Vec3(1, 2) && GameGizmos::WireRects[0].Size == Vec3(2, 4));
    GameGizmos::Draw();
    GameGizmos::Clear();
    EXPECT_EQ(Shapes().back().Tint, red); // lines come last
}

TEST_F(DevToolsTest, TheFightersBoxesAreDrawn)
{
    Start();
    const auto count = [](Color color) {
        DebugDraw::Paint();
        Game().Player->OnGizmos();
        return std::ranges::count(Shapes(), color, &DebugDraw::Shape::Tint);
    };
    Game().Player->RefsValue->AttackBox->IsEnabled = false;
    EXPECT_TRUE(count({0, 1, 0, 1}) == 4 && count({1, 0, 0, 1}) == 0 && count({1, 0, 1, 1}) > 0);
    Game().Player->RefsValue->AttackBox->IsEnabled = true;
    EXPECT_EQ(count({1, 0, 0, 1}), 4);
    Play(5);
}

TEST_F(DevToolsTest, TogglesAreSavedAndWithoutASessionNothingHappens)
{
    Start();
    const Ref<GameDebug> debug = Game().DBG;
    const Ref<InspectClass> inspected = Game().InspectMe;
    EXPECT_TRUE(debug->ToggleFlag(eDebugToggle(35)) && debug->HasFlag(eDebugToggle(3)));
    EXPECT_EQ(Save().DebugToggles, 8);

    const Ref<GameInst> game = std::exchange(GameEngine::Game, nullptr);
    GameCode::PFN_OnReload(GameCode::Platform, eReloadState::ReloadBegan);
    EXPECT_TRUE(GameCode::Game);
    GameCode::PFN_OnReload(GameCode::Platform, eReloadState::ReloadEnded); // the reload ends, but there is no session
    EXPECT_FALSE(GameCode::Game);
    GameCode::PFN_Update();
    GameCode::PFN_OnApplicationPause(true);
    GameCode::PFN_OnApplicationQuit();
    inspected->SetPlayerHealth(1);
    EXPECT_TRUE(!inspected->SaveState() && !inspected->PlayerTransform() && debug->Toggles() == 0);
    GameEngine::Game = GameCode::Game = game;
}

TEST_F(DevToolsTest, AfterAReloadSavedRecordsKnowTheNewTables)
{
    Start();
    const Ref<SavedAbilitySlot> slot = Save().GetAbilities()[0];
    const Ref<SavedAbilitySlot> eventSlot = Save().SpecialEvent->Abilities[0];
    slot->Id = eventSlot->Id = 1;
    const int before = Objects::LastId();
    GameCode::PFN_OnReload(GameCode::Platform, eReloadState::ReloadEnded);
    EXPECT_EQ(Game().ReloadCount, 1);
    EXPECT_GT(slot->Data.Id(), before);
    EXPECT_GT(eventSlot->Data.Id(), before);
    EXPECT_GT(Save().GetGears()[0]->Data().Id(), before);
    Play(5);
}

TEST_F(DevToolsTest, AReloadTakesChangedNumbersToTheLivingFighterAndHisPet)
{
    Start({.Pet = ePet::Pup});
    const auto speeds = [] {
        return std::pair(Game().Player->GetAttribValue(eAttrib::MoveSpeed), Game().Pet->GetAttribValue(eAttrib::MoveSpeed));
    };
    const auto now = speeds();
    for (List<AttribDef>* attribs : {&GameCode::Datas->Player->Attribs, &PetDef::Get(ePet::Pup)->Attribs})
        for (AttribDef& attrib : *attribs)
            attrib.ValueBase /= 2; // as if the earlier build had had these numbers
    Game().Player->RebuildAttribsCache();
    const auto before = speeds();
    EXPECT_TRUE(before.first < now.first && before.second < now.second);
    GameCode::PFN_OnReload(GameCode::Platform, eReloadState::ReloadEnded);
    EXPECT_EQ(speeds(), now);
}

TEST_F(DevToolsTest, AReloadKeepsTheServersSettingsAndRenewsTheTextsInTheTables)
{
    Start({.Settings = R"({"Misc": {"RateUsWelcomeBack": 9},
        "StoreItems": [6], "StoreOverrides": [{"Type": 6, "UseRewardValue": true, "RewardValue": 9}]})"});
    ASSERT_TRUE(PlayUntil([] { return GameCode::Server->IsConnected; }, 1));
    for (auto& [token, text] : Game().LOC->PrimaryLanguage)
        text = "old";
    GameCode::PFN_OnReload(GameCode::Platform, eReloadState::ReloadEnded);
    const GameData& tables = *GameCode::Datas;
    EXPECT_EQ(tables.Misc->RateUsWelcomeBack, 9);
    EXPECT_EQ(tables.GetStoreItem(eStoreItemSubtype::GemBundle_5)->FirstReward()->Value, 9);
    EXPECT_NE(tables.Streaks[0]->Text, "old");
}

TEST_F(DevToolsTest, TheMenuFiltersItsRowsAndRunsThem)
{
    Start();
    UI().ShowOverlay(eUIElement::DebugMenu);
    Play(0.5f);
    UIDebug& menu = Screen<UIDebug>(eUIElement::DebugMenu);
    Tap(menu.Functions[0].Button);
    EXPECT_FALSE(DebugDraw::IsOn);

    Tap(menu.Refs()->TabButtons[1]);
    Tap(menu.Refs()->FilterInput);
    Input::Type("toggles");
    Play(0.1f);
    List<std::string> shown;
    for (const DebugField& field : menu.Fields)
        if (field.Label->IsLive())
            shown.push_back(field.Label->text());
    EXPECT_EQ(shown, List<std::string>{"DebugToggles: 0"});
    Tap(menu.Refs()->CloseButton);
    Play(0.5f);
    EXPECT_TRUE(!UI().Overlay && Clock::TimeScale() == 1);
}

struct Finds : Component {
    Ref<BoxCollider> Own, Deep, Near, Any;
    List<Ref<BoxCollider>> Slots;
    int Number = 0;
};

TEST_F(DevToolsTest, MarkedFieldsFindTheirObjects)
{
    const Ref<SceneObject> root = SceneObject::Create("Root");
    const auto add = [](const char* name, const Ref<Component>& parent) {
        return SceneObject::Create(name, &parent->GetTransform())->Add<BoxCollider>();
    };
    const Ref<Finds> finds = root->Add<Finds>();
    const Ref<BoxCollider> own = root->Add<BoxCollider>(), first = add("Slot_1", own), deep = add("Deep", first),
                           second = add("Slot_2", deep);
    second->Owner().SetActive(false);

    static const FindMeAttribute marks[] = {{.OverrideName = "this"}, {}, {.OverrideName = "Deep", .Recursive = false},
        {.OverrideName = "T"}, {.OverrideName = "T", .Prefix = "Slot_"}, {.OverrideName = "this"}};
    static AttributeDesc attributes[6];
    static List<FieldDesc> fields;
    const auto describe = [&]<class T>(const char* name, T& field) {
        AttributeDesc& attribute = attributes[fields.size()] = {&TypeOf<FindMeAttribute>(), &marks[fields.size()]};
        fields.push_back({name, &TypeOf<T>(), uint32_t(uintptr_t(&field) - uintptr_t(finds.Get())), NoMarks, 0, {&attribute, 1}});
    };
    describe("Own", finds->Own);
    describe("Deep", finds->Deep);
    describe("Near", finds->Near);
    describe("Any", finds->Any);
    describe("Slots", finds->Slots);
    describe("Number", finds->Number);
    Types::Storage<Finds>::Desc.Fields = fields;

    finds->Near = own;
    EXPECT_TRUE(FastFinder::FindRefs(*finds, TypeOf<Finds>(), true));
    EXPECT_TRUE(finds->Own == own && finds->Deep == deep && !finds->Near && finds->Any == own);
    EXPECT_EQ(finds->Slots, (List<Ref<BoxCollider>>{first, second}));
    EXPECT_EQ(std::exchange(Errors, {}),
        std::vector<std::string>{
            "FastFinder completed with ERRORS:\nNo reference found for: Near\nUnsupported field: int Number\n"});
    EXPECT_FALSE(FastFinder::FindRefs(*finds, TypeOf<Finds>(), false));
    Scene::DestroyNow(root.Get());
}

TEST_F(DevToolsTest, FoldersAreCopiedButNotIntoThemselves)
{
    using namespace ZintDLLTools;
    const std::filesystem::path source = DataFolder() / "a", copy = DataFolder() / "ab";
    CreateDirectorySafe(source / "below");
    std::ofstream(source / "below/say.sh") << "echo $1; echo -n no >&2; exit 3";
    DirectoryCopy(source, copy, false);
    const std::string command = (copy / "below/say.sh").string() + " 'a; $HOME'";
    EXPECT_EQ(ExecuteCommand(command), command + "\n--exitcode>> 3\n--output>>\na; $HOME\n\n--error>>\nno\n");
    DirectoryCopy(source, copy, true);
    EXPECT_TRUE(Errors.empty());

    DirectoryCopy(source, copy, false);
    DirectoryCopy(source, source / "below/again", true);
    DirectoryCopy(source / "missing", copy, true);
    DeleteDirectorySafe("");
    EXPECT_EQ(std::exchange(Errors, {}).size(), 4u);
    EXPECT_FALSE(std::filesystem::exists(source / "below/again"));
    DeleteDirectorySafe(copy);
    EXPECT_FALSE(std::filesystem::exists(copy));
}
