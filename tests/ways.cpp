// Ways on foot: over a small land made for it, and through the whole world to everywhere a guide may lead.
#include <gtest/gtest.h>
#include "engine/base/clock.h"
#include "engine/base/text.h"
#include "game/fight/monster/spawns.h"
#include "game/land/district/place.h"
#include "game/land/ground/zones.h"
#include "game/land/passage/road.h"
#include "game/land/places/expeditions/expeditions.h"
#include "game/land/places/outposts/towers.h"
#include "game/land/ways/ways.h"
#include "game/people/player/motion.h"
#include "game/tales/chronicle/tasks.h"
#include "game/tales/victoria/victoria.h"
#include "support/world.h"

namespace {
std::vector<dvec2> way(WayFinder& finder, dvec2 from, dvec2 to) {
  finder.begin(from, to);
  while (!finder.go_on(1000)) {}
  return finder.way;
}
double length_of(const std::vector<dvec2>& way) {
  double all = 0;
  for (size_t i = 1; i < way.size(); ++i) all += length(way[i] - way[i - 1]);
  return all;
}

/// 200 m square: a house, a river with a bridge and a ford far from it, a cliff in the north, a closed yard.
WalkedLand small_land() {
  const auto height = [](dvec2 p) {
    if (p.y < -60) return 10.0;
    if (p.x > 20 && p.x < 40) return p.y > 8 && p.y < 16 ? 0.5 : -0.6 * std::min(p.x - 20, 40 - p.x);
    return 0.0;
  };
  WalkedLand land{.low = {-100, -100}, .high = {100, 100}, .height = height, .deep = -2};
  land.obstacles.add_box({-30, 0}, normalize(dvec2(1, 0.3)), {4, 12});
  for (const double side : {-1.0, 1.0}) {
    land.obstacles.add_box({-60 + 8 * side, 60}, {1, 0}, {0.2, 8});
    land.obstacles.add_box({-60, 60 + 8 * side}, {1, 0}, {8, 0.2});
  }
  land.obstacles.add_round({0, 30}, 1);
  return land;
}
}  // namespace

TEST(OnFoot, LeadRoundWhatStandsThere) {
  const WalkedLand land = small_land();
  WayFinder finder(land);
  const auto walks = [&](dvec2 from, dvec2 to) {
    const std::vector<dvec2> found = way(finder, from, to);
    for (size_t i = 1; i < found.size(); ++i) EXPECT_TRUE(land.obstacles.free(found[i - 1], found[i], true)) << found[i].x << ", " << found[i].y;
    return found;
  };
  const auto past = walks({-50, 0}, {-10, 0});
  ASSERT_GE(past.size(), 3u);
  EXPECT_LT(length_of(past), 55);
  EXPECT_EQ(past.front(), dvec2(-50, 0));
  EXPECT_EQ(past.back(), dvec2(-10, 0));
  EXPECT_EQ(walks({-10, 0}, {10, 0}).size(), 2u) << "nothing stands between";
  EXPECT_EQ(walks({1, 1}, {1.5, 1}).size(), 2u) << "in one cell";

  const auto over = walks({0, -10}, {60, -10});
  EXPECT_TRUE(std::any_of(over.begin(), over.end(), [](dvec2 p) { return p.x > 20 && p.x < 40 && p.y > 8 && p.y < 16; })) << "by the bridge";
  EXPECT_LT(length_of(walks({15, -58}, {45, -58})), 60) << "it is too far away: one swims";
  EXPECT_TRUE(walks({0, 0}, {0, -80}).empty()) << "up the cliff";
  EXPECT_TRUE(walks({0, 0}, {-60, 60}).empty()) << "into the yard";
  EXPECT_FALSE(walks({0, 30.9}, {0, 0}).empty()) << "from beside a tree, away round it";
  const auto beside = walks({0, 0}, {0, 30});
  ASSERT_FALSE(beside.empty());
  EXPECT_NEAR(length(beside.back() - dvec2(0, 30)), 1.5, 1e-6) << "to something solid: before it";

  finder.begin({0, -10}, {60, -10});
  int slices = 0;
  while (!finder.go_on(10)) ++slices;
  EXPECT_EQ(finder.way, over) << "a little in each frame";
  EXPECT_GT(slices, 3);
}

TEST(OnFoot, TheRoadToTheMarchesIsWalkedFromEndToEnd) {
  struct Case { dvec2 from, to, next; };
  const dvec2 gate(passage::GATE.x, passage::GATE.z), end(554, 10.5);
  for (const Case& c : {Case{{100, 0}, {700, -300}, gate}, {{600, -300}, {0, 0}, end}, {{300, 3}, {700, -300}, {336, 12}}, {{300, 3}, {0, 0}, {272, -4}},
                        {{400, 13}, {420, 12}, {420, 12}}, {{0, 0}, {50, 50}, {50, 50}}, {{510, 40}, {0, 0}, {464, 4}}}) {
    const dvec2 next = passage::waypoint(c.from, c.to);
    EXPECT_EQ(next, c.next) << c.from.x << ", " << c.from.y << " leads to " << next.x << ", " << next.y;
  }
  for (const auto& [then, now] : {std::pair(dvec2(2400, 0), dvec2(864, -288)), {{100, 40}, {100, 40}}, {{2090, 298}, {554, 10}}, {{900, -300}, {900, -300}}}) {
    EXPECT_LT(length(passage::saved_place(then, 0) - now), 1e-6) << then.x << ", " << then.y;
    EXPECT_EQ(passage::saved_place(then, 107), then);
  }
  EXPECT_LT(passage::projection(passage::saved_place({1160, 220}, 0)).distance, 1e-6) << "from the long road to the short one";
  for (dvec2 at : {dvec2(-50, 20), dvec2(510, 40), dvec2(420, -25)}) {  // also from beside the road: never away from home
    const dvec2 home = at.x < 0 ? dvec2(900, -300) : dvec2(0, 0);
    int steps = 0;
    for (; steps < 20 && (at.x < 320) != (home.x < 320); ++steps) at = passage::waypoint(at, home);
    EXPECT_LT(steps, 12);
  }
}

namespace {
/// Runs along a way as a player would who looks at nothing else, and says where it ended otherwise.
std::string walked(World& w, const std::vector<dvec2>& way) {
  Motion motion;
  Body& body = motion.body;
  body.position = {way[0].x, w.ground.height_at(way[0].x, way[0].y) + 0.3, way[0].y};
  double slow = 0;
  for (size_t next = 1; next < way.size();) {
    const dvec2 left = way[next] - dvec2(body.position.x, body.position.z);
    if (length(left) < 0.5) { ++next; continue; }
    const dvec3 before = body.position;
    const dvec2 wish = normalize(left) * 6.6;
    body.velocity = {wish.x, body.on_floor ? 0 : body.velocity.y - 27 / 60.0, wish.y};
    if (body.position.y < WATER_Y - 0.75) body.velocity.y = 3;  // he swims
    w.solids.slide(body, 1 / 60.0);
    keep_in(w, motion, {.level = 99});
    slow = length(dvec2(body.position.x - before.x, body.position.z - before.z)) < 0.03 ? slow + 1 / 60.0 : 0;
    if (slow > 0.5) return phrase("is caught at %.1f %.1f %.1f on the way to %.1f %.1f", body.position.x, body.position.y, body.position.z, way[next].x, way[next].y);
  }
  return {};
}
}  // namespace

TEST(OnFoot, LeadToEveryPlaceOfTheWorld) {
  World& w = world();
  double begun = seconds_now();
  WalkedLand land = walked_land(w);
  printf("%zu things to walk round, seen in %.1f ms\n", land.obstacles.size(), (seconds_now() - begun) * 1000);
  WayFinder finder(std::move(land));
  struct Place { std::string name; dvec2 at; double within = 5; };
  std::vector<Place> places;
  for (const Person& p : PEOPLE) places.push_back({p.name, p.at + dvec2(p.ahead().x, p.ahead().z) * 2.3});
  for (const Zone& z : ZONES) places.push_back({z.name, {z.centre.x, z.centre.y}});
  for (const outposts::Site& s : outposts::SITES) places.push_back({s.name, s.at});
  for (const Marches::Area& a : Marches::AREAS) places.push_back({a.name, Marches::CENTER + a.at});
  for (const Expedition& e : EXPEDITIONS) places.push_back({e.name, {e.entry.x, e.entry.z}});
  for (int i = 0; i < int(std::size(district::SECTORS)); ++i)  // a vault may stand there
    places.push_back({district::SECTORS[i].name, district::CENTER + district::sector_middle(i), 12});
  for (const SpawnRow& r : SPAWNS) {
    if (Lands::cyber(r.at.x, r.at.y) > 0.3) places.push_back({r.kind, r.at});
    if (district::contains(r.at.x, r.at.y)) places.push_back({r.kind, r.at, 12});
  }
  const dvec3 crypt = w.ground.crypt.world(0, 0, CryptShape::MOUTH_Z - 3), tower = w.ground.tower.world(0, 0, -20);
  places.push_back({"the crypt's mouth", {crypt.x, crypt.z}});
  places.push_back({"the tower's gate", {tower.x, tower.z}});
  for (const auto& story : {MARCHES_STORY, CITY_STORY, CITY_ENTRY}) for (const Chapter& c : story) if (c.kind != Chapter::KILL) places.push_back({c.title, c.at});
  for (i64 covenant = 0; covenant < 89; ++covenant) for (const dvec2& sign : victoria::quest(covenant).sites) places.push_back({phrase("a sign of covenant %d", covenant), sign});
  std::sort(places.begin(), places.end(), [](const Place& a, const Place& b) { return std::pair(a.at.x, a.at.y) < std::pair(b.at.x, b.at.y); });
  places.erase(std::unique(places.begin(), places.end(), [](const Place& a, const Place& b) { return a.at == b.at; }), places.end());
  const dvec2 square(0, 8);
  const std::vector<dvec2> over = way(finder, square, {60, 30});
  const dvec2 deck(w.village.bridge.middle.x, w.village.bridge.middle.z);
  EXPECT_TRUE(std::any_of(over.begin() + 1, over.end(), [&](const dvec2& p) { return on_segment(deck, *(&p - 1), p).distance < 1.6; })) << "nobody swims beside a bridge";
  double longest = 0;
  const auto goes = [&](dvec2 at, const Place& place) {
    for (int legs = 0; length(at - place.at) > place.within && legs < 30; ++legs) {
      const dvec2 to = Marches::contains(at.x, at.y) != Marches::contains(place.at.x, place.at.y) ? passage::waypoint(at, place.at) : place.at;
      begun = seconds_now();
      const std::vector<dvec2> found = way(finder, at, to);
      longest = std::max(longest, seconds_now() - begun);
      if (found.empty()) { ADD_FAILURE() << "no way to " << place.name << " at " << place.at.x << ", " << place.at.y << " from " << at.x << ", " << at.y; break; }
      if (const std::string why = walked(w, found); !why.empty()) { ADD_FAILURE() << place.name << ": " << why; break; }
      at = found.back();
    }
    EXPECT_LT(length(at - place.at), place.within) << place.name;
    return at;
  };
  for (const Place& place : places) {
    const dvec2 there = goes(square, place);
    if (Lands::cyber(there.x, there.y) > 0.3 || district::contains(there.x, there.y)) goes(there, {"home from " + place.name, square});
  }
  for (const dvec2& far : {dvec2(210, 282), dvec2(-126, -360)}) goes(district::CENTER + district::ARRIVAL, {"out of the District", far});
  printf("%zu places; the longest search took %.0f ms\n", places.size(), longest * 1000);
}

TEST(OnFoot, LeadAwayFromWhereverOneCanStandInTheVillage) {
  World& w = world();
  WayFinder finder(walked_land(w));
  int places = 0;
  for (double x = -30; x <= 30; x += 0.75)
    for (double z = -30; z <= 30; z += 0.75) {
      Body body{.position = {x, w.ground.height_at(x, z) + 0.05, z}};
      w.solids.slide(body, 1 / 60.0);
      if (length(dvec2(body.position.x - x, body.position.z - z)) > 0.01) continue;  // something stands there
      ++places;
      EXPECT_FALSE(way(finder, {x, z}, {60, 60}).empty()) << "from " << x << ", " << z;
    }
  EXPECT_GT(places, 1000);
}

TEST(OnFoot, WhoTravelsToAFortStandsFreeBeforeIt) {
  const World& w = world();
  for (const outposts::Site& s : outposts::SITES) {
    const dvec2 to = s.at + outposts::approach(w.ground, s.at) * (outposts::RING - 2);
    EXPECT_TRUE(outposts::level(w.ground, s.at, to)) << s.name;
    EXPECT_TRUE(w.solids.overlap(dvec3(w.ground.on_ground({to.x, 0, to.y}, 0.3)) + dvec3(0, 0.7, 0), 0.38, WORLD).empty()) << s.name;
  }
}

TEST(OnFoot, LeadToEveryFortAndHerdOfTheMarches) {
  World& w = world();
  WayFinder finder(walked_land(w));
  struct Place { std::string name; dvec2 at; };
  std::vector<Place> places;
  for (const Marches::Fort& f : Marches::FORTS) places.push_back({f.name, Marches::CENTER + f.at + dvec2(0, 22)});  // before its gate
  for (const SpawnRow& row : SPAWNS) if (Marches::contains(row.at.x, row.at.y) && !row.patrols()) places.push_back({row.kind, row.at});
  const dvec2 village(Marches::ARRIVAL.x, Marches::ARRIVAL.z);
  for (const Place& place : places) {
    const std::vector<dvec2> found = way(finder, village, place.at);
    if (found.empty()) { ADD_FAILURE() << "no way to " << place.name << " at " << place.at.x << ", " << place.at.y; continue; }
    EXPECT_LT(length(found.back() - place.at), 5) << place.name;
    EXPECT_EQ(walked(w, found), "") << place.name << " at " << place.at.x << ", " << place.at.y;
  }
}
