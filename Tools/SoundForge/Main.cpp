#include <cstdio>

int main()
{
    std::fprintf(stderr, "usage: SoundForge SOURCE FOLDER\n");
    return 2;
}
