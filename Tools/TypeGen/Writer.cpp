/*
 * Turns the declarations read from a module's headers into C++ source that registers a description
 * of each type and variable when run. WriteTables creates one GroupWriter per group, plus a file
 * that calls the groups' functions and a JSON summary. A GroupWriter collects three texts as it
 * goes: includes, explicit instantiations that reach non-public members, and the function body.
 * Describing a member can add to all three, so the file is put together last. In the body, an
 * array has to be defined before the text that names it, which decides the order of most steps.
 */
#include "Writer.h"
#include "../WriteText.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <fstream>
#include <set>
#include <sstream>

namespace {

// An unchanged file keeps its modification time, so a build that goes by timestamps doesn't
// compile it again.
void WriteIfChanged(const std::filesystem::path& file, const std::string& text)
{
    std::stringstream old;
    old << std::ifstream(file).rdbuf();
    // A missing file reads as empty text, so without the check for existence an empty text would
    // count as already written.
    if (std::filesystem::exists(file) && old.str() == text)
        return;
    std::filesystem::create_directories(file.parent_path());
    WriteText(file, text);
}

// The result names both the function and its source file. For module Game, group "." gives
// RegisterGameTypesAll and group Ui gives RegisterGameTypesUi, so a group has to be usable within
// a C++ identifier.
std::string FunctionName(const std::string& module, const std::string& group)
{
    return fmt::format("Register{}Types{}", module, group == "." ? "All" : group);
}

// Text constants get a lambda that returns their value; the others are listed by name with
// nullptr. Nothing is written for an empty list, because C++ has no arrays of size zero.
std::string Constants(const Record& type)
{
    if (type.Constants.empty())
        return {};
    std::string text = "        static const ConstantDesc constants[] = {\n";
    for (const Constant& constant : type.Constants) {
        const std::string call
            = constant.IsText ? fmt::format("[] {{ return std::string({}::{}); }}", type.Name, constant.Name) : "nullptr";
        text += fmt::format("            {{\"{}\", {}}},\n", constant.Name, call);
    }
    return text + "        };\n        type.Constants = constants;\n";
}

std::string Values(const Record& type)
{
    if (type.Values.empty())
        return {};
    std::string text = "        static const EnumValue values[] = {";
    for (const auto& [name, value] : type.Values)
        text += fmt::format("{{\"{}\", {}}}, ", name, value);
    return text + "};\n        type.Values = values;\n";
}

// Marks A and B become the C++ expression "A | B", so each mark has to be a name that the
// generated code can see.
std::string Marks(const Marked& marked)
{
    return marked.Marks.empty() ? "NoMarks" : fmt::format("{}", fmt::join(marked.Marks, " | "));
}

// Writes the source file of one group.
class GroupWriter {
public:
    GroupWriter(const std::string& module, const Declarations& declarations)
        : module(module)
        , declarations(declarations)
    {
    }

    // Call this once per writer: the collected texts aren't cleared, so a second group would
    // repeat the first.
    std::string Write(const Headers& headers, const std::string& group)
    {
        for (const auto& [path, owner] : headers.GroupOf)
            if (owner == group)
                includes.insert(path);
        for (const Record& type : declarations.Types)
            if (type.Group == group)
                WriteType(type);
        for (const Static& variable : declarations.Statics)
            if (variable.Group == group)
                WriteStatic(variable);

        std::string text = "// Written by TypeGen from the headers.\n";
        for (const std::string& path : includes)
            text += fmt::format("#include \"{}\"\n", path);
        return text
            + fmt::format("\n#include \"Types/Tables.inl\"\n\nnamespace {{\n{}}}\n\nvoid {}()\n{{\n{}}}\n", reaches,
                FunctionName(module, group), body);
    }

private:
    // Returns an expression for a pointer to the member, which need not be public.
    std::string Address(const std::string& owner, const Marked& member)
    {
        // C++ doesn't check access for names in an explicit instantiation, so a private member can
        // be named there. Such an instantiation has to stand at namespace scope, hence the
        // separate text. The number ties the two parts together: MemberReach<3, &A::b> is fetched
        // with MemberKey<3>.
        const std::string address = fmt::format("&{}::{}", owner, member.Name);
        if (!member.Has("NotPublic"))
            return address;
        reaches += fmt::format("template struct MemberReach<{}, {}>;\n", ++names, address);
        return fmt::format("Reached(MemberKey<{}>())", names);
    }

    // Defines an array in the body, and returns its name.
    std::string Array(const std::string& type, const std::vector<std::string>& items)
    {
        // Items are finished strings, so arrays they refer to are already in the body. A field
        // with an attribute gives items1 for the attribute, then items2 for the fields, which
        // names items1.
        if (items.empty())
            return "{}";
        // The const follows the type so that it applies to the elements, even pointers: "const
        // TypeDesc*" becomes "const TypeDesc* const". Being static, the array outlives the
        // generated function.
        body += fmt::format(
            "        static {} const items{}[] = {{\n            {}}};\n", type, ++names, fmt::join(items, ",\n            "));
        return fmt::format("items{}", names);
    }

    std::string Attributes(const Marked& marked)
    {
        std::vector<std::string> items;
        // An attribute's type may be declared in another group, so its header is included too. The
        // brace in the comparison keeps Range from matching "RangeLimit{1}".
        for (const std::string& attribute : marked.Attributes) {
            for (const Record& type : declarations.Types)
                if (attribute.starts_with(type.Name + "{"))
                    includes.insert(type.Header);
            items.push_back(fmt::format("Types::Attribute({})", attribute));
        }
        return Array("AttributeDesc", items);
    }

    std::string FieldText(const std::string& owner, const Field& field)
    {
        // A type that can't be spelled is passed on through a pointer to the member. C++ has no
        // pointers to reference members, so those become opaque.
        const std::string type = !field.Type.empty() ? fmt::format("TypeOf<{}>()", field.Type)
            : field.IsReference                      ? "Types::Opaque()"
                                                     : fmt::format("Types::CarriedBy({})", Address(owner, field));
        return fmt::format(
            "{{\"{}\", &{}, {}, {}, {}, {}}}", field.Name, type, field.Offset, Marks(field), field.Layout, Attributes(field));
    }

    // For int Add(int a) of Foo, the lambda's body is "*static_cast<int*>(result) =
    // static_cast<Foo*>(object)->Add(*static_cast<int*>(arguments[0]));". The result is assigned,
    // not constructed, so the caller must supply a living object for it.
    std::string FunctionText(const std::string& owner, const Function& function)
    {
        // A property without a setter arrives here as a function with no name.
        if (function.Name.empty())
            return "{}";
        std::vector<std::string> parameters, arguments;
        for (const Parameter& parameter : function.Parameters) {
            // The size of parameters serves as the index, so this line has to come before the one
            // that adds to them.
            arguments.push_back(fmt::format("*static_cast<{}*>(arguments[{}])", parameter.Type, parameters.size()));
            parameters.push_back(fmt::format("{{\"{}\", &TypeOf<{}>()}}", parameter.Name, parameter.Type));
        }
        const bool isStatic = function.Has("StaticMember");
        const std::string object = fmt::format("static_cast<{}*>(object)", owner);
        std::string call = isStatic ? owner + "::" + function.Name : object + "->" + function.Name; // may be overloaded
        // The parentheses are needed because a call binds tighter than ->*. The address of a
        // static function is a plain function pointer and is called without an object.
        if (function.Has("NotPublic"))
            call = isStatic ? Address(owner, function) : fmt::format("({}->*{})", object, Address(owner, function));
        if (!function.Result.empty())
            call = fmt::format("*static_cast<{}*>(result) = {}", function.Result, call);
        const std::string result = function.Result.empty() ? "nullptr" : fmt::format("&TypeOf<{}>()", function.Result);
        // Array and Attributes both number and append arrays. C++ leaves the order of evaluating
        // arguments open, so a separate statement fixes it and keeps the output the same from run
        // to run.
        const std::string parameterArray = Array("ParameterDesc", parameters);
        return fmt::format("{{\"{}\", {}, [](void*{}, void* const*{}, void*{}) {{ {}({}); }}, {}, {}, {}}}", function.Name,
            result, isStatic ? "" : " object", arguments.empty() ? "" : " arguments", function.Result.empty() ? "" : " result",
            call, fmt::join(arguments, ", "), Marks(function), parameterArray, Attributes(function));
    }

    // "{}" is what Array returns for no items; the member then keeps the value it already has.
    void Set(const std::string& member, const std::string& value)
    {
        if (value != "{}")
            body += fmt::format("        type.{} = {};\n", member, value);
    }

    void WriteMembers(const Record& type)
    {
        std::vector<std::string> interfaces, fields, functions, properties;
        for (const std::string& name : type.Interfaces)
            interfaces.push_back(fmt::format("&TypeOf<{}>()", name));
        for (const Field& field : type.Fields)
            fields.push_back(FieldText(type.Name, field));
        for (const Function& function : type.Functions)
            functions.push_back(FunctionText(type.Name, function));
        for (const Property& property : type.Properties) {
            // Kept apart from the setter's call for the same reason as the parameter array: both
            // append to the body.
            const std::string getter = FunctionText(type.Name, property.Getter);
            properties.push_back(
                fmt::format("{{\"{}\", {}, {}}}", property.Name, getter, FunctionText(type.Name, property.Setter)));
        }
        // Array runs before Set appends, so each definition lands above the assignment that uses
        // it.
        Set("Interfaces", Array("const TypeDesc*", interfaces));
        Set("Fields", Array("FieldDesc", fields));
        Set("Functions", Array("FunctionDesc", functions));
        Set("Properties", Array("PropertyDesc", properties));
        Set("Attributes", Attributes(type));
    }

    void WriteType(const Record& type)
    {
        // Each type gets its own block, so the names type, constants and values can be used again.
        // The assertion stops the build if the compiler lays out the type with another size than
        // the one read, as the offsets might then be wrong too.
        body += fmt::format("    {{\n        static_assert(sizeof({}) == {});\n", type.Name, type.Size);
        body += fmt::format(
            "        TypeDesc& type = Types::Described<{0}>(\"{0}\", \"{1}\", {2});\n", type.Name, module, type.Layout);
        if (!type.Base.empty())
            Set("Base", fmt::format("&TypeOf<{}>()", type.Base));
        if (!type.TemplateBase.empty())
            Set("TemplateBase", '"' + type.TemplateBase + '"');
        if (!type.Marks.empty())
            Set("Marks", Marks(type));
        if (type.HasToString)
            Set("Text", fmt::format("[](void* value) {{ return std::string(static_cast<{}*>(value)->ToString()); }}", type.Name));
        WriteMembers(type);
        // Types::Add comes last, when all members of the description are set.
        body += Constants(type) + Values(type) + "        Types::Add(type);\n    }\n";
    }

    void WriteStatic(const Static& variable)
    {
        // FieldText goes first because its attribute array has to precede this statement in the
        // body.
        const std::string field = FieldText(variable.Owner, variable);
        body += fmt::format("    Types::Add(StaticDesc{{\"{}\", \"{}\", {}, {}}});\n", variable.Owner, module, field,
            Address(variable.Owner, variable));
    }

    // Both are references, so the module name and the declarations must outlive the writer.
    const std::string& module;
    const Declarations& declarations;
    // A set includes each header once and in sorted order, whichever order the types ask for them.
    std::set<std::string> includes;
    std::string reaches;
    std::string body;
    int names = 0; // counts the arrays and the MemberReaches, to number them
};

// Returns the types as JSON, each in a line of its own. The Packer checks templates by them.
std::string Schema(const std::vector<Record>& types)
{
    std::string text = "{";
    for (const Record& type : types) {
        // Comparing addresses finds the first type, which gets no comma before it. With no types
        // the loop is skipped, and the result is an empty object.
        text += fmt::format("{}\n\"{}\": {{", &type == &types.front() ? "" : ",", type.Name);
        if (type.IsEnum) {
            text += "\"values\": {";
            for (size_t i = 0; i < type.Values.size(); ++i)
                text += fmt::format("{}\"{}\": {}", i ? ", " : "", type.Values[i].first, type.Values[i].second);
            // This is a plain string, not a format, so both braces are written: one closes the
            // values, the other the type.
            text += "}}";
            continue;
        }
        text += fmt::format("\"base\": \"{}\", \"fields\": [", type.Base);
        for (size_t i = 0; i < type.Fields.size(); ++i) {
            const Field& field = type.Fields[i];
            // A field becomes ["Speed", "float", "A B"], with its marks separated by spaces. The
            // type is empty if it couldn't be described.
            text += fmt::format("{}[\"{}\", \"{}\", \"{}\"]", i ? ", " : "", field.Name, field.Type, fmt::join(field.Marks, " "));
        }
        text += "]}";
    }
    return text + "\n}\n";
}

}

// A group without types still gets its file, since the joint function calls every group's
// function, in the order of Groups. The JSON covers the types of all groups together.
void WriteTables(
    const std::string& module, const std::filesystem::path& folder, const Headers& headers, const Declarations& declarations)
{
    std::string functions, calls;
    for (const std::string& group : headers.Groups) {
        const std::string function = FunctionName(module, group);
        WriteIfChanged(folder / (function + ".cpp"), GroupWriter(module, declarations).Write(headers, group));
        functions += fmt::format("void {}();\n", function);
        calls += fmt::format("    {}();\n", function);
    }
    WriteIfChanged(folder / fmt::format("{}.types.json", module), Schema(declarations.Types));
    WriteIfChanged(folder / fmt::format("Register{}Types.cpp", module),
        fmt::format("// Written by TypeGen.\n{}\nvoid Register{}Types()\n{{\n{}}}\n", functions, module, calls));
}
