#include "game/things/counters/screen/smith_side.h"
#include "engine/base/words.h"
#include "game/fight/monster/kinds.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/things/bag/screen/bag_window.h"
#include "game/things/items/materials.h"
#include "game/things/items/wear.h"
#include "game/things/smith/ascend.h"
#include "game/things/smith/forge.h"
#include "game/ui/screen/asks.h"

namespace {
constexpr Color RECIPE{0.6, 0.82, 1}, RISK{1, 0.62, 0.3}, BONUSES{0.8, 0.65, 1};

void draw_foot(Screen& screen, BagWindow& bag, const Rect& r) {
  UI& ui = screen.ui;
  const Player& me = *screen.player;
  const i64 price = items::mending_price(me);
  Room room(r.in(16, 0), 8);
  Room first(room.top(26), 8), second(room.top(26), 8);
  const bool narrow = r.w < 500;
  const double half = (r.w - 40) / 2, longer = narrow ? 1.14 * half : half;
  const std::string mend = price ? phrase("Repară tot - %d kreds", price) : "Totul e întreg";
  if (asks(ui, first.left(longer), mend, price && me.kreds >= price, {.name = "repair"})) bag.ask("repair", 0);
  const std::string protection = phrase("%s Folosește protecția (%d)", bag.protects ? "✓" : "○", me.bag.held("forge_guard"));
  if (ui.button(first.left(2 * half - longer), protection, {.name = "protection"})) bag.protects = !bag.protects;
  if (!narrow) {
    const Rect under = second.left(half);
    if (const i64 herd = items::joined_mending(me)) {
      const std::string more = phrase("inclusiv echipamentul taberei: %d kreds", herd);
      ui.text({under.x, under.y + 12}, more, 11, UI::MUTED.toward(WHITE, 0.1), CENTRE, under.w);
    }
  }
  const bool has = me.bag.held("forge_fragment") >= forge::FRAGMENTS;
  if (asks(ui, second.left(narrow ? 2 * half + 8 : half), "Creează protecție · 10 fragmente", has)) bag.ask("forge_guard", 0);
}

BagWindow::Told next_step(const Screen& screen, const ItemView& item, std::string_view id, bool protects) {
  const forge::Quote q = forge::quote(*screen.player, id, protects);
  std::vector<std::string> recipe;
  for (auto& [material, count] : q.recipe) recipe.push_back(phrase("%d %s", count, screen.ui.t(items::material_name(material))));
  const char* failure = q.risk && !q.guarded ? "Eșec: −1, minim +6" : "Eșec: nivel păstrat";
  return {item.name, phrase("→ +%d · %d kreds · șansă %d%% · eșecuri %d/%d", items::step(id) + 1, q.cost, q.chance, q.fails, q.pity),
          joined(recipe, " · ") + "   " + failure, items::RARITY[item.rare].toward(WHITE, 0.2), RECIPE, RISK};
}

/// What the next step takes, and which monsters leave it.
std::string recipe_of(const Screen& screen, std::string_view id, bool protects) {
  const Player& me = *screen.player;
  const forge::Quote q = forge::quote(me, id, protects);
  std::string lines = "Materiale necesare și surse:";
  for (auto& [material, count] : q.recipe) {
    std::vector<std::string> from;
    for (const std::string_view kind : forge::sources(material)) if (const Kind* k = find_kind(kind)) from.push_back(screen.ui.t(k->name));
    lines += phrase("\n%d × %s (%d): %s", count, screen.ui.t(items::material_name(material)), me.bag.held(material), joined(from));
  }
  lines += q.risk && !q.guarded ? "\nEșec: −1, fără coborâre sub +6." : "\nEșec: nivelul se păstrează.";
  if (q.guarded) lines += "\nConsumă 1 protecție la încercare, inclusiv la succes.";
  return lines + "\nDupă 4 eșecuri la aceeași treaptă și același model, următoarea încercare reușește. Progresul se salvează.";
}

BagWindow::Told next_stage(const Screen& screen, const ItemView& item, std::string_view id) {
  const Player& me = *screen.player;
  const i64 stage = items::evo(id);
  std::vector<std::string> bonuses;
  for (auto& [letter, value] : item.bonus) bonuses.push_back(screen.ui.t(items::bonus_text(letter, value)));
  std::string text = "Legendar: nu mai poate crește";
  if (stage < items::EVO_MAX && items::class_set(id)) {
    std::vector<std::string> needs;
    const Price price = ascend::price(id);
    for (auto& [material, count] : price.mats) needs.push_back(phrase("%d %s", count, screen.ui.t(items::material_name(material))));
    text = phrase("RITUAL → %s   %s   %d kreds   șansă %d%%", items::EVO_NAMES[stage + 1], joined(needs), price.kreds, ascend::CHANCE[stage]);
  } else if (stage < items::EVO_MAX) {
    const items::EvoNeed& need = items::EVO_NEED[stage];
    const std::string stones = need.stones ? phrase(", %d pietre", need.stones) : "";
    text = phrase("EVOLUȚIE → %s   %d esențe%s   %d kreds   șansă %d%%   (ai %d esențe, %d pietre)",
                  items::EVO_NAMES[stage + 1], need.essences, stones, items::evo_price(id).kreds, need.chance,
                  me.bag.held("esenta"), me.bag.held("piatra"));
  }
  return {item.name, text, (bonuses.empty() ? "fără bonusuri" : "bonusuri: " + joined(bonuses)) + "   ·   bonusurile le leagă Baba Floarea, în sudul satului",
          items::RARITY[item.rare].toward(WHITE, 0.2), items::EVO_COL[std::min<i64>(stage + 1, items::EVO_MAX)].toward(WHITE, 0.3), BONUSES};
}
}  // namespace

void add_smith_side(Screen& screen, BagWindow& bag) {
  BagWindow::Counter& c = bag.counters["smith"];
  c.foot = 70;
  c.help = "Trage un obiect pe nicovală (sau click pe el): acolo îl plusezi, cu ciocanul fierarului. La +9 evoluează.";
  c.draw_foot = [&](const Rect& r) { draw_foot(screen, bag, r); };
  c.tell = [&](std::string_view id) {
    const ItemView item = items::get_item(id);
    bag.tell(items::step(id) < items::STEP_MAX ? next_step(screen, item, id, bag.protects) : next_stage(screen, item, id));
  };
  c.more = [&](std::string_view id) { return items::step(id) < items::STEP_MAX ? recipe_of(screen, id, bag.protects) : ""; };
}
