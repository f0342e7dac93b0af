#pragma once

// Lets a signal handler run on this thread when its own stack is used up, so that an overflow is reported like any crash.
// Every thread of ours calls it first; calling again does nothing.
void provideSignalStack();
