// Part of every program that is built with sanitizers: libraries stay loaded. Graphics drivers keep memory until the very end,
// and once they are unloaded, nobody can tell that it was theirs and no leak of ours.
extern "C" int dlclose(void*) { return 0; }
