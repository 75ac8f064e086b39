// The way into the world and out of it, as screens go it.
#include <gtest/gtest.h>
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/door/door.h"
#include "game/hub/guard/guard.h"
#include "game/door/messages.h"
#include "game/hub/main.h"
#include "game/hub/messages.h"
#include "game/people/player/character_file.h"
#include "game/people/player/player.h"
#include "support/direct.h"
#include "support/folder.h"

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
    return a;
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

  explicit Client(Place& w) : world(w), peers(w.peers->link()) {
    calls.through(peers.get());
    calls.on<s_login>([this](Peer, const s_login& m) { heard.push_back(m.ok ? "in" : m.why); });
    calls.on<s_chars>([this](Peer, const s_chars& m) { heard.push_back("places"); places = m.list; });
    calls.on<s_chars_note>([this](Peer, const s_chars_note& m) { heard.push_back(m.text); });
    calls.on<s_note>([this](Peer, const s_note& m) { heard.push_back(m.text); });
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
      for (Peers::Event e; peers->next(e);) {
        if (e.kind == Peers::Event::SAID) calls.take(e.peer, e.data);
        if (e.kind == Peers::Event::LEFT) { linked = false; quiet = std::max(quiet, 0); }
      }
      if (heard.size() > before) quiet = 0;
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    std::string all;
    for (auto& h : heard) all += (all.empty() ? "" : " | ") + h;
    return all;
  }
  std::string sign_up(const std::string& name, i64 terms = TERMS_VERSION) {
    calls.send(SERVER, c_consent{terms});
    calls.send(SERVER, c_race{"orc"});
    calls.send(SERVER, c_class{"mag"});
    return say(c_login{name, "parola1", true, 0, name + "@sat.ro"});
  }
  std::string log_in(const std::string& name, const std::string& password = "parola1") { return say(c_login{name, password}); }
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
  p->level = 12;
  p->yang = 345;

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
  EXPECT_EQ(world.server.players.begin().operator*().yang, 345);

  ana.peers.reset();  // the link breaks: written down as he stood
  world.turn();
  EXPECT_EQ(world.server.players.size(), 0u);
  Client again(world);
  EXPECT_EQ(again.log_in("ANA", Accounts::TOKEN_MARK + ana.ticket), "places");
  EXPECT_EQ(again.say(c_delchar{0, "parola2"}), "Parolă greșită: personajul nu a fost șters.");
  EXPECT_EQ(again.say(c_delchar{0, "parola1"}), "places | Personajul a fost șters.");
  EXPECT_TRUE(again.places[0].map().empty());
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
  for (int i = 0; i < 50; ++i) flood.calls.send(SERVER, c_login{"vlad", "x"});
  flood.log_in("vlad", "x");
  EXPECT_NE(read_file(world.folder.path / "cheat.log").text.find("floods the server (c_login): 40 requests dropped within a minute"), std::string::npos);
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
  for (int i = 0; i < 200; ++i) {
    admin.tasks.step(0.1);
    vlad.world.turn();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  if (vlad.linked) vlad.listen();
  EXPECT_FALSE(vlad.linked);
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
  EXPECT_EQ(ana.say(c_newchar{1, "om", "hacker"}).substr(0, 27), "in | Bun venit, Războinic!");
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

  Player p(world.server, Role::SERVER, 7);
  read_character(p, m);
  EXPECT_EQ(p.growth.strength, 0);  // more marks than his level gives
  EXPECT_EQ(p.growth.sk_lv[1], 30);
  EXPECT_EQ(p.growth.path, "");      // no path of a mage
  EXPECT_EQ(p.hp, 5);
  const Map out = character_snapshot(p);
  EXPECT_EQ(out["titan"], m["titan"]);
  EXPECT_EQ(out["inv"].list().size(), INV_SIZE);
}
