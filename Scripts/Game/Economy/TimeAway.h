#pragma once
#include "Core/DateTime.h"

// The time that the player was away: whatever lies between two frames of play. Nothing tells the game in time that the machine
// sleeps, or that its hidden window is closed. Only the trusted clock says how long the player was gone.
namespace TimeAway {

void Begin();     // called when a session begins
void NoteStart(); // called when the program has started: the player was away since the last save
void NoteFrame(); // called in each frame, and at a resume
void Pay();       // pays the player for the time away, unless that has to wait. Never call this during a scene
TimeSpan Take();  // Returns the time that can be paid where the player is now (at home or in the event), and marks it as paid.
DateTime LastPlayed(); // trusted local time up to which the player has played or been paid
// How many seconds the event's timers are ahead of LastPlayed: a scene delays the payment, but not these timers.
double EventAhead();

}
