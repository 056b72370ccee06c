#include "Dev/Link/ZNetHelper.h"
#include "Core/Text.h"
#include "Dev/Link/ZNetSerializer.h"
#include "Dev/Link/ZNetTypeCache.h"
#include "Scene/Loop.h"
#include "Scene/Scene.h"
#include "Util/ZintStringExtensions.h"

#include <arpa/inet.h>
#include <netdb.h>
#include <unistd.h>

namespace ZNetHelper {

constexpr size_t LongestString16 = UINT16_MAX - 1;
constexpr size_t LongestString32 = MB;
constexpr std::string_view TooBig = "[Fatal]: string too big! (That's what she said, huehue)";

template <class Length>
static void WriteStringInternal(BinaryWriter& writer, std::optional<std::string_view> text, size_t longest)
{
    if (!text)
        return writer.Write(Length(STRING_NULL_ID));
    const std::string bytes = Text::Clean(*text);
    size_t kept = std::min(bytes.size(), longest);
    while ((bytes[kept] & 0xc0) == 0x80) // in the middle of a character
        --kept;
    writer.Write(Length(kept + 1));
    writer.WriteBytes({bytes.data(), kept});
}

static std::optional<std::string> ReadStringInternal(BinaryReader& reader, size_t prefix)
{
    if (prefix == STRING_NULL_ID)
        return std::nullopt;
    if (prefix - 1 > LongestString32)
        Log::Error(TooBig);
    std::string bytes;
    while (bytes.size() < std::min(prefix - 1, LongestString32))
        bytes += reader.Read<char>();
    return Text::Clean(bytes);
}

void WriteString16(BinaryWriter& writer, std::optional<std::string_view> text)
{
    WriteStringInternal<uint16_t>(writer, text, LongestString16);
}

void WriteString32(BinaryWriter& writer, std::optional<std::string_view> text)
{
    if (text && text->size() > LongestString32)
        Log::Error(TooBig);
    WriteStringInternal<uint32_t>(writer, text, LongestString32);
}

std::optional<std::string> ReadString16(BinaryReader& reader)
{
    return ReadStringInternal(reader, reader.Read<uint16_t>());
}

std::optional<std::string> ReadString32(BinaryReader& reader)
{
    return ReadStringInternal(reader, reader.Read<uint32_t>());
}

bool IsDoneReading(const BinaryReader& reader)
{
    return reader.Left() == 0;
}

std::string COLORIZE(std::string_view text, ZNetColor color)
{
    return fmt::format("<#{0}>{1}<#>", int(color), text);
}

std::string GetSizeText(int64_t sizeInBytes)
{
    if (sizeInBytes < KB)
        return fmt::format("{}b", sizeInBytes);
    const auto [unit, name] = sizeInBytes >= GB ? std::pair(GB, "gb")
        : sizeInBytes >= MB                     ? std::pair(MB, "mb")
                                                : std::pair(KB, "kb");
    return fmt::format("{}{}", std::round(double(sizeInBytes) * 100 / double(unit)) / 100, name);
}

std::optional<std::string> GetString(const AnyValue& value)
{
    return value ? std::optional(value.ToString()) : std::nullopt;
}

std::string GetMachineIP()
{
    char name[256] = "", ip[INET_ADDRSTRLEN] = "127.0.0.1";
    const addrinfo wanted{.ai_family = AF_INET};
    addrinfo* found = nullptr;
    if (gethostname(name, sizeof name - 1) == 0 && getaddrinfo(name, nullptr, &wanted, &found) == 0) {
        inet_ntop(AF_INET, &reinterpret_cast<sockaddr_in*>(found->ai_addr)->sin_addr, ip, sizeof ip);
        freeaddrinfo(found);
    }
    return ip;
}

List<std::string_view> Split(std::string_view text, char separator)
{
    List<std::string_view> pieces;
    for (size_t start = 0, end; start < text.size(); start = end + 1) {
        end = std::min(text.find(separator, start), text.size());
        if (end > start)
            pieces.push_back(text.substr(start, end - start));
    }
    return pieces;
}

bool GrepMatch(std::string_view name, std::string_view grep)
{
    return grep.empty() || std::ranges::any_of(Split(grep, '|'), [&](std::string_view alternative) {
        std::string terms(Trimmed(alternative));
        std::erase_if(terms, [](char character) { return character == '(' || character == ')'; });
        return std::ranges::all_of(Split(terms, '&'), [&](std::string_view term) { return Contains(name, Trimmed(term)); });
    });
}

bool Contains(std::string_view text, std::string_view needle)
{
    return !needle.empty() && ContainsCI(text, needle);
}

List<Ref<Object>> Grep(std::string_view search)
{
    List<Ref<Transform>> places;
    for (const Transform* root : Scene::Roots())
        root->Owner().FindAllBelow(places);
    List<Ref<Object>> found;
    for (const Ref<Transform>& place : places)
        found.push_back(&place->Owner());
    for (const Ref<Transform>& place : places)
        found.insert(found.end(), place->Owner().Components().begin(), place->Owner().Components().end());
    std::erase_if(found, [&](const Ref<Object>& item) { return !GrepMatch(GetSceneObjectGrep(*item), search); });
    return found;
}

std::string GetSceneObjectGrep(const Object& item)
{
    const auto* component = Cast<const Component>(&item);
    const std::string& name = component ? component->Name() : dynamic_cast<const SceneObject&>(item).Name;
    return ZNetTypeCache::GetNiceName(item.Type()) + " " + name;
}

// Returns an estimate of the memory that an object needs, with its texts and lists.
static int64_t MemoryOf(Object& item)
{
    size_t size = item.Type().Size;
    for (const TypeDesc* part = &item.Type(); part; part = part->Base)
        for (const FieldDesc& field : part->Fields) {
            const void* place = field.In(item.Type().FromObject(&item));
            if (field.Type->Kind == TypeKind::Text)
                size += static_cast<const std::string*>(place)->size();
            else if (field.Type->Kind == TypeKind::List)
                size += field.Type->Count(place) * field.Type->Element->Size;
        }
    return int64_t(size);
}

std::string Query(std::string_view search)
{
    List<std::pair<int64_t, std::string>> items;
    for (const Ref<Object>& item : Grep(search))
        items.emplace_back(MemoryOf(*item), GetSceneObjectGrep(*item));
    std::ranges::stable_sort(items, [](const auto& a, const auto& b) { return a.first > b.first; });

    std::string lines;
    int64_t total = 0;
    for (const auto& [size, name] : items) {
        lines += fmt::format("\n{:<32} {:<16}", COLORIZE("(mem: " + GetSizeText(size) + ")", ZNetColor::Yellow1),
            COLORIZE(name, ZNetColor::Yellow2));
        total += size;
    }
    return fmt::format("[Query] ({}) {} Matches ({})", search.empty() ? "*" : search, items.size(), GetSizeText(total)) + lines;
}

std::shared_ptr<ZNetGraph> Inspect(const AnyValue& target, std::string_view grep)
{
    if (!target)
        return nullptr;
    ZNetSerializer serializer;
    try {
        BinaryWriter writer;
        serializer.Serialize(writer, target.Type(), target, grep);
        const auto graph = std::make_shared<ZNetGraph>(serializer.GetGraphClone());
        graph->Buffer = writer.Take();
        graph->SyncVariables();
        return graph;
    } catch (const std::exception& error) {
        Log::Error(fmt::format("Failed to serialize/inspect. Error: {}\nLog: {}", error.what(), serializer.Log));
        return nullptr;
    }
}

void HardReset(Ref<SceneObject> object)
{
    if (object)
        Loop::Restart([] {}); // after this frame: the command may have come through this object
}

}
