/*
 * Builds tagged values, reads them by kind and finds a record's entries by name. The constructors
 * for texts and containers start from OfKind and then fill ValueRaw; a value that stops at OfKind
 * is absent, and its pointer accessors give nullptr. An object keeps its entries in a vector and,
 * once it is large, their places in an index as well. New entries enter both through Append, and
 * nothing here removes one, so a place once found stays right.
 */
#include "Save/Stream/ZS_SerializedValue.h"

// From this many entries on, an object finds them through an index: bytes from outside can hold an object of any size.
constexpr size_t MostSearched = 100;

// Leaves ValueRaw empty, which is what makes a text or container absent. Read as a number, the
// result gives -99999, and read as a truth value, false.
static ZS_SerializedValue OfKind(ZS_SerializedType type)
{
    ZS_SerializedValue value;
    value.ValueDouble = ZS_SerializedValue::kNotInitialized;
    value.Type = type;
    return value;
}

ZS_SerializedValue::ZS_SerializedValue(std::string text)
    : ZS_SerializedValue(OfKind(ZS_SerializedType::String))
{
    ValueRaw = std::make_shared<std::string>(std::move(text));
}

ZS_SerializedValue::ZS_SerializedValue(ZS_List list)
    : ZS_SerializedValue(OfKind(ZS_SerializedType::List))
{
    ValueRaw = std::make_shared<ZS_List>(std::move(list));
}

ZS_SerializedValue::ZS_SerializedValue(ZS_Array array)
    : ZS_SerializedValue(OfKind(ZS_SerializedType::Array))
{
    ValueRaw = std::make_shared<ZS_Array>(std::move(array));
}

ZS_SerializedValue::ZS_SerializedValue(ZS_SerializedObject object)
    : ZS_SerializedValue(OfKind(ZS_SerializedType::Object))
{
    ValueRaw = std::make_shared<ZS_SerializedObject>(std::move(object));
}

// The kind is Object, but ValueRaw holds a pointer to a ZS_Dictionary, which AsObject does not
// match. TryGetValue therefore finds no key in such a value.
ZS_SerializedValue::ZS_SerializedValue(ZS_Dictionary dictionary)
    : ZS_SerializedValue(OfKind(ZS_SerializedType::Object))
{
    ValueRaw = std::make_shared<ZS_Dictionary>(std::move(dictionary));
}

ZS_SerializedValue ZS_SerializedValue::Default(ZS_SerializedType type)
{
    switch (type) {
    case ZS_SerializedType::Bool:
        return false;
    case ZS_SerializedType::Int:
    case ZS_SerializedType::Long:
    case ZS_SerializedType::ULong:
    case ZS_SerializedType::DateTime:
    case ZS_SerializedType::Double:
    case ZS_SerializedType::Float:
        return 0;
    case ZS_SerializedType::String:
    case ZS_SerializedType::List:
    case ZS_SerializedType::Array:
    case ZS_SerializedType::Object:
        return OfKind(type);
    }
    throw GameError(fmt::format("There is no kind {} of saved value", int(type)));
}

int ZS_SerializedValue::AsInt() const
{
    // A number that does not fit always gives the smallest int. Saved games may hold that value.
    const bool isInRange = ValueDouble > -2147483649.0 && ValueDouble < 2147483648.0;
    // The bounds lie one beyond the range of int because the cast drops the fraction: 2147483647.9
    // still gives 2147483647. NaN fails both comparisons and so gives the smallest int too.
    // Without the test, such casts would be undefined behaviour.
    return isInRange ? int(ValueDouble) : std::numeric_limits<int>::min();
}

DateTime ZS_SerializedValue::AsDateTime() const
{
    const DateTime time{ValueLong};
    if (!time.IsValid())
        throw GameError(fmt::format("{} ticks lie outside of the years 1 to 9999", ValueLong));
    return time;
}

bool ZS_SerializedValue::TryGetValue(std::string_view key, ZS_SerializedValue& value) const
{
    const ZS_SerializedObject* object = AsObject();
    const ZS_SerializedValue* found = object ? object->Find(key) : nullptr;
    // A miss empties the caller's value, so that nothing from an earlier lookup stays in it.
    value = found ? *found : ZS_SerializedValue();
    return found;
}

std::string ZS_SerializedValue::ToString() const
{
    // An absent container gives the text in `absent`, an empty one gives an empty text. Inner
    // lists get no brackets: a list of the two lists "a, b" and "c" prints as "a, b, c".
    const auto joined = [](const auto* items, const char* absent, auto&& text) {
        if (!items)
            return std::string(absent);
        std::vector<std::string> texts;
        for (const auto& item : *items)
            texts.push_back(text(item));
        return fmt::format("{}", fmt::join(texts, ", "));
    };
    const auto element = [](const ZS_SerializedValue& value) { return value.ToString(); };

    switch (Type) {
    case ZS_SerializedType::Int:
    case ZS_SerializedType::Bool:
    case ZS_SerializedType::Float:
    case ZS_SerializedType::Double:
        return fmt::format("{}", ValueDouble);
    case ZS_SerializedType::Long:
        return std::to_string(ValueLong);
    case ZS_SerializedType::ULong:
        return std::to_string(ValueULong);
    case ZS_SerializedType::DateTime:
        return AsDateTime().Text();
    case ZS_SerializedType::String:
        return AsString() ? *AsString() : "Null (String)";
    case ZS_SerializedType::List:
        return joined(AsList(), "Null (List)", element);
    case ZS_SerializedType::Array:
        return joined(AsArray(), "Null (Array)", element);
    case ZS_SerializedType::Object:
        return joined(AsObject(), "Null (Object)",
            [](const ZS_SerializedObject::Entry& entry) { return fmt::format("[{}, {}]", entry.Key, entry.Value.ToString()); });
    }
    return "Not Supported Type";
}

ZS_SerializedObject::ZS_SerializedObject(std::initializer_list<Entry> values)
{
    // Set and not Append, so that a key given twice stays at its first place and takes its last
    // value.
    for (const Entry& entry : values)
        Set(entry.Key, entry.Value);
}

size_t ZS_SerializedObject::PlaceOf(std::string_view key) const
{
    // The index is either empty or holds the keys of all entries, so a miss in it needs no further
    // search.
    if (!places.empty()) {
        const auto found = places.find(key);
        return found == places.end() ? entries.size() : found->second;
    }
    size_t place = 0;
    while (place < entries.size() && entries[place].Key != key)
        ++place;
    return place;
}

void ZS_SerializedObject::Set(std::string_view key, ZS_SerializedValue value)
{
    const size_t place = PlaceOf(key);
    if (place < entries.size())
        entries[place].Value = std::move(value);
    else
        Append(key, std::move(value));
}

void ZS_SerializedObject::Append(std::string_view key, ZS_SerializedValue value)
{
    entries.push_back({std::string(key), std::move(value)});
    // The 100th entry brings all keys into the index at once, and each later one adds its own. For
    // a repeated key emplace keeps the first place, which is also the one that the search from the
    // front would find.
    if (entries.size() == MostSearched) {
        for (size_t i = 0; i < entries.size(); ++i)
            places.emplace(entries[i].Key, i);
    } else if (entries.size() > MostSearched) {
        places.emplace(key, entries.size() - 1);
    }
}

const ZS_SerializedValue* ZS_SerializedObject::Find(std::string_view key, size_t expectedPlace) const
{
    // A wrong guess costs one comparison before the search. The returned pointer holds only until
    // the next Append, which may move the entries.
    const size_t place = expectedPlace < entries.size() && entries[expectedPlace].Key == key ? expectedPlace : PlaceOf(key);
    return place < entries.size() ? &entries[place].Value : nullptr;
}

ZS_SerializedValue ZS_SerializedObject::ValueOrDefault(std::string_view key, const ZS_SerializedValue& defaultValue) const
{
    const ZS_SerializedValue* value = Find(key);
    // A key that is present with an absent value gives that value, not the default.
    return value ? *value : defaultValue;
}

ZS_Dictionary ZS_SerializedObject::AsDictionary() const
{
    ZS_Dictionary dictionary;
    for (const Entry& entry : entries)
        dictionary.emplace(entry.Key, entry.Value);
    return dictionary;
}
