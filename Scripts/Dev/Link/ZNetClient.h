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

    static constexpr float TIMEOUT_WAIT = 4; // seconds of silence after which a console counts as gone
    static constexpr size_t HeaderSize = 5;

    static Ref<ZNetClient> Instance();

    // These are read when the component is enabled. Only programs with special rights can open ports below 1024, so not every
    // program can pose as a console.
    NOT_INSPECTED std::string RemoteIP = "127.0.0.1";
    NOT_INSPECTED int RemotePort = 666;
    NOT_INSPECTED std::string LocalIP; // empty: the address that belongs to this machine's name
    NOT_INSPECTED int LocalPort = 665;

    int FrameCount = 0;
    int LastFPS = 0;
    float FrameTimer = 0;
    std::shared_ptr<ZNetConnection> RemoteConnection;
    std::shared_ptr<ZNetConnection> LocalConnection; // none if RemoteIP is this machine's address

    virtual void OnVariableChanged(const ZNetObject&, const ZNetVar&) { }
    virtual int GetClientId();
    virtual void Assert(bool expression, std::string_view message);
    virtual void echo(std::string_view message); // logs an error, which consoles get, too; fatal does the same
    virtual void fatal(std::string_view message);
    virtual void OnEngineLog(std::string_view message, std::string_view stackTrace, LogKind kind); // called on any thread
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

    // Each of these sends one datagram. If it cannot be sent, it is dropped silently.
    void SendMessage(ZNetConnection& connection, ZNetMessage kind);
    void SendString(ZNetConnection& connection, ZNetMessage kind, std::string_view text);
    void SendBytes(ZNetConnection& connection, ZNetMessage kind, std::span<const uint8_t> bytes);
    void SendFun(ZNetConnection& connection, ZNetMessage kind, const std::function<void(BinaryWriter&)>& write);
    void SendLog(ZNetConnection& connection, std::string_view text);
    void SendLogToAll(std::string_view text);
    void SendACK(ZNetConnection& connection);
    void SendClientStats(ZNetConnection& connection);
    void WriteMessageHeader(BinaryWriter& writer, ZNetMessage kind);

    // Returns as many changes as one datagram can hold, and marks them as sent. Returns nothing if there are no changes.
    Bytes GetDirtyBytes(ZNetConnection& connection);
    // May raise an error.
    void HandleConsoleMessage(const std::shared_ptr<ZNetConnection>& connection, std::span<const uint8_t> bytes);

    // ---- Commands (ZNetCommands.cpp)

    void HandleConsoleCommand(const std::shared_ptr<ZNetConnection>& connection, std::string_view line);
    std::optional<MemberInfo> GetCommandFunction(const std::string& word);
    List<MemberInfo> GetCallableMethods();
    void TakeScreenshot(std::function<void(const Texture&)> callback); // calls back at the end of this frame
    void RunIfRoutine(const AnyValue& result);

protected:
    void OnEnable() override;
    void OnDisable() override;
    void Tick() override;

private:
    void TickConnection(std::shared_ptr<ZNetConnection> connection, float dt);
    void ApplyEdits(BinaryReader& reader, const ZNetGraph& graph);

    std::map<std::string, std::optional<MemberInfo>> CmdFunctionLookup; // also words that are no command
    NOT_INSPECTED int CachedClientId = 0;                               // other threads read this and CachedClientName
    NOT_INSPECTED std::string CachedClientName;
    NOT_INSPECTED int logHandler = 0;
};
