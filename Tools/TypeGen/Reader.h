#pragma once
#include <algorithm>
#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

// The headers of a module, and the group of tables that each belongs to.
struct Headers {
    std::filesystem::path Root;
    std::vector<std::string> Groups;
    std::map<std::string, std::string> GroupOf; // by path from the root, sorted
};
Headers FindHeaders(const std::filesystem::path& root, const std::string& groups);

// What types and their members have in common.
struct Marked {
    std::string Name;
    std::vector<std::string> Marks;
    std::vector<std::string> Attributes; // C++ expressions

    bool Has(const std::string& mark) const { return std::ranges::find(Marks, mark) != Marks.end(); }
};

struct Field : Marked {
    std::string Type; // as C++ can spell it; empty when its value cannot be described
    long long Offset = 0;
    uint32_t Layout = 0;
    bool IsReference = false;
};

// A variable of a class or namespace.
struct Static : Field {
    std::string Owner;
    std::string Group;
};

struct Parameter {
    std::string Name;
    std::string Type;
};

struct Function : Marked {
    std::string Result; // empty for void
    std::vector<Parameter> Parameters;
};

struct Property {
    std::string Name;
    Function Getter;
    Function Setter; // has no name if there is no setter
};

struct Constant {
    std::string Name;
    bool IsText = false;
};

// A type. Its name includes its namespaces and outer classes.
struct Record : Marked {
    std::string Header;
    std::string Group;
    std::string Base; // empty: none
    std::string TemplateBase;
    std::vector<std::string> Interfaces;
    long long Size = 0;
    uint32_t Layout = 0;
    bool IsEnum = false;
    bool IsPolymorphic = false;
    bool HasToString = false;
    std::vector<Field> Fields;
    std::vector<Function> Functions;
    std::vector<Property> Properties;
    std::vector<Constant> Constants;
    std::vector<std::pair<std::string, int64_t>> Values;
};

// All that the headers declare, in their order.
struct Declarations {
    std::vector<Record> Types;
    std::vector<Static> Statics;
};

// Raises an error with the compiler's messages if the headers don't compile.
Declarations ReadHeaders(const Headers& headers, const std::vector<std::string>& flags);
