#include "Writer.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <fstream>
#include <sstream>

namespace {

void WriteIfChanged(const std::filesystem::path& file, const std::string& text)
{
    std::stringstream old;
    old << std::ifstream(file).rdbuf();
    if (std::filesystem::exists(file) && old.str() == text)
        return;
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file) << text;
}

std::string FunctionName(const std::string& module, const std::string& group)
{
    return fmt::format("Register{}Types{}", module, group == "." ? "All" : group);
}

std::string Fields(const Record& type)
{
    if (type.Fields.empty())
        return {};
    std::string text = "        static const FieldDesc fields[] = {\n";
    for (const Field& field : type.Fields) {
        const std::string fieldType = field.Type.empty() ? "Types::Opaque()" : fmt::format("TypeOf<{}>()", field.Type);
        const std::string marks = field.Marks.empty() ? "NoMarks" : fmt::format("{}", fmt::join(field.Marks, " | "));
        text += fmt::format("            {{\"{}\", &{}, {}, {}}},\n", field.Name, fieldType, field.Offset, marks);
    }
    return text + "        };\n        type.Fields = fields;\n";
}

std::string Functions(const Record& type)
{
    if (type.Functions.empty())
        return {};
    std::string text = "        static const FunctionDesc functions[] = {\n";
    for (const Function& function : type.Functions) {
        const std::string call = fmt::format("static_cast<{}*>(object)->{}()", type.Name, function.Name);
        if (function.Result.empty())
            text += fmt::format("            {{\"{}\", nullptr, [](void* object, void*) {{ {}; }}}},\n", function.Name, call);
        else
            text += fmt::format("            {{\"{0}\", &TypeOf<{1}>(), [](void* object, void* result) {{ "
                                "*static_cast<{1}*>(result) = {2}; }}}},\n",
                function.Name, function.Result, call);
    }
    return text + "        };\n        type.Functions = functions;\n";
}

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

std::string Table(const std::string& module, const Record& type)
{
    std::string text = "    {\n";
    text += fmt::format("        static_assert(sizeof({}) == {});\n", type.Name, type.Size);
    text += fmt::format("        TypeDesc& type = Types::Described<{}>(\"{}\", \"{}\");\n", type.Name, type.Name, module);
    if (!type.Base.empty())
        text += fmt::format("        type.Base = &TypeOf<{}>();\n", type.Base);
    text += Fields(type) + Functions(type) + Constants(type) + Values(type);
    return text + "        Types::Add(type);\n    }\n";
}

// The same for the Packer, which checks templates against it: a JSON object, a type a line.
std::string Schema(const std::vector<Record>& types)
{
    std::string text = "{";
    for (const Record& type : types) {
        text += fmt::format("{}\n\"{}\": {{", &type == &types.front() ? "" : ",", type.Name);
        if (type.IsEnum) {
            text += "\"values\": {";
            for (size_t i = 0; i < type.Values.size(); ++i)
                text += fmt::format("{}\"{}\": {}", i ? ", " : "", type.Values[i].first, type.Values[i].second);
            text += "}}";
            continue;
        }
        text += fmt::format("\"base\": \"{}\", \"fields\": [", type.Base);
        for (size_t i = 0; i < type.Fields.size(); ++i) {
            const Field& field = type.Fields[i];
            text += fmt::format("{}[\"{}\", \"{}\", \"{}\"]", i ? ", " : "", field.Name, field.Type, fmt::join(field.Marks, " "));
        }
        text += "]}";
    }
    return text + "\n}\n";
}

}

void WriteTables(
    const std::string& module, const std::filesystem::path& folder, const Headers& headers, const std::vector<Record>& types)
{
    std::string declarations, calls;
    for (const std::string& group : headers.Groups) {
        const std::string function = FunctionName(module, group);
        std::string text = "// Written by TypeGen from the headers.\n";
        for (const auto& [path, owner] : headers.GroupOf)
            if (owner == group)
                text += fmt::format("#include \"{}\"\n", path);
        text += fmt::format("\nvoid {}()\n{{\n", function);
        for (const Record& type : types)
            if (type.Group == group)
                text += Table(module, type);
        WriteIfChanged(folder / (function + ".cpp"), text + "}\n");
        declarations += fmt::format("void {}();\n", function);
        calls += fmt::format("    {}();\n", function);
    }
    WriteIfChanged(folder / fmt::format("{}.types.json", module), Schema(types));
    WriteIfChanged(folder / fmt::format("Register{}Types.cpp", module),
        fmt::format("// Written by TypeGen.\n{}\nvoid Register{}Types()\n{{\n{}}}\n", declarations, module, calls));
}
