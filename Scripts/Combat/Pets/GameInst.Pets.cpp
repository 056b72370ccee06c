#include "Combat/Pets/PetInst_Fake.h"
#include "Game/GameInst.h"
#include "Save/Records/SavedData.h"

void GameInst::SetEquippedPet(ePet pet)
{
    SaveData->EquippedPet = pet;
    Pet = New<PetInst_Fake>();
}
