#pragma once
#include "Core/Flags.h"
#include "Dev/Reflection/ZintReflectionExtensions.h"

enum class ZVarFlags : int { None = 0, Static = 1, Extension = 2 };
FLAG_SET(ZVarFlags)

// One member that a console may see: a field, a property, a function without parameters, or an element of a list.
class NOT_INSPECTED ZNetVarInfo {
public:
    std::string_view Name; // empty for an element
    const TypeDesc* MetaType = nullptr;
    std::optional<MemberInfo> MetaInfo;
    int Index = -1; // the place of an element in its list; -1 for any other member
    std::string_view MetaGrep;
    ZVarFlags Flags = ZVarFlags::None;

    // Failures are logged. If the target no longer exists, these return nothing and do nothing.
    AnyValue GetValue(const AnyValue& target) const;
    void SetValue(const AnyValue& target, const AnyValue& value) const;
    AnyValue Invoke(const AnyValue& target) const;

    const MemberInfo* AsField() const { return As(MemberKind::Field); }
    const MemberInfo* AsProperty() const { return As(MemberKind::Property); }
    const MemberInfo* AsMethod() const { return As(MemberKind::Method); }
    bool IsField() const { return AsField(); }
    bool IsProperty() const { return AsProperty(); }
    bool IsMethod() const { return AsMethod(); }
    bool IsStatic() const { return HasFlag(Flags, ZVarFlags::Static); }
    bool IsExtension() const { return HasFlag(Flags, ZVarFlags::Extension); }
    std::string ToString() const;

    template <class T> const T* GetAttribte() const
    {
        return MetaInfo ? ZintReflectionExtensions::GetAttribute<T>(*MetaInfo) : nullptr;
    }

    // ---- Which members a type shows

    static const List<ZNetVarInfo>& GetVarsInfo(const TypeDesc& type); // searched at the first call only
    static void GetMembers(const TypeDesc& type, List<ZNetVarInfo>& found);
    static List<MemberInfo> GetAllMembers(const TypeDesc& type);
    // Returns the only members that a console sees of some of the engine's types, and nothing for other types.
    static List<std::string_view> GetCustomMemberNames(const TypeDesc& type);
    static List<MemberInfo> GetExtensions(const TypeDesc& type);

    static bool IsValidField(const MemberInfo& field);
    static bool IsValidProperty(const MemberInfo& property, bool funOnly);
    static bool IsValidMethod(const MemberInfo& method, bool funOnly);
    static bool IsValidType(const TypeDesc& type);
    static bool IsStaticType(const TypeDesc& type) { return ZintReflectionExtensions::IsStatic(type); }
    static bool IsForbidden(const TypeDesc& type);
    static bool IsIgnored(const MemberInfo& member);
    static bool IsSupported(const TypeDesc& type);
    static bool IsIndexer(const MemberInfo& property) { return ZintReflectionExtensions::IsIndexer(property); }
    template <class T> static bool IsOfType(const TypeDesc& type) { return ZintReflectionExtensions::IsA<T>(type); }

    static ZNetVarInfo WrapField(const MemberInfo& field);
    static ZNetVarInfo WrapProperty(const MemberInfo& property) { return WrapField(property); } // MemberInfo treats both alike
    static ZNetVarInfo WrapMethod(const MemberInfo& method);
    static ZNetVarInfo WrapSeqElement(const TypeDesc& elementType, int index);

private:
    const MemberInfo* As(MemberKind kind) const { return MetaInfo && MetaInfo->Kind == kind ? &*MetaInfo : nullptr; }
    void AssignMetadata();
};
