#pragma once
#include "Signal.h"

#include <filesystem>

// Writes ogg/vorbis with exactly as many samples as the signal has; one channel when both are the same.
void WriteOgg(const Signal& signal, const std::filesystem::path& path);
