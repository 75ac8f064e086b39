#include "game/academy/cards/screen/device.h"
#include "game/academy/cards/cards.h"
#include "game/land/scenery/screen/forms.h"

namespace {
constexpr vec3 CARD{0.188f, 0.006f, 0.119f};
constexpr vec3 CASE{0.9f, 0.6f, 0.42f};
constexpr vec2 SCREEN{0.425f, 0.4f};
constexpr vec3 SCREEN_AT{0.18f, 0.335f, 0.232f}, SLOT{-0.285f, 0.165f, 0.225f};
constexpr double ANGLE = 36;
const vec3 UP(0, 1, 0), ACROSS(1, 0, 0);

double eased(double x) { return 1 - std::pow(1 - clamp(x, 0, 1), 3); }
draw::Material matter(Color tint, double rough, double metal, vec3 glow = vec3(0)) {
  return draw::Material("plain", {{"tint", tint}, {"matter", vec4(float(rough), float(metal), 0.5f, 0)}, {"glow", glow}});
}
vec3 lit(Color c, double strength) { return vec3(vec4(c.as_light() * strength)); }
}  // namespace

Device::Device(UI& ui, draw::Art& art) : ui(ui), desk(art), writer(ui.letters), written(int(CrtDisplay::WIDE), int(CrtDisplay::HIGH)) {
  desk.angle = ANGLE;
  desk.nearest = 0.3;
  desk.farthest = 9;
  draw::Air& air = desk.scene.air;
  air = draw::night();
  air.sky = {};
  air.sun_way = {-0.5f, 0.7f, 0.6f};
  air.sun_light = vec3(0.11f, 0.14f, 0.21f);
  air.sky_top = vec3(0.05f, 0.06f, 0.09f);
  air.sky_rim = vec3(0.04f, 0.05f, 0.07f);
  air.ground_light = vec3(0.02f);
  air.fog_thick = 0;
  air.corners = 0.35f;
  air.exposure = 1.15f;
  build_desk();
  build_device();
  constexpr Color CHIP{0.75, 0.55, 0.28};
  for (size_t i = 0; i < 3; ++i) {
    const Color c = cards::TIERS[i].color;
    forms::Heap h;
    h.add("body", forms::block(CARD, 0.0025));
    h.add("edge", draw::box({CARD.x * 0.96f, 0.0006f, 0.004f}), forms::at({0, CARD.y + 0.0002f, CARD.z * 0.42f}));
    h.add("edge", draw::box({0.03f, 0.0006f, 0.012f}), forms::at({0.066f, CARD.y + 0.0002f, -0.04f}));
    for (int row = 0; row < 4; ++row)  // what it holds, as one sees it: bits
      for (int bit = 0; bit < 9; ++bit) {
        if (!((0x5A3C96E1u >> ((row * 9 + bit + int(i) * 5) % 32)) & 1)) continue;
        const vec3 at(0.012f + 0.0085f * float(bit), CARD.y + 0.0002f, -0.012f + 0.0085f * float(row));
        h.add("bits", draw::box({0.0052f, 0.0005f, 0.0052f}), forms::at(at));
      }
    h.add("chip", forms::block({0.034f, 0.0016f, 0.027f}, 0.0006), forms::at({-0.057f, CARD.y, -0.012f}));
    for (int k = 0; k < 3; ++k) h.add("body", draw::box({0.036f, 0.0004f, 0.0012f}), forms::at({-0.057f, CARD.y + 0.0018f, -0.0195f + 0.0075f * float(k)}));
    faces[i] = h.shape(art, {
        {"body", matter(c * 0.045, 0.32, 0.5)},
        {"chip", matter(CHIP, 0.28, 1)},
        {"edge", matter(c * 0.2, 0.4, 0, lit(c, 1.5))},
        {"bits", matter(c * 0.2, 0.4, 0, lit(c, 0.55))},
    });
  }
}

void Device::build_desk() {
  draw::Scene& s = desk.scene;
  draw::Art& a = s.art;
  const draw::Material wood("plain", {
      {"color", a.picture("assets/world/textures/old_planks_02_diff.jpg")},
      {"bumps", a.picture("assets/world/textures/old_planks_02_nor.jpg", draw::REPEATS)},
      {"spread", vec4(0, 0, 7, 3.2f)},
      {"tint", Color(0.30, 0.22, 0.16)},
      {"matter", vec4(0.5f, 0, 0.5f, 0)},
  });
  pieces.emplace_back(s.add(a.shape(draw::plane({6, 4})), wood));
  flame = draw::Piece(s.lamp({-0.75f, 1.25f, 0.95f}, Color(1, 0.62, 0.3) * 2, 3.6));
  pieces.emplace_back(s.lamp({1.0f, 0.75f, -0.45f}, Color(0.2, 0.7, 1) * 1.6, 2.6));
  signal = draw::Piece(s.lamp({SCREEN_AT.x, 0.3f, 0.62f}, CrtDisplay::CYAN * 0.16, 1.2));
}

void Device::build_device() {
  draw::Scene& s = desk.scene;
  draw::Art& a = s.art;
  forms::Heap h;
  const float front = CASE.z / 2;
  h.add("shell", forms::block({CASE.x, CASE.y - 0.03f, CASE.z}, 0.022), forms::at({0, 0.03f, 0}));
  h.add("shell", forms::block({CASE.x - 0.12f, 0.05f, CASE.z - 0.1f}, 0.02), forms::at({0, CASE.y - 0.012f, -0.01f}));  // its raised back
  for (const float x : {-0.36f, 0.36f})
    for (const float z : {-0.14f, 0.14f}) h.add("rubber", draw::cone(0.03, 0.036, 0.04, 16), forms::at({x, 0.02f, z}));
  h.add("dark", forms::block({SCREEN.x + 0.085f, SCREEN.y + 0.085f, 0.035f}, 0.012),
        forms::at({SCREEN_AT.x, SCREEN_AT.y - SCREEN.y / 2 - 0.0425f, front + 0.005f}));
  const mat4 upright = glm::mat4_cast(glm::angleAxis(float(PI / 2), ACROSS));
  for (const float x : {-0.5f, 0.5f})  // screws in the frame's corners
    for (const float y : {-0.5f, 0.5f}) {
      const vec3 corner(SCREEN_AT.x + x * (SCREEN.x + 0.055f), SCREEN_AT.y + y * (SCREEN.y + 0.055f), front + 0.0235f);
      h.add("brass", draw::cone(0.007, 0.008, 0.006, 12), glm::translate(mat4(1), corner) * upright);
    }
  // the left side: three knobs, a grille, the slot with its lips
  for (int i = 0; i < 3; ++i) {
    const vec3 at(-0.365f + 0.08f * float(i), 0.505f, front + 0.014f);
    const auto turned = glm::angleAxis(float(0.5 - 0.7 * i), vec3(0, 0, 1)) * glm::angleAxis(float(PI / 2), ACROSS);
    const mat4 there = glm::translate(mat4(1), at) * glm::mat4_cast(turned);
    h.add("dark", draw::cone(0.029, 0.031, 0.028, 28), there);
    h.add("brass", draw::cone(0.02, 0.021, 0.034, 24), there);
    h.add("dark", draw::box({0.004f, 0.036f, 0.02f}), there * forms::at({0, 0, -0.01f}));
  }
  for (int i = 0; i < 9; ++i) h.add("dark", forms::block({0.22f, 0.006f, 0.012f}, 0.002), forms::at({-0.285f, 0.285f + 0.018f * float(i), front}));
  h.add("dark", forms::block({0.2f, 0.055f, 0.03f}, 0.006), forms::at({SLOT.x, SLOT.y - 0.0275f, front - 0.004f}));
  for (const float y : {-0.011f, 0.011f}) h.add("brass", forms::block({0.165f, 0.007f, 0.04f}, 0.002), forms::at({SLOT.x, SLOT.y + y - 0.0035f, front}));
  h.add("brass", forms::block({0.12f, 0.026f, 0.006f}, 0.002), forms::at({-0.285f, 0.075f, front}));  // its plate
  // a handle over it, a wire to nowhere
  const std::vector<vec3> handle{{-0.2f, CASE.y + 0.03f, 0},  {-0.17f, CASE.y + 0.085f, 0}, {-0.08f, CASE.y + 0.105f, 0},
                                 {0.08f, CASE.y + 0.105f, 0}, {0.17f, CASE.y + 0.085f, 0},  {0.2f, CASE.y + 0.03f, 0}};
  h.add("leather", forms::tube(handle, {0.014}, 10));
  for (const float x : {-0.2f, 0.2f}) h.add("brass", forms::block({0.04f, 0.03f, 0.05f}, 0.006), forms::at({x, CASE.y + 0.02f, 0}));
  const std::vector<vec3> wire{{0.4f, 0.12f, -0.2f},   {0.55f, 0.05f, -0.22f}, {0.7f, 0.012f, -0.1f},
                               {0.95f, 0.012f, -0.2f}, {1.3f, 0.012f, 0.1f},   {2.2f, 0.012f, -0.2f}};
  h.add("rubber", forms::tube(wire, {0.011}, 8));
  h.add("brass", forms::tube({{-0.38f, CASE.y, -0.15f}, {-0.47f, CASE.y + 0.3f, -0.2f}}, {0.006, 0.004}, 8));
  h.add("brass", draw::sphere(0.011, 0.022, 12, 8), forms::at({-0.47f, CASE.y + 0.3f, -0.2f}));
  pieces.emplace_back(s.add(h.shape(a, {
      {"shell", matter({0.16, 0.19, 0.15}, 0.46, 0.35)},
      {"dark", matter({0.03, 0.032, 0.036}, 0.38, 0.4)},
      {"brass", matter({0.75, 0.55, 0.28}, 0.3, 1)},
      {"rubber", matter({0.02, 0.02, 0.022}, 0.8, 0)},
      {"leather", matter({0.13, 0.06, 0.03}, 0.6, 0)},
  })));
  const auto words = std::make_shared<const draw::Texture>(written.picture().texture, int(CrtDisplay::WIDE), int(CrtDisplay::HIGH));
  display = draw::Material("display", {{"words", words}});
  pieces.emplace_back(s.add(a.shape(draw::quad(SCREEN)), display, vec3(SCREEN_AT.x, SCREEN_AT.y, front + 0.0415f)));
  lamp_glass = matter({0.05, 0.05, 0.05}, 0.2, 0);
  for (int i = 0; i < 3; ++i) {
    const vec3 at(-0.135f, 0.53f - 0.027f * float(i), front + 0.002f);
    pieces.emplace_back(s.add(a.shape(draw::sphere(0.0085, 0.017, 14, 10)), lamp_glass, at));
  }
}

// ---- cards

void Device::lay_out(const std::vector<i64>& tiers) {
  cards.clear();
  const size_t n = std::min(tiers.size(), MOST);
  const bool narrow = ui.upright();
  spread = std::min(narrow ? 0.13 : 0.21, (narrow ? 0.74 : 1.2) / double(std::max<size_t>(1, n)));
  for (size_t i = 0; i < n; ++i) {
    const float x = float((double(i) - double(n - 1) / 2) * spread);
    const vec3 place(x, 0.06f + 0.003f * float(i), (narrow ? 0.56f : 0.5f) + 0.2f * std::abs(x));
    const Pose home{place, glm::angleAxis(-0.6f * x, UP) * glm::angleAxis(0.95f, ACROSS)};
    cards.push_back({tiers[i], draw::Piece(desk.scene.add(faces[size_t(std::clamp<i64>(tiers[i], 0, 2))])), home});
    pose(cards.back(), home);
  }
  desk.changed();
}
void Device::pose(Card& card, const Pose& to) const {
  card.slab.place(to.at);
  card.slab.turn(to.turn);
}
Device::Pose Device::between(const Pose& a, const Pose& b, double way) {
  const float k = float(eased(way));
  return {glm::mix(a.at, b.at, k), glm::slerp(a.turn, b.turn, k)};
}
void Device::rest(size_t i, bool hovered, double clock) {
  Card& c = cards[i];
  c.lift += (double(hovered) - c.lift) * std::min(1.0, 12 * ui.step_time);
  Pose p = c.home;
  p.at += vec3(0, 0.06f * float(c.lift) + 0.006f * float(std::sin(1.6 * clock + double(i))), -0.03f * float(c.lift));
  pose(c, p);
}
void Device::fly(size_t i, double way) {
  const quat turned = glm::angleAxis(float(PI / 2), UP) * glm::angleAxis(0.08f, vec3(0, 0, 1));
  const Pose stand{SLOT + vec3(0, 0, 0.25f), turned}, inside{SLOT - vec3(0, 0, 0.05f), turned};
  Card& c = cards[i];
  Pose p = way < 1 ? between(c.home, stand, way) : between(stand, inside, way - 1);
  if (way < 1) p.at.y += 0.16f * float(std::sin(PI * eased(way)));  // in a bow over the others
  pose(c, p);
}

int Device::under(vec2 at) const {
  for (size_t i = cards.size(); i-- > 0;) {
    const mat4 whole = cards[i].slab.whole();
    vec2 low(1e9f), high(-1e9f);
    for (int k = 0; k < 4; ++k) {
      const auto seen = desk.seen(vec3(whole * vec4(CARD.x * (k & 1 ? 0.5f : -0.5f), CARD.y, CARD.z * (k & 2 ? 0.5f : -0.5f), 1)));
      if (!seen) continue;
      low = glm::min(low, *seen);
      high = glm::max(high, *seen);
    }
    if (Rect(low.x, low.y, high.x - low.x, high.y - low.y).holds(at)) return int(i);
  }
  return -1;
}
vec2 Device::over(size_t i) const { return desk.seen(cards[i].slab.at() + vec3(0, 0.1f, 0)).value_or(vec2(0)); }

// ---- the picture

Touch Device::draw(const Rect& r, double near, double shaken, Color light, double power, double clock, const std::function<void(Canvas&)>& write, bool moves) {
  const bool narrow = ui.upright(), low = ui.lying();
  const double k = eased(near), shape = r.w / r.h;
  const double close = std::max(SCREEN.y / (low ? 0.74 : 0.6), SCREEN.x / (narrow ? 0.94 : 0.8) / std::max(0.3, shape)) / 2 / std::tan(ANGLE / 2 * PI / 180);
  const vec3 wide(0, narrow ? 0.3f : 0.315f, 0.12f);
  const vec3 display_middle(SCREEN_AT.x, SCREEN_AT.y - SCREEN.y * (low ? 0.06f : narrow ? 0.28f : 0.13f), SCREEN_AT.z);
  desk.middle = glm::mix(wide, display_middle, float(k));
  desk.middle += vec3(float(std::sin(71 * clock)), float(std::sin(57 * clock + 1)), 0) * float(0.012 * shaken);
  desk.turn = 0.02 * std::sin(0.3 * clock) * (1 - k);
  desk.tilt = glm::mix(narrow ? 0.36 : 0.26, 0.03, k);
  desk.far = glm::mix(narrow ? 3.3 : 2.15, close, k);
  const double pixels = SCREEN.y / (2 * desk.far * std::tan(ANGLE / 2 * PI / 180)) * r.h * ui.zoom;  // its height
  display.set({"power", vec4(float(power), float(std::floor(pixels / 3.5)), 0, 0)});
  flame.light(Color(1, 0.62, 0.3) * (2 + 0.09 * std::sin(9 * clock) * std::sin(2.3 * clock)), 3.6);
  signal.light(light * (0.16 + 0.9 * shaken), 1.2 + shaken);
  lamp_glass.set({"glow", lit(light, 0.4 + 2 * shaken)});
  if (moves || shaken > 0 || (near > 0 && near < 1)) desk.changed();
  if (!ui.canvas.dry) written.draw(writer, [&] { write(writer); });
  return desk.show(ui, r);
}
