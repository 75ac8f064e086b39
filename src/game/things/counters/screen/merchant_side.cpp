#include "game/things/counters/screen/merchant_side.h"
#include "engine/base/contains.h"
#include "game/hub/screen/screen.h"
#include "game/people/companions/companions.h"
#include "game/people/player/player.h"
#include "game/things/counters/merchant.h"
#include "game/things/items/screen/goods_art.h"
#include "game/things/items/locks.h"
#include "game/things/items/materials.h"
#include "game/things/items/sets.h"
#include "game/things/screen/things_view.h"

namespace {
constexpr double SIDE = 336, MARGIN = 16, FOOT = 36;  // FOOT: free below
constexpr i64 ON_PAGE = 15, TIERS[] = {40, 65, 85};
constexpr const char* HINTS[][3] = {{"Straja: mobi și kreds.", "Asalt: bossi 35+ și expediții 25+.", "Legământ: poveste și contracte 35+."},
                                    {"Straja: mobi 65+ și kreds.", "Asalt: bossi 60+, Iele, Solomonari.", "Legământ: poveste și vânători 60+."},
                                    {"Straja: mobi 85+ și kreds.", "Asalt: bossi 80+ și Solomonari.", "Legământ: poveste și vânători 80+."}};
}  // namespace

MerchantSide::MerchantSide(Screen& s, BagWindow& b) : card(s, b), screen(s), bag(b) {
  bag.counters["shop"] = {.side = SIDE,
                          .draw_side = [this](const Rect& all) { draw(all); },
                          .second = [this](i64 place) { sell(place); },
                          .help = "Click pe marfă: cumperi. Ca să vinzi: click dreapta pe un obiect sau trage-l pe tejghea (te întrebăm întâi)."};
}

void MerchantSide::sell(i64 place) {
  const std::string id = bag.at(place);
  if (id.empty() || bag.refuses(place)) return;
  if (card.asking() || items::valuable(id)) return card.ask(place);
  bag.ask("sell", place);
  bag.guess(place, {});
}

void MerchantSide::draw(const Rect& all) {
  UI& ui = screen.ui;
  Room room(Rect(all.x + MARGIN, all.y + 6, all.w - 2 * MARGIN, all.h - FOOT), 6);
  if (ui.button(room.top(25), "Provizii / Seturi de echipament")) sets = !sets;
  sets ? draw_sets(room) : draw_wares(room);
  draw_counter(all);
}

void MerchantSide::goods(const Rect& r, i64 number, i64 price, const BagWindow::Told& about) {
  UI& ui = screen.ui;
  const Touch t = ui.area(r, phrase("goods %d", number));
  ui.slot(r, t.over ? UI::GOLD : UI::GOLD_DIM);
  if (t.over) ui.canvas.box(r, {.fill = white(0.06), .radius = 6});
  const vec2 m = r.middle() - vec2(0, 5);
  if (number == merchant::FIRST_POTION) goods_art::flask(ui.canvas, m, goods_art::RED);
  else if (number == merchant::FIRST_POTION + 1) goods_art::flask(ui.canvas, m, goods_art::BLUE);
  else if (number == merchant::FIRST_MATERIAL) goods_art::book(ui.canvas, m);
  else goods_art::seal(ui.canvas, m);
  ui.text({r.x, r.bottom() - 5}, phrase("%d kreds", price), 9, UI::GOLD.toward(WHITE, 0.3), CENTRE, r.w);
  if (t.over) bag.tell(about);
  const bool one_too_many = number >= merchant::FIRST_MATERIAL && ui.hasty();  // of potions one wants many, of dear books one
  if (t.clicked && !one_too_many && !bag.unheard()) bag.ask("buy", number);
}

void MerchantSide::draw_wares(Room& room) {
  UI& ui = screen.ui;
  const Player& me = *screen.player;
  constexpr double STEP = 61, CELL = 57, ROW = 75;
  const auto place = [&](i64 i) { return Rect(room.x + double(i % 5) * STEP, room.y + double(i / 5) * ROW, CELL, CELL); };
  i64 i = 0;
  for (const PotionRow& p : items::POTIONS) {
    const std::string gives = p.key == "hp" ? phrase("îți dă înapoi %d%% din viață", 100 * p.gives) : phrase("+%d energie", p.gives);
    goods(place(i), merchant::FIRST_POTION + i, p.price, {p.name, gives, {}, WHITE});
    ++i;
  }
  for (const merchant::Goods& g : merchant::MATERIALS) {
    const MaterialRow& m = *items::material(g.material);
    const i64 held = me.bag.held(g.material);
    const std::string use =
        g.material == std::string_view("carte")
            ? phrase("ridică un skill de Maestru cu un nivel (J: skill-uri)  - ai %d", held)
            : phrase("pune-o pe un monstru din fișa lui (click dreapta): dacă îl dobori, poate fi prins  - ai %d", held);
    goods(place(i), merchant::FIRST_POTION + i, g.price, {m.name, use, {}, m.color});
    ++i;
  }
  for (i64 ware = 0; ware < i64(std::size(merchant::WARES)); ++ware, ++i) {
    const Rect r = place(i);
    const char* id = merchant::WARES[ware];
    const i64 price = merchant::asks(id);
    const Touch t = ui.area(r, id);
    item_cell(screen, r, id, {.over = t.over, .to_wear = true});
    ui.text_raw({r.x, r.bottom() + 12}, ui.L.grouped(price), 11, me.kreds < price ? UI::MUTED : UI::GOLD.toward(WHITE, 0.3), CENTRE, r.w);
    if (t.over) bag.tell_thing(id, phrase("cumperi cu %d kreds", price));
    if (t.clicked && !ui.hasty() && !bag.unheard()) bag.ask("buy", ware);
  }
  room.skip(ROW * double((i + 4) / 5));
  draw_mounts(room);
  more(room);
}

void MerchantSide::draw_mounts(Room& room) {
  UI& ui = screen.ui;
  const Player& me = *screen.player;
  const MountsBought* bought = me.pockets.find<MountsBought>();
  ui.heading({room.x, room.top(16).y + 13}, "Mounturi rare", 14, UI::GOLD.toward(WHITE, 0.2));
  i64 row = 0;
  for (const MountRow& m : MOUNTS) {
    if (!m.price) continue;
    const bool his = bought && bought->has(m.key), armed = armed_mount == row;
    const Rect r = room.top(22);
    const Touch t = ui.area(r, m.key);
    ui.row(r, armed ? UI::GOLD : UI::GOLD_DIM, t.over || armed);
    ui.text({r.x + 10, r.y + 16}, m.name, 13);
    const std::string state = his ? "✔ al tău" : armed ? "încă un click: cumpără" : phrase("%d kreds", m.price);
    ui.text({r.x, r.y + 16}, state, 13, his ? UI::GREEN : armed || me.kreds >= m.price ? UI::GOLD.toward(WHITE, 0.3) : UI::MUTED, RIGHT, r.w - 10);
    if (t.clicked && !ui.hasty()) {
      if (his || armed) bag.ask("buy_mount", row);
      armed_mount = his || armed ? -1 : row;
    }
    ++row;
  }
}

bool MerchantSide::owns(std::string_view piece) const {
  const Bag& b = screen.player->bag;
  return contains(b.inv, piece) || std::any_of(b.equip.begin(), b.equip.end(), [&](auto& worn) { return items::base(worn.second) == piece; });
}

void MerchantSide::draw_sets(Room& room) {
  UI& ui = screen.ui;
  const Player& me = *screen.player;
  const auto wares = items::set_wares(me.klass);
  constexpr double STEP = 61, CELL = 57, ROW = 86;
  for (i64 i = 0; i < ON_PAGE && page * ON_PAGE + i < i64(wares.size()); ++i) {
    const i64 number = page * ON_PAGE + i;
    const ItemRow& piece = *wares[size_t(number)];
    const Rect r(room.x + double(i % 5) * STEP, room.y + 16 + double(i / 5) * ROW, CELL, CELL);
    if (i % 5 == 0)
      for (const GearSet& set : items::GEAR_SETS) if (set.family == piece.gear_set) ui.text({r.x, r.y - 5}, set.name, 12, UI::GOLD.toward(WHITE, 0.2));
    const Touch t = ui.area(r, piece.id);
    item_cell(screen, r, piece.id, {.over = t.over});
    if (owns(piece.id)) ui.text_raw({r.x + 5, r.y + 15}, "✓", 13, UI::GREEN);
    const Price price = items::set_cost(piece.id);
    std::string asks = phrase("%d kreds", price.kreds);
    for (const auto& [token, n] : price.mats) asks += phrase(" + %d × %s (%d)", n, ui.t(items::material_name(token)), me.bag.held(token));
    if (t.over) bag.tell_thing(piece.id, asks);
    if (t.clicked && !ui.hasty() && !bag.unheard()) bag.ask("set_buy", number);
  }
  room.skip(3 * ROW + 4);
  const Rect row = room.top(26);
  for (int i = 0; i < 3; ++i) if (ui.button(cell(row, 3, 26, i), phrase("Nivel %d", TIERS[i]), {.down = i == page})) page = i;
  for (const char* hint : HINTS[page]) ui.text({room.x, room.top(9).y + 12}, hint, 11, UI::MUTED.toward(WHITE, 0.1));
}

/// Once a thing is dragged, all of his side is the counter.
void MerchantSide::draw_counter(const Rect& all) {
  Canvas& canvas = screen.ui.canvas;
  if (const auto* thing = screen.windows->dropped(all); thing && thing->kind == "bag" && bag.at(thing->place) == thing->id) sell(thing->place);
  const auto* carried = screen.windows->on_its_way();
  if (!carried || carried->kind != "bag") return;
  const bool over = screen.windows->above(all);
  const Rect frame = Rect(all.x, all.y, all.w, all.h - FOOT).in(6);
  canvas.box(frame, {.fill = black(over ? 0.55 : 0.25), .edge = UI::GOLD.faded(over ? 0.85 : 0.4), .line = over ? 2.0 : 1.0, .radius = 6});
  const Rect plate(frame.x + 36, all.y + 0.74 * frame.h - 26, frame.w - 72, 52);
  canvas.box(plate, {.fill = {0.05, 0.045, 0.04, 0.95}, .edge = UI::GOLD.faded(0.7), .line = 1, .radius = 6});
  screen.ui.text({plate.x, plate.y + 23}, "Lasă aici ca să vinzi", 15, UI::GOLD.toward(WHITE, 0.3), CENTRE, plate.w);
  const char* sells = card.asking() || items::valuable(carried->id) ? "te întrebăm întâi" : "se vinde pe loc";
  screen.ui.text({plate.x, plate.y + 41}, sells, 12, UI::MUTED.toward(WHITE, 0.1), CENTRE, plate.w);
}
