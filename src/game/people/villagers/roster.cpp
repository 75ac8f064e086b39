#include "game/people/villagers/roster.h"
#include <stdexcept>
#include "game/land/ground/world.h"

// clang-format off
static constexpr Person ROWS[] = {
    {"victoria_vale", "Protectoarea Victoria", "statue", {-2, 3.5}, 0, "victoria", .label_height = 4.9},
    {"victoria_hotare", "Protectoarea Victoria", "statue", {560, -33}, 0, "victoria", .label_height = 4.9},
    {"hotarnic", "Hotarnicul Gheorghe", "s65_straja", {-18, 3}, 90, "hotar", .sigil = Color(1.0, 0.78, 0.3)},
    {"merchant", "Negustorul Ilie", "m_thrower", {13, 9}, 220, "shop"},
    {"smith", "Fierarul Toma", "m_fv_smith", {-12.5, 9.5}, 140, "smith"},
    {"captain", "Căpitanul Radu", "npc_captain", {3.5, -1}, 200, "quest"},
    {"crypt", "Paznicul Criptei", "m_cultist", {-5, 15.5}, 160, "dungeon"},
    {"ilinca", "Ilinca, vraciul junglei", "m_cultist", {150, 252}, 220, "saga"},
    {"broker", "Brokerul Zero", "m_cyber_actor", {-147, -364}, 40, "contract"},
    {"root", "Bunicul Root", "m_d77_root", {-747, -366}, 332, "d77_root", .label_height = 2.2},
    {"vera", "Doctorița Vera", "m_witch", {-9, -6}, 56, "lab"},
    {"floarea", "Baba Floarea, descântătoarea", "m_fv_baba", {6.5, 13.5}, 205, "enchant"},
    {"aurel", "Gravorul Aurel", "m_cultist", {13.5, -7.5}, 250, "runes", .sigil = Color(1.0, 0.55, 0.2)},
    {"kira", "Netrunnera Kira", "m_cyber_actor", {-133, -360}, 300, "netrunner", .sigil = Color(1.0, 0.25, 0.85)},
    {"n_sanziana", "Sânziana, păstrătoarea poienii", "m_ro_n_sanziana", {554, -46}, 180, "chronicle"},
    {"n_blajin", "Blajinul Doru", "m_ro_n_blajin", {537, -39}, 180, "shop"},
    {"n_valva", "Vâlva Albă", "m_ro_n_valva", {576, -44}, 180, "smith"},
    {"n_solomonar", "Solomonarul Ilie", "m_ro_n_solomonar", {553, -63}, 180, "chronicle"},
    {"n_ursitoare", "Ursitoarea Fir-de-Aur", "m_ro_n_ursitoare", {570, -22}, 180, "runes"},
    {"n_gerila", "Gerilă, păzitorul porții", "m_ro_n_gerila", {554, -1}, 180, "chronicle"},
    {"n_ochila", "Ochilă, veghetorul", "m_ro_n_ochila", {539, -23}, 180, "chronicle"},
    {"n_stima", "Știma Izvorului", "m_ro_n_stima", {572, -35}, 180, "chronicle"},
    {"dochia", "Baba Dochia, descântătoarea", "m_fv_dochia", {586, -28}, 259, "enchant"},
};
// clang-format on
const std::span<const Person> PEOPLE = ROWS;

const Person& person(std::string_view id) {
  for (const Person& p : ROWS) if (p.id == id) return p;
  throw std::out_of_range("nobody is called " + std::string(id));
}

const Person* person_near(dvec3 at, double extra) {
  const Person* best = nullptr;
  double nearest = TALK_RANGE + extra;
  for (const Person& p : ROWS)
    if (const double far = length(p.at - dvec2(at.x, at.z)); far < nearest) nearest = far, best = &p;
  return best;
}

Workplace workplace(const Person& p, const World& world) {
  Workplace w;
  w.anvil = p.is("smith");
  w.table = p.is("enchant");
  const dvec3 feet{p.at.x, 0, p.at.y};
  auto on_ground = [&](dvec3 v) { return dvec3(v.x, world.ground.land_at(v.x, v.z), v.z); };
  w.prop = on_ground(feet + (w.anvil ? p.ahead() * 0.72 + p.right() * 0.32 : p.ahead() * 0.85));
  w.prop_turn = p.face * PI / 180;
  w.shed = on_ground(feet - p.ahead() * 2.0);
  w.shed_turn = w.prop_turn - PI / 2;
  return w;
}

void add_people(World& world) {
  for (const Person& p : ROWS) {
    if (p.is("victoria")) continue;  // her statue is solid itself
    const double floor = world.ground.land_at(p.at.x, p.at.y);
    world.solids.add_capsule({p.at.x, floor + 0.35, p.at.y}, {p.at.x, floor + 1.45, p.at.y}, 0.35, WORLD);
    const Workplace w = workplace(p, world);
    if (w.anvil || w.table) world.solids.add_cylinder(w.prop + dvec3(0, 0.45, 0), 0.32, 0.9, WORLD);
    if (!w.table) continue;
    const dquat turn = upright(w.shed_turn);
    world.solids.add_box(w.shed + turn * dvec3(0, 1, -0.95) * SHED_SCALE, turn, dvec3(3, 2, 1.2) * SHED_SCALE, WORLD);
  }
}
