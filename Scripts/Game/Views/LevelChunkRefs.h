#pragma once
#include "Presentation/Views/BaseRefs.h"

class SpriteRenderer;
class TriggerRefs;
class ZintLevelActor;

// A piece of street, at least as wide as the view.
class LevelChunkRefs : public BaseRefs {
public:
    List<Ref<TriggerRefs>> Triggers;
    List<Ref<SpriteRenderer>> Renderers;
    List<Ref<ZintLevelActor>> Actors;
    int Index = 0;    // within its level
    int MinOrder = 0; // lowest sorting order of its renderers
    int MaxOrder = 0;
    Bounds LocalBounds;  // the bounds by which the piece is placed
    int RuntimeHash = 0; // the same for all copies of a template
    int DepthOffset = 0; // how far its renderers lie behind the sorting orders of the template

    Bounds GetWorldBounds() const;
    Vec2 GetWorldMin() const;
    Vec2 GetWorldMax() const;
    void ModDepth(int value);
    std::string ToString() const { return Name(); }
};
