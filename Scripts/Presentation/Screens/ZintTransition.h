#pragma once
#include "Render/Camera.h"

// Draws the picture of its camera through a material, for the wipes of the screen.
class ZintTransition : public Component {
public:
    List<Ref<Texture>> TransitionTex; // the shapes of the wipes, found by their names
    MAY_BE_UNBOUND Ref<Material> TransitionMat;

    void SetTexture(const std::string& name); // an unknown name changes nothing
    void SetTexture(int index);               // an index outside of the list removes the shape

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void SetFilter(std::function<void(Texture& picture, RenderTexture* target)> filter);
};
