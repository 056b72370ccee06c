#pragma once
#include "FigurePose.h"
#include "Palette.h"

#include <cstdint>

namespace Figure {

enum class Surface : uint8_t { Plain, Cloth, Rags, Fur, Scales, Metal, Sequins, Iced };

// A colour with its tones from dark to light, and how much light each tone needs.
struct Material {
    std::string Name;
    std::vector<Forge::Pixel> Tones;
    std::vector<float> Steps;
    bool Airy = false;               // has no outline
    int FirstInk = 0;                // place of the darkest tone in the palette row
    Surface Finish = Surface::Plain; // of its solids, unless they have their own

    // Behind its tones every colour has three inks that are mixed from them.
    enum Extra : uint8_t { WarmRim, CoolRim, Flash, Extras };
    int Ink(Extra extra) const { return int(Tones.size()) + extra; }
};

// A round form on a bone, in the bone's own axes: y runs along it.
struct Solid {
    enum Shape : uint8_t { Cone, Ball, Box, Drum };
    Shape Form = Ball;
    int Bone = 0;
    Vec At;
    Vec Size;                 // half width, half height, half depth
    float Angle = 0;          // in the picture plane
    std::vector<float> Radii; // of a cone, evenly spaced along its bone
    std::vector<float> Bulge; // by how much each of them lies ahead of the bone: a calf, a biceps
    int Other = -1;           // a cone that spans from At on its bone to At on this one: a skirt between the legs
    float From = 0, To = 1;   // the part of the bone that a cone covers
    float Taper = 1;          // upper width of a drum over its lower width
    float Round = 1;
    float Blend = 1.5f; // how softly it grows out of its neighbours
    float Shade = 0;    // light added
    int Material = 0;
    int Group = 0;      // only solids of one group grow together; groups are parted by a line
    bool Cut = false;   // takes away from its group instead of adding: a neckline, an open jacket
    bool Paint = false; // only colours the part of its group that lies inside it: a stripe, a lapel, a stain
    int Over = -1;      // Paint colours only what has this material; -1: everything
    Surface Finish = Surface::Plain;
    std::string Face; // drawn only while the pose shows this face; "" always
};

// A picture in letters that is carried by a bone: heads, fists, badges.
struct PixelMap {
    struct Ink {
        static constexpr int Below = -3; // in a decal: Tone is added to the tone below it
        int Material = -1, Tone = 0;
        bool operator==(const Ink&) const = default;
    };
    int Bone = 0;
    std::string Face;
    float CentreX = 0, CentreY = 0; // the point on the bone, from the top left corner
    Vec At;
    float Depth = 3;      // how far its middle stands out towards the viewer
    bool Upright = false; // never turned
    bool Leans = false;   // at small angles its rows slide instead of turning, and so keep their pixels
    bool Decal = false;   // lies on the solids of a group, and ends where they end
    int Group = 0;
    float Size = 1; // the enlargement (Scene::Zoom) that the map was drawn for
    int Width = 0, Height = 0;
    std::vector<Ink> Inks;  // rows from the top; Material -1 is clear
    std::vector<bool> Kept; // small features that no turning may swallow

    struct Letter {
        Ink Means;
        bool Kept = false;
    };
    using Legend = std::map<char, Letter>;
    Legend Letters;
    std::string Pattern; // the shapes of a tailored map, which is drawn anew for every pose

    void Fill(const std::vector<std::string>& rows);
    PixelMap Tailored(const Skeleton& body, const std::vector<Figure::Bone>& bones, float zoom) const;

    Ink Get(int x, int y) const { return x < 0 || y < 0 || x >= Width || y >= Height ? Ink{} : Inks[size_t(y) * Width + x]; }
    PixelMap Mirrored() const;
    PixelMap QuarterTurned() const; // counterclockwise
    PixelMap Leaning(float degrees) const;
    PixelMap Nodding(float degrees) const; // its columns slide
    PixelMap Turned(float degrees, float scale) const;
};

// A fist, a hand, a claw or a shoe: drawn by hand in several sizes, pointing ahead and pointing half upwards.
struct Extremity {
    struct Drawing {
        float Width = 0;
        PixelMap Straight, Slanting;
    };
    int Bone = 0, Group = 0;
    bool IsFoot = false;
    std::string Face;
    Vec At;
    float Width = 6;
    std::vector<Drawing> Drawings;

    // Returns the drawing for the nearest of eight directions, in the nearest size.
    PixelMap Seen(const Axes& turn, float scale) const;
};

// A ribbon that hangs on a bone and follows its motion late.
struct Ribbon {
    int Bone = 0;
    Vec At;
    float Length = 8;
    int Parts = 4;
    float Thick = 1, ThickEnd = 1;
    float Stiff = 0;        // 0 hangs freely, 1 keeps its rest direction
    Vec Rest{-1, -0.6f, 0}; // where it points at rest, in the bone's axes
    float Weight = 1;
    int Material = 0;
    std::string Face;
};

class Skin {
public:
    Skeleton Body;
    std::vector<Material> Materials;
    std::vector<Solid> Solids;
    std::vector<PixelMap> Maps;
    std::vector<Extremity> Extremities;
    std::vector<Ribbon> Ribbons;

    // Reads "colours", "solids", "maps" and "ribbons". What stands there already is kept: a skin can be built from several files.
    void Read(const YAML::Node& node, const Forge::Palette& palette);
    int AddMaterial(const std::string& name, const YAML::Node& value, const Forge::Palette& palette);
    int FindMaterial(const std::string& name) const;

    // The tones called NAME1, NAME2... in the master palette, or a list of names.
    static std::vector<Forge::Pixel> Tones(const YAML::Node& node, const Forge::Palette& palette);

private:
    void ReadSolid(const YAML::Node& node);
    void ReadMap(const YAML::Node& node);
    void ReadExtremity(const YAML::Node& node, const Forge::Palette& palette);
    PixelMap ReadRows(const YAML::Node& node, const YAML::Node& letters) const;
    std::vector<int> Bones(const std::string& name) const; // "arm" is both arms
};

}
