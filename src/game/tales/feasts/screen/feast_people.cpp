#include "game/tales/feasts/screen/feast_people.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/land/scenery/screen/forms.h"
#include "game/people/player/player.h"
#include "game/people/player/screen/figure.h"
#include "game/tales/feasts/offers.h"
#include "game/ui/hud/screen/hud.h"

namespace {
constexpr double SEEN = 90, TOGETHER = 6, BEAT = 0.4;           // metres; seconds
constexpr double GOAT_RUNS = 4, GOAT_DANCES = 6.5, GOAT_LIES = 3.5;
constexpr double LINGERS = 2.4, HEARS = 30;                      // seconds that the last words stay; metres
constexpr int ROWS = 3;                                          // of a song at once
constexpr Color SUNG{1, 0.88, 0.5}, SHOUTED{0.95, 0.7, 1};
constexpr const char* CAROL =
    "Gazdă, nu stinge lumina,\nc-am venit prin nea, pe jos,\ncu o stea făcută-n casă\nși cu glasul cam pe dos.\n"
    "Pune lemne, pune masa,\nmai așază un pahar:\ncine-i încă pe drum, noaptea,\nsă găsească loc. Și jar.";
constexpr const char* SHOUT = "Ța, ța, ța, căpriță, sus!\nAnul vechi pe gard s-a dus,\nAnul nou la poartă bate:\ndă-i cu coarnele în spate!";
std::string outfit(const char* name) { return phrase("assets/outfits/%s.glb", name); }
}  // namespace

FeastPeople::FeastPeople(Screen& screen, FeastSounds& sounds) : s(screen), sounds(sounds) {
  s.ui.layers.add(UI::BETWEEN, [this] {
    if (!s.player || joined.empty()) return;
    const auto held = s.hud->scaled();
    for (auto& [id, d] : joined) if (d.leads && d.words) draw(d);
  });
}

const std::vector<FeastPeople::Role>& FeastPeople::roles() {
  static const std::vector<Role> ALL = [] {
    std::vector<Role> all{
        {"anulnou", "set_fe_capra", "", "dance_goat", feasts::GOAT[0], 0},
        {"anulnou", "set_fe_calusar", "own_fe_mut", "dance_bear", feasts::GOAT[0], 0},
        {"anulnou", "set_fe_calusar", "", "dance", feasts::GOAT[0], 0},
        {"boboteaza", "set_fe_preot", "", "idle_folded", feasts::SHORE + dvec2(0.6, 2), 90},
        {"paste", "set_fe_preot", "", "idle_folded", feasts::BASKET + dvec2(1.7, 0.9), 200},
        {"paparuda", "set_fe_paparuda", "", "dance", feasts::SQUARE, 200},
        {"rusalii", "set_fe_calusar", "own_fe_vataf", "idle_stick", feasts::MEADOW + dvec2(0.5, 0.7), 270},
        {"rusalii", "set_fe_calusar", "own_fe_mut", "dance_bear", feasts::MEADOW + dvec2(-1.7, -2.3), 300},
    };
    // Two show the square what goes on out there.
    for (const dvec2 at : {dvec2(4.4, -1.6), dvec2(5.6, -0.2)}) all.push_back({"rusalii", "set_fe_calusar", "", "dance", at, 240});
    for (int i = 0; i < 7; ++i) {  // shoulder to shoulder, open towards the village
      const double angle = (i - 3) * 26 * PI / 180;
      all.push_back({"rusalii", "set_fe_calusar", "", "dance", feasts::MEADOW + dvec2(std::cos(angle), std::sin(angle)) * 2.1, 270 - angle * 180 / PI});
    }
    return all;
  }();
  return ALL;
}

bool FeastPeople::dress(Dancer& d) {
  draw::Art& art = s.art;
  const bool has_own = *d.role->own;  // something that only he wears
  const draw::ModelPtr body = art.soon("assets/warrior.glb");
  const draw::ModelPtr clothes = art.soon(outfit(d.role->outfit));
  const draw::ModelPtr own = has_own ? art.soon(outfit(d.role->own)) : nullptr;
  if (!body || !clothes || (has_own && !own)) return false;
  d.body = std::make_unique<draw::Figure>(s.scene, body, false, __FILE__);
  wear_outfit(*d.body, clothes, own);
  d.body->thing.place(s.main.world.ground.on_ground({d.role->at.x, 0, d.role->at.y}));
  d.body->thing.turn(d.role->face * PI / 180);
  d.body->play(d.role->clip, 0);
  return true;
}

void FeastPeople::step(std::string_view now, const vec3& goat, double dt) {
  if (now != feast) {
    feast = now;
    dancers.clear(), joined.clear();
    for (const Role& r : roles()) if (r.feast == now) dancers.push_back({&r, nullptr});
  }
  if (feast.empty()) return;
  listen();
  if (feast == "colinde") sing();
  const bool on_beat = (beat += dt) > BEAT;
  if (on_beat) beat = std::fmod(beat, BEAT);
  for (Dancer& d : dancers) {
    const bool near = level_distance(s.drawn_at, d.role->at) < SEEN;
    if (!d.body && (!near || !dress(d))) continue;
    d.body->thing.show(near);
    if (!near) continue;
    if (feast == "anulnou") &d == &dancers[0] ? lead_goat(*d.body, goat, dt) : follow_goat(d, &d - &dancers[0], dt);
    if (d.body->ended() && d.body->playing() == "throw") d.body->play(d.role->clip);
    d.body->advance(dt);
  }
  if (!on_beat || dancers.empty() || feast == "boboteaza" || feast == "paste" || !dancers[0].body || s.main.clock < fell + GOAT_LIES) return;
  sounds.play("jingle", dancers[0].body->thing.at(), {.db = -4, .pitch = s.main.chance.real(0.9, 1.1), .reach = 30});
  if (feast == "anulnou") sounds.play("clack", dancers[0].body->thing.at(), {.reach = 35});
}

void FeastPeople::throws() { if (!dancers.empty() && dancers[0].body) dancers[0].body->play("throw", 0.12, false, true); }

/// The masked old man and the lad with the bells stay at her sides, and stand still while she lies there.
void FeastPeople::follow_goat(Dancer& d, i64 which, double dt) {
  if (!dancers[0].body) return;
  const draw::Figure& goat = *dancers[0].body;
  const vec3 at = d.body->thing.at(), to = vec3(goat.thing.whole() * vec4(which == 1 ? 1.7f : -1.7f, 0, 0.4f, 1));
  const vec3 way = (to - at) * vec3(1, 0, 1);
  if (length(way) > 25) return d.body->thing.place(to);
  const bool runs = length(way) > (d.body->playing() == "run" ? 0.2 : 0.8);
  d.body->play(runs ? "run" : s.main.clock < fell + GOAT_LIES ? "idle" : d.role->clip);
  const vec3 looks = runs ? way : goat.thing.at() - at;
  d.body->thing.turn(std::atan2(looks.x, looks.z));
  if (runs) d.body->thing.place(s.main.world.ground.on_ground(at + normal(way) * float(std::min<double>(length(way), 1.15 * GOAT_RUNS * dt))));
}

bool FeastPeople::dances(DrawnBody& body) {
  const draw::Figure* figure = body.figure();
  return figure && (figure->playing() == "dance" || figure->playing() == "idle_stick");
}

void FeastPeople::listen() {
  const double now = s.main.clock;
  for (Player& p : s.main.players) {
    const auto known = joined.find(p.id);
    DrawnBody* body = s.bodies.of(&p);
    if (!body || !dances(*body)) {
      if (known != joined.end()) known->second.on = false;
      continue;
    }
    const bool fresh = known == joined.end() || !known->second.on;
    const auto is_beside = [&](const auto& o) { return o.first != p.id && o.second.on && distance(o.second.at, body->at) < TOGETHER; };
    if (fresh) joined[p.id] = Dance{.since = now, .leads = std::none_of(joined.begin(), joined.end(), is_beside)};
    Dance& d = joined[p.id];
    d.at = body->at;
    d.seen = now;
    d.figure = body->figure();
  }
  std::erase_if(joined, [now](const auto& d) { return now > d.second.seen + LINGERS; });
}

void FeastPeople::carry(Dance& d) {
  constexpr double POLE = 2.05;  // metres
  const vec3 HANDS{-0.035f, 0, 0.34f};
  const draw::ModelPtr star = s.art.soon("assets/cosmetics/fe_star.glb");
  if (!star || !d.figure) return;
  if (!d.star) {
    d.star = s.scene.add(s.art.once("star pole", [](draw::Art& art) {
      return art.shape(forms::block({0.032f, float(POLE), 0.032f}, 0.008),
                       draw::Material("plain", {{"tint", Color(0.30, 0.19, 0.10)}}), "star pole");
    }));
    draw::Thing on_top = d.star.add(star);
    on_top.place({0, float(POLE), 0.03f});
    on_top.scale(1.5);
  }
  const mat4 his = d.figure->thing.whole();
  const vec3 at = his * vec4(HANDS, 1), ahead = his * vec4(0, 0, 1, 0);
  d.star.place(at);
  d.star.turn(std::atan2(ahead.x, ahead.z));
  s.fight->vfx.lights.glow(at + vec3(0, float(POLE), 0), 1.6, Color(1, 0.62, 0.2) * 0.5, 0.5);
  s.fight->vfx.lights.lamp(at + vec3(0, float(POLE), 0), Color(1, 0.6, 0.22) * 3, 5);
}

void FeastPeople::draw(Dance& d) const {
  const std::string text = s.ui.t(d.words);
  const auto lines = split(text, '\n');
  const double size = s.hud->readable(16), row = 1.35 * size, risen = (s.main.clock - d.since) / d.every;
  const auto spot = s.view.project(d.from);
  if (!spot || distance(d.from, s.view.camera.at) > HEARS) return;
  double wide = 0;
  for (const std::string_view l : lines) wide = std::max(wide, s.ui.canvas.width(l, {.size = size}));
  const Rect& area = s.hud->places().free;
  const vec2 room(float(wide) + 12, float((ROWS + 0.4) * row)), most = vec2(area.w, area.h) - room;
  const vec2 wish = *spot * (s.ui.size() / s.view.size()) - vec2(room.x / 2, room.y) - vec2(area.x, area.y);
  const auto place = s.hud->fit(room, area, glm::clamp(wish / glm::max(most, vec2(1)), 0.f, 1.f), d.place);
  d.place = place.value_or(Rect());
  if (!place) return;
  s.hud->take(*place);
  for (i64 i = 0; i < std::ssize(lines); ++i) {
    const double up = risen - double(i);  // rows that it has risen
    if (up < 0 || up >= ROWS) continue;
    const auto faded = s.ui.canvas.faded(std::min({1.0, 4 * up, 1.5 * (ROWS - up)}));
    s.ui.canvas.text({place->x, place->bottom() - (0.4 + up) * row}, lines[size_t(i)], {
        .size = size,
        .color = feast == "colinde" ? SUNG : SHOUTED,
        .rim = 2.5,
        .align = CENTRE,
        .width = place->w,
    });
  }
}

/// Each holds a lit star on a pole; of those who sing together the first one gives the words.
void FeastPeople::sing() {
  for (auto& [id, d] : joined) {
    if (!d.on) d.star = {};
    else carry(d);
    if (!d.leads) continue;
    d.words = CAROL;
    d.every = 1;
    d.from = d.at + vec3(0, 2.5f, 0);
    if (d.on && s.main.clock > d.since + 0.5 * double(d.played)) sounds.carol(d.at, d.played++);
  }
}

/// She runs to her door, dances there, and drops dead once somebody has danced with her, or towards the end of a minute; then she gets up.
void FeastPeople::lead_goat(draw::Figure& goat, const vec3& door, double dt) {
  const double now = s.main.clock;
  if (goal != door) goal = door, passed = false;
  const vec3 at = goat.thing.at();
  vec3 way = (door - at) * vec3(1, 0, 1);
  if (length(way) > 25) return goat.thing.place(door);
  if (now < fell + GOAT_LIES) return;
  if (goat.playing() == "death") {
    if (goat.rate > 0) goat.rate = -1.2;
    if (goat.position() > 0) return;
    goat.rate = 1;
  }
  if (length(way) > 0.2) {
    const size_t which = size_t(std::min_element(std::begin(feasts::GOAT), std::end(feasts::GOAT), [&](const dvec2& a, const dvec2& b) {
      return length(a - dvec2(door.x, door.z)) < length(b - dvec2(door.x, door.z));
    }) - std::begin(feasts::GOAT));
    const dvec2 by = feasts::GOAT_BY[which];
    passed |= length(by - dvec2(at.x, at.z)) < 0.5;
    if (!passed) way = vec3(by.x - at.x, 0, by.y - at.z);
    goat.play("run");
    goat.thing.turn(std::atan2(way.x, way.z));
    return goat.thing.place(s.main.world.ground.on_ground(at + normal(way) * float(std::min<double>(length(way), GOAT_RUNS * dt))));
  }
  goat.play("dance_goat");
  goat.thing.turn(std::atan2(-at.x, -at.z));
  bool falls = std::fmod(now, 30) < dt;
  for (auto& [id, d] : joined) {
    if (!d.on || distance(d.at, at) > TOGETHER) continue;
    d.words = SHOUT;
    d.every = 2;
    d.from = at + vec3(0, 2.7f, 0);
    falls |= now > d.since + GOAT_DANCES && fell < d.since;
  }
  if (!falls) return;
  fell = now;
  goat.play("death", 0.12, false, true);
}
