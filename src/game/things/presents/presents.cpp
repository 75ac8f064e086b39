#include "game/things/presents/presents.h"
#include "engine/base/clock.h"
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "engine/base/record.h"
#include "engine/base/words.h"
#include "engine/files/folder.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/hub/journey/journey.h"
#include "game/hub/main.h"
#include "game/hub/realm/realm.h"
#include "game/hub/rounds.h"
#include "game/people/player/player.h"
#include "game/things/bag/report.h"
#include "game/things/items/catalogue.h"
#include "game/things/items/materials.h"
#include "game/things/items/stats.h"

namespace fs = std::filesystem;

namespace {
constexpr double LOOK_EVERY = 2, KEEP_EVERY = 10, LEFT_AFTER = 60;  // seconds
constexpr i64 LONGEST = 8192;              // bytes
constexpr i64 MOST = 1'000'000'000'000;    // of one thing at once
constexpr size_t LONGEST_NOTE = 200;
constexpr const char *CLAIMED = "claimed", *DONE = "done";

/// How a request writes what it asks for: another form would give nothing.
struct Form {
  const char *key, *example;
  bool (*is)(const Value&);
};
constexpr auto A_NUMBER = [](const Value& v) { return v.as<i64>() || v.as<double>(); };
constexpr auto A_LIST = [](const Value& v) { return v.as<List>() != nullptr; };
constexpr auto COUNTS = [](const Value& v) { return v.as<Map>() != nullptr; };
constexpr std::string_view OTHER_WORDS[] = {"account", "slot", "note"};
constexpr Form FORMS[] = {
    {"kreds", "500", A_NUMBER},
    {"mats", R"({"fier": 3})", COUNTS},
    {"items", R"(["w_iron"])", A_LIST},
    {"pots", R"({"hp": 5})", COUNTS},
    {"cards", "[0, 2]", A_LIST},
};

std::set<std::string> names_in(const fs::path& folder) {
  std::set<std::string> all;
  for (const fs::path& path : paths_in(folder)) all.insert(path.filename());
  return all;
}
i64 count_of(const Value& v) { return std::clamp(v.whole(), -MOST, MOST); }
}  // namespace

bool Presents::is_request(std::string_view name, i64 size) { return name.ends_with(".json") && !name.starts_with(".") && size <= LONGEST; }

Presents::Presents(Main& m) : main(m), folder(m.data.folder() / "admin_requests") {
  std::error_code e;
  fs::create_directories(folder, e);
  main.services.need<Rounds>().owns(tasks);
  if (main.services.need<Realm>().leading()) tasks.run(name_left_over());
  main.accounts->deleted.add([this](const std::string& account) { gone.insert(account); });
  main.accounts->forgets.add([this] { return forget(); });
  tasks.run(watch());
}

/// A program that ended between taking one and giving it: nobody can tell whether he has it. In a divided world others go on meanwhile.
Task<> Presents::name_left_over() {
  std::set<std::string> before = names_in(folder / CLAIMED), named;
  for (;;) {
    std::set<std::string> now = co_await main.workers.run([claimed = folder / CLAIMED] { return names_in(claimed); });
    for (const std::string& file : now) {
      if (!before.count(file) || !named.insert(file).second) continue;
      say_error("%s is still in hand, since a program ended or the disk was full: look whether he got it before you move it back or delete it",
                clean((folder / CLAIMED / file).string()));
    }
    before = std::move(now);
    co_await after(LEFT_AFTER);
  }
}

std::optional<Map> Presents::read_one(const fs::path& path) {
  std::error_code gone;
  if (!fs::is_regular_file(path, gone) || !is_request(path.filename().string(), i64(fs::file_size(path, gone))) || gone) return {};
  const Content c = read_file(path);
  if (c.state == Content::MISSING) return {};  // another program has just taken it
  const auto json = c ? from_json(c.text) : std::nullopt;
  const bool good = json && !(*json)["account"].text().empty();
  return good ? json->map() : Map();
}
std::vector<Presents::Waiting> Presents::read(const fs::path& folder) {
  std::vector<Waiting> all;
  for (const fs::path& path : paths_in(folder)) if (auto request = read_one(path)) all.push_back({path.filename(), std::move(*request)});
  return all;
}
std::vector<Presents::Waiting> Presents::read_due(const fs::path& folder, const std::set<std::string>& here, Known& known) {
  std::vector<Waiting> due;
  Known now;
  for (const fs::path& path : paths_in(folder)) {
    std::error_code gone;
    const std::string name = path.filename();
    const fs::file_time_type time = fs::last_write_time(path, gone);
    const auto before = known.find(name);
    const bool same = !gone && before != known.end() && before->second.first == time;
    if (same && !before->second.second.empty() && !here.contains(before->second.second)) {
      now.insert(known.extract(before));
      continue;
    }
    auto request = read_one(path);
    if (!request) continue;
    const std::string account = Accounts::key(std::as_const(*request)["account"].text());  // a damaged one stays empty
    now[name] = {time, account};
    if (account.empty() || here.contains(account)) due.push_back({name, std::move(*request)});
  }
  known = std::move(now);
  return due;
}
Player* Presents::receiver(const Map& request) const {
  const std::string account = Accounts::key(request["account"].text());
  const i64 slot = request["slot"].whole(-1);
  for (Player& p : main.players) if (!p.is_bot() && Accounts::key(p.account) == account && (slot < 0 || p.slot == slot)) return &p;
  return nullptr;
}

Task<> Presents::watch() {
  std::set<std::string> damaged;
  const auto known = std::make_shared<Known>();  // one worker at a time has it
  for (;;) {
    co_await after(LOOK_EVERY);
    std::set<std::string> here;
    for (const Player& p : main.players) if (!p.is_bot()) here.insert(Accounts::key(p.account));
    const std::vector<Waiting> all = co_await main.workers.run([folder = folder, here = std::move(here), known] { return read_due(folder, here, *known); });
    for (const Waiting& one : all) {
      if (one.request.empty() && damaged.insert(one.file).second && main.services.need<Realm>().leading())
        say_error("%s gives nobody anything: is there a comma or a quotation mark too many, or no account?", clean((folder / one.file).string()));
      if (Player* p = receiver(one.request)) co_await take(one, p);
    }
  }
}

Task<> Presents::take(Waiting one, Ref<Player> p) {
  const fs::path waits = folder / one.file, claimed = folder / CLAIMED / one.file;
  const bool ours = co_await main.workers.run([=] {
    std::error_code e;
    fs::create_directories(claimed.parent_path(), e);
    if (fs::exists(claimed, e)) return false;  // an earlier one of that name whose end nobody knows: this one waits for it
    fs::rename(waits, claimed, e);  // of several programs only one can
    return !e;
  });
  if (!ours) co_return;
  if (!p) {  // he left meanwhile: it waits on
    co_await main.workers.run([=] { std::error_code e; fs::rename(claimed, waits, e); return !e; });
    co_return;
  }
  const Given g = apply(*p, one.request);
  const std::string account = p->account;
  const i64 slot = p->slot;
  if (!g.given.empty()) {
    const std::string note = cut(trim(clean(one.request["note"].text())), LONGEST_NOTE);
    main.mention(*p, phrase("Ai primit: %s.%s", joined(g.given), note.empty() ? "" : " " + note));
    tell_bag(*p);
  }
  const Map told = result(one.file, g, account, slot);
  const bool kept = g.given.empty() || co_await keep(p);
  if (kept) finish(one.file, told);
  else tasks.run(finish_once_kept(one.file, told, p));
  say("SERVER t=%.0f admin request %s for %s#%d: %s (skipped %s)", main.clock, clean(told["id"].text()), account, slot,
      to_json(to_value(g.given)), to_json(to_value(g.skipped)));
}

/// Until then nobody takes their names: he would have what was meant for somebody else.
Task<bool> Presents::forget() {
  const std::set<std::string> accounts = gone;
  if (accounts.empty()) co_return true;
  const std::vector<Waiting> all = co_await main.workers.run([folder = folder] { return read(folder); });
  for (const Waiting& one : all) {
    const std::string account = Accounts::key(one.request["account"].text());
    if (!accounts.contains(account)) continue;
    Given g;
    for (const auto& [key, asked] : one.request)
      if (key != "account" && key != "slot" && key != "note") g.skipped.push_back(phrase("%s %s: contul a fost șters", clean(key), clean(to_json(asked))));
    keep_result(one.file, result(one.file, g, account, one.request["slot"].whole(-1)));  // before the request goes: the program may fall
    if (!co_await main.data.remove("admin_requests/" + one.file)) co_return false;  // the disk refuses it
  }
  for (const std::string& account : accounts) gone.erase(account);
  co_return true;
}

Task<bool> Presents::keep(Ref<Player> p) {
  if (!p) co_return false;
  auto saved = main.characters->save(*p);
  co_return !saved || co_await *saved;
}
Map Presents::result(const std::string& file, const Given& g, const std::string& account, i64 slot) const {
  return {
      {"given", to_value(g.given)},
      {"skipped", to_value(g.skipped)},
      {"id", file.substr(0, file.size() - 5)},
      {"t", unix_seconds()},
      {"account", account},
      {"slot", slot},
      {"prog", program_name(main)},
  };
}
void Presents::keep_result(const std::string& file, const Map& result) {
  main.data.write_json(phrase("admin_requests/%s/%s", DONE, file), result);
  main.data.append("admin_log.jsonl", to_json(result));
}
void Presents::finish(const std::string& file, const Map& result) {
  keep_result(file, result);
  main.data.remove(phrase("admin_requests/%s/%s", CLAIMED, file));
}
/// On a full disk he has it in memory only: until that has changed nobody is told that it is done.
Task<> Presents::finish_once_kept(std::string file, Map result, Ref<Player> p) {
  for (bool kept = false; !kept;) {
    co_await after(KEEP_EVERY);
    if (!p) co_return;  // it stays among those in hand, and is named
    kept = co_await keep(p);
  }
  finish(file, result);
}

Presents::Given Presents::apply(Player& p, const Map& r) const {
  Given g;
  for (const Form& form : FORMS)
    if (const Value* asked = r.find(form.key); asked && !form.is(*asked)) g.skipped.push_back(phrase("%s: se scrie %s", form.key, form.example));
  if (const i64 kreds = count_of(r["kreds"])) {
    p.kreds = std::max<i64>(0, p.kreds + kreds);
    g.given.push_back(phrase("%+d kreds", kreds));
  }
  for (const auto& [key, wanted] : r["mats"].map()) {
    const i64 count = count_of(wanted);
    if (!items::known_material(key) || key == "cartela" || !count) {  // cards are things of their own
      g.skipped.push_back(phrase("%s: nu e un material", clean(key)));
      continue;
    }
    i64& held = p.bag.mats[key];
    held = std::max<i64>(0, held + count);
    g.given.push_back(phrase("%d× %s", count, items::material_name(key)));
  }
  for (const Value& item : r["items"].list()) {
    const std::string& id = item.text();
    if (!items::known(id)) g.skipped.push_back(phrase("%s: nu există", clean(id)));
    else if (!p.bag.give(id)) g.skipped.push_back(phrase("%s: inventarul e plin", id));
    else g.given.push_back(items::get_item(id).name.empty() ? id : items::get_item(id).name);
  }
  for (const auto& [key, name] : {std::pair{"hp", "poțiuni de viață"}, {"en", "poțiuni de energie"}}) {
    const i64 count = count_of(r["pots"][key]);
    if (count <= 0) continue;
    p.bag.pots[key] += count;
    g.given.push_back(phrase("%d× %s", count, name));
  }
  for (const char* key : {"device", "cards"}) {
    const Value* asked = r.find(key);
    const auto gives = more.find(key);
    if (asked && gives != more.end()) gives->second(p, *asked, g);
    else if (asked) g.skipped.push_back(phrase("%s: nu există", key));
  }
  for (const Map::Row& asked : r) {
    const bool known = contains(OTHER_WORDS, asked.key) || std::any_of(std::begin(FORMS), std::end(FORMS), [&](const Form& f) { return f.key == asked.key; });
    if (!known && !more.count(asked.key)) g.skipped.push_back(phrase("%s: nu există", clean(asked.key)));
  }
  return g;
}
