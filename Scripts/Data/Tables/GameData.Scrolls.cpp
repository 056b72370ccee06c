/*
 * Copies a constant table of scroll settings into ScrollDef objects, one per row and all at the
 * same price. Teleport and Revive carry no attribute effect.
 */
#include "Data/GameData.h"

#include "Data/Defs/ScrollDef.h"

namespace {

struct ScrollRow {
    eScroll Type;
    // A separate ranking from 1 to 7 without repeats; the rows themselves are not in this order.
    int SortOrder;
    eAttrib EffectAttrib;
    float EffectValue;
    float EffectDuration;
    // Zero for each scroll except RegenHP.
    float EffectTickRate;
    int EffectPalleteRow;
    Color32 OpenFXColor;
};

constexpr int ScrollPrice = 10; // gems

// clang-format off
constexpr ScrollRow ScrollRows[] = {
    {eScroll::Teleport,   7, eAttrib::None,               0,     0,  0,    1, {174, 0, 198, 255}},
    {eScroll::Revive,     6, eAttrib::None,               0,     0,  0,    0, {0, 230, 71, 255}},
    {eScroll::Fury,       1, eAttrib::ATK,                3,     30, 0,    2, {230, 7, 0, 255}},
    {eScroll::Gold,       5, eAttrib::GoldRateOnline,     3.5,   30, 0,    3, {206, 170, 0, 255}},
    {eScroll::AbCooldown, 3, eAttrib::AbilityCooldownMul, -0.75, 30, 0,    4, {39, 174, 254, 255}},
    {eScroll::SpeedUp,    4, eAttrib::MoveSpeed,          2,     30, 0,    5, {100, 0, 200, 255}},
    {eScroll::RegenHP,    2, eAttrib::CurrentHP,          0.05,  30, 1.25, 5, {0, 255, 0, 255}},
};
// clang-format on

}

void GameData::InitScrollsData()
{
    Scrolls = New<GameScrollData>();
    for (const ScrollRow& row : ScrollRows) {
        const Ref<ScrollDef> ref = New<ScrollDef>();
        ScrollDef& scroll = *ref;
        scroll.Type = row.Type;
        // One higher than the enum value, so a type with value 0 gets Id 1. Scroll rewards in the
        // quest, achievement and daily tables store the enum value without this step, so they must
        // not be compared with Id.
        scroll.Id = int(row.Type) + 1;
        scroll.BuyPrice = ScrollPrice;
        scroll.SortOrder = row.SortOrder;
        scroll.EffectAttrib = row.EffectAttrib;
        scroll.EffectValue = row.EffectValue;
        scroll.EffectDuration = row.EffectDuration;
        scroll.EffectTickRate = row.EffectTickRate;
        scroll.EffectPalleteRow = row.EffectPalleteRow;
        scroll.OpenFXColor = Color::From(row.OpenFXColor);
        Scrolls->Items.push_back(ref);
    }
}
