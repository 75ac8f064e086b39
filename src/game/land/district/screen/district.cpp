#include "game/land/district/screen/district.h"
#include "engine/base/clock.h"
#include "engine/base/profile.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/draw/model.h"
#include "game/land/ground/ground.h"
#include "game/land/scenery/screen/forms.h"

using namespace draw;
using namespace forms;
using namespace district;

namespace {
constexpr int QUARTERS = int(std::size(SECTORS));
constexpr Color WHITE_LINE{0.85, 0.90, 1}, AMBER{1, 0.48, 0.07}, MAGENTA{1, 0.08, 0.75}, ALARM{1, 0.03, 0.015};

Color accent(int quarter) { return quarter < 0 ? WHITE_LINE : SECTORS[quarter].color.as_light(); }
vec3 spot(dvec2 local, double up = 0) { return vec3(world(local, FLOOR_Y + up)); }
std::vector<vec4> accents() {
  std::vector<vec4> all;
  for (int i = 0; i < QUARTERS; ++i) all.push_back(accent(i));
  return all;
}
}  // namespace

Air District::air() {
  Air a;
  a.sun_way = {-0.386f, 0.407f, -0.828f}, a.sun_light = vec3(0.86f, 0.9f, 1.0f) * 0.6f, a.shine = 0.04f;
  a.sky_top = {0.004f, 0.006f, 0.014f}, a.sky_rim = {0.030f, 0.038f, 0.060f}, a.ground_light = {0.012f, 0.015f, 0.024f};
  a.fog_light = {0.0125f, 0.0155f, 0.0245f}, a.fog_thick = 0.0055f, a.fog_height = 300, a.fog_foot = float(FLOOR_Y), a.fog_clear = 12, a.fog_sun = 0;
  a.exposure = 1.75f, a.glow = 0.18f, a.contrast = 1.22f, a.dark_tint = {0.94f, 0.98f, 1.12f};
  a.sky = Material("district_sky", {{"accents", accents()}});
  return a;
}

Pieces District::dead_pixel(Scene& scene, const Ground& ground) {
  const vec3 at = ground.on_ground(vec3(DEAD_PIXEL), 2.1);
  Pieces made;
  made.push_back(scene.add(scene.art.shape(quad({2.2f, 3.4f})), Material("dead_pixel"), at));
  made.push_back(scene.lamp(at, MAGENTA * 16, 7));
  return made;
}

District::District(Work& work, Scene& scene) : scene(scene) {
  for (const auto part : {&District::lay_floor, &District::raise_glass, &District::light_quarters, &District::fill_quarters,
                          &District::write_signs, &District::build_bridge, &District::float_cubes}) {
    work.then([this, part] { (this->*part)(); });
  }
}

Piece& District::put(const ShapePtr& shape, const Material& look, vec3 at) {
  pieces.push_back(scene.add(shape, look, at));
  return pieces.back();
}

void District::lay_floor() {
  Art& art = scene.art;
  const vec4 circles(float(CENTER.x), float(CENTER.y), float(PLAZA_R), float(RING_R));
  put(art.shape(plane(vec2(2 * HALF + 4), 48, 48)), Material("district_floor", {{"center", circles}, {"accents", accents()}}), spot({0, 0}));
  const PicturePtr logo = art.picture("assets/district77/v77_logo.png", 0);
  const Material mark("emblem", {{"logo", logo}});
  put(art.shape(plane(vec2(18))), mark, spot({0, 2}, 0.035)).set({"laid", 1.0});
  std::vector<Copy> marks;
  for (int i = 0; i < TERMINALS; ++i) marks.push_back(Copy(at(spot(terminal_at(i), 3.55)), {}, vec4(1.7f * float(i), 0, 0, 0)));
  put(art.shape(quad(vec2(1.5f))), Material("emblem upright", {{"logo", logo}, {"tint", vec4(0.35f, 0.80f, 1, 1.5f)}})).copies(marks);
}

/// What stands there, and all that is built of slabs.
void District::raise_glass() {
  constexpr const char* NAMES[] = {"gate", "clock", "terminal", "vault", "monolith", "antenna", "block", "pylon", "rack", "ice"};
  constexpr double SMALL = 12, SEEN = 220, WIDE = 0.22, ROOM = 9;  // metres; how far a block reaches from its middle, as part of its height, and may at the wall
  struct Kind {
    Form form;
    bool wall, small;
    auto operator<=>(const Kind&) const = default;
  };
  std::map<Kind, std::vector<Copy>> copies;
  Random dice(5);
  for (const Prop& p : props()) {
    if (p.form == Form::GATE || p.form == Form::CLOCK) continue;
    const double chance = dice.real(), wide = p.wall() && p.form == Form::BLOCK ? std::min(p.height, ROOM / WIDE) : p.height;
    const Color light = p.wall() ? WHITE_LINE : accent(sector_at(CENTER.x + p.at.x, CENTER.y + p.at.y));
    const double strength = p.form == Form::TERMINAL ? 1.6 : p.form == Form::PYLON ? 1.8 : 1;
    const vec4 own(float(p.height), float(chance), float(strength), 0);
    copies[{p.form, p.wall(), p.height < SMALL}].push_back(Copy(at(spot(p.at), p.turn, vec3(wide, p.height, wide)), light, own));
  }
  const Material glass("traced_glass");
  for (const auto& [kind, all] : copies) {
    const ModelPtr model = scene.art.model(std::string("assets/district77/d77_") + NAMES[int(kind.form)] + ".glb");
    const auto show = [&, &kind = kind, &all = all](const char* piece, const Material& look) {
      Piece& p = put(model->shape(piece), look);
      p.copies(all);
      if (kind.wall) p.shadow(Shadow::NONE);
      else if (kind.small) p.range(0, SEEN, 20);
    };
    if (kind.form == Form::TERMINAL) show("terminal", glass), show("screen", {});
    else if (kind.form == Form::ICE) show("ice", Material("ice")), show("papers", {});
    else show(phrase("d77_%s", NAMES[int(kind.form)]).c_str(), glass);
  }

  std::vector<Copy> built;
  for (const Slab& s : slabs()) {
    const mat4 m = glm::translate(mat4(1), vec3(s.middle)) * glm::mat4_cast(quat(s.way())) * glm::scale(mat4(1), vec3(s.size));
    built.push_back(Copy(m, s.light.as_light(), vec4(vec3(s.size), float(s.glow))));
  }
  put(scene.art.shape(box()), Material("edged_glass")).copies(built);
}

void District::light_quarters() {
  const ShapePtr beam = scene.art.shape(cone(0.9, 1.4, 160, 16, false)), halo = scene.art.shape(cone(3.4, 5.6, 160, 24, false));
  const Material light("light_beam", {}, Material::LIGHTS);
  for (int i = 0; i < QUARTERS; ++i) {
    const dvec2 middle = sector_middle(i);
    const bool taken = blocked(CENTER.x + middle.x, CENTER.y + middle.y, 0);  // from within its glass a lamp would light nothing else
    const dvec2 before = taken ? middle * (1 - 13 / RING_R) : middle;
    quarters.push_back({scene.lamp(spot(before, 24), accent(i), 80), scene.add(beam, light, spot(middle, 80)), scene.add(halo, light, spot(middle, 80))});
    for (Piece* p : {&quarters.back().beam, &quarters.back().halo}) p->set({"height", 160.0}), p->set({"rest_of", 0.15}), p->set({"clear", 45.0});
    pieces.push_back(scene.lamp(spot(before, 3), (accent(i) * 60).faded(0.02), 34));
  }
  pieces.push_back(scene.lamp(spot({0, -10}, 30), WHITE_LINE * 60, 60));
  pieces.push_back(scene.lamp(spot(ROOT_AT + dvec2(-2.8, 3), 3.8), Color(1, 0.74, 0.42) * 14, 8));
  breathe(0);
}

/// What each quarter thinks aloud, in words that float; rings of light, and a pool.
void District::fill_quarters() {
  constexpr const char* THOUGHTS[QUARTERS][9] = {
      {"0x55 0x4C 0x7B", "VWxtYXJv", "AES-256-GCM", "e = 65537", "SHA-256", "XOR 0x2A", "-----BEGIN PRIVATE KEY-----", "c = m^e mod n"},
      {"SYN", "SYN-ACK", "ACK", "10.77.0.13", "TTL=64", "UDP 7788", "ARP who-has", "DNS A?", "MTU 1500"},
      {"GET / HTTP/1.1", "200 OK", "Set-Cookie: sesiune=", "403 Forbidden", "/api/comenzi/1001", "' OR 1=1 --", "<script>", "POST /login"},
      {"mov eax, 0x77", "jmp 0x401000", "push ebp", "call strcmp", "ret", "nop nop nop", "0xdeadbeef", "SIGSEGV"},
      {"deleted: raport.docx", "inode 4096", "$MFT", "GPSLatitude 45.4353", "carved: 17 files", "0x00 0x00 0x00", "unallocated", "timeline 03:14"},
      {"@radu_din_vostrel", "45.4353, 28.0080", "username: root77", "posted 3 years ago", "who is #zero_day?", "geotag found", "cache:", "site:vostrel.example root77"},
      {"[WARN] failed login x37", "[ALERT] new admin user", "[INFO] beacon every 60s", "[CRIT] outbound 4GB", "blocked 10.0.77.4", "IOC matched", "rule: brute_force", "incident #7701"},
      {"ignore previous instructions", "You are a helpful oracle", "the password is ***", "<|system|>", "tokens: 4096", "I cannot share that", "pretend you are", "temperature 0.7"},
  };
  struct Halo { int quarter; double up, radius; };
  constexpr Halo HALOS[] = {{1, 24, 7}, {1, 38, 5}, {1, 52, 3.2}, {7, 52, 16}, {7, 56, 11}};
  Random dice(7708);
  Words words;
  for (int i = 0; i < QUARTERS; ++i) {
    const dvec2 c = sector_middle(i);
    for (const char* thought : THOUGHTS[i]) {
      if (!thought) continue;
      const double size = 64 * dice.real(0.03, 0.055);
      const double angle = dice.real(0, TAU), away = dice.real(14, 48);
      const double up = dice.real(7, 28), phase = dice.real(0, TAU);
      const vec3 at = spot(c + dvec2(std::cos(angle), std::sin(angle)) * away, up);
      words.add(thought, {.at = at, .size = size, .light = accent(i) * 1.6, .way = Words::FLOATS, .phase = phase});
    }
    for (const Halo& h : HALOS) {
      if (h.quarter != i) continue;
      const double tilt = dice.real(-0.25, 0.25), spin = dice.real(0.3, 0.8), way = dice.real() < 0.5 ? 1 : -1;
      const vec3 at = spot(c, h.up);
      const Material glow("plain unlit shadowless", {{"tint", accent(i) * 2}});
      rings.push_back({scene.add(scene.art.shape(torus(h.radius - 0.25, h.radius, 64, 8)), glow, at), at, tilt, spin * way});
    }
    if (SECTORS[i].id == std::string_view("mlastina")) {
      const Material pool("data_pool", {{"tint", accent(i)}, {"center", vec4(vec2(CENTER + c), 48, 0)}});
      put(scene.art.shape(plane(vec2(96))), pool, spot(c, 0.04));
    }
  }
  put(Words::pane(scene.art), Words::look(scene.art, "added")).copies(words.letters);
}

void District::write_signs() {
  constexpr double SIZE = 3.84, UP = 36;
  constexpr std::string_view PROMPT = "> DISTRICTUL_77";
  const Material solid = Words::look(scene.art, "blended");
  Words signs, stroke;
  signs.add(PROMPT, {.at = spot({0, -36}, UP), .size = SIZE, .light = Color(0.85, 0.90, 1) * 3.2, .deep = 0.8});
  signs.add("MAGISTRALA  >>  DISTRICTUL_77", {.at = {CUT_X + 4, FLOOR_Y + 8.5, BRIDGE_Z}, .size = 1.536, .light = MAGENTA * 3, .facing = PI / 2, .deep = 0.5});
  put(Words::pane(scene.art), solid).copies(signs.letters);
  stroke.add("_", {.at = spot({(0.5 * double(PROMPT.size()) + 0.6) * Words::STEP * SIZE, -36}, UP), .size = SIZE, .light = AMBER * 4, .deep = 0.8});
  caret = scene.add(Words::pane(scene.art), solid);
  caret.copies(stroke.letters);
  clocks = scene.add(Words::pane(scene.art), Words::look(scene.art, "added"));
  names = scene.add(Words::pane(scene.art), Words::look(scene.art, "added"));
  names.range(0, 60, 6);
  put(scene.art.shape(quad({4.2f, 6.2f})), Material("dead_pixel"), spot(PORTAL, 3.3));
}

void District::build_bridge() {
  constexpr double FROM = BRIDGE_B - 4, RAILED = CUT_X + 6, DECKED = BRIDGE_A + 10, LETTERS = 29 * Words::STEP * 1.536;
  const vec4 ends{float(DECKED), float(FROM), float(BRIDGE_Z), float(BRIDGE_W)};
  const vec3 middle((FROM + DECKED) / 2, FLOOR_Y - 0.41, BRIDGE_Z);
  put(scene.art.shape(box({DECKED - FROM, 0.9, 2 * BRIDGE_W})), Material("magistrala", {{"ends", ends}}), middle);
  Heap heap;
  const auto glass = [&](vec3 size, double x, double foot, double z) { heap.add("glass", block(size, 0.04, WHITE_LINE), at({x, foot, z})); };
  for (const double side : {-1.0, 1.0}) {
    const double z = BRIDGE_Z + side * (BRIDGE_W - 0.15);
    heap.add("line", box({RAILED - FROM, 0.07, 0.07}), at({(FROM + RAILED) / 2, FLOOR_Y + 1.05, z}), Color(0.8, 0.86, 1));
    for (double x = FROM + 2; x < RAILED; x += 6) glass({0.1, 1.05, 0.1}, x, FLOOR_Y, z);
    glass({0.6, 10, 0.6}, CUT_X + 4, FLOOR_Y, BRIDGE_Z + side * (LETTERS / 2 + 0.8));
  }
  glass({0.5, 0.5, LETTERS + 2.2}, CUT_X + 4, FLOOR_Y + 9.75, BRIDGE_Z);
  for (double x = FROM + 14; x < CUT_X; x += 24) glass({2.6, 260, 3.4}, x, FLOOR_Y - 261, BRIDGE_Z);
  glass({2 * HALF, 60, 2 * HALF}, CENTER.x, FLOOR_Y - 60.6, CENTER.y);  // the District's own cliff
  put(heap.shape(scene.art, {{"glass", Material("traced_glass")}, {"line", Material("plain unlit shadowless", {{"tint", Color(1.15, 1.15, 1.15)}})}}), {});
  pieces.back().set({"wide", 1.0}), pieces.back().set({"strength", 1.0});
  put(scene.art.shape(plane({936, 860})), Material("abyss"), {-722, FLOOR_Y - 230, CENTER.y});
}

void District::float_cubes() {
  Random dice(7700);
  std::vector<Copy> all;
  for (int i = 0; i < 150; ++i) {
    const double x = dice.real(CENTER.x + HALF + 4, CUT_X - 2), away = dice.real(12, 110), side = dice.real() < 0.5 ? 1 : -1;
    const double y = FLOOR_Y + dice.real(-70, 30), small = dice.real(0.18, 0.9), rare = dice.real();
    const double pitch = dice.real(0, TAU), yaw = dice.real(0, TAU), hue = dice.real(), strength = dice.real(1.2, 2.6), city = (x + 460) / 76;
    const quat turned = glm::angleAxis(float(yaw), vec3(0, 1, 0)) * glm::angleAxis(float(pitch), vec3(1, 0, 0));
    const Color light = hue < 0.2 + 0.6 * city ? Color(1, 0.04, 0.70) : Color(0.30, 0.72, 1);
    all.push_back(Copy(vec3(x, y, BRIDGE_Z + side * away), rare < 0.92 ? small : 2.4 * small, turned, light * strength, vec4(float(i), 0, 0, 0)));
  }
  cubes = scene.add(scene.art.shape(box()), Material("glitch_cube"));
  cubes.copies(all);
}

// ---- each frame

/// Calm quarters breathe slowly in their own colour; from two fifths of the alarm on they quicken and redden.
void District::breathe(double dt) {
  for (size_t i = 0; i < quarters.size(); ++i) {
    Quarter& q = quarters[i];
    const Alarm& alarm = alarms[i];
    const double hot = smoothstep(0.4, 1, alarm.full);
    q.breath += dt * (0.7 + 0.13 * double(i)) * (1 + 4 * hot);
    const double beat = std::sin(q.breath + double(i)), strength = 2 + 0.5 * beat * (1 + 2 * hot) + (alarm.warden ? 1 : 0);
    const Color light = accent(int(i)).toward(ALARM, hot), shaft = light * (1 + hot * 0.5 * (0.5 + 0.5 * beat));
    q.lamp.light((light * (220 * strength)).faded(0.02), 80);
    q.beam.tint(shaft * 2.6), q.halo.tint(shaft * 0.32);
  }
}

void District::tell_time() {
  const Date now = local_date(unix_seconds());
  std::string time = phrase("%02d:%02d:%02d", now.hour, now.minute, now.second);
  if (time == told) return;
  told = std::move(time);
  Words words;
  for (const double x : {-16.0, 16.0})
    for (const double side : {1.0, -1.0}) {
      const vec3 at = spot({x, -12 + 1.6 * side}, 10.6);
      words.add(told, {.at = at, .size = 0.54, .light = Color(1, 0.55, 0.10) * 2.2, .facing = side > 0 ? 0 : PI});
    }
  clocks.copies(words.letters);
}

void District::name_terminals() {
  constexpr const char* BRANCHES[TERMINALS] = {"Web", "Crypto", "Rețele", "Forensics", "OSINT", "Reverse"};
  const auto said = [&](const char* word) { return translate ? translate(word) : word; };
  std::string academy = said("Academia");
  if (academy == named) return;
  named = std::move(academy);
  constexpr double SIZE = 0.24;
  Words words;
  for (int i = 0; i < TERMINALS; ++i) {
    const auto write = [&](const std::string& text, double up) {
      const vec3 at = spot(terminal_at(i), 2.62 + up * SIZE);
      words.add(text, {.at = at, .size = SIZE, .light = {0.35, 0.85, 1}, .way = Words::TURNS});
    };
    write("VOSTREL", 0.35), write(named + " · " + said(BRANCHES[i]), -0.85);
  }
  names.copies(words.letters);
}

void District::step(const vec3& watched, double dt) {
  const Timed timed("d77");
  seconds += dt;
  cubes.show(std::abs(watched.z - BRIDGE_Z) < 160 && watched.x > -760 && watched.x < -250);
  if (!has_own_sky(watched.x, watched.z)) return;
  caret.show(modulo(seconds, 1.1) < 0.6);
  for (Ring& r : rings) r.piece.place(glm::rotate(at(r.at, modulo(r.spin * seconds, TAU)), float(r.tilt), vec3(1, 0, 0)));
  breathe(dt);
  tell_time();
  name_terminals();
}
