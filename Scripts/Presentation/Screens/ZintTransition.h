#pragma once
#include "Render/Camera.h"

// Shows what its camera sees through a material: the wipes of the screen.
class ZintTransition : public Component {
public:
    List<Ref<Texture>> TransitionTex; // the shapes, by name
    MAY_BE_UNBOUND Ref<Material> TransitionMat;

    void SetTexture(const std::string& name); // an unknown one leaves the one before
    void SetTexture(int index);               // none outside of the list

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void SetFilter(std::function<void(Texture& picture, RenderTexture* target)> filter);
};
