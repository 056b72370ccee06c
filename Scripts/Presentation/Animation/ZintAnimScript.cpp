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
    if (!Animator)
        Animator = std::make_unique<ZintAnimator>();
    Ref<Component> target = Owner().FindBelow<SpriteRenderer>();
    if (!target)
        target = Owner().FindBelow<Image>();
    Animator->SetTargets(&transform(), target, Owner().FindBelow<CollisionBox>(), transform().LocalPosition2());
    Animator->Storage = Storage;
    Animator->UINativeSize = UINativeSize;
    Animator->CurrentClip = GetClip();
    Animator->OnFinished = [self = Ref<ZintAnimScript>(this)] {
        if (self)
            self->ExecuteOnFinished();
    };
}

ZintAnimator& ZintAnimScript::GetAnimator()
{
    CheckInitialize();
    return *Animator;
}

void ZintAnimScript::PlayClip()
{
    if (!Storage)
        return;
    CheckInitialize();
    if (const Ref<ZintAnimClip> clip = GetClip())
        Animator->PlayByClip(clip);
}

void ZintAnimScript::OnEnable()
{
    if (PlayOnAwake)
        PlayClip();
}

void ZintAnimScript::OnDisable()
{
    if (Animator && PlayOnAwake)
        Animator->Stop();
}

void ZintAnimScript::Tick()
{
    if (!Animator) {
        CheckInitialize();
        return;
    }
    const float dt = IgnoreTS ? Clock::UnscaledDt() : Clock::Dt();
    Animator->Tick(dt);
    Animator->Speed = Speed;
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
    Animator->SetFrame(0);
}

void ZintAnimScript::SetSpeed(float value)
{
    if (Animator)
        Speed = Animator->Speed = value;
}

void ZintAnimScript::SetFrame(int index)
{
    if (Animator)
        Animator->SetFrame(index);
}
