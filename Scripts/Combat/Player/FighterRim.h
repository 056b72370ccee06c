#pragma once
#include "Core/List.h"
#include "Core/Ref.h"

class PlayerRefs;
class SpriteRenderer;
class Transform;

// A pale line around the fighter while there are enemies, and a warm one around that while they touch him. Both are flat copies
// of his body and clothes, drawn a pixel or two aside, behind him. While a hit makes him blink, the lines stay and he only grows
// lighter, or he would be lost among the enemies.
class FighterRim {
public:
    void Tick(const PlayerRefs& fighter); // call it once the fighter's body and clothes are in place

private:
    void Make(const PlayerRefs& fighter);

    Ref<Transform> place;
    List<Ref<SpriteRenderer>> copies; // all sides of the body and its light double, then those of each piece of clothing
};
