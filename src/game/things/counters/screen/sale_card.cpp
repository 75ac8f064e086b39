#include "game/things/counters/screen/sale_card.h"
#include "engine/base/log.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/things/bag/screen/bag_window.h"
#include "game/things/counters/merchant.h"
#include "game/things/items/locks.h"

namespace {
constexpr double WIDTH = 460, HEIGHT = 318, WARNING = 30, LINE = 17, MARGIN = 26;  // WARNING: higher for what is dear
constexpr double RISES = 0.2, FADES = 0.16;                                        // seconds
}  // namespace

SaleCard::SaleCard(Screen& s, BagWindow& b) : screen(s), bag(b) {
  s.ui.layers.add(UI::ASKING, [this] { if (is_open()) draw(); });
}

bool SaleCard::asking() const { return !screen.settings.has("shop", "ask_sell") || screen.settings.get("shop", "ask_sell").whole() == 1; }
void SaleCard::set_asking(bool on) {
  screen.settings.set("shop", "ask_sell", i64(on));
  screen.settings.save();
}

void SaleCard::ask(i64 where) {
  place = where;
  id = bag.at(place);
  worth = merchant::pays(*screen.player, id);
  valuable = items::valuable(id);
  never_again = false;
  opened_at = screen.ui.seconds;
  screen.ui.focus("Vinde");
  say("SCREEN sell asked: %s for %d (valuable %s)", id, worth, valuable ? "true" : "false");
}

void SaleCard::answer(bool sells) {
  const i64 asked = std::exchange(place, -1);
  if (!sells) return;
  if (never_again) set_asking(false);
  if (bag.at(asked) == id) {
    bag.ask("sell", asked);
    bag.guess(asked, {});
  }
  say("SCREEN sell confirmed: %s (ask again: %s)", id, asking() ? "true" : "false");
}

void SaleCard::draw() {
  if (!screen.player || !screen.windows->is_open("bag") || bag.serving() != "shop") {
    place = -1;
    return;
  }
  UI& ui = screen.ui;
  const double open = ui.seconds - opened_at, x = std::min(1.0, open / RISES);
  const vec2 all = ui.size();
  // Asked first: else the button that the keyboard is on has these keys.
  const bool escaped = ui.key(KEY_ESCAPE), entered = ui.key(KEY_ENTER, true) || ui.key(KEY_PAD_ENTER, true);
  ui.veil(black(0.5 * x));
  const bool beside = ui.area({0, 0, all.x, all.y}, "beside").pressed;

  const double w = std::min(WIDTH, all.x - 24.0), h = HEIGHT + (valuable ? WARNING : 0), low = std::floor(12 * std::pow(1 - x, 2.5));
  const Rect card(std::round((all.x - w) / 2), std::round((all.y - h) / 2) + low, w, h);
  const auto faded = ui.canvas.faded(std::min(1.0, open / FADES));
  ui.panel(card);
  Room room(card.in(MARGIN, 20), 0);
  ui.heading({room.x, room.top(28).y + 24}, "Vinzi obiectul?", 26);
  const Person* who = person_near(screen.player->position(), 3);
  ui.paragraph(room, phrase("%s îl cumpără pe loc. Vânzarea nu se poate anula.", who ? who->name : "Negustorul"), {.size = 13, .color = UI::MUTED.toward(WHITE, 0.15)}, 18);
  ui.divider({room.x, room.top(18).y + 9}, room.w);
  draw_thing(room);
  Room buttons(Rect(card.x + MARGIN, card.bottom() - 24 - 46, card.w - 2 * MARGIN, 46), 12);
  const double half = (card.w - 64) / 2;
  const bool keeps = ui.button(buttons.left(half), "Păstrează"), sells = ui.button(buttons.left(half), "Vinde", {.style = &Theme::main});
  if (keeps || escaped || beside) answer(false);
  else if (sells || entered) answer(true);
}

void SaleCard::draw_thing(Room& room) {
  UI& ui = screen.ui;
  const ItemView item = items::get_item(id);
  const Rect row = room.top(76), cell(row.x, row.y, 76, 76);
  item_cell(screen, cell, id);
  const double x = cell.right() + 16;
  Pen name{.face = STRONG, .size = 19, .color = items::RARITY[item.rare].toward(WHITE, 0.2), .width = row.right() - x};
  const std::string called = ui.t(item.name);
  if (ui.canvas.width(called, name) > name.width) name.size = 15;
  ui.canvas.lines({x, row.y + (ui.canvas.width(called, name) > name.width ? 11 : 26)}, called, name, 18, 2);
  ui.text({x, row.y + 46}, phrase("%s  ·  nivel %d", SLOT_NAMES[item.slot], item.level), 13, UI::MUTED.toward(WHITE, 0.15));
  ui.diamond({x + 5, row.y + 63}, 5, UI::GOLD);
  ui.text({x + 18, row.y + 68}, phrase("Primești %d kreds", worth), 15, UI::GOLD.toward(WHITE, 0.3));
  room.skip(14);
  if (valuable) {
    ui.paragraph(room, "Obiect valoros: pentru astfel de obiecte întrebăm mereu.", {.size = 13, .color = {1, 0.62, 0.3}}, LINE);
    room.skip(WARNING - LINE);
  }
  ui.check(room.top(26), "Nu mai întreba la vânzări (poți schimba în Setări)", never_again);
}
