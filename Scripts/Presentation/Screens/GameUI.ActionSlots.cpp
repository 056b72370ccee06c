/*
 * Queues reward, offer and chest items, shows them in the slots of the HUD and acts on taps.
 * RequestActionItem puts a type into PendingActionItems and, for saved types, into the save.
 * TickActionSlots later moves it into the Items of its slot, where the first entry decides the
 * icon, background and tap action. A tap acts on that first entry and then takes it out, unless it
 * is sticky. The waiting list, the Items of the slots and the saved list thus have to change
 * together when something is added or removed.
 */
#include "Presentation/Screens/GameUI.h"
#include "Data/Colors.h"
#include "Data/Defs/SlotItemDef.h"
#include "Data/Defs/SpecialEventDef.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/GameData.h"
#include "Data/eRewardSource.h"
#include "Frame/Globals.h"
#include "Game/Economy/ChestInst.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Presentation/Animation/ZintAnimScript.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/UIElement.h"
#include "Presentation/Screens/eUIElement.h"
#include "Presentation/Views/UIActionSlotRefs.h"
#include "Presentation/Views/UICurrencyRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintListExtensions.h"

// The items of a slot are sorted by priority. The slot shows the first one, and how many there are.

using GameCode::Game;
using GameCode::UI;

// Limits the flying icons, not the reward: 500 gold sends 16 coins and still adds 500.
constexpr uint64_t MostCoins = 16;
constexpr int OfferSlot = 0; // the offer's remaining time is shown beside this slot

// How a slot looks

static void ShowActionSlot(const UIActionSlotRefs& slot, bool isActive)
{
    slot.Owner().SetActive(isActive);
    // The time beside the offer goes away with its slot. Showing the slot doesn't bring it back
    // here.
    if (!isActive && UI->GetSlotUI(OfferSlot).Get() == &slot)
        UI->Hud->Refs->BundleTimeBG->Owner().SetActive(false);
    UI->Hud->Refs->SlotsLayout->PerformLayout(); // closes the gaps between the visible slots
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
    // The number counts all items of the slot, whatever their type, and is hidden for a single
    // one.
    label->Owner().SetActive(slot.Items.size() > 1);
    label->SetText(fmt::format("x{}", slot.Items.size()));
    GameCode::JuicePopIt(&label->transform());
    GameCode::JuiceColorIt(label, {}, Colors::Yellow, 0.1f, {.PingPong = true});
}

// Returns the item's icon; an offer has the icon of what it sells. If there is none, the slot keeps its current icon.
static Ref<Sprite> GetSlotIcon(const SlotItemDef& item)
{
    if (item.Type == eActionItem::SpecialOffer) {
        // A negative id means that there is no bundle, and so no icon to change to.
        const int id = Game->SaveData->Bundle->Id;
        const Ref<StoreItemDef> bundle = id >= 0 ? GameCode::Datas->GetStoreItem(eStoreItemSubtype(id)) : nullptr;
        return bundle ? UI->GetSpriteOrDefault(bundle->IconSmall, UI->DefaultIcon) : nullptr;
    }
    if (item.Type == eActionItem::EventBundle) {
        const Ref<SpecialEventDef> event = GameCode::Datas->GetEventDef(Game->ActiveEvent());
        return event ? UI->GetSpriteOrDefault(event->HudBundleIcon, UI->DefaultIcon) : nullptr;
    }
    return UI->GetSpriteOrDefault(item.IconName, UI->DefaultIcon);
}

// The call for the super chest comes a second late. By then the chest may have been opened or
// pushed down by another item, so the first item is compared again before the icon moves.
static void HoverChest(const Ref<UIActionSlotRefs>& slot, eActionItem chest)
{
    if (slot && !slot->Items.empty() && slot->Items.front() == int(chest))
        GameCode::JuiceHoverItRetro(&slot->Icon->transform(), 0.75f, 1);
}

static void SetSlotContent(UIActionSlotRefs& slot, const SlotItemDef& item)
{
    const Ref<Sprite> icon = GetSlotIcon(item);
    if (icon)
        slot.Icon->SetSprite(icon);
    if (item.Type == eActionItem::ChestAdNormal)
        HoverChest(&slot, item.Type);
    else if (item.Type == eActionItem::ChestAdSuper) // later, so that the two chests don't hover in step
        GameCode::RunDelayed(1, [place = Ref<UIActionSlotRefs>(&slot)] { HoverChest(place, eActionItem::ChestAdSuper); });
    // An event bundle without an icon arrives silently. The limit of one sound a second keeps
    // items that arrive in consecutive frames from sounding on top of each other.
    if (item.Type != eActionItem::None && (icon || item.Type != eActionItem::EventBundle))
        Game->Audio->PlayAtMostEvery(1, eAudio::UIRewardAppear);

    const Ref<ZintAnimScript> background = slot.BGAnimator;
    if (!background)
        return;
    background->SetEnabled(!item.BGAnimation.empty());
    if (item.BGAnimation.empty())
        return;
    // The clip is chosen by name here, so a tag left from earlier use is cleared first.
    background->ClipTag = eAnimTag::Nothing;
    background->ClipName = item.BGAnimation;
    background->PlayClip();
}

// Redraws the icon and background of the slot this type belongs to. Items and the quantity are
// neither read nor changed, so the caller passes the type that is to be seen there.
void GameUI::RefreshActionSlot(eActionItem slotType)
{
    const Ref<SlotItemDef> item = SlotItemDef::Get(slotType);
    if (const Ref<UIActionSlotRefs> slot = GetSlotUI(item->SlotIndex))
        SetSlotContent(*slot, *item);
}

// Adding and removing items

Ref<UIActionSlotRefs> GameUI::GetSlotUI(int index) const
{
    return GetValueOrDefaultAt(ActionSlots, index);
}

// True only for the item on show. One that is still waiting, or stands further back in the slot,
// doesn't count.
bool GameUI::PeekActionItem(eActionItem itemType, int slotIndex) const
{
    const Ref<UIActionSlotRefs> slot = GetSlotUI(slotIndex);
    return slot && !slot->Items.empty() && slot->Items.front() == int(itemType);
}

// Returns whether the request was accepted, not whether the item is visible yet. A Count of 3 adds
// three entries, which reach the slot one by one over three ticks.
bool GameUI::RequestActionItem(eActionItem itemType, const ActionItemRequest& request)
{
    const Ref<SlotItemDef> item = SlotItemDef::Get(itemType);
    const Ref<UIActionSlotRefs> slot = GetSlotUI(item->SlotIndex);
    if (!slot)
        return false;
    // Both lists are searched, because an accepted item stays in PendingActionItems until its tick
    // comes.
    if (!item->CanHaveDuplicates() && (PendingActionItems.Has(itemType) || slot->Items.Has(int(itemType))))
        return false;
    PendingActionItems.insert(PendingActionItems.end(), size_t(request.Count), itemType);
    // IgnoreSave suits items that already stand in the saved list, which would otherwise be
    // written a second time.
    if (item->IsSaved() && !request.IgnoreSave)
        Game->SaveData->ActionItems.insert(Game->SaveData->ActionItems.end(), size_t(request.Count), itemType);
    return true;
}

void GameUI::PushSlotItem(eActionItem itemType)
{
    const SlotItemDef& item = *SlotItemDef::Get(itemType);
    if (!GetSlotUI(item.SlotIndex))
        return;
    UIActionSlotRefs& slot = *GetSlotUI(item.SlotIndex);
    const bool isAlone = slot.Items.empty();
    // Finds the first item of strictly lower priority, so equal ones keep their order of arrival.
    // With priorities 5, 3, 3 in the slot, a new 4 goes to index 1 and a new 3 to the end.
    const auto place = std::ranges::find_if(
        slot.Items, [&](int other) { return SlotItemDef::Get(eActionItem(other))->Priority < item.Priority; });
    // Compared before the insert, after which the iterator may no longer be used.
    const bool isFirst = place == slot.Items.begin();
    slot.Items.insert(place, int(item.Type));
    // An item that lands further back changes the number but not the picture.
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

// During the tutorial accepted items stay in the queue and come out, in order, once it is over.
bool GameUI::CanProcessActionSlots() const
{
    return !Game->IsTutorial();
}

// Puts one waiting item into its slot each frame.
void GameUI::TickActionSlots()
{
    if (PendingActionItems.empty() || !CanProcessActionSlots())
        return;
    const eActionItem next = PendingActionItems.front();
    PendingActionItems.RemoveAt(0);
    PushSlotItem(next);
}

// Takes one copy out of the slot and, if the type was saved, one copy out of the save, so that the
// two stay in step. Without a copy in the slot the save isn't touched either.
void GameUI::RemoveActionItem(UIActionSlotRefs& slot, eActionItem itemType)
{
    const int place = slot.Items.IndexOf(int(itemType));
    if (place < 0)
        return;
    List<eActionItem>& saved = Game->SaveData->ActionItems;
    if (const int index = saved.IndexOf(itemType); index >= 0)
        saved.RemoveAt(size_t(index));
    slot.Items.RemoveAt(size_t(place));
    if (slot.Items.empty()) {
        ShowActionSlot(slot, false);
        return;
    }
    SetSlotQuantity(slot);
    // Only the loss of the first item brings another one to the front. From a slot with A and B,
    // removing A draws B, while removing B leaves the picture alone.
    if (place == 0)
        SetSlotContent(slot, *SlotItemDef::Get(eActionItem(slot.Items.front())));
}

// Takes one copy from the slot but all waiting copies from the queue, or the next ticks would
// bring the type back.
void GameUI::RemoveActionItem(eActionItem itemType)
{
    if (const Ref<UIActionSlotRefs> slot = GetSlotUI(SlotItemDef::Get(itemType)->SlotIndex))
        RemoveActionItem(*slot, itemType);
    std::erase(PendingActionItems, itemType);
}

// Tapping a slot

static void OpenAdChest(const UIActionSlotRefs& slot, bool isSuper)
{
    SavedData& save = *Game->SaveData;
    // The counter stops at the largest int, as going past it would overflow.
    if (save.ChestsOpened < std::numeric_limits<int>::max())
        ++save.ChestsOpened;
    (isSuper ? save.AdChestTimerSuper : save.AdChestTimerNormal)->StartTicking();
    Log::Info(fmt::format("Ticking Normal: {}", save.AdChestTimerNormal->Timer));

    ChestInst& chest = *Game->GetPopulatedChest(isSuper ? eChestType::AdSuper : eChestType::AdNormal);
    // Read first, because the chest is given up on the next line.
    const uint64_t gold = chest.UpfrontGold;
    Objects::Retire(chest);
    // The chest has been counted and its timer started by now; without gold there are just no
    // coins, sound or credit.
    if (gold == 0)
        return;
    const Ref<Transform> purse = &UI->RootRefs->Currency->GoldIcon->transform();
    // The minimum is taken in 64 bits, before the cast to int, so a huge amount can't turn into a
    // wrong count. Sixteen coins start 0.01 seconds apart and fly for 0.35, so the last one lands
    // after about half a second.
    GameCode::Run(UI->FlyToTargetCR(slot.Icon, UI->GetRewardIcon(eReward::Gold), purse->Position(),
        {.Count = int(std::min(gold, MostCoins)),
            .Interval = 0.01f,
            .Duration = 0.35f,
            .AngleVariance = 0.5f,
            .OnFinished = [purse] { GameCode::JuicePopIt(purse, 0.1f, 0.1f, eTime::Real); }}));
    // Credited at once and in full, independent of the coins in flight.
    Game->IncreaseCurrency(eCurrency::Gold, gold, eRewardSource::AdsUpfront);
    Game->Audio->Play(eAudio::UISpendGold_2);
}

static void OpenEventBundle()
{
    const Ref<SpecialEventDef> event = SpecialEventDef::Get(Game->SaveData->SpecialEvent->Type);
    if (!event || event->EventPopupBundleName.empty())
        return;
    UI->ShowElement(eUIElement::EventBundle);
}

// Runs the action of the first item. A slot without items ignores the tap.
void GameUI::ClickedActionSlot(int slotIndex)
{
    const Ref<UIActionSlotRefs> slot = GetSlotUI(slotIndex);
    if (!slot || slot->Items.empty())
        return;
    const Ref<SlotItemDef> item = SlotItemDef::Get(eActionItem(slot->Items.front()));
    switch (item->Type) {
    case eActionItem::SpecialOffer:
        Game->ShowBundleOffer();
        break;
    case eActionItem::EventBundle:
        OpenEventBundle();
        break;
    case eActionItem::TieredBundle:
        ShowElement(eUIElement::Bundle);
        break;
    case eActionItem::ChestAdNormal:
    case eActionItem::ChestAdSuper:
        OpenAdChest(*slot, item->Type == eActionItem::ChestAdSuper);
        break;
    case eActionItem::None:
    case eActionItem::Count:
        break;
    }
    // Removes by type rather than by position, so this stays right even if the action above
    // changed the slot. If the type is already gone, nothing happens.
    if (!HasFlag(item->Flags, eSlotFlags::Sticky))
        RemoveActionItem(*slot, item->Type);
}
