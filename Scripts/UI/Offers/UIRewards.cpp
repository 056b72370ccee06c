#include "UI/Offers/UIRewards.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Colors.h"
#include "Data/CurvesAsset.h"
#include "Data/Defs/GearDef.h"
#include "Data/Defs/RarityDef.h"
#include "Data/GameParams.h"
#include "Data/Texts/Texts.h"
#include "Data/eAnimTag.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/Economy/ChestInst.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/BezierJuice.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/ShakeJuice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIClickShield.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UIRewardRefs.h"
#include "Scene/Scene.h"
#include "UI/Parts/Shown.h"
#include "Util/ZintRandom.h"

constexpr float ShakeBefore = 2; // seconds for which a chest trembles before it opens by itself
constexpr float CloseAfter = 0.2f;
constexpr float ChestRise = 40; // how high a reward rises out of its chest
constexpr Vec2 ShineSize{140, 140};
constexpr Vec2 ShineBesideFighter{75, 75};
constexpr Vec2 FrameSize{72, 72};
constexpr Vec2 FrameAboveFighter{52, 52};
constexpr float AboveFighter = 20;    // how much higher a reward hangs in a mastery
constexpr Vec2 CaptionWords{100, 22}; // size of a name's label on the plate
constexpr float CaptionStep = 16;     // from one line to the next
constexpr float CaptionMargin = 3;    // between the words and the plate's edge
constexpr Color ShineOfMastery{0.33333334f, 1, 0.50980395f, 1};
constexpr Color ShineOfGold{0.99607843f, 0.6666667f, 0.3137255f, 1};

bool UIRewards::IsMastery() const
{
    return Content() && Content()->IsMastery;
}

bool UIRewards::ShouldPauseGame()
{
    return !IsMastery() && UIElement::ShouldPauseGame();
}

static std::array<Ref<UIZintText>, 3> Words(const UIRewardRefs& views)
{
    return {views.RewardValue, views.RewardName, views.RewardRarity};
}

void UIRewards::OnLoaded()
{
    UIElement::OnLoaded();
    iconHome = Refs()->RewardIcon->transform().AnchoredPosition();
    for (size_t i = 0; i < wordsHome.size(); ++i)
        wordsHome[i] = {Words(*Refs())[i]->transform().AnchoredPosition(), Words(*Refs())[i]->transform().SizeDelta()};
}

// In a mastery the fighter takes part, and must be seen. So nothing darkens him, and the reward hangs above his head. Its words
// stand beside it on a plate, because the signs of the street lie behind them.
void UIRewards::MakeRoomForFighter(bool isNeeded)
{
    const UIRewardRefs& views = *Refs();
    iconPlace = iconHome + Vec2{0, isNeeded ? AboveFighter : 0};
    for (const Ref<UIZintImage>& picture : {views.RewardShine, views.RewardBG, views.RewardBorder})
        picture->transform().SetAnchoredPosition(iconPlace);
    for (size_t i = 0; i < wordsHome.size(); ++i) {
        Words(views)[i]->transform().SetAnchoredPosition(wordsHome[i].At);
        Words(views)[i]->transform().SetSizeDelta(wordsHome[i].Size);
    }
    SetShown(views.Dark, !isNeeded);
    SetShown(views.Fighter, !isNeeded);
    views.RewardShine->transform().SetSizeDelta(isNeeded ? ShineBesideFighter : ShineSize);
    for (const Ref<UIZintImage>& frame : {views.RewardBG, views.RewardBorder})
        frame->transform().SetSizeDelta(isNeeded ? FrameAboveFighter : FrameSize);
    if (isNeeded)
        GameCode::UI->ClickShield->FadeOut();
}

void UIRewards::SetCallbacks()
{
    Refs()->ContinueButton->SetCallback([this] { ClickedContinue(); });
}

void UIRewards::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    const UIRewardRefs& views = *Refs();
    StopLocal(closing);
    MakeRoomForFighter(IsMastery());
    MasteryRewardDirection = ZintRandom::Sign();
    MasteryRewardPunchAnim = eAnimTag::JumpKick;
    isOpeningChest = false;
    ChestShake = nullptr;
    for (const Ref<UIRewardItem>& item : Rewards)
        Objects::Retire(*item);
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
    GameCode::JuiceFadeItRetro(views.RewardShine, 1, 0.888f, 0.666f, eTime::Real);
    GameCode::JuiceFadeItRetro(views.TapText, 1, 0.5f, 0.5f, eTime::Real);
    GameCode::Game->Audio->Play(eAudio::UIRewardAppear);
    if (Rewards.empty())
        Finish();
    else
        SetReward(0, FX::Spark);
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

// The reward that is shown

static void ShowText(const Ref<UIZintText>& label, const std::string& text)
{
    SetShown(label, !text.empty());
    if (text.empty())
        return;
    label->SetText(text);
    GameCode::JuicePopIt(label, 0.2f, 0.1f, eTime::Real);
}

// Puts the icon back into the middle of its place. While a chest opens, the icon's pivot is at its bottom edge.
void UIRewards::Center(UIZintImage& icon) const
{
    icon.transform().SetPivot({0.5f, 0.5f});
    icon.transform().SetAnchoredPosition(iconPlace);
}

// Shows a reward in its frame at twice its size. In a mastery there is no room for that, because the fighter stands below.
static void Enlarge(UIZintImage& icon)
{
    icon.GetRect().SetSize(icon.GetRect().Size() * 2);
}

// Puts the reward's words on the plate beside it: the value lowest, then the name, then the rarity, which only gear has.
void UIRewards::ShowCaption(const UIRewardItem& item)
{
    const UIRewardRefs& views = *Refs();
    SetShown(views.Caption, !item.NameText.empty());
    RectTransform& plate = views.Caption->transform();
    const float lines = item.RarityName.empty() ? 2 : 3;
    const float highest = item.RarityName.empty() ? CaptionWords.y : wordsHome.back().Size.y;
    plate.SetSizeDelta({plate.SizeDelta().x, (lines - 1) * CaptionStep + highest + 2 * CaptionMargin});
    for (size_t i = 0; i < wordsHome.size(); ++i) {
        RectTransform& words = Words(views)[i]->transform();
        words.SetAnchoredPosition(plate.AnchoredPosition() + Vec2{0, (float(i) - (lines - 1) / 2) * CaptionStep});
        words.SetSizeDelta({CaptionWords.x, i == 1 ? CaptionWords.y : wordsHome[i].Size.y});
    }
}

void UIRewards::SetReward(std::optional<int> index, FX effect)
{
    const UIRewardRefs& views = *Refs();
    views.RewardAnim->SetEnabled(false);
    GameCode::JuiceClearRecord(views.RewardIcon, true);
    SetShown(views.Caption, false);
    if (!index) {
        for (const Ref<UIZintText>& label : Words(views))
            SetShown(label, false);
        GameCode::JuiceFadeItOut(views.RewardIcon, 0.25f, eTime::Real);
        return;
    }
    const UIRewardItem& item = *Rewards[size_t(*index)];
    if (IsMastery())
        ShowCaption(item);
    ShowText(views.RewardValue, item.ValueText);
    ShowText(views.RewardName, item.NameText);
    ShowText(views.RewardRarity, item.RarityName);
    if (!item.MaterialName.empty() && GameCode::Game->CanChangeFontMaterial())
        GameCode::UI->SetFontMaterial(views.RewardRarity, item.MaterialName);
    SetShown(views.RewardBG, item.Type != eReward::Chests);
    SetShown(views.RewardBorder, bool(item.Border));
    views.RewardBorder->SetSprite(item.Border);
    Center(*views.RewardIcon);
    views.RewardIcon->SetAlpha(1);
    views.RewardIcon->SetSprite(item.Icon);
    views.RewardIcon->SetPivot(); // the icon may still have the size and pivot of an opened chest
    if (item.Type != eReward::Chests && !IsMastery())
        Enlarge(*views.RewardIcon);
    GameCode::JuicePopIt(views.RewardIcon, 0.25f, 0.15f, eTime::Real);
    if (effect == FX::Spark)
        GameCode::UI->SpawnUIAnimation2(views.RewardIcon, eAnimTag::HitSpark_4, Colors::Yellow, 1);
    else if (effect == FX::Ring)
        GameCode::Game->SpawnTapRing(views.RewardIcon->position(), T, 1);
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
    if (!IsOpened() || !IsInteractable() || isOpeningChest || AutoTapTimer <= 0)
        return;
    AutoTapTimer -= dt;
    const bool isChest = RewardIndex < Rewards.Count() && Rewards[size_t(RewardIndex)]->Type == eReward::Chests;
    if (isChest && AutoTapTimer < ShakeBefore && !ChestShake)
        ChestShake = GameCode::JuiceShakeIt(&Refs()->RewardIcon->transform(), {1, 2}, ShakeBefore, eTime::Real);
    if (AutoTapTimer <= 0)
        ClickedContinue();
}

// Collected with a tap

void UIRewards::ClickedContinue()
{
    if (!IsOpened() || !IsInteractable() || isOpeningChest || RewardIndex >= Rewards.Count())
        return;
    const Ref<UIRewardItem> item = Rewards[size_t(RewardIndex)];
    const bool isChest = item->Type == eReward::Chests;
    Collect(*item);
    if (!isChest)
        --RewardsRemaining;
    ResetTapTimer();
    if (isChest)
        RunLocal(OpenChestCR());
    else if (++RewardIndex < Rewards.Count())
        SetReward(RewardIndex, FX::Spark);
    else
        Finish();
    GameCode::JuicePopIt(Refs()->RewardShine, 0.5f, 0.15f, eTime::Real);
    GameCode::Game->Audio->Play(isChest ? eAudio::UIChestOpen : eAudio::UICollect2);
}

void UIRewards::Collect(const UIRewardItem& item)
{
    if (IsMastery()) {
        const eAnimTag next = MasteryRewardPunchAnim == eAnimTag::JumpKick ? eAnimTag::Uppercut_2 : eAnimTag::JumpKick;
        RunLocal(RewardPunchFX(std::exchange(MasteryRewardPunchAnim, next), item.Type != eReward::Chests));
        return;
    }
    const bool fliesItself = item.Type == eReward::Gears || item.Type == eReward::Pet || item.Type == eReward::Costume;
    GameCode::Game->FlyRewardIcon(Refs()->RewardIcon, fliesItself ? item.Icon : nullptr, item.Type, Truncate(item.Quantity));
}

static Routine CloseSoonCR(Ref<UIElement> screen)
{
    co_await GameCode::WaitReal(CloseAfter);
    while (screen->IsInTransition()) // a screen without rewards is still opening
        co_await NextFrame();
    screen->Close();
}

void UIRewards::Finish()
{
    SetReward({}, FX::None);
    closing = RunLocal(CloseSoonCR(this));
}

// Returns a copy of the icon, drawn right in front of it.
Ref<UIZintImage> UIRewards::CopyIcon(const Ref<Sprite>& sprite) const
{
    const RectTransform& place = Refs()->RewardIcon->transform();
    const Ref<UIZintImage> copy = Scene::Copy(*Refs()->RewardIcon, place.Parent());
    copy->Owner().Find<ZintAnimScript>()->SetEnabled(false);
    copy->transform().SetSiblingIndex(place.SiblingIndex() + 1);
    copy->transform().SetLocalScale({1, 1, 1});
    Center(*copy);
    copy->SetAlpha(1);
    copy->SetSprite(sprite);
    copy->SetPivot();
    if (!IsMastery())
        Enlarge(*copy);
    return copy;
}

// A chest among the rewards

void UIRewards::PlayOnIcon(const std::string& clipName)
{
    ZintAnimScript& player = *Refs()->RewardAnim;
    player.ClipName = clipName;
    player.SetEnabled(true);
    player.PlayClip();
}

Routine UIRewards::OpenChestCR()
{
    const Ref<UIRewardRefs> views = Refs();
    const Ref<CurvesAsset> curves = GameCode::Game->Curves;
    if (const Ref<ShakeJuice> shake = std::exchange(ChestShake, nullptr); shake && !shake->IsFinished())
        shake->Finished();
    GameCode::UI->SpawnUIAnimation2(views->RewardIcon, eAnimTag::HitSpark_3, Colors::White, 1);
    RectTransform& chest = views->RewardIcon->transform();
    chest.SetAnchoredPosition(iconPlace - Vec2{0, chest.Size().y / 2});
    PlayOnIcon("MasteryChest_Open");
    GameCode::RunWhen([views] { return !views->RewardAnim->IsEnabled() || !views->RewardAnim->IsPlaying(); },
        [this, views] {
            if (views->RewardAnim->IsEnabled())
                PlayOnIcon("MasteryChest_Idle");
        });
    if (++RewardIndex >= Rewards.Count()) { // the chest was empty
        Finish();
        co_return;
    }

    isOpeningChest = true;
    SetInteractable(false);
    const Ref<UIRewardItem> item = Rewards[size_t(RewardIndex)];
    const Ref<Transform> copy = &CopyIcon(item->Icon)->transform();
    GameCode::JuiceScaleIt(copy, 0.1f, 1, 0.35f, eTime::Real);
    co_await GameCode::Wait(
        GameCode::JuiceMoveItLocal(copy, GameCode::ToOffsetY(ChestRise), 0.25f, eTime::Real, curves->bulgeIn));
    GameCode::JuiceMoveItLocal(copy, GameCode::ToOffsetY(-ChestRise), 0.35f, eTime::Real, curves->fastToSlow);
    co_await GameCode::WaitReal(0.15f);

    SetShown(views->RewardBorder, bool(item->Border));
    views->RewardBorder->SetSprite(item->Border);
    SetShown(views->RewardBG, true);
    GameCode::JuicePopIt(views->RewardBG, 0.1f, 0.1f, eTime::Real);
    GameCode::JuiceFadeItOut(views->RewardIcon, 0.1f, eTime::Real);
    co_await GameCode::WaitReal(0.2f);

    SetReward(RewardIndex, FX::Ring);
    Scene::Destroy(&copy->Owner());
    isOpeningChest = false;
    SetInteractable(GameCode::UI->GetActiveElement() == this);
}

// After a mastery the fighter knocks each reward down to himself

Routine UIRewards::RewardPunchFX(eAnimTag anim, bool flyToPlayer)
{
    const Ref<UIRewardRefs> views = Refs();
    const Ref<GameInst> game = GameCode::Game;
    const Ref<Sprite> sprite = views->RewardIcon->GetSprite();
    game->Player->PlayAnimation(anim, {.Speed = 1.5f});
    co_await GameCode::WaitReal(0.05f);

    const Ref<PlayerInst> player = game->Player;
    GameCode::RunWhen([player, anim] { return !player->IsAnimating() || !player->BodyAnim.IsPlayingTag(anim); },
        [player] {
            if (!player->IsAnimating())
                player->PlayAnimation(eAnimTag::Idle_1);
        });
    game->Camera->Shake(eCameraShake::Standard, eTime::Real);
    GameCode::JuiceShakeIt(&views->TitleText->transform(), {2, 2}, 0.2f, eTime::Real);
    if (!flyToPlayer)
        co_return;

    const Ref<UIZintImage> copy = CopyIcon(sprite);
    const Ref<Transform> place = &copy->transform();
    GameCode::UI->SpawnUIAnimation2(copy, eAnimTag::HitSpark_4, Colors::Yellow, 1);
    GameCode::JuiceScaleIt(place, 1, 0.1f, 0.3f, eTime::Real, game->Curves->bulgeIn);
    GameCode::JuiceFadeItOut(copy, 0.6f, eTime::Real);
    const float side = float(std::exchange(MasteryRewardDirection, -MasteryRewardDirection));
    const Vec2 bend{-side * ZintRandom::Inclusive(100.f, 140.f), -ZintRandom::Inclusive(0.f, 32.f)};
    const Vec3 end = GameCode::GetUIPoint(player->BodyBounds().Center - Vec3{0, 10, 0});
    co_await GameCode::Wait(GameCode::JuiceBezierIt(place, GameCode::ToPosition(end.XY()),
        place->Position() + Vec3(bend * GameCode::UI->CanvasScale()), 0.25f, Space::World, eTime::Real));
    if (!copy)
        co_return;
    GameCode::UI->SpawnUIAnimation2(copy, eAnimTag::HitSpark_1, Colors::White, 1.5f);
    Scene::Destroy(&copy->Owner());
}
