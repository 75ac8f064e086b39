#include "game/trials/seasons/screen/season_view.h"
#include "engine/base/random.h"
#include "game/land/district/place.h"
#include "game/land/places/closed.h"
#include "game/land/scenery/screen/marches.h"
#include "game/land/scenery/screen/quality.h"
#include "game/land/scenery/screen/scenery.h"
#include "game/ui/maps/screen/maps.h"

namespace {
constexpr double TURNS = 30;      // seconds in which one season gives way to the next
constexpr i64 COLOURS = 20;       // frames
constexpr int WEIGHTS[] = {0, 2, 3, 1};  // of winter, spring, summer and autumn, in the order of looks

/// What falls or flies. `wind`: metres a second, and how many of them it sways; `room`: of the box about the eye, and half its own size.
struct Fall {
  enum Look { SOFT, LEAF, SPARK };
  int count, few;                 // few: where pictures must be light
  int weight;                     // whose it is
  Look look;
  vec4 wind, room;
  Color tint, other;
};
enum Sort { SNOW, LEAVES, PETALS, FLIES, MOTES };
const Fall FALLS[] = {
    {750, 260, 0, Fall::SOFT, {0.35, -1.15, 0.15, 0.35}, {20, 9, 20, 0.042}, {1, 1.04, 1.12}, {1, 1.04, 1.12}},
    {120, 50, 1, Fall::LEAF, {0.55, -0.75, 0.2, 0.7}, {24, 9, 24, 0.09}, {0.95, 0.42, 0.07}, {0.85, 0.62, 0.10}},
    {180, 70, 2, Fall::LEAF, {0.45, -0.5, 0.2, 0.6}, {22, 8, 22, 0.055}, {1, 0.62, 0.72}, {1, 0.93, 0.94}},
    {70, 30, 3, Fall::SPARK, {0.02, 0, 0.03, 1.2}, {30, 4, 30, 0.11}, {1.6, 2.3, 0.5}, {2.2, 2, 0.5}},
    {60, 25, 3, Fall::SOFT, {0.06, 0.02, 0.04, 0.6}, {18, 5, 18, 0.016}, {1.5, 1.35, 0.9, 0.7}, {1.3, 1.25, 1, 0.7}},
};
}  // namespace

SeasonView::SeasonView(Screen& s) : s(s), folk(s.main.args) {
  s.maps->lines.add(Maps::SEASON, [this] {
    const Season& now = SEASONS[season_on(folk.now())];
    return Maps::Line{this->s.ui.t(now.name) + "  ·  " + this->s.ui.t(now.brings), now.color, 10};
  });
  s.steps[Screen::AFTER_CAMERA].add([this](double dt) { if (this->s.scenery && this->s.scenery->woods && this->s.scenery->light) step(dt); });
}

void SeasonView::step(double dt) {
  vec4 wanted(0);
  wanted[WEIGHTS[season_on(folk.now())]] = 1;
  weights += (wanted - weights) * float(begun ? std::min(1.0, dt / TURNS) : 1);
  const Lights& now = s.scenery->light->now;
  const bool away = s.player && copy_at(dvec3(s.drawn_at));  // a raid's clearing and the expeditions' groves are always green
  const double mild = std::max({now.jungle, now.cyber, double(away)});
  if (frames++ % COLOURS == 0 || std::abs(mild - warm) > 0.1) colour_land(mild);
  begun = true;
  let_fall(dt);
}

/// No snow lies in the jungle, nor in Cybercity.
void SeasonView::colour_land(double mild) {
  warm = mild;
  vec4 lies = weights;
  lies.x *= float(1 - mild);
  s.art.looks.share("season", lies);
  s.scenery->woods->season_trees(lies.x, lies.y, lies.z, lies.w);
}

bool SeasonView::sheltered(const vec3& at) const { return s.scenery->light->rooms.first(at) || Lands::in_tunnel(at.x, at.z) || district::in_void(at.x, at.z); }

void SeasonView::let_fall(double dt) {
  const vec3 eye = s.view.camera.at, about = s.player ? s.drawn_at : eye - vec3(0, 2.5f, 0);
  const Lights& now = s.scenery->light->now;
  open = toward(open, sheltered(eye) || sheltered(about + vec3(0, 1, 0)) || now.cyber > 0.5 ? 0 : 1, dt);
  const vec3 foot(mix(eye.x, about.x, 0.5f), about.y - 0.5f, mix(eye.z, about.z, 0.5f));
  vec4 felt = mix(weights, vec4(0, 0, 0, 1), float(now.jungle));  // it is always summer in the jungle
  const double eternal = Marches::contains(about.x, about.z)
                             ? marches::soil(dvec2(about.x, about.z) - Marches::CENTER, about.y).snow
                             : s.main.world.ground.region(FROST, about.x, about.z);
  felt = mix(felt, vec4(felt.x, 0, 0, 0), float(smoothstep(0.1, 0.5, eternal)));  // nothing grows there that could fall
  for (size_t i = 0; i < std::size(FALLS); ++i) {
    const double there = open * felt[FALLS[i].weight] * (i == FLIES ? smoothstep(0.4, 0.8, now.night) : i == MOTES ? 1 - smoothstep(0.1, 0.4, now.night) : 1);
    show(i, there, foot + vec3(0, FALLS[i].room.y / 2, 0));
  }
}

void SeasonView::show(size_t sort, double share, const vec3& middle) {
  if (share < 0.01 && falling.empty()) return;
  falling.resize(std::size(FALLS));
  Falling& f = falling[sort];
  if (share < 0.01) return f.piece.show(false);
  if (!f.piece) {
    const Fall& row = FALLS[sort];
    Random random(u64(77 + sort));
    draw::Mesh mesh;
    const int count = s.ui.light() || s.picture->phone_safe ? row.few : row.count;
    for (int i = 0; i < count; ++i) {
      const double x = random.real(-0.5, 0.5), y = random.real(-0.5, 0.5), z = random.real(-0.5, 0.5), one = random.real(), two = random.real();
      const vec3 at = vec3(float(x), float(y), float(z)) * vec3(row.room);
      u32 corners[4];
      for (int c = 0; c < 4; ++c) corners[c] = mesh.add(at, {0, 1, 0}, vec2(c == 1 || c == 2, c > 1), Color(one * one, two * two, 0));
      mesh.quad(corners[0], corners[1], corners[2], corners[3]);
    }
    f.look = draw::Material(row.look == Fall::SPARK ? "season_fall added" : "season_fall",
                            {{"wind", row.wind}, {"room", row.room}, {"tint", row.tint}, {"other", row.other}, {"sort", double(row.look)}});
    f.piece = s.scene.add(s.art.shape(mesh, f.look));
  }
  f.piece.show(true);
  f.piece.place(middle);
  f.look.set({"share", share});
}
