#pragma once

class UIHudRefs;

// Makes the buttons at the sides of the street transparent while the fighter or an enemy stands behind them. They still take
// taps.
namespace SideButtons {

void Tick(const UIHudRefs& hud, float dt);

}
