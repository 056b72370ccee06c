#include "Types/Json.h"
#include "Core/Numbers.h"

#include <nlohmann/json.hpp>

namespace Json {

using nlohmann::json;
using nlohmann::ordered_json;

constexpr int DeepestNesting = 64;
constexpr size_t MostForeignEntries = 20'000; // of all lists of a text together: each may become an object

// Reads a whole number of any size from an address.
static int64_t LoadInteger(const TypeDesc& type, const void* value)
{
    switch (type.Size) {
    case 1:
        return type.IsSigned ? *static_cast<const int8_t*>(value) : int64_t(*static_cast<const uint8_t*>(value));
    case 2:
        return type.IsSigned ? *static_cast<const int16_t*>(value) : int64_t(*static_cast<const uint16_t*>(value));
    case 4:
        return type.IsSigned ? *static_cast<const int32_t*>(value) : int64_t(*static_cast<const uint32_t*>(value));
    default:
        return *static_cast<const int64_t*>(value);
    }
}

template <class I> static void Store(const json& number, void* value)
{
    if (number.is_number_float())
        *static_cast<I*>(value) = Truncate<I>(number.get<double>());
    else if (number.is_number_unsigned())
        *static_cast<I*>(value) = I(std::min(number.get<uint64_t>(), uint64_t(std::numeric_limits<I>::max())));
    else
        *static_cast<I*>(value)
            = I(std::clamp<__int128>(number.get<int64_t>(), std::numeric_limits<I>::min(), std::numeric_limits<I>::max()));
}

static void StoreInteger(const TypeDesc& type, const json& number, void* value)
{
    if (!number.is_number())
        throw GameError("a number was expected");
    switch (type.Size) {
    case 1:
        return type.IsSigned ? Store<int8_t>(number, value) : Store<uint8_t>(number, value);
    case 2:
        return type.IsSigned ? Store<int16_t>(number, value) : Store<uint16_t>(number, value);
    case 4:
        return type.IsSigned ? Store<int32_t>(number, value) : Store<uint32_t>(number, value);
    default:
        return type.IsSigned ? Store<int64_t>(number, value) : Store<uint64_t>(number, value);
    }
}

static int64_t ParseFlags(const TypeDesc& type, std::string_view names)
{
    int64_t flags = 0;
    while (!names.empty()) {
        const size_t end = std::min(names.find('|'), names.size());
        const auto value = type.ValueOf(names.substr(0, end));
        if (!value)
            throw GameError(fmt::format("{} has no member \"{}\"", type.Name, names.substr(0, end)));
        flags |= *value;
        names.remove_prefix(std::min(end + 1, names.size()));
    }
    return flags;
}

static bool IsTooLargeForFloat(const json& number)
{
    return number.is_number() && std::abs(number.get<double>()) > std::numeric_limits<float>::max();
}

// True for vectors, colours and the like.
static bool IsAllNumbers(const TypeDesc& type)
{
    return type.Kind == TypeKind::Struct && std::ranges::all_of(type.Fields, [](const FieldDesc& field) {
        return !field.Marks && (field.Type->Kind == TypeKind::Float || field.Type->Kind == TypeKind::Integer);
    });
}

bool IsIdentity(const FieldDesc& field)
{
    return (field.Marks & NotPublic) && TypeOf<Object>().FindField(field.Name) == &field;
}

struct Reader {
    const FindRef& Find;
    bool IsForeign = false; // the text comes from outside, not from our own assets
    int Depth = 0;
    size_t Entries = 0;

    void Read(const json& json, const TypeDesc& type, void* value)
    {
        if (++Depth > DeepestNesting)
            throw GameError("nested too deeply");
        ReadKind(json, type, value);
        --Depth;
    }

    void ReadKind(const json& json, const TypeDesc& type, void* value)
    {
        switch (type.Kind) {
        case TypeKind::Bool:
            *static_cast<bool*>(value) = json.is_boolean() ? json.get<bool>() : json.is_number() && json.get<double>() != 0;
            return;
        case TypeKind::Integer:
            return StoreInteger(type, json, value);
        case TypeKind::Enum:
            return json.is_string() ? StoreInteger(type, ParseFlags(type, json.get_ref<const std::string&>()), value)
                                    : StoreInteger(type, json, value);
        case TypeKind::Float:
            if (!IsTooLargeForFloat(json))
                *static_cast<float*>(value) = json.get<float>();
            return;
        case TypeKind::Double:
            *static_cast<double*>(value) = json.get<double>();
            return;
        case TypeKind::Text:
            *static_cast<std::string*>(value) = json.is_null() ? "" : json.get<std::string>();
            return;
        case TypeKind::Ref:
            return ReadRef(json, type, *static_cast<int*>(value));
        case TypeKind::List:
        case TypeKind::Array:
        case TypeKind::Optional:
            return ReadElements(json, type, value);
        case TypeKind::Struct:
        case TypeKind::Object:
            ReadFields(json, type, value);
            if (type.AfterRestore)
                type.AfterRestore(value);
            return;
        case TypeKind::Opaque:
            throw GameError("this field cannot come from a file");
        }
    }

    void ReadRef(const json& json, const TypeDesc& type, int& id)
    {
        if (json.is_null()) {
            id = IsForeign ? id : 0;
        } else if (json.is_string() && !IsForeign) {
            const auto& name = json.get_ref<const std::string&>();
            id = Find ? Find(*type.Element, name) : 0;
        } else {
            Object* object = Objects::Find(id);
            if (!object && type.Element->Make)
                object = type.Element->Make();
            if (!object)
                throw GameError(fmt::format("a {} cannot be made here", type.Element->Name));
            id = object->Id();
            ReadFields(json, object->Type(), object->Type().FromObject(object));
        }
    }

    void ReadElements(const json& json, const TypeDesc& type, void* value)
    {
        if (type.Kind == TypeKind::Optional) {
            type.Resize(value, json.is_null() ? 0 : 1);
            if (!json.is_null())
                Read(json, *type.Element, type.At(value, 0));
            return;
        }
        if (!json.is_array() && !(IsForeign && json.is_null()))
            throw GameError("a list was expected");
        if (IsForeign) {
            if ((Entries += json.size()) > MostForeignEntries)
                throw GameError("too many entries");
            if (type.Element->Kind == TypeKind::Float && std::any_of(json.begin(), json.end(), IsTooLargeForFloat))
                return;
            if (type.Resize)
                type.Resize(value, 0); // so that new entries keep no values of the old ones
        }
        if (type.Resize)
            type.Resize(value, json.size());
        for (size_t i = 0, count = std::min(json.size(), type.Count(value)); i < count; ++i)
            Named(std::to_string(i), [&] { Read(json[i], *type.Element, type.At(value, i)); });
    }

    void ReadFields(const json& json, const TypeDesc& type, void* value)
    {
        if (json.is_array() && (IsForeign ? IsAllNumbers(type) : type.Kind == TypeKind::Struct)) {
            for (size_t i = 0; i < std::min(json.size(), type.Fields.size()); ++i)
                Read(json[i], *type.Fields[i].Type, type.Fields[i].In(value));
            return;
        }
        if (!json.is_object())
            throw GameError(fmt::format("the fields of a {} were expected", type.Name));
        for (const auto& [name, entry] : json.items()) {
            const FieldDesc* field = type.FindField(name);
            if (field && MayWrite(*field))
                Named(name, [&] { Read(entry, *field->Type, field->In(value)); });
        }
    }

    bool MayWrite(const FieldDesc& field) const
    {
        const uint32_t closed = IsForeign ? NotFromFile | NotPublic : NotFromFile;
        return !(field.Marks & closed) && !IsIdentity(field);
    }

    template <class F> static void Named(const std::string& name, F&& call)
    {
        try {
            call();
        } catch (const std::exception& error) {
            throw GameError(
                name + (std::string_view(error.what()).find(": ") == std::string_view::npos ? ": " : ".") + error.what());
        }
    }
};

void Read(const json& json, const TypeDesc& type, void* value, const FindRef& find)
{
    Reader{find}.Read(json, type, value);
}

ordered_json Write(const TypeDesc& type, const void* value)
{
    switch (type.Kind) {
    case TypeKind::Bool:
        return *static_cast<const bool*>(value);
    case TypeKind::Integer:
    case TypeKind::Enum:
        return type.IsSigned ? ordered_json(LoadInteger(type, value)) : ordered_json(uint64_t(LoadInteger(type, value)));
    case TypeKind::Float:
        return *static_cast<const float*>(value);
    case TypeKind::Double:
        return *static_cast<const double*>(value);
    case TypeKind::Text:
        return *static_cast<const std::string*>(value);
    case TypeKind::Ref: {
        Object* object = Objects::Find(*static_cast<const int*>(value));
        return object ? Write(object->Type(), object->Type().FromObject(object)) : ordered_json();
    }
    case TypeKind::List:
    case TypeKind::Array: {
        ordered_json list = ordered_json::array();
        for (size_t i = 0, count = type.Count(value); i < count; ++i)
            list.push_back(Write(*type.Element, type.At(const_cast<void*>(value), i)));
        return list;
    }
    case TypeKind::Optional:
        return type.Count(value) ? Write(*type.Element, type.At(const_cast<void*>(value), 0)) : ordered_json();
    case TypeKind::Struct:
    case TypeKind::Object: {
        ordered_json record = type.Base ? Write(*type.Base, value) : ordered_json::object();
        for (const FieldDesc& field : type.Fields)
            if (field.Type->Kind != TypeKind::Opaque && !(field.Marks & NotPublic))
                record[std::string(field.Name)] = Write(*field.Type, field.In(value));
        return record;
    }
    case TypeKind::Opaque:
        break;
    }
    return nullptr;
}

void ReadText(std::string_view text, const TypeDesc& type, void* value)
{
    if (text.size() > LongestText)
        throw GameError(fmt::format("A text of {} bytes is too long", text.size()));
    Reader{.Find = {}, .IsForeign = true}.Read(json::parse(text), type, value);
}

std::string WriteText(const TypeDesc& type, const void* value, bool isIndented)
{
    return Write(type, value).dump(isIndented ? 4 : -1, ' ', false, json::error_handler_t::replace);
}

}
