// For trials: a character who climbs the demon tower by himself.
#include "engine/base/log.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/selftest.h"
#include "game/land/places/tower/keep.h"
#include "game/people/player/screen/seen.h"
#include "game/trials/tower/screen/tower_view.h"

namespace {
const Switch SWITCH{"--tower --lift", "in the demon tower: he climbs it floor by floor; takes the lift first (a server's --towerbest=10 lets him)"};
constexpr double SHAFT = 2.4, RING = 3.7;   // metres from the middle: the lift's rails, and where one goes round them
constexpr double CLOSE = 1.9, STUCK = 1.5;  // metres
constexpr double PACE = 9;                  // metres a second, at most
dvec2 flat(const dvec3& v) { return {v.x, v.z}; }

bool crosses_shaft(dvec2 a, dvec2 b) {
  for (int i = 0; i <= 20; ++i) {
    const dvec2 p = mix(a, b, i / 20.0);
    if (std::max(std::abs(p.x), std::abs(p.y)) < SHAFT) return true;
  }
  return false;
}
/// The goal, or the corner round the shaft that leads to it.
dvec2 round_shaft(dvec2 from, dvec2 to) {
  if (!crosses_shaft(from, to)) return to;
  dvec2 best = to;
  double least = INFINITY;
  for (const double x : {-RING, RING})
    for (const double y : {-RING, RING}) {
      const dvec2 corner(x, y);
      const double far = length(corner - from) + length(to - corner) + (crosses_shaft(corner, to) ? 4 * RING : 0);  // then another corner follows
      if (length(corner - from) < 0.8 || crosses_shaft(from, corner) || far >= least) continue;
      best = corner;
      least = far;
    }
  return best;
}

class Climber {
 public:
  Climber(Screen& s, const Known<s_tower>& run) : s(s), run(run), lift(s.main.args.has("--lift")), climbs(s.main.args.has("--tower")) {
    s.test->pilots.add(SelfTest::TOWER, [this](Wish& wish) { return climb(wish); });
  }

 private:
  bool climb(Wish& wish) {
    const TowerShape& tower = s.main.world.ground.tower;
    if (!s.player || s.test->on_its_way() || !run || !tower.inside(dvec3(s.player->position())) || s.main.clock < 4) return false;
    const dvec3 me = tower.local(s.player->motion.body.position);
    const int floor = tower.floor_of(dvec3(s.player->position()));
    stride = PACE * (s.main.clock - std::exchange(asked_at, s.main.clock));
    if (lift) return take_lift(wish, me);
    if (!climbs) return false;
    if (s.player->pockets.of<Reported>().last.state & PlayerRecord::HELD) {  // the lift carries him
      way.clear();
      return true;
    }
    if (run->floor > 0 && me.y > double(run->floor) * TowerShape::FLOOR_HEIGHT - 1) {
      way.clear();
      fight(wish, me);
    } else if (way.empty()) {
      if (run->next > TowerShape::FLOORS) return true;
      if (run->floor > 0) say("AUTOTEST tower: below floor %d, back up", run->floor);
      lead_up(floor);
    }
    if (!way.empty()) walk(wish, me, floor);
    watch(me);
    return true;
  }

  bool take_lift(Wish& wish, const dvec3& me) {
    go(wish, me, dvec2(0));
    if (length(flat(me)) > 1) return true;
    say("AUTOTEST lift at t=%.1f", s.main.clock);
    s.test->hands.tap("talk");
    wish = {};
    lift = false;
    return true;
  }

  void lead_up(int floor) {
    if (floor >= TowerShape::FLOORS) {
      way = {dvec2(4)};
      return;
    }
    const TowerRamp ramp = TowerRamp::of(floor), next = TowerRamp::of(floor + 1);
    const auto landing = [](const TowerRamp& r) { return r.foot_corner + r.way * 2.25; };
    way = {landing(ramp) + ramp.inward * 7.5, landing(ramp) + ramp.inward * 3., landing(ramp), ramp.from, ramp.to, ramp.top_corner,
           landing(next), landing(next) + next.inward * 3., landing(next) + next.inward * 7.5, dvec2(4)};
  }

  void walk(Wish& wish, const dvec3& me, int floor) {
    if (length(way.front() - flat(me)) < 0.5) way.erase(way.begin());
    if (way.empty()) return;
    go(wish, me, way.front());
    if (s.main.clock < told_at + 1) return;
    told_at = s.main.clock;
    say("AUTOTEST climb t=%.0f at (%.1f %.1f %.1f) to (%.1f %.1f) floor=%s", s.main.clock, me.x, me.y, me.z, way.front().x, way.front().y,
        s.player->motion.body.on_floor ? "true" : "false");
  }

  void fight(Wish& wish, const dvec3& me) {
    const TowerShape& tower = s.main.world.ground.tower;
    s.test->hands.drink();
    if (!run->relics.empty()) return go(wish, me, flat(tower.local(dvec3(run->relics.front()))));
    const Mob* prey = nullptr;
    double least = INFINITY;
    s.fight->mobs.each([&](const Mob& m) {
      const dvec3 at = tower.local(dvec3(m.at));
      const bool first = run->kind != "totems" || std::string_view(m.kind->key) == "t_totem";
      const double far = length(at - me) + (first ? 0 : 100);
      if (!m.last.alive || !tower.inside(dvec3(m.at)) || std::abs(at.y - me.y) > 2.5 || far >= least) return;
      prey = &m;
      least = far;
    });
    if (!prey) return go(wish, me, dvec2(4));
    const dvec2 at = flat(tower.local(dvec3(prey->at)));
    wish.attack = length(at - flat(me)) < CLOSE;
    if (!wish.attack) go(wish, me, at);
  }

  void go(Wish& wish, const dvec3& me, dvec2 to) {
    if (me.y < 1 || !crosses_shaft(flat(me), to)) corner.reset();  // the hall has no rails
    else if (!corner || length(*corner - flat(me)) < 0.8) corner = round_shaft(flat(me), to);
    const dvec2 leg = corner.value_or(to) - flat(me);
    if (length(leg) < 0.2) return;
    dvec2 way = leg / length(leg);
    if (s.main.clock < aside_until) way = {way.y, -way.x};
    const dvec3 there = TowerShape::AX * way.x + TowerShape::AZ * way.y;
    wish.direction = flat(there) / std::max(1.0, length(flat(there))) * std::min(1.0, length(leg) / stride);
  }

  /// Who doesn't come on goes aside, and is given his way anew.
  void watch(const dvec3& me) {
    if (s.main.clock < watched_at + 6) return;
    if (!way.empty() && watched_at > 0 && length(me - was) < STUCK) {
      say("AUTOTEST tower: stuck at (%.1f %.1f %.1f), the way again", me.x, me.y, me.z);
      way.clear();
      aside_until = s.main.clock + 0.6;
    }
    was = me;
    watched_at = s.main.clock;
  }

  Screen& s;
  const Known<s_tower>& run;
  bool lift;
  const bool climbs;
  std::vector<dvec2> way;  // in the tower's frame
  std::optional<dvec2> corner;  // round the shaft: kept until he is there, though a foe runs the other way
  dvec3 was{0};
  double asked_at = 0, stride = 0;  // how far he comes until he is asked again: on a slow machine farther than he should
  double watched_at = 0, told_at = 0, aside_until = 0;
};
}  // namespace

void add_tower_trials(Screen& s, const Known<s_tower>& run) {
  if (s.main.args.has("--tower") || s.main.args.has("--lift")) s.features.make<Climber>(s, run);
}
