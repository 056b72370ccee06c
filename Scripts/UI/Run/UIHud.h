#pragma once
#include "Core/Flags.h"
#include "Data/Enums.h"
#include "Presentation/Screens/UIElement.h"
#include "UI/Run/HudCache.h"

// The parts of the HUD that can be drawn anew.
enum class eHudPortion : int {
    None = 0,
    Gold = 1,
    Gems = 2,
    Mastery = 4,
    Currency = 7,
    PlayerHP = 8,
    PlayerLVL = 16,
    Wave = 32,
    Abilities = 64,
    All = 127
};
FLAG_SET(eHudPortion)

enum class eHudNotif : int {
    PlayerBag1_GearUp_Arrow,
    PlayerBag1_GearUp_Flash,
    PlayerBag1_EX,
    PlayerBag2_EX,
    Shop_Glow,
    Shop_EX,
    PlayerMenu,
    Event_EX,
    Count,
};

class ColorJuice;
class Sprite;
class UIActionSlotRefs;
class UIHudAbilityRefs;
class UIHudRefs;
class UIZintImage;
enum class eAbilityTier : int;
struct SavedAbilitySlot;
struct SavedData;

// The screen over the fight. Code that changes something that the HUD shows calls SetDirty for that portion, which is then drawn
// anew in the next frame.
class UIHud : public UIElement {
public:
    static constexpr int StatusIconIndex_Super = 0;
    static constexpr int StatusIconIndex_Scroll = 1;
    static constexpr int StatusIconIndex_Pickup = 5;

    inline static eHudPortion DirtyPortion = eHudPortion::None;
    static void SetDirty(eHudPortion portion = eHudPortion::All) { DirtyPortion |= portion; }
    static void SetDirty(eCurrency currency);

    Ref<UIHudRefs> Refs;
    HudCache Cache;
    std::string PlayerIconPrefix = "PlayerFace_";
    int PreviousFaceIndex = 0; // -1: to be shown anew
    float PreviousHealth = 0;
    Ref<ColorJuice> DamageFXJuice;
    EnumArray<eHudNotif, Ref<UIZintImage>> NotifIcons;
    float NotifTimer = 0;
    Vec3 FrenzyOriginalLocal; // the template's place of the frenzy's sign

    void Show() override;
    void Hide() override;
    void OnEscape(eEscapeMethod) override { }
    void SetState(eUIElementState newState) override;
    void SetCallbacks() override;
    void OnLoaded() override;
    void Tick(float dt) override;

    void ClickedEvent();
    void InitCache(SavedData& data);
    void UpdateValues(eHudPortion portion);
    void DisableInteraction() { SetInteractable(false); }
    void EnableInteraction() { SetInteractable(true); }

    void SetNotif(eHudNotif notif, bool isActive);
    bool IsNotifActive(eHudNotif notif) const;
    Ref<UIHudAbilityRefs> GetAbilitySlot(eAbilityTier tier) const;
    void SetAbilityHighlight(const Ref<UIHudAbilityRefs>& slotUI, bool value);
    void SetAbilityHighlight(int slotIndex, bool value);
    void ShowEventButton(eSpecialEvent eventType);
    void ShowFeaturedButton(ePet pet); // None: the offer is over
    static void ClickedFeatured();
    void SetStatusIcon(int index, bool isActive, Ref<Sprite> iconSprite = nullptr, std::string_view iconName = {});
    void FlickerStatusIcon(int index, float timer, float& flicker, float dt); // the icon flickers faster towards the end
    bool CanShowMasteryPanel() const;
    Routine TutorialBossSpawnCheckCR(); // points at the boss button if the player does not press it

private:
    // What the wave area shows.
    struct WaveArea {
        bool BossText = false, BossButton = false, WaveBar = false, Frenzy = false;
        bool Departure = false, DepartureFadesIn = false;
    };

    void UpdateHealth();
    void UpdateMastery();
    void UpdateWave();
    void UpdateFight(WaveArea& area);
    void UpdateDeparture(WaveArea& area, bool hasNewKill);
    void UpdateFrenzy(WaveArea& area);
    void UpdateWaveBar(WaveArea& area);
    void UpdateBossButton(WaveArea& area, eEnemy enemy);
    void ShowWaveInfo(int waveNumber, bool isFrenzy);
    void PlaceWaveIcon(UIZintImage& icon, int waveIndex, float step);
    void PlaceMinibossIcons(float step);
    void PlaceStarIcons(float step);
    void SetBarFill(float share);
    void UpdateAbilities();
    void UpdateAbility(UIHudAbilityRefs& view, SavedAbilitySlot& slot);
    void TickNotifs(float dt);
    void CheckGearUpgrades();
    void ClickedWaveInfo();
    void ClickedBoss();
};
