// Herds, camps and bands: each line of cases/camps.json is a rule, what goes in and what comes out.
#include "engine/files/program.h"
#include "game/camps/bands/bands.h"
#include "game/camps/bands/battle.h"
#include "game/camps/herd/seals.h"
#include "game/camps/raid/raids.h"
#include "game/fight/monster/figures.h"
#include "game/fight/monster/monster.h"
#include "game/fight/monster/spawns.h"
#include "game/hub/messages.h"
#include "game/hub/realm/realm.h"
#include "game/people/player/flags.h"
#include "game/people/villagers/roster.h"
#include "game/things/items/locks.h"
#include "game/things/items/stats.h"
#include "game/things/requests/requests.h"
#include "support/keeper.h"

namespace {
constexpr i64 PLACES = 96;

/// As a record stands in a file: what a case leaves out has its starting value.
template <class T> T read(const Value& v) {
  T t{};
  from_value(v, t);
  return t;
}
template <class T> Value whole_record(const Value& v) { return to_value(read<T>(v)); }

bool nothing(const Value& v) {
  return v.none() || v == Value(0) || v == Value(0.0) || v == Value("") || v == Value(false) ||
         (v.as<List>() && v.list().empty()) || (v.as<Map>() && v.map().empty());
}
/// Numbers within 1e-9 or `off`; what is missing is nothing.
bool like(const Value& a, const Value& b, double off = 1e-9) {
  if (nothing(a) || nothing(b)) return nothing(a) && nothing(b);
  if (const List* l = a.as<List>()) {
    const List& m = b.list();
    return l->size() == m.size() && std::equal(l->begin(), l->end(), m.begin(), [&](const Value& x, const Value& y) { return like(x, y, off); });
  }
  if (const Map* m = a.as<Map>()) {
    for (auto& [key, v] : *m) if (!like(v, b[key], off)) return false;
    for (auto& [key, v] : b.map()) if (!m->find(key) && !nothing(v)) return false;
    return true;
  }
  if (a.as<std::string>() || b.as<std::string>()) return a == b;
  return std::abs(a.real() - b.real()) <= off;
}

struct Hotar {
  Valley valley{{"--server", "--nomobs"}};
  Main& main = valley.main;
  Player &ana = valley.comes("ana"), &dan = valley.comes("dan");
  const GameCamps game{FigureList(main.files)};

  Player& set_up(const Value& from) {
    Player& p = from["key"].text() == "dan#0" ? dan : ana;
    p.label = from["label"].text();
    p.level = from["level"].whole(1);
    p.kreds = from["yang"].whole();
    p.bag.mats.clear();
    for (auto& [key, n] : from["mats"].map()) p.bag.mats[key] = n.whole();
    p.bag.inv = read<std::vector<std::string>>(from["inv"]);
    p.bag.inv.resize(size_t(PLACES));
    p.pockets.of<Flags>().all = from["flags"].map();
    p.pockets.of<Herd>() = Herd::clean(from["ocol"]);
    p.pockets.of<Locks>() = {};
    return p;
  }
  /// As the cases tell it.
  static void expect(Player& p, const Value& after) {
    EXPECT_EQ(p.kreds, after["yang"].whole());
    EXPECT_TRUE(like(to_value(p.bag.mats), after["mats"])) << to_json(to_value(p.bag.mats));
    std::vector<std::string> inv = read<std::vector<std::string>>(after["inv"]);
    inv.resize(size_t(PLACES));
    EXPECT_EQ(p.bag.inv, inv);
    EXPECT_TRUE(like(p.pockets.of<Herd>().written(), Herd::clean(after["ocol"]).written())) << to_json(p.pockets.of<Herd>().written());
    Map flags = p.pockets.of<Flags>().all;
    if (flags.find("bands")) flags["bands"] = to_value(bands::book(p));
    Map wanted = after["flags"].map();
    if (wanted.find("bands")) wanted["bands"] = whole_record<std::vector<Band>>(wanted["bands"]);
    EXPECT_TRUE(like(flags, wanted)) << to_json(flags);
  }
  Monster& monster(const Value& from) {
    Monster& m = main.monsters.join(std::make_unique<Monster>(main, Spawn{.kind = &kind_of(from["kind"].text()), .level = int(from["level"].whole(1))}, i64(main.monsters.size())));
    m.rank = int(from["rank"].whole(m.rank));
    m.duty = duties::of(from["duty"].text());
    m.max_hp = from["max_hp"].whole(m.max_hp);
    m.lives = from["lives"].whole();
    if (const List& at = from["at"].list(); !at.empty()) m.put(vec3(at[0].real(), at[1].real(), at[2].real()));
    if (!from["alive"].flag(true)) m.state = Monster::State::DEAD;
    return m;
  }
};

Battle::Unit fighter(const Value& from) {
  Battle::Unit u{
      .kind = &kind_of("wolf"),
      .level = from["l"].whole(5),
      .side = int(from["side"].whole()),
      .at = {from["x"].real(), 0},
      .hp = 1000,
      .most = 1000,
      .duty = duties::of(from["duty"].text()),
      .elements = from["els"].none() ? kind_of("wolf").elements : from["els"].text(),
      .harm = from["dmg"].real(100),
      .def = from["def"].whole(),
      .critical = from["crit"].whole(),
  };
  return u;
}
beast_gear::Worn worn(const Value& totals) {
  beast_gear::Worn w;
  w.atk = totals["atk"].whole(), w.hp = totals["hp"].whole(), w.harm = totals["a"].whole();
  return w;
}
std::function<double()> in_turn(const Value& draws) {
  return [all = draws.list(), i = std::make_shared<size_t>(0)] { return all[(*i)++ % all.size()].real(); };
}
Value events_of(const Replay& r) { return r.written()["events"]; }
}  // namespace

TEST(Camps, EachCase) {
  Hotar g;
  const Value cases = *from_json(read_file("tests/cases/camps.json").text);
  using Rule = std::function<void(const Value& in, const Value& out)>;
  const auto gives = [](auto f) -> Rule { return [f](const Value& in, const Value& out) { const Value got = f(in); EXPECT_TRUE(like(got, out)) << to_json(got); }; };
  const auto beast = [](const Value& v) { return read<Caught>(v); };
  const auto whole_at = [](const Value& in, size_t i) { return in.list()[i].whole(); };
  const auto point = [](const Value& v) { return dvec3(v.list()[0].real(), v.list()[1].real(), v.list()[2].real()); };
  const Rule settled = [&](const Value& in, const Value& out) {
    const Value& told = in["target"];
    RaidTarget t{.key = told["key"].text(), .fort = told["fort"].flag(), .level = told["level"].whole(), .power = told["power"].whole()};
    std::vector<Guard> who = read<Camp>(in["record"]).mobs;
    for (const Value& gate : in["gates"].list()) for (const Guard& guard : read<std::vector<Guard>>(gate)) who.push_back(guard);
    RaidReport r{.fort = t.fort, .won = in["won"].flag(), .level = t.level, .pay = t.pay(), .monsters = in["monsters"].whole(std::ssize(who))};
    Camp camp = read<Camp>(in["record"]);
    Map won = in["raided"].map();
    i64 loot = 0;
    Reward reward;
    if (in["is_paid"].flag()) {  // else nothing of this happens
      if (r.won) r.draw_prizes(in["prizes"].list()[0].real(), in["prizes"].list()[1].real()), raid::remember(won, t.book_key(), in["now"].whole());
      loot = raid::suffer(camp, r, who, in["now"].whole());
      if (r.won) reward = r.reward(loot);
    }
    List prizes;
    for (const auto& [what, n] : reward.mats) prizes.push_back(what);
    const Value got = Map{{"kreds", reward.kreds}, {"xp", reward.xp}, {"loot", loot}, {"prizes", prizes}};
    EXPECT_TRUE(like(got, out["answer"])) << to_json(got);
    EXPECT_TRUE(like(to_value(camp), whole_record<Camp>(out["after"]["record"]))) << to_json(to_value(camp));
    EXPECT_TRUE(like(won, out["after"]["raided"])) << to_json(won);
  };
  const std::map<std::string, Rule> rules{
      // ---- seals and the herd
      {"herd.cost", gives([&](const Value& in) { return Value(herd::seal_cost(whole_at(in, 0))); })},
      {"herd.sealable", [&](const Value& in, const Value& out) {
        const Value& v = in.list()[0];
        Player& p = g.set_up({});
        p.level = Herd::LEVEL;
        Monster& m = g.monster(v);
        struct : Owner {} somebodys;
        if (!v["dun"].none()) m.owner = &somebodys;
        if (v["ghost"].flag()) m.kind = &kind_of("p_strigoi_m");
        m.put(p.position());
        const std::string said = g.main.services.need<Seals>().lay(p, m.number);
        EXPECT_EQ(said, out.text() == "-" ? "" : out.text().empty() ? "Nu ai nicio Pecete de hotar. O găsești la negustor." : out.text());
        m.owner = nullptr;
      }},
      {"herd.lay", [&](const Value& in, const Value& out) {
        Seals& seals = g.main.services.need<Seals>();
        Player& p = g.set_up(in["p"]);
        g.main.clock = 100;
        std::vector<Monster*> mobs;
        for (const Value& m : in["mobs"].list()) mobs.push_back(&g.monster(m));
        p.put(vec3(0));
        for (size_t i = 0; i < mobs.size(); ++i) {
          const Value& by = in["mobs"].list()[i]["seal_by"];
          if (by.none()) continue;
          Player& sealer = by.text() == "dan#0" ? g.dan : p;
          sealer.level = 25, sealer.kreds = 1'000'000, sealer.bag.mats["pecete"] = 1;
          const vec3 at = sealer.position();
          sealer.put(mobs[i]->position());
          const i64 lives = mobs[i]->lives;
          if (&sealer == &p) mobs[i]->lives = in["p"]["seal"].list()[1].whole();
          EXPECT_NE(seals.lay(sealer, mobs[i]->number), "");
          mobs[i]->lives = lives;
          sealer.put(at);
          g.set_up(in["p"]);
        }
        g.main.clock = in["clock"].real();
        const std::string said = seals.lay(p, mobs[size_t(in["idx"].whole())]->number);
        EXPECT_EQ(replaced(said, "Lup sălbatic", "Lup"), replaced(out["answer"].text(), "Alt lup", "Lup"));
        g.expect(p, out["after"]["p"]);
      }},
      {"herd.died", [&](const Value& in, const Value& out) {
        Seals& seals = g.main.services.need<Seals>();
        Player& p = g.set_up(in["sealer"]);
        Monster& m = g.monster(in["m"]);
        g.main.clock = 100;
        const Player* by = in["felled_by"].text() == "dan#0" ? &g.dan : &p;
        p.kreds = 1'000'000, p.bag.mats["pecete"] = 1;
        p.put(m.position());
        EXPECT_NE(seals.lay(p, m.number), "");
        g.set_up(in["sealer"]);
        for (auto& [who, damage] : in["m"]["contributors"].map()) m.contributors.hit(p, damage.whole(), 100);
        ++m.lives;
        g.main.clock = in["clock"].real();
        g.valley.told<s_note>(p);
        seals.fell(m, by, in["draw"].real());
        const auto notes = g.valley.told<s_note>(p);
        EXPECT_EQ(notes.empty() ? "" : replaced(notes.back().text, "Lup sălbatic", "Lup"), out["answer"].text());
        g.expect(p, out["after"]["sealer"]);
      }},
      {"herd.clean", gives([&](const Value& in) {
        Herd herd = Herd::clean(in.list()[0]);
        for (Caught& c : herd.all) c.aside.clear();  // what waits for a newer program: Herd.KindsOfANewerProgramWait
        return to_value(herd.all);
      })},
      {"stars.need", gives([&](const Value& in) { return Value(herd::need(whole_at(in, 0))); })},
      {"stars.k", gives([&](const Value& in) { return Value(beast(in.list()[0]).star_factor()); })},
      {"stars.duty", gives([&](const Value& in) { return Value(beast(in.list()[0]).fighting().role); })},
      {"stars.grow", [&](const Value& in, const Value& out) {
        Caught c = beast(in["entry"]);
        EXPECT_EQ(c.grow(in["points"].whole(), in["cap"].whole()), out["answer"].whole());
        EXPECT_EQ(std::pair(c.level, c.points), std::pair(out["after"]["entry"]["l"].whole(), out["after"]["entry"]["x"].whole()));
      }},
      {"stars.fodder", gives([&](const Value& in) {
        const Herd herd = Herd::clean(in["herd"]);
        return to_value(herd.fodder(*herd.find(in["entry"].whole()), camps::busy(read<Layout>(in["layout"]))));
      })},
      {"stars.merge", [&](const Value& in, const Value& out) {
        Player& p = g.set_up(in["p"]);
        EXPECT_EQ(care::merge(p, in["id"].whole(), camps::busy(read<Layout>(in["layout"]))).text, out["answer"].text());
        g.expect(p, out["after"]["p"]);
      }},
      {"stars.set_duty", [&](const Value& in, const Value& out) {
        Player& p = g.set_up(in["p"]);
        EXPECT_EQ(care::set_duty(p, in["id"].whole() * 10 + i64(duties::of(in["d"].text()))).text, out["answer"].text());
        g.expect(p, out["after"]["p"]);
      }},
      {"stars.book", [&](const Value& in, const Value& out) {
        Camp c = read<Camp>(in["record"]);
        c.earned(c.mobs, in["points"].whole());
        EXPECT_TRUE(like(to_value(c.xp), out["after"]["record"]["xp"]));
      }},
      // ---- gear
      {"herd_gear.gear", [&](const Value& in, const Value& out) {
        const Caught c = beast(in["entry"]);
        const beast_gear::Worn w(c);
        Map against;
        for (auto& [letter, n] : w.against) against[std::string(1, letter)] = n;
        std::string summary;
        for (const std::string& part : w.summary(c.level)) summary += (summary.empty() ? "" : " · ") + part;
        const Value got = Map{{"stats", Map{{"atk", w.atk}, {"def", w.def}, {"hp", w.hp}, {"a", w.harm}, {"c", w.critical}, {"n", w.count}, {"el", against}}},
                              {"dmg_k", w.harm_factor(c.level)}, {"hp_k", w.life_factor(c.level)}, {"power", w.power()}, {"summary", summary}};
        EXPECT_TRUE(like(got, out)) << to_json(got);
      }},
      {"herd_gear.dmg_k", gives([&](const Value& in) { return Value(worn(in.list()[0]).harm_factor(whole_at(in, 1))); })},
      {"herd_gear.hp_k", gives([&](const Value& in) { return Value(worn(in.list()[0]).life_factor(whole_at(in, 1))); })},
      {"herd_gear.take_wear", [&](const Value& in, const Value&) {
        Herd herd = Herd::clean(in["herd"]);
        Camp c;
        from_value(in["book"], c.wear);
        std::string grown;
        EXPECT_FALSE(camps::hand_over(c, herd, 50, grown)) << "nobody wears anything there";
      }},
      {"herd_gear.wear", [&](const Value& in, const Value& out) {
        Camp c;
        from_value(in["entry_wear"], c.wear["1"]);
        c.wear_down({{beast(in["entry"])}}, in["amount"].whole());
        EXPECT_TRUE(like(to_value(c.wear["1"]), out["after"]["entry_wear"]));
      }},
      {"herd_gear.put", [&](const Value& in, const Value& out) {
        Player& p = g.set_up(in["p"]);
        EXPECT_EQ(care::put(p, in["id"].whole() * 1000 + in["place"].whole()).text, out["answer"].text());
        g.expect(p, out["after"]["p"]);
      }},
      {"herd_gear.take", [&](const Value& in, const Value& out) {
        Player& p = g.set_up(in["p"]);
        EXPECT_EQ(care::take(p, in["id"].whole() * 10 + in["slot_index"].whole()).text, out["answer"].text());
        g.expect(p, out["after"]["p"]);
      }},
      {"herd.release", [&](const Value& in, const Value& out) {
        Player& p = g.set_up(in["p"]);
        EXPECT_EQ(care::release(p, in["id"].whole()).text, out["answer"].text());
        g.expect(p, out["after"]["p"]);
      }},
      // ---- camps
      {"camps.budget", gives([&](const Value& in) { return Value(camps::budget(whole_at(in, 0))); })},
      {"camps.cost", gives([&](const Value& in) { return Value(camps::cost(beast(in.list()[0]))); })},
      {"camps.level_of", gives([&](const Value& in) { return Value(camps::level_of(read<std::vector<Guard>>(in.list()[0]))); })},
      {"camps.pay", gives([&](const Value& in) { return Value(camps::pay(whole_at(in, 0), whole_at(in, 1))); })},
      {"camps.tribute_full", gives([&](const Value& in) { return Value(camps::tribute_full(whole_at(in, 0), whole_at(in, 1))); })},
      {"camps.fort_pay", gives([&](const Value& in) { return Value(camps::fortress_pay(whole_at(in, 0), whole_at(in, 1))); })},
      {"camps.clean_layout", [&](const Value& in, const Value& out) {
        const camps::Clean clean = camps::clean(read<Layout>(in["raw"]), Herd::clean(in["herd"]), in["level"].whole());
        EXPECT_EQ(clean.layout, read<Layout>(out["answer"]["layout"]));
        if (out["answer"]["why"] != Value("-")) EXPECT_EQ(clean.why, out["answer"]["why"].text());
      }},
      {"camps.accrue", [&](const Value& in, const Value& out) {
        Camp c = read<Camp>(in["record"]);
        c.count_tribute(in["now"].whole());
        EXPECT_TRUE(like(to_value(c), whole_record<Camp>(out["after"]["record"]))) << to_json(to_value(c));
      }},
      {"camps.fresh", [&](const Value& in, const Value& out) {
        Player& p = g.set_up(in["p"]);
        Camp c = read<Camp>(in["record"]);
        std::string grown;
        const bool took = camps::hand_over(c, p.pockets.of<Herd>(), p.level, grown);
        Owned by = Owned::by(p);
        by.key = in["p"]["key"].text(), by.address = in["ip"].text();
        EXPECT_EQ(c.refresh(by, in["now"].whole()), !out["told"].list().empty());
        EXPECT_EQ(took, out["write"].flag());
        for (Guard& guard : c.mobs) guard.who.points = guard.who.taught = 0;
        c.xp.clear();
        EXPECT_TRUE(like(to_value(c), whole_record<Camp>(out["record"]))) << to_json(to_value(c));
        for (Caught& one : p.pockets.of<Herd>().all) one.taught = 0;
        EXPECT_TRUE(like(p.pockets.of<Herd>().written(), Herd::clean(out["ocol"]).written())) << to_json(p.pockets.of<Herd>().written());
      }},
      {"camps.fort_of", gives([&](const Value&) {
        const Fortress f;
        return Value(Map{{"gates", to_value(f.gates)}, {"published", f.published}, {"shield", f.shield}, {"log", to_value(f.log)}});
      })},
      {"camps.save_gate", [&](const Value& in, const Value& out) {
        Player& p = g.set_up(in["p"]);
        Camp c = read<Camp>(in["record"]);
        EXPECT_EQ(c.set_gate(Owned::by(p), in["gate"].whole(), read<Layout>(in["raw"]), in["now"].whole()), out["answer"].text());
        EXPECT_EQ(std::vector(c.fort->gates.begin(), c.fort->gates.end()), read<std::vector<Layout>>(out["gates"]));
        const Value& fort = out["fort"];
        EXPECT_EQ(std::tuple(c.fort->level, c.fort->power, c.fort->open, c.fort->published),
                  std::tuple(fort["level"].whole(), fort["power"].whole(), fort["open"].flag(), fort["published"].flag()));
      }},
      // ---- whom one may attack
      {"game_camps.camp_list_fillers", gives([&](const Value& in) {
        List all;
        for (const Value& v : in["level and players' camps found"].list()) {
          List keys;
          for (const auto& [level, variant] : GameCamps::fillers(v.list()[0].whole(), size_t(v.list()[1].whole()))) keys.push_back(phrase("g:%d:%d", level, variant));
          all.push_back(keys);
        }
        return Value(all);
      })},
      {"game_camps.offered", gives([&](const Value& in) {
        const Value& who = in.list()[0];
        return Value(Targets::offered({who["key"].text(), who["ip"].text(), who["level"].whole()}, in.list()[1].text(), in.list()[4].text(),
                                      whole_at(in, 2), whole_at(in, 3), whole_at(in, 5)));
      })},
      {"game_camps.key", [&](const Value& in, const Value& out) {
        const std::string& key = in.list()[0].text();
        EXPECT_FALSE(g.game.camp(key));
        EXPECT_EQ(g.game.fortress(key).has_value(), out.list().size() == 2 && out.list()[0] == Value("fort"));
      }},
      {"game_camps.fortress_gates_and_name", [&](const Value& in, const Value& out) {
        const FortressTarget f = g.game.fortress(whole_at(in, 0));
        EXPECT_EQ(f.owner, out.list()[1].text());
        for (size_t i = 0; i < 3; ++i) EXPECT_EQ(f.gates[i].key, phrase("g:%d:%d", out.list()[0].list()[i].list()[0].whole(), out.list()[0].list()[i].list()[1].whole()));
      }},
      {"game_camps.game_camp's_name", gives([&](const Value& in) { return Value(g.game.camp(whole_at(in, 0), whole_at(in, 1)).owner); })},
      {"game_camps.size", gives([&](const Value& in) {
        const CampTarget c = g.game.camp(whole_at(in, 0), 0);
        const auto duties = std::count_if(c.mobs.begin(), c.mobs.end(), [](const Guard& m) { return !m.who.role.empty(); });
        return Value(List{std::ssize(c.mobs), i64(duties), i64(std::count_if(c.layout.begin(), c.layout.end(), [](const Piece& p) { return p.what == "c"; }))});
      })},
      {"game_camps.kinds_near_the_level", gives([&](const Value& in) { return to_value(g.game.kinds_near(whole_at(in, 0), whole_at(in, 1) == 1)); })},
      {"game_camps.kinds_of", gives([&](const Value& in) { return to_value(camps::kinds_of(read<std::vector<Guard>>(in.list()[0]))); })},
      {"game_camps.gen", [&](const Value& in, const Value& out) {
        const CampTarget c = g.game.camp(in["level"].whole(), in["variant"].whole(), in_turn(in["draws"]));
        EXPECT_EQ(std::tuple(c.owner, c.key, c.level, c.power), std::tuple(out["owner"].text(), out["key"].text(), out["level"].whole(), out["power"].whole()));
        EXPECT_TRUE(like(to_value(c.mobs), whole_record<std::vector<Guard>>(out["mobs"]))) << to_json(to_value(c.mobs));
        EXPECT_TRUE(like(to_value(c.layout), whole_record<Layout>(out["layout"]))) << to_json(to_value(c.layout));
      }},
      // ---- bands
      {"bands.unit", [&](const Value& in, const Value& out) {
        const Battle::Unit u = Battle::unit(beast(in["entry"]), 0, {0, 0}, in["spread"].real());
        EXPECT_EQ(std::tuple(u.hp, u.most, u.def, u.critical, u.elements),
                  std::tuple(out["hp"].whole(), out["max"].whole(), out["def"].whole(), out["crit"].whole(), out["els"].text()));
        for (const auto& [got, wanted] : {std::pair(u.harm, "dmg"), {u.reach, "reach"}, {u.pause, "cd"}, {u.speed, "speed"}, {u.duty_in, "duty_t"}})
          EXPECT_NEAR(got, out[wanted].real(), 1e-9) << wanted;
      }},
      {"bands.places", gives([&](const Value& in) {
        List all;
        for (const Value& n : in["n"].list()) {
          List places;
          const Battle battle(std::vector<Caught>(size_t(n.whole()), {.kind = "wolf"}), {}, {}, 1, [] { return 0.5; }, {});
          for (const auto& u : battle.units)
            if (!u.heart) places.push_back(List{u.at.x, u.at.y});
          all.push_back(places);
        }
        return Value(all);
      })},
      {"bands.blow", [&](const Value& in, const Value& out) {
        Value struck = in["struck"];
        Map whom = struck.map();
        whom["side"] = 1;
        std::vector<Battle::Unit> units{fighter(in["striker"]), fighter(whom)};
        for (const Value& o : in["others"].list()) units.push_back(fighter(o));
        i64 left = std::ssize(in["draws"].list());
        Battle battle(units, [&, draw = in_turn(in["draws"])] { return --left, draw(); });
        battle.strike(0, 1);
        List hp;
        for (const auto& u : battle.units) hp.push_back(u.hp);
        const Value got = Map{{"events", events_of(battle.told)}, {"hp", hp}, {"draws left", left}};
        EXPECT_TRUE(like(got, out)) << to_json(got);
      }},
      {"bands.fight", [&](const Value& in, const Value& out) {
        std::vector<Caught> band;
        for (const Value& v : in["band"].list()) band.push_back(beast(v));
        const Value& camp = in["camp"];
        const auto spreads = [draw = in_turn(in["spreads"])] { return (draw() - 0.85) / 0.3; };
        Battle battle(band, read<std::vector<Guard>>(camp["mobs"]), read<Layout>(camp["layout"]), camp["level"].whole(), spreads, in_turn(in["draws"]));
        size_t n = 0;
        for (const Value& step : out["steps"].list()) {
          battle.step();
          List all;
          for (const auto& u : battle.units) all.push_back(List{u.at.x, u.at.y, u.hp, u.rooted, u.ready, u.duty_in});
          ASSERT_TRUE(like(all, step, 0.002)) << "step " << n << ": " << to_json(all);
          ++n;
        }
        const Replay r = battle.run();
        EXPECT_EQ(std::tuple(r.won, r.ended, std::ssize(r.frames)), std::tuple(out["won"].flag(), out["ended"].real(), out["frames"].whole()));
        for (const Value& one : out["some"].list()) EXPECT_TRUE(like(to_value(r.frames[size_t(one.list()[0].whole())]), one.list()[1], 0.11)) << to_json(one);
        EXPECT_TRUE(like(events_of(r), out["events"])) << to_json(events_of(r));
      }},
      {"bands.pay", gives([&](const Value& in) {
        const Value& c = in.list()[0];
        return Value(bands::pay({.game = c["game"].flag(), .level = c["level"].whole(), .power = c["power"].whole()}, in.list()[1].flag()));
      })},
      {"bands.may_send", [&](const Value& in, const Value& out) {
        const bands::Refusal why = bands::refuses(g.set_up(in.list()[0]), read<std::vector<i64>>(in.list()[1]), whole_at(in, 4));
        EXPECT_EQ(std::pair(why.none, why.text), std::pair(out.none(), out.text()));
      }},
      {"bands.send", [&](const Value& in, const Value& out) {
        Player& p = g.set_up(in["p"]);
        const Value& camp = in["camp"];
        const i64 now = in["now"].whole();
        const Value& wanted = out["after"]["p"]["flags"]["bands"].list()[0];
        Band band{
            .id = p.pockets.of<Flags>().all["band_n"].whole() + 1,
            .key = in["key"].text(),
            .title = wanted["title"].text(),
            .start = now,
            .end = now + Band::MARCH,
            .won = true,
            .pay = bands::pay({.level = camp["level"].whole(), .power = camp["power"].whole()}, true),
            .band = read<std::vector<i64>>(in["ids"]),
            .level = camp["level"].whole(),
        };
        EXPECT_TRUE(like(to_value(bands::sent(p, band)), out["answer"].list()[1]));
        g.expect(p, out["after"]["p"]);
      }},
      {"bands.the_defender's_record", [&](const Value& in, const Value& out) {
        Camp c = read<Camp>(in["record"]);
        const i64 now = in["now"].whole();
        const auto gone = bands::visit(c, {in["attacker"]["label"].text(), in["attacker"]["key"].text(), in["ip"].text(), in["won"].flag(), false, now, now + Band::MARCH});
        EXPECT_TRUE(like(to_value(gone), out["answer"]));
        EXPECT_TRUE(like(to_value(c), whole_record<Camp>(out["after"]["record"]))) << to_json(to_value(c));
      }},
      {"bands.claim", [&](const Value& in, const Value& out) {
        Player& p = g.set_up(in["p"]);
        EXPECT_EQ(bands::claim(p, in["id"].whole(), in["now"].whole()).text, out["answer"].list()[0].text());
        g.expect(p, out["after"]["p"]);
      }},
      // ---- raids
      {"raids.slot_at", gives([&](const Value& in) { return Value(raid::slot_at(point(in.list()[0]))); })},
      {"raids.footprint", gives([&](const Value& in) { const dvec3 at = point(in.list()[0]); return Value(raid::footprint(at.x, at.z)); })},
      {"raids.protectors", gives([&](const Value& in) {
        std::vector<Guard> all;
        for (const Value& duty : in.list()[0].list()) all.push_back({{.kind = "wolf", .role = duty.text()}});
        List covers;
        for (i64 i = 0; i < std::ssize(all); ++i) covers.push_back(raid::bearer(all) == i ? -1 : raid::bearer(all));
        return Value(covers);
      })},
      {"raids.woken_monster_with_its_gear_and_the_waiting_wear", gives([&](const Value& in) {
        Camp c;
        from_value(in.list()[1], c.wear[std::to_string(in.list()[0]["id"].whole())]);
        Troop troop{g.main, {}};
        const Monster& m = *RaidPlot::wake(troop, {beast(in.list()[0])}, c, vec3(raid::origin(0)));
        return Value(Map{{"level", m.level}, {"max_hp", m.max_hp}, {"dmg_k", m.dmg_k}, {"hp", m.hp}, {"gear_def", m.gear_def}, {"gear_crit", m.gear_crit}});
      })},
      {"raids.paid", gives([&](const Value& in) { return Value(raid::pays(in.list()[0].map(), in.list()[1].text(), whole_at(in, 2), in.list()[3].text(), in.list()[4].text())); })},
      {"raids.settlement", settled},
      {"replays.fortress_settlement", settled},
      {"replays.after_a_gate", [&](const Value& in, const Value& out) {
        const auto decided = RaidTarget{.fort = true}.decided(read<std::vector<bool>>(in.list()[0]));
        EXPECT_EQ(decided, out.none() ? std::nullopt : std::optional(out.flag()));
      }},
      {"replays.log", [&](const Value& in, const Value& out) {
        Camp c = read<Camp>(in);
        EXPECT_TRUE(like(to_value(c.note(read<CampAttack>(in["entry"]))), out["answer"]));
        EXPECT_TRUE(like(to_value(c.log), to_value(read<Camp>(out["after"]).log)));
      }},
      {"replays.frame", gives([&](const Value& in) { return Value(RaidRecorder::pace(in.list()[0].real(), size_t(whole_at(in, 1)))); })}};
  // Decoded by the functions above, or told by Camps.* below.
  const std::set<std::string> elsewhere{"herd.starter", "herd.next", "herd.request_2", "herd.request_1", "herd.gear_verb", "herd.duty_verb"};
  for (const Value& c : cases.list()) {
    const std::string& name = c["rule"].text();
    SCOPED_TRACE(to_json(c));
    if (elsewhere.contains(name)) continue;
    for (Monster& m : g.main.monsters) m.state = Monster::State::DEAD;  // of the case before
    const auto rule = rules.find(name);
    ASSERT_NE(rule, rules.end()) << name;
    rule->second(c["in"], c["out"]);
  }
}

namespace {
std::vector<i64> all_of(const Player& p, size_t most) {
  std::vector<i64> ids;
  for (const Caught& c : p.pockets.find<Herd>()->all) if (ids.size() < most) ids.push_back(c.id);
  return ids;
}
}  // namespace

TEST(Camps, WallsAreSolidWhereTheyAreSeenToStand) {
  Solids solids;
  const Layout layout{{.what = "w", .x = 4, .z = 2}, {.what = "w", .x = -6, .z = 0, .turn = 1, .style = 1}, {.what = "d", .x = 0, .z = 6, .sort = 5}};
  const auto built = Built::raise(solids, camps::walls(layout, raid::origin(2)));
  const auto bars = [&](double x, double z, double to_x, double to_z) {
    const dvec3 from = raid::origin(2) + dvec3(x, 1, z);
    return bool(solids.ray(from, raid::origin(2) + dvec3(to_x, 1, to_z)));
  };
  EXPECT_TRUE(bars(2.2, -5, 2.2, 5) && bars(5.8, -5, 5.8, 5));
  EXPECT_FALSE(bars(1.8, -5, 1.8, 5));
  EXPECT_TRUE(bars(-10, -1.8, -2, -1.8));  // turned, it reaches along z
  EXPECT_FALSE(bars(-10, 2.2, -2, 2.2));
  EXPECT_FALSE(bars(0, 4, 0, 8));  // a crate bars nobody
  EXPECT_EQ(built.size(), 2);
}

TEST(Camps, ABandIsClaimedOnceAndWatchedWhenItHasArrived) {
  Valley valley({"--server", "--nomobs", "--shotlog"});
  Keeper ana(valley, "ana", 30), dan(valley, "dan", 30);
  i64 now = 1'800'000'000;
  ana.herds().now = ana.herds().reports.now = ana.herds().targets.now = [&] { return now; };
  ana.ask(c_item{"hotar", 0});
  ASSERT_EQ(ana.state.choices.size(), 3u);
  EXPECT_EQ(ana.state.choices[1].key, "g:31:1");
  EXPECT_EQ(ana.state.camp.count, 10) << "a camp of the first jellies";
  const std::vector<i64> band = all_of(ana.p, 10);
  EXPECT_EQ(ana.ask(c_band{{band[0], band[0]}, 0}), "") << "one can't go twice";
  EXPECT_EQ(ana.ask(c_band{band, 0}), phrase("Ceata a plecat spre %s. Ajunge în 15 minute.", ana.state.choices[0].owner));
  EXPECT_EQ(ana.ask(c_band{{band[3]}, 0}), "Gelatină verde încă se odihnește.");
  ASSERT_EQ(ana.state.bands.size(), 1u);
  EXPECT_EQ(ana.ask(c_item{"band_claim", 1}), "Ceata încă e pe drum.");
  ana.ask(c_item{"band_replay", 1});
  EXPECT_TRUE(ana.replays.empty());
  now += Band::MARCH;
  EXPECT_EQ(ana.ask(c_item{"band_claim", 1}), phrase("Ceata ta n-a putut sparge %s.", ana.state.choices[0].owner));
  EXPECT_EQ(ana.p.pockets.find<Herd>()->all[0].points, Camp::LOST);
  EXPECT_EQ(ana.ask(c_item{"band_claim", 1}), "");
  ana.ask(c_item{"band_replay", 1});
  ASSERT_EQ(ana.replays.size(), 1u);
  EXPECT_EQ(std::pair(ana.replays[0].id, ana.replays[0].units.size()), std::pair(i64(1), size_t(10 + ana.state.choices[0].count + 1)));

  // A win over a player's camp, from another house: his monsters learn of it, and he reads who it was.
  dan.ask(c_item{"hotar", 0});
  dan.write([](Camp& c) { c.published = true; c.ip = "elsewhere"; c.level = 28; });
  now += Band::REST;
  valley.main.clock += AttackLists::AGE;
  for (Caught& c : ana.p.pockets.of<Herd>().all) c.level = 60;
  ana.ask(c_item{"hotar", 2});
  ASSERT_EQ(ana.state.choices[0].key, "dan#0");
  const i64 kreds = ana.p.kreds;
  EXPECT_EQ(ana.ask(c_band{band, 0}), "Ceata a plecat spre tabăra lui dan. Ajunge în 15 minute.");
  ASSERT_TRUE(ana.state.bands[0].won);
  now += Band::MARCH;
  for (int twice = 0; twice < 2; ++twice) ana.ask(c_item{"band_claim", 2});
  EXPECT_GE(ana.p.kreds, kreds + ana.state.bands[0].pay);
  EXPECT_LT(ana.p.kreds, kreds + 2 * ana.state.bands[0].pay);
  EXPECT_EQ(dan.ask(c_item{"hotar", 0}), "Ceata lui ana ți-a spart tabăra") << "he was told while he played";
  ASSERT_EQ(dan.state.camp.log.size(), 1u);
  EXPECT_EQ(std::tuple(dan.state.camp.log[0].who, dan.state.camp.log[0].broke, dan.state.camp.log[0].t), std::tuple("ana", true, now));
  EXPECT_EQ(dan.p.pockets.find<Herd>()->all[0].points, Camp::BROKE);

  dan.p.level = Fortress::LEVEL;
  EXPECT_EQ(dan.ask(c_item{"hotar", 0}), "Hotarnicul ți-a pus câte patru gelatine în fiecare poartă a cetății. Încearc-o ca s-o publici.");
  for (const auto& gate : dan.state.fort.gates) EXPECT_EQ(gate.count, 4);
  EXPECT_EQ(dan.state.fort.choices.size(), 3u);
  EXPECT_EQ(dan.ask(c_camp{{}, 2}), "Poarta 3 a fost salvată. Încearcă-ți cetatea ca s-o publici.");
  EXPECT_EQ(dan.ask(c_camp{{}}), "Tabăra a fost salvată. Mai pune monștri: cel puțin 4.");
  EXPECT_FALSE(dan.state.camp.published || dan.state.fort.open);
}

TEST(Camps, GearSuffersWhatItWoreAndIsMendedWhole) {
  Valley valley;
  Keeper ana(valley, "ana", 30);
  ana.ask(c_item{"hotar", 0});
  ana.p.bag.inv = {"h_iron", "h_horn"};
  ana.p.bag.inv.resize(INV_SIZE);
  const Caught& slime = ana.p.pockets.find<Herd>()->all[0];
  EXPECT_EQ(ana.ask(c_item{"ocol_put", slime.id * 1000}), "Gelatină verde poartă acum Coif de fier.");
  ana.write([](Camp& c) { c.wear_down(c.mobs, 30); });
  EXPECT_EQ(ana.ask(c_item{"ocol_put", slime.id * 1000 + 1}), "Coif de fier e tocit: repară-l întâi la Fierarul Toma.") << "a raid was here meanwhile";
  EXPECT_EQ(beast_gear::left(slime, "helmet"), 70);
  ana.write([](Camp& c) { c.wear_down(c.mobs, 10); });
  for (const Person& who : PEOPLE) if (who.is("smith")) {
    const dvec3 at = dvec3(who.at.x, 0, who.at.y) + who.ahead();
    valley.put(ana.p, {at.x, at.z});
    break;
  }
  const i64 price = items::repair_cost("h_iron", 40);
  ana.p.kreds = price;
  EXPECT_EQ(ana.ask(c_item{"repair", 0}), phrase("Tot ce porți, și echipamentul monștrilor din tabără, a fost reparat, pentru %d kreds.", price));
  EXPECT_EQ(beast_gear::left(slime, "helmet"), 100);
  ana.p.put({12000, 20, 0});
  EXPECT_EQ(ana.ask(c_item{"ocol_take", slime.id * 10 + 2}), "Termină întâi atacul.");
}
