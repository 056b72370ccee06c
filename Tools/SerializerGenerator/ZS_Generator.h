#pragma once
#include "Types/TypeDesc.h"
#include "Util/ZintStringExtensions.h"
#include "Util/ZintUtils.h"

enum class ZS_GeneratorOptions : int {
    Default = 0,
    GenerateReadable = 1, // also writes functions for the text form
};

// Collects lines of source, indented by the blocks that are open.
class ZS_IndentedWriter {
public:
    // Closes its block when it is destroyed.
    class Scope {
    public:
        explicit Scope(ZS_IndentedWriter& writer)
            : writer(writer)
        {
        }
        Scope(const Scope&) = delete;
        ~Scope() { writer.Dispose(); }

    private:
        ZS_IndentedWriter& writer;
    };

    // Fills placeholders such as {0} only if there are arguments. In such a line, braces that belong to the source are doubled.
    void Write(std::string_view line, const std::vector<TextArg>& arguments = {});
    [[nodiscard]] Scope Block(std::string_view head, const std::vector<TextArg>& arguments = {});
    [[nodiscard]] Scope BlockNL(std::string_view head, const std::vector<TextArg>& arguments = {}); // and an empty line after it
    void Dispose();

    std::string Content;

private:
    void InternalBlock(std::string_view head, const std::vector<TextArg>& arguments, bool extraNewline);
    std::string GetIndentation() const { return std::string(size_t(IndentLevel) * 4, ' '); }

    int IndentLevel = 0;
    std::vector<bool> ExtraNewlines;
};

// Writes the source of a serializer, with functions for the given types and for all types of their saved fields.
// ZintSerializer does the same work at run time, from the type tables; tests compare the two.
class ZS_Generator {
public:
    using TypeList = List<const TypeDesc*>;

    static inline ZS_GeneratorOptions Options = ZS_GeneratorOptions::Default;
    static inline ZS_IndentedWriter Indent; // never emptied: the next source is written behind the last one

    // customUsings are the headers that the source includes.
    static std::string GenerateTypesCode(
        const std::string& serializerName, const TypeList& userTypes, const List<std::string>& customUsings);
    static const std::string& GeneratedCode() { return Indent.Content; }
    static bool HasOption(ZS_GeneratorOptions option) { return int(Options) & int(option); }

    // Returns the given types and all types that their saved fields need, each once, but no base types.
    static TypeList ResolveTypeDependencies(const TypeList& userTypes);
    static List<const FieldDesc*> GetTypeFields(const TypeDesc& type);

    static const TypeList& BaseTypes(); // the types that ZS_Base converts by itself

    // These return the first lines of the functions for a type.
    static std::string GetSerializeStub(std::string_view typeName);
    static std::string GetDeserializeStub(std::string_view typeName);
    static std::string GetConvertToDataStub(std::string_view typeName);
    static std::string GetConvertFromDataStub(std::string_view typeName);

    template <class T> static void GenerateObjectCode() { GenerateObjectCode(TypeOf<T>()); }
    static void GenerateFromToString(const std::string& typeName); // functions that write and read Base64
    template <class T> static void GenerateFromToString() { GenerateFromToString(std::string(TypeOf<T>().Name)); }

    template <class A, class B> static int CombineHashCodes(const A& a, const B& b) { return ZintUtils::CombineHashCodes(a, b); }

private:
    static void ResolveTypeDependency(const TypeDesc& type, TypeList& found);
    static void GenerateUsings(const List<std::string>& customUsings);
    static void GenerateTypeCode(const TypeDesc& type);
    static void GenerateSerializeDeserializeCliche(const std::string& typeName);
    static void GenerateObjectCode(const TypeDesc& type);
    static void GenerateReadableCode(const TypeDesc& type);
    static void GenerateListCode(const TypeDesc& type);
    static void GenerateArrayCode(const TypeDesc& type);
    static void EnumCode(const TypeDesc& type);
};
