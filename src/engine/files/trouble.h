// What fails again and again, as writes to a full disk do, is told once, and once more when it is over: it fills no log.
#pragma once
#include <filesystem>
#include <string>

/// Whether this is news: it goes wrong, and didn't before, or goes well again. From any thread.
bool is_news(const std::string& what, bool good);
/// Tells the log whether a file could be written, when that is news.
void tell_written(const std::filesystem::path& file, bool good);
