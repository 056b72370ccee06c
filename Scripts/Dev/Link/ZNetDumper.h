#pragma once
#include "Dev/Link/ZNetVarInfo.h"

// Writes an object, and all objects that it refers to, as a text for the console.
class NOT_INSPECTED ZNetDumper {
public:
    static constexpr size_t MAX_VISIBLE_ITEMS = 16; // one more is still shown

    static std::string Dump(const AnyValue& target, std::string_view grep);          // only members that match
    static std::string GetVarGrep(const ZNetVarInfo& member, const AnyValue& value); // "int32 public field Gold 5"

    template <class T> static bool IsOfType(const TypeDesc& type) { return ZNetVarInfo::IsOfType<T>(type); }
    static bool IsIndexer(const MemberInfo& property) { return ZNetVarInfo::IsIndexer(property); }
    static void Assert(bool expression, std::string_view message);

private:
    void DumpInternal(const AnyValue& target);
    void DumpDeeper(const AnyValue& target);
    void DumpItems(const AnyValue& list);
    void DumpItem(size_t index, const AnyValue& item);
    void DumpMember(const ZNetVarInfo& member, const AnyValue& value);
    std::string FormatValue(const AnyValue& value) const;
    void Indent(int level = -1); // -1: the current depth
    void EndLine(std::string_view text);
    void WriteLine(std::string_view text);

    std::string grep;
    std::string Builder;
    std::unordered_map<int, int> DumpedObjects; // the line on which each object begins, by its id
    int CurrentLine = 0;
    int CurrentDepth = 0;
};
