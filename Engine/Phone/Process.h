#pragma once
#include <string>
#include <vector>

// Other programs, started directly with their arguments and never through a shell.
namespace Process {

bool Start(const std::vector<std::string>& command); // nothing is waited for; false when it cannot be started
int Run(const std::vector<std::string>& command);    // waits; the exit code, or -1
bool IsInstalled(const std::string& program);

}
