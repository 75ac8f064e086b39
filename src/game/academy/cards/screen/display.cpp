#include "game/academy/cards/screen/display.h"
#include "game/ui/neon/screen/neon.h"

namespace {
constexpr double LEFT_EDGE = 34, TEXT_WIDE = 610, LARGEST = 32, HEAD = 36, DATA = 46, STEP = 1.32, LETTER = 0.61;  // LETTER: a sign's width, of its size
constexpr double BLINK = 0.55, FLASHES = 1.2, BACK = 1.3, ROW_LATE = 0.09;
constexpr Color PAPER{0.008, 0.026, 0.03}, INK{0.8, 0.94, 1};

Pen mono(double size, Color color) { return {.face = MONO, .size = size, .color = color, .shadow = 0}; }
bool blinks(double clock) { return std::fmod(clock, 1) < BLINK; }
}  // namespace

void CrtDisplay::idle(size_t held) {
  mode = IDLE;
  cards = held;
  page = {};
  down = 0;
}
void CrtDisplay::read() {
  mode = READ;
  page = {};
  down = 0;
}
void CrtDisplay::text(std::vector<std::string> lines, Color color, size_t data_from, size_t data_until) {
  mode = TEXT;
  page = {.color = color};
  for (size_t i = 0; i < lines.size(); ++i) page.lines.push_back({std::move(lines[i]), i >= data_from && i < data_until});
  down = 0;
}
void CrtDisplay::flash(std::string what, Color color) {
  mode = FLASH;
  word = std::move(what);
  word_color = color;
  flashed = -1;
}

void CrtDisplay::draw(Canvas& canvas, double clock) {
  if (page.since < 0) page.since = clock;
  if (mode == FLASH && flashed < 0) flashed = clock;
  if (mode == FLASH && clock - flashed > BACK) mode = TEXT;
  canvas.fill({0, 0, WIDE, HIGH}, PAPER);
  canvas.fill({0, 0, WIDE, HIGH}, page.color.faded(0.035));
  if (mode == IDLE) return draw_idle(canvas, clock);
  if (mode == READ) return draw_read(canvas, clock);
  if (mode == TEXT) return draw_text(canvas, clock);
  const double left = clamp(1 - (clock - flashed) / FLASHES, 0, 1);
  canvas.fill({0, 0, WIDE, HIGH}, word_color.faded(0.25 * left));
  const std::string shown = neon::eaten(ui.t(word), 0.25 * left * left, clock, 7);
  Pen pen = mono(52, word_color.faded(0.4 + 0.6 * left));
  pen.align = CENTRE, pen.width = WIDE;
  canvas.text({0, HIGH / 2 + 16}, shown, pen);
}

void CrtDisplay::draw_idle(Canvas& canvas, double clock) const {
  canvas.text({LEFT_EDGE, 62}, ui.t("ROOT // 1987   DECRIPTOR v7.7"), mono(30, CYAN.faded(0.55)));
  const double end = canvas.text({LEFT_EDGE, 320}, neon::typed(ui.t("> INTRODU CARTELA"), clock - page.since, clock), mono(56, CYAN));
  if (blinks(clock)) canvas.fill({end + 6, 320 + 4, 30, 5}, CYAN);
  canvas.text({LEFT_EDGE, 390}, ui.t(cards == 1 ? "o cartelă în buzunar" : phrase("%d cartele în buzunar", cards)), mono(34, CYAN.faded(0.7)));
}

void CrtDisplay::draw_read(Canvas& canvas, double clock) const {
  const double since = clock - page.since;
  for (int row = 0; row < 14; ++row) {
    std::string line = phrase("%04x  ", (i64(40 * since) * 16 + 16 * row) & 0xffff);
    for (int i = 0; i < 8; ++i) line += phrase("%02x ", u32((u64(20 * clock) * 977 + u64(row * 8 + i) * 7919) * 2654435761u >> 11) & 255);
    canvas.text({LEFT_EDGE, 56 + 38.0 * row}, upper(line), mono(30, CYAN.faded(0.25 + 0.05 * row)));
  }
  canvas.fill({LEFT_EDGE, HIGH - 34, TEXT_WIDE, 10}, CYAN.faded(0.15));
  canvas.fill({LEFT_EDGE, HIGH - 34, TEXT_WIDE * clamp(since / 0.9, 0, 1), 10}, CYAN);
}

/// Sentences are broken at blanks; codes, and logs with their columns, are drawn smaller instead.
std::vector<CrtDisplay::Line> CrtDisplay::wrapped(double size) const {
  const size_t most_letters = size_t(TEXT_WIDE / (LETTER * size));
  std::vector<Line> all;
  for (const Line& line : page.lines) {
    if (&line == &page.lines[0] || length(line.text) <= most_letters || line.text.find(' ') == std::string::npos || line.text.find("  ") != std::string::npos) {
      all.push_back(line);
      continue;
    }
    std::string part;
    for (const std::string_view next : split(line.text, ' ')) {
      if (!part.empty() && length(part) + 1 + length(next) > most_letters) all.push_back({std::exchange(part, ""), line.data});
      part += (part.empty() ? "" : " ") + std::string(next);
    }
    all.push_back({part, line.data});
  }
  return all;
}

void CrtDisplay::draw_text(Canvas& canvas, double clock) {
  const double least = smallest(), size = clamp(std::floor((HIGH - 110) / std::max(1.0, STEP * double(page.lines.size()))), least, LARGEST);
  const std::vector<Line> lines = wrapped(size);
  const auto alone = std::count_if(lines.begin(), lines.end(), [](const Line& l) { return l.data; }) == 1;
  double y = 52 - down;
  for (size_t i = 0; i < lines.size(); ++i) {
    const std::string& text = lines[i].text;
    const bool title = i == 0 && text == upper(text), code = lines[i].data && alone;
    const double own = std::min(title ? HEAD : code ? DATA : size, std::max(least - 6, std::floor(TEXT_WIDE / std::max(1.0, LETTER * double(length(text))))));
    const Color color = i == 0 ? page.color : lines[i].data ? WHITE : INK.faded(0.85);
    if (y > 10 && y < HIGH + own) canvas.text({LEFT_EDGE, y}, neon::typed(text, clock - page.since - ROW_LATE * double(i), clock), mono(own, color));
    y += STEP * own;
  }
  const double high = y + down - 52;
  most = std::max(0.0, high - (HIGH - 70));
  down = clamp(down, 0, most);
  if (down < most - 2) canvas.text({WIDE - 50, HIGH - 24}, "▼", mono(26, page.color.faded(0.5 + 0.4 * std::sin(4 * clock))));
  if (down > 2) canvas.text({WIDE - 50, 44}, "▲", mono(26, page.color.faded(0.6)));
}
