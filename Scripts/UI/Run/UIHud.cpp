#include "UI/Run/UIHud.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerAutoInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Colors.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/GameXPData.h"
#include "Data/Defs/SpecialEventDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Data/ePet.h"
#include "Frame/Globals.h"
#include "Frame/ZintBuildSettings.h"
#include "Game/Economy/GameQuests.h"
#include "Game/Economy/GameSecrets.h"
#include "Game/Economy/Home.h"
#include "Game/GameInst.h"
#include "Game/Scenes/GameTips.h"
#include "Game/World/GameAudio.h"
#include "Online/Server/GameServer.h"
#include "Online/Services/GameMetrics.h"
#include "Online/Settings/TimedItemDef.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/ColorJuice.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIActionSlotRefs.h"
#include "Presentation/Views/UICurrencyRefs.h"
#include "Presentation/Views/UIHudAbilityRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/Shown.h"
#include "UI/Run/SideButtons.h"

constexpr float CurrencyFade = 0.2f;
constexpr float BossGuideWait = 10;
constexpr float GuideIdleTime = 0.5f; // seconds for which the fighter rests at a time: longer than any frame
constexpr float NotifInterval = 1;    // seconds between two checks of all badges
constexpr float FlickerStart = 3;     // seconds before a power ends
constexpr int FaceSecretWaves = 6;    // taps on the wave number count for the face's secret at every sixth wave

// Loading, showing and hiding

void UIHud::OnLoaded()
{
    Refs = Cast<UIHudRefs>(RefsValue);
    UIElement::OnLoaded();
    Cache.Reset();
    NotifIcons[eHudNotif::PlayerBag1_GearUp_Arrow] = Refs->PlayerBag1Notif_Arrow;
    NotifIcons[eHudNotif::PlayerBag1_GearUp_Flash] = Refs->PlayerBag1Notif_Flash;
    NotifIcons[eHudNotif::PlayerBag1_EX] = Refs->PlayerBag1Notif_EX;
    NotifIcons[eHudNotif::PlayerBag2_EX] = Refs->PlayerBag2Notif_EX;
    NotifIcons[eHudNotif::Shop_Glow] = Refs->ShopNotif_Glow;
    NotifIcons[eHudNotif::Shop_EX] = Refs->ShopNotif_EX;
    NotifIcons[eHudNotif::PlayerMenu] = Refs->PlayerMenuNotif_EX;
    NotifIcons[eHudNotif::Event_EX] = Refs->EventNotif_1;
    for (const Ref<UIZintImage>& icon : NotifIcons)
        SetShown(icon, false);
    for (const Ref<UIZintImage>& icon : Refs->StatusIcons)
        SetShown(icon, false);
    for (const Ref<UIHudAbilityRefs>& slot : Refs->Abilities)
        SetShown(slot->Highlight, false);
    for (const Ref<UIZintImage>& icon : Refs->MinibossWaveIcons)
        SetShown(icon, false);
    for (const Ref<UIZintImage>& bar : {Refs->WaveBarBG, Refs->WaveBarFill, Refs->FrenzyX_BG, Refs->FrenzyX_Fill})
        bar->Mode = ImageMode::Tiled;
    for (const Ref<UIZintImage>& image :
        {Refs->FrenzyX_BG, Refs->FrenzyX_Fill, Refs->GenericFly, Refs->ArrowIcon, Refs->FrenzyWaveIcon, Refs->FrenzySign})
        SetShown(image, false);
    for (const Ref<UIZintText>& label :
        {Refs->BossText, Refs->TextFight, Refs->TextHits, Refs->TextLevel, Refs->TextWave, Refs->DepartKO, Refs->StreakText})
        SetShown(label, false);
    SetShown(Refs->BossButton, false);
    SetShown(Refs->EventButton_1, false);
    SetShown(Refs->EventButton_2, false);
    SetShown(Refs->BundleTimeBG, false);
    Refs->FrenzyCanvas->SetEnabled(false);
    FrenzyOriginalLocal = Refs->FrenzySign->localPosition();
}

void UIHud::InitCache(SavedData& data)
{
    Cache.MinibossKills = data.GetLevel().GetMinibossKills();
}

// Show and Hide change only the bars at the top and the bottom. The rest of the HUD stays visible.
void UIHud::Show()
{
    Refs->HeaderCanvas->SetEnabled(true);
    Refs->FooterCanvas->SetEnabled(true);
}

void UIHud::Hide()
{
    Refs->HeaderCanvas->SetEnabled(false);
    Refs->FooterCanvas->SetEnabled(false);
}

void UIHud::SetState(eUIElementState newState)
{
    UIElement::SetState(newState);
    const Ref<CanvasGroup> currency = GameCode::UI->RootRefs->Currency->CG;
    if (IsInTransition())
        GameCode::JuiceClearRecord(currency); // a fade that still runs would keep the next one from starting
    if (newState == eUIElementState::Opening)
        GameCode::JuiceFadeItIn(currency, CurrencyFade, eTime::Real);
    else if (newState == eUIElementState::Closing)
        GameCode::JuiceFadeItOut(currency, CurrencyFade, eTime::Real);
}

void UIHud::Tick(float dt)
{
    UIElement::Tick(dt);
    if (DirtyPortion != eHudPortion::None)
        UpdateValues(std::exchange(DirtyPortion, eHudPortion::None));
    GameCode::UI->TickActionSlots();
    TickNotifs(dt);
    SideButtons::Tick(*Refs, dt);
}

// Buttons

static void OpenMenu(eUIElement menu, std::optional<eMetricUIClick> click)
{
    GameCode::UI->ShowElement(menu);
    if (click)
        GameCode::Game->Metrics->SubmitUIClick(*click);
}

void UIHud::ClickedFeatured()
{
    GameCode::UI->ShowElement(eUIElement::FeaturedSidekick);
    GameCode::Game->Metrics->Submit(eMetricType::ClickedFeaturedPopupHud);
}

void UIHud::SetCallbacks()
{
    const auto bind = [](const Ref<UIZintButton>& button, std::function<void()> callback, eAudio sound = eAudio::UIClick_3) {
        button->SetCallback(std::move(callback)).SetClickSFX(sound);
    };
    bind(Refs->OptionsButton, [] { OpenMenu(eUIElement::Options, {}); });
    bind(Refs->ShopButton, [] { OpenMenu(eUIElement::Shop, eMetricUIClick::SH); });
    bind(Refs->PlayerMenuButton, [] { OpenMenu(eUIElement::PlayerMenu, eMetricUIClick::PM); });
    bind(Refs->PlayerBag1Button, [] { OpenMenu(eUIElement::PlayerBag1, eMetricUIClick::PG); });
    bind(Refs->PlayerBag2Button, [] { OpenMenu(eUIElement::PlayerBag2, eMetricUIClick::PS); });
    bind(
        Refs->BossButton, [this] { ClickedBoss(); }, eAudio::UIBossButton);
    bind(
        Refs->WaveInfoButton, [this] { ClickedWaveInfo(); }, eAudio::None);
    bind(Refs->EventButton_1,
        [this] { GameCode::Game->SaveData->SpecialEvent->TimeLeft > 0 ? ClickedEvent() : ClickedFeatured(); });
    bind(Refs->EventButton_2, ClickedFeatured);

    const bool isCheat = GameCode::BuildSettings().IsCheat;
    SetShown(Refs->DebugButton, isCheat);
    if (isCheat)
        bind(Refs->DebugButton, [] { GameCode::UI->ShowOverlay(eUIElement::DebugMenu); });
    for (int i = 0; i < Refs->Abilities.Count(); ++i)
        Refs->Abilities[size_t(i)]->UseButton->SetCallback([i] { GameCode::Game->UseAbilitySlot(i, false); });
    const List<Ref<UIActionSlotRefs>>& slots = GameCode::UI->ActionSlots;
    for (int i = 0; i < slots.Count(); ++i)
        slots[size_t(i)]->Button->SetCallback([i] { GameCode::UI->ClickedActionSlot(i); });
}

void UIHud::ClickedBoss()
{
    GameCode::Game->Battle->TriggerBOMB();
    SetDirty(eHudPortion::Wave);
}

void UIHud::ClickedWaveInfo()
{
    if ((GameCode::Game->Battle->WavesCleared() + 1) % FaceSecretWaves == 0 && GameCode::Game->Secrets->Tick(eSecret::HeroFace))
        GameCode::JuiceColorIt(Refs->WaveNumberValue, {}, Colors::Red, 0.05f, {.PingPong = true});
}

void UIHud::ClickedEvent()
{
    const Ref<SpecialEventDef> data = SpecialEventDef::Get(GameCode::Game->ActiveEvent());
    if (!data)
        return;
    GameCode::UI->ShowElement(eUIElement::EventWindow);
}

void UIHud::ShowFeaturedButton(ePet pet)
{
    Refs->EventButton_2->Owner().SetActive(pet != ePet::None);
    if (pet != ePet::None) {
        Refs->EventButton_2->SetCallback(ClickedFeatured).SetClickSFX(eAudio::UIClick_3);
        Refs->EventIcon_2->SetSprite(GameCode::UI->GetSprite(fmt::format("hud_icon_pet_{}", int(pet))));
    } else if (GameCode::Game->SaveData->SpecialEvent->TimeLeft <= 0) {
        Refs->EventButton_1->Owner().SetActive(false); // without an event, this button leads to the featured pet, too
    }
}

void UIHud::ShowEventButton(eSpecialEvent eventType)
{
    const Ref<SpecialEventDef> data = SpecialEventDef::Get(eventType);
    if (!data)
        return;
    SetShown(Refs->EventButton_1, true);
    Refs->EventIcon_1->SetSprite(GameCode::UI->GetSprite(data->HudEventIcon));
}

// Points at the boss button if a player in the tutorial waits for the boss to come by itself.
Routine UIHud::TutorialBossSpawnCheckCR()
{
    GameInst& game = *GameCode::Game;
    GameUI& ui = *GameCode::UI;
    const auto isFree = [&] { return game.IsPlaying() && ui.IsHudActive(); };
    for (;;) {
        co_await GameCode::Wait(BossGuideWait);
        while (!isFree())
            co_await NextFrame();
        if (!game.IsTutorial() || !IsShown(Refs->BossButton) || game.SaveData->GetStat(eStat::BossesKilled) > 0)
            co_return;
        ui.PointAt(Refs->BossButton, [this] { ClickedBoss(); });
        game.HoldBattle(); // the pointer takes all other taps, so the player could not fight back
        while (ui.IsPointerActive && isFree()) {
            game.Player->Auto->SetIdle(GuideIdleTime);
            if (game.Player->IsMoving()) // he would run on, past enemies that stand still
                game.Player->SetIdle();
            co_await NextFrame();
        }
        game.ReleaseBattle();
        ui.SetPointer({}); // a screen that has opened meanwhile, as for an unlock, needs the taps
    }
}

// What is shown

void UIHud::SetDirty(eCurrency currency)
{
    SetDirty(currency == eCurrency::Gold  ? eHudPortion::Gold
            : currency == eCurrency::Gems ? eHudPortion::Gems
                                          : eHudPortion::Mastery);
}

void UIHud::UpdateValues(eHudPortion portion)
{
    const GameInst& game = *GameCode::Game;
    const UICurrencyRefs& currency = *GameCode::UI->RootRefs->Currency;
    if (HasFlag(portion, eHudPortion::PlayerHP))
        UpdateHealth();
    if (HasFlag(portion, eHudPortion::PlayerLVL)) {
        const SavedProgressXP& progress = game.SaveData->GetProgressXP();
        GameCode::UI->SetLevelBar(*Refs->PlayerLevelFill, *Refs->PlayerLevelValue, progress.PlayerLevel, progress.PlayerXP,
            *game.Datas->PlayerLevels, false);
        const bool isMaxed = game.Datas->PlayerLevels->IsMaxLevel(progress.PlayerLevel);
        SetShown(Refs->PlayerLevelMax, isMaxed);
        if (isMaxed) { // the level and "maxed" are too long for one row
            Refs->PlayerLevelValue->SetText(GameCode::TOKEN("level_x", progress.PlayerLevel));
            Refs->PlayerLevelMaxText->SetText(GameCode::TOKEN("g_maxed"));
        }
    }
    if (HasFlag(portion, eHudPortion::Gold) && !GameCode::UI->IsPoppingGold)
        currency.GoldValue->SetText(GameCode::TEXT_K(game.GetCurrency(eCurrency::Gold)));
    if (HasFlag(portion, eHudPortion::Gems))
        currency.GemsValue->SetText(GameCode::TEXT_K(game.GetCurrency(eCurrency::Gems)));
    if (HasFlag(portion, eHudPortion::Mastery))
        UpdateMastery();
    if (HasFlag(portion, eHudPortion::Wave))
        UpdateWave();
    if (HasFlag(portion, eHudPortion::Abilities))
        UpdateAbilities();
}

void UIHud::UpdateHealth()
{
    const PlayerInst& player = *GameCode::Game->Player;
    const float before = std::exchange(PreviousHealth, player.Health);
    if (player.Health < before)
        DamageFXJuice = GameCode::JuiceColorIt(Refs->PlayerMenuIcon, Colors::White, Colors::Red, 0.05f, {.PingPong = true});
    const float maximum = player.GetMaxHealth();
    const float share = maximum > 0 ? player.Health / maximum : 0;
    const int face = share < 0.25f ? 4 : share < 0.5f ? 3 : share < 0.75f ? 2 : 1;
    if (std::exchange(PreviousFaceIndex, face) != face)
        Refs->PlayerMenuIcon->SetSprite(GameCode::UI->GetSprite(PlayerIconPrefix + std::to_string(face)));
}

// Inside an event its tokens take the place of the mastery points.
void UIHud::UpdateMastery()
{
    const bool isEvent = GameCode::Game->IsInsideEvent();
    const eCurrency currency = isEvent ? eCurrency::Tokens : eCurrency::MP;
    const uint64_t amount = GameCode::Game->GetCurrency(currency);
    const UICurrencyRefs& views = *GameCode::UI->RootRefs->Currency;
    views.MasteryValue->SetText(GameCode::TEXT_K(amount));
    views.MasteryValue->SetColor(isEvent ? Colors::White : GameCode::UI->OriginalMPColor);
    views.MasteryIcon->SetSprite(GameCode::GetCurrencyIcon(currency));
}

// Abilities

Ref<UIHudAbilityRefs> UIHud::GetAbilitySlot(eAbilityTier tier) const
{
    return Refs->Abilities[size_t(GameCode::Datas->Abilities->TierSlotIndices[size_t(tier)])];
}

void UIHud::UpdateAbilities()
{
    SavedData& data = *GameCode::Game->SaveData;
    const bool any = data.HasEquippedAbility();
    for (int i = 0; i < int(eAbilityTier::Count); ++i) {
        const eAbilityTier tier = eAbilityTier(i);
        UIHudAbilityRefs& view = *GetAbilitySlot(tier);
        SavedAbilitySlot& slot = *data.GetAbilityByTier(tier);
        view.AbilityId = slot.Id;
        SetShown(&view, any);
        if (any)
            UpdateAbility(view, slot);
    }
}

void UIHud::UpdateAbility(UIHudAbilityRefs& view, SavedAbilitySlot& slot)
{
    const bool isCutscene = GameCode::Game->IsCutscene();
    const bool isCooling = slot.IsEquipped() && slot.Timer->IsTicking();
    view.UseButton->Interactable = slot.IsEquipped() && !isCooling && !isCutscene;
    view.UseButton->SetDisabledIcon(GameCode::UI->GetSprite(slot.IsEquipped() ? "Slot" : "Slot_Empty"));
    view.Icon->SetEnabled(slot.IsEquipped());
    view.Icon_BW->SetEnabled(isCooling || (slot.IsEquipped() && isCutscene));
    SetShown(view.CooldownTimer, isCooling);
    SetShown(view.CooldownFill, isCooling);
    if (!slot.IsEquipped())
        return;

    const Ref<Sprite> sprite = GameCode::Datas->Abilities->GetById(slot.Id)->GetIcon();
    for (const Ref<UIZintImage>& icon : {view.Icon, view.Icon_BW}) {
        icon->SetSprite(sprite);
        icon->SetNativeSize();
    }
    view.Icon_BW->FillAmount = isCooling ? slot.Timer->ProgressFill() : 1;
    if (isCooling) {
        view.CooldownFill->FillAmount = slot.Timer->ProgressFill();
        view.CooldownTimer->SetText(std::to_string(std::max(Round(slot.Timer->Value), 1)));
    } else if (!isCutscene && std::exchange(slot.SpawnReadyFX, false)) {
        GameCode::UI->SpawnUIAnimation1(view.Icon, eAnimTag::Nothing, Colors::White, 1, "AbilityReady");
        GameCode::Game->Audio->Play(eAudio::UIAbilityClick);
    }
}

void UIHud::SetAbilityHighlight(const Ref<UIHudAbilityRefs>& slotUI, bool value)
{
    SetShown(slotUI->Highlight, value);
    if (value)
        GameCode::JuiceFadeItRetro(slotUI->Highlight, 0.5f, 1, 0.5f);
}

void UIHud::SetAbilityHighlight(int slotIndex, bool value)
{
    SetAbilityHighlight(Refs->Abilities[size_t(slotIndex)], value);
}

// Icons of running powers

void UIHud::SetStatusIcon(int index, bool isActive, Ref<Sprite> iconSprite, std::string_view iconName)
{
    const Ref<UIZintImage>& icon = Refs->StatusIcons[size_t(index)];
    icon->SetEnabled(true); // its flicker may have left it off
    if (!isActive) {
        SetShown(icon, false);
        return;
    }
    const bool wasShown = icon->Owner().IsActive();
    icon->SetSprite(iconSprite ? iconSprite : GameCode::UI->GetSprite(iconName));
    if (!icon->GetSprite())
        return;
    SetShown(icon, true);
    if (!wasShown)
        GameCode::JuicePopIt(&icon->transform());
}

void UIHud::FlickerStatusIcon(int index, float timer, float& flicker, float dt)
{
    if (timer >= FlickerStart || !Refs || index < 0 || index >= Refs->StatusIcons.Count())
        return;
    flicker -= dt;
    if (flicker > 0)
        return;
    UIZintImage& icon = *Refs->StatusIcons[size_t(index)];
    icon.SetEnabled(!icon.IsEnabled());
    flicker = timer * 0.1f;
}

// Badges

void UIHud::SetNotif(eHudNotif notif, bool isActive)
{
    const Ref<UIZintImage>& icon = NotifIcons[notif];
    if (icon->Owner().IsActive() == isActive)
        return;
    SetShown(icon, isActive);
    if (isActive && notif == eHudNotif::PlayerBag1_GearUp_Arrow)
        GameCode::JuiceHoverItRetro(&icon->transform(), 0.75f, 0.35f);
}

bool UIHud::IsNotifActive(eHudNotif notif) const
{
    return NotifIcons[notif]->Owner().IsActive();
}

bool UIHud::CanShowMasteryPanel() const
{
    return GameCode::Game->IsMasteryOffered();
}

void UIHud::TickNotifs(float dt)
{
    NotifTimer -= dt;
    if (NotifTimer > 0)
        return;
    NotifTimer = NotifInterval;
    GameInst& game = *GameCode::Game;
    SavedData& data = *game.SaveData;
    const auto isQuestComplete = [](const Ref<SavedQuest>& quest) { return quest && quest->IsComplete(); };

    SetNotif(eHudNotif::PlayerBag2_EX, data.HasNewPickup() || data.HasNewScroll());
    SetNotif(eHudNotif::PlayerMenu, game.ShouldNotifyAbilities() || game.ShouldNotifyLeaderboard());
    if (game.IsEventActive()) {
        const SavedSpecialEvent& event = *data.SpecialEvent;
        SetNotif(eHudNotif::Event_EX,
            std::ranges::any_of(event.Quests, isQuestComplete) || game.Quests->NotifyEventUI
                || (game.IsInsideEvent() && event.WantWindowCheck));
        Refs->EventButton_1->Interactable = !game.IsCutscene();
    }

    const int upgrades = game.GetMasteryUpCount();
    Cache.MasteryUpFlag |= upgrades > std::exchange(Cache.MasteryUpCount, upgrades);
    const TimedSale& sale = *game.Server->CurrentSale;
    SetNotif(eHudNotif::Shop_EX,
        (sale.IsActive() && sale.IsNew) || Home::IsGiftReady() || (game.CanShowMasteryTab() && Cache.MasteryUpFlag)
            || (game.CanShowQuestAndAch() && (std::ranges::any_of(data.Quests, isQuestComplete) || data.HasCompletedAch()))
            || (game.CanShowWR() && data.HasCompletedWR()) || data.HasDirtyPets());
    SetNotif(eHudNotif::Shop_Glow, game.CanShowMasteryTab() && game.CanShowMasteryPanel());

    const auto isNew = [](const Ref<SavedGear>& gear) { return gear && gear->IsNew(); };
    SetNotif(eHudNotif::PlayerBag1_EX, std::ranges::any_of(data.GetGears(), isNew) || std::ranges::any_of(data.Costumes, isNew));
    CheckGearUpgrades();
}

void UIHud::CheckGearUpgrades()
{
    const bool canUpgrade = std::ranges::any_of(std::array{eGearType::Head, eGearType::Shirt, eGearType::Pants},
        [](eGearType type) { return GameCode::Game->CanAffordUpgrade(type); });
    if (Cache.GearUpgradeFlag == int(canUpgrade) || (canUpgrade && !Refs->PlayerBag1Button->Owner().IsActive()))
        return;
    SetNotif(eHudNotif::PlayerBag1_GearUp_Arrow, canUpgrade);
    SetNotif(eHudNotif::PlayerBag1_GearUp_Flash, canUpgrade);
    Cache.GearUpgradeFlag = int(canUpgrade);
}
