#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

// Lets a table be searched with a string_view, without making a string.
struct TokenHash {
    using is_transparent = void;
    size_t operator()(std::string_view token) const { return std::hash<std::string_view>{}(token); }
};
using TextTable = std::unordered_map<std::string, std::string, TokenHash, std::equal_to<>>;

// The texts of the chosen language, and the English ones in place of those that are missing.
class GameLOC : public ZintObject {
public:
    GameLOC() { Current = this; }
    inline static Ref<GameLOC> Current; // the newest one, which TOKEN uses

    void Initialize(eLanguage language);

    // One text a line: the token, a semicolon, the text. The text may hold more semicolons, and blanks at its ends count.
    static TextTable ParseTable(std::string_view file);
    static TextTable LoadLanguage(std::string_view language); // empty when the file is missing
    static bool TryGetTokenValue(const TextTable& lookup, std::string_view token, std::string& result);

    TextTable PrimaryLanguage;
    TextTable BackupLanguage; // English, once another language has been chosen
    bool initialized = false;
};
