#pragma once
#include "Types/TypeDesc.h"

#include <nlohmann/json_fwd.hpp>

// Records as JSON, by the tables of their types. Keys are the names of the fields. A missing key leaves the field as it is,
// an unknown one is ignored. Enumerations are numbers or names, sets of flags names joined by '|'. A record that is all numbers
// may also be a list: [1, 2] for a Vec2.
namespace Json {

// Finds the object for a Ref that is written as a name. Returns the object's number, or 0 if there is none.
using FindRef = std::function<int(const TypeDesc& target, const std::string& name)>;

// A value that does not fit its field raises GameError, which tells the path to that field.
void Read(const nlohmann::json& json, const TypeDesc& type, void* value, const FindRef& find = {});
nlohmann::ordered_json Write(const TypeDesc& type, const void* value); // public fields, in the order of the source

bool IsIdentity(const FieldDesc& field); // an object's number or type: no file sets them

// For texts from outside. They set public fields only, and cannot refer to existing objects by name. null keeps the default of a
// referenced record, empties a list, and is an absent entry inside a list. A number that is too large for a float keeps the
// default. A text that is longer than LongestText raises GameError before it is parsed.
inline constexpr size_t LongestText = 2 << 20;
void ReadText(std::string_view text, const TypeDesc& type, void* value);
template <class T> void ReadText(std::string_view text, T& value)
{
    ReadText(text, TypeOf<T>(), &value);
}
std::string WriteText(const TypeDesc& type, const void* value, bool isIndented = false);
template <class T> std::string WriteText(const T& value, bool isIndented = false)
{
    return WriteText(TypeOf<T>(), &value, isIndented);
}

}
