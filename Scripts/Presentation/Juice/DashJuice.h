#pragma once
#include "Data/Enums.h"
#include "Presentation/Juice/BaseJuice.h"

class Material;
class PalleteRenderer;
class Sprite;
struct DashDef;

// One afterimage: it shows where the source was a moment ago.
struct DashInst {
    int SortOrder = 0; // of the source
    Ref<Transform> T;
    Ref<SpriteRenderer> R;                    // the first of AllR
    RecycledVector<Ref<SpriteRenderer>> AllR; // one for each renderer of the source and of the objects below it
    RecycledVector<Ref<PalleteRenderer>> AllPR;
    Color Tint;
    float Age = 0;       // seconds
    bool IsShown = true; // false if it is too close to the previous afterimage
};

// Leaves afterimages of a moving sprite and of those below it: the newest are lit, the older ones are outlines.
class DashJuice : public BaseJuice {
public:
    // The alpha of a colour tells the afterimages' material how to draw.
    static constexpr float Lit = 1, Hollow = 0.3f;
    static Ref<Material> Afterimage();
    static Color Glowing(Color tint);

    eDashType DashType{};
    bool IsPooled = false;
    int TargetId = 0;
    Ref<DashDef> Params;
    RecycledVector<DashInst> Clones; // oldest first
    float SpawnTimer = 0;
    int SortOffset = 0;
    Ref<Transform> Parent;
    int OffsetPerSpawn = 5;
    Ref<Sprite> Ribbon;

    eJuiceType Type() const override { return eJuiceType::DashFX; }
    void Begin() override;
    void Tick(float dt) override;
    void Finished() override;
    void UseRibbon(); // for missiles: draws a ribbon in place of the afterimages

    // An old clone may be given, to be used again.
    static DashInst GetOrCreateClone(SpriteRenderer& target, const Ref<Transform>& parent, DashInst old = {});
    static DashInst GetDashClone(
        SpriteRenderer& target, const Ref<Transform>& parent, const DashDef& params, int sortOffset, DashInst old = {});
    static void DisposeOf(const DashInst& clone);

private:
    void LeaveClone();
    float SeenTime() const;
    bool IsSeen(const DashInst& clone) const;
    bool IsApart(const SpriteRenderer& source) const;
    void Paint() const;
    static void Age(DashInst& clone, const DashDef& params, float dt);
    void PullRibbon(float dt);

    Vec2 lastPlace;
    float ribbonLength = 0, ribbonAngle = 0;
};
