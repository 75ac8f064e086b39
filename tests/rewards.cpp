// What players are given: each day, for friends, and by monsters.
#include <gtest/gtest.h>
#include <fstream>
#include <thread>
#include "engine/base/clock.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/fight/fights.h"
#include "game/fight/monster/monster.h"
#include "game/fight/monster/spawns.h"
#include "game/hub/main.h"
#include "game/hub/messages.h"
#include "game/people/player/player.h"
#include "game/people/player/progress.h"
#include "game/people/player/progression.h"
#include "game/things/items/materials.h"
#include "game/things/loot/lying.h"
#include "game/things/loot/odds.h"
#include "game/things/rewards/rewards.h"
#include "game/things/runes/runes.h"
#include "game/things/items/price.h"
#include "support/direct.h"
#include "support/meadow.h"
#include "support/folder.h"

namespace {
constexpr i64 DAY = 86400, NOON = 1'800'007'200;  // 2027-01-15, 10:00 UTC
using Lines = std::vector<std::string>;

Task<> sign_up(Accounts& accounts, std::string name, std::string email) {
  const std::string why = co_await accounts.create_hashed(name, std::string(32, 'a'), std::string(64, 'b'), 1000, 1, email);
  EXPECT_EQ(why, "");
}
Task<> end_account(Accounts& accounts, std::string name) {
  const bool gone = co_await accounts.delete_account(name);
  EXPECT_TRUE(gone);
}
Task<> come(Characters& characters, Peer peer, std::string name, i64 slot, bool fresh, std::string revision) {
  const bool in = co_await characters.enter(peer, name, slot, fresh ? std::optional(Characters::Fresh{"om", "mag"}) : std::nullopt, revision);
  EXPECT_TRUE(in);
}

struct Valley {
  Direct* peers = new Direct;
  Main server;
  explicit Valley(const Folder& folder) : server({"--server", "--nomobs"}, folder.path) {
    server.build();
    EXPECT_EQ(server.serve(std::unique_ptr<Peers>(peers)), "");
    rewards().now = [this] { return now; };
    for (const char* name : {"ana", "ion", "vlad"})
      if (!server.accounts->exists(name)) server.accounts->tasks.run(sign_up(*server.accounts, name, name + std::string("@sat.ro")));
    settle();
  }
  ~Valley() { server.stop(); }
  i64 now = NOON;
  Rewards& rewards() { return server.services.need<Rewards>(); }
  void settle() {  // until the disk has everything, and who waited for it knows
    for (int i = 0; i < 40; ++i) {
      server.data.wait();
      server.deliver();
      server.step(1 / 60.0);
      server.frame(1 / 60.0);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }
};

/// Somebody in the game, as long as this lives.
struct Guest {
  Valley& village;
  std::unique_ptr<Direct> peers;
  Calls calls{TO_SCREEN};
  Ref<Player> body;
  i64 day = 0;   // of the gift that he was told of
  Lines notes;

  Guest(Valley& v, const char* name, i64 slot = 0) : village(v), peers(v.peers->link()) {
    calls.through(peers.get());
    calls.on<s_daily>([this](Peer, const s_daily& m) { day = m.day; });
    calls.on<s_note>([this](Peer, const s_note& m) { notes.push_back(m.text); });
    v.settle();
    Main& server = v.server;
    server.characters->tasks.run(come(*server.characters, peers->me(), name, slot, !server.accounts->has_character(name, slot), server.accounts->revision(name)));
    v.settle();
    body = server.player(peers->me());
    listen();
  }
  ~Guest() {
    if (!body) return;
    village.server.characters->save(*body);
    village.server.characters->take_out(*body);
    village.settle();
  }
  void listen() { for (Peers::Event e; peers->next(e);) if (e.kind == Peers::Event::SAID) calls.take(e.peer, e.data); }
};
Value book(const Folder& folder) { return from_json(read_file(folder.path / "rewards.json").text).value_or(Value()); }

Task<> use_code(Rewards& rewards, std::string account, std::string code, std::string expected) {
  const std::string text = co_await rewards.invited(account, code);
  EXPECT_EQ(text, expected);
}
}  // namespace

TEST(Rewards, AGiftForEachDayAndAccount) {
  Folder folder;
  Valley village(folder);
  const struct { i64 after, slot, day, kreds, stones; } ENTRIES[] = {
      {0, 0, 1, 450, 0}, {DAY / 4, 1, 0, 450, 0}, {DAY, 0, 2, 450, 0}, {DAY, 0, 3, 450, 2}, {2 * DAY, 0, 1, 900, 2},
      {DAY, 0, 2, 900, 2}, {DAY, 0, 3, 900, 4}, {DAY, 0, 4, 2240, 4}, {DAY, 0, 5, 2240, 4}, {DAY, 0, 6, 2240, 4}, {DAY, 0, 7, 5600, 9}, {DAY, 0, 1, 6050, 9},
      {-DAY, 0, 0, 6050, 9}, {DAY, 0, 0, 6050, 9}, {DAY, 0, 2, 6050, 9}};  // the machine's clock was wrong for a while
  i64 at_first = -1;
  for (const auto& e : ENTRIES) {
    SCOPED_TRACE(phrase("after %d, day %d", e.after, e.day));
    village.now += e.slot ? 0 : e.after;  // another character on the same day
    Guest ana(village, "ana", e.slot);
    ASSERT_TRUE(ana.body);
    EXPECT_EQ(ana.day, e.day);
    if (e.slot) continue;
    if (at_first < 0) at_first = ana.body->kreds - e.kreds;
    EXPECT_EQ(ana.body->kreds - at_first, e.kreds);
    EXPECT_EQ(ana.body->bag.mats["piatra"], e.stones);
    if (e.day) EXPECT_EQ(book(folder)["daily"]["ana"]["streak"].whole(), e.day);
  }
  EXPECT_EQ(book(folder)["daily"]["ana"]["total"].whole(), 12);
}

TEST(Rewards, GiftsComeAlsoAfterTheClockWasAhead) {
  Folder folder;
  for (const i64 ahead : {30 * DAY, i64(0)}) {
    Valley village(folder);
    village.now += ahead;
    Guest ana(village, "ana");
    EXPECT_EQ(ana.day, 1);
    const i64 had = ana.body->kreds;
    village.rewards().give("ana", {.kreds = 25'000}, "");
    village.settle();
    EXPECT_EQ(ana.body->kreds - had, 25'000);
  }
}

TEST(Rewards, TheDayTurnsAtRomanianMidnight) {
  const struct { Date utc; const char* there; } CASES[] = {
      {{2027, 1, 15, 21, 59, 59}, "2027-01-15 23:59:59"}, {{2027, 1, 15, 22, 0, 0}, "2027-01-16 00:00:00"}, {{2027, 7, 1, 21, 0, 0}, "2027-07-02 00:00:00"},
      {{2027, 3, 28, 0, 59, 59}, "2027-03-28 02:59:59"},  {{2027, 3, 28, 1, 0, 0}, "2027-03-28 04:00:00"},  {{2027, 10, 31, 0, 59, 59}, "2027-10-31 03:59:59"},
      {{2027, 10, 31, 1, 0, 0}, "2027-10-31 03:00:00"}};
  for (const auto& c : CASES) EXPECT_EQ(date_text(romanian_date(unix_of(c.utc))), c.there);
}

TEST(Rewards, WhateverTheDiskKeepsNothingIsGivenTwiceOrLost) {
  Folder folder;
  i64 kreds = 0;
  {
    Valley village(folder);
    Guest ana(village, "ana");
    kreds = ana.body->kreds;
  }
  std::filesystem::remove(folder.path / "rewards.json");  // as if the power had failed between the two files
  {
    Valley village(folder);
    Guest ana(village, "ana");
    EXPECT_EQ(ana.body->kreds, kreds);
    EXPECT_EQ(book(folder)["daily"]["ana"]["streak"].whole(), 1);
  }
  for (const bool has_it : {true, false}) {  // the power failed after he had it, or before; then another character of his comes
    i64 number = 0;
    {
      Valley village(folder);
      Guest ana(village, "ana");
      number = ana.body->pockets.of<GiftsGiven>().number;
    }
    const Value daily = book(folder)["daily"];
    const List waiting{Map{{"r", Map{{"kreds", 450}}}, {"day", 1}, {"slot", 0}, {"n", number + !has_it}}};
    std::ofstream(folder.path / "rewards.json") << to_json(Map{{"daily", daily}, {"pending", Map{{"ana", waiting}}}});
    Valley village(folder);
    { Guest other(village, "ana", 1); EXPECT_EQ(other.day, 0); }
    Guest ana(village, "ana");
    EXPECT_EQ(ana.day, has_it ? 0 : 1);
    EXPECT_EQ(ana.body->kreds, kreds + (has_it ? 0 : 450));
  }
  std::ofstream(folder.path / "rewards.json") << "{\"daily\": {\"ana\"";
  {
    Valley village(folder);
    village.now += DAY;
    Guest ana(village, "ana");
    EXPECT_EQ(ana.day, 0);
  }
  EXPECT_EQ(read_file(folder.path / "rewards.json").text, "{\"daily\": {\"ana\"");
}

TEST(Rewards, FriendsBringAPackToBothOnce) {
  Folder folder;
  Valley village(folder);
  Rewards& rewards = village.rewards();
  village.now = unix_seconds();
  EXPECT_EQ(Rewards::code_of("Ana"), Rewards::code_of("ana"));
  const std::string code = Rewards::code_of("ana");
  const auto use = [&](const char* who, std::string with, std::string expected) {
    rewards.tasks.run(use_code(rewards, who, std::move(with), std::move(expected)));
    village.settle();
  };
  use("ion", "NIMENI", "Codul acesta nu există.");
  use("ana", code, "Nu-ți poți folosi propriul cod.");
  village.now += 9 * DAY;
  use("ion", code, "Codul se poate folosi doar în primele 7 zile de la crearea contului.");
  village.now -= 9 * DAY;
  use("ion", " " + lower(code) + " ", "Gata: ana te-a invitat. Când un personaj de-al tău ajunge la nivelul 20, primiți amândoi un pachet de bun venit.");
  use("ion", code, "Ai folosit deja un cod de invitație.");

  i64 before = 0;
  { Guest ana(village, "ana"); before = ana.body->bag.mats["forge_guard"]; }
  {
    Guest ion(village, "ion");
    const auto rise_to = [&](i64 level) {
      while (ion.body->level < level) {
        ion.body->xp = progression::threshold(ion.body->level);
        progress::gain(*ion.body, 1, 0, ion.body->level);
      }
      village.settle();
    };
    ion.body->level = 18;
    rise_to(19);
    EXPECT_EQ(ion.body->bag.mats["forge_guard"], 0);
    rise_to(20);
    rise_to(24);
    EXPECT_EQ(ion.body->bag.mats["forge_guard"], 2);
  }
  EXPECT_EQ(book(folder)["pending"]["ana"].list().size(), 1u);
  for (int entry = 0; entry < 2; ++entry) {
    Guest ana(village, "ana");
    EXPECT_EQ(ana.body->bag.mats["forge_guard"], before + 2);
  }
  EXPECT_TRUE(book(folder)["pending"].map().empty());
  EXPECT_EQ(book(folder)["count"]["ana"].whole(), 1);

  rewards.give("ana", {.kreds = 500}, "");
  village.server.accounts->tasks.run(end_account(*village.server.accounts, "ana"));
  village.settle();
  for (const char* what : {"pending", "count", "daily"}) EXPECT_TRUE(book(folder)[what]["ana"].none()) << "whoever takes the name has none of it: " << what;
}

TEST(Rewards, AMonstersCardTellsWhatItLeaves) {
  constexpr int DEATHS = 3000;
  Folder folder;
  Valley village(folder);
  Guest ana(village, "ana");
  Player& p = *ana.body;
  Lying& lying = village.server.services.need<Lying>();
  const struct { const char* kind; int level; } CASES[] = {{"wolf", 3}, {"wolfking", 40}, {"d77_worm", 90}, {"ro_strigoi", 60}};
  for (const auto& c : CASES) {
    const Spawn spawn{.kind = &kind_of(c.kind), .at = p.position(), .level = c.level};
    Monster& m = village.server.monsters.join(std::make_unique<Monster>(village.server, spawn, i64(village.server.monsters.size())));
    const LootOdds odds = LootOdds::of(c.kind, m.level, m.rank, p.klass);
    ASSERT_FALSE(odds.materials.empty());
    std::map<std::string_view, int> found;
    int things = 0;
    for (int i = 0; i < DEATHS; ++i) {
      p.bag.mats.clear();
      const size_t lay = lying.all().size();
      village.server.fights->monster_fell(m, &p);
      things += lying.all().size() > lay;
      for (auto& [key, n] : p.bag.mats) if (n) ++found[items::material(key)->key];
    }
    const auto close = [&](int times, double chance, std::string_view what) {
      EXPECT_NEAR(double(times) / DEATHS, chance, 0.001 + 4.5 * std::sqrt(chance * (1 - chance) / DEATHS)) << c.kind << " " << what;
    };
    close(things, odds.any_thing, "things");
    for (const auto& [row, chance] : odds.materials) close(found[row->key], chance, row->key);
    for (const auto& [any, chance] : odds.signs) for (const runes::Engraving* sign : any) close(found[sign->material], chance / double(any.size()), sign->material);
  }
}

TEST(Price, IsTakenWholeOrNotAtAll) {
  Meadow meadow;
  Player& p = meadow.fighter();
  const Price price{.kreds = 500, .mats = {{"fier", 3}, {"cip", 1}}};
  p.kreds = 499;
  p.bag.mats["fier"] = 5;
  EXPECT_EQ(price.lacks(p).has, 499);
  p.kreds = 500;
  const Price::Lack lack = price.lacks(p);
  EXPECT_EQ(std::tuple(lack.what, lack.needs, lack.has), std::tuple(std::string_view("Microcip"), 1, 0));
  EXPECT_FALSE(price.take(p));
  EXPECT_EQ(std::pair(p.kreds, p.bag.held("fier")), std::pair(i64(500), i64(5)));
  p.bag.mats["cip"] = 1;
  EXPECT_TRUE(price.take(p));
  EXPECT_EQ(std::tuple(p.kreds, p.bag.held("fier"), p.bag.held("cip")), std::tuple(0, 2, 0));
  price.give_back(p);
  EXPECT_TRUE(price.take(p));

  Reward{.xp = 400, .kreds = 10, .purse = 5, .mats = {{"cip", 2}}}.give(p);
  EXPECT_EQ(std::tuple(p.level, p.kreds, p.bag.held("cip"), p.kills), std::tuple(2, 15, 2, 0)) << "a level, and no kill";

  std::fill(p.bag.inv.begin(), p.bag.inv.end(), "w_iron");
  p.bag.inv[5].clear();
  EXPECT_FALSE((Reward{.things = {"sn_shield", "fa_hammer"}}.fits(p)));
  const Reward shield{.things = {"sn_shield"}};
  ASSERT_TRUE(shield.fits(p));
  shield.give(p);
  EXPECT_EQ(p.bag.inv[5], "sn_shield");
}

namespace {
struct Stall {
  i64 left = 0;
  static void fields(auto& r, auto&& f) { f("left", r.left, 0, 99); }
};
struct Street {
  i64 next = 1;
  std::vector<Stall> stalls;
  static void fields(auto& r, auto&& f) { f("next", r.next); f("stalls", r.stalls); }
};
}  // namespace
TEST(Book, KeepsWhatCanBeReadOfEachRowAndAllThatStoodThere) {
  Folder folder;
  const std::string text = R"([{"left":3},{"left":"many"},7])";
  std::ofstream(folder.path / "stalls.json") << text;
  std::ofstream(folder.path / "stall.json") << text;
  Valley village(folder);
  const auto& stalls = village.server.services.make<Book<std::vector<Stall>>>(village.server, "stalls.json");
  ASSERT_EQ(stalls.now.size(), 2u);
  EXPECT_EQ(stalls.now[0].left, 3);
  EXPECT_FALSE(stalls.closed());
  EXPECT_TRUE(village.server.services.make<Book<Stall>>(village.server, "stall.json").closed()) << "a list isn't what this book is";
  village.settle();
  int copies = 0;
  for (const auto& file : std::filesystem::directory_iterator(folder.path))
    copies += file.path().filename().string().starts_with("stalls.json.") && read_file(file.path()).text == text;
  EXPECT_EQ(copies, 1);
}
TEST(Book, IsNoneOfAnotherKind) {
  Folder folder;
  const struct { const char* text; bool closed; } FILES[] = {{R"({"guilds":{"1":{"left":2}},"next":2})", true}, {"{}", false}, {R"({"left":2,"next":2})", false}};
  for (const auto& f : FILES) {
    std::ofstream(folder.path / "stall.json") << f.text;
    Valley village(folder);
    EXPECT_EQ(village.server.services.make<Book<Stall>>(village.server, "stall.json").closed(), f.closed) << f.text;
  }
  std::ofstream(folder.path / "street.json") << FILES[0].text;
  Valley village(folder);
  EXPECT_TRUE(village.server.services.make<Book<Street>>(village.server, "street.json").closed()) << "many books have a next number";
}
TEST(Book, KeepsWhatANewerProgramWrote) {
  Folder folder;
  std::ofstream(folder.path / "stalls.json") << R"({"ana":{"left":3,"roof":"red"},"ion":{"left":1,"roof":"blue"}})";
  Valley village(folder);
  auto& stalls = village.server.services.make<Book<std::map<std::string, Stall>>>(village.server, "stalls.json");
  ASSERT_FALSE(stalls.closed());
  stalls.now["ana"].left = 4;
  stalls.now.erase("ion");
  village.server.accounts->deleted("ion");
  stalls.now["ion"].left = 5;  // somebody else of this name
  stalls.changed();
  village.settle();
  EXPECT_EQ(from_json(read_file(folder.path / "stalls.json").text), from_json(R"({"ana":{"left":4,"roof":"red"},"ion":{"left":5}})"));
}
TEST(Book, NoOlderTextComesOverWhatChangedWithACharacter) {
  Folder folder;
  Valley village(folder);
  Guest ana(village, "ana");
  auto& stall = village.server.services.make<Book<Stall>>(village.server, "stall.json");
  const auto changes_while_workers_are_busy = [&] {  // so its text comes late
    for (int i = 0; i < 2; ++i) village.server.workers.run([] { return std::this_thread::sleep_for(std::chrono::milliseconds(20)), true; });
    stall.changed();
  };
  stall.now.left = 2;
  changes_while_workers_are_busy();
  stall.now.left = 1;
  ana.body->kreds = 777;
  Later<bool> kept = stall.changed_with({&*ana.body});
  village.settle();
  EXPECT_TRUE(kept.take());
  const auto on_disk = [&](const char* file) { return from_json(read_file(folder.path / file).text).value_or(Value()); };
  EXPECT_EQ(std::pair(on_disk("stall.json")["left"].whole(), on_disk("characters/ana.json")["yang"].whole()), std::pair(i64(1), i64(777)));
  ana.body->account = "nobody";  // it was deleted while she bought something
  changes_while_workers_are_busy();
  stall.now.left = 0;
  kept = stall.changed_with({&*ana.body});
  village.settle();
  EXPECT_TRUE(kept.take());
  EXPECT_EQ(on_disk("stall.json")["left"].whole(), 0);
}
TEST(Book, ALongOneIsNotWrittenAnewForEachChange) {
  Folder folder;
  Valley village(folder);
  auto& tales = village.server.services.make<Book<std::map<std::string, std::string>>>(village.server, "tales.json");
  for (int i = 0; i < 600; ++i) tales.now[std::to_string(i)] = std::string(4000, 'a');
  const auto changes = [&](const char* news) { tales.now["0"] = news, tales.changed(); };
  const auto has = [&](const char* news, int patience) {
    for (int i = 0; i < patience; ++i) {
      village.settle();
      if (read_file(folder.path / "tales.json").text.find(news) != std::string::npos) return true;
    }
    return false;
  };
  changes("first");
  EXPECT_TRUE(has("first", 100));
  changes("second");
  EXPECT_FALSE(has("second", 1)) << "the first was written a moment ago";
  EXPECT_TRUE(has("second", 100));
}
