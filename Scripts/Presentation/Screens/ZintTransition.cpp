#include "Presentation/Screens/ZintTransition.h"
#include "Data/ShaderProps.h"
#include "Render/Renderer.h"
#include "Scene/SceneObject.h"
#include "Util/ZintListExtensions.h"

void ZintTransition::SetTexture(const std::string& name)
{
    for (const Ref<Texture>& shape : TransitionTex)
        if (TransitionMat && shape && shape->Name == name) {
            TransitionMat->Properties.Set(ShaderProps::TransitionTex, shape);
            return;
        }
}

void ZintTransition::SetTexture(int index)
{
    if (TransitionMat)
        TransitionMat->Properties.Set(ShaderProps::TransitionTex, GetValueOrDefaultAt(TransitionTex, index));
}

void ZintTransition::SetFilter(std::function<void(Texture&, RenderTexture*)> filter)
{
    if (Camera* camera = Owner().Find<Camera>())
        camera->Filter = std::move(filter);
}

void ZintTransition::OnEnable()
{
    SetFilter([this](Texture& picture, RenderTexture* target) {
        if (TransitionMat)
            Renderer::Blit(picture, target, TransitionMat.Get());
    });
}

void ZintTransition::OnDisable()
{
    SetFilter(nullptr);
}
