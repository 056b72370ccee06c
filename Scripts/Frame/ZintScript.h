#pragma once
#include "Scene/Component.h"
#include "Scene/Transform.h"
#include "Util/IsPresent.h"

// Base of the game's scene components.
class ZintScript : public Component {
public:
    Transform& transform() const { return GetTransform(); }

    // Like the functions of GameCode, but for two things: "[Error]" lines are not kept in the log file, and the guards do log.
    static void fatal(std::string_view message);
    static void Assert(bool expression, std::string_view message);
    static bool SanityCheck(bool expression, std::string_view message);
    template <class T> static bool SanityNull(const T& value, std::string_view message)
    {
        return SanityCheck(ZintUtils::IsPresent(value), message);
    }
    static void echo(std::string_view message);
    static void log(std::string_view message);
    static void NotSupported(std::string_view message);
    static void NotImplemented(std::string_view feature);
};
