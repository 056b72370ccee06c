#pragma once
#include "Render/Camera.h"
#include "Render/SpriteRenderer.h"

// Draws a frame: every camera its part of the scene, then the user interface.
// Cameras see the world as a picture of one pixel to a unit, which is enlarged to the screen: see GridScreen.
class Renderer {
public:
    static void DrawFrame();

    // Copies a picture to the target (nullptr: the screen) through a material (nullptr: as it is). See PictureShader.
    static void Blit(const Texture& source, RenderTexture* target, const Material* material = nullptr);

    // Returns a copy of the finished frame. Works only between drawing and showing: see EndOfFrame. The caller destroys it.
    static Ref<Texture> CaptureScreen();

    static int DrawCalls(); // of the last frame
    static int Sprites();

private:
    static void Draw(const Camera& camera);
};
