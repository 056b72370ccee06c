#pragma once
#include "Signal.h"

#include <filesystem>

enum class After { Silence, TheStart };

// Writes ogg/vorbis with exactly as many samples as the signal has; one channel when both are the same.
// The encoder bends the last samples towards what comes after them, so it has to know what that will be.
void WriteOgg(const Signal& signal, After after, const std::filesystem::path& path);
