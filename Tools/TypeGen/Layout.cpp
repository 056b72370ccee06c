/*
 * Turns a type into a hash by building a text from its canonical name and the hashes of what it
 * holds, then hashing that text. LayoutOf and RecordParts call each other through Part, so a
 * change in a field's type also changes the text of the record around it. Results are kept by name
 * for the whole run.
 */
#include "Layout.h"

#include <unordered_map>

static uint32_t Hash(const std::string& text)
{
    uint32_t hash = 2166136261u;
    for (const char character : text)
        hash = (hash ^ uint8_t(character)) * 16777619u;
    return hash;
}

static std::string Part(const std::string& name, CXType type)
{
    return name + ":" + std::to_string(LayoutOf(type)) + ";";
}

static std::string RecordParts(CXType type)
{
    const CXCursor declaration = clang_getTypeDeclaration(type);
    std::string parts;
    if (NameOf(declaration) == "Ref")
        return parts; // a Ref is a number, whatever it refers to
    for (int i = 0; i < clang_Type_getNumTemplateArguments(type); ++i)
        parts += Part({}, clang_Type_getTemplateArgumentAsType(type, unsigned(i)));
    if (IsOfLibrary(declaration))
        return parts;

    ForEachField(type, [&](CXCursor field) { parts += Part(NameOf(field), clang_getCursorType(field)); });
    // The bases and virtual functions of an instantiation are read from its template as written
    // there; the arguments they may depend on were added above.
    const CXCursor pattern = clang_getSpecializedCursorTemplate(declaration);
    ForEachChild(clang_Cursor_isNull(pattern) ? declaration : pattern, [&](CXCursor child) {
        if (clang_getCursorKind(child) == CXCursor_CXXBaseSpecifier)
            parts += Part({}, clang_getCursorType(child));
        else if (clang_CXXMethod_isVirtual(child))
            parts += NameOf(child) + Text(clang_getTypeSpelling(clang_getCursorType(child)));
    });
    return parts;
}

uint32_t LayoutOf(CXType type)
{
    static std::unordered_map<std::string, uint32_t> known;
    type = clang_getCanonicalType(type);
    const std::string name = Text(clang_getTypeSpelling(type));
    if (const auto [entry, isNew] = known.try_emplace(name, 0); !isNew)
        return entry->second; // 0 inside the type's own hash: it may hold a list of its own type

    // A pointer or a built-in type adds nothing to its name, so a change in what a pointer refers
    // to leaves this hash alone.
    std::string text = name;
    if (type.kind == CXType_Record) {
        text += RecordParts(type);
    } else if (type.kind == CXType_ConstantArray) {
        text += Part({}, clang_getArrayElementType(type));
    } else if (type.kind == CXType_Enum) {
        text += std::to_string(clang_Type_getSizeOf(type));
        ForEachChild(clang_getTypeDeclaration(type), [&](CXCursor child) {
            if (clang_getCursorKind(child) == CXCursor_EnumConstantDecl)
                text += NameOf(child) + std::to_string(clang_getEnumConstantDeclValue(child));
        });
    }
    // Looks the name up again, because entries added by the nested calls can invalidate the
    // iterator from above.
    return known[name] = Hash(text);
}
