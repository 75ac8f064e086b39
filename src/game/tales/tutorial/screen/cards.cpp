// How the cards of the first steps and the tips are drawn: they find their room where nothing else stands.
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/tales/tutorial/screen/tutorial.h"
#include "game/ui/hud/screen/hud.h"

namespace {
constexpr double MARGIN = 16, HEAD = 28, WARNING = 28;  // HUD units; WARNING: over the card, while his life is low
constexpr double FADES = 1.0 / 3, LEAVES = 2.0 / 3;   // seconds

/// A text with caps for keys, wrapped in `r`. Gives its height.
double draw_words(UI& ui, const Rect& r, std::string_view text, const Pen& pen) {
  const double line = pen.size * 1.5, blank = ui.canvas.width(" ", pen), cap_size = pen.size - 2;
  const auto cap = [&](vec2 at, std::string_view key) { return ui.key_cap({at.x, at.y - cap_size - 2.5}, key, cap_size); };
  double x = 0, y = pen.size;
  for (const std::string_view word : split(text, ' ')) {
    const auto parts = split(word, KEY_SIGN);
    double wide = 0;
    ui.height_of(0, [&](Room&) { for (size_t i = 0; i < parts.size(); ++i) wide += i % 2 ? cap({}, parts[i]) : ui.canvas.width(parts[i], pen); });
    if (x > 0 && x + wide > r.w) x = 0, y += line;
    for (size_t i = 0; i < parts.size(); ++i)
      x += i % 2 ? cap({r.x + x, r.y + y}, parts[i]) : ui.canvas.text({r.x + x, r.y + y}, parts[i], pen) - r.x - x;
    x += blank;
  }
  return y + pen.size * 0.4;
}
double height_of_words(UI& ui, double width, std::string_view text, const Pen& pen) {
  double high = 0;
  ui.height_of(0, [&](Room&) { high = draw_words(ui, {0, 0, width, 0}, text, pen); });
  return high;
}
}  // namespace

void Tutorial::draw() {
  if (covered() || waits > 0) return;
  const auto held = screen.hud->scaled();
  if (const Lesson* lesson = now()) draw_lesson(*lesson);
  else if (tip) draw_tip();
}

void Tutorial::draw_lesson(const Lesson& lesson) {
  UI& ui = screen.ui;
  const HudPlaces& places = screen.hud->places();
  const Pen pen{.size = places.hands == HudPlaces::ROOMY ? 15.0 : 14.0, .color = UI::TEXT.toward(WHITE, 0.3)};
  const std::string words = ui.t(lesson.taught.told(screen.keys));
  const double foot = ui.fingers() ? 40 : 24, over = low_life(screen) ? WARNING : 0;
  // Under his feet: what he walks toward stays in sight. Higher up only where there is no room for it.
  const double half = ui.size().y / 2;
  const Rect low(places.free.x, half, places.free.w, places.free.bottom() - half);
  std::optional<Rect> place;
  for (const Rect& within : {low, places.free})
    for (const double most : {680.0, 480.0, 320.0}) {
      if (place) break;
      const double wide = std::min<double>(most, within.w), high = HEAD + height_of_words(ui, wide - 2 * MARGIN, words, pen) + foot;
      place = screen.hud->fit({wide, over + high}, within, {0.5, 1}, lesson_at);
    }
  lesson_at = place.value_or(Rect());
  if (!place) return;
  screen.hud->take(*place);

  const Rect card(place->x, place->y + over, place->w, place->h - over);
  if (over) draw_warning({card.x, place->y, card.w, over - 4});
  else if (praise > 0) ui.heading({card.x, card.y - 9}, "Bine!", 19, UI::GREEN.faded(praise / PRAISED), CENTRE, card.w);

  const auto faded = ui.canvas.faded(std::min(1.0, seconds / FADES));
  ui.canvas.box(card, {.fill = black(0.72), .lower = black(0.8), .edge = UI::GOLD.faded(0.6), .line = 1, .radius = 6, .shadow = 10, .shade = black(0.35)});
  const std::string header = phrase("%s  %d / %d  ·  %s", ui.t("Primii pași"), at + 1, lessons.size(), ui.t(lesson.label));
  ui.text_raw({card.x + MARGIN, card.y + 19}, header, UI::SMALL, UI::GOLD);
  draw_words(ui, {card.x + MARGIN, card.y + HEAD, card.w - 2 * MARGIN, 0}, words, pen);
  const double middle = card.bottom() - foot / 2;
  for (size_t i = 0; i < lessons.size(); ++i)
    ui.diamond({card.x + MARGIN + 4 + 14 * double(i), middle}, i == at ? 5 : 4, i < at ? UI::GOLD : i == at ? WHITE : white(0.25));
  const double skip = ui.fingers() ? 110 : 92;
  if (ui.button({card.right() - 4 - skip, card.bottom() - foot, skip, foot - 4}, "Sari peste")) end();
}

void Tutorial::draw_warning(const Rect& box) {
  UI& ui = screen.ui;
  const std::string drink = ui.t(phrase("Viața ți-e scăzută: apasă %s ca să bei o poțiune de viață", screen.keys.name_of("pot1")));
  const Pen pen{.size = 13, .color = WHITE, .align = CENTRE, .width = box.w};
  ui.canvas.box(box, {.fill = (UI::RED * 0.4).faded(0.85), .edge = UI::RED.faded(0.6 + 0.4 * std::sin(5 * ui.seconds)), .line = 1.5, .radius = 6});
  ui.canvas.text({box.x, box.y + 16.5}, ui.canvas.shortened(drink, pen, box.w - 12), pen);
}

void Tutorial::draw_tip() {
  UI& ui = screen.ui;
  const HudPlaces& places = screen.hud->places();
  const Pen pen{.size = 14, .color = UI::TEXT.toward(WHITE, 0.3)};
  const std::string words = ui.t(tip->taught.told(screen.keys));
  const double foot = ui.fingers() ? 44 : 28, wide = std::min<double>(420, places.free.w);
  const auto place = screen.hud->fit({wide, HEAD + height_of_words(ui, wide - 2 * MARGIN, words, pen) + foot + 8}, places.free, {0, 0}, tip_at);
  tip_at = place.value_or(Rect());
  if (!place) return;
  screen.hud->take(*place);
  const Rect card = *place;
  const auto faded = ui.canvas.faded(std::min({1.0, tip_seconds / FADES, std::max(0.0, TIP_SHOW - tip_seconds) / LEAVES}));
  ui.canvas.box(card, {.fill = Color(0.03, 0.07, 0.14, 0.85), .lower = Color(0.02, 0.04, 0.09, 0.9), .edge = UI::BLUE.faded(0.6), .line = 1, .radius = 6, .shadow = 10, .shade = black(0.35)});
  ui.text({card.x + MARGIN, card.y + 20}, "Sfat", UI::SMALL, UI::BLUE);
  draw_words(ui, {card.x + MARGIN, card.y + HEAD, card.w - 2 * MARGIN, 0}, words, pen);
  if (ui.button({card.right() - 8 - 110, card.bottom() - 2 - foot, 110, foot - 4}, "Am înțeles")) shut_tip();
}
