// A divided world in one process: players go from program to program while programs are killed. Whatever happens, a character is
// in one place and keeps what he had.
#include <gtest/gtest.h>
#include <cstdlib>
#include <set>
#include "engine/base/clock.h"
#include "engine/net/lines.h"
#include "game/camps/herd/herds.h"
#include "game/company/chat/messages.h"
#include "game/fight/credit/gains.h"
#include "game/fight/fights.h"
#include "game/company/groups/messages.h"
#include "game/company/guilds/messages.h"
#include "game/door/messages.h"
#include "game/fight/monster/monster.h"
#include "game/hub/main.h"
#include "game/hub/messages.h"
#include "game/hub/regions/messages.h"
#include "game/hub/regions/resume.h"
#include "game/hub/regions/spine.h"
#include "game/people/goals/goals.h"
#include "game/people/guilds/guilds.h"
#include "game/people/player/flags.h"
#include "game/people/player/player.h"
#include "game/things/market/messages.h"
#include "game/things/requests/requests.h"
#include "game/things/rewards/gifts.h"
#include "game/trials/crypt/crypt.h"
#include "support/direct.h"
#include "support/folder.h"
#include "support/version.h"

namespace {
constexpr double STEP = 1 / 60.0;
constexpr struct { const char* region; vec3 at; } PLACES[] = {
    {"vale", {2, 0, 16}}, {"jungla", {195, 0, 338}}, {"cyber", {-140, 0, -372}}, {"basm", {554, 0, -18}}, {"terminal", {-760, 0, -342}}};

/// Killed, it writes nothing down any more.
struct Program {
  Direct* peers = new Direct;
  Main server;
  Program(const Folder& folder, const std::string& name, i64 port, const std::string& channels) : server(arguments(name, port, channels), folder.path) {
    server.build();
    EXPECT_EQ(server.serve(std::unique_ptr<Peers>(peers)), "");
    server.calls.admit = nullptr;  // it counts real seconds, and here they fly
  }
  ~Program() { server.data.full = true; }
  void turn() {
    server.deliver();
    server.step(STEP);
    server.frame(STEP);
  }
  static Arguments arguments(const std::string& name, i64 port, const std::string& channels) {
    Arguments a{"--server", "--nomobs", "--chans=" + channels, phrase("--port=%d", port + regions::offset_of(name)), phrase("--hubport=%d", port)};
    a.all.push_back(name == regions::MAIN ? "--regions" : "--region=" + name);
    return a;
  }
};

/// Other programs of this machine listen, too.
i64 free_port() {
  for (int error = 0;;)
    if (const i64 port = 20000 + i64(fresh_seed() % 12000); Lines::serve(int(port) + regions::LINK_PORT, "test", error)) return port;
}

struct Land {
  Folder folder;
  const i64 port = free_port();
  std::map<std::string, std::unique_ptr<FolderLock>> locks;  // held all the time: nobody else starts one of them
  std::map<std::string, std::unique_ptr<Program>> programs;
  const std::string channels;
  explicit Land(std::string channels = "1") : channels(std::move(channels)) { for (const auto& p : PLACES) begin(p.region); }
  void begin(const std::string& name) {
    auto& lock = locks[name];
    if (!lock) lock = std::make_unique<FolderLock>(folder.path / regions::lock_file(name));
    programs[name] = std::make_unique<Program>(folder, name, port, channels);
  }
  void kill(const std::string& name) { programs[name].reset(); }
  Program* on_port(i64 wanted) {
    for (auto& [name, program] : programs) if (port + regions::offset_of(name) == wanted) return program.get();
    return nullptr;
  }
  template <class F> void each_body(F f) {
    for (auto& [name, program] : programs) if (program) for (Player& p : program->server.players) if (!p.anchor.gone()) f(name, p);
  }
};

/// A player's program without a picture, as stubborn as the real one.
struct Traveller {
  Land& land;
  const std::string name;
  std::unique_ptr<Direct> link{};
  Calls calls{TO_SCREEN};
  std::string ticket{}, came_by{};
  i64 port = 0;
  int idle = 0, hops = 0;      // turns without a link
  std::vector<std::string> heard{};
  std::vector<i64> group{};    // the members that he knows of
  bool known = false, in = false;

  Traveller(Land& land, std::string name) : land(land), name(std::move(name)) {
    calls.on<s_login>([this](Peer, const s_login& m) {
      known |= m.why == "Numele acesta este luat.";  // he had signed up, and the program fell before it said so
      if (!m.ok) return away();
      in = true;
      hops += !ticket.empty();
      came_by = std::exchange(ticket, {});
    });
    calls.on<s_chars>([this](Peer, const s_chars& m) {
      ticket.clear();
      if (!m.list.empty() && !m.list[0].map().empty()) calls.send(SERVER, c_pick{0, known});
      else calls.send(SERVER, c_newchar{0, "om", "razboinic"});  // the program fell before he had one
    });
    calls.on<s_whisper>([this](Peer, const s_whisper& m) { heard.push_back((m.out ? "to " : "from ") + m.who + ": " + m.text); });
    calls.on<s_chat>([this](Peer, const s_chat& m) { heard.push_back(m.who + ": " + m.text); });
    calls.on<s_note>([this](Peer, const s_note& m) { heard.push_back(m.text); });
    calls.on<s_group>([this](Peer, const s_group& m) { group = m.members; });
    calls.on<s_region>([this](Peer, const s_region& m) {
      ticket = m.token;
      go_to(m.port);
    });
  }
  void away() {
    in = false;
    link.reset();
    ticket = port != land.port ? std::exchange(came_by, {}) : "";
    port = land.port;
    idle = 30;
  }
  void go_to(i64 to) {
    in = false;
    port = to;
    link.reset();
    idle = 1;
  }
  bool knows(const std::string& line) const { return std::find(heard.begin(), heard.end(), line) != heard.end(); }
  void turn() {
    if (!link) {
      if (--idle > 0) return;
      Program* to = land.on_port(port);
      if (!to) return ticket.empty() ? go_to(land.port) : go_to(port == land.port ? (ticket.clear(), land.port) : land.port);
      link = to->peers->link("of " + name);
      calls.through(link.get());
    }
    const std::unique_ptr<Direct>& now = link;
    for (Peers::Event e; now && now->next(e);) {
      if (e.kind == Peers::Event::LEFT) return away();
      if (e.kind == Peers::Event::SAID) calls.take(e.peer, e.data);
      if (e.kind != Peers::Event::CAME) continue;
      if (!ticket.empty()) calls.send(SERVER, c_region{ticket, OWN_VERSION});
      else if (known) calls.send(SERVER, c_login{name, "parola1", false, OWN_VERSION});
      else {
        calls.send(SERVER, c_consent{TERMS_VERSION});
        calls.send(SERVER, c_login{name, "parola1", true, OWN_VERSION, name + "@sat.ro"});
      }
    }
    if (in) known = true;
    if (link) calls.flush();
  }
};
}  // namespace

/// ./check makes it longer; HOPS=300 KILLS=40 is for who changes how programs hand players over.
TEST(Hops, EachCharacterIsInOnePlaceAndKeepsWhatHeHad) {
  const auto given = [](const char* name, int otherwise) { const char* v = std::getenv(name); return v ? std::atoi(v) : otherwise; };
  const int wanted = given("HOPS", 16), kills = given("KILLS", 2);
  Land land;
  std::vector<std::unique_ptr<Traveller>> all;
  for (int i = 0; i < 4; ++i) all.push_back(std::make_unique<Traveller>(land, "om" + std::to_string(i)));
  Random chance(fresh_seed());
  std::map<std::string, i64> written;  // kreds that each certainly had on the disk, and those that he has
  std::map<std::string, i64> has;
  std::map<std::string, std::string> where;
  std::map<std::string, bool> gifted;
  int killed = 0, hops = 0;

  const auto turn = [&] {
    for (auto& [name, program] : land.programs) if (program) program->turn();
    for (auto& t : all) t->turn();
    std::map<std::string, std::string> seen;
    land.each_body([&](const std::string& program, Player& p) {
      const bool had_gift = std::exchange(gifted[p.account], !p.pockets.of<GiftsGiven>().day.empty());
      ASSERT_EQ(seen.count(p.account), 0u) << p.account << " is in " << seen[p.account] << " and in " << program;
      seen[p.account] = program;
      if (where[p.account] == program) {
        has[p.account] = p.kreds;  // the gift of the day comes in, too: after a fall perhaps in the moment he enters
      } else {
        ASSERT_GE(p.kreds, written[p.account]) << p.account << " lost something on his way to " << program;
        if (has.count(p.account) && had_gift == gifted[p.account]) ASSERT_LE(p.kreds, has[p.account]) << p.account << " has something twice";
        written[p.account] = has[p.account] = p.kreds;
        where[p.account] = program;
      }
    });
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  };
  const auto count = [&] { hops = 0; for (auto& t : all) hops += t->hops; return hops; };

  const double late = seconds_now() + 250 + wanted;
  while ((count() < wanted || killed < kills) && seconds_now() < late) {
    ASSERT_NO_FATAL_FAILURE(turn());
    land.each_body([&](const std::string&, Player& p) {
      p.level = 50;  // all lands are open to him
      if (auto& reached = p.pockets.of<GoalsReached>().ids; reached.empty()) for (const Goal& g : GOALS) reached.push_back(g.key);  // or one pays him as he arrives
      if (chance.whole(0, 40)) return;
      has[p.account] = p.kreds += chance.whole(1, 9);
      p.put(p.main.world.ground.on_ground(PLACES[chance.whole(0, 4)].at, 0.3));
    });
    if (!chance.whole(0, 200)) all[size_t(chance.whole(0, i64(all.size()) - 1))]->calls.send(SERVER, c_back{});  // to his characters, and in again
    if (killed >= kills || killed * wanted > count() * kills || chance.whole(0, 60)) continue;
    const std::string victim = PLACES[chance.whole(0, 4)].region;
    ++killed;
    land.kill(victim);
    for (i64 turns = chance.whole(0, 300); turns > 0; --turns) ASSERT_NO_FATAL_FAILURE(turn());
    land.begin(victim);
  }
  EXPECT_GE(hops, wanted);
  EXPECT_EQ(killed, kills);
  std::set<std::string> there;
  for (int quiet = 0; quiet < 6000 && there.size() < all.size(); ++quiet) {
    ASSERT_NO_FATAL_FAILURE(turn());
    there.clear();
    land.each_body([&](const std::string&, Player& p) { there.insert(p.account); });
  }
  EXPECT_EQ(there.size(), all.size()) << "everybody finds back";

  for (auto& [name, program] : land.programs) program->server.data.full = true;
  const auto before = where;
  land.each_body([&](const std::string& program, Player& p) { p.put(p.main.world.ground.on_ground(PLACES[program == regions::MAIN].at, 0.3)); });
  for (int i = 0; i < 200; ++i) ASSERT_NO_FATAL_FAILURE(turn());
  EXPECT_EQ(where, before) << "who can't be written down stays";
  there.clear();
  land.each_body([&](const std::string&, Player& p) { there.insert(p.account); });
  EXPECT_EQ(there.size(), all.size());
}

/// What attackers do to camps and take from them: nothing is lost and nothing counts twice, whichever program falls. RAIDS=10000 KILLS=200
/// is for who changes how reports reach a camp.
TEST(Hops, EachRaidCountsOnceHoweverOftenProgramsFall) {
  const auto given = [](const char* name, int otherwise) { const char* v = std::getenv(name); return v ? std::atoi(v) : otherwise; };
  const i64 wanted = given("RAIDS", 150), kills = given("KILLS", 3), VAULT = 1'000'000;
  constexpr int PEOPLE = 8;
  Land land;
  const auto learn = [&](const std::string& program) {
    land.programs[program]->server.services.need<Herds>().reports.on("test", {
        [](Camp& c, const Report& r) { const i64 loot = std::min(c.vault, r.what["wants"].whole()); ++c.rp_n; c.vault -= loot; return loot; },
        [](Player& p, const Report&, i64 loot) { Value& has = p.pockets.of<Flags>().all["loot"]; has = has.whole() + loot; }});
  };
  for (const auto& place : PLACES) learn(place.region);
  std::vector<std::unique_ptr<Traveller>> all;
  for (int i = 0; i < PEOPLE; ++i) all.push_back(std::make_unique<Traveller>(land, "om" + std::to_string(i)));
  Random chance(fresh_seed());
  const auto turn = [&] {
    for (auto& [name, program] : land.programs) if (program) program->turn();
    for (auto& t : all) t->turn();
    std::this_thread::sleep_for(std::chrono::microseconds(300));
  };
  struct Sums { i64 sent = 0, due = 0, loot = 0, taken = 0, people = 0; };
  const auto sums = [&] {
    Sums s;
    land.each_body([&](const std::string&, Player& p) {
      const ReportsDue& due = p.pockets.of<ReportsDue>();
      const Map& flags = p.pockets.of<Flags>().all;
      s.sent += due.sent, s.due += std::ssize(due.all), s.loot += flags["loot"].whole(), s.taken += flags["camp_paid"].whole(), ++s.people;
    });
    return s;
  };

  for (int i = 0; i < 5000 && sums().people < PEOPLE; ++i) turn();
  for (int i = 0; i < PEOPLE; ++i) {  // once they are there: a new character finds no camp of an older one
    auto made = land.programs["vale"]->server.services.need<Herds>().camps.change(phrase("om%d#0", i), [&, i](Camp& c) { return c.key = phrase("om%d#0", i), c.vault = VAULT; });
    while (!made.here()) turn();
  }
  const double late = seconds_now() + 200 + double(wanted) / 10;
  const vec3 by_the_hotarnic(-17, 0, 3);
  i64 killed = 0;
  while ((sums().sent < wanted || killed < kills) && seconds_now() < late) {
    turn();
    land.each_body([&](const std::string& program, Player& p) {
      p.level = 50;
      if (!chance.whole(0, 150)) p.put(p.main.world.ground.on_ground(chance.whole(0, 1) ? by_the_hotarnic : PLACES[chance.whole(1, 4)].at, 0.3));
      if (chance.whole(0, 12)) return;
      p.main.services.need<Herds>().reports.send(p, phrase("om%d#0", chance.whole(0, PEOPLE - 1)), "test", {{"wants", chance.whole(1, 50)}});
    });
    if (Traveller& t = *all[size_t(chance.whole(0, PEOPLE - 1))]; t.in && !chance.whole(0, 20)) t.calls.send(SERVER, c_item{"hotar", 1});
    if (killed >= kills || killed * wanted > sums().sent * kills || chance.whole(0, 60)) continue;
    const std::string victim = PLACES[chance.whole(0, 4)].region;
    ++killed;
    land.kill(victim);
    for (i64 turns = chance.whole(0, 200); turns > 0; --turns) turn();
    land.begin(victim);
    learn(victim);
  }
  const auto camps = [&](const char* what) {
    i64 sum = 0;
    for (int i = 0; i < PEOPLE; ++i) sum += (*from_json(read_file(land.folder.path / phrase("camps/om%d_0.json", i)).text))[what].whole();
    return sum;
  };
  for (int i = 0; i < 20'000 && (sums().due || sums().people < PEOPLE); ++i) turn();
  for (int i = 0; i < 400 && sums().taken < camps("paid"); ++i) {  // whose program fell while he took his tribute has it when he asks again
    land.each_body([&](const std::string&, Player& p) { p.put(p.main.world.ground.on_ground(by_the_hotarnic, 0.3)); });
    for (auto& t : all) if (t->in) t->calls.send(SERVER, c_item{"hotar", 1});
    for (int turns = 0; turns < 50; ++turns) turn();
  }
  for (int i = 0; i < 200; ++i) turn();
  const Sums end = sums();
  EXPECT_GE(end.sent, wanted);
  EXPECT_EQ(killed, kills);
  EXPECT_EQ(std::pair(end.due, end.people), std::pair(i64(0), i64(PEOPLE)));
  EXPECT_EQ(camps("rp_n"), end.sent) << "each one once";
  EXPECT_EQ(camps("vault") + end.loot + end.taken, PEOPLE * VAULT) << "no kred lost or made";
}

/// Ana plays alone: she begins in the Valley, and goes over to the jungle.
struct AnaGoesOver {
  Land land;
  Traveller ana{land, "ana"};
  Player* body = nullptr;  // hers; null while no program has her
  std::string in;          // which has
  bool until(const std::function<bool()>& done) {
    for (int i = 0; i < 3000 && !done(); ++i) {
      for (auto& [name, program] : land.programs) program->turn();
      ana.turn();
      body = nullptr;
      land.each_body([&](const std::string& program, Player& p) { body = &p; in = program; });
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return done();
  }
  bool gets_there() {
    if (!until([&] { return body && !body->pockets.of<GiftsGiven>().day.empty(); })) return false;  // or the day's gift finds her elsewhere
    body->level = 50;
    body->put(body->main.world.ground.on_ground(PLACES[1].at, 0.3));
    return until([&] { return ana.in && body && in == "jungla"; });
  }
};

TEST(Hops, WhoLeavesARegionWhileItsDiskIsFullComesBackWithAllHeHad) {
  AnaGoesOver her;
  ASSERT_TRUE(her.gets_there());

  Store& disk = her.land.programs["jungla"]->server.data;
  disk.full = true;
  her.body->kreds = 777;
  her.ana.away();
  EXPECT_FALSE(her.until([&] { return her.body && her.in != "jungla"; })) << "in the game with an older file";
  disk.full = false;
  disk.wait();
  ASSERT_TRUE(her.until([&] { return her.ana.in && her.body; }));
  EXPECT_EQ(her.body->kreds, 777);
}

TEST(Hops, WhatIsSentToWhoseProgramEndsIsThereWhenSheIsBack) {
  AnaGoesOver her;
  int turns = 0;
  ASSERT_TRUE(her.gets_there() && her.until([&] { return ++turns > 30; }));  // the main program knows it, too
  const i64 had = her.body->kreds;
  Main& vale = her.land.programs["vale"]->server;
  her.land.programs["jungla"]->server.services.need<Resume>().stop();  // whoever plays there still counts as there
  for (int i = 0; i < 30; ++i) {
    her.land.programs["vale"]->turn();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  Realm& realm = vale.services.need<Realm>();
  realm.send("ana#0", s_whisper{"ion", "salut", false});
  realm.pay("ana#0", 70);
  her.land.kill("jungla");
  her.land.begin("jungla");
  const auto soon = [&](const std::function<bool()>& done) { return her.until([&] { return vale.data.wait(), done(); }); };  // a slow disk would pay her next time
  EXPECT_TRUE(soon([&] { return her.ana.knows("from ion: salut"); }));
  EXPECT_TRUE(soon([&] { return her.body && her.body->kreds == had + 70; }));
}

TEST(Hops, WhatIsSentWhileAllProgramsEndArrivesAtOnce) {
  AnaGoesOver her;
  int turns = 0;
  ASSERT_TRUE(her.gets_there() && her.until([&] { return ++turns > 30; }));
  Main& vale = her.land.programs["vale"]->server;
  write_whole(her.land.folder.path / "restart", "");
  vale.services.need<Resume>().stop();
  turns = 0;
  her.until([&] { return ++turns > 10; });
  vale.services.need<Realm>().send("ana#0", s_whisper{"ion", "salut", false});
  turns = 0;
  her.until([&] { return her.ana.knows("from ion: salut") || ++turns > 20; });
  EXPECT_TRUE(her.ana.knows("from ion: salut")) << "the main program forgets what waits";
}

TEST(Hops, WhatIsAskedIsDoneOnceHoweverLongItIs) {
  Land land;
  std::vector<size_t> heard;
  const auto listen = [&] {
    land.programs["vale"]->server.services.need<Realm>().on("test", [&](const Fellow&, const std::string&, const std::string& arg) {
      heard.push_back(arg.size());
    });
  };
  const auto run = [&](int turns) {
    for (; turns > 0; --turns) {
      for (auto& [name, program] : land.programs) program->turn();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  };
  listen();
  Main& jungle = land.programs["jungla"]->server;
  run(200);
  const Player& ana = jungle.players.join(std::make_unique<Player>(jungle, Role::SERVER, -5));
  for (const size_t length : {20'000, 5}) jungle.services.need<Realm>().ask("test", ana, "plan", std::string(length, 'a'));
  run(200);
  const std::vector<size_t> both{20'000, 5};
  EXPECT_EQ(heard, both);

  std::vector<Realm::Reply> waits;
  land.programs["vale"]->server.services.need<Realm>().on_question("test", [&](const Fellow&, const std::string& what, const std::string& arg, Realm::Reply reply) {
    if (what == "length") reply.give(Value(i64(arg.size())));
    else waits.push_back(reply);
  });
  const auto question = [&](const char* book, const char* what) { return jungle.services.need<Realm>().question(book, ana, what, "abc"); };
  Realm::Reply length = question("test", "length"), unknown = question("nobody's", ""), never = question("test", "wait");
  run(200);
  ASSERT_TRUE(length.here() && unknown.here() && !never.here());
  EXPECT_EQ(length.take(), Value(3));
  EXPECT_FALSE(unknown.take());
  land.kill("vale");
  land.begin("vale");
  listen();
  run(400);
  EXPECT_EQ(heard, both) << "not again on a new line";
  ASSERT_TRUE(never.here());
  EXPECT_FALSE(never.take()) << "whoever could have told has fallen";
}

TEST(Hops, WordsAndGroupsOutliveTheMainProgram) {
  Land land;
  Traveller ana(land, "ana"), ion(land, "ion");
  std::map<std::string, std::string> in;
  std::map<std::string, i64> group;
  const auto until = [&](const std::function<bool()>& done, int turns = 6000) {
    for (int i = 0; i < turns && !done(); ++i) {
      for (auto& [name, program] : land.programs) if (program) program->turn();
      ana.turn();
      ion.turn();
      in.clear();
      land.each_body([&](const std::string& program, Player& p) {
        in[p.account] = program;
        group[p.account] = groups::of(p);
      });
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return done();
  };
  const auto send_to = [&](const std::string& who, int place) {
    land.each_body([&](const std::string&, Player& p) {
      if (p.account != who) return;
      p.level = 50;
      p.put(p.main.world.ground.on_ground(PLACES[place].at, 0.3));
    });
  };
  ASSERT_TRUE(until([&] { return in.size() == 2; }));
  send_to("ana", 1);
  send_to("ion", 2);
  ASSERT_TRUE(until([&] { return ana.in && ion.in && in["ana"] == "jungla" && in["ion"] == "cyber"; }));
  ana.calls.send(SERVER, c_group{"invite", "ion"});
  ASSERT_TRUE(until([&] { return ana.knows("L-ai invitat pe ion în grup."); }));
  ion.calls.send(SERVER, c_group{"accept"});
  ASSERT_TRUE(until([&] { return group["ana"] && group["ana"] == group["ion"]; }));

  i64 kreds = 0;
  const auto purse = [&] { land.each_body([&](const std::string&, Player& p) { if (p.account == "ion") kreds = p.kreds; }); return kreds; };
  const i64 had = purse();
  Realm &jungle = *land.programs["jungla"]->server.services.find<Realm>(), &valley = *land.programs["vale"]->server.services.find<Realm>();
  std::string reported;
  valley.on("counted", [&](const Fellow& who, const std::string& what, const std::string& arg) { reported = who.key + what + arg; });
  jungle.tell("ion#0", "din junglă");
  jungle.pay("ion#0", 70);
  jungle.report("counted", "kills", "3");
  EXPECT_TRUE(until([&] { return ion.knows("din junglă") && purse() == had + 70 && reported == "kills3"; })) << "a region's program reaches who plays elsewhere";

  ASSERT_TRUE(until([&] { return std::filesystem::exists(land.folder.path / "groups.json"); }));
  land.programs["vale"]->server.data.wait();
  land.kill("vale");
  ana.calls.send(SERVER, c_chat{"/w ion ești acolo?"});
  EXPECT_FALSE(until([&] { return ion.knows("from ana: ești acolo?"); }, 100));
  ion.calls.send(SERVER, c_chat{"alo"});
  ASSERT_TRUE(until([&] { return ion.knows("ion: alo"); }));
  land.begin("vale");
  EXPECT_TRUE(until([&] { return ion.knows("from ana: ești acolo?") && ana.knows("ion: alo"); }));
  EXPECT_EQ(std::count(ana.heard.begin(), ana.heard.end(), "ion: alo"), 1);
  until([] { return false; }, 100);
  EXPECT_NE(group["ana"], 0);
  EXPECT_EQ(group["ana"], group["ion"]);

  send_to("ion", 3);  // who is on his way is told when he arrives
  ASSERT_TRUE(until([&] { return !in.contains("ion"); }));
  ana.calls.send(SERVER, c_chat{"/w ion drum bun"});
  EXPECT_TRUE(until([&] { return ion.knows("from ana: drum bun"); }));

  land.kill("jungla");  // he who was there finds back, and into his group
  until([] { return false; }, 100);
  land.begin("jungla");
  EXPECT_TRUE(until([&] { return ana.in && in["ana"] == "jungla" && group["ana"] && group["ana"] == group["ion"]; }));
  EXPECT_FALSE(ion.knows("ana a ieșit din grup."));
  EXPECT_EQ(std::count_if(ana.heard.begin(), ana.heard.end(), [](const std::string& line) { return line.starts_with("Anotimpul:"); }), 1) << "once a login, wherever he went since";
  ana.calls.send(SERVER, c_group{"leave"});
  EXPECT_TRUE(until([&] { return ion.knows("ana a ieșit din grup."); }));
}

TEST(Hops, WhoJoinsFromAnotherChannelIsToldHowToMeet) {
  Land land("vale:2,jungla:1,cyber:1,basm:1,terminal:1");
  land.begin("vale2");
  Traveller ana(land, "ana"), ion(land, "ion");
  const auto until = [&](const std::function<bool()>& done) {
    for (int i = 0; i < 3000 && !done(); ++i) {
      for (auto& [name, program] : land.programs) program->turn();
      ana.turn();
      ion.turn();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return done();
  };
  Main& second = land.programs["vale2"]->server;
  ASSERT_TRUE(until([&] { return ana.in && ion.in && second.clock > 10; }));
  ion.calls.send(SERVER, c_chat{"/ch 2"});
  ASSERT_TRUE(until([&] { return ion.in && second.people() == 1; }));
  ana.calls.send(SERVER, c_group{"invite", "ion"});
  ASSERT_TRUE(until([&] { return ana.knows("L-ai invitat pe ion în grup."); }));
  ion.calls.send(SERVER, c_group{"accept", "ana"});
  EXPECT_TRUE(until([&] { return ion.knows("ana e pe CH1, tu pe CH2: apasă F9 ca să fiți pe același canal."); }));
  EXPECT_TRUE(ana.knows("ion e pe CH2, tu pe CH1: apasă F9 ca să fiți pe același canal."));
}

TEST(Hops, TheCryptsFastestAreOneListForAllChannels) {
  Land land("vale:2,jungla:1,cyber:1,basm:1,terminal:1");
  land.begin("vale2");
  const auto run = [&](const std::function<bool()>& done) {
    for (int i = 0; i < 6000 && !done(); ++i) {
      for (auto& [name, program] : land.programs) program->turn();
      if (i % 50 == 0) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return done();
  };
  const auto fastest = [&](const char* program) -> Fastest& { return land.programs[program]->server.services.need<Crypt>().fastest; };
  fastest("vale").add({80, "Dan", "mag", 20, 1});
  ASSERT_TRUE(run([&] { return fastest("vale2").all().size() == 1; }));
  EXPECT_EQ(fastest("vale2").add({70, "Ana", "mag", 20, 1}), 1);
  EXPECT_EQ(fastest("vale").add({75, "Ion", "mag", 20, 1}), 1) << "it hasn't heard yet";
  EXPECT_TRUE(run([&] { return fastest("vale").all().size() == 3 && fastest("vale2").all() == fastest("vale").all(); }));
}

TEST(Hops, AFortIsRunByOneProgramAndKnownToAll) {
  Land land("vale:1,jungla:2,cyber:1,basm:1,terminal:1");
  land.begin("jungla2");
  const auto run = [&](const std::function<bool()>& done) {
    for (int i = 0; i < 6000; ++i) {
      if (done()) return true;
      for (auto& [name, program] : land.programs) program->turn();
      if (i % 50 == 0) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
  };
  const auto guilds = [&](const char* program) -> Guilds& { return *land.programs[program]->server.services.find<Guilds>(); };
  guilds("vale").book.now.guilds[4] = {.name = "Lupii", .tag = "LUP", .members = {{"ana#0", {}}, {"ion#0", {}}}};
  guilds("vale").changed();
  ASSERT_TRUE(run([&] { return guilds("jungla").find(4) && guilds("jungla2").find(4); }));
  const auto stands = [&](const char* program, const char* name) {
    Main& main = land.programs[program]->server;
    auto made = std::make_unique<Player>(main, Role::SERVER, 1000);
    made->account = name;
    made->put(main.world.ground.on_ground({200, 0, 244}, 0.1));
    main.players.join(std::move(made));
  };
  const auto holds = [&](const char* program) { return guilds(program).forts.first().at(5) == 4; };
  const auto fell_guards = [&](const char* program) {
    i64 n = 0;
    Main& main = land.programs[program]->server;
    for (Monster& m : main.monsters) if (m.alive()) for (Player& p : main.players) m.fall(p), ++n;
    return n;
  };
  stands("jungla2", "ion");
  run([&] { return land.programs["jungla2"]->server.tick % 120 == 0; });
  EXPECT_EQ(fell_guards("jungla2"), 0) << "forts are taken on the first channel";
  stands("jungla", "ana");
  ASSERT_TRUE(run([&] { return fell_guards("jungla") > 0; }));
  EXPECT_TRUE(run([&] { return holds("jungla") && holds("jungla2") && holds("vale") && holds("cyber"); }));
  guilds("vale").book.now.guilds.clear();
  guilds("vale").changed();
  EXPECT_TRUE(run([&] { return !holds("jungla") && !holds("vale") && !holds("cyber"); })) << "whose guild has ended is free";
}

TEST(Hops, GroupsAreRightWhateverHappenedToThem) {
  const char* given = std::getenv("SEED");
  const u64 seed = given ? u64(to_whole(given)) : fresh_seed();
  SCOPED_TRACE(phrase("SEED=%d", i64(seed)));
  Random chance(seed);
  Land land;
  std::vector<std::unique_ptr<Traveller>> all;
  for (int i = 0; i < 10; ++i) all.push_back(std::make_unique<Traveller>(land, "om" + std::to_string(i)));
  const auto turn = [&] {
    for (auto& [name, program] : land.programs) if (program) program->turn();
    for (auto& t : all) t->turn();
    std::this_thread::sleep_for(std::chrono::microseconds(300));
  };
  const auto everybody = [&] { return std::all_of(all.begin(), all.end(), [](const auto& t) { return t->in; }); };
  const auto wait_for_all = [&] { for (int i = 0; i < 12000 && !everybody(); ++i) turn(); };
  const auto somebody = [&]() -> Traveller& { return *all[size_t(chance.whole(0, i64(all.size()) - 1))]; };
  wait_for_all();

  std::string fallen;
  for (int i = 0, back = 0; i < 4000; ++i) {
    turn();
    land.each_body([&](const std::string&, Player& p) {
      p.level = 50;
      if (!chance.whole(0, 300)) p.put(p.main.world.ground.on_ground(PLACES[chance.whole(0, 4)].at, 0.3));
    });
    if (Traveller& t = somebody(); t.link) {
      const i64 what = chance.whole(0, 100);
      if (what < 50) t.calls.send(SERVER, c_group{"invite", somebody().name});
      else if (what < 95) t.calls.send(SERVER, c_group{"accept"});
      else if (what < 99) t.calls.send(SERVER, c_group{"leave"});
      else if (chance.whole(0, 1)) t.calls.send(SERVER, c_back{});
      else t.away();
    }
    if (fallen.empty() && !chance.whole(0, 500)) {
      fallen = PLACES[chance.whole(0, 4)].region;
      land.kill(fallen);
      back = i + int(chance.whole(5, 200));
    } else if (!fallen.empty() && i >= back) land.begin(std::exchange(fallen, {}));
  }
  if (!fallen.empty()) land.begin(fallen);
  wait_for_all();
  for (int i = 0; i < 4500; ++i) turn();  // who didn't find back in time has left his group
  ASSERT_TRUE(everybody());

  std::map<std::string, std::pair<i64, std::vector<std::string>>> groups;  // of each member, as the main program keeps them
  const Value book = land.programs["vale"]->server.data.read_json("groups.json").value_or(Value());
  for (const auto& [number, group] : book["groups"].map()) {
    std::vector<std::string> members;
    for (const Value& key : group["members"].list()) members.push_back(key.text());
    EXPECT_TRUE(members.size() >= 2 && members.size() <= 5) << members.size();
    for (const std::string& key : members) EXPECT_TRUE(groups.try_emplace(key, to_whole(number), members).second) << key << " is in two groups";
  }
  land.each_body([&](const std::string& program, Player& p) {
    const auto [number, members] = groups[Realm::key(p)];
    EXPECT_EQ(groups::of(p), number) << p.label << " in " << program;
    std::vector<i64> here;
    for (const std::string& key : members) if (const Player* other = p.main.services.need<Realm>().here(key)) here.push_back(other->id);
    for (const auto& t : all) if (t->name == p.account) EXPECT_EQ(t->group, here) << p.label << " in " << program << " sees others than are there";
  });
}

TEST(Hops, NobodyGoesOverWhileAllProgramsEnd) {
  Land land;
  Traveller ana(land, "ana");
  Main& vale = land.programs["vale"]->server;
  const auto turn = [&] {
    for (auto& [name, program] : land.programs) program->turn();
    ana.turn();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  };
  for (int i = 0; i < 3000 && !vale.people(); ++i) turn();
  ASSERT_EQ(vale.people(), 1);
  write_whole(land.folder.path / "restart", "");
  vale.services.need<Resume>().stop();
  land.each_body([&](const std::string&, Player& p) { p.put(vale.world.ground.on_ground(PLACES[1].at, 0.3)); });
  for (int i = 0; i < 25; ++i) turn();
  EXPECT_EQ(vale.people(), 1) << "his ticket to come back is for this program";
}

TEST(Hops, AGuildIsPaidForAlsoWhenTheMainProgramFallsBeforeItSaysSo) {
  AnaGoesOver her;
  Land& land = her.land;
  const auto has_guild = [&](const char* program) { return land.programs[program]->server.services.need<Guilds>().of("ana#0") > 0; };
  ASSERT_TRUE(her.gets_there());
  her.body->kreds = 50'000;
  her.ana.calls.send(SERVER, c_guild{"create", "Lupii|LUP"});
  ASSERT_TRUE(her.until([&] { return has_guild("vale"); }));
  land.programs["vale"]->server.data.wait();
  land.kill("vale");
  land.begin("vale");
  ASSERT_TRUE(her.until([&] { return has_guild("jungla"); }));
  her.until([&] { return her.body->kreds != 30'000; });
  EXPECT_EQ(her.body->kreds, 30'000);
}

TEST(Hops, AGuildsBankIsSharedOutOnceWhateverFalls) {
  AnaGoesOver her;
  Land& land = her.land;
  const auto main_program = [&]() -> Main& { return land.programs["vale"]->server; };
  const auto bank = [&] { const Guild* g = main_program().services.need<Guilds>().find(1); return g ? g->bank : -1; };
  const auto falls = [&](const char* program) {
    land.kill(program);
    land.begin(program);
    her.body = nullptr;
  };
  ASSERT_TRUE(her.gets_there());
  her.body->kreds = 20'000;
  her.ana.calls.send(SERVER, c_guild{"create", "Lupii|LUP"});
  ASSERT_TRUE(her.until([&] { return bank() == 0; }));
  main_program().services.need<Guilds>().pay(1, 500);
  main_program().data.wait();

  her.ana.calls.send(SERVER, c_guild{"split", ""});
  ASSERT_TRUE(her.until([&] { return bank() == 0; }));
  main_program().data.wait();
  falls("jungla");  // it has written nothing down of what she was given
  EXPECT_TRUE(her.until([&] { return her.body && her.body->kreds == 500; }));
  falls("vale");
  int turns = 0;
  ASSERT_TRUE(her.until([&] { return her.body && her.ana.in && ++turns > 300; }));
  EXPECT_EQ(her.body->kreds, 500);
}

TEST(Hops, TheMarketPaysWhoPlaysOnAnotherProgram) {
  Land land;
  Traveller ana(land, "ana"), ion(land, "ion");
  std::map<std::string, std::pair<std::string, Player*>> in;
  std::map<std::string, s_market> sees;
  for (Traveller* t : {&ana, &ion}) t->calls.on<s_market>([&, t](Peer, const s_market& m) { sees[t->name] = m; });
  const auto until = [&](const std::function<bool()>& done) {
    for (int i = 0; i < 3000 && !done(); ++i) {
      for (auto& [name, program] : land.programs) program->turn();
      ana.turn();
      ion.turn();
      in.clear();
      land.each_body([&](const std::string& program, Player& p) { in[p.account] = {program, &p}; });
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return done();
  };
  const auto go = [&](int place) {
    in["ana"].second->level = 50;
    in["ana"].second->put(in["ana"].second->main.world.ground.on_ground(PLACES[place].at, 0.3));
    return until([&] { return ana.in && in.contains("ana") && in["ana"].first == PLACES[place].region; });
  };
  ASSERT_TRUE(until([&] { return ana.in && ion.in && in.size() == 2; }));
  in["ana"].second->bag.inv[3] = "w_broad+1";
  in["ion"].second->kreds = 5000;
  ana.calls.send(SERVER, c_market{"put", 3, 1000});
  ASSERT_TRUE(until([&] { return !sees["ana"].rows.empty(); }));
  ASSERT_TRUE(go(1));
  ion.calls.send(SERVER, c_market{"buy", sees["ana"].rows[0].n});
  ASSERT_TRUE(until([&] { return std::count(in["ion"].second->bag.inv.begin(), in["ion"].second->bag.inv.end(), "w_broad+1"); }));
  ana.calls.send(SERVER, c_market{"collect"});
  EXPECT_TRUE(until([&] { return sees["ana"].earned == 900; })) << "she sees from there what waits";
  EXPECT_TRUE(ana.knows("Piața e în sat: întoarce-te acolo ca să vinzi sau să cumperi."));
  const i64 had = in["ana"].second->kreds;
  ASSERT_TRUE(go(0));
  ana.calls.send(SERVER, c_market{"collect"});
  EXPECT_TRUE(until([&] { return in["ana"].second->kreds == had + 900; }));
}

TEST(Hops, TheArenaCallsItsFightersFromAllLands) {
  Land land("vale:2,jungla:1,cyber:1,basm:1,terminal:1");
  land.begin("vale2");
  Traveller ana(land, "ana"), ion(land, "ion");
  std::map<std::string, std::pair<std::string, vec3>> stands;  // on which program, and where
  std::map<std::string, Player*> body;
  const auto until = [&](const std::function<bool()>& done, int turns = 6000) {
    for (int i = 0; i < turns && !done(); ++i) {
      for (auto& [name, program] : land.programs) program->turn();
      ana.turn(), ion.turn();
      stands.clear();
      land.each_body([&](const std::string& program, Player& p) { stands[p.account] = {program, p.position()}, body[p.account] = &p; });
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return done();
  };
  const auto both_in = [&](const char* hers, const char* his) { return ana.in && ion.in && stands["ana"].first == hers && stands["ion"].first == his; };
  ASSERT_TRUE(until([&] { return both_in("vale", "vale"); }));
  const int places[] = {1, 2};
  for (Player* p : {body["ana"], body["ion"]}) p->level = 50, p->put(p->main.world.ground.on_ground(PLACES[places[p == body["ion"]]].at, 0.3));
  ASSERT_TRUE(until([&] { return both_in("jungla", "cyber"); }));
  until([] { return false; }, 60);
  const auto from = stands;
  for (Traveller* t : {&ana, &ion}) t->calls.send(SERVER, c_chat{"/arena"});
  ASSERT_TRUE(until([&] { return both_in("vale", "vale") && ana.knows("E rândul tău în arenă."); }));
  ASSERT_TRUE(until([&] { return body["ana"]->main.fights->duels.first(*body["ana"]); }));
  EXPECT_NEAR(distance(stands["ana"].second, stands["ion"].second), 8, 0.5);
  until([] { return false; }, 240);
  ana.calls.send(SERVER, c_chat{"/ch 2"});
  EXPECT_TRUE(until([&] { return ana.knows("Nu poți schimba canalul în luptă (așteaptă câteva clipe)."); }, 100)) << "nobody gets out of it without losing";
  body["ion"]->put(body["ion"]->position() + vec3(0, 0, 20));  // out of the ring
  ASSERT_TRUE(until([&] { return both_in("jungla", "cyber"); }));
  for (const char* name : {"ana", "ion"}) EXPECT_LT(distance(stands[name].second, from.at(name).second), 2) << "he goes on where he was";
  EXPECT_TRUE(ana.knows("Arena: 1016 puncte (+16)."));
  until([] { return false; }, 100);
  EXPECT_TRUE(both_in("jungla", "cyber"));

  for (Traveller* t : {&ana, &ion}) t->calls.send(SERVER, c_chat{"/arena"});  // the ring's program falls in the middle of it
  ASSERT_TRUE(until([&] { return both_in("vale", "vale") && body["ana"]->main.fights->duels.first(*body["ana"]); }));
  land.programs["vale"]->server.data.wait();
  land.kill("vale");
  land.begin("vale");
  EXPECT_TRUE(until([&] { return both_in("jungla", "cyber"); }));
  for (const char* name : {"ana", "ion"}) EXPECT_LT(distance(stands[name].second, from.at(name).second), 2);

  ana.calls.send(SERVER, c_chat{"/arena"});  // who goes leaves the row
  until([] { return false; }, 60);
  ana.calls.send(SERVER, c_chat{"/arena iesi"});
  EXPECT_TRUE(until([&] { return ana.knows("Ai ieșit din rândul arenei."); }));
}
