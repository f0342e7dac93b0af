// Stands in for a test program, so that the headers are precompiled with the very options that tests have.
int main() {}
