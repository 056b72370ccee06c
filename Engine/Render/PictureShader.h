#pragma once
#include "Render/Material.h"

// Copies a whole picture in one of these ways, by the name that materials give:
//
// "Sprite"      times _Color; also for unknown names.
// "Transition"  covers _PrerendTex with _Color while _Cutoff goes from 0 to 1, and draws the given picture on top. Places where
//               _TransitionTex is dark are covered first. _Alpha is the opacity of the cover. Where _TransitionTex is grey, the
//               cover is plain; where it is red, it is the negative of what lies below; where blue and green differ, it is a
//               cloth with folds and a gold fringe.
// "Lightmap"    lights _PrerendTex with _Color where _TransitionTex is bright, and draws the given picture on top. _Alpha and
//               _Cutoff, both 0..1, are the strength of the light.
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
