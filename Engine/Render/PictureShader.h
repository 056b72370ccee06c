#pragma once
#include "Render/Material.h"

// Copies a whole picture in one of these ways, by the name that materials give:
//
// "Sprite"      times _Color; also for unknown names.
// "Transition"  a wipe over _PrerendTex, and the given picture on top of it. _TransitionTex says in what order its places are
//               covered, dark ones first; _Cutoff 0..1 how far it has come, _Alpha how strongly it covers with _Color. A grey
//               shape covers with the plain colour, a red one with the negative of what lies below. One with folds (blue
//               above or below green) is a cloth of that colour, with a gold fringe.
// "Lightmap"    _PrerendTex in the light of _Color where _TransitionTex is bright, by _Alpha and _Cutoff; the rest as above.
class PictureShader {
public:
    static PictureShader& ByName(std::string_view name);

    // Draws over the whole target. Values that the shader does not know are ignored.
    void Draw(const Texture& picture, const Material* material);

private:
    struct Uniform {
        PropertyId Property;
        int Place;
        int Unit; // the texture unit of a picture; -1 for other values
        bool IsColor;
    };

    void Prepare();

    std::string text;
    int context = 0;
    unsigned program = 0;
    std::vector<Uniform> uniforms;
};
