#include "Util/ZintRandom.h"

List<Vec3> ZintRandom::ScatterPoints(float centerX, float centerY, float width, float height, int rows, int cols, float radius)
{
    List<Vec3> points;
    for (int i = 0; i < cols; ++i)
        for (int j = 0; j < rows; ++j) {
            const float dx = PlusMinus(radius), dy = PlusMinus(radius);
            points.push_back({centerX + width / float(cols) * (float(i) + dx), centerY + height / float(rows) * (float(j) + dy)});
        }
    return points;
}
