// Each line of cases/academy.json that is about the Academy is a rule: what goes in and what comes out.
#include <csignal>
#include <gtest/gtest.h>
#include "engine/base/programs.h"
#include "engine/files/store.h"
#include "game/academy/cards/cards.h"
#include "game/academy/cards/messages.h"
#include "game/academy/graph/graph.h"
#include "game/academy/link/academy.h"
#include "game/academy/standing/standing.h"
#include "game/hub/messages.h"
#include "game/land/district/place.h"
#include "game/things/items/price.h"
#include "support/valley.h"

namespace {
Platform platform(const Value& in) {
  Platform::Settings s{.enabled = true, .secret = "s", .base = "https://nowhere.example"};
  from_value(in["settings"], s);
  from_value(in["domains"], s.domains);
  return Platform(s);
}
Platform::Operation operation(const Value& in) {
  const std::map<std::string, Platform::Operation> all{
      {"catalogue", Platform::CATALOGUE}, {"solve", Platform::SOLVE}, {"link", Platform::LINK}, {"unlink", Platform::UNLINK},
      {"start", Platform::START},
  };
  return all.at(in["operation"].text());
}
/// Dice that a case has thrown.
struct Thrown final : cards::Dice {
  List draws;
  size_t next = 0;
  explicit Thrown(const Value& v) : draws(v.as<List>() ? v.list() : List{v}) {}
  i64 one_of(i64 count) override { return draws.at(next++).whole() % count; }
  i64 whole(i64, i64) override { return draws.at(next++).whole(); }
  double real() override { return draws.at(next++).real(); }
};
}  // namespace

TEST(Academy, EachCase) {
  const Value cases = *from_json(read_file("tests/cases/academy.json").text);
  const auto standing = [](const Value& v) {
    Standing s;
    from_value(v, s);
    return s;
  };
  const std::map<std::string, std::function<Value(const Value& in, const Value& out)>> rules{
      {"graph.zone_of", [](const Value& in, const Value&) { return Value(academy::branch_of(in["category"].text())); }},
      {"standing.rank_of", [](const Value& in, const Value&) {
        const academy::Rank r = academy::rank_of(in["points"].whole(), in["solved"].whole());
        return Value(List{r.index, r.name, r.from, r.next});
      }},
      {"link.request", [](const Value& in, const Value&) {
        Map what;
        for (const char* key : {"challenge", "external_account", "flag", "link_code"}) if (const Value& v = in["payload"][key]; !v.none()) what.add(key, v);
        const WebRequest r = platform(in).request(operation(in), what, in["time"].text(), in["nonce"].text());
        return Value(Map{{"method", r.method}, {"url", r.url}, {"headers", to_value(r.headers)}, {"body", r.body}});
      }},
      {"link.enabled", [](const Value& in, const Value&) {
        Platform::Settings s;
        from_value(in["settings"], s);
        return Value(s.on());
      }},
      {"link._code", [](const Value& in, const Value&) { return Value(Platform::why_not(int(in["status"].whole()), in["answer"])); }},
      {"link.success", [](const Value& in, const Value&) { return Value(Platform::succeeds(operation(in), int(in["status"].whole()), in["answer"])); }},
      {"link.flag_form", [](const Value& in, const Value&) { return Value(academy::is_flag(in["flag"].text())); }},
      {"link.link_code", [](const Value& in, const Value&) { return Value(academy::link_code(in["text"].text())); }},
      {"link.url_ok", [](const Value& in, const Value&) { return Value(platform(in).url_ok(in["url"].text())); }},
      {"link._when", [](const Value& in, const Value&) { return Value(academy::when(in["value"])); }},
      {"link.solve", [](const Value& in, const Value&) {
        Academy::Visit visit{.away = in["away"].flag()};
        from_value(in["tiers"], visit.reach);
        if (const List& n = in["counter"].list(); !n.empty()) visit.tries = {n[0].whole(), n[1].whole()};
        const auto of = academy::read_try(in["arg"].text());
        const std::string why = of ? Academy::refusal(visit, *of, in["clock"].real(), in["signal"].whole()) : "drop";
        return Value(List{List{visit.tries.minute, visit.tries.count}, why, of ? of->slug : "", of ? of->flag : ""});
      }},
      {"link.trim", [](const Value& in, const Value&) {
        List all;
        for (const Challenge& c : academy::trimmed(in["challenges"], platform(in))) {
          const Value url = c.url ? Value(*c.url) : Value();
          all.push_back(Map{
              {"slug", c.slug},
              {"name", c.name},
              {"category", c.category},
              {"tier", c.tier},
              {"points", c.points},
              {"game_verified", c.game_verified},
              {"url", url},
              {"solved", c.solved},
              {"solves", c.solves},
          });
        }
        return Value(all);
      }},
      {"standing.from_catalogue", [&](const Value& in, const Value& out) {
        Standing s = academy::rebuilt(standing(in["old"]), in["answer"], in["now"].whole());
        s.nodes = graph::earned(s);
        return to_value(s) == to_value(standing(out["standing"])) ? out : to_value(s);
      }},
      {"cards.clean", [](const Value& in, const Value&) { return Cards::clean(in["d"]).written(); }},
      {"cards.at_seal", [](const Value& in, const Value&) { return Value(cards::at_seal({in["x"].real(), in["z"].real()})); }},
      {"cards.far", [](const Value& in, const Value&) {
        const cards::Way way = cards::way_to_seal({in["x"].real(), in["z"].real()});
        return Value(List{way.metres, way.bearing});
      }},
      {"cards.drop", [](const Value& in, const Value&) {
        return Value(cards::drop(in["kind"].text(), int(in["rank"].whole()), size_t(in["held"].whole()), in["draw"].real(), in["tier_draw"].whole()));
      }},
      {"cards.text", [](const Value& in, const Value&) {
        Thrown dice(in["draw"]);
        return Value(cards::encoded(in["kind"].text(), in["answer"].text(), dice));
      }},
      {"cards.puzzle", [](const Value& in, const Value&) {
        std::vector<const char*> words, users;
        for (const Value& w : in["words"].list()) words.push_back(w.text().c_str());
        for (const Value& u : in["users"].list()) users.push_back(u.text().c_str());
        Thrown dice(in["draws"]);
        const cards::Puzzle p = cards::puzzle(in["tier"].whole(), dice, {words, users});
        return Value(Map{{"k", p.kind}, {"d", p.text}, {"a", p.answer}});
      }},
      {"cards.check", [](const Value& in, const Value&) { return Value(cards::opens({.answer = in["answer"].text()}, in["text"].text())); }},
      {"cards.pay", [](const Value& in, const Value&) {
        const Reward r = cards::pay(in["tier"].whole(), in["level"].whole(), in["crypto1"].flag(), in["crypto3"].flag());
        List mats;
        for (const auto& [key, n] : r.mats) mats.push_back(List{key, n});
        return Value(List{r.purse, mats, cards::paid(r)});
      }},
      {"standing.label_of", [&](const Value& in, const Value&) { return Value(academy::label_of(standing(in["standing"]), in["now"].whole())); }},
  };
  std::map<std::string, int> replayed;
  for (const Value& c : cases.list()) {
    const auto rule = rules.find(c["rule"].text());
    if (rule == rules.end()) continue;
    ++replayed[rule->first];
    EXPECT_EQ(to_json(rule->second(c["in"], c["out"])), to_json(c["out"])) << to_json(c);
  }
  EXPECT_EQ(replayed.size(), rules.size());
}

TEST(Academy, AStandingOutlastsItsPlayersAndTellsNewNodes) {
  Valley v;
  Standings& standings = v.main.services.need<Standings>();
  standings.earns = [](const Standing& s) { return s.solved.empty() ? std::vector<std::string>() : std::vector<std::string>{"core", "web.first"}; };
  std::vector<std::string> told;
  standings.earned.add([&](Player& p, const std::string& node) { told.push_back(p.account + " " + node); });
  Player& ana = v.comes("ana");
  for (const char* slug : {"a", "b"}) EXPECT_TRUE(v.ends(standings.change("ana", [slug](Standing& s) { s.solved.push_back(slug); })));
  EXPECT_EQ(told, (std::vector<std::string>{"ana core", "ana web.first"}));
  EXPECT_EQ(standings.of(ana).solved.size(), 2);
  Player& later = v.comes("ana");
  v.until([&] { return !standings.of(later).solved.empty(); });
  EXPECT_EQ(standings.of(later).nodes, (std::vector<std::string>{"core", "web.first"}));
}

namespace {
/// tools/platform.py, which checks signatures by itself.
struct Trials {
  i64 program = 0;
  void start(const std::filesystem::path& data, std::vector<std::string> more = {}) {
    stop();
    std::filesystem::remove(data / "platform.txt");
    more.insert(more.begin(), {"tools/platform.py", "--data=" + data.string()});
    program = start_program("/usr/bin/python3", more, data / "platform.txt");
    for (int i = 0; i < 1000 && read_file(data / "platform.txt").text.find("platform on port") == std::string::npos; ++i)
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    port = std::to_string(to_whole(split(std::string_view(said = read_file(data / "platform.txt").text), ' ').at(3)));
  }
  void stop() {
    if (!program) return;
    kill(pid_t(program), SIGKILL);
    while (still_runs(program)) std::this_thread::sleep_for(std::chrono::milliseconds(5));
    program = 0;
  }
  ~Trials() { stop(); }
  std::string port, said;
};
}  // namespace

TEST(Academy, AStandingHasRoomForAllChallenges) {
  Standing many, read;
  for (int i = 0; i < 20'000; ++i) many.detail[many.solved.emplace_back(phrase("c%d", i))];
  EXPECT_TRUE(from_value(to_value(many), read));
  EXPECT_EQ(std::pair(read.solved.size(), read.detail.size()), std::pair(many.solved.size(), many.solved.size()));
}

TEST(Academy, FlagsGoToThePlatformAndAnOddAnswerChangesNothing) {
  setenv("no_proxy", "*", 1);
  Trials trials;
  Valley v({"--server", "--nomobs"}, [&](const std::filesystem::path& data) { trials.start(data); });
  Player &ana = v.comes("ana"), &ion = v.comes("ion");
  const auto his = [&]() -> const Standing& { return v.main.services.need<Standings>().of(ana); };
  const auto asks = [&](const char* what, const char* arg) {
    v.run(1.6);
    v.asks(ana, c_ctf{what, arg});
  };
  /// What comes of it.
  const auto told = [&]<Message M>(M) {
    std::vector<M> all;
    v.until([&] { return !(all = v.told<M>(ana)).empty(); });
    return all.empty() ? M() : all.back();
  };
  asks("open", "1");
  EXPECT_EQ(told(s_note{}).text, "Apropie-te de un terminal al Academiei.");
  ana.put(vec3(district::world(district::terminal_at(0))));
  asks("open", "1");
  const s_ctf_catalog list = told(s_ctf_catalog{});
  EXPECT_EQ(list.challenges.size(), 24);
  EXPECT_EQ(list.branch, "1");
  EXPECT_EQ(list.signal, 5);
  std::vector<s_ctf_catalog> unasked;  // Ion stands in the village: what the server brings by itself names nothing that he can't reach
  EXPECT_TRUE(v.until([&] { return !(unasked = v.told<s_ctf_catalog>(ion)).empty(); }));
  EXPECT_TRUE(std::any_of(unasked[0].challenges.begin(), unasked[0].challenges.end(), [](const Challenge& c) { return c.slug == "~1"; }));
  asks("solve", "web-2|V77UL{nu}");
  EXPECT_FALSE(told(s_ctf_solve{}).correct);
  asks("solve", "web-2|V77UL{web-2}");
  EXPECT_TRUE(told(s_ctf_solve{}).correct);
  EXPECT_TRUE(v.until([&] { return his().points == 75; }));
  EXPECT_EQ(v.told<s_ranks>(ion).back().labels.at(ana.id), "Ucenic");
  asks("link", " ul-anna-0001 ");
  EXPECT_EQ(told(s_ctf_link{}).display_name, "anna_v");
  asks("start", "web-3");
  EXPECT_EQ(told(s_ctf_start{}).status, "starting");
  asks("start", "web-3");
  EXPECT_TRUE(told(s_ctf_start{}).url.has_value());

  trials.start(v.folder.path, {"--odd", "--port=" + trials.port});
  asks("refresh", "");
  EXPECT_EQ(told(s_ctf_error{}).code, "http_200");
  trials.stop();
  asks("refresh", "");
  EXPECT_EQ(told(s_ctf_error{}).code, "unreachable");
  EXPECT_EQ(his().solved, std::vector<std::string>{"web-2"});
}

TEST(Academy, CardsReadTheSameForeverAndCanBeSolved) {
  const struct { i64 tier, seed; const char *kind, *text; } KEPT[] = {{0, 1, "rev", "21llawerif"}, {1, 2026, "bin", "01100011 01100001 01110010 01110100 01100101 01101100 01100001 00110011 00110001"}, {2, 4294967295, "xor", "key=0x60  data=0d 0f 04 05 0d 52 52"}};
  for (const auto& k : KEPT) {
    const cards::Puzzle p = cards::puzzle(k.tier, k.seed);
    EXPECT_EQ(p.kind, k.kind);
    EXPECT_EQ(p.text, k.text);
  }
  Folder folder;
  std::ofstream shown(folder.path / "cards");
  std::vector<std::string> answers;
  for (i64 seed = 0; seed < 600; ++seed) {
    const cards::Puzzle p = cards::puzzle(seed % 3, seed * 7919);
    shown << to_json(List{p.kind, p.text}) << "\n";
    answers.push_back(p.answer);
  }
  shown.close();
  const std::filesystem::path log = folder.path / "answers";
  ASSERT_TRUE(start_program("/usr/bin/python3", {"tests/support/read_cards.py", (folder.path / "cards").string()}, log));
  for (int i = 0; i < 1000 && !read_file(log).text.ends_with("done\n"); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
  const std::string said = read_file(log).text;
  const auto lines = split(said, '\n');
  ASSERT_GE(lines.size(), answers.size());
  for (size_t i = 0; i < answers.size(); ++i) EXPECT_EQ(lines[i], answers[i]);
}

TEST(Academy, ACardIsReadOnTheSealAndPaidOnce) {
  Valley v;
  v.main.calls.admit = nullptr;  // it counts real seconds, and here they fly
  Player& ana = v.comes("ana");
  Cards& his = ana.pockets.of<Cards>();
  const auto says = [&](c_card m) {
    v.run(2.6);
    v.asks(ana, m);
    const auto all = v.told<s_card>(ana);
    return all.empty() ? s_card{"nothing"} : all.back();
  };
  his.held = {{0, 11}, {2, 12}};
  ana.level = 45;
  ana.kreds = 0;
  EXPECT_EQ(says({"open", 9}).what, "nodev");
  his.device = true;
  EXPECT_EQ(says({"open", 9}).what, "nothing");
  EXPECT_EQ(says({"open", 1}).what, "far");
  ana.put(vec3(-752, 16, -370));
  const cards::Puzzle first = cards::puzzle(0, 11);
  const s_card shown = says({"open", 0});
  EXPECT_EQ(shown.text, first.text);
  EXPECT_EQ(says({"hint", 0}).what, "nohint");
  ana.bag.mats["cheie_crypto"] = 1;
  EXPECT_EQ(says({"hint", 0}).kind, first.kind);
  EXPECT_EQ(ana.bag.mats["cheie_crypto"], 0);
  EXPECT_EQ(says({"answer", 0, "greșit"}).what, "bad");
  const s_card paid = says({"answer", 0, upper(first.answer)});
  EXPECT_EQ(paid.text, "+6000 kreds, 1× Sector defect");
  EXPECT_EQ(ana.kreds, 6000);
  EXPECT_EQ(his.held.size(), 1);
  EXPECT_EQ(says({"answer", 0, first.answer}).what, "bad");  // the next card lies there now
  EXPECT_EQ(v.told<s_cards>(ana).size(), 0);
  EXPECT_EQ(ana.bag.mats["cartela"], 1);
}
