#include "UI/Offers/UIRewards.h"
#include "Data/Colors.h"
#include "Data/Defs/GearDef.h"
#include "Data/Defs/RarityDef.h"
#include "Data/GameParams.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/Economy/ChestInst.h"
#include "Game/World/GameAudio.h"
#include "Game/GameInst.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/ShakeJuice.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Views/UIRewardRefs.h"
#include "Presentation/Animation/eAnimTag.h"
#include "UI/Parts/Shown.h"

constexpr float ShakeBefore = 2; // a chest that nobody opens begins to tremble
constexpr float CloseAfter = 0.2f;
constexpr Color ShineOfMastery{0.33333334f, 1, 0.50980395f, 1};
constexpr Color ShineOfGold{0.99607843f, 0.6666667f, 0.3137255f, 1};

bool UIRewards::ShouldPauseGame()
{
    return !(Content() && Content()->IsMastery) && UIElement::ShouldPauseGame();
}

void UIRewards::SetCallbacks()
{
    Refs()->ContinueButton->SetCallback([this] { ClickedContinue(); });
}

void UIRewards::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    const UIRewardRefs& views = *Refs();
    ChestShake = nullptr;
    Rewards.clear();
    RewardsRemaining = 0;
    if (const Ref<UIRewardsContent> content = Content()) {
        views.TitleText->SetText(content->Title);
        views.RewardShine->SetColor(content->IsMastery ? ShineOfMastery : ShineOfGold);
        AddItems(*content->Chest);
    }
    RewardIndex = 0;
    TapToCollect = RewardsRemaining > 1;
    ResetTapTimer();
    GameCode::JuiceFadeItRetro(views.RewardShine, 1, 0.888f, 0.666f, true);
    GameCode::JuiceFadeItRetro(views.TapText, 1, 0.5f, 0.5f, true);
    GameCode::Game->Audio->Play(eAudio::UIRewardAppear);
    if (Rewards.empty())
        HideReward();
    else
        ShowReward(*Rewards.front());
}

// The list

void UIRewards::AddItems(const ChestInst& chest)
{
    int grouped = AddScrolls(chest);
    for (int i = 0; i < chest.RewardTypes.Count(); ++i) {
        if (chest.RewardTypes[size_t(i)] == eReward::Scrolls && grouped-- > 0)
            continue;
        AddItem(chest, i);
    }
}

int UIRewards::AddScrolls(const ChestInst& chest)
{
    std::array<int, size_t(eScroll::Count)> counts{};
    int total = 0;
    for (int i = 0; i < chest.RewardTypes.Count() && chest.RewardTypes[size_t(i)] != eReward::Chests; ++i) {
        const uint64_t kind = chest.RewardValues[size_t(i)];
        if (chest.RewardTypes[size_t(i)] != eReward::Scrolls || kind >= counts.size())
            continue;
        ++counts[kind];
        ++total;
    }
    for (size_t kind = 0; kind < counts.size(); ++kind) {
        if (counts[kind] == 0)
            continue;
        const Ref<UIRewardItem> item = New<UIRewardItem>();
        item->Type = eReward::Scrolls;
        item->Quantity = float(counts[kind]);
        item->NameText = GameCode::UI->GetRewardName(eReward::Scrolls, int(kind));
        item->ValueText = fmt::format("+{}", counts[kind]);
        item->Icon = GameCode::UI->GetRewardIcon(eReward::Scrolls, true, int(kind));
        Rewards.push_back(item);
        ++RewardsRemaining;
    }
    return total;
}

void UIRewards::AddItem(const ChestInst& chest, int entry)
{
    GameUI& ui = *GameCode::UI;
    const eReward type = chest.RewardTypes[size_t(entry)];
    const int value = Truncate(double(chest.RewardValues[size_t(entry)]));
    const Ref<UIRewardItem> item = New<UIRewardItem>();
    item->Type = type;
    item->Quantity = float(chest.GetQuantity(entry));
    if (type != eReward::Chests && type != eReward::Pet)
        item->ValueText = "+" + GameCode::TEXT_K(chest.GetQuantity(entry));
    item->NameText = ui.GetRewardName(type, value);
    item->Icon = chest.OverrideIcon.empty() ? ui.GetRewardIcon(type, true, value) : ui.GetSprite(chest.OverrideIcon);
    if (const Ref<GearDef> gear = type == eReward::Gears ? GearDef::Get(value) : nullptr) {
        item->Border = ui.GetSprite(RarityDef::GetFrameIcon1(gear->Rarity) + "_Ad");
        if (gear->Rarity != eRarity::Common) {
            item->MaterialName = RarityDef::GetMaterialName(gear->Rarity);
            item->RarityName = RarityDef::GetName(gear->Rarity);
        }
    }
    if (type != eReward::Chests)
        ++RewardsRemaining;
    Rewards.push_back(item);
}

// The one that is shown

static void ShowText(const Ref<UIZintText>& label, const std::string& text)
{
    SetShown(label, !text.empty());
    if (text.empty())
        return;
    label->SetText(text);
    GameCode::JuicePopIt(label, 0.2f, 0.1f, true);
}

void UIRewards::ShowReward(const UIRewardItem& item)
{
    const UIRewardRefs& views = *Refs();
    views.RewardAnim->SetEnabled(false);
    ShowText(views.RewardValue, item.ValueText);
    ShowText(views.RewardName, item.NameText);
    ShowText(views.RewardRarity, item.RarityName);
    if (!item.MaterialName.empty() && GameCode::Game->CanChangeFontMaterial())
        GameCode::UI->SetFontMaterial(views.RewardRarity, item.MaterialName);
    SetShown(views.RewardBG, item.Type != eReward::Chests);
    SetShown(views.RewardBorder, bool(item.Border));
    views.RewardBorder->SetSprite(item.Border);
    views.RewardIcon->SetAlpha(1);
    views.RewardIcon->SetSprite(item.Icon);
    views.RewardIcon->SetNativeSize();
    GameCode::JuicePopIt(views.RewardIcon, 0.25f, 0.15f, true);
    GameCode::UI->SpawnUIAnimation2(views.RewardIcon, eAnimTag::HitSpark_4, Colors::Yellow, 1);
}

void UIRewards::HideReward()
{
    const UIRewardRefs& views = *Refs();
    for (const Ref<UIZintText>& label : {views.RewardValue, views.RewardName, views.RewardRarity})
        SetShown(label, false);
    SetShown(views.RewardBorder, false);
    SetShown(views.RewardBG, false);
    GameCode::JuiceFadeItOut(views.RewardIcon, 0.25f, true);
}

void UIRewards::ResetTapTimer()
{
    AutoTapTimer = GameParams::AutoTapTime_Rewards;
    std::string text;
    if (!TapToCollect)
        text = GameCode::TOKEN("rewards_tap_to_continue");
    else if (RewardsRemaining > 0)
        text = GameCode::TOKEN("rewards_tap_to_collect") + "\n" + GameCode::TOKEN("rewards_remaining", RewardsRemaining);
    Refs()->TapText->SetText(text);
}

void UIRewards::Tick(float dt)
{
    UIElement::Tick(dt);
    if (!IsOpened() || !IsInteractable() || AutoTapTimer <= 0)
        return;
    AutoTapTimer -= dt;
    const bool isChest = RewardIndex < Rewards.Count() && Rewards[size_t(RewardIndex)]->Type == eReward::Chests;
    if (isChest && AutoTapTimer < ShakeBefore && !ChestShake)
        ChestShake = GameCode::JuiceShakeIt(&Refs()->RewardIcon->transform(), {1, 2}, ShakeBefore, true);
    if (AutoTapTimer <= 0)
        ClickedContinue();
}

// Collected with a tap

void UIRewards::ClickedContinue()
{
    if (!IsOpened() || !IsInteractable() || RewardIndex >= Rewards.Count()) {
        if (IsOpened() && Rewards.empty())
            Close();
        return;
    }
    const Ref<UIRewardItem> item = Rewards[size_t(RewardIndex)];
    const bool isChest = item->Type == eReward::Chests;
    Collect(*item);
    if (!isChest)
        --RewardsRemaining;
    ResetTapTimer();
    if (isChest)
        RunLocal(OpenChestCR());
    else
        GoOn();
    GameCode::JuicePopIt(Refs()->RewardShine, 0.5f, 0.15f, true);
    GameCode::Game->Audio->Play(isChest ? eAudio::UIChestOpen : eAudio::UICollect2);
}

void UIRewards::Collect(const UIRewardItem& item)
{
    const bool fliesItself = item.Type == eReward::Gears || item.Type == eReward::Pet || item.Type == eReward::Costume;
    GameCode::Game->FlyRewardIcon(Refs()->RewardIcon, fliesItself ? item.Icon : nullptr, item.Type, Truncate(item.Quantity));
}

void UIRewards::GoOn()
{
    if (++RewardIndex < Rewards.Count()) {
        ShowReward(*Rewards[size_t(RewardIndex)]);
        return;
    }
    HideReward();
    GameCode::RunDelayed(CloseAfter, [self = Ref<UIRewards>(this)] { self->Close(); });
}

Routine UIRewards::OpenChestCR()
{
    const Ref<UIRewardRefs> views = Refs();
    SetInteractable(false);
    if (ChestShake && !ChestShake->IsFinished())
        ChestShake->Finished();
    ChestShake = nullptr;
    views->RewardAnim->ClipName = "MasteryChest_Open";
    views->RewardAnim->SetEnabled(true);
    views->RewardAnim->PlayClip();
    co_await GameCode::WaitReal(0.6f);
    SetInteractable(true);
    GoOn();
}
