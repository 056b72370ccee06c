#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/GameXPData.h"
#include "Data/GameData.h"
#include "Gallery/Gallery.h"
#include "GameTest.h"
#include "Presentation/Views/UIAbilityRowRefs.h"
#include "Presentation/Views/UIAbilitySlotRefs.h"
#include "Presentation/Views/UIHudAbilityRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIPlayerMenuRefs.h"
#include "Presentation/Views/UIPlayerStatRefs.h"
#include "UI/Parts/Shown.h"
#include "UI/Player/UIPlayerMenu.h"

namespace {

struct PlayerMenuTest : GameTest {
    static UIPlayerMenu& Open()
    {
        Play(0.5f);
        Tap(UI().Hud->Refs->PlayerMenuButton);
        UIPlayerMenu& menu = Screen<UIPlayerMenu>(eUIElement::PlayerMenu);
        EXPECT_TRUE(PlayUntil([&] { return menu.IsOpened(); }, 1));
        return menu;
    }
};

TEST_F(PlayerMenuTest, EveryAbilityCanBePutIntoItsSlot)
{
    Start({.PlayerLevel = 30});
    Save().ProgressXP->BeltLevel = GameCode::Datas->Abilities->GetByType(eAbility::PathOfTheDragon)->UnlockValue;
    Save().ProgressXP->BeltXP = GameCode::Datas->BeltLevels->GetDef(Save().ProgressXP->BeltLevel)->ReqXPTotal;
    for (int type = 1; type < int(eAbility::Count); ++type)
        Save().PurchasedAbilities.push_back(eAbility(type));
    UIPlayerMenu& menu = Open();
    for (int i = 0; i < int(eAbilityTier::Count); ++i) {
        const eAbilityTier tier = eAbilityTier(i);
        const Ref<UIAbilityRowRefs> row = menu.GetAbilitiesRow(tier);
        for (const Ref<AbilityDef>& ability : GameCode::Datas->Abilities->GetAllOfTier(tier)) {
            Tap(row->AbilitySlots[0]->Button);
            EXPECT_EQ(UI().Hud->GetAbilitySlot(tier)->AbilityId, ability->Id);
            EXPECT_EQ(row->AbilityName->text(), ability->GetName());
            EXPECT_TRUE(row->AbilitySlots[0]->Button->IsHighlightOn);
            Tap(row->ArrowRightButton);
        }
        EXPECT_EQ(menu.DataIndexOffset[size_t(i)], 0) << "round once";
    }
}

TEST_F(PlayerMenuTest, EveryAbilitysDescriptionFitsInEveryLanguage)
{
    Start();
    const Ref<UIZintText> label = Open().GetAbilitiesRow(eAbilityTier::Fist)->AbilityDesc;
    for (int language = 0; language < int(eLanguage::Count); ++language) {
        Gallery::SetLanguage(std::string(EnumName(eLanguage(language))));
        for (const Ref<AbilityDef>& ability : GameCode::Datas->Abilities->Items) {
            label->SetText(ability->GetDesc());
            EXPECT_FALSE(label->GetLabel().IsCut()) << label->text();
        }
    }
}

TEST_F(PlayerMenuTest, ItShowsWhatIsEquippedOrNewAndRefusesWhatIsLocked)
{
    Start();
    const List<Ref<AbilityDef>>& fists = GameCode::Datas->Abilities->GetAllOfTier(eAbilityTier::Fist);
    Save().PurchasedAbilities.push_back(fists.back()->Type);
    Game().EquipAbility(fists.back());
    Save().SetAbilityDirty(fists.front()->Type);
    UIPlayerMenu& menu = Open();
    const Ref<UIAbilityRowRefs> row = menu.GetAbilitiesRow(eAbilityTier::Fist);
    ASSERT_GT(fists.Count(), row->SlotCount());
    EXPECT_EQ(row->AbilityIds.back(), fists.back()->Id);
    EXPECT_TRUE(IsShown(row->ArrowRightNotif));
    Tap(row->AbilitySlots[0]->Button);
    EXPECT_EQ(Save().GetAbilityByTier(eAbilityTier::Fist)->Id, fists.back()->Id);

    menu.DataIndexOffset[0] = 1000;
    menu.UpdateAbilities();
    EXPECT_LT(menu.DataIndexOffset[0], fists.Count());
}

TEST_F(PlayerMenuTest, TheRecordFollowsTheGame)
{
    Start();
    UIPlayerMenu& menu = Open();
    Tap(menu.Refs()->TabButtons[size_t(UIPlayerMenu::eTab::Stats)]);
    Save().SetStat(eStat::PlayTime, 12'345);
    Loop::Step();
    ASSERT_EQ(menu.Refs()->StatList.size(), 13u);
    EXPECT_EQ(menu.Refs()->StatList.back()->StatValue->text(), "H:3 M:25");
}

}
