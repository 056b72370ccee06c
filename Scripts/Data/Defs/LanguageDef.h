#pragma once
#include "Data/Defs/BaseDef.h"
#include "Data/Enums.h"

struct LanguageDef : BaseDef {
    eLanguage Type = eLanguage::English;
    eFontType Font = eFontType::Default;
    bool CannotChangeMaterial = false; // on the reward screen, its letters keep their material
    bool IsDisabled = false;
    int SortOrder = 0;    // in the menu
    std::string LangName; // token of the language's name

    Ref<Sprite> GetUncachedIcon() override;
    std::string ToString() const override;
};
