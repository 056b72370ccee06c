/*
 * Fills a grid with the enabled languages, marks the one in the save and switches the whole game
 * when another is tapped. SetContent sorts the languages and makes sure that there is an item for
 * each; from then on, item and language belong together by their index. A tap goes through
 * SwitchTo, which stores the language, loads its texts and then refreshes definitions, fonts and
 * loaded screens, this one among them. Afterwards the menu renews its own marks and names.
 */
#include "UI/Player/UILanguageMenu.h"
#include "Data/Defs/BaseDef.h"
#include "Data/Defs/LanguageDef.h"
#include "Data/GameData.h"
#include "Data/Texts/GameLOC.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UILanguageItemRefs.h"
#include "Presentation/Views/UILanguageMenuRefs.h"
#include "Save/Records/SavedData.h"
#include "Scene/Scene.h"
#include "UI/GlyphAtlas.h"
#include "UI/Parts/Shown.h"
#include "UI/Run/UIHud.h"

constexpr float ColumnGap = 4;
constexpr float RowOverlap = 1;

void UILanguageMenu::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    // The list is a member and is built anew for each content, so languages from the last time
    // must go first.
    SortedData.clear();
    for (const Ref<LanguageDef>& language : GameCode::Datas->Languages)
        if (!language->IsDisabled)
            SortedData.push_back(language);
    std::ranges::sort(SortedData, {}, [](const Ref<LanguageDef>& language) { return language->SortOrder; });

    List<Ref<UILanguageItemRefs>>& items = Refs()->ItemList;
    items = Refs()->ItemRefs;
    // Missing items are copied from the first one and hang below the same parent, so the view must
    // bring at least one.
    while (items.Count() < SortedData.Count())
        items.push_back(Scene::Copy(*items.front(), items.front()->GetTransform().Parent()));
    for (int i = 0; i < SortedData.Count(); ++i) {
        PlaceItem(*items[size_t(i)], i);
        SetSelection(*items[size_t(i)], SortedData[size_t(i)]->Type == GameCode::Game->SaveData->Language);
    }
    UpdateButtonLabels();
    Refs()->WindowTitle->SetText(GameCode::TOKEN("language_title"));
}

// A single language in the last row stands in the middle.
void UILanguageMenu::PlaceItem(UILanguageItemRefs& view, int index) const
{
    // With 7 languages, index 6 is the last and begins a row, so it moves to column 1 of row 2.
    // With 8, the last two stay in columns 0 and 1.
    const bool isAlone = index == SortedData.Count() - 1 && index % COLUMN_COUNT == 0;
    const int row = index / COLUMN_COUNT, column = isAlone ? 1 : index % COLUMN_COUNT;
    const Vec2 size = static_cast<const RectTransform&>(view.GetTransform()).Size();
    // This is the middle of the item, counted from the top left, with y falling downwards. Items
    // 30 wide and 20 high stand 34 apart across and 19 apart down, so the rows overlap by 1.
    view.GetTransform().SetLocalPosition(
        Vec2{size.x / 2 + float(column) * (size.x + ColumnGap), -size.y / 2 - float(row) * (size.y - RowOverlap)});
}

void UILanguageMenu::SetItemContent(const Ref<UILanguageItemRefs>& view, const Ref<LanguageDef>& language)
{
    view->Name->SetText(GameCode::TOKEN(language->LangName));
    view->Button->Interactable = true;
    view->Button->SetCallback([this, view, language] { ClickedLanguage(*view, *language); });
}

void UILanguageMenu::SetSelection(UILanguageItemRefs& view, bool isSelected)
{
    GameCode::UI->SetHighlight(view.Button, isSelected);
}

void UILanguageMenu::UpdateButtonLabels()
{
    const List<Ref<UILanguageItemRefs>>& items = Refs()->ItemList;
    for (size_t i = 0; i < items.size(); ++i) {
        // The view may have more items than there are languages; the surplus is hidden and keeps
        // its old content.
        SetShown(items[i], i < SortedData.size());
        if (i < SortedData.size())
            SetItemContent(items[i], SortedData[i]);
    }
}

void UILanguageMenu::SetCallbacks()
{
    SetCloseButton(Refs()->CloseButton, eAudio::UIClose);
}

void UILanguageMenu::OnLOCChanged(eLanguage oldLang, eLanguage newLang)
{
    UIElement::OnLOCChanged(oldLang, newLang);
    Refs()->WindowTitle->SetText(GameCode::TOKEN("language_title"));
}

void UILanguageMenu::ClickedLanguage(UILanguageItemRefs& view, const LanguageDef& language)
{
    // The switch comes first, since the names written by UpdateButtonLabels are looked up in the
    // new language.
    SwitchTo(language.Type);
    for (const Ref<UILanguageItemRefs>& item : Refs()->ItemList)
        SetSelection(*item, item == &view);
    UpdateButtonLabels();
}

void UILanguageMenu::SwitchTo(eLanguage language)
{
    GameInst& game = *GameCode::Game;
    GameUI& ui = *GameCode::UI;
    // The old language is kept because the fonts and screens below are told both.
    const eLanguage before = std::exchange(game.SaveData->Language, language);
    // The new texts must be there before anything below asks for them. Definitions follow before
    // the screens, so that a screen which shows a definition's name finds the new one.
    game.LOC->Initialize(language);
    List<Ref<BaseDef>> defs;
    FindInstancesOfType(defs);
    for (const Ref<BaseDef>& def : defs)
        def->OnLOCChanged();
    GlyphAtlas::MakeRoom();
    ui.UpdateFonts(*ui.RootT, before, language);
    for (const Ref<UIElement>& screen : ui.AllElements)
        if (screen->IsLoaded())
            screen->OnLOCChanged(before, language);
    GameCode::Datas->InitStreakData();
    UIHud::SetDirty();
}
