// Cybercity's layout: where its towers may stand. That one can walk to everything between them is tested with all other ways.
#include <gtest/gtest.h>
#include "engine/files/program.h"
#include "game/fight/monster/spawns.h"
#include "game/land/city/city.h"
#include "game/land/places/expeditions/expeditions.h"
#include "game/land/places/outposts/sites.h"
#include "game/tales/chronicle/tasks.h"

TEST(City, TowersLeaveRoomForAllThatHappensBetweenThem) {
  const city::Book measured = city::read_book(ProgramFiles());
  ASSERT_TRUE(std::all_of(measured.begin(), measured.end(), [](const auto& form) { return bool(form); })) << "a form wasn't measured";
  for (const city::Book& book : {measured, city::Book{}}) {  // without models they are plain blocks
    const std::vector<city::Tower> towers = city::towers(book);
    EXPECT_GT(towers.size(), 50u);
    EXPECT_EQ(city::sum(towers), city::sum(city::towers(book)));
    for (const city::Tower& t : towers) {
      if (t.landmark) continue;
      EXPECT_GE(on_segment(t.at, Lands::TUNNEL_B, Lands::CYBER).distance, 16) << "in the avenue";
      EXPECT_LE(std::max(t.half.x, t.half.y), 8.5 + 1e-9);
      EXPECT_TRUE(t.tiers.empty() ? t.height >= 14 && t.height <= 48 : t.height > city::PODIUM);
    }
    const auto expect_free = [&](dvec2 at, double room, std::string_view what) { EXPECT_FALSE(city::blocked(towers, at, room)) << what << " at " << at.x << ", " << at.y; };
    for (const auto& story : {CITY_STORY, CITY_ENTRY}) for (const Chapter& c : story) expect_free(c.at, 1.2, c.title);
    for (const SpawnRow& r : SPAWNS) if (Lands::cyber(r.at.x, r.at.y) > 0) expect_free(r.at, 1.2, r.kind);
    for (const outposts::Site& s : outposts::SITES) expect_free(s.at, outposts::RING * 0.7, s.name);
    for (const Expedition& e : EXPEDITIONS)
      if (e.region == std::string_view("cyber"))
        for (double z = e.entry.z - 3; z < e.entry.z + 15; ++z) expect_free({e.entry.x, z}, 3.9, e.name);
  }
}
