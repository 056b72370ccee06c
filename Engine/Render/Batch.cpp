#include "Render/Batch.h"
#include "Render/Graphics.h"
#include "Render/TexturePages.h"

#include <epoxy/gl.h>

static constexpr char vertexText[] = R"(
uniform vec4 projection;
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 point;
layout(location = 2) in vec4 color;
layout(location = 3) in uvec4 place;
out vec2 texel;
out vec4 tint;
flat out ivec4 source;
void main() {
    gl_Position = vec4(position * projection.xy + projection.zw, 0, 1);
    texel = point;
    tint = color;
    source = ivec4(place);
}
)";

// source: layer of the picture, then column, row and layer of its palette, which for glyphs is plain white.
// The two highest bits of the column are the manner.
static constexpr char fragmentText[] = R"(
uniform highp sampler2DArray pages;
uniform highp sampler2DArray indices;
uniform sampler2D single;
in vec2 texel;
in vec4 tint;
flat in ivec4 source;
out vec4 result;

float chance(vec2 cell) {
    vec3 mixed = fract(cell.xyx * .1031);
    mixed += dot(mixed, mixed.yzx + 33.33);
    return fract((mixed.x + mixed.y) * mixed.z);
}

// A figure in four hard tones of the tint. Its alpha tells how: lit inside a dark line, or flat, in bands of speed.
vec4 afterimage(vec4 color) {
    float light = dot(color.rgb, vec3(.35, .5, .15));
    bool isLine = light < .09 || abs(color.a * 255. - 254.) < .5; // a silhouette marks its edge
    if (tint.a < .5) { // never half clear, which is brown on the street: a hot line, and broken ones that thicken it
        float row = floor(texel.y), band = mod(row, 4.);
        float run = fract(texel.x / 29. + chance(vec2(floor(row / 4.), 7.)));
        bool isLit = band == 1. ? run < .86 : band == 2. ? abs(run - .43) < .3 : band == 0. && abs(run - .43) < .14;
        return vec4(band == 1. ? min(tint.rgb * .8 + vec3(.42, .44, .36), 1.) : tint.rgb, isLit ? step(.6, color.a) : 0.);
    }
    float tone = isLine ? 0. : light * .7 + .21;
    vec3 deep = tint.rgb * tint.rgb * vec3(1., 1. - .6 * tint.r, 1.); // orange darkens through red, never brown
    return vec4(tone < .25 ? deep * .3 + vec3(.08, .03, .14) : tone < .5 ? deep * .78 + vec3(0., .04, .2) : tone < .85 ? tint.rgb : min(tint.rgb * .7 + vec3(.6, .62, .5), 1.), step(.6, color.a));
}

// It doesn't fade: what is dark in it tears open, and what is bright shrinks to flakes.
vec4 flaked(vec4 color) {
    vec2 pixel = floor(texel), grid = vec2(pixel.x + pixel.y, pixel.x - pixel.y) / 13., within = abs(fract(grid) - .5) * 2.;
    float left = tint.a * 2.3 - chance(floor(grid)) * .95, brightest = max(color.r, max(color.g, color.b));
    if (left >= 1.)
        return vec4(color.rgb * tint.rgb, color.a);
    return vec4(min(color.rgb * 1.2, 1.), brightest * color.a > .82 && max(within.x, within.y) < left + .3 * min(tint.a * 8., 1.) ? 1. : 0.);
}

// A pure tint makes a figure glow in close tones of that hue, inside its dark outline; only a flash stays white. That ends at
// once, since half of red on green would be brown: a weak tint only shades the figure's own colours.
// A black tint is a figure against the light: its outline and its eyes shine.
// What is half clear is an after-image: it has no colours to keep, and takes any tint whole.
// A faint copy in a colour is flat and bright, so that many of them add up to a glow.
// Colours that are marked by their alpha (a large figure, an enemy's lit flesh) glow only where they are dark, and brighten elsewhere.
bool isSpared(vec4 color) {
    return abs(color.a * 255. - 253.) < .5;
}

// What burns has a mark of its own: a tint only warms it.
bool isSoot(vec4 color) {
    return abs(color.a * 255. - 252.) < .5;
}

// The colours of a figure's flat row: its edge, and its greys.
bool isSilhouette(vec4 color) {
    return abs(color.a * 255. - 254.) < .5 || abs(color.a * 255. - 240.) < .5;
}

vec3 dye(vec4 color) {
    const vec3 outline = vec3(22., 14., 30.) / 255., flash = vec3(1., .97, .88);
    float strongest = max(tint.r, max(tint.g, tint.b)), weakest = min(tint.r, min(tint.g, tint.b));
    float light = dot(color.rgb, vec3(.35, .5, .15));
    if (strongest < .02)
        return light > .995 || distance(color.rgb, outline) < .01 ? flash : vec3(.15, .1, .24) * light;
    if (isSoot(color))
        return min(color.rgb * mix(tint.rgb, vec3(strongest), .92) + (tint.rgb - weakest) * .1 * light * light, 1.);
    vec3 heat = vec3(strongest, strongest, strongest - .7 * max(tint.r - tint.b, 0.)); // red turns yellow, never flesh
    if (isSilhouette(color) && tint.a > .999) { // a solid double: hot as a coal inside a dark line, never flesh
        vec3 deep = tint.rgb * tint.rgb * vec3(1., 1. - .6 * tint.r, 1.) / strongest;
        return light > .99 ? deep * .14 + vec3(.07, .02, .12) : light > .2 ? mix(tint.rgb, heat, .85) : light > .12 ? mix(deep, heat, .2)
            : light > .08 ? deep * .76 + vec3(.02, .02, .18) : deep * .46 + vec3(.04, 0., .2);
    }
    if (color.a < 1. && !isSpared(color))
        return light > .99 ? mix(tint.rgb, heat, .4) : max(mix(tint.rgb, heat, max(light - .7, 0.) * 3.) * min(light * vec3(1.6, light * 1.6, 1.6), 1.), vec3(.1, .04, .24));
    float purity = (strongest - weakest) / strongest;
    if (tint.a < .51 && purity > .4)
        return mix(tint.rgb, flash, .22 + .2 * light);
    if (isSpared(color) && purity >= .7)
        return light < .3 ? tint.rgb * min(.2 + 3.2 * light, 1.) + vec3(0., .03, .1) : min(color.rgb * 1.12 + tint.rgb * .08, 1.) * strongest;
    if (purity < .7 || light < .1)
        return color.rgb * mix(tint.rgb, vec3(strongest), .85 * smoothstep(0., .3, purity));
    if (light > .925)
        return flash * strongest;
    vec3 hue = mix((tint.rgb - weakest) / purity, vec3(strongest), .14);
    float shade = min(.16 + 1.7 * light, 1.);
    shade *= mix(1., min(.3 + light, 1.), hue.g * (1. - hue.r)); // green is bright by itself and needs deeper shadows
    hue.g *= mix(1., shade * shade, hue.r); // orange and yellow darken through red, never brown
    return mix(hue * shade, heat, smoothstep(.42, .92, light) * .7);
}

void main() {
    ivec3 place = ivec3(texel, source.x);
    const int none = 65535, white = 65534;
#if NEEDS > 0
    if (source.w == white) {
        result = vec4(tint.rgb, tint.a * texelFetch(indices, place, 0).r);
        return;
    }
#endif
#if NEEDS == 0
    result = texelFetch(pages, place, 0) * tint;
#elif NEEDS == 1
    result = (source.x == none ? textureLod(single, texel, 0.) : texelFetch(pages, place, 0)) * tint;
#else
    const int dyed = 1, ghostly = 2;
    int manner = source.y >> 14;
    bool isClear = false;
    if (source.w != none) {
        int index = int(texelFetch(indices, place, 0).r * 255. + .5);
        isClear = index == 255;
        place = ivec3((source.y & 16383) + index, source.zw);
    }
    vec4 color = source.x == none ? textureLod(single, texel, 0.) : texelFetch(pages, place, 0);
    if (manner > dyed) {
        result = isClear ? vec4(0) : manner == ghostly ? afterimage(color) : flaked(color);
        return;
    }
    vec4 shown = source.w == none && manner != dyed ? vec4(color.rgb * tint.rgb, color.a) : vec4(dye(color), isSpared(color) || isSoot(color) ? 1. : color.a);
    result = isClear ? vec4(0) : vec4(shown.rgb, shown.a * tint.a);
#endif
}
)";

Batch& Batch::Shared()
{
    static Batch batch;
    return batch;
}

void Batch::SetProjection(Rect value)
{
    if (value == view)
        return;
    Flush();
    view = value;
}

void Batch::SetClip(std::optional<Rect> screen)
{
    if (screen == clip)
        return;
    Flush();
    clip = screen;
}

// The renderer's own value, or else its material's, or nothing.
template <class T>
static const T* ValueOf(std::optional<T> QuadValues::*value, const Material* material, const PropertyBlock* own)
{
    if (own && own->ForQuads().*value)
        return &*(own->ForQuads().*value);
    if (material && material->Properties.ForQuads().*value)
        return &*(material->Properties.ForQuads().*value);
    return nullptr;
}

// As the shader counts them; 0 for the other materials.
static int MannerOf(const Material* material)
{
    using namespace std::literals;
    if (!material)
        return 0;
    return material->Shader == "Dyed"sv ? 1 : material->Shader == "Afterimage"sv ? 2 : material->Shader == "Flaking"sv ? 3 : 0;
}

// A draw call more is cheaper than much of the picture through a shader that it doesn't need.
void Batch::MakeRoom(Needs own, const Vertex (&corners)[4])
{
    const Vec2 diagonal = corners[2].Position - corners[0].Position;
    const float area = std::abs(diagonal.x * diagonal.y), much = view.w * view.h * ShareWorthADrawCall;
    if (count == MaxQuads || (own > needs && covered > much) || (own < needs && area > much))
        Flush();
    needs = std::max(needs, own);
    covered += area;
}

void Batch::Quad(const Vertex (&given)[4], const Texture& texture, const Material* material, const PropertyBlock* properties)
{
    using namespace std::literals;
    const Texture* picture = &texture;
    const Texture* palette = nullptr;
    const int manner = MannerOf(material);
    if (manner ? ValueOf(&QuadValues::Palette, material, properties) != nullptr : material && material->Shader == "Pallete"sv) {
        const Ref<Texture>* named = ValueOf(&QuadValues::Palette, material, properties);
        palette = named ? named->Get() : nullptr;
        if (!palette)
            return; // indices alone are no picture
        if (const Ref<Texture>* lookup = ValueOf(&QuadValues::Lookup, material, properties); lookup && *lookup)
            picture = lookup->Get();
    }

    const PagePlace* colors = palette ? TexturePages::Of(TexturePages::Colors).PlaceOf(*palette) : nullptr;
    const bool isGlyph = material && material->Shader == "Glyph"sv;
    const PagePlace* place
        = TexturePages::Of(colors || isGlyph ? TexturePages::Indices : TexturePages::Colors).PlaceOf(*picture, given);

    MakeRoom(colors || manner ? Everything : isGlyph || !place ? NoPalettes : Plain, given);
    Source looks;
    Vec2 origin, size{1, 1};
    if (place) {
        looks.Layer = place->Layer;
        origin = {float(place->X), float(place->Y)};
        size = {float(picture->Width()), float(picture->Height())};
    } else if (const unsigned handle = picture->Handle(); handle != single) {
        if (single)
            Flush();
        needs = std::max(needs, NoPalettes);
        single = handle;
    }
    if (isGlyph && place)
        looks.PaletteLayer = White;
    if (colors && place) {
        const float* row = ValueOf(&QuadValues::Row, material, properties);
        const int fromTop = row && *row > 0 ? int(std::min(*row, float(palette->Height() - 1))) : 0;
        looks.PaletteX = colors->X;
        looks.PaletteY = uint16_t(colors->Y + palette->Height() - 1 - fromTop);
        looks.PaletteLayer = colors->Layer;
    }

    looks.PaletteX |= uint16_t(manner << 14);

    if (corners.empty())
        corners.resize(MaxQuads * 4);
    Corner* corner = &corners[size_t(count++) * 4];
    for (int i = 0; i < 4; ++i)
        corner[i] = {given[i].Position, origin + given[i].Point * size, given[i].Color, looks};
    if (const Color* tint = ValueOf(&QuadValues::Tint, material, properties))
        for (int i = 0; i < 4; ++i)
            corner[i].Color = Color32(Color::From(given[i].Color) * *tint);
}

void Batch::Prepare()
{
    if (context == Graphics::Generation())
        return;
    context = Graphics::Generation();
    for (int kind = Plain; kind < NeedsCount; ++kind) {
        const unsigned program = Graphics::MakeProgram(vertexText, fmt::format("#define NEEDS {}\n", kind) + fragmentText);
        glUseProgram(program);
        glUniform1i(glGetUniformLocation(program, "pages"), 0);
        glUniform1i(glGetUniformLocation(program, "single"), 1);
        glUniform1i(glGetUniformLocation(program, "indices"), 2);
        programs[kind] = {program, glGetUniformLocation(program, "projection")};
    }

    glGenVertexArrays(1, &vertexArray);
    glBindVertexArray(vertexArray);
    std::vector<uint16_t> indices;
    for (int quad = 0; quad < MaxQuads; ++quad)
        for (int corner : {0, 1, 2, 2, 3, 0})
            indices.push_back(uint16_t(quad * 4 + corner));
    unsigned buffers[2];
    glGenBuffers(2, buffers);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[0]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * sizeof indices[0], indices.data(), GL_STATIC_DRAW);

    vertexBuffer = buffers[1];
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    const auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Corner), at(offsetof(Corner, Position)));
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Corner), at(offsetof(Corner, Point)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Corner), at(offsetof(Corner, Color)));
    glVertexAttribIPointer(3, 4, GL_UNSIGNED_SHORT, sizeof(Corner), at(offsetof(Corner, From)));
    for (unsigned attribute = 0; attribute < 4; ++attribute)
        glEnableVertexAttribArray(attribute);
}

void Batch::Flush()
{
    const int quads = std::exchange(count, 0);
    covered = 0;
    Quads += quads;
    DrawCalls += quads > 0;
    const Program& program = programs[std::exchange(needs, Plain)];
    const unsigned alone = std::exchange(single, 0); // it may be gone before the next ones
    if (!quads || !Graphics::IsDrawing())
        return;
    Prepare();
    glUseProgram(program.Handle);
    glBindVertexArray(vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, size_t(quads) * 4 * sizeof(Corner), corners.data(), GL_STREAM_DRAW);
    const Vec2 scale{2 / view.w, 2 / view.h};
    glUniform4f(program.Projection, scale.x, scale.y, -1 - view.x * scale.x, -1 - view.y * scale.y);
    glActiveTexture(GL_TEXTURE2);
    glBindTexture(GL_TEXTURE_2D_ARRAY, TexturePages::Of(TexturePages::Indices).Handle());
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, alone);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D_ARRAY, TexturePages::Of(TexturePages::Colors).Handle());

    if (clip) {
        const Graphics::Area target = Graphics::Target();
        const int left = Round(clip->x), bottom = Round(clip->y);
        glEnable(GL_SCISSOR_TEST);
        glScissor(target.X + left, target.Y + bottom, std::max(0, Round(clip->Max().x) - left),
            std::max(0, Round(clip->Max().y) - bottom));
    }
    glDrawElements(GL_TRIANGLES, quads * 6, GL_UNSIGNED_SHORT, nullptr);
    if (clip)
        glDisable(GL_SCISSOR_TEST);
}
