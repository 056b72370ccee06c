/*
 * Fills the controls that many screens share: button sprites, health and level bars, price labels,
 * the row of balances, pet lines and fonts. The bar and label methods keep no state of their own;
 * callers hand in the controls and the values and call again when something changes. The balances
 * are one shared object that moves between the screens, and UpdateFonts remembers in each label
 * which kind of font it uses.
 */
#include "Presentation/Screens/GameUI.h"
#include "Data/Colors.h"
#include "Data/Defs/FontDef.h"
#include "Data/Defs/GameXPData.h"
#include "Data/Defs/LanguageDef.h"
#include "Data/Defs/PetDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/UIClickShield.h"
#include "Presentation/Screens/UIElement.h"
#include "Presentation/Views/UICmpBarRefs.h"
#include "Presentation/Views/UICurrencyRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintTransformExtensions.h"

// Buttons and badges

void GameUI::SetButtonType(const Ref<UIZintButton>& button, std::string_view colorType)
{
    // The sprites are found by name: "Blue" asks for Button_Blue_Normal, Button_Blue_Pressed and
    // Button_Blue_Disabled.
    const auto look = [&](const char* state) { return GetSprite(fmt::format("Button_{}_{}", colorType, state)); };
    button->SetIcons(look("Normal"), look("Pressed"), look("Disabled"));
}

// Highlights one button and resets the others, so an index outside the list, such as -1, resets
// them all.
void GameUI::SetHighlight(const List<Ref<UIZintButton>>& buttons, int index)
{
    for (int i = 0; i < buttons.Count(); ++i)
        SetHighlight(buttons[size_t(i)], i == index);
}

void GameUI::SetHighlight(const Ref<UIZintButton>& button, bool value)
{
    UIZintImage* const image = dynamic_cast<UIZintImage*>(button->GetTarget());
    if (!image || !image->GetSprite())
        return;
    // Swaps whatever follows the last underscore: Button_Blue_Normal becomes Button_Blue_Highlight
    // and back again. A name without an underscore is kept whole and gets the ending added.
    const std::string name = image->GetSprite()->Name;
    image->SetSprite(GetSprite(name.substr(0, name.rfind('_')) + (value ? "_Highlight" : "_Normal")));
    button->IsHighlightOn = value;
}

void GameUI::SetNotifIcon(const Ref<UIZintImage>& notif, bool value)
{
    notif->Owner().SetActive(value);
}

// Bars

static float Share(float value, float all)
{
    // A maximum of zero or less gives an empty bar instead of a division by zero. The result isn't
    // limited to 1: 15 of 10 gives 1.5.
    return all > 0 ? value / all : 0;
}

void GameUI::SetHealthBar(const UICmpBarRefs& bar, float currentValue, float maxValue)
{
    // Share by which the pale part of the bar, which shows the health just lost, shrinks each frame.
    constexpr float Melting = 0.07f;
    // The fill is set first, because the pale part follows the new share.
    SetHealthBar(*bar.BarFill, currentValue, maxValue);
    const float share = bar.BarFill->FillAmount;
    // After a drop from 1 to 0.5 the pale part goes to 0.965, then to about 0.932, and so on
    // toward 0.5, one step for each call. The bar therefore has to be set each frame, even while
    // the health stays the same. On healing, the maximum lifts the pale part to the new share at
    // once.
    bar.BarBG->FillAmount = std::max(share, Lerp(bar.BarBG->FillAmount, share, Melting));
}

void GameUI::SetHealthBar(UIZintImage& barFill, float currentValue, float maxValue)
{
    barFill.FillAmount = Share(currentValue, maxValue);
}

// The version for sprites, which have no fill amount: the bar is scaled in width, with widthMul as
// the scale of a full one.
void GameUI::SetHealthBar(float widthMul, SpriteRenderer& barFill, SpriteRenderer*, float currentValue, float maxValue)
{
    constexpr float Low = 0.25f, Middle = 0.7f;
    const float share = Share(currentValue, maxValue);
    SetScaleX(barFill, share * widthMul);
    // 20 of 100 takes colour 2, 50 of 100 colour 1 and 90 of 100 colour 0; the limits themselves
    // belong to the lower step. The old alpha is kept, so a bar that is being faded doesn't jump
    // back.
    barFill.SetColor(HealthBarColors[share <= Low ? 2 : share <= Middle ? 1 : 0].WithAlpha(barFill.GetColor().a));
}

static std::string LevelText(int level, bool isMaxed)
{
    const std::string text = GameCode::TOKEN("level_x", level);
    return isMaxed ? text + " " + GameCode::TOKEN("g_maxed") : text;
}

// Reads the definition of the next level, so it may be called only below the highest one. The bar
// shows the way from this level to the next, while the text compares XP with the total the next
// level requires.
static void ShowXP(UIZintImage& barFill, UIZintText& barText, int level, int xp, const GameXPData& data)
{
    barFill.FillAmount = data.GetProgress(xp, level, level + 1);
    barText.SetText(GameCode::TEXT_K(xp) + "/" + GameCode::TEXT_K(data.GetDef(level + 1)->ReqXPTotal));
}

void GameUI::SetLevelBar(UIZintImage& barFill, UIZintText& barText, int level, int xp, const GameXPData& data, bool showProgress)
{
    // Checked first, since the highest level has no next one to measure against; showProgress then
    // has no effect. Below it, showProgress changes just the text, as the bar shows the progress
    // either way.
    const bool isMaxed = data.IsMaxLevel(level);
    if (!isMaxed && showProgress) {
        ShowXP(barFill, barText, level, xp, data);
        return;
    }
    barFill.FillAmount = isMaxed ? 1 : data.GetProgress(xp, level, level + 1);
    barText.SetText(LevelText(level, isMaxed));
}

// For things that have levels but no XP: level 3 of 10 fills 0.3 of the bar, and from level 10 on
// it is full and marked as maxed.
void GameUI::SetLevelBar(UIZintImage& barFill, UIZintText& barText, int level, int maxLevel)
{
    const bool isMaxed = level >= maxLevel;
    barFill.FillAmount = isMaxed ? 1 : Share(float(level), float(maxLevel));
    barText.SetText(LevelText(level, isMaxed));
}

// Unlike SetLevelBar, this shows the highest level with a full bar but without the word for maxed.
void GameUI::SetXPBar(UIZintImage& barFill, UIZintText& barText, int level, int xp, const GameXPData& data)
{
    if (!data.IsMaxLevel(level)) {
        ShowXP(barFill, barText, level, xp, data);
        return;
    }
    barFill.FillAmount = 1;
    barText.SetText(LevelText(level, false));
}

void GameUI::SetLevelBarMaxed(UIZintImage& barFill, UIZintText& barText)
{
    barFill.FillAmount = 1;
    barText.SetText(GameCode::TOKEN("g_maxed"));
}

// Prices and balances

void GameCode::SetCurrencyLabel(const Ref<UIZintText>& label, uint64_t value, eCurrency currency)
{
    std::string free;
    // A price of zero reads as the text for free, or stays blank if that text can't be found.
    if (value == 0 && !TryGetTokenValue("g_free", free))
        free.clear();
    label->SetText(value > 0 ? TEXT_K(value) : free);
    // Prices in gems keep the colour they have; other currencies show red for what the player
    // can't afford.
    if (currency == eCurrency::Gems)
        return;
    JuiceClearRecord(label); // the red flash of a refusal would end in the colour from before
    label->SetColor(Game->HasCurrency(currency, value) ? Colors::White : Colors::Red);
}

// Gives the refusal as a flash and a sound. Without a label there is neither.
void GameCode::NotEnoughCurrency(eCurrency, const Ref<UIZintText>& label)
{
    if (!label)
        return;
    JuicePopNEC(label);
    Game->Audio->Play(eAudio::UICancel);
}

void GameCode::JuicePopNEC(const Ref<UIZintText>& label)
{
    // Runs in real time, so the refusal is also seen while the game is paused.
    JuicePopIt(&label->transform(), 0.1f, 0.1f, eTime::Real);
    JuiceColorIt(label, {}, Colors::Red, 0.15f, {.PingPong = true, .Time = eTime::Real});
}

// Puts the balances right above the highest screen that sells something. Screens that open over that one cover them.
void GameUI::SetCurrencyOverlay(bool isAbove)
{
    // Searched from the back, where the topmost screens are. If none has the flag, place becomes
    // -1 and the balances go to index 0, below their siblings.
    const auto till = std::ranges::find_if(ActiveElements.rbegin(), ActiveElements.rend(),
        [](const Ref<UIElement>& screen) { return screen->Data->HasFlag(eUIFlags::Balances); });
    Transform& balances = RootRefs->Currency->GetTransform();
    // Taking the balances out moves everything above them down by one. With the screen at 4 and
    // the balances at 1, the screen slides to 3 and index 4 is right above it; with the balances
    // at 6 the screen stays and they need 5.
    if (const int place = till == ActiveElements.rend() ? -1 : (*till)->T->SiblingIndex(); balances.SiblingIndex() != place + 1)
        balances.SetSiblingIndex(balances.SiblingIndex() < place ? place : place + 1);
    // Decides only whether the balances can be tapped. Their place in the order doesn't depend on
    // it.
    RootRefs->Currency->CG->Interactable = isAbove;
    RootRefs->Currency->CG->BlocksPointer = isAbove;
}

void GameUI::ClickedCurrencyButton()
{
    ShowElement(eUIElement::Shop);
    GameCode::Game->Metrics->SubmitUIClick(eMetricUIClick::SH);
}

void GameUI::PopulatePetInfo(const List<Ref<UIZintText>>& infoValues, const SavedPet& pet)
{
    PetDef& data = *PetDef::Get(pet.Type);
    const auto power = data.GetAttrib(eAttrib::ATK);
    // A pet type without an attack value stands for an empty place, so the lines are blanked
    // rather than left with the last pet's text.
    if (!power) { // no pet
        for (const Ref<UIZintText>& line : infoValues)
            line->SetText("");
        return;
    }
    const float attack = GameCode::Game->GetPetAttribValue(*power, pet.Level, GameCode::Game->SaveData->GetPetPower());
    // The list must hold at least three labels: attack, ability and bonus, in this order.
    infoValues[0]->SetText(GameCode::TEXT_K(attack) + " " + GameCode::GetAttribName(eAttrib::ATK));
    infoValues[1]->SetText(data.GetAbilityName());
    infoValues[2]->SetText(data.GetBonusText(pet.Level));
}

// Fonts

void GameUI::SetFontMaterial(const Ref<UIZintText>& label, const std::string& materialName)
{
    // An unknown name leaves the label with the material it has.
    if (const Ref<Material> material = GameCode::Game->GetMaterial(materialName))
        label->GetLabel().SetMaterial(material);
}

// Moves all labels below the node from the fonts of one language to those of another. Languages
// that share a font type need no change.
void GameUI::UpdateFonts(Transform& node, eLanguage before, eLanguage now)
{
    const GameData& datas = *GameCode::Datas;
    const eFontType oldType = datas.GetLanguage(before)->Font;
    const eFontType newType = datas.GetLanguage(now)->Font;
    if (oldType == newType)
        return;
    const Ref<Font> newNormal = datas.GetFont(newType)->GetNormalAsset();
    const Ref<Font> newStylized = datas.GetFont(newType)->GetStylizedAsset();
    // Without both new fonts the labels keep the old ones, as a mix would be worse than no change.
    if (!newNormal || !newStylized)
        return;
    const Ref<Font> oldNormal = datas.GetFont(oldType)->GetNormalAsset();
    const Ref<Font> oldStylized = datas.GetFont(oldType)->GetStylizedAsset();

    static List<Ref<UIZintText>> labels; // static, to keep its memory: this runs for each number over the fight
    labels.clear();
    node.Owner().FindAllBelow(labels, true);
    for (const Ref<UIZintText>& label : labels) {
        // A label's kind is worked out once, by comparing its font with the two old ones, and then
        // remembered. A label in the old stylized font becomes Stylized and gets the new stylized
        // font. One that uses some other font stays None and is left alone.
        if (label->FontType == eFontStyleMode::None && label->font())
            label->FontType = label->font() == oldNormal ? eFontStyleMode::Normal
                : label->font() == oldStylized           ? eFontStyleMode::Stylized
                                                         : eFontStyleMode::None;
        if (label->FontType != eFontStyleMode::None)
            label->SetFont(label->FontType == eFontStyleMode::Normal ? newNormal : newStylized);
    }
}
