#pragma once
#include "Frame/ZintObject.h"

class UIHud;

// All screens of the game.
class GameUI : public ZintObject {
public:
    Ref<UIHud> Hud;

    void ShowQuestion(const std::string& title, const std::string& message, std::function<void()> yes, std::function<void()> no = {});
};
