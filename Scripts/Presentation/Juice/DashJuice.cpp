#include "Presentation/Juice/DashJuice.h"
#include "Data/Defs/DashDef.h"
#include "Data/GameData.h"
#include "Data/GameParams.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Presentation/Animation/PalleteRenderer.h"
#include "Render/SpriteRenderer.h"
#include "Util/ListPool.h"
#include "Util/ZintRandom.h"
#include "Util/ZintTransformExtensions.h"

#include <numbers>

// The looks of the afterimages, from the newest to the oldest: Lit or Hollow, the share of white in the colour, the brightness.
struct TrailStep {
    float Manner, Pale, Bright;
};
constexpr TrailStep TrailSteps[]
    = {{DashJuice::Lit, 0.1f, 1}, {DashJuice::Lit, 0, 0.95f}, {DashJuice::Hollow, 0.3f, 1}, {DashJuice::Hollow, 0, 0.95f}};
constexpr int StepCount = int(std::size(TrailSteps));
constexpr float StepsPerAlpha = 10; // a faint trail has only the last steps, one for each tenth of its alpha
// Distance between two afterimages: share of their width, and its limits.
constexpr float GapShare = 0.7f, LeastGap = 16, WidestGap = 40;
constexpr int TrailOrder = GameParams::EnemySortRange.Value1 - 12; // behind everybody
constexpr float LongestSeen = 0.22f; // seconds that an afterimage shows; after that its outlines would hang in the air
// The ribbon is as long as the missile's way in RibbonTime seconds, up to LongestRibbon.
constexpr float RibbonTime = 0.2f, LongestRibbon = 56;

Ref<Material> DashJuice::Afterimage()
{
    static Material& look = *[] {
        const Ref<Material> made = New<Material>();
        made->Shader = "Afterimage";
        return made.Get();
    }();
    return &look;
}

// Returns the tint as a colour of light: red glows like a coal, blue like a spark, and white is a cold blue.
Color DashJuice::Glowing(Color tint)
{
    if (tint == Color::White())
        return {0.55f, 0.75f, 1, 1};
    if (tint.g > tint.r + tint.b + 0.5f)
        return {0.5f, 0.9f, 0.3f, 1};
    if (tint.b > tint.g)
        return {0.25f + 0.7f * tint.r, 0.7f - 0.3f * tint.r, 1, 1};
    return {tint.r, 0.48f + 0.45f * tint.g, std::max(tint.b, 0.2f), 1};
}

static Color ColorOf(Color tint, const TrailStep& step)
{
    const Color color = Lerp(DashJuice::Glowing(tint), Color::White(), step.Pale);
    return {color.r * step.Bright, color.g * step.Bright, color.b * step.Bright, step.Manner};
}

static void CopyLook(SpriteRenderer& part, SpriteRenderer& source)
{
    part.Owner().Layer = source.Owner().Layer;
    part.SetSprite(source.GetSprite());
    part.SetFlip(source.FlipX(), source.FlipY());
    part.SetShift(source.Shift());
    part.SetSorting(source.SortingLayer(), source.SortingOrder());
    part.SetMaterial(DashJuice::Afterimage());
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
    pallete->PalleteMat = DashJuice::Afterimage();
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
    // Draws the trail behind everybody. When the fighter dies, he is alone, and this is not needed.
    if (const SpriteRenderer* source = TargetR(); source && DashType != eDashType::PlayerDeath)
        SortOffset = std::min(SortOffset, TrailOrder - source->SortingOrder());
    lastPlace = TargetT()->Position2();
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
    if (Ribbon)
        PullRibbon(dt);
    else
        Paint();
    lastPlace = TargetT()->Position2();
}

void DashJuice::UseRibbon()
{
    Ribbon = GameCode::Game->Resources->GetSprite(AB::effects, DashType == eDashType::Shuriken ? "Ribbon_Thin" : "Ribbon");
}

// Draws the newest clone as a ribbon from the missile back along its way, and hides the others.
void DashJuice::PullRibbon(float dt)
{
    const Vec2 place = TargetT()->Position2(), way = place - lastPlace;
    if (const float step = std::hypot(way.x, way.y); step > 0 && dt > 0) {
        ribbonLength = std::min({ribbonLength + step, step / dt * RibbonTime, LongestRibbon});
        ribbonAngle = std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>;
    }
    for (const DashInst& clone : Clones)
        for (const Ref<SpriteRenderer>& part : clone.AllR)
            if (part)
                part->SetColor({});
    if (Clones.empty() || !Clones.back().R || Params->ColorValues.empty())
        return;
    SpriteRenderer& ribbon = *Clones.back().R;
    ribbon.SetSprite(Ribbon);
    ribbon.SetFlip(false, false);
    ribbon.SetSorting(ribbon.SortingLayer(), Clones.back().SortOrder - 1);
    ribbon.SetColor(Glowing(Params->ColorValues.back()));
    Transform& transform = ribbon.GetTransform();
    transform.SetPosition(place + way); // the missile will move on later in this frame
    transform.SetEulerZ(ribbonAngle);
    transform.SetLocalScale({ribbonLength / Ribbon->Size().x, 1, 1});
}

float DashJuice::SeenTime() const
{
    return std::min(Params->CloneLifetime, LongestSeen);
}

bool DashJuice::IsSeen(const DashInst& clone) const
{
    return clone.IsShown && clone.Age < SeenTime();
}

// Returns whether the source has moved far enough from the last visible afterimage to leave a new one.
bool DashJuice::IsApart(const SpriteRenderer& source) const
{
    const float gap = std::clamp(GapShare * source.GetBounds().Size().x, LeastGap, WidestGap);
    for (auto clone = Clones.rbegin(); clone != Clones.rend(); ++clone)
        if (IsSeen(*clone) && clone->T) {
            const Vec2 way = source.GetTransform().Position2() - clone->T->Position2();
            return std::hypot(way.x, way.y) >= gap;
        }
    return source.GetTransform().Position2() != lastPlace; // a source that stands still leaves no afterimage
}

// Each afterimage goes through the TrailSteps: one for each newer afterimage, and at least one for each quarter of its time.
void DashJuice::Paint() const
{
    const float lifetime = SeenTime();
    int rank = std::max(StepCount - int(std::lround(Params->AlphaInitial * StepsPerAlpha)), 0);
    for (auto clone = Clones.rbegin(); clone != Clones.rend(); ++clone) {
        const int byAge = clone->Age < lifetime ? int(StepCount * clone->Age / lifetime) : StepCount;
        const int step = std::max(rank, byAge);
        const Color tint = Lerp(Color::White(), clone->Tint, std::min(Step(RateOf(Params->ColorTime), clone->Age), 1.f));
        const Color color = clone->IsShown && step < StepCount ? ColorOf(tint, TrailSteps[step]) : tint.WithAlpha(0);
        for (const Ref<SpriteRenderer>& part : clone->AllR)
            if (part)
                part->SetColor(color);
        if (color.a == Hollow && Params->PaletteRow >= 0) // a lit afterimage keeps the source's palette, and so its face
            for (const Ref<PalleteRenderer>& pallete : clone->AllPR)
                if (pallete && pallete->PalleteRow != Params->PaletteRow)
                    pallete->SetRow(Params->PaletteRow);
        rank += clone->IsShown;
    }
}

// Adds an afterimage in front of the older ones. If the trail is full, it uses an invisible one again, or else the oldest.
void DashJuice::LeaveClone()
{
    SpriteRenderer* source = TargetR();
    if (!source)
        return;
    const bool isFull = std::ssize(Clones) >= std::max(Params->SpawnCount, 1);
    if (isFull) {
        const auto unseen = std::ranges::find_if(Clones, [this](const DashInst& clone) { return !IsSeen(clone); });
        const auto spare = unseen == Clones.end() ? Clones.begin() : unseen;
        std::rotate(spare, spare + 1, Clones.end());
    } else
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
