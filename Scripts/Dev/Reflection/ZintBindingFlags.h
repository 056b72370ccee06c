/*
 * Keeps the options of a member search as bits of one 64-bit number. The standard flags fill the
 * low half and convert to this class by themselves, so both kinds can be mixed in one expression.
 * The operators and the helpers for setting and clearing return a new set and leave their operands
 * alone. The named sets at the end are built from the single flags, and can be used in constant
 * expressions.
 */
#pragma once
#include <cstdint>
#include <string>

// Says which members a search in a type returns.
enum class BindingFlags : int32_t {
    IgnoreCase = 1,
    DeclaredOnly = 2,
    // A search takes instance members, static ones or both, and finds nothing if neither bit is
    // given. Public and NonPublic work the same way.
    Instance = 4,
    Static = 8,
    Public = 16,
    NonPublic = 32,
    ExactBinding = 65536
};

// BindingFlags in 64 bits, with six more flags above the standard ones, and names for the usual combinations.
class ZintBindingFlags {
public:
    static const ZintBindingFlags None, IgnoreCase, DeclaredOnly, Instance, Static, Public, NonPublic, ExactBinding;
    static const ZintBindingFlags PartialNameMatch, TrimExplicitlyImplemented, ExcludeExplicitlyImplemented,
        ExcludeBackingMembers, IgnoreParameterModifiers, ExcludeHiddenMembers;
    static const ZintBindingFlags AnyVisibility, InstancePublic, InstancePrivate, InstanceAnyVisibility, StaticPublic,
        StaticPrivate, StaticAnyVisibility, InstancePublicDeclaredOnly, InstancePrivateDeclaredOnly, InstanceAnyDeclaredOnly,
        StaticPublicDeclaredOnly, StaticPrivateDeclaredOnly, StaticAnyDeclaredOnly, StaticInstanceAnyVisibility, Default,
        AllMembers;

    // Explicit, so that a bare number does not pass for a set of flags unnoticed.
    constexpr explicit ZintBindingFlags(int64_t flags = 0)
        : flags(flags)
    {
    }
    constexpr ZintBindingFlags(BindingFlags standard)
        : flags(int64_t(standard))
    {
    }
    // Keeps the low 32 bits, so the six further flags are lost: PartialNameMatch alone becomes 0.
    constexpr operator BindingFlags() const { return BindingFlags(int32_t(flags)); }
    constexpr operator int64_t() const { return flags; }

    constexpr ZintBindingFlags operator|(ZintBindingFlags other) const { return ZintBindingFlags(flags | other.flags); }
    constexpr ZintBindingFlags operator&(ZintBindingFlags other) const { return ZintBindingFlags(flags & other.flags); }
    constexpr ZintBindingFlags operator-(ZintBindingFlags other) const { return ZintBindingFlags(flags & ~other.flags); }
    constexpr bool operator==(const ZintBindingFlags&) const = default;

    // With standard flags for a mask, only the low 32 bits count.
    constexpr bool IsSet(ZintBindingFlags mask) const { return (flags & mask.flags) == mask.flags; }
    // One shared bit is enough. InstancePublic is 20 and AnyVisibility 48; 20 & 48 = 16, so this
    // is true while IsSet is false. An empty mask gives false here and true in IsSet.
    constexpr bool IsAnySet(ZintBindingFlags mask) const { return flags & mask.flags; }
    // The opposite of IsAnySet and not of IsSet: for a mask that is set in part, both IsSet and
    // IsNotSet are false.
    constexpr bool IsNotSet(ZintBindingFlags mask) const { return !IsAnySet(mask); }
    // Going through uint32_t keeps a set top bit from spreading into the upper 32 bits when the
    // value is widened.
    constexpr bool IsSet(BindingFlags mask) const { return IsSet(ZintBindingFlags(uint32_t(mask))); }
    constexpr bool IsAnySet(BindingFlags mask) const { return IsAnySet(ZintBindingFlags(uint32_t(mask))); }
    constexpr bool IsNotSet(BindingFlags mask) const { return !IsAnySet(mask); }

    static constexpr ZintBindingFlags SetIf(ZintBindingFlags flags, ZintBindingFlags mask, bool condition)
    {
        return condition ? flags | mask : flags;
    }
    // Unlike SetIf, it also clears the mask when the condition is false: InstancePublic (20) with
    // the mask Public (16) becomes 4.
    static constexpr ZintBindingFlags SetOnlyIf(ZintBindingFlags flags, ZintBindingFlags mask, bool condition)
    {
        return condition ? flags | mask : flags - mask;
    }
    static constexpr ZintBindingFlags ClearIf(ZintBindingFlags flags, ZintBindingFlags mask, bool condition)
    {
        return condition ? flags - mask : flags;
    }

    constexpr bool Equals(ZintBindingFlags other) const { return flags == other.flags; }
    // Folds in the upper half, so that flags above bit 31 count: PartialNameMatch gives 0 ^ 1 = 1.
    // IgnoreCase gives 1 too, so equal hashes do not mean equal flags.
    constexpr int GetHashCode() const { return int(flags) ^ int(flags >> 32); }
    std::string ToString() const; // "Instance | Public"

private:
    int64_t flags;
};

// The constants are defined behind the class because it is incomplete inside its own body, where
// no constexpr object of it can be made.
inline constexpr ZintBindingFlags ZintBindingFlags::None{0};
inline constexpr ZintBindingFlags ZintBindingFlags::IgnoreCase{BindingFlags::IgnoreCase};
inline constexpr ZintBindingFlags ZintBindingFlags::DeclaredOnly{BindingFlags::DeclaredOnly};
inline constexpr ZintBindingFlags ZintBindingFlags::Instance{BindingFlags::Instance};
inline constexpr ZintBindingFlags ZintBindingFlags::Static{BindingFlags::Static};
inline constexpr ZintBindingFlags ZintBindingFlags::Public{BindingFlags::Public};
inline constexpr ZintBindingFlags ZintBindingFlags::NonPublic{BindingFlags::NonPublic};
inline constexpr ZintBindingFlags ZintBindingFlags::ExactBinding{BindingFlags::ExactBinding};
inline constexpr ZintBindingFlags ZintBindingFlags::PartialNameMatch{int64_t(1) << 32};
inline constexpr ZintBindingFlags ZintBindingFlags::TrimExplicitlyImplemented{int64_t(1) << 33};
inline constexpr ZintBindingFlags ZintBindingFlags::ExcludeExplicitlyImplemented{int64_t(1) << 34};
inline constexpr ZintBindingFlags ZintBindingFlags::ExcludeBackingMembers{int64_t(1) << 35};
inline constexpr ZintBindingFlags ZintBindingFlags::IgnoreParameterModifiers{int64_t(1) << 36};
inline constexpr ZintBindingFlags ZintBindingFlags::ExcludeHiddenMembers{int64_t(1) << 37};
// From here on the sets are built from constants above them, which must stay first to be usable in
// a constant expression. This one is 16 | 32 = 48.
inline constexpr ZintBindingFlags ZintBindingFlags::AnyVisibility{Public | NonPublic};
inline constexpr ZintBindingFlags ZintBindingFlags::InstancePublic{Public | Instance};
inline constexpr ZintBindingFlags ZintBindingFlags::InstancePrivate{NonPublic | Instance};
inline constexpr ZintBindingFlags ZintBindingFlags::InstanceAnyVisibility{AnyVisibility | Instance};
inline constexpr ZintBindingFlags ZintBindingFlags::StaticPublic{Public | Static};
inline constexpr ZintBindingFlags ZintBindingFlags::StaticPrivate{NonPublic | Static};
inline constexpr ZintBindingFlags ZintBindingFlags::StaticAnyVisibility{AnyVisibility | Static};
inline constexpr ZintBindingFlags ZintBindingFlags::InstancePublicDeclaredOnly{InstancePublic | DeclaredOnly};
inline constexpr ZintBindingFlags ZintBindingFlags::InstancePrivateDeclaredOnly{InstancePrivate | DeclaredOnly};
inline constexpr ZintBindingFlags ZintBindingFlags::InstanceAnyDeclaredOnly{InstanceAnyVisibility | DeclaredOnly};
inline constexpr ZintBindingFlags ZintBindingFlags::StaticPublicDeclaredOnly{StaticPublic | DeclaredOnly};
inline constexpr ZintBindingFlags ZintBindingFlags::StaticPrivateDeclaredOnly{StaticPrivate | DeclaredOnly};
inline constexpr ZintBindingFlags ZintBindingFlags::StaticAnyDeclaredOnly{StaticAnyVisibility | DeclaredOnly};
inline constexpr ZintBindingFlags ZintBindingFlags::StaticInstanceAnyVisibility{InstanceAnyVisibility | Static};
inline constexpr ZintBindingFlags ZintBindingFlags::Default{InstanceAnyVisibility};
// This is 4 | 8 | 16 | 32 = 60. DeclaredOnly is not in it, so a search with it returns inherited
// members too.
inline constexpr ZintBindingFlags ZintBindingFlags::AllMembers{StaticInstanceAnyVisibility};
