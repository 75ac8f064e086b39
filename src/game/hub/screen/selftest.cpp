#include "game/hub/screen/selftest.h"
#include "engine/base/log.h"
#include "engine/window/pixels.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/screen/seen.h"

namespace {
std::vector<double> numbers(std::string_view text, char between = ',') {
  std::vector<double> all;
  for (const std::string_view n : split(text, between)) all.push_back(to_real(n));
  return all;
}
Event button(vec2 at, Button which, bool down) {
  Event e;
  e.kind = Event::BUTTON, e.at = at, e.button = which, e.down = down;
  return e;
}
Event moved(vec2 at, vec2 by = vec2(0)) {
  Event e;
  e.kind = Event::MOVE, e.at = at, e.by = by;
  return e;
}
Event finger(vec2 at, vec2 by, bool down, bool drags, u8 number = 0) {
  Event e;
  e.kind = Event::FINGER, e.at = at, e.by = by, e.down = down, e.repeat = drags, e.finger = number;
  return e;
}
}  // namespace

SelfTest::SelfTest(Screen& s) : screen(s), automatic(s.main.args.has("--autotest")) {
  const Arguments& args = s.main.args;
  if (automatic) {
    shots = {1, 3.5, 6, 9, 13, 18};
  }
  if (const std::string times = args.text("--times="); !times.empty()) shots = numbers(times);
  ends = !shots.empty();
  folder = args.text("--shots=");
  for (const std::string& a : args.all) if (a.starts_with("--clicks=")) for (auto entry : split(std::string_view(a).substr(9), ';')) clicks.emplace_back(entry);
  const std::string way = args.text("--goto=");
  for (const std::string_view leg : split(way, ';')) if (const auto n = numbers(leg); n.size() == 2) route.push_back({n[0], n[1]});
  whole_route = route;
  loop = args.has("--loop");
  hop = args.has("--hop");
  watches = args.has("--watch");
}

void SelfTest::place_camera() const {
  CameraRig& rig = screen.rig;
  if (automatic) {
    rig.yaw = 2.6;
    rig.dist = 7;
  }
  for (const auto& [name, value] : {std::pair("--yaw=", &rig.yaw), {"--dist=", &rig.dist}, {"--pitch=", &rig.pitch}, {"--focus=", &rig.focus_h}})
    if (!screen.main.args.text(name).empty()) *value = screen.main.args.real(name);
}

bool SelfTest::pilot(Wish& wish) {
  if (!automatic) return false;
  Player* p = screen.player;
  if (!p || route.empty()) return true;
  const dvec3 at = p->motion.body.position;
  const double now = screen.main.clock;
  dvec2 way = route.front() - dvec2(at.x, at.z);
  if (length(way) < 1.5) {
    route.erase(route.begin());
    if (route.empty() && loop && whole_route.size() > 1) {
      std::reverse(whole_route.begin(), whole_route.end());
      route.assign(whole_route.begin() + 1, whole_route.end());
    }
    return true;
  }
  way /= length(way);
  if (now > progress_t + 0.6) {
    if (length(at - progress_at) < 0.4 && progress_t > 0) side_until = now + (++side_n % 4 < 3 && side_n % 4 > 0 ? 0.7 : 1.6);
    progress_at = at;
    progress_t = now;
  }
  wish.direction = now < side_until ? dvec2(way.y, -way.x) * (side_n % 2 ? 1.0 : -1.0) : way;
  wish.jump = hop && modulo(now, 1.6) < 0.2;
  return true;
}

const Player* SelfTest::watched() const {
  if (!watches) return nullptr;
  for (const Player& p : screen.main.players) if (p.role == Role::PUPPET) return &p;
  return nullptr;
}

void SelfTest::before_camera(double) {
  while (!clicks.empty()) {
    const std::string entry = clicks.front();
    const size_t at = entry.find_first_of("@#!~^>%=]$|", 1);
    if (at == entry.npos || screen.main.clock < to_real(entry.substr(0, at))) return;
    clicks.erase(clicks.begin());
    say("TESTINPUT t=%.1f %s", screen.main.clock, entry);
    click(entry.substr(at));
    return;
  }
}

void SelfTest::click(const std::string& entry) {
  Window& w = screen.window;
  const std::string rest = entry.substr(1);
  std::vector<double> n = numbers(rest);
  n.resize(std::max<size_t>(n.size(), 4));
  const vec2 a{float(n[0]), float(n[1])}, b{float(n[2]), float(n[3])};
  auto press = [&](Button which) { w.warp(a); for (const Event& e : {moved(a), button(a, which, true), button(a, which, false)}) w.put(e); };
  switch (entry[0]) {
    case '@': press(LEFT_BUTTON); break;
    case '%': press(RIGHT_BUTTON); break;
    case '>': w.warp(a); w.put(moved(a)); break;
    case '=':
      w.put(moved(a));
      w.put(button(a, LEFT_BUTTON, true));
      for (int i = 1; i <= 10; ++i) w.put(moved(a + (b - a) * (i / 10.0), (b - a) / 10.0));
      break;
    case ']': w.put(button(a, LEFT_BUTTON, false)); break;
    case '$': {
      Event e = moved(a, {0, split(rest, ',').size() > 2 ? 1.f : -1.f});
      e.kind = Event::WHEEL;
      w.put(e);
      break;
    }
    case '~': w.put(finger(a, vec2(0), true, false)); w.put(finger(a, vec2(0), false, false)); break;
    case '|':
      w.put(finger(a, vec2(0), true, false));
      for (int i = 1; i <= 12; ++i) w.put(finger(a + (b - a) * (i / 12.0), (b - a) / 12.0, true, true));
      w.put(finger(b, vec2(0), false, false));
      break;
    case '^':
      for (int i = 0; i <= 8; ++i)
        for (u8 f = 0; f < 2; ++f) w.put(finger(a + vec2((f ? 0.5f : -0.5f) * float(glm::mix(n[2], n[3], i / 8.0)), 0), vec2(0), true, i > 0, f));
      for (u8 f = 0; f < 2; ++f) w.put(finger(a + vec2((f ? 0.5f : -0.5f) * float(n[3]), 0), vec2(0), false, false, f));
      break;
    case '#': w.put_text(rest); break;
    case '!':
      for (int k = 1; k < KEY_PAD_9 + 1; k = k == 127 ? int(KEY_F1) : k + 1)
        if (lower(key_name(Key(k))) == lower(rest)) { w.put_key(Key(k), true); w.put_key(Key(k), false); break; }
      break;
  }
}

void SelfTest::after_picture(double dt) {
  if (ends) drawn_pixels(1, 1);  // without a display nothing else waits until the picture is done, and they would pile up
  ++pictures;
  pictures_t += dt;
  if (shots.empty() || screen.main.clock < shots.front()) return;
  const double at = shots.front();
  shots.erase(shots.begin());
  picture(at);
  if (shots.empty() && ends) screen.quit();
}

void SelfTest::picture(double at) {
  if (!folder.empty()) {
    const vec2 size = screen.window.size();
    const std::string name = folder + "/" + fill("shot_%05.2f.png", at);
    if (!write_whole(name, write_png(drawn_pixels(int(size.x), int(size.y))))) say_error("%s can't be written", name);
  }
  Player* p = screen.player;
  if (!p) {
    say("AUTOTEST t=%.1f no warrior yet: %s", at, screen.connection.status);
    return;
  }
  const Motion& m = p->motion;
  const int fps = pictures_t > 0 ? int(double(pictures) / pictures_t) : 0;
  pictures = 0, pictures_t = 0;
  say("AUTOTEST t=%.1f fps=%d swim=%s floor=%s players=%d hp=%d/%d level=%d xp=%d kills=%d mobs_alive=%d pos=(%.1f, %.1f, %.1f) anim=%s", at, fps,
      m.swimming ? "true" : "false", m.body.on_floor ? "true" : "false", screen.main.players.size(), p->hp, p->max_hp, p->level, p->xp, p->kills, 0,
      m.body.position.x, m.body.position.y, m.body.position.z, p->pockets.of<Reported>().anim);
  CameraRig::Judder& j = screen.rig.judder;
  if (j.n) say("AUTOTEST t=%.1f judder cam=%.3f him=%.3f (%d pictures, fps cap %d)", at, j.camera / double(j.n), j.him / double(j.n), j.n, 60);
  j = {};
  const Prediction::Pulls& pulls = screen.prediction.pulls;
  say("AUTOTEST t=%.1f pulled_back=%d worst_gap=%.2f target=%s backs=%d back_m=%.2f mount=%s", at, pulls.snaps, pulls.worst_gap, "-", pulls.backs, pulls.back_m, "");
  const auto& drawn = screen.view.spent;
  say("AUTOTEST t=%.1f drew %d things in %d calls, %d thousand triangles, %d thousand of them for shadows", at, drawn.things, drawn.draws, drawn.triangles / 1000,
      drawn.shadow_triangles / 1000);
  say("LODTIERS given=%d", screen.art.tiered());
}
