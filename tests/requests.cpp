// What screens ask of a character's things and of the people in the village: each line of cases/requests.json is a character, a
// request, the answer he hears and what has changed then. All of it takes the road of real messages.
#include <gtest/gtest.h>
#include <csignal>
#include <fcntl.h>
#include <thread>
#include <sys/wait.h>
#include <unistd.h>
#include "engine/base/log.h"
#include "engine/files/program.h"
#include "game/camps/herd/herd.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/fight/fights.h"
#include "game/fight/monster/monster.h"
#include "game/fight/monster/spawns.h"
#include "game/fight/skills/skills.h"
#include "game/hub/main.h"
#include "game/hub/messages.h"
#include "game/people/player/character_file.h"
#include "game/people/player/player.h"
#include "game/people/player/reached.h"
#include "game/people/villagers/roster.h"
#include "game/tales/missions/missions.h"
#include "game/things/bag/moves.h"
#include "game/things/bag/report.h"
#include "game/things/counters/merchant.h"
#include "game/things/counters/smith.h"
#include "game/things/items/locks.h"
#include "game/things/items/materials.h"
#include "game/things/loot/lying.h"
#include "game/things/loot/odds.h"
#include "game/things/requests/requests.h"
#include "support/direct.h"
#include "support/folder.h"

namespace {
Task<> sign_up(Accounts& accounts, std::string name, bool hackers) {
  const std::string why = co_await accounts.create_hashed(name, std::string(32, 'a'), std::string(64, 'b'), 1000, 1, name + "@sat.ro");
  EXPECT_EQ(why, "");
  if (hackers) co_await accounts.unlock(name, "hacker");
}

struct Hub {
  std::unique_ptr<Folder> own;
  Direct* peers = new Direct;
  Main server;
  Hub() : Hub(std::make_unique<Folder>()) {}
  explicit Hub(std::unique_ptr<Folder> folder) : Hub(folder->path) { own = std::move(folder); }
  explicit Hub(const std::filesystem::path& folder) : server({"--server"}, folder) {
    server.build();
    EXPECT_EQ(server.serve(std::unique_ptr<Peers>(peers)), "");
    server.calls.admit = nullptr;  // it counts real seconds, and here they fly
    sign_up_all({"ana", "ion"});
  }
  void sign_up_all(const std::vector<std::string>& names) {
    for (const std::string& name : names) server.accounts->tasks.run(sign_up(*server.accounts, name, name[0] == 'i'));
    for (int i = 0; i < 20'000 && server.accounts->tasks.size(); ++i) {
      turn();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }
  void turn() {
    server.deliver();
    server.step(1 / 60.0);
    server.frame(1 / 60.0);
  }
  /// Until the disk has everything, and who waited for it knows.
  void settle() {
    for (int i = 0; i < 3; ++i) {
      server.data.wait();
      turn();
    }
  }
  Lying& lying() { return server.services.need<Lying>(); }
};

/// Somebody in the village with his screen.
struct Guest {
  Hub& village;
  std::unique_ptr<Direct> peers;
  Calls calls{TO_SCREEN};
  Player* body;
  std::string note;
  s_inv bag;
  int reports = 0;
  std::string anvil;
  Map game;

  explicit Guest(Hub& v, const char* account = "ana") : village(v), peers(v.peers->link()) {
    calls.through(peers.get());
    calls.on<s_note>([this](Peer, const s_note& m) { note = m.text; });
    calls.on<s_inv>([this](Peer, const s_inv& m) { bag = m; ++reports; });
    calls.on<s_anvil>([this](Peer, const s_anvil& m) { anvil = m.kind; game = m.data; });
    v.turn();
    auto made = std::make_unique<Player>(v.server, Role::SERVER, peers->me());
    made->label = made->account = account;
    body = &v.server.players.join(std::move(made));
    body->put(v.server.world.ground.on_ground({-5, 0, 4}));
  }
  ~Guest() { village.server.players.let_go(*body); }
  void stand_by(std::string_view role) {
    for (const Person& who : PEOPLE) {
      if (!who.is(role)) continue;
      const dvec3 at = dvec3(who.at.x, 0, who.at.y) + who.ahead();
      return body->put(village.server.world.ground.on_ground(vec3(at)));
    }
    FAIL() << role;
  }
  template <Message M> void ask(const M& m) {
    note.clear();
    reports = 0;
    calls.send(SERVER, m);
    calls.flush();
    village.turn();
    listen();
  }
  void listen() { for (Peers::Event e; peers->next(e);) if (e.kind == Peers::Event::SAID) calls.take(e.peer, e.data); }
  /// The hammer has done its work: the answer comes once it is written down.
  void end_game(i64 game, List clicks = {}) {
    ask(c_anvil{game, std::move(clicks)});
    village.settle();
    listen();
  }
  Value on_disk() {
    village.settle();
    return from_json(village.server.data.read(Accounts::character_file(body->account, body->slot)).text).value_or(Value());
  }
};

Map without_nothing(const Map& all) {
  Map m;
  for (auto& [key, v] : all) if (!(v == Value(0) || v == Value(""))) m[key] = v;
  return m;
}
void sort(Map& m) { std::sort(m.begin(), m.end(), [](auto& a, auto& b) { return a.key < b.key; }); }

constexpr const char* BY_NAME[] = {"mats", "pots", "inv", "equip", "dura", "st", "locks"};
/// All that a request can change, as the cases name it.
Map state_of(Player& p) {
  Map inv, marks;
  for (size_t i = 0; i < p.bag.inv.size(); ++i) inv.add(std::to_string(i), p.bag.inv[i]);
  for (auto& mark : growth::MARKS) marks.add(mark.key, p.growth.*mark.value);
  std::vector<i64> pauses;
  for (const double s : p.skills->pause) pauses.push_back(nearest(s));
  Map m{{"klass", p.klass}, {"yang", p.kreds}, {"path", p.growth.path}, {"sub", p.growth.subclass}, {"sk_lv", to_value(p.growth.sk_lv)},
        {"cds", to_value(pauses)}, {"hidden", to_value(p.bag.hidden)}, {"mats", to_value(p.bag.mats)}, {"pots", to_value(p.bag.pots)},
        {"inv", inv}, {"equip", to_value(p.bag.equip)}, {"dura", to_value(p.bag.dura)}, {"st", marks}, {"locks", p.pockets.of<Locks>().written()}};
  for (const char* key : BY_NAME) {
    Map all = key == std::string_view("locks") ? m[key].map() : without_nothing(m[key].map());
    sort(all);
    m[key] = all;
  }
  return m;
}
void change(Map& state, const Map& by) {
  for (auto& [key, v] : by) {
    if (std::find(std::begin(BY_NAME), std::end(BY_NAME), key) == std::end(BY_NAME)) {
      state[key] = v;
      continue;
    }
    Map all = state[key].map();
    for (auto& [name, x] : v.map()) {
      if (x.none() || (key != "locks" && (x == Value(0) || x == Value("")))) all.erase(name);
      else all[name] = x;
    }
    sort(all);
    state[key] = all;
  }
}

void set_up(Player& p, const Value& from) {
  p.bag = Bag();
  p.bag.pots = {};
  p.level = from["level"].whole(1);
  p.kreds = from["yang"].whole();
  p.set_class(from["klass"].text());
  p.set_path(from["path"].text());
  p.set_sub(from["sub"].text());
  p.growth.sk_lv.fill(1);
  for (size_t i = 0; i < from["sk_lv"].list().size(); ++i) p.growth.sk_lv[i] = from["sk_lv"].list()[i].whole();
  for (size_t i = 0; i < p.skills->pause.size(); ++i) p.skills->pause[i] = i < from["cds"].list().size() ? from["cds"].list()[i].real() : 0;
  for (auto& mark : growth::MARKS) p.growth.*mark.value = from["st"][mark.key].whole();
  for (auto& [key, n] : from["mats"].map()) p.bag.mats[key] = n.whole();
  for (auto& [key, n] : from["pots"].map()) p.bag.pots[key] = n.whole();
  for (auto& [slot, n] : from["dura"].map()) p.bag.dura[slot] = n.whole();
  for (auto& [slot, id] : from["equip"].map()) p.bag.equip[slot] = id.text();
  for (const Value& slot : from["hidden"].list()) p.bag.hidden.push_back(slot.text());
  for (std::string& id : p.bag.inv) id = from["fill"].text();
  for (auto& [place, id] : from["inv"].map()) p.bag.inv[size_t(to_whole(place))] = id.text();
  p.pockets.of<Locks>() = Locks::clean(from["locks"]);
  p.pockets.of<GoalsReached>().ids = {"cyber"};  // or he is paid for it whenever somebody looks
  p.pot_cd = 0;
  p.recount();
  p.hp = p.max_hp;
}
}  // namespace

TEST(Requests, EachCase) {
  Hub village;
  Guest ana(village), ion(village, "ion");
  const Value cases = *from_json(read_file("tests/cases/requests.json").text);
  for (const Value& c : cases.list()) {
    SCOPED_TRACE(to_json(c));
    Guest& who = c["p"]["unlocked"].flag() ? ion : ana;
    set_up(*who.body, c["p"]);
    who.body->put(village.server.world.ground.on_ground({-5, 0, 4}));
    if (!c["by"].none()) who.stand_by(c["by"].text());
    if (const List& at = c["at"].list(); !at.empty()) who.body->put(village.server.world.ground.on_ground({float(at[0].real()), 0, float(at[1].real())}));
    Map expected = state_of(*who.body);
    change(expected, c["after"].map());
    who.ask(c_item{c["verb"].text(), c["n"].whole()});
    EXPECT_EQ(who.note, c["answer"].text());
    EXPECT_EQ(to_json(state_of(*who.body)), to_json(expected));
    EXPECT_EQ(who.reports, 1);
    EXPECT_EQ(who.bag.inv, who.body->bag.inv);
    EXPECT_EQ(who.bag.equip, who.body->bag.equip);
  }
}

TEST(Requests, ManyPlacesAndStaleOnes) {
  Hub village;
  Guest ana(village);
  Player& p = *ana.body;
  const auto bag = [&](std::vector<std::string> ids) { p.bag.inv = std::move(ids); p.bag.inv.resize(INV_SIZE); };
  struct { i64 from, to; const char *saw, *saw_there; bool moves; } moves[] = {
      {0, 2, "w_iron", "", true}, {0, 1, "w_iron", "h_iron", true}, {0, 1, "w_iron", "", false}, {0, 1, "h_iron", "h_iron", false}, {2, 0, "", "w_iron", false},
      {0, 0, "w_iron", "w_iron", false}, {-1, 0, "w_iron", "w_iron", false}, {0, 96, "w_iron", "", false}, {i64(1) << 32, 2, "w_iron", "", false}};
  for (auto& m : moves) {
    bag({"w_iron", "h_iron"});
    const auto before = p.bag.inv;
    ana.ask(c_inv_move{m.from, m.to, m.saw, m.saw_there});
    EXPECT_EQ(p.bag.inv != before, m.moves) << m.from << " " << m.to;
    EXPECT_EQ(ana.bag.inv, p.bag.inv);
    if (m.moves) EXPECT_EQ(p.bag.inv[size_t(m.to)], "w_iron");
  }

  bag({"h_leather", "w_broad", "w_iron", "", "w_iron+4"});
  const c_bulk sale{"sell", {0, 1, 2, 2, 3, 96, -1, 4}, {"h_leather", "w_iron", "w_iron", "w_iron", "", "w_iron", "w_iron", "w_iron+4"}};
  ana.ask(sale);
  EXPECT_EQ(ana.note, "Vânzarea se face la negustor.");
  ana.stand_by("shop");
  ana.ask(sale);
  EXPECT_EQ(ana.note, "Ai vândut 2 obiecte pentru 18 kreds. 1 au rămas (valoroase sau cu lacăt).");
  EXPECT_EQ(p.kreds, 18);
  EXPECT_EQ(p.bag.inv[1] + p.bag.inv[4], "w_broadw_iron+4");
  EXPECT_EQ(ana.on_disk()["yang"].whole(), 18);
  ana.ask(c_bulk{"destroy", {1}, {}});
  EXPECT_EQ(p.bag.inv[1], "w_broad");
}

TEST(Requests, WhatLiesOnTheGround) {
  Hub village;
  Guest ana(village), ion(village, "ion");
  ana.body->bag.inv[0] = "w_broad+3";
  ana.body->bag.inv[1] = "w_iron+9";
  ana.ask(c_item{"drop", 1});
  EXPECT_EQ(ana.note, "Sabie de fier +9 are lacăt: deblochează-l întâi (L sau click pe lacăt).");
  ana.ask(c_item{"drop", -1});
  EXPECT_TRUE(village.lying().all().empty());

  ana.ask(c_item{"drop", 0});
  EXPECT_EQ(ana.on_disk()["inv"].list()[0], Value(""));
  ASSERT_EQ(village.lying().all().size(), 1u);
  ion.ask(c_item{"take", 0});
  EXPECT_EQ(ion.on_disk()["inv"].list()[0], Value("w_broad+3"));
  ana.ask(c_item{"take", 0});
  EXPECT_EQ(ana.body->bag.inv[0], "");

  // A refused write: it stays hers.
  village.server.data.full = true;
  ana.body->bag.inv[0] = "s_wood";
  ana.ask(c_item{"drop", 0});
  village.settle();
  EXPECT_EQ(ana.body->bag.inv[0], "s_wood");
  EXPECT_TRUE(village.lying().all().empty());
  // She has no room for it any more: it is nobody's until the disk knows that she gave it.
  do {  // a quick disk refuses it at once, and she has it back
    ana.calls.send(SERVER, c_item{"drop", 0});
    ana.calls.flush();
    village.server.deliver();
  } while (!ana.body->bag.inv[0].empty());
  const auto room = std::exchange(ana.body->bag.inv, std::vector<std::string>(INV_SIZE, "b_leather"));
  for (int i = 0; i < 5; ++i) village.settle();
  EXPECT_TRUE(village.lying().all().empty());
  village.server.data.full = false;
  for (int i = 0; i < 1000 && village.lying().all().empty(); ++i) village.settle();
  ASSERT_EQ(village.lying().all().size(), 1u);
  EXPECT_EQ(to_json(ana.on_disk()["inv"]).find("s_wood"), std::string::npos);
  ana.body->bag.inv = room;
  ana.ask(c_item{"take", 0});
  EXPECT_TRUE(village.lying().all().empty());

  // A monster's loot: first hers, then anybody's, then gone.
  const vec3 here = ion.body->position();
  village.lying().lay("w_iron", here, ana.body->id);
  village.lying().lay("h_iron", here + vec3(1, 0, 0));
  ion.ask(c_item{"take", 0});
  EXPECT_EQ(ion.body->bag.inv[1], "h_iron");
  ion.ask(c_item{"take", 0});
  EXPECT_EQ(ion.body->bag.inv[2], "");
  village.server.clock += Lying::OWNERS_TIME;
  ion.ask(c_item{"take", 0});
  EXPECT_EQ(ion.body->bag.inv[2], "w_iron");
  village.lying().lay("w_iron", here);
  for (std::string& id : ion.body->bag.inv) id = "s_wood";
  ion.ask(c_item{"take", 0});
  EXPECT_EQ(ion.note, "Nu mai ai loc în inventar.");
  village.server.clock += Lying::LASTS;
  for (int i = 0; i < 60; ++i) village.turn();
  EXPECT_TRUE(village.lying().all().empty());
}

TEST(Requests, ChiefsLeaveLoot) {
  Hub village;
  Guest ana(village);
  Monster* chief = nullptr;
  for (Monster& m : village.server.monsters) if (m.rank == 2 && m.level >= 35 && !m.owner && m.alive()) chief = &m;
  ASSERT_TRUE(chief);
  ana.body->put(chief->position() + vec3(1, 0, 0));
  chief->take_damage(chief->max_hp * 100, ana.body);
  while (chief->alive()) chief->take_damage(chief->max_hp * 100, ana.body);
  EXPECT_GE(ana.body->bag.mats["carte"], 2);
  EXPECT_EQ(ana.body->bag.mats["s40_assault"], 1);
  EXPECT_EQ(village.lying().all().size(), 3u);
  for (auto& [id, thing] : village.lying().all()) EXPECT_EQ(thing.owner, ana.body->id);
}

TEST(Requests, TheDistrictsChiefLeavesWhatFormsAskFor) {
  Hub village;
  Guest ana(village);
  const Spawn spawn{.kind = &kind_of("d77_zeroday"), .at = ana.body->position() + vec3(1, 0, 0), .level = 50};
  Monster& chief = village.server.monsters.join(std::make_unique<Monster>(village.server, spawn, i64(village.server.monsters.size())));
  while (chief.alive()) chief.take_damage(chief.max_hp * 100, ana.body);
  EXPECT_EQ(ana.body->bag.mats["cod_viu"], 3);
  const auto told = LootOdds::of("d77_zeroday", 50, 2, "mag").materials;
  EXPECT_TRUE(std::any_of(told.begin(), told.end(), [](const LootOdds::Material& o) { return o.row->key == "inima_zd" && std::abs(o.chance - 0.2) < 1e-9; }));
}

TEST(Requests, ACheapCapIsNoRepair) {
  Hub village;
  Guest ana(village);
  Player& p = *ana.body;
  p.level = 85;
  p.kreds = 1'000'000;
  const std::map<std::string, std::string> dear{{"armour", "s85_straja_razboinic_armour+7"}, {"helmet", "s85_straja_razboinic_helmet+7"}};
  p.bag.equip = dear;
  for (auto& [slot, id] : dear) for (int i = 0; i < 90; ++i) gear::wear(p, slot, 1);
  ana.stand_by("smith");
  const auto paid = [&] {
    const i64 had = p.kreds;
    ana.ask(c_item{"repair", 0});
    return had - p.kreds;
  };
  const i64 one = items::repair_cost(dear.at("helmet"), 90), other = items::repair_cost(dear.at("armour"), 90);
  p.bag.equip = {{"helmet", "h_leather"}};
  EXPECT_EQ(paid(), one) << "as for the dear one that was worn down there";
  EXPECT_EQ(p.bag.dura, (std::map<std::string, i64>{{"armour", 10}})) << "not paid, not mended";
  p.bag.equip = dear;
  EXPECT_EQ(paid(), other);
  EXPECT_TRUE(p.bag.dura.empty());
}

TEST(Requests, AtTheAnvil) {
  Hub village;
  Guest ana(village);
  Player& p = *ana.body;
  const auto begin = [&] {
    p.bag.inv[0] = "w_iron";
    p.bag.inv[1] = "";
    p.kreds = 1000;
    p.bag.mats["fier"] = 5;
    ana.stand_by("smith");
    ana.ask(c_item{"anvil_begin", 0});
    EXPECT_EQ(ana.anvil, "go");
    EXPECT_EQ(p.kreds, 1000);
    return ana.game["sid"].whole();
  };
  i64 game = begin();
  ana.ask(c_anvil{game + 1, List{}});
  EXPECT_EQ(ana.anvil, "go");
  village.server.clock += double(ana.game["beats"].list().back().whole()) / 1000;
  village.server.data.full = true;
  ana.end_game(game, List{10, -70, 100, 151, "x", 3});
  EXPECT_EQ(ana.anvil, "go") << "shown only once it is on the disk";
  village.server.data.full = false;
  for (int i = 0; i < 300 && ana.anvil == "go"; ++i) {
    village.settle();
    ana.listen();
  }
  EXPECT_EQ(ana.anvil, "done");
  EXPECT_EQ(ana.game["bonus"].real(), 2.5);
  EXPECT_EQ(p.bag.inv[0], "w_iron+1");
  EXPECT_EQ(p.kreds, 900);
  EXPECT_EQ(ana.on_disk()["inv"].list()[0], Value("w_iron+1"));
  ana.ask(c_anvil{game, List{}});  // once only
  EXPECT_EQ(p.kreds, 900);

  game = begin();
  std::swap(p.bag.inv[0], p.bag.inv[1]);
  ana.end_game(game);
  EXPECT_EQ(ana.game["text"].text(), "Lucrul nu mai e unde era.");
  game = begin();
  p.put({0, 0, 60});
  ana.end_game(game);
  EXPECT_EQ(ana.game["text"].text(), "Ai plecat de la nicovală.");
  EXPECT_EQ(p.kreds, 1000);
}

TEST(Requests, OffersOfTheEnchantress) {
  Hub village;
  Guest ana(village);
  Player& p = *ana.body;
  const std::string old = "w_great#h80.a5.c3.X1~fo---";
  const auto offer = [&](const char* what, i64 n) {
    p.bag.inv[2] = old;
    p.bag.mats["sange"] = p.bag.mats["cristal"] = 9;
    ana.stand_by("enchant");
    ana.ask(c_item{what, n});
    EXPECT_EQ(p.bag.inv[2], old);
  };
  offer("rebonus_fam", (2 * 8 + 1) * 4 + 3);
  EXPECT_EQ(p.bag.mats["sange"], 3);
  EXPECT_EQ(p.bag.mats["cristal"], 7);
  ana.ask(c_item{"ench_keep", 1});
  EXPECT_TRUE(p.bag.inv[2].starts_with("w_great#h80.") && p.bag.inv[2].ends_with(".c3.X1~fo---")) << p.bag.inv[2];
  EXPECT_NE(std::string_view("OMLC").find(p.bag.inv[2][12]), std::string_view::npos) << p.bag.inv[2];
  const std::string kept = p.bag.inv[2];
  ana.ask(c_item{"ench_keep", 1});  // once only
  EXPECT_EQ(p.bag.inv[2], kept);

  offer("rebonus", 2);
  p.bag.inv[2] = "w_iron";
  ana.ask(c_item{"ench_keep", 1});
  EXPECT_EQ(ana.note, "Lucrul s-a mutat: au rămas bonusurile vechi.");
  offer("rebonus_one", 2 * 8 + 5);  // no such row
  EXPECT_EQ(p.bag.mats["sange"], 9);
}

namespace {
constexpr i64 CAPS = 10, CAP_PRICE = 9, POTION_PRICE = 25, PURSE = 500;  // what each trader has to sell and to spend
constexpr int TRADERS = 16, SMITHS = 4;
std::string somebody(int i) { return phrase("om%d", i); }

/// People throw away, pick up, move, buy, sell and refine as fast as they can.
[[noreturn]] void trade_until_killed(const std::filesystem::path& folder, u64 seed) {
  Hub village(folder);
  std::vector<std::string> names;
  for (int i = 0; i < TRADERS + SMITHS; ++i) names.push_back(somebody(i));
  village.sign_up_all(names);
  std::vector<std::unique_ptr<Guest>> guests;
  i64 mark = 0;
  for (const std::string& name : names) {
    Guest& g = *guests.emplace_back(std::make_unique<Guest>(village, name.c_str()));
    const bool trades = guests.size() <= TRADERS;
    g.stand_by(trades ? "shop" : "smith");
    g.body->kreds = trades ? PURSE : 1'000'000;
    g.body->bag.pots = {{"hp", 0}, {"en", 0}};
    for (const char* material : {"fier", "piele", "esenta"}) g.body->bag.mats[material] = 1000;
    for (i64 i = 0; i < CAPS; ++i) {
      if (trades) g.body->bag.inv[size_t(2 * i)] = "h_leather";
      g.body->bag.inv[size_t(2 * i + 1)] = phrase("w_iron#h%d", ++mark);
    }
    village.server.characters->save(*g.body);
  }
  village.server.data.wait();
  village.server.data.write("ready", "");
  for (Random chance(seed);;) {
    const int who = int(chance.whole(0, TRADERS + SMITHS - 1));
    Guest& g = *guests[size_t(who)];
    const i64 place = chance.whole(0, 2 * CAPS), other = chance.whole(0, 2 * CAPS), deed = chance.whole(0, 11);
    const auto& inv = g.body->bag.inv;
    const std::string thing = inv[size_t(place)];
    if (who >= TRADERS) g.ask(c_item{deed < 6 ? "refine" : deed < 11 ? "refine_risk" : "lock", place});
    else if (deed < 4) g.ask(c_item{"take", 0});
    else if (deed < 7) g.ask(c_inv_move{place, other, thing, inv[size_t(other)]});
    else if (deed < 8) g.ask(c_item{"buy", merchant::FIRST_POTION});
    else if (thing != "h_leather") g.ask(c_item{"drop", place});
    else if (deed < 9) g.ask(c_item{"sell", place});
  }
}
}  // namespace

TEST(Requests, AKilledServerDoublesNothing) {
  const char* wanted = std::getenv("KILLS");
  const int kills = wanted ? std::atoi(wanted) : 4;
  Random chance(7);
  i64 found = 0, refined = 0, bought = 0;
  for (int round = 0; round < kills; ++round) {
    const Folder folder;
    const pid_t server = fork();
    ASSERT_GE(server, 0);
    if (server == 0) trade_until_killed(folder.path, u64(round));
    for (int i = 0; i < 60'000 && !std::filesystem::exists(folder.path / "ready"); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    std::this_thread::sleep_for(std::chrono::microseconds(chance.whole(0, 200'000)));
    kill(server, SIGKILL);
    waitpid(server, nullptr, 0);

    std::map<std::string, int> marks;
    for (int who = 0; who < TRADERS + SMITHS; ++who) {
      const auto file = from_json(read_file(folder.path / Accounts::character_file(somebody(who), 0)).text);
      ASSERT_TRUE(file) << who;
      i64 caps = 0, swords = 0;
      for (const Value& id : (*file)["inv"].list()) {
        const size_t mark = id.text().find("#h");
        caps += id.text() == "h_leather";
        if (mark == std::string::npos) continue;
        ++swords;
        refined += mark > 6;
        EXPECT_EQ(++marks[id.text().substr(mark)], 1) << id.text() << " in round " << round;
      }
      if (who < TRADERS) {
        const i64 potions = (*file)["pots"]["hp"].whole();
        bought += potions;
        EXPECT_EQ((*file)["yang"].whole() + caps * CAP_PRICE + potions * POTION_PRICE, PURSE + CAPS * CAP_PRICE) << who << " in round " << round;
      } else {
        EXPECT_EQ(swords, CAPS) << who << " in round " << round;
      }
    }
    found += i64(marks.size());
  }
  EXPECT_GT(found, 0);
  if (kills > 20) EXPECT_GT(std::min(refined, bought), 0) << "they didn't trade";
}

namespace {
constexpr i64 SWORDS = 60;

/// Raises one sword after another, and notes outside of the server's files what she was shown.
[[noreturn]] void forge_until_killed(const std::filesystem::path& folder) {
  Hub village(folder);
  Guest ana(village);
  ana.stand_by("smith");
  for (i64 i = 0; i < SWORDS; ++i) ana.body->bag.inv[size_t(i)] = "w_iron";
  ana.body->bag.mats["fier"] = SWORDS;
  ana.body->kreds = 100 * SWORDS;
  village.server.characters->save(*ana.body);
  village.server.data.wait();
  const int shown = open((folder / "shown").c_str(), O_CREAT | O_WRONLY | O_APPEND, 0600);
  for (i64 i = 0; i < SWORDS; ++i) {
    ana.ask(c_item{"anvil_begin", i});
    ana.end_game(ana.game["sid"].whole());
    if (ana.anvil != "done" || write(shown, "+", 1) != 1) break;
  }
  for (;;) pause();
}
}  // namespace

TEST(Requests, WhatIsInTheFireWhenAServerIsKilledIsThereAgain) {
  Random chance(11);
  for (int round = 0; round < 4; ++round) {
    const Folder folder;
    const pid_t server = fork();
    ASSERT_GE(server, 0);
    if (server == 0) forge_until_killed(folder.path);
    for (int i = 0; i < 20'000 && !std::filesystem::exists(folder.path / "shown"); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    std::this_thread::sleep_for(std::chrono::microseconds(chance.whole(0, 100'000)));
    kill(server, SIGKILL);
    waitpid(server, nullptr, 0);

    const auto file = from_json(read_file(folder.path / Accounts::character_file("ana", 0)).text);
    ASSERT_TRUE(file);
    const List& inv = (*file)["inv"].list();
    const i64 whole = std::count(inv.begin(), inv.end(), Value("w_iron")), raised = std::count(inv.begin(), inv.end(), Value("w_iron+1"));
    EXPECT_EQ(whole + raised, SWORDS) << "round " << round;
    EXPECT_EQ((*file)["yang"].whole(), 100 * whole) << "paid for those that were raised, round " << round;
    EXPECT_EQ((*file)["mats"]["fier"].whole(), whole) << "round " << round;
    EXPECT_GE(raised, i64(read_file(folder.path / "shown").text.size())) << "what she was shown is kept, round " << round;
  }
}

TEST(Requests, AnotherClassEndsTheSkillUnderWay) {
  Hub village;
  Guest ion(village, "ion");
  Player& p = *ion.body;
  p.set_class("mag");
  p.set_path("focul");
  p.put(village.server.world.ground.on_ground({-140, 0, -353}));
  p.skills->under_way = 4;  // one of his path: a hacker without a path has none there
  ion.ask(c_item{"become_hacker", 0});
  EXPECT_EQ(p.klass, "hacker");
  EXPECT_EQ(p.skills->under_way, -1);
}

/// A task is offered, taken, done and paid; what he felled before counts.
TEST(Requests, TheCaptainPaysForWhatHeAsked) {
  Hub village;
  Guest ana(village);
  Player& p = *ana.body;
  std::vector<s_mission_offer> offers;
  i64 story = 0;  // the offer of the first one
  ana.calls.on<s_mission_offer>([&](Peer, const s_mission_offer& m) {
    if (m.offer.key == "prologue") story = m.offer.id;
    if (m.offer.key.starts_with("captain")) offers.push_back(m);
  });
  ana.stand_by("quest");
  const auto fell = [&](int count) { while (count-- > 0) village.server.fights->counted(p, *find_kind("slime")); };
  fell(2);
  ana.ask(c_item{"quest", 0});
  ana.ask(c_item{"quest", 0});  // the newer offer counts
  ASSERT_EQ(offers.size(), 2u);
  EXPECT_EQ(offers[0].offer.key, "captain:0");
  ana.ask(c_item{"mission_accept", offers[0].offer.id});
  EXPECT_EQ(ana.note, "");
  ana.ask(c_item{"mission_accept", offers[1].offer.id});
  EXPECT_EQ(ana.note, "Misiune acceptată: Gelatinele de pe pajiști strică recolta. Scapă-ne de 6 dintre ele.\nSe socotesc și cele 2 doborâte deja: 2 / 6.");
  fell(3);
  ana.ask(c_item{"quest", 0});
  EXPECT_EQ(ana.note, "Căpitanul Radu: Gelatinele de pe pajiști strică recolta. Scapă-ne de 6 dintre ele. (5 / 6)");
  fell(5);
  const auto room = std::exchange(p.bag.inv, std::vector<std::string>(INV_SIZE, "w_iron"));
  ana.ask(c_item{"quest", 0});
  EXPECT_EQ(ana.note, "Fă-ți loc în inventar: am ceva pentru tine.");
  p.bag.inv = room;
  const i64 kreds = p.kreds, iron = p.bag.mats["fier"], kills = p.kills;
  ana.ask(c_item{"quest", 0});
  EXPECT_TRUE(ana.note.starts_with("Căpitanul Radu: Bravo! (+400 exp, +150 kreds, ")) << ana.note;
  EXPECT_EQ(p.kreds, kreds + 150);
  EXPECT_EQ(p.bag.mats["fier"], iron + 2);
  EXPECT_EQ(p.kills, kills);
  EXPECT_EQ(ana.on_disk()["quest"], Value(List{1, 0}));
  EXPECT_EQ(ana.on_disk()["quest_accepted"], Value(false));
  EXPECT_EQ(offers.size(), 2u) << "first he reads what he was paid";
  const auto waits = [&] {
    for (int i = 0; i < 13 * 60; ++i) village.turn();
    ana.listen();
  };
  waits();
  ASSERT_TRUE(story);
  EXPECT_EQ(offers.size(), 2u) << "one window after another";
  ana.ask(c_item{"mission_later", story});
  waits();
  ASSERT_EQ(offers.size(), 3u) << "the next task follows by itself";
  ana.body->put(village.server.world.ground.on_ground({40, 0, -40}));
  ana.ask(c_item{"mission_accept", offers[2].offer.id});
  EXPECT_EQ(ana.note, "Oferta a expirat. Vorbește din nou cu personajul.");
}

TEST(Requests, SeveralAnswerOneWordInTurn) {
  Hub village;
  Guest ana(village);
  Requests& requests = village.server.services.need<Requests>();
  requests.on("pick up", [](Player&, i64 n) { return n > 1 ? "Arunci undița." : ""; }, {.turn = 20});
  requests.on("pick up", [](Player&, i64 n) { return n == 3 ? "Dezgropi o comoară." : ""; }, {.turn = 10});
  requests.on("pick up", [](Player&, i64) { return "Predai cărțile."; }, {.roles = {"nobody has it"}, .elsewhere = "Nu e nimeni aproape.", .turn = 0});
  for (const auto& [n, note] : {std::pair(3, "Dezgropi o comoară."), {2, "Arunci undița."}, {1, "Nu e nimeni aproape."}}) {
    ana.ask(c_item{"pick up", n});
    EXPECT_EQ(ana.note, note);
  }
}

TEST(Requests, AHerdIsToldOnlyWhenItHasChanged) {
  Hub village;
  Guest ana(village);
  std::vector<Caught>& herd = ana.body->pockets.of<Herd>().all;
  for (i64 id = 1; id <= 20; ++id) herd.push_back({.id = id, .kind = "slime"});
  const auto is_told = [&] {
    tell_bag(*ana.body);
    village.turn();
    village.turn();
    ana.listen();
    return !ana.bag.more["ocol"].none();
  };
  EXPECT_TRUE(is_told());
  EXPECT_FALSE(is_told());
  herd[3].stars = 2;
  EXPECT_TRUE(is_told());
}

TEST(Requests, OneOfSeveralOffersIsChosen) {
  Hub village;
  Guest ana(village);
  std::vector<s_mission_offer> offers;
  ana.calls.on<s_mission_offer>([&](Peer, const s_mission_offer& m) { offers.push_back(m); });
  ana.stand_by("quest");
  std::vector<std::string> taken;
  Missions& missions = village.server.services.need<Missions>();
  const std::vector<OfferBoard::Row> rows{{"wolf", "Lup", "8"}, {"boar", "Mistreț", "5"}};
  const OfferBoard board{.key = "pick:vale", .title = "Vânători"};
  missions.on("pick", [&](Player& p) {
    if (const auto n = missions.taken(p, board, rows)) taken.push_back(rows[*n].key);
    return std::string();
  });
  for (int times = 0; times < 2; ++times) missions.put_up(*ana.body, board, rows);  // the newer board counts
  ana.ask(c_item{"nothing", 0});
  ASSERT_EQ(offers.size(), 4u);
  EXPECT_EQ(offers[3].offer.key, "pick:vale:0:boar");
  EXPECT_EQ(offers[2].offer.board, offers[3].offer.board);
  ana.ask(c_item{"mission_accept", offers[1].offer.id});
  EXPECT_TRUE(taken.empty());
  ana.ask(c_item{"mission_later", offers[2].offer.id});
  ana.ask(c_item{"mission_accept", offers[3].offer.id});
  EXPECT_EQ(taken, std::vector<std::string>{"boar"});
}

TEST(Requests, ElementThreadsAreGivenOnce) {
  Hub village;
  Guest ana(village), ion(village, "ion");
  for (Guest* g : {&ana, &ion}) {
    g->body->level = g == &ana ? 10 : 9;
    g->body->bag.equip = {{"weapon", "w_iron"}, {"shield", ""}, {"boots", "b_leather"}};
    for (int times = 0; times < 2; ++times) village.server.characters->begins(*g->body);
  }
  EXPECT_EQ(ana.body->bag.mats["fir_element"], 2);
  EXPECT_EQ(ana.on_disk()["flags"]["el_gift"], Value(true));
  ion.body->level = 30;
  village.server.characters->begins(*ion.body);
  EXPECT_EQ(ion.body->bag.mats["fir_element"], 0) << "who came as a beginner meets the elements as he grows";
}

TEST(Requests, MountsAreBoughtOnceAndPetsMustBeWon) {
  Hub village;
  Guest ana(village);
  Player& p = *ana.body;
  p.kreds = 300'000;
  ana.stand_by("shop");
  const struct { const char* verb; i64 n; const char* answer; } talk[] = {
      {"buy_mount", 3, ""}, {"buy_mount", 2, "Ursul de aur costă 1000000 kreds; ai 300000."}, {"buy_mount", 0, "Ai cumpărat Lupul alb al munților! Îl încaleci cu V."},
      {"buy_mount", 0, "Lupul alb al munților e al tău: îl încaleci cu V."}, {"mount_pick", 6, "Alegere de mount invalidă."}, {"mount_pick", 0, "Nu deții acest mount."},
      {"mount_pick", 3, "Mount ales. Se aplică la următoarea încălecare (V)."}, {"pet", 0, ""}};
  for (const auto& t : talk) {
    ana.ask(c_item{t.verb, t.n});
    EXPECT_EQ(ana.note, t.answer) << t.verb << " " << t.n;
  }
  EXPECT_EQ(p.kreds, 50'000);
  EXPECT_EQ(to_json(ana.bag.more["mbought"]), to_json(List{"mwolf_w"}));
  EXPECT_EQ(ana.on_disk()["mpick"].text(), "mwolf_w");
  p.pockets.of<GoalsReached>().ids = {"k50"};
  for (const char* answer : {"Vulpița spectrală te însoțește.", "Companionul s-a întors acasă."}) {
    ana.ask(c_item{"pet", 0});
    EXPECT_EQ(ana.note, answer);
  }
}

namespace {
template <int MOST> struct c_note {  // two programs that don't agree on its length
  std::string text;
  static constexpr Wire wire{"c_note", TO_SERVER};
  static void fields(auto& m, auto&& f) { f("text", m.text, MOST); }
};
}  // namespace

TEST(Requests, WhatIsOutsideItsLimitsIsNamedInTheLogOnce) {
  Folder folder;
  Main server({"--server"}, folder.path);
  auto peers = std::make_unique<Direct>();
  const auto screen = peers->link();
  server.link(std::move(peers));
  int heard = 0, named = 0;
  server.calls.on<c_note<16>>([&](Peer, const c_note<16>&) { ++heard; });
  LogListener listen([&](std::string_view line, bool) { named += line.find("dropped c_note") != line.npos; });
  Calls calls(TO_SCREEN);
  calls.through(&*screen);
  for (const char* text : {"sixteen letters!", "seventeen letters", "and seventeen more"}) calls.send(SERVER, c_note<99>{text});
  calls.flush();
  server.deliver();
  EXPECT_EQ(std::pair(heard, named), std::pair(1, 1));
}
