#pragma once
#include "Dev/Link/ZNetVarInfo.h"

#include <map>

// A member of an inspected object, and what the console believes it to hold.
struct NOT_INSPECTED ZNetVar {
    ZNetVarInfo Info;
    AnyValue LastValue; // a copy

    AnyValue GetValue(const AnyValue& target) const { return Info.GetValue(target); }
    void SetValue(const AnyValue& target, const AnyValue& value); // which is not reported back as a change
    AnyValue Invoke(const AnyValue& target) const { return Info.Invoke(target); }
};

// An object or list that a console has been sent.
struct NOT_INSPECTED ZNetObject {
    int Id = 0;
    AnyValue Value;
    const TypeDesc* RTType = nullptr; // that it was written as
    List<ZNetVar> Variables;          // of a list: one for each element

    bool IsIList() const { return Types::IsSequence(*RTType); }
    std::string ToString() const;
};

// All that one inspection has reached, by the numbers that the console knows. It keeps nothing of the game alive.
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
