#pragma once
#include "Render/Material.h"
#include "Scene/Component.h"

// Looks straight at the world. Points of the view go from 0 to 1, those of the screen are pixels. Both count from the bottom
// left.
class Camera : public Component {
public:
    static Camera* Main(); // the first live one in drawing order, or nullptr

    float Size = 90;     // half the height of the view in units
    int Order = 0;       // cameras draw in this order
    uint32_t Mask = ~0u; // layers that it sees
    Color Background{0, 0, 0, 1};
    bool Clears = true;
    Ref<RenderTexture> Target; // nothing: the screen
    Rect ScreenPart{0, 0, 1, 1};

    // If set, it is called with the finished picture, and has to copy that to the target itself, through a material (see
    // Renderer::Blit). The picture is transparent where the camera saw nothing.
    NOT_COPIED std::function<void(Texture& picture, RenderTexture* target)> Filter;

    float Aspect() const;
    Vec2 ViewSize() const; // in units
    Vec3 ScreenToWorld(Vec2 screen) const;
    Vec2 WorldToScreen(Vec3 world) const;
    Vec3 ViewToWorld(Vec2 view) const;
    Vec2 WorldToView(Vec3 world) const;

    bool Sees(int layer) const { return Mask >> (layer & 31) & 1; }
    static const std::vector<Camera*>& All(); // live ones in drawing order

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class SpritePainter;
    NOT_COPIED mutable Vec2 paintedFrom; // the camera's place in the last picture
};
