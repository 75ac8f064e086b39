#include "game/people/companions/screen/companions.h"
#include "engine/draw/figure.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/mounts.h"
#include "game/people/player/screen/seen.h"

namespace {
constexpr double RUN_PACE = 5.5, WALK_PACE = 1.8;  // metres a second at which its clips fit the ground
constexpr double LOST = 25;                        // metres from which a pet is put beside its owner
constexpr Color SPECTRAL{0.45, 0.75, 1};
constexpr double SEEN = 0.85;  // how much a pet covers of what lies behind: small as it is, it is seen by day, too
constexpr Color PET_TINTS[] = {{1, 0.78, 0.3}, {0.72, 0.4, 1}, {1, 0.35, 0.2}};

draw::Material ghost(const Color& c, double k, double body = 0.42) {
  const Color light = Vfx::linear(c) * k;
  return draw::Material("ghost", {{"tint", Color(light.r, light.g, light.b, 0.85)}, {"body", body}});
}
draw::Material metal(Color c, double rough) { return draw::Material("plain", {{"tint", c}, {"matter", vec4(float(rough), 0.8f, 0.5f, 0)}}); }
draw::Material shining(Color c) { return draw::Material("plain unlit shadowless", {{"tint", c}}); }
/// So many metres to his left and behind him.
vec3 beside(const Player& p, vec3 at, double left, double behind) {
  const vec3 ahead = facing_of(p.motion.facing);
  return at + vec3(ahead.z, 0, -ahead.x) * float(left) - ahead * float(behind);
}

// ---- what they share

/// A body on bones of its own, there once its files have been read.
class Beast {
 public:
  /// `outfit`: worn in place of the model's own shapes.
  Beast(draw::Scene& scene, std::string model, double scale, std::string outfit = {})
      : scene(scene), model(std::move(model)), outfit(std::move(outfit)), scale(scale) {}
  /// True once it is there; `made` dresses it then.
  bool ready(const std::function<void(draw::Figure&)>& made);
  void play(const std::string& clip, double rate, double blend = 0.15);
  void stand(vec3 at, double facing, double slope = 0);
  draw::Figure* operator->() { return figure.get(); }

 private:
  draw::Scene& scene;
  const std::string model, outfit;
  const double scale;
  std::unique_ptr<draw::Figure> figure;
};

/// Goes to a place beside its owner: a spectral beast, a slime, a drone, an imp.
class Follower : public Companion {
 public:
  explicit Follower(const World& world) : world(world) {}

 protected:
  /// One step towards `goal`; gives how far away it was, level.
  double go(vec3 goal, double speed, double dt);
  double ground(const vec3& owner) const;  // under it; its owner's height where he stands on something else
  const World& world;
  vec3 at{0};
  double facing = 0;
};

bool Beast::ready(const std::function<void(draw::Figure&)>& made) {
  if (figure) return true;
  const draw::ModelPtr bones = scene.art.soon(model), clothes = outfit.empty() ? nullptr : scene.art.soon(outfit);
  if (!bones || (!outfit.empty() && !clothes)) return false;
  figure = std::make_unique<draw::Figure>(scene, bones, !clothes, __FILE__);
  if (clothes) for (const auto& part : clothes->parts) figure->wear(clothes, part.name);
  figure->thing.scale(scale);
  figure->play("idle", 0);
  made(*figure);
  return true;
}
void Beast::play(const std::string& clip, double rate, double blend) {
  figure->play(clip, blend, clip != "bite");
  figure->rate = rate;
}
void Beast::stand(vec3 at, double facing, double slope) {
  figure->thing.place(at);
  figure->thing.turn(glm::angleAxis(float(facing), vec3(0, 1, 0)) * glm::angleAxis(float(slope), vec3(1, 0, 0)));
}

double Follower::go(vec3 goal, double speed, double dt) {
  const vec3 way = (goal - at) * vec3(1, 0, 1);
  const double far = length(way);
  if (far < 1e-3) return far;
  at += way * float(std::min(far, speed * dt) / far);
  facing += turn_to(facing, ::facing(way)) * std::min(1.0, 10 * dt);
  return far;
}
double Follower::ground(const vec3& owner) const {
  const double under = world.ground.height_at(at.x, at.z);
  return std::abs(under - owner.y) > 1.5 ? owner.y : under;
}

// ---- mounts

class Steed : public Companion {
 public:
  Steed(Screen& s, const MountRow& row, int coat)
      : row(row), world(s.main.world), coat(coat), beast(s.scene, is("mbear") ? "assets/monsters/bear.glb" : "assets/wolf.glb", 0.8) {}

  void step(Player& rider, vec3 at, double dt) override {
    if (!beast.ready([this](draw::Figure& f) { clothe(f.thing); })) return;
    rider.pockets.of<Reported>().seat = row.seat;
    const double moved = level_distance(at, before) / std::max(dt, 0.001);
    before = at;
    pace += ((moved > 40 ? pace : moved) - pace) * (1 - std::exp(-6 * dt));
    const bool ran = beast->playing() == "run", went = ran || beast->playing() == "walk";
    if (pace > (ran ? 1.6 : 2.6)) beast.play("run", clamp(pace / RUN_PACE, 0.7, 2.2), 0.2);
    else if (pace > (went ? 0.25 : 0.6)) beast.play("walk", clamp(pace / WALK_PACE, 0.6, 1.6), 0.2);
    else beast.play("idle", 1, 0.2);
    facing = turned ? facing + turn_to(facing, rider.motion.facing) * std::min(1.0, 14 * dt) : rider.motion.facing;
    turned = true;
    slope += (world.ground.slope_along(at, facing, 0.7) - slope) * std::min(1.0, 6 * dt);
    beast.stand(at, facing, slope);
    beast->advance(dt);
  }

 private:
  bool is(std::string_view kind) const { return std::string_view(row.key).starts_with(kind); }
  void clothe(draw::Thing t) const {
    if (const draw::Material bought = mount_coat(coat)) t.overlay(1, bought);
    else if (is("mwolf_w")) t.tint(Color(3.2, 3.2, 3.6));
    else if (is("mbear_g")) t.wear(draw::Material("plain two_sided", {{"tint", Color(6, 5.2, 2.4)}, {"matter", vec4(0.42f, 0.7f, 0.5f, 0)}}));
    else if (is("mwolf_s")) t.wear(ghost({0.35, 0.75, 1}, 1.4));
  }

  const MountRow& row;
  const World& world;
  const int coat;
  Beast beast;
  vec3 before{0};
  double pace = 0, facing = 0, slope = 0;
  bool turned = false;
};

class Board : public Companion {
 public:
  explicit Board(Screen& s) : row(*find_mount("hover")), root(s.scene.add()) {
    root.alive();
    board = root.add(s.art.once("neon board", make));
    board.lamp(vec3(0, -0.2f, 0), Vfx::linear({0.7, 0.45, 1}) * 3, 4);
  }
  void step(Player& rider, vec3 at, double dt) override {
    clock += dt;
    const double bob = 0.05 * std::sin(3 * clock);
    rider.pockets.of<Reported>().seat = row.seat + bob;
    facing = clock > dt ? facing + turn_to(facing, rider.motion.facing) * std::min(1.0, 14 * dt) : rider.motion.facing;
    root.place(at);
    root.turn(facing);
    board.place(vec3(0, float(0.3 + bob), 0));
  }

 private:
  static draw::ShapePtr make(draw::Art& art) {
    draw::Mesh jets, edges;
    for (const float side : {-1.f, 1.f}) {
      jets.join(draw::torus(0.12, 0.2, 24, 8), glm::translate(mat4(1), vec3(0, -0.07f, 0.6f * side)));
      edges.join(draw::box({0.04f, 0.09f, 1.72f}), glm::translate(mat4(1), vec3(0.35f * side, 0, 0)));
    }
    std::vector<draw::Shape::Level> levels(1);
    levels[0].parts = {
        {draw::box({0.7f, 0.08f, 1.7f}), metal({0.02, 0.02, 0.04}, 0.2)},
        {std::move(jets), shining({1.4, 0.35, 2.2})},
        {std::move(edges), shining({0.16, 1.8, 1.8})},
    };
    return art.shape(std::move(levels), "neon board");
  }
  const MountRow& row;
  draw::Piece root;
  draw::Thing board;
  double clock = 0, facing = 0;
};

// ---- pets

class PetBase : public Follower {
 public:
  PetBase(Screen& s, vec3 from) : Follower(s.main.world), lights(s.fight->vfx.lights) { at = from; }
  void step(Player& owner, vec3 his, double dt) final {
    clock += dt;
    const vec3 goal = beside(owner, his, 1.1, 0.9);
    const double far = level_distance(at, goal);
    if (far > LOST) at = goal;
    else if (far > 0.3) go(goal, far > 1.5 ? 1.25 * Motion::SPEED : 2.5, dt);
    const double under = ground(his);
    show(under, far, dt);
    lights.shade({at.x, under, at.z}, 0.9);
  }

 protected:
  virtual void show(double ground, double far, double dt) = 0;
  Radiance& lights;
  double clock = 0;
};

/// A fox or a wolf of blue light; the tower's imp floats.
class SpectralPet : public PetBase {
 public:
  SpectralPet(Screen& s, vec3 from, const std::string& key, const Color* tint)
      : PetBase(s, from), imp(key == "imp"), beast(beast_of(s.scene, key)),
        light(ghost(tint ? *tint : imp ? Color(1, 0.45, 0.3) : SPECTRAL, 1.5, SEEN)) {}

 private:
  static Beast beast_of(draw::Scene& scene, const std::string& key) {
    if (key == "imp") return Beast(scene, "assets/warrior.glb", 0.34, "assets/outfits/set_m_demon.glb");
    if (key == "fox") return Beast(scene, "assets/monsters/fox.glb", 0.22);
    return Beast(scene, "assets/wolf.glb", 0.26);
  }
  void show(double ground, double far, double dt) override {
    const auto made = [this](draw::Figure& f) {
      f.thing.wear(light);
      f.thing.shadow(draw::Shadow::NONE);
      if (imp) f.thing.lamp(vec3(0, 1.4f, 0), {0.9, 0.3, 0.1}, 3.5);
    };
    if (!beast.ready(made)) return;
    beast.play(far > 2 ? "run" : far > 0.3 ? "walk" : "idle", 1);
    beast.stand({at.x, ground + (imp ? 0.9 + 0.12 * std::sin(3 * clock) : 0), at.z}, facing);
    beast->advance(dt);
  }
  const bool imp;
  Beast beast;
  const draw::Material light;
};

class SlimePet : public PetBase {
 public:
  SlimePet(Screen& s, vec3 from, const Color* tint) : PetBase(s, from), body(s.scene.add(s.art.once("small slime", make))) {
    const Color c = tint ? *tint : SPECTRAL;
    body.alive();
    body.tint(Vfx::linear({0.8 * c.r, 0.85 * c.g, c.b}));
  }

 private:
  static draw::ShapePtr make(draw::Art& art) { return art.shape(draw::sphere(0.28, 0.4, 24, 12), draw::Material("jelly")); }
  void show(double ground, double far, double) override {
    const bool goes = far > 0.3;
    const double h = std::abs(std::sin(clock * (goes ? 9 : 3)));
    body.place(vec3(at.x, float(ground + 0.2 + h * (goes ? 0.35 : 0.08)), at.z));
    body.scale(vec3(float(1 + 0.2 * (1 - h)), float(0.8 + 0.3 * h), float(1 + 0.2 * (1 - h))));
    body.turn(facing);
  }
  draw::Piece body;
};

class DronePet : public PetBase {
 public:
  DronePet(Screen& s, vec3 from, const Color* tint) : PetBase(s, from), body(s.scene.add(s.art.once("small drone", make))) {
    body.alive();
    const Color c = Vfx::linear(tint ? *tint : Color(0.8, 0.4, 1)) * 2;
    for (const float x : {-0.2f, 0.2f})
      for (const float z : {-0.2f, 0.2f}) {
        rotors.push_back(body.add(s.art.once("small rotor", make_rotor), {}, vec3(x, 0.06f, z)));
        rotors.back().tint(c);
      }
    body.lamp(vec3(0, -0.1f, 0.1f), Vfx::linear({0.6, 0.5, 1}) * 3, 6);
  }

 private:
  static draw::ShapePtr make_rotor(draw::Art& art) { return art.shape(draw::box({0.18f, 0.008f, 0.03f}), shining({1, 1, 1})); }
  static draw::ShapePtr make(draw::Art& art) {
    draw::Mesh eye;
    eye.join(draw::sphere(0.045, 0.09, 12, 8), glm::translate(mat4(1), vec3(0, -0.02f, 0.15f)));
    std::vector<draw::Shape::Level> levels(1);
    levels[0].parts = {{draw::box({0.28f, 0.1f, 0.28f}), metal({0.05, 0.05, 0.07}, 0.25)}, {std::move(eye), shining({0.2, 2, 2})}};
    return art.shape(std::move(levels), "small drone");
  }
  void show(double ground, double, double) override {
    body.place(vec3(at.x, float(ground + 2.1 + 0.12 * std::sin(2 * clock)), at.z));
    body.turn(facing);
    for (draw::Thing& r : rotors) r.turn(40 * clock);
  }
  draw::Piece body;
  std::vector<draw::Thing> rotors;
};
}  // namespace

draw::Material mount_coat(int coat) {
  constexpr struct { Color glow; double flicker, darken, edge; } COATS[] = {
      {{0.3, 0.95, 1}, 0, 0.25, 1.2}, {{1, 0.45, 0.12}, 1, 0.2, 1}, {{0.62, 0.35, 1}, 0, 0.72, 1.6}};
  if (coat < 1 || coat > int(std::size(COATS))) return {};
  const auto& c = COATS[coat - 1];
  return draw::Material("coat", {{"glow", Vfx::linear(c.glow)}, {"flicker", c.flicker}, {"darken", c.darken}, {"rim", c.edge}});
}
draw::Material pet_light(int tint) { return ghost(tint > 0 && tint <= int(std::size(PET_TINTS)) ? PET_TINTS[tint - 1] : SPECTRAL, 1.5, SEEN); }

std::unique_ptr<Companion> make_mount(Screen& s, const std::string& key, int coat) {
  const MountRow* row = find_mount(key);
  if (!row) return {};
  if (key == "hover") return std::make_unique<Board>(s);
  return std::make_unique<Steed>(s, *row, coat);
}
std::unique_ptr<Companion> make_pet(Screen& s, const std::string& key, int tint, vec3 at) {
  const Color* color = tint > 0 && tint <= int(std::size(PET_TINTS)) ? &PET_TINTS[tint - 1] : nullptr;
  if (key == "slime") return std::make_unique<SlimePet>(s, at, color);
  if (key == "drone") return std::make_unique<DronePet>(s, at, color);
  return std::make_unique<SpectralPet>(s, at, key, color);
}
