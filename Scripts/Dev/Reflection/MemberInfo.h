#pragma once
#include "Dev/Reflection/AnyValue.h"

enum class MemberKind { Field, Property, Method, Type };

// Describes a field, static, constant, property or function, as the type tables list them. It can also describe a type, which has
// marks as well.
class NOT_INSPECTED MemberInfo {
public:
    MemberInfo() = default;
    MemberInfo(const TypeDesc& type);
    static List<MemberInfo> DeclaredBy(const TypeDesc& type); // in the order above, and then in that of the source

    MemberKind Kind = MemberKind::Type;
    std::string_view Name;
    const TypeDesc* DeclaringType = nullptr; // of a type: itself
    const TypeDesc* DataType = nullptr;      // of a method: its result, or Types::Void
    uint32_t Marks = NoMarks;

    bool IsPublic() const { return !(Marks & NotPublic); }
    bool IsStatic() const { return Marks & StaticMember; }
    bool CanRead() const { return Kind == MemberKind::Field || Kind == MemberKind::Property; }
    bool CanWrite() const;
    const FunctionDesc* Function() const { return function; } // of a property: its getter
    const FunctionDesc* Setter() const { return setter; }
    std::span<const ParameterDesc> Parameters() const;

    // Returns the plain marks first. With inherit, it adds the attributes of a type's bases, or of the members that this one
    // hides or overrides.
    List<AttributeDesc> Attributes(bool inherit = false) const;

    // A static member needs no target. A target or value of the wrong type raises GameError.
    AnyValue GetValue(const AnyValue& target) const;
    void SetValue(const AnyValue& target, const AnyValue& value) const;
    AnyValue Invoke(const AnyValue& target, const List<AnyValue>& arguments = {}) const;

    bool operator==(const MemberInfo& other) const;

private:
    void* Instance(const AnyValue& target) const;
    AnyValue Call(const FunctionDesc& called, const AnyValue& target, const List<AnyValue>& arguments) const;

    std::span<const AttributeDesc> attributes;
    const FieldDesc* field = nullptr;
    void* address = nullptr; // of a static
    const ConstantDesc* constant = nullptr;
    const FunctionDesc* function = nullptr;
    const FunctionDesc* setter = nullptr;
};
