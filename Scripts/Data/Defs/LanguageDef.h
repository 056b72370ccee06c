#pragma once
#include "Data/Defs/BaseDef.h"
#include "Data/Enums.h"

struct LanguageDef : BaseDef {
    eLanguage Type = eLanguage::English;
    eFontType Font = eFontType::Default;
    bool CannotChangeMaterial = false; // its letters stay as they are on the reward screen
    bool IsDisabled = false;
    int SortOrder = 0;    // in the menu
    std::string LangName; // token of its own name

    Ref<Sprite> GetUncachedIcon() override;
    std::string ToString() const override;
};
