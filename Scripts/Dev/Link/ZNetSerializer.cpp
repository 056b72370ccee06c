#include "Dev/Link/ZNetSerializer.h"
#include "Core/DateTime.h"
#include "Dev/Link/ZNetDumper.h"
#include "Dev/Link/ZNetHelper.h"
#include "Dev/Link/ZNetTypeCache.h"

using eNetType = ZNetSerializer::eNetType;

constexpr int DeepestWritten = 1000; // levels of objects within objects for which the stack has room

int ZNetSerializer::ZNetRefMarker::Mark(const AnyValue& object)
{
    LookupById[++NextRefId] = object;
    return LookupByObject[object.Identity()] = NextRefId;
}

int ZNetSerializer::ZNetRefMarker::GetId(const AnyValue& object) const
{
    const auto found = LookupByObject.find(object.Identity());
    return found == LookupByObject.end() ? NULL_ID : found->second;
}

AnyValue ZNetSerializer::ZNetRefMarker::GetObject(int id) const
{
    const auto found = LookupById.find(id);
    return found == LookupById.end() ? AnyValue() : found->second;
}

void ZNetSerializer::Begin(std::string_view grep)
{
    *this = {};
    ContextGrep = grep;
}

List<ZNetVar> ZNetSerializer::GetVarsToSerialize(const TypeDesc& type, std::string_view memberGrep) const
{
    const std::string grep = ContextGrep + std::string(memberGrep);
    List<ZNetVar> members;
    for (const ZNetVarInfo& info : ZNetVarInfo::GetVarsInfo(type))
        if (grep.empty() || ZNetHelper::GrepMatch(ZNetDumper::GetVarGrep(info, {}), grep))
            members.push_back({info});
    return members;
}

void ZNetSerializer::Serialize(
    BinaryWriter& writer, const TypeDesc* targetType, const AnyValue& targetValue, std::string_view grep)
{
    Begin(grep);
    if (!targetType) {
        Log::Error("[Assert]: TargetType != null");
        throw GameError("A value without a type cannot be written");
    }
    SerializeInternal(writer, *targetType, targetValue, {}, 0);
}

static void WriteCode(BinaryWriter& writer, eNetType code)
{
    writer.Write(uint8_t(code));
}

static eNetType CodeOfNumber(const TypeDesc& type)
{
    if (type.Size == 1 || &type == &TypeOf<char16_t>())
        return eNetType::Byte;
    if (type.Size == 2)
        return type.IsSigned ? eNetType::Int16 : eNetType::UInt16;
    if (type.Size == 4)
        return type.IsSigned ? eNetType::Int32 : eNetType::UInt32;
    return type.IsSigned ? eNetType::Int64 : eNetType::UInt64;
}

// Writes the bytes as they lie in memory, the lowest first.
static void WriteRaw(BinaryWriter& writer, eNetType code, const AnyValue& value, size_t size)
{
    WriteCode(writer, code);
    writer.WriteBytes({static_cast<const char*>(value.Data()), size});
}

template <class T>
static bool TryWrite(BinaryWriter& writer, const AnyValue& value, eNetType code, void (*write)(BinaryWriter&, const T&))
{
    if (!value.As<T>())
        return false;
    WriteCode(writer, code);
    write(writer, *value.As<T>());
    return true;
}

// Writes a value whose type has a code of its own. Returns false for any other value.
static bool TryWritePlain(BinaryWriter& writer, const AnyValue& value)
{
    using S = ZNetSerializer;
    const TypeDesc& type = *value.Type();
    if (type.Kind == TypeKind::Integer) {
        WriteRaw(writer, CodeOfNumber(type), value, CodeOfNumber(type) == eNetType::Byte ? 1 : type.Size);
    } else if (type.Kind == TypeKind::Enum) {
        WriteCode(writer, eNetType::Int32);
        writer.Write(int32_t(value.ToInteger()));
    } else if (type.Kind == TypeKind::Float || type.Kind == TypeKind::Double || type.Kind == TypeKind::Bool) {
        WriteRaw(writer,
            value.As<bool>()        ? eNetType::Bool
                : value.As<float>() ? eNetType::Float
                                    : eNetType::Double,
            value, type.Size);
    } else if (value.As<IntPtr>() || value.As<UIntPtr>()) {
        WriteRaw(writer, value.As<IntPtr>() ? eNetType::IntPtr : eNetType::UIntPtr, value, type.Size);
    } else if (type.Kind == TypeKind::Text || value.As<DateTime>()) {
        WriteCode(writer, type.Kind == TypeKind::Text ? eNetType::String : eNetType::DateTime);
        ZNetHelper::WriteString16(writer, value.ToString());
    } else {
        return TryWrite(writer, value, eNetType::Vector2, S::WriteVector2)
            || TryWrite(writer, value, eNetType::Vector3, S::WriteVector3)
            || TryWrite(writer, value, eNetType::Vector4, S::WriteVector4)
            || TryWrite(writer, value, eNetType::Color, S::WriteColor)
            || TryWrite(writer, value, eNetType::Quaternion, S::WriteQuaternion)
            || TryWrite(writer, value, eNetType::Matrix, S::WriteMatrix)
            || TryWrite(writer, value, eNetType::Bounds, S::WriteBounds) || TryWrite(writer, value, eNetType::Rect, S::WriteRect);
    }
    return true;
}

void ZNetSerializer::SerializeInternal(
    BinaryWriter& writer, const TypeDesc& declared, const AnyValue& value, std::string_view memberGrep, int depth)
{
    const TypeDesc& type = declared.Kind == TypeKind::Optional ? Types::Held(*declared.Element) : Types::Held(declared);
    Log += fmt::format("Serializing {} {}\n", type.Name, value.ToString());
    if (depth > DeepestWritten)
        throw GameError("The objects lie too deep within each other");
    if (value && !Types::IsAssignable(*value.Type(), type))
        throw GameError(fmt::format("{} is no {}", value.Type()->Name, type.Name));

    if (&type == &Types::Void()) {
        WriteCode(writer, eNetType::Function);
    } else if (Types::IsSequence(type)) {
        SerializeIList(writer, type, value, depth);
    } else if (!value && type.Kind == TypeKind::Text) {
        WriteCode(writer, eNetType::String);
        ZNetHelper::WriteString16(writer, std::nullopt);
    } else if (!value || !TryWritePlain(writer, value)) {
        SerializeObject(writer, type, value, memberGrep, depth);
    }
}

bool ZNetSerializer::TryWriteReference(BinaryWriter& writer, const AnyValue& value) const
{
    const int id = value ? Marker.GetId(value) : NULL_ID;
    if (value && id == NULL_ID)
        return false;
    WriteId(writer, id);
    return true;
}

void ZNetSerializer::SerializeIList(BinaryWriter& writer, const TypeDesc& type, const AnyValue& list, int depth)
{
    WriteCode(writer, IsList(type) ? eNetType::List : eNetType::Array);
    if (TryWriteReference(writer, list))
        return;
    const int id = Marker.Mark(list);
    WriteId(writer, id);
    WriteCount(writer, list.Count());
    WriteType(writer, type);

    const bool isRaw = !IsList(type) && type.Element == &TypeOf<uint8_t>();
    List<ZNetVar> elements;
    for (size_t i = 0; i < list.Count() && !isRaw; ++i)
        elements.push_back({ZNetVarInfo::WrapSeqElement(*type.Element, int(i))});
    RegisterInGraph(list, type, id, std::move(elements));
    if (isRaw)
        return writer.WriteBytes({static_cast<const char*>(list.Data()), list.Count()});
    for (size_t i = 0; i < list.Count(); ++i) {
        const AnyValue element = list.Element(i);
        SerializeInternal(writer, element ? *element.Type() : *type.Element, element, {}, depth + 1);
    }
}

void ZNetSerializer::SerializeObject(
    BinaryWriter& writer, const TypeDesc& type, const AnyValue& value, std::string_view memberGrep, int depth)
{
    WriteCode(writer, eNetType::Object);
    const bool isStruct = value && !value.AsObject();
    if (!isStruct && TryWriteReference(writer, value))
        return;
    const int id = isStruct ? NULL_ID : Marker.Mark(value);
    const List<ZNetVar> members = GetVarsToSerialize(type, memberGrep);
    if (!isStruct)
        RegisterInGraph(value, type, id, members);
    WriteId(writer, id);
    WriteCount(writer, members.size());
    WriteType(writer, type);
    WriteObjectToString(writer, value);
    for (const ZNetVar& member : members) {
        ZNetHelper::WriteString16(writer, member.Info.Name);
        const AnyValue held = member.GetValue(value);
        SerializeInternal(writer, held ? *held.Type() : *member.Info.MetaType, held, member.Info.MetaGrep, depth + 1);
    }
}

void ZNetSerializer::RegisterInGraph(const AnyValue& value, const TypeDesc& type, int id, List<ZNetVar> members)
{
    if (SerializationGraph.Objects.contains(id))
        return Log::Error(fmt::format("Reserializing object. This shouldn't happen. Id: {}. Type: {}", id, type.Name));
    SerializationGraph.Objects[id] = std::make_shared<ZNetObject>(ZNetObject{id, value, &type, std::move(members)});
}

void ZNetSerializer::WriteCount(BinaryWriter& writer, size_t count)
{
    if (count > UINT16_MAX)
        throw GameError(fmt::format("{} does not fit into 16 bits", count));
    writer.Write(uint16_t(count));
}

void ZNetSerializer::WriteType(BinaryWriter& writer, const TypeDesc& type)
{
    writer.Write(int32_t(ZNetTypeCache::GetTypeId(type)));
    ZNetHelper::WriteString16(writer, ZNetTypeCache::GetNiceName(type));
}

void ZNetSerializer::WriteObjectToString(BinaryWriter& writer, const AnyValue& value)
{
    ZNetHelper::WriteString16(writer, value.AsObject() ? ZNetHelper::GetString(value) : std::nullopt);
}

void ZNetSerializer::WriteBounds(BinaryWriter& writer, const Bounds& value)
{
    WriteVector3(writer, value.Min());
    WriteVector3(writer, value.Max());
}

void ZNetSerializer::WriteRect(BinaryWriter& writer, const Rect& value)
{
    WriteVector3(writer, value.Min());
    WriteVector3(writer, value.Max());
}
