#include "UI/Run/UILoading.h"
#include "Frame/ZintBuildSettings.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Views/UILoadingRefs.h"

void UILoading::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    const ZintBuildSettings& build = GameCode::BuildSettings();
    Refs()->BuildNumberText->SetText(fmt::format("Version {} {}", build.GameVersion, build.BuildVersion));
}
