#include "game/hub/screen/hands.h"
#include "engine/base/log.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/windows/screen/windows.h"

/// None when there is no such key; then that is told once.
Key TrialHands::key(std::string_view action) {
  const Key key = screen.keys.code(action);
  if (key == KEY_NONE && missed.emplace(action).second) say("AUTOTEST no key for %s", action);
  return key;
}

void TrialHands::tap(std::string_view action) {
  const Key key = this->key(action);
  if (key == KEY_NONE) return;
  if (held.contains(key)) screen.window.put_key(key, false);
  tap(screen.window, key);
  held.erase(key);
}
void TrialHands::tap(Window& window, Key key) {
  for (const bool down : {true, false}) window.put_key(key, down);
}

void TrialHands::hold(std::string_view action) {
  if (const Key key = this->key(action); key != KEY_NONE) wanted.insert(key);
}

void TrialHands::drink() {
  const Player& me = *screen.player;
  if (me.hp * 10 > me.max_hp * 4 || screen.main.clock < drinks_at) return;
  drinks_at = screen.main.clock + 3;
  tap("pot1");
}

void TrialHands::go(dvec2 way) {
  constexpr double BEGINS = 0.46, ENDS = 0.3;  // of a unit vector: between two directions he doesn't change his fingers all the time
  if (length(way) < 0.01) return;
  way /= length(way);
  const double yaw = screen.rig.yaw, ahead = -way.x * std::sin(yaw) - way.y * std::cos(yaw), right = way.x * std::cos(yaw) - way.y * std::sin(yaw);
  for (const auto& [action, part] : {std::pair("up", ahead), {"down", -ahead}, {"right", right}, {"left", -right}})
    if (part > (held.contains(screen.keys.code(action)) ? ENDS : BEGINS)) hold(action);
}

void TrialHands::follow(std::string_view goal) { screen.guide->follows() == goal ? follow_arrows() : choose(goal); }
void TrialHands::follow_arrows() {
  constexpr double LEADS = 2, STRAIGHT = 0.12;  // metres; radians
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
  const vec2 middle = screen.window.size() / 2.f;
  if (!screen.windows->is_open("guide")) tap("guide");
  else if (press(goal)) screen.window.put({.kind = Event::MOVE, .at = middle});  // from what lies under the list, or its hint stays
  else screen.window.put({.kind = Event::WHEEL, .at = middle, .by = {0, -1}});   // further down
}

void TrialHands::point(Window& window, vec2 pixel) {
  window.warp(pixel);
  window.put({.kind = Event::MOVE, .at = pixel});
}
void TrialHands::click(Window& window, vec2 pixel, Button which) {
  point(window, pixel);
  for (const bool down : {true, false}) window.put({.kind = Event::BUTTON, .down = down, .button = which, .at = pixel});
}

std::optional<vec2> TrialHands::press(std::string_view control, Button which) {
  const auto place = screen.ui.find(control);
  if (!place) return {};
  click(screen.window, place->middle(), which);
  return place->middle();
}
std::string TrialHands::told(std::optional<vec2> pixel) { return pixel ? phrase("(%.0f, %.0f)", pixel->x, pixel->y) : "nowhere"; }

void TrialHands::buy(std::string_view control) {
  const Player& me = *screen.player;
  say("UICLICK at %s: sk=%s mats=%s kreds=%d points=%d", told(press(control)), to_json(to_value(me.growth.sk_lv)),
      to_json(to_value(me.bag.mats)), me.kreds, me.growth.skills_left(me.level));
}

Task<> TrialHands::playing(Screen& s, double since) { while (!s.player || s.connection.on_the_way() || s.main.clock < since) co_await next_step(); }
Task<> TrialHands::open(Screen& s, std::string window) {
  s.windows->open(window);
  co_await after(0.1);
}

void TrialHands::frame() {
  for (const Key k : wanted) if (!held.contains(k)) screen.window.put_key(k, true);
  for (const Key k : held) if (!wanted.contains(k)) screen.window.put_key(k, false);
  held = std::exchange(wanted, {});
}
