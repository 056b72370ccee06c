#include "Combat/Pets/PetInst_Fake.h"

Ref<PetInst_Fake> PetInst_Fake::Instance()
{
    static Ref<PetInst_Fake> instance;
    if (!instance)
        instance = New<PetInst_Fake>();
    return instance;
}
