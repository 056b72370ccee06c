#pragma once
#include "Core/List.h"
#include "Core/Ref.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

// What the program knows of its own types. Tools/TypeGen reads the headers during the build and writes the tables, so that
// a field is written once, in its struct, and everything that walks fields follows: saved games, templates, settings,
// the inspector.

// Marks on fields, written in front of them. Read by TypeGen; they change nothing in the program itself.
#define TYPE_MARK(NAME) [[clang::annotate("mark:" #NAME)]]
#define NOT_SAVED TYPE_MARK(NotSaved)       // not part of the saved game, and not shown by the inspector
#define HIDDEN_FROM_SAVE TYPE_MARK(Ignored) // not part of the saved game, yet shown by the inspector
#define NOT_INSPECTED TYPE_MARK(NotInspected)
#define OBSOLETE TYPE_MARK(Obsolete)           // kept for old saved games
#define NOT_RELOADED TYPE_MARK(NotReloaded)    // starts anew when the code is reloaded
#define MAY_BE_UNBOUND TYPE_MARK(MayBeUnbound) // a view may lack this member
#define NOT_COPIED TYPE_MARK(NotCopied)        // a copied component starts with its default
#define CALLABLE TYPE_MARK(Callable)           // a public function without parameters that tools may call by its name
#define NOT_FROM_FILE TYPE_MARK(NotFromFile)   // settings in JSON never set it

enum FieldMarks : uint32_t {
    NoMarks = 0,
    NotPublic = 1,
    NotSaved = 2,
    Ignored = 4,
    NotInspected = 8,
    Obsolete = 16,
    NotReloaded = 32,
    MayBeUnbound = 64,
    NotCopied = 128,
    NotFromFile = 256,
};

enum class TypeKind : uint8_t {
    Opaque, // callbacks, pointers and whatever else has no value that could be written down
    Bool,
    Integer, // of Size bytes, IsSigned
    Float,
    Double,
    Text,   // std::string
    Enum,   // an integer of Size bytes with Values
    Struct, // a value with Fields
    Object, // a thing with an identity and Fields; held only through Ref
    Ref,    // the number of an Element
    List,   // growing, of Element
    Array,  // of a fixed number of Element
    Optional,
};

struct TypeDesc;

struct FieldDesc {
    std::string_view Name;
    const TypeDesc* Type;
    uint32_t Offset;
    uint32_t Marks;

    void* In(void* object) const { return static_cast<char*>(object) + Offset; }
    const void* In(const void* object) const { return static_cast<const char*>(object) + Offset; }
};

// A function that is marked as CALLABLE. The result, if any, is written as a value of its type.
struct FunctionDesc {
    std::string_view Name;
    const TypeDesc* Result; // nullptr: nothing
    void (*Call)(void* object, void* result);
};

// A public static member.
struct ConstantDesc {
    std::string_view Name;
    std::string (*Text)(); // its text now; nullptr when it holds something else
};

struct EnumValue {
    std::string_view Name;
    int64_t Value;
};

struct TypeDesc {
    std::string_view Name;   // as written in the source: "SavedTimer", "List<int>"
    std::string_view Module; // "Engine" or "Game"
    TypeKind Kind = TypeKind::Opaque;
    bool IsSigned = false;
    bool IsAbstract = false;
    uint32_t Size = 0;
    const TypeDesc* Base = nullptr;
    const TypeDesc* Element = nullptr; // of lists, arrays, optionals; what a Ref refers to
    std::span<const FieldDesc> Fields; // own ones, in the order of the source
    std::span<const FunctionDesc> Functions;
    std::span<const ConstantDesc> Constants;
    std::span<const EnumValue> Values;

    // What can be done with a value; nullptr where it cannot.
    void (*Construct)(void* memory) = nullptr;
    void (*Destroy)(void* value) = nullptr;
    void (*Copy)(void* to, const void* from) = nullptr;
    Object* (*Make)() = nullptr;                   // a new object of this type, with its defaults
    void* (*FromObject)(Object* object) = nullptr; // the address that field offsets count from
    size_t (*Count)(const void* list) = nullptr;   // lists, arrays, optionals
    void* (*At)(void* list, size_t index) = nullptr;
    void (*Resize)(void* list, size_t count) = nullptr; // lists and optionals; new elements have their defaults
    bool (*IsAbsent)(const void* list) = nullptr;       // growing lists only
    void (*SetAbsent)(void* list) = nullptr;

    bool Is(const TypeDesc& other) const
    {
        for (const TypeDesc* type = this; type; type = type->Base)
            if (type == &other)
                return true;
        return false;
    }
    const FieldDesc* FindField(std::string_view name) const; // also of the bases
    std::string_view NameOf(int64_t value) const;            // of an enumeration; empty when no member has it
    std::optional<int64_t> ValueOf(std::string_view name) const;
};

namespace Types {

// Every described type in a fixed order, the engine's first.
std::span<const TypeDesc* const> All();
const TypeDesc* Find(std::string_view name);
void Add(TypeDesc& type); // for the generated tables

template <class T> struct Storage {
    static constinit inline TypeDesc Desc{};
};
template <class T> void DescribeValue(TypeDesc& type);

const TypeDesc& Opaque();
template <class T, size_t N> using PlainArray = T[N];

// For the generated tables: the description of a type that is about to get its fields.
template <class T> TypeDesc& Described(std::string_view name, std::string_view module);

}

// The description of a type. The address is the type's identity.
template <class T> const TypeDesc& TypeOf()
{
    TypeDesc& type = Types::Storage<T>::Desc;
    if (!type.Size) [[unlikely]]
        Types::DescribeValue<T>(type);
    return type;
}

// "Midtown" for eLevel::Midtown; the decimal number when no member has the value.
template <class E>
    requires std::is_enum_v<E>
std::string EnumName(E value)
{
    const std::string_view name = TypeOf<E>().NameOf(int64_t(value));
    return name.empty() ? std::to_string(int64_t(value)) : std::string(name);
}
template <class E>
    requires std::is_enum_v<E>
std::optional<E> ParseEnum(std::string_view name)
{
    const auto value = TypeOf<E>().ValueOf(name);
    return value ? std::optional(E(*value)) : std::nullopt;
}

#include "Types/DescribeValue.inl"
