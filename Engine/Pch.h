#pragma once
// What nearly every file needs, compiled once.
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include <fmt/format.h>

#include "Core/Color.h"
#include "Core/List.h"
#include "Core/Log.h"
#include "Core/Random.h"
#include "Core/Ref.h"
#include "Core/Routine.h"
#include "Core/Vec.h"
#include "Types/TypeDesc.h"
