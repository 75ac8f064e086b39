// The hunter: spectral wolves, leaves, iron traps, and arrows that draw a line through the air.
#include <glm/gtc/matrix_transform.hpp>
#include "game/fight/effects/screen/families.h"
#include "game/fight/effects/screen/whirl.h"
#include "game/fight/monster/screen/mobs.h"
#include "game/fight/skills/effects.h"
#include "game/land/scenery/screen/place.h"

namespace {
constexpr Color WOLF{0.45, 0.72, 1};
constexpr double WOLF_SIZE = 0.55;

/// Of one character; in his pockets.
struct CalledWolf {
  // Starts in the past, so a character who never called a wolf has none that is still wanted.
  double until = -1;  // on the effects' clock
  vec3 prey{0};
  // Far enough back that a wolf fresh from the call isn't taken to be biting.
  double bit_at = -100;
  // True from the call until run_beside ends. It keeps a second call from bringing a second wolf.
  bool out = false;
};

struct Gait { const char* clip; double rate; };

/// What spectral wolves look like, as soon as it has been read.
Task<const draw::Figure*> wolf_look(Vfx& fx) {
  // Asks again every 0.05 seconds until the model is there. Whoever awaits this has to check its
  // bodies afterwards, since they may have gone in the meantime.
  for (;;) {
    if (const draw::ModelPtr model = fx.scene.art.soon("assets/wolf.glb")) co_return &fx.dressed(model);
    co_await after(0.05);
  }
}

// The one wolf at a character's side. The reports steer it through CalledWolf, which is read again
// on each frame: a later until keeps it, an earlier one sends it off, and prey with bit_at makes
// it lunge.
Task<> run_beside(Stage& on, Ref<DrawnBody> who) {
  Vfx& fx = on.fx;
  const draw::Figure* look = co_await wolf_look(fx);
  if (!who) co_return;
  // A place 1.5 to one side of him and behind by the given length: when he looks along z, it lies
  // along positive x.
  const auto side = [&on](DrawnBody& of, double behind) { const vec3 f = on.ahead(of); return of.at + vec3(f.z, 0, -f.x) * 1.5f - f * behind; };
  Spectre wolf(fx, look->model);
  vec3 at = fx.ground(side(*who, 0));
  double facing = on.facing(*who), dt = 0;
  std::string clip;
  fx.dust(at, 10, 1, {0.4, 0.6, 1, 0.5}, 0.7);
  fx.sigil(at, 1.4, WOLF, 0.9, 1);
  const Color light = Vfx::linear(WOLF) * 1.5;
  for (double t = 0; who; t += dt) {
    const CalledWolf& called = who->who->pockets.of<CalledWolf>();
    if (fx.clock >= called.until) break;
    const bool bites = fx.clock - called.bit_at < 0.55;
    const vec3 way = ((bites ? called.prey : side(*who, 0.6)) - at) * vec3(1, 0, 1);
    const double far = length(way);
    // Within a quarter unit it stays put, so it doesn't tremble round its goal.
    if (far > 0.25) {
      // Moves 9 units a second, or 22 in a lunge. The limit of 1 stops it at the goal when a frame
      // would carry it farther.
      at += way * (std::min(1.0, (bites ? 22 : 9) * dt / far));
      facing += turn_to(facing, std::atan2(way.x, way.z)) * std::min(1.0, 10 * dt);
    }
    at = fx.ground(at);
    const Gait now = bites && far < 1.6 ? Gait{"bite", 1.4} : far > 2.5 ? Gait{"run", 1.3} : far > 0.3 ? Gait{"walk", 1.2} : Gait{"idle", 1};
    // Starts a clip only when it changes, or it would begin anew on every frame. clip is a string,
    // so the names are compared and not their addresses.
    if (clip != now.clip) wolf.play(clip = now.clip, now.rate, 0.15, true);
    wolf.show(*look, placed(at, facing, WOLF_SIZE), light.faded(smoothstep(0, 0.3, t) * (0.8 + 0.2 * std::sin(5 * t))), dt);
    fx.lights.lamp(at + vec3(0, 0.6f, 0), light * 0.5, 3);
    dt = co_await next_step();
  }
  // Must be cleared, or call() would take the wolf to be still out and never bring another.
  if (who) who->who->pockets.of<CalledWolf>().out = false;
  fx.dust(at, 8, 0.9, {0.4, 0.6, 1, 0.45}, 0.6);
}

void call(Stage& on, Peer peer, double seconds) {
  DrawnBody* who = on.body(peer);
  if (!who) return;
  CalledWolf& wolf = who->who->pockets.of<CalledWolf>();
  // Set before the test below, so that a wolf already out simply stays longer and a new one finds
  // its time when it starts.
  wolf.until = on.fx.clock + seconds;
  if (!std::exchange(wolf.out, true)) on.fx.run(run_beside(on, who));
}

Task<> snap(Vfx& fx, vec3 at) {
  // Gives the wolf time to reach its prey before the flash.
  co_await after(0.3);
  fx.flash(at + vec3(0, 0.6f, 0), 0.7, {0.5, 0.75, 1}, 0.18, 1);
}

Task<> draw_bow(Stage& on, Ref<DrawnBody> who, double seconds, Color c) {
  for (double t = 0; who && t < seconds; t += 0.12) {
    // The share of the draw that is done; flashes grow with it from 0.25 towards 0.85.
    const double r = t / seconds;
    on.fx.flash(who->at + vec3(0, 1.45f, 0) + on.ahead(*who) * 0.55f, 0.25 + 0.6 * r, c, 0.14, 0.8 + 2 * r);
    co_await after(0.12);
  }
}

// ---- the pack: three wolves that close a ring round their prey
Task<> hunt(Stage& on, WolfPack p, int k, Color c) {
  // One wolf of the three, k telling which. It takes its own copy of the report, as it runs long
  // after the handler has returned.
  Vfx& fx = on.fx;
  const draw::Figure* look = co_await wolf_look(fx);
  Spectre wolf(fx, look->model);
  const Mob* near = on.mobs.nearest(p.to, 1.5);
  const i64 prey = near ? near->number : -1;
  const double first = TAU * k / 3 + fx.random.real(0, 0.3), life = p.run + p.hold;
  const vec3 start = fx.ground(p.from + vec3(std::cos(first + 1), 0, std::sin(first + 1)) * 0.9f);
  vec3 at = start;
  // The colons reach the function, which the variable of the same name hides. First bites are
  // staggered: with a run of 1 second they come at 1.3, 1.55 and 1.8.
  double facing = ::facing(p.to - p.from), bites = p.run + 0.3 + 0.25 * k, dt = 0;
  std::string clip;
  for (double t = 0; t < life; t += dt) {
    const Mob* m = on.mobs.find(prey);
    const vec3 middle = m && m->is_alive() ? m->at : p.to;
    const bool bite = t >= bites && t < bites + 0.35;
    // A bite lasts 0.35 seconds; after it the next is set 0.6 to 1 second ahead.
    if (t >= bites + 0.35) bites = t + fx.random.real(0.6, 1);
    // The angle holds still during the run and only then begins to circle, so each wolf heads for
    // its own third of the ring. It steps in from 1.7 to 1 to bite.
    const double a = first + 1.6 * std::max(0.0, t - p.run), radius = bite ? 1 : 1.7;
    vec3 goal = middle + vec3(std::cos(a), 0, std::sin(a)) * radius;
    // Slides the goal from the start to the ring. The test also keeps a run of zero from dividing.
    if (t < p.run) goal = glm::mix(start, goal, float(smoothstep(0, 1, t / p.run)));
    const vec3 way = goal - at;
    if (level_distance(goal, at) > 0.02) facing += turn_to(facing, bite ? ::facing(middle - at) : std::atan2(way.x, way.z)) * std::min(1.0, 12 * dt);
    // Closes half the gap in about 0.05 seconds whatever the frame rate, and can't overshoot.
    at = fx.ground(at + way * (1 - std::exp(-14 * dt)));
    const char* now = bite ? "bite" : "run";
    if (clip != now) wolf.play(clip = now, bite ? 1.5 : 1.4, 0.1, true);
    const double seen = smoothstep(0, 0.12, t) * (1 - smoothstep(life - 0.3, life, t));
    wolf.show(*look, placed(at, facing, WOLF_SIZE), (Vfx::linear(c) * 1.6).faded(seen), dt);
    fx.lights.lamp(at + vec3(0, 0.5f, 0), Vfx::linear(c) * (0.6 * seen), 2.5);
    dt = co_await next_step();
  }
  fx.dust(at, 6, 0.8, {0.4, 0.6, 1, 0.45}, 0.5);
}
Task<> close_ring(Vfx& fx, vec3 at, double wait, double hold, Color c, int step) {
  co_await after(wait);
  fx.sigil(at, 2.2, c, hold, std::max(1, step));
  fx.ring(at, 5.2, c, 0.4);
}

// ---- arrows
Task<> pierce(Stage& on, PiercingArrow p, Color c) {
  constexpr double FADES = 0.35;
  Vfx& fx = on.fx;
  const double flight = std::max(0.01, p.flight), life = flight + FADES;
  std::array<vec3, 9> trail;
  size_t met = 0;
  // Sorted by time of impact, so that met can walk through once; several foes may be reached in
  // one frame. p is the coroutine's own copy and may be reordered.
  std::sort(p.struck.begin(), p.struck.end(), [](const Struck& a, const Struck& b) { return a.in < b.in; });
  for (double t = 0; t < life;) {
    for (; met < p.struck.size() && p.struck[met].in <= t; ++met) {
      const vec3 at = p.struck[met].at + vec3(0, 1, 0);
      fx.flash(at, 1.5, c, 0.22, 2.5);
      fx.streaks(at, {0.85, 0.92, 1}, 10, 6, true);
    }
    // The tail sets off 0.1 seconds after the head and moves over the whole life, so the line is
    // still long when the arrow arrives and shortens while it fades.
    const vec3 head = glm::mix(p.from, p.to, float(std::min(1.0, t / flight))), tail = glm::mix(p.from, head, float(clamp((t - 0.1) / life, 0, 1)));
    for (size_t i = 0; i < trail.size(); ++i) trail[i] = glm::mix(tail, head, float(i) / 8);
    fx.lights.ribbon(trail, 0.16 + 0.03 * double(p.step), Vfx::linear(c) * (1.6 * (1 - clamp((t - flight) / FADES, 0, 1))));
    const double dt = co_await next_step();
    t += dt;
  }
}

/// Arrows that fall from the sky, all from the same side, and stay in the ground until it is over.
Task<> rain(Stage& on, ArrowRain r, Color c) {
  constexpr double FALLS = 0.32, STAYS = 0.62;  // seconds
  constexpr size_t STANDING = 60, FALLING = 20;
  struct Arrow { vec3 to; float loosed; };
  Vfx& fx = on.fx;
  // All arrows share this slant: 2.2 sideways for 11 down, about 11 degrees off the vertical.
  const vec3 g = fx.ground(r.at), wind = facing_of(fx.random.real(0, TAU)) * 2.2f, way = normal(wind - vec3(0, 11, 0));
  // Higher steps shoot faster, 0.03 seconds apart at step 2. Light effects double the gap and so
  // halve the arrows.
  const double gap = (0.04 - 0.005 * double(r.step)) * (fx.light ? 2 : 1);
  const Color streak = Vfx::linear(c.toward({}, 0.4));
  fx.sigil(g, r.radius, c, r.seconds + 0.3, std::max(1, int(r.step)));
  const draw::Piece dust(fx.let_out({.material = fx.puff, .count = 60, .life = 0.5, .vary = 0.3, .stream = true,
                                     .from = draw::Spray::RING, .extent = {0, float(r.radius), 0.1f}, .spread = 60,
                                     .speed = {0.3, 1}, .size = {0.3, 0.5}, .sizes = {0.5, 2},
                                     .color = {0.55, 0.5, 0.42, 0.45}, .colors = {{}, {1, 1, 1, 0}}, .angle = {0, 360}}, g));
  std::array<Arrow, STANDING + FALLING> all;  // once so many stand, the others don't stay
  size_t count = 0;
  double next = 0, heard = 0;
  for (double t = 0; t < r.seconds + STAYS;) {
    if (t >= next && t < r.seconds) {  // one a frame at most
      next = t + gap;
      // The root spreads the arrows evenly over the area; without it they would crowd in the
      // middle.
      const double a = fx.random.real(0, TAU), far = std::sqrt(fx.random.real()) * r.radius;
      // The first 60 keep their slots for good. Later ones take turns in the 20 behind them:
      // number 85 goes to slot 65.
      all[count < STANDING ? count : STANDING + count % FALLING] = {fx.ground(g + facing_of(a) * far), float(t)};
      ++count;
    }
    for (size_t i = 0; i < std::min(count, all.size()); ++i) {
      const Arrow& arrow = all[i];
      const double age = t - arrow.loosed, left = std::max(0.0, 1 - age / FALLS);
      // Falls along the slant from 11.2 units away in 0.32 seconds and stops 0.32 short of its
      // point.
      const vec3 at = arrow.to - way * (0.32f + float(left) * 11.2f);
      const bool stands = age > FALLS + 0.16;
      if (i < STANDING || !stands) show_arrow(fx, at, way, 0.9);
      if (i < STANDING && stands) fx.lights.glow(at - way * 0.3f, 0.35, streak * 0.22);
      if (stands) continue;
      const vec3 line[] = {at - way * 4.5f * float(std::min(1.0, age / 0.1)), at, at + way * 0.35f};
      fx.lights.ribbon(line, 0.1, streak * (1.8 * (1 - clamp((age - FALLS) / 0.16, 0, 1))));
    }
    if (t >= heard && t < r.seconds) {
      heard = t + 0.13;
      on.sound(g, "swing", -13, 1.5);
    }
    // The dust stops with the last shot, while the loop goes on for STAYS: an arrow loosed at the
    // very end still needs 0.48 seconds to land and lose its streak.
    if (t >= r.seconds) fx.scene.stop(dust);
    const double dt = co_await next_step();
    t += dt;
  }
}

// ---- traps: the server names the same place when it lays one and when it goes
draw::Mesh trap_mesh() {
  draw::Mesh m = draw::torus(0.5, 0.57, 32, 6);
  for (int i = 0; i < 14; ++i) {  // teeth that lean inwards
    const mat4 round = glm::rotate(mat4(1), float(TAU * i / 14), vec3(0, 1, 0));
    const mat4 leans = glm::translate(mat4(1), vec3(0, 0.07f, 0.5f)) * glm::rotate(mat4(1), -0.5f, vec3(1, 0, 0));
    // Leaned and set at the rim first, then turned round the middle. The other way about, all
    // teeth would lean to the same side.
    m.join(draw::cone(0, 0.035, 0.16, 4), round * leans);
  }
  m.join(draw::cone(0.12, 0.14, 0.03, 12));
  return m;
}
struct Trap { vec3 at; double until; };

// Draws one trap as long as its entry is in the shared list. Whoever removes the entry ends the
// drawing at its next frame.
Task<> lie_in_wait(Stage& on, std::shared_ptr<std::vector<Trap>> all, vec3 at, int step) {
  Vfx& fx = on.fx;
  Batch& irons = fx.lights.batch("trap", [](draw::Art& art) {
    return art.shape(trap_mesh(), draw::Material("plain", {{"tint", Color(0.3, 0.28, 0.25)}, {"matter", vec4(0.4f, 0.8f, 0.5f, 0)}}));
  });
  const double bites = step < 2 ? 1.6 : 2.4 + 0.4 * step;
  // Laid a tenth larger than the trap's reach, which the sign's 1 / 1.1 takes back, leaving a
  // margin round the circle.
  const LitGround on_ground = fx.lights.lay(at, bites * 1.1);
  const Color light = Vfx::linear(on.color_at(at, Stage::step_color(step))) * 0.8;
  for (double t = 0;;) {
    // Searched anew on each frame, since adding and removing others moves the entries. A trap is
    // known by its place alone, within 0.02.
    const auto it = std::find_if(all->begin(), all->end(), [&](const Trap& x) { return distance(x.at, at) < 0.02; });
    if (it == all->end()) co_return;
    // Clears up by itself when no TrapGone has come for it.
    if (fx.clock > it->until) { all->erase(it); co_return; }
    const double set = std::min(1.0, t / 0.15);
    irons.add(draw::Copy(at + vec3(0, 0.05f, 0), set), 0.7);
    if (step >= 1) fx.lights.sign(Sign::CIRCLE, on_ground, light.faded(std::min(1.0, t / 0.3)), 1 / 1.1, (0.5 + 0.25 * step) * fx.clock, step);
    const double dt = co_await next_step();
    t += dt;
  }
}

void release(Stage& on, vec3 at, int step) {
  on.fx.streaks(at + vec3(0, 0.3f, 0), {0.85, 0.85, 0.9}, 12, 4);
  on.fx.dust(at, 10, 1.2);
  // The same radius as bites in lie_in_wait from step 2 on, so the burst fills the circle that was
  // shown; change them together.
  if (step >= 2) draw_burst(on, at, 2.4 + 0.4 * step, "arrow_big", step - 1);
}
}  // namespace

void draw_hunter(Stage& on) {
  Vfx& fx = on.fx;
  Effects& hear = on.reports;
  // Step 0 takes the colour of step 1. The handlers capture this by value because it is gone when
  // they are called.
  const auto own = [](i64 step) { return Stage::step_color(std::max(1, int(step))); };
  hear.on<LeafRoll>([&](const LeafRoll& l) { if (DrawnBody* who = on.body(l.who)) draw_whirl(on, *who, Whirl::LEAVES, int(l.step)); });
  hear.on<WolfCalled>([&](const WolfCalled& w) { call(on, w.who, w.seconds); });
  hear.on<WolfStays>([&](const WolfStays& w) { call(on, w.who, w.seconds); });
  // Ends the time now; the wolf itself leaves on the next frame of run_beside.
  hear.on<WolfGoes>([&](const WolfGoes& w) { if (DrawnBody* who = on.body(w.who)) who->who->pockets.of<CalledWolf>().until = fx.clock; });
  hear.on<WolfBites>([&](const WolfBites& w) {
    DrawnBody* who = on.body(w.who);
    // Without a wolf at his side there is nothing to lunge, so the bite isn't drawn.
    if (!who || !who->who->pockets.of<CalledWolf>().out) return;
    CalledWolf& wolf = who->who->pockets.of<CalledWolf>();
    wolf.prey = w.at, wolf.bit_at = fx.clock;
    fx.run(snap(fx, w.at));
  });
  hear.on<ChargeDrawn>([&, own](const ChargeDrawn& c) { if (DrawnBody* who = on.body(c.who)) fx.run(draw_bow(on, who, c.seconds, own(c.step))); });
  hear.on<PierceLine>([&, own](const PierceLine& p) {
    fx.beam(p.from, p.to, own(p.step), 0.32 + 0.05 * double(p.step), 0.5);
    draw_missile(on, "arrow_big", p.from, p.to, 0.18, int(p.step));
    fx.flash(p.from, 1.1, own(p.step), 0.2, 3);
  });
  hear.on<PiercingArrow>([&, own](const PiercingArrow& p) {
    draw_missile(on, "arrow_big", p.from, p.to, p.flight, int(p.step));
    fx.flash(p.from, 1, own(p.step), 0.18, 2.5);
    fx.run(pierce(on, p, own(p.step)));
  });
  hear.on<ArrowRain>([&, own](const ArrowRain& r) { fx.run(rain(on, r, own(r.step))); });
  hear.on<WolfPack>([&, own](const WolfPack& p) {
    const Color c = own(p.step).toward(WOLF, 0.5);
    fx.dust(p.from, 10, 1.2, {0.4, 0.6, 1, 0.5}, 0.6);
    fx.run(close_ring(fx, p.to, p.run, p.hold, c, int(p.step)));
    for (int k = 0; k < 3; ++k) fx.run(hunt(on, p, k, c));
  });
  const auto traps = std::make_shared<std::vector<Trap>>();
  hear.on<TrapLaid>([&, traps](const TrapLaid& t) {
    // The extra second lets the server's TrapGone come first, so that the trap doesn't vanish
    // early.
    traps->push_back({t.at, fx.clock + t.seconds + 1});
    fx.run(lie_in_wait(on, traps, t.at, int(t.step)));
  });
  hear.on<TrapGone>([&, traps](const TrapGone& t) {
    // Taking out the entry is what stops lie_in_wait. A trap that wasn't sprung goes without any
    // burst.
    std::erase_if(*traps, [&](const Trap& x) { return distance(x.at, t.at) < 0.02; });
    if (t.sprung) release(on, t.at, int(t.step));
  });
}
