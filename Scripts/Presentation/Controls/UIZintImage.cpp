/*
 * Finds the centre of an image in the world, and fits its rect to the size and pivot of its
 * sprite.
 */
#include "Presentation/Controls/UIZintImage.h"
#include "Presentation/Screens/RectInfo.h"

Vec3 UIZintImage::GetWorldCenter() const
{
    return RectInfo(transform()).MidCenter;
}

void UIZintImage::SetPivot()
{
    const Ref<Sprite> shown = GetSprite();
    if (!shown)
        return;
    SetNativeSize();
    const Vec2 pixels = transform().SizeDelta() * shown->PixelsPerUnit;
    // The sprite's pivot is in pixels and the rect's is a fraction: 16 of 64 pixels gives 0.25.
    if (pixels.x > 0 && pixels.y > 0)
        transform().SetPivot({shown->Pivot.x / pixels.x, shown->Pivot.y / pixels.y});
}
