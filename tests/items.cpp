// The catalogue is part of the wire format: a row in another place would dress everybody wrongly.
#include <gtest/gtest.h>
#include <set>
#include "game/things/items/catalogue.h"

TEST(Catalogue, RowsStandInTheirPlaces) {
  ASSERT_EQ(items::list().size(), 491u);
  struct { int number; const char* id; int atk, def, hp, level; const char* model; } rows[] = {
      {1, "w_iron", 8, 0, 0, 1, ""},           {77, "so_bow", 380, 0, 360, 77, "so_bow"},     {78, "w_broad_q0", 15, 0, 0, 3, "w_broad"},
      {83, "w_great_q2", 40, 0, 0, 10, "w_great"}, {144, "w_fang_q1", 94, 0, 0, 30, "w_fang"}, {221, "ex_boots_cer_q2", 0, 32, 304, 75, ""},
      {222, "s40_straja_razboinic_weapon", 166, 0, 0, 40, "s40_straja_razboinic"},
      {251, "s40_straja_hacker_boots", 0, 19, 180, 40, ""},
      {491, "s85_legamant_hacker_boots", 0, 47, 479, 85, ""}};
  for (auto& r : rows) {
    const ItemRow* item = items::row(r.number);
    ASSERT_TRUE(item);
    EXPECT_EQ(item->id, r.id);
    EXPECT_EQ(items::num(std::string(r.id) + "+9*2#a3~fo"), r.number);
    EXPECT_EQ((std::array{item->atk, item->def, item->hp, item->level}), (std::array{r.atk, r.def, r.hp, r.level})) << r.id;
    EXPECT_EQ(item->model, r.model) << r.id;
  }
  std::array<int, 6> by_slot{};
  std::set<std::string> ids;
  for (const ItemRow& r : items::list()) { ++by_slot[size_t(r.slot)]; ids.insert(r.id); }
  EXPECT_EQ(by_slot, (std::array{176, 22, 78, 75, 70, 70}));
  EXPECT_EQ(ids.size(), 491u);
  EXPECT_EQ(items::num("w_kris_q0") && items::row("w_kris_q0")->atk == 47, true);
  EXPECT_FALSE(items::known("") || items::known("w_") || items::row(492));
}
