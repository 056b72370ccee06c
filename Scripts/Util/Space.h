#pragma once

enum class Space { World, Self }; // whether a position is in the world or relative to the parent
