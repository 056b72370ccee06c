#include "Combat/Pets/PetInst_Fake.h"
#include "Frame/Globals.h"

Ref<PetInst_Fake> PetInst_Fake::Instance()
{
    static Ref<PetInst_Fake> instance;
    static int session = 0; // the instance ends with the session that made it
    if (std::exchange(session, GameCode::Game.Id()) != GameCode::Game.Id() || !instance)
        instance = New<PetInst_Fake>();
    return instance;
}
