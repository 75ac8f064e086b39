// What a website asks of the server, by files and by its queue, and what an operator gives.
#include <sys/stat.h>
#include <gtest/gtest.h>
#include "game/door/accounts/accounts.h"
#include "game/operator/site/mirror.h"
#include "game/operator/site/requests.h"
#include "game/hub/messages.h"
#include "game/hub/snapshots/sender.h"
#include "game/people/player/perks.h"
#include "game/things/presents/presents.h"
#include "game/things/wardrobe/cosmetics.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/programs.h"
#include "support/valley.h"

namespace fs = std::filesystem;

namespace {
constexpr const char* KEY = "cheie de probă";
const std::string SALT(32, '0'), HASH(64, 'a');

void lay_down(const fs::path& file, const std::string& text) {
  fs::create_directories(file.parent_path());
  std::ofstream(file) << text;
}
std::string answer(const Valley& v, const std::string& token) { return read_file(v.folder.path / "site_requests" / (token + ".done")).text; }
}  // namespace

TEST(Site, BelievesOnlyWhatIsSigned) {
  EXPECT_EQ(site::sign(KEY, {"POST", "/bridge/pull", "1767225600", "000102030405060708090a0b0c0d0e0f", "{\"ack\":[]}"}),
            "5ec51ab97423d0100470d3063317aeff57dbb28d36922040e91af7cf3b08eee5");
  const struct { const char *path, *signature; bool good; } ANSWERS[] = {
      {"/bridge/pull", "455fada04f6cd8ff29b898d3c0c7bfda461edcf1b38e050c31276974163a33d8", true},
      {"/bridge/push", "455fada04f6cd8ff29b898d3c0c7bfda461edcf1b38e050c31276974163a33d8", false},
      {"/bridge/pull", "455fada04f6cd8ff29b898d3c0c7bfda461edcf1b38e050c31276974163a33d", false}, {"/bridge/pull", "", false}};
  for (const auto& a : ANSWERS)
    EXPECT_EQ(site::is_signed(KEY, a.path, "000102030405060708090a0b0c0d0e0f",
                              {.status = 200, .body = "{\"reqs\":[]}", .headers = {{"x-uL-sIg", a.signature}}}), a.good) << a.signature;

  const std::string body = R"({\"token\": \"0123456789abcdef01234567\", \"op\": \"admin\", \"name\": \"Ștefan\"})";
  const std::string sum = "aa921da4cb4e64e21b26a40fe3fff7e595d582fd961b994d339fe03f68855d35";
  const auto envelope = [&](const std::string& inner) { return phrase(R"({"body": "%s", "sig": "%s"})", inner, sum); };
  const std::string plain = R"({"op": "admin", "name": "Ștefan"})";
  const struct { const char* key; std::string text; bool good; } FILES[] = {
      {KEY, envelope(body), true}, {KEY, envelope(body + " "), false}, {KEY, plain, false}, {"", envelope(body), false}, {"", plain, true}, {"", "", false}, {"", "[1]", false},
      {KEY, R"({"body": "[1]", "sig": "e82f34153fabd4076480962098a0385c5b045d2410c5a55fee7bfbc93cac96d2"})", false}};
  for (const auto& f : FILES) {
    const auto record = site::unwrap(f.key, f.text);
    EXPECT_EQ(record.has_value(), f.good) << f.text;
    if (record) EXPECT_EQ((*record)["name"].text(), "Ștefan");
  }
  EXPECT_EQ(site::unwrap(KEY, site::wrap(KEY, {{"op", "buy"}}))->find("op")->text(), "buy");

  using site::Road;
  const struct { site::Settings set; Road road; } ROADS[] = {{{"net", "https://x", ""}, Road::NONE}, {{"NET", "https://x", "k"}, Road::FILES}, {{}, Road::FILES}, {{"net", "https://x", "k"}, Road::NET},
      {{"net", "http://x", "k"}, Road::NONE}, {{"net", "http://127.0.0.1:80", "k"}, Road::NET}, {{"net", "http://127.0.0.1.x.ro", "k"}, Road::NONE}, {{"net", "http://localhost@x.ro", "k"}, Road::NONE}};
  for (const auto& r : ROADS) EXPECT_EQ(r.set.road(), r.road) << r.set.url;
}

TEST(Site, CopiesWhatHasChangedAndOnlyTheNewLinesOfLogs) {
  using Parts = std::vector<std::array<i64, 3>>;
  constexpr i64 MOST = Mirror::MOST;
  const struct { std::vector<Mirror::File> files; Mirror::Sent sent; Parts parts; bool more; } CASES[] = {
      {{{"a.json", "", {1, 5}}, {"b.log", "", {2, 220}}, {"c.log", "", {2, 50}}, {"d.json", "", {2, 9}}}, {{"a.json", {1, 5}}, {"b.log", {1, 100}}, {"c.log", {1, 100}}, {"d.json", {1, 5}}},
       {{1, 100, 120}, {2, 0, 50}, {3, 0, 9}}, false},
      {{{"a.log", "", {2, 9437184}}, {"b.json", "", {2, 5}}}, {}, {{1, 0, 5}}, false},
      {{{"a.log", "", {2, 2 * MOST + 7}}, {"b.json", "", {2, 5}}}, {{"a.log", {1, 2 * MOST}}}, {{0, 2 * MOST, 7}, {1, 0, 5}}, false},  // a long log starves nobody
      {{{"a.log", "", {2, 3 * MOST}}, {"b.json", "", {2, 5}}}, {{"a.log", {1, 7}}}, {{0, 7, MOST}}, true}};
  for (const auto& c : CASES) {
    const Mirror::Parcel parcel = Mirror::choose(c.files, c.sent);
    Parts parts;
    for (const Mirror::Part& p : parcel.parts) parts.push_back({i64(p.file), p.from, p.bytes});
    EXPECT_EQ(parts, c.parts);
    EXPECT_EQ(parcel.more, c.more);
  }
}

TEST(Site, AsksForAccountsAndSanctions) {
  Valley v;
  SiteRequests& site = v.main.services.need<SiteRequests>();
  for (const char* name : {"ana", "ion", "eva"}) ASSERT_EQ(v.ends(v.main.accounts->create_hashed(name, SALT, HASH, 1000, 1, name + std::string("@sat.ro"))), "");
  const Player& ion = v.comes("ion");
  const struct { Map r; const char* answer; } CASES[] = {
      {{}, "Cererea nu e bună."},
      {{{"op", "REGISTER"}}, "Cererea nu e bună."},
      {{{"op", "register"}, {"name", "ab"}, {"email", "x"}}, "Numele: 3-16 caractere, doar litere, cifre și _."},
      {{{"op", "register"}, {"name", "Nou"}, {"email", "ANA@sat.ro"}, {"rounds", 1}}, "Adresa de email este deja folosită."},
      {{{"op", "register"}, {"name", "Nou"}, {"email", "nou@sat.ro"}, {"salt", SALT}, {"hash", HASH}, {"rounds", 999}}, "Cererea nu e bună."},
      {{{"op", "register"}, {"name", "Nou"}, {"email", "nou@sat.ro"}, {"salt", std::string(32, 'x')}, {"hash", HASH}, {"rounds", 1000}}, "Cererea nu e bună."},
      {{{"op", "register"}, {"name", "Nou"}, {"email", "nou@sat.ro"}, {"salt", SALT}, {"hash", HASH}, {"rounds", 1000}, {"consent", 1}}, ""},
      {{{"op", "password"}, {"name", "Nimeni"}}, "Nu există contul Nimeni."},
      {{{"op", "password"}, {"name", "eva"}, {"salt", SALT}, {"hash", HASH}, {"rounds", 200000}}, ""},
      {{{"op", "email_set"}, {"name", "eva"}, {"expires", unix_seconds() + 60}, {"expected_hash", HASH}, {"expected_email", "eva@sat.ro"}, {"email", "q@x.ro"}}, "Linkul a expirat sau a fost deja folosit. Solicită un email nou."},
      {{{"op", "email_verify"}, {"name", "eva"}, {"expires", unix_seconds() + 60}, {"expected_hash", HASH}, {"expected_email", "eva@sat.ro"}}, ""},
      {{{"op", "sanction"}, {"by", "ion"}, {"what", "ban"}, {"name", "eva"}, {"minutes", 5}}, "Doar un admin poate da sancțiuni."},
      {{{"op", "sanction"}, {"by", "ANA"}, {"what", "kick"}, {"name", "x"}}, "Cererea nu e bună."},
      {{{"op", "sanction"}, {"by", "ana"}, {"what", "ban"}, {"name", "ana"}, {"minutes", -1}}, "Un admin nu poate fi sancționat de pe site."},
      {{{"op", "sanction"}, {"by", "ana"}, {"what", "ban"}, {"name", "ana"}}, ""},
      {{{"op", "admin"}, {"by", "ion"}, {"name", "x"}, {"on", true}}, "Doar un admin poate numi admini."},
      {{{"op", "admin"}, {"by", "ana"}, {"name", "eva"}, {"on", true}}, ""},
      {{{"op", "delete"}, {"name", "eva"}}, "Conturile de administrator nu se pot șterge de pe site."},
      {{{"op", "delete"}, {"name", "ION"}}, ""},
      {{{"op", "delete"}, {"name", "ion"}}, "Nu există contul ion."}};
  for (const auto& c : CASES) EXPECT_EQ(v.ends(site.apply(c.r)), c.answer) << to_json(c.r);
  const auto notes = v.told<s_note>(ion);
  ASSERT_FALSE(notes.empty());
  EXPECT_EQ(notes.back().text, "Contul tău a fost șters de pe site. La revedere!");
  v.run(3);
  EXPECT_TRUE(v.main.players.empty());
  v.main.accounts->save_character("ion", Map{{"level", 1}}, 0);  // by a region's program that hasn't heard of it
  v.run(5);
  v.main.data.wait();
  EXPECT_FALSE(v.main.accounts->has_character("ion", 0));  // nor was he written down once more
}

TEST(Site, APurchaseShowsOnWhoeverPlays) {
  EXPECT_EQ(cosmetics::bits({{"name", "name_neon"}, {"aura", "aura_circuit"}, {"relic", "relic_core"}, {"ornament", "fe_martisor_2027"}}, true), 336203269u);
  Valley v;
  ASSERT_EQ(v.ends(v.main.accounts->create_hashed("ion", SALT, HASH, 1000, 1, "ion@sat.ro")), "");
  Player& ion = v.comes("ion");
  SiteRequests& site = v.main.services.need<SiteRequests>();
  const auto buys = [&](const char* blade, double at, i64 patron) {
    const Map r{
        {"op", "premium"},
        {"name", "Ion"},
        {"patron", patron},
        {"owned", List{blade}},
        {"on", Map{{"blade", blade}, {"pet", "pet_gold"}}},
        {"at", at},
        {"note", "Mulțumim!"},
    };
    EXPECT_EQ(v.ends(site.apply(r)), "");
  };
  buys("blade_void", 10, 0);
  EXPECT_EQ(record_of(ion).cosmetics, 3u << 7);                // and no pet's colour, which he doesn't own
  EXPECT_EQ(v.told<s_note>(ion).back().text, "Mulțumim!");
  buys("blade_gold", 9, 0);                                    // said earlier, heard later
  EXPECT_EQ(record_of(ion).cosmetics, 3u << 7);
  EXPECT_FALSE(has_perk(ion, "patron"));
  buys("blade_gold", 11, unix_seconds() + 1000);
  EXPECT_EQ(record_of(ion).cosmetics, (1u << 7) + 1);
  EXPECT_TRUE(has_perk(ion, "patron"));
  buys("blade_gold", 12, unix_seconds() - 1);
  EXPECT_EQ(record_of(ion).cosmetics, 1u << 7);                // his time has run out
  EXPECT_EQ(v.ends(site.apply({{"op", "premium"}, {"name", "x"}})), "Nu există contul x.");
}

TEST(Site, LaysRequestsIntoTheDataFolder) {
  Valley v;
  const std::string token(24, '1');
  const std::string request = phrase(R"({"token":"%s","op":"register","name":"Dan","email":"dan@sat.ro","salt":"%s","hash":"%s","rounds":1000})",
                                     token, SALT, HASH);
  const fs::path folder = v.folder.path / "site_requests";
  lay_down(folder / "a.json", request);
  lay_down(folder / "b.json", replaced(request, token, std::string(23, '1')));
  lay_down(folder / ".c.tmp", request);
  ASSERT_EQ(::mkfifo((folder / "0.json").c_str(), 0600), 0);  // nobody ever writes into it
  fs::create_symlink("/dev/zero", folder / "00.json");
  const auto is_answered = [&] { return v.until([&] { return !answer(v, token).empty(); }); };
  ASSERT_TRUE(is_answered());
  EXPECT_EQ(answer(v, token), R"({"ok":true,"why":""})");
  EXPECT_TRUE(v.main.accounts->exists("dan"));
  EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 2);  // the answer, and what is still being written

  fs::remove(folder / (token + ".done"));
  lay_down(folder / "a.json", replaced(request, "register", "delete"));
  ASSERT_TRUE(is_answered());
  EXPECT_TRUE(v.main.accounts->exists("dan")) << "what was done once isn't done again";
  lay_down(v.folder.path / "bridge.json", R"({"key": "cheie)");
  const auto passes = [&](double seconds) { for (int i = 0; i < 30; ++i) v.run(seconds / 30), std::this_thread::sleep_for(std::chrono::milliseconds(2)); };
  passes(31);
  passes(1);  // also for a worker who was still looking
  lay_down(folder / "a.json", replaced(request, token, std::string(24, '2')));
  passes(3);
  EXPECT_TRUE(fs::exists(folder / "a.json")) << "it waits until somebody knows whether it must be signed";

  EXPECT_EQ(SiteRequests::kind_of("a.json.done", 86400), SiteRequests::Found::NOTHING);
  EXPECT_EQ(SiteRequests::kind_of(".a.tmp", 86401), SiteRequests::Found::OLD);
  for (const Value& bad : {Value("gggggggggggggggggggggggg"), Value("+00000000000000000000000"), Value(5)}) EXPECT_FALSE(SiteRequests::is_token(bad));
}

/// The small site of tools/ with its own key, asked over HTTP.
TEST(Site, QueuesAnAccountThatCanLogIn) {
  setenv("no_proxy", "*", 1);
  Valley v;
  const fs::path log = v.folder.path / "site.txt";
  const auto starts = [&](std::vector<std::string> words) {
    words.insert(words.begin(), {"tools/site.py", "--data=" + v.folder.path.string(), "--seconds=20"});
    return start_program("/usr/bin/python3", words, log);
  };
  const auto runs = [&](i64 site, double seconds) {
    for (const double end = seconds_now() + seconds; still_runs(site) && seconds_now() < end;) {
      v.run(0.1);
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
  };
  const i64 false_site = starts({"--spoil", "register", "Dan", "parola1", "dan@sat.ro"});
  ASSERT_TRUE(false_site);
  runs(false_site, 4);
  EXPECT_FALSE(v.main.accounts->exists("dan"));
  ::kill(pid_t(false_site), SIGTERM);
  runs(false_site, 5);

  const i64 site = starts({"register", "Dan", "parola1", "dan@sat.ro"});
  runs(site, 20);
  EXPECT_FALSE(still_runs(site));
  EXPECT_NE(read_file(log).text.find(" done"), std::string::npos) << read_file(log).text;
  EXPECT_TRUE(v.ends(v.main.accounts->check("dan", "parola1")));
}

TEST(Presents, OfADeletedAccountAreNobodyElses) {
  Valley v;
  const auto signs_up = [&](const char* address) { return v.ends(v.main.accounts->create_hashed("Olga", SALT, HASH, 1000, 1, address)); };
  ASSERT_EQ(signs_up("olga@sat.ro"), "");
  const fs::path folder = v.folder.path / "admin_requests";
  lay_down(folder / "g4.json", R"({"account":"Olga","kreds":500,"items":["w_iron"],"note":"Mulțumim!"})");
  lay_down(folder / "g5.json", R"({"account":"ion","kreds":5})");
  ASSERT_TRUE(v.ends(v.main.accounts->delete_account("olga")));
  ASSERT_TRUE(v.until([&] { return signs_up("alta@sat.ro").empty(); }));
  EXPECT_FALSE(fs::exists(folder / "g4.json"));
  EXPECT_TRUE(fs::exists(folder / "g5.json"));
  v.main.data.wait();
  const Value told = from_json(read_file(folder / "done" / "g4.json").text).value_or(Value());
  const char* owed = R"x(["kreds 500: contul a fost șters","items [\"w_iron\"]: contul a fost șters"])x";
  EXPECT_EQ(to_json(told["skipped"]), owed);
}

TEST(Presents, WhatGivesNobodyAnythingIsNamedOnce) {
  Valley v;
  std::map<std::string, int> named;
  const LogListener hears([&](std::string_view line, bool error) {
    const size_t end = line.find(" gives nobody anything");
    if (error && end != line.npos) ++named[fs::path(line.substr(0, end)).filename()];
  });
  const fs::path folder = v.folder.path / "admin_requests";
  lay_down(folder / "comma.json", R"({"account":"ion" "kreds":5})");
  lay_down(folder / "nobody.json", R"({"kreds":5})");
  lay_down(folder / "waits.json", R"({"account":"ion","kreds":5})");
  EXPECT_TRUE(v.until([&] { return named.size() == 2; }));
  v.run(5);
  EXPECT_EQ(named, (std::map<std::string, int>{{"comma.json", 1}, {"nobody.json", 1}}));
}

TEST(Presents, ComeToWhoeverPlays) {
  Valley v;
  ASSERT_EQ(v.ends(v.main.accounts->create_hashed("ion", SALT, HASH, 1000, 1, "ion@sat.ro")), "");
  const fs::path folder = v.folder.path / "admin_requests";
  lay_down(folder / "a.json", R"({"account":"ION","kreds":-1000,"mats":{"fier":3,"cartela":5,"zz":1},"items":["zz"],"pots":{"en":2,"hp":1},"cards":[1],"note":"  Spor!  "})");
  lay_down(folder / "b.json", R"({"account":"ion","slot":2,"kreds":5})");
  lay_down(folder / "d.json", R"({"account":"ion","items":"w_iron","mats":["fier"],"kredz":5})");
  for (const char* file : {"0.json", "claimed/0.json"}) lay_down(folder / file, R"({"account":"ion","kreds":7})");  // a program ended with the older one in hand
  lay_down(folder / "c.json", R"({"account":"ion","kreds":5,"note":")" + std::string(9000, 'x') + "\"}");
  v.run(3);
  Player& ion = v.comes("ion");
  ion.kreds = 300;
  const i64 potions = ion.bag.pots["en"];
  const auto result = [&](const char* name = "a.json") { return from_json(read_file(folder / "done" / name).text).value_or(Value()); };
  for (int i = 0; i < 20'000 && (result().none() || result("d.json").none()); ++i) {
    v.run(0.1);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_EQ(to_json(result()["given"]), R"x(["-1000 kreds","3× Fier brut","1× poțiuni de viață","2× poțiuni de energie","Cartelă de memorie (albastră)"])x");
  EXPECT_EQ(to_json(result()["skipped"]), R"(["cartela: nu e un material","zz: nu e un material","zz: nu există"])");
  EXPECT_EQ(to_json(result("d.json")["skipped"]), R"x(["mats: se scrie {\"fier\": 3}","items: se scrie [\"w_iron\"]","kredz: nu există"])x");
  EXPECT_EQ(result()["prog"].text(), "main");
  EXPECT_EQ(ion.kreds, 0);
  EXPECT_EQ(ion.bag.pots["en"], potions + 2);
  const auto notes = v.told<s_note>(ion);
  ASSERT_FALSE(notes.empty());
  EXPECT_EQ(notes.back().text, "Ai primit: -1000 kreds, 3× Fier brut, 1× poțiuni de viață, 2× poțiuni de energie, Cartelă de memorie (albastră). Spor!");
  EXPECT_TRUE(fs::exists(folder / "b.json"));
  EXPECT_TRUE(fs::exists(folder / "c.json"));
  v.main.data.wait();
  EXPECT_TRUE(fs::exists(folder / "0.json"));
  EXPECT_EQ(std::distance(fs::directory_iterator(folder / "claimed"), {}), 1);
}
