#include "Presentation/Controls/UIZintText.h"

Label& UIZintText::GetLabel() const
{
    if (Label* label = LabelText.Get())
        return *label;
    return *Ref<Label>(Owner().Find<Label>());
}

void UIZintText::SetStyle(eFontStyle flag, bool value)
{
    const int present = GetLabel().Style();
    GetLabel().SetStyle(value ? present | int(flag) : present & ~int(flag));
}

void UIZintText::SetEnabled(bool value)
{
    ZintScript::SetEnabled(value);
    GetLabel().SetEnabled(value);
}

void UIZintText::Show(std::string_view value)
{
    Owner().SetActive(true);
    SetText(value);
}
