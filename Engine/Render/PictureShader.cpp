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

static constexpr char transitionText[] = R"(
uniform sampler2D _MainTex, _PrerendTex, _TransitionTex;
uniform vec4 _Color;
uniform float _Alpha, _Cutoff;
in vec2 point;
out vec4 result;
void main() {
    vec3 below = texture(_PrerendTex, point).rgb;
    vec4 shape = texelFetch(_TransitionTex, ivec2(point * vec2(textureSize(_TransitionTex, 0))), 0); // without blending
    float light = dot(below, vec3(.3, .59, .11));
    // The street is dark, so in a plain negative all of it would be bright. Here only outlines and shadows turn bright.
    float dark = 1. - smoothstep(.04, .56, light);
    vec3 negative = _Color.rgb * (.1 + dark) + .6 * pow(dark, 14.);
    float folds = shape.b - shape.g;
    vec3 cloth = _Color.rgb * (1. + 1.7 * folds);
    if (folds != 0. && _Cutoff < 1. && _Cutoff - shape.r < .034) // the fringe at the edge of the cloth
        cloth = _Cutoff - shape.r < .022 ? vec3(1., .82, .29) : vec3(.54, .29, .12);
    vec3 cover = mix(cloth, min(negative, 1.), shape.r < 1. ? 0. : 1. - shape.g);
    float isCovered = _Cutoff > 0. && shape.r <= _Cutoff ? 1. : 0.;
    vec4 above = texture(_MainTex, point);
    result = vec4(mix(below, cover, isCovered * clamp(_Alpha, 0., 1.)) * (1. - above.a) + above.rgb, 1);
}
)";

static constexpr char lightmapText[] = R"(
uniform sampler2D _MainTex, _PrerendTex, _TransitionTex;
uniform vec4 _Color;
uniform float _Alpha, _Cutoff;
in vec2 point;
out vec4 result;
void main() {
    vec3 below = texture(_PrerendTex, point).rgb;
    float light = dot(below, vec3(.3, .59, .11));
    float strength = clamp(texture(_TransitionTex, point).r * _Alpha, 0., 1.) * clamp(_Cutoff, 0., 1.);
    vec3 lit = _Color.rgb * (.2 + light) + vec3(light * light);
    vec4 above = texture(_MainTex, point);
    result = vec4(mix(below, lit, strength) * (1. - above.a) + above.rgb, 1);
}
)";

PictureShader& PictureShader::ByName(std::string_view name)
{
    static PictureShader sprite, transition, lightmap;
    sprite.text = spriteText;
    transition.text = transitionText;
    lightmap.text = lightmapText;
    return name == "Transition" ? transition : name == "Lightmap" ? lightmap : sprite;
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
