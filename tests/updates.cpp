// How a player's program brings itself up to date: over bad lines, from hosts that may lie, and never without a version that plays.
#include <gtest/gtest.h>
#include <fstream>
#include <thread>
#include "engine/base/clock.h"
#include "engine/base/programs.h"
#include "game/door/updates/successor.h"
#include "game/door/updates/update_step.h"
#include "support/folder.h"
#include "support/web_site.h"

namespace fs = std::filesystem;

namespace {
const KeyPair KEYS = make_keys(), FOREIGN = make_keys();

/// An update service: a plain web server for one folder, which can be cut off in the middle of a file.
struct Service {
  Folder folder;
  std::atomic<i64> sent = 0, most = 1 << 30;  // bytes of files; what the line bears until it breaks
  std::atomic<bool> up = true;
  WebSite site{[this](int link) { if (up) serve(link); }};
  const int port = site.port;

  void serve(int s) {
    std::string asked(4096, '\0');
    const ssize_t n = recv(s, asked.data(), asked.size(), 0);
    asked.resize(size_t(std::max<ssize_t>(n, 0)));
    const std::string name(split(std::string_view(asked), ' ').at(1).substr(1));
    const Content c = read_file(folder.path / name);
    const size_t range = asked.find("Range: bytes="), from = range == asked.npos ? 0 : size_t(to_whole(asked.substr(range + 13, 12)));
    std::string head = "HTTP/1.1 404 None\r\nContent-Length: 0\r\n\r\n";
    if (c)
      head = phrase("HTTP/1.1 %s\r\nContent-Length: %d\r\n", from ? "206 Part" : "200 OK", c.text.size() - from) +
             (from ? phrase("Content-Range: bytes %d-%d/%d\r\n", from, c.text.size() - 1, c.text.size()) : "") + "\r\n";
    send(s, head.data(), head.size(), MSG_NOSIGNAL);
    for (size_t at = from; c && at < c.text.size();) {
      const bool large = name.ends_with(".pack");
      const size_t part = std::min<size_t>(c.text.size() - at, large ? size_t(std::min<i64>(most, 4096)) : 4096);
      if (!part || send(s, c.text.data() + at, part, MSG_NOSIGNAL) < 0) return;
      if (large) most -= i64(part), sent += i64(part);
      at += part;
    }
  }

  // ---- what a publisher puts there
  Descriptor describe(const std::string& file, const std::string& name, i64 version, const std::string& secret = KEYS.secret) const {
    Descriptor d{name, version, i64(fs::file_size(folder.path / file)), FileCheck::sha_of(folder.path / file)};
    const std::string sig = sign(secret, signed_text(d));
    return d.sig = base64({sig.begin(), sig.end()}), d;
  }
  Descriptor pack(const std::string& name, i64 version, const std::map<std::string, std::string>& texts) const {
    std::vector<std::pair<std::string, fs::path>> files;
    Folder lies;
    for (const auto& [file, text] : texts) files.emplace_back(file, lies.path / std::to_string(files.size())), write_whole(files.back().second, text);
    EXPECT_TRUE(write_pack(folder.path / (name + ".pack"), files));
    return describe(name + ".pack", name, version);
  }
  /// A version whose `models` were changed one after the other since the world `base`.
  Map publish(i64 version, i64 models, std::map<std::string, std::string> code = {}, i64 base = 1) const {
    Map manifest;
    const std::string head = std::to_string(models);
    code["lang"] = "version " + std::to_string(version);
    code["version.json"] = phrase("{\"code\": %d, \"assets\": %d}", version, base);
    code["model_requirements.json"] = phrase("{\"base\": %d, \"head\": %d}", base, models);
    manifest["code"] = to_value(pack("code", version, code));
    manifest["assets"] = to_value(pack("assets", base, {{"wolf", base == 1 ? "old" : phrase("world %d", base)}}));
    Map index{{"schema", 1}, {"base", base}, {"head", models}, {"anchor", manifest["assets"]}, {"steps", List{}}};
    for (i64 id = base + 1; id <= models; ++id) {
      Map step{{"parent", id - 1}, {"id", id}};
      for (const char* platform : {"desktop", "mobile"}) {
        const std::string filling(50'000, 'x');
        step[platform] = to_value(pack(phrase("models-%d-%s", id, platform), id,
                                       {{"wolf", phrase("wolf %d", id)}, {phrase("only %d", id), filling}}));
      }
      index["steps"].as<List>()->push_back(step);
    }
    write_whole(folder.path / phrase("models-%d.json", models), to_json(index));
    manifest["models"] = to_value(describe(phrase("models-%d.json", models), "models", models));
    tell(manifest);
    return manifest;
  }
  /// The world for a start without it, in these packs.
  void offer_world(Map& manifest, i64 head, const std::vector<std::map<std::string, std::string>>& parts) const {
    List packs;
    for (const auto& texts : parts) packs.push_back(to_value(pack(phrase("desktop-base-%d-%d", head, packs.size()), head, texts)));
    const std::string list = phrase("desktop-bootstrap-%d.json", head);
    write_whole(folder.path / list, to_json(Map{{"schema", 1}, {"base", 1}, {"head", head}, {"packs", packs}}));
    manifest["desktop_bootstrap"] = to_value(describe(list, "desktop-bootstrap", head));
    tell(manifest);
  }
  void tell(const Map& manifest) const { write_whole(folder.path / "manifest.json", to_json(manifest)); }
};

/// A program as players installed it, and their own folder.
struct Installed {
  Folder program, own;
  const Service& service;
  explicit Installed(const Service& s) : service(s) {
    setenv("no_proxy", "*", 1);
    const std::pair<const char*, std::string> FILES[] = {{"lang", "version 1"}, {"wolf", "old"}, {"version.json", R"({"code": 1, "assets": 1})"}, {"built_models.json", R"({"base": 1, "head": 1, "delta": 0})"},
        {"model_requirements.json", R"({"base": 1, "head": 1})"}, {"update_key.pub", KEYS.open}};
    for (const auto& [name, text] : FILES) write_whole(program.path / name, text);
  }
  Arguments args() const { return {"--connect=127.0.0.1", phrase("--update-port=%d", service.port)}; }

  template <class T> static T ends(Updates& u, Task<T> task) {
    const auto done = std::make_shared<std::optional<T>>();
    u.tasks.run(keep(u, std::move(task), done));
    for (const double late = seconds_now() + 60; !*done && seconds_now() < late; u.tasks.step(0.05)) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    if (!*done) throw std::runtime_error("it never ends");
    return std::move(**done);
  }
  template <class T> static Task<> keep(Updates& u, Task<T> task, std::shared_ptr<std::optional<T>> done) { *done = co_await task; }

  /// What the game begins with after a start: the version, and its wolf.
  std::string starts(i64* bytes = nullptr) {
    const i64 before = service.sent;
    Updates u(args(), own.path, ProgramFiles(program.path));
    EXPECT_FALSE(ends(u, update_step(u)));
    const Ensured models = ends(u, check_models(u));
    if (bytes) *bytes = service.sent - before;
    return u.files.read("lang").text + ", " + u.files.read("wolf").text + (models.ok() ? "" : ", " + models.error);
  }
  /// The same without the world: its wolf, or what the player reads.
  std::string prepares() {
    Updates u(args(), own.path, ProgramFiles(program.path));
    const Prepared p = ends(u, prepare(u));
    return p.trouble.empty() ? u.files.read("wolf").text : p.trouble;
  }
};
}  // namespace

TEST(Updates, AVersionCountsOnceAllOfItIsThere) {
  Service s;
  Installed game(s);
  EXPECT_EQ(game.starts(), "version 1, old");  // nobody offers anything
  s.publish(2, 3);
  s.most = 70'000;  // the code, and one model and a half
  EXPECT_EQ(game.starts(), "version 1, old");
  s.most = 1 << 30;
  i64 bytes = 0;
  EXPECT_EQ(game.starts(&bytes), "version 2, wolf 3");
  EXPECT_LT(bytes, 40'000);  // the rest of the second
  EXPECT_EQ(game.starts(&bytes), "version 2, wolf 3");
  EXPECT_EQ(bytes, 0);
  s.publish(3, 4);
  EXPECT_EQ(game.starts(&bytes), "version 3, wolf 4");
  EXPECT_LT(bytes, 60'000);  // one model, not four
  EXPECT_TRUE(fs::is_empty(game.own.path / "packs/next"));
  s.up = false;
  EXPECT_EQ(game.starts(), "version 3, wolf 4");
  s.up = true;
  s.publish(4, 9, {}, 9);  // the whole world anew
  EXPECT_EQ(game.starts(), "version 4, world 9");
  s.publish(5, 10, {}, 9);
  EXPECT_EQ(game.starts(), "version 5, wolf 10");
  s.up = false;
  EXPECT_EQ(game.starts(), "version 5, wolf 10");
}

TEST(Updates, NothingForeignEverCounts) {
  Service s;
  const Map good = s.publish(3, 1);
  const auto with = [&](auto change) {
    Map m = good;
    change(*m["code"].as<Map>());
    return m;
  };
  const Descriptor code = *descriptor(good["code"], "code");
  const Map CASES[] = {with([&](Map& d) { d = to_value(s.describe("code.pack", "code", 3, FOREIGN.secret)).map(); }), with([](Map& d) { d["version"] = 4; }),
                       with([](Map& d) { d["size"] = 100; }), with([&](Map& d) { d["sha256"] = upper(code.sha256); }), Map()};
  for (const Map& manifest : CASES) {
    Installed game(s);
    s.tell(manifest);
    EXPECT_EQ(game.starts(), "version 1, old") << to_json(manifest);
  }

  Installed game(s);
  s.tell(good);
  EXPECT_EQ(game.starts(), "version 3, old");
  s.publish(2, 1);  // an older one, validly signed
  EXPECT_EQ(game.starts(), "version 3, old");

  std::string text = read_file(game.own.path / "packs/code.pack").text;  // somebody changed what was fetched
  text[40] ^= 1;
  std::ofstream(game.own.path / "packs/code.pack") << text;
  s.up = false;
  std::error_code e;
  fs::remove(game.own.path / "packs/verified.json", e);
  EXPECT_EQ(game.starts(), "version 1, old");
  fs::remove(game.program.path / "update_key.pub");
  EXPECT_EQ(game.starts(), "version 1, old");
}

TEST(Updates, ANewProgramPlaysOrTheOldOneDoes) {
#ifdef __aarch64__
  constexpr const char* PROGRAM = "program/linux-arm64/ulmaro";
#else
  constexpr const char* PROGRAM = "program/linux-x86_64/ulmaro";
#endif
  Service s;
  Installed game(s);
  setenv(ProgramFiles::AT, game.program.path.c_str(), 1);
  const auto fetched = [&] {
    Updates u(game.args(), game.own.path, ProgramFiles());
    return game.ends(u, update_step(u));
  };
  EXPECT_FALSE(successor::run(game.args(), game.own.path));
  s.publish(2, 1, {{PROGRAM, "#!/bin/sh\necho $1 $ULMARO_VERSION $ULMARO_INSTALLED | tee $ULMARO_STANDS > $PROGRAM_FILES/played\nexit 9\n"}});
  EXPECT_TRUE(fetched());
  EXPECT_EQ(successor::run(game.args(), game.own.path), 9);  // it stood: its end is the game's
  EXPECT_EQ(read_file(game.program.path / "played").text, "--connect=127.0.0.1 2 1\n");

  s.publish(3, 1, {{PROGRAM, "#!/bin/sh\necho tried >> $PROGRAM_FILES/tries\nexit 1\n"}});
  EXPECT_TRUE(fetched());
  EXPECT_FALSE(successor::run(game.args(), game.own.path));
  EXPECT_EQ(read_file(game.program.path / "tries").text, "tried\ntried\n");
  EXPECT_FALSE(fetched());  // and it isn't fetched again
  EXPECT_EQ(game.starts(), "version 1, old");
  const fs::path refused = game.own.path / "packs/program/refused.txt";
  EXPECT_FALSE(fs::exists(refused));  // perhaps nothing starts here, for want of a display
  successor::stands();
  EXPECT_EQ(read_file(refused).text, "3");

  s.publish(4, 1, {{PROGRAM, "#!/bin/sh\necho >> $PROGRAM_FILES/ended\nkill $$\n"}});
  EXPECT_TRUE(fetched());
  EXPECT_EQ(successor::run(game.args(), game.own.path), 143);  // whoever ends it while it loads doesn't see it come back
  EXPECT_EQ(read_file(game.program.path / "ended").text, "\n");
  s.publish(5, 1, {{PROGRAM, "#!/bin/sh\nexit 0\n"}});
  EXPECT_TRUE(fetched());
  EXPECT_EQ(successor::run(game.args(), game.own.path), 0);
  unsetenv(ProgramFiles::AT);
}

TEST(Updates, AStartWithoutTheWorldFetchesIt) {
  Service s;
  Installed game(s);
  write_whole(game.program.path / "ul_bootstrap", "");
  s.up = false;
  EXPECT_EQ(game.prepares(), "Serverul de actualizări nu este disponibil.");
  s.up = true;
  Map manifest = s.publish(1, 3);
  EXPECT_EQ(game.prepares(), "Lipsesc resursele semnate ale jocului.");
  s.offer_world(manifest, 2, {{{"wolf", "wolf 2"}}});
  s.most = 50;
  EXPECT_EQ(game.prepares(), "Descărcarea a fost întreruptă.");
  s.most = 1 << 30;
  EXPECT_EQ(game.prepares(), "wolf 3");
  const Map later = s.publish(2, 3);
  manifest["code"] = later["code"], manifest["models"] = later["models"];
  s.tell(manifest);
  EXPECT_EQ(game.prepares(), "wolf 3");
  const fs::path kept = game.own.path / "packs/desktop";
  EXPECT_FALSE(fs::exists(kept / "code-1.pack"));  // each version is as large as the program
  EXPECT_TRUE(fs::exists(kept / "code-2.pack"));
  s.up = false;
  EXPECT_EQ(game.prepares(), "wolf 3");
}

TEST(Updates, AFirstStartThatWasCutOffGoesOnWithANewerWorld) {
  Service s;
  Installed game(s);
  write_whole(game.program.path / "ul_bootstrap", "");
  const std::string village(100'000, 'v'), forest(100'000, 'f');
  Map manifest = s.publish(1, 2);
  s.offer_world(manifest, 2, {{{"village", village}}, {{"forest", forest}, {"wolf", "wolf 2"}}, {{"hills", forest}}});
  s.most = 250'000;
  EXPECT_EQ(game.prepares(), "Descărcarea a fost întreruptă.");
  s.most = 1 << 30;
  manifest = s.publish(2, 3);
  for (int i = 0; i < 3; ++i) fs::remove(s.folder.path / phrase("desktop-base-2-%d.pack", i));  // nobody else asks for them
  s.offer_world(manifest, 3, {{{"village", village}}, {{"forest", forest}, {"wolf", "wolf 3"}}, {{"hills", forest}}});
  const i64 before = s.sent;
  EXPECT_EQ(game.prepares(), "wolf 3");
  EXPECT_LT(s.sent - before, 160'000);  // what has changed, and the rest of what was cut off
}

TEST(Updates, RulesOfHostsAnswersAndChains) {
  UpdateRoutes r;
  r.own = "joc.ro", r.servers = {"joc.ro", "10.0.0.2"};
  using Hosts = std::vector<std::string>;
  const struct { const char* preferred; Hosts given, out; } HOSTS[] = {{"a", {}, {"a", "joc.ro", "10.0.0.2", "http://joc.ro"}}, {"a", {"b", " c ", "", "b"}, {"b", "c"}}, {"c", {"b", " c "}, {"b", "c"}},
      {"c", {"b", "c"}, {"c", "b"}}, {"", {"a", "b"}, {"a", "b"}}};
  for (const auto& h : HOSTS) {
    r.given = h.given;
    EXPECT_EQ(r.candidates(h.preferred), h.out) << h.preferred;
  }
  EXPECT_EQ(r.endpoint("joc.ro", "/code.pack"), "https://joc.ro/updates/code.pack");
  EXPECT_EQ(r.endpoint("10.0.0.2", "code.pack"), "http://10.0.0.2:7778/code.pack");
  EXPECT_EQ(r.endpoint("::1", "code.pack"), "http://[::1]:7778/code.pack");
  EXPECT_EQ(r.endpoint("http://joc.ro", "code.pack"), "http://joc.ro:7778/code.pack") << "he has no certificate";
  r.port = 80;
  EXPECT_EQ(r.endpoint("joc.ro", "code.pack"), "http://joc.ro:80/code.pack");
  r.port = UpdateRoutes::HTTP_PORT;
  for (const std::string bare : {"127.0.0.1", "10.9.0.1"}) EXPECT_EQ((r.own = bare, r.endpoint(bare, "crash")), "http://" + bare + ":7778/crash");

  const struct { int status; const char *range, *length, *out; } ANSWERS[] = {{206, "bytes 100-999/1000", "900", "100"}, {206, "bytes 100-999/1000", "1000", "0length"}, {206, "bytes 100-999/*", "900", "0range"},
      {200, "", "1000", "0"}, {200, "", "", "0"}, {200, "", "900", "0length"}, {404, "", "", "0status_404"}};
  for (const auto& a : ANSWERS) {
    const Answer answer = judge(100, 1000, a.status, a.range, a.length);
    EXPECT_EQ(std::to_string(answer.from) + answer.error, a.out) << a.status << a.range;
  }

  const auto names = [](const std::optional<std::vector<Descriptor>>& packs) {
    std::string all = packs ? "" : "none";
    if (packs) for (const Descriptor& d : *packs) all += d.name + " ";
    return all;
  };
  const struct { const char* anchor; i64 delta, head; const char* platform; i64 loaded; const char* out; } CHAINS[] = {
      {"delta", 0, 0, "desktop", 5, "delta models-7-desktop models-8-desktop "}, {"delta", 0, 0, "mobile", 5, "none"}, {"delta", 6, 0, "mobile", 5, "models-7-mobile models-8-mobile "}, {"delta", 0, 7, "desktop", 5, "models-8-desktop "},
      {"delta", 0, 8, "desktop", 4, ""}, {"delta", 0, 0, "desktop", 4, "none"}, {"delta", 0, 3, "desktop", 5, "none"}, {"assets", 0, 0, "desktop", 5, "models-7-desktop models-8-desktop "}, {"assets", 0, 8, "desktop", 4, "none"}};
  for (const auto& c : CHAINS) {
    const i64 anchor = c.anchor == std::string("delta") ? 6 : 5;
    const ModelIndex index{5, 8, {c.anchor, anchor}, {{anchor, 7, {"models-7-desktop", 7}, {"models-7-mobile", 7}}, {7, 8, {"models-8-desktop", 8}, {"models-8-mobile", 8}}}};
    EXPECT_EQ(names(needed(index, c.delta, c.head, c.platform, c.loaded)), c.out) << c.anchor << c.delta << c.head << c.platform << c.loaded;
  }
}

TEST(Publishing, StopsBeforeItLocksPlayersOut) {
  Folder tree, out;
  const auto publish = [&](const std::string& more = "--whole") {
    return run_program(own_program().parent_path() / "tools_publish", {out.path.string(), "--program=/bin/true", more}, {"PROGRAM_FILES=" + tree.path.string()});
  };
  const auto all = [&] {
    std::map<std::string, std::string> files;
    for (const Folder* f : {&tree, &out})
      for (const auto& e : fs::recursive_directory_iterator(f->path)) files[e.path()] = e.is_regular_file() ? read_file(e.path()).text : "";
    return files;
  };
  const fs::path servers = tree.path / "servers.json", who = tree.path / "legal/operator.json", key = out.path / "publisher.key", other = tree.path / "other.key";
  const std::string GOOD = R"({"host": "joc.example"})", COMMA = R"({"host": "joc.example",})";
  write_whole(tree.path / "server_data/server.crt", "a trial's");  // as the first start of a server here leaves it
  write_whole(who, "{}");
  write_whole(servers, COMMA);
  write_whole(other, KEYS.secret);
  write_whole(other.string() + ".pub", KEYS.open);
  EXPECT_EQ(publish(), 1);
  EXPECT_TRUE(fs::is_empty(out.path));
  write_whole(servers, GOOD);
  testing::internal::CaptureStdout();
  const int published = publish();
  EXPECT_NE(testing::internal::GetCapturedStdout().find("players get into no server but the one"), std::string::npos) << "though the first try had taken the certificate";
  ASSERT_EQ(published, 0);

  const std::string open = read_file(key.string() + ".pub").text;
  const struct { fs::path file; std::string wrong, right, more; } CASES[] = {{servers, COMMA, GOOD}, {servers, R"({"host": 7})", GOOD}, {who, "{,}", "{}"},
      {key.string() + ".pub", KEYS.open, open}, {servers, GOOD, GOOD, "--key=" + (tree.path / "none.key").string()}, {servers, GOOD, GOOD, "--key=" + other.string()}};
  for (const auto& c : CASES) {
    write_whole(c.file, c.wrong);
    const auto before = all();
    EXPECT_EQ(publish(c.more), 1) << c.file << c.wrong << c.more;
    EXPECT_EQ(all(), before) << c.file << c.wrong << c.more;
    write_whole(c.file, c.right);
  }
  EXPECT_EQ(publish(), 0);
}
