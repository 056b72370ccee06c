/*
 * Reads skeletons and poses from YAML, blends two poses, and turns a pose into placed bones.
 * Reading changes just the values that a node names, so one pose can be read on top of another.
 * Poses are written for a reference body, and BonePlacer scales their hip, hand and foot positions
 * to the limbs of the actual body. It places the trunk first, then the limbs that hang on it, then
 * the skeleton's own joints, and finally rolls and resizes the whole. Here x and y lie in the
 * picture, with y upwards, and z is depth.
 */
#include "FigurePose.h"

#include <stdexcept>

namespace Figure {

// A name's place in this list is its bone's number. PlaceArm and PlaceLeg count on the order
// within a limb, and on left before right.
const std::array<const char*, Skeleton::Standard> Skeleton::Names
    = {"pelvis", "chest", "head", "leftArm", "leftForeArm", "leftHand", "rightArm", "rightForeArm", "rightHand", "leftThigh",
        "leftShin", "leftFoot", "rightThigh", "rightShin", "rightFoot"};

namespace {

void Take(const YAML::Node& node, float& value)
{
    if (node)
        value = node.as<float>();
}

// [x, y] or [x, y, z]; what is missing keeps its value.
void Take(const YAML::Node& node, Vec& value)
{
    if (!node)
        return;
    if (!node.IsSequence() || node.size() < 2 || node.size() > 3)
        throw YAML::RepresentationException(node.Mark(), "expected [x, y] or [x, y, z]");
    value.x = node[0].as<float>();
    value.y = node[1].as<float>();
    if (node.size() == 3)
        value.z = node[2].as<float>();
}

// The middle joint of an arm or a leg that reaches from start towards target, bent towards hint.
struct Bent {
    Vec Middle, End;
};
// Splits the triangle of both bones and the line to the target into two right-angled ones. With
// bones of 10 and 8 and a target 12 away, along is (100 - 64 + 144) / 24 = 7.5 and aside is about
// 6.6. A target out of reach is approached as far as the limb allows, so End may differ from it.
Bent Reach(Vec start, Vec target, float upper, float lower, Vec hint)
{
    const Vec line = target - start;
    const Vec ahead = Unit(line);
    // The lower bound prevents a division by zero. The upper one keeps a slight bend, from which
    // PlaceArm can tell where the elbow points.
    const float distance = std::clamp(Length(line), std::abs(upper - lower) + 0.5f, (upper + lower) * 0.999f);
    const float along = (upper * upper - lower * lower + distance * distance) / (2 * distance);
    const float aside = std::sqrt(std::max(0.f, upper * upper - along * along));
    // Without its part along the limb, the hint is at right angles to it, and the bones keep their
    // lengths.
    const Vec bend = Unit(hint - ahead * Dot(hint, ahead));
    return {start + ahead * along + bend * aside, start + ahead * distance};
}

// Moves the end of a limb on an arc round its joint, not in a straight line.
Vec Swing(Vec a, Vec b, float t)
{
    constexpr float Spin = 8; // if the depth changes by more than this, the whole body turns
    if (std::abs(a.z - b.z) > Spin) {
        // The arc now lies in the ground plane, with z in the place of y. Both depths passed on
        // are 0, so this recurses just once.
        const Vec round = Swing({a.x, a.z, 0}, {b.x, b.z, 0}, t);
        return {round.x, Mix(a.y, b.y, t), round.y};
    }
    const float from = std::atan2(a.y, a.x) / Degrees;
    // Takes the shorter way round: from 170 to -170 degrees is a turn of 20, not of -340.
    const float turn = std::remainder(std::atan2(b.y, b.x) / Degrees - from, 360.f);
    const Vec way = Turned({Mix(std::hypot(a.x, a.y), std::hypot(b.x, b.y), t), 0, 0}, from + turn * t);
    return {way.x, way.y, Mix(a.z, b.z, t)};
}

// A direction on the ground: 0 degrees is along x, 90 is along z.
Vec Facing(float turn)
{
    return {std::cos(turn * Degrees), 0, std::sin(turn * Degrees)};
}
// A direction that is upright at 0 degrees and tips towards x as the angle grows, which is against
// the sense of Turned.
Vec Leaning(float lean)
{
    return {std::sin(lean * Degrees), std::cos(lean * Degrees), 0};
}

}

void Skeleton::Read(const YAML::Node& node)
{
    const std::pair<const char*, float*> lengths[]
        = {{"hips", &Hips}, {"shoulders", &Shoulders}, {"spine", &Spine}, {"chest", &Chest}, {"neck", &Neck}, {"head", &Head},
            {"upperArm", &UpperArm}, {"foreArm", &ForeArm}, {"thigh", &Thigh}, {"shin", &Shin}, {"ankle", &Ankle}};
    for (const auto& [name, value] : lengths)
        Take(node[name], *value);
    // A value that can't be converted is ignored here, while a bad length above throws.
    OwnPoses = node["ownPoses"].as<bool>(OwnPoses);
    Take(node["slope"], Slope);
    Size = node["size"].as<float>(Size);
    for (const YAML::Node& entry : node["joints"]) {
        Joint joint;
        joint.Name = entry["name"].as<std::string>();
        joint.Parent = entry["on"].as<std::string>("pelvis");
        Take(entry["at"], joint.At);
        Take(entry["length"], joint.Length);
        Take(entry["angle"], joint.Angle);
        joint.Free = entry["free"].as<bool>(false);
        // Joints are added to those already there. Their order gives their bone numbers and the
        // order in which they are placed.
        Joints.push_back(joint);
    }
}

// Standard names come first, so a joint of the same name would not be found. A misspelt parent
// passes Read and throws only when it is looked up here.
int Skeleton::Find(const std::string& bone) const
{
    for (int i = 0; i < Standard; ++i)
        if (bone == Names[i])
            return i;
    for (size_t i = 0; i < Joints.size(); ++i)
        if (bone == Joints[i].Name)
            return Standard + int(i);
    throw std::runtime_error("no bone is called \"" + bone + "\"");
}

// Climbs from the other bone through its parents, which must not form a circle. The climb ends at
// a standard bone, so the chest carries a joint on the chest but not the head.
bool Skeleton::Carries(int bone, int other) const
{
    return other == bone || (other >= Standard && Carries(bone, Find(Joints[other - Standard].Parent)));
}

void Pose::Read(const YAML::Node& node)
{
    const std::pair<const char*, float*> angles[] = {{"turn", &Turn}, {"twist", &Twist}, {"lean", &Lean}, {"bend", &Bend},
        {"roll", &Roll}, {"head", &Head}, {"nod", &Nod}, {"stretch", &Stretch}, {"leftArmSize", &ArmSize[Left]},
        {"rightArmSize", &ArmSize[Right]}, {"leftLegSize", &LegSize[Left]}, {"rightLegSize", &LegSize[Right]},
        {"leftWrist", &Wrist[Left]}, {"rightWrist", &Wrist[Right]}};
    for (const auto& [name, value] : angles)
        Take(node[name], *value);
    const std::pair<const char*, Vec*> points[]
        = {{"hip", &Hip}, {"leftHand", &Hand[Left]}, {"rightHand", &Hand[Right]}, {"leftElbow", &Elbow[Left]},
            {"rightElbow", &Elbow[Right]}, {"leftKnee", &Knee[Left]}, {"rightKnee", &Knee[Right]}, {"lift", &Lift}};
    for (const auto& [name, value] : points)
        Take(node[name], *value);

    // leftFoot: [x, y, toes] on the ground; leftLeg: [x, y, toes] from the hip.
    const char* names[2][2] = {{"leftFoot", "leftLeg"}, {"rightFoot", "rightLeg"}};
    const char* depths[2] = {"leftFootDepth", "rightFootDepth"};
    for (int side : {Left, Right}) {
        // If a node has both forms, the one from the hip is read last and wins.
        for (int fromHip : {0, 1})
            if (const YAML::Node foot = node[names[side][fromHip]]) {
                Foot[side].x = foot[0].as<float>();
                Foot[side].y = foot[1].as<float>();
                // Toes left out go back to 0, whereas the depth keeps its value unless its own key
                // is given.
                Toes[side] = foot.size() > 2 ? foot[2].as<float>() : 0;
                FootFromHip[side] = fromHip;
            }
        Take(node[depths[side]], Foot[side].z);
    }
    // An empty entry clears a face that was read earlier.
    if (const YAML::Node face = node["face"])
        Face = face.IsNull() ? "" : face.as<std::string>();
    for (const auto& joint : node["joints"]) {
        const std::string name = joint.first.as<std::string>();
        // The shift is stored under names of its own, so "tail: [20, 3, 1]" gives tail, tail.x and
        // tail.y, and Between blends them like angles. A plain angle sets the shift back to 0.
        const bool isMoved = joint.second.IsSequence(); // [angle, x, y]
        Joints[name] = (isMoved ? joint.second[0] : joint.second).as<float>();
        Joints[name + ".x"] = isMoved ? joint.second[1].as<float>() : 0;
        Joints[name + ".y"] = isMoved ? joint.second[2].as<float>() : 0;
    }
    for (const auto& joint : node["loose"]) {
        // The angle comes first, then x and y.
        const auto told = joint.second.as<std::array<float, 3>>();
        Loose[joint.first.as<std::string>()] = {told[0], {told[1], told[2], 0}};
    }
}

bool Pose::Shows(const std::string& word) const
{
    // All words must hold. Splitting comes before the test for a minus, which thus negates one
    // word and not the rest.
    if (const size_t blank = word.find(' '); blank != std::string::npos)
        return Shows(word.substr(0, blank)) && Shows(word.substr(blank + 1));
    if (word.starts_with('-'))
        return !Shows(word.substr(1));
    // The blanks let whole words match only: "shout" is not found in "shouting".
    return (" " + Face + " ").find(" " + word + " ") != std::string::npos;
}

Pose Pose::Between(const Pose& a, const Pose& b, float t)
{
    // What is not mixed below, such as Face, Loose and FootFromHip, switches at the half.
    Pose result = t < 0.5f ? a : b;
    // Angles are mixed as plain numbers, so a turn from 350 to 10 passes through 180.
    for (float Pose::*angle :
        {&Pose::Turn, &Pose::Twist, &Pose::Lean, &Pose::Bend, &Pose::Roll, &Pose::Head, &Pose::Nod, &Pose::Stretch})
        result.*angle = Mix(a.*angle, b.*angle, t);
    result.Hip = Mix(a.Hip, b.Hip, t);
    result.Lift = Mix(a.Lift, b.Lift, t);
    for (int side : {Left, Right}) {
        result.Hand[side] = Swing(a.Hand[side], b.Hand[side], t);
        result.Elbow[side] = Mix(a.Elbow[side], b.Elbow[side], t);
        result.Knee[side] = Mix(a.Knee[side], b.Knee[side], t);
        result.Wrist[side] = Mix(a.Wrist[side], b.Wrist[side], t);
        result.ArmSize[side] = Mix(a.ArmSize[side], b.ArmSize[side], t);
        result.LegSize[side] = Mix(a.LegSize[side], b.LegSize[side], t);
        result.Toes[side] = Mix(a.Toes[side], b.Toes[side], t);
        // Brings both feet into the result's frame of reference before they are mixed. With the
        // hip at (2, 30), a foot at (5, -30) from the hip is at (7, 0) on the ground. Depth stays
        // out of this, as it does in PlaceLeg.
        const auto foot = [&](const Pose& pose) {
            Vec point = pose.Foot[side];
            if (pose.FootFromHip[side] != result.FootFromHip[side]) {
                const float sign = pose.FootFromHip[side] ? 1 : -1;
                point = point + Vec{pose.Hip.x * sign, pose.Hip.y * sign, 0};
            }
            return point;
        };
        // A foot told from the hip swings round it. One on the ground moves straight, and stays
        // put if both poses agree.
        result.Foot[side] = result.FootFromHip[side] ? Swing(foot(a), foot(b), t) : Mix(foot(a), foot(b), t);
    }
    // A joint that one pose doesn't mention counts as 0 there: 40 degrees in b alone are 10 at t =
    // 0.25.
    for (const auto& [joint, angle] : a.Joints) {
        const auto other = b.Joints.find(joint);
        result.Joints[joint] = Mix(angle, other == b.Joints.end() ? 0 : other->second, t);
    }
    for (const auto& [joint, angle] : b.Joints)
        if (!a.Joints.contains(joint))
            result.Joints[joint] = angle * t;
    return result;
}

namespace {

// Places the bones of one body in one pose. Each step stands on the bones of those before it.
class BonePlacer {
public:
    BonePlacer(const Pose& pose, const Skeleton& body, const Skeleton& reference)
        : pose(pose)
        , body(body)
        , legs(body.OwnPoses ? 1 : body.Legs() / reference.Legs())
        , arms(body.OwnPoses ? 1 : body.Arms() / reference.Arms())
        , hip(pose.Hip * legs)
        , bones(Skeleton::Standard + body.Joints.size())
    {
    }

    // Can be called once, since it moves the bones out.
    std::vector<Bone> Place()
    {
        PlaceTrunk();
        for (Side side : {Left, Right}) {
            PlaceArm(side);
            PlaceLeg(side);
        }
        // A joint reads its parent's bone, so parents must be listed before their children.
        for (size_t i = 0; i < body.Joints.size(); ++i)
            bones[Skeleton::Standard + i] = Placed(body.Joints[i]);
        if (pose.Roll != 0)
            Roll();
        // Comes last, because hip, which Roll turns about, is not resized.
        Resize();
        return std::move(bones);
    }

private:
    void PlaceTrunk();
    void PlaceArm(Side side);
    void PlaceLeg(Side side);
    Axes FootOf(Side side) const;
    Bone Placed(const Skeleton::Joint& joint) const;
    void Roll();
    void Resize();

    const Pose& pose;
    const Skeleton& body;
    // These must be declared before hip, whose initializer uses legs.
    const float legs, arms; // their length in this body, to that in the reference body
    const Vec hip;
    Vec chestUp, neck;
    std::vector<Bone> bones;
};

float SignOf(Side side)
{
    return side == Left ? -1 : 1;
}

// The hips, a spine that leans, a chest that bends further, and the head.
void BonePlacer::PlaceTrunk()
{
    const float stretch = pose.Stretch;
    // The bend builds up along the back: with Lean 20 and Bend 10, the hips tip by 10, the spine
    // by 20 and the chest by 30.
    const Vec spineUp = Leaning(pose.Lean), hipsUp = Leaning(pose.Lean * 0.5f);
    chestUp = Leaning(pose.Lean + pose.Bend);
    bones[Pelvis] = {hip, Axes::Along(hipsUp, Facing(pose.Turn)), body.Spine * stretch, 1, stretch};
    const Vec chestFrom = hip + spineUp * bones[Pelvis].Length;
    bones[ChestBone] = {chestFrom, Axes::Along(chestUp, Facing(pose.Turn + pose.Twist)), body.Chest * stretch, 1, stretch};
    neck = bones[ChestBone].End();

    // Head counts the other way than Leaning, hence the minus. The share of chestUp lets the head
    // follow the chest in part.
    const Vec headUp = Unit(Leaning(-pose.Head) + chestUp * 0.6f);
    bones[HeadBone] = {neck + chestUp * body.Neck + headUp * body.Head, Axes().Turn(pose.Head), 0};
}

void BonePlacer::PlaceArm(Side side)
{
    const float size = pose.ArmSize[side], upper = body.UpperArm * size, lower = body.ForeArm * size;
    const Vec shoulder = neck + chestUp * -body.Slope + bones[ChestBone].Turn.Z * (SignOf(side) * body.Shoulders);
    // The hand is told from the neck, not from the shoulder, so turning the chest moves the
    // shoulder but not the target.
    const Bent arm = Reach(shoulder, neck + pose.Hand[side] * arms, upper, lower, pose.Elbow[side]);
    const Vec elbowIn = Unit(arm.Middle - Mix(shoulder, arm.End, 0.5f)) * -1;
    Bone* const placed = &bones[FirstArm + side * BonesInLimb];
    // Size swells a limb more towards its end: at size 2, the upper arm gets 1.3, the forearm 1.8
    // and the hand 2.
    placed[0] = {shoulder, Axes::Along(arm.Middle - shoulder, elbowIn), upper, Mix(1, size, 0.3f)};
    placed[1] = {arm.Middle, Axes::Along(arm.End - arm.Middle, elbowIn), lower, Mix(1, size, 0.8f)};
    placed[2] = {arm.End, placed[1].Turn.Turn(pose.Wrist[side]), 3, size};
}

// Toes point where the hips face, but keep closer to the picture's plane.
Axes BonePlacer::FootOf(Side side) const
{
    // A turn of 45 degrees gives 30 and one of 135 gives 150, while 0, 90 and 180 stay as they
    // are.
    const Vec ahead = Facing(pose.Turn - 15 * std::sin(2 * pose.Turn * Degrees));
    const float pitch = pose.Toes[side] * Degrees;
    Axes foot;
    foot.X = ahead * std::cos(pitch) + Vec{0, std::sin(pitch), 0};
    foot.Y = ahead * -std::sin(pitch) + Vec{0, std::cos(pitch), 0};
    foot.Z = Cross(foot.X, foot.Y);
    return foot;
}

void BonePlacer::PlaceLeg(Side side)
{
    const float size = pose.LegSize[side], upper = body.Thigh * size, lower = body.Shin * size;
    const Axes foot = FootOf(side);
    Vec sole = pose.Foot[side] * legs;
    // Adds no depth, so z is told from the same plane in both forms.
    if (pose.FootFromHip[side])
        sole = sole + Vec{hip.x, hip.y, 0};
    // Goes up and back along the tilted foot's own axes, so the ankle shifts as the toes pitch.
    const Vec ankle = sole + foot.Y * body.Ankle - foot.X * 1.2f;
    const Vec socket = hip + bones[Pelvis].Turn.Z * (SignOf(side) * body.Hips);
    const Vec bend = pose.Knee[side];
    // The knee's hint is relative to where the hips face: x ahead, y up, z sideways. The elbow's
    // hint is used as it stands.
    const Vec knee = Facing(pose.Turn) * bend.x + Vec{0, bend.y, 0} + Facing(pose.Turn + 90) * bend.z;
    const Bent leg = Reach(socket, ankle, upper, lower, knee);
    const Vec kneeOut = Unit(knee);
    Bone* const placed = &bones[FirstLeg + side * BonesInLimb];
    placed[0] = {socket, Axes::Along(leg.Middle - socket, kneeOut), upper, Mix(1, size, 0.3f)};
    placed[1] = {leg.Middle, Axes::Along(leg.End - leg.Middle, kneeOut), lower, Mix(1, size, 0.8f)};
    placed[2] = {leg.End, foot, -body.Ankle, size}; // its end is the sole
}

// Returns the bone of one of the skeleton's own joints.
Bone BonePlacer::Placed(const Skeleton::Joint& joint) const
{
    const Bone& parent = bones[body.Find(joint.Parent)];
    const auto told = [&](const char* part) {
        const auto found = pose.Joints.find(joint.Name + part);
        return found == pose.Joints.end() ? 0 : found->second;
    };
    // The shift is meant in the picture's directions, so it is turned back here by what Roll will
    // add.
    const Vec moved = Turned({told(".x"), told(".y"), 0}, -pose.Roll);
    // A free joint ignores its parent's turn but still starts from its parent's place.
    Bone bone{parent.At(joint.At) + moved, (joint.Free ? Axes() : parent.Turn).Turn(joint.Angle + told("")), joint.Length};
    if (const auto loose = pose.Loose.find(joint.Name); loose != pose.Loose.end()) {
        // A loose joint has its final place in the picture, so what Roll and Resize will do is undone here.
        const Vec place = hip + Turned(loose->second.At * (1 / body.Size) - hip, -pose.Roll);
        // Depth still comes from the parent. With Size 2 and no roll, a place of 40 becomes 20
        // here and 40 again in Resize.
        bone.Origin = {place.x, place.y, bone.Origin.z};
        bone.Turn = Axes().Turn(loose->second.Angle - pose.Roll);
    }
    return bone;
}

// Turns the body in the picture's plane about the hip, which stays where it is.
void BonePlacer::Roll()
{
    for (Bone& bone : bones) {
        bone.Origin = hip + Turned(bone.Origin - hip, pose.Roll);
        bone.Turn = bone.Turn.Turn(pose.Roll);
    }
}

// Scales from the origin, so whatever stands at height 0 stays there.
void BonePlacer::Resize()
{
    for (Bone& bone : bones) {
        bone.Origin = bone.Origin * body.Size;
        bone.Length *= body.Size;
        bone.Swell *= body.Size;
    }
}

}

std::vector<Bone> Pose::Place(const Skeleton& body, const Skeleton& reference) const
{
    return BonePlacer(*this, body, reference).Place();
}

}
