#include "game/things/wardrobe/screen/footlights.h"
#include <glm/gtc/matrix_transform.hpp>
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/screen/seen.h"
#include "game/things/wardrobe/cosmetics.h"

namespace {
constexpr const char* LOOK = "collection97";
constexpr double SEEN = 80, HALF_SEAL = 1.25, HALF_PRINT = 0.325;      // metres
constexpr double EACH = 0.085, STEP = 0.2, JUMP = 5, ASIDE = 0.17;     // seconds; metres between prints, and more than anybody walks; of each foot
constexpr double LASTS = 1.35, FADES = 0.8;                            // seconds
constexpr size_t MARKS = 24, CROWD = 12;                               // prints of one; people who show theirs
constexpr double DIMS = 2;                                             // how much of it in a second, for who is one too many
Color light_of(const Cosmetic& c) { return Vfx::linear(c.color); }
}  // namespace

struct Footlights::Trail {
  struct Print { vec3 at{0}; double facing = 0, left = 0; };
  std::array<Print, MARKS> prints{};
  size_t next = 0;
  std::optional<vec3> last{};
  double since = 0, strength = 0;            // strength: 1, and less in a crowd
};

Footlights::Footlights(Screen& s)
    : screen(s), all(s.fight->vfx.lights.batch(LOOK, [](draw::Art& art) { return art.shape(draw::plane(vec2(2)), draw::Material(LOOK, {}, draw::Material::LIGHTS - 3)); })) {
  s.steps[Screen::AFTER_BODIES].add(6, [this](double dt) { step(dt); });
}

draw::Piece Footlights::seal(draw::Scene& scene, u32 cosmetics) {
  const Cosmetic* c = cosmetics::worn(cosmetics, "sigil");
  if (!c) return {};
  draw::Piece seal = scene.add(scene.art.shape(draw::plane(vec2(2)), draw::Material(LOOK)));
  seal.copies({draw::Copy(vec3(0, 0.055f, 0), HALF_SEAL, {1, 0, 0, 0}, light_of(*c), {float(c->number), 0, 0, 0})});
  return seal;
}
draw::Piece Footlights::prints(draw::Scene& scene, u32 cosmetics) {
  return cosmetics::worn(cosmetics, "trail") ? scene.add(scene.art.shape(draw::plane(vec2(2)), draw::Material(LOOK))) : draw::Piece();
}
draw::Copy Footlights::print(u32 cosmetics, vec3 at, double age) {
  const Cosmetic* c = cosmetics::worn(cosmetics, "trail");
  return draw::Copy(at, HALF_PRINT, {1, 0, 0, 0}, c ? light_of(*c).faded(clamp((LASTS - age) / FADES, 0, 1)) : Color(0, 0, 0, 0), {c ? float(c->number) : 0.f, 1, 0, 0});
}

void Footlights::step(double dt) {
  struct Wearer { Player* who; const DrawnBody* body; u32 cosmetics; double far; };
  std::vector<Wearer> wearers;
  for (Player& p : screen.main.players) {
    const PlayerRecord& r = p.pockets.of<Reported>().last;
    const DrawnBody* body = r.cosmetics >> 16 ? screen.bodies.of(&p) : nullptr;
    if (body && (cosmetics::number(r.cosmetics, "sigil") || cosmetics::number(r.cosmetics, "trail"))) wearers.push_back({&p, body, r.cosmetics, distance(body->at, screen.drawn_at)});
  }
  std::sort(wearers.begin(), wearers.end(), [](const Wearer& a, const Wearer& b) { return a.far < b.far; });
  for (size_t i = 0; i < wearers.size(); ++i) {
    double& strength = wearers[i].who->pockets.of<Trail>().strength;
    strength = clamp(strength + (i < CROWD ? DIMS : -DIMS) * dt, 0, 1);
    light(*wearers[i].who, *wearers[i].body, wearers[i].cosmetics, strength, dt);
  }
}

void Footlights::light(const Player& p, const DrawnBody& body, u32 cosmetics, double strength, double dt) {
  const PlayerRecord& r = p.pockets.find<Reported>()->last;
  const bool shown = strength > 0 && !(r.state & PlayerRecord::DEAD) && !(r.skills & PlayerRecord::STEALTHY) && distance(body.at, screen.view.camera.at) < SEEN;
  const bool swims = r.anim == "swim" || r.anim == "swim_idle" || r.anim == "dive";
  if (const Cosmetic* seal = cosmetics::worn(cosmetics, "sigil"); seal && shown && !swims) lay(body.at, 0, HALF_SEAL, light_of(*seal).faded(strength), {float(seal->number), 0, 0, 0});

  const Cosmetic* steps = cosmetics::worn(cosmetics, "trail");
  if (!steps) return;
  Trail& t = const_cast<Player&>(p).pockets.of<Trail>();
  if (!t.last) t.last = body.at;
  if (!shown || distance(*t.last, body.at) > JUMP) {
    for (auto& print : t.prints) print.left = 0;
    t.last = body.at;
  }
  t.since += dt;
  if (shown && !swims && t.since > EACH && distance(*t.last, body.at) > STEP) {
    const double facing = p.motion.facing, side = t.next % 2 ? -ASIDE : ASIDE;
    t.prints[t.next] = {body.at + vec3(float(side * std::cos(facing)), 0, float(-side * std::sin(facing))), facing, LASTS};
    t.next = (t.next + 1) % MARKS;
    t.last = body.at;
    t.since = 0;
  }
  for (auto& print : t.prints) {
    if (print.left <= 0) continue;
    lay(print.at, print.facing, HALF_PRINT, light_of(*steps).faded(strength * std::min(1.0, print.left / FADES)), {float(steps->number), 1, 0, 0});
    print.left -= dt;
  }
}

/// As the ground leans there.
void Footlights::lay(vec3 at, double facing, double half, Color light, vec4 how) {
  const Vfx& fx = screen.fight->vfx;
  const vec3 z = facing_of(facing), x(z.z, 0, -z.x);
  const auto slope = [&](vec3 way) {
    const vec3 lean = (fx.ground(at + way * half) - fx.ground(at - way * half)) * 0.5f;
    return std::abs(lean.y) < half ? lean : way * float(half);  // not up a wall
  };
  const vec3 across = slope(x), along = slope(z);
  const float lift = how.y > 0 ? 0.045f : 0.055f;
  all.add(draw::Copy(mat4(vec4(across, 0), vec4(glm::normalize(glm::cross(along, across)), 0), vec4(along, 0), vec4(at + vec3(0, lift, 0), 1)), light, how), half);
}
