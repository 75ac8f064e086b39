#include "game/fight/monster/screen/marks.h"
#include "engine/base/random.h"
#include "game/fight/monster/monster.h"

namespace {
enum Layer : u8 { STATUS, FLASH };

struct Tint {
  u8 mark;
  Color color;
};
constexpr Tint TINTS[] = {  // the first that holds shows
    {Monster::CHILLED, {0.5, 0.75, 1, 0.35}},
    {Monster::WOUNDED, {0.4, 1, 0.35, 0.3}},
    {Monster::ROOTED, {0.85, 0.85, 0.85, 0.25}},
};
constexpr Color BLOW{1, 0.9, 0.8, 0.75}, BLOW_ON_LARGE{1, 0.9, 0.8, 0.22}, HEART{1, 0.45, 0.35, 0.18};
constexpr Color GUARD{0.35, 0.62, 1}, RUNES{0.16, 0.44, 1.3}, GOLD{1.15, 0.66, 0.10};

draw::ShapePtr make_guard(draw::Art& art) { return art.shape(draw::sphere(0.62, 2.1, 24, 16), draw::Material("shell", {{"tint", GUARD}}), "guard"); }
draw::ShapePtr make_ring(draw::Art& art) { return art.shape(draw::plane(vec2(1)), draw::Material("runes", {{"tint", RUNES * 1.2}}), "runes"); }
draw::ShapePtr make_ice(draw::Art& art) {
  draw::Mesh block;
  Random random(5);
  for (int i = 0; i < 7; ++i) {  // pointed splinters all round him
    const double wide = random.real(0.2, 0.34), high = random.real(1.2, 2.2);
    const double a = i * TAU / 7 + random.real(0, 0.4);
    const double out = random.real(0.28, 0.52);
    const double lean = random.real(0.05, 0.3), turn = random.real(0, TAU);
    const vec3 foot(std::sin(a) * out, high * 0.45, std::cos(a) * out);
    const mat4 at = glm::rotate(glm::translate(mat4(1), foot), float(lean), vec3(std::cos(a), 0, -std::sin(a)));
    block.join(draw::cone(0, wide, high, 5), glm::rotate(at, float(turn), vec3(0, 1, 0)));
  }
  return art.shape(std::move(block), draw::Material("ice"), "ice");
}
draw::ShapePtr make_crown(draw::Art& art) {
  draw::Mesh gold = draw::torus(0.26, 0.32, 32, 8);
  for (int i = 0; i < 5; ++i) {
    const vec3 round = facing_of(i * TAU / 5) * 0.29f;
    gold.join(draw::cone(0, 0.06, 0.2, 8), glm::translate(mat4(1), round + vec3(0, 0.1f, 0)));
  }
  // Shadowless: what throws shadows opens between the eye and the player.
  return art.shape(std::move(gold), draw::Material("plain unlit shadowless", {{"tint", GOLD}}), "crown");
}
}  // namespace

void MobMarks::show(MobArt& art, draw::Thing place, const Kind& kind, double size, u8 marks, std::optional<Color> sheen, bool flash, double dt) {
  draw::Thing body = place;
  const Tint* tint = nullptr;
  for (const Tint& t : TINTS) if (!tint && marks & t.mark) tint = &t;
  body.overlay(STATUS, tint ? art.film(tint->color) : sheen ? art.scene.art.alike("heat", {{"tint", *sheen}}) : draw::Material());
  const bool large = kind.rank >= Kind::CHIEF || size >= 2;
  body.overlay(FLASH, !flash ? draw::Material() : art.film(std::string_view(kind.key) == "hot_heart" ? HEART : large ? BLOW_ON_LARGE : BLOW));

  turned += dt;
  // In the figure's own axes, whose size is its look's.
  const double own = std::max(0.01, double(place.size().x)), k = size / own;
  const double girth = size * (kind.look.shape == Kind::QUAD ? 0.62 : 1);
  const double top = (kind.look.shape == Kind::HUMAN ? 2.35 : 1.4) / own * std::max(1.0, girth);
  const auto put = [&](draw::Thing& t, u8 mark, const char* name, draw::ShapePtr (*make)(draw::Art&), double height, double scale) {
    const bool on = marks & mark;
    if (on && !t) {
      t = place.add(art.shape(name, make), {}, vec3(0, float(height), 0));
      t.scale(scale);
    }
    t.show(on);
  };
  put(guard, Monster::GUARDED, "guard", make_guard, 0.95 * k, k);
  put(ice, Monster::FROZEN, "ice", make_ice, 0, k * (kind.look.shape == Kind::QUAD ? 0.8 : 1));
  put(ring, Monster::MARKED, "runes", make_ring, top, 1.1 * k);
  put(crown, Monster::WANTED, "crown", make_crown, top, k / size);
  if (marks & Monster::MARKED) ring.turn(turned);
  if (marks & Monster::WANTED) crown.turn(1.5 * turned);
}
