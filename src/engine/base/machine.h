// On what a program runs, for logs and reports.
#pragma once
#include <string>

struct Machine { std::string system, version, model; };  // the system's name and version; the device's model, "?" when it has none
Machine this_machine();
