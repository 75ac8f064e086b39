// The story of each of the two far lands: tasks that their people give, one after another, and patrols without end after the last.
#pragma once
#include <optional>
#include <string>
#include <vector>
#include "engine/base/value.h"
#include "game/tales/chronicle/tasks.h"

class Main;
class Player;
struct Person;

struct Hunt {  // of one region; without a kind there is none under way
  i64 serial = 0;  // how many were finished or given up
  std::string kind;
  i64 count = 0, got = 0, level = 0, xp = 0, kreds = 0;
  bool held() const { return !kind.empty(); }
  bool done() const { return held() && got >= count; }
  static void fields(auto& r, auto&& f) {
    f("serial", r.serial, 0, 1'000'000'000); f("k", r.kind, 40); f("n", r.count, 0, 1000); f("got", r.got, 0, 1000); f("level", r.level, 0, 1000);
    f("xp", r.xp, 0, INT64_MAX); f("kreds", r.kreds, 0, INT64_MAX);
  }
};

/// How far he has come in one land.
struct Track {
  static constexpr i64 NO_ENTRY = 10;  // the chain that leads newcomers into Cybercity is over, or was never needed
  i64 step = 0, count = 0, cycle = 0;  // cycle: patrols after the story
  bool accepted = true;
  i64 entry = NO_ENTRY;
};

struct Chronicle {
  enum Land { RO, CY, LANDS };             // the Nine Marches, Cybercity
  std::optional<Track> tracks[LANDS];
  std::optional<std::vector<std::string>> pending;  // weapons that found no place in his bag
  Hunt hunts[2];                           // by region
  static Chronicle clean(const Value& from);
  static bool knows(const Map::Row& entry);
  Value written() const;
};

namespace chronicle {
using Land = Chronicle::Land;
constexpr i64 FROM[] = {40, 25};           // level, by land
constexpr double AT_STONE = 4.5, AT_PLACE = 7;  // metres

struct Now {                               // the task that is due
  Chapter task;
  std::string title, text;
  i64 count = 0;                           // of monsters; 1 for what is none
  bool patrol = false;
};
Land where(const Player& p);               // whose story goes on where he stands
const Track* track(const Player& p, Land land);     // null before he has opened it
std::optional<Now> now(const Player& p, Land land);
const Person* issuer(Land land);
std::string reward_line(const Player& p, Land land);
std::string line(const Player& p);         // for the tracker

// Server.
std::string talk(Player& p);               // with whoever of these lands stands by him
void serve(Main& main);
}  // namespace chronicle
