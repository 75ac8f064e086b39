// A life beside the sword: fishing, cooking, eating, digging for what a map tells of, and a weapon that awakens.
#include "engine/files/program.h"
#include "game/fight/monster/kinds.h"
#include "game/hub/messages.h"
#include "game/people/mutations/mutations.h"
#include "game/people/player/character_file.h"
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
  v.p.motion.facing = PI / 2;  // along the bank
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
  const i64 kreds = v.p.kreds;
  EXPECT_TRUE(v.ask("act").starts_with("Ai dezgropat o comoară: "));
  EXPECT_GE(v.p.kreds, kreds + 10'500);
  EXPECT_LE(v.p.kreds, kreds + 19'500);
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

/// Each line of cases/mutations.json is a body, what is asked of Vera or reckoned, and what comes of it.
TEST(Life, GenesTakeAndAreTakenOut) {
  Lakeside v;
  Player& p = v.p;
  Mutations& mine = p.pockets.of<Mutations>();
  const auto bytes = [](const auto& all) { List out; for (const auto b : all) out.push_back(i64(b)); return Value(out); };
  const std::map<std::string_view, std::function<Value(const Value&)>> rules{
      {"clean", [&](const Value& in) { return Mutations::clean(in["m"]).written(); }},
      {"pack", [&](const Value&) { return bytes(mine.packed()); }},
      {"unpack", [&](const Value& in) {
        std::vector<u8> all;
        for (const Value& b : in["bytes"].list()) all.push_back(u8(b.whole()));
        return Mutations::unpacked(all).written();
      }},
      {"k", [&](const Value&) {
        using F = mutations::Family;
        Map all;
        for (const auto& [key, number] : {std::pair("hp", &F::hp), {"harm", &F::harm}, {"hurt", &F::hurt}, {"cd", &F::cd}, {"regen", &F::regen}, {"heal", &F::heal}})
          all.add(key, double(nearest(mutations::sum(mine, number) * 1e9)) / 1e9);
        return Value(all);
      }},
      {"fx_text", [&](const Value& in) {
        const Mutations m = Mutations::clean(Map{{in["place"].text(), List{in["family"], in["stage"]}}});
        const int place = int(std::find_if(m.at.begin(), m.at.end(), [](auto& g) { return bool(g); }) - m.at.begin());
        return Value(mutations::in_words(m.at[size_t(place)].family, in["stage"].whole(), place));
      }},
      {"grow", [&](const Value& in) {
        const std::string answer = mutations::grow(p, in["n"].whole());
        const i64 n = in["n"].whole();
        return Value(List{answer, mine.written(), n < 12 ? Value(p.bag.held(mutations::FAMILIES[n % 4].gene)) : Value()});
      }},
      {"remove", [&](const Value& in) {
        const std::string answer = mutations::remove(p, in["place"].whole());
        return Value(List{answer, mine.written(), p.kreds});
      }},
      {"genes_from", [&](const Value& in) {
        const mutations::Odds o = mutations::odds(in["kind"].text(), in["rank"].whole(), in["neon"].flag(), in["in_tower"].flag());
        return Value(o.gene && in["draw"].real() < o.chance ? Map{{o.gene, o.count}} : Map());
      }}};
  const Value cases = *from_json(read_file("tests/cases/mutations.json").text);
  for (const Value& c : cases.list()) {
    mine = Mutations::clean(c["in"]["mutations"]);
    p.bag.mats.clear();
    for (auto& [key, n] : c["in"]["mats"].map()) p.bag.mats[key] = n.whole();
    p.kreds = c["in"]["kreds"].whole();
    EXPECT_EQ(to_json(rules.at(c["rule"].text().substr(10))(c["in"])), to_json(c["out"])) << to_json(c);
  }

  mine = {};
  p.bag.mats["g_jungla"] = 4;
  const i64 life = p.max_hp;
  EXPECT_EQ(v.ask("mutate", 5), "Doctorița Vera, în sat, se ocupă de mutații (du-te la ea).");
  v.valley.put(p, {-9, -5});
  EXPECT_TRUE(v.ask("mutate", 5).starts_with("Corp: genele Junglă au prins - treapta 1"));
  EXPECT_EQ(p.max_hp, whole(double(life) * 1.036));
  EXPECT_EQ(character_snapshot(p)["mutations"], Value(Map{{"corp", List{"jungla", 1}}}));
}
