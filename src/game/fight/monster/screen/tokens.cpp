#include "game/fight/monster/screen/tokens.h"
#include "game/fight/elements/elements.h"
#include "game/fight/monster/screen/portraits.h"

double tokens::elements(UI& ui, vec2 at, std::string_view letters, Pen pen) {
  constexpr double GAP = 8;
  struct Item { const Element* element; std::string text; double width; };
  std::array<Item, 6> row;
  size_t n = 0;
  double width = -GAP;
  for (const char letter : letters) {
    const Element* e = element(letter);
    if (!e || n == row.size()) continue;
    const std::string text = "◆ " + ui.t(e->name);
    row[n] = {e, text, ui.canvas.width(text, pen)};
    width += row[n++].width + GAP;
  }
  if (pen.align == CENTRE) at.x -= float(width / 2);
  pen.align = LEFT;
  for (size_t i = 0; i < n; ++i) {
    pen.color = row[i].element->color;
    ui.canvas.text(at, row[i].text, pen);
    at.x += float(row[i].width + GAP);
  }
  return at.x;
}

double tokens::stars(Canvas& canvas, vec2 m, i64 lit, double size) {
  constexpr int ALL = 5;
  for (int i = 0; i < ALL; ++i) {
    vec2 points[10];
    for (int k = 0; k < 10; ++k) {
      const double a = k * PI / 5 - PI / 2, far = k % 2 ? 0.45 * size : size;
      points[k] = m + vec2(std::cos(a) * far, std::sin(a) * far);
    }
    i < lit ? canvas.polygon(points, UI::GOLD.toward(WHITE, 0.15)) : canvas.path(points, 1, white(0.2), true);
    m.x += float(2.5 * size);
  }
  return m.x - 1.5 * size;
}

double tokens::duty(UI& ui, vec2 at, Duty d, const Kind& kind, i64 wakes, Align align) {
  if (d == Duty::NONE) return 0;
  const Color color = duties::row(d).color.faded(wakes ? 0.5 : 1);
  const std::string title = upper(ui.t(duties::title(d, kind))) + (wakes ? phrase("  ★%d", wakes) : "");
  const double width = std::max(align == CENTRE ? 76.0 : 0.0, ui.canvas.width(title, {.size = 11})) + 22;
  const Rect pill(align == CENTRE ? at.x - width / 2 : at.x, at.y, width, 15);
  ui.canvas.box(pill, {.fill = black(0.72), .edge = color, .line = 1, .radius = 7.5});
  ui.diamond({pill.x + 9, pill.middle().y}, 3, color);
  ui.text_raw({pill.x + 12, pill.y + 11.5}, title, 11, color, CENTRE, pill.w - 16);
  return width;
}

void tokens::line(UI& ui, const Rect& r, const Beast& b, bool lit, double right) {
  constexpr double FACE = 32;
  const Color edge = b.strong ? UI::BLUE : UI::GOLD_DIM;
  ui.row(r, lit ? UI::GOLD : edge, lit);
  portraits::draw(ui, ui.files, {r.x + 5, r.middle().y - FACE / 2, FACE, FACE}, b.kind->key, lit ? UI::GOLD : edge, {.round = true});
  const double left = r.x + FACE + 13, room = r.right() - 8 - right - left, y = r.middle().y;
  const std::string level = ui.t(phrase("Nv. %d", b.level));
  const Pen name{.face = STRONG, .size = 13, .color = b.strong ? UI::BLUE : UI::TEXT}, small{.size = 11, .color = UI::MUTED.toward(WHITE, 0.2)};
  const double signs = b.duty == Duty::NONE ? 0 : 14;
  const double end = ui.canvas.text({left, y - 3}, ui.canvas.shortened(ui.t(b.kind->name), name, room - signs), name);
  if (signs) ui.diamond({end + 9, y - 7}, 4, duties::row(b.duty).color.faded(b.wakes ? 0.45 : 1));
  double x = ui.canvas.text({left, y + 13}, level, small) + 8;
  if (b.stars) x = stars(ui.canvas, {x + 4, y + 9}, b.stars, 4.5) + 8;
  for (const char letter : std::string_view(b.kind->elements))
    if (const Element* e = element(letter); e && x < r.right() - right - 12) x = ui.canvas.text({x, y + 13}, "◆", {.size = 11, .color = e->color}) + 3;
}
