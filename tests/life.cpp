// A life beside the sword: fishing, cooking, eating, digging for what a map tells of, and a weapon that awakens.
#include "game/fight/monster/kinds.h"
#include "game/hub/messages.h"
#include "game/people/player/progress.h"
#include "game/things/items/stats.h"
#include "game/things/life/fishing.h"
#include "game/things/life/food.h"
#include "game/things/life/treasure.h"
#include "game/things/requests/requests.h"
#include "game/things/smith/awakening.h"
#include "support/valley.h"

namespace {
struct Lakeside {
  Valley valley;
  Player& p = valley.comes("ana");
  Lakeside() { valley.main.calls.admit = nullptr; }
  std::string ask(const char* word, i64 n = 0) {
    valley.told<s_note>(p);
    Calls calls{TO_SERVER};
    calls.through(valley.screens.at(&p).get());
    calls.send(SERVER, c_item{word, n});
    calls.flush();
    valley.main.deliver();
    const auto notes = valley.told<s_note>(p);
    return notes.empty() ? "" : notes.back().text;
  }
};
}  // namespace

TEST(Life, AFishIsPulledInTimeOrGone) {
  Lakeside v;
  EXPECT_EQ(v.ask("act"), "Nu e nimeni aproape cu care să vorbești.");
  v.valley.put(v.p, {LAKE.x, LAKE.y + LAKE_R + 0.5});
  v.p.motion.facing = PI;  // out over the lake
  const char* cast = "Arunci undița... așteaptă să tragă, apoi apasă G.";
  ASSERT_EQ(v.ask("act"), cast);
  EXPECT_EQ(v.ask("act"), "Ai strâns firul.");
  for (const double late : {0.0, 2.0}) {
    ASSERT_EQ(v.ask("act"), cast);
    std::string bites;
    for (int ticks = 0; bites.empty() && ticks < 60 * 9; ++ticks) {
      v.valley.run(1 / 60.0);
      for (const s_note& n : v.valley.told<s_note>(v.p)) bites = n.text;
    }
    ASSERT_EQ(bites, "🎣 Trage! (G)");
    v.valley.run(late);
    if (late > 0) EXPECT_EQ(v.valley.told<s_note>(v.p).at(0).text, "Peștele a scăpat.");
    else EXPECT_TRUE(v.ask("act").starts_with("Ai prins"));
  }
  for (const auto& [draw, jungle, fish] : {std::tuple(0.029, false, "peste_aur"), {0.03, false, "stiuca"}, {0.33, false, "crap"}, {0.7499, true, "piranha"}, {0.75, true, "stiuca"}})
    EXPECT_STREQ(fishing::caught(draw, jungle).key, fish) << draw;
}

TEST(Life, SoupMakesStrongForAWhile) {
  Lakeside v;
  v.p.bag.mats["crap"] = 4;
  EXPECT_EQ(v.ask("cook", 0), "Gătești doar la un foc de tabără (în sat, la avanposturi).");
  v.valley.put(v.p, {9, -7});
  EXPECT_EQ(v.ask("cook", 3), "Pentru Tocana vânătorului îți trebuie: 1 Crap, 1 Știucă, 1 Piranha.");
  EXPECT_EQ(v.ask("cook", 0), "Ai gătit: Supă de pește.");
  EXPECT_EQ(v.p.bag.held("crap"), 1);
  const i64 life = v.p.max_hp;
  EXPECT_EQ(v.ask("eat", 0), "Ai mâncat Supă de pește: +15% viață maximă, 20 minute.");
  EXPECT_EQ(v.p.max_hp, whole(double(life) * 1.15));
  v.p.pockets.of<Meal>().left = 0.4;
  v.valley.run(1);
  EXPECT_EQ(v.p.max_hp, life);
  EXPECT_EQ(v.valley.told<s_note>(v.p).back().text, "Efectul mâncării a trecut.");
}

TEST(Life, AMapLeadsToWhatWasBuried) {
  Lakeside v;
  v.p.bag.mats["harta"] = 2;
  v.p.level = 30;
  const std::string opened = v.ask("act");
  const Treasure held = v.p.pockets.of<Treasure>();
  EXPECT_EQ(opened, "Desfaci harta: " + held.riddle);
  EXPECT_EQ(v.ask("act"), "Comoara: " + held.riddle);
  EXPECT_EQ(v.p.bag.held("harta"), 1);
  v.valley.put(v.p, {held.x + 5, held.z});
  const i64 kreds = v.p.yang;
  EXPECT_TRUE(v.ask("act").starts_with("Ai dezgropat o comoară: "));
  EXPECT_GE(v.p.yang, kreds + 10'500);
  EXPECT_LE(v.p.yang, kreds + 19'500);
  EXPECT_FALSE(v.p.pockets.of<Treasure>());
}

TEST(Life, AWeaponAwakensAndIsNamedByWhatItFelled) {
  Lakeside v;
  const std::string id = v.p.bag.equip["weapon"] = "w_iron";
  const auto fell = [&](const char* kind, int n) { while (n-- > 0) progress::killed(v.p, *find_kind(kind)); };
  fell("wolf", 75);
  fell("orc", 74);
  EXPECT_EQ(awakening::stage(v.p, id), 0);
  EXPECT_EQ(awakening::name(v.p, id), items::get_item(id).name);
  fell("orc", 1);
  EXPECT_EQ(awakening::stage(v.p, id), 1);
  EXPECT_EQ(awakening::name(v.p, id), items::get_item(id).name + " „Colț-de-Lup” (I)") << "among equals the first";
}
