#pragma once
#include "Presentation/Views/BaseRefs.h"

// One district node of screen Map.
class UINodeRefs : public BaseRefs {
public:
    Ref<RectTransform> RT;
    Ref<UIZintImage> Icon;
    Ref<UIZintImage> Lock;
    Ref<UIZintImage> Cover;
    Ref<UIZintImage> Highlight;
    Ref<UIZintImage> Thumbs;
    Ref<UIZintImage> Rays;
    Ref<UIZintText> Title;
    Ref<UIZintText> Waves;
    int CachedTypeId = 0;

    int GetTypeId(); // the number at the end of the object's name; 0 when it has none
};
