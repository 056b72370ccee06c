#pragma once
#include "Dev/Link/ZNetGraph.h"
#include "Dev/Link/ZNetSocket.h"

// A member whose value the console does not know yet.
struct NOT_INSPECTED ZNetDirtyChild {
    std::shared_ptr<ZNetObject> DirtyObject;
    int DirtyChildIndex = 0;
};

// One console.
class NOT_INSPECTED ZNetConnection {
public:
    static std::shared_ptr<ZNetConnection> New(const std::string& ip, int port);

    float Ping = 0;    // seconds until the next one is sent
    float Timeout = 0; // seconds in which the console must be heard again; 0: it never was
    std::shared_ptr<ZNetSocket> Socket;
    std::string IP;
    int Port = 0;
    bool IsInspected = false;                // says the console
    std::shared_ptr<ZNetGraph> InspectGraph; // of its last inspection
    List<ZNetDirtyChild> DirtyObjects;

    bool IsConnected() const { return Timeout > 0; }
    bool IsDirty() const { return !DirtyObjects.empty(); }
    const List<ZNetDirtyChild>& GetDirtyObjects(); // looks at every member of the graph
    void SyncVariables();
    std::string ToString() const;

    static bool AreEqual(const AnyValue& a, const AnyValue& b) { return a == b; } // lists by their elements
};
