// The village's clock: it must be right for a hundred years.
#include <gtest/gtest.h>
#include "game/land/year/folk.h"

static i64 at(const char* local) {
  const std::string t = local;
  const auto n = [&](size_t from, size_t count) { return int(to_whole(t.substr(from, count))); };
  return unix_of_romanian({n(0, 4), n(5, 2), n(8, 2), n(11, 2), n(14, 2), 0, 0});
}

TEST(Year, KnowsTheDay) {
  const struct { int year, month, day; } EASTERS[] = {{2026, 4, 12}, {2028, 4, 16}, {2078, 5, 8}, {2100, 5, 2}};
  for (const auto& e : EASTERS) EXPECT_EQ(std::pair(easter(e.year).month, easter(e.year).day), std::pair(e.month, e.day)) << e.year;
  for (const char* local : {"2027-03-28T02:59", "2027-03-28T04:00", "2027-10-31T03:59", "2027-01-01T00:00", "2063-10-28T12:00"}) EXPECT_EQ(date_text(romanian_date(at(local))).substr(0, 16), std::string(local).replace(10, 1, " "));

  const struct { const char *when, *feast; } FEASTS_ON[] = {{"2026-11-29T16:59", ""}, {"2026-11-29T17:00", "andrei"}, {"2027-01-01T23:59", "anulnou"}, {"2027-01-02T00:00", ""}, {"2027-05-02T00:00", "paste"}, {"2027-05-05T00:00", ""},
      {"2027-05-20T08:00", "paparuda"}, {"2027-06-21T23:59", "rusalii"}, {"2027-06-24T08:00", "sanziene"}, {"2040-06-24T08:00", "rusalii"}};
  for (const auto& f : FEASTS_ON) {
    const auto on = feast_on(at(f.when));
    EXPECT_EQ(on ? on->feast.key : "", std::string(f.feast)) << f.when;
  }
  const auto next = next_feasts(at("2026-12-30T00:00"), 3);
  EXPECT_EQ(std::string(next[0].feast.key) + next[1].feast.key + next[2].feast.key, "anulnouboboteazadragobete");

  const struct { const char* when; SeasonOf season; i64 days; } SEASONS_ON[] = {{"2027-02-28T23:30", WINTER, 1}, {"2027-03-01T00:00", SPRING, 92}, {"2026-12-01T00:00", WINTER, 90}, {"2027-11-30T12:00", AUTUMN, 1}};
  for (const auto& s : SEASONS_ON) {
    EXPECT_EQ(season_on(at(s.when)), s.season) << s.when;
    EXPECT_EQ((season_ends(at(s.when)) - at(s.when) + 86399) / 86400, s.days) << s.when;
  }
  const struct { const char* when; i64 week, ends; } WEEKS[] = {{"2027-01-03T23:59", 2974, 1799013600}, {"2027-03-27T12:00", 2986, 1806267600}};
  for (const auto& w : WEEKS) {
    EXPECT_EQ(tournament_week(at(w.when)), w.week);
    EXPECT_EQ(tournament_ends(w.week), w.ends);
    EXPECT_EQ(tournament_week(w.ends), w.week + 1);
  }
  EXPECT_EQ(span(2730) + span(180000), "45:302 zile 2 h");
}
