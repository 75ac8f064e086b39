#include "game/tales/feasts/offers.h"
#include "engine/base/contains.h"
#include "engine/base/random.h"
#include "game/land/places/cemetery/plot.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"

namespace feasts {
namespace {
constexpr double NEAR = 2.6, AT_DOOR = 3, BESIDE = 3, SPLASH = 4, RING = 7;  // metres
constexpr i64 EGGS = 30;  // seconds between two with one of the village

struct Looker {
  const Main& main;
  const Player& p;
  const Titled& his;
  const i64 now;
  vec3 on(const dvec2& at, double up = 1.4) const { return main.world.ground.on_ground({at.x, 0, at.y}, up); }
  bool done(const std::string& key) const { return contains(his.done, key); }

  /// Where one does it again and again, but not at once.
  std::optional<Offer> again(i64 seconds, const dvec2& at, Offer::Do what, const char* text, double reach) const {
    const std::string key = once_in(seconds, now);
    return level_distance(p.position(), at) < reach && !done(key) ? std::optional(Offer{what, on(at), text, key}) : std::nullopt;
  }
  std::optional<Offer> place(const dvec2& at, Offer::Do what, const char* text, double reach = NEAR) const {
    return level_distance(p.position(), at) < reach ? std::optional(Offer{what, on(at), text}) : std::nullopt;
  }
  std::optional<Offer> door(Offer::Do what, const char* text, bool once = true) const {
    for (size_t i = 0; i < std::size(DOORS); ++i)
      if (const std::string key = phrase("door%d", i); level_distance(p.position(), DOORS[i]) < AT_DOOR && !(once && done(key)))
        return Offer{what, on(DOORS[i]), text, key};
    return {};
  }
  bool doors_left() const {
    for (size_t i = 0; i < std::size(DOORS); ++i) if (!done(phrase("door%d", i))) return true;
    return false;
  }
  /// Each once a day.
  std::optional<Offer> house(const vec3& from, Offer::Do what, const char* text) const {
    const Person* h = person_near(from);
    if (!h || !contains(HOUSES, h->id) || done(h->id)) return {};
    return Offer{what, on(h->at, 1.9), text, h->id, 0, h};
  }
  std::optional<Offer> along(const std::function<bool(const Player&)>& sings) const {
    for (const Player& o : main.players) {
      if (&o == &p || distance(o.position(), p.position()) > HEARD || !sings(o)) continue;
      auto offer = house(o.position(), Offer::SING, "colindă");
      if (!offer) continue;
      offer->person = nullptr;
      offer->at = p.position() + vec3(0, 2.3f, 0);
      return offer;
    }
    return {};
  }
  /// With everybody in the village, but not at once again.
  std::optional<Offer> knock() const {
    const Person* h = person_near(p.position());
    if (!h) return {};
    const std::string key = once_in(EGGS, now, h->id);
    return done(key) ? std::nullopt : std::optional(Offer{Offer::KNOCK, on(h->at, 1.9), "ciocnește ouă", key, 0, h});
  }
  std::optional<Offer> player(Offer::Do what, const char* text, bool once, double reach = BESIDE) const {
    const auto has_none = [](const Player& o) {  // only the server knows what others hold
      const Titled* t = o.pockets.find<Titled>();
      return t && t->hand == 0;
    };
    for (const Player& o : main.players) {
      if (&o == &p || o.dead || distance(o.position(), p.position()) >= reach) continue;
      if ((what == Offer::KNOCK && has_none(o)) || (once && done("u:" + o.label))) continue;
      return Offer{what, o.position() + vec3(0, 1.9f, 0), text, "u:" + o.label, o.id};
    }
    return {};
  }
  std::optional<Offer> flower(i64 seed, const char* text) const {
    const auto& all = flowers(main.world, seed);
    for (size_t i = 0; i < all.size(); ++i) {
      const std::string key = flower_key(seed, i);
      if (distance(all[i], p.position()) < NEAR && !done(key)) return Offer{Offer::PICK, all[i] + vec3(0, 0.7f, 0), text, key};
    }
    return {};
  }
};
template <class... T> std::optional<Offer> first(T... all) {
  std::optional<Offer> found;
  ((found = found ? found : all), ...);
  return found;
}
}  // namespace

Goals goals(std::string_view id) {
  constexpr Goals ALL[] = {{"andrei", 12, 40}, {"ignat", 3, 12}, {"colinde", 8}, {"anulnou", 5, 20}, {"boboteaza", 3, 12}, {"dragobete", 8, 24},
                           {"martisor", 8, 30}, {"paste", 10}, {"paparuda", 15, 60}, {"rusalii", 10, 40}, {"sanziene", 3}, {"sumedru", 8, 30}};
  for (const Goals& g : ALL) if (g.id == id) return g;
  return {};
}
i64 year_of(const FeastTime& t) { return romanian_date(t.end - 1).year; }
Titled kept_of(const Player& p, const std::string& id, const Folk& folk) {
  const Titled* kept = p.pockets.find<Titled>();
  const auto on = feast_on(folk.now());
  if (!kept || kept->id != id || (on && kept->year != year_of(*on))) return {};
  Titled his = *kept;
  if (his.day != folk.day()) his.done.clear();
  return his;
}

bool is_dark(i64 now) {
  const int hour = romanian_date(now).hour;
  return hour >= 17 || hour < 7;
}

std::optional<dvec2> leads_to(const Main& main, const s_feast& now, const Player& p) {
  const Folk folk(main.args);
  const Titled his = kept_of(p, now.id, folk);
  const std::string& id = now.id;
  if (id == "ignat" || id == "anulnou") return dvec2(now.at.x, now.at.z);
  if (id == "boboteaza") return SHORE + dvec2(0.4, -2);  // beside the cross of ice
  if (id == "rusalii") return MEADOW;
  if (id == "paparuda") return his.hand ? SQUARE : WELL;
  if (id == "sumedru") return his.hand ? MEADOW : PILE;
  const bool flowers_first = id == "dragobete" || (id == "sanziene" && his.hand < 3);
  std::vector<std::pair<std::string, dvec2>> all;
  if (flowers_first) {
    const i64 seed = flower_seed(id, folk.now());
    const auto& there = flowers(main.world, seed);
    for (size_t i = 0; i < there.size(); ++i) all.emplace_back(flower_key(seed, i), dvec2(there[i].x, there[i].z));
  } else if (id == "andrei" || id == "sanziene") {
    for (size_t i = 0; i < std::size(DOORS); ++i) all.emplace_back(id == "andrei" ? phrase("door%d", i) : "", DOORS[i]);
  } else {
    for (const std::string_view house : HOUSES) all.emplace_back(id == "paste" ? once_in(EGGS, folk.now(), house) : house, person(house).at);
  }
  std::erase_if(all, [&](const auto& place) { return contains(his.done, place.first); });
  const auto nearest = std::min_element(all.begin(), all.end(), [&](const auto& a, const auto& b) {
    return level_distance(p.position(), a.second) < level_distance(p.position(), b.second);
  });
  if (nearest == all.end()) return id == "andrei" && is_dark(folk.now()) ? std::optional(cemetery::GATE) : std::nullopt;
  return !flowers_first && id != "colinde" && !his.hand ? BASKET : nearest->second;
}

std::optional<Offer> offer(const Main& main, const s_feast& now, const Player& p, const std::function<bool(const Player&)>& sings) {
  const Folk folk(main.args);
  const Titled his = kept_of(p, now.id, folk);
  const Looker look{main, p, his, folk.now()};
  const std::string& id = now.id;
  if (p.dead) return {};
  if (id == "andrei") {
    if (his.hand) return look.door(Offer::RUB, "unge ușa");
    return look.doors_left() ? look.place(BASKET, Offer::TAKE, "ia usturoi") : std::nullopt;
  }
  if (id == "colinde") return first(look.house(p.position(), Offer::SING, "colindă"), look.along(sings));
  if (id == "anulnou") return now.there ? look.again(60, {now.at.x, now.at.z}, Offer::PLAY, "joacă cu Capra", 4) : std::nullopt;
  if (id == "dragobete")
    return first(look.flower(flower_seed(id, folk.now()), "culege ghiocelul"),
                 his.hand ? look.player(Offer::GIVE, "dăruiește un ghiocel", false) : std::nullopt);
  if (id == "martisor")
    return his.hand ? first(look.player(Offer::TIE, "leagă un mărțișor", true), look.house(p.position(), Offer::TIE, "leagă un mărțișor"))
                    : look.place(BASKET, Offer::TAKE, "ia mărțișoare");
  if (id == "paste")
    return his.hand ? first(look.player(Offer::KNOCK, "ciocnește ouă", false), look.knock())
                    : look.place(BASKET, Offer::TAKE, "ia un ou");
  if (id == "paparuda")
    return his.hand ? first(look.place(SQUARE, Offer::POUR, "udă", SPLASH), look.player(Offer::POUR, "udă", false, SPLASH))
                    : look.place(WELL, Offer::FILL, "umple găleata", 3.4);
  if (id == "rusalii") return look.again(60, MEADOW, Offer::DANCE, "intră în horă", RING);
  if (id == "sanziene")
    return first(his.hand >= 3 ? look.door(Offer::WREATH, "aruncă cununița", false) : std::nullopt,
                 look.flower(flower_seed(id, folk.now()), "culege sânziene"));
  if (id == "sumedru") return his.hand ? look.place(MEADOW, Offer::FEED, "pune pe foc", 4) : look.place(PILE, Offer::LOG, "ia un lemn");
  return {};
}

std::string once_in(i64 seconds, i64 now, std::string_view where) { return phrase("%s@%d", where, now / seconds); }
std::string flower_key(i64 seed, size_t which) { return phrase("f%d.%d", seed % 1000, which); }
i64 flower_seed(std::string_view id, i64 now) { return id == "sanziene" ? now / 3600 : romanian_day(now); }
const std::vector<vec3>& flowers(const World& world, i64 seed) {
  static thread_local struct { const World* of = nullptr; i64 seed = -1; std::vector<vec3> all; } last;  // the same for everybody who asks
  if (last.of == &world && last.seed == seed) return last.all;
  last = {&world, seed, {}};
  Random r(u32(seed * 7 + 3));
  for (int tries = 0; last.all.size() < 12 && tries < 400; ++tries) {
    const double angle = r.real(0, 2 * PI), far = r.real(30, 60);
    const dvec2 at(far * std::cos(angle), far * std::sin(angle));
    const Ground& ground = world.ground;
    if (ground.water_distance(at.x, at.y) < 4 || ground.wooded(at.x, at.y) > 0.1 || ground.road_distance(at.x, at.y) < 3) continue;
    last.all.push_back(ground.on_ground({at.x, 0, at.y}, 0.02));
  }
  return last.all;
}
}  // namespace feasts
