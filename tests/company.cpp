// Several people in one village talk, hunt together and are looked after. All of it takes the road of real messages.
#include <gtest/gtest.h>
#include <fstream>
#include <thread>
#include "engine/base/log.h"
#include "engine/files/program.h"
#include "game/company/chat/filter.h"
#include "game/company/chat/messages.h"
#include "game/company/duels/duels.h"
#include "game/company/factions/factions.h"
#include "game/company/friends/friends.h"
#include "game/company/guilds/council.h"
#include "game/company/tables/games.h"
#include "game/fight/credit/gains.h"
#include "game/fight/fights.h"
#include "game/company/groups/messages.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/door/door.h"
#include "game/door/messages.h"
#include "game/hub/main.h"
#include "game/hub/messages.h"
#include "game/hub/realm/realm.h"
#include "game/land/places/inn/tables.h"
#include "game/operator/admin/admin.h"
#include "game/people/player/party.h"
#include "game/people/player/perks.h"
#include "game/people/player/player.h"
#include "support/direct.h"
#include "support/folder.h"

namespace {
Task<> sign_up(Accounts& accounts, std::string name) { co_await accounts.create(name, "parola12", name + "@sat.ro", 1); }

struct VillageOfFriends {
  std::unique_ptr<Folder> own;
  std::filesystem::path folder;
  Direct* peers = new Direct;
  Main server;

  explicit VillageOfFriends(const char* admins = "[\"vlad\"]") : VillageOfFriends(std::make_unique<Folder>(), admins) {}
  VillageOfFriends(std::unique_ptr<Folder> f, const char* admins) : own(std::move(f)), folder(own->path), server({"--server", "--nomobs", "--folk=2027-10-05T12:00"}, folder) {
    std::ofstream(folder / "admins.json") << admins;
    server.build();
    EXPECT_EQ(server.serve(std::unique_ptr<Peers>(peers)), "");
    server.calls.admit = nullptr;  // it counts real seconds, and here they fly
    for (const char* name : {"ana", "ion", "vlad"}) server.accounts->tasks.run(sign_up(*server.accounts, name));
    settle([&] { return server.accounts->tasks.size() == 0; });
  }
  void turn(double seconds = 1 / 60.0) {
    server.deliver();
    server.step(seconds);
    server.frame(seconds);
  }
  void settle(const std::function<bool()>& done) {
    for (int i = 0; i < 30'000 && !done(); ++i) {
      turn();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }
  Admin& admin() { return server.services.need<Admin>(); }
};

/// Somebody with his screen, which keeps what it hears as lines.
struct Friend {
  VillageOfFriends& village;
  std::unique_ptr<Direct> peers;
  Calls calls{TO_SCREEN};
  Ref<Player> body;
  std::vector<std::string> heard;
  std::vector<i64> group;
  std::vector<std::string> names;  // of all in his group
  s_guild guild;
  s_friends friends;
  s_pvp_sides sides;
  s_faction faction;
  s_tg table;
  s_tg_ranks ranks;
  bool linked = true;

  Friend(VillageOfFriends& v, const char* name, std::string address = "10.0.0.1") : village(v), peers(v.peers->link(std::move(address))) {
    calls.through(peers.get());
    calls.on<s_note>([this](Peer, const s_note& m) { heard.push_back(m.text); });
    calls.on<s_chat>([this](Peer, const s_chat& m) { heard.push_back(m.who + ": " + m.text); });
    calls.on<s_whisper>([this](Peer, const s_whisper& m) { heard.push_back((m.out ? "to " : "from ") + m.who + ": " + m.text); });
    calls.on<s_guild>([this](Peer, const s_guild& m) { guild = m; });
    calls.on<s_friends>([this](Peer, const s_friends& m) { friends = m; });
    calls.on<s_pvp_ask>([this](Peer, const s_pvp_ask& m) { if (!m.from.empty()) heard.push_back("duel? " + m.from); });
    calls.on<s_faction>([this](Peer, const s_faction& m) { faction = m; });
    calls.on<s_pvp_sides>([this](Peer, const s_pvp_sides& m) { sides = m; });
    calls.on<s_tg>([this](Peer, const s_tg& m) { table = m; });
    calls.on<s_tg_ranks>([this](Peer, const s_tg_ranks& m) { ranks = m; });
    calls.on<s_group>([this](Peer, const s_group& m) { group = m.members, names = m.names; });
    v.turn();
    if (!name) return;  // he is still at the door
    auto made = std::make_unique<Player>(v.server, Role::SERVER, peers->me());
    made->label = made->account = name;
    Player& p = v.server.players.join(std::move(made));
    p.put(v.server.world.ground.on_ground({2, 0, 16}));
    v.server.characters->entered(p);
    body = p;
    listen();
    heard.clear();
  }
  void listen() {
    village.turn();
    for (Peers::Event e; peers->next(e);) {
      if (e.kind == Peers::Event::SAID) calls.take(e.peer, e.data);
      linked &= e.kind != Peers::Event::LEFT;
    }
  }
  template <Message M> void ask(const M& m) {
    village.server.clock += 1;
    calls.send(SERVER, m);
    calls.flush();
    listen();
  }
  void say(const std::string& line) {
    village.server.clock += 3;  // as fast as people write
    ask(c_chat{line});
  }
  std::vector<std::string> news() {
    listen();
    return std::exchange(heard, {});
  }
};
using Lines = std::vector<std::string>;
}  // namespace

TEST(Company, AWordReachesWhomItIsMeantFor) {
  VillageOfFriends village;
  Friend ana(village, "ana"), ion(village, "ion"), door(village, nullptr);
  const std::string refused = "/sat merge doar dacă nu ai fost lovit în ultimele 10 secunde.";
  const struct { std::string line; Lines ana, ion; } CASES[] = {
      {"  Bună seara!  ", {"ana: Bună seara!"}, {"ana: Bună seara!"}},
      {"rând\nnou\tși \x01 gol", {"ana: rând nou și   gol"}, {"ana: rând nou și   gol"}},
      {std::string(200, 'a'), {"ana: " + std::string(160, 'a')}, {"ana: " + std::string(160, 'a')}},
      {"/w ion ne vedem la fântână", {"to ion: ne vedem la fântână"}, {"from ana: ne vedem la fântână"}},
      {"/W ION tainic", {"to ion: tainic"}, {"from ana: tainic"}},
      {"/w ion", {"Așa: /w NUME mesaj"}, {}},
      {"/w nimeni salut", {"nimeni nu e în joc acum."}, {}},
      {"/caut grup pentru turn", {"ana · caută grup: grup pentru turn"}, {"ana · caută grup: grup pentru turn"}},
      {"/caut altul", {"Poți căuta grup o dată pe minut."}, {}},
      {"/dans cu ion", {"Nu există comanda /dans. Scrie / și vezi ce poți folosi."}, {}},
      {"\u200B\u2060 \uFEFF", {}, {}},  // nothing that anybody could see
      {"/g tainic", {"Nu ești în nicio ghildă."}, {}},
      {"/ban ion 5", {"Comanda aceasta e doar pentru admini."}, {}},
      {"/sat", {"Te-ai întors în sat."}, {}},
      {"   ", {}, {}},
  };
  for (const auto& c : CASES) {
    ana.say(c.line);
    EXPECT_EQ(ana.news(), c.ana) << c.line;
    EXPECT_EQ(ion.news(), c.ion) << c.line;
  }
  ana.body->hurt_at = village.server.clock;
  ana.say("/sat");
  EXPECT_EQ(ana.news(), Lines{refused});
  ana.say("una");
  ana.calls.send(SERVER, c_chat{"prea repede"});
  ana.calls.flush();
  EXPECT_EQ(ion.news(), Lines{"ana: una"}) << "whoever writes faster than a hand is passed over";
  EXPECT_EQ(door.news(), Lines()) << "nobody hears the village who hasn't logged in";
  std::string kept;
  village.settle([&] {
    for (const std::string& day : village.server.data.list("chatlog")) kept = read_file(village.folder / "chatlog" / day).text;
    return kept.find("\tuna") != kept.npos;
  });
  for (const char* line : {"Bună seara!", "tainic", "grup pentru turn"}) EXPECT_NE(kept.find(line), kept.npos) << "whoever judges a quarrel misses: " << line;
}

TEST(Company, APasswordInTheChatIsNeverSpoken) {
  VillageOfFriends village;
  Friend ana(village, "ana"), ion(village, "ion");
  std::string log;
  const LogListener listener([&](std::string_view line, bool) { log += line; });
  const auto answer = [&](const std::string& line) {
    ana.say(line);
    village.settle([&] { ana.listen(); return !ana.heard.empty(); });
    return ana.news().at(0);
  };
  for (const char* line : {"/Stergecont gresita", "/ȘTERGECONT gresita", "/stergecontgresita"}) EXPECT_EQ(answer(line), "Parolă greșită.");
  for (const char* line : {"/stergcont parola12", "/ Șterge cont parola12", "//stergecont parola12", "stergecont parola12", "Ștergecont 123",
                           "ŞTERGE CONT parola12", "stregecont parola12"})
    EXPECT_EQ(answer(line), "Așa: /stergecont PAROLA");
  EXPECT_EQ(answer("Șterge-l din listă"), "ana: Șterge-l din listă");
  Friend vlad(village, "vlad");
  for (const char* line : {"parola ana parola12", "Parola ana parola12 te rog", "/ parola anna parola12"}) {
    vlad.say(line);
    EXPECT_EQ(vlad.news(), Lines{"Așa: /parola NUME PAROLĂ_NOUĂ"}) << line;
  }
  vlad.say("Parola se schimbă din meniu");
  EXPECT_EQ(vlad.news(), Lines{"vlad: Parola se schimbă din meniu"});
  ana.news();
  ion.news();
  EXPECT_EQ(answer("/stergecont parola12 STERG"), "Confirmarea a expirat. Scrie din nou /stergecont PAROLA.");
  EXPECT_EQ(answer("/stergecont parola12").substr(0, 6), "Sigur?");
  EXPECT_TRUE(village.server.accounts->exists("ana"));
  EXPECT_EQ(answer("/stergecont parola12 șterg"), "Contul tău a fost șters. La revedere!");
  EXPECT_FALSE(village.server.accounts->exists("ana"));
  EXPECT_EQ(ion.news(), Lines());
  EXPECT_EQ(log.find("parola12"), log.npos);
  EXPECT_EQ(log.find("gresita"), log.npos);
}

TEST(Company, AGroupSharesWhatItWins) {
  VillageOfFriends village;
  Friend ana(village, "ana"), ion(village, "ion"), vlad(village, "vlad");
  const auto join = [&](Friend& host, Friend& guest) {
    host.ask(c_group{"invite", upper(guest.body->label)});
    guest.ask(c_group{"accept"});
  };
  join(ana, ion);
  join(ion, vlad);
  ana.listen();
  const std::vector<i64> all{ana.body->id, ion.body->id, vlad.body->id};
  EXPECT_EQ(ana.group, all);
  EXPECT_EQ(vlad.group, all);
  EXPECT_TRUE(groups::allied(*ana.body, *vlad.body));
  EXPECT_EQ(vlad.body->pockets.of<Party>().members, (Lines{"ana#0", "ion#0", "vlad#0"})) << "for whoever asks who leads";

  const auto kill = [&](Player& killer, vec3 at) {
    for (Friend* f : {&ana, &ion, &vlad}) if (f->body) f->body->xp = f->body->kreds = f->body->kills = 0;
    share_gain(killer, 90, 40, 1, at);
  };
  const vec3 here = ana.body->position();
  kill(*ion.body, here);
  for (const Friend* f : {&ana, &ion, &vlad}) {
    EXPECT_EQ(f->body->xp, 39);  // 90 × 1.3 ÷ 3
    EXPECT_EQ(f->body->kreds, 13);
    EXPECT_EQ(f->body->kills, f == &ion) << "only who felled it counts it";
  }
  kill(*ana.body, here + vec3(45, 0, 0));
  EXPECT_EQ(ana.body->xp, 90) << "all stood too far away: he who felled it gets it alone";
  EXPECT_EQ(ion.body->xp, 0);

  ana.news();
  ion.news();
  ana.ask(c_group{"leave"});
  EXPECT_EQ(ion.news(), Lines{"ana a ieșit din grup."});
  EXPECT_EQ(ion.group, (std::vector<i64>{ion.body->id, vlad.body->id})) << "who joined next leads";
  EXPECT_TRUE(ana.group.empty());
  village.server.characters->take_out(*vlad.body);  // his line broke
  village.turn();
  ion.listen();
  EXPECT_TRUE(ion.group.empty()) << "one alone is no group";
  EXPECT_EQ(groups::of(*ion.body), 0);

  ana.ask(c_group{"invite", "ion"});
  village.server.clock += 31;
  ion.ask(c_group{"accept"});
  EXPECT_TRUE(ion.group.empty()) << "an invitation holds for half a minute";
}

TEST(Company, OfTwoInvitationsTheAnsweredOneCounts) {
  VillageOfFriends village;
  Friend ana(village, "ana"), ion(village, "ion"), vlad(village, "vlad");
  ana.ask(c_group{"invite", "ion"});
  vlad.ask(c_group{"invite", "ion"});  // his screen doesn't show it when he ignores vlad
  ion.ask(c_group{"accept", "ana"});
  EXPECT_EQ(ion.group, (std::vector<i64>{ana.body->id, ion.body->id}));
  ion.ask(c_group{"refuse", "vlad"});
  EXPECT_EQ(vlad.news().back(), "ion nu vrea în grup.");
}

TEST(Company, AGroupSpansTheProgramsOfADividedWorld) {
  struct Elsewhere : OtherPrograms {
    bool leads = true;
    std::vector<Fellow> there;
    std::vector<std::string> done;
    Value copy_of_groups;
    bool leading() const override { return leads; }
    std::string land() const override { return "Vale"; }
    i64 channel() const override { return 1; }
    void each(const std::function<void(const Fellow&)>& f) const override { for (const Fellow& one : there) f(one); }
    void ask(const std::string& book, const Fellow& who, const std::string& what, const std::string& arg) override {
      done.push_back(book + " " + who.key + " " + what + " " + arg);
    }
    void question(const std::string&, const Fellow&, const std::string&, const std::string&, Realm::Reply) override {}
    void send(const std::string& key, const Wire& wire, const Bytes&) override { done.push_back(key + " " + wire.name); }
    void send_all(const Wire&, const Bytes&) override {}  // news of the hour
    void pay(const std::string& key, i64 kreds) override { done.push_back(phrase("%s +%d", key, kreds)); }
    void copy(const std::string& book, const Value& text) override { if (book == "groups") copy_of_groups = text; }
  } others;
  const Fellow dan{.key = "dan#2", .account = "dan", .slot = 2, .label = "dan", .land = "Vale", .channel = 2};
  others.there = {dan};

  VillageOfFriends leading;
  Realm& realm = leading.server.services.need<Realm>();
  realm.others = &others;
  Friend ana(leading, "ana"), ion(leading, "ion");
  ana.ask(c_group{"invite", "dan"});
  EXPECT_EQ(others.done, Lines{"dan#2 s_group_invite"});
  ana.news();
  realm.answer("group", dan, "accept", "");
  EXPECT_EQ(ana.news(), (Lines{"dan a intrat în grup.", "dan e pe CH2, tu pe CH1: apasă F9 ca să fiți pe același canal."}));
  ana.ask(c_group{"invite", "ion"});
  ion.ask(c_group{"accept"});
  EXPECT_EQ(ion.group, (std::vector<i64>{ana.body->id, ion.body->id})) << "a screen knows those of its program";
  others.done.clear();
  ana.say("/w dan salut");
  EXPECT_EQ(others.done, Lines{"dan#2 s_whisper"});
  realm.pay("dan#2", 5);
  EXPECT_EQ(others.done.back(), "dan#2 +5");

  VillageOfFriends region;  // another program of the same world: it only forwards, and holds a copy
  Elsewhere to_leading;
  to_leading.leads = false;
  Realm& copy = region.server.services.need<Realm>();
  copy.others = &to_leading;
  Friend ion_there(region, "ion");
  copy.take_copy("groups", others.copy_of_groups);
  EXPECT_NE(groups::of(*ion_there.body), 0);
  ion_there.listen();
  for (const Friend* f : {&ion, &ion_there}) EXPECT_EQ(f->names, (Lines{"ana", "dan", "ion"})) << "he reads who is far away";
  ion_there.ask(c_group{"leave"});
  std::erase_if(to_leading.done, [](const std::string& asked) { return !asked.starts_with("group"); });
  EXPECT_EQ(to_leading.done, Lines{"group ion#0 leave "});
  EXPECT_NE(groups::of(*ion_there.body), 0) << "until the leading program says so";

  others.there.clear();
  realm.left(dan);
  EXPECT_EQ(ana.news().back(), "dan a ieșit din grup.");
}

TEST(Company, ABookThatCantBeReadIsNotHandedOnAsAnEmptyOne) {
  auto folder = std::make_unique<Folder>();
  std::ofstream(folder->path / "groups.json") << "{";
  VillageOfFriends village(std::move(folder), "[]");
  int books = 0;
  village.server.services.need<Realm>().each_book([&](const std::string& book, const Value& text) { if (book == "groups") books += text.none(); });
  EXPECT_EQ(books, 1);
}

// ---- looking after them

TEST(Sanctions, TwoProgramsChangeThemInTheSameMoment) {
  Folder folder;
  Store disk_a(folder.path), disk_b(folder.path);
  Sanctions a(disk_a), b(disk_b);
  struct Both { static Task<> ban(Sanctions& s, std::string who) { co_await s.change(who, [](Sanction& one) { one.ban = -1; one.by = "vlad"; }); } };
  for (int i = 0; i < 10; ++i) {
    a.tasks.run(Both::ban(a, phrase("a%d", i)));
    b.tasks.run(Both::ban(b, phrase("b%d", i)));
  }
  for (int i = 0; i < 10000 && a.tasks.size() + b.tasks.size(); ++i) {
    a.tasks.step(0.01);
    b.tasks.step(0.01);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  Store disk(folder.path);
  const Sanctions after(disk);
  for (int i = 0; i < 10; ++i) {
    EXPECT_NE(after.banned_why(phrase("a%d", i)), "");
    EXPECT_NE(after.banned_why(phrase("b%d", i)), "");
  }
}

TEST(Sanctions, HoldAtOnceWhileAnotherProgramKeepsTheFile) {
  Folder folder;
  Store disk(folder.path);
  Sanctions s(disk);
  struct Ban { static Task<> give(Sanctions& s, std::string who) { co_await s.change(who, [](Sanction& one) { one.ban = -1; one.by = "vlad"; }); } };
  auto other = std::make_optional<FolderLock>(folder.path / "sanctions.lock");  // its disk hangs, or it does
  for (const char* who : {"ana", "ion"}) s.tasks.run(Ban::give(s, who));
  s.tasks.step(0.01);
  for (const char* who : {"ana", "ion"}) EXPECT_NE(s.banned_why(who), "") << who;
  other.reset();
  for (int i = 0; i < 10'000 && s.tasks.size(); ++i) {
    s.tasks.step(0.01);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  const Sanctions restarted(disk);
  for (const char* who : {"ana", "ion"}) EXPECT_NE(restarted.banned_why(who), "") << who;
}

TEST(Sanctions, WhatCannotBeReadIsNotWrittenOver) {
  Folder folder;
  Store disk(folder.path);
  const auto write = [&](const char* text) { std::ofstream(folder.path / "sanctions.json") << text; };
  write("{\"ana\": {\"ban\": -1, \"why\": \"furt\", \"by\": \"vlad\"}}");
  Sanctions s(disk);
  EXPECT_EQ(s.banned_why("ana"), "Contul acesta e oprit pentru totdeauna. Motiv: furt");
  std::this_thread::sleep_for(std::chrono::milliseconds(20));
  write("{\"ana\": {\"ban\": -1,");
  EXPECT_TRUE(s.look());
  EXPECT_NE(s.banned_why("ana"), "") << "what it said before holds";
  const auto written = std::make_shared<bool>(true);
  struct Try { static Task<> ban(Sanctions& s, std::shared_ptr<bool> written) { *written = co_await s.change("ion", [](Sanction& one) { one.ban = -1; one.by = "vlad"; }); } };
  s.tasks.run(Try::ban(s, written));
  for (int i = 0; i < 10'000 && s.tasks.size(); ++i) s.tasks.step(0.01);
  EXPECT_FALSE(*written);
  EXPECT_NE(s.banned_why("ion"), "") << "it holds all the same";
  EXPECT_EQ(disk.read("sanctions.json").text, "{\"ana\": {\"ban\": -1,");
  EXPECT_NE(Sanctions(disk).damaged(), "") << "a server doesn't begin with an open door";
}

TEST(Sanctions, HoldWhileTheDiskIsFullAndAreWrittenAfterwards) {
  Folder folder;
  Store disk(folder.path);
  Sanctions s(disk);
  struct Ban { static Task<> give(Sanctions& s, std::string who) { co_await s.change(who, [](Sanction& one) { one.ban = -1; one.by = "vlad"; }); } };
  const auto ban = [&](const char* who) {
    s.tasks.run(Ban::give(s, who));
    for (int i = 0; i < 10'000 && s.tasks.size(); ++i) {
      s.tasks.step(0.01);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  };
  disk.full = true;
  ban("ana");
  ban("ion");
  EXPECT_NE(s.banned_why("ana"), "");
  disk.full = false;
  ban("radu");
  disk.wait();
  const Sanctions restarted(disk);
  for (const char* who : {"ana", "ion", "radu"}) EXPECT_NE(restarted.banned_why(who), "") << who;
}

TEST(Administration, WhoIsBannedGoesAndStaysOut) {
  VillageOfFriends village;
  Friend vlad(village, "vlad"), ana(village, "ana", "10.0.0.7"), ion(village, "ion", "10.0.0.8");
  const auto gone = [&](Friend& f) {
    village.settle([&] { f.listen(); return !f.linked; });
    return !f.linked;
  };
  vlad.say("/ban ana 30 Motiv: furt");
  EXPECT_TRUE(gone(ana));
  EXPECT_EQ(ana.heard, Lines{"Contul acesta e oprit încă 30 min. Motiv: furt"});
  vlad.say("/banip ion perm");
  EXPECT_TRUE(gone(ion));
  EXPECT_EQ(village.server.door->barred.first("ion", "10.0.0.9"), "") << "his account may come from elsewhere";

  village.settle([&] { return village.admin().sanctions.tasks.size() == 0; });
  village.server.data.wait();
  Store disk(village.folder);
  Sanctions restarted(disk);
  EXPECT_NE(restarted.banned_why("ana"), "");
  EXPECT_NE(restarted.banned_why("10.0.0.8"), "");

  vlad.say("/unban ion");
  village.settle([&] { return village.admin().tasks.size() == 0; });
  EXPECT_EQ(village.server.door->barred.first("ion", "10.0.0.8"), "") << "his address was banned by his name, and is free again by it";

  struct Site { static Task<> lift(Admin& admin) { co_await admin.sanction("ana", "ban", 0, "", "vlad (site)"); } };
  village.admin().tasks.run(Site::lift(village.admin()));
  village.settle([&] { return village.admin().tasks.size() == 0; });
  EXPECT_EQ(village.server.door->barred.first("ana", ""), "");
}

TEST(Administration, WhoIsBroughtBesideSomebodyDoesNotFallThroughTheGround) {
  VillageOfFriends village;
  Friend vlad(village, "vlad"), ana(village, "ana");
  vlad.body->level = ana.body->level = 50;  // all lands are open to them
  constexpr vec3 PLACES[] = {{2, 0, 16}, {-90.9f, 0, -259.2f}, {-212.4f, 0, -14.1f}, {127.7f, 0, 204.2f}};  // the square, and beside rocks
  for (const vec3& at : PLACES)
    for (const std::string order : {"/tp", "/aduc"}) {
      Player &stands = order == "/tp" ? *ana.body : *vlad.body, &comes = order == "/tp" ? *vlad.body : *ana.body;
      stands.put(village.server.world.ground.on_ground(at, 0.3));
      for (int i = 0; i < 60; ++i) village.turn();
      vlad.say(order + " ana");
      for (int i = 0; i < 60; ++i) village.turn();
      EXPECT_LT(distance(comes.position(), stands.position()), 3) << order << " at " << at.x << ", " << at.z;
    }
}

TEST(Administration, WhoIsMutedMayStillAskForHelp) {
  VillageOfFriends village;
  Friend vlad(village, "vlad"), ana(village, "ana");
  vlad.say("/mute ana 10 strigă");
  village.settle([&] { return village.admin().tasks.size() == 0; });
  EXPECT_EQ(ana.news(), Lines{"Nu mai poți scrie în chat 10 min. Motiv: strigă"});
  vlad.news();
  const std::string muted = "Chatul tău e oprit încă 10 min. Motiv: strigă", refused = "Nu poți scrie în chat acum (un admin ți-a oprit chatul o vreme).";
  const struct { const char* line; std::string answer; } CASES[] = {
      {"alo", muted},   {"/w vlad alo", muted},         {"/caut grup", muted},
      {"/dans", refused}, {"/sat", refused}, {"/stergecont parola12", refused}, {"/raport ion înjură", "Mulțumim, raportul a ajuns la admini."}};
  for (const auto& c : CASES) {
    ana.say(c.line);
    EXPECT_EQ(ana.news(), Lines{c.answer}) << c.line;
  }
  EXPECT_EQ(vlad.news(), Lines{"⚑ Raport de la ana despre ion: înjură"});
}

TEST(Company, AGuildIsFoundedLedAndLeft) {
  VillageOfFriends village;
  Friend ana(village, "ana"), ion(village, "ion"), vlad(village, "vlad");
  const Council& council = village.server.services.need<Council>();
  const auto does = [&](Friend& who, const char* what, const std::string& arg = "") {
    who.ask(c_guild{what, arg});
    village.settle([&] { return council.tasks.size() == 0; });  // until the disk has it
    for (Friend* f : {&ana, &ion, &vlad}) f->listen();
  };
  Player& founder = *ana.body;
  founder.level = 14, founder.kreds = 30'000;
  does(ana, "create", "Vatra Veche");
  EXPECT_EQ(ana.news(), Lines{"Ghilda se întemeiază de la nivelul 15."});
  founder.level = 20;
  does(ana, "create", "Vatra Veche");
  EXPECT_EQ(ana.guild.tag, "VV");
  EXPECT_EQ(ana.guild.me, "ana#0") << "all characters of an account have her name";
  EXPECT_EQ(founder.kreds, 10'000);
  ion.body->level = 20, ion.body->kreds = 20'000;
  does(ion, "create", "vatra veche|ION");  // a name that looks alike: he has his kreds back
  EXPECT_EQ(ion.news(), Lines{"Numele e luat."});
  EXPECT_EQ(ion.body->kreds, 20'000);

  for (const char* name : {"Vătra Vèche|ION", "VATRAVECHE|ION", "Vаtra Veche|ION", "★★★|ION", "Alta|vV", "Alta|PULA", "Alta|Noua|VN"}) {  // the third has a Cyrillic letter
    does(ion, "create", name);
    EXPECT_EQ(ion.news().size(), 1u) << name;
    EXPECT_EQ(ion.body->kreds, 20'000) << name;
  }
  does(ion, "accept");  // nobody has asked him
  EXPECT_EQ(ion.guild.id, 0);
  EXPECT_EQ(ion.news(), Lines{"Invitația a expirat."});
  does(ana, "invite", "ION");
  EXPECT_EQ(ion.guild.asked, "Vatra Veche");
  does(ana, "invite", "ION");
  EXPECT_EQ(ana.news().back(), "ion n-a răspuns încă.");
  village.server.clock += 100;
  does(ana, "invite", "ION");
  EXPECT_EQ(ana.news().back(), "L-ai invitat pe ion în ghildă.") << "she may remind him";
  village.server.clock += 300;  // he fights, and reads of it afterwards
  does(ion, "accept");
  ASSERT_EQ(ion.guild.members.size(), 2u);
  does(ion, "kick", "ana#0");  // he may not, whatever his screen says
  does(ion, "promote", "ion#0");
  does(ion, "split");
  EXPECT_EQ(ana.guild.members.size(), 2u);
  village.server.services.need<Guilds>().pay(ana.guild.id, 101);
  does(ana, "split");
  village.settle([&] { return ion.body->kreds == 20'050; });
  EXPECT_EQ(ion.body->kreds, 20'050);
  EXPECT_EQ(ana.guild.bank, 1);
  Guilds& bankers = village.server.services.need<Guilds>();
  bankers.book.now.shares.clear();  // as in a backup that was put back: what is shared from now on still reaches everybody
  bankers.changed();
  bankers.pay(ana.guild.id, 99);
  does(ana, "split");
  village.settle([&] { return ion.body->kreds == 20'100; });
  EXPECT_EQ(ion.body->kreds, 20'100);
  ion.say("/g salut");
  EXPECT_EQ(ana.news().back(), "[VV] ion: salut");
  does(ion, "say", "past the filter");
  EXPECT_EQ(ana.news(), Lines{});
  does(ana, "promote", "ion#0");
  does(ana, "promote", "ion#0");
  EXPECT_EQ(ion.guild.rank, Council::LEADER);
  EXPECT_EQ(ana.guild.rank, Council::OFFICER);
  does(ion, "leave");
  EXPECT_EQ(ion.news().back(), "Nu mai ești în ghilda Vatra Veche.");
  EXPECT_EQ(ana.guild.rank, Council::LEADER);  // a guild is never without

  vlad.body->level = 20, vlad.body->kreds = 20'000;
  does(vlad, "create", "Straja|STR");
  ana.say("/razboi str");
  vlad.say("/razboi vv");
  ana.listen();
  EXPECT_EQ(ana.guild.war.tag, "STR");
  const Guilds& guilds = village.server.services.need<Guilds>();
  EXPECT_TRUE(guilds.at_war(ana.guild.id, vlad.guild.id));
  EXPECT_FALSE(village.server.fights->may_strike(*ana.body, *vlad.body)) << "never in the village";
  for (Friend* f : {&ana, &vlad}) f->body->put(village.server.world.ground.on_ground({-40, 0, 40}));
  EXPECT_TRUE(village.server.fights->may_strike(*ana.body, *vlad.body));
  for (int i = 0; i < 20; ++i) village.server.fights->player_fell(*ana.body, vlad.body);
  EXPECT_FALSE(guilds.at_war(ana.guild.id, vlad.guild.id));
  vlad.news();
  does(ana, "leave");
  EXPECT_EQ(guilds.book.now.guilds.size(), 1u);  // nobody was left
}

TEST(Company, FriendsSeeEachOtherComeIn) {
  VillageOfFriends village;
  Friend ana(village, "ana");
  ana.say("/prieten ion");
  ana.say("/prieten ION");
  ana.say("/prieten nimeni");
  EXPECT_EQ(ana.news(), (Lines{"ion e acum în lista ta de prieteni.", "ion e deja în lista ta de prieteni.", "Nu există niciun jucător cu numele „nimeni”."}));
  EXPECT_FALSE(ana.friends.rows.at(0).online);
  Friend ion(village, "ion");
  village.server.characters->begins(*ion.body);
  EXPECT_EQ(ana.news(), Lines{"Prietenul tău ion a intrat în joc."});
  ion.ask(c_social{"begins"});
  EXPECT_EQ(ana.news(), Lines{}) << "he can't say it himself";
  EXPECT_TRUE(ana.friends.rows.at(0).online);
  village.server.accounts->deleted("ion");
  ana.ask(c_social{"list"});
  EXPECT_TRUE(ana.friends.rows.empty());
}

TEST(Company, TheFilterHidesWhatItShouldAndNothingElse) {
  const struct { const char *said, *heard; } LINES[] = {
      {"hai pe jocul-meu.ro acum", "hai pe [link ascuns] acum"}, {"vezi https://x.y/z", "vezi [link ascuns]"}, {"WWW.ceva.com", "[link ascuns]"}, {"ești un IDI0T, Ioane", "ești un *****, Ioane"}, {"pr0$tule!", "********!"},
      {"VENIȚI TOȚI LA TITAN", "veniți toți la titan"}, {"what a f u n game", "what a f u n game"}};
  for (const auto& l : LINES) EXPECT_EQ(chat_filter::heard(l.said).text, l.heard);
  const struct { const char* said; bool stays; } OWN[] = {{"vezi ulmaro.ro/ajutor", true}, {"(https://www.ulmaro.ro)", true}, {"ULMARO.RO!", true}, {"hoti.com/ulmaro.ro", false}, {"ulmaro.ro.hoti.com", false},
                                                          {"https://ulmaro.ro@hoti.com", false}, {"ulmaro.ro/,hoti.com", false}, {"fals-ulmaro.ro", false}};
  for (const auto& o : OWN) EXPECT_EQ(chat_filter::heard(o.said, "ulmaro.ro").text.find("[link ascuns]") == std::string::npos, o.stays) << o.said;
  // These look bad and aren't.
  for (const char* line : {"Am prostit lupul.", "Scunthorpe și Penistone sunt orașe", "pulover de lână", "Pulberea de os", "am 3.5 kreds", "gata.merg la han", "Ion.Me duc", "ok...ro", "mui. te rog", "assassin class", "I passed the class", "Cocktail bar",
                           "fute-le... nu, furnicile", "OK!!!", "GG WP", "NU", "muierea lui Radu", "pizza", "Bitcoin", "shitake", "el e prostănac", "serverul merge prost azi", "o idee proastă", "e 12.30", "Mi-am făcut cont nou", "the learning curve is steep",
                           "Drumul are o curbă la pod", "A fost un accident nenorocit", "un han jegos, dar ieftin", "cacao cu lapte", "pulpă de porc la ceaun", "coajă de nucă", "Dick Whittington's cat", "my cockatrice pet", "He hits 5 times", "4 lupi, 3 urși și 1 vârcolac",
                           "bastard sword +9", "Essex și Sussex", "un bou de plug și o vacă", "hai la 5:30 p.m.", "Analiza e gata", "titan la 20:00, vin 3-4 oameni", "S-a încins fierul", "what a class act", "+5*2 la Aurel?", "Vin.Ia-mă și pe mine", "$5 or 3@2?", "păi... da, nu, poate",
                           "Futurist, dar frumos", "Sluturi? nu, fluturi"}) {
    const auto heard = chat_filter::heard(line);
    EXPECT_TRUE(heard.text == line && !heard.insult) << line << " -> " << heard.text;
  }
  // And these are.
  for (const char* line : {"esti un idiot", "Idiotule!", "IDIOȚI TOȚI", "ce cretin ești", "tâmpitule, pleacă", "t4mp1t", "hai sictir,prostule", "du-te-n pizda-mă-tii", "muie, fraiere", "m.u.i.e", "futu-ți calul", "FUTU-I!", "c@cat de joc", "curvă", "imbecilule", "you moron",
                           "f*u*c*k you", "what the fuck?!", "bullshit/lies", "5h1t", "stupid b1tch"})
    EXPECT_TRUE(chat_filter::heard(line).insult) << line << " -> " << chat_filter::heard(line).text;
  EXPECT_EQ(chat_filter::heard("idiot,hai la titan").text, "*****,hai la titan");
}

namespace {
void sit(Friend& f) {
  f.body->put(f.village.server.world.ground.on_ground({float(inn::TABLES[0].x), 0, float(inn::TABLES[0].y + 2)}));
  f.ask(c_tg{.what = "sit", .text = "table"});
}

std::string games(Friend& f) {  // who has won how many
  f.ask(c_tg{.what = "ranks"});
  std::string all;
  for (const auto& r : f.ranks.rows) all += phrase("%s %d/%d ", r.name, r.won, r.games);
  return all;
}
}  // namespace

TEST(Company, AGameAtTheInnIsWonOnce) {
  VillageOfFriends village;
  Friend ana(village, "ana"), ion(village, "ion");
  sit(ana), sit(ion);
  const auto next = [&]() -> Friend& {
    ana.listen(), ion.listen();
    return ana.table.turn == ana.table.seat ? ana : ion;
  };
  for (int i = 0; i < 2000; ++i) {
    Friend& f = next();
    if (f.table.won >= 0) break;
    f.ask(house_plays(f.table));
  }
  Friend& winner = next();
  ASSERT_EQ(winner.table.won, winner.table.seat);
  for (int i = 0; i < 3; ++i) winner.ask(c_tg{.what = "roll"});  // it is still his turn while the board is shown
  EXPECT_EQ(games(ana), &winner == &ana ? "ana 1/1 ion 0/1 " : "ion 1/1 ana 0/1 ");
}

TEST(Company, WhoLeavesAGameAtTheInnHasLostIt) {
  VillageOfFriends village;
  Friend ana(village, "ana"), ion(village, "ion");
  const auto pass = [&](double seconds) { for (double t = 0; t < seconds; t += 0.1) village.turn(0.1); };
  sit(ana);
  ana.ask(c_tg{.what = "start"});
  EXPECT_TRUE(ana.table.live);
  ana.ask(c_tg{.what = "leave"});
  EXPECT_EQ(ana.table.game, "");
  EXPECT_EQ(games(ana), "ana 0/1 ") << "also when only the house stays";

  sit(ana), sit(ion);
  ana.listen();
  EXPECT_TRUE(ana.table.live);
  ana.ask(c_tg{.what = "leave"});
  ion.news();
  pass(150);  // ion sleeps over two turns
  EXPECT_EQ(ion.news(), Lines{"Ai pierdut jocul de la han: Hangița ți-a luat locul."});
  EXPECT_EQ(ion.table.game, "") << "he doesn't look at a game that goes on without him";
  EXPECT_EQ(games(ana), "ion 0/1 ana 0/2 ");
  village.server.accounts->deleted("ana");
  EXPECT_EQ(games(ion), "ion 0/1 ");
}

TEST(Company, ADuelTakesNothingFromAnybody) {
  VillageOfFriends village;
  Friend ana(village, "ana"), ion(village, "ion"), vlad(village, "vlad");
  const Fights& fights = *village.server.fights;
  Player &a = *ana.body, &i = *ion.body;
  const auto pass = [&](double seconds) { for (double t = 0; t < seconds; t += 1 / 60.0) village.turn(); };
  for (Friend* f : {&ana, &ion, &vlad}) f->body->put(village.server.world.ground.on_ground({-30, 0, 40}));  // where nobody heals by resting
  a.hp = 150;
  ana.say("/duel vlad");
  vlad.ask(c_pvp{false});
  ana.say("/duel ION");
  EXPECT_EQ(ion.news(), Lines{"duel? ana"});
  EXPECT_EQ(ana.news(), (Lines{"L-ai provocat pe vlad la duel.", "vlad nu vrea duelul.", "L-ai provocat pe ion la duel."}));
  ion.ask(c_pvp{true});
  pass(1);
  ana.listen();
  EXPECT_EQ(ana.sides.foes, std::vector<i64>{i.id});
  EXPECT_FALSE(fights.may_strike(a, i)) << "they are still counting";
  pass(2.2);
  EXPECT_TRUE(fights.may_strike(a, i));
  EXPECT_FALSE(fights.may_strike(*vlad.body, i)) << "nobody meddles";
  i.take_damage(0, nullptr);
  const i64 wound = i.max_hp - i.hp;
  i.afflict(Affliction::POISON, 9, 10, &a);
  a.afflict(Affliction::POISON, 9, 10, nullptr);
  pass(1.1);
  EXPECT_EQ(i.max_hp - i.hp, wound + 4);
  i.take_damage(1'000'000, &a);
  EXPECT_TRUE(i.downed);
  i.take_damage(1'000'000, nullptr);
  EXPECT_FALSE(i.dead) << "whoever is beaten can't be hurt";
  pass(0.3);
  EXPECT_FALSE(i.downed);
  EXPECT_EQ(i.max_hp - i.hp, wound) << "what others did to him stays";
  EXPECT_FALSE(i.conditions.on(Condition::POISONED));
  EXPECT_LT(village.server.clock - i.hurt_at, 2);
  EXPECT_EQ(a.hp, 146);
  EXPECT_TRUE(a.conditions.on(Condition::POISONED));
  EXPECT_LT(a.hurt_at, 0) << "it was no danger";
  a.conditions.end(Condition::POISONED);
  EXPECT_FALSE(fights.may_strike(a, i));
  ana.listen();
  EXPECT_TRUE(ana.sides.over());
  EXPECT_EQ(ana.news(), Lines{"Ai învins: ion."});

  i.hurt_at = -100;
  ion.say("/duel ana");
  ana.ask(c_pvp{true});
  pass(3.2);
  i.put(i.position() + vec3(60, 0, 0));  // who runs has lost
  pass(0.3);
  EXPECT_EQ(ana.news().back(), "Ai învins: ion.");
}

TEST(Company, TheArenaMatchesAndRatesItsFighters) {
  using Groups = std::vector<i64>;
  const struct { Groups waiting; size_t size; Groups first, second; } ROWS[] = {
      {{0}, 1, {}, {}}, {{0, 0}, 1, {0}, {1}}, {{7, 7, 0}, 1, {0}, {2}},  // a group never fights itself
      {{0, 0, 7, 7, 8, 8}, 3, {0, 2, 3}, {1, 4, 5}}, {{7, 7, 8, 8, 9, 9}, 3, {}, {}}, {{7, 7, 7, 7, 0, 0, 0}, 3, {0, 1, 2}, {4, 5, 6}}};
  for (const auto& row : ROWS) {
    const auto sides = arena::pair_up(row.waiting, row.size).value_or(arena::Sides());
    EXPECT_EQ(Groups(sides[0].begin(), sides[0].end()), row.first);
    EXPECT_EQ(Groups(sides[1].begin(), sides[1].end()), row.second);
  }
  VillageOfFriends village;
  Friend ana(village, "ana"), ion(village, "ion");
  const auto pass = [&](double seconds) { for (double t = 0; t < seconds; t += 1 / 60.0) village.turn(); };
  ana.body->put(village.server.world.ground.on_ground({-40, 0, 30}));
  const vec3 was = ana.body->position();
  ana.body->hp = 77;
  ana.body->mount = "cal";
  ion.body->shelter_until = village.server.clock + 60;  // he has just come in
  ana.say("/arena");
  ion.say("/arena 1");
  pass(1);
  EXPECT_NEAR(distance(ana.body->position(), ion.body->position()), arena::APART, 0.5);
  EXPECT_EQ(ana.body->hp, ana.body->max_hp);
  EXPECT_EQ(ana.body->mount, "");
  EXPECT_TRUE(village.server.fights->duels.first(*ana.body));
  pass(3);
  ion.body->take_damage(10, ana.body);
  EXPECT_LT(ion.body->hp, ion.body->max_hp) << "nothing shelters him here";
  ana.ask(c_back{});
  EXPECT_EQ(ana.news().back(), "Nu poți schimba personajul în luptă (așteaptă câteva clipe).") << "nobody gets out of it without losing";
  ana.body->put(ana.body->position() + vec3(0, 0, 14));  // out of the ring
  pass(0.3);
  EXPECT_LT(distance(ana.body->position(), was), 1);
  EXPECT_EQ(ana.body->hp, 77);
  EXPECT_EQ(ion.body->pockets.of<arena::Record>().rating, 1016);
  ana.news();
  ana.say("/arena top");
  EXPECT_EQ(ana.news(), Lines{"Arena: 1. ion 1016 · 2. ana 984"});

  ana.say("/arena"), ion.say("/arena");  // whose link ends has lost, and stands where he came from
  pass(4);
  ion.body->take_damage(100, &*ana.body);
  EXPECT_LT(ion.body->hp, ion.body->max_hp);
  village.server.characters->leaving.add([&](Player& p) {
    EXPECT_EQ(p.hp, p.max_hp);
    EXPECT_GT(distance(p.position(), ana.body->position()), arena::REACH);
  });
  village.server.gone(ion.body->id);
  EXPECT_FALSE(ion.body);
  pass(0.3);
  EXPECT_EQ(ana.news().back(), "Arena: 1001 puncte (+17).");
  village.server.accounts->forgotten("ion#0");
  ana.say("/arena top");
  EXPECT_EQ(ana.news(), Lines{"Arena: 1. ana 1001"});
}

TEST(Company, OnesOwnGroupIsNoFoeInTheArena) {
  VillageOfFriends village;
  Friend ana(village, "ana"), ion(village, "ion"), vlad(village, "vlad");
  ana.ask(c_group{"invite", "ion"}), ion.ask(c_group{"accept"});
  ana.say("/arena"), ion.say("/arena");
  const char* told = "Cei dintr-un grup luptă în arenă de aceeași parte: mai e nevoie de cineva din afara lui.";
  EXPECT_EQ(ana.news().back(), told);
  EXPECT_EQ(ion.news().back(), told);
  vlad.say("/arena");
  for (int i = 0; i < 60; ++i) village.turn();
  EXPECT_TRUE(village.server.fights->duels.first(*vlad.body));
}

TEST(Company, NobodyIsCalledFromAGameAtTheInnToTheArena) {
  VillageOfFriends village;
  Friend ana(village, "ana"), ion(village, "ion");
  const auto fights = [&] {
    for (int i = 0; i < 60; ++i) village.turn();
    return village.server.fights->duels.first(*ana.body);
  };
  ana.say("/arena");
  sit(ana);
  ana.ask(c_tg{.what = "start"});
  ion.say("/arena");
  EXPECT_FALSE(fights());
  ana.ask(c_tg{.what = "leave"});
  EXPECT_TRUE(fights());
}

TEST(Company, InTheArenaASideFightsOnUntilAllOfItAreBeaten) {
  VillageOfFriends village;
  std::vector<std::unique_ptr<Friend>> all;
  for (const char* name : {"ana", "ion", "vlad", "dan", "eva", "geo"}) {
    all.push_back(std::make_unique<Friend>(village, name));
    all.back()->say("/arena 3");
  }
  const auto pass = [&](double seconds) { for (double t = 0; t < seconds; t += 1 / 60.0) village.turn(); };
  pass(4);
  Player& ana = *all[0]->body;
  std::vector<Player*> foes;
  village.server.fights->enemies(ana, foes);
  ASSERT_EQ(foes.size(), 3u);
  EXPECT_TRUE(groups::allied(*foes[0], *foes[1])) << "who fights together heals each other";
  for (Player* foe : foes) {
    EXPECT_TRUE(village.server.fights->duels.first(*foe));
    foe->take_damage(1'000'000, &ana);
    EXPECT_TRUE(foe->downed);
    foe->take_damage(1'000'000, nullptr);
    pass(0.3);
    EXPECT_FALSE(foe->dead);
  }
  for (const auto& f : all) {
    EXPECT_TRUE(f->body->alive());
    EXPECT_FALSE(village.server.fights->duels.first(*f->body));
    EXPECT_EQ(f->body->pockets.of<arena::Record>().rating, std::find(foes.begin(), foes.end(), f->body) == foes.end() ? 1016 : 984);
  }
}

TEST(Company, InTheRiftEverybodyIsAFoeButOnesOwn) {
  VillageOfFriends village;
  Friend ana(village, "ana"), ion(village, "ion", "10.0.0.2"), vlad(village, "vlad");
  Player &a = *ana.body, &b = *ion.body, &c = *vlad.body;
  const vec3 rift = village.server.world.ground.on_ground({float(war_zone::CENTRE.x), 0, float(war_zone::CENTRE.y)}), outside = rift + vec3(45, 0, 0);
  const struct { i64 level; const char *his, *hers; vec3 at; bool strikes; } ROWS[] = {
      {15, "", "", rift, true}, {14, "", "", rift, false}, {15, "runa", "neon", rift, true}, {15, "runa", "runa", rift, false}, {15, "runa", "", rift, true}, {40, "runa", "neon", outside, false}};
  a.level = 30;
  for (const auto& row : ROWS) {
    b.level = row.level;
    a.pockets.of<Faction>().key = row.hers, b.pockets.of<Faction>().key = row.his;
    a.put(rift), b.put(row.at);
    EXPECT_EQ(village.server.fights->may_strike(a, b), row.strikes) << row.level << row.his << row.hers;
    EXPECT_EQ(village.server.fights->may_strike(b, a), row.strikes);
  }
  b.put(rift);
  a.pockets.of<Faction>() = b.pockets.of<Faction>() = {};
  c.level = 30;
  c.put(rift);
  ana.say("/duel ion");
  ion.ask(c_pvp{true});
  EXPECT_FALSE(village.server.fights->may_strike(a, b)) << "they are still counting";
  EXPECT_TRUE(village.server.fights->may_strike(c, a)) << "a duel there shelters nobody";
  EXPECT_TRUE(village.server.fights->may_strike(a, c));
  b.put(rift + vec3(60, 0, 0));
  for (int i = 0; i < 20; ++i) village.turn();
  b.put(rift);
  c.put(outside);
  ana.news(), ion.news(), vlad.news();
  a.level = 29;
  ana.say("/factiune neon");
  ion.say("/factiune runa");
  vlad.say("/f tainic");
  EXPECT_EQ(vlad.news(), Lines{"Nu ești în nicio facțiune (F4)."});
  ana.news(), ion.news();
  ion.say("/f tainic");
  EXPECT_EQ(ion.news(), Lines{"[Runa] ion: tainic"});
  EXPECT_EQ(b.kreds, factions::GIFT);
  EXPECT_TRUE(has_perk(b, "runa"));
  for (const char* heard : {"L-ai doborât pe ion (+1 glorie).", "L-ai doborât pe ion."}) {  // the same one brings glory once
    b.dead = false;
    b.hp = 1;
    b.take_damage(1000, &a);
    EXPECT_TRUE(b.dead);
    EXPECT_EQ(ana.news().at(0), heard);
    EXPECT_EQ(ion.news().at(0), "Te-a doborât ana. Te întorci în sat.");
  }
  ana.ask(c_fac{"info"});
  EXPECT_EQ(ana.faction.glory, 1);
  EXPECT_EQ(ana.faction.streak, 1);
  EXPECT_EQ(ana.faction.score["neon"], 1);
  EXPECT_EQ(ana.faction.n["runa"], 1);
  village.server.accounts->forgotten("ion#0");
  ana.ask(c_fac{"info"});
  EXPECT_EQ(std::pair(ana.faction.n["runa"], ana.faction.n["neon"]), std::pair(i64(0), i64(1))) << "a character who is no more belongs to nobody";
}

/// Each line of cases/company.json: what goes in and what comes out.
TEST(Company, FactionsAndRatingsFollowTheWorkedCases) {
  const Value cases = *from_json(read_file("tests/cases/company.json").text);
  ASSERT_FALSE(cases.list().empty());
  for (const Value& c : cases.list()) {
    SCOPED_TRACE(to_json(c));
    const Value &in = c["in"], &out = c["out"];
    const std::string rule = c["rule"].text();
    if (rule == "faction_join") {
      factions::Joining who{in["level"].whole(), in["faction"].text(), in["seconds"].whole(), in["kreds"].whole(), in["glory"].whole(), {}, in["to"].text()};
      for (const auto& [key, count] : in["n"].map()) who.members[key] = count.whole();
      const factions::Answer a = factions::join(who);
      EXPECT_EQ(a.refused, out["says"].text());
      if (a.refused.empty()) EXPECT_EQ(std::tuple(a.pays, a.gift, a.glory), std::tuple(out["pays"].whole(), out["gift"].whole(), out["glory"].whole()));
    } else if (rule == "faction_xp") {
      const List& at = in["at"].list();
      EXPECT_NEAR(factions::xp_factor(in["level"].whole(), {at[0].real(), 0, at[1].real()}, in["won"].flag()), out.real(), 1e-9);
    } else {
      EXPECT_EQ(rule, "arena_rating");
      EXPECT_EQ(arena::rated(in["own"].whole(), in["own"].real(), in["theirs"].real(), in["result"].real()), out.whole());
    }
  }
}
