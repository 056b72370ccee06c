#pragma once
#include "Presentation/Views/BaseRefs.h"

class SpriteRenderer;
class TriggerRefs;
class ZintLevelActor;

// A piece of street, a view or more wide.
class LevelChunkRefs : public BaseRefs {
public:
    List<Ref<TriggerRefs>> Triggers;
    List<Ref<SpriteRenderer>> Renderers;
    List<Ref<ZintLevelActor>> Actors;
    int Index = 0;    // within its level
    int MinOrder = 0; // of its renderers, moved along with them
    int MaxOrder = 0;
    Bounds LocalBounds;  // what placement goes by
    int RuntimeHash = 0; // the same for all copies of a template
    int DepthOffset = 0; // by which its renderers lie behind their authored orders

    Bounds GetWorldBounds() const;
    Vec2 GetWorldMin() const;
    Vec2 GetWorldMax() const;
    void ModDepth(int value);
    std::string ToString() const { return Name(); }
};
