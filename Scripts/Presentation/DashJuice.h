#pragma once
#include "Data/Enums.h"
#include "Presentation/BaseJuice.h"

class PalleteRenderer;
struct DashDef;

// One picture of where somebody was a moment ago.
struct DashInst {
    int SortOrder = 0;
    Ref<Transform> T;
    Ref<SpriteRenderer> R;
    List<Ref<SpriteRenderer>> AllR; // with those below it
    List<Ref<PalleteRenderer>> AllPR;
};

// Leaves pictures of a sprite behind while it hurries on.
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
    void SpawnClone();
    DashInst GetDashClone(SpriteRenderer& source) const;
    void Paint(const DashInst& clone, SpriteRenderer& source) const;
    static void DisposeOf(const DashInst& clone);
};
