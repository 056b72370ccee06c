#include "Dev/Link/ZNetSerializer.h"
#include "Core/DateTime.h"
#include "Dev/Link/ZNetHelper.h"
#include "Dev/Link/ZNetTypeCache.h"
#include "Frame/ZintObject.h"

using eNetType = ZNetSerializer::eNetType;

constexpr int DeepestRead = 32;
constexpr size_t MostCopiedElements = 1 << 18;

// Reads "12/26/2026 07:58:29", or the day alone. Returns 1 January of the year 1 for any other text.
static DateTime ParseDate(const std::string& text)
{
    int month = 0, day = 0, year = 0, hour = 0, minute = 0, second = 0;
    const int found = std::sscanf(text.c_str(), "%2d/%2d/%4d %2d:%2d:%2d", &month, &day, &year, &hour, &minute, &second);
    const auto isWithin = [](int value, int least, int most) { return value >= least && value <= most; };
    if (found < 3 || !isWithin(year, 1, 9999) || !isWithin(month, 1, 12) || !isWithin(day, 1, 31) || !isWithin(hour, 0, 23)
        || !isWithin(minute, 0, 59) || !isWithin(second, 0, 59))
        return {};
    const DateTime date = DateTime::From(year, month, 1, hour, minute, second).AddDays(day - 1);
    return date.Month() == month ? date : DateTime();
}

// Reads a value that contains no other values. For any other code, it reads nothing and returns nothing.
static std::optional<AnyValue> ReadPlain(BinaryReader& reader, eNetType code)
{
    using S = ZNetSerializer;
    switch (code) {
    case eNetType::Byte:
        return AnyValue::Of(reader.Read<uint8_t>());
    case eNetType::Int16:
        return AnyValue::Of(reader.Read<int16_t>());
    case eNetType::Int32:
        return AnyValue::Of(reader.Read<int32_t>());
    case eNetType::Int64:
        return AnyValue::Of(reader.Read<int64_t>());
    case eNetType::UInt16:
        return AnyValue::Of(reader.Read<uint16_t>());
    case eNetType::UInt32:
        return AnyValue::Of(reader.Read<uint32_t>());
    case eNetType::UInt64:
        return AnyValue::Of(reader.Read<uint64_t>());
    case eNetType::Float:
        return AnyValue::Of(reader.Read<float>());
    case eNetType::Double:
        return AnyValue::Of(reader.Read<double>());
    case eNetType::Bool:
        return AnyValue::Of(reader.Read<uint8_t>() != 0);
    case eNetType::String:
        return AnyValue::Of(ZNetHelper::ReadString16(reader));
    case eNetType::DateTime:
        return AnyValue::Of(ParseDate(ZNetHelper::ReadString16(reader).value_or("")));
    case eNetType::Vector2:
        return AnyValue::Of(S::ReadVector2(reader));
    case eNetType::Vector3:
        return AnyValue::Of(S::ReadVector3(reader));
    case eNetType::Vector4:
        return AnyValue::Of(S::ReadVector4(reader));
    case eNetType::Color:
        return AnyValue::Of(S::ReadColor(reader));
    case eNetType::Quaternion:
        return AnyValue::Of(S::ReadQuaternion(reader));
    case eNetType::Matrix:
        return AnyValue::Of(S::ReadMatrix(reader));
    case eNetType::Bounds:
        return AnyValue::Of(S::ReadBounds(reader));
    case eNetType::Rect:
        return AnyValue::Of(S::ReadRect(reader));
    case eNetType::IntPtr:
        return AnyValue::Of(IntPtr{reader.Read<int64_t>()});
    case eNetType::UIntPtr:
        return AnyValue::Of(UIntPtr{reader.Read<uint64_t>()});
    case eNetType::Function:
        return AnyValue();
    default:
        return std::nullopt;
    }
}

bool ZNetSerializer::Deserialize(BinaryReader& reader, AnyValue& instance)
{
    Begin({});
    return DeserializeInternal(reader, instance, 0);
}

bool ZNetSerializer::DeserializeInternal(BinaryReader& reader, AnyValue& instance, int depth)
{
    if (depth > DeepestRead)
        throw GameError("The values lie too deep within each other");
    const auto code = eNetType(reader.Read<uint8_t>());
    if (code == eNetType::Array || code == eNetType::List)
        return DeserializeIList(reader, instance, code == eNetType::List ? TypeKind::List : TypeKind::Array, depth);
    if (code == eNetType::Object)
        return DeserializeObject(reader, instance, depth);
    const std::optional<AnyValue> plain = ReadPlain(reader, code);
    if (plain)
        instance = *plain;
    else
        Log::Error(fmt::format("Unknown type code: {} at position: {}", EnumName(code), reader.Position()));
    return plain.has_value();
}

bool ZNetSerializer::TryReadReference(BinaryReader& reader, AnyValue& instance, int& id) const
{
    id = ReadId(reader);
    const AnyValue known = Marker.GetObject(id);
    if (id != NULL_ID && !known)
        return false;
    instance = known;
    return true;
}

// Limits how many elements are copied in all. A list is copied to every place that refers to it, so that three bytes may stand
// for thousands of elements.
void ZNetSerializer::CountCopy(const AnyValue& value)
{
    if ((copiedElements += value.Count()) > MostCopiedElements)
        throw GameError("The lists are too long together");
    if (value.IsSequence() && Types::IsSequence(*value.Type()->Element))
        for (size_t i = 0; i < value.Count(); ++i)
            CountCopy(value.Element(i));
}

static const TypeDesc& Known(const TypeDesc* type)
{
    if (!type)
        throw GameError("No type has that number");
    return *type;
}

bool ZNetSerializer::DeserializeIList(BinaryReader& reader, AnyValue& instance, TypeKind kind, int depth)
{
    if (int id; TryReadReference(reader, instance, id))
        return true;
    const size_t count = ReadCount(reader);
    const TypeDesc& type = Known(ReadType(reader));
    if (type.Kind != kind || !ZNetVarInfo::IsValidType(type))
        throw GameError(fmt::format("A console cannot send {} as a sequence", type.Name));
    const AnyValue list = CreateCtorInstance(type, count);
    Marker.Mark(list);
    for (size_t i = 0; i < count; ++i) {
        AnyValue element;
        if (!DeserializeInternal(reader, element, depth + 1))
            return false;
        CountCopy(element);
        list.SetElement(i, element);
    }
    instance = list;
    return true;
}

// Returns whether a console may make objects of this type. Only the engine makes scene objects, components and assets.
static bool MayBeMade(const TypeDesc& type)
{
    return !ZNetVarInfo::IsIgnored(type) && (ZintReflectionExtensions::IsStruct(type) || type.Is(TypeOf<ZintObject>()));
}

bool ZNetSerializer::DeserializeObject(BinaryReader& reader, AnyValue& instance, int depth)
{
    if (int id; TryReadReference(reader, instance, id))
        return true;
    const size_t count = ReadCount(reader);
    const TypeDesc& type = Known(ReadType(reader));
    ZNetHelper::ReadString16(reader);
    if (instance ? !instance.Type()->Is(type) : !MayBeMade(type))
        throw GameError(fmt::format("A console cannot send {} here", type.Name));
    const AnyValue object = instance ? instance : CreateEmptyInstance(type);
    if (!object.AsObject())
        Log::Error("[Assert]: ");
    Marker.Mark(object);

    List<ZNetVar> members = GetVarsToSerialize(type, {});
    for (size_t i = 0; i < count; ++i) {
        ZNetVar* member = FindVar(members, ZNetHelper::ReadString16(reader).value_or(""));
        AnyValue slot = member ? member->GetValue(object) : AnyValue();
        if (!DeserializeInternal(reader, slot, depth + 1))
            return false;
        CountCopy(slot);
        if (member)
            member->SetValue(object, slot);
    }
    instance = object;
    return true;
}

size_t ZNetSerializer::ReadCount(BinaryReader& reader)
{
    const size_t count = reader.Read<uint16_t>();
    if (count > reader.Left())
        throw GameError("More entries are announced than there are bytes");
    return count;
}

const TypeDesc* ZNetSerializer::ReadType(BinaryReader& reader)
{
    const int id = reader.Read<int32_t>();
    ZNetHelper::ReadString16(reader);
    return ZNetTypeCache::GetById(id);
}

Bounds ZNetSerializer::ReadBounds(BinaryReader& reader)
{
    const Vec3 min = ReadVector3(reader), extents = (ReadVector3(reader) - min) * 0.5f;
    return {min + extents, extents};
}

Rect ZNetSerializer::ReadRect(BinaryReader& reader)
{
    const Vec3 min = ReadVector3(reader), max = ReadVector3(reader);
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

AnyValue ZNetSerializer::CreateCtorInstance(const TypeDesc& sequenceType, size_t length)
{
    const AnyValue list = AnyValue::Box(sequenceType);
    if (sequenceType.Resize)
        sequenceType.Resize(list.Data(), length);
    if (list.Count() != length)
        throw GameError(fmt::format("{} cannot have {} elements", sequenceType.Name, length));
    return list;
}

ZNetVar* ZNetSerializer::FindVar(List<ZNetVar>& members, std::string_view name)
{
    const auto found = std::ranges::find_if(members, [&](const ZNetVar& member) { return member.Info.Name == name; });
    return found == members.end() ? nullptr : &*found;
}
