#include "game/things/life/food.h"
#include "game/hub/main.h"
#include "game/hub/rounds.h"
#include "game/land/places/outposts/towers.h"
#include "game/people/player/player.h"
#include "game/things/bag/report.h"
#include "game/things/items/materials.h"
#include "game/things/requests/requests.h"

const food::Recipe food::RECIPES[4] = {
    {"supa", "Supă de pește", {{"crap", 3}}, "+15% viață maximă", Number::LIFE, 0.15, 20},
    {"gratar", "Știucă la grătar", {{"stiuca", 2}}, "+10% daune", Number::HARM, 0.1, 20},
    {"picanta", "Piranha picantă", {{"piranha", 3}}, "+10% viteză de mers", Number::SPEED, 0.1, 20},
    {"tocana", "Tocana vânătorului", {{"crap", 1}, {"stiuca", 1}, {"piranha", 1}}, "+12% experiență", Number::XP, 0.12, 30}};

namespace {
const food::Recipe* recipe(i64 n) { return n >= 0 && n < std::ssize(food::RECIPES) ? &food::RECIPES[n] : nullptr; }

std::string cook(Player& p, i64 n) {
  const food::Recipe* r = recipe(n);
  if (!r) return {};
  if (!food::near_fire(p)) return "Gătești doar la un foc de tabără (în sat, la avanposturi).";
  if (!Price{.mats = r->fish}.take(p)) return phrase("Pentru %s îți trebuie: %s.", r->name, items::listed(r->fish, " "));
  ++p.bag.mats[r->cooked()];
  return phrase("Ai gătit: %s.", r->name);
}

std::string eat(Player& p, i64 n) {
  const food::Recipe* r = recipe(n);
  if (!r || !Price{.mats = {{r->cooked(), 1}}}.take(p)) return {};
  p.pockets.of<Meal>() = {r->key, double(r->minutes * 60)};
  p.recount();
  return phrase("Ai mâncat %s: %s, %d minute.", r->name, r->gives, r->minutes);
}

void digest(Player& p, double seconds) {
  Meal* meal = p.pockets.find<Meal>();
  if (!meal || meal->key.empty()) return;
  meal->left -= seconds;
  if (meal->left > 0) return;
  *meal = {};
  p.recount();
  p.main.mention(p, "Efectul mâncării a trecut.");
  tell_bag(p);
}
}  // namespace

const food::Recipe* food::eaten(const Player& p) {
  const Meal* meal = p.pockets.find<Meal>();
  if (!meal || meal->left <= 0) return nullptr;
  const auto r = std::find_if(std::begin(RECIPES), std::end(RECIPES), [&](const Recipe& one) { return meal->key == one.key; });
  return r == std::end(RECIPES) ? nullptr : r;
}
bool food::near_fire(const Player& p) {
  const dvec2 at(p.position().x, p.position().z);
  const auto fires = outposts::hearths(p.main.world.ground);
  return std::any_of(fires.begin(), fires.end(), [&](const dvec2& fire) { return distance(fire, at) < FIRE_R; });
}

void food::join(Main& main) {
  Numbers& numbers = main.services.need<Numbers>();
  for (const Recipe& r : RECIPES) numbers.factor(r.number, Numbers::MEAL, [&r](const Player& p) { return eaten(p) == &r ? 1 + r.more : 1; });
}
void food::serve(Main& main) {
  main.services.need<Requests>().on("cook", cook);
  main.services.need<Requests>().on("eat", eat);
  main.services.need<Rounds>().every(30, [&main] { for (Player& p : main.players) digest(p, 0.5); });
}
