#include "game/camps/bands/battle.h"
#include "game/camps/herd/gear.h"
#include "game/fight/elements/elements.h"

namespace {
constexpr double STEP = 0.5, FRAME = 1;           // seconds
constexpr double FIGHT = 240, AT_HEART = 90;      // seconds to fell everybody, and then to break the Heart
constexpr double ABREAST = 2.2, APART = 1.3;      // metres between those who come in; between any two who stand
constexpr double ROOTED = 1.4;                    // seconds
}  // namespace

Battle::Unit Battle::unit(const Caught& c, int side, dvec2 at, double spread) {
  const Kind& kind = kind_of(c.kind);
  const beast_gear::Worn worn(c);
  Unit u{.kind = &kind, .level = c.level, .side = side, .at = at, .duty = c.duty(), .elements = kind.elements};
  const double life = double(kind.max_hp(c.level)) * (u.duty == Duty::NONE ? 1 : duties::HP_K);
  u.hp = u.most = std::max<i64>(1, whole(life * c.star_factor() * worn.life_factor(c.level)));
  u.harm = double(kind.damage(c.level, spread)) * c.star_factor() * worn.harm_factor(c.level);
  u.def = worn.def;
  u.critical = worn.critical;
  u.against = worn.against;
  if (kind.ai == Kind::RANGED) u.reach = 9, u.pause = 1.5;
  if (kind.ai == Kind::CASTER) u.reach = 8, u.pause = 2;
  if (kind.ai == Kind::BOSS) u.reach = 2.4, u.pause = 1.4;
  u.speed = 3.6 * kind.speed;
  return u;
}
Battle::Unit Battle::heart(i64 level) {
  const Kind& kind = kind_of("hot_heart");
  const i64 hp = kind.max_hp(level);
  return {
      .kind = &kind,
      .level = level,
      .side = 1,
      .at = raid::HEART,
      .hp = hp,
      .most = hp,
      .reach = 0,
      .pause = 99,
      .speed = 0,
      .duty_in = 99,
      .heart = true,
  };
}

Battle::Battle(const std::vector<Caught>& band, const std::vector<Guard>& mobs, const Layout& layout, i64 level, const Draw& spreads, Draw draw)
    : draw(std::move(draw)) {
  const auto spread = [&] { return 0.85 + 0.3 * spreads(); };
  for (size_t i = 0; i < band.size(); ++i) {
    const dvec2 beside((double(i) - double(band.size() - 1) / 2) * ABREAST, 0);
    units.push_back(unit(band[i], 0, raid::ENTRY + beside, spread()));
  }
  for (const Guard& g : mobs) units.push_back(unit(g.who, 1, {g.x, g.z}, spread()));
  units.push_back(heart(level));
  for (const Piece& p : layout) if (p.what == "c") snares.push_back({{p.x, p.z}});
  for (const Unit& u : units) {
    told.units.push_back({
        .kind = u.kind->key,
        .level = u.level,
        .side = u.side,
        .duty = u.duty == Duty::NONE ? "" : duties::row(u.duty).key,
        .heart = u.heart,
    });
  }
}

Replay Battle::run() {
  while (step()) {}
  frame();
  told.ended = Replay::tenth(t);
  told.frame = FRAME;
  return std::move(told);
}

bool Battle::step() {
  if (t >= next_frame) {
    frame();
    next_frame += FRAME;
  }
  if (!standing(0)) return false;
  if (!at_heart && !standing(1)) {
    at_heart = true;
    tell("heart", -1, -1, 0);
  }
  if (at_heart && !units.back().stands()) {
    told.won = true;
    return false;
  }
  if (at_heart ? broken_in > AT_HEART : t > FIGHT) return false;
  call(0);
  call(1);
  for (size_t i = 0; i < units.size(); ++i) if (units[i].stands() && !units[i].heart) act(i);
  crowd();
  if (at_heart) broken_in += STEP;
  t += STEP;
  return true;
}

void Battle::frame() {
  Replay::Moment now;
  for (const Unit& u : units) now.push_back({Replay::tenth(u.at.x), Replay::tenth(u.at.y), std::round(100 * double(u.hp) / double(u.most))});
  told.frames.push_back(std::move(now));
}

i64 Battle::standing(int side) const {
  return std::count_if(units.begin(), units.end(), [&](const Unit& u) { return u.side == side && !u.heart && u.stands(); });
}

void Battle::call(int side) {
  constexpr int MOST = 2;
  const i64 all = std::count_if(units.begin(), units.end(), [&](const Unit& u) { return u.side == side && !u.heart; });
  if (called[side] || 2 * standing(side) > all) return;
  const auto herald = std::find_if(units.begin(), units.end(), [&](const Unit& u) { return u.side == side && u.stands() && u.duty == Duty::VESTITOR; });
  if (herald == units.end()) return;
  called[side] = true;
  int raised = 0;
  for (Unit& u : units) {
    if (u.side != side || u.heart || u.stands() || u.risen || raised == MOST) continue;
    u.hp = std::max<i64>(1, u.most / 2);
    u.risen = true;
    ++raised;
    tell("rise", herald - units.begin(), &u - units.data(), 0);
  }
}

// ---- one's turn

i64 Battle::nearest_foe(size_t i) const {
  const Unit& u = units[i];
  i64 best = -1;
  double least = INFINITY;
  for (size_t n = 0; n < units.size(); ++n) {
    const Unit& foe = units[n];
    if (foe.side == u.side || !foe.stands() || (foe.heart && !at_heart)) continue;
    const double far = glm::distance(u.at, foe.at);
    if (far < least) least = far, best = i64(n);
  }
  return best;
}
i64 Battle::target(size_t i) const {
  constexpr double MORE = 2;  // metres beyond its reach from which it chooses the weakest
  const Unit& u = units[i];
  i64 weakest = -1;
  if (u.kind->ai == Kind::RANGED || u.kind->ai == Kind::CASTER)
    for (size_t n = 0; n < units.size(); ++n) {
      const Unit& foe = units[n];
      if (foe.side == u.side || foe.heart || !foe.stands() || glm::distance(u.at, foe.at) > u.reach + MORE) continue;
      if (weakest < 0 || foe.hp < units[size_t(weakest)].hp) weakest = i64(n);
    }
  return weakest >= 0 ? weakest : nearest_foe(i);
}

void Battle::heal(size_t i) {
  constexpr double HURT = 0.8, GIVES = 0.18, PAUSE = 6;
  Unit* worst = nullptr;
  const auto share = [](const Unit& u) { return double(u.hp) / double(u.most); };
  for (Unit& u : units) if (u.side == units[i].side && !u.heart && u.stands() && (!worst || share(u) < share(*worst))) worst = &u;
  if (!worst || share(*worst) >= HURT) return;
  const i64 before = worst->hp;
  worst->hp = std::min(worst->most, before + whole(GIVES * double(worst->most)));
  units[i].duty_in = PAUSE;
  tell("heal", i64(i), worst - units.data(), worst->hp - before);
}

void Battle::walk(size_t i, const Unit& toward) {
  constexpr double RADIUS = 1.15, AGAIN = 6, TAKES = 0.08;
  Unit& u = units[i];
  const double far = glm::distance(u.at, toward.at);
  u.at += (toward.at - u.at) / far * std::min(u.speed * STEP, far - u.reach + 0.2);
  if (u.side == 1) return;
  for (Snare& s : snares) {
    if (t < s.ready || glm::distance(s.at, u.at) >= RADIUS) continue;
    s.ready = t + AGAIN;
    u.rooted = ROOTED;
    const i64 hurt = whole(TAKES * double(u.most));
    u.hp = std::max<i64>(1, u.hp - hurt);
    tell("trap", -1, i64(i), hurt);
  }
}

void Battle::root(size_t i) {
  constexpr double PAUSE = 7;
  const i64 foe = nearest_foe(i);
  if (foe < 0 || units[size_t(foe)].heart) return;
  units[size_t(foe)].rooted = ROOTED;
  units[i].duty_in = PAUSE;
  tell("snare", i64(i), foe, 0);
}

std::vector<size_t> Battle::struck(size_t by, size_t foe) const {
  constexpr double SPELL = 3;  // metres about a caster's foe
  constexpr size_t MOST = 3;
  std::vector<size_t> all{foe};
  if (units[by].kind->ai != Kind::CASTER) return all;
  for (size_t n = 0; n < units.size() && all.size() < MOST; ++n) {
    const Unit& o = units[n];
    if (n == foe || o.side == units[by].side || o.heart || !o.stands()) continue;
    if (glm::distance(o.at, units[foe].at) <= SPELL) all.push_back(n);
  }
  return all;
}

void Battle::act(size_t i) {
  Unit& u = units[i];
  for (double* left : {&u.rooted, &u.ready, &u.duty_in}) *left = std::max(0.0, *left - STEP);
  if (u.duty == Duty::VRACI && u.duty_in <= 0) heal(i);
  if (u.duty == Duty::CAPCANAR && u.duty_in <= 0) root(i);
  const i64 foe = target(i);
  if (foe < 0) return;
  const Unit& whom = units[size_t(foe)];
  if (glm::distance(u.at, whom.at) > u.reach) {
    if (u.rooted <= 0) walk(i, whom);
    return;
  }
  if (u.ready > 0) return;
  u.ready = u.pause;
  for (const size_t n : struck(i, size_t(foe))) if (units[n].stands()) strike(i, n);
}

void Battle::strike(size_t by, size_t whom) {
  constexpr double CRITICAL = 1.8, PASSES = 0.1;
  const Unit& u = units[by];
  Unit& h = units[whom];
  double blow = u.harm;
  if (!h.heart) blow *= element_factor(h.elements, h.level, [&](char e) { return u.against.contains(e) ? u.against.at(e) : 0; });
  const bool critical = u.critical > 0 && 100 * draw() < double(u.critical);
  if (critical) blow *= CRITICAL;
  blow *= 0.9 + 0.2 * draw();
  i64 lost = whole(blow);
  lost = std::max({lost - h.def, whole(PASSES * double(lost)), i64(1)});
  const auto covers = [&](const Unit& o) { return &o != &h && o.side == h.side && o.stands() && o.duty == Duty::SCUTIER; };
  const bool covered = !h.heart && std::any_of(units.begin(), units.end(), covers);
  if (covered) lost = std::max<i64>(1, lost / 2);
  h.hp = std::max<i64>(0, h.hp - lost);
  tell(critical ? "crit" : "hit", i64(by), i64(whom), lost);
  if (h.stands()) return;
  tell("die", i64(by), i64(whom), 0);
  if (h.duty == Duty::BLESTEMAT) burst(whom);
}

void Battle::burst(size_t i) {
  constexpr double TAKES = 0.34, REACH = 3.6;
  const i64 hurt = whole(TAKES * double(units[i].most));
  for (Unit& u : units) {
    if (u.heart || !u.stands() || glm::distance(u.at, units[i].at) > REACH) continue;
    u.hp = std::max<i64>(0, u.hp - hurt);
    if (!u.stands()) tell("die", i64(i), &u - units.data(), 0);
  }
  tell("burst", i64(i), -1, hurt);
}

void Battle::crowd() {
  for (size_t i = 0; i < units.size(); ++i) {
    if (units[i].heart || !units[i].stands()) continue;
    for (size_t j = i + 1; j < units.size(); ++j) {
      if (units[j].heart || !units[j].stands()) continue;
      const dvec2 off = units[j].at - units[i].at;
      const double far = glm::length(off);
      if (far >= APART) continue;
      const double turn = double(7 * i + j);
      const dvec2 push = (far < 0.01 ? dvec2(std::cos(turn), std::sin(turn)) : off / far) * ((APART - far) / 2);
      units[i].at -= push;
      units[j].at += push;
    }
  }
}
