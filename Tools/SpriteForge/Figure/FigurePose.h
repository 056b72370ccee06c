#pragma once
#include "FigureMath.h"

#include <yaml-cpp/yaml.h>

#include <array>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace Figure {

enum Side { Left, Right }; // a figure faces right: its left side is the far one, its right side the near one

// The places of the standard bones in every body's list; a skeleton's own bones follow. Limbs run outwards: arm, forearm, hand.
constexpr int BonesInLimb = 3, Limbs = 4;
enum BoneIndex {
    Pelvis,
    ChestBone,
    HeadBone,
    FirstArm, // the bones of the left arm, then those of the right arm
    FirstLeg = FirstArm + 2 * BonesInLimb,
    StandardBones = FirstArm + Limbs * BonesInLimb
};

// One part of the body, placed: solids and pixel maps hang on it.
struct Bone {
    Vec Origin;
    Axes Turn;
    float Length = 0;
    float Swell = 1;   // a fist on its way to a chin looks larger
    float Stretch = 1; // longer and thinner, or shorter and thicker
    Vec Scale() const { return Vec{1 / std::sqrt(Stretch), Stretch, 1 / std::sqrt(Stretch)} * Swell; }
    Vec At(Vec local) const { return Origin + Turn.Out(local); }
    Vec End() const { return At({0, Length, 0}); }
};

// The lengths of a body, and further bones of its own (a tail, a wing, a jaw).
struct Skeleton {
    struct Joint {
        std::string Name, Parent;
        Vec At;
        float Length = 5;
        float Angle = 0;
        bool Free = false; // keeps its direction whatever its parent does: a held bat
    };

    float Hips = 2.8f, Shoulders = 5.5f; // half the distance between the joints
    float Spine = 7, Chest = 7, Neck = 1.5f, Head = 5;
    float UpperArm = 7, ForeArm = 6.5f;
    float Thigh = 9.5f, Shin = 9.5f, Ankle = 2.5f;
    std::vector<Joint> Joints;
    float Size = 1;        // of the whole figure with its solids; pixel maps keep their own
    float Slope = 1.5f;    // how far the shoulders lie below the neck
    bool OwnPoses = false; // for beasts: their poses are measured in their own pixels, not in the fighter's

    void Read(const YAML::Node& node);
    float Legs() const { return Thigh + Shin + Ankle; }
    float Arms() const { return UpperArm + ForeArm; }
    int Find(const std::string& bone) const; // raises an error for an unknown bone

    // Returns whether `other` is the same bone, or a further bone of this skeleton that hangs on it.
    bool Carries(int bone, int other) const;

    static constexpr int Standard = StandardBones;
    static const std::array<const char*, Standard> Names;
};

// How a body stands at one moment. Every number can be mixed with that of another pose.
struct Pose {
    Vec Hip{0, 19, 0};
    float Turn = 25;          // 0: seen from its right side, 90: facing the viewer, -90: showing its back
    float Twist = 10;         // by how much the chest is turned further than the hips
    float Lean = 6, Bend = 4; // forward, degrees: the whole trunk, and the chest above it
    float Stretch = 1;        // of the trunk; below 1 it is squashed
    float Nod = 0;            // degrees up: tilts a small face and keeps every pixel
    std::array<float, 2> ArmSize{1, 1}, LegSize{1, 1};                     // a limb that strikes is longer and thicker
    float Roll = 0;                                                        // of the whole figure about its hip, counterclockwise
    float Head = 0;                                                        // tilt of the head, counterclockwise: 0 looks ahead
    std::array<Vec, 2> Hand{Vec{9, 0, -3}, Vec{7, -2, 4}};                 // from the base of the neck, before the roll
    std::array<Vec, 2> Elbow{Vec{-0.4f, -1, -0.5f}, Vec{-0.4f, -1, 0.5f}}; // which way it points
    std::array<float, 2> Wrist{0, 0};
    std::array<Vec, 2> Foot{Vec{7, 0, -2.5f}, Vec{-7, 0, 2.5f}};      // the middle of the sole
    std::array<float, 2> Toes{0, 0};                                  // up, degrees
    std::array<Vec, 2> Knee{Vec{1, 0.3f, -0.3f}, Vec{1, 0.3f, 0.3f}}; // which way it points, seen from hips that face right
    std::array<bool, 2> FootFromHip{false, false};                    // in the air a foot is placed from the hip
    Vec Lift;                            // not drawn: the game moves the sprite by this, in jumps and lunges
    std::string Face;                    // words that choose maps and solids: "front peace"; "" shows the plain ones
    std::map<std::string, float> Joints; // angles of a skeleton's own bones, on top of their rest angle
    struct Placing {
        float Angle = 0;
        Vec At; // in the picture's pixels, from the ground between the feet
    };
    std::map<std::string, Placing> Loose; // joints that have come off their parents and fly away

    void Read(const YAML::Node& node);
    bool Shows(const std::string& word) const;
    static Pose Between(const Pose& a, const Pose& b, float share);

    // Returns the bones in the order of Skeleton::Names, then the skeleton's own. Poses are written for the reference body: the
    // distances in them grow or shrink with the length of this skeleton's limbs.
    std::vector<Bone> Place(const Skeleton& skeleton, const Skeleton& reference) const;
};

}
