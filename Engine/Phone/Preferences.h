#pragma once
#include <string>
#include <vector>

// A few named values that stay between runs. They have their own file, and stay when the saved game is deleted.
// They are read once; a change reaches the disk a little later, as a save does.
namespace Preferences {

std::string GetText(const std::string& name); // a missing one is empty
void SetText(const std::string& name, const std::string& value);
bool SetTextOnDisk(const std::string& name, const std::string& value); // waits for the disk; if that fails, changes nothing
int GetInt(const std::string& name, int missing = 0);
void SetInt(const std::string& name, int value);
std::vector<std::string> NamesAfter(const std::string& prefix); // names that begin with the prefix, without the prefix

void Forget(); // the file is read again when a value is next needed

}
