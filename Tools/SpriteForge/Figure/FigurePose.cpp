#include "FigurePose.h"

#include <stdexcept>

namespace Figure {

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
Bent Reach(Vec start, Vec target, float upper, float lower, Vec hint)
{
    const Vec line = target - start;
    const Vec ahead = Unit(line);
    const float distance = std::clamp(Length(line), std::abs(upper - lower) + 0.5f, (upper + lower) * 0.999f);
    const float along = (upper * upper - lower * lower + distance * distance) / (2 * distance);
    const float aside = std::sqrt(std::max(0.f, upper * upper - along * along));
    const Vec bend = Unit(hint - ahead * Dot(hint, ahead));
    return {start + ahead * along + bend * aside, start + ahead * distance};
}

// Moves the end of a limb on an arc round its joint, not in a straight line.
Vec Swing(Vec a, Vec b, float t)
{
    constexpr float Spin = 8; // if the depth changes by more than this, the whole body turns
    if (std::abs(a.z - b.z) > Spin) {
        const Vec round = Swing({a.x, a.z, 0}, {b.x, b.z, 0}, t);
        return {round.x, Mix(a.y, b.y, t), round.y};
    }
    const float from = std::atan2(a.y, a.x) / Degrees;
    const float turn = std::remainder(std::atan2(b.y, b.x) / Degrees - from, 360.f);
    const Vec way = Turned({Mix(std::hypot(a.x, a.y), std::hypot(b.x, b.y), t), 0, 0}, from + turn * t);
    return {way.x, way.y, Mix(a.z, b.z, t)};
}

Vec Facing(float turn)
{
    return {std::cos(turn * Degrees), 0, std::sin(turn * Degrees)};
}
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
        Joints.push_back(joint);
    }
}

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
        for (int fromHip : {0, 1})
            if (const YAML::Node foot = node[names[side][fromHip]]) {
                Foot[side].x = foot[0].as<float>();
                Foot[side].y = foot[1].as<float>();
                Toes[side] = foot.size() > 2 ? foot[2].as<float>() : 0;
                FootFromHip[side] = fromHip;
            }
        Take(node[depths[side]], Foot[side].z);
    }
    if (const YAML::Node face = node["face"])
        Face = face.IsNull() ? "" : face.as<std::string>();
    for (const auto& joint : node["joints"]) {
        const std::string name = joint.first.as<std::string>();
        const bool isMoved = joint.second.IsSequence(); // [angle, x, y]
        Joints[name] = (isMoved ? joint.second[0] : joint.second).as<float>();
        Joints[name + ".x"] = isMoved ? joint.second[1].as<float>() : 0;
        Joints[name + ".y"] = isMoved ? joint.second[2].as<float>() : 0;
    }
    for (const auto& joint : node["loose"]) {
        const auto told = joint.second.as<std::array<float, 3>>();
        Loose[joint.first.as<std::string>()] = {told[0], {told[1], told[2], 0}};
    }
}

bool Pose::Shows(const std::string& word) const
{
    if (const size_t blank = word.find(' '); blank != std::string::npos)
        return Shows(word.substr(0, blank)) && Shows(word.substr(blank + 1));
    if (word.starts_with('-'))
        return !Shows(word.substr(1));
    return (" " + Face + " ").find(" " + word + " ") != std::string::npos;
}

Pose Pose::Between(const Pose& a, const Pose& b, float t)
{
    Pose result = t < 0.5f ? a : b;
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
        const auto foot = [&](const Pose& pose) {
            Vec point = pose.Foot[side];
            if (pose.FootFromHip[side] != result.FootFromHip[side]) {
                const float sign = pose.FootFromHip[side] ? 1 : -1;
                point = point + Vec{pose.Hip.x * sign, pose.Hip.y * sign, 0};
            }
            return point;
        };
        result.Foot[side] = result.FootFromHip[side] ? Swing(foot(a), foot(b), t) : Mix(foot(a), foot(b), t);
    }
    for (const auto& [joint, angle] : a.Joints) {
        const auto other = b.Joints.find(joint);
        result.Joints[joint] = Mix(angle, other == b.Joints.end() ? 0 : other->second, t);
    }
    for (const auto& [joint, angle] : b.Joints)
        if (!a.Joints.contains(joint))
            result.Joints[joint] = angle * t;
    return result;
}

std::vector<Bone> Pose::Place(const Skeleton& body, const Skeleton& reference) const
{
    std::vector<Bone> bones(Skeleton::Standard + body.Joints.size());
    const float legs = body.OwnPoses ? 1 : body.Legs() / reference.Legs();
    const float arms = body.OwnPoses ? 1 : body.Arms() / reference.Arms();
    const Vec hip = Hip * legs;

    // The trunk: hips, a spine that leans, a chest that bends further.
    const Vec spineUp = Leaning(Lean), chestUp = Leaning(Lean + Bend), hipsUp = Leaning(Lean * 0.5f);
    bones[Pelvis] = {hip, Axes::Along(hipsUp, Facing(Turn)), body.Spine * Stretch, 1, Stretch};
    const Vec chestFrom = hip + spineUp * bones[Pelvis].Length;
    bones[ChestBone] = {chestFrom, Axes::Along(chestUp, Facing(Turn + Twist)), body.Chest * Stretch, 1, Stretch};
    const Vec neck = bones[ChestBone].End();

    const Vec headUp = Unit(Leaning(-Head) + chestUp * 0.6f);
    Axes headAxes;
    bones[HeadBone] = {neck + chestUp * body.Neck + headUp * body.Head, headAxes.Turn(Head), 0};

    for (int side : {Left, Right}) {
        const float sign = side == Left ? -1 : 1;

        const Vec shoulder = neck + chestUp * -body.Slope + bones[ChestBone].Turn.Z * (sign * body.Shoulders);
        const float armSize = ArmSize[side], legSize = LegSize[side];
        const Bent arm = Reach(shoulder, neck + Hand[side] * arms, body.UpperArm * armSize, body.ForeArm * armSize, Elbow[side]);
        Bone* const armBones = &bones[FirstArm + side * BonesInLimb];
        const Vec elbowOut = Unit(arm.Middle - Mix(shoulder, arm.End, 0.5f));
        armBones[0]
            = {shoulder, Axes::Along(arm.Middle - shoulder, elbowOut * -1), body.UpperArm * armSize, Mix(1, armSize, 0.3f)};
        armBones[1]
            = {arm.Middle, Axes::Along(arm.End - arm.Middle, elbowOut * -1), body.ForeArm * armSize, Mix(1, armSize, 0.8f)};
        armBones[2] = {arm.End, armBones[1].Turn.Turn(Wrist[side]), 3, armSize};

        // Toes point where the hips face, but keep closer to the picture's plane.
        const Vec ahead = Facing(Turn - 15 * std::sin(2 * Turn * Degrees));
        const float pitch = Toes[side] * Degrees;
        Axes foot;
        foot.X = ahead * std::cos(pitch) + Vec{0, std::sin(pitch), 0};
        foot.Y = ahead * -std::sin(pitch) + Vec{0, std::cos(pitch), 0};
        foot.Z = Cross(foot.X, foot.Y);
        Vec sole = Foot[side] * legs;
        if (FootFromHip[side])
            sole = sole + Vec{hip.x, hip.y, 0};
        const Vec ankle = sole + foot.Y * body.Ankle - foot.X * 1.2f;
        const Vec socket = hip + bones[Pelvis].Turn.Z * (sign * body.Hips);
        const Vec facing = Facing(Turn), aside = Facing(Turn + 90);
        const Vec knee = facing * Knee[side].x + Vec{0, Knee[side].y, 0} + aside * Knee[side].z;
        const Bent leg = Reach(socket, ankle, body.Thigh * legSize, body.Shin * legSize, knee);
        Bone* const legBones = &bones[FirstLeg + side * BonesInLimb];
        const Vec kneeOut = Unit(knee);
        legBones[0] = {socket, Axes::Along(leg.Middle - socket, kneeOut), body.Thigh * legSize, Mix(1, legSize, 0.3f)};
        legBones[1] = {leg.Middle, Axes::Along(leg.End - leg.Middle, kneeOut), body.Shin * legSize, Mix(1, legSize, 0.8f)};
        legBones[2] = {leg.End, foot, -body.Ankle, legSize}; // its end is the sole
    }

    for (size_t i = 0; i < body.Joints.size(); ++i) {
        const Skeleton::Joint& joint = body.Joints[i];
        const Bone& parent = bones[body.Find(joint.Parent)];
        const auto told = [&](const char* part) {
            const auto found = Joints.find(joint.Name + part);
            return found == Joints.end() ? 0 : found->second;
        };
        const Vec moved = Turned({told(".x"), told(".y"), 0}, -Roll);
        bones[Skeleton::Standard + i]
            = {parent.At(joint.At) + moved, (joint.Free ? Axes() : parent.Turn).Turn(joint.Angle + told("")), joint.Length};
        if (const auto loose = Loose.find(joint.Name); loose != Loose.end()) {
            // A loose joint has its final place in the picture, so the roll and the size that are applied below are undone here.
            Bone& bone = bones[Skeleton::Standard + i];
            const Vec place = hip + Turned(loose->second.At * (1 / body.Size) - hip, -Roll);
            bone.Origin = {place.x, place.y, bone.Origin.z};
            bone.Turn = Axes().Turn(loose->second.Angle - Roll);
        }
    }

    if (Roll != 0)
        for (Bone& bone : bones) {
            bone.Origin = hip + Turned(bone.Origin - hip, Roll);
            bone.Turn = bone.Turn.Turn(Roll);
        }
    for (Bone& bone : bones) {
        bone.Origin = bone.Origin * body.Size;
        bone.Length *= body.Size;
        bone.Swell *= body.Size;
    }
    return bones;
}

}
