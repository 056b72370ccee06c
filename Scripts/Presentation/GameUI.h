#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

class Sprite;

// All screens of the game.
class GameUI : public ZintObject {
public:
    Ref<Sprite> DefaultIcon;

    Ref<Sprite> GetSprite(std::string_view spriteName); // the default icon for an unknown name
    Ref<Sprite> GetAttribIcon(eAttrib attrib);
};
