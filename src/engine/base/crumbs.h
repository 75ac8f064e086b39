// How far a player's program got, and whether it ended in order. Whatever fells it, its next start reads what it was doing.
//
//   crumb("tower");     // a stage begins, a window opens, a skill is used
#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

/// Written down at once, from any thread. Nothing on a server, and in trials that play by themselves.
void crumb(std::string_view stage);

/// From now on this run's stages are kept in that folder. What the run before was doing when it fell; none when it ended in order.
std::optional<std::string> begin_run(const std::filesystem::path& folder);
void end_run();

/// For a program without stages, such as a server: the functions in which it fell stand in its log.
void log_falls();
