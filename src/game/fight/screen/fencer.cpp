#include "game/fight/screen/fencer.h"
#include "engine/base/log.h"
#include "game/fight/effects/blows.h"
#include "game/fight/melee/styles.h"
#include "game/fight/monster/clips.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/people/player/classes.h"
#include "game/people/player/screen/seen.h"

namespace {
constexpr double CLOSE = 1.9, PERCH = 17, CIRCLE = 9, GUARDS = 6, PARRIES = 3.5;     // metres
constexpr double CLICKS = 0.12, CIRCLING_CLICKS = 0.9, GIVES_UP = 2.5, EARLY = 0.2;  // seconds

bool has(std::string_view keys, std::string_view key) { return keys.find(key) != keys.npos; }
}  // namespace

double blow_lands(const Mob& m) {
  for (const Move move : {Move::BITE, Move::SLASH, Move::LUNGE, Move::Z_ATTACK, Move::PUNCH})
    if (m.last.anim == name_of(move)) return attack_times(m.row(), move, clip_length(m.row(), move), m.last.rate).lands;
  return -1;
}

Fencer::Fencer(Screen& s, Effects& effects)
    : scheme(find_scheme(s.main.args.text("--scheme="))), in_time(s.main.args.has("--combo")), screen(s),
      perches(s.main.args.has("--perch")), kites(s.main.args.has("--kite")),
      blocks(s.main.args.has("--block")), parries(s.main.args.text("--block=") == "parry") {
  effects.on<SchemeBegun>([this](const SchemeBegun& b) {
    const Scheme* begun = find_scheme(b.key);
    if (!begun) return;
    say("AUTOTEST t=%.1f scheme %s", screen.main.clock, begun->key);
    ready_at[begun] = screen.main.clock + begun->cd;
    busy_until = screen.main.clock + begun->len;
    beat = 0;
  });
  effects.on<Cue>([this](const Cue& c) { flashed |= screen.player && c.who == screen.player->id; });
}

bool Fencer::shoots() const { return find_class(screen.player->klass)->shot.anim; }
bool Fencer::swings() const {
  const PlayerRecord& r = screen.player->pockets.of<Reported>().last;
  return r.state & PlayerRecord::ATTACKING || (shoots() && r.anim == find_class(screen.player->klass)->shot.anim);
}

void Fencer::fight(const vec3& foe) {
  const dvec2 here(screen.drawn_at.x, screen.drawn_at.z), there(foe.x, foe.z), way = there - here;
  const double far = length(way), reach = shoots() ? 0.5 * find_class(screen.player->klass)->shot.reach : CLOSE;
  if (perches) return far < PERCH ? strike() : void();
  if (kites) return circle(way);
  if (screen.main.clock < busy_until) return;
  if (blocks && far < GUARDS) screen.test->hands.hold("shield");
  if (far > (beat ? 2 * reach : reach)) return beat = 0, screen.test->hands.go(sidestep.way(here, there, screen.main.clock));
  if (parries) return parry();
  if (!scheme || !make(way)) strike();
}

bool Fencer::defend() {
  const Mob* m = screen.fight->mobs.nearest(screen.drawn_at, 2 * CLOSE);
  if (m) fight(m->at);
  return m;
}

void Fencer::click() {
  clicked_at = screen.main.clock;
  screen.test->hands.tap("attack");
}

void Fencer::strike() {
  if (!in_time) return screen.test->hands.hold("attack");
  if (std::exchange(flashed, false) || (!swings() && screen.main.clock > clicked_at + 0.5)) click();
}

/// Round his foe, with a quick blow now and then.
void Fencer::circle(dvec2 way) {
  const double far = std::max(0.01, length(way));
  const dvec2 ahead = way / far;
  screen.test->hands.go(dvec2(ahead.y, -ahead.x) + ahead * clamp((far - CIRCLE) / 3, -1.5, 3));
  if (screen.main.clock > clicked_at + CIRCLING_CLICKS) click();
}

/// Behind his shield only while a blow lands.
void Fencer::parry() {
  const Mob* m = screen.fight->mobs.nearest(screen.drawn_at, PARRIES);
  if (!m) return;
  const double now = screen.main.clock, lands = blow_lands(*m);
  if (threat.monster != m->number || threat.clip != m->last.seq) threat = {m->number, m->last.seq, now};
  if (lands >= 0 && std::abs(now - threat.since + screen.connection.lag() - lands) < EARLY) screen.test->hands.hold("shield");
}

// ---- moves of several keys

bool Fencer::make(dvec2 way) {
  const double now = screen.main.clock;
  if (now < ready_at[scheme] || screen.player->energy < scheme->cost) return false;
  if (std::exchange(tries, scheme) != scheme || now > began_at + GIVES_UP) beat = 0;
  if (beat == 0) {
    if (swings()) return true;  // its first key ends no blow that began before
    began_at = now;
  }
  const auto beats = split(std::string_view(scheme->keys), ',');
  const std::string_view keys = beats[beat];
  TrialHands& hands = screen.test->hands;
  if (has(keys, "Shift")) hands.hold("shield");
  if (beats.size() == 3) {  // a chain of blows: its keys count from him
    if (has(keys, "W +")) hands.hold("up");
    if (has(keys, "S +")) hands.hold("down");
    if (has(keys, "A sau D")) hands.hold("left");
  }
  if (has(keys, "Shift + W")) hands.go(way);
  if (has(keys, "S (")) hands.go(-way);
  if (beat + 1 < beats.size()) beat += press(keys);
  else if (now > clicked_at + CLICKS && !(has(keys, "aer") && screen.player->motion.body.on_floor)) click();  // until the server has begun it
  return true;
}

bool Fencer::press(std::string_view keys) {
  TrialHands& hands = screen.test->hands;
  if (keys == "Space") return hands.tap("jump"), true;
  if (beat == 0) return click(), true;
  hands.hold("attack");
  return screen.player->pockets.of<Reported>().last.anim == blade_style(screen.player->bag).blows[1].anim;
}
