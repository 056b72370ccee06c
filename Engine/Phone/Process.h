#pragma once
#include <future>
#include <string>
#include <vector>

// Other programs, started directly with their arguments and never through a shell.
namespace Process {

int Run(const std::vector<std::string>& command);                // waits; the exit code, or -1 when it cannot be started
std::future<int> Start(const std::vector<std::string>& command); // the same, without waiting
bool IsInstalled(const std::string& program);

}
