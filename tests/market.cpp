// The village's market: who gets what, and that nothing is lost or doubled whenever the server ends.
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>
#include <csignal>
#include <set>
#include <thread>
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/hub/main.h"
#include "game/hub/messages.h"
#include "game/people/player/perks.h"
#include "game/people/player/player.h"
#include "game/people/player/reached.h"
#include "game/things/market/market.h"
#include "game/things/rewards/rewards.h"
#include "support/direct.h"
#include "support/folder.h"

namespace {
constexpr const char* PEOPLE_HERE[] = {"ana", "ion", "vlad"};

Task<> sign_up(Accounts& accounts, std::string name) {
  const std::string why = co_await accounts.create_hashed(name, std::string(32, 'a'), std::string(64, 'b'), 1000, 1, name + "@sat.ro");
  EXPECT_EQ(why, "");
}
Task<> come(Characters& characters, Peer peer, std::string name, bool fresh, std::string revision) {
  co_await characters.enter(peer, name, 0, fresh ? std::optional(Characters::Fresh{"om", "mag"}) : std::nullopt, revision);
}
Task<> end_account(Accounts& accounts, std::string name) { co_await accounts.delete_account(name); }

struct Town {
  Direct* peers = new Direct;
  Main server;
  explicit Town(const Folder& folder) : server({"--server", "--nomobs"}, folder.path) {
    server.build();
    EXPECT_EQ(server.serve(std::unique_ptr<Peers>(peers)), "");
    server.calls.admit = nullptr;
    server.services.find<Rewards>()->now = [] { return i64(1'800'007'200); };
    for (const char* name : PEOPLE_HERE) if (!server.accounts->exists(name)) server.accounts->tasks.run(sign_up(*server.accounts, name));
    settle();
  }
  void turn() {
    server.deliver();
    server.step(1 / 60.0);
    server.frame(1 / 60.0);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  void settle() {
    for (int i = 0; i < 20; ++i) {
      server.data.wait();
      turn();
    }
  }
};

struct Trader {
  Town& town;
  std::unique_ptr<Direct> link = town.peers->link();
  Calls calls{TO_SCREEN};
  Ref<Player> body{};
  s_market sees{};
  std::string told{};

  Trader(Town& t, std::string name) : town(t) {
    calls.through(link.get());
    calls.on<s_market>([this](Peer, const s_market& m) { sees = m; });
    calls.on<s_note>([this](Peer, const s_note& m) { told = m.text; });
    Main& server = town.server;
    town.settle();
    server.characters->tasks.run(come(*server.characters, link->me(), name, !server.accounts->has_character(name, 0), server.accounts->revision(name)));
    town.settle();
    body = server.player(link->me());
    listen();
  }
  void listen() { for (Peers::Event e; link->next(e);) if (e.kind == Peers::Event::SAID) calls.take(e.peer, e.data); }
  void ask(const char* what, i64 n = 0, i64 price = 0) {
    calls.send(SERVER, c_market{what, n, price});
    calls.flush();
  }
  /// What he is told.
  std::string does(const char* what, i64 n = 0, i64 price = 0) {
    told.clear();
    ask(what, n, price);
    town.settle();
    listen();
    return told;
  }
};

/// All that is on the disk: each thing, and kreds together.
std::pair<std::multiset<std::string>, i64> counted(const Folder& folder) {
  std::multiset<std::string> things;
  i64 kreds = 0;
  const auto read = [&](const std::string& file) { return from_json(read_file(folder.path / file).text).value_or(Value()); };
  for (const char* name : PEOPLE_HERE) {
    const Value file = read(phrase("characters/%s.json", name));
    kreds += file["yang"].whole();
    for (const Value& id : file["inv"].list()) if (!id.text().empty()) things.insert(id.text());
  }
  const Value board = read("market.json");
  for (const Value& l : board["listings"].list()) things.insert(l["item"].text());
  for (auto& [account, sum] : board["earned"].map()) kreds += sum.whole();
  return {things, kreds};
}
}  // namespace

TEST(Market, PaysTheSellerWhereverHeIs) {
  Folder folder;
  Town town(folder);
  std::set<std::string> has;
  Perks& perks = *town.server.services.find<Perks>();
  perks.to_accounts.add(0, [&](std::string_view account, std::string_view perk) { return account == "ana" && has.contains(std::string(perk)); });
  perks.granted.add(0, [&](const Player& p, std::string_view perk) { return perk == "negustor" && p.account == "ana" && has.contains("negustor"); });
  Trader ion(town, "ion");
  ion.body->yang = 1'000'000;
  const struct { std::set<std::string> has; bool here; i64 price, paid; } CASES[] = {
      {{}, false, 1000, 900}, {{}, false, 1, 0}, {{"web3"}, false, 2150, 2021}, {{"patron"}, false, 1000, 950}, {{"web3", "patron"}, false, 1000, 970},
      {{"negustor"}, false, 1000, 900}, {{"negustor"}, true, 1000, 1000}};
  for (const auto& c : CASES) {
    SCOPED_TRACE(phrase("%d for %d", c.paid, c.price));
    has = c.has;
    auto ana = std::make_unique<Trader>(town, "ana");
    ana->body->bag.inv[5] = "w_broad+3";
    EXPECT_EQ(ana->does("put", 5, 100'000'000), "Prețul: între 1 și 99999999 kreds.");
    EXPECT_TRUE(ana->does("put", 5, c.price).starts_with("Ai pus "));
    EXPECT_EQ(ana->body->bag.inv[5], "");
    EXPECT_TRUE(ana->sees.rows.size() == 1 && ana->sees.rows[0].own);
    EXPECT_EQ(ana->does("buy", ana->sees.rows[0].n), "E al tău (îl poți retrage).");
    if (!c.here) {
      town.server.characters->take_out(*ana->body);
      ana.reset();
    }
    ion.does("view");
    EXPECT_EQ(ion.does("cancel", ion.sees.rows.at(0).n), "");
    const i64 had = ion.body->yang;
    EXPECT_TRUE(ion.does("buy", ion.sees.rows.at(0).n).starts_with("Ai cumpărat "));
    EXPECT_EQ(had - ion.body->yang, c.price);
    EXPECT_TRUE(ion.sees.rows.empty());
    if (!ana) ana = std::make_unique<Trader>(town, "ana");
    ana->does("view");
    EXPECT_EQ(ana->sees.earned, c.paid);
    const i64 before = ana->body->yang;
    ana->does("collect");
    EXPECT_EQ(ana->body->yang - before, c.paid);
    town.server.characters->take_out(*ana->body);
  }
  EXPECT_EQ(ion.sees.sold["w_broad+3"], (std::vector<i64>{1, 2150, 1000, 1000, 1000, 1000})) << "the last six";
  EXPECT_EQ(market::median({100, 101}) + market::median({5, 1, 9}) + market::median({}), 105);

  Trader vlad(town, "vlad");
  vlad.body->bag.inv[0] = "w_broad";
  vlad.does("put", 0, 10);
  town.server.characters->take_out(*vlad.body);
  town.server.accounts->tasks.run(end_account(*town.server.accounts, "vlad"));
  town.settle();
  ion.does("view");
  EXPECT_TRUE(ion.sees.rows.empty()) << "with the account its things are gone";
}

/// KILLS=100 for the long form.
TEST(Market, NothingIsLostOrDoubledWheneverTheServerEnds) {
  Folder folder;
  const char* given = std::getenv("KILLS");
  const int kills = given ? std::atoi(given) : 8;
  int cut_short = 0, pipe[2];
  ASSERT_EQ(::pipe(pipe), 0);
  std::pair<std::multiset<std::string>, i64> all;
  std::set<std::string> states;
  for (int life = 0; life <= kills; ++life) {
    const pid_t server = ::fork();
    if (!server) {
      Town town(folder);
      town.server.services.find<Perks>()->granted.add(0, [](const Player&, std::string_view perk) { return perk == "negustor"; });  // the village keeps nothing
      Trader both[] = {{town, "ana"}, {town, "ion"}};
      if (!life) {
        for (Trader& t : both) {
          t.body->yang = 5000;
          t.body->pockets.of<GoalsReached>().ids = {"sold5"};  // which would pay for sales
          for (int i = 0; i < 12; ++i) t.body->bag.inv[size_t(i)] = phrase("w_broad+%d#h%d", i % 9, &t == both ? i + 1 : i + 21);
        }
        town.server.stop();
        ::_exit(0);
      }
      Random chance{u64(life)};
      [[maybe_unused]] const auto begun = ::write(pipe[1], "!", 1);
      for (;; town.turn()) {
        Trader& t = both[chance.whole(0, 1)];
        t.listen();
        const auto& rows = t.sees.rows;
        const i64 n = rows.empty() ? 0 : rows[size_t(chance.whole(0, i64(rows.size()) - 1))].n;
        switch (chance.whole(0, 9)) {
          case 0: case 1: case 2: t.ask("put", chance.whole(0, 30), chance.whole(1, 900)); break;
          case 3: case 4: case 5: t.ask("buy", n); break;
          case 6: t.ask("cancel", n); break;
          case 7: t.ask("collect"); break;
          case 8: std::swap(t.body->bag.inv[size_t(chance.whole(0, 30))], t.body->bag.inv[size_t(chance.whole(0, 30))]); break;
          case 9: town.server.characters->save(*t.body); break;  // as the game does by itself
        }
      }
    }
    if (life) {
      char begun;
      ASSERT_EQ(::read(pipe[0], &begun, 1), 1);
      std::this_thread::sleep_for(std::chrono::microseconds(Random(u64(life)).whole(5000, 300'000)));
      ::kill(server, SIGKILL);
    }
    ::waitpid(server, nullptr, 0);
    cut_short += std::filesystem::exists(folder.path / "together.json");
    Store next(folder.path);
    ASSERT_TRUE(next.finish_together());
    next.wait();
    if (!life) all = counted(folder);
    EXPECT_EQ(counted(folder), all) << "after kill " << life;
    states.insert(read_file(folder.path / "market.json").text);
  }
  EXPECT_EQ(all.first.size(), 24u);
  EXPECT_GT(states.size(), size_t(kills) / 2) << "they did trade";
  std::printf("%d of %d kills cut a sale short\n", cut_short, kills);
}
