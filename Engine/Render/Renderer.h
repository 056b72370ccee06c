#pragma once
#include "Render/Camera.h"
#include "Render/SpriteRenderer.h"

// Draws a frame: every camera its part of the scene, then the user interface.
class Renderer {
public:
    static void DrawFrame();

    // One picture into another through a material (nothing: plainly). Target nothing: the screen.
    static void Blit(Texture& source, RenderTexture* target, Material* material = nullptr);

    // What the finished frame shows. Only between drawing and showing: see EndOfFrame.
    static Ref<Texture> CaptureScreen();

    static int DrawCalls(); // of the last frame
    static int Sprites();
};
