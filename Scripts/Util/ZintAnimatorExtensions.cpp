/*
 * Queries and changes the plain data of an animator: parameters in one map per type, the state
 * that each layer plays, and the known clips. No function here lets time pass. The whole part of
 * NormalizedTime counts finished rounds and its fraction is the progress of the current one; the
 * time queries combine that fraction with the state's length. PlayAndGetTime and Reset work on
 * layer 0 only.
 */
#include "Util/ZintAnimatorExtensions.h"
#include "Util/ZintUtils.h"

int StateMachineAnimator::HashOf(std::string_view name)
{
    return ZintUtils::HashOf(name);
}

// The pointer leads into the component, so it must not outlive it.
StateMachineAnimator* GetAnimator(ObjectArg object)
{
    AnimatorComponent* component = object->Find<AnimatorComponent>();
    return component ? &component->Machine : nullptr;
}

// Searches the maps in the order bool, float, integer and keeps the first match. A name used in
// two maps is therefore reported with the earlier kind.
template <class F> static std::optional<AnimatorParameter> FindParameter(const StateMachineAnimator& animator, F&& isWanted)
{
    std::optional<AnimatorParameter> found;
    const auto search = [&](const auto& values, TypeKind kind) {
        for (const auto& [name, value] : values)
            if (!found && isWanted(name))
                found = {name, StateMachineAnimator::HashOf(name), kind};
    };
    search(animator.Bools, TypeKind::Bool);
    search(animator.Floats, TypeKind::Float);
    search(animator.Ints, TypeKind::Integer);
    return found;
}

std::optional<AnimatorParameter> GetParameter(const StateMachineAnimator& animator, std::string_view name)
{
    return FindParameter(animator, [&](const std::string& other) { return other == name; });
}

std::optional<AnimatorParameter> GetParameter(const StateMachineAnimator& animator, int hash)
{
    // The maps store no hashes, so names are hashed anew during each search.
    return FindParameter(animator, [&](const std::string& name) { return IsAnimatorName(hash, name); });
}

void Bools(StateMachineAnimator& animator, const std::string& name, bool value)
{
    // Adds the parameter if the name is new, so a misspelt name creates another one.
    animator.Bools[name] = value;
}

void Floats(StateMachineAnimator& animator, const std::string& name, float value)
{
    animator.Floats[name] = value;
}

void Ints(StateMachineAnimator& animator, const std::string& name, int value)
{
    animator.Ints[name] = value;
}

template <class Map> static auto ValueOf(const Map& values, std::string_view name)
{
    // Unlike the index operator, find adds nothing to the map, which is const here. The maps'
    // transparent comparison accepts the string_view without a copy.
    const auto found = values.find(name);
    return found == values.end() ? typename Map::mapped_type{} : found->second;
}

bool Bools(const StateMachineAnimator& animator, std::string_view name)
{
    return ValueOf(animator.Bools, name);
}

float Floats(const StateMachineAnimator& animator, std::string_view name)
{
    return ValueOf(animator.Floats, name);
}

int Ints(const StateMachineAnimator& animator, std::string_view name)
{
    return ValueOf(animator.Ints, name);
}

static const AnimatorState& StateOf(const StateMachineAnimator& animator, int layer)
{
    return At(animator.Layers, size_t(layer));
}

bool IsInState(const StateMachineAnimator& animator, int layer, std::string_view name)
{
    return StateOf(animator, layer).Name == name;
}

bool IsInState(const StateMachineAnimator& animator, int layer, int hash)
{
    return IsAnimatorName(hash, StateOf(animator, layer).Name);
}

float GetProgress(const StateMachineAnimator& animator, int layer)
{
    // A time of 2.25 means two finished rounds and a progress of 0.25.
    return StateOf(animator, layer).NormalizedTime - std::trunc(StateOf(animator, layer).NormalizedTime);
}

int GetNumTimesPlayed(const StateMachineAnimator& animator, int layer)
{
    return Truncate(StateOf(animator, layer).NormalizedTime);
}

int GetNumTimesPlayed(const StateMachineAnimator& animator, std::string_view state, int layer)
{
    return IsInState(animator, layer, state) ? GetNumTimesPlayed(animator, layer) : 0;
}

float GetLength(const StateMachineAnimator& animator, int layer)
{
    return StateOf(animator, layer).Length;
}

float TimeSinceStateStarted(const StateMachineAnimator& animator, int layer)
{
    // With a time of 2.25 and a length of 4 seconds, 1 second of the round has passed.
    return GetProgress(animator, layer) * GetLength(animator, layer);
}

float TimeUntilCurrentStateEnds(const StateMachineAnimator& animator, int layer)
{
    // Counts to the end of the current round and ignores Speed. Exactly at the end of a round the
    // next one has begun, so the full length comes back, not 0.
    return GetLength(animator, layer) - TimeSinceStateStarted(animator, layer);
}

void Reset(StateMachineAnimator& animator)
{
    if (!animator.Layers.empty())
        animator.Layers[0].NormalizedTime = 0;
    // PlayAndGetTime leaves Speed alone, so whoever plays a clip after a reset has to set it
    // again.
    animator.Speed = 0;
}

static const AnimatorState* FindClip(const StateMachineAnimator& animator, std::string_view name)
{
    const auto clip
        = std::find_if(animator.Clips.begin(), animator.Clips.end(), [&](const AnimatorState& c) { return c.Name == name; });
    // The first clip of that name wins. The pointer holds only while Clips is unchanged.
    return clip == animator.Clips.end() ? nullptr : &*clip;
}

float GetAnimationTime(const StateMachineAnimator& animator, std::string_view clip)
{
    const AnimatorState* found = FindClip(animator, clip);
    return found ? found->Length : 0;
}

float PlayAndGetTime(StateMachineAnimator& animator, std::string_view name)
{
    const float length = GetAnimationTime(animator, name);
    if (animator.Layers.empty())
        animator.Layers.emplace_back();
    // An unknown name still becomes the current state, with length 0.
    animator.Layers[0] = {std::string(name), length, 0};
    return length;
}

bool ReachedPath(const NavigationAgent& agent)
{
    const bool isThere = !agent.IsPathPending && agent.RemainingDistance <= agent.StoppingDistance;
    // Being within the stopping distance is enough without a path. With one, the agent must also
    // stand still, so one that is still rolling to a halt has not arrived.
    return isThere && (!agent.HasPath || agent.Velocity == Vec3());
}
