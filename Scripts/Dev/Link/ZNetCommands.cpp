#include "Dev/Link/ZNetCommands.h"
#include "Core/Text.h"
#include "Dev/Link/ZNetClient.h"
#include "Dev/Link/ZNetDumper.h"
#include "Dev/Link/ZNetHelper.h"
#include "Frame/GameEngine.h"
#include "Render/Png.h"
#include "Render/Renderer.h"
#include "Save/Stream/BinaryWriter.h"
#include "Scene/Loop.h"
#include "Scene/Scene.h"
#include "Util/ZintStringExtensions.h"

#include <fmt/ranges.h>

#include <unistd.h>

constexpr int ScreenshotWidth = 640, ScreenshotHeight = 480;
constexpr size_t LargestScreenshot = ZNetSocket::LargestDatagram - ZNetClient::HeaderSize - sizeof(int32_t);

// ---- From a line to its command

void ZNetClient::HandleConsoleCommand(const std::shared_ptr<ZNetConnection>& connection, std::string_view line)
{
    List<std::string> words;
    for (const std::string_view piece : ZNetHelper::Split(line, ' '))
        if (!Trimmed(piece).empty())
            words.emplace_back(Trimmed(piece));
    const std::optional<MemberInfo> command = words.empty() ? std::nullopt : GetCommandFunction(words[0]);
    if (!command)
        return;
    const std::span<const ParameterDesc> parameters = command->Parameters();
    if (parameters.empty())
        command->Invoke({});
    else if (parameters.size() == 1 && parameters[0].Type == &TypeOf<ZNetCmdContext>())
        command->Invoke({}, {AnyValue::Of(ZNetCmdContext{connection, {words.begin() + 1, words.end()}})});
    else
        Log::Error("Invalid command function signature: " + words[0]);
}

std::optional<MemberInfo> ZNetClient::GetCommandFunction(const std::string& word)
{
    const auto [entry, isNew] = CmdFunctionLookup.try_emplace(word);
    if (!isNew)
        return entry->second;
    const std::string ending = Text::Lower(word);
    for (const MemberInfo& member : MemberInfo::DeclaredBy(TypeOf<ZNetCommands>()))
        if (member.IsStatic() && member.Name.starts_with("ZNetCmd_") && Text::Lower(member.Name).ends_with(ending))
            return entry->second = member;
    return std::nullopt;
}

List<MemberInfo> ZNetClient::GetCallableMethods()
{
    List<MemberInfo> methods;
    for (const TypeDesc* type : GetCallableTypes())
        for (const MemberInfo& member : type->Functions.empty() ? List<MemberInfo>() : MemberInfo::DeclaredBy(*type))
            if (member.Kind == MemberKind::Method && member.IsStatic() && ZNetVarInfo::IsValidMethod(member, true))
                methods.push_back(member);
    return methods;
}

static Routine ScreenshotCR(std::function<void(const Texture&)> callback)
{
    co_await EndOfFrame();
    const std::unique_ptr<Texture> picture(Renderer::CaptureScreen().Get());
    callback(*picture);
}

void ZNetClient::TakeScreenshot(std::function<void(const Texture&)> callback)
{
    Run(ScreenshotCR(std::move(callback)));
}

// ---- The commands

Ref<ZNetClient> ZNetCommands::Client()
{
    return ZNetClient::Instance();
}

Ref<Texture> ZNetCommands::Resize(const Texture& texture, int width, int height)
{
    const Ref<Texture> resized = New<Texture>(width, height);
    const std::span<Color32> pixels = resized->AllPixels();
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            pixels[size_t(y * width + x)]
                = texture.Pixel((2 * x + 1) * texture.Width() / (2 * width), (2 * y + 1) * texture.Height() / (2 * height));
    resized->Apply();
    return resized;
}

static void SendScreenshot(ZNetConnection& sender, const Texture& screen)
{
    const std::unique_ptr<Texture> picture(ZNetCommands::Resize(screen, ScreenshotWidth, ScreenshotHeight).Get());
    const std::string file = Png::Squeeze(*picture, LargestScreenshot);
    ZNetCommands::Client()->SendFun(sender, ZNetMessage::Texture, [&](BinaryWriter& writer) {
        writer.Write(int32_t(file.size()));
        writer.WriteBytes(file);
    });
}

void ZNetCommands::ZNetCmd_Screenshot(const ZNetCmdContext& context)
{
    Client()->TakeScreenshot([sender = context.Sender](const Texture& screen) { SendScreenshot(*sender, screen); });
}

void ZNetCommands::ZNetCmd_Stop()
{
    Loop::Quit();
}

void ZNetCommands::ZNetCmd_Clsu()
{
    if (isatty(STDERR_FILENO))
        std::fputs("\033[2J\033[H", stderr);
}

void ZNetCommands::ZNetCmd_Reset()
{
    ZNetHelper::HardReset(&Client()->Owner());
}

void ZNetCommands::ZNetCmd_Echo(const ZNetCmdContext& context)
{
    Client()->echo(context.Args.empty() ? "..." : fmt::format("{}", fmt::join(context.Args, " ")));
}

// Returns an argument without its quotes. Returns an empty text for "*", and if there is no such argument.
static std::string SearchWord(const ZNetCmdContext& context, size_t index)
{
    std::string word = index < context.Args.size() ? context.Args[index] : "";
    std::erase(word, '"');
    return word == "*" ? "" : word;
}

void ZNetCommands::ZNetCmd_Dump(const ZNetCmdContext& context)
{
    if (context.Args.empty()) {
        if (const AnyValue target = Client()->GetInspectObject())
            Client()->SendLog(*context.Sender, ZNetDumper::Dump(target, {}));
        return;
    }
    for (const Ref<Object>& item : ZNetHelper::Grep(SearchWord(context, 0)))
        if (item)
            Client()->SendLog(*context.Sender, ZNetDumper::Dump(AnyValue::Of(item), SearchWord(context, 1)));
}

void ZNetCommands::ZNetCmd_Whois()
{
    if (!Client()->GetClientName().empty())
        Client()->echo(Client()->GetClientName());
}

void ZNetCommands::ZNetCmd_Query(const ZNetCmdContext& context)
{
    Client()->SendLog(*context.Sender, ZNetHelper::Query(SearchWord(context, 0)));
}

void ZNetCommands::ZNetCmd_Inspect(const ZNetCmdContext& context)
{
    const AnyValue target
        = context.Args.empty() ? Client()->GetInspectObject() : AnyValue::Of(ZNetHelper::Grep(SearchWord(context, 0)));
    const std::shared_ptr<ZNetGraph> graph = ZNetHelper::Inspect(target, SearchWord(context, 1));
    if (!graph)
        return;
    context.Sender->InspectGraph = graph;
    Client()->SendBytes(*context.Sender, ZNetMessage::InspectResponse, graph->Buffer);
}

static std::string ListOf(const List<MemberInfo>& functions)
{
    if (functions.empty())
        return "No [NetFun]ctions available to call!";
    std::string text = fmt::format("Callable functions ({})", functions.size());
    for (const MemberInfo& function : functions)
        text += fmt::format("\n{}", function.Name);
    return text + '\n';
}

// Returns whether the typed word means this function. A word that begins with a capital must be the whole name, any other word a
// part of it.
static bool Selects(const std::string& word, std::string_view name)
{
    size_t position = 0;
    const char32_t first = Text::Next(word, position);
    return Text::Lower(first) != first ? name == word : ZNetHelper::Contains(name, word);
}

void ZNetCommands::ZNetCmd_Call(const ZNetCmdContext& context)
{
    ZNetClient& client = *Client();
    const List<MemberInfo> functions = client.GetCallableMethods();
    if (context.Args.empty() || context.Args[0] == "?")
        return client.echo(ListOf(functions));
    for (const std::string& word : context.Args)
        for (const MemberInfo& function : functions) {
            try {
                if (Selects(word, function.Name))
                    client.RunIfRoutine(function.Invoke({}));
            } catch (const std::exception& error) {
                client.fatal(fmt::format("Error calling method {}: {}", function.Name, error.what()));
            }
        }
}

void ZNetCommands::ZNetCmd_Tap(const ZNetCmdContext& context)
{
    if (GameEngine::Instance)
        GameEngine::SendGameMessage({.Type = eGameMessage::Tap, .StringValue = context.Args.empty() ? "" : context.Args[0]});
}

void ZNetExtensions::Disable(Ref<Component> component)
{
    if (component)
        component->SetEnabled(false);
}

void ZNetExtensions::Enabled(Ref<Component> component)
{
    if (component)
        component->SetEnabled(true);
}

void ZNetExtensions::Show(Ref<SceneObject> object)
{
    if (object)
        object->SetActive(true);
}

void ZNetExtensions::Hide(Ref<SceneObject> object)
{
    if (object)
        object->SetActive(false);
}
