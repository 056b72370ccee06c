#pragma once
#include "Dev/Reflection/ZintReflectionExtensions.h"

class BinaryReader;
class BinaryWriter;
class SceneObject;
class ZNetGraph;

enum class ZNetColor : int { Red, Green, Blue, Cyan, Yellow1, Yellow2, Orange, Purple, Magenta, Count };

// Texts of the inspection link, and searches for it.
namespace ZNetHelper {

inline constexpr int STRING_NULL_ID = 0;
inline constexpr int64_t KB = 1 << 10, MB = 1 << 20, GB = 1 << 30;

// A text is written behind its length plus one; 0 means that there is no text. A text that is too long is cut between two
// characters: at 65,534 bytes, or at a megabyte and with an error in the log. Any thread may call these.
void WriteString16(BinaryWriter& writer, std::optional<std::string_view> text);
void WriteString32(BinaryWriter& writer, std::optional<std::string_view> text);
std::optional<std::string> ReadString16(BinaryReader& reader);
std::optional<std::string> ReadString32(BinaryReader& reader);
inline uint16_t TruncateSafeU16(int value)
{
    return uint16_t(std::clamp(value, 0, UINT16_MAX));
}
bool IsDoneReading(const BinaryReader& reader);

std::string COLORIZE(std::string_view text, ZNetColor color);
std::string GetSizeText(int64_t sizeInBytes); // 1.5kb
std::optional<std::string> GetString(const AnyValue& value);
std::string GetMachineIP();
List<std::string_view> Split(std::string_view text, char separator); // without empty pieces

// "a&b|c": both a and b, or c; in any letter case. An empty grep matches all.
bool GrepMatch(std::string_view name, std::string_view grep);
bool Contains(std::string_view text, std::string_view needle); // returns false for an empty needle

// Returns the active scene objects whose "Type Name" matches the search, then the components for which it does.
List<Ref<Object>> Grep(std::string_view search);
std::string GetSceneObjectGrep(const Object& item);
std::string Query(std::string_view search); // returns the same objects as a table, the largest first

std::shared_ptr<ZNetGraph> Inspect(const AnyValue& target, std::string_view grep); // returns nothing if it fails, and logs why
void HardReset(Ref<SceneObject> object); // removes all objects after this frame, and loads the start scene anew

inline bool IsNull(const AnyValue& item)
{
    return !item;
}
inline bool IsNetFun(const MemberInfo& member)
{
    return ZintReflectionExtensions::IsDefined<ZNetFunAttribute>(member);
}
inline bool IsObsolete(const MemberInfo& member)
{
    return ZintReflectionExtensions::IsDefined<ObsoleteAttribute>(member, true);
}
using ZintReflectionExtensions::IsSubclassOfRawGeneric;

template <class T> T* GetAtSafe(List<T>& list, int index)
{
    return index >= 0 && index < list.Count() ? &list[size_t(index)] : nullptr;
}
inline AnyValue GetAtSafeNonGeneric(const AnyValue& list, int index)
{
    return list.Element(size_t(index));
}
inline void SetAtSafe(const AnyValue& list, int index, const AnyValue& value)
{
    list.SetElement(size_t(index), value);
}

template <class A, class B> int CombineHashCodes(const A& a, const B& b)
{
    return int((17u * 31 + uint32_t(std::hash<A>()(a))) * 31 + uint32_t(std::hash<B>()(b)));
}
inline bool GenericEquals(const AnyValue& a, const AnyValue& b)
{
    return a == b;
}

// Adds a value at the end. A full list loses its last entry instead, and gets the new one at the front.
template <class T> void AddWrapped(List<T>& list, T value, int max)
{
    if (list.Count() < max)
        return list.push_back(std::move(value));
    list.RemoveAt(list.size() - 1);
    list.insert(list.begin(), std::move(value));
}

}
