#include "UI/Player/UIPlayerBag1.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/CurvesAsset.h"
#include "Data/Defs/GearDef.h"
#include "Data/GameParams.h"
#include "Data/Texts/Texts.h"
#include "Data/eRewardSource.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/Economy/GameAch.h"
#include "Game/Economy/GameQuests.h"
#include "Game/Economy/QuestContext.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Online/Server/GameSessionStats.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/BounceJuice.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/RectInfo.h"
#include "Presentation/Views/UICurrencyRefs.h"
#include "Presentation/Views/UIGearRefs.h"
#include "Presentation/Views/UIPlayerBagRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Save/Records/SavedData.h"
#include "Scene/Scene.h"
#include "UI/Parts/Celebrate.h"
#include "UI/Parts/PriceButton.h"
#include "UI/Parts/Shown.h"
#include "UI/Pointer.h"
#include "Util/ZintRandom.h"

constexpr int CoinsOfASale = 16;
constexpr Color SaleRed{1, 0.42f, 0.38f, 1}; // pure red cannot be read on a row
constexpr float LevelRingOffset = 12;
constexpr float RowPop = 0.05f, RowPopTime = 0.125f;
constexpr std::array EquipSounds{eAudio::UIEquipGear, eAudio::UIEquipGearRare, eAudio::UIEquipGearLegendary};

// Computes the fighter's attributes anew. His health keeps its share of the maximum.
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

// Upgrading

void UIPlayerBag1::ClickedGearUpgrade(const Ref<UIGearRefs>& view)
{
    GameInst& game = *GameCode::Game;
    const Ref<SavedGear> gear = GearOf(view);
    if (!gear || !gear->IsEquipped)
        return;
    const uint64_t price = gear->GetUpgradePrice();
    if (!PriceButton{view->UpgradePrice, eCurrency::Gold, price}.Pay())
        return;
    ++gear->Level;
    if (gear->GetUpgradePrice() > 2 * price)
        PointerEvents::Awaken(*Group, 0, PointerEvents::Glance); // who taps on meant the old price
    RefreshAttribs();
    RefreshGearPrices();
    SetGearLevelUI(*view, *gear);
    CheckGearUpTabNotifs();
    CelebrateUpgrade(*view);

    game.Metrics->SubmitGearUpgraded(gear->Data()->Rarity);
    game.SaveData->ModStat(eStat::TotalUpgrades, 1);
    ++game.SessionStats->TotalUpgrades;
    game.Ach->Tick(eAchType::UpgradeGear, 1);
    game.Quests->Tick(eQuest::UpgradeGear, 1, QuestContext::Default().SetGear(gear->Data()->Type));
}

void UIPlayerBag1::CelebrateUpgrade(UIGearRefs& view)
{
    GameInst& game = *GameCode::Game;
    GameCode::JuicePopIt(&view.UpgradeButton->transform(), 0.05f, 0.1f, eTime::Real);
    Celebrate::Spark(T, view.UpgradeIcon);
    Celebrate::Upgraded(T, view.GearLevel, view.UpgradeIcon);
    GameCode::JuicePopGreenIt(view.AttribValue);
    game.SpawnTapRing(view.GearLevel->position() + Vec3{GameCode::UI->ScaleUI(LevelRingOffset), 0, 0}, T, 0.75f);
    game.Audio->PlayAtMostEvery(0.2f, eAudio::UISpendGold_1, 1.5f);
    game.Audio->PlayAtMostEvery(0.2f, eAudio::UIUpgrade);
}

// Putting on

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
    PointerEvents::Awaken(*Group); // the second half of a double tap must not undo the first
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

void UIPlayerBag1::CelebrateEquip(UIGearRefs& view)
{
    GameCode::Game->SpawnTapRing(view.GearIcon->position(), T, 1);
    GameCode::JuicePopIt(view.RT, RowPop, RowPopTime, eTime::Real, GameCode::Game->Curves->bulgeIn);
    GameCode::JuiceFlashIt(view.GearFlash);
}

// Selling, once the player has said yes

void UIPlayerBag1::ClickedGearSell(const Ref<UIGearRefs>& view)
{
    const Ref<SavedGear> gear = GearOf(view);
    if (!gear || gear->IsEquipped)
        return;
    PointerEvents::Awaken(*Group); // "Yes" lies where "Sell" was: the second half of a double tap must not answer
    view->GearName->SetText(GameCode::TOKEN("sell_x", gear->Data()->GetName()));
    view->GearName->SetColor(SaleRed);
    view->GearLevel->SetColor(SaleRed);
    gear->ClearNew();
    SetShown(view->EquipButton, false);
    SetShown(view->SellButton, false);
    for (const Ref<UIZintButton>& button : {view->YesButton, view->NoButton}) {
        SetShown(button, true);
        GameCode::JuicePopIt(&button->transform(), 0.1f, 0.1f, eTime::Real);
    }
    GameCode::Game->Audio->Play(eAudio::UIClick_2, 1.5f);
}

void UIPlayerBag1::ClickedGearSellNo(const Ref<UIGearRefs>& view)
{
    PointerEvents::Awaken(*Group); // "Equip" lies where "No" was: the second half of a double tap must not press it
    if (const Ref<SavedGear> gear = GearOf(view))
        SetGearEquipUI(*view, *gear);
}

void UIPlayerBag1::ClickedGearSellYes(const Ref<UIGearRefs>& view)
{
    const Ref<SavedGear> gear = GearOf(view);
    if (!gear || gear->IsEquipped)
        return;
    PointerEvents::Awaken(*Group); // the next row moves up: the second half of a double tap must not press its buttons
    SellGear(*view, gear);
    CheckGearUpTabNotifs();
    GameCode::Game->Audio->Play(eAudio::UISpendGold_2);
    GameCode::Game->Audio->Play(eAudio::UIGearTrashed, 1.5f);
}

void UIPlayerBag1::SellGear(UIGearRefs& view, const Ref<SavedGear>& gear)
{
    GameInst& game = *GameCode::Game;
    game.IncreaseCurrency(eCurrency::Gold, gear->GetSellPrice(), eRewardSource::GearSell);
    std::erase(game.SaveData->GetGears(), gear);
    std::erase(GearsOfType[gear->Data()->Type], gear);
    gear->Retire();

    for (const Ref<UIZintButton>& button :
        {view.YesButton, view.NoButton, view.EquipButton, view.SellButton, view.PerkInfoButton})
        SetShown(button, false);
    JuiceCoinDropUI(Refs()->AnimatedCoin, CoinsOfASale, view.SellIcon->position());
    game.SpawnTapRing(view.SellButton->position(), T, 1);
    GameCode::JuicePopIt(view.RT, RowPop, RowPopTime, eTime::Real, game.Curves->bulgeIn);
    SetShown(view.GearFlash, true);
    GameCode::JuiceFadeItIn(view.GearFlash, 0.05f, eTime::Real);
    GameCode::RunDelayed(RowPopTime, [this] { RemoveSoldRows(); });
    RefreshAttribs();
    game.Metrics->SubmitGearSold(gear->Data()->Rarity);
}

// Removes the rows of sold gear. Another tab may be shown by now, or this one may have been filled anew.
void UIPlayerBag1::RemoveSoldRows()
{
    UIZintScrollviewPooled& list = *Refs()->Scrollview;
    while (IsGearTab(*CurrentTab) && list.DataCount > CurrentGears().Count())
        list.RemoveItem();
    RefreshGearPrices();
}

// The coins burst out, and fly to the purse.
void UIPlayerBag1::JuiceCoinDropUI(const Ref<UIZintImage>& coin, int count, Vec3 position)
{
    const GameUI& ui = *GameCode::UI;
    const Vec2 force{float(ZintRandom::Exclusive(40, 60)), float(ZintRandom::Exclusive(200, 225))};
    const float groundY = ui.GetRootRect().BottomCenter.y + 10;
    std::vector<int> depths(size_t(count), 0);
    std::ranges::generate(depths, [] { return ZintRandom::Inclusive(-8, 8); });
    std::ranges::sort(depths, std::greater()); // the later ones are drawn in front
    for (const int depth : depths) {
        const Ref<UIZintImage> copy = Scene::Copy(*coin, ui.RootT.Get());
        SetShown(copy, true);
        copy->transform().SetLocalScale({1, 1, 1});
        copy->SetPosition(position);
        const Ref<BounceJuice> flight = New<BounceJuice>();
        flight->Target = copy;
        flight->IsBouncingInUI = flight->IgnoreTS = true;
        flight->FlyAfterTimer = 0.0001f;
        flight->CurveV1 = {-1, 1};
        flight->CurveV2 = {50, 100};
        flight->WaitTimeRange = {};
        flight->Flight
            = {.GroundY = groundY + float(depth), .EnergyLoss = 1, .Velocity = {force.x * ZintRandom::Neg1To1(), force.y}};
        flight->FlyDurationRange = {0.25f, 1};
        flight->FlyUITarget = &ui.RootRefs->Currency->GoldIcon->GetTransform();
        flight->OnFinished = eCallback::GoldHitHud;
        flight->OnFinishedCallback = [copy](const Ref<BaseJuice>&) { Scene::Destroy(&copy->Owner()); };
        GameCode::JuiceAddAndBegin(flight);
    }
}
