// For the sanitizers' builds: a leak of a library that was unloaded bears no name by which to know it.
extern "C" int dlclose(void *) { return 0; }
