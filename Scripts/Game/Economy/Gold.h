#pragma once
#include <cstdint>

namespace GameCode {

uint64_t GetEnemyGoldDrop(int level, bool isEvent); // what one kill at that level is worth

}
