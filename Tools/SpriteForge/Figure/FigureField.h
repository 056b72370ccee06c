#pragma once
#include "FigureSkin.h"

#include <array>
#include <optional>

namespace Figure {

// A solid, placed in the picture.
struct Form {
    Solid::Shape Shape;
    Axes Turn;
    Vec From, To; // the ends of a cone; From is the middle of any other form
    float RadiusFrom = 0, RadiusTo = 0;
    Vec Size;
    float Taper = 1, Round = 1, Blend = 1, Shade = 0;
    int Material = 0, Group = 0;
    uint8_t Layer = 0;
    bool Cut = false, Paint = false;
    int Over = -1;
    Surface Finish = Surface::Plain;
    int Bone = 0;
    Vec Anchor; // the origin of its bone: patterns move with it
    Vec Middle;
    float Reach = 0; // radius of a ball around the whole form

    float Distance(Vec point) const; // below 0 inside
    void Enclose();                  // works out Middle and Reach
    bool LooksLike(const Form& other) const { return Material == other.Material && Group == other.Group; }
};

// All forms of a figure, and what is seen of them through one pixel.
class Field {
public:
    struct Sight {
        const Form* Front = nullptr; // null: the pixel is clear
        float Light = 0, Depth = 0;
    };

    // If the wanted layer is above 0, pixels that don't lie near it are left out.
    Field(const std::vector<Form>& forms, uint8_t wanted);

    // x and y are the pixel's middle. With `always`, looks even where the wanted layer has no forms.
    Sight LookThrough(float x, float y, float width, bool always);

private:
    struct Near {
        float Distance = 1e9f;
        const Form* Solid = nullptr;
    };
    static constexpr int Samples = 3; // on each side of a pixel: up to nine rays through it
    using Sights = std::array<Sight, Samples * Samples>;

    bool Gather(float x, float y, bool always);
    Near Measure(Vec point) const;
    Sight Look(float x, float y);
    const Form* PaintAt(Vec point, const Form& form) const;
    float LightAt(Vec point, const Form& form) const;
    static Sight Most(const Sights& sights, int count);

    std::vector<const Form*> forms; // by group, cuts last
    uint8_t wanted;
    std::vector<const Form*> paints; // the last lies on top
    std::vector<const Form*> close;  // the forms near the current pixel
    float front = 0, back = 0;       // the nearest and the farthest depth of these
    float start = 0;                 // the depth at which the next ray begins
};

}
