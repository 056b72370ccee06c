/*
 * Reads, compares, prints and writes values whose types are known only at run time, guided by
 * their TypeDesc. Of, Box and Read create values; Field and Element lead inwards through Part,
 * which decides whether the result is an object's number, a boxed copy or a place found through
 * its owner. Type and Data resolve that place afresh at each call, and a null answer means that
 * the value is nothing. StoreIn is the way back: it checks that a value fits, then writes it into
 * memory that the caller supplies.
 */
#include "Dev/Reflection/AnyValue.h"
#include "Assets/Asset.h"
#include "Core/DateTime.h"
#include "Scene/SceneObject.h"

#include <cstring>

namespace Types {

bool IsAssignable(const TypeDesc& type, const TypeDesc& to)
{
    const TypeDesc& wanted = Held(to);
    if (&wanted == &TypeOf<Object>())
        return Held(type).Kind == TypeKind::Object;
    for (const TypeDesc* part = &Held(type); part; part = part->Base)
        if (part == &wanted || std::ranges::any_of(part->Interfaces, [&](auto* other) { return IsAssignable(*other, wanted); }))
            return true;
    return false;
}

const TypeDesc& Void()
{
    // One shared instance, because ZNetVarInfo::IsSupported compares its address.
    static constinit TypeDesc type{.Name = "void"};
    return type;
}

void Zero(const TypeDesc& type, void* place)
{
    switch (type.Kind) {
    case TypeKind::Opaque:
        return;
    case TypeKind::Text:
        return static_cast<std::string*>(place)->clear();
    case TypeKind::List:
        return type.SetAbsent(place);
    case TypeKind::Optional:
        return type.Resize(place, 0);
    case TypeKind::Array:
        for (size_t i = 0; i < type.Count(place); ++i)
            Zero(*type.Element, type.At(place, i));
        return;
    case TypeKind::Struct:
    case TypeKind::Object:
        // Engine parts are skipped only within an object. A struct is cleared through all its
        // bases, whether they come from the engine or not.
        for (const TypeDesc* part = &type; part; part = part->Base)
            if (type.Kind == TypeKind::Struct || part->Module != "Engine")
                for (const FieldDesc& field : part->Fields)
                    Zero(*field.Type, field.In(place));
        return;
    default:
        // This covers Ref too: its zero bytes mean object number 0, which is also what Of gives to
        // a null object.
        std::memset(place, 0, type.Size);
    }
}

}

// Constructs or destroys a value, and plain arrays element by element. Returns whether that is possible.
static bool ForEachPiece(const TypeDesc& type, void (*TypeDesc::*operation)(void*), void* place)
{
    if (type.*operation) {
        (type.*operation)(place);
        return true;
    }
    if (type.Kind != TypeKind::Array)
        return false;
    bool isDone = true;
    // The &= does not stop early, so each element gets its turn even after one has failed.
    for (size_t i = 0; i < type.Count(place); ++i)
        isDone &= ForEachPiece(*type.Element, operation, type.At(place, i));
    return isDone;
}

static bool IsBits(const TypeDesc* type) // a list whose elements have no addresses
{
    return type == &TypeOf<List<bool>>();
}

AnyValue AnyValue::Of(const Object* object)
{
    AnyValue value;
    // The type stays null for an object. Copy and Unwrapped rely on this to hand objects back as
    // they are.
    value.objectId = object ? object->Id() : 0;
    return value;
}

AnyValue AnyValue::Box(const TypeDesc& type)
{
    std::unique_ptr<void, decltype(&std::free)> memory(std::calloc(1, type.Size), &std::free);
    if (!ForEachPiece(type, &TypeDesc::Construct, memory.get()))
        throw GameError(fmt::format("No value of {} can be made", type.Name));
    AnyValue value;
    value.type = &type;
    // The deleter holds a reference to the descriptor, so a TypeDesc must outlive the boxes made
    // from it.
    value.box = std::shared_ptr<void>(memory.release(), [&type](void* place) {
        ForEachPiece(type, &TypeDesc::Destroy, place);
        std::free(place);
    });
    return value;
}

AnyValue AnyValue::Read(const TypeDesc& type, const void* place)
{
    if (type.Kind == TypeKind::Ref)
        return Of(Objects::Find(static_cast<const Ref<Object>*>(place)->Id()));
    if (!type.Copy)
        return {};
    const AnyValue value = Box(type);
    type.Copy(value.Data(), place);
    // Unwrapped asks for element 0 of a boxed optional. One that holds 5 gives a boxed 5; an empty
    // one has a count of 0 and gives nothing.
    return value.Unwrapped();
}

const TypeDesc* AnyValue::Type() const
{
    if (const Object* object = AsObject())
        return &object->Type();
    return Data() ? type : nullptr;
}

void* AnyValue::Data() const
{
    if (Object* object = AsObject())
        return object->Type().FromObject(object);
    if (!owner)
        return box.get();
    void* const whole = owner->Data();
    // A field lies step bytes into its owner. Owners are resolved link by link up to an object or
    // a box, and one null on the way makes the result null.
    if (!whole || !isElement)
        return whole ? static_cast<char*>(whole) + step : nullptr;
    // The count is checked at each use because the list may have changed: element 3 of a list cut
    // down to 2 gives null.
    return step < owner->type->Count(whole) ? owner->type->At(whole, step) : nullptr;
}

AnyValue AnyValue::Unwrapped() const
{
    if (type && type->Kind == TypeKind::Ref)
        return Copy();
    return type && type->Kind == TypeKind::Optional ? Part(*type->Element, 0, true) : *this;
}

AnyValue AnyValue::Copy() const
{
    if (!type)
        return *this;
    return Data() ? Read(*type, Data()) : AnyValue();
}

AnyValue AnyValue::Part(const TypeDesc& partType, size_t partStep, bool isPartElement) const
{
    AnyValue part;
    part.type = &partType;
    // The owner is a copy of this handle, not of the data, so the part does not depend on the
    // lifetime of the AnyValue it came from.
    part.owner = std::make_shared<AnyValue>(*this);
    part.step = partStep;
    part.isElement = isPartElement;
    if (!part)
        return {};
    if (partType.Kind == TypeKind::Object) // held by value
        return Of(static_cast<Object*>(part.Data()));
    // Lists stay so that SetElement reaches the original. An optional stays because it may hold a
    // list, which a copy would cut off. A struct is normally copied, so changing a list inside it
    // alters only the boxed struct, and that must be stored back.
    const bool staysInPlace
        = Types::IsSequence(partType) || partType.Kind == TypeKind::Optional || !partType.Copy || !partType.Construct;
    return staysInPlace ? part.Unwrapped() : part.Copy();
}

AnyValue AnyValue::Field(const FieldDesc& field) const
{
    return Part(*field.Type, field.Offset, false);
}

std::string AnyValue::Identity() const
{
    // A list at offset 40 of object 12 gives "12/40", and a list at place 3 within that one gives
    // "12/40/3".
    if (owner)
        return fmt::format("{}/{}", owner->Identity(), step);
    return box ? fmt::format("{}", box.get()) : std::to_string(objectId);
}

bool AnyValue::IsSequence() const
{
    return type && Types::IsSequence(*type) && Data();
}

size_t AnyValue::Count() const
{
    // The 0 for anything but a sequence lets the range checks in Element and SetElement catch that
    // case too.
    return IsSequence() ? type->Count(Data()) : 0;
}

AnyValue AnyValue::Element(size_t index) const
{
    if (index >= Count())
        return {};
    return IsBits(type) ? Of(bool((*As<List<bool>>())[index])) : Part(*type->Element, index, true);
}

void AnyValue::SetElement(size_t index, const AnyValue& value) const
{
    if (index >= Count())
        return;
    if (!IsBits(type))
        return value.StoreIn(*type->Element, type->At(Data(), index));
    // StoreIn needs an address, which a single bit lacks. If it raises an error, the list has not
    // been touched yet.
    bool bit = false;
    value.StoreIn(TypeOf<bool>(), &bit);
    (*As<List<bool>>())[index] = bit;
}

int64_t AnyValue::ToInteger() const
{
    if (!type || !Data() || (type->Kind != TypeKind::Integer && type->Kind != TypeKind::Enum))
        throw GameError("The value is no whole number");
    uint64_t bits = 0;
    std::memcpy(&bits, Data(), type->Size);
    const unsigned unused = 64 - type->Size * 8;
    // Shifting up and back spreads the sign bit: an int8_t of -2 is 0xFE, unused is 56, and the
    // result is -2, where a uint8_t with the same bits gives 254.
    return type->IsSigned ? int64_t(bits << unused) >> unused : int64_t(bits);
}

// Returns whether a number may be stored as the wanted type. A 32-bit number stands for any enumeration, and a byte for a
// character.
static bool IsNumberFor(const TypeDesc& given, const TypeDesc& wanted)
{
    if (given.Kind != TypeKind::Integer)
        return false;
    if (wanted.Kind == TypeKind::Enum)
        return &given == &TypeOf<int32_t>();
    if (&wanted == &TypeOf<char>() || &wanted == &TypeOf<char16_t>())
        return &given == &TypeOf<uint8_t>();
    return wanted.Kind == TypeKind::Integer && wanted.Size == given.Size && wanted.IsSigned == given.IsSigned;
}

void AnyValue::StoreIn(const TypeDesc& wanted, void* place) const
{
    const TypeDesc* given = Type();
    const TypeKind kind = wanted.Kind;
    // Nothing fits only these four kinds; for a number or a struct it falls through to the error
    // at the end.
    if (!given && (kind == TypeKind::Ref || kind == TypeKind::Optional || kind == TypeKind::Text || kind == TypeKind::List))
        return Types::Zero(wanted, place);
    if (given == &wanted && wanted.Copy)
        return wanted.Copy(place, Data());
    if (kind == TypeKind::Ref && AsObject() && Types::IsAssignable(*given, wanted)) {
        std::memcpy(place, &objectId, sizeof objectId);
    } else if (kind == TypeKind::Optional && wanted.Element->Copy) {
        // The content is built in a box first. If the inner StoreIn raises an error, the optional
        // has not been resized yet and keeps its old content.
        const AnyValue content = Box(*wanted.Element);
        StoreIn(*wanted.Element, content.Data());
        wanted.Resize(place, 1);
        wanted.Element->Copy(wanted.At(place, 0), content.Data());
    } else if (given && IsNumberFor(*given, wanted)) {
        const int64_t number = ToInteger();
        std::memcpy(place, &number, wanted.Size);
    } else {
        throw GameError(fmt::format("{} does not fit {}", given ? given->Name : "Nothing", wanted.Name));
    }
}

static std::string TextOfWhole(const AnyValue& value)
{
    const TypeDesc& type = *value.Type();
    // The nearest class with a Text function wins, so a derived type can replace its base's text.
    for (const TypeDesc* part = &type; part; part = part->Base)
        if (part->Text)
            return part->Text(value.Data());
    if (const auto* date = value.As<DateTime>())
        return date->IsValid() ? date->Text() : DateTime().Text();
    if (const auto* area = value.As<Rect>())
        return fmt::format("(x:{}, y:{}, width:{}, height:{})", area->x, area->y, area->w, area->h);
    if (const auto* box = value.As<Bounds>())
        return fmt::format("Center: ({}, {}), Extents: ({}, {})", box->Center.x, box->Center.y, box->Extents.x, box->Extents.y);
    if (const auto* view = value.As<std::string_view>())
        return std::string(*view);
    if (const auto* object = Cast<SceneObject>(value.AsObject()))
        return fmt::format("{} ({})", object->Name, type.Name);
    if (const auto* component = Cast<Component>(value.AsObject()))
        return fmt::format("{} ({})", component->Name(), type.Name);
    if (const auto* asset = Cast<Asset>(value.AsObject()))
        return fmt::format("{} ({})", asset->Name, type.Name);
    return std::string(type.Name);
}

std::string AnyValue::ToString() const
{
    const TypeDesc* kind = Type();
    if (!kind)
        return "null";
    switch (kind->Kind) {
    case TypeKind::Bool:
        return *As<bool>() ? "True" : "False";
    case TypeKind::Float:
        return fmt::to_string(*As<float>());
    case TypeKind::Double:
        return fmt::to_string(*As<double>());
    case TypeKind::Text:
        return *As<std::string>();
    case TypeKind::Integer:
    case TypeKind::Enum: {
        const int64_t number = ToInteger();
        if (!kind->NameOf(number).empty())
            return std::string(kind->NameOf(number));
        // For the largest uint64_t, ToInteger returns -1, and the cast turns this back into
        // 18446744073709551615.
        return kind->IsSigned ? std::to_string(number) : std::to_string(uint64_t(number));
    }
    default:
        return TextOfWhole(*this);
    }
}

bool AnyValue::operator==(const AnyValue& other) const
{
    const TypeDesc* kind = Type();
    // Settles three cases at once: different types are unequal, two nothings are equal, and two
    // values at the same address are equal without a look at their content. After this, kind is
    // not null.
    if (kind != other.Type() || Data() == other.Data())
        return kind == other.Type();
    switch (kind->Kind) {
    case TypeKind::Object:
    case TypeKind::Opaque:
        return false;
    case TypeKind::Text:
        return *As<std::string>() == *other.As<std::string>();
    case TypeKind::List:
    case TypeKind::Array:
        for (size_t i = 0; i < Count(); ++i)
            if (Element(i) != other.Element(i))
                return false;
        // The counts matter even when the elements agree: a list with one empty reference against
        // an empty list compares nothing with nothing at place 0, and only the counts 1 and 0 tell
        // them apart.
        return Count() == other.Count();
    case TypeKind::Struct:
        // Opaque fields are skipped because they would make any two separate structs unequal;
        // structs that differ only there count as equal.
        for (const TypeDesc* part = kind; part; part = part->Base)
            for (const FieldDesc& field : part->Fields)
                if (field.Type->Kind != TypeKind::Opaque && Field(field) != other.Field(field))
                    return false;
        return true;
    default:
        // For the same reason, 0.0 and -0.0 are unequal.
        return std::memcmp(Data(), other.Data(), kind->Size) == 0; // compares the bytes, so that NaN equals NaN
    }
}
