// Every build that is loaded defines the game's variables once more, and that is meant.
extern "C" const char* __asan_default_options()
{
    return "detect_odr_violation=0";
}
