// Dynamic thread storage is found by a guess at what lies before it. A wrong one crashes the leak check, and so fails a test that
// has passed: the longer it draws pictures, the likelier.
extern "C" const char* __asan_default_options()
{
    return "intercept_tls_get_addr=0";
}

// With a display but no session bus it loses a kilobyte.
extern "C" const char* __lsan_default_suppressions()
{
    return "leak:libdbus-1.so";
}
