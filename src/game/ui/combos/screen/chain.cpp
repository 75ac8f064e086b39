#include "game/ui/combos/screen/chain.h"
#include <utility>
#include "game/people/player/schemes.h"

namespace {
constexpr double KEEP = 1.2, RHYTHM = 1.4;  // seconds for which keys and names stay; for which a shot's rhythm counts
constexpr std::string_view CLICK = "click", AHEAD = "W + click", BACK = "S + click", ASIDE = "A/D + click", SHIFT = "Shift", SPACE = "Space";
constexpr std::string_view AWAY = "S (de la țintă) + click", SHIFTED = "Shift + click";
constexpr std::string_view IN_TIME = "click la sclipire", FINAL = "Lovitură de final (la sclipire)";

/// The move of a class whose keys contain a text; empty when it has none.
std::string_view move_with(std::string_view klass, std::string_view keys) {
  for (const Scheme& s : SCHEMES) if (klass == s.klass && std::string_view(s.keys).find(keys) != std::string_view::npos) return s.name;
  return {};
}
}  // namespace

void Chain::press(std::string_view key) {
  pressed.push_back(key);
  pressed_t = 0;
}

void Chain::step(const Keys& now, double dt) {
  pressed_t += dt, shot_t += dt, done_left -= dt;
  if (done_left <= 0 && !now.shows) done = {};
  if (pressed_t > KEEP && !now.strikes && !now.shield && now.on_floor) pressed.clear();

  if (now.shield && !shield) pressed.clear(), press(SHIFT);
  if (now.jump && !jump && now.on_floor) pressed.clear(), press(SPACE);
  shield = now.shield, jump = now.jump;

  const i64 before = std::exchange(clicks, now.clicks);
  if (before < 0 || before == clicks) return;
  std::string_view key = CLICK;
  if (!pressed.empty() && length(now.direction) >= 0.5) {
    const double ahead = dot(now.direction, dvec2(std::sin(now.facing), std::cos(now.facing)));
    key = ahead > 0.5 ? AHEAD : ahead < -0.5 ? BACK : ASIDE;
  }
  if (pressed.size() >= 3 || (!pressed.empty() && pressed.back().find('+') != std::string_view::npos)) pressed.clear();
  press(key);
}

void Chain::begun(std::string_view scheme) {
  const Scheme* s = find_scheme(scheme);
  if (!s) return;
  done = s->name;
  done_left = KEEP;
  shot_t = 9;
}
void Chain::shot(std::string_view klass, i64 count) {
  in_time = count;
  shot_t = 0;
  if (count < 2 || final_shot(klass).empty()) return;
  done = final_shot(klass);
  done_left = KEEP;
}

// ---- what may follow

Chain::Hint Chain::hint(std::string_view klass, bool has_shield) const {
  Hint h = klass == "razboinic" ? warrior(has_shield) : final_shot(klass).empty() ? assassin() : shooter(klass);
  if (!h) return {};
  if (!h.done.empty()) h.ways.clear();
  return h;
}

Chain::Hint Chain::warrior(bool has_shield) const {
  Hint h{pressed, done, {}};
  if (pressed.empty()) return h;
  const auto named = [](std::string_view keys) { return move_with("razboinic", keys); };
  if (pressed[0] == SHIFT) {
    if (has_shield) h.ways = {{{CLICK}, named(SHIFTED)}, {{AHEAD}, named("Shift + W")}};
    h.ways.push_back({{"(la timp)"}, "Parare"});
  } else if (pressed[0] == SPACE) {
    h.ways = {{{CLICK}, named(SPACE)}};
  } else if (pressed.size() == 1) {
    h.ways = {
        {{CLICK, AHEAD}, named(", W + click")},
        {{CLICK, BACK}, named(BACK)},
        {{CLICK, ASIDE}, named("A sau D")},
        {{CLICK, CLICK}, FINAL},
    };
  } else if (pressed.size() == 2 && pressed[1] == CLICK) {
    h.ways = {
        {{AHEAD}, named(", W + click")},
        {{BACK}, named(BACK)},
        {{ASIDE}, named("A sau D")},
        {{CLICK}, FINAL},
    };
  }
  return h;
}

Chain::Hint Chain::shooter(std::string_view klass) const {
  const std::string_view away = move_with(klass, AWAY), shifted = move_with(klass, SHIFTED);
  if (!pressed.empty() && pressed[0] == SHIFT && !shifted.empty()) return {pressed, done, {{{CLICK}, shifted}}};
  const size_t shots = size_t(clamp(double(in_time), 0, 2));
  if (shot_t >= RHYTHM || (shots == 2 && done.empty())) return {{}, done, {}};
  Hint h{std::vector(shots + 1, CLICK), done, {}};
  if (shots == 0) h.ways.push_back({{IN_TIME, IN_TIME}, final_shot(klass)});
  if (shots == 1) h.ways.push_back({{IN_TIME}, final_shot(klass)});
  if (shots == 0 && !away.empty()) h.ways.push_back({{AWAY}, away});
  if (shots == 0 && !shifted.empty()) h.ways.push_back({{SHIFTED}, shifted});
  return h;
}

Chain::Hint Chain::assassin() const {
  const auto named = [](std::string_view keys) { return move_with("asasin", keys); };
  if (pressed.empty()) return {{}, done, {}};
  if (pressed[0] == SPACE) return {pressed, done, {{{CLICK}, named(SPACE)}}};
  if (pressed[0] != CLICK) return {{}, done, {}};
  Hint h{pressed, done, {}};
  const bool first = pressed.size() == 1;
  if (!first && (pressed.size() != 2 || pressed[1] != CLICK)) return h;
  for (const auto& [key, keys] : {std::pair(AHEAD, AHEAD), {BACK, BACK}, {ASIDE, std::string_view("A sau D")}})
    h.ways.push_back(first ? Way{{CLICK, key}, named(keys)} : Way{{key}, named(keys)});
  h.ways.push_back({{CLICK}, FINAL});
  return h;
}

std::string Chain::Hint::summary() const {
  std::string s;
  for (const std::string_view key : lit) s += (s.empty() ? "" : " ") + std::string(key);
  return s + " | " + std::string(done) + " | " + std::to_string(ways.size()) + " ways";
}
