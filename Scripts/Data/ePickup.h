#pragma once

// The numbers are saved: a new one goes just before Count, and none ever changes.
enum class ePickup : int { None, BasketBall, BaseballBat, Nuckles, Pizza, Pepper, BoomBox, Electrix, Cucumber, Count };
