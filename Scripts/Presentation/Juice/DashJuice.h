#pragma once
#include "Data/Enums.h"
#include "Presentation/Juice/BaseJuice.h"

struct DashDef;

// One picture of where somebody was a moment ago.
struct DashInst {
    Ref<Transform> T;
    List<Ref<SpriteRenderer>> AllR; // one for each of the source's
    Color Tint;
    float Age = 0; // seconds
};

// Leaves fading pictures of a sprite, and of those below it, behind while it hurries on.
class DashJuice : public BaseJuice {
public:
    eDashType DashType{};
    bool IsPooled = false;
    int TargetId = 0;
    Ref<DashDef> Params;
    List<DashInst> Clones; // oldest first
    float SpawnTimer = 0;
    int SortOffset = 0;
    Ref<Transform> Parent;
    int OffsetPerSpawn = 5;

    eJuiceType Kind() const override { return eJuiceType::DashFX; }
    void Begin() override;
    void Tick(float dt) override;
    void Finished() override;

private:
    void LeaveClone();
    void Dress(DashInst& clone, SpriteRenderer& source) const;
    void DressPart(SpriteRenderer& part, SpriteRenderer& source) const;
    void Age(DashInst& clone, float dt) const;
};
