#include "UI/Parts/IconBesideText.h"
#include "Presentation/Controls/UIControls.h"
#include "UI/Parts/Shown.h"

void IconBesideText::Arrange() const
{
    if (!Icon || !Text)
        return;
    const bool hasText = IsShown(Text) && !Text->text().empty();
    const float iconRoom = IsShown(Icon) && Icon->IsEnabled() ? Icon->Width() + Gap : 0;
    RectTransform& label = Text->transform();
    label.SetSizeDelta({-iconRoom, label.SizeDelta().y});
    label.SetAnchoredPosition({iconRoom / 2, label.AnchoredPosition().y});

    const float whole = hasText ? iconRoom + Text->GetLabel().TextSize().x : Icon->Width();
    RectTransform& icon = Icon->transform();
    icon.SetAnchoredPosition({std::floor(-whole / 2) + Icon->Width() / 2, icon.AnchoredPosition().y});
}
