#include "game/trials/alarm/alarm.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "game/door/characters/characters.h"
#include "game/fight/effects/blows.h"
#include "game/fight/fights.h"
#include "game/hub/rounds.h"
#include "game/land/district/layout.h"
#include "game/things/items/materials.h"
#include "game/things/items/price.h"

using district::SECTORS, district::WARDENS;

namespace {
const Switch SWITCH{"--d77alarm=2:100 --d77life=60", "this alarm begins in that quarter of District 77; how many seconds a Warden stays"};
constexpr double FULL = 100, KILL = 1.25, STRONG = 8, BACK_TO = 33;
constexpr double QUIET = 90, COOLS = 0.05, STAYS = 600, TOLD = 1.5;  // seconds; a second; seconds
constexpr i64 ABOVE = 5;                                             // levels above his quarter's
constexpr double AWAY[] = {7, 11, 15, 20, 26, 33, 40, 48}, ROOM = 6;  // metres
constexpr std::string_view WARDEN = "d77_warden", ZERO_DAY = "d77_zeroday";
const Reward PAY{.mats = {{"sector_defect", 2}, {"cheie_crypto", 2}, {"exploit_pack", 1}}};
}  // namespace

DistrictAlarm::DistrictAlarm(Main& m) : main(m), stays(m.args.real("--d77life=", STAYS)), posted(m, [this] { return told(); }) {
  for (size_t i = 0; i < quarters.size(); ++i)
    quarters[i].warden = std::make_unique<Troop>(main, Troop::Rules{.fell = [this, i](Monster& m, Fighter* by) { pay(i, m, by); }, .tags = {{"d77s", i64(i)}}});
  main.fights->monster_fell.add([this](Monster& m, Player* by) { felled(m, by); });
  begin_trial();
  main.services.need<Rounds>().steps.add([this](double dt) { step(dt); });
}

/// --d77alarm=2:100: that quarter's alarm stands there from the first tick on.
void DistrictAlarm::begin_trial() {
  const std::string wanted = main.args.text("--d77alarm=");
  if (wanted.empty()) return;
  const auto parts = split(std::string_view(wanted), ':');
  const size_t i = size_t(std::clamp<i64>(to_whole(parts[0]), 0, std::ssize(quarters) - 1));
  calm(quarters[i], parts.size() > 1 ? clamp(to_real(parts[1]), 0, FULL) : 97);
  say("SERVER d77 alarm test: %s at %d", SECTORS[i].name, whole(quarters[i].alarm));
}

void DistrictAlarm::calm(Quarter& q, double to) {
  q.alarm = to;
  q.stirred = main.clock;
  q.until = 0;
  news = true;
}

void DistrictAlarm::step(double dt) {
  for (size_t i = 0; i < quarters.size(); ++i) {
    Quarter& q = quarters[i];
    if (q.until > 0) {
      if (main.clock > q.until) withdraw(i);
    } else if (q.alarm >= FULL) {
      wake(i);
    } else if (q.alarm > 0 && main.clock - q.stirred > QUIET) {
      const i64 had = whole(q.alarm);
      q.alarm = std::max(0.0, q.alarm - COOLS * dt);
      news |= whole(q.alarm) != had;
    }
  }
  if (!news || main.clock < tell_at) return;
  news = false;
  tell_at = main.clock + TOLD;
  posted.tell();
}

void DistrictAlarm::felled(const Monster& m, const Player* by) {
  const std::string_view kind = m.kind->key;
  if (!by || by->is_bot() || !kind.starts_with("d77_") || kind == WARDEN || kind == ZERO_DAY) return;
  const int i = district::sector_at(m.position().x, m.position().z);
  if (i < 0 || quarters[size_t(i)].until > 0) return;
  Quarter& q = quarters[size_t(i)];
  calm(q, std::min(FULL, q.alarm + (m.rank > 0 ? STRONG : KILL)));
  if (q.alarm >= FULL) wake(size_t(i));
}

// ---- the Wardens

dvec2 DistrictAlarm::way_out(int quarter) {
  const dvec2 middle = district::CENTER + district::sector_middle(quarter);
  for (const double far : AWAY)
    for (int k = 0; k < 24; ++k) {
      const dvec2 at = middle + dvec2(std::cos(k * TAU / 24), std::sin(k * TAU / 24)) * far;
      if (district::sector_at(at.x, at.y) == quarter && !district::blocked(at.x, at.y, ROOM)) return at;
    }
  return middle;
}

void DistrictAlarm::wake(size_t i) {
  const dvec2 spot = way_out(int(i));
  const vec3 at = main.world.ground.on_ground({spot.x, 0, spot.y}, 0.1);
  const i64 level = SECTORS[i].level + ABOVE;
  Quarter& q = quarters[i];
  q.warden->wake(WARDEN, {.at = at, .level = level});
  q.alarm = FULL;
  q.until = main.clock + stays;
  news = true;
  tell_at = 0;
  show(main, Slam{at});
  main.announce(phrase("ALERTĂ MAXIMĂ în %s%s: %s a ieșit să curețe cartierul!", SECTORS[i].name, main.services.need<Realm>().tag(), WARDENS[i]));
  say("SERVER t=%.1f d77 warden wakes in %s (level %d) at (%.0f, %.0f, %.0f)", main.clock, SECTORS[i].name, level, at.x, at.y, at.z);
}

void DistrictAlarm::withdraw(size_t i) {
  quarters[i].warden->rest();
  calm(quarters[i], BACK_TO);
  main.announce(phrase("%s s-a retras: alerta din %s%s a scăzut.", WARDENS[i], SECTORS[i].name, main.services.need<Realm>().tag()));
  say("SERVER t=%.1f d77 warden withdraws in %s", main.clock, SECTORS[i].name);
}

void DistrictAlarm::pay(size_t i, const Monster& fallen, const Fighter* by) {
  calm(quarters[i], 0);
  tell_at = 0;
  const std::string pay = items::listed(PAY.mats);
  int paid = 0;
  for (Player& p : main.players) {
    if (p.is_bot() || (&p != by && !fallen.contributors.of(p))) continue;
    PAY.give(p);
    main.characters->save(p);
    main.mention(p, phrase("Ai doborât %s: %s.", WARDENS[i], pay));
    ++paid;
  }
  show(main, FloatText{fallen.position() + vec3(0, 3, 0), pay, items::material("exploit_pack")->color, "reward"});
  say("SERVER t=%.1f d77 warden down in %s (%d paid)", main.clock, SECTORS[i].name, paid);
}

s_d77alert DistrictAlarm::told() const {
  s_d77alert now;
  for (size_t i = 0; i < quarters.size(); ++i) {
    now.alarm[i] = whole(quarters[i].alarm);
    if (quarters[i].until > 0) now.wardens[i64(i)] = std::max(0.0, quarters[i].until - main.clock);
  }
  return now;
}
