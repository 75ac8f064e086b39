#include "game/tales/contracts/contracts.h"
#include "engine/base/clock.h"
#include "game/door/characters/characters.h"
#include "game/fight/effects/show.h"
#include "game/fight/fights.h"
#include "game/fight/monster/kinds.h"
#include "game/fight/skills/skills.h"
#include "game/hub/main.h"
#include "game/people/player/deeds.h"
#include "game/people/player/player.h"
#include "game/people/player/progression.h"
#include "game/tales/chronicle/chronicle.h"
#include "game/tales/missions/missions.h"
#include "game/tales/saga/saga.h"
#include "game/things/bag/report.h"
#include "game/things/items/price.h"
#include "game/things/items/sets.h"
#include "game/things/requests/requests.h"

namespace {
struct InFile {
  Contract c;
  static void fields(auto& r, auto&& f) {
    f("v", r.c.version, 0, 9);
    f("k", r.c.kind, 40);
    f("n", r.c.count, 0, 10'000);
    f("got", r.c.got, 0, 10'000);
    f("targets", r.c.targets, 20);
    f("until", r.c.until);
    f("t0", r.c.since);
    f("untimed", r.c.untimed);
    f("num", r.c.number, 0, 1'000'000'000);
    f("cycle", r.c.cycle, 40, 40);
    f("last", r.c.last, 40);
    f("xp_base", r.c.xp, 0, INT64_MAX);
    f("reward_level", r.c.reward_level, 0, 1000);
  }
};

constexpr contracts::Row ROWS[] = {
    {"c_punk", 10, 25}, {"c_thrower", 7, 25}, {"c_drone", 8, 26}, {"c_turret", 4, 26}, {"c_glitch", 7, 28}, {"c_android", 4, 29}, {"c_nexus", 1, 30},
    {"ex_c_sentinel", 8, 34}, {"ex_c_scrapper", 8, 35}, {"ex_c_mirage", 6, 36}, {"ex_c_conductor", 5, 37}, {"ex_c_biosynth", 6, 38}, {"ex_c_null", 5, 39},
    {"ex_c_archivist", 3, 41}, {"ex_c_overmind", 1, 44}};  // by level, then by key
constexpr std::string_view BOUNTY = "c_nexus";
constexpr i64 OATH_FROM = 35;

std::string says(const std::string& words) { return phrase("%s: %s", contracts::NAME, words); }
Contract& of(Player& p) { return p.pockets.of<Contract>(); }
Missions& missions(const Player& p) { return p.main.services.need<Missions>(); }
bool timed(const Contract& c) { return c.held() && !c.untimed; }
i64 xp_of(const Contract& c, i64 level, bool clean) {
  if (c.version == 2) return c.xp;
  if (c.targets.empty()) return 0;
  i64 worth = 0;
  for (const Contract::Target& t : c.targets)
    for (const contracts::Row& r : ROWS) if (t.kind == r.kind) worth = std::max(worth, t.kind == BOUNTY ? 34 : r.level);
  const double share = (c.targets[0].kind == BOUNTY ? 0.6 : std::clamp(0.16 + 0.015 * double(c.count), 0.2, 0.3)) * (clean ? 1.5 : 1);
  return whole(double(progression::threshold(std::min(level, worth + 5))) * share);
}
Contract carry(const Contract& c, i64 number) { return {.number = number, .cycle = c.cycle, .last = c.last.empty() ? c.kind : c.last}; }

OfferBoard board_of(Player& p, std::vector<OfferBoard::Row>& rows) {
  for (const contracts::Row& row : contracts::available(p.level)) {
    const char* oath = std::min(p.level, row.level + 5) >= OATH_FROM ? "\n1 × Semn de legământ pentru seturile de nivel 40." : "";
    rows.push_back({
        row.kind,
        find_kind(row.kind)->name,
        phrase("Nivel %d · %d ținte · %d XP de bază. Fără termen-limită.%s", row.level, row.count, contracts::new_reward(p.level, row), oath),
    });
  }
  return {.key = "contractpick", .serial = of(p).number, .title = "Contractele Brokerului Zero", .about = OfferBoard::ABOUT_LATEST};
}

/// Puts up the board; what he says to who is too young for it.
std::string give(Player& p) {
  std::vector<OfferBoard::Row> rows;
  const OfferBoard board = board_of(p, rows);
  if (rows.empty()) return says(phrase("Ești prea verde pentru orașul ăsta. Revino de la nivelul %d.", contracts::FROM));
  missions(p).put_up(p, board, rows);
  return {};
}

std::string take(Player& p) {
  if (of(p).held()) return {};
  std::vector<OfferBoard::Row> rows;
  const OfferBoard board = board_of(p, rows);
  const auto n = missions(p).taken(p, board, rows);
  if (!n) return Missions::EXPIRED;
  const contracts::Row row = contracts::available(p.level)[*n];
  of(p) = {
      .version = 2,
      .kind = row.kind,
      .count = row.count,
      .targets = {{row.kind, row.count, 0}},
      .until = seconds_now(),
      .since = seconds_now(),
      .untimed = true,
      .number = board.serial,
      .cycle = of(p).cycle,
      .last = row.kind,
      .xp = contracts::new_reward(p.level, row),
      .reward_level = p.level,
  };
  return says(phrase("Contract acceptat - %s. Progresul se păstrează când crești în nivel.", contracts::progress(of(p))));
}

bool asks_to_cancel(Player& p) {
  constexpr const char* WARNS =
      "Progresul acestui contract se pierde fără recompensă. După confirmare poți alege alt contract. Alege Amân dacă vrei să îl continui.";
  return missions(p).confirm(p, phrase("contractcancel:%d:%s", of(p).number, of(p).kind), "Renunți la contractul activ?", WARNS);
}
std::string cancel(Player& p) {
  if (!of(p).held() || of(p).done() || timed(of(p)) || !asks_to_cancel(p)) return {};
  of(p) = carry(of(p), of(p).number + 1);
  give(p);
  return "Contract anulat. Poți alege altul de la Brokerul Zero.";
}

std::string pay(Player& p) {
  const Contract done = of(p);
  const bool clean = timed(done) && seconds_now() - done.since < (done.until - done.since) * 0.5;
  const contracts::Pay sum = contracts::pay_of(done, p.level, clean);
  of(p) = carry(done, done.number + 1);
  Reward{.xp = sum.xp, .kreds = sum.kreds, .mats = {{"cip", sum.chips}, {"cd", sum.cds}}}.give(p);
  if (done.reward_level >= OATH_FROM) items::put(p, {{"s40_oath", 1}});
  deed(p, "contract");
  p.main.characters->save(p);
  give(p);
  return says(phrase("Plătit%s! +%d exp, +%d kreds, %d× Microcip, %d CD.", clean ? " (curat, +50%)" : "", sum.xp, sum.kreds, sum.chips, sum.cds));
}

std::string under_way(Player& p) {
  const Contract& c = of(p);
  if (c.untimed) {
    const std::string progress = contracts::progress(c);
    asks_to_cancel(p);
    return says(phrase("%s · Fără termen-limită.", progress));
  }
  const i64 left = whole(c.until - seconds_now());
  if (left >= 0) return says(phrase("%s - mai ai %d:%02d.", contracts::progress(c), left / 60, left % 60));
  of(p) = carry(c, c.number);
  give(p);
  return says("Ai ratat termenul. Contractul s-a anulat.");
}

/// The chronicle's words stand under those of the saga or of his contracts.
std::string talk(Player& p, i64) {
  const std::string tale = p.level >= contracts::FROM ? chronicle::talk(p) : "";
  std::string answer = saga::talk(p, "broker");
  if (answer.empty()) answer = !of(p).held() ? give(p) : of(p).done() ? pay(p) : under_way(p);
  shot_log(p, "at the broker: " + answer);
  return answer + (answer.empty() || tale.empty() ? "" : "\n") + tale;
}

void count(Player& p, const Kind& kind) {
  Contract& c = of(p);
  if (p.is_bot() || !c.held() || c.done() || (timed(c) && seconds_now() > c.until)) return;
  const auto left = [](const Contract::Target& t) { return t.got < t.count; };
  const auto hit = std::find_if(c.targets.begin(), c.targets.end(), [&](const Contract::Target& t) { return left(t) && t.kind == kind.key; });
  if (hit == c.targets.end()) return;
  ++hit->got;
  ++c.got;
  if (const auto next = std::find_if(c.targets.begin(), c.targets.end(), left); next != c.targets.end()) c.kind = next->kind;
  show_over(p, 2.6, phrase("Contract: %d / %d", c.got, c.count), Color(0.4, 1, 0.75));
  tell_bag(p);
  shot_log(p, phrase("contract %s %d / %d", kind.key, c.got, c.count));
  if (c.done()) p.main.mention(p, phrase("Contract îndeplinit! Întoarce-te la %s, în piața Cybercity.", contracts::NAME));
}
}  // namespace

Contract Contract::clean(const Value& from) {
  InFile read;
  from_value(from, read);
  Contract& c = read.c;
  if (c.held() && c.targets.empty()) c.targets = {{c.kind, c.count, c.got}};
  c.until += seconds_now();
  c.since += seconds_now();
  return c;
}
bool Contract::knows(const Map::Row& entry) { return record::has_field<InFile>(entry.key); }
Value Contract::written() const {
  if (!held()) return number || !last.empty() ? Map{{"num", number}, {"cycle", to_value(cycle)}, {"last", last}} : Map{};
  InFile file{*this};
  file.c.until -= seconds_now();
  file.c.since -= seconds_now();
  return to_value(file);
}

std::vector<contracts::Row> contracts::available(i64 level) {
  std::vector<Row> rows;
  for (const Row& r : ROWS) if (r.level <= level) rows.push_back(r);
  if (std::ssize(rows) > OfferBoard::LATEST) rows.erase(rows.begin(), rows.end() - OfferBoard::LATEST);
  return rows;
}
i64 contracts::new_reward(i64 level, const Row& row) {
  const double share = row.kind == BOUNTY ? 0.12 : 0.08;
  return whole(double(progression::threshold(std::min(level, row.level + 5))) * share);
}

contracts::Pay contracts::pay_of(const Contract& c, i64 level, bool clean) {
  const double k = (c.kind == BOUNTY ? 3.0 : 1.0) * (1.0 + 0.12 * double(c.count)) * (clean ? 1.5 : 1);
  const i64 at = c.reward_level ? c.reward_level : level;
  return {xp_of(c, level, clean), whole(double(at * 120) * k), nearest(2 * k), whole(20 * k)};
}
std::string contracts::progress(const Contract& c) {
  std::string all;
  for (const Contract::Target& t : c.targets) all += phrase("%s%s %d / %d", all.empty() ? "" : " · ", kind_name(t.kind), t.got, t.count);
  return all;
}
std::string contracts::line(const Contract& c) {
  if (!c.held()) return {};
  const i64 left = std::max<i64>(0, whole(c.until - seconds_now()));
  if (c.targets.size() > 1 && c.done()) return phrase("Intervenție îndeplinită → %s", NAME);
  if (c.targets.size() > 1) return phrase("Intervenție: %d / %d · N pentru ținte (%d:%02d)", c.got, c.count, left / 60, left % 60);
  if (c.done()) return phrase("Contract: %s  → %s", progress(c), NAME);
  if (c.untimed) return phrase("Contract: %s · fără termen-limită", progress(c));
  return phrase("Contract: %s  (%d:%02d)", progress(c), left / 60, left % 60);
}

void contracts::serve(Main& main) {
  main.services.need<Requests>().on("contract", talk, {.roles = {"contract"}});
  main.services.need<Missions>().on("contractpick", take);
  main.services.need<Missions>().on("contractcancel", cancel);
  main.fights->counted.add(count);
}
