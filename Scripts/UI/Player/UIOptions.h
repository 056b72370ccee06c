#pragma once
#include "UI/Parts/Screen.h"

class UIOptionsRefs;
enum class eOptionFlags : int;

// Sound, music and language.
class UIOptions : public Screen<UIOptionsRefs> {
public:
    void SetContent(Ref<Object> rawContent) override;
    void SetCallbacks() override;
    void SetState(eUIElementState newState) override;
    void OnLOCChanged(eLanguage oldLang, eLanguage newLang) override;

private:
    void Toggle(eOptionFlags flag);
    void ShowSwitches();
    void UpdateText();
};
