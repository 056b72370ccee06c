#include "Combat/Player/PlayerInst.h"
#include "Data/Colors.h"
#include "Data/CurvesAsset.h"
#include "Data/Defs/GearDef.h"
#include "Data/Texts/Texts.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/Economy/GameAch.h"
#include "Game/World/GameAudio.h"
#include "Game/GameInst.h"
#include "Game/Economy/GameQuests.h"
#include "Game/Economy/QuestContext.h"
#include "Game/Economy/eRewardSource.h"
#include "Online/Server/GameSessionStats.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Views/UIGearRefs.h"
#include "Presentation/Views/UIPlayerBagRefs.h"
#include "Presentation/Animation/eAnimTag.h"
#include "Save/Records/SavedData.h"
#include "UI/Player/UIPlayerBag1.h"

constexpr int CoinsOfASale = 16;
constexpr float RowPop = 0.05f, RowPopTime = 0.125f;
constexpr std::array EquipSounds{eAudio::UIEquipGear, eAudio::UIEquipGearRare, eAudio::UIEquipGearLegendary};

static Ref<SavedGear> GearOf(const Ref<UIGearRefs>& view)
{
    return view ? ZintObject::FindInstance<SavedGear>(view->DataInstanceId) : nullptr;
}

// Health keeps its share when its maximum changes.
void UIPlayerBag1::RefreshAttribs()
{
    PlayerInst& player = *GameCode::Game->Player;
    const float share = player.GetHealthPercent();
    player.RebuildAttribsCache();
    player.SetHealth(share * player.GetMaxHealth());
}

void UIPlayerBag1::ClickedGearInfo(const Ref<UIGearRefs>& view)
{
    const Ref<SavedGear> gear = GearOf(view);
    if (!gear || !GameCode::SanityCheck(!gear->Perks.empty(), "Gear has no perks"))
        return;
    gear->ClearNew();
    GameCode::UI->SetNotifIcon(view->GearNotif_EX, false);
    CheckNewGearTabNotifs();
    SetGearExpand(view, !gear->IsExpanded);
}

// Better

void UIPlayerBag1::ClickedGearUpgrade(const Ref<UIGearRefs>& view)
{
    GameInst& game = *GameCode::Game;
    const Ref<SavedGear> gear = GearOf(view);
    if (!gear || !gear->IsEquipped)
        return;
    if (!game.TryDecreaseCurrency(eCurrency::Gold, gear->GetUpgradePrice(), true)) {
        GameCode::NotEnoughCurrency(eCurrency::Gold, view->UpgradePrice);
        return;
    }
    ++gear->Level;
    RefreshAttribs();
    RefreshGearPrices();
    view->GearLevel->SetText(GameCode::TOKEN("level_x", GameCode::TEXT_K(gear->Level)));
    view->AttribValue->SetText(GameCode::TEXT_K(gear->GetValue()));
    CheckGearUpTabNotifs();
    CelebrateUpgrade(*view);

    game.SaveData->ModStat(eStat::TotalUpgrades, 1);
    ++game.SessionStats->TotalUpgrades;
    game.Ach->Tick(eAchType::UpgradeGear, 1);
    game.Quests->Tick(eQuest::UpgradeGear, 1, QuestContext::Default().SetGear(gear->Data()->Type));
}

void UIPlayerBag1::CelebrateUpgrade(UIGearRefs& view)
{
    GameInst& game = *GameCode::Game;
    GameCode::JuicePopIt(&view.UpgradeButton->transform(), 0.05f, 0.1f, true);
    GameCode::JuicePopGreenIt(view.GearLevel, 0.2f, 0.1f);
    GameCode::JuicePopGreenIt(view.AttribValue);
    GameCode::JuiceSpawnUp(view.UpgradeIcon, "UpgradeArrow");
    GameCode::UI->SpawnUIAnimation2(view.UpgradeIcon, eAnimTag::HitSpark_1, Colors::Yellow, 1.1f);
    game.Audio->Play(eAudio::UISpendGold_1, 1.5f, 1, 0.2f);
    game.Audio->Play(eAudio::UIUpgrade, 1, 1, 0.2f);
}

// Worn

void UIPlayerBag1::ClickedGearEquip(const Ref<UIGearRefs>& view)
{
    GameInst& game = *GameCode::Game;
    const Ref<SavedGear> gear = GearOf(view);
    if (!gear || gear->IsEquipped)
        return;
    const GearDef& data = *gear->Data();
    if (!game.Player->HasSheetForGear(data.Subtype)) {
        GameCode::fatal("Cannot equip gear. Has no sheet");
        return;
    }
    List<Ref<SavedGear>>& gears = game.SaveData->GetGears();
    Ref<SavedGear>& worn = gears[size_t(data.Type)];
    worn->IsEquipped = false;
    gear->IsEquipped = true;
    std::swap(worn, gears[size_t(gears.IndexOf(gear))]);
    gear->ClearNew();
    game.Audio->Play(EquipSounds[size_t(data.Rarity)], 1.5f);
    if (!game.SaveData->HasCostumeEquipped(data.Type)) {
        game.Player->ApplyGearVisuals(data);
        game.Player->UpdateGearSprites();
    }
    RefreshAttribs();
    RebuildGearLookup();
    RefreshTab();
    if (const Ref<UIGearRefs> first = GetGearUI(gear->InstanceId()))
        CelebrateEquip(*first);
    CheckGearUpTabNotifs();
}

Ref<UIGearRefs> UIPlayerBag1::GetGearUI(int gearInstanceId) const
{
    return Refs()->Scrollview->GetItem<UIGearRefs>(gearInstanceId);
}

void UIPlayerBag1::CelebrateEquip(UIGearRefs& view)
{
    GameCode::JuicePopIt(view.RT, RowPop, RowPopTime, true, GameCode::Game->Curves->bulgeIn);
    GameCode::JuiceFlashIt(view.GearFlash);
}

// Sold, once the player has said yes

void UIPlayerBag1::AskBeforeSale(UIGearRefs& view, bool isAsking)
{
    const Color color = isAsking ? Colors::Red : Colors::White;
    view.GearName->SetColor(color);
    view.GearLevel->SetColor(color);
    for (const Ref<UIZintButton>& button : {view.YesButton, view.NoButton}) {
        button->Owner().SetActive(isAsking);
        if (isAsking)
            GameCode::JuicePopIt(&button->transform(), 0.1f, 0.1f, true);
    }
}

void UIPlayerBag1::ClickedGearSell(const Ref<UIGearRefs>& view)
{
    const Ref<SavedGear> gear = GearOf(view);
    if (!gear)
        return;
    view->GearName->SetText(GameCode::TOKEN("sell_x", gear->Data()->GetName()) + "?");
    gear->ClearNew();
    AskBeforeSale(*view, true);
    GameCode::Game->Audio->Play(eAudio::UIClick_2, 1.5f);
}

void UIPlayerBag1::ClickedGearSellNo(const Ref<UIGearRefs>& view)
{
    AskBeforeSale(*view, false);
    if (const Ref<SavedGear> gear = GearOf(view))
        view->GearName->SetText(gear->Data()->GetName());
}

void UIPlayerBag1::ClickedGearSellYes(const Ref<UIGearRefs>& view)
{
    GameInst& game = *GameCode::Game;
    const Ref<SavedGear> gear = GearOf(view);
    List<Ref<SavedGear>>& gears = game.SaveData->GetGears();
    if (!gear || gear->IsEquipped || !gears.Has(gear)) // a second tap while the row leaves
        return;
    game.IncreaseCurrency(eCurrency::Gold, gear->GetSellPrice(), eRewardSource::GearSell, true, false);
    std::erase(gears, gear);
    std::erase(CurrentGears(), gear);
    game.FlyRewardIcon(view->SellIcon, nullptr, eReward::Gold, CoinsOfASale);
    GameCode::JuicePopIt(view->RT, RowPop, RowPopTime, true, game.Curves->bulgeIn);
    view->GearFlash->Owner().SetActive(true);
    GameCode::JuiceFadeItIn(view->GearFlash, 0.05f, true);
    GameCode::RunDelayed(RowPopTime, [self = Ref<UIPlayerBag1>(this)] {
        if (!self->IsLoaded())
            return;
        self->Refs()->Scrollview->RemoveItem();
        self->RefreshGearPrices();
    });
    CheckGearUpTabNotifs();
    game.Audio->Play(eAudio::UIGearTrashed, 1.5f);
}
