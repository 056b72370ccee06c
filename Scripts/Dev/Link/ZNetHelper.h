#pragma once
#include "Dev/Reflection/ZintReflectionExtensions.h"

class BinaryReader;
class BinaryWriter;
class SceneObject;
class ZNetGraph;

enum class ZNetColor : int { Red, Green, Blue, Cyan, Yellow1, Yellow2, Orange, Purple, Magenta, Count };

// The text side of the inspection link, and its searches.
namespace ZNetHelper {

inline constexpr int STRING_NULL_ID = 0;
inline constexpr int64_t KB = 1 << 10, MB = 1 << 20, GB = 1 << 30;

// Behind their length plus one; 0 is no text at all. What is too long is cut between two characters: at 65,534 bytes, or at a
// megabyte and with an error. Any thread may write: there is no shared buffer.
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
bool Contains(std::string_view text, std::string_view needle); // an empty one is never contained

// Of the active scene objects, then of their components, by "Type Name".
List<Ref<Object>> Grep(std::string_view search);
std::string GetSceneObjectGrep(const Object& item);
std::string Query(std::string_view search); // the same as a table, largest first

std::shared_ptr<ZNetGraph> Inspect(const AnyValue& target, std::string_view grep); // a failure is logged, and gives none
void HardReset(Ref<SceneObject> object); // it goes with all others after this frame, and the start scene is loaded anew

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

// A full list loses its last entry, and takes the new one first.
template <class T> void AddWrapped(List<T>& list, T value, int max)
{
    if (list.Count() < max)
        return list.push_back(std::move(value));
    list.RemoveAt(list.size() - 1);
    list.insert(list.begin(), std::move(value));
}

}
