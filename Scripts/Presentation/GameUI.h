#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

class Sprite;
class UIHud;

// All screens of the game.
class GameUI : public ZintObject {
public:
    Ref<UIHud> Hud;
    Ref<Sprite> DefaultIcon;

    Ref<Sprite> GetSprite(std::string_view spriteName); // the default icon for an unknown name
    Ref<Sprite> GetAttribIcon(eAttrib attrib);

    void ShowQuestion(const std::string& title, const std::string& message, std::function<void()> yes, std::function<void()> no = {});
};
