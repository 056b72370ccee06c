#pragma once
#include "UI/Parts/Screen.h"

class UILanguageItemRefs;
class UILanguageMenuRefs;
struct LanguageDef;

// The game's languages, three to a row. A tap changes everything at once.
class UILanguageMenu : public Screen<UILanguageMenuRefs> {
public:
    List<Ref<LanguageDef>> SortedData;

    void SetContent(Ref<Object> rawContent) override;
    void SetCallbacks() override;
    void OnLOCChanged(eLanguage oldLang, eLanguage newLang) override;
    void ClickedLanguage(eLanguage language);

private:
    void PlaceItem(UILanguageItemRefs& view, int index) const;
    void FillItems();
};
