#pragma once

class ActorInst;

// Draws the actor at least `room` pixels to this side (-1: left, 1: right) of the fighter. A room of 0 brings the picture back to
// the actor's position, which never changes. The picture moves by `step` pixels a frame at most.
void StandAside(const ActorInst& actor, float side, float room, float step);
