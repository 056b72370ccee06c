#include "Types/Register.h"

int main(int count, char** arguments)
{
    RegisterEngineTypes();
    testing::InitGoogleTest(&count, arguments);
    return RUN_ALL_TESTS();
}
