// This function has a file of its own, so that programs that don't call it are linked without the code that loads libraries.
#include "Dev/Reflection/ZintReflectionExtensions.h"
#include "Types/CodeLibrary.h"

namespace ZintReflectionExtensions {

TypeList GetConcreteChildren(const TypeDesc& type, const List<std::filesystem::path>& libraries)
{
    const auto isTheType = [&](const TypeDesc* base) { return base->Name == type.Name; }; // each library describes the type anew
    TypeList children;
    for (const std::filesystem::path& file : libraries) {
        const CodeLibrary library(file);
        for (const TypeDesc* child : library.Tables.Types)
            if (!child->IsAbstract && std::ranges::any_of(GetBaseTypes(*child), isTheType))
                children.push_back(child);
    }
    return children;
}

}
