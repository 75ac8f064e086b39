/*
 * Calls such as flash() or ring() turn their arguments into a coroutine and return at once, while
 * dust() and its like let out grains directly. Coroutines wait in `fresh` until step() hands them
 * to `tasks`; from then on they draw themselves into `lights` anew in each frame until their time
 * is up, and step() ends by showing what was gathered. Their loops draw first and wait afterwards,
 * so an effect is seen in the frame in which it begins. Grains pass through let_out(), which thins
 * them by distance and by `out`, a running estimate of those in the air. Images and puppets are
 * borrowed from spare lists and come back through Return.
 */
#include "game/fight/effects/screen/vfx.h"
#include <glm/gtc/matrix_transform.hpp>
#include "game/land/ground/world.h"

// Here colours are light already.
namespace {
// Not a hard limit: beyond it let_out() shrinks each new burst in proportion, but to no less than
// a fifth.
constexpr double MOST_GRAINS = 4000;       // in the air at once
constexpr double FAR = 45, UNSEEN = 160;   // metres from the eye: from where on there are fewer grains, and none

double eased(double t) { return 1 - (1 - t) * (1 - t); }
/// Grows a little beyond its end before it rests there.
double springs(double t) { return 1 + 2.7 * std::pow(t - 1, 3) + 1.7 * sqr(t - 1); }

Task<> flare(Vfx& fx, vec3 at, double size, Color color, double life, double shines) {
  for (double t = 0; t < life;) {
    const double x = t / life, grown = size * (0.35 + 0.63 * (1 - std::pow(1 - x, 2.5)));
    fx.lights.glow(at, grown, color.faded(std::pow(1 - x, 1.4)), clamp(size - 0.6, 0, 1) * (1 - x));
    // The lamp dies with the square of the time left, so at half its life a quarter of its
    // strength remains. With `shines` at 0 no lamp is set at all.
    if (shines > 0) fx.lights.lamp(at, color * (0.5 * shines * sqr(1 - x)), 3 * size);
    const double dt = co_await next_step();
    t += dt;
  }
}

// `from` is the share of the laid ground's radius at which the wave starts; it ends at 1, the
// edge.
Task<> spread(Vfx& fx, LitGround on, Color color, double life, double from) {
  for (double t = 0; t < life;) {
    const double x = t / life;
    fx.lights.sign(Sign::WAVE, on, color.faded(1 - x), mix(from, 1, eased(x)), on.at.x);
    const double dt = co_await next_step();
    t += dt;
  }
}

Task<> fill(Vfx& fx, LitGround on, Color color, double seconds) {
  for (double t = 0; t < seconds;) {
    fx.lights.sign(Sign::WARNING, on, color, t / seconds);
    const double dt = co_await next_step();
    t += dt;
  }
}

Task<> turn_circle(Vfx& fx, LitGround on, Color color, double life, int detail) {
  // Short lives shrink the opening in proportion, long ones cap it. A life of 2 gives: visible
  // after 0.15 s, grown after 0.25 s, fading from 0.75 s, gone at 1.85 s.
  const double grows = std::min(0.25, 0.3 * life), shows = std::min(0.15, 0.2 * life);
  const double fades = grows + 0.25 * life, ends = fades + 0.55 * life, speed = 0.5 + 0.25 * detail;
  for (double t = 0; t < ends;) {
    const double seen = std::min(t / shows, 1.0) * (1 - clamp((t - fades) / (ends - fades), 0, 1));
    // springs() runs from 0 over a peak of about 1.1 to 1, so the circle goes from 0.55 over 0.95
    // to 0.91 of the laid ground. The last is 1 / 1.1, which undoes the margin that sigil() adds:
    // the circle rests at the radius asked for, and its overshoot still fits. The angle comes from
    // the shared clock, so circles of equal detail turn in step.
    fx.lights.sign(Sign::CIRCLE, on, color.faded(seen), (0.6 + 0.4 * springs(std::min(t / grows, 1.0))) / 1.1, speed * fx.clock, detail);
    const double dt = co_await next_step();
    t += dt;
  }
}

Task<> shoot_up(Vfx& fx, vec3 foot, double radius, double height, Color color, double life) {
  // Drawn once, before the loop, so the column keeps the same seed for its whole life.
  const double seed = fx.random.real();
  for (double t = 0; t < life;) {
    // The first 18 % of the life raise the column to its full height; the rest widens it by up to
    // 35 % while it fades.
    const double x = t / life, risen = std::min(x / 0.18, 1.0), gone = std::max(0.0, (x - 0.18) / 0.82);
    fx.lights.column(foot, radius * (1 + 0.35 * gone), height * std::max(0.05, risen), color.faded(1 - gone), seed);
    fx.lights.lamp(foot + vec3(0, float(0.3 * height * risen), 0), color * (3 * (1 - gone)), 5 * radius + 3);
    const double dt = co_await next_step();
    t += dt;
  }
}

Task<> strike(Vfx& fx, vec3 from, vec3 to, Color color, double life) {
  const double length = distance(from, to);
  // One less than the array holds, because a bolt of n steps has n + 1 points. A length of 5 m
  // asks for 15 steps, thus 16 points.
  const int steps = std::clamp(int(3 * length), 6, Radiance::MOST_POINTS - 1);
  std::array<vec3, Radiance::MOST_POINTS> bolt;
  std::array<std::array<vec3, 5>, 2> branches;
  double anew = 0;
  for (double t = 0; t < life;) {
    // The path is drawn anew about every 0.045 s rather than in each frame, so its jumps don't
    // depend on the frame rate. `anew` starts at 0, which fills the arrays before they are first
    // shown.
    if (anew <= 0) {
      anew = 0.045;
      for (int i = 0; i <= steps; ++i) {
        // The sine is 0 at both ends, which pins the bolt to `from` and `to`.
        const double strays = length * 0.07 * std::sin(PI * i / steps);  // most in its middle
        bolt[size_t(i)] = glm::mix(from, to, float(i) / float(steps)) + fx.any_way() * strays;
      }
      for (auto& b : branches) {
        // Branches start at an inner point, never at an end. Their four steps of 0.08 lengths
        // carry them about a third of the bolt's length.
        b[0] = bolt[size_t(fx.random.whole(1, steps - 2))];
        const vec3 way = normal(normal(to - from) + fx.any_way() * vec3(1, 0.6f, 1));
        for (size_t k = 1; k < b.size(); ++k) b[k] = b[k - 1] + way * (length * 0.08) + fx.any_way() * (length * 0.03);
      }
    }
    const Color now = color.faded((1 - t / life) * fx.random.real(0.6, 1));
    fx.lights.ribbon({bolt.data(), size_t(steps) + 1}, 0.16, now);
    for (const auto& b : branches) fx.lights.ribbon(b, 0.09, now.faded(0.7 * now.a));
    const double dt = co_await next_step();
    t += dt;
    anew -= dt;
  }
}

Task<> shine(Vfx& fx, vec3 from, vec3 to, Color color, double width, double life) {
  std::array<vec3, 9> line;
  for (size_t i = 0; i < line.size(); ++i) line[i] = glm::mix(from, to, float(i) / 8);
  for (double t = 0; t < life;) {
    fx.lights.ribbon(line, width, color.faded(std::pow(1 - t / life, 1.4)));
    const double dt = co_await next_step();
    t += dt;
  }
}

// Farther cuts take longer, but not in proportion: a reach of 4 m takes 0.32 s, one of 8 m 0.46 s.
// `flip` leans the blade to the other side.
Task<> cut(Vfx& fx, vec3 at, double facing, double reach, Color color, double size, bool flip) {
  const double life = 0.18 + 0.035 * reach;
  const vec3 way = facing_of(facing);
  const mat4 turned = glm::mat4_cast(glm::angleAxis(float(facing), vec3(0, 1, 0)) * glm::angleAxis(flip ? 0.35f : -0.35f, vec3(0, 0, 1)));
  for (double t = 0; t < life;) {
    const double x = t / life;
    mat4 now = turned * glm::scale(mat4(1), vec3(float(size * mix(0.7, 1.25, x))));
    // Rotation and scale leave the fourth column alone, so the position can be written into it
    // directly and isn't scaled along.
    now[3] = vec4(at + way * mix(0.6, reach, eased(x)), 1);
    fx.lights.crescent(now, 1.3 * size, color.faded(1 - x));
    const double dt = co_await next_step();
    t += dt;
  }
}

// Swells from half of `radius` to 1.1 times it: a radius of 2 goes from 1 to 2.2.
Task<> swell(Vfx& fx, vec3 at, double radius, Color color, double life) {
  for (double t = 0; t < life;) {
    const double x = t / life, now = radius * 0.5 * (1 + 1.2 * (1 - std::pow(1 - x, 2.5)));
    fx.lights.shell(glm::translate(mat4(1), at) * glm::scale(mat4(1), vec3(float(now))), now, color.faded(std::pow(1 - x, 1.4)));
    const double dt = co_await next_step();
    t += dt;
  }
}

Task<> cool(Vfx& fx, LitGround on, double life) {
  const double turned = fx.random.real(0, TAU);
  for (double t = 0; t < life;) {
    const double left = 1 - t / life;
    // Brightness starts at 1.8 times the base colour and drops steeply at first: at half the life
    // it is 0.6 times.
    fx.lights.sign(Sign::CRACKS, on, Color(0.2, 0.6, 1.6) * (left * (1 + 0.8 * sqr(left))), 1, turned);
    const double dt = co_await next_step();
    t += dt;
  }
}

// Owns `image` for as long as it runs; when the coroutine is destroyed, Return puts the image back
// among the spare ones. `at` is a copy, so the image stays behind when the figure walks on.
Task<> fade_away(Vfx& fx, Vfx::Image image, mat4 at, double grow, double life, Color color) {
  for (double t = 0; t < life;) {
    const double x = t / life;
    // Scaling on the right side of the product happens in the figure's own space, so it swells
    // about its own origin and not about the world's.
    image->thing.place(at * glm::scale(mat4(1), vec3(float(1 + (grow - 1) * (1 - std::pow(1 - x, 2.5))))));
    image->light(color.faded(std::pow(1 - x, 1.4)));
    const double dt = co_await next_step();
    t += dt;
  }
}
}  // namespace

Vfx::Vfx(draw::Scene& scene, const World& world, bool light) : scene(scene), world(world), lights(scene, world), light(light) {
  for (const draw::Material& m : {spark, streak, puff, drop, flame}) scene.art.looks.warm(m);
  for (const char* look : {"bar", "blade", "bolt", "bolt covers", "crystal", "feather", "fire", "glass", "glyph", "halo two_sided", "ice", "ingot",
                           "moon", "phoenix", "plain", "plain blended unlit shadowless", "plain shadowless", "rampart", "spark along blended", "voxel"})
    scene.art.looks.warm(draw::Material(look));
  // Calling worn() here also enters these looks into `materials`, where later calls find them.
  for (const draw::Material& m : {image_of_light, worn("forge"), worn("hacked"), worn("dark_double")})
    for (const bool skinned : {false, true}) scene.art.looks.warm(m, skinned);
}

// To be called once per frame. Running effects advance first and new ones begin after them, so a
// new effect isn't charged with a `dt` from before its start. The lights are shown last, when both
// have drawn.
void Vfx::step(double dt) {
  clock += dt;
  // Grains aren't counted as they die; the estimate simply decays. With a `dt` of 0.1, 4000 become
  // 3400, and the max keeps a very long frame from making it negative.
  out *= std::max(0.0, 1 - 1.5 * dt);
  tasks.step(dt);
  // By index, and with the size read anew each time, because an effect that begins another appends
  // to `fresh` and may move its storage.
  for (size_t i = 0; i < fresh.size(); ++i) tasks.run(std::move(fresh[i]));  // one may begin others
  fresh.clear();
  lights.show();
}

// The strongest part keeps its value and the others are bent relative to it: {2, 1, 0} becomes
// about {2, 0.44, 0}. The floor of 0.001 keeps black from dividing by zero.
Color Vfx::linear(const Color& c) {
  const double most = std::max({c.r, c.g, c.b, 1e-3f});
  return {most * std::pow(c.r / most, 2.2), most * std::pow(c.g / most, 2.2), most * std::pow(c.b / most, 2.2), c.a};
}

vec3 Vfx::any_way() {
  const double x = random.real(-1, 1), y = random.real(-1, 1), z = random.real(-1, 1);
  return vec3(float(x), float(y), float(z));
}

// Distance is measured to the carrier `on` if there is one, otherwise to `at`. Beyond UNSEEN the
// result is an empty Thing, except for streams, which may come into view later.
draw::Thing Vfx::let_out(draw::Spray s, vec3 at, draw::Thing on) {
  const double far = distance(on ? on.at() : at, scene.watched);
  if (far > UNSEEN && !s.stream) return {};
  // The three shares multiply. At 90 m, with 8000 in the air and `light` off, it is 0.5 * 0.5 =
  // 0.25, so 40 grains become 10. The count is rounded up and at least 1, so a burst never
  // vanishes through thinning.
  const double share = (light ? 0.5 : 1) * clamp(FAR / std::max(far, 1.0), 0.25, 1) * clamp(MOST_GRAINS / std::max(out, 1.0), 0.2, 1);
  s.count = std::max(1, int(std::ceil(s.count * share)));
  out += s.count;
  return scene.let_out(s, at, on);
}
// The reference stays valid while others are added, since a map doesn't move its entries. A string
// is built just when the look is new.
const draw::Material& Vfx::worn(std::string_view look) {
  const auto found = materials.find(look);
  return found != materials.end()
             ? found->second
             : materials.try_emplace(std::string(look), std::string(look), std::vector<draw::Setting>{}, ORDER).first->second;
}

void Vfx::flash(vec3 at, double size, Color color, double life, double shines) { run(flare(*this, at, size, linear(color) * 1.5, life, shines)); }

void Vfx::streaks(vec3 at, Color color, int count, double speed, bool up) {
  let_out({.material = streak, .count = count, .life = 0.34, .vary = 0.5, .spread = up ? 70.0 : 180.0,
           .speed = {speed * 0.45, speed}, .pull = {0, -9, 0}, .slowing = 2, .size = {0.035, 0.07}, .sizes = {1, 0.6},
           .color = linear(color) * 3, .colors = {{}, {1, 1, 1, 0.8}, {1, 1, 1, 0}}, .stretch = 5}, at);
}
void Vfx::dust(vec3 at, int count, double reach, Color color, double life) {
  let_out({.material = puff, .count = count, .life = life, .vary = 0.3, .over = 0.05,
           .from = draw::Spray::RING, .extent = {0.3f, 0.5f, 0.1f}, .way = {1, 0.25f, 0}, .spread = 180, .flat = 0.85,
           .speed = {1.2 * reach, 2.4 * reach}, .pull = {0, 0.4f, 0}, .slowing = {2 * reach, 3 * reach},
           .size = {0.3, 0.55}, .sizes = {0.5, 2.2}, .color = color, .colors = {{}, {1, 1, 1, 0}}, .angle = {0, 360}}, at + vec3(0, 0.25f, 0));
}
void Vfx::embers(vec3 at, int count, double life, Color color) {
  let_out({.material = spark, .count = count, .life = life, .vary = 0.4, .over = 0.4,
           .from = draw::Spray::RING, .extent = {0.2f, 0.9f, 0.4f}, .spread = 25,
           .speed = {1.5, 3.5}, .pull = {0, 0.6f, 0}, .slowing = {0.8, 1.6}, .swirl = 0.25,
           .size = {0.06, 0.13}, .sizes = {0.6, 1, 0}, .color = linear(color) * 3}, at + vec3(0, 0.2f, 0));
}

void Vfx::ring(vec3 at, double size, Color color, double life) {
  // Half of `size`, because it is a width. The start works out at 0.25 m from the middle for all
  // but small rings: a size of 5 gives 0.1 of a radius of 2.5.
  run(spread(*this, lights.lay(at, size / 2), linear(color) * 1.6, std::max(0.05, life), std::min(0.5 / size, 0.9)));
}
void Vfx::warn(vec3 at, double radius, Color color, double seconds) {
  // At least 0.05 s, since a loop with no time to run would show nothing.
  run(fill(*this, lights.lay(at, radius * 1.04), linear(color) * 1.5, std::max(0.05, seconds)));
}
void Vfx::sigil(vec3 at, double radius, Color color, double life, int detail) {
  run(turn_circle(*this, lights.lay(at, radius * 1.1), linear(color) * 0.75, life, std::clamp(detail, 0, 3)));
}
void Vfx::pillar(vec3 at, double radius, double height, Color color, double life) {
  run(shoot_up(*this, ground(at), radius, height, linear(color), life));
}
void Vfx::lightning(vec3 from, vec3 to, Color color, double life) { run(strike(*this, from, to, linear(color) * 2, life)); }
void Vfx::beam(vec3 from, vec3 to, Color color, double width, double life) { run(shine(*this, from, to, linear(color) * 1.6, width * 1.6, life)); }
void Vfx::crescent(vec3 at, double facing, double reach, Color color, double size, bool flip) {
  run(cut(*this, at, facing, reach, linear(color) * 1.6, size, flip));
  streaks(at + facing_of(facing) * 1.2f, color, 6, 5);
}
void Vfx::dome(vec3 at, double radius, Color color, double life) { run(swell(*this, at + vec3(0, 0.6f, 0), radius, linear(color), life)); }
// Speed is the height divided by the life of 0.9 s, so a height of 1.8 m means 2 m/s.
void Vfx::spiral(vec3 at, Color color, double radius, double height) {
  for (const float side : {-1.f, 1.f})
    let_out({.material = spark, .count = 36, .life = 0.9, .over = 1, .aside = vec3(side * float(radius), 0, 0),
             .speed = height / 0.9, .orbit = 0.9, .size = 0.15, .sizes = {1, 0.2}, .color = linear(color) * 2.6}, at + vec3(0, 0.1f, 0));
}
void Vfx::crack(vec3 at, double radius, double life) { run(cool(*this, lights.lay(at, radius), life)); }

// Does nothing beyond FAR from the eye, which spares the cost of an image.
void Vfx::after_image(const draw::Material& worn, const draw::Figure& of, double grow, double life, double strength, Color color) {
  if (distance(of.thing.at(), scene.watched) > FAR) return;
  Image copy = image(worn, of.model.get());
  copy->take(of, of);
  run(fade_away(*this, std::move(copy), of.thing.whole(), grow, life, linear(color) * strength));
}

Vfx::Image Vfx::image(const draw::Material& worn, const draw::Model* of) {
  // A spare one fits if it took the same model and wears an equal material; both must match.
  const auto found =
      std::find_if(spare_images.begin(), spare_images.end(), [&](const auto& i) { return i->took == of && i->worn == worn; });
  if (found == spare_images.end()) return {new draw::Image(scene, worn), {this}};
  // Ownership must leave the list's pointer before the erase, or erasing would delete the image.
  // Showing it again undoes what Return did.
  draw::Image* i = found->release();
  spare_images.erase(found);
  i->thing.show(true);
  return {i, {this}};
}
Vfx::Puppet Vfx::puppet(const draw::ModelPtr& skeleton) {
  const auto found = std::find_if(spare_puppets.begin(), spare_puppets.end(), [&](const auto& f) { return f->model == skeleton; });
  if (found == spare_puppets.end()) return {new draw::Figure(scene, skeleton, false), {this}};
  draw::Figure* f = found->release();
  spare_puppets.erase(found);
  return {f, {this}};
}
// Figures stay in `looks` as long as the Vfx lives, one per model. They are held by pointer, so
// the returned reference survives growth of the list.
const draw::Figure& Vfx::dressed(const draw::ModelPtr& model) {
  for (const auto& f : looks) if (f->model == model) return *f;
  looks.push_back(std::make_unique<draw::Figure>(scene, model, true, __FILE__));
  looks.back()->thing.show(false);
  return *looks.back();
}
// Stands in for delete: hides the image and gives it to the spare list, which owns it from here
// on. That list must outlive all holders, which is why `tasks` is declared last and destroyed
// first.
void Vfx::Return::operator()(draw::Image* i) const {
  i->thing.show(false);
  to->spare_images.emplace_back(i);
}
void Vfx::Return::operator()(draw::Figure* f) const { to->spare_puppets.emplace_back(f); }
