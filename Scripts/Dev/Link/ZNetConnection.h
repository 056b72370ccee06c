#pragma once
#include "Dev/Link/ZNetGraph.h"
#include "Dev/Link/ZNetSocket.h"

// A member whose value the console does not know yet.
struct NOT_INSPECTED ZNetDirtyChild {
    std::shared_ptr<ZNetObject> DirtyObject;
    int DirtyChildIndex = 0;
};

// The connection to one console.
class NOT_INSPECTED ZNetConnection {
public:
    static std::shared_ptr<ZNetConnection> New(const std::string& ip, int port);

    float Ping = 0;    // seconds until the next ping is sent
    float Timeout = 0; // seconds until a silent console counts as gone; 0: no console
    std::shared_ptr<ZNetSocket> Socket;
    std::string IP;
    int Port = 0;
    bool IsInspected = false;                // the console has said that it inspects the game
    std::shared_ptr<ZNetGraph> InspectGraph; // the objects of the console's last inspection
    List<ZNetDirtyChild> DirtyObjects;

    bool IsConnected() const { return Timeout > 0; }
    bool IsDirty() const { return !DirtyObjects.empty(); }
    const List<ZNetDirtyChild>& GetDirtyObjects(); // looks at every member of the graph
    void SyncVariables();
    std::string ToString() const;

    static bool AreEqual(const AnyValue& a, const AnyValue& b) { return a == b; } // lists by their elements
};
