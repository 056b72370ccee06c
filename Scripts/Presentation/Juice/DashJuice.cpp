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

static void CopyLook(SpriteRenderer& part, SpriteRenderer& source)
{
    part.Owner().Layer = source.Owner().Layer;
    part.SetSprite(source.GetSprite());
    part.SetFlip(source.FlipX(), source.FlipY());
    part.SetSorting(source.SortingLayer(), source.SortingOrder());
    part.SetMaterial(source.GetMaterial());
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
    pallete->PalleteMat = source.PalleteMat;
    pallete->PalleteRow = source.PalleteRow;
    return pallete;
}

void DashJuice::Begin()
{
    BaseJuice::Begin();
    const Transform* parent = TargetT()->Parent();
    Parent = parent ? parent->Parent() : nullptr;
    Params = GameCode::Datas->Dashes[size_t(DashType)];
    SortOffset = (-Params->SpawnCount - 2) * OffsetPerSpawn;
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
    if (SpawnTimer >= 0)
        return;
    SpawnTimer = Params->SpawnRate;
    LeaveClone();
}

// Pictures cover each other from the source backwards while the trail fills. From then on the oldest is used again.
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
    Clones.back() = GetDashClone(*source, Parent, *Params, SortOffset, std::move(Clones.back()));
    SortOffset += isFull ? -OffsetPerSpawn : OffsetPerSpawn;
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

// Fades it, and brings it to its colour and its size.
void DashJuice::Age(DashInst& clone, const DashDef& params, float dt)
{
    clone.Age += dt;
    const auto progress = [&](float duration) { return std::min(Step(RateOf(duration), clone.Age), 1.f); };
    const Color color = Lerp(Color::White(), clone.Tint, progress(params.ColorTime));
    const float alpha = Lerp(params.AlphaInitial, 0.f, progress(params.CloneLifetime));
    for (const Ref<SpriteRenderer>& part : clone.AllR)
        if (part)
            part->SetColor(color.WithAlpha(alpha));
    if (clone.T && params.ScaleFrom != params.ScaleTo)
        ::SetScale(clone.T, Lerp(params.ScaleFrom, params.ScaleTo, progress(params.ScaleTime)));
}

void DashJuice::Finished()
{
    BaseJuice::Finished();
    for (const DashInst& clone : Clones)
        DisposeOf(clone);
    Clones.clear();
}
