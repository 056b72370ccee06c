#pragma once

// Reads templates and prepares fonts before the first picture: otherwise each would hold up the frame that first needs it.
// Called after every start scene, because a restart unloads the bundles. The game also works without it, and tests leave it out
// to save time.
void WarmUp();
