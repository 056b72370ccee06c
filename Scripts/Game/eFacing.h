#pragma once

enum class eFacing : int { Left = -1, Right = 1 };
