#pragma once
#include "Core/Base64.h"
#include "Core/List.h"
#include "Types/Json.h"

#include <span>
#include <sstream>
#include <string>

// Converts records to JSON and back. A text that does not fit the record raises GameError.
template <class T> std::string ToJson(const T& value, bool prettyPrint = false)
{
    return Json::WriteText(value, prettyPrint);
}
template <class T> std::string ToJson(const Ref<T>& object, bool prettyPrint = false)
{
    return Json::WriteText(object->Type(), object->Type().FromObject(object.Get()), prettyPrint);
}
template <class T> T FromJson(std::string_view json)
{
    T value{};
    Json::ReadText(json, value);
    return value;
}
template <class T>
    requires std::is_base_of_v<Object, T>
Ref<T> FromJson(std::string_view json)
{
    const Ref<T> object = New<T>();
    Json::ReadText(json, TypeOf<T>(), object.Get());
    return object;
}

// Returns a deep copy of everything that is written to JSON.
template <class T> T DeepCopyJson(const T& value)
{
    return FromJson<T>(ToJson(value));
}
template <class T> Ref<T> DeepCopyJson(const Ref<T>& object)
{
    return FromJson<T>(ToJson(object));
}
template <class T> T DeepCopy(const T& value)
{
    return DeepCopyJson(value);
}
template <class T> std::vector<uint8_t> ToByteArray(const T& value)
{
    const std::string json = ToJson(value);
    return {json.begin(), json.end()};
}

// Bytes as Base64
inline std::string GetString(std::span<const uint8_t> bytes)
{
    return Base64::Encode(bytes);
}
inline std::vector<uint8_t> GetBytes(std::string_view text)
{
    return Base64::Decode(text);
}

inline void Reset(std::stringstream& stream)
{
    stream.str({});
    stream.clear();
}
inline std::string& Clear(std::string& builder)
{
    builder.clear();
    return builder;
}

// Dictionaries of any kind
template <class Map>
    requires requires { typename Map::mapped_type; }
bool IsNullOrEmpty(const Map& map)
{
    return map.empty();
}
template <class Map>
    requires requires { typename Map::mapped_type; }
auto ValueOrDefault(const Map& map, const typename Map::key_type& key, typename Map::mapped_type defaultValue = {})
{
    const auto found = map.find(key);
    return found == map.end() ? defaultValue : found->second;
}

template <class T, class F>
    requires std::predicate<F, const T&>
bool Contains(const List<T>& list, F&& predicate)
{
    return std::any_of(list.begin(), list.end(), predicate);
}
template <class T, class F>
    requires std::predicate<F, const T&>
int GetIndex(const List<T>& array, F&& predicate)
{
    const auto found = std::find_if(array.begin(), array.end(), predicate);
    return found == array.end() ? -1 : int(found - array.begin());
}
