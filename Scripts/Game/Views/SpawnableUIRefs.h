#pragma once
#include "Game/Views/SpawnableRefs.h"

// An effect on the screens.
class SpawnableUIRefs : public SpawnableRefs {
public:
    Ref<RectTransform> RT;
    Ref<UIZintImage> Icon;
};
