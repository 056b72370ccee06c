#pragma once
#include "FigureScene.h"

#include <memory>
#include <optional>

namespace Figure {

struct Message {
    std::string Type;
    int Value = 0;
};

struct Frame {
    Pose Stand;
    float Hold = 0.1f;
    bool Hit = false, Switch = false;
    std::string Strike; // the bone that strikes: the attack box reaches to its end, on the hit and while it lasts
    std::optional<std::array<float, 4>> Box; // the attack box, if it doesn't follow Strike: left, bottom, width, height
    float Range = 0;                         // how far the attack box reaches; 0: to the end of the bone
    bool Dim = false;                        // a tone darker: the dead
    bool Flash = false;                      // painted in its lightest tones
    int Thrust = -1;                         // the bone that shoots out and smears
    int Swing = -1;                          // the bone that cuts a crescent on its way from the frame before
    bool Rush = false;                       // lines in the air behind a body that dashes
    float Swell = 1;                         // of the striking bone
    std::vector<Message> Messages;
    bool Bare = false; // a worn piece is not shown in it
    int Again = -1;    // shows the drawing of this earlier frame of its clip
    int Sprite = 0;
};

struct Clip {
    std::string Name, Tag;
    std::string Double; // the figure's double that plays it; empty: the figure itself
    bool Loop = false;
    float Pace = 1;   // how fast it is usually played; ribbons swing by it
    float Ground = 0; // pixels a second that the ground runs backwards below a walk
    std::vector<Frame> Frames;
    bool Moves() const; // returns whether the game shifts its sprites
};

// Everything that a .figure.yaml and the files it includes say.
class Source {
public:
    static Source Load(const std::filesystem::path& file);
    static std::shared_ptr<const Source> Shared(const std::filesystem::path& file); // read only once

    std::string Name;    // HeroNaked, Enemy_4, TankTop
    std::string Storage; // name of the clips' asset; none for a worn piece
    std::string Slot;    // Head, Shirt or Pants of a worn piece
    Skin Look;
    std::vector<Clip> Clips;
    std::vector<std::string> Doubles;           // each plays all clips once more, with its name as a face
    std::map<int, std::vector<Material>> Looks; // palette rows above 0: the same materials in other tones
    int SwooshMaterial = -1;                    // of the swooshes behind blows
    int SwooshBone = -1;                        // a weapon's bone that has a swoosh of its own
    float CrescentWidth = 9;                    // pixels
    bool Chars = false;                         // on fire the figure darkens and keeps some of its colours
    bool StatusRows = false;                    // an enemy's rows 1 to 17: frozen, burning, poisoned, electrified, frenzied
    float Walks = 0;       // pixels a second that the game moves the figure; shared walks are played in step with them
    bool OnGround = false; // no drawing sinks into the street: bodies of all shapes fall with one set of clips
    std::shared_ptr<const Source> Wearer;

    // A weapon is drawn for some clips only, as plain pictures NAME_0, NAME_1... in a sheet of its own.
    std::vector<std::string> Pictures; // by clip

private:
    void Read(const std::filesystem::path& file, const Forge::Palette& palette);
    void ReadPoses(const YAML::Node& node);
    void ReadClip(const YAML::Node& node);
    Frame ReadFrame(const YAML::Node& node, const Frame* before) const;
    void ChoosePictures(const YAML::Node& node);
    void KeepStep();
    void CastDoubles();
    void ReadLooks(const YAML::Node& node, const Forge::Palette& palette);

    std::map<std::string, Pose> poses;
    std::vector<YAML::Node> unread; // clips are read after all poses: a figure may have its own poses in clips that it shares
};

// Draws all frames of all clips, in the order of their sprites. Drawings of a worn piece hold nothing of its wearer.
std::vector<Canvas> DrawFrames(const Source& source);

// One frame, as other pictures use it.
struct View {
    float Zoom = 1;
    int Only = -1;        // a bone: shows only what hangs on it
    bool Alone = false;   // a worn piece as if nobody wore it
    bool Trimmed = false; // without ribbons
    bool Still = false;   // without smears and swooshes
};
Canvas DrawFrame(const Source& source, const Clip& clip, size_t frame, const View& view = {});

// Returns the bones of one frame, placed in the picture.
std::vector<Bone> PlaceFrame(const Source& source, const Frame& frame);

// The attack box of a frame: left, bottom, width, height from the figure's origin.
std::optional<std::array<float, 4>> AttackBox(const Source& source, const Frame& frame);

// The palette rows: row 0 on top, ink 0 is the outline.
std::vector<std::vector<Forge::Pixel>> PaletteRows(const Source& source);
int InkOf(const Cell& cell, const std::vector<Material>& materials);

}
