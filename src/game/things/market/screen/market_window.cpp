#include "game/things/market/screen/market_window.h"
#include "engine/base/log.h"
#include "engine/base/plain.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/people/player/perks.h"
#include "game/people/player/player.h"
#include "game/things/items/screen/item_cell.h"
#include "game/things/screen/things_view.h"
#include "game/ui/screen/asks.h"

namespace {
const Switch SWITCH{"--market=unequip,put:0:500,buy", "a step every eight seconds from 12 on; also view, collect"};
constexpr double PATIENCE = 2;  // seconds in which the server's answer is awaited
constexpr double OLD = 10;      // seconds after which an open list is asked for again
constexpr double OFFER = 54;    // the height of the button on a card
constexpr const char* NO_PRICE = "Scrie întâi prețul în fereastra pieței (M).";
constexpr i64 NOTHING = 65535;  // no thing's number
/// The numbers of all things whose names hold each of these words, as the player reads them.
std::vector<i64> kinds_named(UI& ui, std::string_view words) {
  const std::string typed = plain(trim(words));
  if (typed.empty()) return {};
  std::vector<i64> all;
  for (size_t i = 0; i < items::list().size() && all.size() < Shelf::KINDS; ++i) {
    const std::string name = plain(ui.t(items::get_item(items::list()[i].id).name));
    const auto parts = split(std::string_view(typed), ' ');
    if (std::all_of(parts.begin(), parts.end(), [&](std::string_view w) { return name.find(w) != name.npos; })) all.push_back(i64(i) + 1);
  }
  return all.empty() ? std::vector<i64>{NOTHING} : all;
}
Color soft() { return UI::MUTED.toward(WHITE, 0.2); }

Task<> trade(Screen& s, std::string steps) {
  double at = 12;
  for (const std::string_view step : split(steps, ',')) {
    co_await TrialHands::playing(s, at);
    s.features.need<MarketWindow>().try_out(step);
    at += 8;
  }
}
}  // namespace

MarketWindow::MarketWindow(Screen& s)
    : screen(s), ui(s.ui), pane(s.windows->add({.name = "market", .action = "market", .title = "Piața satului", .size = {600, 560}, .stands = LEFT, .beside = "bag"})),
      board(s, [this](const s_market*) { asked_at = -9, told_at = ui.seconds; }) {
  pane.draw = [this](Room& room) { draw(room); };
  pane.opened = [this] { ask("view"); };
  s.things->bag.second_clicks.add([this](i64 place) { return screen.windows->is_open("market") && sell(place); });
  if (const std::string steps = s.main.args.text("--market="); !steps.empty()) s.tasks.run(trade(s, steps));
}

void MarketWindow::try_out(std::string_view step) {
  screen.windows->open("market");
  const auto parts = split(step, ':');
  if (parts[0] == "unequip") screen.things->bag.ask("unequip", 0);
  else if (parts[0] == "put" && parts.size() == 3) ask("put", to_whole(parts[1]), to_whole(parts[2]));
  else if (parts[0] == "buy") {
    const s_market::Row* other = nullptr;
    if (board) for (const s_market::Row& row : board->rows) if (!other && !row.own) other = &row;
    ask("buy", other ? other->n : -1);
  } else ask(std::string(parts[0]).c_str());
  say("AUTOTEST market %s", replaced(to_json(to_value(std::vector<std::string>(parts.begin(), parts.end()))), ",", ", "));
}

void MarketWindow::ask(const char* what, i64 n, i64 cost) {
  screen.main.calls.send(SERVER, c_market{what, n, cost, shelf});
  asked_at = ui.seconds;
}
bool MarketWindow::waits() const { return ui.seconds - asked_at < PATIENCE; }
const std::vector<i64>* MarketWindow::prices(std::string_view id) const {
  if (!board) return nullptr;
  const auto found = board->sold.find(market::key(id));
  return found == board->sold.end() ? nullptr : &found->second;
}

bool MarketWindow::sell(i64 place) {
  BagWindow& bag = screen.things->bag;
  if (waits() || bag.refuses(place)) return true;
  if (const i64 cost = to_whole(price); cost > 0) {
    ask("put", place, cost);
    bag.guess(place, {});
    chosen = -1;
    return true;
  }
  const auto* last = prices(bag.at(place));
  suggested = last && has_perk(*screen.player, "web2") ? market::median(*last) : 0;
  if (suggested) price = std::to_string(suggested);
  screen.notices.show(suggested ? phrase("Preț sugerat: %d kreds, după ultimele vânzări. Click dreapta din nou ca să-l pui la vânzare.", suggested) : NO_PRICE);
  return true;
}

void MarketWindow::draw(Room& room) {
  const bool phone = ui.fingers(), lying = ui.lying();
  pane.size = {screen.windows->width(lying ? 820 : 600), phone ? std::min(760.0, double(screen.windows->largest().y)) : 560.0};
  Room beside(lying ? room.left(room.w * 0.42) : Rect());
  Room& own = lying ? beside : room;
  draw_sale(own);
  draw_earned(own.bottom(44));
  const Rect told = phone ? Rect() : room.bottom(18);
  about = "Click pe un rând: îl cumperi. Pe al tău: îl retragi.";
  draw_search(room.top(phone ? 44 : 32));
  draw_list(room);
  if (!phone) ui.text({told.x, told.y + 13}, about, UI::SMALL, soft(), CENTRE, told.w);
}

void MarketWindow::draw_search(const Rect& r) {
  if (!ui.line(r, words, {.hint = "Caută: sabie, coif…", .most = 40}).changed) return;
  shelf = {kinds_named(ui, words)};
  page = 0;
}

/// The server tells a part of a long list at a time: what is wanted beyond it is asked for.
void MarketWindow::draw_list(const Rect& r) {
  const auto says = [&](const char* text) { ui.text({r.x, r.y + 40}, text, UI::NORMAL, soft(), CENTRE, r.w); };
  if (!board) says("Se încarcă…");
  else if (!board->count) says(board->shelf.kinds.empty() ? "Nimic la vânzare încă." : "Nimic cu numele acesta.");
  else ui.pages(r, "listings", page, board->count, ui.fingers() ? 52 : 34, [this](const Rect& place, i64 i) {
    const i64 here = i - board->shelf.first;
    if (here >= 0 && here < std::ssize(board->rows)) draw_row(place, board->rows[size_t(here)]);
    else if (board->shelf == shelf) shelf.first = std::max<i64>(0, i - i64(Shelf::ROWS) / 2);
  });
  if ((!board || board->shelf != shelf || ui.seconds > told_at + OLD) && !waits()) ask("view");
}

void MarketWindow::draw_sale(Room& room) {
  const bool phone = ui.fingers();
  if (phone) draw_own(room.top(58));
  Room line(room.top(phone ? 44 : 34));
  const bool typed = ui.line(line.left(phone ? line.w * 0.5 : 150), price, {.hint = "preț (kreds)", .most = 8, .digits = true}).changed;
  const i64 cost = to_whole(price), cut = board ? board->cut : 0;
  if (typed && cost > 0 && !phone && !screen.windows->is_open("bag")) screen.windows->open("bag");  // its key would be a letter here
  const bool hinted = suggested && cost == suggested;
  const std::string brings = phrase("Primești %d kreds (taxa Pieței: %d%%).", cost * (1000 - cut) / 1000, cut / 10);
  if (phone) {
    if (asks(ui, line, "Pune la vânzare", cost > 0 && chosen >= 0, {.off = waits()}) && chosen >= 0) sell(chosen);
    if (cost > 0) ui.text({room.x, room.top(20).y + 14}, brings, UI::SMALL, soft());
  } else if (cost > 0 && !hinted) {
    ui.text({line.x + 4, line.y + 14}, "Acum click dreapta pe lucru, în inventar.", UI::SMALL, soft());
    ui.text({line.x + 4, line.y + 30}, brings, UI::SMALL, soft());
  } else {
    const char* how = hinted ? "Preț sugerat, după ultimele vânzări. Click dreapta din nou pe lucru ca să-l pui la vânzare."
                             : "Vinzi ceva? Scrie prețul, apoi click dreapta pe lucru, în inventar.";
    const Pen pen{.size = UI::SMALL, .color = hinted ? UI::GREEN : soft(), .width = line.w - 4};
    ui.canvas.lines({line.x + 4, line.y + 14}, ui.t(how), pen, 16, 2);
  }
  ui.divider({room.x, room.y + 2}, room.w);
  room.skip(10);
}

/// On a phone the bag can't stand beside it, so what one could sell stands in the window itself.
void MarketWindow::draw_own(const Rect& strip) {
  constexpr i64 CELLS = 6;
  const auto& inv = screen.player->bag.inv;
  std::vector<i64> full;
  for (i64 i = 0; i < std::ssize(inv); ++i) if (!inv[size_t(i)].empty()) full.push_back(i);
  const i64 count = std::ssize(full), shown = count > CELLS ? CELLS - 1 : CELLS;
  if (!count) ui.text({strip.x, strip.y + 32}, "Ce ai în inventar poți vinde de aici.", UI::NORMAL, soft(), CENTRE, strip.w);
  const double step = (strip.w + 6) / CELLS;
  if (first >= count) first = 0;
  for (i64 i = 0; i < shown && first + i < count; ++i) {
    const i64 place = full[size_t(first + i)];
    const Rect r(strip.x + double(i) * step, strip.y, step - 6, 56);
    const auto scope = ui.in(place);
    if (ui.area(r, "thing").clicked) chosen = place;
    item_cell(screen, r, inv[size_t(place)], {.over = chosen == place, .own = true});
  }
  if (shown < CELLS && ui.button({strip.x + double(shown) * step, strip.y, step - 6, 56}, "›")) first += shown;
}

/// Whether another window lies over it, and with that over its prices.
bool MarketWindow::covered() const {
  const Rect own = *screen.windows->place("market");
  bool above = false, covered = false;
  screen.windows->each_place([&](const Rect& r) {
    if (r == own) above = true;
    else covered |= above && r.x < own.right() && r.right() > own.x;
  });
  return covered;
}

void MarketWindow::draw_row(const Rect& r, const s_market::Row& row) {
  const bool phone = ui.fingers();
  const auto scope = ui.in(row.n);  // a press belongs to its listing, also when the list moves under it
  const Touch t = ui.area(r, "row");
  const ItemView item = items::get_item(row.item);
  ui.row(r, row.own ? UI::BLUE : UI::GOLD_DIM, t.over);
  const Rect icon(r.x + 4, r.y + 3, r.h - 6, r.h - 6);
  item_cell(screen, icon, row.item);
  const std::vector<i64>* last = has_perk(*screen.player, "web1") ? prices(row.item) : nullptr;
  std::string sold;
  if (last) for (const i64 p : *last) sold += (sold.empty() ? "" : ", ") + ui.L.grouped(p);
  const double price_at = 128, left = icon.right() + 10, middle = r.y + r.h / 2 + 5;
  const double y = phone ? r.y + 22 : middle, price_y = phone ? r.y + 40 : middle;  // on a phone the name has a line of its own
  const double named = phone ? r.right() - 12 : r.right() - price_at - 112;         // where it ends
  const Pen name{.face = STRONG, .size = 13, .color = items::RARITY[item.rare].toward(WHITE, 0.2)}, small{.size = 11, .color = row.own ? UI::BLUE : UI::MUTED};
  ui.canvas.text({left, y}, ui.canvas.shortened(item ? ui.t(item.name) : row.item, name, named - left), name);
  const std::string who = row.own ? ui.t("al tău") : row.seller;
  if (phone) ui.canvas.text({left, price_y}, ui.canvas.shortened(last ? who + "  ·  " + sold : who, small, r.right() - price_at - left), small);
  else ui.canvas.text({named, y}, who, small);
  if (phone && looked == row.n) item_tip(screen, row.item, {.price = phrase("%d kreds", row.price), .foot = OFFER});
  if (t.over && !phone) {
    item_tip(screen, row.item, {.price = phrase("%d kreds", row.price)});
    if (last) about = phrase("Ultimele vânzări: %s kreds", sold);
    const std::string does = row.own ? "Retrage" : ui.armed("dear") ? "încă o dată" : phrase("%d kreds", row.price);
    ui.look(row.own ? ui.theme->button : ui.theme->main, {r.right() - 158, r.y + 2, 154, r.h - 4}, t.down ? DOWN : REST, waits(), does);
  } else {
    if (last) {
      const double ratio = double(row.price) / double(std::max<i64>(1, market::median(*last)));
      const auto [mark, color] = ratio > 1.15   ? std::pair("▲", Color(1, 0.5, 0.42))
                                 : ratio < 0.87 ? std::pair("▼", Color(0.5, 0.95, 0.6))
                                                : std::pair("≈", Color(0.75, 0.78, 0.85));
      ui.text_raw({r.right() - price_at, price_y}, mark, 12, color);
    }
    ui.text({r.x, price_y}, phrase("%d kreds", row.price), 13, screen.player->kreds >= row.price ? UI::GOLD.toward(WHITE, 0.3) : UI::MUTED, RIGHT, r.w - 12);
  }
  if (t.pressed) in_sight = !covered();  // nobody buys at a price that he doesn't see: his press only brings the window to the front
  if (!t.clicked || !in_sight || waits() || ui.hasty()) return;  // the next thing may lie under the second half of a double click
  if (phone) {
    looked = row.n;
    return;
  }
  const i64 has = screen.player->kreds;
  const bool dear = !row.own && row.price <= has && 4 * row.price > has;
  if (!dear || ui.twice("dear", true)) ask(row.own ? "cancel" : "buy", row.n);
}

/// A finger sees the thing first: what it asks for stands on its card.
void MarketWindow::offer(const Rect& foot) {
  if (looked < 0) return;
  const auto scope = ui.in("offered");
  const bool beside = ui.area({0, 0, ui.size().x, ui.size().y}, "beside it").pressed;
  const s_market::Row* row = nullptr;
  if (board) for (const s_market::Row& r : board->rows) if (r.n == looked) row = &r;
  if (beside || !row || !screen.windows->is_open("market")) return void(looked = -1);
  if (foot.w <= 0 || !ui.button(foot.in(14, 8), row->own ? "Retrage" : phrase("Cumpără: %d kreds", row->price), {.style = &Theme::main})) return;
  ask(row->own ? "cancel" : "buy", looked);
  looked = -1;
}

void MarketWindow::draw_earned(const Rect& r) {
  Room room(r);
  const Rect button = room.right(ui.fingers() ? r.w * 0.5 : 190);
  ui.text({room.x, room.y + 18}, "Câștiguri", UI::SMALL, soft());
  const i64 earned = board ? board->earned : 0;
  ui.text({room.x, room.y + 37}, phrase("%d kreds", earned), 17, earned ? UI::GREEN : UI::MUTED);
  if (ui.button(button, "Ridică", {.style = &Theme::main, .off = earned <= 0 || waits()})) ask("collect");
}
