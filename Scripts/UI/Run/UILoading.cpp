/*
 * Fills in the loading text and a version line when content is set; game version 1.2 with build 34
 * gives "Version 1.2 34".
 */
#include "UI/Run/UILoading.h"
#include "Data/Texts/Texts.h"
#include "Frame/ZintBuildSettings.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Views/UILoadingRefs.h"

void UILoading::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    Refs()->LoadingText->SetText(GameCode::TOKEN("g_loading"));
    const ZintBuildSettings& build = GameCode::BuildSettings();
    Refs()->BuildNumberText->SetText(fmt::format("Version {} {}", build.GameVersion, build.BuildVersion));
}
