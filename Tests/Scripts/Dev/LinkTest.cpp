#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/GameGearData.h"
#include "Data/GameData.h"
#include "Dev/Console.h"
#include "Dev/Link/ZNetClient_Vorqa.h"
#include "Dev/Link/ZNetHelper.h"
#include "Dev/Link/ZNetTypeCache.h"
#include "GameTest.h"
#include "Render/Texture.h"

#include <thread>

using namespace Wire;
using Bodies = std::vector<std::string>;

class LinkTest : public GameTest {
protected:
    enum Kind { LogLine = 1, Info = 2, Ping = 4, Ack = 5, Response = 7, Update = 8, Clear = 9, Picture = 10 };

    LinkTest()
    {
        Start({.Gold = 1234});
        const Ref<SceneObject> link = SceneObject::Create("Link");
        link->SetActive(false);
        Client = link->Add<ZNetClient_Vorqa>();
        Client->RemotePort = Peer.Port();
        Client->LocalIP = Client->RemoteIP;
        link->SetActive(true);
        Loop::Step();
        First = Peer.Receive();
    }
    ~LinkTest()
    {
        ZNetTypeCache::Clear(); // the first call decides which types the cache knows, and the next test may need others
        std::erase_if(Errors, [](const std::string& line) { return line.starts_with("[Echo] "); });
    }

    Bodies Ask(const std::string& datagram, Kind answer)
    {
        Peer.Send(datagram);
        Loop::Step();
        return Peer.Receive(answer);
    }
    // Sends a command. Returns the first line of each answer.
    Bodies Say(const std::string& line)
    {
        Bodies lines = Ask(Command(line), LogLine);
        for (std::string& text : lines)
            text = text.substr(2, text.find('\n', 2) - 2);
        return lines;
    }
    Bodies Changes()
    {
        Loop::Step();
        return Peer.Receive(Update);
    }
    std::string Inspect(const std::string& words)
    {
        Ask("\x04\x01", Ping);
        const Bodies answers = Ask(Command("inspect " + words), Response);
        return answers.empty() ? "" : answers[0];
    }
    // Returns the numbers that the last inspection gave to an object and its member.
    std::pair<int, int> Place(const Object& object, std::string_view member)
    {
        for (const auto& [id, entry] : Client->RemoteConnection->InspectGraph->Objects)
            for (int i = 0; entry->Value.AsObject() == &object && i < entry->Variables.Count(); ++i)
                if (entry->Variables[size_t(i)].Info.Name == member)
                    return {id, i};
        throw GameError("Not inspected");
    }

    Console Peer;
    Ref<ZNetClient> Client;
    std::vector<Console::Message> First;
    const std::string Name = "Velvet Quarter Rumble ($" + System::DeviceName() + "/Linux)";
};

TEST_F(LinkTest, ItPingsEachSecondAndAnswersWhoItIs)
{
    ASSERT_EQ(First.size(), 1u);
    EXPECT_TRUE(First[0].Kind == Ping && First[0].ClientId == TypeId(Name) && First[0].Body.empty());
    EXPECT_TRUE(Ask("\x02", Info).at(0).substr(2).starts_with("<#3>FPS:<#> 0\n\n<#3>MEMORY                   SIZE"));
    Play(3.1f);
    EXPECT_EQ(Peer.Receive(Ping).size(), 3u);
    EXPECT_NEAR(Client->LastFPS, 60, 1);

    Peer.Send("\x05");
    Loop::Step();
    const auto answers = Peer.Receive();
    ASSERT_EQ(answers.size(), 2u);
    EXPECT_EQ(answers[0].Body, String16(Name) + String16("Velvet Quarter Rumble") + String16("Velvet Quarter") + Number(0));
    EXPECT_TRUE(answers[1].Body.substr(2).starts_with("[Echo] Client: " + Name + " Acknowledged: 127.0.0.1\n"));

    Client->SetEnabled(false);
    EXPECT_EQ(Peer.Receive(Clear), Bodies{""});
}

TEST_F(LinkTest, ASilentConsoleIsGivenUpUntilTheComponentIsEnabledAgain)
{
    Ask("\x04\x01", Ping);
    Play(3.9f);
    EXPECT_TRUE(Client->RemoteConnection->IsInspected);
    Play(0.2f);
    EXPECT_EQ(std::exchange(Errors, {}), Bodies{"NOT INSPECTING ANYMORE"});
    Peer.Receive();
    EXPECT_EQ(Say("echo"), Bodies{});
    Play(2);
    EXPECT_TRUE(Peer.Receive().empty());

    Client->SetEnabled(false);
    Client->SetEnabled(true);
    Changes();
    EXPECT_EQ(Say("echo"), Bodies{"[Echo] ..."});
}

TEST_F(LinkTest, OnlyItsConsolesAreHeardAndBothSeeTheLog)
{
    Console local("127.0.0.2");
    Client->SetEnabled(false);
    Client->LocalIP = "127.0.0.2";
    Client->LocalPort = local.Port();
    Client->SetEnabled(true);
    Changes();
    ZNetSocket::ServerUDP("127.0.0.1", 0)->SendTo(Span(Command("stop")), Peer.GameAddress());
    EXPECT_TRUE(Loop::Step());

    Peer.Receive();
    local.Receive();
    Log::Info("#private");
    Log::Info("[Plain] line");
    Log::Info(std::string(70'000, 'x')); // too long for a datagram
    std::thread([] { Log::Write(LogKind::Warning, "careful", "here"); }).join();
    const Bodies expected{String16("[Plain] line"), String16("[Warning] careful\nhere")};
    EXPECT_EQ(Peer.Receive(LogLine), expected);
    EXPECT_EQ(local.Receive(LogLine), expected);
    Loop::Step();
    Errors.clear();
}

TEST_F(LinkTest, AWordFindsTheFirstCommandThatEndsWithIt)
{
    for (const auto& [word, name] : {std::pair("STOP", "Stop"), {"op", "Stop"}, {"cmd_stop", "Stop"}, {"pause", "Pause"},
             {"t", "Screenshot"}, {"e", "Close"}})
        EXPECT_EQ(Client->GetCommandFunction(word)->Name, "ZNetCmd_"s + name);
    EXPECT_EQ(Say("nonsense"), Bodies{});
    EXPECT_EQ(Say("   "), Bodies{});
    EXPECT_EQ(Say("  echo a  b "), Bodies{"[Echo] a b"});
    EXPECT_TRUE(Ask(Command("call ?"), LogLine)
                    .at(0)
                    .substr(2)
                    .starts_with("[Echo] Callable functions "
                                 "(10)\nZNetCmd_Focus\nZNetCmd_Quit\nZNetCmd_Close\nZNetCmd_Stop\nZNetCmd_Clsu\nZNetCmd_Pause\n"
                                 "ZNetCmd_Unpause\nZNetCmd_Play\nZNetCmd_Reset\nZNetCmd_Whois\n"));
    EXPECT_EQ(Say("call Stop who ZNetCmd_Whois"), Bodies(2, "[Echo] " + Name));
    Peer.Send(Command("call stop"));
    EXPECT_FALSE(Loop::Step());
}

TEST_F(LinkTest, ResetStartsTheSceneAnewAndIsNoRestart)
{
    const int restarts = GameEngine::ResetartCount, session = GameCode::Game.Id();
    EXPECT_EQ(Ask(Command("reset"), Clear).size(), 1u);
    EXPECT_FALSE(Client);
    EXPECT_NE(GameCode::Game.Id(), session);
    EXPECT_EQ(GameEngine::ResetartCount, restarts);
    Play(1);
}

TEST_F(LinkTest, ItSearchesAndDumpsTheScene)
{
    SceneObject::Create("Needle")->GetTransform().SetLocalPosition(Vec2{1.5f, 2});
    EXPECT_EQ(Ask(Command("dump \"transform&needle\" position"), LogLine),
        Bodies{String16("[Dump] Needle (Transform) {\n  <#5>LocalPosition<#>: (1.5, 2, 0)\n}\n")});
    const std::string table = Ask(Command("query needle"), LogLine).at(0).substr(2);
    EXPECT_TRUE(table.starts_with("[Query] (needle) 2 Matches (")) << table;
    EXPECT_TRUE(ZNetHelper::Query({}).starts_with("[Query] (*) "));
}

TEST_F(LinkTest, ItInspectsAndEditsTheSession)
{
    const std::string graph = Inspect("");
    EXPECT_TRUE(graph.starts_with("\x0f" + U16(2) + U16(4) + TypeId("InspectClass, Game") + String16("InspectClass")
        + String16("InspectClass") + String16("PlayerHealth") + "\x08" + Number(Game().Player->Health)
        + String16("PlayerTransform") + "\x0f" + U16(3) + U16(5)));
    EXPECT_NE(graph.find("\x07" + Number(uint64_t(1234))), graph.npos);

    Ask(Edit(2, 0, "\x08" + Number(3.f)), Update);
    EXPECT_EQ(Game().Player->Health, 3);
    const auto [save, language] = Place(Save(), "Language");
    Ask(Edit(save, language, Int(int(eLanguage::German))), Update);
    EXPECT_EQ(Save().Language, eLanguage::German);
    for (const std::string& update : Changes())
        EXPECT_EQ(update.find(U16(save) + U16(language) + "\x03"), update.npos); // the console's own edit is not sent back to it
}

TEST_F(LinkTest, ASessionWithAFullBagFitsIntoADatagram)
{
    for (const Ref<GearDef>& gear : std::span(GameCode::Datas->Gears->Items).first(30))
        Save().Gears.push_back(Game().GenerateGear(gear->Id, 10));
    EXPECT_FALSE(Inspect("").empty());
    EXPECT_EQ(Ask(Command("dump"), LogLine).size(), 1u);
}

TEST_F(LinkTest, ChangesStreamOutWhileTheConsoleInspects)
{
    const Ref<SceneObject> needle = SceneObject::Create("Needle");
    Inspect("sceneobject&needle");
    EXPECT_EQ(Changes(), Bodies{});
    needle->Layer = 9;
    needle->Tag = "sharp";
    EXPECT_EQ(Changes(), Bodies{U16(2) + U16(3) + U16(1) + "\x0b" + String16("sharp") + U16(3) + U16(2) + Int(9)});
    EXPECT_EQ(Changes(), Bodies{});

    Ask(Edit(3, Place(*needle, "Hide").second, "\x16"), Update);
    EXPECT_FALSE(needle->IsActive());

    Ask("\x04\x00"s, Ping);
    needle->Layer = 1;
    EXPECT_EQ(Changes(), Bodies{});

    Ask("\x04\x01", Ping);
    Scene::DestroyNow(needle.Get());
    EXPECT_EQ(Changes().size(), 1u);
    EXPECT_EQ(Changes(), Bodies{});
}

TEST_F(LinkTest, AListTellsItsChangesByItsEntriesAndWhatDoesNotFitWaits)
{
    const AnyValue lists = AnyValue::Of(List<List<int>>{List<int>(20'000)});
    List<int>& numbers = lists.As<List<List<int>>>()->front();
    Ask("\x04\x01", Ping);
    Client->RemoteConnection->InspectGraph = ZNetHelper::Inspect(lists, {});
    numbers[7] = 5;
    EXPECT_EQ(Changes(), Bodies{U16(1) + U16(3) + U16(7) + Int(5)});

    std::ranges::fill(numbers, 1);
    Bodies counts;
    for (int frame = 0; frame < 4; ++frame)
        for (const std::string& update : Changes())
            counts.push_back(update.substr(0, 2));
    EXPECT_EQ(counts, (Bodies{U16(7277), U16(7277), U16(5446)}));

    numbers.resize(1);
    EXPECT_TRUE(Changes().at(0).substr(2).starts_with(U16(2) + U16(0) + "\x0e" + U16(2) + U16(1)));
}

TEST_F(LinkTest, EditsThatWouldCorruptTheGameAreRefused)
{
    Inspect("");
    const auto [save, level] = Place(Save(), "Level");
    const int levelId = Save().Level.Id();
    const std::pair<std::string, std::string> cases[] = {
        {Int(5), "Error setting member value: Level to: 5 "},
        {NewObject("SavedTimer, Game", 0), "Error setting member value: Level to: "},
        {NewObject("GameEngine, Game", 0), "A console cannot send GameEngine"},
        {NewObject("SceneObject, Engine", 0), "A console cannot send SceneObject"},
        {NewObject("ZNetGraph, Game", 0), "A console cannot send ZNetGraph"},
        {NewObject("Nobody, Game", 0), "No type has that number"},
        {"\x0e" + U16(1) + U16(65535), "More entries are announced"},
        {"\x28", "Unknown type code: 40 at position: 10"},
        {"\x03\x01", "The bytes end"},
    };
    for (const auto& [value, error] : cases) {
        Ask(Edit(save, level, value), Update);
        ASSERT_EQ(Errors.size(), 1u) << error;
        EXPECT_NE(Errors[0].find(error), std::string::npos) << Errors[0];
        Errors.clear();
        EXPECT_EQ(Save().Level.Id(), levelId);
    }
    for (const std::string& ignored :
        {Edit(60'000, 0, Int(1)), Edit(save, 60'000, Int(1)), "\x04"s, "\x03\x01"s, "\x06"s, "\xff"s})
        Ask(ignored, Update);
}

TEST_F(LinkTest, ItTapsTheOneButtonThatMatches)
{
    Say("tap optionsbutton");
    Play(0.5f);
    ASSERT_TRUE(UI().IsLastElementActive(eUIElement::Options));
    Say("tap button"); // several buttons match, so none is tapped
    const Ref<UIZintButton> close = UI().GetActiveElement()->T->Find("CloseButton")->Owner().Find<UIZintButton>();
    close->Interactable = false;
    Say("tap close");
    Play(0.5f);
    EXPECT_TRUE(UI().IsLastElementActive(eUIElement::Options));

    bool isPointerClicked = false;
    UI().SetPointer(Vec2{100, 100}, [&] { isPointerClicked = true; });
    Play(1);
    Say("tap");
    EXPECT_TRUE(isPointerClicked && UI().IsLastElementActive(eUIElement::Options));
    UI().SetPointer(std::nullopt);
    Say("tap");
    Play(0.5f);
    EXPECT_TRUE(UI().IsHudActive());
}

TEST_F(LinkTest, AScreenshotComesInTheSameFrame)
{
    const std::string body = Ask(Command("screenshot"), Picture).at(0);
    EXPECT_EQ(body.substr(0, 4), Number(int(body.size() - 4)));
    const Ref<Texture> picture = Texture::FromPng(body.substr(4));
    EXPECT_TRUE(picture && picture->Width() == 640 && picture->Height() == 480);
}
