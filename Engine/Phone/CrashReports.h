#pragma once
#include <filesystem>
#include <functional>

// Keeps the call stack of the last crash in a file of the data folder. Nothing leaves this machine.
namespace CrashReports {

enum class Status { Available, NoWritableFolder };

void CheckDependencies(std::function<void(Status)> answered); // answers in the next frame
void Start();                                                 // to be called again when the data folder has changed
std::filesystem::path File();

void Update();

}
