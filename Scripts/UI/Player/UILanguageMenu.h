#pragma once
#include "UI/Parts/Screen.h"

class UILanguageItemRefs;
class UILanguageMenuRefs;
struct LanguageDef;

// The game's languages, three to a row. A tap changes everything at once.
class UILanguageMenu : public Screen<UILanguageMenuRefs> {
public:
    static constexpr int COLUMN_COUNT = 3;

    List<Ref<LanguageDef>> SortedData;

    void SetContent(Ref<Object> rawContent) override;
    void SetCallbacks() override;
    void OnLOCChanged(eLanguage oldLang, eLanguage newLang) override;
    void SetItemContent(const Ref<UILanguageItemRefs>& view, const Ref<LanguageDef>& language);
    static void SetSelection(UILanguageItemRefs& view, bool isSelected);
    void ClickedLanguage(UILanguageItemRefs& view, const LanguageDef& language);
    void UpdateButtonLabels();

    static void SwitchTo(eLanguage language); // texts, names, fonts and screens

private:
    void PlaceItem(UILanguageItemRefs& view, int index) const;
};
