/*
 * Loads a figure, or a thing that a figure wears, from a YAML file and its includes. Read gathers
 * skin, poses and looks, but only collects the clips; Load turns those into frames once all files
 * are read, so a clip may use a pose from any of them. After that the doubles get their clips,
 * ranges are set and walks are timed. Sprites are numbered last, when no more frames are added. A
 * worn thing starts with the body and clips of its wearer, which Shared loads once and keeps.
 */
#include "FigureSource.h"

#include <stdexcept>

namespace Figure {

namespace {

constexpr float HitSwell = 1.2f;
constexpr float FlashTime = 0.03f; // seconds

// A frame that flashes does so for its first moment; the rest of its time it shows in its own colours.
void SplitFlashes(std::vector<Frame>& frames)
{
    // Going backwards, an inserted frame is not visited again, and the indexes still to come stay
    // valid.
    for (int i = int(frames.size()) - 1; i >= 0; --i) {
        // Below 0.045 seconds a frame is not split, as hardly any time would be left for its own
        // colours. One of 0.1 becomes 0.03 and 0.07.
        if (!frames[i].Flash || frames[i].Hold < FlashTime * 1.5f)
            continue;
        Frame rest = frames[i];
        // The hit, the switch and the messages stay with the first part, or they would happen
        // twice. Strike and Range remain in both.
        rest.Flash = rest.Hit = rest.Switch = false;
        rest.Messages.clear();
        rest.Hold -= FlashTime;
        frames[i].Hold = FlashTime;
        // Frames that repeat this one are to show its second part, in its own colours: after a
        // split of frame 2, an Again of 2 becomes 3. Later frames move up by one too, and -1
        // stays.
        for (Frame& frame : frames)
            frame.Again += frame.Again >= i;
        frames.insert(frames.begin() + i + 1, rest);
    }
}

// Sets how far the striking frames of each clip reach, from a list in their order. Its last number holds for all further frames.
void PinRanges(std::vector<Clip>& clips, const YAML::Node& ranges)
{
    for (Clip& clip : clips) {
        if (!ranges || !ranges[clip.Name])
            continue;
        // With the list 20, 30 three striking frames get 20, 30 and 30. Frames with a box are
        // skipped and use up no number.
        const auto pinned = ranges[clip.Name].as<std::vector<float>>();
        size_t next = 0;
        for (Frame& frame : clip.Frames)
            if (!frame.Strike.empty() && !frame.Box)
                frame.Range = pinned.at(std::min(next++, pinned.size() - 1));
    }
}

}

bool Clip::Moves() const
{
    return std::any_of(Frames.begin(), Frames.end(), [](const Frame& f) { return f.Stand.Lift.x != 0 || f.Stand.Lift.y != 0; });
}

Source Source::Load(const std::filesystem::path& file)
{
    Source source;
    source.Name = file.filename().string();
    // Everything from the first dot on is dropped, so "Knight.figure.yaml" gives "Knight". A
    // "name" in the file replaces it.
    source.Name = source.Name.substr(0, source.Name.find('.'));
    const Forge::Palette palette = Forge::Palette::Load(Forge::FindPalette(file));
    source.Read(file, palette);
    for (const YAML::Node& clip : source.unread)
        source.ReadClip(clip);
    source.unread.clear();
    source.CastDoubles();
    // Only the file itself is asked for ranges, not its includes. Doubles already have their clips
    // here, so a list holds for them as well.
    PinRanges(source.Clips, YAML::LoadFile(file.string())["ranges"]);
    if (source.Walks > 0)
        source.KeepStep();
    int sprite = 0;
    // A repeated frame takes the sprite of an earlier one, which already has its number: new, new,
    // again 0 gives 0, 1, 0.
    for (Clip& clip : source.Clips)
        for (Frame& frame : clip.Frames)
            frame.Sprite = frame.Again < 0 ? sprite++ : clip.Frames[frame.Again].Sprite;
    return source;
}

std::shared_ptr<const Source> Source::Shared(const std::filesystem::path& file)
{
    static std::map<std::filesystem::path, std::shared_ptr<const Source>> known;
    // The canonical path makes different spellings of one file share one entry. The reference
    // outlasts a nested call for a wearer, because a std::map doesn't move its entries. If Load
    // throws, the entry stays empty and the next call tries again.
    std::shared_ptr<const Source>& source = known[std::filesystem::weakly_canonical(file)];
    if (!source)
        source = std::make_shared<Source>(Load(file));
    return source;
}

void Source::Read(const std::filesystem::path& file, const Forge::Palette& palette)
{
    const YAML::Node node = YAML::LoadFile(file.string());
    try {
        // Includes are read first, so that what this file says replaces what they said.
        for (const YAML::Node& other : node["include"])
            Read(file.parent_path() / other.as<std::string>(), palette);
        // This replaces the body and the clips as a whole, so it has to come before the
        // proportions and pictures of this file.
        if (const YAML::Node wearer = node["wornBy"]) {
            Wearer = Shared(file.parent_path() / wearer.as<std::string>());
            Look.Body = Wearer->Look.Body;
            Clips = Wearer->Clips;
        }
        if (node["name"])
            Name = node["name"].as<std::string>();
        if (node["clipsName"])
            Storage = node["clipsName"].as<std::string>();
        if (node["slot"])
            Slot = node["slot"].as<std::string>();
        if (node["doubles"])
            Doubles = node["doubles"].as<std::vector<std::string>>();
        if (node["statusRows"])
            StatusRows = node["statusRows"].as<bool>();
        if (node["onGround"])
            OnGround = node["onGround"].as<bool>();
        Chars = node["chars"].as<bool>(Chars);
        if (node["crescent"])
            CrescentWidth = node["crescent"].as<float>();
        if (node["walks"])
            Walks = node["walks"].as<float>();
        // The proportions go before the skin, which looks up bones in this body and sets shoes by
        // its ankle.
        if (node["proportions"])
            Look.Body.Read(node["proportions"]);
        Look.Read(node, palette);
        // A figure gets this colour once, even if it has includes. A worn thing gets none here and
        // must bring a colour "swoosh" if it names a bone for it.
        if (!Wearer && SwooshMaterial < 0)
            SwooshMaterial = Look.AddMaterial("swoosh", YAML::Node("swoosh"), palette);
        if (const YAML::Node bone = node["swoosh"]) {
            SwooshBone = Look.Body.Find(bone.as<std::string>());
            SwooshMaterial = Look.FindMaterial("swoosh");
        }
        ReadPoses(node["poses"]);
        for (const YAML::Node& clip : node["clips"])
            unread.push_back(clip);
        ReadLooks(node["looks"], palette);
        // The clips of this file are still unread at this point, so pictures are chosen from those
        // of the wearer.
        if (node["pictures"])
            ChoosePictures(node["pictures"]);
    } catch (const YAML::Exception& error) {
        // The new error is no YAML::Exception, so an including file doesn't wrap it again, and the
        // message names the file where the fault lies.
        throw std::runtime_error(file.string() + ": " + error.what());
    }
}

// Gives each double all clips of the figure, in the same order. A clip that the double has of its own replaces the figure's.
void Source::CastDoubles()
{
    // Three lists are at work: "told" still has the clips that doubles have of their own, "plain"
    // only those of the figure, and Clips grows while both are searched. A double's clip whose
    // name the figure lacks is dropped.
    const std::vector<Clip> told = Clips;
    std::erase_if(Clips, [](const Clip& clip) { return !clip.Double.empty(); });
    const std::vector<Clip> plain = Clips;
    for (const std::string& name : Doubles)
        for (const Clip& clip : plain) {
            const auto own
                = std::ranges::find_if(told, [&](const Clip& each) { return each.Name == clip.Name && each.Double == name; });
            Clip& played = Clips.emplace_back(own == told.end() ? clip : *own);
            played.Double = name;
            for (Frame& frame : played.Frames)
                frame.Stand.Face += " " + name;
        }
}

// Times each walk so that the feet don't slide on the ground: long legs take longer steps, which need more time.
void Source::KeepStep()
{
    constexpr float Fastest = 0.65f, Slowest = 1.7f; // beyond these a walk flickers or sticks
    // The stride is measured against a standard skeleton of size 1. For a body with poses of its
    // own, only the size counts.
    const float stride = Look.Body.Size * (Look.Body.OwnPoses ? 1 : Look.Body.Legs() / Skeleton().Legs());
    for (Clip& clip : Clips) {
        if (clip.Ground <= 0)
            continue;
        // A clip with Ground 30 and a stride of 1.2 in a figure that walks 40 gets 0.9 times its
        // holds. Load calls this only if Walks is above 0, which the division needs.
        const float slower = std::clamp(clip.Ground * stride / Walks, Fastest, Slowest);
        for (Frame& frame : clip.Frames)
            frame.Hold *= slower;
        // In the example Ground becomes 30 * 1.2 / 0.9 = 40, the same as Walks; only where the
        // factor was clamped does it differ.
        clip.Ground *= stride / slower;
    }
}

void Source::ReadPoses(const YAML::Node& node)
{
    for (const auto& entry : node) {
        Pose pose;
        // The pose named by "from" must have been read before, in an include or further up; at()
        // throws otherwise. The new pose starts as a copy, and its own entries change it.
        if (const YAML::Node from = entry.second["from"])
            pose = poses.at(from.as<std::string>());
        pose.Read(entry.second);
        poses[entry.first.as<std::string>()] = pose;
    }
}

void Source::ReadClip(const YAML::Node& node)
{
    Clip clip;
    clip.Name = node["name"].as<std::string>();
    clip.Tag = node["tag"].as<std::string>(clip.Name);
    clip.Double = node["double"].as<std::string>("");
    clip.Loop = node["loop"].as<bool>(false);
    clip.Pace = node["pace"].as<float>(1);
    clip.Ground = node["ground"].as<float>(0);
    for (const YAML::Node& node : node["frames"]) {
        Frame frame;
        if (node["again"]) {
            // The number counts the frames as they are listed in the file, from 0, and must point
            // backwards. That works because flashes are split only after the last frame is read.
            const int again = node["again"].as<int>();
            frame = clip.Frames.at(again);
            frame.Again = again;
            frame.Flash = false;
            frame.Hold = node["hold"].as<float>(frame.Hold);
        } else
            frame = ReadFrame(node, clip.Frames.empty() ? nullptr : &clip.Frames.back());
        clip.Frames.push_back(frame);
    }
    if (clip.Frames.empty())
        throw YAML::RepresentationException(node.Mark(), "a clip needs frames");
    SplitFlashes(clip.Frames);
    // A clip of the same name for the same double is replaced in its place, so the order of clips
    // is kept.
    const auto old = std::find_if(
        Clips.begin(), Clips.end(), [&](const Clip& other) { return other.Name == clip.Name && other.Double == clip.Double; });
    if (old == Clips.end())
        Clips.push_back(clip);
    else
        *old = clip;
}

// A frame takes its named pose, or else that of the frame before, and lists only what differs.
Frame Source::ReadFrame(const YAML::Node& node, const Frame* before) const
{
    const auto pose = [&](const YAML::Node& name) {
        const auto found = poses.find(name.as<std::string>());
        if (found == poses.end())
            throw YAML::RepresentationException(name.Mark(), "no pose has this name");
        return found->second;
    };
    Frame frame;
    if (node["pose"])
        frame.Stand = pose(node["pose"]);
    else if (before)
        frame.Stand = before->Stand;
    // "toward" holds a pose and a share of the way to it. The frame's own entries are read
    // afterwards and so win over the blend.
    if (const YAML::Node toward = node["toward"])
        frame.Stand = Pose::Between(frame.Stand, pose(toward[0]), toward[1].as<float>());
    frame.Stand.Read(node);
    frame.Hold = node["hold"].as<float>(0.1f);
    frame.Hit = node["hit"].IsDefined();
    if (frame.Hit)
        frame.Strike = node["hit"].as<std::string>();
    else if (node["reach"])
        frame.Strike = node["reach"].as<std::string>();
    frame.Switch = node["switch"].as<bool>(false);
    frame.Rush = node["rush"].as<bool>(false);
    // A hit swells by 1.2 unless told otherwise. A frame that only reaches carries on the swell
    // and range of the frame before it; a hit starts with range 0 instead.
    frame.Swell = node["swell"].as<float>(frame.Hit ? HitSwell : before && !frame.Strike.empty() ? before->Swell : 1);
    frame.Range = node["range"].as<float>(before && !frame.Hit && !frame.Strike.empty() ? before->Range : 0);
    frame.Flash = node["flash"].as<bool>(false);
    frame.Dim = node["dim"].as<bool>(false);
    if (node["box"])
        frame.Box = node["box"].as<std::array<float, 4>>();
    if (node["thrust"])
        frame.Thrust = Look.Body.Find(node["thrust"].as<std::string>());
    if (node["swing"])
        frame.Swing = Look.Body.Find(node["swing"].as<std::string>());
    if (node["sound"])
        frame.Messages.push_back({"PlayAudio", node["sound"].as<int>()});
    if (node["shake"])
        frame.Messages.push_back({"ShakeCamera", node["shake"].as<int>()});
    return frame;
}

void Source::ChoosePictures(const YAML::Node& node)
{
    std::vector<Clip> chosen;
    for (const auto& entry : node) {
        const bool part = entry.second.IsSequence(); // [clip, first frame, last frame]
        const std::string clip = (part ? entry.second[0] : entry.second).as<std::string>();
        const auto found = std::find_if(Clips.begin(), Clips.end(), [&](const Clip& each) { return each.Name == clip; });
        if (found == Clips.end())
            throw YAML::RepresentationException(entry.second.Mark(), "the wearer has no such clip");
        chosen.push_back(*found);
        // Frames outside the part are kept and marked as bare, so the clip still has all frames of
        // the wearer's. With [walk, 1, 3] and five frames, 0 and 4 are bare.
        for (size_t i = 0; part && i < chosen.back().Frames.size(); ++i)
            chosen.back().Frames[i].Bare = i < entry.second[1].as<size_t>() || i > entry.second[2].as<size_t>();
        Pictures.push_back(entry.first.as<std::string>());
    }
    Clips = chosen;
}

void Source::ReadLooks(const YAML::Node& node, const Forge::Palette& palette)
{
    for (const auto& row : node) {
        // A look starts as a copy of the figure's colours, so it lists only what changes.
        std::vector<Material> look = Look.Materials;
        for (const auto& change : row.second) {
            Material& material = look[Look.FindMaterial(change.first.as<std::string>())];
            // The count of tones stays that of the figure, so the inks keep their places. For four
            // tones, a look with two gives 0, 0, 0, 1 and one with six gives 0, 1, 3, 5; a single
            // tone takes the last.
            std::vector<Forge::Pixel> tones = Skin::Tones(change.second, palette);
            // If the look has fewer or more tones than the figure, the nearest ones are taken.
            for (size_t i = 0; i < material.Tones.size(); ++i)
                material.Tones[i]
                    = tones[material.Tones.size() < 2 ? tones.size() - 1 : i * (tones.size() - 1) / (material.Tones.size() - 1)];
        }
        Looks[row.first.as<int>()] = look;
    }
}

}
