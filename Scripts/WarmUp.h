#pragma once

// Reads templates and prepares fonts before the first picture: each would hold up the frame that first needs it.
// After every start scene, since a restart unloads the bundles. The game is the same without, and tests spare the time.
void WarmUp();
