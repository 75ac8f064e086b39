#include "game/trials/expeditions/screen/warned_floor.h"
#include "game/fight/screen/fight_view.h"

namespace {
constexpr Color HEAT{1, 0.24, 0.08}, POISON{0.35, 0.85, 0.1}, BOLT{0.2, 0.65, 1}, SONG{0.8, 0.35, 1};

Color color_of(const Hazard& h, Venture::Rule rule) {
  if (h.shape == Hazard::REFUGE) return SONG;
  return h.grounded ? BOLT : rule == Venture::SEAL ? POISON : HEAT;
}
}  // namespace

WarnedFloor::WarnedFloor(Screen& s, RunSeen& run) : screen(s), run(run) {
  s.art.looks.warm(draw::Material("warned_floor"));
  run.changed.add([this] { change(); });
  s.steps[Screen::AFTER_BODIES].add([this](double) { step(); });
}

/// What is told again goes on; what is no longer told was called off.
void WarnedFloor::change() {
  const std::vector<Hazard> now = run ? run->hazards : std::vector<Hazard>();
  const auto told = [&](i64 number) { return std::any_of(now.begin(), now.end(), [number](const Hazard& h) { return h.number == number; }); };
  std::erase_if(marks, [&](const Mark& m) { return !told(m.hazard.number) && m.ends > screen.main.clock + 0.5; });
  for (const Hazard& h : now)
    if (std::none_of(marks.begin(), marks.end(), [&](const Mark& m) { return m.hazard.number == h.number; })) marks.push_back(lay(h));
}

WarnedFloor::Mark WarnedFloor::lay(const Hazard& h) const {
  draw::Mesh mesh;
  const auto floor = [&](double x0, double x1, double z0, double z1) {  // around its middle
    const u32 first = u32(mesh.corners.size());
    for (const dvec2 at : {dvec2(x0, z0), dvec2(x0, z1), dvec2(x1, z1), dvec2(x1, z0)}) mesh.add(vec3(at.x, 0, at.y), {0, 1, 0}, vec2(at));
    mesh.quad(first, first + 1, first + 2, first + 3);
  };
  if (h.shape == Hazard::REFUGE) {
    const Arena arena = Arena::of(int(run->slot), int(run->room));
    const dvec2 low = arena.middle - arena.half - dvec2(h.at.x, h.at.z), high = low + 2.0 * arena.half;
    const double door = expeditions::DOOR, middle = arena.middle.y - h.at.z;
    floor(low.x, high.x, low.y, high.y);
    if (arena.from - h.at.x < low.x) floor(arena.from - h.at.x, low.x, middle - door, middle + door);
    if (arena.to - h.at.x > high.x) floor(high.x, arena.to - h.at.x, middle - door, middle + door);
  } else {
    const dvec2 half = h.shape == Hazard::STRIP ? dvec2(Hazard::WIDE, Hazard::LONG) / 2.0 : dvec2(h.radius);
    floor(-half.x - 0.4, half.x + 0.4, -half.y - 0.4, half.y + 0.4);
  }
  const draw::Material look("warned_floor", {{"tint", Vfx::linear(color_of(h, Venture::of(int(run->slot) / expeditions::SLOTS).rule))}});
  return {h, screen.main.clock + h.left, screen.scene.add(screen.art.shape(std::move(mesh), look), {}, h.at)};
}

void WarnedFloor::step() {
  for (Mark& m : marks) {
    const Hazard& h = m.hazard;
    const double late = clamp(1 - (m.ends - screen.main.clock) / std::max(0.1, h.warns), 0, 1);
    m.floor.set({"form", vec4(h.shape == Hazard::STRIP ? Hazard::WIDE / 2 : h.radius, double(h.shape), late, Hazard::LONG / 2)});
    if (screen.main.clock >= m.ends) strike(h);
  }
  std::erase_if(marks, [this](const Mark& m) { return screen.main.clock >= m.ends; });
}

void WarnedFloor::strike(const Hazard& h) const {
  if (!run) return;
  Vfx& fx = screen.fight->vfx;
  const Venture::Rule rule = Venture::of(int(run->slot) / expeditions::SLOTS).rule;
  const Color c = color_of(h, rule);
  switch (h.shape) {
    case Hazard::STRIP:
      for (int i = -3; i <= 3; ++i) {
        const vec3 at = h.at + vec3(0, 0, 4 * i);
        if (rule == Venture::PRESSURE) fx.dust(at, 5, 2);
        fx.flash(at + vec3(0, 0.5f, 0), 1.8, c, 0.3, i % 3 ? 0 : 3);
        if (i < 3) fx.lightning(at + vec3(0, 0.3f, 0), at + vec3(0, 0.3f, 4), c, 0.3);
      }
      return;
    case Hazard::REFUGE: return fx.ring(h.at, 30, c, 0.7);
    case Hazard::CIRCLE: break;
  }
  if (rule == Venture::STORM) fx.lightning(h.at + vec3(0, 16, 0), h.at, BOLT, 0.4);
  if (h.grounded) fx.lightning(vec3(expeditions::device(int(run->slot), int(run->room))) + vec3(0, 5, 0), h.at, BOLT, 0.5);
  if (rule == Venture::PRESSURE || rule == Venture::STORM) fx.crack(h.at, h.radius * 0.6, 1.2);
  if (rule == Venture::BLOOD) fx.pillar(h.at, h.radius * 0.5, 5, c, 0.5);
  fx.flash(h.at + vec3(0, 0.6f, 0), h.radius * 0.8, c, 0.35, 4);
  fx.ring(h.at, h.radius * 1.2, c, 0.4);
}
