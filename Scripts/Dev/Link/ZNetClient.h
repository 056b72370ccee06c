#pragma once
#include "Dev/Link/ZNetConnection.h"
#include "Scene/Component.h"

class BinaryReader;
class BinaryWriter;
class Texture;

enum class ZNetMessage : uint8_t {
    None,
    Log,
    InfoUpdate,
    CMD,
    Ping,
    ACK,
    InspectRequest,
    InspectResponse,
    InspectUpdate,
    InspectClear,
    Texture
};

// The game's end of the inspection link: a console sees the log, inspects and edits objects, and runs commands.
// There is no login, so only the developers' program adds this component, and it talks to this machine unless told otherwise.
class ZNetClient : public Component {
public:
    using Bytes = std::vector<uint8_t>;

    static constexpr float TIMEOUT_WAIT = 4; // seconds of silence after which a console is given up
    static constexpr size_t HeaderSize = 5;

    static Ref<ZNetClient> Instance();

    // Read when it is enabled. A console must have the right to open ports below 1024: not everybody can pose as one.
    NOT_INSPECTED std::string RemoteIP = "127.0.0.1";
    NOT_INSPECTED int RemotePort = 666;
    NOT_INSPECTED std::string LocalIP; // empty: what this machine's name stands for
    NOT_INSPECTED int LocalPort = 665;

    int FrameCount = 0;
    int LastFPS = 0;
    float FrameTimer = 0;
    std::shared_ptr<ZNetConnection> RemoteConnection;
    std::shared_ptr<ZNetConnection> LocalConnection; // none when the console's address is this machine's

    virtual void OnVariableChanged(const ZNetObject&, const ZNetVar&) { }
    virtual int GetClientId();
    virtual void Assert(bool expression, std::string_view message);
    virtual void echo(std::string_view message); // these are errors of the log, and reach every console from there
    virtual void fatal(std::string_view message);
    virtual void OnEngineLog(std::string_view message, std::string_view stackTrace, LogKind kind); // on any thread
    virtual const List<const TypeDesc*>& GetCallableTypes();
    virtual void GetStatsOutput(std::string& builder);
    virtual AnyValue GetInspectObject() { return AnyValue::Of(this); }
    virtual const std::string& GetClientName();
    virtual std::string GetCompanyName();
    virtual std::string GetGameName();
    virtual std::string GetUserName();
    virtual std::string GetPlatformName();
    int GetProcessId() const { return 0; }

    void Tick(float dt);

    // A datagram each. One that cannot be sent is dropped without a word.
    void SendMessage(ZNetConnection& connection, ZNetMessage kind);
    void SendString(ZNetConnection& connection, ZNetMessage kind, std::string_view text);
    void SendBytes(ZNetConnection& connection, ZNetMessage kind, std::span<const uint8_t> bytes);
    void SendFun(ZNetConnection& connection, ZNetMessage kind, const std::function<void(BinaryWriter&)>& write);
    void SendLog(ZNetConnection& connection, std::string_view text);
    void SendLogToAll(std::string_view text);
    void SendACK(ZNetConnection& connection);
    void SendClientStats(ZNetConnection& connection);
    void WriteMessageHeader(BinaryWriter& writer, ZNetMessage kind);

    // As many changes as one datagram holds; they then count as sent. None without changes.
    Bytes GetDirtyBytes(ZNetConnection& connection);
    void HandleConsoleMessage(const std::shared_ptr<ZNetConnection>& connection, std::span<const uint8_t> bytes); // may raise

    // ---- Commands (ZNetCommands.cpp)

    void HandleConsoleCommand(const std::shared_ptr<ZNetConnection>& connection, std::string_view line);
    std::optional<MemberInfo> GetCommandFunction(const std::string& word);
    List<MemberInfo> GetCallableMethods();
    void TakeScreenshot(std::function<void(const Texture&)> callback); // at the end of this frame
    void RunIfRoutine(const AnyValue& result);

protected:
    void OnEnable() override;
    void OnDisable() override;
    void Tick() override;

private:
    void TickConnection(std::shared_ptr<ZNetConnection> connection, float dt);
    void ApplyEdits(BinaryReader& reader, const ZNetGraph& graph);

    std::map<std::string, std::optional<MemberInfo>> CmdFunctionLookup; // misses too
    NOT_INSPECTED int CachedClientId = 0;                               // other threads read these two
    NOT_INSPECTED std::string CachedClientName;
    NOT_INSPECTED int logHandler = 0;
};
