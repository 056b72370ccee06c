#pragma once
#include <cstdint>

namespace GameCode {

uint64_t GetEnemyGoldDrop(int level, bool isEvent); // the gold for one kill at that level

}
