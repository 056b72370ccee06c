#pragma once
#include "Core/Vec.h"
#include "Util/ZintGameObjectExtensions.h"

#include <map>
#include <string>
#include <vector>

// Plain data for an animator with states, a body in space, and an agent that finds its way. The game's own figures are moved by
// clips; this is for tools that use such things.

struct AnimatorState {
    std::string Name;
    float Length = 0;         // seconds
    float NormalizedTime = 0; // grows by 1 each time the state is played
};

struct StateMachineAnimator {
    std::vector<AnimatorState> Layers; // the state that each layer plays
    std::vector<AnimatorState> Clips;
    std::map<std::string, bool, std::less<>> Bools;
    std::map<std::string, float, std::less<>> Floats;
    std::map<std::string, int, std::less<>> Ints;
    float Speed = 1;

    static int HashOf(std::string_view name); // of a state or a parameter
};

// An animator on a scene object.
class AnimatorComponent : public Component {
public:
    StateMachineAnimator Machine;
};
StateMachineAnimator* GetAnimator(ObjectArg object); // nullptr without one

struct AnimatorParameter {
    std::string Name;
    int NameHash = 0;
    TypeKind Kind = TypeKind::Bool; // or Float, or Integer
};
std::optional<AnimatorParameter> GetParameter(const StateMachineAnimator& animator, std::string_view name);
std::optional<AnimatorParameter> GetParameter(const StateMachineAnimator& animator, int hash);

void Bools(StateMachineAnimator& animator, const std::string& name, bool value);
void Floats(StateMachineAnimator& animator, const std::string& name, float value);
void Ints(StateMachineAnimator& animator, const std::string& name, int value);
bool Bools(const StateMachineAnimator& animator, std::string_view name); // a missing parameter is false, or 0
float Floats(const StateMachineAnimator& animator, std::string_view name);
int Ints(const StateMachineAnimator& animator, std::string_view name);
inline bool IsAnimatorName(int hash, std::string_view name)
{
    return hash == StateMachineAnimator::HashOf(name);
}

bool IsInState(const StateMachineAnimator& animator, int layer, std::string_view name);
bool IsInState(const StateMachineAnimator& animator, int layer, int hash);
inline bool IsInState(const StateMachineAnimator& animator, std::string_view name)
{
    return IsInState(animator, 0, name);
}
inline bool IsInState(const StateMachineAnimator& animator, int hash)
{
    return IsInState(animator, 0, hash);
}
float GetProgress(const StateMachineAnimator& animator, int layer); // of the current round, from 0 to 1
int GetNumTimesPlayed(const StateMachineAnimator& animator, int layer);
int GetNumTimesPlayed(const StateMachineAnimator& animator, std::string_view state, int layer); // 0 while another state is played
float GetLength(const StateMachineAnimator& animator, int layer);
inline float Length(const StateMachineAnimator& animator, int layer)
{
    return GetLength(animator, layer);
}
float TimeSinceStateStarted(const StateMachineAnimator& animator, int layer);
float TimeUntilCurrentStateEnds(const StateMachineAnimator& animator, int layer);
void Reset(StateMachineAnimator& animator); // back to the start of its state, and stopped
float GetAnimationTime(const StateMachineAnimator& animator, std::string_view clip); // 0 for an unknown one
float PlayAndGetTime(StateMachineAnimator& animator, std::string_view name);

struct Rigidbody {
    static constexpr int Position = 14;
    static constexpr int Rotation = 112;
    int Constraints = 0;
};
inline void FreezeAll(Rigidbody& body)
{
    body.Constraints = Rigidbody::Position | Rigidbody::Rotation;
}
inline void FreezePosition(Rigidbody& body)
{
    body.Constraints = Rigidbody::Position;
}
inline void FreezeRotation(Rigidbody& body)
{
    body.Constraints = Rigidbody::Rotation;
}
inline void FreezeAllExcept(Rigidbody& body, int flags)
{
    body.Constraints = (Rigidbody::Position | Rigidbody::Rotation) - flags;
}

struct NavigationAgent {
    bool IsPathPending = false;
    bool HasPath = false;
    float RemainingDistance = 0;
    float StoppingDistance = 0;
    Vec3 Velocity;
};
bool ReachedPath(const NavigationAgent& agent);
