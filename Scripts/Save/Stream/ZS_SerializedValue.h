#pragma once
#include "Core/DateTime.h"
#include "Core/List.h"

#include <map>
#include <memory>
#include <string>
#include <variant>

struct ZS_SerializedValue;
class ZS_SerializedObject;

// The kinds of value, by the byte that stands before each of them in a saved game.
enum class ZS_SerializedType : uint8_t {
    Int = 0x11,
    Long = 0x44,
    List = 0x77,
    Array = 0xAA,
    Bool = 0xBB,
    ULong = 0xC7,
    String = 0xCC,
    DateTime = 0xD7,
    Double = 0xDD,
    Object = 0xEE,
    Float = 0xFF,
};

using ZS_List = List<ZS_SerializedValue>;
struct ZS_Array; // a list of fixed length
using ZS_Dictionary = std::map<std::string, ZS_SerializedValue, std::less<>>;

// One value with its kind. Each kind keeps its content in a slot of its own, and nothing converts between the slots: a 64-bit
// number read as a 32-bit one is 0. Texts and containers are shared by the copies of a value.
struct ZS_SerializedValue {
    static constexpr float kNotInitialized = -99999; // what texts and containers give when they are read as a number

    uint64_t ValueULong = 0;
    int64_t ValueLong = 0;  // also a date's ticks
    double ValueDouble = 0; // also truth values and 32-bit numbers
    std::variant<std::monostate, std::shared_ptr<std::string>, std::shared_ptr<ZS_List>, std::shared_ptr<ZS_Array>,
        std::shared_ptr<ZS_SerializedObject>, std::shared_ptr<ZS_Dictionary>>
        ValueRaw;
    ZS_SerializedType Type{}; // 0: an empty slot, no value

    ZS_SerializedValue() = default;
    ZS_SerializedValue(int value)
        : ValueDouble(value)
        , Type(ZS_SerializedType::Int)
    {
    }
    ZS_SerializedValue(int64_t value)
        : ValueLong(value)
        , Type(ZS_SerializedType::Long)
    {
    }
    ZS_SerializedValue(uint64_t value)
        : ValueULong(value)
        , Type(ZS_SerializedType::ULong)
    {
    }
    ZS_SerializedValue(float value)
        : ValueDouble(value)
        , Type(ZS_SerializedType::Float)
    {
    }
    ZS_SerializedValue(double value)
        : ValueDouble(value)
        , Type(ZS_SerializedType::Double)
    {
    }
    ZS_SerializedValue(bool value)
        : ValueDouble(value)
        , Type(ZS_SerializedType::Bool)
    {
    }
    ZS_SerializedValue(DateTime value)
        : ValueLong(value.Ticks)
        , Type(ZS_SerializedType::DateTime)
    {
    }
    ZS_SerializedValue(std::string text);
    ZS_SerializedValue(const char* text)
        : ZS_SerializedValue(std::string(text))
    {
    }
    ZS_SerializedValue(ZS_List list);
    ZS_SerializedValue(ZS_Array array);
    ZS_SerializedValue(ZS_SerializedObject object);
    ZS_SerializedValue(ZS_Dictionary dictionary); // reads as an absent object

    // The zero value of a kind. Numbers other than truth values come as an Int; texts and containers are absent.
    static ZS_SerializedValue Default(ZS_SerializedType type);

    int AsInt() const;
    bool AsBool() const { return AsInt() == 1; }
    float AsFloat() const { return float(ValueDouble); }
    double AsDouble() const { return ValueDouble; }
    int64_t AsLong() const { return ValueLong; }
    uint64_t AsULong() const { return ValueULong; }
    DateTime AsDateTime() const; // raises an error outside of the years 1 to 9999

    // These return nullptr if the value is absent or of another kind.
    std::string* AsString() const { return Raw<std::string>(); }
    ZS_List* AsList() const { return Raw<ZS_List>(); }
    ZS_Array* AsArray() const { return Raw<ZS_Array>(); }
    ZS_SerializedObject* AsObject() const { return Raw<ZS_SerializedObject>(); }

    explicit operator int() const { return AsInt(); }
    explicit operator bool() const { return ValueDouble == 1; } // stricter than AsBool
    explicit operator float() const { return AsFloat(); }
    explicit operator double() const { return AsDouble(); }
    explicit operator int64_t() const { return AsLong(); }
    explicit operator uint64_t() const { return AsULong(); }
    explicit operator DateTime() const { return AsDateTime(); }
    explicit operator std::string() const { return AsString() ? *AsString() : std::string(); }

    bool TryGetValue(std::string_view key, ZS_SerializedValue& value) const;
    std::string ToString() const; // for logs

private:
    template <class T> T* Raw() const
    {
        const auto* shared = std::get_if<std::shared_ptr<T>>(&ValueRaw);
        return shared ? shared->get() : nullptr;
    }
};

struct ZS_Array : ZS_List {
    using ZS_List::ZS_List;
};

// A record's values by name, in the order in which they were first set.
class ZS_SerializedObject {
public:
    struct Entry {
        std::string Key;
        ZS_SerializedValue Value;
    };

    ZS_SerializedObject() = default;
    explicit ZS_SerializedObject(size_t capacity) { entries.reserve(capacity); }
    ZS_SerializedObject(std::initializer_list<Entry> values);

    void Set(std::string_view key, ZS_SerializedValue value);    // a key that exists already keeps its place
    void Append(std::string_view key, ZS_SerializedValue value); // the caller knows that the key is new

    // Returns nullptr if the key is missing. Looks at the expected place first, then everywhere.
    const ZS_SerializedValue* Find(std::string_view key, size_t expectedPlace = 0) const;
    ZS_SerializedValue ValueOrDefault(std::string_view key, const ZS_SerializedValue& defaultValue) const;
    ZS_Dictionary AsDictionary() const;

    size_t size() const { return entries.size(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }

private:
    size_t PlaceOf(std::string_view key) const; // returns size() if the key is missing

    std::vector<Entry> entries;
    std::map<std::string, size_t, std::less<>> places; // the place of each key; only filled for very large objects
};
