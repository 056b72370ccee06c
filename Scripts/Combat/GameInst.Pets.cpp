/*
 * Saves the chosen pet type and puts a new PetInst_Fake into Pet, whatever the type.
 */
#include "Combat/PetInst_Fake.h"
#include "Game/GameInst.h"
#include "Save/SavedData.h"

void GameInst::SetEquippedPet(ePet pet)
{
    SaveData->EquippedPet = pet;
    Pet = New<PetInst_Fake>();
}
