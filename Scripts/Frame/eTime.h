#pragma once

// What a duration counts in: game time, which slows down and stops with the fight, or real time.
enum class eTime : bool { Game, Real };
