#include "Presentation/DashJuice.h"
#include "Data/DashDef.h"
#include "Data/GameData.h"
#include "Frame/ZintResources.h"
#include "Presentation/Juice.h"
#include "Presentation/PalleteRenderer.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintRandom.h"

void DashJuice::Begin()
{
    BeginLeg();
    Transform* parent = TargetT()->Parent();
    Parent = parent ? parent->Parent() : nullptr;
    Params = GameCode::Datas->Dashes[size_t(DashType)];
    SortOffset = (-Params->SpawnCount - 2) * OffsetPerSpawn;
}

void DashJuice::Tick(float dt)
{
    StateTimer += Speed * dt;
    if (StateTimer > 1) {
        Finished();
        return;
    }
    SpawnTimer -= dt;
    if (SpawnTimer >= 0)
        return;
    SpawnTimer = Params->SpawnRate;
    SpawnClone();
}

void DashJuice::SpawnClone()
{
    SpriteRenderer* source = Cast<SpriteRenderer>(Target.Get());
    if (!source)
        return;
    const DashInst clone = GetDashClone(*source);
    if (Clones.Count() < Params->SpawnCount)
        SortOffset += OffsetPerSpawn;
    else {
        SortOffset -= OffsetPerSpawn;
        DisposeOf(Clones.front());
        Clones.RemoveAt(0);
    }
    Clones.push_back(clone);
}

DashInst DashJuice::GetDashClone(SpriteRenderer& source) const
{
    DashInst clone;
    clone.SortOrder = source.SortingOrder();
    const Ref<SpriteRenderer> copy = Scene::Copy(source, Parent.Get());
    const Transform& from = source.GetTransform();
    Transform& transform = copy->GetTransform();
    transform.SetPosition(from.Position());
    transform.SetLocalScale(from.LocalScale());
    transform.SetEulerZ(from.EulerZ());
    clone.T = &transform;
    clone.R = copy;
    copy->Owner().FindAllBelow(clone.AllR, true);
    copy->Owner().FindAllBelow(clone.AllPR, true);
    Paint(clone, source);
    return clone;
}

void DashJuice::Paint(const DashInst& clone, SpriteRenderer& source) const
{
    const Color color = ZintRandom::RandomValue(Params->ColorValues);
    for (const Ref<SpriteRenderer>& renderer : clone.AllR) {
        renderer->SetSorting(renderer->SortingLayer(), SortOffset + renderer->SortingOrder());
        renderer->SetColor((Params->ColorTime > 0 || Params->ColorValues.empty() ? renderer->GetColor() : color).WithAlpha(Params->AlphaInitial));
        GameCode::JuiceFadeItOut(renderer, Params->CloneLifetime);
        if (Params->ColorTime > 0)
            GameCode::JuiceColorIt(renderer, Color::White(), color, Params->ColorTime, false, true);
    }
    if (Params->PaletteRow >= 0)
        for (const Ref<PalleteRenderer>& pallete : clone.AllPR)
            pallete->SetRow(Params->PaletteRow);
    if (Params->ScaleFrom != Params->ScaleTo)
        GameCode::JuiceScaleIt(clone.T, Params->ScaleFrom, Params->ScaleTo, Params->ScaleTime);
}

void DashJuice::DisposeOf(const DashInst& clone)
{
    GameCode::DestroyIt(clone.T);
}

void DashJuice::Finished()
{
    BaseJuice::Finished();
    for (const DashInst& clone : Clones)
        DisposeOf(clone);
    Clones.clear();
}
