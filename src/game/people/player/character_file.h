// The record of a character: the same for the disk, the market's journal and the hand-over to another server program.
#pragma once
#include "engine/base/value.h"

class Player;

/// One entry: how it comes from the file onto the body, and back. What is missing arrives as none. A feature declares its own
/// in its folder and enters it in the list of character_file.cpp.
struct FileEntry {
  const char* key;
  void (*read)(Player& p, const Value& v);
  Value (*write)(const Player& p);
};

constexpr i64 WORLD_LAYOUT = 107;

/// Reads all but the place, which the hub finds for him.
void read_character(Player& p, Map file);
Map character_snapshot(const Player& p);
/// A thing that the catalogue doesn't know waits in his file, and is in his bag again once it is known. `where`: from where he had it.
void set_aside(Player& p, std::string_view where, const std::string& id);
