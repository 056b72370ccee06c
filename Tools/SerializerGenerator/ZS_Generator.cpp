/*
 * Writes the C++ source of a serializer as text, by walking the descriptions of types.
 * GenerateTypesCode first collects the types that the given ones lead to, then writes one struct
 * in which each of them gets functions that convert it to a ZS_SerializedValue and back, plus a
 * pair that sends this value through a binary stream. The text gathers in the static Indent. A
 * block in the output stays open as long as its Scope lives, so the bare braces and the order of
 * local variables in these functions decide where closing braces go.
 */
#include "ZS_Generator.h"
#include "Core/DateTime.h"
#include "Core/Log.h"
#include "Save/Stream/ZintSerializer.h"

// The writer

void ZS_IndentedWriter::Write(std::string_view line, const std::vector<TextArg>& arguments)
{
    // An empty line gets no indentation, so it leaves no trailing spaces in the source.
    if (line.empty()) {
        Content += '\n';
        return;
    }
    // A leading line break becomes an empty line. It is taken off before the indentation is added,
    // or the spaces would end up on the empty line instead of in front of the text.
    if (line.front() == '\n') {
        Content += '\n';
        line.remove_prefix(1);
    }
    // Without arguments the line is copied as it is, so "Output = {};" keeps its braces. With
    // arguments, "{0} Item{{}};" and the name int give "int Item{};".
    Content += GetIndentation() + (arguments.empty() ? std::string(line) : Formatted(line, arguments)) + '\n';
}

// Head and brace are written at the outer level, and what follows is one level deeper.
// ExtraNewlines holds one entry for each open block, so nested blocks can end differently.
void ZS_IndentedWriter::InternalBlock(std::string_view head, const std::vector<TextArg>& arguments, bool extraNewline)
{
    Write(head, arguments);
    Write("{");
    ExtraNewlines.push_back(extraNewline);
    ++IndentLevel;
}

// Keep the result in a named variable. A temporary Scope would be destroyed at the end of its
// statement and close the block before anything is written into it.
ZS_IndentedWriter::Scope ZS_IndentedWriter::Block(std::string_view head, const std::vector<TextArg>& arguments)
{
    InternalBlock(head, arguments, false);
    return Scope(*this);
}

ZS_IndentedWriter::Scope ZS_IndentedWriter::BlockNL(std::string_view head, const std::vector<TextArg>& arguments)
{
    InternalBlock(head, arguments, true);
    return Scope(*this);
}

// The level drops before the brace is written, which puts the brace under the head of its block.
// If no block is open, this logs an error and leaves the text as it is.
void ZS_IndentedWriter::Dispose()
{
    if (IndentLevel <= 0) {
        Log::Error("[Error] Indendation level should not be zero or below when disposing an indent block!");
        return;
    }
    --IndentLevel;
    const bool extraNewline = !ExtraNewlines.empty() && ExtraNewlines.back();
    if (!ExtraNewlines.empty())
        ExtraNewlines.pop_back();
    Write("}");
    if (extraNewline)
        Write("");
}

// The types

static const TypeDesc& RecordOf(const TypeDesc& type)
{
    // For a Ref, the fields are looked up in the record that it points to.
    return type.Kind == TypeKind::Ref ? *type.Element : type;
}

const ZS_Generator::TypeList& ZS_Generator::BaseTypes()
{
    static const TypeList types{&TypeOf<int>(), &TypeOf<float>(), &TypeOf<double>(), &TypeOf<std::string>(), &TypeOf<bool>(),
        &TypeOf<int64_t>(), &TypeOf<uint64_t>(), &TypeOf<DateTime>()};
    return types;
}

// Fields of the base come first, starting at the root of the hierarchy, then those of the type
// itself. ZintSerializer decides which ones are saved, so both serializers work with the same set.
List<const FieldDesc*> ZS_Generator::GetTypeFields(const TypeDesc& type)
{
    const TypeDesc& record = RecordOf(type);
    List<const FieldDesc*> fields = record.Base ? GetTypeFields(*record.Base) : List<const FieldDesc*>();
    for (const FieldDesc& field : record.Fields)
        if (ZintSerializer::IsSaved(field))
            fields.push_back(&field);
    return fields;
}

void ZS_Generator::ResolveTypeDependency(const TypeDesc& type, TypeList& found)
{
    // Types are compared by address, which relies on TypeOf returning the same object for a type
    // each time.
    if (BaseTypes().Has(&type) || found.Has(&type))
        return;
    // Added before its fields are visited. A type that leads back to itself, such as a record with
    // a list of its own kind, is then found here and ends the recursion.
    found.push_back(&type);
    // An array of arrays of float adds the outer and the inner array and stops at float. An enum
    // leads to no further types.
    if (type.Kind == TypeKind::List || type.Kind == TypeKind::Array)
        ResolveTypeDependency(*type.Element, found);
    else if (type.Kind != TypeKind::Enum)
        for (const FieldDesc* field : GetTypeFields(type))
            ResolveTypeDependency(*field->Type, found);
}

ZS_Generator::TypeList ZS_Generator::ResolveTypeDependencies(const TypeList& userTypes)
{
    TypeList found;
    // The given types share one result, so a type that two of them lead to gets its functions
    // once. A second copy would be a redefinition in the struct.
    for (const TypeDesc* type : userTypes)
        ResolveTypeDependency(*type, found);
    return found;
}

// The source

std::string ZS_Generator::GenerateTypesCode(
    const std::string& serializerName, const TypeList& userTypes, const List<std::string>& customUsings)
{
    // Stands before the includes, so clang's warnings about deprecated declarations are off for
    // them as well. The pop at the end restores the former state.
    Indent.Write("#pragma clang diagnostic push");
    Indent.Write("#pragma clang diagnostic ignored \"-Wdeprecated-declarations\"");
    const TypeList types = ResolveTypeDependencies(userTypes);
    GenerateUsings(customUsings);
    {
        // The inner scope ends before the semicolon is written, since the closing brace of the
        // struct has to come first.
        const auto serializer = Indent.Block("struct {0} : ZS_Base", {serializerName});
        // Functions in the struct hide those of the same name in ZS_Base. Without these two lines,
        // calls for base types such as int would not find their conversions.
        Indent.Write("using ZS_Base::ConvertToData;");
        Indent.Write("using ZS_Base::ConvertFromData;\n");
        // The order of the types does not matter to the compiler, because function bodies inside a
        // struct can call members that are declared further down.
        for (const TypeDesc* type : types)
            GenerateTypeCode(*type);
    }
    Indent.Write(";");
    Indent.Write("#pragma clang diagnostic pop");
    return Indent.Content;
}

void ZS_Generator::GenerateUsings(const List<std::string>& customUsings)
{
    Indent.Write("#include \"Core/Base64.h\"");
    Indent.Write("#include \"Save/Stream/ZS_Base.h\"");
    for (const std::string& header : customUsings)
        Indent.Write("#include \"{0}\"", {header});
    Indent.Write("");
}

void ZS_Generator::GenerateTypeCode(const TypeDesc& type)
{
    if (type.Kind == TypeKind::Array)
        GenerateArrayCode(type);
    else if (type.Kind == TypeKind::List)
        GenerateListCode(type);
    else if (type.Kind == TypeKind::Enum)
        EnumCode(type);
    else
        GenerateObjectCode(type);
}

// Serves arrays, lists, enums and objects alike, because the stream sees nothing but a
// ZS_SerializedValue; what differs is in ConvertToData and ConvertFromData. If reading fails, the
// generated code returns the result without converting anything into Output.
void ZS_Generator::GenerateSerializeDeserializeCliche(const std::string& typeName)
{
    {
        const auto serialize = Indent.BlockNL(GetSerializeStub(typeName));
        Indent.Write("SerializeData(Writer, ConvertToData(Value));");
    }
    const auto deserialize = Indent.BlockNL(GetDeserializeStub(typeName));
    Indent.Write("ZS_SerializedValue Data;");
    Indent.Write("const ZS_Result Result = DeserializeData(Reader, Data);");
    Indent.Write("if (Result.IsSuccessful)");
    Indent.Write("    ConvertFromData(Output, Data);");
    Indent.Write("return Result;");
}

// The stubs return finished lines. They go to BlockNL without arguments, so they are not searched
// for placeholders again.
std::string ZS_Generator::GetSerializeStub(std::string_view typeName)
{
    return fmt::format("void Serialize(BinaryWriter& Writer, const {}& Value)", typeName);
}

std::string ZS_Generator::GetDeserializeStub(std::string_view typeName)
{
    return fmt::format("ZS_Result Deserialize(BinaryReader& Reader, {}& Output)", typeName);
}

std::string ZS_Generator::GetConvertToDataStub(std::string_view typeName)
{
    return fmt::format("ZS_SerializedValue ConvertToData(const {}& Value)", typeName);
}

std::string ZS_Generator::GetConvertFromDataStub(std::string_view typeName)
{
    return fmt::format("void ConvertFromData({}& Output, const ZS_SerializedValue& Data)", typeName);
}

void ZS_Generator::GenerateObjectCode(const TypeDesc& type)
{
    GenerateSerializeDeserializeCliche(std::string(type.Name));
    if (HasOption(ZS_GeneratorOptions::GenerateReadable))
        GenerateReadableCode(type);

    const bool isReference = type.Kind == TypeKind::Ref;
    const char* access = isReference ? "->" : ".";
    const List<const FieldDesc*> fields = GetTypeFields(type);
    {
        const auto toData = Indent.BlockNL(GetConvertToDataStub(type.Name));
        // A null reference has no fields to read, so the generated function returns a default
        // value of the object type before it gets to them.
        if (isReference) {
            Indent.Write("if (!Value)");
            Indent.Write("    return ZS_SerializedValue::Default(ZS_SerializedType::Object);");
        }
        Indent.Write("ZS_SerializedObject Object({0});", {fields.Count()});
        // For a field Health of a Ref this writes Object.Set("Health",
        // ConvertToData(Value->Health)); The name is also the key by which ConvertFromData finds
        // the field, so data saved under an old name is not found after a renaming.
        for (const FieldDesc* field : fields)
            Indent.Write("Object.Set(\"{0}\", ConvertToData(Value{1}{0}));", {field->Name, access});
        Indent.Write("return Object;");
    }
    const auto fromData = Indent.BlockNL(GetConvertFromDataStub(type.Name));
    if (isReference) {
        {
            const auto absent = Indent.Block("if (!Data.AsObject())");
            Indent.Write("Output = nullptr;");
            Indent.Write("return;");
        }
        // An object that is already there is filled in place. Fields that the data lacks keep
        // their values, since they are assigned only if TryGetValue finds them.
        Indent.Write("if (!Output)");
        Indent.Write("    Output = New<{0}>();", {type.Element->Name});
    }
    for (const FieldDesc* field : fields) {
        // An invalid date leaves its field unchanged, as in ZintSerializer.
        const bool isDate = field->Type == &TypeOf<DateTime>();
        Indent.Write("ZS_SerializedValue {0}Value;", {field->Name});
        Indent.Write(isDate ? "if (Data.TryGetValue(\"{0}\", {0}Value) && DateTime{{{0}Value.AsLong()}}.IsValid())"
                            : "if (Data.TryGetValue(\"{0}\", {0}Value))",
            {field->Name});
        Indent.Write("    ConvertFromData(Output{1}{0}, {0}Value);", {field->Name, access});
    }
}

void ZS_Generator::GenerateReadableCode(const TypeDesc& type)
{
    {
        const auto write = Indent.BlockNL("std::string WriteReadable(const {0}& Value)", {type.Name});
        Indent.Write("return ConvertSerializedValueToString(ConvertToData(Value));");
    }
    // Enums get only the function below that reads a single value. Other types also get one that
    // reads a list of them.
    if (type.Kind != TypeKind::Enum) {
        const auto read = Indent.BlockNL("void ReadFromText(List<{0}>& OutputList, std::string_view DataText)", {type.Name});
        Indent.Write("ZS_List Values;");
        Indent.Write("ParseData(Values, DataText);");
        // Declared after the function's scope and so destroyed before it, which closes the loop
        // first and then the function.
        const auto each = Indent.Block("for (int i = 0; i < Values.Count(); ++i)");
        // The instance is created inside the loop, so references in OutputList point to separate
        // objects. New needs the name of the record, not that of the Ref.
        Indent.Write(
            type.Kind == TypeKind::Ref ? "{0} Instance = New<{1}>();" : "{0} Instance;", {type.Name, RecordOf(type).Name});
        Indent.Write("ConvertFromData(Instance, Values[i]);");
        Indent.Write(type.Kind == TypeKind::Ref ? "AfterParse(*Instance, i);" : "AfterParse(Instance, i);");
        Indent.Write("OutputList.push_back(Instance);");
    }
    const auto read = Indent.BlockNL("void ReadFromText({0}& Output, std::string_view DataText)", {type.Name});
    Indent.Write("ZS_SerializedValue Data;");
    Indent.Write("ParseData(Data, DataText);");
    Indent.Write("ConvertFromData(Output, Data);");
}

void ZS_Generator::GenerateListCode(const TypeDesc& type)
{
    GenerateSerializeDeserializeCliche(std::string(type.Name));
    {
        const auto toData = Indent.BlockNL(GetConvertToDataStub(type.Name));
        // Absent and empty are kept apart: an absent list gives the default list value, an empty
        // one a ZS_List without items.
        Indent.Write("if (Value.IsAbsent())");
        Indent.Write("    return ZS_SerializedValue::Default(ZS_SerializedType::List);");
        Indent.Write("ZS_List Items;");
        Indent.Write("Items.reserve(Value.size());");
        Indent.Write("for (const {0}& Item : Value)", {type.Element->Name});
        Indent.Write("    Items.push_back(ConvertToData(Item));");
        Indent.Write("return Items;");
    }
    const auto fromData = Indent.BlockNL(GetConvertFromDataStub(type.Name));
    Indent.Write("const ZS_List* Items = Data.AsList();");
    Indent.Write("if (!Items)");
    Indent.Write("    return Output.SetAbsent();");
    Indent.Write("if (Output.IsAbsent())");
    Indent.Write("    Output = {};");
    Indent.Write("if (Output.size() < Items->size())");
    Indent.Write("    Output.resize(Items->size());");
    const auto each = Indent.Block("for (size_t i = 0; i < Items->size(); ++i)");
    // Every item is converted into a fresh variable, so nothing of the old item at that place is
    // carried over into the new one.
    Indent.Write("{0} Item{{}};", {type.Element->Name});
    Indent.Write("ConvertFromData(Item, (*Items)[i]);");
    Indent.Write("Output[i] = Item;");
}

void ZS_Generator::GenerateArrayCode(const TypeDesc& type)
{
    GenerateSerializeDeserializeCliche(std::string(type.Name));
    const bool isFixed = !type.Resize; // a fixed array is never absent, and leaves out items that it has no room for
    {
        const auto toData = Indent.BlockNL(GetConvertToDataStub(type.Name));
        if (!isFixed) {
            Indent.Write("if (Value.IsAbsent())");
            Indent.Write("    return ZS_SerializedValue::Default(ZS_SerializedType::Array);");
        }
        Indent.Write("ZS_Array Items;");
        Indent.Write("for (const {0}& Item : Value)", {type.Element->Name});
        Indent.Write("    Items.push_back(ConvertToData(Item));");
        Indent.Write("return Items;");
    }
    const auto fromData = Indent.BlockNL(GetConvertFromDataStub(type.Name));
    Indent.Write("const ZS_Array* Items = Data.AsArray();");
    if (!isFixed) {
        Indent.Write("if (!Items)");
        Indent.Write("    return Output.SetAbsent();");
        Indent.Write("Output = {0}(Items->size());", {type.Name});
    }
    // The loop follows the size of Output, not that of the data. A fixed array of 3 takes the
    // first three of five items; given two, it sets the third to {}. Without data, all three
    // become {}.
    Indent.Write("size_t i = 0;");
    const auto each = Indent.Block("for ({0}& Item : Output)", {type.Element->Name});
    Indent.Write("Item = {};");
    Indent.Write("if (Items && i < Items->size())");
    Indent.Write("    ConvertFromData(Item, (*Items)[i++]);");
}

void ZS_Generator::EnumCode(const TypeDesc& type)
{
    GenerateSerializeDeserializeCliche(std::string(type.Name));
    if (HasOption(ZS_GeneratorOptions::GenerateReadable))
        GenerateReadableCode(type);
    {
        const auto toData = Indent.BlockNL(GetConvertToDataStub(type.Name));
        // Enums are saved as their numbers, so renumbering the values changes the meaning of data
        // that is already saved.
        Indent.Write("return int(Value);");
    }
    const auto fromData = Indent.BlockNL(GetConvertFromDataStub(type.Name));
    Indent.Write("Output = {0}(Data.AsInt());", {type.Name});
}

// GenerateTypesCode does not call this. The functions written here rely on a Serialize and a
// Deserialize for the same type.
void ZS_Generator::GenerateFromToString(const std::string& typeName)
{
    {
        const auto write = Indent.BlockNL("std::string SerializeToString(const {0}& value)", {typeName});
        Indent.Write("BinaryWriter Writer;");
        Indent.Write("Serialize(Writer, value);");
        Indent.Write("return Base64::Encode(Writer.Take());");
    }
    const auto read = Indent.BlockNL("void DeserializeFromString(std::string_view text, {0}& result)", {typeName});
    Indent.Write("const std::vector<uint8_t> Bytes = Base64::Decode(text);");
    Indent.Write("BinaryReader Reader(Bytes);");
    Indent.Write("Deserialize(Reader, result);");
}
