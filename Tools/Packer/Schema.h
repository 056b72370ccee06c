#pragma once
#include <nlohmann/json.hpp>

#include <filesystem>
#include <string>

// The types of engine and game, as TypeGen found them in the headers.
class Schema {
public:
    struct Field {
        std::string Name;
        std::string Type; // as C++ spells it; empty when no file can set it
        std::string Marks;
        bool Has(std::string_view mark) const { return Marks.find(mark) != Marks.npos; }
    };

    void Load(const std::filesystem::path& file);

    bool Knows(const std::string& type) const { return types.contains(type); }
    bool Is(std::string type, const std::string& base) const;         // is the base, or derives from it
    std::vector<std::string> AllBelow(const std::string& base) const; // includes the base itself
    bool IsEnum(const std::string& type) const;
    std::vector<std::string> EnumNames(const std::string& type) const;
    // Returns the value of names that are joined by '|'. Raises an error for an unknown name.
    int64_t EnumValue(const std::string& type, const std::string& names) const;

    // Returns the fields of the type and its bases, those of the bases first.
    std::vector<Field> Fields(const std::string& type) const;

    // "Speed" finds the field Speed, or the private field speed. Raises an error if there is none.
    Field FindField(const std::string& type, const std::string& authored) const;

private:
    nlohmann::ordered_json types = nlohmann::ordered_json::object();
};

// Returns what stands between the angle brackets: "int" for "List<int>" and the container "List".
std::string ElementOf(const std::string& type, std::string_view container); // empty for any other type
