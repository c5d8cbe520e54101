// Part of every program that is built with sanitizers: libraries stay loaded. Graphics drivers keep memory until the very end,
// and once they are unloaded, nobody can tell that it was theirs and no leak of ours.
extern "C" int dlclose(void*) { return 0; }

// Depending on where a library's thread-local memory happens to lie, the search for leaks takes it for another kind and breaks off.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
