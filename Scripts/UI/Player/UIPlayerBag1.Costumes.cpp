#include "UI/Player/UIPlayerBag1.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/GameGearData.h"
#include "Data/Defs/GearDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UICostumeRowRefs.h"
#include "Presentation/Views/UICostumeSlotRefs.h"
#include "Presentation/Views/UIPlayerBagRefs.h"
#include "Presentation/Views/UIRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/ArrowStrip.h"
#include "UI/Parts/FramedReward.h"
#include "UI/Parts/Shown.h"
#include "UI/Pointer.h"
#include "Util/ZintTransformExtensions.h"

constexpr int RowCount = int(UIPlayerBag1::SortedRows.size());
constexpr int WornSlot = 1;
constexpr float SelectedRise = 2;
constexpr Vec2 LockShake{2, 0};
constexpr float LockShakeTime = 0.25f;
constexpr Color Unselected{0.5f, 0.5f, 0.5f, 1};

static const List<Ref<GearDef>>& PiecesOfRow(int rowIndex)
{
    return GameCode::Datas->Gears->CostumeTypeLookup[UIPlayerBag1::SortedRows.at(size_t(rowIndex))];
}

static bool IsNewCostume(int id)
{
    const Ref<SavedGear> piece = GameCode::Game->SaveData->GetCostumeGear(id);
    return piece && piece->IsNew();
}

UICostumeRowRefs& UIPlayerBag1::CostumeRow(int rowIndex) const
{
    return *Refs()->CostumeRowList[size_t(rowIndex)];
}

ArrowStrip UIPlayerBag1::StripOf(int rowIndex) const
{
    UICostumeRowRefs& row = CostumeRow(rowIndex);
    return {row.ArrowOffset, row.SlotCount(), PiecesOfRow(rowIndex).Count()};
}

int UIPlayerBag1::GetSelectedCostumeId(const UICostumeRowRefs& row)
{
    return row.CostumeIds[size_t(row.Selection)];
}

Ref<GearDef> UIPlayerBag1::GetSelectedCostumeData(const UICostumeRowRefs& row)
{
    return GearDef::Get(GetSelectedCostumeId(row));
}

Ref<UICostumeSlotRefs> UIPlayerBag1::GetSelectedCostumeSlot(const UICostumeRowRefs& row)
{
    return row.Slots[size_t(row.Selection)];
}

// Opening

void UIPlayerBag1::SetUpCostumeRows()
{
    UIPlayerBagRefs& views = *Refs();
    GameCode::AllocateUIRefs(views.CostumeRowList, views.CostumeRefs, RowCount);
    views.CostumesLayout->PerformLayout();
    for (int i = 0; i < RowCount; ++i) {
        UICostumeRowRefs& row = CostumeRow(i);
        row.CostumeIds.assign(size_t(row.SlotCount()), 0);
        row.SlotOriginalY = row.Slots.front()->T->LocalPosition().y;
        SetShown(row.ArrowLeftButton, StripOf(i).NeedsArrows());
        SetShown(row.ArrowRightButton, StripOf(i).NeedsArrows());
        SetShown(row.ArrowRightNotif, false);
        SetShown(row.InfoPopup, false);
    }
}

void UIPlayerBag1::BindCostumeRows()
{
    for (int i = 0; i < RowCount; ++i) {
        UICostumeRowRefs& row = CostumeRow(i);
        row.ArrowLeftButton->SetCallback([this, i] { ClickedLeftArrow(i); }).SetClickSFX(eAudio::UIClick_3);
        row.ArrowRightButton->SetCallback([this, i] { ClickedRightArrow(i); }).SetClickSFX(eAudio::UIClick_3);
        row.EquipButton->SetCallback([this, i] { ClickedCostumeEquip(i); });
        for (int slot = 0; slot < row.SlotCount(); ++slot)
            row.Slots[size_t(slot)]
                ->Button->SetCallback([this, i, slot] { ClickedCostumeSlot(i, slot); })
                .SetClickSFX(eAudio::UIClick_3);
        for (const Ref<UIZintButton>& button : {row.InfoButton, row.InfoPopupButton})
            button->SetCallback([this, i] {
                if (!popups.WasClosedByThisPress(CostumeRow(i).InfoPopup))
                    ClickedCostumeInfo(i);
            });
    }
}

// Selects the worn pieces. Compares ids, not definitions: the pieces of one costume also exist as ordinary gear, with the same
// ids.
void UIPlayerBag1::SelectWornCostumes()
{
    const SavedData& save = *GameCode::Game->SaveData;
    for (int i = 0; i < RowCount; ++i) {
        const eGearType type = SortedRows[size_t(i)];
        if (!save.HasCostumeEquipped(type))
            continue;
        const List<Ref<GearDef>>& pieces = PiecesOfRow(i);
        const auto worn
            = std::ranges::find(pieces, save.GetCostumeGear(type)->Id, [](const Ref<GearDef>& piece) { return piece->Id; });
        if (!GameCode::SanityCheck(worn != pieces.end(), "The worn costume is not in its row"))
            continue;
        UICostumeRowRefs& row = CostumeRow(i);
        row.Selection = std::min(WornSlot, row.SlotCount() - 1);
        row.ArrowOffset = int(worn - pieces.begin());
        StripOf(i).Move(-row.Selection);
    }
}

// A row

void UIPlayerBag1::UpdateCostumes()
{
    for (int i = 0; i < RowCount; ++i)
        UpdateCostumes(i);
}

static void ShowPiece(UICostumeSlotRefs& slot, GearDef& piece)
{
    const SavedData& save = *GameCode::Game->SaveData;
    const bool isOwned = save.HasCostumeGear(piece.Id);
    FramedReward{.Frame = slot.BG, .Icon = slot.Icon, .Lock = slot.Lock}.Show(
        {.Icon = piece.GetIcon(), .Rarity = piece.Rarity, .IsOwned = isOwned});
    slot.Icon->SetColor(isOwned ? Color::White() : GameCode::UI->LockedColor);
    SetShown(slot.Notif, IsNewCostume(piece.Id));
    SetShown(slot.Equip, save.IsCostumeEquipped(piece.Id));
}

void UIPlayerBag1::UpdateCostumes(int rowIndex)
{
    UICostumeRowRefs& row = CostumeRow(rowIndex);
    row.TypeIcon->SetSprite(GetTabIcon(GearToTab(SortedRows[size_t(rowIndex)])));
    row.TypeIcon->SetNativeSize();
    for (int slot = 0; slot < row.SlotCount(); ++slot) {
        GearDef& piece = *PiecesOfRow(rowIndex)[size_t(StripOf(rowIndex).ItemAt(slot))];
        row.CostumeIds[size_t(slot)] = piece.Id;
        ShowPiece(*row.Slots[size_t(slot)], piece);
    }
    UpdateCostumeSelection(row);
    if (row.IsExpanded)
        PopulateCostumeInfo(row);

    const SavedData& save = *GameCode::Game->SaveData;
    const bool isWorn = save.IsCostumeEquipped(GetSelectedCostumeId(row));
    row.EquipButton->Interactable = save.HasCostumeGear(GetSelectedCostumeId(row));
    row.EquipButtonText->SetText(GameCode::TOKEN(isWorn ? "g_unequip" : "g_equip"));
    GameCode::UI->SetButtonType(row.EquipButton, isWorn ? "Red" : "Green");
    CheckCostumeArrowNotif(rowIndex);
}

void UIPlayerBag1::UpdateCostumeSelection(UICostumeRowRefs& row)
{
    row.CostumeName->SetText(GetSelectedCostumeData(row)->GetName());
    for (int i = 0; i < row.SlotCount(); ++i) {
        const UICostumeSlotRefs& slot = *row.Slots[size_t(i)];
        const bool isSelected = i == row.Selection;
        slot.BG->SetColor(isSelected ? Color::White() : Unselected);
        SetLocalY(slot.T, row.SlotOriginalY + (isSelected ? SelectedRise : 0));
    }
}

void UIPlayerBag1::CheckCostumeArrowNotif(int rowIndex)
{
    const auto isNew = [rowIndex](int item) { return IsNewCostume(PiecesOfRow(rowIndex)[size_t(item)]->Id); };
    SetShown(CostumeRow(rowIndex).ArrowRightNotif, StripOf(rowIndex).HasOutOfSight(isNew));
}

void UIPlayerBag1::ClearNewStatus(UICostumeRowRefs& row)
{
    const Ref<SavedGear> piece = GameCode::Game->SaveData->GetCostumeGear(GetSelectedCostumeId(row));
    if (!piece)
        return;
    piece->ClearNew();
    SetShown(GetSelectedCostumeSlot(row)->Notif, false);
}

// Browsing

void UIPlayerBag1::ClickedLeftArrow(int rowIndex)
{
    StripOf(rowIndex).Move(-1);
    UpdateCostumes(rowIndex);
}

void UIPlayerBag1::ClickedRightArrow(int rowIndex)
{
    StripOf(rowIndex).Move(1);
    UpdateCostumes(rowIndex);
}

void UIPlayerBag1::ClickedCostumeSlot(int rowIndex, int slotIndex)
{
    CostumeRow(rowIndex).Selection = slotIndex;
    ClearNewStatus(CostumeRow(rowIndex));
    UpdateCostumes(rowIndex);
}

// The popup that tells what a piece is, and where it is found

void UIPlayerBag1::ClickedCostumeInfo(int rowIndex)
{
    UICostumeRowRefs& row = CostumeRow(rowIndex);
    SetCostumeExpand(row, !row.IsExpanded);
    ClearNewStatus(row);
}

void UIPlayerBag1::PopulateCostumeInfo(UICostumeRowRefs& row)
{
    GearDef& piece = *GetSelectedCostumeData(row);
    row.InfoValues[0]->SetText(piece.GetDesc());
    row.InfoValues[1]->SetText(piece.GetUnlockText(false));
}

void UIPlayerBag1::SetCostumeExpand(UICostumeRowRefs& row, bool isOpen)
{
    row.IsExpanded = isOpen;
    if (isOpen)
        PopulateCostumeInfo(row);
    InfoPopups::SetOpen(row.InfoPopup, isOpen);
}

Ref<UICostumeRowRefs> UIPlayerBag1::GetExpandedCostumeRow() const
{
    for (const Ref<UICostumeRowRefs>& row : Refs()->CostumeRowList)
        if (row->IsExpanded)
            return row;
    return nullptr;
}

bool UIPlayerBag1::IsChildOfCostumeRowSlots(const UICostumeRowRefs& row, const Transform& part)
{
    return std::ranges::any_of(
        row.Slots, [&](const Ref<UICostumeSlotRefs>& slot) { return &part == slot->T.Get() || part.IsBelow(*slot->T); });
}

// The button of a piece that the player does not own takes no taps. A press on it shakes the lock, and tells where the piece is
// found.
void UIPlayerBag1::AnswerForLockedCostume(const Transform& pressed)
{
    for (const Ref<UICostumeRowRefs>& row : Refs()->CostumeRowList) {
        if (row->EquipButton->Interactable || !pressed.IsBelow(row->EquipButton->transform()))
            continue;
        SetCostumeExpand(*row, true);
        GameCode::JuiceShakeIt(&GetSelectedCostumeSlot(*row)->Lock->transform(), LockShake, LockShakeTime, eTime::Real);
        GameCode::Game->Audio->Play(eAudio::UICancel);
    }
}

// Putting a piece on, and taking it off

void UIPlayerBag1::ClickedCostumeEquip(int rowIndex)
{
    GameInst& game = *GameCode::Game;
    UICostumeRowRefs& row = CostumeRow(rowIndex);
    List<Ref<SavedGear>>& costumes = game.SaveData->Costumes;
    const int place = game.SaveData->FindCostumeGear(GetSelectedCostumeId(row));
    if (place < 0)
        return;
    PointerEvents::Awaken(*Group); // the second half of a double tap must not undo the first
    const Ref<SavedGear> piece = costumes[size_t(place)];
    const size_t wornPlace = size_t(SortedRows[size_t(rowIndex)]);
    if (piece->IsEquipped) {
        piece->IsEquipped = false;
        game.Player->ApplyGearVisuals(*game.SaveData->GetGears()[wornPlace]->Data());
        game.Audio->Play(eAudio::UICancel);
    } else {
        costumes[wornPlace]->IsEquipped = false;
        piece->IsEquipped = true;
        std::swap(costumes[wornPlace], costumes[size_t(place)]);
        game.Player->ApplyGearVisuals(*piece->Data());
        game.Audio->Play(eAudio::UIEquipGear);
        const Ref<Transform> slot = GetSelectedCostumeSlot(row)->T;
        GameCode::JuicePopIt(slot, 0.1f, 0.1f, eTime::Real);
        game.SpawnTapRing(slot->Position(), T, 1);
        game.Metrics->SubmitCostumeEquip(game.Datas->GetCostumeType(piece->Id));
    }
    game.Player->UpdateGearSprites();
    ClearNewStatus(row);
    UpdateCostumes(rowIndex);
}
