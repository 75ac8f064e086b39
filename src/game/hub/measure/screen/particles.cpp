// Particles and lights: who lets them out, and how many.
#include <map>
#include "engine/base/log.h"
#include "engine/draw/standing.h"
#include "game/hub/measure/screen/measured.h"
#include "game/hub/screen/screen.h"

void tell_particles(Screen& screen) {
  // near begins far beyond the world and far at 0, so the first source sets both.
  struct Group { i64 count = 0, amount = 0, live = 0; double near = 1e9, far = 0; };
  std::map<std::string, Group> groups;
  for (const draw::Spraying& s : screen.scene.sprays()) {
    // Sources that are off get a group of their own, so in a group live is either 0 or equal to n.
    // The brackets are needed, or the maker's name would be added only to the second choice.
    Group& g = groups[(s.on ? "" : "(off) ") + s.maker];
    const double away = distance(s.at, screen.view.camera.at);
    ++g.count;
    g.amount += s.amount;
    g.live += s.on;
    g.near = std::min(g.near, away);
    g.far = std::max(g.far, away);
  }
  for (const auto& [maker, g] : groups) say("PARTICLES %-34s n=%d amount=%d live=%d near=%.0fm far=%.0fm", maker, g.count, g.amount, g.live, g.near, g.far);
}

static bool is_text(const draw::Material& m) { return m.look().starts_with("label") || m.look().starts_with("letters"); }

void tell_effects(Screen& screen) {
  i64 sprays = 0, amount = 0, labels = 0, meshes = 0;
  // Only those that are on count here, while tell_particles lists the others too.
  for (const draw::Spraying& s : screen.scene.sprays()) if (s.on) ++sprays, amount += s.amount;
  for (const draw::Standing& s : screen.scene.standing()) {
    if (!s.shown) continue;
    // Adds one at most for each thing, however many of its materials are text.
    labels += std::any_of(s.worn.begin(), s.worn.end(), is_text);
    meshes += s.maker.starts_with("effects/");
  }
  const vec3 sun = screen.scene.air.sun_light;
  // One channel above zero is enough: a light of (0, 0, 0.1) still counts as a sun.
  const bool sun_shines = std::max({sun.x, sun.y, sun.z}) > 0;
  const Map counts{
      {"cpu_parts", sprays},
      {"part_amount", amount},
      {"lights_sun", i64(sun_shines)},
      {"lights_lamp", i64(screen.scene.lamps().size())},
      {"label3d", labels},
      {"vfx_meshes", meshes},
      {"nodes", screen.scene.things()},
  };
  say("FXCENSUS %s", to_json(counts));
}
