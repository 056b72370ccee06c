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

// Marks, written in front of a member or behind the word "class". Read by TypeGen; they change nothing in the program itself.
#define TYPE_MARK(NAME) [[clang::annotate("mark:" #NAME)]]
#define NOT_SAVED TYPE_MARK(NotSaved)       // not part of the saved game, and not shown by the inspector
#define HIDDEN_FROM_SAVE TYPE_MARK(Ignored) // not part of the saved game, yet shown by the inspector
#define NOT_INSPECTED TYPE_MARK(NotInspected)
#define OBSOLETE TYPE_MARK(Obsolete)           // kept for old saved games
#define NOT_RELOADED TYPE_MARK(NotReloaded)    // starts anew when the code is reloaded
#define MAY_BE_UNBOUND TYPE_MARK(MayBeUnbound) // a view may lack this member
#define NOT_COPIED TYPE_MARK(NotCopied)        // a copied component starts with its default
#define CALLABLE TYPE_MARK(Callable)           // a function or property that the inspector offers
#define DESCRIBED TYPE_MARK(Described)         // a function that tools find by its name; any other mark does that too
#define PROPERTY TYPE_MARK(Property)           // X(), GetX() or IsX(): a value that is written with SetX, if that exists
#define NOT_FROM_FILE TYPE_MARK(NotFromFile)   // settings in JSON never set it
#define MAY_HAVE_GAPS TYPE_MARK(MayHaveGaps)   // a list whose empty places mean something

// A mark with values of its own: MARKED(NoteAttribute{.Value = "in seconds"}).
#define MARKED(...) [[clang::annotate("attribute:" #__VA_ARGS__)]]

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
    Callable = 512,
    StaticMember = 1024,
    ConstMember = 2048,
    MayHaveGaps = 4096,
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
    Array,  // of Element. Its length is fixed, or chosen when the array is made: it then has a Resize
    Optional,
};

struct TypeDesc;

// What MARKED has put on a type or member.
struct AttributeDesc {
    const TypeDesc* Type;
    const void* Value;
};

struct FieldDesc {
    std::string_view Name;
    const TypeDesc* Type;
    uint32_t Offset;
    uint32_t Marks;
    uint32_t Layout = 0; // of an opaque value: see TypeDesc::Layout
    std::span<const AttributeDesc> Attributes;

    void* In(void* object) const { return static_cast<char*>(object) + Offset; }
    const void* In(const void* object) const { return static_cast<const char*>(object) + Offset; }
};

struct ParameterDesc {
    std::string_view Name;
    const TypeDesc* Type;
};

// A function that carries a mark. The result, if any, is assigned to a value of its type.
struct FunctionDesc {
    std::string_view Name;
    const TypeDesc* Result = nullptr; // nullptr: it returns nothing
    void (*Call)(void* object, void* const* arguments, void* result) = nullptr;
    uint32_t Marks = NoMarks;
    std::span<const ParameterDesc> Parameters;
    std::span<const AttributeDesc> Attributes;
};

struct PropertyDesc {
    std::string_view Name;
    FunctionDesc Getter; // carries the marks
    FunctionDesc Setter; // without a Call when there is none
};

// A variable that a header defines, in a class or outside of all.
struct StaticDesc {
    std::string_view Owner; // its class or namespace
    std::string_view Module;
    FieldDesc Field;
    void* Address;
};

// A public static member.
struct ConstantDesc {
    std::string_view Name;
    std::string (*Text)(); // returns its present text; nullptr when the member is no text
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
    uint32_t Marks = NoMarks;
    uint32_t Layout = 0; // a hash of all that compiled code takes for granted: fields, bases, virtual functions, values
    const TypeDesc* Base = nullptr;
    std::string_view TemplateBase; // "ZintPool<BounceJuice>", between this type and Base. Its fields count as own ones
    std::span<const TypeDesc* const> Interfaces; // the bases after the first
    const TypeDesc* Element = nullptr;           // of lists, arrays, optionals; what a Ref refers to
    std::span<const FieldDesc> Fields;           // own ones, in the order of the source
    std::span<const FunctionDesc> Functions;
    std::span<const PropertyDesc> Properties;
    std::span<const AttributeDesc> Attributes;
    std::span<const ConstantDesc> Constants;
    std::span<const EnumValue> Values;

    // Operations on a value; nullptr where the type does not allow it.
    void (*Construct)(void* memory) = nullptr;
    void (*Destroy)(void* value) = nullptr;
    void (*Copy)(void* to, const void* from) = nullptr;
    void (*Swap)(void* a, void* b) = nullptr;      // opaque fields only
    std::string (*Text)(void* value) = nullptr;    // its own ToString
    Object* (*Make)() = nullptr;                   // a new object of this type, with its defaults
    Object* (*MakeAt)(void* memory) = nullptr;     // the same, in the memory of an earlier object
    void* (*FromObject)(Object* object) = nullptr; // the address that field offsets count from
    size_t (*Count)(const void* list) = nullptr;   // lists, arrays, optionals
    void* (*At)(void* list, size_t index) = nullptr;
    void (*Resize)(void* list, size_t count) = nullptr; // lists and optionals; new elements have their defaults
    bool (*IsAbsent)(const void* list) = nullptr;       // growing lists only
    void (*SetAbsent)(void* list) = nullptr;
    void (*AfterRestore)(void* value) = nullptr; // to be called after its fields were read from a file

    static int& IdIn(void* ref) { return *static_cast<int*>(ref); } // the number that a Ref holds
    static int IdIn(const void* ref) { return *static_cast<const int*>(ref); }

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
std::span<const StaticDesc> Statics();

// For the generated tables.
void Add(const TypeDesc& type);
void Add(const StaticDesc& variable);

// The tables of one build of a module. Take removes them from the program's, so that those of the next build can be added.
struct Tables {
    std::vector<const TypeDesc*> Types;
    std::vector<StaticDesc> Statics;
};
Tables Take(std::string_view module);
void Put(const Tables& tables);

template <class T> struct Storage {
    static constinit inline TypeDesc Desc{};
};
template <class T> void DescribeValue(TypeDesc& type);

const TypeDesc& Opaque();
template <class T, size_t N> using PlainArray = T[N];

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
std::optional<E> FindEnum(std::string_view name)
{
    const auto value = TypeOf<E>().ValueOf(name);
    return value ? std::optional(E(*value)) : std::nullopt;
}

#include "Types/DescribeValue.inl"
