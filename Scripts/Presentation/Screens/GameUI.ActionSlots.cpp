#include "Data/Colors.h"
#include "Data/GameData.h"
#include "Data/Defs/SlotItemDef.h"
#include "Data/Defs/SpecialEventDef.h"
#include "Data/Defs/StoreItemDef.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Game/Economy/ChestInst.h"
#include "Game/World/GameAudio.h"
#include "Game/GameInst.h"
#include "Game/Economy/eRewardSource.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/UIElement.h"
#include "Presentation/Views/UIActionSlotRefs.h"
#include "Presentation/Views/UICurrencyRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Presentation/Animation/ZintAnimScript.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintListExtensions.h"

// What waits in a slot stands in the order of its priority. The first is shown, and the others are counted.

using GameCode::Game;
using GameCode::UI;

constexpr uint64_t MostCoins = 16;

// Its look

static void ShowActionSlot(const UIActionSlotRefs& slot, bool isActive)
{
    slot.Owner().SetActive(isActive);
    UI->Hud->Refs->SlotsLayout->PerformLayout(); // those that are shown close up
}

static void PopActionSlot(const UIActionSlotRefs& slot)
{
    GameCode::JuicePopIt(&slot.GetTransform(), 0.25f, 0.15f);
}

static void SetSlotQuantity(const UIActionSlotRefs& slot)
{
    const Ref<UIZintText> label = slot.Quantity;
    if (!label)
        return;
    label->Owner().SetActive(slot.Items.size() > 1);
    label->SetText(fmt::format("x{}", slot.Items.size()));
    GameCode::JuicePopIt(&label->transform());
    GameCode::JuiceColorIt(label, {}, Colors::Yellow, 0.1f, true);
}

// The offers take theirs from what is on offer. Nothing: the slot keeps the one that it has.
static Ref<Sprite> GetSlotIcon(const SlotItemDef& item)
{
    if (item.Type == eActionItem::SpecialOffer) {
        const Ref<StoreItemDef> bundle = GameCode::Datas->GetStoreItem(eStoreItemSubtype(Game->SaveData->Bundle->Id));
        return bundle ? UI->GetSprite(bundle->IconSmall) : nullptr;
    }
    if (item.Type == eActionItem::EventBundle)
        return UI->GetSprite(GameCode::Datas->GetEventDef(Game->ActiveEvent())->HudBundleIcon);
    return UI->GetSprite(item.IconName);
}

static void HoverIcon(const Ref<UIZintImage>& icon)
{
    if (icon)
        GameCode::JuiceHoverItRetro(&icon->transform(), 0.75f, 1);
}

static void SetSlotContent(const UIActionSlotRefs& slot, const SlotItemDef& item)
{
    if (const Ref<Sprite> icon = GetSlotIcon(item))
        slot.Icon->SetSprite(icon);
    if (item.Type == eActionItem::ChestAdNormal)
        HoverIcon(slot.Icon);
    else if (item.Type == eActionItem::ChestAdSuper) // out of step with the other one
        GameCode::RunDelayed(1, [icon = slot.Icon] { HoverIcon(icon); });
    Game->Audio->Play(eAudio::UIRewardAppear, 1, 1, 1);

    const Ref<ZintAnimScript> background = slot.BGAnimator;
    if (!background)
        return;
    background->SetEnabled(!item.BGAnimation.empty());
    if (item.BGAnimation.empty())
        return;
    background->ClipTag = eAnimTag::Nothing;
    background->ClipName = item.BGAnimation;
    background->PlayClip();
}

// Coming and going

bool GameUI::RequestActionItem(eActionItem itemType, int count, bool ignoreSave)
{
    const Ref<SlotItemDef> item = SlotItemDef::Get(itemType);
    const Ref<UIActionSlotRefs> slot = GetValueOrDefaultAt(ActionSlots, item->SlotIndex);
    if (!slot)
        return false;
    if (!item->CanHaveDuplicates() && (PendingActionItems.Has(itemType) || slot->Items.Has(int(itemType))))
        return false;
    PendingActionItems.insert(PendingActionItems.end(), size_t(count), itemType);
    if (item->IsSaved() && !ignoreSave)
        Game->SaveData->ActionItems.insert(Game->SaveData->ActionItems.end(), size_t(count), itemType);
    return true;
}

static void PushSlotItem(UIActionSlotRefs& slot, const SlotItemDef& item)
{
    const bool isAlone = slot.Items.empty();
    const auto place = std::ranges::find_if(
        slot.Items, [&](int other) { return SlotItemDef::Get(eActionItem(other))->Priority < item.Priority; });
    const bool isFirst = place == slot.Items.begin();
    slot.Items.insert(place, int(item.Type));
    if (isFirst) {
        SetSlotContent(slot, item);
        PopActionSlot(slot);
    }
    if (isAlone) {
        GameCode::JuiceFadeItIn(slot.Group, 0.075f);
        ShowActionSlot(slot, true);
    }
    SetSlotQuantity(slot);
}

// One a frame. In the tutorial they wait.
void GameUI::TickActionSlots()
{
    if (PendingActionItems.empty() || Game->IsTutorial())
        return;
    const Ref<SlotItemDef> item = SlotItemDef::Get(PendingActionItems.front());
    PendingActionItems.RemoveAt(0);
    PushSlotItem(*ActionSlots[size_t(item->SlotIndex)], *item);
}

static void RemoveShownItem(UIActionSlotRefs& slot)
{
    List<eActionItem>& saved = Game->SaveData->ActionItems;
    if (const int index = saved.IndexOf(eActionItem(slot.Items.front())); index >= 0)
        saved.RemoveAt(size_t(index));
    slot.Items.RemoveAt(0);
    if (slot.Items.empty()) {
        ShowActionSlot(slot, false);
        return;
    }
    SetSlotQuantity(slot);
    SetSlotContent(slot, *SlotItemDef::Get(eActionItem(slot.Items.front())));
}

// The tap

static void OpenAdChest(const UIActionSlotRefs& slot, bool isSuper)
{
    SavedData& save = *Game->SaveData;
    if (save.ChestsOpened < std::numeric_limits<int>::max())
        ++save.ChestsOpened;
    (isSuper ? save.AdChestTimerSuper : save.AdChestTimerNormal)->StartTicking();
    Log::Info(fmt::format("Ticking Normal: {}", save.AdChestTimerNormal->Timer));

    const uint64_t gold = Game->GetPopulatedChest(isSuper ? eChestType::AdSuper : eChestType::AdNormal)->UpfrontGold;
    if (gold == 0)
        return;
    const Ref<Transform> purse = &UI->RootRefs->Currency->GoldIcon->transform();
    GameCode::Run(UI->FlyToTargetCR(slot.Icon, UI->GetRewardIcon(eReward::Gold, false, 0), purse->Position(),
        int(std::min(gold, MostCoins)), 0.01f, 0.35f, 0.5f, 1, {}, [purse] { GameCode::JuicePopIt(purse); }));
    Game->IncreaseCurrency(eCurrency::Gold, gold, eRewardSource::AdsUpfront, true, false);
    Game->Audio->Play(eAudio::UISpendGold_2);
}

static void OpenOffer(eActionItem itemType)
{
    UI->SetCurrencyOverlay(true);
    if (itemType == eActionItem::SpecialOffer) {
        const Ref<UISpecialOfferContent> content = New<UISpecialOfferContent>();
        content->BundleType = eStoreItemSubtype(Game->SaveData->Bundle->Id);
        UI->RequestElement(eUIElement::SpecialOffer, content);
    } else if (itemType == eActionItem::TieredBundle) {
        UI->ShowElement(eUIElement::Bundle);
    } else if (const Ref<SpecialEventDef> event = SpecialEventDef::Get(Game->SaveData->SpecialEvent->Type)) {
        UI->AllElements[size_t(eUIElement::EventBundle)]->Data->PrefabName = event->EventPopupBundleName;
        UI->ShowElement(eUIElement::EventBundle);
    }
}

void GameUI::ClickedActionSlot(int slotIndex)
{
    UIActionSlotRefs& slot = *ActionSlots[size_t(slotIndex)];
    if (slot.Items.empty())
        return;
    const Ref<SlotItemDef> item = SlotItemDef::Get(eActionItem(slot.Items.front()));
    if (item->Type == eActionItem::ChestAdNormal || item->Type == eActionItem::ChestAdSuper)
        OpenAdChest(slot, item->Type == eActionItem::ChestAdSuper);
    else
        OpenOffer(item->Type);
    if (!HasFlag(item->Flags, eSlotFlags::Sticky))
        RemoveShownItem(slot);
}

void GameUI::RemoveActionItem(eActionItem itemType)
{
    GameCode::NotImplemented("RemoveActionItem");
}

void GameUI::RemoveActionItem(UIActionSlotRefs& slot, eActionItem itemType)
{
    GameCode::NotImplemented("RemoveActionItem");
}

bool GameUI::PeekActionItem(eActionItem itemType, int slotIndex) const
{
    GameCode::NotImplemented("PeekActionItem");
    return false;
}

void GameUI::RefreshActionSlot(eActionItem slotType)
{
    GameCode::NotImplemented("RefreshActionSlot");
}
