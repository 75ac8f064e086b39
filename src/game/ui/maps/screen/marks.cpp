// What stands still in the three lands: places, forts, bosses, hunting grounds.
#include "game/fight/monster/kinds.h"
#include "game/fight/monster/spawns.h"
#include "game/land/ground/zones.h"
#include "game/land/lands/lands.h"
#include "game/land/passage/road.h"
#include "game/people/villagers/roster.h"
#include "game/land/places/expeditions/expeditions.h"
#include "game/land/places/tower/shape.h"
#include "game/land/places/war_zone.h"
#include "game/hub/screen/screen.h"
#include "game/ui/maps/screen/maps.h"
#include "game/ui/windows/screen/windows.h"

namespace {
enum class Sign : u8 { NONE, TOWER, CRYPT, SQUARE, GATE, CROSS, DICE };
/// `waits`: what one does there, of Interaction::at_places. It is marked once that has joined.
struct Place { const char* name; dvec2 at; Color color; Sign sign = Sign::NONE; int waits = 0; };
constexpr Place PLACES[] = {
    {"Satul", {0, 0}, {1, 0.92, 0.7}},
    {"Jungla mutanților", Lands::JUNGLE, {0.75, 1, 0.7}},
    {"Cybercity (20+)", Lands::CYBER, {0.9, 0.75, 1}},
    {"Turnul", {TowerShape::CENTER.x, TowerShape::CENTER.z}, {1, 0.6, 0.6}, Sign::TOWER},
    {"Cripta", {-208, -34}, {0.7, 0.85, 1}, Sign::CRYPT},
    {"Subrețeaua", {-140, -280}, {0.4, 0.9, 1}, Sign::SQUARE, Interaction::EXPEDITION},
    {"Fabrica Autonomă", {-260, -460}, {1, 0.65, 0.2}, Sign::SQUARE, Interaction::EXPEDITION},
    {"Templul Sigiliului", {140, 352}, {0.6, 1, 0.7}, Sign::SQUARE, Interaction::EXPEDITION},
    {"Hotare 40+", {passage::GATE.x, passage::GATE.z}, {0.7, 0.85, 1}, Sign::GATE},
    {"Cimitirul Vesel", {-23.25, -36.04}, {0.45, 0.72, 1}, Sign::CROSS, Interaction::CEMETERY},
    {"Mesele de joc", {0, -11.6}, {1, 0.85, 0.5}, Sign::DICE, Interaction::TABLES},
    {"Magistrala → Districtul 77", {-346, -372}, {1, 0.45, 0.9}, Sign::GATE},
};
constexpr Color PALE_GOLD{1, 0.92, 0.75}, PINK{1, 0.45, 0.9}, VIOLET{0.9, 0.7, 1};

void draw(MapView& map, const Place& place) {
  if (place.sign == Sign::NONE || !map.sees(place.at)) return;
  Canvas& canvas = map.ui.canvas;
  const vec2 p = map.at(place.at);
  map.take({p.x - 7, p.y - 7, 14, 14});
  switch (place.sign) {
    case Sign::TOWER: return map.square(p, 10, {0.9, 0.25, 0.35}, {1, 0.85, 0.8});
    case Sign::CRYPT:
      canvas.disc(p, 6.2, {0.85, 0.92, 1});
      return canvas.disc(p, 5, {0.35, 0.6, 1});
    case Sign::SQUARE: return map.square(p, 8, place.color);
    case Sign::GATE:
      canvas.disc(p, 4, place.color);
      return canvas.arc(p, 7, 1.5, 0, TAU, place.color.faded(0.6));
    case Sign::CROSS: return map.sign(p, "✝", 15, place.color, 6);
    case Sign::DICE:
      map.square(p, 8, {0.98, 0.95, 0.88}, place.color);
      for (const float pip : {-2.f, 2.f}) canvas.disc(p + pip, 1, {0.1, 0.1, 0.1});
      return;
    case Sign::NONE: return;
  }
}

void mark_people(MapView& map) {
  constexpr double NEAR = 2.2;  // units a metre: from there on they stand far enough apart for their names
  for (const Person& person : PEOPLE) {
    if (!map.sees(person.at) || !map.shows(maps::sheet_of(person.at.x, person.at.y))) continue;
    map.ui.canvas.disc(map.at(person.at), map.size(3, 2), {0.55, 1, 0.7});
    if (map.big() && map.look().scale > NEAR) map.label(person.at, person.name, 10, {0.75, 1, 0.8}, {0, -11});
  }
}

void mark_valley(const Screen& screen, MapView& map) {
  const auto there = [&](const Place& place) { return !place.waits || screen.interaction.at_places.has(place.waits); };
  for (const Place& place : PLACES) if (there(place)) draw(map, place);
  static const std::vector<dvec2> bosses = [] {
    std::vector<dvec2> all;
    for (const SpawnRow& row : SPAWNS)
      if (const Kind* kind = find_kind(row.kind); kind && kind->rank == Kind::CHIEF && &maps::sheet_of(row.at.x, row.at.y) == &maps::VALLEY)
        all.push_back(row.at);
    return all;
  }();
  for (const dvec2& boss : bosses) {
    const vec2 p = map.at(boss);
    if (!map.sees(p)) continue;
    map.sign(p, "♛", 14, {1, 0.45, 0.35}, 5);
    map.take({p.x - 7, p.y - 8, 14, 14});
  }
  for (const Place& place : PLACES) {
    if (!there(place)) continue;
    if (map.big() || (place.sign != Sign::NONE && place.sign != Sign::DICE))
      map.label(place.at, place.name, map.size(13, 10), place.color, {0, place.sign == Sign::NONE ? 0 : -16});
  }
  if (screen.windows->opens("faction")) {
    map.circle(war_zone::CENTRE, war_zone::REACH, {1, 0.3, 0.45, 0.9}, 2);
    if (const vec2 p = map.at(war_zone::CENTRE); map.sees(p)) {
      map.sign(p, "⚔", 16, {1, 0.4, 0.45}, 7);
      map.take({p.x - 8, p.y - 8, 16, 16});
    }
    if (map.big()) map.label(war_zone::CENTRE, "Falia (PvP)", 11, {1, 0.5, 0.55}, {0, 18});
  }
  if (map.big()) mark_people(map);
}

void mark_grounds(MapView& map) {
  if (!map.shows(maps::VALLEY)) return;
  for (const Zone& zone : ZONES) {
    if (map.big()) {
      map.label(zone.centre, zone.name, 13, PALE_GOLD, {0, -12});
      map.label(zone.centre, phrase("Nv. %d+", zone.level), 11, {1, 0.8, 0.6}, {0, 8});
    } else map.label(zone.centre, phrase("Nv. %d", zone.level), 10, {1, 0.85, 0.7});
  }
}

void mark_marches(MapView& map) {
  for (const Marches::Area& area : Marches::AREAS) {
    const dvec2 at = Marches::CENTER + area.at;
    if (map.big()) map.label(at, area.name, 13, PALE_GOLD, {0, -12});
    map.label(at, phrase("Nv. %d", area.level), 11, {1, 0.85, 0.6}, {0, map.size(8, 0)});
  }
  for (const Marches::Fort& fort : Marches::FORTS) {
    const dvec2 at = Marches::CENTER + fort.at;
    if (map.sees(at)) map.square(map.at(at), 8, {0.95, 0.78, 0.45});
    if (map.big()) map.label(at, fort.name, 11, UI::GOLD, {0, -14});
  }
  for (const Expedition& e : EXPEDITIONS) {
    const dvec2 at(e.entry.x, e.entry.z);
    if (e.region != std::string_view("basm")) continue;
    if (map.sees(at)) map.square(map.at(at), 8, {0.85, 0.6, 1});
    map.label(at, e.name, map.size(11, 9), VIOLET, {0, -14});
  }
  map.label(Marches::CENTER + Marches::VILLAGE, "Poiana Sânzienelor", map.size(12, 10), {0.75, 1, 0.75}, {0, -16});
  mark_people(map);
}

void mark_district(MapView& map) {
  using namespace district;
  map.label(CENTER, "Poarta Kernel", map.size(13, 10), {0.92, 0.95, 1}, {0, -18});
  for (int i = 0; i < int(std::size(SECTORS)); ++i) {
    const Sector& quarter = SECTORS[i];
    const dvec2 at = CENTER + sector_middle(i);
    map.label(at, quarter.name, map.size(12, 9), quarter.color);
    if (map.big()) map.label(at, phrase("%s · Nv. %d+", quarter.trade, quarter.level), 10, quarter.color.faded(0.8), {0, 15});
  }
  const dvec2 boss = CENTER + BOSS_AT, bridge(BRIDGE_B + 8, BRIDGE_Z), portal = CENTER + PORTAL;
  if (map.sees(boss)) map.square(map.at(boss), 10, WHITE);
  map.label(boss, "Zero-Day", map.size(12, 9), WHITE, {0, -16});
  if (map.sees(bridge)) map.ui.canvas.disc(map.at(bridge), 4, PINK);
  map.label(bridge, "Magistrala → Cybercity", map.size(11, 9), PINK, {-10, -14});
  if (map.sees(portal)) map.square(map.at(portal), 8, {1, 0.2, 0.85});
  if (map.big()) map.label(portal, "Pixelul mort (Cybercity)", 10, PINK, {0, 14});
}
}  // namespace

void add_land_marks(Screen& screen, Maps& maps) {
  maps.marks.add(Maps::LAND, [&screen](MapView& map) {
    if (map.shows(maps::VALLEY)) mark_valley(screen, map);
    else if (map.shows(maps::MARCHES)) mark_marches(map);
    else mark_district(map);
  });
  maps.marks.add(Maps::GROUNDS, mark_grounds);
}
