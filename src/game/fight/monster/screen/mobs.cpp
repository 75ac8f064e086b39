#include "game/fight/monster/screen/mobs.h"
#include "engine/base/profile.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "game/fight/monster/monster.h"
#include "game/hub/main.h"

namespace {
const Switch SWITCH{"--mobbuild --noanim", "how long each monster's figure takes to make; monsters hold one pose"};
constexpr double SILENT = 2.5;         // seconds without a report after which nobody is drawn
constexpr double FORGOTTEN = 30;       // and after which its figure is let go
constexpr double SOON = 200;           // metres: models of those who live there are read ahead
constexpr double FLASH = 0.09, FLASH_AGAIN = 0.3, LIES = 7, SINKS = 2;  // seconds
constexpr double JUMP = 6;             // metres that nobody glides across
constexpr const char* SHAPES[] = {"human", "quad", "subnet", "d77", "d77_zero", "slime", "player_ghost", "glitch_core", "meteor", "totem", "drone", "turret"};  // for --mobbuild
}  // namespace

double Mob::label_height() const {
  const Kind::Look& look = row().look;
  if (look.label_height > 0) return look.label_height;
  return (look.shape == Kind::HUMAN ? 2.05 : 1.15) * std::max(1.0, size * (look.shape == Kind::QUAD ? 0.62 : 1));
}

Mobs::Mobs(Main& m, draw::Scene& scene, bool light) : main(m), light(light), still(m.args.has("--noanim")), art(scene) {
  main.calls.on<s_mobs>([this](Peer, const s_mobs& part) { if (auto list = arriving.take(part)) take(std::move(*list)); });
  main.calls.on<s_mob_add>([this](Peer, const s_mob_add& more) { for (const MobEntry& e : more.list) add(e); });
  main.calls.on<s_ghost>([this](Peer, const s_ghost& now) {
    Mob* m = find(now.number);
    if (!m) return;
    m->entry.tags = now.look;
    m->shape.reset();
    m->marks = {};
  });
}

void Mobs::clear() { all.clear(); }
Mob* Mobs::find(i64 number) { return number >= 0 && size_t(number) < all.size() ? all[size_t(number)].get() : nullptr; }
const Mob* Mobs::nearest(const vec3& at, double reach, std::string_view key) const {
  const Mob* found = nullptr;
  each([&](const Mob& m) {
    const double far = distance(m.at, at);
    if (!m.last.alive || far >= reach || (!key.empty() && key != m.row().key)) return;
    reach = far;
    found = &m;
  });
  return found;
}
std::string Mob::title() const { return title_of(row(), entry.tags); }
i64 Mobs::alive() const { return std::count_if(all.begin(), all.end(), [](const auto& m) { return m->shown() && m->last.alive; }); }

// ---- what the server tells

void Mobs::take(std::vector<MobEntry> list) {
  const double began = seconds_now();
  clear();
  for (const MobEntry& e : list) add(e);
  list_at = seconds_now();
  say("SCREEN %d monsters made in %.0f ms (%d figures after)", all.size(), (list_at - began) * 1000, all.size());
}

void Mobs::add(const MobEntry& e) {
  auto m = std::make_unique<Mob>();
  m->number = i64(all.size());
  m->kind = &kind_of(e.kind);
  m->entry = e;
  if (e.tags["elite"].flag()) m->own = std::make_unique<Kind>(m->kind->elite());
  m->size = m->row().size();
  m->at = e.home;
  all.push_back(std::move(m));
}

void Mobs::know(const MobRecord& r) {
  Mob* m = find(r.number);
  if (!m) return;  // the list hasn't come yet
  const double now = main.clock;
  const bool known = m->seen && now - m->heard_at < SILENT;
  m->glide.heard(now, known ? m->last.position : r.position, r.position);
  if (known && r.hp < m->last.hp && now - m->flashed_at >= FLASH_AGAIN) m->flashed_at = now;
  if (known && m->last.alive && !r.alive) m->died_at = now;
  if (!known || (!m->last.alive && r.alive)) {  // it comes into sight, or back
    m->at = r.position;
    m->facing = r.facing;
    m->glide.clear();
  }
  m->heard_at = now;
  m->seen = r.alive || r.lives > 0;
  m->last = r;
}

// ---- figures

/// Reads the models of those who live near, a few of them a frame.
void Mobs::look_ahead(const vec3& eye) {
  for (size_t i = 0; i < std::min<size_t>(all.size(), 20); ++i) {
    const Mob& m = *all[next++ % all.size()];
    if (level_distance(m.entry.home, eye) < SOON) art.ready({m.row(), m.entry.level, m.number, bool(m.own)});
  }
}

/// Makes those who have none yet, the nearest first, as long as there is time in this frame.
void Mobs::build(const draw::View& view) {
  std::vector<std::pair<double, Mob*>> waiting;
  for (const auto& m : all)
    if (m->seen && !m->shape && art.ready({m->row(), m->entry.level, m->number, bool(m->own)})) waiting.push_back({distance(m->at, view.camera.at), m.get()});
  std::sort(waiting.begin(), waiting.end());
  const auto make = [this](Mob& m) {
    const Timed timed("mob_build");
    const i64 from = microseconds();
    m.shape = art.make({m.row(), m.last.level, m.number, bool(m.own), &m.entry.tags});
    if (main.args.has("--mobbuild")) say("MOBBUILD %s %s %.1f ms", m.row().key, SHAPES[m.row().look.shape], double(microseconds() - from) / 1000);
  };
  for (const auto& [far, m] : waiting) if (!art.scene.art.in_time([&, m = m] { make(*m); })) return;
  if (list_at < 0 || waiting.empty() || art.scene.art.busy()) return;
  say("SCREEN figures made after: all, in %.1f s", seconds_now() - list_at);
  list_at = -1;
}

void Mobs::frame(const draw::View& view, double dt) {
  const Timed timed("mob_proc");
  ++frames;
  if (all.empty()) return;
  const double now = main.clock;
  look_ahead(view.camera.at);
  build(view);
  art.forget();
  const double own_silence = std::max(0.0, dt - 1);  // a long turn isn't the server's
  for (const auto& m : all) {
    m->heard_at += own_silence;
    if (m->seen && now - m->heard_at > SILENT) {
      m->seen = false;
      if (m->shape) m->shape->thing().show(false);
    }
    if (m->shape && now - m->heard_at > FORGOTTEN) {
      m->shape.reset();
      m->marks = {};
    }
    if (!m->shown()) continue;
    if (left_out) {
      m->shape->thing().show(false);
      continue;
    }
    move(*m, now, dt);
    pose(*m, view, now, dt);
  }
}

void Mobs::move(Mob& m, double now, double dt) {
  const vec3 goal = m.glide.at(now, m.last.position);
  const vec3 was = m.at;
  m.at = distance(goal, m.at) > JUMP ? goal : m.at + (goal - m.at) * float(1 - std::exp(-25 * dt));
  if (dt > 0) m.pace += (std::min(level_distance(m.at, was) / dt, 20.0) - m.pace) * std::min(1.0, 6 * dt);
  m.facing += turn_to(m.facing, m.last.facing) * std::min(1.0, 12 * dt);
}

void Mobs::pose(Mob& m, const draw::View& view, double now, double dt) {
  const Kind& kind = m.row();
  draw::Thing body = m.shape->thing();
  const double far = distance(m.at, view.camera.at), dead = m.last.alive ? 0 : now - m.died_at;
  const bool chief = kind.rank >= Kind::CHIEF;
  const bool program = kind.look.shape == Kind::D77 || kind.look.shape == Kind::D77_ZERO;  // these don't sink: they fall apart
  const vec3 eye = view.camera.at - m.at;
  // Nobody wants to see a giant from within.
  const bool round_eye = m.last.alive && std::hypot(eye.x, eye.z) < 0.4 * m.size && eye.y > 0 && eye.y < m.label_height();
  const bool drawn = !round_eye && dead < (program ? 2 : LIES + SINKS) && (!light || far < (chief ? 110 : 60));
  body.show(drawn);
  if (!drawn) return;

  const double sinks = 1.1 * std::max(1.0, m.size) * clamp((dead - LIES) / SINKS, 0, 1);
  const bool floats = kind.look.floats > 0 && m.last.alive && !(m.last.marks & Monster::OFFLINE);
  const double hovers = floats ? kind.look.floats + 0.08 * std::sin(2.2 * now + double(m.number)) : 0;
  body.place(m.at + vec3(0, float(hovers - sinks), 0));
  // Beasts stand on the slope with all four; jellies, and whoever is dead, lie on it.
  const Ground& ground = main.world.ground;
  quat leans{1, 0, 0, 0};
  if (!m.last.alive || kind.look.shape == Kind::SLIME) leans = ground.lying(m.at, m.facing, 0.6 * m.size);
  else if (kind.look.shape == Kind::QUAD) leans = glm::angleAxis(float(ground.slope_along(m.at, m.facing, 0.45 * m.size)), vec3(1, 0, 0));
  m.lean = glm::slerp(m.lean, leans, float(std::min(1.0, 6 * dt)));
  body.turn(glm::angleAxis(float(m.facing), vec3(0, 1, 0)) * m.lean);

  // Whoever is far or out of the picture moves at a part of the rate.
  const bool in_sight = chief || far < 4 + 2 * m.size || glm::dot(normal(m.at - view.camera.at), view.camera.ahead()) > 0.35;
  const int every = chief || far < 25 ? 1 : far < 50 ? 2 : 4;
  m.waited = std::min(m.waited + dt, 1.0);
  const bool moves = !still && in_sight && (frames + m.number) % every == 0;
  const double rate = now < m.held_until ? 0.03 : m.last.rate;
  m.shape->pose({m.last.anim, m.last.seq, rate, m.last.alive, bool(m.last.marks & Monster::OFFLINE), m.pace}, moves ? std::exchange(m.waited, 0) : 0);
  m.marks.show(art, body, kind, m.size, m.last.alive ? m.last.marks : 0, m.last.alive ? sheens.first(m) : std::nullopt, now - m.flashed_at < FLASH, dt);
}
