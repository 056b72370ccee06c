#pragma once
#include "Data/Enums.h"

class Sprite;
struct StoreReward;

// What a screen can show of a reward.
struct RewardLook {
    std::string Name;
    std::string Desc;              // of pets, costumes and abilities
    Ref<Sprite> Icon;              // the large one
    std::optional<eRarity> Rarity; // of gear, pets and costumes
    bool IsOwned = false;          // of pets, costumes and abilities

    // The value says which scroll, gear, pet, costume, level or ability it is.
    static RewardLook Of(eReward type, int value);
    static RewardLook Of(const Ref<StoreReward>& reward); // only the default icon if there is no reward
};
