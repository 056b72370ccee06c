/*
 * Builds a Skin from YAML: its colours, solids, maps, hands and shoes, and ribbons. Colours come
 * first, because what follows stores a colour as its index in Materials. Bones are looked up by
 * name in Body, so a body with its own proportions must be set up before Read is called. One entry
 * on "arm" or another pair of limbs yields a part for either side, and for solids and decals the
 * sideways offset is mirrored to match. Pictures in letters pass through ReadRows, whether they
 * end up in a map or in an extremity. Unknown colours, surfaces and hand shapes throw.
 */
#include "FigureSkin.h"
#include "FigureSketch.h"
#include "Sheet.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

namespace Figure {

namespace {

constexpr int MapGroup = 50; // no line parts two maps, unless one has a group of its own

// The third number may be left out and then comes from "missing"; x and y must both be there once
// the node exists.
Vec ReadVec(const YAML::Node& node, Vec missing = {})
{
    if (!node)
        return missing;
    return {node[0].as<float>(), node[1].as<float>(), node.size() > 2 ? node[2].as<float>() : missing.z};
}

Surface ReadSurface(const YAML::Node& node, Surface missing)
{
    if (!node)
        return missing;
    // The order has to be that of the enum Surface, because the place in this list is cast to it:
    // "fur" stands at 3, which is Surface::Fur.
    constexpr const char* Names[] = {"plain", "cloth", "rags", "fur", "scales", "metal", "sequins", "iced"};
    const auto found = std::find(std::begin(Names), std::end(Names), node.as<std::string>());
    if (found == std::end(Names))
        throw YAML::RepresentationException(node.Mark(), "no surface has this name");
    return Surface(found - std::begin(Names));
}

// Limbs are groups of their own, the trunk with the head is another.
int GroupOf(int bone)
{
    if (bone < FirstArm)
        return 0;
    // The first bone of the second limb gives 1 + BonesInLimb / BonesInLimb = 2, so a whole limb
    // shares one number and its solids can grow together.
    if (bone < Skeleton::Standard)
        return 1 + (bone - FirstArm) / BonesInLimb;
    // Bones beyond the standard ones get a group each, counted on from the last limb.
    return 1 + Limbs + bone - Skeleton::Standard;
}

// Returns whether the bone belongs to an arm or a leg, but is no foot. It then runs downwards, and its z points to the far side.
bool IsLimb(int bone)
{
    // The last bone of each leg is the foot. Hands are the last bones of the arms and still count
    // as limb.
    const bool isFoot = bone >= FirstLeg && (bone - FirstLeg) % BonesInLimb == BonesInLimb - 1;
    return bone >= FirstArm && bone < Skeleton::Standard && !isFoot;
}

bool IsLeft(int bone)
{
    // The range is tested first, because a bone that a figure adds must not be used as an index
    // into the standard names.
    return bone < Skeleton::Standard && std::string(Skeleton::Names[bone]).starts_with("left");
}

}

std::vector<Forge::Pixel> Skin::Tones(const YAML::Node& node, const Forge::Palette& palette)
{
    std::vector<Forge::Pixel> tones;
    if (node.IsSequence()) {
        for (const YAML::Node& name : node)
            tones.push_back(palette.At(name.as<std::string>()));
        return tones;
    }
    // A single name stands for a numbered series: with skin1, skin2 and skin4 in the palette,
    // "skin" gives two tones, as counting ends at the first gap. Without a skin1, the colour
    // called just "skin" is the only tone.
    const std::string name = node.as<std::string>();
    for (int tone = 1; palette.All().contains(name + std::to_string(tone)); ++tone)
        tones.push_back(palette.At(name + std::to_string(tone)));
    if (tones.empty())
        tones.push_back(palette.At(name));
    return tones;
}

int Skin::FindMaterial(const std::string& name) const
{
    for (size_t i = 0; i < Materials.size(); ++i)
        if (Materials[i].Name == name)
            return int(i);
    throw std::runtime_error("no colour of this figure is called \"" + name + "\"");
}

std::vector<int> Skin::Bones(const std::string& name) const
{
    for (const char* pair : {"arm", "foreArm", "hand", "thigh", "shin", "foot"})
        if (name == pair) {
            // "foreArm" becomes "ForeArm" and then "leftForeArm" and "rightForeArm". Other names
            // mean a single bone.
            std::string part = name;
            part[0] = char(std::toupper(part[0]));
            return {Body.Find("left" + part), Body.Find("right" + part)};
        }
    return {Body.Find(name)};
}

int Skin::AddMaterial(const std::string& name, const YAML::Node& value, const Forge::Palette& palette)
{
    Material material;
    material.Name = name;
    const bool detailed = value.IsMap();
    material.Tones = Tones(detailed ? value["tones"] : value, palette);
    if (detailed)
        material.Finish = ReadSurface(value["surface"], Surface::Plain);
    material.Airy = detailed && value["airy"].as<bool>(false);
    // There is one step fewer than tones, as the darkest needs no light. Steps can be given, four
    // tones have fixed ones, and other counts are spread evenly: three tones get about 0.34 and
    // 0.55.
    if (detailed && value["steps"])
        material.Steps = value["steps"].as<std::vector<float>>();
    else if (material.Tones.size() == 4)
        material.Steps = {0.06f, 0.44f, 0.84f};
    else
        for (size_t i = 1; i < material.Tones.size(); ++i)
            material.Steps.push_back(0.12f + 0.65f * float(i) / float(material.Tones.size()));
    // A given list that is too long is cut, and one that is too short is filled up with 0.9.
    material.Steps.resize(material.Tones.size() - 1, 0.9f);

    // A colour read again keeps its place, so that solids, maps and ribbons which already hold its
    // index stay right and simply take the new tones.
    auto place = std::find_if(Materials.begin(), Materials.end(), [&](const Material& m) { return m.Name == name; });
    if (place == Materials.end())
        place = Materials.insert(place, material);
    else
        *place = material;
    const int index = int(place - Materials.begin());

    int ink = 1; // 0 is the outline
    // All colours are numbered anew, since a replaced one may have another count of tones. A first
    // colour with four tones starts at 1 and takes 4 + 3 inks, so the next starts at 8.
    for (Material& each : Materials) {
        each.FirstInk = ink;
        ink += each.Ink(Material::Extras);
    }
    // By now ink is one past the last ink in use, so it may equal ClearIndex but not exceed it.
    if (ink > Forge::Sheet::ClearIndex)
        throw std::runtime_error("too many colours for one palette row");
    return index;
}

void Skin::Read(const YAML::Node& node, const Forge::Palette& palette)
{
    for (const auto& entry : node["colours"])
        AddMaterial(entry.first.as<std::string>(), entry.second, palette);

    for (const YAML::Node& entry : node["solids"])
        ReadSolid(entry);

    // Hands and shoes are listed among the maps; an entry with "shape" takes ready drawings
    // instead of its own rows.
    for (const YAML::Node& entry : node["maps"])
        if (entry["shape"])
            ReadExtremity(entry, palette);
        else
            ReadMap(entry);

    for (const YAML::Node& entry : node["ribbons"]) {
        Ribbon ribbon;
        ribbon.Bone = Body.Find(entry["on"].as<std::string>());
        ribbon.At = ReadVec(entry["at"]);
        ribbon.Length = entry["length"].as<float>(8);
        ribbon.Parts = entry["parts"].as<int>(4);
        // "thick" is one number for the whole ribbon or a pair for its start and its end.
        if (const YAML::Node thick = entry["thick"]) {
            ribbon.Thick = thick.IsSequence() ? thick[0].as<float>() : thick.as<float>();
            ribbon.ThickEnd = thick.IsSequence() ? thick[1].as<float>() : ribbon.Thick;
        }
        ribbon.Stiff = entry["stiff"].as<float>(0);
        ribbon.Rest = ReadVec(entry["rest"], ribbon.Rest);
        ribbon.Weight = entry["weight"].as<float>(1);
        ribbon.Material = FindMaterial(entry["colour"].as<std::string>());
        ribbon.Face = entry["face"].as<std::string>("");
        Ribbons.push_back(ribbon);
    }
}

void Skin::ReadSolid(const YAML::Node& node)
{
    Solid solid;
    if (const YAML::Node radii = node["cone"]) {
        solid.Form = Solid::Cone;
        solid.Radii = radii.as<std::vector<float>>();
        solid.Bulge = node["bulge"].as<std::vector<float>>(std::vector<float>());
        // Bulges that aren't given become 0, and the list is always one longer than the radii.
        solid.Bulge.resize(solid.Radii.size() + 1);
        if (node["to"])
            solid.Other = Body.Find(node["to"].as<std::string>());
        if (const YAML::Node span = node["span"]) {
            solid.From = span[0].as<float>();
            solid.To = span[1].as<float>();
        }
    } else
        for (const auto& [name, form] :
            {std::pair("ball", Solid::Ball), std::pair("box", Solid::Box), std::pair("drum", Solid::Drum)})
            if (const YAML::Node size = node[name]) {
                solid.Form = form;
                solid.Size = ReadVec(size);
            }
    solid.At = ReadVec(node["at"]);
    solid.Angle = node["angle"].as<float>(0);
    solid.Taper = node["taper"].as<float>(1);
    solid.Round = node["round"].as<float>(1);
    solid.Blend = node["blend"].as<float>(1.5f);
    solid.Shade = node["shade"].as<float>(0);
    solid.Face = node["face"].as<std::string>("");
    solid.Cut = node["cut"].as<bool>(false);
    // A cut needs no colour in the file; looking one up would throw for a cut that names none.
    solid.Material = solid.Cut ? 0 : FindMaterial(node["colour"].as<std::string>());
    solid.Paint = node["paint"].as<bool>(false);
    solid.Over = node["over"] ? FindMaterial(node["over"].as<std::string>()) : -1;
    solid.Finish = ReadSurface(node["surface"], Surface::Plain);
    for (int bone : Bones(node["on"].as<std::string>())) {
        Solid placed = solid;
        placed.Bone = bone;
        placed.Group = node["group"].as<int>(GroupOf(bone));
        // The z of a limb bone points to the far side, that of the trunk and the feet does not. So
        // a positive z in the file is kept on the left thigh and the right foot, but negated on
        // the right thigh and the left foot.
        if (IsLeft(bone) != IsLimb(bone))
            placed.At.z = -placed.At.z; // outwards on either side
        Solids.push_back(placed);
    }
}

void Skin::ReadMap(const YAML::Node& node)
{
    // Further faces of a head are the plain one with some letters painted over; so is its back.
    const auto paintOver = [&](const std::string& face, const YAML::Node& over) {
        // Nodes share their data when copied, so only a clone can be changed without changing the
        // plain map. Without "back" and "faces" the inner ReadMap goes no deeper.
        YAML::Node other = YAML::Clone(node);
        other.remove("back");
        other.remove("faces");
        other["face"] = face;
        std::string rows = node["rows"].as<std::string>();
        for (char& letter : rows)
            if (const YAML::Node paint = over[std::string(1, letter)])
                letter = paint.as<char>();
        other["rows"] = rows;
        ReadMap(other);
    };
    if (const YAML::Node over = node["back"])
        paintOver("back", over);
    for (const auto& face : node["faces"])
        paintOver(face.first.as<std::string>(), face.second);

    PixelMap map = ReadRows(node, node["letters"]);
    map.Face = node["face"].as<std::string>("");
    map.At = ReadVec(node["at"]);
    map.Depth = node["depth"].as<float>(3);
    map.Upright = node["upright"].as<bool>(false);
    map.Leans = node["leans"].as<bool>(false);
    map.Decal = node["decal"].as<bool>(false);
    map.Size = node["size"].as<float>(1);
    for (int bone : Bones(node["on"].as<std::string>("head"))) {
        PixelMap& placed = Maps.emplace_back(map);
        placed.Bone = bone;
        // A decal joins the group of the solids it lies on, while other maps share one group, so
        // that a line parts them from the solids but not from each other.
        placed.Group = node["group"].as<int>(map.Decal ? GroupOf(bone) : MapGroup);
        if (map.Decal && IsLeft(bone) != IsLimb(bone))
            placed.At.z = -placed.At.z;
    }
}

// In the drawings, the letters 1 to 4 are tones of "colour", and a to d are tones of "second": a wrap, a sole, nails.
void Skin::ReadExtremity(const YAML::Node& node, const Forge::Palette& palette)
{
    // Loaded on the first call only, from the home of the palette given then; later calls use the
    // same drawings.
    static const YAML::Node shapes = YAML::LoadFile((palette.Home() / "shared/Hands.kit.yaml").string());
    const std::string shape = node["shape"].as<std::string>(), colour = node["colour"].as<std::string>();
    if (!shapes[shape])
        throw YAML::RepresentationException(node.Mark(), "no hand and no shoe is called \"" + shape + "\"");
    YAML::Node letters;
    for (char tone = '1'; tone <= '4'; ++tone) {
        // With the colour "skin" and the second colour "wrap", the letter 2 means "skin.2" and b
        // means "wrap.2". Without a second colour both rows of letters mean the same tones.
        letters[tone] = colour + '.' + tone;
        letters[char(tone - '1' + 'a')] = node["second"].as<std::string>(colour) + '.' + tone;
    }
    Extremity extremity;
    for (const YAML::Node& size : shapes[shape])
        extremity.Drawings.push_back(
            {size["width"].as<float>(), ReadRows(size["straight"], letters), ReadRows(size["slanting"], letters)});
    extremity.Face = node["face"].as<std::string>("");
    extremity.Width = node["width"].as<float>(extremity.Drawings[0].Width);
    for (int bone : Bones(node["on"].as<std::string>())) {
        extremity.Bone = bone;
        extremity.Group = node["group"].as<int>(GroupOf(bone));
        // Among the standard bones from the arms on, only the feet aren't limbs. Without an "at",
        // a foot is set down by the height of the ankle, and a hand of width 6 moves 1.5 along its
        // bone.
        extremity.IsFoot = bone >= FirstArm && bone < Skeleton::Standard && !IsLimb(bone);
        extremity.At = ReadVec(node["at"], extremity.IsFoot ? Vec{0, -Body.Ankle, 0} : Vec{0, extremity.Width * 0.25f, 0});
        Extremities.push_back(extremity);
    }
}

PixelMap Skin::ReadRows(const YAML::Node& node, const YAML::Node& legend) const
{
    PixelMap map;
    // Shapes are drawn first; rows given as text are added below them.
    Sketch sketch = node["draw"] ? Sketch::Draw(node["draw"].as<std::string>()) : Sketch();
    std::vector<std::string>& rows = sketch.Rows;
    std::istringstream text(node["rows"].as<std::string>(""));
    for (std::string row; std::getline(text, row);)
        rows.push_back(row);
    if (node["tailored"].as<bool>(false))
        map.Pattern = node["draw"].as<std::string>();

    // Letters: "skin.3" is the third tone of that colour; a "!" behind it marks a feature that is kept when the map is turned.
    for (const auto& entry : legend) {
        std::string value = entry.second.as<std::string>();
        PixelMap::Letter letter;
        if (value.ends_with("!")) {
            letter.Kept = true;
            value.pop_back();
        }
        if (value == "outline")
            letter.Means = {-2, 0};
        else if (value == "darker" || value == "lighter")
            letter.Means = {PixelMap::Ink::Below, value == "darker" ? -1 : 1};
        else {
            const size_t dot = value.find('.');
            letter.Means.Material = FindMaterial(value.substr(0, dot));
            const int tones = int(Materials[letter.Means.Material].Tones.size());
            // "skin" alone means the lightest tone. Numbers count from 1 and are clamped: with
            // four tones "skin.3" gives index 2, and "skin.9" gives 3.
            letter.Means.Tone
                = dot == std::string::npos ? tones - 1 : std::clamp(std::stoi(value.substr(dot + 1)) - 1, 0, tones - 1);
        }
        map.Letters[entry.first.as<char>()] = letter;
    }
    // Fill gets only the rows, so the letters must be known before it, and the centre below needs
    // the width and height that exist only after it.
    map.Fill(rows);
    const YAML::Node centre = node["centre"];
    // A centre in the file wins over that of the drawing; plain rows turn about their middle. The
    // flip comes last, so "centre" is counted in the picture as written.
    map.CentreX = centre ? centre[0].as<float>() : node["draw"] ? sketch.CentreX : map.Width * 0.5f;
    map.CentreY = centre ? centre[1].as<float>() : node["draw"] ? sketch.CentreY : map.Height * 0.5f;
    return node["flip"].as<bool>(false) ? map.Mirrored() : map;
}

}
