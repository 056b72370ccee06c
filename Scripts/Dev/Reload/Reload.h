#pragma once
#include <string_view>

// The session's part in a reload that changes layouts. Waiting routines and stored callbacks are machine code of the earlier
// build, with its offsets in them, and no table knows what they hold: they must end first.
namespace Reload {

std::string_view WaitsFor(); // empty: nothing that matters would be lost now
void ComeToRest();           // by the earlier build: ends effects and routines, and unloads closed screens
void BindAgain();            // by the new one: the callbacks that are bound but once

}
