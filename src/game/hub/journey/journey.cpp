#include "game/hub/journey/journey.h"
#include "engine/base/clock.h"
#include "engine/base/contains.h"
#include "engine/base/crypto.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/record.h"
#include "game/fight/fights.h"
#include "game/fight/monster/monster.h"
#include "game/hub/main.h"
#include "game/hub/regions/spine.h"
#include "game/hub/rounds.h"
#include "game/land/district/place.h"
#include "game/land/places/closed.h"
#include "game/people/player/player.h"
#include "game/people/player/progression.h"

namespace {
constexpr double FLUSH_EVERY = 30, SQUARE = 32;  // seconds, metres
constexpr size_t MOST_WAITING = 400;             // lines
constexpr i64 EVERYBODY = 1'000'000'000;

/// The same for all programs of a data folder; whoever comes first makes it.
std::string read_salt(const std::filesystem::path& folder) {
  const FolderLock mine(folder / "salt.lock", FolderLock::WAITS);
  const Content known = read_file(folder / "salt");
  if (const std::string_view text = trim(known.text); !text.empty()) return std::string(text);
  const std::string fresh = secret_hex(24);
  if (known.state == Content::UNREADABLE || !write_whole(folder / "salt", fresh))
    say_error("%s can't be kept: until it can, the journey log calls everybody otherwise after each start", (folder / "salt").string());
  return fresh;
}
std::string today() { return date_text(utc_date(unix_seconds())).substr(0, 10); }
}  // namespace

std::string program_name(const Main& main) {
  const Spine& spine = main.services.need<Spine>();
  return spine.follows() ? phrase("%s%d", regions::land_of(spine.own), regions::chan_of(spine.own)) : "main";
}

Journey::Journey(Main& m)
    : main(m), program(program_name(m)), firsts_file(phrase("stats/firsts-%s.json", program)), salt(read_salt(m.data.folder() / "stats")) {
  from_value(main.data.read_json(firsts_file).value_or(Map()), firsts, EVERYBODY);
  Rounds& rounds = main.services.need<Rounds>();
  rounds.owns(tasks);
  rounds.ends.add([this] {
    flush();
    if (firsts_changed || writes_firsts) main.data.keep(firsts_file, to_json(to_value(firsts)));  // no worker answers any more
    ended = true;  // whom the end puts out hasn't left
  });
  main.fights->rose.add([](Player& p) { journey(p, "level"); });
  main.fights->player_fell.add([](Player& p, Fighter* by) {
    const Monster* monster = by ? by->monster() : nullptr;
    journey(p, "death", {{"by", monster ? monster->kind->key : by ? "player" : "?"}});
  });
}

bool Journey::counts(const Player& p) const { return !ended && !p.is_bot() && !p.account.empty(); }

std::string Journey::hidden_id(std::string_view salt, std::string_view account, i64 slot) {
  const std::string sum = sha256(phrase("%s|%s#%d", salt, lower(account), slot));
  return hex(sum.data(), 8);
}
static std::string land_at(const Main& main, const vec3& at) {
  const Closed in = closed_at(main.world.ground, at);
  if (in.kind == Closed::TOWER) return "turn";
  if (in.kind == Closed::EXPEDITION) return "expeditie";
  if (district::contains(at.x, at.z)) return "d77";
  if (Marches::contains(at.x, at.z)) return "hotare";
  return regions::land_of(main.services.need<Spine>().region_of(at));
}
std::string Journey::place(const Player& p) const {
  const vec3 at = p.position();
  return phrase("%s@%d,%d", land_at(main, at), std::floor(at.x / SQUARE), std::floor(at.z / SQUARE));
}
/// What `to` says already stays.
static void add_all(Map& to, const Map& more) {
  for (const auto& [key, value] : more) if (!to.find(key)) to.add(key, value);
}

void Journey::note(const Player& p, std::string_view event, const Map& own) {
  if (!counts(p)) return;
  const double part = double(p.xp) / double(std::max<i64>(1, progression::threshold(p.level)));
  Map line{
      {"t", unix_seconds()},
      {"e", event},
      {"c", hidden_id(salt, p.account, p.slot)},
      {"lv", p.level},
      {"k", p.klass},
      {"at", place(p)},
      {"xp", std::round(part * 100) / 100},
  };
  add_all(line, own);
  lines.push_back({phrase("stats/%s-%s.jsonl", program, today()), to_json(line)});
  if (main.clock - flushed_at > FLUSH_EVERY || lines.size() > MOST_WAITING) flush();
}

void Journey::first(const Player& p, std::string_view thing, const Map& own) {
  if (!counts(p)) return;
  auto& his = firsts[hidden_id(salt, p.account, p.slot)];
  if (contains(*his, thing)) return;
  his.change([&](auto& all) { all.emplace_back(thing); });
  firsts_changed = true;
  Map all{{"what", thing}};
  add_all(all, own);
  note(p, "first", all);
}

void Journey::flush() {
  flushed_at = main.clock;
  std::map<std::string, std::vector<Line>> days;
  for (Line& line : std::exchange(lines, {})) days[line.file].push_back(std::move(line));
  for (auto& [file, of_it] : days) tasks.run(append(file, std::move(of_it)));
  if (firsts_changed && !writes_firsts) tasks.run(write_firsts());
}
/// They are of everybody who ever played: a worker puts them into words.
Task<> Journey::write_firsts() {
  firsts_changed = false;
  writes_firsts = true;
  std::string text = co_await main.workers.run([all = firsts] { return to_json(to_value(all)); });
  main.data.keep(firsts_file, std::move(text));
  writes_firsts = false;
}
Task<> Journey::append(std::string file, std::vector<Line> of_it) {
  std::string text;
  for (const Line& line : of_it) text += (text.empty() ? "" : "\n") + line.text;
  const bool written = co_await main.data.append(file, text);
  if (!written) lines.insert(lines.begin(), of_it.begin(), of_it.end());
}

void journey(const Player& p, std::string_view event, Map own) { if (Journey* log = p.main.services.find<Journey>()) log->note(p, event, own); }
void journey_first(const Player& p, std::string_view thing, Map own) { if (Journey* log = p.main.services.find<Journey>()) log->first(p, thing, own); }
