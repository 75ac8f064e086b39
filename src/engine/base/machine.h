// On what a program runs: for logs and reports, and for the few places where it matters.
#pragma once
#include <string>

#ifdef __EMSCRIPTEN__
constexpr bool IN_BROWSER = true;
#else
constexpr bool IN_BROWSER = false;
#endif
#if defined(__EMSCRIPTEN__) && !defined(__EMSCRIPTEN_PTHREADS__)
constexpr bool THREADS = false;  // then nothing may wait for another thread: what one would do is done between the turns
#else
constexpr bool THREADS = true;
#endif

struct Machine { std::string system, version, model; };  // the system's name and version; the device's model, "?" when it has none
Machine this_machine();
