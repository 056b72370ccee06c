#pragma once
#include "Dev/Reflection/AnyValue.h"
#include "UI/Parts/Screen.h"

class UIDebugRefs;
class UIZintText;

enum class eDebugTab : int { Functions, Values };

// A row that shows a value.
struct DebugField {
    std::string Name;
    const TypeDesc* Metatype = nullptr;
    std::function<void(const AnyValue&)> SetValue;
    std::function<AnyValue()> GetValue;
    Ref<UIZintText> Label;
};

// A row with a button that calls a function.
struct DebugFunction {
    std::string Name;
    std::function<AnyValue()> Invoke;
    Ref<UIZintButton> Button;
    std::string returnTypeName;
};

// The screen behind the HUD's debug button, in English only: a few functions, and the plain values of InspectClass and of the
// saved game. The filter is one for ZNetHelper::GrepMatch.
class UIDebug : public Screen<UIDebugRefs> {
public:
    List<DebugField> Fields;
    List<DebugFunction> Functions;
    eDebugTab Tab = eDebugTab::Functions;

    void SetCallbacks() override;
    void SelectTab(eDebugTab tab);

private:
    void AddFunction(std::string name, std::function<void()> action);
    void AddFields(const AnyValue& owner);
    void ShowRows();
};
