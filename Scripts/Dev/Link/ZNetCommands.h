#pragma once
#include "Dev/Reflection/Attributes.h"
#include "Types/TypeDesc.h"

class Component;
class SceneObject;
class Texture;
class ZNetClient;
class ZNetConnection;

struct ZNetCmdContext {
    std::shared_ptr<ZNetConnection> Sender;
    List<std::string> Args; // the words after the command
};

// The commands that a console can type. A typed word runs the first command whose name ends with it, in any letter case, so the
// order of the commands counts. Consoles also send the empty commands, which have no meaning in this game.
class ZNetCommands {
public:
    static Ref<ZNetClient> Client();
    // Returns a new texture, made of the nearest pixels.
    static Ref<Texture> Resize(const Texture& texture, int width, int height);

    DESCRIBED static void ZNetCmd_Screenshot(const ZNetCmdContext& context);
    CALLABLE static void ZNetCmd_Focus() { }
    CALLABLE static void ZNetCmd_Quit() { ZNetCmd_Stop(); }
    CALLABLE static void ZNetCmd_Close() { ZNetCmd_Stop(); }
    CALLABLE static void ZNetCmd_Stop();
    CALLABLE static void ZNetCmd_Clsu(); // clears the terminal
    DESCRIBED static void ZNetCmd_Clearu() { ZNetCmd_Clsu(); }
    CALLABLE static void ZNetCmd_Pause() { }
    CALLABLE static void ZNetCmd_Unpause() { }
    CALLABLE static void ZNetCmd_Play() { }
    CALLABLE static void ZNetCmd_Reset();
    CALLABLE static void ZNetCmd_Fetch(const ZNetCmdContext&) { }
    DESCRIBED static void ZNetCmd_Echo(const ZNetCmdContext& context);
    DESCRIBED static void ZNetCmd_Dump(const ZNetCmdContext& context); // [SEARCH [MEMBER-GREP]], "*" for all
    CALLABLE static void ZNetCmd_Whois();
    DESCRIBED static void ZNetCmd_Query(const ZNetCmdContext& context);   // [SEARCH]
    DESCRIBED static void ZNetCmd_Inspect(const ZNetCmdContext& context); // [SEARCH [MEMBER-GREP]]
    DESCRIBED static void ZNetCmd_Call(const ZNetCmdContext& context);    // "?", or names of functions
    DESCRIBED static void ZNetCmd_Mute() { }
    DESCRIBED static void ZNetCmd_Refresh() { }
    DESCRIBED static void ZNetCmd_Tap(const ZNetCmdContext& context); // [BUTTON]
};

// The functions that the inspector offers on every component and scene object.
class ZNetExtensions {
public:
    CALLABLE MARKED(ExtensionAttribute{}) static void Disable(Ref<Component> component);
    CALLABLE MARKED(ExtensionAttribute{}) static void Enabled(Ref<Component> component);
    CALLABLE MARKED(ExtensionAttribute{}) static void Show(Ref<SceneObject> object);
    CALLABLE MARKED(ExtensionAttribute{}) static void Hide(Ref<SceneObject> object);
};
