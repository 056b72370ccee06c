#pragma once
#include "Save/Stream/BinaryReader.h"
#include "Save/Stream/BinaryWriter.h"
#include "Save/Stream/ZS_Attributes.h"
#include "Save/Stream/ZS_SerializedValue.h"
#include "Util/ZintStringExtensions.h"

#include <unordered_map>

class ZS_Tokenizer;
enum class ZS_TokenType : int;
struct TypeDesc;

// The outcome of a read.
struct ZS_Result {
    bool IsSuccessful = false;
    std::string Message;
    ZS_SerializedValue Data; // the value, as far as it was read

    static ZS_Result Success() { return {true, "Success", {}}; }
    template <class... T> static ZS_Result Failure(fmt::format_string<T...> format, T&&... arguments)
    {
        return {false, fmt::format(format, std::forward<T>(arguments)...), {}};
    }
};

template <class T>
concept ZS_Native
    = std::is_same_v<T, int> || std::is_same_v<T, int64_t> || std::is_same_v<T, uint64_t> || std::is_same_v<T, float>
    || std::is_same_v<T, double> || std::is_same_v<T, bool> || std::is_same_v<T, std::string> || std::is_same_v<T, DateTime>;

// Writes tagged values as bytes and reads them back; the base of every serializer.
class ZS_Base {
public:
    static constexpr int Null = -1;           // the count of an absent container
    static constexpr int DeepestNesting = 64; // the most levels that are read; a saved game has 7

    static void SerializeData(BinaryWriter& writer, const ZS_SerializedValue& value);

    // An unknown kind of value makes the result a failure. Bytes that end too early, or promise more than they hold, raise an
    // error.
    static ZS_Result DeserializeData(BinaryReader& reader, ZS_SerializedValue& output);

    template <ZS_Native T> static ZS_SerializedValue ConvertToData(const T& value) { return value; }
    template <ZS_Native T> static void ConvertFromData(T& output, const ZS_SerializedValue& data)
    {
        output = static_cast<T>(data);
    }

    // Reads data that people write:
    //
    //   { Name = "Rat"; Speed = 1.5f; Loot = [eReward.Gems, eReward.Gold]; Sides = eSide.Left + eSide.Right; }
    //
    // Problems are logged, and reading goes on. A value without a key, or a malformed number, raises an error.
    void ParseData(ZS_List& output, std::string_view text) const;            // appends each object
    void ParseData(ZS_SerializedValue& output, std::string_view text) const; // takes the last object, if there is any
    void AddEnums(std::span<const TypeDesc* const> types);                   // makes the names of their members known
    void AddStaticTypes(std::span<const TypeDesc* const> types);             // makes their static texts known

    // These begin behind the opening bracket, and read up to the closing one.
    void ParseObject(ZS_SerializedObject& object, ZS_Tokenizer& tokenizer, int depth = 1) const;
    void ParseArray(ZS_Array& array, ZS_Tokenizer& tokenizer, int depth = 1) const;
    void ParseList(ZS_List& list, ZS_Tokenizer& tokenizer, int depth = 1) const;

    static void Error(std::string_view message, const std::vector<TextArg>& arguments = {}); // to the log
    static void Assert(bool condition);

    static std::string ConvertSerializedValueToString(const ZS_SerializedValue& value); // for people; it cannot be read back

protected:
    // Generated code calls this for each record that it has read from text. If the record bears ZS_ParseCallbackAttribute, its
    // OnAfterParse is called, with the record's place in the text if it takes one.
    template <class T> static void AfterParse(T& record, int index)
    {
        if constexpr (requires { typename T::ZS_ParseCallback; }) {
            if constexpr (requires { record.OnAfterParse(index); })
                record.OnAfterParse(index);
            else
                record.OnAfterParse();
        }
    }

private:
    struct Names;
    template <class F> void ParseObjects(std::string_view text, F&& add) const;
    ZS_SerializedValue ParseContainer(ZS_Tokenizer& tokenizer, ZS_TokenType opening, int depth) const;
    void ParseItems(ZS_List& items, ZS_Tokenizer& tokenizer, ZS_TokenType closing, int depth) const;

    std::unordered_map<std::string, int> EnumValues; // the key is type and member in one word: "eRewardGems"
    std::unordered_map<std::string, std::string> ConstantValues;
};
