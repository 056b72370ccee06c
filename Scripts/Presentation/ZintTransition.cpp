/*
 * Filters the camera's picture through a transition material while the component is enabled.
 * OnEnable installs the filter and OnDisable removes it; the SetTexture methods choose the texture
 * the material works with, so they take effect on the next picture drawn.
 */
#include "Presentation/ZintTransition.h"
#include "Data/ShaderProps.h"
#include "Render/Renderer.h"
#include "Scene/SceneObject.h"

void ZintTransition::SetTexture(const std::string& name)
{
    // Empty entries are passed over before their name is read, and the first match wins. An
    // unknown name leaves the current texture in place.
    const auto found = std::find_if(TransitionTex.begin(), TransitionTex.end(), [&](const Ref<Texture>& it) { return it && it->Name == name; });
    if (TransitionMat && found != TransitionTex.end())
        TransitionMat->Properties.Set(ShaderProps::TransitionTex, *found);
}

void ZintTransition::SetTexture(int index)
{
    // With three textures, 0 to 2 are accepted; -1 or 3 changes nothing.
    if (TransitionMat && index >= 0 && index < TransitionTex.Count())
        TransitionMat->Properties.Set(ShaderProps::TransitionTex, TransitionTex[size_t(index)]);
}

void ZintTransition::OnEnable()
{
    // The lambda captures this, so it must not outlive the component; OnDisable takes it off the
    // camera again.
    Owner().Find<Camera>()->Filter = [this](Texture& picture, RenderTexture* target) {
        // Tested for each picture and not once at the start, so the material can be assigned or
        // removed while the filter is installed.
        if (TransitionMat)
            Renderer::Blit(picture, target, TransitionMat.Get());
    };
}

void ZintTransition::OnDisable()
{
    Owner().Find<Camera>()->Filter = nullptr;
}
