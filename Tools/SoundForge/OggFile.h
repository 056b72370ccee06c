#pragma once
#include "Signal.h"

#include <filesystem>

enum class After { Silence, TheStart };

// Writes ogg/vorbis with exactly as many samples as the signal has; one channel when both are the same.
// The encoder adapts the last samples to what follows them, so `after` says what the game plays next.
void WriteOgg(const Signal& signal, After after, const std::filesystem::path& path);
