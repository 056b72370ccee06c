#pragma once

class UIHudRefs;

// The buttons at the sides of the street turn clear while somebody who fights stands behind them. They still take taps.
namespace SideButtons {

void Tick(const UIHudRefs& hud, float dt);

}
