#include "Presentation/Screens/RectInfo.h"

void RectInfo::Set(const RectTransform& rect)
{
    rect.WorldCorners(Corners);
    SetPoints();
}

void RectInfo::Set(const Rect& rect)
{
    const Vec2 min = rect.Min(), max = rect.Max();
    Corners[0] = min;
    Corners[1] = {min.x, max.y};
    Corners[2] = max;
    Corners[3] = {max.x, min.y};
    SetPoints();
}

void RectInfo::Set(const Bounds& box)
{
    const Vec3 min = box.Min(), max = box.Max();
    Corners[0] = min;
    Corners[1] = {min.x, max.y};
    Corners[2] = max;
    Corners[3] = {max.x, min.y};
    SetPoints();
}

void RectInfo::SetPoints()
{
    Min = BottomLeft = Corners[0].XY();
    TopLeft = Corners[1].XY();
    Max = TopRight = Corners[2].XY();
    BottomRight = Corners[3].XY();
    Size = Max - Min;
    Extents = Size * 0.5f;
    MidCenter = (Min + Max) * 0.5f;
    MidLeft = {Min.x, MidCenter.y};
    MidRight = {Max.x, MidCenter.y};
    TopCenter = {MidCenter.x, Max.y};
    BottomCenter = {MidCenter.x, Min.y};
}

void RectInfo::MulSize(float factor)
{
    Size *= factor;
    Extents *= factor;
}
