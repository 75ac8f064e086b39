// What day it is in the village: its Romanian clock, its seasons and its feasts, the same on every program wherever it stands.
//
//   const Folk folk(main.args);
//   if (const auto feast = feast_on(folk.now())) ...        // feast->feast.name, feast->end
#pragma once
#include "engine/base/arguments.h"
#include "engine/base/clock.h"

i64 romanian_day(i64 now);  // since 1970

/// The village's clock. --folk=2027-05-02T00:05 lets it begin there, with the program, and run on.
class Folk {
 public:
  explicit Folk(const Arguments& args);
  i64 now() const { return unix_seconds() + shift; }  // unix seconds
  Date local() const { return romanian_date(now()); }
  i64 day() const { return romanian_day(now()); }

 private:
  i64 shift = 0;
};
i64 unix_of_romanian(const Date& local);

struct Season {
  const char *name, *brings;
  Color color;
  double xp, kreds, farm;  // factors; farm: the chance of a second find
};
enum SeasonOf : u8 { WINTER, SPRING, SUMMER, AUTUMN };
extern const Season SEASONS[4];
SeasonOf season_on(i64 now);
i64 season_ends(i64 now);

struct Feast {
  const char *key, *icon, *name, *about, *begins, *ends;  // begins, ends: news for all
  const char *keepsake, *title;
  Color color;
};
extern const Feast FEASTS[12];
struct FeastTime {
  const Feast& feast;
  i64 start, end;  // unix seconds
};
/// The one that is on; of two the later begun.
std::optional<FeastTime> feast_on(i64 now);
/// Those of now or to come, soonest first.
std::vector<FeastTime> next_feasts(i64 now, size_t count);

Date easter(int year);  // the Orthodox one, at midnight

/// The inn's tournament ends with each week, on Monday at 00:00.
i64 tournament_week(i64 now);
i64 tournament_ends(i64 week);

/// The Academy's open day is each Saturday from noon to midnight: the one that is on, or the next.
struct OpenHours { i64 start, end; };  // unix seconds
OpenHours open_hours(i64 now);
