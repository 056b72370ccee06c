#pragma once
#include "UI/Parts/RewardLook.h"

class UIZintImage;
class UIZintText;

// The pieces of a Part_FramedReward. A screen names those that it has: FramedReward{.Frame = ..., .Icon = ...}.Show(look).
struct FramedReward {
    Ref<UIZintImage> Frame;
    Ref<UIZintImage> Icon;
    Ref<UIZintText> Amount;
    Ref<UIZintText> RarityName;
    Ref<UIZintImage> Lock; // Lock and Dim are shown while the player does not own the reward
    Ref<UIZintImage> Dim;
    bool IsLarge = false; // the second frame of the rarity

    void Show(const RewardLook& look, const std::string& amount = {}) const;
    void ShowRarity(eRarity rarity) const; // its frame, and its name unless it is common
};
