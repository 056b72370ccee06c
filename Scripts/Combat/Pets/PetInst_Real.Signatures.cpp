#include "Combat/Pets/PetInst_Real.h"
#include "Combat/Projectiles/Ornaments.h"
#include "Data/Defs/PetDef.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Presentation/Animation/ZintAnimator.h"
#include "Render/SpriteRenderer.h"
#include "Scene/Transform.h"

// Lengths: of the cut's picture, of the shortest cut that is shown, and how far a cut reaches beyond the pet's way.
constexpr float DrawnCut = 160, ShortestCut = 120, CutOverrun = 40;

// A signature is the shape by which an ability is known in a crowd. This one is shown at one frame of the ability's clip.
struct FrameSignature {
    ePetAbility Ability;
    int Frame;
    const char* Clip;
};
constexpr FrameSignature FrameSignatures[] = {
    {ePetAbility::BlazingSword, 2, "TorchCut_Down"},
    {ePetAbility::BlazingSword, 5, "TorchCut_Up"},
    {ePetAbility::SkeletonHeadThrow, 2, "SkullBite"},
    {ePetAbility::GingerCaneThrow, 1, "MintWheel"},
    {ePetAbility::DragonGeyser, 3, "DiveSplash"},
};

void PetInst_Real::ShowSignatureOf(int frameIndex)
{
    if (Data->Ability == ePetAbility::DragonGeyser && AbilityState != 1)
        return; // only the first clip of this ability shows the dive
    for (const FrameSignature& signature : FrameSignatures)
        if (signature.Ability == Data->Ability && signature.Frame == frameIndex)
            ShowSignature(signature.Clip);
}

// Draws the signature right behind the pet and its rim, so that the pet's face stays in sight.
static void PutBehind(const PetInst_Real& pet, const Ref<Transform>& signature)
{
    constexpr int WithRim = 2;
    const Ref<SpriteRenderer> picture = signature ? signature->Owner().FindBelow<SpriteRenderer>() : nullptr;
    if (picture)
        picture->SetSorting(picture->SortingLayer(), pet.BodySortOrder() - WithRim);
}

void PetInst_Real::ShowSignature(const char* clipName)
{
    PutBehind(*this, Ornaments::Show(clipName, Position() + Shift(), IsFlipped()));
}

void PetInst_Real::WearSignature(const char* clipName)
{
    TakeOffSignature();
    wornSignature = Ornaments::Show(clipName, Position(), IsFlipped(), RefsValue->T, Ornaments::UntilTakenAway);
    PutBehind(*this, wornSignature);
}

void PetInst_Real::TakeOffSignature()
{
    if (wornSignature)
        GameCode::DestroyIt(std::exchange(wornSignature, nullptr));
}

// Shows a cut along the whole way that the pet is about to dash.
void PetInst_Real::ShowCut(float distance)
{
    if (const Ref<Transform> cut = Ornaments::Show("SwordCut", Ahead({distance / 2, 0}), IsFlipped()))
        cut->SetLocalScale({std::max(distance + CutOverrun, ShortestCut) / DrawnCut, 1, 1});
}
