// Server: writes down a raid while it goes on, for the camp's owner: every half second where everybody stands and how much life he has,
// and what happened between.
#pragma once
#include "game/camps/bands/replay.h"
#include "engine/base/ref.h"

class Monster;
class Player;

class RaidRecorder {
 public:
  /// `camp`: its monsters, the Heart last. All times are the hub's.
  RaidRecorder(const Player& raider, std::vector<Ref<Monster>> camp, const dvec3& middle, double now);
  void look(const Player* raider, double now);   // a moment, when one is due; null: he is gone
  void snare(double now);                        // one caught him
  Replay end(const Player* raider, double now);  // why and how it ended is told by its caller
  /// Seconds between two of so many moments.
  static double pace(double seconds, size_t moments) { return seconds / double(std::max<size_t>(1, moments - std::min<size_t>(1, moments))); }

 private:
  void take(const Player* raider, double now);
  void compare(const std::vector<i64>& life, double t);
  void tell(double t, const char* what, i64 by, i64 whom, i64 amount) { told.events.push_back({t, what, by, whom, amount}); }

  const std::vector<Ref<Monster>> camp;
  const dvec3 middle;
  const double began;
  double next;
  std::vector<i64> last;                         // life points by units, at the last moment
  Replay told;
};
