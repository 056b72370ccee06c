#include "Game/GameInst.h"
#include "Combat/Pets/PetInst_Fake.h"
#include "Combat/Pets/PetInst_Real.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/GameParams.h"
#include "Frame/Diagnostics.h"
#include "Frame/ZintResources.h"
#include "Game/World/GameLevel.h"
#include "Save/Records/SavedData.h"

constexpr float PetDistance = 64;
constexpr int PetOrder = (GameParams::EnemySortRange.Value1 + GameParams::EnemySortRange.Value2) / 2; // among the enemies

void GameInst::SetEquippedPet(ePet pet)
{
    // Saved first, because SpawnEquippedPet reads the type from here.
    SaveData->EquippedPet = pet;
    if (const Ref<PetInst_Real> old = Cast<PetInst_Real>(Pet)) {
        old->Poof(false);
        old->DestroySelf();
        Objects::Retire(*old);
    }
    Pet = PetInst_Fake::Instance();
    if (const Ref<PetInst_Real> real = pet != ePet::None ? SpawnEquippedPet() : nullptr)
        Pet = real;
    Player->RebuildAttribsCache(); // the pet gives the fighter a bonus
    if (Player->Health > 0)
        Player->SetHealth(Player->Health);
}

bool GameInst::IsPetEquipped(ePet pet) const
{
    return SaveData->EquippedPet == pet;
}

bool GameInst::IsPetEquipped(const SavedPet& pet) const
{
    return IsPetEquipped(pet.Type);
}

Vec2 GameInst::GetPetSpawnPos() const
{
    // On the ground, behind the fighter's back.
    return {Player->Position().x - PetDistance * float(Player->Facing()), Level->GroundY};
}

Ref<PetInst_Real> GameInst::SpawnEquippedPet()
{
    return SpawnPet(
        SaveData->EquippedPet, GetPetSpawnPos(), Player->BodySortOrder() + PetOrder, Player->Facing(), 0, ePetState::Chill);
}

Ref<PetInst_Real> GameInst::SpawnPet(
    ePet petType, Vec2 pos, int sortOrder, eFacing facing, int layer, std::optional<ePetState> state)
{
    const std::string name = fmt::format("Pet_{}", int(petType));
    const Ref<SceneObject> view = GameCode::SpawnPrefab(AB::pets, name, Vec3(pos));
    const Ref<ActorRefs> refs = view ? view->Find<ActorRefs>() : nullptr;
    // Either the prefab or its ActorRefs may be missing. A view without refs is of no use and is
    // removed again.
    if (!refs) {
        GameCode::fatal(fmt::format("There is no template for the pet {}", name));
        GameCode::DestroyIt(view);
        return nullptr;
    }
    const Ref<PetInst_Real> pet = New<PetInst_Real>();
    pet->Initialize(
        petType, refs, Resources->GetAsset<ZintAnimStorage>(AB::pets, name + "_Animations", ".asset"), pos, sortOrder);
    pet->SetFacing(facing);
    if (state)
        pet->SetState(*state);
    if (layer != 0)
        pet->SetLayer(layer);
    // Set last, so that the pet becomes active only when its view, facing, state and layer are in
    // place.
    pet->IsActive = true;
    return pet;
}
