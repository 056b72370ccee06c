// Sends any datagrams to the inspection link, as a console would. The link must not hang, and must still be able to read and send
// the objects that the datagrams have changed.
#include "Dev/Link/ZNetClient_Vorqa.h"
#include "Dev/Link/ZNetDumper.h"
#include "Dev/Link/ZNetHelper.h"
#include "Dev/Link/ZNetSerializer.h"
#include "Frame/ZintObject.h"
#include "Fuzz.h"
#include "Presentation/Controls/UIZintLayout.h"
#include "Render/SpriteRenderer.h"
#include "Save/Records/SavedData.h"
#include "Scene/Scene.h"

constexpr std::string_view Between = "\xfe\xfe\xfe"; // separates two datagrams in the input

void Start() { }

void Run(std::span<const uint8_t> bytes)
{
    const Ref<SceneObject> link = SceneObject::Create("Link"), thing = SceneObject::Create("Thing");
    link->SetActive(false);
    const Ref<ZNetClient> client = link->Add<ZNetClient_Vorqa>();
    client->RemoteIP = client->LocalIP = "nowhere"; // no address, so that no socket opens
    link->SetActive(true);
    const auto console = client->RemoteConnection;

    const Ref<SavedData> save = New<SavedData>();
    save->Scrolls = {New<SavedScroll>(), nullptr};
    const List<Ref<Object>> inspected{
        save, thing, &thing->GetTransform(), thing->Add<SpriteRenderer>(), thing->Add<UIZintLayout>(), client};
    console->InspectGraph = ZNetHelper::Inspect(AnyValue::Of(inspected), {});
    Require(console->InspectGraph != nullptr, "the objects can be inspected");

    for (std::span<const uint8_t> rest = bytes; !rest.empty();) {
        const size_t size = size_t(std::search(rest.begin(), rest.end(), Between.begin(), Between.end(), [](uint8_t a, char b) {
            return a == uint8_t(b);
        }) - rest.begin());
        try {
            client->HandleConsoleMessage(console, rest.first(size));
        } catch (const GameError&) {
        }
        rest = rest.subspan(std::min(size + Between.size(), rest.size()));
    }
    Require(
        client->GetDirtyBytes(*console).size() + ZNetClient::HeaderSize <= ZNetSocket::LargestDatagram, "changes fit a datagram");
    try {
        ZNetDumper::Dump(AnyValue::Of(inspected), {});
    } catch (const GameError&) { // an object whose fields are all zero may raise it when its text is made
    }
    Scene::Clear();
    Routines::DestroyAll();
}
