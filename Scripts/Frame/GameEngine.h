#pragma once
#include "Frame/GameMessage.h"
#include "Frame/ZintScript.h"

class GameInst;
class IPlatform;
class ZintBuildSettings;
struct ZNetObject;
struct ZNetVar;

// The component in which the game begins. It hosts the game's routines and hands the engine's calls on to the entry points.
class GameEngine : public ZintScript {
public:
    inline static Ref<GameEngine> Instance; // nothing after a restart, until the new start
    inline static Ref<GameInst> Game;       // for developer tools
    inline static Ref<IPlatform> Platform;
    inline static int ResetartCount = 0; // of this process

    bool IsInitialized = false;
    Ref<ZintBuildSettings> BuildSettings;

    static RoutineHandle Run(Routine routine);
    static void Stop(RoutineHandle handle);
    static void RunDelayed(float delay, std::function<void()> code); // in real seconds

    // True while another program or an advertisement covers the game: a pause then saves nothing.
    bool IsInterruptedByExternalApp() const { return IsInterruptedByExternalAppValue; }
    void SetInterruptedByExternalApp(bool value);

    static bool SendGameMessage(const GameMessage& message);

    // Reads a record from a server's reply. Returns nothing, and logs it, if the text does not fit.
    template <class T> static std::optional<T> DeserializeJson(std::string_view json)
    {
        T record{};
        return ReadJson(json, TypeOf<T>(), &record) ? std::optional<T>(std::move(record)) : std::nullopt;
    }
    template <class T>
        requires std::is_base_of_v<Object, T>
    static Ref<T> DeserializeJson(std::string_view json)
    {
        const Ref<T> record = New<T>();
        return ReadJson(json, TypeOf<T>(), record.Get()) ? record : nullptr;
    }

    // Starts the whole game anew, between this frame and the next. Until then nothing ticks, runs or saves any more.
    static void Restart();
    static void RetireSession(); // retires all that the session has made, once its scene is gone; another session follows

    // For the inspection link.
    void GetStatsOutput(std::string& builder);
    void OnZNetVarChanged(const ZNetObject& target, const ZNetVar& var);

    // Hooks that an editor may fill. The game draws its marks with ZintUtils::Gizmos.
    static void EditorNotification(std::string_view) { }
    static void DebugLine(Vec3, Vec3, Color, int) { }
    static void DebugWireRect1(Vec3, Vec3, Color) { }
    static void DebugWireRect2(Vec3, Vec3, Color) { }
    static void DebugSolidRect1(Vec3, Vec3, Color) { }
    static void DebugSolidRect2(Vec3, Vec3, Color) { }
    static void DebugWireSphere(Vec3, float, Color) { }
    static void DebugSolidSphere(Vec3, float, Color) { }

protected:
    void OnEnable() override;
    void Tick() override;
    void OnPause(bool isPaused) override;
    void OnQuit() override;
    void OnDestroy() override;
    void OnDrawGizmos() override;

private:
    void Initialize();
    static bool ReadJson(std::string_view json, const TypeDesc& type, void* record);

    NOT_COPIED bool IsInterruptedByExternalAppValue = false;
};
