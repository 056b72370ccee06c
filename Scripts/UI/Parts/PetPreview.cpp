#include "UI/Parts/PetPreview.h"
#include "Data/Defs/PetDef.h"
#include "Data/ShaderProps.h"
#include "Data/eAnimTag.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Presentation/Animation/PalleteRenderer.h"
#include "Presentation/Controls/UIControls.h"
#include "Util/ZintGameObjectExtensions.h"

// A pet's pixels are numbers of colours in a palette. The image needs the palette of the pet's body in the street. The session
// keeps one material for each pet, since screens come and go.
static Ref<Material> GetColors(const PetDef& pet)
{
    const std::string name = fmt::format("Pet_{}", int(pet.Type));
    const Ref<Material> plain = GameCode::Game->GetMaterial("MatPallete");
    Ref<Material>& material = GameCode::Game->LoadedMaterials[name];
    if (!material)
        material = plain->Clone();
    const Ref<SceneObject> view = GameCode::Game->Resources->GetPrefab(AB::pets, name);
    const PalleteRenderer& body = *GetComponentInChild<PalleteRenderer>(view, "Body");
    PropertyBlock& colors = material->Properties;
    colors.Set(ShaderProps::AlphaTex, body.LookupTex);
    colors.Set(ShaderProps::PalleteTex, body.PalleteTex);
    colors.Set(ShaderProps::PalleteRow, float(pet.PalleteRow));
    return material;
}

// Returns the pet's own offset, changed so far that the pet stands within the frame. A pet that is too large sticks out at the
// top and on the right.
static Vec2 PlaceIn(const RectTransform& frame, const PetDef& pet, const Sprite& standing)
{
    constexpr Vec2 rim{3, 3};
    const Vec2 half = frame.Size() / 2 - rim;
    const Vec2 least = standing.Pivot - half, most = half - (standing.Area.Size() - standing.Pivot);
    const auto hold = [](float value, float low, float high) { return std::round(std::max(std::min(value, high), low)); };
    return {hold(pet.FrameOffset.x, least.x, most.x), hold(pet.FrameOffset.y, least.y, most.y)};
}

static ZintAnimator& Play(const Ref<UIZintImage>& image, const PetDef& pet, eAnimTag clip, eAnimTag next)
{
    ZintAnimScript& script = *image->Owner().Find<ZintAnimScript>();
    image->SetMaterial(GetColors(pet));
    script.SetEnabled(true);
    script.Storage = PetDef::GetAnimations(int(pet.Type));
    script.ClipTag = clip;
    script.IgnoreTS = true;
    ZintAnimator& animator = script.GetAnimator();
    animator.OverrideIgnorePosition = true; // a lunge would leave the frame
    animator.OnFinished = [&animator, next] { animator.PlayByTag(next); };
    animator.PlayByTag(eAnimTag::Idle);
    const auto& frame = static_cast<const RectTransform&>(*image->transform().Parent());
    image->transform().SetAnchoredPosition(PlaceIn(frame, pet, *image->GetSprite()));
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
    image->SetMaterial(nullptr);
    image->transform().SetPivot({0.5f, 0.5f});
    image->transform().SetAnchoredPosition({});
}
