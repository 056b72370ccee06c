#pragma once
#include <string_view>

// The session's part in a reload that changes layouts. Waiting routines and stored callbacks must end first: they are machine
// code of the earlier build, made for its layouts, and no table knows what they hold.
namespace Reload {

std::string_view WaitsFor(); // returns what the reload must wait for; empty: it can begin
void ComeToRest();           // runs in the earlier build: ends effects and routines, and unloads closed screens
void BindAgain();            // runs in the new build: sets the callbacks that are otherwise set only once

}
