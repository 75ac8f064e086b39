#include "game/academy/cards/screen/cards_view.h"
#include "game/academy/cards/cards.h"
#include "game/academy/link/screen/terminal_window.h"
#include "game/land/district/place.h"
#include "game/people/player/player.h"
#include "game/things/requests/requests.h"
#include "game/things/screen/things_view.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/tracker/screen/tracker.h"
#include "game/ui/windows/screen/windows.h"

namespace {
constexpr Color CARD{0.55, 0.95, 0.85}, TERMINAL{1, 0.85, 0.5};

/// So many cards, and where he reads them.
std::string held_line(size_t n, bool has_device) {
  if (has_device) return n == 1 ? "O cartelă de memorie · citește-o pe sigiliul V77 (G)" : phrase("%d cartele de memorie · citește-le pe sigiliul V77 (G)", n);
  return n == 1 ? "O cartelă criptată · Bunicul Root are un dispozitiv" : phrase("%d cartele criptate · Bunicul Root are un dispozitiv", n);
}
}  // namespace

CardsView::CardsView(Screen& s) : own(s), screen(s) {
  s.interaction.with("d77_root", [&s](const Person&) { s.main.calls.send(SERVER, c_item{"d77_root", 0}); });
  s.hud->words.add(Hud::PLACES, [this](const Player& me) { tell(me); });
  s.tracker->tell.add(Tracker::CARDS, [this](Tracker::Lines& lines) {
    if (!held() || !screen.player || !district::contains(screen.player->position().x, screen.player->position().z)) return;
    lines.push_back({"▣", held_line(held(), own->device), CARD});
  });
  s.things->bag.ways.add(BagWindow::OPENS, [this](std::string_view material) {
    if (material != cards::MATERIAL) return false;
    open_decryptor();
    return true;
  });
  s.ui.layers.add(UI::WINDOWS, [this] { bookmarks(); });
}

void CardsView::open_decryptor() {
  if (!screen.player) return;
  if (own && own->device) screen.windows->open("decryptor");
  else screen.notices.show("Cartela e criptată. Bunicul Root, în piața centrală a Districtului 77, are un dispozitiv de decriptare: mergi la el și apasă G.");
}

void CardsView::tell(const Player& me) const {
  const vec3 at = me.position();
  if (own && own->device && cards::at_seal(on_map(at))) {
    const vec3 over{float(cards::SEAL.x), at.y + 0.4f, float(cards::SEAL.y)};
    screen.hud->say({.at = over, .text = "G - dispozitivul lui Root", .color = CARD, .size = 15, .weight = 350});
  }
  if (const int i = district::near_terminal(at); i >= 0)
    screen.hud->say({.at = vec3(district::world(district::terminal_at(i), at.y + 2.8)), .text = "G - Terminalul Academiei", .color = TERMINAL, .weight = 350});
}

/// Two tabs at his own bag: beside it, over it or under it, wherever no window lies and the screen reaches.
void CardsView::bookmarks() {
  const auto bag = screen.windows->place("bag");
  if (!bag || !own || !screen.things->bag.serving().empty() || (!own->device && !own->pocket)) return;
  UI& ui = screen.ui;
  constexpr double WIDE = 48, HIGH = 52;
  const auto free = [&](const Rect& tabs) {
    bool all = tabs.x >= 0 && tabs.y >= 0 && tabs.bottom() <= ui.size().y;
    screen.windows->each_place([&](const Rect& r) { all &= r.x >= tabs.right() || r.right() <= tabs.x || r.y >= tabs.bottom() || r.bottom() <= tabs.y; });
    return all;
  };
  const Rect beside(bag->x - WIDE, bag->y + 56, WIDE, 2 * HIGH + 6);
  const Rect over(bag->x + 8, bag->y - HIGH, 2 * WIDE + 6, HIGH), under(over.x, bag->bottom(), over.w, HIGH);
  const bool side = free(beside);
  if (!side && !free(over) && !free(under)) return;
  const auto scope = ui.in("bookmarks");
  vec2 at = side ? vec2(beside.x, beside.y) : vec2(over.x, free(over) ? over.y : under.y);
  const auto tab = [&](const char* name, const char* sign, Color color, size_t count) {
    const Rect r(at.x, at.y, WIDE, HIGH);
    const Touch t = ui.area(r, name);
    const Rect shown = t.over && side ? Rect(r.x - 6, r.y, r.w + 6, r.h) : r;
    ui.canvas.box(shown, {.fill = UI::INK.toward(color, t.over ? 0.16 : 0.07), .edge = color.faded(t.over ? 0.8 : 0.45), .line = 1, .radius = 4});
    ui.canvas.fill(side ? Rect(shown.x, shown.y + 4, 3, shown.h - 8) : Rect(shown.x + 4, shown.bottom() - 4, shown.w - 8, 3), color);
    ui.canvas.text({shown.x, shown.y + 32}, sign, {.face = MONO, .size = 19, .color = color.toward(WHITE, 0.3), .align = CENTRE, .width = WIDE});
    if (count) {
      const Pen number{.face = STRONG, .size = 11, .color = UI::INK, .shadow = 0, .align = CENTRE, .width = 16};
      ui.canvas.disc({shown.right() - 9, shown.y + 10}, 8, color);
      ui.canvas.text({shown.right() - 17, shown.y + 14}, std::to_string(count), number);
    }
    if (t.over) ui.tip(name);
    (side ? at.y : at.x) += float(side ? HIGH + 6 : WIDE + 6);
    return t.clicked;
  };
  if (own->device && tab("Dispozitiv de decriptare", "▣", CARD, held())) {
    screen.windows->shut("bag");
    open_decryptor();
  }
  if (own->pocket && tab("Terminal de buzunar", ">_", UI::NEON, 0)) {
    screen.windows->shut("bag");
    screen.features.need<AcademyWindow>().open_away(AcademyTerminal::POCKET);
  }
}
