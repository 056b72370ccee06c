/*
 * Finds the headers of the requested groups, compiles them together as one source held in memory,
 * and collects their types and static variables for the tables. FindHeaders maps each header to a
 * group; ReadHeaders parses, stops on compile errors and hands the top-level declarations to
 * TypeReader, which gathers its results in Found. A declaration is kept only if its header is in
 * that map. A field or static variable whose type cannot be described carries a layout hash
 * instead.
 */
#include "Reader.h"
#include "Layout.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>
#include <stdexcept>

namespace {

// Class templates have a cursor kind of their own and fail this test, so Visit passes over them;
// their instantiations are met only as bases or as types of members.
bool IsRecord(CXCursorKind kind)
{
    return kind == CXCursor_StructDecl || kind == CXCursor_ClassDecl;
}

// Returns "Outer::Inner", or an empty text if the declaration or something around it has no name or is not public.
std::string FullName(CXCursor cursor)
{
    std::string name = NameOf(cursor);
    // libclang may spell an unnamed type as a description in parentheses, which is no usable name
    // either.
    if (name.empty() || name.find('(') != name.npos)
        return {};
    const CX_CXXAccessSpecifier access = clang_getCXXAccessSpecifier(cursor);
    if (access == CX_CXXPrivate || access == CX_CXXProtected)
        return {};
    // The semantic parent is the scope the name belongs to, even where a nested type is defined
    // outside its class.
    const CXCursor parent = clang_getCursorSemanticParent(cursor);
    const CXCursorKind kind = clang_getCursorKind(parent);
    if (clang_isTranslationUnit(kind))
        return name;
    // A parent of another kind, such as a function or a class template, leaves the declaration
    // without a full name.
    if (kind != CXCursor_Namespace && !IsRecord(kind))
        return {};
    const std::string outer = FullName(parent);
    return outer.empty() ? std::string() : outer + "::" + name;
}

// Reads the name, the access and the marks of a declaration.
void ReadMarks(Marked& marked, CXCursor cursor)
{
    marked.Name = NameOf(cursor);
    const CX_CXXAccessSpecifier access = clang_getCXXAccessSpecifier(cursor);
    // Adds exactly one mark for a declaration that is not public; ReadMethod relies on this when
    // it counts marks.
    if (access == CX_CXXPrivate || access == CX_CXXProtected)
        marked.Marks.push_back("NotPublic");
    ForEachChild(cursor, [&](CXCursor child) {
        if (clang_getCursorKind(child) != CXCursor_AnnotateAttr)
            return;
        // An annotation's spelling is its text: "mark:Property" adds the mark "Property", and a
        // text with neither prefix is ignored.
        const std::string mark = NameOf(child);
        if (mark.starts_with("mark:"))
            marked.Marks.push_back(mark.substr(5));
        else if (mark.starts_with("attribute:"))
            marked.Attributes.push_back(mark.substr(10));
    });
}

class TypeReader {
public:
    explicit TypeReader(const Headers& headers)
        : headers(headers)
    {
    }

    // Descends through namespaces and reads only definitions, so a forward declaration adds no
    // second entry. ReadMember calls it again for nested types.
    void Visit(CXCursor cursor)
    {
        const CXCursorKind kind = clang_getCursorKind(cursor);
        if (kind == CXCursor_Namespace && !IsOfLibrary(cursor))
            ForEachChild(cursor, [&](CXCursor child) { Visit(child); });
        else if (kind == CXCursor_VarDecl)
            ReadStatic(cursor);
        else if ((IsRecord(kind) || kind == CXCursor_EnumDecl) && clang_isCursorDefinition(cursor))
            Read(cursor, kind);
    }

    Declarations Found;

private:
    // Returns the header's path from the root, or an empty text if the header belongs to no group.
    std::string HeaderOf(CXCursor cursor) const
    {
        CXFile file = nullptr;
        // The expansion location puts a declaration made by a macro in the header that uses the
        // macro, not the one that defines it.
        clang_getExpansionLocation(clang_getCursorLocation(cursor), &file, nullptr, nullptr, nullptr);
        const std::string name = Text(clang_getFileName(file));
        // With the root "Source", "Source/Game/Item.h" becomes "Game/Item.h", the form of the keys
        // in GroupOf. ReadHeaders builds its include lines from the same Root, so the prefixes
        // agree. A location without a file gives an empty name and thus no header.
        const std::string root = headers.Root.string() + "/";
        return name.starts_with(root) && headers.GroupOf.contains(name.substr(root.size())) ? name.substr(root.size()) : "";
    }

    void Read(CXCursor cursor, CXCursorKind kind)
    {
        Record record;
        record.Header = HeaderOf(cursor);
        if (record.Header.empty() || FullName(cursor).empty())
            return;
        ReadMarks(record, cursor);
        record.Name = FullName(cursor);
        record.Group = headers.GroupOf.at(record.Header);
        record.Size = clang_Type_getSizeOf(clang_getCursorType(cursor));
        record.Layout = LayoutOf(clang_getCursorType(cursor));
        if (kind == CXCursor_EnumDecl) {
            record.IsEnum = true;
            ForEachChild(cursor, [&](CXCursor child) {
                if (clang_getCursorKind(child) == CXCursor_EnumConstantDecl)
                    record.Values.emplace_back(NameOf(child), clang_getEnumConstantDeclValue(child));
            });
            Found.Types.push_back(std::move(record));
            return;
        }

        // Reading the members may append nested types to Found.Types, so the place is noted first.
        // With 3 types found, a nested type lands at index 3; the outer one is then inserted at 3
        // and moves it to 4.
        const size_t place = Found.Types.size();
        ForEachChild(cursor, [&](CXCursor child) { ReadMember(record, child); });
        // Constants, properties, interfaces or a ToString alone do not earn a table. A negative
        // size is an error code of libclang, and a specialization of a template is left out as
        // well.
        const bool isWorthATable = !record.Fields.empty() || !record.Base.empty() || !record.Functions.empty()
            || !record.Marks.empty() || record.IsPolymorphic;
        if (isWorthATable && record.Size > 0 && clang_Cursor_isNull(clang_getSpecializedCursorTemplate(cursor)))
            Found.Types.insert(Found.Types.begin() + place, std::move(record)); // before the types inside of it
    }

    void ReadMember(Record& record, CXCursor member)
    {
        const CXCursorKind kind = clang_getCursorKind(member);
        // One virtual member is enough, and a function that overrides a virtual one counts even
        // without the keyword. Virtual functions that are merely inherited do not set this.
        record.IsPolymorphic |= clang_CXXMethod_isVirtual(member);
        if (kind == CXCursor_CXXBaseSpecifier) {
            ReadBase(record, clang_getCanonicalType(clang_getCursorType(member)));
        } else if (kind == CXCursor_FieldDecl) {
            ReadField(record, member);
        } else if (kind == CXCursor_VarDecl) {
            // A static data member is a variable to libclang. It is offered to ReadStatic, which
            // applies its own conditions, and if public it is also listed in Constants.
            ReadStatic(member);
            if (clang_getCXXAccessSpecifier(member) == CX_CXXPublic)
                record.Constants.push_back({NameOf(member), IsText(clang_getCursorType(member))});
        } else if (kind == CXCursor_CXXMethod) {
            ReadMethod(record, member);
        } else if (IsRecord(kind) || kind == CXCursor_EnumDecl) {
            Visit(member);
        }
    }

    // Follows a chain of templates down to the first base that is none. For "struct Item :
    // Node<Item, Thing>", where Node derives from its second parameter, TemplateBase becomes
    // "Node<Item, Thing>", Node's fields join those of Item, and Base becomes "Thing".
    static void ReadBase(Record& record, CXType type)
    {
        // Taken before the loop and based on Base, not on position: if an earlier base left Base
        // empty, the next one still counts as first.
        const bool isFirst = record.Base.empty();
        // A template among the bases has no table of its own: its fields and its own base count as the record's.
        for (; IsOwnTemplate(type); type = BaseOfTemplate(type)) {
            // Offsets count from the start of the class that declares the field, so those of a
            // later base would not fit the record.
            if (!isFirst)
                continue;
            // Only the first name is kept, so a chain of templates is known by its outermost one.
            if (record.TemplateBase.empty())
                record.TemplateBase = Text(clang_getTypeSpelling(type));
            ForEachField(type, [&](CXCursor field) { ReadField(record, field); });
        }
        const CXCursor base = clang_getTypeDeclaration(type);
        // Also ends the case where BaseOfTemplate found no base and returned an invalid type.
        // Leaving here keeps empty names out of Interfaces.
        if (type.kind != CXType_Record || IsOfLibrary(base) || FullName(base).empty())
            return;
        (isFirst ? record.Base : record.Interfaces.emplace_back()) = FullName(base);
    }

    static bool IsOwnTemplate(CXType type)
    {
        const CXCursor declaration = clang_getTypeDeclaration(type);
        return type.kind == CXType_Record && !IsOfLibrary(declaration)
            && !clang_Cursor_isNull(clang_getSpecializedCursorTemplate(declaration));
    }

    // Returns the template's first base, which may be one of its parameters.
    static CXType BaseOfTemplate(CXType type)
    {
        std::vector<std::string> parameters;
        std::optional<CXType> base;
        ForEachChild(clang_getSpecializedCursorTemplate(clang_getTypeDeclaration(type)), [&](CXCursor child) {
            const CXCursorKind kind = clang_getCursorKind(child);
            // Value parameters are collected too, so that a place in this list equals the number
            // of the template argument.
            if (kind == CXCursor_TemplateTypeParameter || kind == CXCursor_NonTypeTemplateParameter)
                parameters.push_back(NameOf(child));
            else if (kind == CXCursor_CXXBaseSpecifier && !base)
                base = clang_getCursorType(child);
        });
        if (!base)
            return {};
        // A base written as a parameter is replaced by the argument at the same place: with the
        // parameters T and B, the base "B" has index 1 and becomes argument 1.
        const auto parameter = std::ranges::find(parameters, Text(clang_getTypeSpelling(*base)));
        if (parameter != parameters.end())
            base = clang_Type_getTemplateArgumentAsType(type, unsigned(parameter - parameters.begin()));
        return clang_getCanonicalType(*base);
    }

    // Shared by fields and static variables. The layout hash is computed only when no description
    // exists.
    static void ReadVariable(Field& field, CXCursor cursor)
    {
        const CXType type = clang_getCanonicalType(clang_getCursorType(cursor));
        ReadMarks(field, cursor);
        field.Type = Describable(type);
        field.IsReference = type.kind == CXType_LValueReference || type.kind == CXType_RValueReference;
        if (field.Type.empty())
            field.Layout = LayoutOf(type);
        // Looks at the variable's own const: a reference to a const value is marked by
        // IsReference, not by ConstMember.
        if (clang_isConstQualifiedType(type))
            field.Marks.push_back("ConstMember");
    }

    static void ReadField(Record& record, CXCursor cursor)
    {
        Field field;
        ReadVariable(field, cursor);
        field.Offset = clang_Cursor_getOffsetOfField(cursor);
        // Negative offsets are error codes and must be caught before the division, since -1 / 8 is
        // 0 and would pass for a real offset. Bit fields have no address of their own and are
        // dropped.
        if (field.Name.empty() || field.Offset < 0 || clang_Cursor_isBitField(cursor))
            return;
        // libclang counts in bits: 64 becomes byte 8.
        field.Offset /= 8;
        record.Fields.push_back(std::move(field));
    }

    // Keeps only variables that can change and exist once in the whole program.
    void ReadStatic(CXCursor cursor)
    {
        const std::string header = HeaderOf(cursor);
        // A static member declared in its class without inline is no definition, and a static
        // variable at namespace level has internal linkage, which means one copy in each
        // translation unit. Both are left out here.
        if (header.empty() || !clang_isCursorDefinition(cursor) || clang_getCursorTLSKind(cursor) != CXTLS_None
            || clang_getCursorLinkage(cursor) != CXLinkage_External)
            return;
        Static variable;
        ReadVariable(variable, cursor);
        const CXCursor owner = clang_getCursorSemanticParent(cursor);
        // FullName returns an empty text for an owner that cannot be named, so a true global needs
        // a test of its own to be told apart from it.
        const bool isGlobal = clang_isTranslationUnit(clang_getCursorKind(owner));
        variable.Owner = isGlobal ? "" : FullName(owner);
        variable.Group = headers.GroupOf.at(header);
        variable.Marks.push_back("StaticMember");
        if (!variable.Has("ConstMember") && !variable.IsReference && (isGlobal || !variable.Owner.empty()))
            Found.Statics.push_back(std::move(variable));
    }

    static bool IsText(CXType type)
    {
        // The canonical spelling sees through aliases, and removing the outer const lets a
        // constant pointer to const char match too.
        const std::string name = Text(clang_getTypeSpelling(clang_getUnqualifiedType(clang_getCanonicalType(type))));
        return name == "const char *" || name.starts_with("std::basic_string_view<char")
            || name.starts_with("std::basic_string<char");
    }

    // Returns the type without reference and const.
    static std::string ValueType(CXType type)
    {
        // The reference has to go first, because in "const T&" the const belongs to the type
        // referred to and not to the reference.
        type = clang_getUnqualifiedType(clang_getCanonicalType(clang_getNonReferenceType(type)));
        const std::string name = Describable(type);
        // An empty result is thus left for void, while other types that cannot be described keep
        // their C++ spelling.
        return name.empty() && type.kind != CXType_Void ? Text(clang_getTypeSpelling(type)) : name;
    }

    static Function ReadFunction(CXCursor cursor)
    {
        Function function;
        ReadMarks(function, cursor);
        if (clang_CXXMethod_isStatic(cursor))
            function.Marks.push_back("StaticMember");
        function.Result = ValueType(clang_getCursorResultType(cursor));
        for (int i = 0; i < clang_Cursor_getNumArguments(cursor); ++i) {
            const CXCursor parameter = clang_Cursor_getArgument(cursor, unsigned(i));
            function.Parameters.push_back({NameOf(parameter), ValueType(clang_getCursorType(parameter))});
        }
        return function;
    }

    // Describes only marked functions: code to call every function would slow each build down.
    static void ReadMethod(Record& record, CXCursor cursor)
    {
        Marked marked;
        ReadMarks(marked, cursor);
        const bool isPublic = !marked.Has("NotPublic");
        // Recorded before the return below, so ToString needs no mark to be noticed.
        record.HasToString |= marked.Name == "ToString" && isPublic && clang_Cursor_getNumArguments(cursor) == 0
            && IsText(clang_getNonReferenceType(clang_getCursorResultType(cursor)));
        // A private method without annotations has 1 mark, NotPublic, and leaves here; with
        // "mark:Described" it has 2 and goes on. For a public one the count to beat is 0.
        if (marked.Marks.size() == size_t(!isPublic) && marked.Attributes.empty())
            return;
        Function function = ReadFunction(cursor);
        // "Described" has done its work by getting the method this far. "Property" is removed as
        // well and decides which list the function joins.
        std::erase(function.Marks, "Described");
        if (std::erase(function.Marks, "Property"))
            record.Properties.push_back(ReadProperty(std::move(function), clang_getCursorSemanticParent(cursor)));
        else
            record.Functions.push_back(std::move(function));
    }

    // Pairs a getter with its setter by name: "GetHealth" gives the property "Health" and looks
    // for "SetHealth", and "IsOpen" gives "Open" and "SetOpen". Without a match the setter stays
    // empty.
    static Property ReadProperty(Function getter, CXCursor owner)
    {
        Property property{getter.Name, getter, {}};
        for (const std::string prefix : {"Get", "Is"})
            if (getter.Name.starts_with(prefix) && std::isupper(getter.Name[prefix.size()]))
                property.Name.erase(0, prefix.size());
        ForEachChild(owner, [&](CXCursor child) {
            if (clang_getCursorKind(child) != CXCursor_CXXMethod || NameOf(child) != "Set" + property.Name)
                return;
            const Function setter = ReadFunction(child);
            // Both types come from ValueType, so a setter taking "const int&" fits a getter
            // returning int. Among several fitting overloads the last one stays.
            if (setter.Parameters.size() == 1 && setter.Parameters[0].Type == getter.Result)
                property.Setter = setter;
        });
        return property;
    }

    // Returns the type as C++ spells it, or an empty text if the tables cannot describe its values.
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
            // Nested arrays are described from the inside out: int[2][3] becomes
            // "Types::PlainArray<Types::PlainArray<int, 3>, 2>".
            return element.empty() ? element : fmt::format("Types::PlainArray<{}, {}>", element, clang_getArraySize(type));
        }
        case CXType_Record:
            return DescribableRecord(type);
        default:
            return {};
        }
    }

    // Templates are recognized by their name without namespace, and one not listed here gives an
    // empty text. A container is describable only if its element is.
    static std::string DescribableRecord(CXType type)
    {
        const CXCursor declaration = clang_getTypeDeclaration(type);
        const std::string name = NameOf(declaration);
        if (clang_Cursor_isNull(clang_getSpecializedCursorTemplate(declaration))) {
            const bool isOwn = !IsOfLibrary(declaration);
            return isOwn ? FullName(declaration) : std::string();
        }
        if (name == "basic_string")
            return clang_Type_getTemplateArgumentAsType(type, 0).kind == CXType_Char_S ? "std::string" : "";

        const auto argument = [&](int index) { return Describable(clang_Type_getTemplateArgumentAsType(type, index)); };
        if (name == "Ref") {
            // The target needs only a public name, not a describable value, so a type that is
            // merely declared will do.
            const std::string target = FullName(clang_getTypeDeclaration(clang_Type_getTemplateArgumentAsType(type, 0)));
            return target.empty() ? target : "Ref<" + target + ">";
        }
        if (name == "List" || name == "optional") {
            const std::string element = argument(0);
            return element.empty() ? element : (name == "List" ? "List<" : "std::optional<") + element + ">";
        }
        if (name == "EnumArray" || name == "array") {
            // The second argument of EnumArray is a type and must be describable; that of array is
            // a number, so it is not checked.
            if (argument(0).empty() || (name == "EnumArray" && argument(1).empty()))
                return {};
            return Text(clang_getTypeSpelling(type));
        }
        return {};
    }

    // Held by reference, so the headers must outlive the reader.
    const Headers& headers;
};

// Parsing can succeed although the headers contain errors, so the diagnostics are checked
// separately. All errors are gathered into one exception; warnings are ignored.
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
    // For "A,B" the first round adds "A" and sets start to 2; the second finds no comma, takes the
    // rest up to 3 and sets start to 4, which ends the loop.
    for (size_t start = 0; start <= groups.size();) {
        const size_t end = std::min(groups.find(',', start), groups.size());
        headers.Groups.push_back(groups.substr(start, end - start));
        start = end + 1;
    }
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root)) {
        if (entry.path().extension() != ".h")
            continue;
        const std::string path = std::filesystem::relative(entry.path(), root).string();
        // The slash keeps the group "Game" from claiming "GameTools/Item.h". If several groups
        // match, the one listed last gets the header.
        for (const std::string& group : headers.Groups)
            if (group == "." || path.starts_with(group + "/"))
                headers.GroupOf[path] = group;
    }
    return headers;
}

Declarations ReadHeaders(const Headers& headers, const std::vector<std::string>& flags)
{
    std::string source;
    for (const auto& [path, group] : headers.GroupOf)
        source += fmt::format("#include \"{}/{}\"\n", headers.Root.string(), path);

    // These pointers refer to the strings in flags, which must stay unchanged until the parse is
    // done.
    std::vector<const char*> arguments;
    for (const std::string& flag : flags)
        arguments.push_back(flag.c_str());
    // The source exists only in memory; the file name merely identifies it to the compiler.
    CXUnsavedFile file{"TypeGen.cpp", source.c_str(), source.size()};
    const CXIndex index = clang_createIndex(0, 0);
    CXTranslationUnit unit = nullptr;
    const CXErrorCode result = clang_parseTranslationUnit2(
        index, file.Filename, arguments.data(), int(arguments.size()), &file, 1, CXTranslationUnit_SkipFunctionBodies, &unit);
    if (result != CXError_Success)
        throw std::runtime_error(fmt::format("the compiler refused the headers ({})", int(result)));
    // Must precede the reading, since declarations after an error may be incomplete.
    RaiseErrors(unit);

    TypeReader reader(headers);
    ForEachChild(clang_getTranslationUnitCursor(unit), [&](CXCursor cursor) { reader.Visit(cursor); });
    // The cursors end with the unit, so it is released only after the visit. Found keeps text,
    // numbers and flags, and stays usable.
    clang_disposeTranslationUnit(unit);
    clang_disposeIndex(index);
    return std::move(reader.Found);
}
