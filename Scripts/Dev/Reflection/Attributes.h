#pragma once
#include "Core/Flags.h"

#include <string_view>

// The attributes that MARKED puts on types and members. They change nothing in the game: only the developers' tools read them.
struct Attribute { };

// The plain marks, as attributes: CALLABLE, NOT_INSPECTED, NOT_RELOADED, NOT_SAVED and OBSOLETE.
struct ZNetFunAttribute : Attribute { };
struct ZNetIgnoreAttribute : Attribute { };
struct DontReloadAttribute : Attribute { };
struct NotSavedAttribute : Attribute { };
struct ObsoleteAttribute : Attribute { };

// The inspector shows only those members of this member's value that match.
struct ZNetGrepAttribute : Attribute {
    std::string_view Value;
};

// A static function that counts as a member of its first parameter's type.
struct ExtensionAttribute : Attribute { };

// FastFinder binds the field to the object of that name.
struct FindMeAttribute : Attribute {
    std::string_view OverrideName; // empty: the field's name. "this": the object itself. "T": the first one below it
    std::string_view Prefix;       // a list takes only objects whose names begin with it
    bool Recursive = true;         // false: direct children only
};

// ---- For panels that show properties

enum class eDisplay : int { None = 0, Splitter = 1, Bitmask = 2, MultiLine = 4, EnumList = 8, HideButtons = 16, Arrows = 32 };
FLAG_SET(eDisplay)

struct ReadonlyAttribute : Attribute { };
struct HideAttribute : Attribute { };
struct DoNotReflect : Attribute { };
struct BitmaskAttribute : Attribute { };
struct ResPathAttribute : Attribute { };

struct ShowAttribute : Attribute {
    std::string_view Display;
    std::string_view Toggle;
};

struct DisplayAttribute : Attribute {
    eDisplay DisplayFlags = eDisplay::None;
    std::string_view MetaType; // the type's name
};

struct NoteAttribute : Attribute {
    std::string_view Value;
};
