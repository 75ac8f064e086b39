// Publishes an update: signs a build's files, and lays them out for a plain web server. What players have already, they don't fetch again.
//
//   build/tools_publish folder [--key=publisher.key] [--whole]
//
//   folder/updates/   what the update service gives out: put it behind a web server on port 7778
//   folder/ulmaro/    the game as new players install it; folder/small/ the same without the world, which it fetches
//   folder/names/     each program that was given out, with the names of its functions: players' copies go without
//   folder/published.json   what was published before; keep it, and the key above all
//
// The version goes into version.json beside servers.json: a server that runs from there lets in nobody with another one.
#include <fcntl.h>
#include <unistd.h>
#include <cstdio>
#include "engine/base/arguments.h"
#include "engine/base/clock.h"
#include "engine/base/crypto.h"
#include "engine/base/log.h"
#include "engine/base/programs.h"
#include "engine/files/folder.h"
#include "game/door/updates/file_check.h"
#include "game/door/updates/model_index.h"
#include "game/door/updates/successor.h"
#include "game/door/updates/updates.h"
#include "game/hub/operator.h"

namespace fs = std::filesystem;
namespace {
constexpr std::string_view WORLD[] = {"assets", "ui", "shadowforms"};  // large, and changed piece by piece
constexpr std::string_view CODE[] = {"lang", "shaders", "legal", "branding/logo.png", "servers.json", "server.crt", "site.txt"};
constexpr std::string_view FIRST[] = {"ui/fonts", "ui/frontend"};    // what is shown before the world is there
constexpr i64 BASE_PART = i64(64) << 20;                             // bytes of one pack of a first start
constexpr size_t NAMES_KEPT = 5;                                     // programs

using Files = std::vector<std::pair<std::string, fs::path>>;  // names in the game, and where they lie

using Step = ModelIndex::Step;
struct Published {
  i64 base = 0, head = 0, code = 0;
  Descriptor assets;
  std::vector<Step> steps;
  std::map<std::string, std::string> files;  // of the world, with their digests
  static void fields(auto& r, auto&& f) {
    f("base", r.base); f("head", r.head); f("code", r.code); f("assets", r.assets); f("steps", r.steps, 1024); f("files", r.files, 1'000'000, 200);
  }
};

void collect(Files& to, const fs::path& from, std::string_view name) {
  if (fs::is_regular_file(from / name)) to.emplace_back(name, from / name);
  if (!fs::is_directory(from / name)) return;
  for (const auto& f : fs::recursive_directory_iterator(from / name)) if (f.is_regular_file()) to.emplace_back(f.path().lexically_relative(from).string(), f.path());
}
template <class Names> Files files_of(const fs::path& from, const Names& names) {
  Files all;
  for (const std::string_view name : names) collect(all, from, name);
  std::sort(all.begin(), all.end());
  return all;
}
void lay(const Files& files, const fs::path& to) {
  for (const auto& [name, from] : files) {
    fs::create_directories((to / name).parent_path());
    fs::copy_file(from, to / name, fs::copy_options::overwrite_existing);
  }
}

/// What players' programs read of the operator. With a comma too many they would find neither his server nor his name.
Operator read_settings(const fs::path& tree) {
  Operator o;
  for (const std::string name : {"servers.json", "legal/operator.json"}) {
    const Content c = read_file(tree / name);
    if (c.state == Content::MISSING) continue;
    const auto v = c ? from_json(c.text) : std::nullopt;
    if (!v || !v->as<Map>() || (name == "servers.json" && !from_value(*v, o)))
      throw std::runtime_error(phrase("%s can't be read: is there a comma or a quotation mark too many? Nothing was published.", (tree / name).string()));
  }
  return o;
}
/// The secret that signs. It is made once: players' programs believe no other afterwards.
std::string read_key(const fs::path& key, const fs::path& manifest) {
  const Content before = read_file(manifest);
  const std::string name = key.string();
  const std::string help = "players' programs believe only the one that signed what is published already. --key=file names it. Nothing was published.";
  if (!fs::exists(key)) {  // its folder and its file are the publisher's alone
    if (before.state != Content::MISSING) throw std::runtime_error(phrase("%s is missing: %s", name, help));
    const KeyPair made = make_keys();
    write_whole(key, made.secret);
    write_whole(name + ".pub", made.open);
    std::printf("made %s: who has it can give your players any program. Keep it from others, and a copy of it: without it no update reaches them.\n", name.c_str());
  }
  const std::string secret = read_file(key).text;
  const auto open = PublicKey::read(read_file(name + ".pub").text);
  if (!open || !open->verify(name, sign(secret, name))) throw std::runtime_error(phrase("%s and %s.pub are no pair of keys. Nothing was published.", name, name));
  const Value list = from_json(before.text).value_or(Value());
  if (before.state != Content::MISSING && !trusted(list["assets"], "assets", *open)) throw std::runtime_error(phrase("%s is another key: %s", name, help));
  return secret;
}

class Publisher {
 public:
  Publisher(fs::path out, std::string secret) : out(std::move(out)), updates(this->out / "updates"), secret(std::move(secret)) { fs::create_directories(updates); }

  /// Of a file that lies in updates/.
  Descriptor describe(const std::string& file, std::string name, i64 version) const {
    Descriptor d{std::move(name), version, i64(fs::file_size(updates / file)), FileCheck::sha_of(updates / file)};
    const std::string sig = sign(secret, signed_text(d));
    if (sig.empty()) throw std::runtime_error("the key can't sign");
    d.sig = base64({sig.begin(), sig.end()});
    return d;
  }
  Descriptor pack(const std::string& name, i64 version, const Files& files, const std::string& signed_as = {}) const {
    if (!write_pack(updates / (name + ".pack"), files)) throw std::runtime_error("a pack can't be written");
    return describe(name + ".pack", signed_as.empty() ? name : signed_as, version);
  }
  /// The same for phones, whose packs hold as much until somebody makes smaller models for them.
  Descriptor for_phones(const Descriptor& d, const std::string& name) const {
    fs::remove(updates / (name + ".pack"));
    fs::create_hard_link(updates / (d.name + ".pack"), updates / (name + ".pack"));
    return describe(name + ".pack", name, d.version);
  }
  Descriptor text(const std::string& file, std::string name, i64 version, const Value& v) const {
    if (!write_whole(updates / file, to_json(v))) throw std::runtime_error("a list can't be written");
    return describe(file, std::move(name), version);
  }

  const fs::path out, updates;

 private:
  const std::string secret;
};

/// The steps that lead from the last world to this one: only what has changed.
void publish_world(const Publisher& p, Published& was, const Files& world, i64 now, bool whole) {
  Files changed;
  std::map<std::string, std::string> files;
  for (const auto& [name, path] : world) {
    const std::string sha = files[name] = FileCheck::sha_of(path);
    if (const auto old = was.files.find(name); old == was.files.end() || old->second != sha) changed.emplace_back(name, path);
  }
  was.files = std::move(files);
  if (whole || !was.base) {
    was.base = was.head = now;
    was.steps.clear();
    was.assets = p.pack("assets", now, world);
    std::printf("the whole world: %zu files, %.1f MB\n", world.size(), double(was.assets.size) / 1048576);
  } else if (!changed.empty()) {
    Step s{was.head, now};
    s.desktop = p.pack(phrase("models-%d-desktop", now), now, changed);
    s.mobile = p.for_phones(s.desktop, phrase("models-%d-mobile", now));
    was.steps.push_back(s);
    was.head = now;
    std::printf("changed: %zu files of the world, %.1f MB\n", changed.size(), double(s.desktop.size) / 1048576);
  }
}

/// The world in parts, for a start without it.
std::vector<Descriptor> publish_parts(const Publisher& p, i64 head, const Files& world) {
  std::vector<Descriptor> packs;
  Files part;
  i64 size = 0;
  const auto put = [&] {
    if (!part.empty()) packs.push_back(p.pack(phrase("desktop-base-%d-%d", head, packs.size()), head, part));
    part.clear(), size = 0;
  };
  for (const auto& file : world) {
    size += i64(fs::file_size(file.second));
    part.push_back(file);
    if (size > BASE_PART) put();
  }
  put();
  return packs;
}
Value bootstrap(const Publisher& p, const Published& now, const std::vector<Descriptor>& parts, const std::string& platform) {
  List packs;
  for (const Descriptor& d : parts) packs.push_back(to_value(platform == "mobile" ? p.for_phones(d, phrase("mobile-base-%d-%d", now.head, packs.size())) : d));
  const Map list{{"schema", 1}, {"base", now.base}, {"head", now.head}, {"packs", packs}};
  return to_value(p.text(phrase("%s-bootstrap-%d.json", platform, now.head), platform + "-bootstrap", now.head, list));
}
/// The program as players get it. Its names take five times its own room, and stay here.
fs::path bare(const fs::path& program, const fs::path& out, i64 now) {
  const fs::path names = out / "names", whole = names / phrase("ulmaro-%d", now), given = out / "made/ulmaro";
  fs::create_directories(names);
  fs::copy_file(program, whole);
  std::vector<fs::path> all = paths_in(names);
  for (size_t i = 0; i + NAMES_KEPT < all.size(); ++i) fs::remove(all[i]);
  if (const int ended = run_program("/usr/bin/strip", {"-o", given.string(), whole.string()}, {}))
    throw std::runtime_error(phrase("strip (of Debian's binutils) fails: %d", ended));
  return given;
}
/// What no player asks for any more.
void clear(const fs::path& updates, const Published& now) {
  for (const auto& f : fs::directory_iterator(updates)) {
    const std::string name = f.path().filename().string();
    const bool step = std::any_of(now.steps.begin(), now.steps.end(), [&](const Step& s) { return name.starts_with(phrase("models-%d-", s.id)); });
    const bool asked = step || name.find(std::to_string(now.head)) != name.npos || name.find('-') == name.npos;
    if (!asked) fs::remove(f.path());
  }
}
}  // namespace

int main(int count, char** all) try {
  const Arguments args(count, all);
  if (args.all.empty() || args.all[0].starts_with("--")) return std::puts("tools_publish folder [--key=publisher.key] [--whole]"), 1;
  const fs::path out = args.all[0], key = args.text("--key=", (out / "publisher.key").string()), tree = ProgramFiles().folder();
  const fs::path built = args.text("--program=", (own_program().parent_path() / "ulmaro").string());
  const fs::path known = tree / "server.crt";  // to players' programs
  std::error_code e;
  if (!fs::exists(known)) fs::copy_file(tree / "server_data/server.crt", known, e);
  if (!fs::exists(known))
    return std::printf("%s is missing: players' programs trust no server without it. "
                       "Copy it from the server's data folder, where its first start has made it.\n",
                       known.c_str()), 1;
  const std::string host = read_settings(tree).host, before = read_file(out / "ulmaro/server.crt").text;
  const Publisher p(out, read_key(key, out / "updates/manifest.json"));
  Published state;
  if (const Content c = read_file(out / "published.json"); c && !from_value(from_json(c.text).value_or(Value()), state)) throw std::runtime_error("published.json can't be read");
  const i64 now = std::max(unix_seconds(), std::max(state.head, state.code) + 1);

  const Files world = files_of(tree, WORLD);
  publish_world(p, state, world, now, args.has("--whole"));
  state.code = now;

  // The code: the program, and the small files that go with it.
  const fs::path made = out / "made";
  fs::create_directories(made);
  const fs::path program = bare(built, out, now);
  const std::string version = to_json(Map{{"code", now}, {"assets", state.base}});
  write_whole(made / "version.json", version);
  write_whole(made / "model_requirements.json", to_json(Map{{"base", state.base}, {"head", state.head}}));
  write_whole(made / "built_models.json", to_json(Map{{"base", state.base}, {"head", state.head}, {"delta", 0}}));
  write_whole(made / "ul_bootstrap", "");
  fs::copy_file(key.string() + ".pub", made / "update_key.pub", fs::copy_options::overwrite_existing);
  Files code = files_of(tree, CODE);
  const Files newest = files_of(made, std::array{"version.json", "model_requirements.json"});
  code.insert(code.end(), newest.begin(), newest.end());
  lay(code, out / "ulmaro");
  lay(world, out / "ulmaro");
  lay(files_of(made, std::array{"built_models.json", "update_key.pub"}), out / "ulmaro");
  lay(code, out / "small");
  lay(files_of(tree, FIRST), out / "small");
  lay(files_of(made, std::array{"update_key.pub", "ul_bootstrap"}), out / "small");
  for (const char* to : {"ulmaro", "small"}) lay({{"play", program}}, out / to), fs::rename(out / to / "play", out / to / "ulmaro");
  code.emplace_back(successor::PROGRAM, program);
  const Descriptor jocul = p.pack("code", now, code);

  const auto parts = publish_parts(p, state.head, world);
  List steps;
  for (const Step& s : state.steps) steps.push_back(to_value(s));
  const Map index{{"schema", 1}, {"base", state.base}, {"head", state.head}, {"anchor", to_value(state.assets)}, {"steps", steps}};
  const Map manifest{{"code", to_value(jocul)}, {"assets", to_value(state.assets)}, {"models", to_value(p.text(phrase("models-%d.json", state.head), "models", state.head, index))},
                     {"desktop_bootstrap", bootstrap(p, state, parts, "desktop")}, {"mobile_bootstrap", bootstrap(p, state, parts, "mobile")}};
  if (!write_whole(out / "published.json", to_json(to_value(state), true)) || !write_whole(p.updates / "manifest.json", to_json(manifest, true)))
    throw std::runtime_error("the manifest can't be written");
  fs::remove_all(made);
  clear(p.updates, state);
  for (const char* given : {"updates", "ulmaro", "small"})
    for (const auto& f : fs::recursive_directory_iterator(out / given))
      fs::permissions(f, fs::perms::group_read | fs::perms::others_read, fs::perm_options::add);
  if (!write_whole(tree / "version.json", version)) throw std::runtime_error("version.json can't be written: the server wouldn't know which programs to let in");
  std::printf("published version %lld in %s\n", static_cast<long long>(now), out.c_str());
  if (before != read_file(known).text)  // a trial on this machine may have left its own there
    std::printf("players get into no server but the one that has made %s: if yours runs elsewhere, put its server.crt there and publish again\n",
                known.c_str());
  if (host == "localhost" || host == "::1" || host.starts_with("127."))
    std::printf("servers.json says \"host\": \"%s\": only who plays on this machine finds the server\n", host.c_str());
  return 0;
} catch (const std::exception& e) { return std::printf("%s\n", e.what()), 1; }
