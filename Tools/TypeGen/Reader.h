#pragma once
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

struct Field {
    std::string Name;
    std::string Type; // as C++ can spell it; empty when its value cannot be described
    long long Offset = 0;
    std::vector<std::string> Marks;
};

struct Function {
    std::string Name;
    std::string Result; // empty: nothing
};

struct Constant {
    std::string Name;
    bool IsText = false;
};

struct Record {
    std::string Name; // with its namespaces and classes
    std::string Group;
    std::string Base; // empty: none
    long long Size = 0;
    bool IsEnum = false;
    std::vector<Field> Fields;
    std::vector<Function> Functions;
    std::vector<Constant> Constants;
    std::vector<std::pair<std::string, int64_t>> Values;
};

// In the order of the source. Errors of the compiler are raised with their text.
std::vector<Record> ReadTypes(const Headers& headers, const std::vector<std::string>& flags);
