// The village's market: who gets what, and that nothing is lost or doubled whenever the server ends.
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>
#include <csignal>
#include <fstream>
#include <set>
#include <thread>
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/hub/main.h"
#include "game/hub/messages.h"
#include "game/people/player/perks.h"
#include "game/people/player/player.h"
#include "game/people/player/reached.h"
#include "engine/files/together.h"
#include "game/things/items/catalogue.h"
#include "game/things/market/market.h"
#include "game/things/rewards/rewards.h"
#include "support/direct.h"
#include "support/folder.h"

namespace {
/// TRADERS=40 for a full market square.
const std::vector<std::string> PEOPLE_HERE = [] {
  std::vector<std::string> all{"ana", "ion", "vlad"};
  const char* more = std::getenv("TRADERS");
  for (int i = 3; more && i < std::atoi(more); ++i) all.push_back(phrase("om%d", i));
  return all;
}();
constexpr const char* JOURNAL = "market.txn.json";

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
    server.services.need<Rewards>().now = [] { return i64(1'800'007'200); };
    for (const std::string& name : PEOPLE_HERE) if (!server.accounts->exists(name)) server.accounts->tasks.run(sign_up(*server.accounts, name));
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
  for (const std::string& name : PEOPLE_HERE) {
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
  Perks& perks = town.server.services.need<Perks>();
  perks.to_accounts.add([&](std::string_view account, std::string_view perk) { return account == "ana" && has.contains(std::string(perk)); });
  perks.granted.add([&](const Player& p, std::string_view perk) { return perk == "negustor" && p.account == "ana" && has.contains("negustor"); });
  Trader ion(town, "ion");
  ion.body->kreds = 1'000'000;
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
    const i64 had = ion.body->kreds;
    EXPECT_TRUE(ion.does("buy", ion.sees.rows.at(0).n).starts_with("Ai cumpărat "));
    EXPECT_EQ(had - ion.body->kreds, c.price);
    EXPECT_TRUE(ion.sees.rows.empty());
    if (!ana) ana = std::make_unique<Trader>(town, "ana");
    ana->does("view");
    EXPECT_EQ(ana->sees.earned, c.paid);
    const i64 before = ana->body->kreds;
    ana->does("collect");
    EXPECT_EQ(ana->body->kreds - before, c.paid);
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

/// Ana sells, Ion buys; the server falls as soon as the disk has one more part of a sale.
TEST(Market, AThingAndItsPriceAreThereOnceWhereverASaleIsCutShort) {
  for (const char* what : {"put", "buy", "cancel", "collect"}) {
    std::set<std::string> reached;
    for (int stage = 0; stage < 5; ++stage) {
      SCOPED_TRACE(phrase("%s, stage %d", what, stage));
      Folder folder;
      const pid_t server = ::fork();
      if (!server) {
        Town town(folder);
        town.server.services.need<Perks>().granted.add([](const Player&, std::string_view perk) { return perk == "negustor"; });  // the village keeps nothing
        Trader ana(town, "ana"), ion(town, "ion");
        for (Trader* t : {&ana, &ion}) {
          t->body->kreds = 1000;
          t->body->bag.inv[0] = t == &ana ? "w_broad+3" : "w_iron";
          t->body->pockets.of<GoalsReached>().ids = {"sold5"};  // which would pay for sales
          town.server.characters->save(*t->body);
        }
        town.settle();
        const std::string last = what;
        if (last != "put") ana.does("put", 0, 400);
        if (last == "collect") ion.does("buy", ana.sees.rows.at(0).n);
        int left = stage;
        transaction_checkpoint = [&](const std::string& part) {
          std::ofstream(folder.path / "reached") << part;
          if (left-- == 0) ::kill(::getpid(), SIGKILL);
        };
        (last == "buy" ? ion : ana).does(what, last == "put" ? 0 : last == "collect" ? 0 : ana.sees.rows.at(0).n, 400);
        ::_exit(0);
      }
      int end = 0;
      ::waitpid(server, &end, 0);
      reached.insert(read_file(folder.path / "reached").text);
      { const Town next(folder); }
      const auto [things, kreds] = counted(folder);
      EXPECT_EQ(things.count("w_broad+3"), 1u);
      EXPECT_EQ(things.count("w_iron"), 1u);
      EXPECT_EQ(kreds, 2000);
      const Value board = from_json(read_file(folder.path / "market.json").text).value_or(Value());
      EXPECT_EQ(board["listings"].list().size(), what == std::string("put")) << "what had begun is done";
      EXPECT_EQ(board["earned"]["ana"].whole(), what == std::string("buy") ? 400 : 0);
      if (!WIFSIGNALED(end)) break;  // there are no more stages
    }
    std::set<std::string> all{"journal", "characters/ana.json", "market.json", "complete"};
    if (what == std::string("buy")) all.insert("characters/ion.json");
    EXPECT_EQ(reached, all) << what;
  }
}

TEST(Market, AJournalThatIsNoneStopsTheServer) {
  const std::string good = R"({"schema": 1, "market": {"listings": [], "earned": {"ana": 7}, "next": 4}, "characters": [{"account": "ana", "slot": 3, "data": {"level": 5}}]})";
  std::string nine;
  for (int i = 0; i < 9; ++i) nine += R"({"account": "ana", "slot": 3, "data": {}}, )";
  const struct { std::string was, is; } CASES[] = {{"", ""}, {R"("schema": 1)", R"("schema": 2)"}, {R"("next": 4)", R"("next": 0)"}, {R"("slot": 3)", R"("slot": 4)"}, {R"("account": "ana")", R"("account": "../a")"},
                                                   {R"({"account": "ana", "slot": 3, "data": {"level": 5}})", ""}, {R"([{"account")", "[" + nine + R"({"account")"}, {R"("listings": [], )", ""}, {"}]}", "}"}};
  for (const auto& c : CASES) {
    Folder folder;
    std::ofstream(folder.path / JOURNAL) << (c.was.empty() ? good : replaced(good, c.was, c.is));
    Main server({"--server", "--nomobs"}, folder.path);
    server.build();
    const std::string why = server.serve(std::make_unique<Direct>());
    server.data.wait();
    EXPECT_EQ(why.empty(), c.was.empty()) << c.was << why;
    EXPECT_EQ(std::filesystem::exists(folder.path / JOURNAL), !c.was.empty());
    EXPECT_EQ(from_json(read_file(folder.path / "characters/ana@3.json").text).value_or(Value())["level"].whole(), c.was.empty() ? 5 : 0);
  }
}

TEST(Market, RefusesWhatTheDiskCouldNotKeepAndGivesBackWhatNobodyKnows) {
  Folder folder;
  {
    Town town(folder);
    Trader ana(town, "ana");
    ana.body->bag.inv[0] = "w_broad";
    town.server.data.full = true;
    EXPECT_EQ(ana.does("put", 0, 10), "Piața nu poate salva acum. Încearcă din nou mai târziu.");
    EXPECT_EQ(ana.body->bag.inv[0], "w_broad");
    town.server.data.full = false;
    EXPECT_TRUE(ana.does("put", 0, 10).starts_with("Ai pus "));
    town.server.stop();
  }
  const std::string board = read_file(folder.path / "market.json").text;
  std::ofstream(folder.path / "market.json") << replaced(board, "w_broad", "w_forgotten+4");
  Town town(folder);
  Trader ana(town, "ana"), ion(town, "ion");
  ion.body->kreds = 100;
  ion.does("view");
  EXPECT_EQ(ion.does("buy", ion.sees.rows.at(0).n), "Lucrul acesta nu mai e la vânzare.");
  EXPECT_EQ(ion.body->kreds, 100);
  EXPECT_TRUE(ana.does("cancel", ion.sees.rows[0].n).starts_with("Ai retras w_forgotten+4 de pe piață."));
  EXPECT_TRUE(ana.sees.rows.empty());
  EXPECT_NE(read_file(folder.path / "characters/ana.json").text.find("w_forgotten+4"), std::string::npos) << "it waits for a catalogue that knows it";
}

TEST(Market, WhoseTradeIsStillBeingWrittenBeginsNoOther) {
  Folder folder;
  Town town(folder);
  Trader ana(town, "ana"), ion(town, "ion");
  for (Trader* t : {&ana, &ion}) t->body->bag.inv[0] = t->body->bag.inv[1] = "w_iron";
  std::atomic<bool> slow = true;
  transaction_checkpoint = [&](const std::string&) { while (slow) std::this_thread::sleep_for(std::chrono::milliseconds(1)); };
  for (const i64 place : {0, 1}) for (Trader* t : {&ana, &ion}) t->ask("put", place, 10);
  for (int i = 0; i < 20; ++i) town.turn();
  for (Trader* t : {&ana, &ion}) {
    t->listen();
    EXPECT_EQ(t->told, "Târgul tău de dinainte încă se scrie. Încearcă din nou.");
    EXPECT_EQ(t->body->bag.inv[0] + t->body->bag.inv[1], "w_iron");
    EXPECT_EQ(t->sees.count, 2) << "one of each";
  }
  slow = false;
  town.settle();
  ana.listen();
  EXPECT_TRUE(ana.told.starts_with("Ai pus ")) << "the first";
  EXPECT_TRUE(ana.does("put", 1, 10).starts_with("Ai pus "));
  EXPECT_EQ(ana.sees.count, 3);
  transaction_checkpoint = nullptr;
}

TEST(Market, ALongBoardIsToldInParts) {
  Folder folder;
  constexpr int ALL = 300;
  { const Town before(folder); }  // Ana has an account
  {
    std::string rows;
    for (int i = 1; i <= ALL; ++i) rows += phrase(R"(%s{"n": %d, "item": "%s", "price": %d, "acc": "ana", "who": "Ana"})", i > 1 ? ", " : "", i, i % 3 ? "w_iron" : "w_broad+2", i);
    std::ofstream(folder.path / "market.json") << R"({"listings": [)" + rows + R"(], "earned": {}, "next": 301})";
  }
  const Town town(folder);
  const Market& market = town.server.services.need<Market>();
  const Fellow him{.key = "ion#0", .account = "ion"};
  const i64 broad = items::num("w_broad");
  const struct { Shelf shelf; i64 count; size_t rows; i64 first; } CASES[] = {{{}, ALL, Shelf::ROWS, 300}, {{{}, 240}, ALL, 60, 60}, {{{broad}}, 100, 100, 300}, {{{broad}, 90}, 100, 10, 30}, {{{65535}}, 0, 0, 0}, {{{}, 900}, ALL, 0, 0}};
  for (const auto& c : CASES) {
    const s_market seen = market.view(him, c.shelf);
    EXPECT_EQ(seen.count, c.count);
    ASSERT_EQ(seen.rows.size(), c.rows);
    if (c.rows) EXPECT_EQ(seen.rows[0].n, c.first);
  }
}

TEST(Market, WhoLeftTheGameKeepsNobodyElseOut) {
  Folder folder;
  {
    Town before(folder);
    const Trader ana(before, "ana"), ion(before, "ion");
    before.server.stop();
  }
  const auto offers = [](size_t from, size_t to, const char* whose) {
    std::string rows;
    for (size_t i = from; i <= to; ++i) rows += phrase(R"(%s{"n": %d, "item": "w_iron", "price": 9, "acc": "%s", "who": "x"})", i > 1 ? ", " : "", i, whose);
    return rows;
  };
  const std::string all = offers(1, 20, "ion") + offers(21, Market::MOST, "ana");
  std::ofstream(folder.path / "market.json") << R"({"listings": [)" + all + R"(], "earned": {}, "next": 500})";
  const auto puts = [&] {
    Town town(folder);
    Trader vlad(town, "vlad");
    vlad.body->bag.inv[0] = "w_broad";
    const std::string told = vlad.does("put", 0, 10);
    EXPECT_EQ(vlad.sees.count, i64(Market::MOST) + told.starts_with("Ai pus ")) << "the others' offers stay";
    return told;
  };
  EXPECT_EQ(puts(), "Piața e plină; încearcă mai târziu.");
  const auto last = std::filesystem::file_time_type::clock::now() - std::chrono::seconds(Market::AWAY + 60);
  std::filesystem::last_write_time(folder.path / "characters/ion.json", last);
  EXPECT_TRUE(puts().starts_with("Ai pus "));
}

TEST(Market, NothingOfTheBoardIsLostWithoutAWord) {
  Folder folder;
  { const Town before(folder); }  // accounts
  const auto holds_it = [](const std::filesystem::path& file) { return read_file(file).text.find("1234567") != std::string::npos; };
  std::ofstream(folder.path / "market.json") << R"({"listings": [], "earned": {"ion": 1234567}, "next": 2, "sold": {"w_broad+0": [[70, 1], [90, 2]], "w_broad+1": [[7, 1]]}})";
  const auto sold = [&] { return from_json(read_file(folder.path / "market.json").text).value_or(Value())["sold"]; };
  const Value prices = sold();
  std::filesystem::rename(folder.path / "accounts.json", folder.path / "elsewhere.json");
  for (const bool some : {false, true}) {  // the accounts are copied later; then they are others
    Main server({"--server", "--nomobs"}, folder.path);
    if (some) std::ofstream(folder.path / "accounts.json") << replaced(read_file(folder.path / "elsewhere.json").text, "\"ion\"", "\"dan\"");
    server.build();
    EXPECT_EQ(server.serve(std::make_unique<Direct>()), "");
    server.stop();
    EXPECT_EQ(holds_it(folder.path / "market.json"), !some);
    EXPECT_EQ(sold(), prices);
  }
  int copies = 0;
  for (const auto& file : std::filesystem::directory_iterator(folder.path)) copies += file.path().filename().string().starts_with("market.json.") && holds_it(file.path());
  EXPECT_EQ(copies, 1);
}

/// KILLS=500 for the long form.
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
      town.server.services.need<Perks>().granted.add([](const Player&, std::string_view perk) { return perk == "negustor"; });  // the village keeps nothing
      std::vector<std::unique_ptr<Trader>> traders;
      for (const std::string& name : PEOPLE_HERE) traders.push_back(std::make_unique<Trader>(town, name));
      if (!life) {
        for (size_t k = 0; k < traders.size(); ++k) {
          Player& p = *traders[k]->body;
          p.kreds = 5000;
          p.pockets.of<GoalsReached>().ids = {"sold5"};  // which would pay for sales
          for (int i = 0; i < 12; ++i) p.bag.inv[size_t(i)] = phrase("w_broad+%d#h%d", i % 9, 20 * i64(k) + i + 1);
        }
        town.server.stop();
        ::_exit(0);
      }
      Random chance{u64(life)};
      [[maybe_unused]] const auto begun = ::write(pipe[1], "!", 1);
      for (;; town.turn()) {
        Trader& t = *traders[size_t(chance.whole(0, std::ssize(traders) - 1))];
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
      const auto board = [&] { return read_file(folder.path / "market.json").text; };
      const std::string before = board();
      for (int i = 0; i < 60'000 && board() == before; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));  // however busy the disk is
      std::this_thread::sleep_for(std::chrono::microseconds(Random(u64(life)).whole(5000, 300'000)));
      ::kill(server, SIGKILL);
    }
    ::waitpid(server, nullptr, 0);
    cut_short += std::filesystem::exists(folder.path / JOURNAL);
    if (const Content cut = read_file(folder.path / JOURNAL)) {
      const auto files = BookFile::files_in(from_json(cut.text).value_or(Value()), "market.json");
      ASSERT_TRUE(files);
      for (auto& [name, text] : *files) write_whole(folder.path / name, text);
    }
    if (!life) all = counted(folder);
    EXPECT_EQ(counted(folder), all) << "after kill " << life;
    states.insert(read_file(folder.path / "market.json").text);
  }
  EXPECT_EQ(all.first.size(), 12 * PEOPLE_HERE.size());
  EXPECT_GT(states.size(), size_t(kills) / 2) << "they did trade";
  std::printf("%d of %d kills cut a sale short\n", cut_short, kills);
}
