#pragma once
#include "FigureMath.h"

#include <functional>
#include <string>
#include <vector>

namespace Figure {

// Rows of letters, and where in them the bone lies.
struct Sketch {
    std::vector<std::string> Rows;
    float CentreX = 0, CentreY = 0;

    // Returns where a place lies that is measured from the bone of this name; without a name, from the map's own bone.
    using Locate = std::function<Vec(const std::string& bone, Vec place)>;

    // Draws lines of shapes, each painted in one letter. Places are measured from the bone: x ahead, y up.
    static Sketch Draw(const std::string& shapes, const Locate& locate = {}, float zoom = 1);
};

}
