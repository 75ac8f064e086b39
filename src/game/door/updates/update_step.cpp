#include "game/door/updates/update_step.h"
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "engine/files/folder.h"
#include "game/door/updates/successor.h"

namespace fs = std::filesystem;
namespace {
struct Pack { const char *name, *shown; };
constexpr Pack PACKS[] = {{"assets", "lumea (modele, texturi)"}, {"code", "jocul"}};  // code last: it replaces what both have

void tell(Updates& u, const std::string& line, const std::string& detail = {}) {
  say("UPDATE %s", line);
  u.say(line, detail);
}
std::string too_full(i64 lacks) { return phrase("Spațiu insuficient. Eliberează cel puțin %.1f GB.", std::ceil(double(lacks) / (1 << 30) * 10) / 10); }
Task<> tell_full(Updates& u, i64 lacks) {
  tell(u, too_full(lacks));
  co_await after(4);
}
Value json_in(const fs::path& file) { return from_json(read_file(file).text).value_or(Value()); }

Task<std::optional<Kept>> kept(Updates& u, std::string name) {
  const auto d = u.key ? trusted(json_in(u.packs / (name + ".json")), name, *u.key) : std::nullopt;
  if (!d) co_return std::nullopt;
  const bool whole = co_await is_sha(u, u.packs / (name + ".pack"), d->sha256);
  co_return whole ? kept_pack(u.files, u.packs, u.check, *u.key, name) : std::nullopt;
}

/// Removes what earlier versions have left; a game that still plays one has its packs open.
void clear_packs(const fs::path& folder, const std::vector<fs::path>& needed) {
  std::error_code e;
  for (const fs::path& file : paths_in(folder)) {
    const std::string name = file.filename().string();
    const auto is_of = [&](const fs::path& pack) { return name.starts_with(pack.filename().string()); };
    const bool is_pack = name.find(".pack") != name.npos;  // or what has come of one
    if (is_pack && std::none_of(needed.begin(), needed.end(), is_of)) fs::remove(file, e);
  }
}

// ---- a new version waits in packs/next until all that it needs is there

fs::path next(const Updates& u, std::string_view file) { return u.packs / "next" / file; }
std::optional<Descriptor> waiting(const Updates& u, const std::string& name) { return trusted(json_in(next(u, name + ".json")), name, *u.key); }

/// Puts it in the place of the old one; goes on with that after a stop in the middle.
void take_over(Updates& u) {
  std::error_code e;
  if (!fs::exists(next(u, "ready"), e)) return;
  for (const Pack& p : PACKS) {
    const std::string file = phrase("%s.pack", p.name), record = phrase("%s.json", p.name);
    const auto d = waiting(u, p.name);
    fs::rename(next(u, file), u.packs / file, e);
    if (d) u.check.remember(u.packs / file, d->sha256);
    fs::rename(next(u, record), u.packs / record, e);
  }
  fs::remove(next(u, "ready"), e);
  clear_packs(u.packs / "next", {});
}

/// What the program's code needs once that pack is laid over it.
Requirement required(const Updates& u, const fs::path& code) {
  ProgramFiles files = u.files;
  if (!code.empty()) files.mount(code);
  Requirement r;
  from_value(files.read_json("model_requirements.json"), r);
  return r;
}
Native native_of(const Updates& u, i64 assets) {
  Native n;
  if (const Value v = u.files.read_json("built_models.json"); !v.none()) {
    from_value(v, n);
    n.loaded_base = v["base"].whole();
  }
  if (const Content delta = u.files.read("built_delta.txt")) n.delta = to_whole(trim(delta.text));
  n.loaded_base = std::max(n.loaded_base, assets);
  return n;
}

Task<Value> ask_manifest(Updates& u, double seconds) {
  if (!u.key) co_return Value();  // nothing that comes could be believed
  for (const std::string& host : u.routes.candidates(u.host)) {
    const std::string text = co_await ask(u, host, "manifest.json", seconds);
    Value manifest = from_json(text).value_or(Value());
    if (!trusted(manifest["code"], "code", *u.key)) continue;
    u.host = host;
    co_return manifest;
  }
  co_return Value();
}

Task<> bring(Updates& u, Value manifest) {
  const i64 refused = to_whole(read_file(u.packs / "program/refused.txt").text);
  std::map<std::string, i64> has;
  bool fresh = false;
  for (const Pack& p : PACKS) {
    if (ON_PHONE && p.name != std::string("code")) continue;
    const auto held = co_await kept(u, p.name);
    has[p.name] = held ? held->d.version : u.files.read_json("version.json")[p.name].whole();
    const auto d = trusted(manifest[p.name], p.name, *u.key);
    if (!d || d->version <= has[p.name] || (d->name == "code" && d->version <= refused)) continue;
    tell(u, phrase("Descarc %s", p.shown), "o singură dată: data viitoare pornește direct");
    const Fetched f = co_await fetch(u, phrase("/%s.pack", p.name), next(u, phrase("%s.pack", p.name)), d->size, d->sha256);
    if (!f.ok()) {
      say("UPDATE download failed %s %s", p.name, f.line());
      if (f.lacks) co_await tell_full(u, f.lacks);
      continue;
    }
    if (!write_whole(next(u, phrase("%s.json", p.name)), to_json(to_value(*d)))) continue;
    has[p.name] = d->version, fresh = true;
  }
  if (!fresh) co_return;
  const auto held = co_await kept(u, "code");
  const fs::path code = waiting(u, "code") ? next(u, "code.pack") : held ? held->file : fs::path();
  const Ensured models = co_await ensure(u, required(u, code), native_of(u, has["assets"]), false);
  if (models.ok()) write_whole(next(u, "ready"), "");
  else say("UPDATE the new version waits for its models: %s", models.error);
  if (models.lacks) co_await tell_full(u, models.lacks);
  take_over(u);
}
}  // namespace

Task<bool> update_step(Updates& u) {
  if (u.key) take_over(u);
  tell(u, "Caut actualizări", phrase("serverul %s", u.host));
  const Value manifest = co_await ask_manifest(u, 5);
  if (manifest.none()) {
    tell(u, "Nu am putut întreba serverul de actualizări. Pornesc cu jocul pe care îl am.");
    co_await after(1.5);
  } else co_await bring(u, manifest);

  const auto assets = co_await kept(u, "assets");
  const auto code = co_await kept(u, "code");
  const bool refused = code && successor::cant_start(*code, u.packs);
  if (code && successor::waits(*code, u.packs, u.files)) co_return true;
  if (refused && successor::no_room()) {
    tell(u, phrase("Nu am putut încărca actualizarea (%s).", code->d.name));
    co_await after(2.5);
  } else if (refused) {  // a server that wants the new one will tell him to start the game again: that doesn't help him
    tell(u, "Versiunea nouă nu pornește pe acest calculator.", "Pornesc cu cea de dinainte. Dacă serverul nu o mai primește, instalează jocul din nou.");
    co_await after(5);
  }
  const i64 base = required(u, code && !refused ? code->file : fs::path()).base;
  for (const auto& pack : {assets, code}) {
    if (!pack) continue;
    const bool fits = pack->d.name == "code" ? !refused : !base || pack->d.version == base;  // each code has a base of assets
    if (!fits) continue;
    if (u.files.mount(pack->file)) {
      if (pack->d.name == "assets") u.world = pack->d.version;
      continue;
    }
    tell(u, phrase("Nu am putut încărca actualizarea (%s).", pack->d.name));
    co_await after(2);
  }
  tell(u, "Pregătesc lumea...", "o clipă: se încarcă valea, jungla și Cybercity");
  co_await next_step();
  co_await next_step();
  co_return false;
}

Task<Ensured> check_models(Updates& u) {
  const Ensured done = co_await ensure(u, required(u, {}), native_of(u, u.world));
  if (done.ok() && !done.native) clear_packs(u.packs / "models", done.packs);
  if (done.ok()) say("MODELS head=%d bytes=%d offline=%s", done.head, done.bytes, done.offline ? "true" : "false");
  else say("MODELS failed: %s", done.error);
  co_return done;
}

// ---- a build without the world

namespace {
constexpr i64 SPARE = i64(512) << 20;  // bytes that stay free

struct Checkpoint {
  Descriptor meta;
  i64 base = 0, head = 0;
  std::vector<Descriptor> packs;
};
std::optional<Checkpoint> read_checkpoint(const Updates& u, const Value& envelope) {
  const auto meta = descriptor(envelope["meta"], u.platform + "-bootstrap");
  const auto raw = from_base64(envelope["raw"].text());
  const std::string_view text = raw ? std::string_view(reinterpret_cast<const char*>(raw->data()), raw->size()) : std::string_view();
  if (!meta || !verify_bytes(*meta, text, *u.key)) return std::nullopt;
  const Value v = from_json(text).value_or(Value());
  Checkpoint c{*meta, v["base"].whole(), v["head"].whole()};
  const List& packs = v["packs"].list();
  if (v["schema"].whole() != 1 || c.base <= 0 || c.head != meta->version || packs.empty() || packs.size() > 128) return std::nullopt;
  for (size_t i = 0; i < packs.size(); ++i) {
    const auto d = trusted(packs[i], phrase("%s-base-%d-%d", u.platform, c.head, i), *u.key);
    if (!d || d->version != c.head) return std::nullopt;
    c.packs.push_back(*d);
  }
  return c;
}

fs::path place_of(const fs::path& folder, const Descriptor& d) { return folder / phrase("%s-%d.pack", d.name, d.version); }

/// Most packs are the same in a newer list, under another name: what has come of them stays.
void carry_over(const Checkpoint& from, const Checkpoint& to, const fs::path& folder) {
  std::error_code e;
  for (const Descriptor& d : to.packs) {
    const auto same = std::find_if(from.packs.begin(), from.packs.end(), [&](const Descriptor& old) { return old.sha256 == d.sha256; });
    if (same == from.packs.end()) continue;
    const fs::path old = place_of(folder, *same), now = place_of(folder, d);
    fs::rename(old, now, e);
    fs::rename(part_of(old, d.sha256), part_of(now, d.sha256), e);
  }
}
Task<bool> all_here(Updates& u, std::vector<Descriptor> packs, fs::path folder) {
  for (const Descriptor& d : packs) {
    const bool here = co_await is_sha(u, place_of(folder, d), d.sha256);
    if (!here) co_return false;
  }
  co_return true;
}

/// The list of the world's packs: that of an earlier start as long as all of them are here, for nobody offers old ones for ever;
/// else the newest that can be had.
struct Listed { std::optional<Checkpoint> list{}; std::string trouble{}; };
Task<Listed> list_packs(Updates& u, Value manifest, fs::path folder) {
  const fs::path file = folder / "checkpoint.json";
  const auto stored = read_checkpoint(u, json_in(file));
  const auto assets = trusted(manifest["assets"], "assets", *u.key);
  const auto meta = trusted(manifest[u.platform + "_bootstrap"], u.platform + "-bootstrap", *u.key);
  if (stored && (!assets || assets->version == stored->base)) {
    bool stays = !meta || meta->version == stored->head;
    if (!stays) stays = co_await all_here(u, stored->packs, folder);
    if (stays) co_return Listed{stored};
  }
  if (!meta) co_return stored ? Listed{stored} : Listed{.trouble = "Lipsesc resursele semnate ale jocului."};
  for (const std::string& host : u.routes.candidates(u.host)) {
    const std::string raw = co_await ask(u, host, phrase("%s-bootstrap-%d.json", u.platform, meta->version), 8);
    const Value envelope = Map{{"raw", base64({raw.begin(), raw.end()})}, {"meta", to_value(*meta)}};
    const auto fresh = read_checkpoint(u, envelope);
    if (!fresh) continue;
    u.host = host;
    if (!write_whole(file, to_json(envelope))) co_return Listed{.trouble = "Nu pot salva fișierele jocului."};
    if (stored) carry_over(*stored, *fresh, folder);
    co_return Listed{fresh};
  }
  co_return stored ? Listed{stored} : Listed{.trouble = "Lista resurselor jocului nu este validă."};
}

using Files = std::vector<std::pair<Descriptor, fs::path>>;
Task<std::string> room_for(Updates& u, Files files, fs::path folder) {
  i64 to_come = 0;
  for (const auto& [d, file] : files) {
    const bool there = co_await is_sha(u, file, d.sha256);
    if (!there) to_come += missing(file, d.size, d.sha256);
  }
  std::error_code e;
  const fs::space_info space = fs::space(folder, e);
  co_return !to_come || (!e && i64(space.available) >= to_come + SPARE) ? "" : too_full(to_come + SPARE);
}
}  // namespace

Task<Prepared> prepare(Updates& u) {
  const fs::path folder = u.packs / u.platform;
  std::error_code e;
  fs::create_directories(folder, e);
  if (!u.key) co_return Prepared{"Cheia de verificare lipsește."};
  u.say("Pregătesc prima pornire", "Verific resursele jocului.");
  u.progress(-1, 0);
  const Value manifest = co_await ask_manifest(u, 8);
  const Value stored = json_in(folder / "code.json");
  auto code = trusted(manifest["code"], "code", *u.key);
  if (!code) code = trusted(stored, "code", *u.key);
  if (!code) co_return Prepared{"Serverul de actualizări nu este disponibil."};
  const Listed listed = co_await list_packs(u, manifest, folder);
  if (!listed.list) co_return Prepared{listed.trouble};

  Files files;
  for (const Descriptor& d : listed.list->packs) files.emplace_back(d, place_of(folder, d));
  files.emplace_back(*code, place_of(folder, *code));
  const std::string full = co_await room_for(u, files, folder);
  if (!full.empty()) co_return Prepared{full};

  u.say("Descarc resursele jocului", "Prima pornire descarcă lumea. Actualizările viitoare aduc doar modificările.");
  double done = 0, total = 0;
  for (const auto& [d, file] : files) total += double(d.size);
  const auto shown = u.progress;
  for (const auto& [d, file] : files) {
    u.progress = [=](double now, double) { shown(done + now, total); };
    const Fetched f = co_await fetch(u, d.name == "code" ? "/code.pack" : phrase("/%s.pack", d.name), file, d.size, d.sha256);
    u.progress = shown;
    done += double(d.size);
    if (f.ok()) continue;
    say("MOBILE DOWNLOAD FAILED %s %s", d.name, f.line());
    co_return Prepared{"Descărcarea a fost întreruptă."};
  }

  u.say("Verific și încarc resursele", "Fișierele sunt verificate înainte de pornire.");
  u.progress(-1, 0);
  co_await next_step();
  const Kept fresh{*code, files.back().second};
  const bool newer = successor::waits(fresh, u.packs, u.files);
  if (!newer) {
    for (const auto& [d, file] : files) {
      if (u.files.mount(file)) continue;
      co_return Prepared{d.name == "code" ? "Nu pot încărca actualizarea jocului." : "Nu pot încărca resursele jocului."};
    }
  }
  if (!write_whole(folder / "code.json", to_json(to_value(*code)))) co_return Prepared{"Nu pot salva fișierele jocului."};
  std::vector<fs::path> needed;
  for (const auto& [d, file] : files) needed.push_back(file);
  clear_packs(folder, needed);
  if (newer) co_return Prepared{.newer = true};

  const i64 base = listed.list->base, head = listed.list->head;
  const Ensured models = co_await ensure(u, required(u, {}), {.base = base, .head = head, .loaded_base = base});
  co_return Prepared{models.ok() ? "" : "Actualizarea resurselor nu s-a putut termina."};
}
