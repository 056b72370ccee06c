#include "Dev/Link/ZNetConnection.h"

std::shared_ptr<ZNetConnection> ZNetConnection::New(const std::string& ip, int port)
{
    return std::make_shared<ZNetConnection>(ZNetConnection{.Socket = ZNetSocket::ClientUDP(ip, port), .IP = ip, .Port = port});
}

static bool HasChanged(const ZNetVar& var, const AnyValue& owner)
{
    const AnyValue value = var.GetValue(owner);
    // The elements of a list have entries of their own in the graph, which report their changes. Only the list's length is left
    // to compare here.
    if (value.IsSequence() && var.LastValue.IsSequence() && !var.Info.IsProperty())
        return value.Count() != var.LastValue.Count();
    return !ZNetConnection::AreEqual(value, var.LastValue);
}

const List<ZNetDirtyChild>& ZNetConnection::GetDirtyObjects()
{
    if (!InspectGraph)
        return DirtyObjects;
    DirtyObjects.clear();
    for (const auto& [id, object] : InspectGraph->Objects)
        for (int i = 0; i < object->Variables.Count(); ++i)
            if (HasChanged(object->Variables[size_t(i)], object->Value))
                DirtyObjects.push_back({object, i});
    return DirtyObjects;
}

void ZNetConnection::SyncVariables()
{
    if (InspectGraph)
        InspectGraph->SyncVariables();
}

std::string ZNetConnection::ToString() const
{
    return fmt::format("{}:{}", IP, Port);
}
