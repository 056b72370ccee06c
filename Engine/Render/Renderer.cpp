#include "Render/Renderer.h"
#include "Render/Batch.h"
#include "Render/DebugDraw.h"
#include "Render/Graphics.h"
#include "Render/GridScreen.h"
#include "Render/PictureShader.h"
#include "Render/SpritePainter.h"
#include "Render/Window.h"
#include "UI/CanvasRenderer.h"

#include <epoxy/gl.h>

// The cameras' picture, one pixel to a unit; GridScreen enlarges it.
static Ref<RenderTexture> world;
static Rect screenPart{0, 0, 1, 1}; // of the camera that is drawing

static RenderTexture& WorldPicture(const Camera& camera)
{
    const int width = std::max(1, Round(Window::Width() * camera.ScreenPart.w / Window::PixelScale()));
    const int height = std::max(1, Round(Window::Height() * camera.ScreenPart.h / Window::PixelScale()));
    if (!world || world->Width() != width || world->Height() != height) {
        delete world.Get();
        world = New<RenderTexture>(width, height);
    }
    return *world;
}

// Draws a camera's picture over the target, for cameras that don't clear it first. The colours are already multiplied by their
// alpha.
static void LayOver(const Texture& picture, RenderTexture* target)
{
    Graphics::SetTarget(target, screenPart);
    if (!Graphics::IsDrawing())
        return;
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    PictureShader::ByName("Sprite").Draw(picture, nullptr);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void Renderer::Draw(const Camera& camera)
{
    RenderTexture& picture = WorldPicture(camera);
    Graphics::SetTarget(&picture);
    Graphics::Clear(camera.Clears && !camera.Filter ? camera.Background.WithAlpha(1) : Color());
    SpritePainter::Paint(camera, {float(picture.Width()), float(picture.Height())});

    RenderTexture* const target = camera.Target ? camera.Target.Get() : &GridScreen::Shared().Picture();
    screenPart = camera.ScreenPart;
    if (camera.Filter)
        Guarded([&] { camera.Filter(picture, target); });
    else if (camera.Clears)
        Blit(picture, target);
    else
        LayOver(picture, target);
    screenPart = {0, 0, 1, 1};
}

void Renderer::DrawFrame()
{
    if (Graphics::IsSkipped && !Graphics::IsWatched)
        return;
    Batch& batch = Batch::Shared();
    batch.DrawCalls = batch.Quads = 0;
    GridScreen& screen = GridScreen::Shared();
    screen.Begin();

    for (size_t i = 0; i < Camera::All().size(); ++i) // a filter may switch cameras
        Draw(*Camera::All()[i]);

    screen.BeginInterface();
    Guarded(CanvasRenderer::Draw);
    screen.Finish();
    Guarded(DebugDraw::Paint);
    batch.Flush();
    Graphics::ReportErrors();
}

void Renderer::Blit(const Texture& source, RenderTexture* target, const Material* material)
{
    Graphics::SetTarget(target, screenPart);
    if (!Graphics::IsDrawing())
        return;
    glDisable(GL_BLEND);
    PictureShader::ByName(material ? material->Shader : "Sprite").Draw(source, material);
    glEnable(GL_BLEND);
}

Ref<Texture> Renderer::CaptureScreen()
{
    const Ref<Texture> picture = New<Texture>(Window::Width(), Window::Height());
    if (Graphics::IsReady()) {
        const std::span<Color32> pixels = picture->AllPixels();
        Graphics::SetTarget(nullptr);
        Graphics::ReadPixels(Graphics::Target(), pixels.data());
        for (Color32& pixel : pixels)
            pixel.a = 255;
    }
    return picture;
}

int Renderer::DrawCalls()
{
    return Batch::Shared().DrawCalls;
}

int Renderer::Sprites()
{
    return Batch::Shared().Quads;
}
