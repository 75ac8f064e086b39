#include "game/things/wardrobe/screen/wardrobe_window.h"
#include "engine/base/contains.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/people/player/screen/seen.h"
#include "game/ui/hud/screen/hud.h"

namespace {
const Switch CHOOSE{"--wardwin=relic:relic_sun@12", "the wardrobe opens, he puts that on; buy:relic:relic_sun buys it"};
constexpr double PATIENCE = 2;               // seconds in which the server's answer is awaited
constexpr Color DUROD{1, 0.85, 0.5}, PATRON{1, 0.82, 0.35}, TOO_DEAR{0.6, 0.45, 0.45}, FROM_FEAST{0.62, 0.88, 0.62}, ARMED{0.3, 0.2, 0.08, 0.9};
Color soft() { return UI::MUTED.toward(WHITE, 0.2); }

/// "relic:relic_sun" is put on, "buy:relic:relic_sun" is bought.
Task<> choose(Screen& s, std::string what) {
  s.windows->open("wardrobe");
  if (what.empty()) co_return;
  co_await after(3);
  const auto parts = split(std::string_view(what), ':');
  const bool buys = parts.size() == 3 && parts[0] == "buy";
  if (buys || parts.size() == 2) s.main.calls.send(SERVER, c_ward{buys ? "buy" : "wear", std::string(parts[parts.size() - 2]), std::string(parts.back())});
  co_await after(3.5);
  s.windows->shut("wardrobe");
}
u32 worn_by(const Player& p) { return p.pockets.find<Reported>() ? p.pockets.find<Reported>()->last.cosmetics : 0; }
}  // namespace

WardrobeWindow::WardrobeWindow(Screen& s)
    : screen(s), ui(s.ui), pane(s.windows->add({.name = "wardrobe", .action = "wardrobe", .title = "Garderoba", .size = {790, 560}, .stands = RIGHT})),
      has(s, [this](const s_ward*) { asked_at = -9; }), mirror(s) {
  pane.draw = [this](Room& room) { draw(room); };
  pane.opened = [this] { ask("view"); };
  s.test->carry_out(CHOOSE, 12, [&s](const std::string& what) { s.tasks.run(choose(s, what)); });
  s.hud->colors.add(Hud::BOUGHT, [](const Player& p) {
    const Color bought = cosmetics::name_color(worn_by(p));
    return bought.a > 0 ? std::optional(bought) : std::nullopt;
  });
  s.hud->gems.add([](const Player& p) { return worn_by(p) & cosmetics::PATRON ? std::optional(Gem{PATRON}) : std::nullopt; });
}

void WardrobeWindow::ask(const char* what, std::string_view of, std::string_view id) {
  screen.main.calls.send(SERVER, c_ward{what, std::string(of), std::string(id)});
  asked_at = ui.seconds;
}
bool WardrobeWindow::owns(const Cosmetic& c) const { return has && contains(has->owned, c.id); }
bool WardrobeWindow::wears(const Cosmetic& c) const {
  const auto on = has ? has->on.find(std::string(c.kind)) : std::map<std::string, std::string>::const_iterator();
  return has && on != has->on.end() && on->second == c.id;
}
i64 WardrobeWindow::price(const Cosmetic& c) const {
  if (has) if (const auto said = has->prices.find(std::string(c.id)); said != has->prices.end()) return said->second;
  return cosmetics::kind(c.kind)->price;
}
i64 WardrobeWindow::cheapest() const {
  i64 least = INT64_MAX;
  for (const Cosmetic& c : cosmetics::all()) if (!c.won() && !owns(c)) least = std::min(least, price(c));
  return least;
}

/// Beside the cards stands the mirror; on an upright phone it stands over them.
void WardrobeWindow::draw(Room& room) {
  const bool phone = ui.fingers(), upright = phone && ui.size().y > ui.size().x;
  const float tallest = screen.windows->largest().y;
  pane.size = upright ? vec2(screen.windows->width(560), tallest) : vec2(screen.windows->width(790), std::min(560.0f, tallest));
  pointed = nullptr;
  const Rect glass = upright ? room.top(0.3 * room.h) : room.left(std::min(260.0, 0.36 * room.w));
  Room rest(room);
  draw_head(rest.top(24));
  std::vector<Tab> tabs;
  for (const CosmeticKind& k : cosmetics::KINDS) tabs.push_back({k.title});
  if (ui.tabs(rest, kind, tabs)) {
    ui.twice("another page", true);  // what waited for a second click waits no more
    tried = nullptr;
  }
  const bool buys = ui.button(rest.bottom(phone ? 44 : 32), "Cumpără Durod sau Patron pe site (se deschide în browser)", {.style = &Theme::link});
  if (buys) screen.open_site("/magazin");
  if (has && has->durod < cheapest() && cheapest() != INT64_MAX)
    ui.canvas.lines({rest.x, rest.bottom(30).y + 11}, ui.t("Nu ai destule Durod pentru un cosmetic nou - le iei din magazinul de pe site (butonul de jos)."),
                    {.size = UI::SMALL, .color = {0.72, 0.6, 0.46}, .align = CENTRE, .width = rest.w}, 15, 2);
  ui.scroll(rest, cosmetics::KINDS[kind].key, [this](Room& inner) { draw_cards(inner); });
  if (pointed) tried = pointed;
  draw_mirror(glass);
}

void WardrobeWindow::draw_head(const Rect& r) const {
  if (has && has->patron) ui.text({r.x, r.y + 17}, "◆ Patron", UI::NORMAL, PATRON);
  const std::string sum = phrase("%s Durod", ui.L.grouped(has ? has->durod : 0));
  const Pen pen{.face = STRONG, .size = 16, .color = DUROD, .align = RIGHT, .width = r.w};
  ui.canvas.text({r.x, r.y + 17}, sum, pen);
  durod({r.right() - ui.canvas.width(sum, pen) - 16, r.y + 12}, 8);
}

void WardrobeWindow::draw_mirror(const Rect& r) {
  const Player& me = *screen.player;
  u32 seen = has ? cosmetics::bits(has->on, has->patron) : worn_by(me);
  if (tried) seen = cosmetics::with(seen, *tried);
  ui.canvas.box(r, {.fill = {0.10, 0.085, 0.075}, .lower = {0.035, 0.03, 0.03}, .edge = UI::GOLD_DIM, .line = 1, .radius = 8});
  {
    const auto lit = ui.canvas.lit();
    ui.canvas.glow({r.middle().x, r.y + 0.55 * r.h}, 0.6 * r.w, (tried ? tried->color : UI::GOLD).faded(0.10));
  }
  mirror.show(r.in(2), seen, tried);
  const Color bought = cosmetics::name_color(seen);
  const Pen name{.face = STRONG, .size = 14, .color = bought.a > 0 ? bought : Color(0.7, 0.9, 1), .rim = 2, .align = CENTRE, .width = r.w};
  ui.canvas.text({r.x, r.y + 24}, seen & cosmetics::PATRON ? me.label + "  ◆" : me.label, name);
  const CosmeticKind* of = tried ? cosmetics::kind(tried->kind) : nullptr;
  const std::string about = of && !of->about.empty() ? ui.t(of->about) + " " + ui.t("Doar aspect, fără bonusuri de luptă.") : "";
  if (about.empty() || r.h < 300) return;
  ui.canvas.box({r.x + 2, r.bottom() - 58, r.w - 4, 56}, {.fill = black(0.6), .radius = 6});
  ui.canvas.lines({r.x + 10, r.bottom() - 42}, about, {.size = 11, .color = soft(), .align = CENTRE, .width = r.w - 20}, 14, 3);
}

void WardrobeWindow::draw_cards(Room& room) {
  std::vector<const Cosmetic*> all;
  const auto fits = [&](const Cosmetic& c) { return c.kind == cosmetics::KINDS[kind].key; };
  for (const Cosmetic& c : cosmetics::all()) if (fits(c)) all.push_back(&c);
  if (has)  // later years' keepsakes
    for (const std::string& id : has->owned)
      if (const Cosmetic* c = cosmetics::find(id); c && fits(*c) && !contains(all, c)) all.push_back(c);
  ui.cards(room, std::ssize(all), 148, 92, [&](const Rect& r, i64 i) { draw_card(r, *all[size_t(i)]); });
}

void WardrobeWindow::draw_card(const Rect& r, const Cosmetic& c) {
  const Touch t = ui.area(r, c.id);
  const bool owned = owns(c), worn = wears(c), armed = !owned && ui.armed(c.id);
  if (t.over || t.clicked) pointed = &c;
  const Color edge = worn ? c.color : armed ? UI::GOLD : c.color.faded(t.over ? 1 : owned ? 0.45 : 0.22);
  const Color fill = worn ? c.color.faded(0.16) : armed ? ARMED : white(t.over ? 0.07 : 0.035);
  const Color lower = worn ? c.color.faded(0.05) : black(0.2);
  ui.canvas.box(r, {.fill = fill, .lower = lower, .edge = edge, .line = worn || armed ? 2.0 : 1.0, .radius = 7});
  const vec2 m(r.middle().x, r.y + 22);
  {
    const auto lit = ui.canvas.lit();
    ui.canvas.glow(m, worn ? 34 : 22, c.color.faded(worn ? 0.5 : owned ? 0.3 : 0.1));
  }
  ui.canvas.disc(m, 9, c.color.faded(owned ? 1 : 0.5));
  ui.canvas.disc(m - vec2(3, 3), 3, white(owned ? 0.55 : 0.2));
  const Color ink = owned ? WHITE : Color(0.74, 0.72, 0.7);
  ui.canvas.lines({r.x + 6, r.y + 48}, ui.t(c.name), {.face = STRONG, .size = 12.5, .color = ink, .align = CENTRE, .width = r.w - 12}, 14, 2);
  draw_state({r.x, r.bottom() - 22, r.w, 16}, c, t.over);

  const bool bought = !owned && !c.won() && ui.twice(c.id, t.clicked);
  if (ui.seconds - asked_at < PATIENCE) return;
  if (owned && t.clicked) ask("wear", c.kind, worn ? "" : c.id);
  if (bought) ask("buy", c.kind, c.id);
}

void WardrobeWindow::draw_state(const Rect& foot, const Cosmetic& c, bool over) const {
  const auto says = [&](std::string_view text, Color color) {
    const std::string shown = ui.t(text);
    const double room = foot.w - 10, fits = room / ui.canvas.width(shown, {.size = UI::SMALL});
    ui.text_raw({foot.x, foot.y + 12}, shown, UI::SMALL * std::min(1.0, fits), color, CENTRE, foot.w);
  };
  if (wears(c)) return says("porți - click: scoate", c.color.toward(WHITE, 0.45));
  if (owns(c)) return says("click: poartă", soft());
  if (ui.armed(c.id)) return says("click din nou: cumpără", UI::GOLD.toward(WHITE, 0.25));
  if (c.won()) return says(phrase("doar de %s", c.feast), FROM_FEAST);
  const i64 cost = price(c);
  const bool can = has && has->durod >= cost;
  const std::string sum = ui.L.grouped(cost);
  const Pen pen{.face = STRONG, .size = 13, .color = can ? WHITE : TOO_DEAR};
  const double left = foot.x + (can ? 10 : (foot.w - ui.canvas.width(sum, pen) - 17) / 2);
  durod({left + 6, foot.y + 8}, 6);
  ui.canvas.text({left + 17, foot.y + 12}, sum, pen);
  if (can) ui.text({foot.x, foot.y + 12}, "cumpără", UI::SMALL, over ? UI::GOLD : soft(), RIGHT, foot.w - 10);
}

/// The mark of the website's money.
void WardrobeWindow::durod(vec2 m, double size) const {
  vec2 corners[6];
  for (int i = 0; i < 6; ++i) corners[i] = m + vec2(std::cos(PI / 6 + i * PI / 3), std::sin(PI / 6 + i * PI / 3)) * size;
  ui.canvas.polygon(corners, UI::GOLD.faded(0.25));
  ui.canvas.path(corners, 1.4, DUROD, true);
  ui.canvas.line(m - vec2(0, 0.6 * size), m + vec2(0, 0.6 * size), 1.4, DUROD);
}
