#pragma once
#include <chrono>
#include <string>
#include <vector>

// Other programs, started directly with their arguments and never through a shell.
namespace Process {

bool Start(const std::vector<std::string>& command); // nothing is waited for; false when it cannot be started
// Waits for its end, and kills it at the limit. Returns the exit code, or -1.
int Run(const std::vector<std::string>& command, std::chrono::milliseconds limit);
bool IsInstalled(const std::string& program);

}
