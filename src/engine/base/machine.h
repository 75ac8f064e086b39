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

#if defined(__ANDROID__) || defined(__APPLE__)
constexpr bool ON_PHONE = true;  // its shop replaces the program
#else
constexpr bool ON_PHONE = false;
#endif

struct Machine { std::string system, version, model; };  // the system's name and version; the device's model, "?" when it has none
Machine this_machine();
long long memory_in_use();  // bytes that this program takes; 0 where nobody tells
