#include "game/trials/crypt/screen/chests.h"
#include "engine/draw/particles.h"
#include "game/land/scenery/screen/forms.h"
#include "game/trials/crypt/crypt.h"

using namespace draw;
using forms::about, forms::at, forms::block;

namespace {
constexpr float WIDE = 0.92f, THICK = 0.58f, HIGH = 0.44f, LID = 0.20f, BAR = 0.035f;
constexpr double RISES = 1.1, OPENS = 0.9, PAUSE = 0.25;  // seconds
constexpr Color EDGE{0.10, 0.30, 1.0}, SIDE{0.008, 0.025, 0.09}, GOLD_LIGHT{1.0, 0.62, 0.20};

/// A box drawn by its edges, with the diamonds of the door on its front.
Mesh framed(vec3 size) {
  Mesh m = block(size, 0.01, SIDE);
  const vec3 half(size.x / 2, 0, size.z / 2);
  for (const float a : {-1.f, 1.f})
    for (const float b : {0.f, 1.f}) {
      m.join(block({size.x + BAR, BAR, BAR}, 0.005, EDGE), at({0, b * size.y - BAR / 2, a * half.z}));
      m.join(block({BAR, BAR, size.z + BAR}, 0.005, EDGE), at({a * half.x, b * size.y - BAR / 2, 0}));
      m.join(block({BAR, size.y, BAR}, 0.005, EDGE), at({a * half.x, 0, (2 * b - 1) * half.z}));
    }
  const mat4 on_its_tip = about({0, 0, 1}, PI / 4) * at({0, -0.055f, 0});
  for (const float x : {-0.3f, 0.f, 0.3f}) m.join(block({0.11f, 0.11f, 0.02f}, 0.005, EDGE), at({x, size.y / 2, half.z}) * on_its_tip);
  return m;
}
}  // namespace

CryptChests::CryptChests(Screen& s) : screen(s) {
  s.steps[Screen::AFTER_BODIES].add(Screen::NEAR, [this](double) { step(); });
}

void CryptChests::show(i64 count) {
  if (count == std::ssize(chests)) return;
  all = {};
  chests.clear(), lids.clear(), lights.clear();
  if (!count) return;
  since = screen.main.clock;
  sparkles = false;
  const CryptShape& cave = screen.main.world.ground.crypt;
  Art& art = screen.art;
  const Material light("plain added unlit shadowless", {{"tint", Color(2.6, 2.6, 2.6)}});
  const auto& box = art.once("crypt chest", [&](Art& a) { return a.shape(framed({WIDE, HIGH, THICK}), light); });
  const auto& lid = art.once("crypt chest's lid", [&](Art& a) { return a.shape(framed({WIDE, LID, THICK}), light); });
  all = screen.scene.add();
  for (i64 i = 0; i < count; ++i) {
    const dvec2 place = Crypt::chest(i, count);
    chests.push_back(all.add(box, {}, vec3(cave.world(place.x + 0.9, 0, place.y))));  // what was found lies before it
    chests.back().turn(PI);
    lids.push_back(chests.back().add(lid, {}, {0, HIGH, -THICK / 2}));
    lights.push_back(chests.back().lamp({0, HIGH + 0.5f, 0.2f}, {}, 5));
  }
  step();
}

void CryptChests::step() {
  if (chests.empty()) return;
  const double t = screen.main.clock - since, up = smoothstep(0, RISES, t), open = smoothstep(RISES + PAUSE, RISES + PAUSE + OPENS, t);
  for (size_t i = 0; i < chests.size(); ++i) {
    vec3 foot = chests[i].at();
    foot.y = float(screen.main.world.ground.crypt.floor + (up - 1) * (HIGH + LID));
    chests[i].place(foot);
    chests[i].turn(PI);
    lids[i].place(at({0, HIGH, -THICK / 2}) * about({1, 0, 0}, -1.9 * open) * at({0, 0, THICK / 2}));
    lights[i].light(GOLD_LIGHT * (9 * open), 5);
  }
  if (t < RISES + PAUSE || sparkles) return;
  sparkles = true;
  const Spray gold{.count = 30, .life = 1.6, .vary = 0.4, .stream = true,
                   .from = Spray::BOX, .extent = vec3(WIDE / 2 - 0.1f, 0.05f, THICK / 2 - 0.1f), .spread = 14, .speed = {0.25, 0.7},
                   .size = {0.025, 0.06}, .sizes = {1, 0},
                   .color = Color(2.6, 1.6, 0.5), .colors = {{1, 1, 1, 1}, {1, 0.7, 0.3, 0}}};
  for (const Thing& c : chests) screen.scene.let_out(gold, vec3(0, HIGH, 0), c);
}
