#pragma once

enum class eLeaderboard : int { None, BestWave, TotalWaves };
