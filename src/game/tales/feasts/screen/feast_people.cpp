#include "game/tales/feasts/screen/feast_people.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/people/player/screen/figure.h"
#include "game/tales/feasts/offers.h"
#include "game/ui/hud/screen/hud.h"

namespace {
constexpr double SEEN = 90, TOGETHER = 6, BEAT = 0.4;           // metres; seconds
constexpr double GOAT_RUNS = 4, GOAT_DANCES = 6.5, GOAT_LIES = 3.5;
constexpr double LINE_LASTS = 2.6, LINE_RISES = 0.42;            // seconds; metres in each
constexpr Color SUNG{1, 0.88, 0.5}, SHOUTED{0.95, 0.7, 1};
constexpr const char* CAROL = "Gazdă, nu stinge lumina,\nc-am venit prin nea, pe jos,\ncu o stea făcută-n casă\nși cu glasul cam pe dos.\nPune lemne, pune masa,\nmai așază un pahar:\ncine-i încă pe drum, noaptea,\nsă găsească loc. Și jar.";
constexpr const char* SHOUT = "Ța, ța, ța, căpriță, sus!\nAnul vechi pe gard s-a dus,\nAnul nou la poartă bate:\ndă-i cu coarnele în spate!";
std::string outfit(const char* name) { return phrase("assets/outfits/%s.glb", name); }
}  // namespace

FeastPeople::FeastPeople(Screen& screen, FeastSounds& sounds) : s(screen), sounds(sounds) {
  s.hud->words.add(20, [this](const Player&) {
    for (const Line& l : lines) s.hud->say({.at = l.at + vec3(0, LINE_RISES * (s.main.clock - l.since), 0), .text = l.text, .color = feast == "colinde" ? SUNG : SHOUTED, .size = 15, .weight = 900});
  });
}

const std::vector<FeastPeople::Role>& FeastPeople::roles() {
  static const std::vector<Role> ALL = [] {
    std::vector<Role> all{{"anulnou", "set_fe_capra", "", "dance_goat", feasts::DOORS[0], 0}, {"paparuda", "set_fe_paparuda", "", "dance", feasts::SQUARE, 200},
                          {"rusalii", "set_fe_calusar", "own_fe_vataf", "idle_stick", feasts::MEADOW + dvec2(0.5, 0.7), 270}, {"rusalii", "set_fe_calusar", "own_fe_mut", "dance_bear", feasts::MEADOW + dvec2(-1.7, -2.3), 300}};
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
  const draw::ModelPtr body = art.soon("assets/warrior.glb"), clothes = art.soon(outfit(d.role->outfit)), own = *d.role->own ? art.soon(outfit(d.role->own)) : nullptr;
  if (!body || !clothes || (*d.role->own && !own)) return false;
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
    dancers.clear(), lines.clear();
    for (const Role& r : roles()) if (r.feast == now) dancers.push_back({&r, nullptr});
  }
  if (feast.empty()) return;
  listen();
  std::erase_if(lines, [this](const Line& l) { return s.main.clock > l.since + LINE_LASTS; });
  if (feast == "colinde") sing();
  const bool on_beat = (beat += dt) > BEAT;
  if (on_beat) beat = std::fmod(beat, BEAT);
  for (Dancer& d : dancers) {
    const bool near = length(d.role->at - dvec2(s.drawn_at.x, s.drawn_at.z)) < SEEN;
    if (!d.body && (!near || !dress(d))) continue;
    d.body->thing.show(near);
    if (!near) continue;
    if (feast == "anulnou") lead_goat(*d.body, goat, dt);
    d.body->advance(dt);
  }
  if (!on_beat || dancers.empty() || !dancers[0].body || s.main.clock < fell + GOAT_LIES) return;
  sounds.play("jingle", dancers[0].body->thing.at(), {.db = -4, .pitch = s.main.chance.real(0.9, 1.1), .reach = 30});
  if (feast == "anulnou") sounds.play("clack", dancers[0].body->thing.at(), {.reach = 35});
}

bool FeastPeople::dances(DrawnBody& body) {
  const draw::Figure* figure = body.figure();
  return figure && figure->playing() == "dance";
}

void FeastPeople::listen() {
  std::map<i64, Dance> now;
  for (Player& p : s.main.players) {
    DrawnBody* body = s.bodies.of(&p);
    if (!body || !dances(*body)) continue;
    const auto known = joined.find(p.id);
    Dance& d = now[p.id] = known == joined.end() ? Dance{.since = s.main.clock} : known->second;
    d.at = body->at;
  }
  joined = std::move(now);
}

void FeastPeople::call_out(Dance& d, const char* text, double every, const vec3& from) {
  const std::string words = s.ui.t(text);
  const auto all = split(words, '\n');
  if (d.said >= std::ssize(all) || s.main.clock < d.since + double(d.said) * every) return;
  lines.push_back({from, std::string(all[size_t(d.said++)]), s.main.clock});
}

/// Of those who sing together the first one gives the words.
void FeastPeople::sing() {
  for (auto& own : joined) {
    Dance& d = own.second;
    if (std::any_of(joined.begin(), joined.end(), [&d](const auto& o) { return o.second.since < d.since && distance(o.second.at, d.at) < TOGETHER; })) continue;
    call_out(d, CAROL, 1, d.at + vec3(0, 2.3f, 0));
    if (s.main.clock > d.since + 0.5 * double(d.played)) sounds.carol(d.at, d.played++);
  }
}

/// She runs to her door, dances there, and drops dead once somebody has danced with her, or towards the end of a minute; then she gets up.
void FeastPeople::lead_goat(draw::Figure& goat, const vec3& door, double dt) {
  const double now = s.main.clock;
  const vec3 at = goat.thing.at(), way = (door - at) * vec3(1, 0, 1);
  if (length(way) > 25) return goat.thing.place(door);
  if (now < fell + GOAT_LIES) return;
  if (goat.playing() == "death") {
    if (goat.rate > 0) goat.rate = -1.2;
    if (goat.position() > 0) return;
    goat.rate = 1;
  }
  if (length(way) > 0.2) {
    goat.play("run");
    goat.thing.turn(std::atan2(way.x, way.z));
    return goat.thing.place(s.main.world.ground.on_ground(at + normal(way) * float(std::min<double>(length(way), GOAT_RUNS * dt))));
  }
  goat.play("dance_goat");
  goat.thing.turn(std::atan2(-at.x, -at.z));
  bool falls = std::fmod(now, 30) < dt;
  for (auto& [id, d] : joined) {
    if (distance(d.at, at) > TOGETHER) continue;
    call_out(d, SHOUT, 2, at + vec3(0, 2.7f, 0));
    falls |= now > d.since + GOAT_DANCES && fell < d.since;
  }
  if (!falls) return;
  fell = now;
  goat.play("death", 0.12, false, true);
}
