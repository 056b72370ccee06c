#pragma once
#include "Save/BinaryReader.h"
#include "Save/BinaryWriter.h"
#include "Save/ZS_SerializedValue.h"

// The outcome of a read.
struct ZS_Result {
    bool IsSuccessful = false;
    std::string Message;
    ZS_SerializedValue Data; // what the caller's slot holds at the end

    static ZS_Result Success() { return {true, "Success", {}}; }
    template <class... T> static ZS_Result Failure(fmt::format_string<T...> format, T&&... arguments)
    {
        return {false, fmt::format(format, std::forward<T>(arguments)...), {}};
    }
};

template <class T>
concept ZS_Native = std::is_same_v<T, int> || std::is_same_v<T, int64_t> || std::is_same_v<T, uint64_t> || std::is_same_v<T, float>
    || std::is_same_v<T, double> || std::is_same_v<T, bool> || std::is_same_v<T, std::string> || std::is_same_v<T, DateTime>;

// Writes tagged values as bytes and reads them back; the base of every serializer. It also reads and writes a form of them in
// text, for data that people edit.
class ZS_Base {
public:
    static constexpr int Null = -1; // the count of an absent container
    static constexpr int DeepestNesting = 64; // of what is read; a saved game needs 7

    static void SerializeData(BinaryWriter& writer, const ZS_SerializedValue& value);

    // An unknown kind of value makes the result a failure. Bytes that end too early or promise more than they hold raise an error.
    static ZS_Result DeserializeData(BinaryReader& reader, ZS_SerializedValue& output);

    template <ZS_Native T> static ZS_SerializedValue ConvertToData(const T& value) { return value; }
    template <ZS_Native T> static void ConvertFromData(T& output, const ZS_SerializedValue& data) { output = static_cast<T>(data); }
};
