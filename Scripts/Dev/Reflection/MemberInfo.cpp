/*
 * Turns the rows of the type tables into member descriptions, and uses these to read, write and
 * call members of live objects. DeclaredBy builds the descriptions for one type, with pointers to
 * the table data behind them. GetValue, SetValue and Invoke act on whichever pointer is set;
 * properties and methods go through Call, which boxes the arguments. Instance supplies the memory
 * to work on and refuses a target of another type. The descriptions own no table data, so the
 * tables must outlive them.
 */
#include "Dev/Reflection/MemberInfo.h"
#include "Dev/Reflection/Attributes.h"

// Describes the type itself: Kind keeps its default, Type, and DataType stays null. DeclaredBy
// starts from this as well and overwrites what differs for a member.
MemberInfo::MemberInfo(const TypeDesc& type)
    : Name(type.Name)
    , DeclaringType(&type)
    , Marks(type.Marks)
    , attributes(type.Attributes)
{
}

List<MemberInfo> MemberInfo::DeclaredBy(const TypeDesc& type)
{
    List<MemberInfo> members;
    if (&type == &TypeOf<Object>())
        return members; // no tool may change an object's number or type
    // The returned reference points into members and holds only until the next add, so it is used
    // at once to set the pointers.
    const auto add = [&](MemberKind kind, std::string_view name, const TypeDesc* dataType, uint32_t marks,
                         std::span<const AttributeDesc> attributes) -> MemberInfo& {
        MemberInfo& member = members.emplace_back(type);
        member.Kind = kind;
        member.Name = name;
        member.DataType = dataType ? dataType : &Types::Void();
        member.Marks = marks;
        member.attributes = attributes;
        return member;
    };
    for (const FieldDesc& field : type.Fields)
        add(MemberKind::Field, field.Name, field.Type, field.Marks, field.Attributes).field = &field;
    for (const auto& [owner, module, field, address] : Types::Statics())
        if (owner == type.Name)
            add(MemberKind::Field, field.Name, field.Type, field.Marks, field.Attributes).address = address;
    for (const ConstantDesc& constant : type.Constants) {
        const TypeDesc& dataType = constant.Text ? TypeOf<std::string>() : Types::Opaque();
        // A constant may also be listed as a field or static, whose entry then wins. This works
        // because those were added before.
        if (std::ranges::find(members, constant.Name, &MemberInfo::Name) == members.end())
            add(MemberKind::Field, constant.Name, &dataType, StaticMember | ConstMember, {}).constant = &constant;
    }
    // The names are bound by reference to the table's own entries, so the addresses of getter and
    // setter outlast the loop.
    for (const auto& [name, getter, setter] : type.Properties) {
        MemberInfo& member = add(MemberKind::Property, name, getter.Result, getter.Marks, getter.Attributes);
        member.function = &getter;
        member.setter = setter.Call ? &setter : nullptr;
    }
    for (const FunctionDesc& function : type.Functions)
        add(MemberKind::Method, function.Name, function.Result, function.Marks, function.Attributes).function = &function;
    return members;
}

bool MemberInfo::CanWrite() const
{
    return Kind == MemberKind::Field ? !(Marks & ConstMember) : setter != nullptr;
}

std::span<const ParameterDesc> MemberInfo::Parameters() const
{
    return function ? function->Parameters : std::span<const ParameterDesc>();
}

template <class T> static void AddMark(List<AttributeDesc>& found, bool isThere)
{
    // One mark per attribute type lives as long as the program, as the AttributeDesc keeps its
    // address.
    static const T mark;
    if (isThere)
        found.push_back({&TypeOf<T>(), &mark});
}

List<AttributeDesc> MemberInfo::Attributes(bool inherit) const
{
    List<AttributeDesc> found;
    AddMark<ZNetFunAttribute>(found, Marks & Callable);
    AddMark<ZNetIgnoreAttribute>(found, Marks & NotInspected);
    AddMark<DontReloadAttribute>(found, Marks & NotReloaded);
    AddMark<NotSavedAttribute>(found, Marks & NotSaved);
    AddMark<ObsoleteAttribute>(found, Marks & Obsolete);
    found.insert(found.end(), attributes.begin(), attributes.end());
    if (!inherit || Kind == MemberKind::Field)
        return found;
    // Attributes is called without inherit here, since this loop climbs the whole chain itself;
    // otherwise a grandparent's attributes would come twice. Methods match by name alone, as a
    // name in a C++ class hides the overloads of it in a base.
    for (const TypeDesc* base = DeclaringType->Base; base; base = base->Base)
        for (const MemberInfo& other : Kind == MemberKind::Type ? List<MemberInfo>{*base} : DeclaredBy(*base))
            if (other.Kind == Kind && (Kind == MemberKind::Type || other.Name == Name))
                std::ranges::copy(other.Attributes(), std::back_inserter(found));
    return found;
}

void* MemberInfo::Instance(const AnyValue& target) const
{
    // A static function gets null here, as address is set for static fields alone.
    if (IsStatic())
        return address;
    if (!target || !target.Type()->Is(*DeclaringType))
        throw GameError(fmt::format("{} is a member of {}", Name, DeclaringType->Name));
    return target.Data();
}

AnyValue MemberInfo::GetValue(const AnyValue& target) const
{
    if (!CanRead())
        throw GameError(fmt::format("{} has no value", Name));
    if (function)
        return Call(*function, target, {});
    if (constant)
        return constant->Text ? AnyValue::Of(constant->Text()) : AnyValue();
    // For a field, this call serves as the check of the target; for a static it yields the address
    // to read.
    void* const instance = Instance(target);
    return field ? target.Field(*field) : AnyValue::Read(*DataType, instance);
}

void MemberInfo::SetValue(const AnyValue& target, const AnyValue& value) const
{
    if (!CanWrite())
        throw GameError(fmt::format("{} cannot be written", Name));
    if (setter)
        Call(*setter, target, {value});
    else
        value.StoreIn(*DataType, field ? field->In(Instance(target)) : address);
}

AnyValue MemberInfo::Invoke(const AnyValue& target, const List<AnyValue>& arguments) const
{
    // A test of function alone would let properties through, since they keep their getter there.
    if (Kind != MemberKind::Method)
        throw GameError(fmt::format("{} cannot be called", Name));
    return Call(*function, target, arguments);
}

AnyValue MemberInfo::Call(const FunctionDesc& called, const AnyValue& target, const List<AnyValue>& arguments) const
{
    if (arguments.size() != called.Parameters.size())
        throw GameError(fmt::format("{} takes {} arguments", Name, called.Parameters.size()));
    List<AnyValue> boxes;
    List<void*> places;
    for (const ParameterDesc& parameter : called.Parameters) {
        places.push_back(boxes.emplace_back(AnyValue::Box(*parameter.Type)).Data());
        // The size already counts the new place, so the first argument has the index 1 - 1 = 0.
        // boxes must live until the call is over, because places holds the addresses of their
        // contents.
        arguments[places.size() - 1].StoreIn(*parameter.Type, places.back());
    }
    const AnyValue result = called.Result ? AnyValue::Box(*called.Result) : AnyValue();
    called.Call(Instance(target), places.data(), result.Data());
    return result.Unwrapped();
}

bool MemberInfo::operator==(const MemberInfo& other) const
{
    // Overloads share type, kind and name, so the function's address tells them apart.
    return DeclaringType == other.DeclaringType && Kind == other.Kind && Name == other.Name && function == other.function;
}
