#pragma once
#include "Presentation/Screens/UIElement.h"

class UIOptionsRefs;
enum class eOptionFlags : int;

// Sound, music and language.
class UIOptions : public UIElement {
public:
    void SetContent(Ref<Object> rawContent) override;
    void SetCallbacks() override;
    void SetState(eUIElementState newState) override;
    void OnLOCChanged(eLanguage oldLang, eLanguage newLang) override;

private:
    Ref<UIOptionsRefs> Refs() const;
    void Toggle(eOptionFlags flag);
    void ShowSwitches();
    void UpdateText();
};
