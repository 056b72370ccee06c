#pragma once
#include <string>

// A few named values that stay between runs, whatever becomes of the saved game.
namespace Preferences {

std::string GetText(const std::string& name); // a missing one is empty
void SetText(const std::string& name, const std::string& value);
int GetInt(const std::string& name, int missing = 0);
void SetInt(const std::string& name, int value);

}
