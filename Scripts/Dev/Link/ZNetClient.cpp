#include "Dev/Link/ZNetClient.h"
#include "Dev/Link/ZNetHelper.h"
#include "Dev/Link/ZNetSerializer.h"
#include "Dev/Link/ZNetTypeCache.h"
#include "Phone/System.h"
#include "Scene/Scene.h"

#include <malloc.h>

constexpr float PingInterval = 1;

Ref<ZNetClient> ZNetClient::Instance()
{
    static Ref<ZNetClient> InstanceValue;
    if (!InstanceValue)
        InstanceValue = Scene::FindFirst<ZNetClient>();
    return InstanceValue;
}

void ZNetClient::OnEnable()
{
    CmdFunctionLookup.clear(); // the code may have been reloaded meanwhile
    GetClientId();             // stores the id before another thread can ask for it
    RemoteConnection = ZNetConnection::New(RemoteIP, RemotePort);
    const std::string ownIP = LocalIP.empty() ? ZNetHelper::GetMachineIP() : LocalIP;
    LocalConnection = ownIP == RemoteIP ? nullptr : ZNetConnection::New(ownIP, LocalPort);
    logHandler = Log::AddHandler(
        [this](const LogLine& line) { OnEngineLog(line.Message, line.Stack, line.Kind); }, Log::HandlerThread::Any);
}

void ZNetClient::OnDisable()
{
    Log::RemoveHandler(logHandler); // must come first: waits until other threads have left OnEngineLog
    for (const auto& connection : {std::exchange(LocalConnection, nullptr), std::exchange(RemoteConnection, nullptr)}) {
        if (!connection)
            continue;
        SendMessage(*connection, ZNetMessage::InspectClear);
        connection->Socket->Close();
    }
}

void ZNetClient::Tick()
{
    Tick(Clock::UnscaledDt());
}

void ZNetClient::Tick(float dt)
{
    ++FrameCount;
    if ((FrameTimer += dt) > 1) {
        FrameTimer -= 1;
        LastFPS = std::exchange(FrameCount, 0);
    }
    TickConnection(RemoteConnection, dt);
    TickConnection(LocalConnection, dt);
}

// Shares the connection, because a console's command can disable this component, which drops it.
void ZNetClient::TickConnection(std::shared_ptr<ZNetConnection> connection, float dt)
{
    if (!connection)
        return;
    if ((connection->Ping -= dt) < 0) {
        connection->Ping = PingInterval;
        SendMessage(*connection, ZNetMessage::Ping);
    }
    if (connection->Timeout > 0 && (connection->Timeout -= dt) <= 0) {
        connection->Timeout = 0;
        connection->IsInspected = false;
        connection->Socket->Close();
        Log::Error("NOT INSPECTING ANYMORE");
    }
    if (const Bytes changes = connection->IsInspected ? GetDirtyBytes(*connection) : Bytes(); !changes.empty())
        SendBytes(*connection, ZNetMessage::InspectUpdate, changes);

    ZNetEndPoint sender;
    if (const int size = connection->Socket->TickUDP(sender))
        Guarded([&] { HandleConsoleMessage(connection, {connection->Socket->Buffer.data(), size_t(size)}); });
}

ZNetClient::Bytes ZNetClient::GetDirtyBytes(ZNetConnection& connection)
{
    constexpr size_t room = ZNetSocket::LargestDatagram - HeaderSize;
    Bytes bytes(sizeof(uint16_t));
    uint16_t count = 0; // the datagram is full long before this overflows
    for (const auto& [object, index] : connection.GetDirtyObjects()) {
        ZNetVar& var = object->Variables[size_t(index)];
        const AnyValue value = var.GetValue(object->Value);
        BinaryWriter writer;
        const bool isWritten = Guarded([&] {
            ZNetSerializer::WriteId(writer, object->Id);
            ZNetSerializer::WriteId(writer, index);
            ZNetSerializer().Serialize(writer, var.Info.MetaType, value);
        });
        const Bytes entry = writer.Take();
        const bool fits = bytes.size() + entry.size() <= room;
        if (!fits && count > 0)
            break; // the other changes are sent in a later frame
        var.LastValue = value.Copy();
        if (isWritten && fits) { // a value that can never be sent must not hold up the others
            bytes.insert(bytes.end(), entry.begin(), entry.end());
            ++count;
        }
    }
    std::memcpy(bytes.data(), &count, sizeof count);
    return count ? bytes : Bytes();
}

void ZNetClient::HandleConsoleMessage(const std::shared_ptr<ZNetConnection>& connection, std::span<const uint8_t> bytes)
{
    if (bytes.empty())
        return;
    BinaryReader reader(bytes);
    const auto kind = ZNetMessage(reader.Read<uint8_t>());
    if (kind == ZNetMessage::InfoUpdate) {
        SendClientStats(*connection);
    } else if (kind == ZNetMessage::CMD && reader.Left() >= sizeof(uint32_t)) {
        HandleConsoleCommand(connection, ZNetHelper::ReadString32(reader).value_or(""));
    } else if (kind == ZNetMessage::Ping && reader.Left() >= 1) {
        connection->Timeout = TIMEOUT_WAIT;
        connection->IsInspected = reader.Read<uint8_t>() != 0;
    } else if (kind == ZNetMessage::ACK) {
        SendACK(*connection);
        echo(fmt::format("Client: {} Acknowledged: {}", GetClientName(), connection->IP));
    } else if (const auto graph = connection->InspectGraph;
               kind == ZNetMessage::InspectUpdate && graph && reader.Left() >= sizeof(uint16_t)) {
        ApplyEdits(reader, *graph);
    }
}

void ZNetClient::ApplyEdits(BinaryReader& reader, const ZNetGraph& graph)
{
    for (size_t objects = ZNetSerializer::ReadCount(reader); objects > 0; --objects) {
        ZNetObject* object = graph.GetObjectById(ZNetSerializer::ReadId(reader));
        List<std::pair<int, AnyValue>> edits(ZNetSerializer::ReadCount(reader));
        for (auto& [index, value] : edits) {
            index = ZNetSerializer::ReadId(reader);
            if (!ZNetSerializer().Deserialize(reader, value))
                return;
        }
        for (const auto& [index, value] : edits) {
            ZNetVar* var = object ? ZNetHelper::GetAtSafe(object->Variables, index) : nullptr;
            if (!var)
                continue;
            if (var->Info.IsMethod())
                RunIfRoutine(var->Invoke(object->Value));
            else
                var->SetValue(object->Value, value);
            OnVariableChanged(*object, *var);
        }
    }
}

void ZNetClient::RunIfRoutine(const AnyValue& result)
{
    if (Routine* routine = result.As<Routine>())
        Run(std::move(*routine));
}

void ZNetClient::WriteMessageHeader(BinaryWriter& writer, ZNetMessage kind)
{
    writer.Write(uint8_t(kind));
    writer.Write(int32_t(GetClientId()));
}

void ZNetClient::SendFun(ZNetConnection& connection, ZNetMessage kind, const std::function<void(BinaryWriter&)>& write)
{
    BinaryWriter writer;
    WriteMessageHeader(writer, kind);
    write(writer);
    connection.Socket->Send(writer.Take());
}

void ZNetClient::SendMessage(ZNetConnection& connection, ZNetMessage kind)
{
    SendFun(connection, kind, [](BinaryWriter&) {});
}

void ZNetClient::SendString(ZNetConnection& connection, ZNetMessage kind, std::string_view text)
{
    SendFun(connection, kind, [&](BinaryWriter& writer) { ZNetHelper::WriteString16(writer, text); });
}

void ZNetClient::SendBytes(ZNetConnection& connection, ZNetMessage kind, std::span<const uint8_t> bytes)
{
    SendFun(connection, kind, [&](BinaryWriter& writer) {
        writer.WriteBytes({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    });
}

void ZNetClient::SendLog(ZNetConnection& connection, std::string_view text)
{
    if (!text.empty())
        SendString(connection, ZNetMessage::Log, text);
}

void ZNetClient::SendLogToAll(std::string_view text)
{
    for (ZNetConnection* connection : {RemoteConnection.get(), LocalConnection.get()})
        if (connection)
            SendLog(*connection, text);
}

void ZNetClient::SendACK(ZNetConnection& connection)
{
    SendFun(connection, ZNetMessage::ACK, [&](BinaryWriter& writer) {
        for (const std::string& text : {GetClientName(), GetGameName(), GetCompanyName()})
            ZNetHelper::WriteString16(writer, text);
        writer.Write(int32_t(GetProcessId()));
    });
}

void ZNetClient::SendClientStats(ZNetConnection& connection)
{
    std::string text;
    GetStatsOutput(text);
    if (!text.empty())
        SendString(connection, ZNetMessage::InfoUpdate, text);
}

void ZNetClient::OnEngineLog(std::string_view message, std::string_view stackTrace, LogKind kind)
{
    if (message.empty() || message.starts_with('#'))
        return;
    if (kind == LogKind::Log)
        return SendLogToAll(message);
    const std::string tag = message.starts_with('[') ? "" : fmt::format("[{}] ", EnumName(kind));
    SendLogToAll(fmt::format("{}{}\n{}", tag, message, stackTrace.empty() ? CallStack() : std::string(stackTrace)));
}

void ZNetClient::Assert(bool expression, std::string_view message)
{
    if (!expression)
        Log::Error(fmt::format("[Assert] {}", message));
}

void ZNetClient::echo(std::string_view message)
{
    Log::Error(fmt::format("[Echo] {}", message));
}

void ZNetClient::fatal(std::string_view message)
{
    Log::Error(fmt::format("[Fatal] {}", message));
}

const List<const TypeDesc*>& ZNetClient::GetCallableTypes()
{
    return ZNetTypeCache::GetRuntimeTypes();
}

void ZNetClient::GetStatsOutput(std::string& builder)
{
    using namespace ZNetHelper;
    const auto row = [](std::string_view left, std::string_view right) { return fmt::format("{:<24} {:<24}", left, right); };
    const System::MemoryFigures memory = System::Memory();
    builder += fmt::format("{0} {1}\n\n", COLORIZE("FPS:", ZNetColor::Cyan), LastFPS);
    builder += COLORIZE(row("MEMORY", "SIZE"), ZNetColor::Cyan) + '\n';
    const struct mallinfo2 heap = mallinfo2();
    for (const auto& [name, size] : {std::pair("Total allocated", memory.Resident), {"Total reserved", memory.Virtual},
             {"Heap used", memory.Allocated}, {"Heap size", heap.arena + heap.hblkhd}})
        builder += row(name, GetSizeText(int64_t(size))) + '\n';
}

int ZNetClient::GetClientId()
{
    if (CachedClientId == 0)
        CachedClientId = ZNetTypeCache::GetTypeId(GetClientName());
    return CachedClientId;
}

const std::string& ZNetClient::GetClientName()
{
    if (CachedClientName.empty())
        CachedClientName = fmt::format("{0} (${1}/{2})", GetGameName(), GetUserName(), GetPlatformName());
    return CachedClientName;
}

std::string ZNetClient::GetCompanyName()
{
    return "Velvet Quarter";
}

std::string ZNetClient::GetGameName()
{
    return "Velvet Quarter Rumble";
}

std::string ZNetClient::GetUserName()
{
    return System::DeviceName();
}

std::string ZNetClient::GetPlatformName()
{
    constexpr std::string_view longName = "Windows";
    std::string name = System::PlatformName();
    return name.starts_with(longName) ? name.replace(0, longName.size(), "Win") : name;
}
