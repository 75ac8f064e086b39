// How the smiths stand at their anvils: their hammers' heads, fists and legs.
#include "engine/base/log.h"
#include "engine/draw/standing.h"
#include "game/hub/measure/screen/measured.h"
#include "game/hub/screen/screen.h"
#include "game/people/villagers/screen/villagers.h"

namespace {
constexpr double FACE = 0.79;  // of the anvil's top over its foot, in its own size
constexpr const char* LEGS[] = {"pelvis", "thigh_L", "shin_L", "foot_L", "toe_L", "thigh_R", "shin_R", "foot_R", "toe_R"};

std::string point(const vec3& p) { return phrase("(%.3f, %.3f, %.3f)", p.x, p.y, p.z); }

/// The corner of a tool's meshes that lies farthest from the hand.
vec3 head_of(Screen& screen, draw::Thing tool, const vec3& hand) {
  vec3 farthest = hand;
  for (const draw::Standing& s : screen.scene.standing()) {
    if (!(s.thing == tool) && !(s.on == tool)) continue;
    const mat4 at = s.thing.whole();
    for (const draw::Shape::Part& part : s.shape->levels[0].parts)
      for (const draw::Corner& c : part.mesh.corners)
        if (const vec3 p = vec3(at * vec4(c.place, 1)); distance(p, hand) > distance(farthest, hand)) farthest = p;
  }
  return farthest;
}
}  // namespace

void tell_smiths(Screen& screen) {
  for (const Person& p : PEOPLE) {
    Smith* smith = screen.villagers->at_work<Smith>(p.id);
    draw::Figure* body = screen.villagers->body(p.id);
    if (!smith || !body) continue;
    const World& world = screen.main.world;
    const vec3 hand = body->at("hand_R"), head = head_of(screen, smith->tool(), hand), target = Villagers::iron(p, world);
    const auto local = [&](const vec3& v) { return point(Villagers::at_anvil(p, world, v)); };
    say("AUTOTEST hammer %s head %s hand %s anvil-local head %s (face top y %.3f)", p.id, point(head), point(hand), local(head), FACE);
    if (smith->swings()) say("AUTOTEST fist %s %s anvil-local %s target %s dist %.3f", p.id, point(hand), local(hand), point(target), distance(hand, target));
    std::string legs;
    for (const char* bone : LEGS) {
      const vec3 at = vec3(body->bone(bone)[3]);  // against his feet; z lies ahead
      legs += phrase("%s%s y%.2f f%.2f", legs.empty() ? "" : ", ", bone, at.y, at.z);
    }
    say("AUTOTEST legs %s %s", p.id, legs);
  }
}
