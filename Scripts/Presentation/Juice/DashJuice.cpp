#include "Presentation/Juice/DashJuice.h"
#include "Data/Defs/DashDef.h"
#include "Data/GameData.h"
#include "Data/ShaderProps.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Presentation/Animation/PalleteRenderer.h"
#include "Render/SpriteRenderer.h"
#include "Util/ListPool.h"
#include "Util/ZintRandom.h"
#include "Util/ZintTransformExtensions.h"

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
        Age(clone, dt);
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
    const bool isFull = Clones.Count() >= std::max(Params->SpawnCount, 1);
    if (isFull)
        std::rotate(Clones.begin(), Clones.begin() + 1, Clones.end());
    else
        Clones.emplace_back();
    Dress(Clones.back(), *source);
    SortOffset += isFull ? -OffsetPerSpawn : OffsetPerSpawn;
}

void DashJuice::Dress(DashInst& clone, SpriteRenderer& source) const
{
    if (!clone.T) {
        clone.AllR.clear();
        clone.T = &SceneObject::Create("Afterimage", Parent.Get())->GetTransform();
    }
    clone.T->SetLocalScale({1, 1, 1});
    clone.T->SetPosition(source.GetTransform().Position());

    PooledList<Ref<SpriteRenderer>> sources = ListPool::Get<Ref<SpriteRenderer>>();
    source.Owner().FindAllBelow(sources);
    while (clone.AllR.Count() < sources.Count())
        clone.AllR.push_back(SceneObject::Create("Part", clone.T.Get())->Add<SpriteRenderer>());
    for (size_t i = 0; i < clone.AllR.size(); ++i) {
        clone.AllR[i]->SetEnabled(i < sources.size() && sources[i]->IsEnabled());
        if (clone.AllR[i]->IsEnabled())
            DressPart(*clone.AllR[i], *sources[i]);
    }
    clone.Tint = Params->ColorValues.empty() ? Color::White() : ZintRandom::RandomValue(Params->ColorValues);
    clone.Age = 0;
    Age(clone, 0);
}

void DashJuice::DressPart(SpriteRenderer& part, SpriteRenderer& source) const
{
    part.Owner().Layer = source.Owner().Layer;
    part.SetSprite(source.GetSprite());
    part.SetFlip(source.FlipX(), source.FlipY());
    part.SetSorting(source.SortingLayer(), SortOffset + source.SortingOrder());
    part.SetMaterial(source.GetMaterial());
    PropertyBlock properties = source.Properties();
    const PalleteRenderer* pallete = source.Owner().Find<PalleteRenderer>();
    if (pallete && Params->PaletteRow >= 0)
        properties.Set(ShaderProps::PalleteRow, float(std::min(Params->PaletteRow, pallete->RowCount() - 1)));
    part.SetProperties(std::move(properties));

    const Vec2 scale = source.GetTransform().WorldScale();
    const Vec2 above = part.GetTransform().Parent()->WorldScale();
    Transform& transform = part.GetTransform();
    transform.SetPosition(source.GetTransform().Position());
    transform.SetEulerZ(source.GetTransform().EulerZ());
    transform.SetLocalScale({above.x ? scale.x / above.x : 0, above.y ? scale.y / above.y : 0, 1});
}

// Fades it, and brings it to its colour and its size.
void DashJuice::Age(DashInst& clone, float dt) const
{
    clone.Age += dt;
    const auto progress = [&](float duration) { return std::min(Step(RateOf(duration), clone.Age), 1.f); };
    const Color color = Lerp(Color::White(), clone.Tint, progress(Params->ColorTime));
    const float alpha = Lerp(Params->AlphaInitial, 0.f, progress(Params->CloneLifetime));
    for (const Ref<SpriteRenderer>& part : clone.AllR)
        if (part)
            part->SetColor(color.WithAlpha(alpha));
    if (clone.T && Params->ScaleFrom != Params->ScaleTo)
        ::SetScale(clone.T, Lerp(Params->ScaleFrom, Params->ScaleTo, progress(Params->ScaleTime)));
}

void DashJuice::Finished()
{
    BaseJuice::Finished();
    for (const DashInst& clone : Clones)
        GameCode::DestroyIt(clone.T);
    Clones.clear();
}
