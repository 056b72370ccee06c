#pragma once
#include "Data/Enums.h"

class UIClaimCellRefs;
class UIZintImage;
class UIZintText;

// A free reward on a Part_ClaimCell.
namespace ClaimCell {

enum class eState {
    NotItsTurn, // dimmed, without a button
    OutOfReach, // dimmed, and its button does nothing
    Waiting,    // the screen writes the time left on its button
    Ready,
    Claimed,
};

struct Reward {
    eReward Type = eReward::Gems;
    uint64_t Amount = 0;
    int Value = 0; // which scroll, gear, pet or level
};

void Show(const UIClaimCellRefs& cell, Reward reward, eState state, std::function<void()> claim);

void ShowIcon(const Ref<UIZintImage>& image, Reward reward);
void ShowCurrencyIcon(const Ref<UIZintImage>& image, eReward type);
void ShowValue(const Ref<UIZintText>& label, Reward reward);
Ref<UIZintText> ValueLabel(eReward type, const Ref<UIZintText>& centered, const Ref<UIZintText>& besideIcon);

}
