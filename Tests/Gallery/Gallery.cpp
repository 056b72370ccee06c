/*
 * Keeps the table of named samples and opens a screen by name above a filled HUD. Samples objects
 * in the other files merge their entries into the table during static initialisation. Open then
 * fills the HUD, pushes the changed values into it, and runs the sample or, if none has that name,
 * shows the screen whose enum name matches.
 */
#include "Gallery.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/GameData.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIActionSlotRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/Shown.h"
#include "UI/Player/UILanguageMenu.h"
#include "UI/Run/UIHud.h"

// The map is a local static, built at the first call. The order in which files initialise their
// statics is not fixed, so a plain global might not exist yet when the first Samples object needs
// it.
static std::map<std::string, void (*)()>& AllSamples()
{
    static std::map<std::string, void (*)()> all;
    return all;
}

Gallery::Samples::Samples(std::map<std::string, void (*)()> byName)
{
    // merge keeps the entry that is already there, so of two samples with one name the later is
    // dropped; names must be unique across the files.
    AllSamples().merge(byName);
}

// Shows everything that the HUD can hold at once, as late in the game.
static void FillHud()
{
    GameInst& game = *GameCode::Game;
    SavedData& data = *game.SaveData;
    game.SetTutorial(false);
    data.Currencies = {123'456'789, 98'700, 4'321, 12};
    // Equips the first ability of each tier; the timers below then belong to equipped abilities.
    for (int tier = 0; tier < int(eAbilityTier::Count); ++tier)
        game.EquipAbility(game.Datas->Abilities->GetAllOfTier(eAbilityTier(tier)).front()->Type);
    data.GetAbilities()[1]->Timer->Start(12);
    data.GetAbilities()[3]->Timer->Start(90);
    // Started with 90 and then set to 30, so that the timer stands part of the way through.
    data.GetAbilities()[3]->Timer->Value = 30;
    GameCode::UI->CheckHudButtons();
    UIHud& hud = *GameCode::UI->Hud;
    // Sprite names count from 1, icons from 0: icon 0 gets "Hud_Scroll_1".
    for (int i = 0; i < hud.Refs->StatusIcons.Count(); ++i)
        hud.SetStatusIcon(i, true, nullptr, fmt::format("Hud_Scroll_{}", i + 1));
    for (int i = 0; i < 3; ++i) {
        UIActionSlotRefs& slot = *GameCode::UI->ActionSlots[size_t(i)];
        slot.Icon->SetSprite(GameCode::UI->GetSprite(i == 0 ? "Special_Offer_Chest_Small"
                : i == 1                                    ? "Ad_Chest_Mega"
                                                            : "Ad_Chest_Mini"));
        slot.Icon->SetNativeSize();
        SetShown(&slot, true);
    }
    SetShown(hud.Refs->BundleTimeBG, true);
    hud.Refs->BundleTimeValue->SetText("23:59:59");
    hud.ShowEventButton(eSpecialEvent::Halloween);
    SetShown(hud.Refs->EventButton_2, true);
    hud.Refs->EventIcon_2->SetSprite(GameCode::UI->GetSprite("hud_icon_pet_4"));
    hud.SetAbilityHighlight(0, true);
    UIHud::SetDirty();
}

void Gallery::SetLanguage(const std::string& name)
{
    const auto language = FindEnum<eLanguage>(name);
    // An unknown name throws instead of leaving the current language in place.
    if (!language)
        throw std::runtime_error("there is no language " + name);
    UILanguageMenu::SwitchTo(*language);
}

std::set<std::string> Gallery::SampleNames()
{
    std::set<std::string> names;
    for (const auto& [name, open] : AllSamples())
        names.insert(name);
    return names;
}

std::set<std::string> Gallery::Names()
{
    // Being a set, it lists a name once even if a sample and a screen share it.
    std::set<std::string> names = SampleNames();
    for (int type = 0; type < int(eUIElement::Count); ++type)
        names.emplace(EnumName(eUIElement(type)));
    return names;
}

void Gallery::Open(const std::string& screen)
{
    FillHud();
    // Takes the portions marked as dirty and resets the mark in one step, so the HUD has its new
    // values before the sample changes any of them.
    GameCode::UI->Hud->UpdateValues(std::exchange(UIHud::DirtyPortion, eHudPortion::None));
    // Samples win over screens of the same name. A name that is neither makes value() throw.
    if (const auto sample = AllSamples().find(screen); sample != AllSamples().end())
        sample->second();
    else
        GameCode::UI->ShowElement(FindEnum<eUIElement>(screen).value());
}
