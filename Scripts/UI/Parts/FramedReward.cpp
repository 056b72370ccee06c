#include "UI/Parts/FramedReward.h"
#include "Data/Defs/RarityDef.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "UI/Parts/Shown.h"

void FramedReward::Show(const RewardLook& look, const std::string& amount) const
{
    ShowRarity(look.Rarity.value_or(eRarity::Common));
    if (Icon) {
        Icon->SetSprite(look.Icon);
        Icon->SetNativeSize();
    }
    if (Amount) {
        Amount->SetText(amount);
        SetShown(Amount, !amount.empty());
    }
    for (const Ref<UIZintImage>& cover : {Lock, Dim})
        if (cover)
            SetShown(cover, !look.IsOwned);
}

void FramedReward::ShowRarity(eRarity rarity) const
{
    GameUI& ui = *GameCode::UI;
    if (Frame)
        Frame->SetSprite(ui.GetSprite(IsLarge ? RarityDef::GetFrameIcon2(rarity) : RarityDef::GetFrameIcon1(rarity)));
    if (!RarityName)
        return;
    SetShown(RarityName, rarity != eRarity::Common);
    RarityName->SetText(RarityDef::GetName(rarity));
    if (GameCode::Game->CanChangeFontMaterial())
        ui.SetFontMaterial(RarityName, RarityDef::GetMaterialName(rarity));
}
