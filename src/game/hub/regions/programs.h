// The programs of a divided world: what they are called, where they listen, and which of them has a place of the land.
#pragma once
#include <string>
#include <string_view>
#include <vector>
#include "engine/base/numbers.h"

class Arguments;
class Ground;

namespace regions {
constexpr int COUNT = 5;
constexpr i64 MOST_CHANNELS = 8;
constexpr const char* KEYS[COUNT] = {"vale", "jungla", "cyber", "basm", "terminal"};
constexpr const char* MAIN = "vale";       // the program that starts the others, takes every login and keeps what all share
constexpr int LINK_PORT = 100;             // after the main program's port: where the others reach it
constexpr const char* SECRET = "link.key"; // in the data folder: what a program must know to be one of them
/// The programs of a land share one data folder, and there is one of each: it holds this file.
std::string lock_file(std::string_view program);

// A program is called by its region, and from the second channel on by that too: "jungla", "jungla2".
std::string prog(std::string_view region, i64 channel);
std::string land_of(std::string_view program);     // its region
i64 chan_of(std::string_view program);
std::string name_of(std::string_view program);  // for people: "Jungla CH2"
std::string land_name(std::string_view program);   // "Jungla"
/// How far its port lies behind the main program's.
i64 offset_of(std::string_view program);

/// How many channels each region has, as `--chans=` says: one number for all, or "vale:4,jungla:1".
class Channels {
 public:
  explicit Channels(std::string_view given = {});
  i64 operator[](std::string_view region) const;
  std::string text() const;                   // which gives the same when read again
  std::vector<std::string> programs() const;  // all of the land, channel by channel
 private:
  i64 counts[COUNT] = {2, 2, 2, 2, 1};
};

/// Whose a place is. `now`: the region that counts who stands there until now, if any does; it keeps him for some metres past a
/// border, so that nobody is sent to and fro.
std::string region_of(const Ground& ground, const vec3& place, std::string_view now = {});
}  // namespace regions
