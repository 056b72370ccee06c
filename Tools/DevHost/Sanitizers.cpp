// Each build that is loaded defines the game's variables again. That is intended, so AddressSanitizer must not report it.
extern "C" const char* __asan_default_options()
{
    return "detect_odr_violation=0";
}
