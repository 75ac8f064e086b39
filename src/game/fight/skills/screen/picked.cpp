#include "game/fight/skills/screen/picked.h"
#include "game/fight/skills/messages.h"
#include "game/hub/screen/screen.h"

namespace {
constexpr double CLOSE = 16, THUMB = 30;  // pixels by which a click, or a finger, may miss a small or distant one
constexpr float STILL = 14;               // by which a finger may slip that doesn't turn the camera

double distance_to_line(vec2 p, vec2 a, vec2 b) {
  const vec2 way = b - a;
  const float along = glm::clamp(glm::dot(p - a, way) / std::max(0.01f, glm::dot(way, way)), 0.0f, 1.0f);
  return glm::distance(p, a + way * along);
}
}  // namespace

PickedFoe::PickedFoe(Screen& s, Mobs& mobs) : screen(s), mobs(mobs) {
  s.wants.add(Screen::DEEDS, [this](const Event& e) {
    if (e.kind != Event::BUTTON || e.button != LEFT_BUTTON || !screen.player) return false;
    if (e.from_finger && e.down) finger_at = e.at;
    const bool tapped = e.from_finger && !e.down && glm::distance(e.at, finger_at) < STILL * screen.window.density();  // not the camera's finger
    if (!tapped && (e.from_finger || !e.down)) return false;
    if (const Mob* m = under(e.at); m && m != now()) pick(m->number);
    else if (!m && tapped && now()) pick(-1);  // fingers have no Escape
    return false;  // the same click strikes
  });
  s.steps[Screen::AFTER_BODIES].add(Screen::FOE, [this](double) { if (!now()) number = -1; });  // the server forgets it, too
  s.ui.layers.add(UI::HUD, [this] { if (screen.player && now()) draw(); });
  // Over the windows: Escape lets go of it before it closes them.
  s.ui.layers.add(UI::WINDOWS, [this] { if (screen.player && now() && !screen.ui.writing() && screen.ui.key(KEY_ESCAPE)) pick(-1); });
}

const Mob* PickedFoe::now() const {
  const Mob* m = mobs.find(number);
  return m && m->is_alive() ? m : nullptr;
}

void PickedFoe::pick(i64 monster) {
  number = monster;
  screen.main.calls.send(SERVER, c_target{number});
}

const Mob* PickedFoe::under(vec2 pixel) const {
  const Mob* found = nullptr;
  double nearest = 1e9;
  const double close = screen.ui.fingers() ? THUMB * screen.window.density() : CLOSE;
  mobs.each([&](const Mob& m) {
    const auto feet = screen.view.project(m.at), head = screen.view.project(m.at + vec3(0, float(m.label_height()), 0));
    if (!m.last.alive || !m.shape->thing().shown() || !feet || !head) return;
    const double away = distance_to_line(pixel, *feet, *head);
    if (away >= nearest || away >= std::max(close, 0.45 * glm::distance(*feet, *head))) return;
    nearest = away;
    found = &m;
  });
  return found;
}

void PickedFoe::draw() const {
  const Mob& m = *now();
  UI& ui = screen.ui;
  const vec2 scale = ui.size() / screen.view.size();
  std::array<vec2, 32> ring;
  for (size_t i = 0; i < ring.size(); ++i) {
    const double a = TAU * double(i) / double(ring.size()), radius = 0.75 * std::max(1.0, m.size);
    const auto at = screen.view.project(m.at + vec3(std::cos(a) * radius, 0.05, std::sin(a) * radius));
    if (!at) return;
    ring[i] = *at * scale;
  }
  ui.canvas.path(ring, 2, PALE, true);
}
