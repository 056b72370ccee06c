#include "Game/GameInst.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/SpecialEventDef.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/Defs/WaveDef.h"
#include "Data/GameData.h"
#include "Data/GameParams.h"
#include "Data/Texts/Texts.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintBuildSettings.h"
#include "Game/Economy/Home.h"
#include "Online/Server/ForeignTexts.h"
#include "Online/Server/GameServer.h"
#include "Online/Services/Help.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Screens/eUIElement.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintUtils.Text.h"

using GameCode::TOKEN;

namespace {

constexpr int MostWavesAtFirstLevel = 3; // a saved event with more cleared waves, but still at level 1, is damaged

std::optional<TimeSpan> TimeLeftOf(const auto& period, eTimeFlags recurrence)
{
    return GameCode::Server->EvaluateIfPeriodIsActive(
        GameCode::Server->CurrentTimeUTC, period.StartTime, period.EndTime, recurrence);
}

// Compares the game's version with another one. Returns unordered if one of them is no version.
std::partial_ordering CompareGameVersion(std::string_view other)
{
    std::optional<ZintUtils::Version> ours, theirs;
    if (!ZintUtils::TryParseVersion(GameCode::BuildSettings().GameVersion, ours) || !ZintUtils::TryParseVersion(other, theirs))
        return std::partial_ordering::unordered;
    return *ours <=> *theirs;
}

bool IsForThisVersion(const TimedDevNote& note)
{
    const std::partial_ordering order = CompareGameVersion(note.Version);
    switch (note.Compare) {
    case eVersionCompare::GreaterOrEqual:
        return order >= 0;
    case eVersionCompare::EqualTo:
        return order == 0;
    case eVersionCompare::LessThan:
        return order < 0;
    }
    return false;
}

void ApplyStoreItems(ZintServerSettings& settings)
{
    std::erase_if(settings.StoreItems, [](eStoreItemSubtype subtype) {
        const Ref<StoreItemDef> item = GameCode::Datas->GetStoreItem(subtype);
        return !item || unsigned(item->Type) >= unsigned(eStoreItemType::Count)
            || unsigned(subtype) >= unsigned(eStoreItemSubtype::Count);
    });
    for (const eStoreItemSubtype subtype : settings.StoreItems) {
        const Ref<StoreItemOverride> change = settings.GetOverride(subtype);
        if (!change)
            continue;
        StoreItemDef& item = *GameCode::Datas->GetStoreItem(subtype);
        if (change->UseRewardValue && !item.Rewards.empty())
            item.Rewards.front()->Value = change->RewardValue;
        if (change->UseFlag)
            item.Flag = change->Flag;
    }
}

void ApplyPromo(GamePromoDef& promo, SavedData& data)
{
    const std::optional<TimeSpan> left = TimeLeftOf(promo, eTimeFlags::None);
    promo.IsActive = left.has_value();
    const bool isAnswered = data.GamePromoFollowedURLS.Has(promo.FollowURL) || data.GamePromoNoThanksURLS.Has(promo.FollowURL);
    if (!left || !promo.HasWebAddress() || isAnswered || data.PlayTime < promo.MinimumTimeMins * 60.0
        || data.GetHighestWave() < promo.MinimumWave)
        return;
    promo.RemainingTime = *left;
    const Ref<UIGamePromoContent> content = New<UIGamePromoContent>();
    content->promo = &promo;
    content->saveData = &data;
    GameCode::UI->RequestElement(eUIElement::GamePromo, content);
}

// A changed number of showings means a new campaign.
void ApplyInternalAd(ZintAdSettings& ad, SavedInternalAd& saved)
{
    const std::optional<TimeSpan> left = TimeLeftOf(ad, ad.Recurrence);
    if (!left)
        return;
    ad.RemainingTime = *left;
    saved.Type = ad.Type;
    if (ad.Type == eInteralAdType::None)
        saved.ShowCountLeft = 0;
    else if (ad.ShowCountMax != saved.ShowCountMax)
        saved.ShowCountLeft = saved.ShowCountMax = ad.ShowCountMax;
}

void ApplyBundles(GameInst& game, const ServerBundleSettings& bundles)
{
    SavedBundle& saved = *game.SaveData->Bundle;
    saved.DumpCurrentState();
    if (saved.IsStarter() && saved.State == eBundleState::Inactive && game.SaveData->SeenStarterBundle)
        saved.State = eBundleState::Waiting; // an event in an earlier version of the game has taken the offer away
    if (bundles.BundleList.empty() || (game.IsEventActive() && !saved.IsStarter())) {
        saved.State = eBundleState::Inactive;
        game.UI->RemoveActionItem(eActionItem::SpecialOffer); // the offer was put there before the settings came
        game.UI->RemoveActionItem(eActionItem::TieredBundle);
        return;
    }
    for (const Ref<BundleDefGroup>& group : bundles.BundleList)
        for (const Ref<BundleDef>& bundle : group->Items()) {
            BundleTracker& tracker = saved.GetTracker(bundle->Type);
            tracker.PurchaseCountMax = bundle->PurchaseCountMax;
            tracker.OneTimePurchasesMax = bundle->OneTime;
        }
    game.CheckBundleValid();
}

void ApplyFeaturedPet(GameInst& game, const FeaturedSidekickSettings& featured)
{
    SavedFeaturedSidekick& saved = *game.SaveData->FeaturedSidekickInfo;
    if (!TimeLeftOf(featured, featured.Recurrence) || game.IsTutorial() || GameCode::SkippedTutorial) {
        saved.State = eFeaturedSidekickState::Inactive;
        return;
    }
    saved.State = eFeaturedSidekickState::Active;
    saved.ReadyToPop = false;
    saved.HUDShowTime = saved.HUDShowTimeReset = float(featured.HudShowTime);
    if (saved.GetSecondsLeftTillNext() < 0) // the next tick brings another pet
        game.UI->RequestElement(eUIElement::FeaturedSidekick);
    if (!featured.GetFeaturedPet(saved.PetIndex))
        saved.PetIndex = 0;
    for (int i = 0; i < featured.PetRotation.Count(); ++i)
        if (featured.GetFeaturedPet(i)->IsNew && i != saved.NewPetIndex) {
            saved.NewPetIndex = i;
            saved.SkipFirstNewPet = saved.ShowingNewPet = true;
        }
    if (!featured.GetFeaturedPet(saved.NewPetIndex))
        saved.ShowingNewPet = false; // the server has taken it out of the rotation
    game.UI->Hud->ShowFeaturedButton(game.GetFeaturedPet());
}

void ApplyDailyInterval(int interval, const Ref<SavedDR>& ticking)
{
    if (!ticking || interval < 0 || interval == ticking->WaitTime)
        return;
    ticking->WaitTime = interval;
    ticking->Timer = std::min(ticking->Timer, float(interval));
}

// Returns how many waves the fighter wins while the player is away: those before the first that needs the player. No experience
// comes with them.
int WavesWonAlone(const SavedLevel& level)
{
    const auto needsPlayer = [](const Ref<SavedWave>& wave) {
        const Ref<WaveDef> data = wave->Data();
        return !data || data->IsBOMBWave() || data->IsFrenzyWave();
    };
    return int(std::ranges::find_if(level.Waves, needsPlayer) - level.Waves.begin());
}

bool IsBroken(const SavedSpecialEvent& event, const TimedEvent& current)
{
    // Without a level, the event was not entered yet.
    if (event.Type == eSpecialEvent::None || event.Level->Current == eLevel::None)
        return false;
    return LevelDef::Get(event.Level->Current)->EventType != current.Type
        || (event.ProgressXP->PlayerLevel <= 1
            && event.Level->WavesCleared > std::max(MostWavesAtFirstLevel, WavesWonAlone(*event.Level)));
}

void ReturnBrokenEvent(GameInst& game)
{
    SavedData& data = *game.SaveData;
    Home::CollectEventQuests();
    game.CloseBrokenEvent(data);
    if (data.FeaturedSidekickInfo->State != eFeaturedSidekickState::Active)
        game.UI->Hud->Refs->EventButton_1->Owner().SetActive(false);
    else if (game.UI->Hud->Refs->EventButton_1->Owner().IsActive())
        game.UI->Hud->ShowEventButton(game.Server->CurrentEvent->Type); // the button leads to the new event
    game.UI->RequestConfirm(TOKEN("event_broken_return_title"), TOKEN("event_broken_return_content"));
}

void BeginEvent(GameInst& game, SavedSpecialEvent& event, eSpecialEvent type)
{
    event.Reset();
    for (const int gearId : SpecialEventDef::Get(type)->StartingGear) {
        event.Gears.push_back(game.GenerateGear(gearId, 1));
        event.Gears.back()->IsEquipped = true;
    }
}

// At each start, shows a bundle of the event once its offers have begun: the live one, or else the next.
void OfferEventBundle(GameInst& game, SavedSpecialEvent& event, const TimedEvent& current)
{
    if (event.FlowState != SavedSpecialEvent::BundleLive && event.FlowState != SavedSpecialEvent::BundleCooldown)
        return;
    if (event.FlowState == SavedSpecialEvent::BundleCooldown || event.BundleTimer2 <= 0) {
        game.RefreshEventBundle(event);
        if (game.IsEventBundleDead()) {
            event.BundleTimer2 = current.BundleCooldown_s;
            return;
        }
        event.BundleTimer2 = current.BundleDuration_s;
        event.FlowState = SavedSpecialEvent::BundleLive;
    }
    event.BundleTimer1 = current.BundlePopRate_s;
    game.UI->RequestElement(eUIElement::EventBundle);
}

void ApplyEvent(GameInst& game, const TimedEvent& current)
{
    SavedSpecialEvent& event = *game.SaveData->SpecialEvent;
    if (!game.IsTutorial() && IsBroken(event, current))
        ReturnBrokenEvent(game);
    // An earlier event that the player never entered must not leave its gear, quests or welcome to the new one.
    if (event.Type == eSpecialEvent::None || (event.Type != current.Type && event.EnterCount == 0))
        BeginEvent(game, event, current.Type);
    OfferEventBundle(game, event, current);

    event.WelcomeTokens = current.WelcomeTokens;
    event.QuestCount = current.QuestCount;
    event.TimeLeft = current.RealTicks();
    event.Type = current.Type;
    if (event.FlowState == SavedSpecialEvent::BundleCooldown)
        event.BundleTimer2 = std::min(event.BundleTimer2, current.BundleCooldown_s);
    else if (event.FlowState == SavedSpecialEvent::BundleLive)
        event.BundleTimer2 = std::min(event.BundleTimer2, current.BundleDuration_s);
    event.Rewards = current.Rewards;
    game.UI->CheckEventUI();
}

}

void GameInst::TuneTables()
{
    Datas->Misc = Server->Settings->Misc;
    ApplyStoreItems(*Server->Settings);
}

void GameInst::HandleServerSettings()
{
    ZintServerSettings& settings = *Server->Settings;
    TuneTables();
    if (!IsTutorial()) {
        Log::Info("[DEBUG] Not in tutorial - check dev note");
        CheckDevNote();
        if (CompareGameVersion(settings.CurrentPlatform().ForceVersion) < 0)
            ShowForcedUpdateConfirmation();
    }
    ApplyPromo(*settings.GamePromo, *SaveData);
    ApplyInternalAd(*settings.InternalAdsSettings, *SaveData->InternalAd);
    ApplyBundles(*this, *settings.StoreBundles);
    ApplyFeaturedPet(*this, *settings.FeaturedPetSettings);
    ApplyDailyInterval(settings.Misc->DRInterval, SaveData->GetActiveDR());
    if (Server->CurrentEvent->IsActive())
        ApplyEvent(*this, *Server->CurrentEvent);
    else if (Server->IsConnected) // without the server's time, the saved event may still go on
        SaveData->SpecialEvent->KillTime();
}

bool GameInst::CheckDevNote()
{
    try {
        for (const Ref<TimedDevNote>& note : Server->ActiveDevNotes) {
            if (note->Title.empty() || note->Message.empty() || SaveData->SeenDevNotes.Has(note->GetId())
                || !IsForThisVersion(*note))
                continue;
            const auto setSeen = [this, id = note->GetId()] { SaveData->SeenDevNotes.push_back(id); };
            UI->RequestConfirm(ForeignTexts::Title(note->Title), ForeignTexts::Message(note->Message), setSeen);
            return true;
        }
    } catch (const std::exception& error) {
        Log::Error(fmt::format("[Error] CheckDevNotes failed: {}", error.what()));
    }
    return false;
}

void GameInst::ShowForcedUpdateConfirmation()
{
    UI->RequestConfirm(TOKEN("update_title"), TOKEN("update_message"), [] {
        GameCode::OpenLink(GameParams::StoreLink);
        GameCode::RunNextFrame([] { GameCode::Game->GameQuit(); });
    });
}

bool GameInst::IsPromoActive() const
{
    const SavedInternalAd& ad = *SaveData->InternalAd;
    return ad.Type != eInteralAdType::None && ad.ShowCountLeft > 0 && Server->Settings->InternalAdsSettings->IsActive();
}
