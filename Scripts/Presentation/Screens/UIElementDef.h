#pragma once
#include "Core/Flags.h"
#include "Core/Vec.h"
#include "Data/eAudio.h"
#include "Frame/ZintObject.h"
#include "Presentation/Screens/eUIElement.h"

enum class eUIFlags : int {
    None = 0,
    IgnoreEscapeButton = 1,
    UNUSED_1 = 2,
    DestroyOnClose = 4, // its objects are destroyed when it closes, and made again the next time
    Preload = 8,        // made at start-up
    ClickShield = 16,   // what lies below it is darkened and out of reach
    SaveOnExit = 32,
    PauseGame = 64,
    IgnoreEscapeShield = 128, // a tap beside it does nothing
    Balances = 256,           // the player can buy something there: his balances are shown above it
    MustBeSeen = 512,         // it takes no tap from a player who taps on without looking: that would choose, or lose a message
    Costly = 1024,            // one tap there may cost the player something: he must not do it by a blow that goes astray
};
FLAG_SET(eUIFlags)

// A place at the edge of the screen, and the way out of the screen from there.
enum class eUIPosition : int {
    None,
    TopLeft,
    TopCenter,
    TopRight,
    MidLeft,
    MidCenter,
    MidRight,
    BottomLeft,
    BottomCenter,
    BottomRight,
    Count,
};

// How a screen behaves, comes and goes. Durations are seconds: x to open, y to close; 0 leaves the effect out.
struct UIElementDef : ZintObject {
    eUIElement Type = eUIElement::Hud;
    eUIFlags Flags = eUIFlags::None;
    std::string PrefabName;
    eAudio OpenSFX = eAudio::None;
    eAudio CloseSFX = eAudio::None;
    eUIPosition TPosOut = eUIPosition::MidCenter; // where it starts from
    eUIPosition TPosIn = eUIPosition::MidCenter;  // where it comes to rest
    Vec2 TSlideDuration;
    Vec2 TFadeDuration;
    Vec2 TScaleDuration;

    bool HasFlag(eUIFlags flags) const { return HasAnyFlag(Flags, flags); }
    bool HasClickShield() const { return HasFlag(eUIFlags::ClickShield); }
    bool IgnoreEscapeShield() const { return HasFlag(eUIFlags::IgnoreEscapeShield); }
    std::string ToString() const { return std::string(EnumName(Type)); }
};
