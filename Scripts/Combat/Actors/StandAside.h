#pragma once

class ActorInst;

// Draws him at least so many pixels to this side (-1 or 1) of the fighter; with a room of 0, in his own place. Only his picture
// moves, and no further than a step a frame.
void StandAside(const ActorInst& actor, float side, float room, float step);
