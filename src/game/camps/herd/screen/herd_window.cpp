#include "game/camps/herd/screen/herd_window.h"
#include "game/camps/screen/hotar_page.h"
#include "game/fight/monster/screen/portraits.h"
#include "game/fight/monster/screen/tokens.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/things/requests/requests.h"
#include "game/ui/windows/screen/service.h"

namespace {
constexpr const char* WINDOW = "hotarnic";
constexpr Color SOFT = UI::MUTED.toward(WHITE, 0.2);

void badge(UI& ui, vec2 at, std::string_view words, Color color) {
  const double wide = ui.canvas.width(words, {.face = STRONG, .size = 11}) + 8;
  ui.canvas.box({at.x, at.y, wide, 15}, {.fill = black(0.75), .edge = color.faded(0.5), .line = 1, .radius = 4});
  ui.canvas.text({at.x + 4, at.y + 11.5}, words, {.face = STRONG, .size = 11, .color = color, .shadow = 0});
}
}  // namespace

HerdWindow::HerdWindow(Screen& s) : camp(s), screen(s), beast(s) {
  auto& pane = s.windows->add({
      .name = WINDOW,
      .title = "Hotarnicul Gheorghe",
      .size = {760, 590},
      .accent = {1.0, 0.78, 0.3},
      .opened = [this] { ask("hotar", 0), drawn_at = screen.ui.seconds; },
      .fills = true,
  });
  serve(s, pane, {"hotar"});
  s.windows->page(WINDOW, HotarPage::TOO_YOUNG, {.draw = [this](Room& r) { draw_ahead(r); }, .whole = [this] { return screen.player->level < Herd::LEVEL; }});
  s.windows->page(WINDOW, HotarPage::HERD, {
      .words = "Ocolul tău",
      .draw = [this](Room& r) { draw(r); },
      .more = [this] { return phrase("%d/%d", herd().all.size(), Herd::MOST); },
  });
}
const Herd& HerdWindow::herd() const { return screen.player->pockets.of<Herd>(); }
std::set<i64> HerdWindow::busy() const {
  if (!camp) return {};
  std::set<i64> all = camps::busy(camp->camp.layout);
  for (const Layout& gate : camp->fort.layouts) all.merge(camps::busy(gate));
  return all;
}
void HerdWindow::ask(const char* what, i64 n) const { screen.main.calls.send(SERVER, c_item{what, n}); }

void HerdWindow::draw(Room& room) {
  if (screen.ui.seconds - std::exchange(drawn_at, screen.ui.seconds) > 1.5 * screen.ui.step_time) shown = 0;  // he comes from another page
  const Caught* one = herd().find(shown);
  if (!one) shown = 0;
  if (herd().all.empty()) return draw_empty(room);
  const auto page = [&](Room& r) {
    if (one) {
      if (beast.draw(r, *one, busy())) shown = 0;
      return;
    }
    const double high = screen.ui.fingers() ? 171 : 152;
    screen.ui.cards(r, std::ssize(herd().all), 224, high, [&](const Rect& card, i64 i) { draw_card(card, herd().all[size_t(i)]); });
  };
  screen.ui.scroll(room, one ? "one" : "herd", page);
}

/// To whom it isn't open yet: what each page will be.
void HerdWindow::draw_ahead(Room& room) const {
  UI& ui = screen.ui;
  const struct { const char *kind, *page; std::string words; } ahead[] = {
      {"slime", "Ocolul tău", phrase("Până la %d de monștri prinși de tine. Primele gelatine ți le dau eu, nu sar gardul.", Herd::MOST)},
      {"boar", "Tabăra ta", "Un pătrat de patruzeci de pași, cu o Inimă la mijloc. Cât ține gardul, strânge tribut."},
      {"wolf", "Atacă", "Intri în tabăra altuia și îi spargi Inima. Gardul rămâne, cu câțiva pași mai scurt."},
      {"goblin", "Cete", phrase("Până la %d monștri pleacă să lupte fără tine. Tu îi numeri la întoarcere.", Band::MOST)},
      {"bear", "Cetate", phrase("Trei tabere una după alta, ca trei porți. De la nivelul %d.", Fortress::LEVEL)},
  };
  ui.scroll(room, "ahead", [&](Room& r) {
    ui.heading({r.x, r.top(34).y + 24}, "Hotarnicii", 22);
    ui.paragraph(r, "Prinzi monștri cu Pecetea de hotar, îți faci din ei o tabără și ataci taberele altora.", {.size = 14});
    ui.paragraph(r, phrase("Se deschide la nivelul %d.", Herd::LEVEL), {.size = 14, .color = UI::GOLD});
    r.skip(8);
    ui.cards(r, std::ssize(ahead), 300, 96, [&](const Rect& card, i64 i) {
      const auto& [kind, page, words] = ahead[i];
      ui.row(card);
      const Rect face(card.x + 12, card.y + 14, 68, 68);
      portraits::draw(ui, ui.files, face, kind, UI::GOLD_DIM);
      const double left = face.right() + 12;
      ui.text({left, card.y + 25}, page, Pen{.face = STRONG, .size = 15, .color = UI::GOLD});
      ui.canvas.lines({left, card.y + 44}, ui.t(words), {.size = 13, .color = UI::TEXT, .width = card.right() - 10 - left}, 17, 3);
    });
  });
}

void HerdWindow::draw_empty(Room& room) const {
  constexpr const char* HOW[] = {
      "1.  Cumpără o Pecete de hotar de la negustor.",
      "2.  Click dreapta pe un monstru (pe telefon: apasă lung) și pune pecetea din fișa lui.",
      "3.  Doboară-l cât ține pecetea (60 de secunde). Uneori rămâne prins și vine în Ocolul tău.",
  };
  screen.ui.heading({room.x, room.y + 26}, "Ocolul tău e gol", 19);
  room.skip(40);
  for (const char* line : HOW) screen.ui.paragraph(room, line, {.size = 14});
  screen.ui.paragraph(room, "Căpeteniile nu se pot prinde. Pecetea costă mai mult la monștrii de nivel mare.", {.size = 13, .color = SOFT});
}

void HerdWindow::draw_card(const Rect& r, const Caught& c) {
  UI& ui = screen.ui;
  const Kind& kind = kind_of(c.kind);
  const double key = ui.fingers() ? 44 : 25;
  const Color edge = c.strong ? UI::BLUE : UI::GOLD_DIM;
  const bool over = ui.area(r, "card", PASSES).over;
  ui.row(r, over ? UI::GOLD : edge, over);
  const Rect face(r.x + 8, r.y + 8, 68, 68);
  portraits::draw(ui, ui.files, face, c.kind, edge);
  if (!c.worn.empty()) badge(ui, {face.x + 3, face.bottom() - 17}, phrase("%d/6", c.worn.size()), UI::TEXT);
  if (c.stars < Herd::STARS && !herd().fodder(c, busy()).empty()) badge(ui, {face.right() - 27, face.y + 3}, "+★", UI::GREEN);
  const double left = face.right() + 10, wide = r.right() - 8 - left;
  const Pen name{.face = STRONG, .size = 13, .color = c.strong ? UI::BLUE.toward(WHITE, 0.2) : UI::TEXT, .width = wide};
  ui.canvas.lines({left, r.y + 20}, ui.t(kind.name), name, 15, 2);
  ui.text({left, r.y + 51}, BeastView::level_of(ui, c), 12, SOFT);
  tokens::stars(ui.canvas, {left + 6, r.y + 66}, c.stars);
  tokens::elements(ui, {r.x + 10, r.y + 94}, kind.elements, {.size = 11});
  tokens::duty(ui, {r.x + 9, r.y + 101}, c.duty(), kind, c.wakes());
  Room foot({r.x + 8, r.bottom() - key - 7, r.w - 16, key}, 6);
  if (ui.button(foot.left((foot.w - 6) / 2), "Detalii")) shown = c.id;
  if (ui.sure(foot, "Eliberează", "Sigur?", {.style = &Theme::link})) ask("ocol_free", c.id);
}
