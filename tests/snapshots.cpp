// Records of bodies on the wire, and who hears of whom.
#include <gtest/gtest.h>
#include "game/snapshots/record.h"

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
