#pragma once
#include <span>

class GameInst;
struct SavedData;

// What GameInst::PostProcessSaveData does to a loaded record, in this order.
using RepairStep = void (*)(SavedData& data, GameInst& game);
std::span<const RepairStep> RepairSteps();
