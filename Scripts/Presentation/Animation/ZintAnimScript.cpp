#include "Presentation/Animation/ZintAnimScript.h"
#include "Combat/Actors/CollisionBox.h"
#include "Render/SpriteRenderer.h"
#include "Scene/Scene.h"
#include "UI/Graphic.h"

Ref<ZintAnimClip> ZintAnimScript::GetClip() const
{
    if (!Storage)
        return nullptr;
    if (int(ClipTag) > 0)
        return Storage->GetClipByTag(ClipTag);
    return ClipName.empty() ? Storage->GetClipByIndex(0) : Storage->GetClipByName(ClipName);
}

void ZintAnimScript::CheckInitialize()
{
    if (!animator)
        animator = std::make_unique<ZintAnimator>();
    Ref<Component> target = Owner().FindBelow<SpriteRenderer>();
    if (!target)
        target = Owner().FindBelow<Image>();
    animator->SetTargets(&transform(), target, Owner().FindBelow<CollisionBox>(), transform().LocalPosition2());
    animator->Storage = Storage;
    animator->UINativeSize = UINativeSize;
    animator->CurrentClip = GetClip();
    animator->OnFinished = [self = Ref<ZintAnimScript>(this)] {
        if (self)
            self->ExecuteOnFinished();
    };
}

ZintAnimator& ZintAnimScript::GetAnimator()
{
    CheckInitialize();
    return *animator;
}

void ZintAnimScript::PlayClip()
{
    if (!Storage)
        return;
    CheckInitialize();
    if (const Ref<ZintAnimClip> clip = GetClip())
        animator->PlayByClip(clip);
}

void ZintAnimScript::OnEnable()
{
    if (PlayOnAwake)
        PlayClip();
}

void ZintAnimScript::OnDisable()
{
    if (animator && PlayOnAwake)
        animator->Stop();
}

void ZintAnimScript::Tick()
{
    if (!animator) {
        CheckInitialize();
        return;
    }
    const float dt = IgnoreTS ? Clock::UnscaledDt() : Clock::Dt();
    animator->Tick(dt);
    animator->Speed = Speed;
    if (playTimer <= 0)
        return;
    playTimer -= dt;
    if (playTimer < 0) {
        playTimer = 0;
        PlayClip();
    }
}

void ZintAnimScript::ExecuteOnFinished()
{
    Transform* parent = transform().Parent();
    switch (OnFinished) {
    case eFinishedAction::DestroySelf:
        Scene::Destroy(&Owner());
        break;
    case eFinishedAction::DestroyParent:
        Scene::Destroy(parent);
        break;
    case eFinishedAction::HideSelf:
        Owner().SetActive(false);
        break;
    case eFinishedAction::HideParent:
        if (parent)
            parent->Owner().SetActive(false);
        break;
    case eFinishedAction::None:
        break;
    }
    playTimer = Random::Range(HoldTime.x, HoldTime.y);
    animator->SetFrame(0);
}

void ZintAnimScript::SetSpeed(float value)
{
    if (animator)
        Speed = animator->Speed = value;
}

void ZintAnimScript::SetFrame(int index)
{
    if (animator)
        animator->SetFrame(index);
}
