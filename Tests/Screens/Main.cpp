#include "Frame/RegisterTypes.h"
#include "Types/Register.h"

int main(int count, char** arguments)
{
    RegisterEngineTypes();
    RegisterGameTypes();
    testing::InitGoogleTest(&count, arguments);
    return RUN_ALL_TESTS();
}
