#include "Dev/Link/ZNetGraph.h"

void ZNetVar::SetValue(const AnyValue& target, const AnyValue& value)
{
    Info.SetValue(target, value);
    try { // converts the value to the member's type: an enumeration arrives as a number
        const AnyValue held = AnyValue::Box(*Info.MetaType);
        value.StoreIn(*Info.MetaType, held.Data());
        LastValue = held.Unwrapped();
    } catch (const GameError&) {
        LastValue = value; // the value does not fit: the next changes tell the console the true one
    }
}

std::string ZNetObject::ToString() const
{
    return fmt::format("{} (Id={}, Vars={})", Value.ToString(), Id, Variables.size());
}

ZNetObject* ZNetGraph::GetObjectById(int id) const
{
    const auto found = Objects.find(id);
    return found == Objects.end() ? nullptr : found->second.get();
}

void ZNetGraph::SyncVariables()
{
    for (const auto& [id, object] : Objects)
        for (ZNetVar& var : object->Variables)
            var.LastValue = var.GetValue(object->Value).Copy();
}

std::string ZNetGraph::ToString() const
{
    return fmt::format("Count={}", Objects.size());
}
