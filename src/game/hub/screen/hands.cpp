#include "game/hub/screen/hands.h"
#include "game/hub/screen/screen.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/windows/screen/windows.h"

void TrialHands::tap(std::string_view action) {
  const Key key = screen.keys.code(action);
  if (held.contains(key)) screen.window.put_key(key, false);
  for (const bool down : {true, false}) screen.window.put_key(key, down);
  held.erase(key);
}

void TrialHands::hold(std::string_view action) { wanted.insert(screen.keys.code(action)); }

void TrialHands::go(dvec2 way) {
  constexpr double BEGINS = 0.46, ENDS = 0.3;  // of a unit vector: between two directions he doesn't change his fingers all the time
  if (length(way) < 0.01) return;
  way /= length(way);
  const double yaw = screen.rig.yaw, ahead = -way.x * std::sin(yaw) - way.y * std::cos(yaw), right = way.x * std::cos(yaw) - way.y * std::sin(yaw);
  for (const auto& [action, part] : {std::pair("up", ahead), {"down", -ahead}, {"right", right}, {"left", -right}})
    if (part > (held.contains(screen.keys.code(action)) ? ENDS : BEGINS)) hold(action);
}

void TrialHands::follow(std::string_view goal) {
  constexpr double LEADS = 2, STRAIGHT = 0.12;  // metres; radians
  if (screen.guide->follows() != goal) return choose(goal);
  const std::vector<dvec2>& way = screen.guide->way();
  if (way.size() < 2) return;
  const dvec2 here(screen.drawn_at.x, screen.drawn_at.z), next = ahead_on(way, here, LEADS) - here;
  if (length(next) < 0.05) return;
  const double off = std::remainder(std::atan2(-next.x, -next.y) - screen.rig.yaw, TAU);
  if (std::abs(off) > STRAIGHT) hold(off > 0 ? "cam_l" : "cam_r");
  go(next);
}

void TrialHands::choose(std::string_view goal) {
  if (screen.main.clock < chooses_at) return;
  chooses_at = screen.main.clock + 0.4;
  if (!screen.windows->is_open("guide")) tap("guide");
  else if (!press(goal)) screen.window.put({.kind = Event::WHEEL, .at = screen.window.size() / 2.f, .by = {0, -1}});  // further down
}

void TrialHands::click(Window& window, vec2 pixel, Button which) {
  window.warp(pixel);
  window.put({.kind = Event::MOVE, .at = pixel});
  for (const bool down : {true, false}) window.put({.kind = Event::BUTTON, .down = down, .button = which, .at = pixel});
}

std::optional<vec2> TrialHands::press(std::string_view control) {
  const auto place = screen.ui.find(control);
  if (!place) return {};
  click(screen.window, place->middle());
  return place->middle();
}

void TrialHands::frame() {
  for (const Key k : wanted) if (!held.contains(k)) screen.window.put_key(k, true);
  for (const Key k : held) if (!wanted.contains(k)) screen.window.put_key(k, false);
  held = std::exchange(wanted, {});
}
