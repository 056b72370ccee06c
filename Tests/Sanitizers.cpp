// Stops the address sanitizer from guessing where a library's thread-local memory lies. A wrong guess crashes the leak check at
// the end, and so fails a test that has passed. The longer a test draws pictures, the likelier that is.
extern "C" const char* __asan_default_options()
{
    return "intercept_tls_get_addr=0";
}

// Where there is a display but no session bus, libdbus leaks a kilobyte.
extern "C" const char* __lsan_default_suppressions()
{
    return "leak:libdbus-1.so";
}
