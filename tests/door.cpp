// The way into the world and out of it, as screens go it.
#include <gtest/gtest.h>
#include "engine/base/log.h"
#include "engine/net/household.h"
#include "game/academy/cards/cards.h"
#include "game/camps/herd/herd.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/door/door.h"
#include "game/fight/monster/troop.h"
#include "game/hub/guard/guard.h"
#include "game/door/messages.h"
#include "game/hub/main.h"
#include "game/hub/messages.h"
#include "game/hub/performance/messages.h"
#include "game/hub/regions/messages.h"
#include "game/hub/snapshots/messages.h"
#include "game/people/companions/companions.h"
#include "game/people/mutations/mutations.h"
#include "game/people/player/character_file.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/tales/chronicle/chronicle.h"
#include "game/tales/contracts/contracts.h"
#include "support/any_day.h"
#include "support/direct.h"
#include "game/things/items/price.h"
#include "game/things/items/stats.h"
#include "game/things/requests/requests.h"
#include "game/things/rewards/gifts.h"
#include "game/things/smith/memory.h"
#include "game/trials/atlas/atlas.h"
#include "game/trials/expeditions/spoils.h"
#include "support/folder.h"
#include "support/valley.h"
#include "support/version.h"

namespace {
struct Place {
  Folder folder;
  Direct* peers = new Direct;
  Main server;
  explicit Place(std::vector<std::string> more = {}) : server(arguments(std::move(more)), folder.path) {
    server.build();
    EXPECT_EQ(server.serve(std::unique_ptr<Peers>(peers)), "");
  }
  static Arguments arguments(std::vector<std::string> all) {
    Arguments a;
    all.push_back("--server");
    a.all = std::move(all);
    return any_day(a);
  }
  void turn() {
    server.deliver();
    server.step(1 / 60.0);
    server.frame(1 / 60.0);
  }
};

/// A screen that remembers what it was told.
struct Client {
  Place& world;
  std::unique_ptr<Direct> peers;
  Calls calls{TO_SCREEN};
  std::vector<std::string> heard;
  List places;
  std::string ticket;
  bool linked = true;

  explicit Client(Place& w, std::string address = "direct") : world(w), peers(w.peers->link(std::move(address))) {
    calls.through(peers.get());
    calls.on<s_login>([this](Peer, const s_login& m) { heard.push_back(m.ok ? "in" : m.why); });
    calls.on<s_chars>([this](Peer, const s_chars& m) { heard.push_back("places"); places = m.list; });
    calls.on<s_chars_note>([this](Peer, const s_chars_note& m) { heard.push_back(m.text); });
    calls.on<s_note>([this](Peer, const s_note& m) { if (!m.text.starts_with("Anotimpul:")) heard.push_back(m.text); });
    calls.on<s_token>([this](Peer, const s_token& m) { heard.push_back("ticket"); ticket = m.token; });
    calls.on<s_terms>([this](Peer, const s_terms& m) { heard.push_back("terms " + std::to_string(m.v)); });
    calls.on<s_left>([this](Peer, const s_left&) { heard.push_back("somebody left"); });
  }
  /// Says something and gives what is heard, once an answer has come and nothing more follows.
  template <Message M> std::string say(const M& m) { calls.send(SERVER, m); return listen(); }
  std::string listen() {
    heard.clear();
    calls.flush();
    for (int quiet = -5000; quiet < 60; ++quiet) {
      const size_t before = heard.size();
      world.turn();
      hear();
      if (!linked) quiet = std::max(quiet, 0);
      if (heard.size() > before) quiet = 0;
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    std::string all;
    for (auto& h : heard) all += (all.empty() ? "" : " | ") + h;
    return all;
  }
  bool until(const std::function<bool()>& done) {
    for (int i = 0; i < 20000 && !done(); ++i) {
      world.turn();
      hear();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return done();
  }
  void hear() {
    for (Peers::Event e; peers->next(e);) {
      if (e.kind == Peers::Event::SAID) calls.take(e.peer, e.data);
      if (e.kind == Peers::Event::LEFT) linked = false;
    }
  }
  void ask_account(const std::string& name, i64 terms = TERMS_VERSION) {
    calls.send(SERVER, c_consent{terms});
    calls.send(SERVER, c_race{"orc"});
    calls.send(SERVER, c_class{"mag"});
    calls.send(SERVER, c_login{name, "parola1", true, OWN_VERSION, name + "@sat.ro"});
  }
  std::string sign_up(const std::string& name, i64 terms = TERMS_VERSION) {
    ask_account(name, terms);
    return listen();
  }
  std::string log_in(const std::string& name, const std::string& password = "parola1") { return say(c_login{name, password, false, OWN_VERSION}); }
};
const std::string WELCOME = "in | Bun venit, Mag! Căpitanul Radu te așteaptă lângă fântână: du-te la el și apasă G. (H: toate tastele)";
}  // namespace

TEST(Door, FromTheFirstAccountToTheThirdCharacter) {
  Place world;
  Client ana(world);
  EXPECT_EQ(ana.sign_up("Ana", 1), "Ca să creezi un cont, confirmă că ai cel puțin 16 ani și că accepți Termenii și Politica de confidențialitate.");
  EXPECT_EQ(ana.sign_up("Ana"), WELCOME);
  Player* p = &*world.server.players.begin();
  EXPECT_EQ(p->label + p->race + p->klass, "Anaorcmag");
  EXPECT_EQ(p->bag.equip["weapon"], "w_staff");
  ana.until([&] { return !p->pockets.of<GiftsGiven>().day.empty(); });  // or the day's gift comes later, and changes her kreds
  p->level = 12;
  p->kreds = 345;

  Client twin(world);
  EXPECT_EQ(twin.log_in("ana"), "Contul acesta este deja în joc.");
  p->hurt_at = world.server.clock;
  EXPECT_EQ(ana.say(c_back{}), "Nu poți schimba personajul în luptă (așteaptă câteva clipe).");
  p->hurt_at = -100;
  EXPECT_EQ(ana.say(c_back{}), "places");
  EXPECT_EQ(world.server.players.size(), 0u);
  EXPECT_EQ(ana.places[0]["level"].whole(), 12);
  EXPECT_EQ(ana.say(c_newchar{0, "om", "asasin"}), "Locul acesta nu e gol.");
  EXPECT_EQ(ana.say(c_newchar{4, "om", "asasin"}), "Locul acesta nu e gol.");
  EXPECT_EQ(ana.say(c_pick{2}), "Locul acesta e gol.");
  EXPECT_EQ(ana.say(c_remember{}), "ticket");
  EXPECT_EQ(ana.say(c_pick{0}), "in");
  EXPECT_EQ(world.server.players.begin().operator*().kreds, 345);

  ana.peers.reset();  // the link breaks: written down as he stood
  world.turn();
  EXPECT_EQ(world.server.players.size(), 0u);
  Client again(world);
  EXPECT_EQ(again.log_in("ANA", Accounts::TOKEN_MARK + ana.ticket), "places");
  EXPECT_EQ(again.say(c_delchar{0, "parola2"}), "Parolă greșită: personajul nu a fost șters.");
  EXPECT_EQ(again.say(c_delchar{0, "parola1"}), "places | Personajul a fost șters.");
  EXPECT_TRUE(again.places[0].map().empty());
}

TEST(Door, WhoLeftFromAFloorOfTheTowerComesBackBeforeItsGate) {
  Place world;
  const TowerShape& tower = world.server.world.ground.tower;
  Client ana(world);
  ana.sign_up("Ana");
  (*world.server.players.begin()).put(vec3(tower.world(10.5, 7 * TowerShape::FLOOR_HEIGHT + 0.3, 3)));  // where a ramp fills the hall below
  ana.say(c_back{});
  EXPECT_EQ(ana.say(c_pick{0}), "in");
  const dvec3 at = tower.local(dvec3((*world.server.players.begin()).position()));
  EXPECT_LT(at.z, -TowerShape::HALF - 4) << at.x << ", " << at.y;
}

TEST(Door, ABlowKeepsHimWhoLeavesAndHisPoisonDoesNot) {
  Valley v;
  Player& ana = v.comes("ana", {-40, 40});
  Troop beasts{v.main};
  Monster* golem = beasts.wake("golem", {.at = v.main.world.ground.on_ground(ana.position() + vec3(30, 0, 0)), .level = 30});
  golem->afflict(Affliction::POISON, 10, 500, &ana);
  ana.leaves_at = v.main.clock + 10;
  v.run(2.5);
  EXPECT_LT(golem->hp, golem->max_hp);
  EXPECT_GT(ana.leaves_at, 0);
  golem->take_damage(1, &ana);
  EXPECT_LT(ana.leaves_at, 0);
}

TEST(Door, GuessersAreShownOut) {
  Place world{{"--guardlocal"}};
  Client(world).sign_up("Vlad");
  Client thief(world);
  for (int i = 1; i <= 4; ++i) {
    EXPECT_EQ(thief.log_in("vlad", "ghici"), "Cont sau parolă greșită.");
    std::this_thread::sleep_for(std::chrono::milliseconds(600));  // what the rate guard lets through
  }
  EXPECT_EQ(thief.log_in("nimeni", "ghici"), "Prea multe încercări greșite.");
  EXPECT_FALSE(thief.linked);
  Client flood(world);
  for (int i = 0; i < 50; ++i) flood.calls.send(SERVER, c_login{"vlad", "x", false, OWN_VERSION});
  flood.log_in("vlad", "x");
  world.server.data.wait();
  EXPECT_NE(read_file(world.folder.path / "cheat.log").text.find("floods the server (c_login): 40 requests dropped within a minute"), std::string::npos);
}

TEST(Door, AHundredInOneMomentGetNoFurtherThanAHundredInARow) {
  Place world;
  /// How many hear each first answer when so many from one address do something at once.
  const auto at_once = [&](int count, const std::string& address, auto what) {
    std::vector<std::unique_ptr<Client>> all;
    for (int i = 0; i < count; ++i) all.push_back(std::make_unique<Client>(world, address));
    for (int i = 0; i < count; ++i) {
      what(*all[size_t(i)], i);
      all[size_t(i)]->calls.flush();
    }
    const auto waits = [](auto& c) { return c->heard.empty(); };
    for (int i = 0; i < 20000 && std::any_of(all.begin(), all.end(), waits); ++i) {
      world.turn();
      for (auto& c : all) c->hear();
      std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    std::map<std::string, int> answers;
    for (auto& c : all) ++answers[c->heard.empty() ? "nothing" : c->heard[0]];
    return answers;
  };
  using Answers = std::map<std::string, int>;
  const auto sign_up = [](Client& c, int i) { c.ask_account("om" + std::to_string(i)); };
  EXPECT_EQ(at_once(20, "5.5.5.5", sign_up), (Answers{{"in", 4}, {"Ai făcut deja destule conturi noi. Mai încearcă peste 15 min.", 16}}));
  for (int i = 4; i < 20; ++i) EXPECT_EQ(Client(world, "6.6.6." + std::to_string(i)).sign_up("om" + std::to_string(i)), WELCOME);

  Client thief(world, "7.7.7.7");
  EXPECT_EQ(thief.log_in("om6"), "places");
  const auto guess = [](Client& c, int) { c.calls.send(SERVER, c_login{"om7", "ghici", false, OWN_VERSION}); };
  int refused = 0, held = 0;
  const LogListener listener([&](std::string_view line, bool) {
    refused += line.find("login refused for 'om7'") != line.npos;
    held += line.find("login held back for 'om7'") != line.npos;
  });
  EXPECT_EQ(at_once(100, "7.7.7.7", guess), (Answers{{"Cont sau parolă greșită.", 15}, {"Prea multe parole greșite de la tine. Mai încearcă peste 15 min.", 85}}));
  EXPECT_EQ(std::pair(refused, held), std::pair(15, 1)) << "the log knows each guess, and isn't filled by who goes on";
  EXPECT_EQ(thief.say(c_delchar{0, "parola1"}), "Prea multe parole greșite de la tine. Mai încearcă peste 15 min.");  // nor does who is in already get further
  thief.peers.reset();
  EXPECT_EQ(Client(world, "8.8.8.8").log_in("om7"), "places");  // one address alone locks nobody out
  const auto log_in = [](Client& c, int i) { c.calls.send(SERVER, c_login{"om" + std::to_string(i), "parola1", false, OWN_VERSION}); };
  EXPECT_EQ(at_once(20, "9.9.9.9", log_in), (Answers{{"places", 20}}));  // a whole school comes back after a restart
}

TEST(Door, AllAddressesOfOneLineCountAsOne) {
  for (const char* own : {"?", "direct", "1.2.3.4", "::ffff:1.2.3.4", "::1", "fe80::7%eth0"}) EXPECT_EQ(household(own), own);
  EXPECT_EQ(household("2001:DB8:0:5:1:2:3:4"), "2001:db8:0:5::");

  Place world;
  std::vector<std::string> asked;
  world.server.door->barred.add([&](const std::string&, const std::string& address) { asked.push_back(address); return ""; });
  const auto signs_up = [&](int i, const std::string& line) { return Client(world, line + std::to_string(i)).sign_up("om" + std::to_string(i)); };
  for (int i = 0; i < 4; ++i) EXPECT_EQ(signs_up(i, "2001:db8:0:5::"), WELCOME);
  EXPECT_EQ(signs_up(4, "2001:db8:0:5:6:7:8:"), "Ai făcut deja destule conturi noi. Mai încearcă peste 15 min.");
  EXPECT_EQ(signs_up(5, "2001:db8:0:6::"), WELCOME);
  EXPECT_EQ(asked, (std::vector<std::string>{"2001:db8:0:5::0", "2001:db8:0:5::1", "2001:db8:0:5::2", "2001:db8:0:5::3", "2001:db8:0:6::5"}))
      << "a ban is of the whole address";
}

TEST(Door, WhoIsInReportsIntoTheLogAndStrangersDont) {
  Place world;
  Client ana(world), stranger(world);
  ana.sign_up("Ana");
  std::string log;
  const LogListener listener([&](std::string_view line, bool) { if (line.starts_with("HITCH")) log += std::string(line) + "\n"; });
  for (Client* c : {&ana, &stranger}) {
    c->calls.send(SERVER, c_hitch{"a phone", {"120 ms"}});
    c->calls.flush();
    world.turn();
  }
  EXPECT_EQ(log, "HITCH Ana [a phone] 120 ms\n");
}

TEST(Door, WhoRepeatsHimselfFillsNoLog) {
  Place world;
  world.server.calls.admit = nullptr;
  Client ana(world), stranger(world, "5.5.5.5");
  ana.sign_up("Ana");
  std::map<std::string, size_t> letters;
  const auto writes = [&](const char* what, const auto& says) {
    const LogListener listener([&](std::string_view line, bool) { letters[what] += line.size(); });
    for (int i = 0; i < 200; ++i) {
      says();
      ana.calls.flush();
      world.turn();
    }
    EXPECT_GT(letters[what], 0u) << what;
    EXPECT_LT(letters[what], 20'000u) << what;
  };
  writes("goes and stays", [&] { ana.calls.send(SERVER, c_leave{true}), ana.calls.send(SERVER, c_leave{false}); });
  writes("stalls", [&] { ana.calls.send(SERVER, c_hitch{"a phone", std::vector(12, std::string(600, 'x'))}); });
  Player& her = *world.server.players.begin();
  const auto asks = [&](const char* who, const char* word) {
    her.put(vec3(person(who).at.x, her.position().y, person(who).at.y));
    writes(who, [&] { ana.calls.send(SERVER, c_item{word}); });
  };
  asks("aurel", "rune");
  asks("vera", "mutate");
  writes("is put out", [&] { world.server.guard->note(stranger.peers->me(), "put out: 400 requests dropped within a minute (c_cem)"); });
}

TEST(Door, WhoseLineStoodStillHasNotSaidTooMuch) {
  Place world;
  Client ana(world);
  ana.sign_up("Ana");
  for (const bool server_too : {false, true}) {
    ana.calls.send(SERVER, c_input{});
    world.turn();
    for (const double until = seconds_now() + 1.5; seconds_now() < until; std::this_thread::sleep_for(std::chrono::milliseconds(10)))
      if (!server_too) world.turn();
    for (int i = 0; i < 250; ++i) ana.calls.send(SERVER, c_input{});
    world.turn();
  }
  world.server.data.wait();
  EXPECT_EQ(read_file(world.folder.path / "cheat.log").text, "");
}

TEST(Door, OtherVersionsAreRefusedAndTheLogSaysWhich) {
  Place world;
  Client ana(world);
  const Folder published;
  write_whole(published.path / "version.json", R"({"code": 4})");
  world.server.files = ProgramFiles(published.path);
  std::string log;
  const LogListener listener([&](std::string_view line, bool) {
    if (const size_t at = line.find("login refused"); at != line.npos) log += std::string(line.substr(at)) + "\n";
  });
  const std::string refused = ana.say(c_login{"Ana", "parola1", false, 3});
  EXPECT_TRUE(refused.starts_with("Jocul tău este de altă versiune decât serverul.")) << refused;
  EXPECT_EQ(ana.say(c_region{"no ticket", 3}), refused);
  EXPECT_EQ(ana.say(c_login{"Ana", "parola1", false, 4}), "Cont sau parolă greșită.");
  EXPECT_EQ(log, "login refused for 'Ana': plays version 3, not 4\nlogin refused for a ticket: plays version 3, not 4\n"
                 "login refused for 'Ana': Cont sau parolă greșită.\n");
}

TEST(Door, WhoSaysNothingKeepsNobodyOut) {
  for (const size_t each : {2 * Door::PLACES, size_t(4), size_t(1)}) {
    Place world;
    Client vlad(world, "2.2.2.2"), ana(world, "1.1.1.1");
    EXPECT_EQ(vlad.sign_up("Vlad"), WELCOME);
    std::vector<std::unique_ptr<Client>> silent;
    for (size_t i = 0; i < 2 * Door::PLACES; ++i) {
      silent.push_back(std::make_unique<Client>(world, "7.7.7." + std::to_string(i / each)));
      if (i % 20 == 0) world.turn();  // more of them at once than there are places for newcomers
    }
    for (int i = 0; i < 2; ++i) world.turn();
    EXPECT_EQ(world.server.linked_peers().size(), Door::PLACES - 10) << each;
    vlad.hear();
    EXPECT_TRUE(vlad.linked) << "he plays";
    ana.hear();
    EXPECT_EQ(ana.linked, each > 1) << "she writes her name, and goes only before who came later and is as alone";
    EXPECT_EQ(Client(world, "3.3.3.3").sign_up("Ion"), WELCOME);
  }
}

TEST(Door, WhoLogsInIsNotPutOutAndKeepsNobodyOutAfterwards) {
  Place world;
  std::vector<std::unique_ptr<Client>> all;
  for (size_t i = 0; i < Door::PLACES; ++i) {
    all.push_back(std::make_unique<Client>(world, "7.7.7.7"));
    if (i) all.back()->calls.send(SERVER, c_login{"nimeni", "ghici", false, OWN_VERSION});
    all.back()->calls.flush();
  }
  world.turn();  // on a busy machine some have their answers already
  EXPECT_GT(world.server.linked_peers().size(), Door::PLACES - 10) << "who logs in is not put out";
  all[0]->until([&] { return world.server.linked_peers().size() <= Door::PLACES - 10; });
  EXPECT_EQ(world.server.linked_peers().size(), Door::PLACES - 10);
}

TEST(Door, ANewPasswordPutsOut) {
  Place world;
  Client vlad(world);
  vlad.sign_up("Vlad");
  struct Admin {
    Main& main;
    Tasks tasks;
    Task<> change() { co_await main.accounts->set_password("vlad", "alta parola"); }
  } admin{world.server, {}};
  admin.tasks.run(admin.change());
  EXPECT_TRUE(vlad.until([&] { return admin.tasks.step(0.1), !vlad.linked; }));
  EXPECT_EQ(world.server.players.size(), 0u);
}

TEST(Door, AFullDiskMakesNoCharacter) {
  Place world;
  Client ana(world);
  ana.sign_up("Ana");
  ana.say(c_back{});
  world.server.data.full = true;
  EXPECT_EQ(ana.say(c_newchar{1, "om", "asasin"}), "Serverul nu a putut scrie personajul.");
  world.server.data.full = false;
  world.server.calls.admit = nullptr;  // nobody asks that fast
  EXPECT_EQ(ana.say(c_newchar{1, "om", "hacker"}), "Hackerul se deblochează pentru tot contul când ajungi în Cybercity.");
  world.server.data.write("characters/ana@1.json", "{\"level\": 3");
  EXPECT_EQ(ana.say(c_newchar{1, "om", "mag"}), "Personajul acesta nu poate fi citit acum. Scrie-ne și îl recuperăm.");
  EXPECT_EQ(ana.say(c_newchar{2, "om", "mag"}), WELCOME);
}

TEST(Door, AFullDiskIsToldOnceAndThatSomebodyIsWrittenDownOnceHeIs) {
  Place world;
  Client ana(world);
  ana.sign_up("Ana");
  std::map<std::string, int> told;
  const LogListener listener([&](std::string_view line, bool error) {
    if (error) ++told[std::string(line)];
    for (const char* end : {"ana.json is written down after all", "vale.json is written down after all", "Ana left, written down at level 1"})
      told[end] += line.find(end) != line.npos;
  });
  const auto goes_on = [&](int seconds) {
    for (int tick = 0; tick < seconds * 60; ++tick) {
      if (tick % 60 == 0) world.server.characters->save_all();
      world.turn();
    }
    world.server.data.wait();
    world.turn();
  };
  const std::string data = world.folder.path.string();
  world.server.data.full = true;
  goes_on(12);
  ana.peers.reset();
  goes_on(3);
  for (const std::string& line : {"ERROR " + data + "/characters/ana.json could not be written", "ERROR " + data + "/calendar/vale.json could not be written",
                                  std::string("ERROR SERVER could NOT save ana")}) EXPECT_EQ(told[line], 1) << line;
  for (const auto& [line, times] : told) EXPECT_EQ(times, line.starts_with("ERROR")) << line;
  world.server.data.full = false;
  world.server.data.wait();
  goes_on(2);
  for (const auto& [line, times] : told) EXPECT_EQ(times, 1) << line;
}

TEST(CharacterFile, KeepsWhatThisProgramDoesNotKnow) {
  Place world;
  Client ana(world);
  ana.sign_up("Ana");
  world.server.stop();
  Value file = *from_json(read_file(world.folder.path / "characters/ana.json").text);
  Map& m = *file.as<Map>();
  m["titan"] = List{1, 2};
  m["st"] = Map{{"for", 50}, {"vit", 3}};
  m["sk"] = List{30, 99, 1, 1};
  m["path"] = "zid";
  m["hp"] = 5;
  m["equip"] = Map{{"weapon", "w_staff"}, {"shield", ""}};
  m["unknown_items"] = List{Map{{"at", "inv"}, {"id", "w_iron"}}, Map{{"at", "inv"}, {"id", "w_of_tomorrow"}}};

  Player p(world.server, Role::SERVER, 7);
  read_character(p, m);
  EXPECT_EQ(p.growth.strength, 0);  // more marks than his level gives
  EXPECT_EQ(p.growth.sk_lv[1], 30);
  EXPECT_EQ(p.growth.path, "");      // no path of a mage
  EXPECT_EQ(p.hp, 5);
  const Map out = character_snapshot(p);
  EXPECT_EQ(out["titan"], m["titan"]);
  EXPECT_EQ(out["inv"].list().size(), INV_SIZE);
  EXPECT_EQ(out["inv"].list()[0].text(), "w_iron");  // an older program had kept it aside
  EXPECT_EQ(out["unknown_items"].list().size(), 1u);  // an empty hand isn't one
}

TEST(CharacterFile, AnOlderProgramLosesNothingOfANewerOne) {
  Valley v;
  Player& ana = v.comes("ana");
  const Map newer = from_json(R"({
    "expeditions": {"iele": {"clears": 2, "seen": [1]}, "moon": {"clears": 3}},
    "chronicle": {"ro": {"s": 1, "a": true, "mood": "x"}, "moon": {"s": 4}, "hunt_ro": {"serial": 2}},
    "contract": {"num": 3, "cycle": [], "last": "wolf", "rank": 5}, "d77": {"dev": 1, "cards": [[1, 7]], "done": 2, "pocket": 0, "color": "red"},
    "ocol": [{"id": 4, "k": "kind_of_tomorrow", "l": 3}, {"id": 5, "k": "wolf", "l": 3, "mood": 9, "eq": {"head": "h_of_tomorrow"}}],
    "mutations": {"cap": ["family_of_tomorrow", 2], "coada": ["wolf", 1]}, "mbought": ["m_of_tomorrow"], "job": "diver", "pet": "dragon",
    "quest": [900, 3], "tower": 99,
    "subnet_reward": {"item": "w_iron", "xp": 5, "cip": 3, "note": "x"}, "forge_history": {"w_of_tomorrow:3": 4, "w_iron:77": 1},
    "pots": {"en": 2, "hp": 3, "rage": 7}, "sk": [2, 2, 2, 2, 1, 1, 1, 1, 1, 5, 6], "st": {"for": 0, "vit": 0, "dex": 0, "int": 0, "luck": 9},
    "dura": {"weapon": 40, "ring": 50}, "hidden": ["helmet", "ring"],
    "class": "vraci", "path": "ierburi", "sub": "fum"})")->map();
  read_character(ana, newer);
  const Map same = character_snapshot(ana);
  for (const auto& [key, was] : newer) if (key != "contract") EXPECT_EQ(to_json(same[key]), to_json(was)) << key;

  // He plays on: what he changes is as it is now, what this program doesn't know is still there, and what it paid out is gone.
  ana.set_sub("hacker");
  ana.pockets.of<Atlas>().rows["iele"].clears = 5;
  ana.pockets.of<Chronicle>().tracks[Chronicle::RO]->step = 2;
  ana.pockets.of<Contract>().number = 4;
  ana.pockets.of<Cards>().done = 3;
  ana.pockets.of<Herd>().find(5)->level = 6;
  ana.pockets.of<MountsBought>().keys.push_back("mwolf_w");
  ana.pockets.of<Spoils>() = {};
  ana.pockets.of<ForgeHistory>().fails["w_iron:2"] = 1;
  ana.pockets.of<Mutations>().at[1] = {0, 1};
  ana.bag.pots["hp"] = 2;
  ana.growth.sk_lv[0] = 3;
  ana.bag.hidden.clear();
  Reward{.things = {"w_of_tomorrow"}}.give(ana);
  const Map out = character_snapshot(ana);
  EXPECT_EQ(out["class"].text() + " " + out["sub"].text(), "vraci hacker");
  const Value &iele = out["expeditions"]["iele"], &marches = out["chronicle"]["ro"];
  EXPECT_EQ(to_json(iele["clears"]) + to_json(iele["seen"]) + to_json(out["expeditions"]["moon"]), R"(5[1]{"clears":3})");
  EXPECT_EQ(to_json(marches["s"]) + to_json(marches["mood"]) + to_json(out["chronicle"]["moon"]), R"(2"x"{"s":4})");
  EXPECT_EQ(to_json(out["contract"]), R"({"num":4,"cycle":[],"last":"wolf","rank":5})");
  EXPECT_EQ(to_json(out["d77"]), R"({"dev":1,"cards":[[1,7]],"done":3,"pocket":0,"color":"red"})");
  const List& herd = out["ocol"].list();
  ASSERT_EQ(herd.size(), 2u);
  EXPECT_EQ(to_json(List{herd[0]["l"], herd[0]["mood"], herd[0]["eq"], herd[0]["aside"]}), R"([6,9,{},{"head":"h_of_tomorrow"}])") << "its thing is in one place";
  EXPECT_EQ(herd[1], newer["ocol"].list()[0]);
  EXPECT_EQ(to_json(out["mbought"]), R"(["m_of_tomorrow","mwolf_w"])");
  EXPECT_EQ(to_json(out["subnet_reward"]), R"({"note":"x"})");
  EXPECT_EQ(to_json(out["forge_history"]), R"({"w_iron:2":1,"w_of_tomorrow:3":4})");
  EXPECT_EQ(out["mutations"].map().size(), 3u);
  EXPECT_EQ(to_json(List{out["pots"], out["sk"], out["hidden"]}), R"([{"en":2,"hp":2,"rage":7},[3,2,2,2,1,1,1,1,1,5,6],["ring"]])");
  EXPECT_EQ(to_json(out["unknown_items"]), R"([{"at":"inv","id":"w_of_tomorrow"}])") << "a reward that was won there";
}

TEST(Tryouts, PutWhoComesInWhereTheTrialWantsHim) {
  Valley valley{{"--server", "--nomobs", "--testlevel=40", "--testgear", "--testrunes=fo:px:0", "--testyang=5000", "--testmats=colt:7,os:2", "--testpos=60,3,61", "--gift=w_iron"}};
  Player& p = valley.comes("ana");
  valley.main.characters->tried(p);
  EXPECT_EQ(p.level, 40);
  EXPECT_EQ(p.hp, p.max_hp);
  EXPECT_EQ(p.kreds, 5000);
  EXPECT_EQ(p.bag.held("colt"), 7);
  EXPECT_EQ(p.bag.inv[0], "w_iron");
  EXPECT_EQ(p.position(), vec3(60, 3, 61));
  EXPECT_GE(items::level(p.bag.equip["armour"]), 35);
  EXPECT_TRUE(p.bag.equip["weapon"].ends_with("+9~fopx0")) << p.bag.equip["weapon"];
  EXPECT_EQ(p.growth.skills_left(40), 0);
}
