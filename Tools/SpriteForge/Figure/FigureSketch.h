#pragma once
#include <string>
#include <vector>

namespace Figure {

// Rows of letters, and where in them the bone lies.
struct Sketch {
    std::vector<std::string> Rows;
    float CentreX = 0, CentreY = 0;

    // From lines of shapes, each painted in one letter. Places count from the bone: x ahead, y up.
    static Sketch Draw(const std::string& shapes);
};

}
