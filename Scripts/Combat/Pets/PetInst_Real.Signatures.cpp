#include "Combat/Pets/PetInst_Real.h"
#include "Combat/Projectiles/Ornaments.h"
#include "Data/Defs/PetDef.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Presentation/Animation/ZintAnimator.h"
#include "Scene/Transform.h"

constexpr float DrawnCut = 160, ShortestCut = 120, CutOverrun = 40; // lengths

// Those that belong to one frame of the ability's clip.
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
        return; // only its first clip is the dive
    for (const FrameSignature& signature : FrameSignatures)
        if (signature.Ability == Data->Ability && signature.Frame == frameIndex)
            ShowSignature(signature.Clip);
}

void PetInst_Real::ShowSignature(const char* clipName)
{
    Ornaments::Show(clipName, Position(), IsFlipped());
}

void PetInst_Real::WearSignature(const char* clipName)
{
    TakeOffSignature();
    wornSignature = Ornaments::Show(clipName, Position(), IsFlipped(), RefsValue->T, Ornaments::UntilTakenAway);
}

void PetInst_Real::TakeOffSignature()
{
    if (wornSignature)
        GameCode::DestroyIt(std::exchange(wornSignature, nullptr));
}

// Along the whole way that it is about to go.
void PetInst_Real::ShowCut(float distance)
{
    if (const Ref<Transform> cut = Ornaments::Show("SwordCut", Ahead({distance / 2, 0}), IsFlipped()))
        cut->SetLocalScale({std::max(distance + CutOverrun, ShortestCut) / DrawnCut, 1, 1});
}
