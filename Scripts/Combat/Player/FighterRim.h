#pragma once
#include "Core/List.h"
#include "Core/Ref.h"

class PlayerRefs;
class SpriteRenderer;
class Transform;

// A pale line around the fighter while there are enemies, and a warm one around that while they touch him. They are flat copies
// of his body and clothes, a pixel or two to one side, behind them all. While a hit makes him blink, it stays, and he only grows
// lighter: or he would be lost among them.
class FighterRim {
public:
    void Tick(const PlayerRefs& fighter); // once all that it follows is in place

private:
    void Make(const PlayerRefs& fighter);

    Ref<Transform> place;
    List<Ref<SpriteRenderer>> copies; // all sides of the body and its light double, then those of each piece of clothing
};
