#include "game/company/tables/screen/tables_view.h"
#include "engine/base/contains.h"
#include "game/company/tables/tables.h"
#include "game/hub/screen/selftest.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/lang/amounts.h"

namespace {
const Switch SWITCH{"--tg=table", "sits down at the nearest table and plays as the house does (remi, too)"};
constexpr Color WOOD{0.24, 0.15, 0.08}, FELT{0.12, 0.2, 0.14};
constexpr Color DARK{0.36, 0.17, 0.1}, LIGHT{0.78, 0.6, 0.36};    // points of the board
constexpr Color OWN{0.95, 0.9, 0.78}, OTHERS{0.25, 0.2, 0.2};     // pieces
constexpr Color LIT{1, 0.82, 0.35};                               // what he may touch
constexpr Color IVORY{0.96, 0.93, 0.85};                          // dice and tiles
constexpr Color TILE_COLORS[] = {{0.82, 0.16, 0.14}, {0.85, 0.6, 0.05}, {0.12, 0.35, 0.8}, {0.12, 0.12, 0.14}};  // as remi::name has them
constexpr double TILE_W = 38, TILE_H = 52, LEAST_STEP = 34, DOING = 42, NARROW = 500, LOW = 330, COLUMN = 180;

void die(UI& ui, const Rect& r, i64 number, bool used) {
  ui.canvas.box(r, {.fill = IVORY.faded(used ? 0.35 : 1), .radius = r.w * 0.18, .shadow = 6});
  static constexpr int DOTS[] = {0, 0b000010000, 0b100000001, 0b100010001, 0b101000101, 0b101010101, 0b101101101};
  for (int i = 0; i < 9; ++i) {
    if (!(DOTS[number] >> i & 1)) continue;
    const double x = r.x + r.w * (0.2 + 0.3 * (i % 3)) - r.w * 0.08;
    const double y = r.y + r.h * (0.2 + 0.3 * (i / 3)) - r.h * 0.08;
    ui.canvas.box({x, y, r.w * 0.16, r.h * 0.16}, {.fill = black(used ? 0.4 : 0.85), .radius = 99});
  }
}
}  // namespace

TablesView::TablesView(Screen& s) : screen(s), table(s, [this](const s_tg* now) {
  if (!now || now->game.empty()) from = 0, chosen.clear(), ready.clear(), hand.clear();
  if (now && now->game.empty()) ask({.what = "ranks"});  // his game counts among them
}), ranks(s) {
  s.windows->add({
      .name = "tables",
      .title = "Mesele hanului",
      .size = {760, 600},
      .draw = [this](Room& room) { draw(room); },
      .opened = [this] { ask({.what = "open"}), ask({.what = "ranks"}); },
      .fills = true,
      .stays = [this] { return screen.player && (near(*screen.player) || (table && table->seat >= 0)); },
  });
  s.interaction.at_places.add(Interaction::TABLES, [this](const Player& me) {
    if (!near(me)) return false;
    screen.windows->open("tables");
    return true;
  });
  s.hud->words.add(Hud::PLACES, [this](const Player& me) {
    const dvec2* at = near(me);
    if (!at) return;
    const vec3 over = screen.main.world.ground.on_ground({at->x, 0, at->y}, 1.5);
    screen.hud->say({.at = over, .text = "G - joacă table sau remi", .key = true});
  });
  if (const std::string game = s.main.args.text("--tg="); !game.empty())
    s.steps[Screen::BEFORE_BODIES].add(Screen::TRIALS, [this, game, at = 0.0, frames = 0](double) mutable {
      constexpr double PACE = 0.6;  // seconds from one press to the next
      constexpr int SEEN = 3;       // frames in which it shows what the last one did
      if (!screen.player || screen.main.clock < at || ++frames < SEEN) return;
      at = screen.main.clock + PACE, frames = 0;
      if (!screen.windows->is_open("tables")) screen.test->hands.tap("talk");
      else screen.test->hands.press(next_press(game));
    });
}

/// For trials: what somebody presses now who plays as the house does.
std::string TablesView::next_press(const std::string& game) const {
  if (!table || table->seat < 0) return game == "remi" ? "Joacă remi" : "Joacă table";
  if (!table->live) return table->won < 0 ? "Începe" : "";
  if (!mine()) return "";
  const c_tg wish = house_plays(*table);
  if (wish.what == "roll") return "Aruncă zarurile";
  if (wish.what == "draw") return wish.a ? "Ia piesa aruncată" : "draw";
  if (table->game == "table") return phrase("point %d", from == wish.a ? std::max<i64>(0, wish.a - wish.b) : wish.a);
  const bool throws = wish.what == "move", new_ones = !throws && wish.a < 0;
  if (new_ones && ready.size() == wish.tiles.size()) return "lay";
  Names wanted = throws ? Names{wish.text} : wish.tiles[new_ones ? ready.size() : 0];
  for (const size_t i : chosen) {
    const auto one = std::find(wanted.begin(), wanted.end(), hand[i]);
    if (one == wanted.end()) return phrase("tile %d", i);
    wanted.erase(one);
  }
  if (wanted.empty()) return throws ? "Aruncă" : new_ones ? "Formație" : phrase("row %d", wish.a);
  for (size_t i = 0; i < hand.size(); ++i)
    if (hand[i] == wanted[0] && !set_aside(i) && !contains(chosen, i)) return phrase("tile %d", i);
  return "";
}

const dvec2* TablesView::near(const Player& me) {
  for (const dvec2& at : inn::TABLES) if (level_distance(me.position(), at) < Tables::REACH) return &at;
  return nullptr;
}

void TablesView::draw(Room& room) {
  UI& ui = screen.ui;
  look_again();
  const bool plays = table && !table->game.empty() && (table->live || table->won >= 0);
  const bool low = plays && room.h < LOW && room.w > NARROW;  // a phone held across: all but the board stands beside something
  Room head = room;
  if (low) head.w *= 0.4f;
  if (ui.tabs(head, page, {{"Masa"}, {"Clasament"}}) && page == 1) ask({.what = "ranks"});
  const float high = head.y - room.y;
  if (low) draw_players({head.right() + 8, room.y, room.w - head.w - 8, high - head.gap});
  room.skip(high);
  if (page == 1) return draw_ranks(room);
  if (!plays) return draw_choice(room);
  if (!low) draw_players(room.top(40));
  draw_doing(low ? room.right(COLUMN) : room.bottom(room.w < NARROW && table->game == "remi" ? 2 * DOING + 8 : DOING));
  if (table->game == "table") draw_board(room);
  else draw_remi(room);
}
/// Who only looks isn't told of each move.
void TablesView::look_again() {
  constexpr double EVERY = 2;  // seconds
  if (!table || table->seat >= 0 || screen.main.clock < looked + EVERY) return;
  looked = screen.main.clock;
  ask({.what = "open"});
}

void TablesView::draw_choice(Room& room) {
  UI& ui = screen.ui;
  const bool sits = table && table->seat >= 0, chosen_game = table && !table->game.empty();
  const char* how = sits ? "Așteptăm să se mai așeze cineva. Poți începe și cu Hangița: joacă bine și ține minte."
                         : "Așază-te. Cine e singur joacă cu Hangița, iar ea nu pierde de dragul nimănui.";
  ui.paragraph(room, how, {.size = UI::NORMAL, .color = UI::MUTED}, 20);
  if (chosen_game) for (const std::string& name : table->names) {
    const Rect r = room.top(34);
    ui.row(r);
    ui.canvas.text({r.x + 14, r.y + 22}, name, {.face = STRONG, .size = UI::NORMAL});
  }
  Room row(room.top(44), 10);
  if (sits) {
    if (ui.button(row.left((row.w - 10) / 2), "Începe", {.style = &Theme::main})) ask({.what = "start"});
    if (ui.button(row, "Ridică-te")) ask({.what = "leave"});
  } else {
    const double each = chosen_game ? row.w : (row.w - 10) / 2;
    for (const auto& [game, words] : {std::pair("table", "Joacă table"), {"remi", "Joacă remi"}})
      if (!chosen_game || table->game == game)
        if (ui.button(row.left(each), words, {.style = &Theme::main})) ask({.what = "sit", .text = game});
  }
  room.skip(8);
  draw_ranks(room);  // what there is to win
}

void TablesView::draw_ranks(Room& whole) {
  if (ranks) screen.ui.scroll(whole, "ranks", [this](Room& room) { draw_tournament(room), draw_best(room); });
}
void TablesView::draw_tournament(Room& room) {
  UI& ui = screen.ui;
  const s_tg_ranks::Tour& tour = ranks->tour;
  ui.heading({room.x, room.top(24).y + 16}, "Turneul hanului", UI::HEAD);
  const std::string rest = amounts::span(std::max<i64>(0, ::whole(tour.left - ranks.age())));
  ui.paragraph(room, phrase("Se încheie peste %s. Primii trei la fiecare joc, de la 30 de puncte, câștigă kreds.", rest),
               {.size = UI::SMALL, .color = UI::MUTED}, 17);
  Room both(room.top(4 * 24 + 12), 10);
  const Rect left = both.left((both.w - 10) / 2);
  const auto draw_game = [&](const Rect& r, const char* game, const auto& best, i64 mine) {
    ui.row(r, UI::GOLD_DIM);
    Room lines(r.in(12, 6), 0);
    const Rect head = lines.top(24);
    ui.text({head.x, head.y + 16}, game, {.face = STRONG, .size = UI::NORMAL, .color = UI::GOLD});
    ui.text({head.x, head.y + 16}, phrase("Tu: %d", mine), {.size = UI::SMALL, .color = UI::MUTED, .align = RIGHT, .width = head.w});
    for (size_t i = 0; i < best.size(); ++i) {
      const Rect line = lines.top(24);
      const Pen name{.size = UI::NORMAL};
      ui.canvas.text({line.x, line.y + 16}, ui.canvas.shortened(phrase("%d.  %s", i + 1, best[i].name), name, line.w - 50), name);
      ui.canvas.text({line.x, line.y + 16}, phrase("%d", best[i].points), {.face = STRONG, .size = UI::NORMAL, .align = RIGHT, .width = line.w});
    }
  };
  draw_game(left, "Table", tour.table, tour.mine[0]);
  draw_game(both, "Remi", tour.remi, tour.mine[1]);
  room.skip(8);
}
void TablesView::draw_best(Room& room) {
  UI& ui = screen.ui;
  if (ranks->rows.empty()) return ui.paragraph(room, "Încă n-a câștigat nimeni.", {.size = UI::NORMAL, .color = UI::MUTED}, 20);
  for (size_t i = 0; i < ranks->rows.size(); ++i) {
    const auto& row = ranks->rows[i];
    const Rect r = room.top(34);
    ui.row(r, i ? UI::GOLD_DIM : UI::GOLD);
    ui.canvas.text({r.x + 12, r.y + 22}, phrase("%d.  %s", i + 1, row.name), {.face = STRONG, .size = UI::NORMAL});
    const Pen small{.size = UI::SMALL, .color = UI::MUTED, .align = RIGHT, .width = r.w - 12};
    ui.text({r.x, r.y + 22}, phrase("%d din %d câștigate · %d marț", row.won, row.games, row.mart), small);
  }
}

void TablesView::draw_players(const Rect& r) const {
  UI& ui = screen.ui;
  Room row(r, 8);
  const double each = (r.w - 8 * double(table->names.size() - 1)) / double(table->names.size());
  for (size_t i = 0; i < table->names.size(); ++i) {
    const Rect place = row.left(each);
    const bool turn = table->live && table->turn == i64(i), won = table->won == i64(i);
    ui.row(place, turn || won ? UI::GOLD : UI::GOLD_DIM, turn);
    std::string more;
    if (won) more = ui.t(table->mart ? "a câștigat, cu marț!" : "a câștigat!");
    else if (turn) more = phrase("%d s", std::ceil(std::max(0.0, table->left - table.age())));
    if (more.empty() && i < table->counts.size()) more = phrase("▮ %d", table->counts[i]);
    const Pen small{.face = STRONG, .size = UI::SMALL, .color = turn || won ? UI::GOLD : UI::MUTED, .align = RIGHT, .width = place.w - 10};
    const Pen name{.size = UI::NORMAL};
    const std::string who = table->names[i] == Tables::HOUSE ? ui.t(Tables::HOUSE) : table->names[i];
    ui.canvas.text({place.x + 10, place.y + 25}, ui.canvas.shortened(who, name, place.w - 28 - ui.canvas.width(more, small)), name);
    ui.canvas.text({place.x, place.y + 25}, more, small);
  }
}

/// What the player may do now, in words.
void TablesView::draw_doing(const Rect& r) {
  UI& ui = screen.ui;
  const bool column = r.w <= COLUMN;
  Room row(r, 8);
  const Rect leaves = column || r.h > DOING ? row.bottom(DOING) : row.right(r.w < NARROW ? 78 : 130);
  const auto place = [&](double width) { return column ? row.top(DOING) : row.left(width); };
  if (table->seat >= 0 && (table->live ? ui.sure(leaves, "Renunță", "Sigur?") : ui.button(leaves, "Ridică-te"))) ask({.what = "leave"});
  if (!mine()) {
    const char* why = table->won >= 0 ? "Jocul s-a încheiat." : table->seat < 0 ? "Te uiți cum joacă." : "Aștepți rândul tău.";
    return ui.text({row.x + 4, row.y + 26}, why, {.size = UI::NORMAL, .color = UI::MUTED});
  }
  if (table->game == "table") {
    if (table->can.empty()) {
      if (ui.button(place(std::min(200.0, double(row.w))), "Aruncă zarurile", {.style = &Theme::main})) ask({.what = "roll"});
    } else ui.text({row.x + 4, row.y + 26}, "Ia o piesă luminată.", {.size = UI::NORMAL, .color = UI::GOLD});
    return;
  }
  if (!table->drawn) {
    const double each = std::min(150.0, (row.w - 8) / 2.0);
    if (ui.button(place(each), phrase("Trage (%d)", table->pile), {.style = &Theme::main, .name = "draw"})) ask({.what = "draw"});
    if (!table->last.empty() && ui.button(place(each), "Ia piesa aruncată")) ask({.what = "draw", .a = 1});
    return;
  }
  const remi::Tiles tiles = chosen_tiles();
  const auto set = remi::arranged(tiles);
  const double each = std::min(140.0, (row.w - 16) / 3.0);
  if (ui.button(place(each), "Aruncă", {.style = &Theme::main, .off = tiles.size() != 1})) {
    ask({.what = "move", .text = remi::name(tiles[0])});
    chosen.clear(), ready.clear();
  }
  if (ui.button(place(each), "Formație", {.off = !set, .tip = "Pune deoparte piesele alese; „Etalează” le așază pe masă."})) {
    ready.push_back(*set);
    chosen.clear();
  }
  const int points = remi::worth(ready);
  const std::string lays = table->opened ? phrase("Etalează (%d)", points) : phrase("Etalează (%d/%d)", points, remi::TO_OPEN);
  if (ui.button(place(each), lays, {.off = ready.empty() || (!table->opened && points < remi::TO_OPEN), .name = "lay"})) {
    c_tg wish{.what = "lay", .a = -1};
    for (const remi::Tiles& f : ready) wish.tiles.push_back(remi::names(f));
    ask(std::move(wish));
    ready.clear();
  }
}

// ---- table

void TablesView::draw_board(Room& room) {
  UI& ui = screen.ui;
  const Rect all = room;
  ui.canvas.box(all, {.fill = WOOD, .lower = WOOD.toward(black(1), 0.3), .edge = UI::GOLD_DEEP, .line = 2, .radius = 6});
  // On an upright phone the board lies on its side, so that a finger meets each point: all is laid out as ever and turned as it is drawn.
  const Rect seen = all.in(10, 10);
  const bool upright = seen.h > 1.3 * seen.w;
  const Rect inside = upright ? Rect(seen.x, seen.y, seen.h, seen.w) : seen;
  const auto turned = [&](const Rect& r) { return upright ? Rect(seen.x + (r.y - seen.y), seen.y + (r.x - seen.x), r.h, r.w) : r; };
  const double off = inside.w * 0.07, point = (inside.w - 2 * off) / 12, high = inside.h * 0.42;
  ui.canvas.box(turned({inside.x, inside.y, 6 * point, inside.h}), {.fill = FELT, .radius = 3});
  ui.canvas.box(turned({inside.x + 6 * point + off, inside.y, 6 * point, inside.h}), {.fill = FELT, .radius = 3});
  const auto place = [&](i64 n) -> Rect {  // of a point; 25: the bar, 0: what is off
    if (n == 25) return {inside.x + 6 * point, inside.y + inside.h - high, off, high};
    if (n == 0) return {inside.x + 12 * point + off, inside.y + inside.h - high, off, high};
    const bool top = n > 12;
    const i64 column = top ? n - 13 : 12 - n;
    return {inside.x + double(column) * point + (column >= 6 ? off : 0), top ? inside.y : inside.y + inside.h - high, point, high};
  };
  const auto can = [&](i64 n) { return mine() && std::any_of(table->can.begin(), table->can.end(), [&](auto& s) { return s[0] == n; }); };
  const auto leads = [&](i64 to) -> i64 {  // the die that brings the piece there
    for (const auto& [at, die] : table->can) if (from && at == from && std::max<i64>(0, at - die) == to) return die;
    return 0;
  };
  const double size = std::min(point * 0.86, high / 5.2);
  for (i64 n = 1; n <= 24; ++n) {
    const Rect r = place(n);
    const double foot = n > 12 ? r.y : r.bottom(), tip = n > 12 ? r.bottom() : r.y;
    const auto corner = [&](double x, double y) { return vec2(turned({x, y, 0, 0}).x, turned({x, y, 0, 0}).y); };
    const vec2 spike[] = {corner(r.x, foot), corner(r.right(), foot), corner(r.middle().x, tip)};
    ui.canvas.polygon(spike, n % 2 ? DARK : LIGHT.faded(0.75));
  }
  const auto pieces = [&](const Rect& r, i64 count, Color color, bool top, bool lit, bool held) {
    const double step = count > 5 ? (r.h - size) / double(count - 1) : size;
    for (i64 i = 0; i < count; ++i) {
      const double y = top ? r.y + double(i) * step : r.bottom() - size - double(i) * step;
      const bool last = i == count - 1, raised = last && held, shines = last && lit;
      ui.canvas.box(turned({r.middle().x - size / 2, y - (raised ? 5 : 0), size, size}), {
          .fill = color,
          .lower = color.toward(black(1), 0.25),
          .edge = shines ? LIT : color.toward(black(1), 0.5),
          .line = shines ? 2.5 : 1.5,
          .radius = 99,
          .shadow = 5,
          .halo = shines ? 8.0 : 0,
          .shine = LIT.faded(0.7),
      });
    }
  };
  for (i64 n = 0; n <= 25; ++n) {
    const Rect r = place(n);
    const i64 die = leads(n);
    if (die) ui.canvas.box(turned(r.in(3, 3)), {.edge = LIT, .line = 2, .radius = 6, .halo = 8, .shine = LIT.faded(0.4)});
    const bool top = n > 12 && n < 25;
    if (n < std::ssize(table->mine)) pieces(r, table->mine[size_t(n)], OWN, top, can(n), from == n);
    if (n >= 1 && n <= 24 && n < std::ssize(table->his)) pieces(r, table->his[size_t(n)], OTHERS, top, false, false);
    if (!ui.area(turned(r), phrase("point %d", n)).clicked) continue;
    if (die) ask({.what = "move", .a = from, .b = die}), from = 0;
    else from = can(n) && from != n ? n : 0;
  }
  if (table->his.size() == 26) {  // the other's bar and what he has off lie above ours
    pieces({inside.x + 6 * point, inside.y, off, high}, table->his[0], OTHERS, true, false, false);
    pieces({inside.x + 12 * point + off, inside.y, off, high}, table->his[25], OTHERS, true, false, false);
  }
  const double d = std::min(36.0, inside.h * 0.12);
  for (size_t i = 0; i < table->dice.size(); ++i) {
    const double x = inside.x + 9 * point + off + double(i) * (d + 8) - double(table->dice.size()) * (d + 8) / 2;
    die(ui, turned({x, inside.y + inside.h / 2 - d / 2, d, d}), table->dice[i], !mine());
  }
}

// ---- remi

void TablesView::tile(const Rect& r, std::string_view name, bool lifted, bool lit) {
  UI& ui = screen.ui;
  const Rect at = lifted ? r.moved(0, -10) : r;
  const bool shines = lifted || lit;
  ui.canvas.box(at, {
      .fill = IVORY,
      .lower = IVORY.toward(black(1), 0.14),
      .edge = shines ? LIT : black(0.35),
      .line = shines ? 2.0 : 1,
      .radius = 5,
      .shadow = 5,
      .halo = lit ? 8.0 : 0,
      .shine = LIT.faded(0.7),
  });
  const size_t color = std::string_view("RGAN").find(name[0]);
  const bool joker = name == "J";
  const Color ink = joker ? Color(0.65, 0.2, 0.75) : TILE_COLORS[color];
  const Pen number{.face = STRONG, .size = at.h * 0.42, .color = ink, .shadow = 0, .align = CENTRE, .width = at.w};
  ui.canvas.text({at.x, at.y + at.h * 0.55}, joker ? "★" : name.substr(1), number);
  if (!joker) ui.canvas.box({at.middle().x - at.w * 0.09, at.y + at.h * 0.7, at.w * 0.18, at.w * 0.18}, {.fill = TILE_COLORS[color], .radius = 99});
}

remi::Tiles TablesView::chosen_tiles() const {
  remi::Tiles tiles;
  for (const size_t i : chosen) {
    const auto t = i < hand.size() ? remi::tile(hand[i]) : std::nullopt;
    if (t) tiles.push_back(*t);
  }
  return tiles;
}

void TablesView::draw_remi(Room& room) {
  UI& ui = screen.ui;
  if (hand.size() != table->hand.size() || !std::is_permutation(hand.begin(), hand.end(), table->hand.begin())) {
    hand = table->hand;
    std::sort(hand.begin(), hand.end(), [](auto& a, auto& b) { return remi::tile(a).value_or(0) < remi::tile(b).value_or(0); });
    chosen.clear(), ready.clear();
  }
  const double rows = std::ceil(double(std::max<size_t>(hand.size(), 1)) / std::max(1.0, std::floor(room.w / step_of_tiles(room.w))));
  const Rect own = room.bottom(rows * (TILE_H + 6) + 14);
  ui.canvas.box(room, {.fill = FELT, .lower = FELT.toward(black(1), 0.3), .edge = UI::GOLD_DEEP, .line = 1, .radius = 6});
  const remi::Tiles tiles = chosen_tiles();
  ui.scroll(Rect(room).in(10, 10), "rows", [&](Room& all) {
    constexpr double WIDE = TILE_W * 0.8, HIGH = TILE_H * 0.8, BUTTON = 100, THROWN = 110;
    Room line(Rect{}, 12);  // as many stand side by side as there is room for
    const auto place = [&](double width) {
      if (line.w < width) line = Room(all.top(HIGH), 12);
      return line.left(std::min(width, double(line.w)));
    };
    if (!table->last.empty()) {
      Room last(place(WIDE + 8 + THROWN), 8);
      tile(last.left(WIDE), table->last);
      ui.text({last.x, last.y + 25}, "aruncată ultima", {.size = UI::SMALL, .color = UI::GOLD});
    }
    const Pen small{.size = UI::SMALL, .color = UI::MUTED};
    if (table->rows.empty()) ui.paragraph(all, "Nimeni n-a etalat încă. Prima etalare are nevoie de 45 de puncte.", small, 17);
    for (size_t n = 0; n < table->rows.size(); ++n) {
      Room row(place(double(table->rows[n].size()) * (WIDE + 3) + BUTTON), 3);
      remi::Tiles there;
      for (const std::string& name : table->rows[n]) {
        tile(row.left(WIDE), name);
        if (const auto t = remi::tile(name)) there.push_back(*t);
      }
      const bool before = !tiles.empty() && remi::add(there, tiles, true).has_value(), fits = before || (!tiles.empty() && remi::add(there, tiles, false));
      if (!fits || !mine() || !table->opened || !table->drawn) continue;
      if (ui.button(row.left(std::min(BUTTON, double(row.w))), "Adaugă aici", {.name = phrase("row %d", n)})) {
        ask({.what = "lay", .a = i64(n), .b = before, .tiles = {remi::names(tiles)}});
        chosen.clear();
      }
    }
  });
  draw_hand(own);
}

/// That tile waits in a formation.
bool TablesView::set_aside(size_t i) const {
  i64 n = std::count(hand.begin(), hand.begin() + std::ptrdiff_t(i), hand[i]), waits = 0;
  for (const remi::Tiles& f : ready) waits += std::count(f.begin(), f.end(), remi::tile(hand[i]).value_or(0));
  return n < waits;
}
/// From one tile of his hand to the next: they move together a little when all of them fit into one row so.
double TablesView::step_of_tiles(double width) const {
  const double usual = TILE_W + 4, tight = std::floor(width / double(std::max<size_t>(hand.size(), 1)));
  return tight < usual && tight >= LEAST_STEP ? tight : usual;
}
void TablesView::draw_hand(const Rect& r) {
  const double step = step_of_tiles(r.w);
  const int columns = std::max(1, int(r.w / step));
  const size_t must = size_t(std::find(hand.begin(), hand.end(), table->must) - hand.begin());
  for (size_t i = 0; i < hand.size(); ++i) {
    const Rect place(r.x + double(i % size_t(columns)) * step, r.y + 12 + double(i / size_t(columns)) * (TILE_H + 6), std::min(TILE_W, step - 2), TILE_H);
    const auto at = std::find(chosen.begin(), chosen.end(), i);
    const auto faded = screen.ui.canvas.faded(set_aside(i) ? 0.4 : 1);
    tile(place, hand[i], at != chosen.end(), i == must);
    if (!screen.ui.area(place, phrase("tile %d", i)).clicked) continue;
    if (set_aside(i)) std::erase_if(ready, [&](const remi::Tiles& f) { return contains(f, remi::tile(hand[i]).value_or(0)); });
    else if (at != chosen.end()) chosen.erase(at);
    else chosen.push_back(i);
  }
}
