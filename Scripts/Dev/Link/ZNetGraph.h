#pragma once
#include "Dev/Link/ZNetVarInfo.h"

#include <map>

// A member of an inspected object, and the last value of it that the console was sent.
struct NOT_INSPECTED ZNetVar {
    ZNetVarInfo Info;
    AnyValue LastValue; // a copy

    AnyValue GetValue(const AnyValue& target) const { return Info.GetValue(target); }
    void SetValue(const AnyValue& target, const AnyValue& value); // the console is not told of this change
    AnyValue Invoke(const AnyValue& target) const { return Info.Invoke(target); }
};

// An object or list that a console has been sent.
struct NOT_INSPECTED ZNetObject {
    int Id = 0;
    AnyValue Value;
    const TypeDesc* RTType = nullptr; // the type that it was sent as
    List<ZNetVar> Variables;          // of a list: one for each element

    bool IsIList() const { return Types::IsSequence(*RTType); }
    std::string ToString() const;
};

// All objects that one inspection has reached, by the numbers that the console knows. The graph does not keep them alive.
class NOT_INSPECTED ZNetGraph {
public:
    using Entries = std::map<int, std::shared_ptr<ZNetObject>>; // a copy of the graph shares them

    Entries Objects;
    std::vector<uint8_t> Buffer; // the bytes that it was sent as

    Entries AsDictionary() const { return Objects; }
    ZNetObject* GetObjectById(int id) const;
    void SyncVariables(); // every member's present value counts as sent
    std::string ToString() const;
};
