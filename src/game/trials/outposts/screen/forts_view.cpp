#include "game/trials/outposts/screen/forts_view.h"
#include "engine/base/log.h"
#include "engine/draw/model.h"
#include "engine/draw/particles.h"
#include "engine/files/program.h"
#include "game/land/district/place.h"
#include "game/land/places/outposts/towers.h"
#include "game/land/scenery/screen/forms.h"
#include "game/people/player/player.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/maps/screen/maps.h"
#include "game/ui/tracker/screen/tracker.h"

namespace {
constexpr Color FREE{0.9, 0.9, 0.86}, UNDYED{0.85, 0.85, 0.82};
constexpr const char* TOWER = "assets/outposts/o_fort.glb";
constexpr double SEEN = 420, RING_SEEN = 160, NEAR = outposts::RING + 14;       // metres
constexpr double POLE = 12, ASIDE = 6.6, FLAG_AT = 10.2;                        // the flag's middle
constexpr vec2 FLAG{2.4f, 3.4f};
constexpr int GRAIN = 8;                                                        // its parts each way

/// Beside its pole, which stands at its right as one comes from the village.
draw::Mesh flag() {
  draw::Mesh m;
  m.join(draw::plane(FLAG, GRAIN, GRAIN), mat4(vec4(-1, 0, 0, 0), vec4(0, 0, 1, 0), vec4(0, -1, 0, 0), vec4(-FLAG.x / 2, FLAG_AT, 0, 1)));
  return m;
}
/// A thin ring that lies on the land.
draw::Mesh ring(const Ground& ground, const vec3& at) {
  constexpr u32 PARTS = 96;
  draw::Mesh m;
  for (u32 i = 0; i <= PARTS; ++i)
    for (const double far : {outposts::RING - 0.25, outposts::RING}) {
      const double turn = TAU * i / PARTS, x = far * std::sin(turn), z = far * std::cos(turn);
      m.add(vec3(x, ground.height_at(at.x + x, at.z + z) - at.y + 0.25, z));
    }
  for (u32 i = 0; i < PARTS; ++i)
    if (std::abs(m.corners[2 * i + 1].place.y) < 6) m.quad(2 * i, 2 * i + 1, 2 * i + 3, 2 * i + 2);  // who stands higher doesn't count
  return m;
}
/// Over the fire at which they cook, higher than the tower: somebody is at home there.
draw::Spray smoke() {
  return {.material = draw::Material("puff"), .count = 40, .life = 15, .vary = 0.2, .stream = true, .settled = true,
          .spread = 5, .speed = {1.1, 1.4}, .pull = {0.03f, -0.01f, 0.015f}, .swirl = 0.15,
          .size = {0.7, 1.0}, .sizes = {0.6, 1.8, 3, 4.2, 5.5},
          .color = {0.16, 0.155, 0.15, 0.75},
          .colors = {{1, 1, 1, 0.6}, {1, 1, 1, 1}, {1.2, 1.2, 1.2, 0.7}, {1.5, 1.5, 1.5, 0.35}, {1.8, 1.8, 1.8, 0}},
          .angle = {0, 360}, .spin = {-12, 12}};
}
}  // namespace

FortsView::FortsView(Screen& s) : screen(s), place(s.scene.add()), forts(s, [this](const s_outposts*) { if (stand) paint(); }) {
  s.steps[Screen::AFTER_BODIES].add(Screen::NEAR, [this](double) { step(); });
  s.maps->marks.add(Maps::FORTS, [this](MapView& map) { if (map.shows(maps::VALLEY)) mark(map); });
  s.guide->goals.add(Guide::EVENTS, [this](Guide::Goals& goals) {
    for (size_t i = 0; i < COUNT; ++i)
      if (const s_outposts::View* f = view(i); f && f->contested)
        goals.push_back({
            .id = "fort" + std::to_string(i),
            .name = phrase("%s - DISPUTAT", outposts::SITES[i].name),
            .at = outposts::SITES[i].at,
            .arrived = outposts::RING,
        });
  });
  s.tracker->tell.add(Tracker::FORT, [this](Tracker::Lines& lines) {
    const Player* me = screen.player;
    for (size_t i = 0; me && i < COUNT; ++i) {
      const s_outposts::View* f = view(i);
      if (!f || level_distance(me->position(), outposts::SITES[i].at) > NEAR) continue;
      lines.push_back({"⚑", told(i, *f), f->guild ? f->color.toward(WHITE, 0.3) : FREE});
      return;
    }
  });
}

// ---- in the world

void FortsView::step() {
  if (!stand) {
    if (!comes) comes = screen.main.files.bring("outposts.tar");
    if (!comes->here()) return;
    if (const draw::ModelPtr tower = screen.art.soon(TOWER)) raise(tower);
    return;
  }
  const vec3 eye = screen.view.camera.at;
  place.show(eye.x > district::CUT_X + 94 || !district::in_band(eye.z));  // from deep in District 77 nobody sees them
  for (size_t i = 0; i < COUNT; ++i)
    if (const s_outposts::View* f = view(i); f && (f->contested || f->progress > 0)) {
      const Color color = f->guild ? f->color : UNDYED;
      looks[i].ring.set({"tint", color.faded(0.4 + 0.4 * std::sin(6 * screen.main.clock))});
    }
}

void FortsView::raise(const draw::ModelPtr& tower) {
  const Ground& ground = screen.main.world.ground;
  const draw::PicturePtr linen = screen.art.picture("assets/outposts/flag.jpg", draw::COLOUR);
  const draw::ShapePtr cloth = screen.art.shape(flag(), draw::Material("flag", {{"color", linen}}));
  const draw::ShapePtr pole = screen.art.shape(
      draw::cone(0.07, 0.1, POLE, 10),
      draw::Material("plain", {{"tint", forms::light(0x3b3936)}, {"matter", vec4(0.45f, 0.8f, 0.5f, 0)}}));
  const auto all = outposts::towers(ground);
  const auto fires = outposts::hearths(ground);  // the village's first
  std::vector<draw::Copy> towers, poles;
  for (size_t i = 0; i < COUNT; ++i) {
    const vec3 foot(all[i].foot);
    const mat4 at = forms::at(foot, all[i].turn);
    towers.emplace_back(at * forms::at(vec3(0), 0, vec3(1.4f)));
    const auto beside = [&](double x) { return vec3(at * vec4(float(x), 0, 0, 1)); };
    const vec3 left = beside(-ASIDE);
    const bool other = !outposts::level(ground, outposts::SITES[i].at, {left.x, left.z});  // a rock stands there
    const vec3 stands = ground.on_ground(other ? beside(ASIDE) : left, 0);
    poles.emplace_back(forms::at(stands + vec3(0, float(POLE / 2), 0)));
    looks[i] = {draw::Material("flag", {{"color", linen}}), draw::Material("plain unlit blended two_sided shadowless")};
    draw::Thing waves = place.add(cloth, looks[i].flag, stands);
    waves.turn(all[i].turn + (other ? PI : 0));
    waves.range(0, SEEN, 20);
    place.add(screen.art.shape(ring(ground, foot)), looks[i].ring, foot).range(0, RING_SEEN, 20);
    if (!screen.ui.light()) screen.scene.let_out(smoke(), ground.on_ground(vec3(fires[i + 1].x, 0, fires[i + 1].y), 1.2), place);
  }
  for (const auto& [shape, copies] : {std::pair(tower->shape(), towers), std::pair(pole, poles)}) {
    draw::Thing t = place.add(shape);
    t.copies(copies);
    t.range(0, SEEN, 20);
    t.set({"open", 1});
  }
  say("STATIC outposts { \"sources\": %d, \"batches\": 2 }", towers.size() + poles.size());
  stand = true;
  paint();
}

void FortsView::paint() {
  for (size_t i = 0; i < COUNT; ++i) {
    const s_outposts::View* f = view(i);
    const Color color = f && f->guild ? f->color : UNDYED;
    looks[i].flag.set({"tint", color});
    looks[i].ring.set({"tint", color.faded(0.65)});
  }
}

// ---- in words

void FortsView::mark(MapView& map) const {
  for (size_t i = 0; i < COUNT; ++i) {
    const s_outposts::View* f = view(i);
    if (!map.sees(outposts::SITES[i].at)) continue;
    const vec2 at = map.at(outposts::SITES[i].at);
    map.sign(at, "⚑", map.size(16, 12), f && f->guild ? f->color : FREE, 5);
    map.take({at.x - 7, at.y - 8, 14, 14});  // places' names keep off it
  }
}

std::string FortsView::told(size_t i, const s_outposts::View& f) const {
  std::string text = f.guild ? phrase("%s - [%s]", outposts::SITES[i].name, f.tag) : phrase("%s - liber", outposts::SITES[i].name);
  const double shield = f.shield - forts.age();
  if (f.contested) text = phrase("%s - DISPUTAT", text);
  else if (f.progress > 0) text = phrase("%s - [%s] cucerește %d%%", text, f.by, whole(f.progress * 100));
  else if (shield > 0) text = phrase("%s - protejat %d min", text, whole(shield / 60) + 1);
  if (screen.maps->channel > 1) text = phrase("%s - se cucerește pe CH1 (F9)", text);
  return text;
}
