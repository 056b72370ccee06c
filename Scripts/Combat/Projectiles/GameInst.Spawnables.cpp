#include "Game/GameInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/LayerIDs.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/Views/SpawnableRefs.h"
#include "Presentation/Animation/PalleteRenderer.h"
#include "Presentation/Animation/ZintAnimScript.h"
#include "Presentation/Screens/GameUI.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintTransformExtensions.h"

constexpr float UntilViewGoes = -1;

std::string SpawnableInst::ToString() const
{
    return Refs ? Refs->Name() : "<null>";
}

// Returns whether the burst lies on one of its kind that was just shown. It is then hidden: many of them would be one blot.
static bool LiesOnItsTwin(const SpawnableInst& item, const List<Ref<SpawnableInst>>& all)
{
    constexpr float Near = 26;
    constexpr int LargeFrames = 2;
    if (item.Type != eSpawnable::HitSpark_2 && item.Type != eSpawnable::HitSpark_3 && item.Type != eSpawnable::HitSpark_4
        && item.Type != eSpawnable::CandyBurst)
        return false;
    return std::ranges::any_of(all, [&](const Ref<SpawnableInst>& other) {
        if (other.Get() == &item || other->Type != item.Type || other->IsDestroyed() || other->StartingAlpha == 0)
            return false;
        const Vec2 way = other->Refs->GetTransform().Position2() - item.Refs->GetTransform().Position2();
        return other->Refs->A->Animator->FrameIndex < LargeFrames && std::hypot(way.x, way.y) < Near;
    });
}

Ref<SpawnableInst> GameInst::SpawnItem(eSpawnable spawnType, std::optional<Vec2> position)
{
    return SpawnItem(spawnType, position, SpawnParams());
}

Ref<SpawnableInst> GameInst::SpawnItem(eSpawnable spawnType, std::optional<Vec2> position, SpawnParams params)
{
    if (int(spawnType) <= 0)
        return nullptr;
    const Ref<SceneObject> prefab = Resources->GetPrefab(AB::effects, EnumName(spawnType));
    if (!prefab) {
        GameCode::fatal(fmt::format("The template for the spawn item was not found: {}", EnumName(spawnType)));
        return nullptr;
    }
    const Ref<SceneObject> view = Scene::Copy(*prefab, params.Parent.Get());
    SpawnableRefs* refs = view->Find<SpawnableRefs>();
    if (!refs) {
        GameCode::DestroyIt(view);
        return nullptr;
    }
    const Ref<SpawnableInst> item = New<SpawnableInst>();
    item->Type = spawnType;
    item->Refs = refs;
    item->Params = std::move(params);
    SpawnList.push_back(item);

    Transform& transform = view->GetTransform();
    if (position)
        SetPosition(transform, Vec3(*position), item->Params.RelativeTo);
    else if (const auto& getPosition = item->Params.GetPosition)
        transform.SetPosition(getPosition());
    const float clipLength = StartClip(*item);
    item->Timer.Start(item->Params.Lifetime == 0 ? clipLength : item->Params.Lifetime);
    if (LiesOnItsTwin(*item, SpawnList))
        item->Params.Color = Color::White().WithAlpha(0);
    DressUp(*item);
    return item;
}

// Returns the length of the clip; 0 without one.
float GameInst::StartClip(SpawnableInst& item)
{
    const SpawnParams& params = item.Params;
    const Ref<ZintAnimScript> script = item.Refs->A;
    if (!script)
        return 0;
    script->Storage = EffectStorage;
    if (params.ClipTag != eAnimTag::Nothing) {
        script->ClipTag = params.ClipTag;
        script->ClipName = params.ClipName;
    } else if (!params.ClipName.empty())
        script->ClipName = params.ClipName;
    script->IgnoreTS = params.IgnoreTS;
    script->Speed = params.AnimSpeed; // the script sets its animator's speed in every frame
    ZintAnimator& animator = script->GetAnimator();
    animator.Speed = params.AnimSpeed;
    if (params.IsFlipped)
        animator.PositionOffsetMul.x = *params.IsFlipped ? -1.f : 1.f;
    script->PlayClip();
    if (params.Lifetime == 0)
        animator.OnFinished = {}; // the effect disappears with its last picture, and does not show the first one again
    const Ref<ZintAnimClip> clip = script->GetClip();
    if (!clip)
        GameCode::fatal(fmt::format("The clip for the spawn item was not found: {}", EnumName(item.Type)));
    return ZintAnimStorage::GetClipLength(clip.Get(), params.AnimSpeed);
}

void GameInst::DressUp(SpawnableInst& item)
{
    SpawnParams& params = item.Params;
    Transform& transform = item.Refs->GetTransform();
    if (params.ScaleDuration <= 0) {
        if (params.ScaleTo)
            SetScale(transform, *params.ScaleTo);
    } else if (params.ScaleFrom)
        SetScale(transform, *params.ScaleFrom);
    else
        params.ScaleFrom = transform.LocalScale().x;
    item.FadeOutDelayTimer = params.FadeOutDelay;

    if (SpriteRenderer* renderer = item.Refs->R.Get()) {
        if (params.IsFlipped)
            renderer->SetFlip(*params.IsFlipped, renderer->FlipY());
        if (params.Color)
            renderer->SetColor(*params.Color);
        renderer->SetShift(params.Shift);
        item.StartingAlpha = renderer->GetColor().a;
        if (params.SortOrder)
            renderer->SetSorting(renderer->SortingLayer(), *params.SortOrder);
        if (params.Layer)
            SetLayerRecursive(transform, *params.Layer);
    }
    if (params.Layer == LayerIDs::UI)
        MulScale(transform, 1 / GameCode::UI->CanvasScale());
    if (params.PalleteRow && item.Refs->PR)
        item.Refs->PR->SetRow(*params.PalleteRow);
}

void GameInst::TickSpawnables(float dtScaled, float dtUnscaled)
{
    for (int i = SpawnList.Count() - 1; i >= 0; --i) {
        SpawnableInst& item = *SpawnList[size_t(i)];
        if (!item.IsDestroyed()) {
            if (!item.Timer.IsTicking() || item.Timer.Value == UntilViewGoes)
                continue;
            TickSpawnable(item, item.Params.IgnoreTS ? dtUnscaled : dtScaled);
            if (item.Timer.Value > 0)
                continue;
            GameCode::DestroyIt(item.Refs->T);
        }
        SpawnList.RemoveAt(size_t(i));
        Objects::Retire(item);
    }
}

void GameInst::TickSpawnable(SpawnableInst& item, float dt)
{
    const SpawnParams& params = item.Params;
    Transform& transform = item.Refs->GetTransform();
    const float total = item.Timer.Total;
    const float progress = total > 0 ? 1 - item.Timer.Value / total : 1;
    if (params.ScaleTo && params.ScaleDuration > 0)
        SetScale(transform, Lerp(*params.ScaleFrom, *params.ScaleTo, std::clamp(progress / params.ScaleDuration, 0.f, 1.f)));

    SpriteRenderer* renderer = item.Refs->R.Get();
    if (params.FadeOutDuration > 0 && renderer && (item.FadeOutDelayTimer -= dt) <= 0) {
        const float faded = total > 0 ? (progress - params.FadeOutDelay / total) / params.FadeOutDuration : 1;
        renderer->SetColor(renderer->GetColor().WithAlpha(item.StartingAlpha * (1 - std::clamp(faded, 0.f, 1.f))));
    }
    if (params.GetPosition)
        transform.SetPosition(Vec3(params.GetPosition()));
    if (params.GetIsFlipped && renderer) {
        const bool isFlipped = params.GetIsFlipped();
        renderer->SetFlip(isFlipped, renderer->FlipY());
        if (item.Refs->A)
            item.Refs->A->GetAnimator().PositionOffsetMul.x = isFlipped ? -1.f : 1.f;
    }
    item.Timer.Value -= dt;
}
