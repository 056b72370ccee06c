#pragma once
#include "Render/Camera.h"
#include "Render/SpriteRenderer.h"

// Draws a frame: every camera its part of the scene, then the user interface.
// Cameras see the world as a picture of one pixel to a unit, which is enlarged to the screen: see GridScreen.
class Renderer {
public:
    static void DrawFrame();

    // One picture into another through a material (nothing: plainly). Target nothing: the screen. See PictureShader.
    static void Blit(const Texture& source, RenderTexture* target, const Material* material = nullptr);

    // What the finished frame shows. Only between drawing and showing: see EndOfFrame. Whoever asks destroys it after use.
    static Ref<Texture> CaptureScreen();

    static int DrawCalls(); // of the last frame
    static int Sprites();

private:
    static void Draw(const Camera& camera);
};
