#include "game/camps/bands/screen/bands_page.h"
#include "game/camps/herd/herd.h"
#include "game/fight/elements/elements.h"
#include "game/fight/monster/screen/tokens.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/ui/lang/amounts.h"
#include "game/ui/windows/screen/windows.h"

BandsPage::BandsPage(Screen& s, const Known<s_hotar>& c) : HotarPage(s, c) {
  s.windows->page("hotarnic", BANDS, {.words = "Cete", .draw = [this](Room& room) { draw(room); }});
  s.forgets.add([this] { picked.clear(); });
}

void BandsPage::draw(Room& room) {
  constexpr double BESIDE = 560;
  if (!known(room)) return;
  std::erase_if(picked, [&herd = screen.player->pockets.of<Herd>()](i64 id) { return !herd.find(id); });  // set free, or merged
  const auto others = [this](Room& r) {
    draw_targets(r);
    draw_book(r);
  };
  if (room.w < BESIDE) {  // first whom, then against whom
    ui.tabs(room, side, {{"Ceata", phrase("%d / %d", picked.size(), Band::MOST)}, {"Ținte"}});
    return side ? ui.scroll(room, "targets", others) : draw_herd(room);
  }
  Room herd = room.left(0.46 * room.w);
  room.left(8);
  const Rect head = herd.top(22);
  ui.heading({head.x, head.y + 17}, "Ceata", 16);
  ui.text_raw({head.x, head.y + 17}, phrase("%d / %d", picked.size(), Band::MOST), 14, picked.empty() ? SOFT : UI::GOLD, RIGHT, head.w);
  draw_herd(herd);
  ui.scroll(room, "targets", others);
}

// ---- whom he sends

void BandsPage::draw_herd(Room& room) {
  const std::vector<Caught>& all = screen.player->pockets.of<Herd>().all;
  if (all.empty()) return ui.paragraph(room, "Ocolul e gol: prinde monștri cu Pecetea de hotar.", {.size = 13, .color = SOFT});
  ui.scroll(room, "herd", [&](Room& r) {
    r.gap = 4;
    for (const Caught& c : all) draw_beast(r.top(ui.fingers() ? 48 : 42), c);
  });
}

void BandsPage::draw_beast(const Rect& r, const Caught& c) {
  const auto own = ui.in(c.id);
  const i64 rest = c.rests - now();
  const auto at = std::find(picked.begin(), picked.end(), c.id);
  const bool chosen = at != picked.end();
  const Touch t = ui.area(r, "pick");
  const auto pale = ui.canvas.faded(rest > 0 ? 0.5 : 1);
  tokens::line(ui, r, {&kind_of(c.kind), c.level, c.stars, c.fighting().duty(), 0, c.strong > 0}, chosen || (t.over && rest <= 0), 76);
  const double y = r.middle().y;
  if (rest > 0) return ui.text({r.x, y + 4}, phrase("odihnă %s", amounts::tight(rest)), 11, UI::TEXT, RIGHT, r.w - 10);
  const Rect box(r.right() - 28, y - 9, 18, 18);
  ui.canvas.box(box, chosen ? ui.theme->ticked : Box{.fill = black(0.4), .edge = UI::GOLD_DIM, .line = 1, .radius = 3});
  if (chosen) ui.canvas.path(std::array{vec2(box.x + 4, y), vec2(box.x + 8, y + 4), vec2(box.x + 14, y - 5)}, 2, ui.theme->tick);
  if (!c.worn.empty()) ui.text_raw({r.x, y + 4}, phrase("%d/6", c.worn.size()), 11, SOFT, RIGHT, r.w - 38);
  if (!t.clicked) return;
  if (chosen) picked.erase(at);
  else if (std::ssize(picked) < Band::MOST) picked.push_back(c.id);
}

// ---- against whom

void BandsPage::draw_targets(Room& room) {
  const Rect head = room.top(22);
  ui.heading({head.x, head.y + 17}, "Ținte", 16);
  ui.text({head.x, head.y + 16}, phrase("drum %d min · odihnă %d ore", Band::MARCH / 60, Band::REST / 3600), 12, SOFT, RIGHT, head.w);
  for (i64 i = 0; i < std::ssize(camp->choices); ++i) {
    const CampChoice& c = camp->choices[size_t(i)];
    const auto own = ui.in(i);
    const double key = ui.fingers() ? 44 : 32, wide = 124;
    const Rect r = room.top(68);
    ui.row(r, UI::GOLD_DIM, ui.area(r, "target", PASSES).over);
    const Pen name{.face = STRONG, .size = 14, .color = UI::GOLD};
    ui.canvas.text({r.x + 12, r.y + 21}, ui.canvas.shortened(c.game ? ui.t(c.owner) : c.owner, name, r.w - 24), name);
    const std::string level = ui.t(phrase("Nv. %d · %d monștri", c.level, c.count));
    double x = ui.canvas.text({r.x + 12, r.y + 40}, level, {.size = 12, .color = SOFT}) + 8;
    for (const char letter : c.elements)
      if (const Element* e = element(letter)) x = ui.canvas.text({x, r.y + 40}, "◆", {.size = 11, .color = e->color}) + 3;
    ui.text({r.x + 12, r.y + 58}, phrase("pradă: %s kreds", std::to_string(whole(double(c.pay) * Band::PAY))), 12, UI::GOLD.toward(WHITE, 0.3));
    const Rect sends(r.right() - wide - 8, r.bottom() - key - 7, wide, key);
    if (ui.button(sends, "Trimite ceata", {.off = picked.empty()})) screen.main.calls.send(SERVER, c_band{std::exchange(picked, {}), i});
  }
}

void BandsPage::draw_book(Room& room) {
  constexpr size_t SHOWN = 3;
  const Rect head = room.top(22);
  ui.heading({head.x, head.y + 17}, "Cetele tale", 16);
  if (camp->bands.empty()) return ui.text({room.x, room.top(20).y + 14}, "Nicio ceată trimisă încă.", 13, SOFT);
  for (const Band& b : std::span(camp->bands).first(std::min(SHOWN, camp->bands.size()))) draw_band(room.top(ui.fingers() ? 58 : 44), b);
}

void BandsPage::draw_band(const Rect& r, const Band& b) {
  const auto own = ui.in(b.id);
  const i64 left = b.end - now();
  const bool arrived = left <= 0, due = arrived && b.won && !b.taken && b.pay > 0;
  const Color color = !arrived ? UI::BLUE : b.won ? UI::GREEN : UI::RED;
  ui.row(r, due ? UI::GOLD : color.faded(0.6), due);
  Room buttons(r.in(6), 6);
  double taken = 0;
  const auto button = [&](const std::string& words, double wide, const ButtonOptions& how) {
    taken += wide + 6;
    return ui.button(buttons.right(wide), words, how);
  };
  if (arrived && button("Privește", 84, {})) ask("band_replay", b.id);
  if (due && button(phrase("Ia %s", ui.L.grouped(b.pay)), 112, {.style = &Theme::main, .name = "claim"})) ask("band_claim", b.id);
  const Pen name{.face = STRONG, .size = 13, .color = due ? UI::TEXT : SOFT};
  ui.canvas.text({r.x + 12, r.middle().y - 3}, ui.canvas.shortened(ui.t(b.title), name, r.w - taken - 20), name);
  ui.text({r.x + 12, r.middle().y + 13}, !arrived ? phrase("pe drum, ajunge în %s", amounts::tight(left)) : b.won ? "a spart-o" : "a fost respinsă", 12, color);
}
