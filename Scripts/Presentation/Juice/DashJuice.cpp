#include "Presentation/Juice/DashJuice.h"
#include "Data/Defs/DashDef.h"
#include "Data/GameData.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Presentation/Animation/PalleteRenderer.h"
#include "Render/SpriteRenderer.h"
#include "Util/ListPool.h"
#include "Util/ZintRandom.h"
#include "Util/ZintTransformExtensions.h"

// From the newest picture to the oldest: how much of it is left, how much white is in its colour, and how bright that is.
struct TrailStep {
    float Solid, Pale, Bright;
};
constexpr TrailStep TrailSteps[] = {{1, 0.5f, 1}, {0.8f, 0.22f, 1}, {0.5f, 0.08f, 0.95f}, {0.26f, 0.04f, 0.85f}};
constexpr int StepCount = int(std::size(TrailSteps));
constexpr float StepsPerAlpha = 10;                             // a faint trail is nothing but its last steps, one for each tenth
constexpr float GapShare = 0.4f, LeastGap = 10, WidestGap = 16; // between two pictures, of their width

static Ref<Material> Silhouette()
{
    static Material& look = *[] {
        const Ref<Material> made = New<Material>();
        made->Shader = "Silhouette";
        return made.Get();
    }();
    return &look;
}

// Red pales through orange and blue through cyan, as light does; white darkens through blue.
static Color Glowing(Color tint, const TrailStep& step)
{
    if (tint == Color::White())
        tint = {0.5f, 0.7f, 1, 1};
    else if (tint.g > tint.r + tint.b + 0.5f) // no pure green is in any picture
        tint = {0.3f, 0.85f, 0.3f, 1};
    const Color light{1, 1, tint.r > tint.b && tint.b < 0.5f ? 0.3f : 1, 1};
    Color color = Lerp(tint, light, step.Pale);
    if (tint.b > 0.9f && tint.r < 0.1f)
        color.g = std::min(color.g + 0.4f, 1.f);
    return {color.r * step.Bright, color.g * step.Bright, color.b * step.Bright, step.Solid};
}

static void CopyLook(SpriteRenderer& part, SpriteRenderer& source)
{
    part.Owner().Layer = source.Owner().Layer;
    part.SetSprite(source.GetSprite());
    part.SetFlip(source.FlipX(), source.FlipY());
    part.SetSorting(source.SortingLayer(), source.SortingOrder());
    part.SetMaterial(Silhouette());
    part.SetProperties(source.Properties());

    const Vec2 scale = source.GetTransform().WorldScale();
    const Vec2 above = part.GetTransform().Parent()->WorldScale();
    Transform& transform = part.GetTransform();
    transform.SetPosition(source.GetTransform().Position());
    transform.SetEulerZ(source.GetTransform().EulerZ());
    transform.SetLocalScale({above.x ? scale.x / above.x : 0, above.y ? scale.y / above.y : 0, 1});
}

static Ref<PalleteRenderer> CopyPallete(SpriteRenderer& part, const PalleteRenderer& source)
{
    const Ref<PalleteRenderer> pallete = part.Owner().FindOrAdd<PalleteRenderer>();
    pallete->LookupTex = source.LookupTex;
    pallete->PalleteTex = source.PalleteTex;
    pallete->PalleteMat = Silhouette();
    pallete->PalleteRow = source.PalleteRow;
    return pallete;
}

void DashJuice::Begin()
{
    BaseJuice::Begin();
    const Transform* parent = TargetT()->Parent();
    Parent = parent ? parent->Parent() : nullptr;
    Params = GameCode::Datas->Dashes[size_t(DashType)];
    SortOffset = -3 * OffsetPerSpawn;
}

void DashJuice::Tick(float dt)
{
    for (DashInst& clone : Clones)
        Age(clone, *Params, dt);
    StateTimer += Step(Speed, dt);
    if (StateTimer > 1) {
        Finished();
        return;
    }
    SpawnTimer -= dt;
    if (SpawnTimer < 0) {
        SpawnTimer = Params->SpawnRate;
        LeaveClone();
    }
    Paint();
}

// Far enough from the last picture that is seen to be told from it.
bool DashJuice::IsApart(const SpriteRenderer& source) const
{
    const float gap = std::clamp(GapShare * source.GetBounds().Size().x, LeastGap, WidestGap);
    for (auto clone = Clones.rbegin(); clone != Clones.rend(); ++clone)
        if (clone->IsShown && clone->T && clone->Age < Params->CloneLifetime) {
            const Vec2 way = source.GetTransform().Position2() - clone->T->Position2();
            return std::hypot(way.x, way.y) >= gap;
        }
    return true;
}

// A picture goes a hard step further with each that is shown after it, and with each quarter of its time.
void DashJuice::Paint() const
{
    const float lifetime = Params->CloneLifetime;
    int rank = std::max(StepCount - int(std::lround(Params->AlphaInitial * StepsPerAlpha)), 0), newer = 0;
    for (auto clone = Clones.rbegin(); clone != Clones.rend(); ++clone, ++newer) {
        const int byAge = clone->Age < lifetime ? int(StepCount * clone->Age / lifetime) : StepCount;
        const int step = std::max({rank, byAge, StepCount * newer / std::max(Params->SpawnCount, 1)});
        const Color tint = Lerp(Color::White(), clone->Tint, std::min(Step(RateOf(Params->ColorTime), clone->Age), 1.f));
        const Color color = clone->IsShown && step < StepCount ? Glowing(tint, TrailSteps[step]) : tint.WithAlpha(0);
        for (const Ref<SpriteRenderer>& part : clone->AllR)
            if (part)
                part->SetColor(color);
        rank += clone->IsShown;
    }
}

// Newer pictures cover older ones. Once the trail is full, the oldest is used again.
void DashJuice::LeaveClone()
{
    SpriteRenderer* source = TargetR();
    if (!source)
        return;
    const bool isFull = std::ssize(Clones) >= std::max(Params->SpawnCount, 1);
    if (isFull)
        std::ranges::rotate(Clones, Clones.begin() + 1);
    else
        Clones.emplace_back();
    Clones.back().IsShown = false;
    const bool isApart = IsApart(*source);
    for (const DashInst& older : Clones)
        for (const Ref<SpriteRenderer>& part : older.AllR)
            if (part && isApart)
                part->SetSorting(part->SortingLayer(), part->SortingOrder() - OffsetPerSpawn);
    Clones.back() = GetDashClone(*source, Parent, *Params, SortOffset, std::move(Clones.back()));
    Clones.back().IsShown = isApart;
}

DashInst DashJuice::GetOrCreateClone(SpriteRenderer& target, const Ref<Transform>& parent, DashInst old)
{
    DashInst clone = old.T ? std::move(old) : DashInst{.T = &SceneObject::Create("Afterimage", parent.Get())->GetTransform()};
    PooledList<Ref<SpriteRenderer>> sources = ListPool::Get<Ref<SpriteRenderer>>();
    target.Owner().FindAllBelow(sources);
    while (clone.AllR.size() < sources.size())
        clone.AllR.push_back(SceneObject::Create("Part", clone.T.Get())->Add<SpriteRenderer>());

    clone.SortOrder = target.SortingOrder();
    clone.R = clone.AllR.empty() ? nullptr : clone.AllR.front();
    clone.AllPR.clear();
    clone.T->SetLocalScale({1, 1, 1});
    clone.T->SetPosition(target.GetTransform().Position());
    for (size_t i = 0; i < clone.AllR.size(); ++i) {
        SpriteRenderer& part = *clone.AllR[i];
        part.SetEnabled(i < sources.size() && sources[i]->IsEnabled());
        if (!part.IsEnabled())
            continue;
        CopyLook(part, *sources[i]);
        if (const PalleteRenderer* pallete = sources[i]->Owner().Find<PalleteRenderer>())
            clone.AllPR.push_back(CopyPallete(part, *pallete));
    }
    return clone;
}

DashInst DashJuice::GetDashClone(
    SpriteRenderer& target, const Ref<Transform>& parent, const DashDef& params, int sortOffset, DashInst old)
{
    DashInst clone = GetOrCreateClone(target, parent, std::move(old));
    for (const Ref<SpriteRenderer>& part : clone.AllR)
        if (part->IsEnabled())
            part->SetSorting(part->SortingLayer(), sortOffset + part->SortingOrder());
    if (params.PaletteRow >= 0)
        for (const Ref<PalleteRenderer>& pallete : clone.AllPR)
            pallete->SetRow(params.PaletteRow);
    clone.Tint = params.ColorValues.empty() ? Color::White() : ZintRandom::RandomValue(params.ColorValues);
    clone.Age = 0;
    Age(clone, params, 0);
    return clone;
}

void DashJuice::DisposeOf(const DashInst& clone)
{
    GameCode::DestroyIt(clone.T);
}

void DashJuice::Age(DashInst& clone, const DashDef& params, float dt)
{
    clone.Age += dt;
    if (clone.T && params.ScaleFrom != params.ScaleTo)
        ::SetScale(clone.T, Lerp(params.ScaleFrom, params.ScaleTo, std::min(Step(RateOf(params.ScaleTime), clone.Age), 1.f)));
}

void DashJuice::Finished()
{
    BaseJuice::Finished();
    for (const DashInst& clone : Clones)
        DisposeOf(clone);
    Clones.clear();
}
