#pragma once
#include "Core/DateTime.h"

// What lies between two frames of play. Nobody tells the game in time that the machine sleeps, or that its hidden window is
// closed: the trusted clock alone says how long the player was gone.
namespace TimeAway {

void Begin();          // with a session
void NoteStart();      // of a process: he was gone since the last save
void NoteFrame();      // with each, and at a resume
void Pay();            // what is due, unless it has to wait. Not in the middle of a scene
TimeSpan Take();       // what can be paid where he is now. It counts as paid
DateTime LastPlayed(); // trusted local time up to which he has played or been paid
double EventAhead();   // seconds by which the event's times are ahead of that: a scene holds up the payment, but not them

}
