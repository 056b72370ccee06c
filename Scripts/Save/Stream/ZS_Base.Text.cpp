/*
 * Reads texts of nested objects, lists and arrays into serialized values, and turns values into
 * text. ParseData looks for opening braces and hands them to ParseContainer, which picks the
 * parser for the bracket; the parsers call ParseContainer again for containers inside. They all
 * draw from one tokenizer, so each has to consume its own closing bracket before it returns. Enum
 * members and constants are looked up during parsing, so AddEnums and AddStaticTypes have to run
 * first.
 */
#include "Save/Stream/ZS_Base.h"
#include "Save/Stream/ZS_Tokenizer.h"

#include <charconv>

void ZS_Base::Error(std::string_view message, const std::vector<TextArg>& arguments)
{
    Log::Error(Formatted(message, arguments));
}

// Logs through Error and has no throw of its own, so callers that cannot go on throw after it.
void ZS_Base::Assert(bool condition)
{
    if (!condition)
        Error("Assertion failure");
}

// The whole text must be one number that fits T. For an int, 12x stops before the end and
// 3000000000 is out of range, so both raise an error.
template <class T> static T Number(const std::string& text)
{
    T number{};
    const char* end = text.data() + text.size();
    const auto [stop, failure] = std::from_chars(text.data(), end, number);
    if (failure != std::errc() || stop != end)
        throw GameError("Not a number: " + text);
    return number;
}

static bool IsValue(ZS_TokenType type)
{
    // Relies on the order of ZS_TokenType: the kinds from Float to String must stay together, and
    // Value treats those it has no case for as text.
    return type >= ZS_TokenType::Float && type <= ZS_TokenType::String;
}

static ZS_SerializedValue Value(const ZS_Token& token)
{
    switch (token.Type) {
    case ZS_TokenType::Int:
        return Number<int>(token.Content);
    case ZS_TokenType::Float:
        return Number<float>(token.Content);
    case ZS_TokenType::Bool:
        return token.Content == "true";
    default:
        return token.Content;
    }
}

// Reads names with a dot, word by word: adds up the values of enumeration members, and finds constant texts.
struct ZS_Base::Names {
    const ZS_Base& Known;
    std::string Prefix;
    bool IsAfterDot = false;
    int Sum = 0;
    // Tells a sum of 0 from no member at all, so that a member with the value 0 is stored too.
    bool HasSum = false;

    // Takes the next word. Returns the constant text whose name is now complete, or nullptr.
    const std::string* Add(const std::string& word)
    {
        const std::string* constant = nullptr;
        if (IsAfterDot) {
            Assert(!Prefix.empty());
            // The joined name has no dot, like the keys that AddEnums and AddStaticTypes make:
            // Color.Red is looked up as ColorRed.
            const std::string name = Prefix + word;
            if (const auto value = Known.EnumValues.find(name); value != Known.EnumValues.end()) {
                // Members add up until TakeSum is called: values of 1 and 4 give 5, and a member
                // named twice counts twice.
                Sum += value->second;
                HasSum = true;
            } else if (const auto text = Known.ConstantValues.find(name); text != Known.ConstantValues.end()) {
                constant = &text->second;
            } else {
                Error("Parse error: Expected enum or constant. Got an unknown: " + name);
            }
        }
        // Any word may be the type name in front of a following dot, so it is kept even if it was
        // just looked up itself.
        Prefix = word;
        IsAfterDot = false;
        return constant;
    }
    int TakeSum()
    {
        HasSum = false;
        return std::exchange(Sum, 0);
    }
};

// Expects that the opening bracket was read already. The depth is the number of containers around
// this one, starting with 0 in ParseObjects. So DeepestNesting containers may lie inside each
// other, and one more raises an error, which bounds the recursion.
ZS_SerializedValue ZS_Base::ParseContainer(ZS_Tokenizer& tokenizer, ZS_TokenType opening, int depth) const
{
    if (depth == DeepestNesting)
        throw GameError("Values are nested too deeply");
    if (opening == ZS_TokenType::LBrace) {
        ZS_SerializedObject object;
        ParseObject(object, tokenizer, depth + 1);
        return object;
    }
    if (opening == ZS_TokenType::LAngleBracket) {
        ZS_List list;
        ParseList(list, tokenizer, depth + 1);
        return list;
    }
    ZS_Array array;
    ParseArray(array, tokenizer, depth + 1);
    return array;
}

void ZS_Base::ParseArray(ZS_Array& array, ZS_Tokenizer& tokenizer, int depth) const
{
    array.clear();
    ParseItems(array, tokenizer, ZS_TokenType::RBracket, depth);
}

void ZS_Base::ParseList(ZS_List& list, ZS_Tokenizer& tokenizer, int depth) const
{
    list.clear();
    ParseItems(list, tokenizer, ZS_TokenType::RAngleBracket, depth);
}

// The first word becomes the key, and later words of the entry go to names. In "mode = Color.Red;"
// mode is the key, Color becomes the prefix, Red adds its number to the sum, and the semicolon
// stores the sum under mode.
void ZS_Base::ParseObject(ZS_SerializedObject& object, ZS_Tokenizer& tokenizer, int depth) const
{
    std::optional<std::string> key;
    Names names{*this};
    const auto store = [&](ZS_SerializedValue value) {
        Assert(key.has_value());
        if (!key)
            throw GameError("A value without a key: " + value.ToString());
        object.Set(*key, std::move(value));
    };

    for (;;) {
        const ZS_Token token = tokenizer.GetToken();
        if (IsValue(token.Type)) {
            store(Value(token));
            // A plain value completes its entry, so the next word is a new key even without a
            // semicolon.
            key.reset();
            continue;
        }
        switch (token.Type) {
        case ZS_TokenType::EOS:
            // Entries that were stored before the text ran out stay in the object.
            tokenizer.ReportOpen("object");
            return;
        case ZS_TokenType::RBrace:
            return;
        case ZS_TokenType::Identifier:
            if (!key)
                key = token.Content;
            else if (const std::string* constant = names.Add(token.Content))
                store(*constant);
            break;
        case ZS_TokenType::Equals:
            // Stores nothing; the value that follows does so, under the key kept until then.
            Assert(key.has_value());
            break;
        case ZS_TokenType::LBrace: // the key stays until the next semicolon
            store(ParseContainer(tokenizer, token.Type, depth));
            break;
        case ZS_TokenType::LBracket:
        case ZS_TokenType::LAngleBracket:
            store(ParseContainer(tokenizer, token.Type, depth));
            key.reset();
            break;
        case ZS_TokenType::Dot:
            names.IsAfterDot = true;
            break;
        case ZS_TokenType::Semicolin:
            // Further members may follow the first, so their sum is complete only at the
            // semicolon.
            if (names.HasSum)
                store(names.TakeSum());
            key.reset();
            break;
        case ZS_TokenType::Unknown:
            Error("Unknown token: " + token.Content);
            break;
        default:
            break;
        }
    }
}

// Commas matter only for enum sums; other items are appended as soon as they are read. If
// Color.Red is 1 and Color.Blue is 4, the text "Color.Red Color.Blue, 7" becomes the items 5 and
// 7.
void ZS_Base::ParseItems(ZS_List& items, ZS_Tokenizer& tokenizer, ZS_TokenType closing, int depth) const
{
    Names names{*this};
    for (;;) {
        const ZS_Token token = tokenizer.GetToken();
        const bool isEnd = token.Type == closing || token.Type == ZS_TokenType::EOS;
        // Must come before the return below, or a sum in front of the closing bracket would be
        // lost.
        if ((isEnd || token.Type == ZS_TokenType::Comma) && names.HasSum)
            items.push_back(names.TakeSum());
        if (token.Type == ZS_TokenType::EOS)
            tokenizer.ReportOpen("list");
        if (isEnd)
            return;

        if (IsValue(token.Type)) {
            items.push_back(Value(token));
        } else if (token.Type == ZS_TokenType::Identifier) {
            if (const std::string* constant = names.Add(token.Content))
                items.push_back(*constant);
        } else if (token.Type == ZS_TokenType::Dot) {
            names.IsAfterDot = true;
        } else if (token.Type == ZS_TokenType::LBrace || token.Type == ZS_TokenType::LBracket
            || token.Type == ZS_TokenType::LAngleBracket) {
            items.push_back(ParseContainer(tokenizer, token.Type, depth));
        }
    }
}

// Skips tokens outside of braces, so a name in front of an object has no effect. ParseContainer
// reads through the closing brace, and the search goes on behind it.
template <class F> void ZS_Base::ParseObjects(std::string_view text, F&& add) const
{
    ZS_Tokenizer tokenizer(text);
    for (ZS_Token token = tokenizer.GetToken(); token.Type != ZS_TokenType::EOS; token = tokenizer.GetToken())
        if (token.Type == ZS_TokenType::LBrace)
            add(ParseContainer(tokenizer, token.Type, 0));
}

void ZS_Base::ParseData(ZS_List& output, std::string_view text) const
{
    // Appends, so values that output held before stay in front.
    ParseObjects(text, [&](ZS_SerializedValue object) { output.push_back(std::move(object)); });
}

void ZS_Base::ParseData(ZS_SerializedValue& output, std::string_view text) const
{
    // Each object replaces the one before it, so the last one remains. Without any object, output
    // is left as it was.
    ParseObjects(text, [&](ZS_SerializedValue object) { output = std::move(object); });
}

static std::string ShortName(const TypeDesc& type)
{
    // Game::Color becomes Color, and a name without a colon stays whole.
    const size_t end = type.Name.rfind(':');
    return std::string(type.Name.substr(end == type.Name.npos ? 0 : end + 1));
}

void ZS_Base::AddEnums(std::span<const TypeDesc* const> types)
{
    // The key holds only the short type name, so if two types produce the same key, the later
    // number replaces the earlier one.
    for (const TypeDesc* type : types)
        for (const EnumValue& value : type->Values)
            EnumValues[ShortName(*type) + std::string(value.Name)] = int(value.Value);
}

void ZS_Base::AddStaticTypes(std::span<const TypeDesc* const> types)
{
    for (const TypeDesc* type : types) {
        for (const FieldDesc& field : type->Fields) {
            // Only constants can be registered: fields marked NotPublic are passed over, and any
            // other field raises an error.
            if (field.Marks & NotPublic)
                continue;
            Assert(false);
            throw GameError(fmt::format("{}.{} is no static text", type->Name, field.Name));
        }
        for (const ConstantDesc& constant : type->Constants) {
            // A constant without a function for its text is logged but still entered, so parsing
            // knows its name.
            Assert(constant.Text);
            ConstantValues[ShortName(*type) + std::string(constant.Name)] = constant.Text ? constant.Text() : "";
        }
    }
}

// Works together with ConvertSerializedValueToString, which calls it again for nested lists. If
// items is null, only the two brackets remain.
static std::string Joined(const ZS_List* items, char opening, char closing)
{
    std::string text(1, opening);
    for (size_t i = 0; items && i < items->size(); ++i)
        text += (i ? ", " : "") + ZS_Base::ConvertSerializedValueToString((*items)[i]);
    return text + closing;
}

std::string ZS_Base::ConvertSerializedValueToString(const ZS_SerializedValue& value)
{
    switch (value.Type) {
    case ZS_SerializedType::Int:
        return std::to_string(value.AsInt());
    case ZS_SerializedType::Float:
        return fmt::format("{}", value.AsFloat());
    case ZS_SerializedType::Bool:
        return value.AsBool() ? "True" : "False";
    case ZS_SerializedType::Long:
    case ZS_SerializedType::ULong:
    case ZS_SerializedType::Double:
    case ZS_SerializedType::DateTime:
        return value.ToString();
    case ZS_SerializedType::String:
        return value.AsString() ? *value.AsString() : "";
    case ZS_SerializedType::List:
        return Joined(value.AsList(), '<', '>');
    case ZS_SerializedType::Array:
        return Joined(value.AsArray(), '[', ']');
    case ZS_SerializedType::Object: {
        std::string text;
        // Entries a = 1 and b = 2 give one line each, with a tab in front and a comma after the
        // first. Nested objects get no deeper tabs.
        if (const ZS_SerializedObject* object = value.AsObject())
            for (const auto& [key, item] : *object)
                text += (text.empty() ? "\t" : ",\n\t") + key + " = " + ConvertSerializedValueToString(item);
        return "{\n" + text + (text.empty() ? "}\n" : "\n}\n");
    }
    }
    return {};
}
