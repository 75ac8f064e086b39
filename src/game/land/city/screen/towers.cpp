// The city's walls of light.
#include "engine/base/text.h"
#include "engine/draw/model.h"
#include "game/land/city/screen/city.h"
#include "game/land/ground/ground.h"

using namespace draw;
using namespace forms;

namespace {
enum Hem { ZIGZAG, DIAMONDS, CROSSES };   // cyan in the east, red in the north, violet in the west
constexpr int ROWS = 42;                  // of windows, for each hem
constexpr double STOREY = 2.4;            // metres, as the look `facade` has it

/// Which windows are lit, one texel each: the uppermost five rows are a woven hem, below it ordinary offices.
Pixels window_chart() {
  constexpr const char* HEMS[3][5] = {{"################", "#...#...#...#...", ".#.#.#.#.#.#.#.#", "..#...#...#...#.", "################"},
                                      {"################", "..#...#...#...#.", ".###.###.###.###", "..#...#...#...#.", "################"},
                                      {"################", "#.#.#.#.#.#.#.#.", ".#...#...#...#..", "#.#.#.#.#.#.#.#.", "################"}};
  constexpr Color WOVEN[] = {{0.25, 0.92, 1}, {1, 0.24, 0.36}, {0.72, 0.40, 1}};
  Pixels p{64, 3 * ROWS, std::vector<u8>(size_t(64 * 3 * ROWS * 4))};
  Random random(77);
  for (int y = 0; y < p.height; ++y)
    for (int x = 0; x < p.width; ++x) {
      const double r = random.real(), strong = random.real(0.45, 1);
      const int row = y % ROWS, hem = y / ROWS;
      Color c{0.5, 0.5, 0.7, 0};
      if (row < 5) c = WOVEN[hem].faded(HEMS[hem][row][x % 16] == '#' ? 1 : 0);
      else if (r > 0.80) c = {0.30, 0.62, 0.78, 0.55 * strong};
      else if (r > 0.62) c = {0.62, 0.40, 0.85, 0.55 * strong};
      else if (r > 0.58) c = {1, 0.70, 0.38, 0.8 * strong};
      for (int i = 0; i < 4; ++i) p.at(x, y)[i] = u8(255 * vec4(c)[i]);
    }
  return p;
}

Hem hem_of(const city::Tower& t, double chance) {
  const dvec2 way = t.at - Lands::CYBER;
  if (chance > 0.66) return Hem(int(chance * 300) % 3);
  return -way.y > std::abs(way.x) ? DIAMONDS : way.x > 0 ? ZIGZAG : CROSSES;
}
Color line_of(Hem hem) { return hem == ZIGZAG ? light(0x2de2ff, 0.85) : hem == DIAMONDS ? light(0xff2f45, 0.95) : light(0xa04bff, 1); }

/// Metres of wall as the chart's columns and rows; the hem ends at its top.
vec4 windows(double wide, double tall, double height, Hem hem, double shift) {
  return {float(wide), float(tall), float(shift), float(ROWS * hem + 5 - std::floor(height * tall / STOREY))};
}

/// A hall with chimneys that glow from within.
void foundry(Heap& heap, const city::Tower& t) {
  const vec3 size(2 * t.half.x, 15, 2 * t.half.y);
  heap.add("walls", block(size, 0.2));
  for (const float x : {-8.f, 0.f, 8.f}) {
    heap.add("steel", turned({{3.2f, 0}, {2.3f, 10}, {2.6f, 10.2f}, {2.6f, 11}, {0.01f, 11}}, 14), at({x, 14, 5}));
    heap.add("line", turned({{2.68f, 0}, {2.68f, 0.25f}}, 14, light(0xff7a2a, 1), false), at({x, 24.4f, 5}));
    heap.add("steel", block({5, 4, 12}, 0.3), at({x, 15, -6}));
    heap.add("line", block({3.6f, 0.2f, 10}, 0.02, light(0xff7a2a, 1)), at({x, 19, -6}));
  }
}
/// A drum of steps, and a mast over it.
void relay(Heap& heap, const city::Tower& t) {
  const float half = float(t.half.x);
  heap.add("walls", block({2 * half, 9, 2 * half}, 0.2));
  heap.add("walls", block({16, 8, 16}, 0.2), at({0, 9, 0}));
  heap.add("walls", block({9, 10, 9}, 0.2), at({0, 17, 0}));
  for (const vec2 step : {vec2(half, 9), {8, 17}, {4.5f, 27}})
    for (int i = 0; i < 4; ++i) {
      const mat4 edge = at(vec3(0, step.y, 0), i * PI / 2) * at({0, 0, step.x});
      heap.add("line", block({2 * step.x + 0.1f, 0.16f, 0.16f}, 0.02, light(0x2de2ff, 0.9)), edge);
    }
  heap.add("steel", turned({{0.9f, 0}, {0.25f, 14}, {0.01f, 14}}, 8), at({0, 27, 0}));
  for (const float y : {29.f, 32.f, 35.f}) heap.add("steel", turned({{0.2f, 0}, {2.2f, 0.7f}, {2.1f, 0.8f}, {0.2f, 0.2f}}, 16), at({0, y, 0}));
  heap.add("line", block({0.5f, 0.5f, 0.5f}, 0.1, light(0xff2f45, 1)), at({0, 41, 0}));
}
}  // namespace

void City::raise_towers() {
  looks["walls"] = Material("facade", {{"chart", std::make_shared<const Texture>(window_chart(), COLOUR | REPEATS)}});
  const city::Book book = city::read_book(scene.art.files);
  std::array<std::vector<Copy>, std::size(city::FORMS)> walls, lines;
  for (const city::Tower& t : towers) {
    const double chance = dice.real(), shift = double(dice.whole(0, 63));
    const Hem hem = hem_of(t, chance);
    const vec3 foot(t.at.x, Lands::CYBER_Y, t.at.y);
    if (t.tiers.empty()) {
      Heap heap;
      if (t.landmark == std::string_view("ex_cyber_foundry")) foundry(heap, t);
      else if (t.landmark) relay(heap, t);
      else heap.add("walls", block({2 * t.half.x, t.height, 2 * t.half.y}, 0.1));
      pieces.push_back(scene.add(heap.shape(scene.art, looks)));
      pieces.back().copies({Copy(at(foot), {}, windows(1, 1, t.landmark ? 15 : t.height, hem, shift))});
      continue;
    }
    for (const city::Tier& tier : t.tiers) {
      const mat4 m = at(foot + vec3(0, tier.y, 0), tier.quarter * PI / 2, vec3(tier.scale, tier.scale * city::TALL, tier.scale));
      const size_t form = size_t(tier.form);
      walls[form].push_back(Copy(m, {}, windows(tier.scale, tier.scale * city::TALL, book[form]->height, hem, shift)));
      lines[form].push_back(Copy(m, line_of(hem)));
    }
  }
  for (size_t i = 0; i < walls.size(); ++i) {
    if (walls[i].empty()) continue;
    const ModelPtr model = scene.art.model(std::string("assets/cyber/") + city::FORMS[i] + ".glb");
    for (const auto& [part, look, copies] : {std::tuple("walls", "walls", &walls[i]), {"lines", "line", &lines[i]}}) {
      pieces.push_back(scene.add(model->shape(part), looks[look]));
      pieces.back().copies(*copies);
      pieces.back().range(0, SEEN, 20);
    }
  }
}

namespace {
struct Face { vec3 out, across; float deep, wide; };
/// One of a tower's four sides, from its middle: how far it stands out and half its width.
Face face_of(int side, vec2 half) {
  const vec3 out = side == 0 ? vec3(1, 0, 0) : side == 1 ? vec3(-1, 0, 0) : side == 2 ? vec3(0, 0, 1) : vec3(0, 0, -1);
  return {out, {out.z, 0, -out.x}, side < 2 ? half.x : half.y, side < 2 ? half.y : half.x};
}
/// An upright pane; its uv run from `low` to `high`.
void pane(Mesh& m, vec3 foot, const Face& f, double wide, double tall, vec2 low, vec2 high, Color c = {}) {
  const vec3 aside = f.across * float(wide / 2), up(0, tall, 0);
  const u32 first = m.add(foot - aside, f.out, low, c);
  m.add(foot + aside, f.out, {high.x, low.y}, c), m.add(foot + aside + up, f.out, high, c), m.add(foot - aside + up, f.out, {low.x, high.y}, c);
  m.quad(first, first + 1, first + 2, first + 3);
}
/// A shop's sign as it stands out from a wall: its middle on the wall, and which word.
constexpr int SIGNS = 8, TERMINAL = 7;
vec2 sign_low(int which) { return {(float(which) + 0.02f) / SIGNS, 1}; }
vec2 sign_high(int which) { return {(float(which) + 0.98f) / SIGNS, 0}; }
void blade(Heap& heap, vec3 foot, const Face& f, int which) {
  constexpr double WIDE = 0.95, TALL = 4.4;
  const vec3 middle = foot + f.out * float(WIDE / 2 + 0.25);
  for (const float side : {-1.f, 1.f}) {
    const Face out{f.across * side, -f.out * side, 0, 0};
    pane(heap.meshes["signs"], middle + f.across * (side * 0.09f), out, WIDE, TALL, sign_low(which), sign_high(which));
  }
  heap.add("steel", block(abs(f.out * float(WIDE + 0.1) + f.across * 0.14f) + vec3(0, TALL + 0.1, 0), 0.03), at(middle - vec3(0, 0.05f, 0)));
  const vec3 bar = abs(f.out * 0.4f + f.across * 0.06f) + vec3(0, 0.06f, 0);
  for (const float up : {0.5f, 3.9f}) heap.add("steel", box(bar), at(foot + f.out * 0.15f + vec3(0, up, 0)));
}
/// Diamonds of light along a wall, as on a shirt's hem.
void hem(Mesh& m, vec3 foot, const Face& f, Color c) {
  constexpr float LONG = 0.85f, TALL = 0.42f;
  const int count = int(2 * f.wide / 1.15f);
  for (int i = 0; i < count; ++i) {
    const vec3 p = foot + f.across * (2 * f.wide * ((float(i) + 0.5f) / float(count) - 0.5f)), x = f.across * (LONG / 2), y(0, TALL / 2, 0);
    const u32 first = m.add(p - x, f.out, {0, 0}, c);
    m.add(p - y, f.out, {0, 0}, c), m.add(p + x, f.out, {0, 0}, c), m.add(p + y, f.out, {0, 0}, c);
    m.quad(first, first + 1, first + 2, first + 3);
  }
}
}  // namespace

/// Lit shops round the foot of each tower.
void City::raise_podiums() {
  Heap heap;
  for (const city::Tower& t : towers) {
    if (t.tiers.empty()) continue;
    const vec3 foot(t.at.x, Lands::CYBER_Y, t.at.y);
    const vec2 half = vec2(t.half) + 0.4f;
    const bool steel = dice.real() < 0.4, cyan = dice.real() < 0.5;
    heap.add(steel ? "plate" : "concrete", block({2 * half.x, city::PODIUM, 2 * half.y}, 0.12, {}, 0.5), at(foot));
    const std::string shop = phrase("shop%d", int(dice.whole(0, 5)));
    const Color rim = cyan ? light(0x2de2ff, 0.85) : light(0xb04bff, 0.95), row(sqr(double(dice.whole(0, 255)) / 255), 0, 0);
    for (int side = 0; side < 4; ++side) {
      const Face f = face_of(side, half);
      const float far = 2 * f.wide + 0.5f;
      const vec3 ledge = side < 2 ? vec3(0.22f, 0.16f, far) : vec3(far, 0.16f, 0.22f);
      heap.add("line", box(ledge), at(foot + f.out * (f.deep + 0.06f) + vec3(0, 8.9f, 0)), rim);
      pane(heap.meshes[shop], foot + f.out * (f.deep + 0.04f) + vec3(0, 0.1f, 0), f, 2 * f.wide - 0.5, 4.4, {0, 0}, {2 * f.wide - 0.5f, 4.4f}, row);
      hem(heap.meshes["line"], foot + f.out * (f.deep + 0.03f) + vec3(0, 8.2f, 0), f, rim * 0.7f);
      if (dice.real() >= 0.55) continue;
      const double aside = dice.real(-0.9, 0.9);
      const int sign = int(dice.whole(0, TERMINAL - 1));
      blade(heap, foot + f.out * f.deep + f.across * float(f.wide * aside) + vec3(0, 3.4f, 0), f, sign);
    }
  }
  put(heap);
}

void City::hang_screens() {
  struct Ad { const char* name; bool wide; };
  constexpr Ad ADS[] = {{"ad_drink", false}, {"ad_girl", false}, {"ad_corp", true}, {"ad_noodle", false}, {"ad_implant", true}, {"ad_koi", false}};
  for (size_t i = 0; i < std::size(ADS); ++i) {
    const PicturePtr picture = scene.art.picture(phrase("assets/cyber/ads/%s.jpg", ADS[i].name), COLOUR);
    looks[phrase("shop%d", i)] = Material("shopfront", {{"ad", picture}});
    looks[phrase("screen%d", i)] = Material("advert", {{"ad", picture}, {"seed", vec4(1.7f * float(i), 0, 0, 0)}});
  }
  Heap heap;
  for (const city::Tower& t : towers) {
    if (dice.real() > 0.6 || t.landmark) continue;
    const int which = int(dice.whole(0, 5)), side = int(dice.whole(0, 3));
    const double shorter = dice.real(5, 7.5), wide = ADS[which].wide ? shorter * 1.6 : shorter, tall = ADS[which].wide ? shorter : shorter * 1.6;
    const double up = std::min(std::max(7.0, t.height * dice.real(0.25, 0.6)), t.height - 0.6 * tall), aside = dice.real(-0.3, 0.3);
    const bool violet = dice.real() < 0.5;
    const Face f = face_of(side, vec2(t.half));
    const vec3 middle = vec3(t.at.x, Lands::CYBER_Y + up, t.at.y) + f.out * (f.deep + 0.9f) + f.across * float(aside * f.wide);
    pane(heap.meshes[phrase("screen%d", which)], middle - vec3(0, tall / 2, 0), f, wide, tall, {0, 0}, {1, 1});
    const vec3 frame = side < 2 ? vec3(0.4, tall + 0.5, wide + 0.5) : vec3(wide + 0.5, tall + 0.5, 0.4);
    heap.add("steel", block(frame, 0.04), at(middle - f.out * 0.25f - vec3(0, tall / 2 + 0.25, 0)));
    lamp(middle + f.out * 3.f, (violet ? Color(0.85, 0.45, 1) : Color(0.4, 0.9, 1)) * 14, 16);
  }
  put(heap);
}

/// Who found no plot lives in the rock round the city.
void City::hew_windows() {
  constexpr int QUARTERS = 26, COLUMNS = 11, ROWS_HIGH = 7;
  Heap heap;
  for (int q = 0; q < QUARTERS; ++q) {
    const double way = TAU * (q + dice.real(-0.3, 0.3)) / QUARTERS, foot = dice.real(6, 14), kind = dice.real();
    const Color hue = kind < 0.4 ? light(0x59f2ff, 0.5) : kind < 0.8 ? light(0xbf73ff, 0.6) : light(0xffb45c, 0.6);
    for (int column = 0; column < COLUMNS; ++column)
      for (int row = 0; row < ROWS_HIGH; ++row) {
        const double lit = dice.real(), angle = way + (column - COLUMNS / 2) * 0.0135, high = Lands::CYBER_Y + foot + 2.7 * row;
        const bool woven = row >= ROWS_HIGH - 2 ? (column + row) % 2 == 0 : lit < 0.42;
        const dvec2 out(std::sin(angle), std::cos(angle));
        double far = 150;
        const auto rock = [&] { const dvec2 p = Lands::CYBER + out * far; return ground.land_at(p.x, p.y); };
        while (far < 235 && rock() < high) far += 0.5;
        if (!woven || far >= 235 || Lands::near_pass(Lands::CYBER.x + out.x * far, Lands::CYBER.y + out.y * far, 24)) continue;
        const dvec2 p = Lands::CYBER + out * (far - 0.9);
        const Face inwards{vec3(-out.x, 0, -out.y), vec3(-out.y, 0, out.x), 0, 0};
        pane(heap.meshes["line"], vec3(p.x, high - 0.6, p.y), inwards, 1.1, 1.4, {0, 0}, {1, 1}, hue * (0.6 + 0.4 * lit));
      }
  }
  put(heap);
}
