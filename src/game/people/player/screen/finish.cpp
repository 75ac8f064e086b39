#include "game/people/player/screen/finish.h"
#include <algorithm>
#include "engine/draw/particles.h"
#include "game/people/player/screen/figure.h"
#include "game/things/items/bag.h"
#include "game/things/items/stats.h"
#include "game/things/runes/runes.h"

namespace {
constexpr Color GOLD{1, 0.82, 0.45};
constexpr struct { const char* klass; Color rim; } FORM_RIM[] = {  // of a class set's second form
    {"razboinic", {1, 0.42, 0.25}}, {"vanator", {0.45, 1, 0.5}}, {"mag", {0.45, 0.65, 1}}, {"ocrotitor", {1, 0.95, 0.75}}, {"asasin", {0.75, 0.45, 1}}, {"hacker", {0.3, 1, 0.95}}};
constexpr Color BLADES[] = {{1, 0.78, 0.3}, {0.45, 0.85, 1}, {0.6, 0.3, 1}};  // that can be bought
constexpr double WORN_DIRT[] = {0, 0.22, 0.42, 0.62};                            // by how worn it is

/// The light of evolution, by stage; on clothes it is weaker than on weapons.
struct Glow { double power, flow, clothes, shield; };
constexpr Glow STARS[] = {{}, {0.55, 0, 0.22, 0.1}, {0.9, 0.5, 0.36, 0.16}, {1.3, 1, 0.52, 0.24}};
constexpr Glow FORMS[] = {{}, {0.8, 0, 0.3, 0.1}, {0.9, 0, 0.36, 0.16}, {0.85, 0.35, 0.3, 0.24}};

struct Stage {
  i64 stage = 0;
  bool set = false;  // of a class set: its stages are forms
  Color color;
  Stage(const BodyLook& look, std::string_view id) : stage(items::evo(id)), set(items::class_set(id)), color(items::EVO_COL[stage]) {
    if (!set || stage < 2) return;
    color = GOLD;
    if (stage == 2) for (const auto& f : FORM_RIM) if (look.klass == f.klass) color = f.rim;
  }
};
}  // namespace

PeoplePictures::PeoplePictures(draw::Art& art)
    : color(art.picture("assets/people/trim.png")), matter(art.picture("assets/people/matter.png", draw::REPEATS | draw::CRISP)),
      light(art.picture("assets/people/glow.png")) {}

static draw::Material painted(draw::Art& art, std::vector<draw::Setting> set) {
  const PeoplePictures from(art);
  set.push_back({"color", from.color});
  set.push_back({"matter_map", from.matter});
  return art.alike("gear", set);
}
void finish::expect(draw::Art& art) {
  for (const bool skinned : {false, true}) art.looks.warm(painted(art, {}), skinned);
  art.looks.warm(draw::Material("taser"));  // of a hacker's gloves
}

draw::Material finish::of(draw::Art& art, const BodyLook& look, std::string_view slot, std::string_view id) {
  if (!items::known(id)) return {};
  const i64 step = items::step(id), worn = look.wear >> 2 * slot_number(slot) & 3;
  const Stage s(look, id);
  const bool weapon = slot == "weapon", clothes = slot == "armour" || slot == "gloves" || slot == "boots", formed = s.set && s.stage >= 2;

  std::vector<draw::Setting> set;
  const auto add = [&set](const char* name, auto value, double amount) { if (amount > 0.01) set.push_back({name, value}); };
  const double grime = std::min(0.85, (step == 0 && s.stage == 0 ? 0.55 : 0) + WORN_DIRT[worn]);
  const double polish = (step >= 9 ? 1 : step >= 7 ? 0.8 : step >= 4 ? 0.55 : 0) * (1 - 0.3 * double(worn));
  const double temper = formed ? 0 : step >= 9 ? 0.35 : step >= 7 ? 0.45 : 0;
  add("grime", grime, grime);
  add("polish", polish, polish);
  add("temper", temper, temper);
  add("glint", 1.0, step >= 9);
  if (s.set && s.stage >= 3) set.push_back({"shine", vec3(1, 0.82f, 0.5f)});
  if (formed) {
    const Color c = s.color.as_light();
    set.push_back({"form", vec4(float(c.r), float(c.g), float(c.b), s.stage == 2 ? 0.95f : 0.5f)});
    add("runs", 1.0, s.stage >= 3);
  }
  if (s.stage > 0 && (weapon || !formed)) {
    const Glow& g = (s.set ? FORMS : STARS)[s.stage];
    const Color c = s.color.as_light();
    set.push_back({"evolved", vec4(float(c.r), float(c.g), float(c.b), float(clothes ? g.clothes : g.power))});
    const double fill = slot == "shield" ? g.shield : 0;
    if (g.flow + fill > 0) set.push_back({"streams", vec2(float(g.flow * (clothes ? 0.35 : 1)), float(fill))});
  }
  if (const u32 blade = look.cosmetics >> 7 & 3; weapon && blade) {
    const Color c = BLADES[blade - 1].as_light();
    set.push_back({"blade", vec4(float(c.r), float(c.g), float(c.b), 1)});
  }
  if (set.empty()) return {};
  return painted(art, std::move(set));
}

draw::Thing finish::motes(draw::Thing weapon, const draw::Box& box, const BodyLook& look, std::string_view id) {
  const Stage s(look, id);
  return weapon.scene()->let_out({
      .material = draw::Material("spark"),
      .count = s.stage == 2 ? 14 : 30,
      .life = 0.9,
      .stream = true,
      .from = draw::Spray::BOX,
      .extent = box.size() * 0.45f,
      .spread = 30,
      .speed = {0.1, 0.4},
      .pull = {0, 0.5f, 0},
      .size = 0.05,
      .sizes = {1, 0},
      .color = s.color.as_light() * 2.4,
  }, box.middle(), weapon);
}

namespace {
vec3 axis(int i) { vec3 a(0); a[i] = 1; return a; }
vec4 shining(const runes::Engraving* e, float w) {
  if (!e) return vec4(0);
  const Color c = e->color.as_light();
  return {float(c.r), float(c.g), float(c.b), w};
}
}  // namespace

draw::Material finish::signs(draw::Art& art, const draw::Box& box, std::string_view id) {
  const runes::Engraved on = runes::of(id);
  const runes::Engraving *rune = runes::find(on.rune), *chip = runes::find(on.chip);
  if (!rune && !chip) return {};
  const vec3 size = box.size();
  int order[] = {0, 1, 2};  // the longest side is the blade's way, the next its width
  std::stable_sort(std::begin(order), std::end(order), [&](int a, int b) { return size[a] > size[b]; });
  const int way = order[0];
  const float ahead = box.high[way], behind = -box.low[way], towards = ahead >= behind ? 1.f : -1.f;  // a grip lies at the origin
  const float shape = !rune ? 0 : rune->starter() ? 3 : on.rune == runes::MOON ? 1 : on.rune == runes::SUN ? 2 : 0;
  return art.alike("engraved", {{"along", axis(way) * towards}, {"across", axis(order[1])}, {"reach", double(std::max({0.01f, ahead, behind}))},
                                {"rune", shining(rune, shape)}, {"chip", shining(chip, 1)}});
}

std::vector<draw::Thing> finish::sparks(draw::Thing weapon, const draw::Box& box, std::string_view id) {
  const runes::Engraved on = runes::of(id);
  const runes::Engraving *rune = runes::find(on.rune), *chip = runes::find(on.chip);
  if (!rune || (!chip && !rune->starter())) return {};
  const auto rise = [&](const runes::Engraving& of, int count, double size, double pull) {
    return weapon.scene()->let_out({
        .material = draw::Material("spark"),
        .count = count,
        .life = 0.8,
        .stream = true,
        .from = draw::Spray::BOX,
        .extent = box.size() * 0.45f,
        .spread = 40,
        .speed = {0.1, 0.35},
        .pull = {0, float(pull), 0},
        .size = size,
        .sizes = {1, 0},
        .color = of.color.as_light() * 2.4,
    }, box.middle(), weapon);
  };
  if (rune->starter()) return {rise(*rune, 6, 0.04, 0.6)};
  const Color both = rune->color.toward(chip->color, 0.4).as_light() * 0.07;
  return {rise(*rune, 12, 0.04, on.rune == runes::BLOOD ? -1.5 : 0.6), rise(*chip, 8, 0.018, 0.6), weapon.lamp(box.middle(), both, 1.6)};
}
