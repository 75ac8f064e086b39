#include "game/ui/maps/screen/maps.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"

namespace {
constexpr Color OTHERS{0.55, 0.85, 1}, PIN{1, 0.85, 0.3}, OWN_RING{1, 0.9, 0.6, 0.6}, ARROW{1, 0.96, 0.8}, ARROW_EDGE{0.05, 0.04, 0.02};

vec2 turned(vec2 v, double by) {
  const float c = float(std::cos(by)), s = float(std::sin(by));
  return {v.x * c - v.y * s, v.x * s + v.y * c};
}
}  // namespace

Maps::Maps(Screen& s) : screen(s) {
  add_land_marks(s, *this);
  marks.add(OWN, [this](MapView& map) { mark_own(map); });
  add_crypt_plan(s, *this);
  add_minimap(s, *this);
  add_world_map(s, *this);
}

void Maps::toggle_pin(dvec2 at, double reach) {
  if (pin && length(*pin - at) < reach) pin.reset();
  else pin = at;
  pinned();
}

void Maps::mark(MapView& map) const {
  const vec2 own = map.at(dvec2(screen.drawn_at.x, screen.drawn_at.z));
  map.take({own.x - 9, own.y - 9, 18, 18});
  mark_people(map);  // under all words
  marks(map);
}

// ---- the sheets' pictures

/// Opened by another thread: the game doesn't halt for it.
static Task<> fetch(Screen& screen, std::string file) {
  for (const char* kind : {".png", ".jpg"}) {  // one made anew by --dumpmap= goes before ours
    const std::string name = "assets/ui/" + file + kind;
    if (!screen.main.files.exists(name)) continue;
    const bool here = co_await screen.main.files.bring(name);
    if (!here) continue;
    const std::optional<Pixels> pixels = co_await screen.main.workers.run([text = screen.main.files.read(name).text] { return read_picture(text); });
    if (!pixels) continue;
    screen.maps->take(file, *pixels);
    co_return;
  }
}

Picture Maps::picture(const maps::Sheet& sheet) {
  const auto [at, fresh] = pictures.try_emplace(sheet.file);
  if (fresh) screen.tasks.run(fetch(screen, sheet.file));
  return at->second;
}
void Maps::take(std::string_view file, const Pixels& pixels) { pictures[file] = screen.ui.canvas.add(pixels); }

// ---- who moves

void Maps::mark_people(MapView& map) const {
  for (const Player& p : screen.main.players) {
    if (&p == &*screen.player) continue;
    const vec3 where = p.position();
    const vec2 at = map.at(dvec2(where.x, where.z));
    if (!map.sees(at)) continue;
    map.ui.canvas.disc(at, 3, {0.05, 0.1, 0.15});
    map.ui.canvas.disc(at, 2.2, OTHERS);
  }
}

void Maps::mark_own(MapView& map) const {
  Canvas& canvas = map.ui.canvas;
  if (pin) {
    const vec2 at = map.at(*pin);
    if (map.sees(at)) map.pin(at, PIN, map.size(1, 0.8));
    else if (const auto edge = map.rim(at)) map.pin(*edge, PIN, 0.7);
  }
  const vec2 at = map.at(dvec2(screen.drawn_at.x, screen.drawn_at.z));
  canvas.arc(at, 9 + 2 * std::sin(3 * screen.main.clock), 1.5, 0, TAU, OWN_RING);
  const double facing = screen.player->motion.facing;
  const vec2 ahead(float(std::sin(facing)), float(std::cos(facing)));
  for (const bool edge : {true, false}) {
    const float more = edge ? 2.2f : 0;
    const vec2 arrow[] = {
        at + ahead * (9 + 1.6f * more),
        at + turned(ahead, 2.45) * (7 + more),
        at - ahead * (2 + 0.8f * more),
        at + turned(ahead, -2.45) * (7 + more),
    };
    canvas.polygon(arrow, edge ? ARROW_EDGE : ARROW);
  }
}
