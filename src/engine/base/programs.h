// Programs beside this one, and this one anew.
#pragma once
#include <filesystem>
#include "engine/base/arguments.h"

std::filesystem::path own_program();
/// Starts a program that lives on by itself; what it says is added to a log file. Its number, 0 when it can't be started.
i64 start_program(const std::filesystem::path& program, const std::vector<std::string>& arguments, const std::filesystem::path& log);
bool still_runs(i64 number);
/// Starts a program in this one's place, at the same terminal, and waits until it has ended; whoever ends this one ends that one. Its exit
/// code; 128 and a signal's number when that felled it, 127 when it can't be started. `more`: lines "NAME=value" of its environment.
int run_program(const std::filesystem::path& program, const std::vector<std::string>& arguments, const std::vector<std::string>& more);
/// Puts this program in its own place again, with the same arguments. Comes back only when that can't be done.
void restart(const Arguments& args);
