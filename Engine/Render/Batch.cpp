#include "Render/Batch.h"
#include "Render/Graphics.h"
#include "Render/TexturePages.h"

#include <epoxy/gl.h>

#include <regex>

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

// source.x holds the layer of the picture and, in its higher byte, the manner. source.yzw are column, row and layer of the
// palette; instead of a layer, w may be `white` (for glyphs) or `none`.
static constexpr char headText[] = R"(
uniform highp sampler2DArray pages;
uniform highp sampler2DArray indices;
uniform sampler2D single;
in vec2 texel;
in vec4 tint;
flat in ivec4 source;
out vec4 result;
)";

static constexpr char fragmentText[] = R"(
void main() {
    int layer = source.x & 255;
    ivec3 place = ivec3(texel, layer);
    const int alone = 255, none = 65535, white = 65534;
#if NEEDS > 0
    if (source.w == white) {
        result = vec4(tint.rgb, tint.a * texelFetch(indices, place, 0).r);
        return;
    }
#endif
#if NEEDS == 0
    result = texelFetch(pages, place, 0) * tint;
#elif NEEDS == 1
    result = (layer == alone ? textureLod(single, texel, 0.) : texelFetch(pages, place, 0)) * tint;
#else
    if (source.w != none) {
        int index = int(texelFetch(indices, place, 0).r * 255. + .5);
        if (index == 255) {
            result = vec4(0);
            return;
        }
        place = ivec3(source.y + index, source.zw);
    }
    vec4 color = layer == alone ? textureLod(single, texel, 0.) : texelFetch(pages, place, 0);
    result = inManner(source.x >> 8, color);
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

// Returns the renderer's own value, or else its material's, or nullptr.
template <class T>
static const T* ValueOf(std::optional<T> QuadValues::*value, const Material* material, const PropertyBlock* own)
{
    if (own && own->ForQuads().*value)
        return &*(own->ForQuads().*value);
    if (material && material->Properties.ForQuads().*value)
        return &*(material->Properties.ForQuads().*value);
    return nullptr;
}

void Batch::SetManners(std::string text)
{
    if (text == mannersText)
        return;
    Flush();
    manners.clear();
    cheapManners = 0;
    prepareAt = std::min(text.find("\nvoid Prepare(vec4 color)"), text.size());
    static const std::regex function(R"((?:^|\n)vec4 (\w+)\(vec4 color\))");
    for (std::sregex_iterator found(text.begin(), text.end(), function), end; found != end; ++found) {
        manners.push_back((*found)[1]);
        cheapManners += size_t(found->position()) < prepareAt;
    }
    mannersText = std::move(text);
    if (Graphics::IsReady() && context == Graphics::Generation())
        MakePrograms();
}

// Returns the number of the material's manner in the shader, from 1, or 0 if it has none.
int Batch::MannerOf(const Material* material) const
{
    if (!material)
        return 0;
    const auto found = std::ranges::find(manners, material->Shader);
    return found == manners.end() ? 0 : int(found - manners.begin()) + 1;
}

// All manners in one function, so that pictures of different ones are drawn in one go.
std::string Batch::FragmentText(Needs kind) const
{
    std::string text = fmt::format("#define NEEDS {}\n", int(kind)) + headText;
    if (kind >= Unprepared) {
        const bool isPrepared = kind == Everything && prepareAt < mannersText.size();
        text += kind == Everything ? mannersText : mannersText.substr(0, prepareAt);
        text += "\nvec4 inManner(int manner, vec4 color) {\n";
        text += isPrepared ? "    Prepare(color);\n    return " : "    return ";
        for (size_t i = 0; i < (kind == Everything ? manners.size() : size_t(cheapManners)); ++i)
            text += fmt::format("manner == {} ? {}(color) : ", i + 1, manners[i]);
        text += "color * tint;\n}\n";
    }
    return text + fragmentText;
}

// Draws the collected quads first if a large area would otherwise go through a shader that does more than it needs: that would
// take longer than another draw call.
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
    const Ref<Texture>* named = ValueOf(&QuadValues::Palette, material, properties);
    if ((material && material->Shader == "Pallete"sv) || (manner && named)) {
        palette = named ? named->Get() : nullptr;
        if (!palette)
            return; // without a palette, indices show nothing
        if (const Ref<Texture>* lookup = ValueOf(&QuadValues::Lookup, material, properties); lookup && *lookup)
            picture = lookup->Get();
    }

    const PagePlace* colors = palette ? TexturePages::Of(TexturePages::Colors).PlaceOf(*palette) : nullptr;
    const bool isGlyph = material && material->Shader == "Glyph"sv;
    const PagePlace* place
        = TexturePages::Of(colors || isGlyph ? TexturePages::Indices : TexturePages::Colors).PlaceOf(*picture, given);

    MakeRoom(manner > cheapManners ? Everything : colors || manner ? Unprepared : isGlyph || !place ? NoPalettes : Plain, given);
    Source looks;
    Vec2 origin, size{1, 1};
    if (place) {
        looks.Layer = uint8_t(place->Layer);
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

    looks.Manner = uint8_t(manner);

    if (corners.empty())
        corners.resize(MaxQuads * 4);
    Corner* corner = &corners[size_t(count++) * 4];
    for (int i = 0; i < 4; ++i)
        corner[i] = {given[i].Position, origin + given[i].Point * size, given[i].Color, looks};
    if (const Color* tint = ValueOf(&QuadValues::Tint, material, properties))
        for (int i = 0; i < 4; ++i)
            corner[i].Color = Color32(Color::From(given[i].Color) * *tint);
}

// Replaces the programs that were made for other manners.
void Batch::MakePrograms()
{
    for (int kind = Plain; kind < NeedsCount; ++kind) {
        glDeleteProgram(programs[kind].Handle);
        const unsigned program = Graphics::MakeProgram(vertexText, FragmentText(Needs(kind)));
        glUseProgram(program);
        glUniform1i(glGetUniformLocation(program, "pages"), 0);
        glUniform1i(glGetUniformLocation(program, "single"), 1);
        glUniform1i(glGetUniformLocation(program, "indices"), 2);
        programs[kind] = {program, glGetUniformLocation(program, "projection")};
    }
}

void Batch::Prepare()
{
    if (context == Graphics::Generation())
        return;
    context = Graphics::Generation();
    std::ranges::fill(programs, Program()); // the old ones were destroyed with their context
    MakePrograms();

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
    const unsigned alone = std::exchange(single, 0); // the texture may be deleted before the next quads come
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
