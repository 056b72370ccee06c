#include "Game/GameInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/GameMasteryData.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/GameData.h"
#include "Data/GameParams.h"
#include "Data/StoreReward.h"
#include "Data/Texts/Texts.h"
#include "Data/eRewardSource.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Game/Economy/ChestInst.h"
#include "Game/Economy/Gold.h"
#include "Online/Server/GameSessionStats.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Controls/UIZintButton.h"
#include "Presentation/Controls/UIZintImage.h"
#include "Presentation/Controls/UIZintText.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIElement.h"
#include "Presentation/Screens/eUIElement.h"
#include "Presentation/Views/UICurrencyRefs.h"
#include "Presentation/Views/UIEventWindowRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Events/UIEventWindow.h"
#include "UI/Run/UIHud.h"

constexpr uint64_t NoLimit = std::numeric_limits<uint64_t>::max();

// Balances

static uint64_t& BalanceOf(SavedData& data, eCurrency currency)
{
    return currency == eCurrency::Gold && data.IsInsideEvent ? data.SpecialEvent->Gold : data.Currencies[size_t(currency)];
}

uint64_t GameInst::GetCurrency(eCurrency currency) const
{
    return BalanceOf(*SaveData, currency);
}

void GameInst::SetCurrency(eCurrency currency, uint64_t value)
{
    BalanceOf(*SaveData, currency) = value;
}

uint64_t GameInst::GetCurrencyMax(eCurrency currency)
{
    return currency == eCurrency::Gold ? GetAverageGearCost(GameParams::MaxGoldUpgradeCount) : NoLimit;
}

bool GameInst::IsGoldMaxed()
{
    return GetCurrency(eCurrency::Gold) >= GetCurrencyMax(eCurrency::Gold);
}

void GameInst::IncreaseCurrency(eCurrency currency, uint64_t amount, eRewardSource source, const CurrencyGain& gain)
{
    const uint64_t before = GetCurrency(currency);
    const uint64_t limit = gain.UseCap ? GetCurrencyMax(currency) : NoLimit;
    const uint64_t increment = before >= limit ? 0 : std::min(amount, limit - before);
    if (increment == 0)
        return;
    const uint64_t after = before + increment;
    SetCurrency(currency, after);
    if (gain.UpdateUI)
        UIHud::SetDirty(currency);
    SessionStats->IncCurrencyMetric(currency, source, increment);
    if (currency == eCurrency::Tokens) {
        if (SaveData->SpecialEvent->CheckCanNewlyAffordItem(before, after, currency))
            UI->Hud->SetNotif(eHudNotif::Event_EX, true);
    } else if (currency == eCurrency::Gems) {
        SaveData->TotalGems += increment;
    } else if (currency == eCurrency::Gold) {
        SaveData->ModStat(eStat::GoldEarned, float(increment));
        SaveData->GetLevel().SessionGoldEarn += increment;
    }
}

void GameInst::DecreaseCurrency(eCurrency currency, uint64_t amount, bool updateUI)
{
    if (amount == 0)
        return;
    const uint64_t before = GetCurrency(currency);
    const uint64_t taken = std::min(amount, before);
    SetCurrency(currency, before - taken);
    if (updateUI)
        UIHud::SetDirty(currency);
    if (currency == eCurrency::Gold)
        SessionStats->GoldSpent += taken;
    else if (currency == eCurrency::Gems)
        SessionStats->GemsSpent += taken;
    else if (currency == eCurrency::MP)
        SessionStats->JadeSpent += taken;
}

bool GameInst::TryDecreaseCurrency(eCurrency currency, uint64_t amount, bool updateUI)
{
    if (!HasCurrency(currency, amount))
        return false;
    DecreaseCurrency(currency, amount, updateUI);
    return true;
}

bool GameInst::CanAffordUpgrade(eGearType gearType)
{
    return HasCurrency(eCurrency::Gold, SaveData->GetGears()[size_t(gearType)]->GetUpgradePrice());
}

// The units of rewards

uint64_t GameInst::GetAverageGearCost(float times)
{
    const List<Ref<SavedGear>>& gears = SaveData->GetGears();
    double sum = 0;
    for (size_t worn = 0; worn < size_t(eGearType::Count); ++worn)
        sum += double(gears[worn]->GetUpgradePrice());
    return Round<uint64_t>(sum / int(eGearType::Count) * times);
}

uint64_t GameInst::GetAverageMasteryCost(float times)
{
    double sum = 0;
    int count = 0;
    for (const MasteryUpgradeDef& upgrade : Datas->Mastery->Upgrades) {
        const int bought = SaveData->GetMasteryUpgradeCount(upgrade.Attrib);
        if (!upgrade.CanUpgrade(bought))
            continue;
        sum += double(upgrade.GetCost(bought));
        ++count;
    }
    return count ? Round<uint64_t>(sum / count * times) : 0;
}

uint64_t GameInst::GetCurrencyAmount(eReward currency, double units)
{
    if (currency == eReward::Gold)
        return GetAverageGearCost(float(units));
    return currency == eReward::MP ? GetAverageMasteryCost(float(units)) : Truncate<uint64_t>(units);
}

uint64_t GameCode::GetEnemyGoldDrop(int level, bool isEvent)
{
    return Round<uint64_t>(isEvent ? double(float(level) * 2.5f + 20) : double(level) * 16 + 20);
}

// Rewards

// A reward's value as an int: an amount, or the id of a thing.
static int AsNumber(uint64_t value)
{
    return int(std::min<uint64_t>(value, std::numeric_limits<int>::max()));
}

static std::optional<eCurrency> CurrencyOf(eReward reward)
{
    switch (reward) {
    case eReward::Gems:
        return eCurrency::Gems;
    case eReward::Gold:
        return eCurrency::Gold;
    case eReward::MP:
        return eCurrency::MP;
    case eReward::Tokens:
        return eCurrency::Tokens;
    case eReward::Scrolls:
    case eReward::Gears:
    case eReward::Chests:
    case eReward::Pet:
    case eReward::Level:
    case eReward::Ability:
    case eReward::Costume:
    case eReward::Count:
        break;
    }
    return std::nullopt;
}

bool GameInst::GetIsCurrencyReward(eReward reward)
{
    return CurrencyOf(reward).has_value();
}

void GameInst::GiveReward(eReward reward, uint64_t value, int subValue, eRewardSource source)
{
    if (const std::optional<eCurrency> currency = CurrencyOf(reward)) {
        IncreaseCurrency(*currency, value, source);
        return;
    }
    const int number = AsNumber(value);
    switch (reward) {
    case eReward::Scrolls:
        for (int scroll = 0; scroll < int(eScroll::Count); ++scroll)
            if (subValue == -1 || subValue == scroll)
                SaveData->AddScroll(eScroll(scroll), number);
        break;
    case eReward::Pet:
        GivePet(ePet(number), subValue);
        break;
    case eReward::Level:
        SaveData->GetLevel().SetNodeState(eLevel(number), eNodeState::Unlocked, true);
        break;
    case eReward::Ability:
        if (const Ref<AbilityDef> ability = Datas->Abilities->GetByType(eAbility(number)); !ability) {
            GameCode::fatal(fmt::format("There is no ability to give: {}", number));
        } else if (!SaveData->PurchasedAbilities.Has(eAbility(number))) {
            SaveData->PurchasedAbilities.push_back(eAbility(number));
            OnAbilityUnlocked(ability);
        }
        break;
    case eReward::Costume:
        GiveCostume(eCostume(number));
        break;
    case eReward::Gems: // paid above
    case eReward::Gold:
    case eReward::MP:
    case eReward::Tokens:
    case eReward::Gears: // only a chest gives gear
    case eReward::Chests:
    case eReward::Count:
        break;
    }
}

void GameInst::GivePet(ePet pet, int levels)
{
    if (!SaveData->GetPet(pet))
        return;
    if (SaveData->IsPetUnlocked(pet)) {
        levels = std::max(levels, 1);
    } else {
        SaveData->UnlockPet(pet);
        SaveData->SetDirtyPet(pet);
        SetEquippedPet(pet);
    }
    if (SaveData->UpgradePet(pet, levels))
        Player->RebuildAttribsCache();
}

void GameInst::GiveReward(const StoreReward& reward, uint64_t finalValue, eRewardSource source)
{
    GiveReward(reward.Type, finalValue, reward.SubValue, source);
}

void GameInst::AwardChest(const ChestInst& chest, eRewardSource source)
{
    for (int i = 0; i < chest.RewardTypes.Count(); ++i)
        AwardChestEntry(chest, chest.RewardTypes[size_t(i)], chest.RewardValues[size_t(i)], source);
}

void GameInst::AwardChestEntry(const ChestInst& chest, eReward type, uint64_t value, eRewardSource source)
{
    if (const std::optional<eCurrency> currency = CurrencyOf(type))
        IncreaseCurrency(*currency, value, source, {.UpdateUI = false});
    if (type == eReward::Scrolls)
        SaveData->AddScroll(eScroll(value), 1);
    if (type == eReward::Gears) {
        const Ref<SavedGear> gear = GetRewardedGear(AsNumber(value));
        if (chest.PerkOverrideId > 0)
            ForceGearPerk(*gear, chest.PerkOverrideId);
        SaveData->AddGear(gear, source);
    }
    const bool isFromBoss = chest.Type == eChestType::Miniboss || chest.Type == eChestType::Boss;
    if (type == eReward::Tokens && IsInsideEvent() && isFromBoss) {
        const int tokens = AsNumber(value);
        SaveData->SpecialEvent->FreeTokens += tokens;
        Metrics->SubmitEventTok_BOMB(tokens);
    }
}

static void AddToReveal(ChestInst& chest, const StoreReward& reward, uint64_t value)
{
    if (CurrencyOf(reward.Type) || reward.Type == eReward::Pet || reward.Type == eReward::Costume)
        chest.Add(reward.Type, value);
    if (reward.Type != eReward::Scrolls)
        return;
    for (int i = 0; i < int(value); ++i)
        for (int scroll = 0; scroll < int(eScroll::Count); ++scroll)
            if (reward.SubValue == -1 || reward.SubValue == scroll)
                chest.Add(eReward::Scrolls, uint64_t(scroll));
}

Ref<ChestInst> GameInst::BuildRewardsChest(const List<Ref<StoreReward>>& rewards)
{
    const Ref<ChestInst> chest = New<ChestInst>();
    for (const Ref<StoreReward>& reward : rewards)
        AddToReveal(*chest, *reward, uint64_t(reward->Value));
    return chest;
}

Ref<ChestInst> GameInst::BuildRewardsChest(const StoreItemDef& item)
{
    const Ref<ChestInst> chest = New<ChestInst>();
    for (const Ref<StoreReward>& reward : item.Rewards)
        AddToReveal(*chest, *reward, GetItemRewardValue(item, *reward));
    return chest;
}

void GameInst::GiveAndShowGemReward(int rewardAmount, eRewardSource source, const std::string& token, bool immediate)
{
    const Ref<StoreReward> reward = New<StoreReward>(eReward::Gems, rewardAmount);
    UI->ShowRewards(BuildRewardsChest({reward}), GameCode::TOKEN(token), {.ShowImmediate = immediate});
    GiveReward(*reward, uint64_t(rewardAmount), source);
    Objects::Retire(*reward);
}

// Icons that fly to where the reward is counted

Ref<Transform> GameInst::GetRewardFlyTarget(eReward reward)
{
    const UICurrencyRefs& balances = *UI->RootRefs->Currency;
    const UIHudRefs& hud = *UI->Hud->Refs;
    const Ref<UIElement> window = UI->GetActiveElement(eUIElement::EventWindow);
    const Ref<UIEventWindowRefs> event = window ? Cast<UIEventWindowRefs>(window->RefsValue) : nullptr;
    switch (reward) {
    case eReward::Gems:
        return &balances.GemsIcon->GetTransform();
    case eReward::Gold:
        return &balances.GoldIcon->GetTransform();
    case eReward::MP:
        return &balances.MasteryIcon->GetTransform();
    case eReward::Tokens:
        return !IsInsideEvent() && event ? &event->TokenCurrency->GetTransform() : &balances.MasteryIcon->GetTransform();
    case eReward::Scrolls:
        return &hud.PlayerBag2Icon->GetTransform();
    case eReward::Gears:
    case eReward::Costume:
        return &hud.PlayerBag1Icon->GetTransform();
    case eReward::Pet:
        return &hud.ShopButton->GetTransform();
    case eReward::Chests:
    case eReward::Level:
    case eReward::Ability:
    case eReward::Count:
        break;
    }
    return nullptr;
}

void GameInst::FlyRewardIcon(const Ref<UIZintImage>& image, Ref<Sprite> smallIcon, eReward rewardType, int quantity)
{
    constexpr int mostIcons = 16;
    const Ref<Transform> target = GetRewardFlyTarget(rewardType);
    if (!target)
        return;
    if (!smallIcon)
        smallIcon = UI->GetRewardIcon(rewardType);
    const bool isCurrency = GetIsCurrencyReward(rewardType);
    const auto arrive = [target, isCurrency] {
        GameCode::JuicePopIt(target, 0.2f, 0.1f, eTime::Real);
        if (isCurrency)
            UIHud::SetDirty(eHudPortion::Currency);
        if (const Ref<UIEventWindow> window = Cast<UIEventWindow>(GameCode::UI->GetActiveElement(eUIElement::EventWindow)))
            window->UpdateCurrency();
    };
    GameCode::Run(UI->FlyToTargetCR(image, smallIcon, target->Position(),
        {.Count = std::min(quantity, mostIcons), .Interval = isCurrency ? 0 : 0.05f, .OnFinished = arrive}));
}
