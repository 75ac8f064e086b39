// Records of bodies on the wire, and who hears of whom.
#include <gtest/gtest.h>
#include "engine/base/clock.h"
#include "game/hub/grid.h"
#include "game/fight/monster/list.h"
#include "game/hub/snapshots/messages.h"
#include "game/hub/snapshots/record.h"
#include "support/valley.h"

namespace {
PlayerRecord example() {
  PlayerRecord r;
  r.id = -3;
  r.position = {675, -1.3f, -20.25f};
  r.facing = -0.03;
  r.anim = "sw_combo";
  r.rate = 7;
  r.seq = 70000;
  r.name = "Ștefan";
  r.race = "orc", r.klass = "asasin";
  r.items = {300, 0, 0, 7, 0, 0};
  r.runes = 1234;
  r.xp = 99;
  return r;
}
}  // namespace

TEST(Snapshots, RecordsKeepTheirLayout) {
  struct { vec3 at; u32 cosmetics; bool own; int kind; size_t size; } rows[] = {
      {{675, 0, 400}, 0, false, 35, 64 + 7},
      {{675.01f, 0, 400}, 0, false, 39, 73 + 7},
      {{1400, 0, -288}, 0, false, 37, 64 + 7},
      {{1400, 0, -288}, 0, true, 33, 88 + 7},
      {{0, 0, 0}, 1 << 20, false, 51, 66 + 7},
      {{0, 0, 0}, 1 << 20, true, 49, 90 + 7},
  };
  for (auto& row : rows) {
    PlayerRecord r = example();
    r.position = row.at, r.cosmetics = row.cosmetics, r.own = row.own;
    Bytes b;
    write(b, r);
    EXPECT_EQ(int(b[0]), row.kind);
    EXPECT_EQ(b.size(), row.size);
    const Heard h = read_report(b.data(), b.size());
    ASSERT_EQ(h.players.size(), 1u);
    EXPECT_LT(glm::length(h.players[0].position - row.at), 0.02f);
    EXPECT_EQ(h.players[0].cosmetics, row.cosmetics);
    for (size_t n = 1; n < b.size(); ++n) EXPECT_TRUE(read_report(b.data(), n).players.empty()) << n;  // cut off
  }
}

TEST(Snapshots, ValuesComeBack) {
  Bytes b;
  write(b, example());
  EXPECT_EQ(b[11], 255);                                             // a facing of -0.03
  EXPECT_EQ(std::string(b.begin() + 40, b.begin() + 47), "Ștefan");  // offsets that other programs may count on
  MobRecord m;
  m.number = 513, m.level = 300, m.lives = 70000, m.alive = true, m.marks = 66, m.anim = "lunge", m.hp = 100000;
  write(b, m);
  b.push_back(9);  // nobody knows this kind: what came before stays
  write(b, m);
  const Heard h = read_report(b.data(), b.size());
  ASSERT_EQ(h.players.size() + h.mobs.size(), 2u);
  const PlayerRecord& p = h.players[0];
  EXPECT_EQ(p.id, -3);
  EXPECT_EQ(p.anim + p.name + p.race + p.klass, "sw_comboȘtefanorcasasin");
  EXPECT_DOUBLE_EQ(p.rate, 6.375);
  EXPECT_EQ(p.seq, 4464);
  EXPECT_EQ(p.items[0], 300);
  EXPECT_EQ(p.runes, 1234);
  EXPECT_EQ(p.xp, 0);  // only he himself is told
  EXPECT_EQ(h.mobs[0].level, 255);
  EXPECT_EQ(h.mobs[0].lives, 4464);
  EXPECT_EQ(h.mobs[0].anim, "lunge");
  EXPECT_TRUE(h.mobs[0].alive && !h.mobs[0].enraged);
}

TEST(Snapshots, InAGreatCrowdTheNearestAndFoesAreToldOfInEachPassAndTheOthersInTurn) {
  Valley valley;
  constexpr int MANY = 460, LINKED = 230, PASSES = 12;
  std::vector<Player*> all;
  for (int i = 0; i < MANY; ++i) {
    all.push_back(i < LINKED ? &valley.comes("ana") : &valley.main.players.join(std::make_unique<Player>(valley.main, Role::SERVER, new_peer())));
    valley.put(*all.back(), {i % 21 * 0.8 - 8, i / 21 * 0.8 + 4});
  }
  Player &ana = *all[0], &beside = *all[1], &foe = *all.back();
  ana.target = Ref<Fighter>(foe);
  std::map<i64, int> heard;
  for (int pass = -1; pass < PASSES; ++pass) {
    for (Player* p : all) p->motion.facing += 0.1;
    valley.run(1 / 30.0);
    size_t records = 0;
    for (const s_snap& m : valley.told<s_snap>(ana))
      for (const PlayerRecord& r : read_report(m.bytes.data(), m.bytes.size()).players) ++records, heard[r.id] += pass >= 0;
    if (pass >= 0) EXPECT_LT(records, 330u);
  }
  EXPECT_EQ(heard.size(), size_t(MANY)) << "nobody is left out";
  for (const Player* p : {&ana, &beside, &foe}) EXPECT_EQ(heard[p->id], PASSES);
}

TEST(Snapshots, OnAFullLineWhoStandsStillIsStillToldOf) {
  Valley valley;
  valley.peers->room_each = 4;
  Player& ana = valley.comes("ana");
  std::map<i64, std::string> still;
  for (const double away : {10, 100}) {
    Player& p = valley.main.players.join(std::make_unique<Player>(valley.main, Role::SERVER, new_peer()));
    valley.put(p, {2, 16 + away});
    still[p.id] = phrase("%d m away", away);
  }
  valley.run(2);
  for (int i = 0; i < 8; ++i) {
    valley.told<s_snap>(ana);
    valley.run(1.6);
    std::set<i64> heard;
    for (const s_snap& m : valley.told<s_snap>(ana))
      for (const PlayerRecord& r : read_report(m.bytes.data(), m.bytes.size()).players) heard.insert(r.id);
    for (const auto& [id, who] : still) EXPECT_TRUE(heard.contains(id)) << who;
  }
}

TEST(Mobs, TheListArrivesInParts) {
  std::vector<MobEntry> all;
  for (int i = 0; i < 100; ++i) all.push_back({"wolf_grey", {float(i), 0, 1}, i, i % 2 == 0, i % 10 ? Map() : Map{{"elite", true}}});
  const std::vector<s_mobs> parts = in_parts(all);
  ASSERT_GT(parts.size(), 3u);
  MobsArriving screen;
  EXPECT_FALSE(screen.take(parts[1]));  // out of its order
  std::optional<std::vector<MobEntry>> whole;
  for (size_t i = 0; i < parts.size(); ++i) {
    Packer p;
    pack(p, parts[i]);
    EXPECT_LT(p.bytes.size(), 1150u);
    whole = screen.take(parts[i]);
    if (i == 1) EXPECT_FALSE(screen.take(parts[i]));  // a repeat
    EXPECT_EQ(whole.has_value(), i + 1 == parts.size());
  }
  ASSERT_EQ(whole->size(), 100u);
  EXPECT_EQ(whole->at(50).tags, all[50].tags);
  EXPECT_EQ(in_parts({}).size(), 1u);
  EXPECT_TRUE(screen.take({{}, 0, 0}));   // a program without monsters
  EXPECT_FALSE(screen.take({{{}, {}}, 0, 1}));
}

TEST(Grid, AnswersWithWholeCellsInOrder) {
  Grid<int> g(16);
  const vec3 at[] = {{-1, 0, 0}, {1, 0, 1}, {15, 0, 15}, {17, 0, 0}, {1, 0, -1}, {40, 0, 40}};
  for (int i = 0; i < 6; ++i) g.add(at[i], i);
  g.finish();
  std::vector<int> found;
  g.near({5, 0, 5}, 3, [&](int i) { found.push_back(i); });
  EXPECT_EQ(found, (std::vector{1, 2}));
  found.clear();
  g.near({5, 0, 5}, 12, [&](int i) { found.push_back(i); });
  EXPECT_EQ(found, (std::vector{0, 4, 1, 2, 3}));  // columns from the west, each from the north
  found.clear();
  const double begin = seconds_now();
  g.near({5, 0, 5}, 1e9, [&](int i) { found.push_back(i); });
  EXPECT_EQ(found.size(), 6u);
  EXPECT_LT(seconds_now() - begin, 0.2);  // the empty world around them costs nothing
}
