// Each build that is loaded defines the game's variables again. That is intended, so AddressSanitizer must not report it.
extern "C" const char* __asan_default_options()
{
    return "detect_odr_violation=0";
}

// Where there is a display but no session bus, libdbus leaks a kilobyte.
extern "C" const char* __lsan_default_suppressions()
{
    return "leak:libdbus-1.so";
}
