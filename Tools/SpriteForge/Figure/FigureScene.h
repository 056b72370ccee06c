#pragma once
#include "FigureField.h"

namespace Figure {

// What one pixel of a figure shows.
struct Cell {
    static constexpr int Clear = -1, Outline = -2;
    static constexpr int NearArm = 2; // this arm's group always lies in front of tailored maps
    int Material = Clear;
    int Tone = 0;
    float Light = 0;
    float Depth = -1000; // towards the viewer
    int Group = -1;
    uint8_t Layer = 0;
    int Bone = -1;
    int Accent = 0; // tones added after the light is worked out: a fold, a rivet, a crease
    Surface Finish = Surface::Plain;
    int GrainX = 0, GrainY = 0; // its place in the pattern of its surface
    bool Fixed = false;         // drawn by hand: its tone is not touched any more
    bool Tailored = false;      // drawn by hand, but takes shadows, lines and rims as cloth does
    bool TakesLight() const { return IsForm() && (!Fixed || Tailored); }
    bool IsForm() const { return Material >= 0; }

    static Cell ByHand(int material, int tone, float depth, int group, uint8_t layer)
    {
        return {.Material = material, .Tone = tone, .Depth = depth, .Group = group, .Layer = layer, .Fixed = true};
    }
};

// A field of cells around the figure's origin, rows from the top like every picture.
struct Canvas {
    int Left = 0, Top = 0; // the picture coordinates of cell (0, 0): x to the right, y UP from the ground
    int Width = 0, Height = 0;
    std::vector<Cell> Cells;

    bool Contains(int x, int y) const { return x >= 0 && y >= 0 && x < Width && y < Height; }
    const Cell& Get(int x, int y) const
    {
        static const Cell clear;
        return Contains(x, y) ? Cells[size_t(y) * Width + x] : clear;
    }
    Cell& At(int x, int y) { return Cells[size_t(y) * Width + x]; }
};

// The path of a ribbon in one frame.
using RibbonPath = std::vector<Vec>;

// Solids, pixel maps and ribbons, placed for one frame and seen from the front.
class Scene {
public:
    // A worn piece is drawn together with the body, so that arms and legs cover it where they should; its own sheet then
    // takes only the cells of its layer. Grow makes the body's solids thicker, for other clothes that are not drawn.
    struct Wear {
        uint8_t Layer = 0;
        int FirstMaterial = 0;      // place of the skin's colours in the list that the scene is drawn with
        float Grow[1 + Limbs] = {}; // trunk, left arm, right arm, left leg, right leg
    };
    void Add(const Skin& skin, const std::vector<Bone>& bones, const Pose& pose, const Wear& wear,
        const std::vector<RibbonPath>& ribbons);

    // How many times larger than usual the figure is drawn. Set this before anything is added.
    float Zoom = 1;
    int Only = -1; // a bone: shows only what hangs on it

    // The trail of a moving part: the part itself at a moment shortly before, thinner and lighter the older it is.
    void AddTrail(const Skin& skin, const std::vector<Bone>& bones, int part, float age, const Wear& wear);

    // Makes room in the picture for a point that is drawn later.
    void Include(Vec point) { room.push_back(point); }

    // Above 0, only this layer and its surroundings are drawn.
    uint8_t Wanted = 0;

    Canvas Draw(const std::vector<Material>& materials) const;

private:
    struct Stamp {
        PixelMap Map;
        int X = 0, Y = 0; // top left corner, y up
        float Depth = 0;
        int Group = 0;
        uint8_t Layer = 0;
    };
    struct Crease {
        Vec From, To;
        int Group;
    };
    struct Stroke {
        RibbonPath Path;
        float Thick, ThickEnd;
        int Material;
        uint8_t Layer;
    };

    void Place(const Solid& solid, const Skin& skin, const std::vector<Bone>& bones, const Wear& wear);
    void Place(PixelMap map, Vec middle, float depth, int group, const Wear& wear);
    void AddMaps(const Skin& skin, const std::vector<Bone>& bones, const Pose& pose, const Wear& wear);
    void AddExtremities(const Skin& skin, const std::vector<Bone>& bones, const Pose& pose, const Wear& wear);
    void AddCreases(const std::vector<Bone>& bones, const Wear& wear);
    bool Shows(const Skin& skin, int bone) const { return Only < 0 || skin.Body.Carries(Only, bone); }
    bool IsNearStamp(float x, float y) const;
    void DrawForms(Canvas& canvas) const;
    void DrawCreases(Canvas& canvas) const;
    void DrawStamps(Canvas& canvas) const;
    void DrawStrokes(Canvas& canvas, const std::vector<Material>& materials) const;

    std::vector<Form> forms;
    std::vector<Stamp> stamps;
    std::vector<Stroke> strokes;
    std::vector<Crease> creases;
    std::vector<Vec> room;
};

// The trace of a blow in the air: a band from where the striking end was to where it is, behind everything else.
struct Swoosh {
    struct Point {
        Vec Tip, Inner;
    };
    std::vector<Point> Path; // oldest first
    int Material = 0;
    uint8_t Layer = 0;
    bool IsHeavy = false; // short and fat, with a bright rim and a tail of streaks
};
void Paint(Canvas& canvas, const Swoosh& swoosh);

// Removes the two or three pixels of a worn piece that would peep out between an arm and a chin.
void RemoveSpecks(Canvas& canvas);

// Gives a cell the surface of the form that it shows at this point: folds, strands, scales, glints.
void Roughen(Cell& cell, const Form& form, Vec point, float zoom);

// Lets fur and rags stick out of the silhouette.
void Fray(Canvas& canvas);

// Draws iced biscuits, which are flat: a baked side, a line of icing along the edge, pores.
void Ice(Canvas& canvas, float zoom);

// Turns forms into pixel art: tones, clusters, shadows, inner lines, rims, outline.
void Paint(Canvas& canvas, const std::vector<Material>& materials, float zoom);

// For the moment of a hit: makes all but the outline nearly white.
void Flash(Canvas& canvas, const std::vector<Material>& materials);
void Dim(Canvas& canvas, const std::vector<Material>& materials); // makes it a tone darker

}
