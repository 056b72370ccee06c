#pragma once
#include "Render/Material.h"

// Copies a whole picture. Materials name the shader: "Sprite" (the picture times _Color) or one that the program has added. An
// unknown name stands for "Sprite".
class PictureShader {
public:
    // The text is that of a fragment shader. It reads `in vec2 point`, the place in the picture (0..1), the picture itself as
    // _MainTex, and those properties of its material that it declares: floats, colours (vec4) and further pictures.
    static void Add(const std::string& name, std::string text); // takes the place of an earlier one of that name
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

    static std::map<std::string, PictureShader, std::less<>>& All();
    void Prepare();

    std::string text;
    int context = 0;
    unsigned program = 0;
    std::vector<Uniform> uniforms;
};
