#include "Render/Graphics.h"
#include "Render/Texture.h"

#include <epoxy/gl.h>

static int contexts = 0;
static Graphics::Area screen;
static Ref<RenderTexture> aside; // if there is one, the screen is drawn into it, and copied to the window afterwards
static bool hasMargin = false;
static Graphics::Area target;

void Graphics::Start()
{
    if (epoxy_is_desktop_gl() || epoxy_gl_version() < 30)
        throw GameError("no OpenGL ES 3.0");
    presentGeneration = ++contexts;
    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
}

void Graphics::Stop()
{
    presentGeneration = 0;
    delete aside.Get();
}

void Graphics::SetScreen(Area place, bool fillsWindow, int width, int height, bool isOffscreen)
{
    screen = place;
    delete aside.Get();
    if (isOffscreen || place.Width != width || place.Height != height)
        aside = New<RenderTexture>(width, height);
    hasMargin = !fillsWindow && !aside;
}

void Graphics::ShowScreen()
{
    if (!aside || !IsDrawing())
        return;
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    Clear(Color::Black());
    glBindFramebuffer(GL_READ_FRAMEBUFFER, aside->Framebuffer());
    // Each unit is several pixels of the same colour: only its edges are blended.
    glBlitFramebuffer(0, 0, aside->Width(), aside->Height(), screen.X, screen.Y, screen.X + screen.Width,
        screen.Y + screen.Height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

void Graphics::SetTarget(RenderTexture* texture, Rect part)
{
    Area whole = screen;
    if (!texture)
        texture = aside.Get();
    if (texture)
        whole = {0, 0, texture->Width(), texture->Height()};
    const Vec2 size{float(whole.Width), float(whole.Height)};
    const int left = Round(part.x * size.x), bottom = Round(part.y * size.y);
    target = {whole.X + left, whole.Y + bottom, Round(part.Max().x * size.x) - left, Round(part.Max().y * size.y) - bottom};
    if (!IsDrawing())
        return;
    glBindFramebuffer(GL_FRAMEBUFFER, texture ? texture->Framebuffer() : 0);
    glViewport(target.X, target.Y, target.Width, target.Height);
}

Graphics::Area Graphics::Target()
{
    return target;
}

void Graphics::Clear(Color color)
{
    if (!IsDrawing())
        return;
    glClearColor(color.r, color.g, color.b, color.a);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Graphics::EnlargeToScreen(RenderTexture& picture)
{
    SetTarget(nullptr);
    if (!IsDrawing())
        return;
    if (hasMargin)
        Clear(Color::Black());
    glBindFramebuffer(GL_READ_FRAMEBUFFER, picture.Framebuffer());
    glBlitFramebuffer(0, 0, picture.Width(), picture.Height(), target.X, target.Y, target.X + target.Width,
        target.Y + target.Height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    SetTarget(nullptr);
}

void Graphics::ReadPixels(Area area, void* rgba)
{
    glReadPixels(area.X, area.Y, area.Width, area.Height, GL_RGBA, GL_UNSIGNED_BYTE, rgba);
}

static unsigned Compile(GLenum kind, const std::string& text)
{
    const std::string whole = "#version 300 es\nprecision highp float;\nprecision highp int;\n" + text;
    const char* source = whole.c_str();
    const unsigned shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    return shader;
}

unsigned Graphics::MakeProgram(const std::string& vertex, const std::string& fragment)
{
    const unsigned parts[] = {Compile(GL_VERTEX_SHADER, vertex), Compile(GL_FRAGMENT_SHADER, fragment)};
    const unsigned program = glCreateProgram();
    for (unsigned part : parts)
        glAttachShader(program, part);
    glLinkProgram(program);

    GLint isLinked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isLinked);
    if (!isLinked) {
        char text[1024] = "";
        for (unsigned part : parts) {
            glGetShaderInfoLog(part, sizeof text, nullptr, text);
            if (*text)
                Log::Error(fmt::format("A shader doesn't compile: {}", text));
        }
        glGetProgramInfoLog(program, sizeof text, nullptr, text);
        Log::Error(fmt::format("Shaders don't fit together: {}", text));
    }
    for (unsigned part : parts)
        glDeleteShader(part);
    if (isLinked)
        return program;
    glDeleteProgram(program);
    return 0;
}

void Graphics::ReportErrors()
{
    static bool hasReported = false;
    const GLenum error = IsDrawing() ? glGetError() : GL_NO_ERROR;
    if (error != GL_NO_ERROR && !std::exchange(hasReported, true))
        Log::Error(fmt::format("The graphics library reports error {:#x}", error));
}
