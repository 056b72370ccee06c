/*
 * Fills GameData's dash effects and pickups from two literal tables. Both Init methods create one
 * definition per row and copy the fields across, but they place the results differently. Dashes
 * are written to the index given by their enum value, while pickups are appended in row order and
 * afterwards looked up by enum value. The pickup table must therefore keep the order of ePickup,
 * whereas the dash table may be in any order. A few settings needed by only one pickup are applied
 * after its list is complete.
 */
#include "Data/GameData.h"

#include "Data/Colors.h"
#include "Data/Defs/DashDef.h"
#include "Data/Defs/PickupDef.h"

namespace {

using namespace Colors;
using Dash = eDashType;
using Kind = ePickupKind;
using Pickup = ePickup;
using Sound = eAudio;

// ColorValues may hold a varying number of colours, from one to three in the present rows. That
// vector is why the table is a function-local static and not constexpr.
struct DashRow {
    eDashType Type;
    int SpawnCount;
    float SpawnRate;
    float AlphaInitial;
    float CloneLifetime;
    float ScaleTime;
    float ScaleFrom;
    float ScaleTo;
    float ColorTime;
    std::vector<Color> ColorValues;
    int PaletteRow;
};

// One set of columns serves both kinds of pickup. Rows of kind AttackItem set Attack1 and two
// outline colours; SpecialItem rows use NoAttack and Clear. Electrix is the one row that also sets
// Attack2.
struct PickupRow {
    ePickup Type;
    ePickupKind Kind;
    eAttackType Attack1;
    eAttackType Attack2;
    eAudio Callout;
    float MulBase;
    int SortOrder;
    int BuyPrice;
    Color Outline1;
    Color Outline2;
};

constexpr eAttackType NoAttack = eAttackType::None;
// A default-constructed Color, used in the table for pickups that have no outline colours of their
// own.
constexpr Color Clear;

// clang-format off
const std::vector<DashRow>& DashRows()
{
    // Built once, on the first call. The loop in InitDashParams reads it by reference and copies
    // the colours out.
    static const std::vector<DashRow> rows = {
        // Type, SpawnCount, SpawnRate, AlphaInitial, CloneLifetime, ScaleTime, ScaleFrom, ScaleTo, ColorTime, ColorValues,
        // PaletteRow
        {Dash::PlayerDeath,     8,  0.1,   1,   1.25, 0,    1,    1,    0.1,  {Red},                      -1},
        {Dash::FireballOutline, 4,  0.015, 0.4, 1,    0.2,  0.75, 1.1,  0.4,  {Red, Blue, Magenta},       -1},
        {Dash::FireballTrail,   4,  0.015, 0.4, 0.2,  0.2,  0.5,  1.35, 0.15, {Red, Blue, Magenta},       -1},
        {Dash::Shuriken,        6,  0.03,  0.2, 0.5,  0,    1,    1,    0,    {Purple, Blue, Magenta},    -1},
        {Dash::SpecialAttack,   6,  0.03,  1,   0.15, 0,    1,    1,    0,    {Purple, Blue, Magenta},    1},
        {Dash::PlayerDash,      4,  0.01,  1,   0.05, 0,    1,    1,    0,    {White},                    -1},
        {Dash::PlayerAbility,   8,  0.01,  1,   0.15, 0,    1,    1,    0,    {Orange, Red},              1},
        {Dash::PoisonBomb,      6,  0.05,  1,   0.15, 0,    1,    1,    0,    {Green},                    -1},
        {Dash::PlayerRun,       4,  0.03,  0.1, 0.04, 0,    1,    1,    0,    {White},                    -1},
        {Dash::PupJump,         10, 0.012, 1,   0.85, 0,    1,    1,    0,    {Orange, Red},              1},
        {Dash::SamuraiDash,     6,  0.03,  1,   0.5,  0,    1,    1,    0,    {Purple, Magenta, Pink},    -1},
        {Dash::ElfRoll,         10, 0.04,  1,   5.5,  1,    1.1,  0.1,  0,    {Red, Green},               -1},
        {Dash::GingerThrow,     15, 0.005, 0.5, 1,    0.05, 0.9,  1,    0,    {Orange, Red},              -1},
        {Dash::NunchukFury,     8,  0.04,  0.5, 1,    0.05, 0.9,  1.05, 0,    {Orange, Red, Rarity_Rare}, -1},
        {Dash::BlazingSword,    25, 0.04,  0.9, 0.1,  0,    1,    1,    0,    {Blue},                     -1},
        {Dash::LightArrow,      6,  0.03,  1,   0.1,  0,    1,    1,    0,    {Purple, Magenta, Pink},    -1},
    };
    return rows;
}

// Row order matters: a row's position becomes its index in Pickups->Items and must equal its
// ePickup value. Add a new pickup at the place its enum value calls for, not simply at the end.
constexpr PickupRow PickupRows[] = {
    // Type, Kind, Attack1, Attack2, Callout, MulBase, SortOrder, BuyPrice, Outline1, Outline2
    {Pickup::None,        Kind::SpecialItem, NoAttack,                     NoAttack,                    Sound::None,                 0,    0, 1,  Clear, Clear},
    {Pickup::BasketBall,  Kind::SpecialItem, NoAttack,                     NoAttack,                    Sound::None,                 0,    0, 1,  Clear, Clear},
    {Pickup::BaseballBat, Kind::AttackItem,  eAttackType::BaseballBat,     NoAttack,                    Sound::CalloutLilSlugger,    1.3,  1, 10, Cyan,  Blue},
    {Pickup::Nuckles,     Kind::AttackItem,  eAttackType::NuclearKnuckles, NoAttack,                    Sound::CalloutNukeNucks,     1.5,  3, 10, Green, Yellow},
    {Pickup::Pizza,       Kind::SpecialItem, NoAttack,                     NoAttack,                    Sound::None,                 0.17, 2, 1,  Clear, Clear},
    {Pickup::Pepper,      Kind::AttackItem,  eAttackType::FireBreath,      NoAttack,                    Sound::CalloutSweetHeat,     1.35, 4, 10, Red,   Orange},
    {Pickup::BoomBox,     Kind::SpecialItem, NoAttack,                     NoAttack,                    Sound::CalloutKaboomBox,     1.75, 5, 1,  Clear, Clear},
    {Pickup::Electrix,    Kind::AttackItem,  eAttackType::ElectrixKick_1,  eAttackType::ElectrixKick_2, Sound::CalloutElectricKicks, 1.42, 6, 1,  Blue,  Purple},
    {Pickup::Cucumber,    Kind::SpecialItem, NoAttack,                     NoAttack,                    Sound::None,                 0,    0, 1,  Clear, Clear},
};
// clang-format on

}

void GameData::InitDashParams()
{
    // Discards earlier definitions and makes room for every type below Count. A type without a row
    // keeps a null entry.
    Dashes.assign(size_t(eDashType::Count), nullptr);
    for (const DashRow& row : DashRows()) {
        const Ref<DashDef> ref = New<DashDef>();
        DashDef& dash = *ref;
        dash.SpawnCount = row.SpawnCount;
        dash.SpawnRate = row.SpawnRate;
        dash.AlphaInitial = row.AlphaInitial;
        dash.CloneLifetime = row.CloneLifetime;
        dash.ScaleTime = row.ScaleTime;
        dash.ScaleFrom = row.ScaleFrom;
        dash.ScaleTo = row.ScaleTo;
        dash.ColorTime = row.ColorTime;
        dash.ColorValues.assign(row.ColorValues.begin(), row.ColorValues.end());
        dash.PaletteRow = row.PaletteRow;
        // The type is not copied into the definition, so the index is the only link between a dash
        // and its eDashType value here.
        Dashes[size_t(row.Type)] = ref;
    }
}

void GameData::InitPickupsData()
{
    Pickups = New<GamePickupData>();
    List<Ref<PickupDef>>& items = Pickups->Items;
    for (const PickupRow& row : PickupRows) {
        const Ref<PickupDef> ref = New<PickupDef>();
        PickupDef& pickup = *ref;
        pickup.Type = row.Type;
        // Id repeats Type as a plain number. Both come from the row, so they do not reveal a row
        // that is out of order.
        pickup.Id = int(row.Type);
        pickup.Kind = row.Kind;
        pickup.Attack1 = row.Attack1;
        pickup.Attack2 = row.Attack2;
        pickup.Callout = row.Callout;
        pickup.MulBase = row.MulBase;
        pickup.SortOrder = row.SortOrder;
        pickup.BuyPrice = row.BuyPrice;
        pickup.Outline1 = row.Outline1;
        pickup.Outline2 = row.Outline2;
        // Appends without looking at Type, which is what makes the order of PickupRows
        // significant.
        items.push_back(ref);
    }

    // This lookup by enum value works because the rows follow the enum. BoomBox is the seventh
    // row, so it sits at index 6, and a row inserted above it without a matching enum change would
    // send these settings to another pickup.
    PickupDef& boomBox = *items[size_t(ePickup::BoomBox)];
    // Duration and PlayerAttackMul have no column in the table; the other pickups keep the
    // defaults from PickupDef.
    boomBox.Duration = 10;
    boomBox.PlayerAttackMul = 0.75f;
    PickupDef& electrix = *items[size_t(ePickup::Electrix)];
    // Electrix is disabled but stays in the list. Removing its row instead would move Cucumber
    // from index 8 to 7 and break lookup by enum value.
    electrix.IsDisabled = true;
    electrix.SpawnChildFX = eSpawnable::Electrix;
}
