// What lies in a folder, for whoever looks through it.
#pragma once
#include <filesystem>
#include <vector>

/// Its files and folders by their names' order; nothing when it isn't there or can't be read. They may be removed on the way.
std::vector<std::filesystem::path> paths_in(const std::filesystem::path& folder);
