#include "Reader.h"

#include <clang-c/Index.h>
#include <fmt/format.h>

#include <algorithm>
#include <set>
#include <stdexcept>

namespace {

std::string Text(CXString string)
{
    const char* text = clang_getCString(string);
    std::string copy = text ? text : "";
    clang_disposeString(string);
    return copy;
}

template <class F> void ForEachChild(CXCursor cursor, F&& call)
{
    clang_visitChildren(
        cursor,
        [](CXCursor child, CXCursor, CXClientData data) {
            (*static_cast<std::remove_reference_t<F>*>(data))(child);
            return CXChildVisit_Continue;
        },
        &call);
}

bool IsRecord(CXCursorKind kind)
{
    return kind == CXCursor_StructDecl || kind == CXCursor_ClassDecl;
}

// "Outer::Inner"; empty when something on the way out has no name or cannot be named from outside.
std::string FullName(CXCursor cursor)
{
    std::string name = Text(clang_getCursorSpelling(cursor));
    if (name.empty() || name.find('(') != name.npos)
        return {};
    const CX_CXXAccessSpecifier access = clang_getCXXAccessSpecifier(cursor);
    if (access == CX_CXXPrivate || access == CX_CXXProtected)
        return {};
    const CXCursor parent = clang_getCursorSemanticParent(cursor);
    const CXCursorKind kind = clang_getCursorKind(parent);
    if (clang_isTranslationUnit(kind))
        return name;
    if (kind != CXCursor_Namespace && !IsRecord(kind))
        return {};
    const std::string outer = FullName(parent);
    return outer.empty() ? std::string() : outer + "::" + name;
}

class TypeReader {
public:
    explicit TypeReader(const Headers& headers)
        : headers(headers)
    {
    }

    void Visit(CXCursor cursor)
    {
        const CXCursorKind kind = clang_getCursorKind(cursor);
        if (kind == CXCursor_Namespace)
            ForEachChild(cursor, [&](CXCursor child) { Visit(child); });
        else if (kind == CXCursor_LinkageSpec)
            return;
        else if ((IsRecord(kind) || kind == CXCursor_EnumDecl) && clang_isCursorDefinition(cursor))
            Read(cursor, kind);
    }

    std::vector<Record> Types;

private:
    std::string GroupOf(CXCursor cursor) const
    {
        CXFile file = nullptr;
        clang_getExpansionLocation(clang_getCursorLocation(cursor), &file, nullptr, nullptr, nullptr);
        const std::string name = Text(clang_getFileName(file));
        const std::string root = headers.Root.string() + "/";
        if (!name.starts_with(root))
            return {};
        const auto found = headers.GroupOf.find(name.substr(root.size()));
        return found == headers.GroupOf.end() ? std::string() : found->second;
    }

    void Read(CXCursor cursor, CXCursorKind kind)
    {
        Record record;
        record.Group = GroupOf(cursor);
        record.Name = FullName(cursor);
        if (record.Group.empty() || record.Name.empty())
            return;
        record.Size = clang_Type_getSizeOf(clang_getCursorType(cursor));
        if (kind == CXCursor_EnumDecl) {
            record.IsEnum = true;
            ForEachChild(cursor, [&](CXCursor child) {
                if (clang_getCursorKind(child) == CXCursor_EnumConstantDecl)
                    record.Values.emplace_back(Text(clang_getCursorSpelling(child)), clang_getEnumConstantDeclValue(child));
            });
            Types.push_back(std::move(record));
            return;
        }

        const size_t place = Types.size();
        ForEachChild(cursor, [&](CXCursor child) { ReadMember(record, child); });
        const bool isWorthATable = !record.Fields.empty() || !record.Base.empty() || record.Name == "Object";
        if (isWorthATable && record.Size > 0)
            Types.insert(Types.begin() + place, std::move(record)); // before the types inside of it
    }

    void ReadMember(Record& record, CXCursor member)
    {
        const CXCursorKind kind = clang_getCursorKind(member);
        if (kind == CXCursor_CXXBaseSpecifier) {
            if (record.Base.empty())
                record.Base = DescribedBase(clang_getTypeDeclaration(clang_getCursorType(member)));
        } else if (kind == CXCursor_FieldDecl) {
            ReadField(record, member);
        } else if (kind == CXCursor_VarDecl && clang_getCXXAccessSpecifier(member) == CX_CXXPublic) {
            record.Constants.push_back({Text(clang_getCursorSpelling(member)), IsText(clang_getCursorType(member))});
        } else if (kind == CXCursor_CXXMethod) {
            ReadFunction(record, member);
        } else if (IsRecord(kind) || kind == CXCursor_EnumDecl) {
            Visit(member);
        }
    }

    void ReadField(Record& record, CXCursor cursor)
    {
        Field field;
        field.Name = Text(clang_getCursorSpelling(cursor));
        field.Offset = clang_Cursor_getOffsetOfField(cursor);
        if (field.Name.empty() || field.Offset < 0 || clang_Cursor_isBitField(cursor))
            return;
        field.Offset /= 8;
        field.Type = Describable(clang_getCursorType(cursor));
        if (clang_getCXXAccessSpecifier(cursor) != CX_CXXPublic)
            field.Marks.push_back("NotPublic");
        ForEachChild(cursor, [&](CXCursor child) {
            const std::string mark = Text(clang_getCursorSpelling(child));
            if (clang_getCursorKind(child) == CXCursor_AnnotateAttr && mark.starts_with("mark:"))
                field.Marks.push_back(mark.substr(5));
        });
        record.Fields.push_back(std::move(field));
    }

    static bool IsText(CXType type)
    {
        const std::string name = Text(clang_getTypeSpelling(clang_getUnqualifiedType(clang_getCanonicalType(type))));
        return name == "const char *" || name.starts_with("std::basic_string_view<char")
            || name.starts_with("std::basic_string<char");
    }

    static void ReadFunction(Record& record, CXCursor cursor)
    {
        bool isMarked = false;
        ForEachChild(cursor, [&](CXCursor child) {
            isMarked
                |= clang_getCursorKind(child) == CXCursor_AnnotateAttr && Text(clang_getCursorSpelling(child)) == "mark:Callable";
        });
        if (!isMarked || clang_Cursor_getNumArguments(cursor) != 0 || clang_getCXXAccessSpecifier(cursor) != CX_CXXPublic)
            return;
        const CXType result = clang_getCursorResultType(cursor);
        Function function{Text(clang_getCursorSpelling(cursor)), {}};
        if (result.kind != CXType_Void) {
            function.Result = Describable(clang_getNonReferenceType(result));
            if (function.Result.empty())
                return;
        }
        record.Functions.push_back(std::move(function));
    }

    // A template in between has no table of its own: what it derives from counts.
    static std::string DescribedBase(CXCursor base)
    {
        if (clang_Location_isInSystemHeader(clang_getCursorLocation(base)))
            return {};
        const CXCursor pattern = clang_getSpecializedCursorTemplate(base);
        if (clang_Cursor_isNull(pattern))
            return IsRecord(clang_getCursorKind(base)) ? FullName(base) : std::string();
        std::string name;
        std::vector<std::string> parameters;
        ForEachChild(pattern, [&](CXCursor child) {
            if (clang_getCursorKind(child) == CXCursor_TemplateTypeParameter)
                parameters.push_back(Text(clang_getCursorSpelling(child)));
            if (!name.empty() || clang_getCursorKind(child) != CXCursor_CXXBaseSpecifier)
                return;
            CXType type = clang_getCursorType(child);
            const auto parameter = std::find(parameters.begin(), parameters.end(), Text(clang_getTypeSpelling(type)));
            if (parameter != parameters.end()) // it derives from one of its arguments
                type = clang_Type_getTemplateArgumentAsType(clang_getCursorType(base), unsigned(parameter - parameters.begin()));
            name = DescribedBase(clang_getTypeDeclaration(type));
        });
        return name;
    }

    // How C++ spells the type, when its value is one that tables know; otherwise nothing.
    static std::string Describable(CXType type)
    {
        type = clang_getUnqualifiedType(clang_getCanonicalType(type));
        switch (type.kind) {
        case CXType_Bool:
        case CXType_Char_S:
        case CXType_SChar:
        case CXType_UChar:
        case CXType_Char16:
        case CXType_Short:
        case CXType_UShort:
        case CXType_Int:
        case CXType_UInt:
        case CXType_Long:
        case CXType_ULong:
        case CXType_LongLong:
        case CXType_ULongLong:
        case CXType_Float:
        case CXType_Double:
            return Text(clang_getTypeSpelling(type));
        case CXType_Enum:
            return FullName(clang_getTypeDeclaration(type));
        case CXType_ConstantArray: {
            const std::string element = Describable(clang_getArrayElementType(type));
            return element.empty() ? element : fmt::format("Types::PlainArray<{}, {}>", element, clang_getArraySize(type));
        }
        case CXType_Record:
            return DescribableRecord(type);
        default:
            return {};
        }
    }

    static std::string DescribableRecord(CXType type)
    {
        const CXCursor declaration = clang_getTypeDeclaration(type);
        const std::string name = Text(clang_getCursorSpelling(declaration));
        if (clang_Cursor_isNull(clang_getSpecializedCursorTemplate(declaration))) {
            const bool isOwn = !clang_Location_isInSystemHeader(clang_getCursorLocation(declaration));
            return isOwn ? FullName(declaration) : std::string();
        }
        if (name == "basic_string")
            return clang_Type_getTemplateArgumentAsType(type, 0).kind == CXType_Char_S ? "std::string" : "";

        const auto argument = [&](int index) { return Describable(clang_Type_getTemplateArgumentAsType(type, index)); };
        if (name == "Ref") {
            const std::string target = FullName(clang_getTypeDeclaration(clang_Type_getTemplateArgumentAsType(type, 0)));
            return target.empty() ? target : "Ref<" + target + ">";
        }
        if (name == "List" || name == "optional") {
            const std::string element = argument(0);
            return element.empty() ? element : (name == "List" ? "List<" : "std::optional<") + element + ">";
        }
        if (name == "EnumArray" || name == "array") {
            if (argument(0).empty() || (name == "EnumArray" && argument(1).empty()))
                return {};
            return Text(clang_getTypeSpelling(type));
        }
        return {};
    }

    const Headers& headers;
};

void RaiseErrors(CXTranslationUnit unit)
{
    std::string errors;
    for (unsigned i = 0; i < clang_getNumDiagnostics(unit); ++i) {
        const CXDiagnostic diagnostic = clang_getDiagnostic(unit, i);
        if (clang_getDiagnosticSeverity(diagnostic) >= CXDiagnostic_Error)
            errors += "\n" + Text(clang_formatDiagnostic(diagnostic, clang_defaultDiagnosticDisplayOptions()));
        clang_disposeDiagnostic(diagnostic);
    }
    if (!errors.empty())
        throw std::runtime_error("the headers do not compile:" + errors);
}

}

Headers FindHeaders(const std::filesystem::path& root, const std::string& groups)
{
    Headers headers;
    headers.Root = root;
    for (size_t start = 0; start <= groups.size();) {
        const size_t end = std::min(groups.find(',', start), groups.size());
        headers.Groups.push_back(groups.substr(start, end - start));
        start = end + 1;
    }
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root)) {
        if (entry.path().extension() != ".h")
            continue;
        const std::string path = std::filesystem::relative(entry.path(), root).string();
        for (const std::string& group : headers.Groups)
            if (group == "." || path.starts_with(group + "/"))
                headers.GroupOf[path] = group;
    }
    return headers;
}

std::vector<Record> ReadTypes(const Headers& headers, const std::vector<std::string>& flags)
{
    std::string source;
    for (const auto& [path, group] : headers.GroupOf)
        source += fmt::format("#include \"{}/{}\"\n", headers.Root.string(), path);

    std::vector<const char*> arguments;
    for (const std::string& flag : flags)
        arguments.push_back(flag.c_str());
    CXUnsavedFile file{"TypeGen.cpp", source.c_str(), source.size()};
    const CXIndex index = clang_createIndex(0, 0);
    CXTranslationUnit unit = nullptr;
    const CXErrorCode result = clang_parseTranslationUnit2(
        index, file.Filename, arguments.data(), int(arguments.size()), &file, 1, CXTranslationUnit_SkipFunctionBodies, &unit);
    if (result != CXError_Success)
        throw std::runtime_error(fmt::format("the compiler refused the headers ({})", int(result)));
    RaiseErrors(unit);

    TypeReader reader(headers);
    ForEachChild(clang_getTranslationUnitCursor(unit), [&](CXCursor cursor) { reader.Visit(cursor); });
    clang_disposeTranslationUnit(unit);
    clang_disposeIndex(index);
    return std::move(reader.Types);
}
