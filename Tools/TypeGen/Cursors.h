/*
 * Wraps libclang's C calls so that callers can work with std::string and lambdas. Both loops pass
 * on direct children or fields without descending further, and they do not stop early.
 */
#pragma once
#include <clang-c/Index.h>

#include <string>

// Helpers for libclang, the compiler's C library.

inline std::string Text(CXString string)
{
    const char* text = clang_getCString(string);
    // The copy must come before the disposal, which may free the characters. A null text becomes
    // an empty string.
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

template <class F> void ForEachField(CXType type, F&& call)
{
    clang_Type_visitFields(
        type,
        [](CXCursor field, CXClientData data) {
            (*static_cast<std::remove_reference_t<F>*>(data))(field);
            return CXVisit_Continue;
        },
        &call);
}

inline std::string NameOf(CXCursor cursor)
{
    return Text(clang_getCursorSpelling(cursor));
}

inline bool IsOfLibrary(CXCursor cursor)
{
    return clang_Location_isInSystemHeader(clang_getCursorLocation(cursor));
}
