#pragma once

// One blow throws many, and they would fly as a single knot. Whoever flies or lies is drawn so far off the others that each can
// be counted, and those at the front in full light. Only in the picture, as all that CrowdFan does.
void PartThrownBodies();
