#pragma once

enum class Space { World, Self }; // what a position counts in
