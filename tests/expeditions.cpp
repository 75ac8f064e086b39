// Expeditions: as many at once as there are copies, each for those alone who opened it, and whole however somebody gets out.
#include <gtest/gtest.h>
#include "engine/files/program.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/fight/fights.h"
#include "game/hub/regions/programs.h"
#include "game/people/player/character_file.h"
#include "game/people/player/party.h"
#include "game/things/items/catalogue.h"
#include "game/trials/atlas/atlas.h"
#include "game/trials/expeditions/expeditions.h"
#include "game/trials/expeditions/spoils.h"
#include "support/valley.h"

namespace {
using Ask = ExpeditionAsk;
Task<> sign_up(Accounts& accounts, std::string name) { co_await accounts.create(name, "parola12", name + "@sat.ro", 1); }

struct Land : Valley {
  Expeditions* all = main.services.find<Expeditions>();
  Player& come(int expedition, i64 level = 80) {
    Player& p = comes(phrase("erou%d", main.players.size()).c_str());
    p.level = level;
    p.recount();
    p.put(vec3(EXPEDITIONS[expedition].entry + dvec3(0, 0.2, 1)));
    return p;
  }
  std::vector<Player*> group(int expedition, i64 number, int size = 5) {
    std::vector<Player*> all;
    Party party{.number = number};
    for (int i = 0; i < size; ++i) party.members.push_back(Realm::key(*all.emplace_back(&come(expedition))));
    for (Player* p : all) p->pockets.of<Party>() = party;
    return all;
  }
  void begin(ExpeditionCopy& copy, Player& by, int room) {
    by.put(vec3(expeditions::console(copy.slot, room) + dvec3(0, 0.2, 2)));
    EXPECT_EQ(all->ask(by, Ask::BEGIN), "Sector activat. Urmărește avertizările de pe podea.");
    run(0.3);
    EXPECT_EQ(copy.run.troop.up(), i64(copy.venture.waves[room].size()));
  }
  std::string light(ExpeditionCopy& copy, Player& by, int room, int choice) {
    by.put(vec3(expeditions::seal(copy.slot, room, choice) - dvec3(0, 0, 2)));
    return all->ask(by, Ask(i64(Ask::SUN) + choice));
  }
  /// Begins the room's fight and fells all that wake there.
  void clear(ExpeditionCopy& copy, Player& by, int room) {
    begin(copy, by, room);
    fell(copy, by);
  }
  void fell(ExpeditionCopy& copy, Player& by) {
    for (Monster* m : std::vector(copy.run.troop.all())) if (m->alive()) m->fall(by);
    run(0.3);
  }
};
}  // namespace

/// Worked cases: a line of cases/expeditions.json each.
TEST(Expeditions, FollowTheirRules) {
  Land land;
  Player& ana = land.come(0);
  bool duel = false;
  land.main.fights->duels.add([&](const Player&) { return duel; });
  const auto point = [](const Value& v) {
    const List& at = v.list();
    return at.size() > 2 ? dvec3(at[0].real(), at[1].real(), at[2].real()) : dvec3(at[0].real(), expeditions::FLOOR, at[1].real());
  };
  const auto list = [](const dvec3& at) { return Value(List{i64(at.x), at.y, i64(at.z)}); };  // as the cases write them
  const auto index = [](const Value& id) {
    return int(std::find_if(std::begin(EXPEDITIONS), std::end(EXPEDITIONS), [&](const Expedition& e) { return e.id == id.text(); }) - EXPEDITIONS);
  };
  const auto copy_of = [&](Player& p) -> ExpeditionCopy& { return *land.all->of(p); };
  const auto leaves = [&](Player& p) { p.hurt_at = -99, land.all->ask(p, Ask::LEAVE), land.run(0.2); };
  const auto shape_of = [](const Value& name) { return name.text() == "strip" ? Hazard::STRIP : name.text() == "refuge" ? Hazard::REFUGE : Hazard::CIRCLE; };
  using Rule = std::function<Value(const Value& in, const Value& out)>;  // the same as `out`, when it is as it must be
  const std::map<std::string, Rule> rules{
      {"slots.origin", [&](const Value& in, const Value&) { return list(expeditions::origin(int(in.list()[0].whole()))); }},
      {"slots.footprint", [&](const Value& in, const Value&) { return Value(expeditions::footprint(point(in.list()[0]).x, point(in.list()[0]).z)); }},
      {"slots.named_points", [&](const Value& in, const Value& out) {
        const int slot = int(in.list()[0].whole()), room = int(in.list()[1].whole());
        Map all = out.map();
        all["terminal"] = list(expeditions::console(slot, room));
        all["seals"] = List{list(expeditions::seal(slot, room, 0)), list(expeditions::seal(slot, room, 1)), list(expeditions::seal(slot, room, 2))};
        all["exit_point"] = list(expeditions::way_out(slot));
        all["chest"] = list(expeditions::chest(slot));
        return Value(all);
      }},
      {"slots.legacy_exit", [&](const Value& in, const Value&) {
        const dvec3 at = point(in.list()[0]);
        const auto to = expeditions::old_copy({at.x, at.z}, in.list()[1].whole());
        return to ? Value(List{to->x, to->y}) : Value();
      }},
      {"expeditions.at_entry", [&](const Value& in, const Value&) { return Value(expeditions::entrance(point(in.list()[0]))); }},
      {"expeditions.materials", [&](const Value& in, const Value&) {
        List all;
        for (auto& [key, n] : Venture::of(index(in["id"])).mats) all.push_back(List{key, n});
        return Value(all);
      }},
      {"expeditions.weapon", [&](const Value& in, const Value&) {
        List all;
        for (const Value& level : in["levels"].list()) all.push_back(Spoils::weapon(in["class"].text(), level.whole()));
        return Value(all);
      }},
      {"expeditions.roll", [&](const Value& in, const Value&) {
        ana.set_class(in["class"].text());
        ana.pockets.of<Atlas>().rows[in["expedition"].text()].misses = in["misses"].whole();
        const Spoils s = Spoils::roll(ana, index(in["expedition"]), in["run level"].whole(), in["chance"].real());
        ana.pockets.of<Atlas>() = {};
        return Value(Map{{"item", s.item}, {"exclusive_misses", s.misses}});
      }},
      {"atlas.clean", [&](const Value& in, const Value&) { return Atlas::clean(in.list()[0]).written(); }},
      {"atlas.step", [&](const Value& in, const Value& out) {
        Atlas::Row row, wanted;
        from_value(in["row"], row);
        from_value(out["row"], wanted);
        const bool clear = row.step(ADVENTURES[2], in["token"].text(), in["index"].whole(), in["now"].real());
        EXPECT_NEAR(std::exchange(row.best, 0), std::exchange(wanted.best, 0), 1e-6);
        return to_json(to_value(row)) == to_json(to_value(wanted)) && clear == (out["answer"].text() == "clear") ? out : to_value(row);
      }},
      {"hazards.hazard_hits", [&](const Value& in, const Value&) {
        const Value& h = in["h"];
        const Hazard hazard{.shape = shape_of(h["shape"]), .at = vec3(point(h["at"])), .radius = h["radius"].real()};
        Arena arena{};
        if (!h["room"].none()) {
          const dvec3 room = point(h["room"]), half = point(h["half"]);
          arena = {{room.x, room.z}, {half.x, half.z}, room.x - half.x, room.x + half.x};
        }
        return Value(hazard.hits(arena, point(in["at"])));
      }},
      {"hazards.refuge_centre", [&](const Value& in, const Value& out) {
        const dvec3 middle = point(in["centre"]), at = dvec3(Hazard::refuge(point(in["target"]), {middle.x, middle.z}, !in["positive"].flag()));
        return distance(at, point(out)) < 1e-3 ? out : list(at);
      }},
      {"hazards.hazard", [&](const Value& in, const Value& out) {
        const int slot = int(in["theme"].whole()) * expeditions::SLOTS;
        const auto world = [&](const Value& at) { return expeditions::in(slot, point(at).x, point(at).z); };
        if (out.none()) return out;  // no more once the seals are lit
        Hazard::Fight fight{slot, int(in["stage"].whole()), in["on"].flag(), {world(in["target"])}};
        for (const Value& other : in["others"].list()) fight.all.push_back(world(other));
        const Hazard h = Hazard::next(fight, world(in["target"]), whole(in["now"].real()) % 2);
        const dvec3 at = dvec3(h.at) - expeditions::origin(slot);
        EXPECT_NEAR(h.warns, out["warning"].real(), 1e-3);
        if (!out["radius"].none()) EXPECT_NEAR(h.radius, out["radius"].real(), 1e-6);
        const bool right = h.shape == shape_of(out["shape"]) && h.grounded == out["grounded"].flag() &&
                           std::hypot(at.x - point(out["at"]).x, at.z - point(out["at"]).z) < 1e-3;
        return right ? out : list(at);
      }},
      {"hazards.pulse", [&](const Value& in, const Value&) {
        i64 drones = 0;
        for (const Value& m : in["mobs"].list()) drones += m["kind"].text() == "sn_drone" && m["hp"].whole() > 0;
        List all;
        for (const Value& m : in["mobs"].list()) {
          const bool chief = m["rank"].whole() == Kind::CHIEF;
          const auto rule = Venture::of(int(in["theme"].whole())).rule;
          const double part = chief ? ExpeditionCopy::healing(rule, int(in["stage"].whole()), in["on"].flag(), drones) : 0;
          all.push_back(std::min(m["max_hp"].whole(), m["hp"].whole() + whole(double(m["max_hp"].whole()) * part)));
        }
        return Value(all);
      }},
      {"hazards.device", [&](const Value& in, const Value&) {
        Player& p = land.come(int(in["theme"].whole()));
        land.all->ask(p, Ask::ALONE);
        p.put(vec3(expeditions::device(copy_of(p).slot, 0) - dvec3(0, 0, in["metres"].real())));
        const std::string answer = land.all->ask(p, Ask::DEVICE);
        const bool on = copy_of(p).told(p).device;
        leaves(p);
        return Value(List{answer, on});
      }},
      {"hazards.seals", [&](const Value& in, const Value&) {
        Player& p = land.come(5);
        land.all->ask(p, Ask::ALONE);
        ExpeditionCopy& copy = copy_of(p);
        land.begin(copy, p, 0);
        List answers;
        for (const Value& choice : in["choices"].list()) answers.push_back(land.light(copy, p, 0, int(choice.whole())));
        const s_expedition now = copy.told(p);
        leaves(p);
        return Value(List{answers, now.seals, now.device});
      }},
      {"expeditions.level", [&](const Value& in, const Value&) {
        std::vector<Player*> group = land.group(int(in["theme"].whole()), 77, 2);
        land.all->ask(*group[0], Ask::GROUP), land.all->ask(*group[1], Ask::JOIN);
        for (size_t i = 0; i < 2; ++i) group[i]->level = in["levels"].list()[i].whole();
        ExpeditionCopy& copy = copy_of(*group[0]);
        land.begin(copy, *group[0], 0);
        const i64 level = copy.run.level;
        for (Player* p : group) leaves(*p);
        return Value(level);
      }},
      {"expeditions.members", [&](const Value& in, const Value& out) {
        std::map<std::string, Player*> named;
        for (Player* p : land.group(0, 78, 3)) named[std::string(1, char('a' + named.size()))] = p;
        land.all->ask(*named["a"], Ask::GROUP);
        ExpeditionCopy& copy = copy_of(*named["a"]);
        for (const Value& step : in["steps"].list()) {
          Player& p = *named[step.list()[1].text()];
          p.hurt_at = -99;
          land.all->ask(p, step.list()[0].text() == "leave" ? Ask::LEAVE : Ask::JOIN);
        }
        const s_expedition now = copy.told(*named[out["leader"].text()]);
        EXPECT_EQ(std::tuple(now.leads, now.called, now.joined, now.begun),
                  std::tuple(true, i64(out["members"].list().size()), i64(out["joined"].list().size()), out["started"].flag()));
        for (auto& [name, p] : named) leaves(*p);
        return out;
      }},
      {"expeditions.create", [&](const Value& in, const Value& out) {
        const int theme = int(in["theme"].whole());
        const Value& who = in["p"];
        Player& p = land.come(theme, who["level"].whole());
        std::vector<Player*> others;  // who have the copies that are taken; all are at first
        for (int i = 0; i < expeditions::SLOTS; ++i) land.all->ask(*others.emplace_back(&land.come(theme)), Ask::ALONE);
        for (int i = expeditions::SLOTS - 1; i >= 0; --i) {
          const List& taken = in["taken"].list();
          if (std::find(taken.begin(), taken.end(), Value(i)) == taken.end()) leaves(*others[size_t(i)]);
        }
        if (who["member"].flag()) {
          leaves(*others.back());
          land.all->ask(p, Ask::ALONE);
          p.put(vec3(EXPEDITIONS[theme].entry));
        }
        p.hurt_at = who["hurt_at"].none() ? -99 : land.main.clock - (100 - who["hurt_at"].real());
        if (who["reward"].flag()) p.pockets.of<Spoils>().item = "w_iron";
        duel = who["fighting"].flag();
        std::string answer = land.all->ask(p, Ask::ALONE);
        duel = false;
        if (answer == "Te-ai alăturat expediției.") answer = "join";
        const ExpeditionCopy* copy = land.all->of(p);
        const Value result(List{answer, copy && answer != "join" ? Value(copy->slot) : Value()});
        leaves(p);
        for (Player* other : others) leaves(*other);
        return result;
      }}};
  const Value cases = *from_json(read_file("tests/cases/expeditions.json").text);
  for (const Value& c : cases.list()) {
    const auto rule = rules.find(c["rule"].text());
    ASSERT_NE(rule, rules.end()) << c["rule"].text();
    EXPECT_EQ(to_json(rule->second(c["in"], c["out"])), to_json(c["out"])) << to_json(c);
  }
  EXPECT_EQ(expeditions::old_copy({380, -500}, 106), dvec2(-140, -276.5)) << "the Subnet's first copy, as it lay then";
}

TEST(Expeditions, AreAllPlayedAtOnce) {
  Land land;
  std::vector<std::vector<Player*>> groups;
  for (int slot = 0; slot < expeditions::COPIES; ++slot) {
    groups.push_back(land.group(slot / expeditions::SLOTS, slot + 1));
    ASSERT_TRUE(land.all->ask(*groups.back()[0], Ask::GROUP).starts_with("Expediție: apasă G la"));
    for (size_t i = 1; i < 5; ++i) ASSERT_EQ(land.all->ask(*groups.back()[i], Ask::JOIN), "Te-ai alăturat expediției.");
  }
  EXPECT_EQ(land.all->ask(land.come(2), Ask::ALONE), "Toate expedițiile sunt ocupate. Încearcă din nou în câteva minute.");
  for (int room = 0; room < 3; ++room) {
    for (auto& g : groups) {
      ExpeditionCopy& copy = *land.all->of(*g[0]);
      for (Player* p : g) p->put(vec3(expeditions::console(copy.slot, room) + dvec3(0, 0.2, 2)));
      EXPECT_EQ(land.all->ask(*g[0], Ask::BEGIN), "Sector activat. Urmărește avertizările de pe podea.");
    }
    const auto from = std::chrono::steady_clock::now();
    land.run(4);
    const double took = std::chrono::duration<double>(std::chrono::steady_clock::now() - from).count();
    printf("room %d: %.2f ms a tick, %zu bodies\n", room, took / 240 * 1000, land.main.monsters.size());
    Monster* other = land.all->of(*groups[1][0])->run.troop.all().front();
    EXPECT_TRUE(other->refuses(groups[0][0]));
    EXPECT_FALSE(other->refuses(groups[1][4]));
    for (auto& g : groups) {
      ExpeditionCopy& copy = *land.all->of(*g[0]);
      EXPECT_EQ(std::tuple(copy.run.size, copy.run.troop.up()), std::tuple(5, i64(copy.venture.waves[room].size())));
      for (Monster* m : copy.run.troop.all()) {
        EXPECT_TRUE(copy.holds(m->position())) << m->kind->key;
        EXPECT_TRUE(!m->target || copy.run.takes_part(*m->target->player()));
      }
      for (Monster* m : std::vector(copy.run.troop.all())) if (m->alive()) m->fall(*g[0]);
    }
    land.run(0.3);
    for (auto& g : groups)
      for (int i = 0; i < 2; ++i)
        EXPECT_EQ(land.main.world.is_open("expedition", expeditions::gate(land.all->of(*g[0])->slot, i)), room >= i && (room > i || room < 2));
  }
  for (auto& g : groups) for (Player* p : g) EXPECT_FALSE(p->pockets.of<Spoils>().item.empty());
}

TEST(Expeditions, YieldToWhoeverKnowsTheirRule) {
  Land land;
  const auto opens = [&](int expedition) -> std::pair<ExpeditionCopy&, Player&> {
    Player& p = land.come(expedition);
    land.all->ask(p, Ask::ALONE);
    ExpeditionCopy& copy = *land.all->of(p);
    land.begin(copy, p, 0);
    return {copy, p};
  };
  const auto chief = [](ExpeditionCopy& of) -> Monster& {
    const auto& all = of.run.troop.all();
    return **std::find_if(all.begin(), all.end(), [](Monster* m) { return m->rank == Kind::CHIEF; });
  };

  auto [temple, ana] = opens(5);  // one wrong seal, and all three must be lit anew
  for (const int choice : {0, 1, 1}) land.light(temple, ana, 0, choice);
  EXPECT_TRUE(chief(temple).pressure_armour);
  land.run(5.5);
  EXPECT_EQ(temple.told(ana).hazards.size(), 1u);
  for (const int choice : {0, 1}) EXPECT_EQ(land.light(temple, ana, 0, choice), "Sigiliu corect. Continuă secvența.");
  EXPECT_EQ(land.light(temple, ana, 0, 2), "Sigiliile sunt aprinse. Armura gardianului este desfăcută.");
  EXPECT_FALSE(chief(temple).pressure_armour);
  ana.hurt_at = -99;
  for (int i = 0; i < 10; ++i) {
    land.run(1);
    EXPECT_TRUE(temple.told(ana).hazards.empty());
  }
  land.fell(temple, ana);
  EXPECT_EQ(std::tuple(temple.told(ana).room, temple.told(ana).device, temple.told(ana).seals), std::tuple(1, false, 0)) << "the next room's seals are dark";

  auto [school, dan] = opens(4);  // lightning at the rod runs into their master
  dan.put(vec3(expeditions::device(school.slot, 0) - dvec3(0, 0, 3)));
  EXPECT_EQ(land.all->ask(dan, Ask::DEVICE), "Paratrăsnet activ. Atrage fulgerul lângă tijă, apoi ieși din cerc.");
  for (int i = 0; i < 100 && school.told(dan).bolts == 0; ++i) {
    dan.put(vec3(expeditions::device(school.slot, 0) - dvec3(0, 0, 3)));
    land.run(0.1);
  }
  Monster& master = chief(school);
  EXPECT_EQ(master.hp, master.max_hp - whole(double(master.max_hp) * 0.08));

  const Hazard song{.shape = Hazard::REFUGE, .at = vec3(expeditions::in(12, 0, 0)), .radius = 4.8};
  const auto hurts = [&](double x) { return song.hits(Arena::of(12, 0), expeditions::in(12, x, 0)); };
  EXPECT_EQ(std::tuple(hurts(4), hurts(6), hurts(34), hurts(35)), std::tuple(false, true, true, false)) << "nobody is safe between door and gate";
}

TEST(Expeditions, AreFoughtAnewWhenAllFallAndPayOnce) {
  Land land;
  Player& ana = land.come(0, 30);
  land.main.accounts->tasks.run(sign_up(*land.main.accounts, ana.account));
  while (!land.main.accounts->exists(ana.account)) land.run(0.1);
  land.all->ask(ana, Ask::ALONE);
  ExpeditionCopy& copy = *land.all->of(ana);
  land.run(3.2);
  ana.put(vec3(expeditions::console(copy.slot, 0) + dvec3(0, 0.2, 2)));
  land.all->ask(ana, Ask::BEGIN);
  land.run(0.3);
  ana.take_damage(10'000'000, nullptr);
  land.run(1);
  EXPECT_EQ(std::pair(copy.run.troop.up(), copy.run.on), std::pair(i64(0), true)) << "the room is lost, not the run";
  land.run(4);
  EXPECT_FALSE(ana.dead);
  EXPECT_TRUE(copy.holds(ana.position())) << "he rises where he fell";
  for (int room = 0; room < 3; ++room) {
    land.begin(copy, ana, room);
    for (const Monster* m : copy.run.troop.all())
      if (m->kind->key == std::string_view("sn_drone") && copy.run.level == 30) EXPECT_EQ(std::pair(m->max_hp, m->dmg_k), std::pair(i64(3570), 0.65));
    land.fell(copy, ana);
  }
  const Atlas::Row& row = ana.pockets.of<Atlas>().of("subnet");
  EXPECT_EQ(std::tuple(row.clears, row.pending, row.has("flawless")), std::tuple(1, 3 + 5, false)) << "he fell once, and was swift";

  // The server falls now: what it has written brings him back, and what he won.
  land.main.data.wait();
  Value file = *from_json(read_file(land.folder.path / ("characters/" + ana.account + ".json")).text);
  Player& back = land.come(0);
  read_character(back, std::move(*file.as<Map>()));
  ASSERT_TRUE(back.pockets.of<Spoils>());
  EXPECT_EQ(back.pockets.of<Spoils>().item, ana.pockets.of<Spoils>().item);
  std::fill(back.bag.inv.begin(), back.bag.inv.end(), "w_iron");
  EXPECT_EQ(land.all->ask(back, Ask::TAKE), "Eliberează un loc în inventar. Recompensa rămâne păstrată.");
  back.bag.inv[7].clear();
  const i64 had = back.kreds, chips = back.bag.held("cip"), kills = back.kills;
  land.all->ask(back, Ask::TAKE);
  EXPECT_EQ(std::tuple(back.kreds - had, back.bag.held("cip") - chips, back.kills), std::tuple(4500, 12, kills));
  EXPECT_TRUE(items::known(back.bag.inv[7]));
  EXPECT_EQ(land.all->ask(back, Ask::TAKE), "Nu ai o recompensă de ridicat.");
}

TEST(Expeditions, LetEverybodyOut) {
  const struct { const char* how; std::function<void(Land&, Player&)> goes; bool stands_there = true; } ways[] = {
      {"he asks", [](Land& l, Player& p) { l.all->ask(p, Ask::LEAVE); }},
      {"/sat", [](Land& l, Player& p) { EXPECT_FALSE(l.main.fights->goes_home.first(p).empty()); }},
      {"its time is over", [](Land& l, Player& p) { l.all->of(p)->run.lasts(0.1); }},
      {"he leaves the game", [](Land& l, Player& p) { l.all->of(p)->run.lasts(0.1); l.main.characters->take_out(p); }, false},
  };
  for (const auto& way : ways) {
    Land land;
    Player& ana = land.come(4);
    land.all->ask(ana, Ask::ALONE);
    ExpeditionCopy& copy = *land.all->of(ana);
    land.run(0.5);
    ana.put(vec3(expeditions::console(copy.slot, 0) + dvec3(0, 0.2, 2)));
    land.all->ask(ana, Ask::BEGIN);
    land.run(0.5);
    way.goes(land, ana);
    land.run(0.5);
    EXPECT_TRUE(copy.run.ready()) << way.how;
    EXPECT_EQ(copy.run.troop.up(), 0) << way.how;
    if (!way.stands_there) continue;
    EXPECT_FALSE(land.all->of(ana)) << way.how;
    EXPECT_EQ(expeditions::entrance(dvec3(ana.position())), 4) << way.how;
  }
}

TEST(Expeditions, LeaveRoomForAllWhoFightThere) {
  Land land;
  const auto free = [&](const dvec3& at, const std::string& who) {  // he gets from there to the room's middle
    Body body{.position = at + dvec3(0, 0.05, 0), .meets = WORLD};
    const dvec3 middle(at.x, at.y, expeditions::origin(expeditions::footprint(at.x, at.z)).z);
    for (double t = 0; t < 4; t += 1 / 60.0) {
      const dvec3 way = middle - body.position;
      body.velocity = dvec3(way.x, 0, way.z) / std::max(0.3, std::hypot(way.x, way.z)) * 5.0 + dvec3(0, body.velocity.y - 0.3, 0);
      land.main.world.solids.slide(body, 1 / 60.0);
    }
    EXPECT_LT(distance(body.position, middle), 1) << who;
  };
  for (int slot = 0; slot < expeditions::COPIES; slot += expeditions::SLOTS) {
    const Expedition& e = expeditions::of(slot);
    const std::string name = e.id;
    free(expeditions::way_out(slot), name + ", its way out");
    free(expeditions::chest(slot) - dvec3(2, 0, 0), name + ", before the chest");
    for (int room = 0; room < 3; ++room) {
      free(expeditions::in_room(slot, room, -12, 0), name + ", who comes in");
      free(expeditions::in_room(slot, room, -14, -3), name + ", who rises");
      free(expeditions::console(slot, room) + dvec3(0, 0, 1.8), name + ", at the console");
      free(expeditions::device(slot, room) - dvec3(0, 0, 1.8), name + ", at the device");
      for (const Venture::Foe& f : Venture::of(slot / expeditions::SLOTS).waves[room]) free(expeditions::in_room(slot, room, f.x, f.z), name + ", " + f.kind);
    }
  }
}

TEST(Expeditions, TakeBackWhoeverFellOut) {
  Land land;
  std::vector<Player*> group = land.group(3, 5, 2);
  land.all->ask(*group[0], Ask::GROUP), land.all->ask(*group[1], Ask::JOIN);
  ExpeditionCopy& copy = *land.all->of(*group[0]);
  const std::string name = group[1]->account;
  land.main.characters->take_out(*group[0]);  // the leader's line broke before they began
  EXPECT_TRUE(copy.told(*group[1]).leads);
  land.run(3.2);
  land.begin(copy, *group[1], 0);
  land.main.characters->take_out(*group[1]);
  land.run(2);
  EXPECT_EQ(std::pair(copy.run.on, copy.run.troop.up()), std::pair(true, i64(0))) << "nobody fights there, but he may yet come back";
  Player& back = land.comes(name.c_str());
  back.level = 80;
  back.put(vec3(EXPEDITIONS[3].entry));
  EXPECT_EQ(land.all->ask(back, Ask::JOIN), "Te-ai alăturat expediției.");
  land.clear(copy, back, 0);
  EXPECT_EQ(copy.told(back).room, 1);
  for (const Expedition& e : EXPEDITIONS)  // in a divided world one program has both
    EXPECT_EQ(regions::region_of(land.main.world.ground, vec3(e.entry + dvec3(0, 0, 3.5))), e.region) << e.id;
}
