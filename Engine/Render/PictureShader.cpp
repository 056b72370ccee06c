#include "Render/PictureShader.h"
#include "Render/Graphics.h"

#include <epoxy/gl.h>

static constexpr char vertexText[] = R"(
out vec2 point;
void main() {
    point = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    gl_Position = vec4(point * 2. - 1., 0, 1);
}
)";

static constexpr char spriteText[] = R"(
uniform sampler2D _MainTex;
uniform vec4 _Color;
in vec2 point;
out vec4 result;
void main() {
    result = texture(_MainTex, point) * _Color;
}
)";

std::map<std::string, PictureShader, std::less<>>& PictureShader::All()
{
    static std::map<std::string, PictureShader, std::less<>> shaders;
    if (shaders.empty())
        shaders["Sprite"].text = spriteText;
    return shaders;
}

void PictureShader::Add(const std::string& name, std::string text)
{
    PictureShader& shader = All()[name];
    if (shader.text == text)
        return;
    if (shader.context != 0 && shader.context == Graphics::Generation())
        glDeleteProgram(shader.program);
    shader.context = 0;
    shader.text = std::move(text);
}

PictureShader& PictureShader::ByName(std::string_view name)
{
    const auto found = All().find(name);
    return found != All().end() ? found->second : All().find("Sprite")->second;
}

void PictureShader::Prepare()
{
    if (context == Graphics::Generation())
        return;
    context = Graphics::Generation();
    program = Graphics::MakeProgram(vertexText, text);
    uniforms.clear();
    glUseProgram(program);
    int count = 0, units = 0;
    glGetProgramiv(program, GL_ACTIVE_UNIFORMS, &count);
    for (int i = 0; i < count; ++i) {
        char name[64];
        GLint size = 0;
        GLenum type = 0;
        glGetActiveUniform(program, i, sizeof name, nullptr, &size, &type, name);
        const int place = glGetUniformLocation(program, name);
        uniforms.push_back({PropertyOf(name), place, type == GL_SAMPLER_2D ? units++ : -1, type == GL_FLOAT_VEC4});
        if (type == GL_SAMPLER_2D)
            glUniform1i(place, uniforms.back().Unit);
    }
}

void PictureShader::Draw(const Texture& picture, const Material* material)
{
    static const PropertyId mainPicture = PropertyOf("_MainTex");
    static const Color white = Color::White();
    Prepare();
    glUseProgram(program);
    for (const Uniform& uniform : uniforms) {
        const PropertyValue* value = material ? material->Properties.Find(uniform.Property) : nullptr;
        if (uniform.Unit >= 0) {
            const auto* given = value ? std::get_if<Ref<Texture>>(value) : nullptr;
            const Texture* bound = uniform.Property == mainPicture ? &picture : given ? given->Get() : nullptr;
            glActiveTexture(GL_TEXTURE0 + uniform.Unit);
            glBindTexture(GL_TEXTURE_2D, bound ? bound->Handle() : 0);
            continue;
        }
        const auto* number = value ? std::get_if<float>(value) : nullptr;
        const auto* color = value ? std::get_if<Color>(value) : nullptr;
        if (uniform.IsColor)
            glUniform4fv(uniform.Place, 1, &(color ? *color : white).r);
        else
            glUniform1f(uniform.Place, number ? *number : 1);
    }
    glActiveTexture(GL_TEXTURE0);
    glBindVertexArray(0);
    glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
}
