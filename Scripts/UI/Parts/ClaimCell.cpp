#include "UI/Parts/ClaimCell.h"
#include "Data/Defs/GearDef.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/PetDef.h"
#include "Data/Defs/ScrollDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIClaimCellRefs.h"
#include "UI/Parts/Shown.h"

constexpr uint64_t MiddlingGold = 50'000, MuchGold = 100'000;

static bool HasCurrencyIcon(eReward type)
{
    return type == eReward::Gems || type == eReward::Gold || type == eReward::MP;
}

void ClaimCell::Show(const UIClaimCellRefs& cell, Reward reward, eState state, std::function<void()> claim)
{
    const bool isClaimed = state == eState::Claimed, isReady = state == eState::Ready;
    const bool hasButton = !isClaimed && state != eState::NotItsTurn;
    ShowIcon(cell.ItemIcon, reward);
    ShowCurrencyIcon(cell.ValueIcon, reward.Type);
    SetShown(cell.DimBG, !isReady && state != eState::Waiting);
    SetShown(cell.CheckIcon, isClaimed);
    SetShown(cell.CollectNotif_EX, isReady);
    SetShown(cell.CollectButton, hasButton);
    SetShown(cell.CollectText, hasButton);
    cell.CollectText->SetText(GameCode::TOKEN("g_claim"));
    cell.CollectButton->Interactable = isReady;
    cell.CollectButton->SetCallback(std::move(claim)).SetClickSFX(eAudio::UICollect2);

    SetShown(cell.CenterAlignedValue, false);
    SetShown(cell.RightAlignedValue, false);
    if (isClaimed) {
        SetShown(cell.ValueIcon, false);
        return;
    }
    const Ref<UIZintText> value = ValueLabel(reward.Type, cell.CenterAlignedValue, cell.RightAlignedValue);
    ShowValue(value, reward);
    SetShown(value, true);
}

// Returns nothing if the reward names a thing that does not exist.
static Ref<Sprite> IconOf(ClaimCell::Reward reward)
{
    GameUI& ui = *GameCode::UI;
    const auto iconOf = [](const Ref<BaseDef>& def) { return def ? def->GetIcon() : nullptr; };
    switch (reward.Type) {
    case eReward::Gems:
        return ui.GetSprite("GemBundle_Icon_5");
    case eReward::Gold:
        return ui.GetSprite(fmt::format("CashBundle_Icon_{}", 1 + (reward.Amount >= MiddlingGold) + (reward.Amount >= MuchGold)));
    case eReward::MP:
        return ui.GetSprite("JadeBundle_Icon_1");
    case eReward::Scrolls:
        return reward.Value < 0 ? ui.GetSprite("Icon_Scroll_Base")
                                : iconOf(GameCode::Datas->Scrolls->GetByType(eScroll(reward.Value)));
    case eReward::Gears:
        return iconOf(GearDef::Get(reward.Value));
    case eReward::Pet:
        return iconOf(PetDef::Get(ePet(reward.Value)));
    case eReward::Level:
        return iconOf(LevelDef::Get(eLevel(reward.Value)));
    case eReward::Chests:
    case eReward::Tokens:
    case eReward::Ability:
    case eReward::Costume:
    case eReward::Count:
        break;
    }
    return ui.DefaultIcon;
}

void ClaimCell::ShowIcon(const Ref<UIZintImage>& image, Reward reward)
{
    if (const Ref<Sprite> icon = IconOf(reward))
        image->SetSprite(icon);
    image->SetNativeSize();
}

void ClaimCell::ShowCurrencyIcon(const Ref<UIZintImage>& image, eReward type)
{
    SetShown(image, HasCurrencyIcon(type));
    if (HasCurrencyIcon(type))
        image->SetSprite(GameCode::UI->GetRewardIcon(type));
}

void ClaimCell::ShowValue(const Ref<UIZintText>& label, Reward reward)
{
    if (reward.Type == eReward::Pet)
        label->SetText(PetDef::GetName(ePet(reward.Value)));
    else if (reward.Type == eReward::Level)
        label->SetText(LevelDef::Get(eLevel(reward.Value))->GetName());
    else
        label->SetText("+" + GameCode::TEXT_K(reward.Amount));
}

Ref<UIZintText> ClaimCell::ValueLabel(eReward type, const Ref<UIZintText>& centered, const Ref<UIZintText>& besideIcon)
{
    return HasCurrencyIcon(type) ? besideIcon : centered;
}
