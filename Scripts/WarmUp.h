#pragma once

// Reads and unpacks, before the first picture, what would otherwise hold up the frame that first needs it.
// After the start scene. The game is the same without, and tests spare the time.
void WarmUp();
