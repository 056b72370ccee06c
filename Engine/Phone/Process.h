#pragma once
#include <chrono>
#include <future>
#include <string>
#include <vector>

// Other programs, started directly with their arguments and never through a shell.
namespace Process {

std::future<int> Start(const std::vector<std::string>& command); // its exit code comes later, or -1 when it cannot be started
// Waits until the program ends, and kills it at the limit. Returns its exit code, or -1.
int Run(const std::vector<std::string>& command, std::chrono::milliseconds limit);
bool IsInstalled(const std::string& program);

}
