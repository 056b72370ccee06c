#include "UI/Parts/PetPreview.h"
#include "Data/Defs/PetDef.h"
#include "Presentation/Animation/eAnimTag.h"
#include "Presentation/Controls/UIControls.h"

static ZintAnimator& Play(const Ref<UIZintImage>& image, const PetDef& pet, eAnimTag clip, eAnimTag next)
{
    ZintAnimScript& script = *image->Owner().Find<ZintAnimScript>();
    image->transform().SetAnchoredPosition(pet.FrameOffset);
    script.SetEnabled(true);
    script.Storage = PetDef::GetAnimations(int(pet.Type));
    script.ClipTag = clip;
    script.IgnoreTS = true;
    ZintAnimator& animator = script.GetAnimator();
    animator.OverrideIgnorePosition = true; // a lunge would leave the frame
    animator.OnFinished = [&animator, next] { animator.PlayByTag(next); };
    animator.PlayByTag(clip);
    script.SetSpeed(pet.PreviewSpeed);
    return animator;
}

void PetPreview::Stand(const Ref<UIZintImage>& image, const PetDef& pet)
{
    Play(image, pet, eAnimTag::Idle, eAnimTag::Idle).Stop();
}

void PetPreview::Loop(const Ref<UIZintImage>& image, const PetDef& pet, eAnimTag clip)
{
    Play(image, pet, clip, clip);
}

void PetPreview::PlayThenIdle(const Ref<UIZintImage>& image, const PetDef& pet, eAnimTag clip)
{
    Play(image, pet, clip, eAnimTag::Idle);
}

void PetPreview::Stop(const Ref<UIZintImage>& image)
{
    if (const Ref<ZintAnimScript> script = image->Owner().Find<ZintAnimScript>())
        script->SetEnabled(false);
    image->transform().SetPivot({0.5f, 0.5f});
    image->transform().SetAnchoredPosition({});
}
