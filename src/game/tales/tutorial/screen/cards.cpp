// How the cards of the first steps and the tips are drawn: they find their room where nothing else stands.
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/tales/tutorial/screen/tutorial.h"
#include "game/ui/hud/screen/hud.h"

namespace {
constexpr double MARGIN = 16, HEAD = 28, LINE = 17;    // HUD units; LINE: of the warning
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

Pen pen_of(const Hud& hud) {
  constexpr double LETTERS[] = {15, 13, 14};  // by HudPlaces::Hands
  return {.size = LETTERS[hud.places().hands], .color = UI::TEXT.toward(WHITE, 0.3)};
}

/// Where the parts of a card stand. A phone has no room for a line of its own at the foot: there one skips it beside the words or, on a
/// narrow card, over them.
struct Parts {
  double head, foot = 4, words, title, apart = 9;  // their heights; the widths of what it says and of its title; from diamond to diamond
  vec2 diamonds;
  Rect skip;
  Parts(bool fingers, const Rect& card) : words(card.w - 2 * MARGIN), title(words) {
    constexpr double BUTTON = 100, WIDE = 400, TITLE = 190;
    const double right = card.right() - 4 - BUTTON;
    if (!fingers) {
      head = HEAD, foot = 24, apart = 14;
      diamonds = {card.x + MARGIN + 4, card.bottom() - foot / 2};
      skip = {right, card.bottom() - foot, BUTTON, foot - 4};
    } else if (card.w >= WIDE) {
      head = 24, words -= BUTTON, title = TITLE;
      diamonds = {card.x + MARGIN + TITLE, card.y + 14};
      skip = {right, card.y + 4, BUTTON, card.h - 8};
    } else {
      head = 46, title -= BUTTON;
      diamonds = {card.x + MARGIN + 4, card.y + 32};
      skip = {right, card.y + 4, BUTTON, 38};
    }
    apart = std::min<double>(apart, (skip.x - diamonds.x - 8) / 12);  // all of them stand before it
  }
};
}  // namespace

void Tutorial::draw() {
  if (covered() || waits > 0) return;
  const auto held = screen.hud->scaled();
  if (const Lesson* lesson = now()) {
    if (!screen.notices.covers(card)) draw_lesson(*lesson);  // half of it would look out beside a long line
  } else if (tip && !must_wait(*tip)) draw_tip();
}

void Tutorial::draw_lesson(const Lesson& lesson) {
  UI& ui = screen.ui;
  if (stands.w <= 0) {
    stands = find_place();
    card = place_of(lesson);
  }
  const double over = draw_warning();
  screen.hud->take({card.x, hangs() ? card.y : card.y - over, card.w, card.h + over});
  if (!over && praise > 0) ui.heading({card.x, hangs() ? card.bottom() + 22 : card.y - 9}, "Bine!", 19, UI::GREEN.faded(praise / PRAISED), CENTRE, card.w);

  const auto faded = ui.canvas.faded(std::min(1.0, seconds / FADES));
  ui.canvas.box(card, {.fill = black(0.72), .lower = black(0.8), .edge = UI::GOLD.faded(0.6), .line = 1, .radius = 6, .shadow = 10, .shade = black(0.35)});
  const Parts parts(ui.fingers(), card);
  const std::string step = phrase("%d / %d  ·  %s", at + 1, lessons.size(), ui.t(lesson.label)), whole = phrase("%s  %s", ui.t("Primii pași"), step);
  const Pen small{.size = UI::SMALL, .color = UI::GOLD};
  ui.canvas.text({card.x + MARGIN, card.y + 18}, ui.canvas.width(whole, small) < parts.title ? whole : step, small);
  draw_words(ui, {card.x + MARGIN, card.y + parts.head, parts.words, 0}, ui.t(lesson.taught.told(screen.keys)), pen_of(*screen.hud));
  for (size_t i = 0; i < lessons.size(); ++i)
    ui.diamond(parts.diamonds + vec2(parts.apart * double(i), 0), i == at ? 5 : parts.apart < 10 ? 3 : 4, i < at ? UI::GOLD : i == at ? WHITE : white(0.25));
  if (ui.button(parts.skip, "Sari peste")) end();
}

/// One place for all cards, where he learns to look: low, so that what he walks toward stays in sight. It is sought anew only when the
/// window changes or others open. It is taken before anybody talks: what is said stands over it. On a phone held sideways the hero
/// stands low, between the thumbs: there it hangs at the top, in place of the tracker.
void Tutorial::keep_place() {
  if (covered() || waits > 0 || !now()) return;
  Around here{.dead = screen.player->dead, .writes = screen.ui.fingers() && screen.ui.writing()};
  screen.windows->each_place([&](const Rect& r) { here.windows.push_back(screen.ui.canvas.on_screen(r)); });
  const auto held = screen.hud->scaled();
  here.size = screen.ui.size();
  if (here != around) stands = {};
  around = std::move(here);
  if (stands.w > 0) screen.hud->take(card = place_of(*now()));
}
Rect Tutorial::place_of(const Lesson& lesson) const {
  const double high = height_for(stands.w, lesson);
  return {stands.x, hangs() ? stands.y : stands.bottom() - high, stands.w, high};
}
bool Tutorial::hangs() const { return around.windows.empty() && screen.hud->places().hands == HudPlaces::FLAT; }

/// Room for the highest of them.
Rect Tutorial::find_place() const {
  constexpr float STEP = 4;
  const HudPlaces& places = screen.hud->places();
  if (hangs()) return places.top;
  const Rect& free = places.free;
  const bool roomy = places.hands == HudPlaces::ROOMY;
  std::vector<Rect> others = around.windows;  // in pixels
  const bool beside_chat = roomy && others.empty();
  if (beside_chat) for (const Rect& talk : {places.writing, places.chat}) others.push_back(screen.ui.canvas.on_screen(talk));
  const auto fits = [&](const Rect& r) {
    const Rect pixels = screen.ui.canvas.on_screen(r);
    return screen.hud->free(r) && std::none_of(others.begin(), others.end(), [&](const Rect& other) { return overlap(pixels, other); });
  };
  const float highest = std::min(0.735f * screen.ui.size().y - 30, free.bottom() - 50);  // for its lower edge
  Rect lowest;
  const auto look = [&]() -> std::optional<Rect> {
    for (const double most : {680.0, 480.0, 400.0, 340.0, 280.0, 240.0}) {
      const float wide = std::min(float(most), free.w), aside = (free.w - wide) / 2;
      double high = 0;
      for (const Lesson* lesson : lessons) high = std::max(high, height_for(wide, *lesson));
      for (double bottom = free.bottom(); bottom >= highest; bottom -= STEP)
        for (const double by : {0.0, 0.25, -0.25, 0.5, -0.5, 0.75, -0.75, 1.0, -1.0})
          if (const Rect r(free.x + aside * (1 + by), bottom - high, wide, high); fits(r)) return r;
      if (lowest.w <= 0) lowest = {free.x + aside, free.bottom() - high, wide, high};
    }
    return {};
  };
  auto place = look();
  if (!place && beside_chat) others.pop_back(), place = look();  // a narrow window: what is said stands over it, but he sees what he writes
  return place.value_or(lowest);  // he must know what to do
}

double Tutorial::height_for(double wide, const Lesson& lesson) const {
  const Parts parts(screen.ui.fingers(), {0, 0, wide, 0});
  return parts.head + height_of_words(screen.ui, parts.words, screen.ui.t(lesson.taught.told(screen.keys)), pen_of(*screen.hud)) + parts.foot;
}

/// Beside the card, while his life is low. Gives how much higher both are together.
double Tutorial::draw_warning() const {
  if (!low_life(screen)) return 0;
  UI& ui = screen.ui;
  const std::string drink = ui.t(phrase("Viața ți-e scăzută: apasă %s ca să bei o poțiune de viață", screen.keys.name_of("pot1")));
  const Pen pen{.size = 13, .color = WHITE, .align = CENTRE, .width = card.w - 12};
  const double high = ui.canvas.lines_height(drink, pen, LINE) + 7;
  const double y = hangs() ? card.bottom() + 4 : card.y - 4 - high;
  ui.canvas.box({card.x, y, card.w, high}, {.fill = (UI::RED * 0.4).faded(0.85), .edge = UI::RED.faded(0.6 + 0.4 * std::sin(5 * ui.seconds)), .line = 1.5, .radius = 6});
  ui.canvas.lines({card.x + 6, y + 16.5}, drink, pen, LINE);
  return high + 4;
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
  ui.canvas.box(card, {
      .fill = Color(0.03, 0.07, 0.14, 0.85),
      .lower = Color(0.02, 0.04, 0.09, 0.9),
      .edge = UI::BLUE.faded(0.6),
      .line = 1,
      .radius = 6,
      .shadow = 10,
      .shade = black(0.35),
  });
  ui.text({card.x + MARGIN, card.y + 20}, "Sfat", UI::SMALL, UI::BLUE);
  draw_words(ui, {card.x + MARGIN, card.y + HEAD, card.w - 2 * MARGIN, 0}, words, pen);
  if (ui.button({card.right() - 8 - 110, card.bottom() - 2 - foot, 110, foot - 4}, "Am înțeles")) shut_tip();
}
